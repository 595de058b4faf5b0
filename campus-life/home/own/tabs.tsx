/*
 * Shows the records behind the personal page, chosen by the `tab` query. `V2Me` sends
 * notifications to the messages page, leaves `profile` to the editor, and otherwise reads the
 * workspace once and passes it down to the section that matches. Unless embedded, `OwnFrame`
 * stands above with head and tabs. The teams and saved lists use the same selections as the counts
 * elsewhere, so a count and its list follow one rule.
 */
import { Link, Navigate, useSearchParams } from 'react-router'
import {
  EmptyState,
  ErrorLine,
  Icon,
  icons,
  type LiveWorkspace,
  LoadingText,
  lazyComponent,
  RouteBoundary,
  SectionHeading,
  translate,
  useLocalState,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { RelationshipNetworkPanel } from '../../people'
import { CertificationTab } from './certification-tab'
import { ownTeams, savedEntities } from './footprint'

const StudentProfile = lazyComponent(async () => (await import('./profile-editor')).StudentProfile)
const OwnFrame = lazyComponent(async () => (await import('./frame')).OwnFrame)

/** What stands behind the personal page; `embedded` in a page with a title of its own. */
export function V2Me({ embedded = false }: { embedded?: boolean }) {
  useUiLanguage()
  const [query] = useSearchParams()
  const tab = query.get('tab') ?? 'overview'
  const live = useWorkspace()
  const { data, error } = live
  // Stands after the hooks, which must run in the same order in every render. `replace` keeps this
  // address out of the history, so going back does not land on the redirect again.
  if (tab === 'notifications') return <Navigate replace to="/v2/messages?view=notifications" />
  if (tab === 'profile') {
    return (
      <RouteBoundary>
        <StudentProfile />
      </RouteBoundary>
    )
  }
  // Overview, events and timetable match no section below; `OwnFrame` draws them, so with
  // `embedded` they would leave the page without content.
  return (
    <div className="own-tab">
      {!embedded && (
        <RouteBoundary>
          <OwnFrame live={live} tab={tab} />
        </RouteBoundary>
      )}
      <ErrorLine text={error} />
      {!data && !error && (
        <p role="status">
          <LoadingText value={translate('正在读取本人记录…')} />
        </p>
      )}
      {tab === 'teams' && <Teams live={live} embedded={embedded} />}
      {tab === 'saved' && <Saved live={live} embedded={embedded} />}
      {tab === 'network' && <Network live={live} />}
      {tab === 'verification' && <CertificationTab live={live} embedded={embedded} />}
    </div>
  )
}

interface TabProps {
  live: LiveWorkspace
  embedded: boolean
}

/**
 * `from` travels as router state, not in the address, so the page that opens can read where it was
 * reached from. Without it no state is set.
 */
function Row({ to, title, detail, from }: { to: string; title: string; detail: string; from?: string }) {
  return (
    <Link className="ui-row" to={to} state={from ? { from } : undefined}>
      <span className="ui-grow">
        <span>{title}</span>
        <span>{detail}</span>
      </span>
      <Icon of={icons.next} size={18} />
    </Link>
  )
}

/**
 * `ownTeams` lets through rooms that the account owns or is a member of, so whoever is not the
 * owner here has joined. A room without a time leaves that part empty.
 */
function Teams({ live: { data }, embedded }: TabProps) {
  return (
    <section>
      <SectionHeading
        title="我的组队"
        hideTitle={embedded}
        action={
          <Link className="ui-way" to="/v2/partners/teams">
            {translate('管理全部')}
            <Icon of={icons.next} />
          </Link>
        }
      />
      {ownTeams(data).map(({ id, ownerId, data: room }) => (
        <Row
          key={id}
          to={`/v2/partners/teams?item=${encodeURIComponent(id)}`}
          title={String(room.title)}
          detail={`${translate(ownerId === data?.account.id ? '我发起' : '已加入')} · ${room.time ?? ''}`}
        />
      ))}
    </section>
  )
}

/**
 * Must have an entry for each kind `savedEntities` asks for, now activity, post and room, because
 * `Saved` looks them up without a fallback. The paths insert the id as given, so callers encode it
 * first.
 */
const places: Record<string, { label: string; path(id: string): string }> = {
  activity: { label: '校园活动', path: (id) => `/v2/activities/${id}` },
  room: { label: '搭子队伍', path: (id) => `/v2/partners?item=${id}` },
  post: { label: '社区帖子', path: (id) => `/v2/community?item=${id}` },
}

/**
 * Null data also yields an empty list, so the empty state waits for data; until then only the
 * loading or error line of `V2Me` shows.
 */
function Saved({ live: { data }, embedded }: TabProps) {
  const saved = savedEntities(data)
  return (
    <section>
      <SectionHeading title="我的收藏" hideTitle={embedded} />
      {saved.map(({ id, kind, data: entity }) => {
        const { label, path } = places[kind]!
        return (
          <Row
            key={id}
            to={path(encodeURIComponent(id))}
            title={String(entity.title)}
            detail={translate(label)}
            from="/v2/me?tab=saved"
          />
        )
      })}
      {data && !saved.length && <EmptyState icon={icons.bookmark} title="还没有收藏" />}
    </section>
  )
}

/**
 * Needs local state besides the workspace, and reads it here so that only this tab depends on it.
 */
function Network({ live: { data } }: Pick<TabProps, 'live'>) {
  const { state } = useLocalState()
  return (
    <RouteBoundary>
      <RelationshipNetworkPanel state={state} workspace={data} />
    </RouteBoundary>
  )
}
