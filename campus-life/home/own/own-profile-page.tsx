/*
 * Draws one's own profile page from two sources that load independently: the social profile for
 * the head, and the workspace for footprint, calendar and tools. The head takes the fresh profile,
 * then the cached one, then an error with a retry button, and last a skeleton. The blocks below do
 * not wait for the head and are handed null until the workspace is there. Opening a list from the
 * head goes through the address, as a `panel` parameter.
 */
import { useRef } from 'react'
import { Link, useSearchParams } from 'react-router'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { CommunityHub, CommunityProfileHeader, useCommunitySocial } from '../../community'
import {
  AgendaPreview,
  ErrorLine,
  Icon,
  icons,
  isAlumniAccount,
  isStudyOnlyRoute,
  LiveFeedback,
  PROFILE_SKELETON_HTML,
  RouteBoundary,
  readOwnProfileCache,
  resolveCoverImage,
  StudentUtilityLinks,
  translate,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { useCoverTone } from './cover-tone'
import { footprintOf } from './footprint'

/**
 * `to` serves as link, as React key and as the value tested by `isStudyOnlyRoute`, so it must be
 * unique. Titles and hints are translated when drawn.
 */
const tools = [
  { icon: icons.cap, title: '校友交流', hint: '查看预约与交流安排', to: '/v2/alumni?view=bookings' },
  {
    icon: icons.shield,
    title: '社团成员认证',
    hint: '上传材料，查看审核结果',
    to: '/v2/me?tab=verification',
  },
  { icon: icons.users, title: '关系网络', hint: '查看校园连接', to: '/v2/me?tab=network' },
]

/** The page with one's own face on it: what I did, this week, and what I wrote. */
export function OwnProfilePage() {
  useUiLanguage()
  // Belongs on the outermost element, which `useCoverTone` receives together with the cover.
  const page = useRef<HTMLDivElement>(null)
  const live = useWorkspace()
  const [query, setQuery] = useSearchParams()
  const { data: social, error, refresh } = useCommunitySocial()
  // The cached profile fills the head until the request answers. Error and skeleton are therefore
  // reached only when neither copy exists.
  const profile = social?.profile ?? readOwnProfileCache()
  // Hooks have to run in every render, so this is called before a profile is known too, with an
  // empty string in place of the picture.
  useCoverTone(page, profile ? resolveCoverImage(profile.cover) : '')
  const isAlumni = isAlumniAccount(live.data?.capabilities)

  return (
    <div className="own-profile" ref={page}>
      <header className="own-top community-profile-top">
        <h1>{translate('我的')}</h1>
        <nav aria-label={translate('主页工具')}>
          <StudentUtilityLinks />
        </nav>
      </header>
      <section className="own-head" aria-label={translate('我的个人主页')}>
        {profile ? (
          <CommunityProfileHeader
            profile={profile}
            busy={live.busy}
            onFollow={async () => false}
            onList={(panel) => {
              // Changing the current parameters in place keeps the others in the address; a new
              // object with only `panel` would drop them.
              query.set('panel', panel)
              // The list opens from the head, so the navigation must not reset the scroll
              // position.
              setQuery(query, { preventScrollReset: true })
            }}
          />
        ) : error ? (
          <div className="own-retry">
            <ErrorLine text={error} />
            <button type="button" className="ui-btn" onClick={refresh}>
              {translate('重试')}
            </button>
          </div>
        ) : (
          <div className="own-profile-loading" role="status">
            <span className="sr-only">{translate('加载中')}</span>
            {/* biome-ignore lint/security/noDangerouslySetInnerHtml: shapes of the first frame, without anybody's words */}
            <div dangerouslySetInnerHTML={{ __html: PROFILE_SKELETON_HTML }} />
          </div>
        )}
      </section>
      <div className="own-days">
        <LiveFeedback live={live} />
        <Footprint data={live.data} />
        <section className="own-calendar">
          <h2 className="ui-head">{translate('我的日历')}</h2>
          <AgendaPreview data={live.data} calendar />
        </section>
        <section className="own-tools">
          <h2 className="ui-head">{translate('校园工具')}</h2>
          {tools
            .filter(({ to }) => !isAlumni || !isStudyOnlyRoute(to))
            .map(({ icon, title, hint, to }) => (
              <Link key={to} className="ui-row" to={to}>
                <Icon of={icon} />
                <span className="ui-grow">
                  <span>{translate(title)}</span>
                  <span>{translate(hint)}</span>
                </span>
                <Icon of={icons.next} size={18} />
              </Link>
            ))}
        </section>
      </div>
      <RouteBoundary>
        <CommunityHub embedded ownContent />
      </RouteBoundary>
    </div>
  )
}

/**
 * An undefined count means the workspace has not come yet and is drawn as a dash, while a real
 * zero is drawn as 0, because `??` lets zero through. Labels are pairs of Chinese and English, and
 * every language other than `en` takes the first.
 */
function Footprint({ data }: { data: WorkspaceSnapshot | null }) {
  const language = useUiLanguage()
  return (
    <section className="own-trace">
      <h2 className="ui-head">{translate('我的校园足迹')}</h2>
      <nav aria-label={translate('校园功能')}>
        {footprintOf(data).map(({ labels, count, to }) => (
          <Link key={to} to={to}>
            <b>{count ?? '—'}</b>
            <span>{labels[language === 'en' ? 1 : 0]}</span>
          </Link>
        ))}
      </nav>
    </section>
  )
}
