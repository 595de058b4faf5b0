/*
 * Shows the approved alumni as cards that can be searched, filtered by direction and narrowed to
 * those the account follows. The search belongs to the caller: it arrives as `search`, each change
 * goes back through `onSearch` as a whole new object, and the visible list is worked out afresh on
 * every render. Follow and unfollow go out through `act`; the button's label follows from the
 * follows in `live.data`, not from any state held here. The picture and the link of a card share
 * the key `alumni:<id>`, which the person's own page uses too.
 */
import { ALUMNI_DIRECTIONS } from '../../../contracts/alumni'
import {
  Avatar,
  alumniState,
  chooseByArrows,
  EmptyState,
  Icon,
  icons,
  personDisplay,
  SearchBox,
  SharedMediaLink,
  translate,
} from '../../core'
import type { AlumniViewProps } from './alumni-page'

/**
 * These strings are compared with a profile's direction and also handed to `translate` as the chip
 * labels, so rewording one changes the filter too.
 */
const directions = ['全部', ...ALUMNI_DIRECTIONS]

/** What is looked for. It stays while one of them is read about. */
export const EVERYBODY = { text: '', direction: '全部', onlyFollowed: false }

interface Props extends AlumniViewProps {
  search: typeof EVERYBODY
  /**
   * The caller has to pass the object back as the next `search`. The box, chips and checkbox are
   * controlled, so without that a change would not show.
   */
  onSearch(search: typeof EVERYBODY): void
}

/** Everybody who is certified, found by what they do and where. */
export function AlumniPeople({ live, act, search, onSearch }: Props) {
  const { text, direction, onlyFollowed } = search
  const { profiles, follows } = alumniState(live.data)
  const me = live.data?.account.id
  // One pass filters and maps: the follows of this account yield their `alumniId`, those of others
  // yield nothing. With follows me→a and other→b the set is {a}.
  const followed = new Set(follows.flatMap(({ student, alumniId }) => (student === me ? [alumniId] : [])))
  // Blank input shrinks to nothing here, and `includes` then holds for any profile, so the text
  // filter drops nobody.
  const wanted = text.trim().toLowerCase()

  // The display name is worked out before the filter because the search looks at it as well.
  const shown = profiles
    .map((profile) => ({ ...profile, display: personDisplay(live.data, profile.owner, profile.name) }))
    .filter(({ id, status, display, ...one }) => {
      // Status comes first, so a profile that is pending or rejected stays out even when it is
      // followed.
      if (status !== 'approved' || (onlyFollowed && !followed.has(id))) return false
      // stays Chinese: compared, not shown
      if (direction !== '全部' && one.direction !== direction) return false
      // Both the displayed name and the profile's own name are searched, so a person is found
      // under either when the two differ.
      const { name, major, graduationYear, city, experience, topics } = one
      const words = [display.name, name, major, graduationYear, city, experience, topics]
      // The fields become one string with spaces between, and the search text must occur in it as
      // one piece. "physics 2019" matches a major of Physics and the year 2019; "2019 physics"
      // does not, because the year stands after the major.
      return words.join(' ').toLowerCase().includes(wanted)
    })

  // The chips act as one radio group with a single tab stop: the chosen one has `tabIndex` 0, the
  // others -1, and key presses go to `chooseByArrows`.
  return (
    <>
      <div className="alumni-people-tools">
        <SearchBox
          text={text}
          value={text}
          aria-label={translate('搜索校友')}
          placeholder={translate('姓名、专业、年份、城市或行业')}
          clearLabel={translate('清除搜索')}
          onClear={() => onSearch({ ...search, text: '' })}
          onChange={({ target }) => onSearch({ ...search, text: target.value })}
        />
        <div className="ui-cluster">
          <div
            className="ui-cluster"
            role="radiogroup"
            aria-label={translate('交流方向')}
            onKeyDown={chooseByArrows}
          >
            {directions.map((one) => (
              <button
                key={one}
                type="button"
                className="ui-chip"
                role="radio"
                aria-checked={one === direction}
                tabIndex={one === direction ? 0 : -1}
                onClick={() => onSearch({ ...search, direction: one })}
              >
                {translate(one)}
              </button>
            ))}
          </div>
          <label className="alumni-check">
            <input
              type="checkbox"
              className="ui-check"
              checked={onlyFollowed}
              onChange={({ target }) => onSearch({ ...search, onlyFollowed: target.checked })}
            />
            {translate('只看已关注')}
          </label>
        </div>
      </div>
      <div className="alumni-list">
        {shown.map(({ id, owner, display, major, graduationYear, city, experience, topics }) => (
          <article key={id} className="alumni-card">
            <span data-shared-media={`alumni:${id}`}>
              <Avatar name={display.name} avatar={display.avatar} personId={owner} className="is-alumni" />
            </span>
            <div className="ui-grow">
              <h2>
                <b>{display.name}</b>
                <span className="alumni-mark">
                  <Icon of={icons.check} size={9} />
                  {translate('认证校友')}
                </span>
              </h2>
              <p className="alumni-year">
                {graduationYear} {translate('届 ·')} {major}
              </p>
              <p className="alumni-now">
                {city} · {experience}
              </p>
              <p className="alumni-topics">{topics}</p>
              <div>
                <SharedMediaLink
                  className="ui-way"
                  transitionKey={`alumni:${id}`}
                  resetScroll
                  to={`/v2/alumni?person=${encodeURIComponent(id)}`}
                >
                  {translate('了解校友')}
                  <Icon of={icons.next} size={16} />
                </SharedMediaLink>
                {owner !== me && (
                  <button
                    type="button"
                    className="ui-btn is-small"
                    aria-pressed={followed.has(id)}
                    disabled={live.busy}
                    onClick={() => act('alumni.follow', { id })}
                  >
                    {translate(followed.has(id) ? '取消关注' : '关注')}
                  </button>
                )}
              </div>
            </div>
          </article>
        ))}
      </div>
      {shown.length === 0 && (
        <EmptyState
          icon={icons.search}
          title="暂无符合条件的校友"
          description="试试其他关键词，或取消已关注筛选。"
        />
      )}
      <p className="alumni-note">{translate('校友资料与时段来自当前服务，升学和工作经历由本人提供。')}</p>
    </>
  )
}
