/*
 * Shows one alumnus in full, with a way back to the list, a follow button and the panel for
 * requesting a talk. The caller picks the profile; name, picture and follow state are derived from
 * `live.data` on each render. Following goes through `act`, while requests are left to
 * `AlumniRequestPanel`, which gets just the id and finds the profile again itself.
 */
import type { AlumniProfile } from '../../../contracts/alumni'
import {
  Avatar,
  alumniState,
  Icon,
  icons,
  personDisplay,
  SectionHeading,
  SharedMediaLink,
  translate,
  translateTemplate,
} from '../../core'
import type { AlumniViewProps } from './alumni-page'
import { AlumniRequestPanel } from './alumni-request-panel'

/** One alumnus, with the hours that can be asked for. */
export function AlumniPerson({ profile, live, act }: AlumniViewProps & { profile: AlumniProfile }) {
  // `id` names the profile and `owner` the account behind it. Links and follows use `id`; the test
  // for one's own page uses `owner`, so don't swap them.
  const { id, owner, graduationYear, major, city, experience, bio, topics } = profile
  const me = live.data?.account.id
  const { name, avatar } = personDisplay(live.data, owner, profile.name)
  // Both parts must match, or another student's follow of the same alumnus would turn this button
  // to 取消关注.
  const isFollowed = alumniState(live.data).follows.some(
    ({ student, alumniId }) => student === me && alumniId === id,
  )
  // The back link's `transitionKey` and the picture's `data-shared-target` must stay equal to the
  // `alumni:<id>` used on the list's cards, since the key is what ties the two pictures together.
  return (
    <>
      <p className="v2-first-line">
        <SharedMediaLink
          className="ui-way"
          transitionKey={`alumni:${id}`}
          replace
          reverse
          to="/v2/alumni?view=people"
        >
          <Icon of={icons.back} size={18} />
          {translate('返回校友列表')}
        </SharedMediaLink>
      </p>
      <section className="alumni-person">
        <span data-shared-target={`alumni:${id}`}>
          <Avatar name={name} avatar={avatar} personId={owner} className="is-alumni" />
        </span>
        <div className="ui-grow">
          <h1 className="ui-title">{name}</h1>
          <p className="ui-soft">{translateTemplate`${graduationYear} 届 · ${major} · ${city}`}</p>
          <span className="alumni-mark">
            <Icon of={icons.check} size={9} />
            {translate('校友身份已认证')}
          </span>
        </div>
        {owner !== me && (
          <button
            type="button"
            className="ui-btn is-small"
            aria-pressed={isFollowed}
            disabled={live.busy}
            onClick={() => act('alumni.follow', { id })}
          >
            {translate(isFollowed ? '取消关注' : '关注校友')}
          </button>
        )}
        <div className="alumni-story">
          <p className="ui-head">{experience}</p>
          {bio && <p className="ui-read">{bio}</p>}
          <p>
            {translate('可交流：')}
            {topics}
          </p>
          <p className="alumni-note">{translate('升学和工作经历由本人提供，校友认证不代表经历均已核验。')}</p>
        </div>
      </section>
      <section className="ui-section alumni-column">
        <SectionHeading title="Coffee Chat" detail="提交交流问题后，等待校友确认" />
        <AlumniRequestPanel personId={id} live={live} />
      </section>
    </>
  )
}
