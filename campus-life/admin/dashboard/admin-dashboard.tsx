/*
 * Draws the staff's start page from two sources. The workspace gives activities, certifications
 * and names, and the page waits for it. The moderation queue is read separately, and only for
 * reviewers and superadmins, so its failure or absence touches just its own counter and panel.
 * Counters show whole totals, while the panels list only the first few entries.
 */
import type { CSSProperties, ReactNode } from 'react'
import { Link } from 'react-router'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { buildActivityDisplayRows } from '../../activities'
import {
  alumniState,
  appReferencesWorkspaceStore,
  ErrorLine,
  entitiesOf,
  Icon,
  icons,
  LoadingText,
  PageHeader,
  pathTo,
  translate,
  useResource,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { NotificationCenter } from '../../messages'
import '../admin.css'
import './dashboard.css'

// stays Chinese: shown as it stands
const CERTIFICATION_KIND_LABELS = { student: '学生', club: '学生社团成员', official: '官方机构' }

/**
 * Built once, so each render hands `useResource` the same address.
 */
const firstWaiting = pathTo('GET /api/admin/community/moderation', { query: { status: 'pending', page: 1 } })

const heading = { eyebrow: 'OPERATIONS OVERVIEW', title: '运营工作台' }

/** What waits for the staff today, and the way to each desk. */
export function AdminDashboard() {
  useUiLanguage()
  const { data, error, refresh } = useWorkspace(0, appReferencesWorkspaceStore)
  // Data is looked at before the error, so a failure that comes while there is still data doesn't
  // take the page away. `Overview` can rely on a snapshot being there.
  if (data) return <Overview data={data} onRefresh={refresh} />
  return (
    <div>
      <PageHeader {...heading} />
      <p role="status">{error ? translate(error) : <LoadingText value={translate('正在读取…')} />}</p>
    </div>
  )
}

function Overview({ data, onRefresh }: { data: WorkspaceSnapshot; onRefresh(): Promise<void> }) {
  const { roles } = data.account
  // One of the two roles is enough, whatever else the account holds.
  const mayReview = roles.some((role) => role === 'reviewer' || role === 'superadmin')
  // Null instead of an address for those who may not review: an operator's page sends no request
  // for the queue, and `page` stays empty.
  const { data: page, error } = useResource(mayReview ? firstWaiting : null)
  // Only clubs are taken from the workspace's certifications here; pending ones of another kind
  // are neither counted nor listed.
  const clubs = entitiesOf(data, 'certification').filter(
    (one) => one.data.kind === 'club' && one.data.status === 'pending',
  )
  const alumni = alumniState(data).profiles.filter(({ status }) => status === 'pending')
  const hidden = buildActivityDisplayRows(data.entities ?? []).filter(({ shown }) => !shown)
  // Falls back to the general word for a user if there is no owner, no list of people or nobody
  // with this id.
  const nameOf = (owner?: string) =>
    data.people?.find((person) => person.id === owner)?.name ?? translate('用户')

  // `as const` keeps each entry a tuple, so that label, value, path and icon have their own types
  // when taken apart. The queue counts by `total`, not by the entries read: 7 entries of 61 show
  // 61. A total of 0 stays 0; the dash stands only for a queue that wasn't read.
  const counters = [
    ['未展示活动', hidden.length, '/v2/admin/mail-activities', icons.calendar],
    ['内容待审', page?.total ?? '—', '/v2/admin/moderation', icons.shield],
    ['认证待审', clubs.length + alumni.length, '/v2/admin/verifications', icons.medal],
  ] as const
  // Filters before it cuts, so each kind has its own limit. From four notes and three comments,
  // the calls with 3 and 2 list five rows. Without a page the result is empty, and the panel says
  // why instead.
  const ofKind = (kind: 'post' | 'comment', most: number) =>
    page?.items.filter((item) => item.kind === kind).slice(0, most) ?? []

  return (
    <div className="dashboard">
      <PageHeader {...heading} action={<NotificationCenter data={data} onRefresh={onRefresh} compact />} />
      <div className="admin-figures dashboard-counters">
        {counters.map(([label, value, to, icon], place) => (
          <Link key={to} to={to} style={{ '--place': place } as CSSProperties}>
            <span>
              <Icon of={icon} size={18} />
              {translate(label)}
            </span>
            <b className="ui-num">
              {value}
              <Icon of={icons.next} size={18} />
            </b>
          </Link>
        ))}
      </div>
      <div className="dashboard-panels">
        <Panel title="内容审核待办" to="/v2/admin/moderation">
          {ofKind('post', 3).map((post) => (
            <Row key={post.id} to="/v2/admin/moderation" title={post.title} badge="待审">
              {translate('帖子 ·')} {post.author}
            </Row>
          ))}
          {ofKind('comment', 2).map((comment) => (
            <Row key={comment.id} to="/v2/admin/moderation" title={comment.body} badge="待审">
              {translate('评论 ·')} {comment.postTitle}
            </Row>
          ))}
          {page?.total === 0 && <li className="ui-soft">{translate('内容队列已处理完')}</li>}
          {!page && (
            <li className="ui-soft">
              {error ? (
                <ErrorLine text="审核待办读取失败，请进入社区内容重试。" />
              ) : (
                <Waiting mayReview={mayReview} />
              )}
            </li>
          )}
        </Panel>
        <Panel title="认证审核待办" to="/v2/admin/verifications">
          {clubs.slice(0, 4).map(({ id, ownerId, data }) => (
            <Row key={id} to="/v2/admin/verifications" title={data.organization}>
              {CERTIFICATION_KIND_LABELS[data.kind]} · {nameOf(ownerId)}
            </Row>
          ))}
          {alumni.slice(0, 4).map(({ id, name, major }) => (
            <Row key={id} to="/v2/admin/verifications#alumni-review" title={name}>
              {translate('校友认证')} · {major}
            </Row>
          ))}
          {clubs.length + alumni.length === 0 && <li className="ui-soft">{translate('认证队列已处理完')}</li>}
        </Panel>
      </div>
    </div>
  )
}

/**
 * Stands in the panel while there is neither a page nor an error. For a reviewer that passes once
 * the reading ends; for others nothing was asked, so the sentence about their duties stays.
 */
const Waiting = ({ mayReview }: { mayReview: boolean }) => (
  <p role="status">
    {mayReview ? (
      <LoadingText value={translate('正在读取审核待办…')} />
    ) : (
      translate('当前职责无内容审核权限。')
    )}
  </p>
)

/**
 * The title is translated here, so callers pass the Chinese text as it is. Children must be list
 * items, since they go straight into the `ul`.
 */
const Panel = ({ title, to, children }: { title: string; to: string; children: ReactNode }) => (
  <section className="admin-surface">
    <header>
      <h2 className="ui-head ui-grow">{translate(title)}</h2>
      <Link className="ui-way" to={to}>
        {translate('查看全部')}
        <Icon of={icons.next} />
      </Link>
    </header>
    <ul className="ui-list">{children}</ul>
  </section>
)

/**
 * The title is shown untranslated, as it holds what people wrote or their names; only the badge
 * goes through `translate`.
 */
const Row = ({
  to,
  title,
  badge,
  children,
}: {
  to: string
  title: string
  badge?: string
  children: ReactNode
}) => (
  <li>
    <Link className="ui-row" to={to}>
      <span className="ui-grow">
        <b className="ui-clip">{title}</b>
        <small className="ui-clip">{children}</small>
      </span>
      {badge && (
        <span className="ui-badge" data-tone="warn">
          {translate(badge)}
        </span>
      )}
    </Link>
  </li>
)
