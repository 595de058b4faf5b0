// stays Chinese: what isn't translated here staff know by these words
import { Link } from 'react-router'
import type { ConsoleOverview } from '../../../contracts/console'
import {
  CAMPUS_PHOTOGRAPHS,
  Icon,
  icons,
  LoadingText,
  translate,
  useAdminAccount,
  useUiLanguage,
} from '../../core'
import { formatConsoleTime } from './labels'
import { ConsoleBadge, ConsoleRefreshButton, ConsoleStatus, ConsoleSurface } from './pieces'
import { rightsOf } from './rights'
import { useConsoleResource } from './use-console-resource'

/**
 * Looked up once, when the module loads. The `!` asserts that the photograph is in the list;
 * without it `shore` would be undefined and drawing the page would throw at `shore.source`.
 */
const shore = CAMPUS_PHOTOGRAPHS.find(({ id }) => id === 'morning-campus')!

/**
 * Taken from what `rightsOf` returns, so a door or a figure that names a right which isn't there
 * fails to compile.
 */
type Right = keyof ReturnType<typeof rightsOf>

/**
 * A door is drawn only for an account that holds the right in third place. The path doubles as the
 * React key, so no two doors may lead to the same one.
 */
const doors: [label: string, to: string, right: Right][] = [
  ['学校活动', '/v2/admin/mail-activities', 'operates'],
  ['内容审核', '/v2/admin/moderation', 'reviews'],
  ['认证审核', '/v2/admin/verifications', 'reviews'],
  ['问题反馈', '/v2/admin/support', 'operates'],
  ['帮助中心', '/v2/admin/help', 'rules'],
  ['审计日志', '/v2/admin/audit', 'rules'],
]

/** Adds up records of a kind, in one status or in all. */
const countOf = ({ counts }: ConsoleOverview, kind: string, status?: string) =>
  counts
    .filter((one) => one.kind === kind && (status === undefined || one.status === status))
    .reduce((sum, { count }) => sum + count, 0)

/**
 * Groups are counted by role, not split among roles. With 5 accounts of `student` and 2 of
 * `student` and `teacher`, students are 7, teachers 2 and all accounts 7, so the roles can add up
 * to more than the whole.
 */
const accountsWith = ({ accounts }: ConsoleOverview, role?: string) =>
  accounts
    .filter(({ roles }) => role === undefined || roles.includes(role))
    .reduce((sum, { count }) => sum + count, 0)

interface Figure {
  title: string
  icon: string
  to: string
  /**
   * Without this right the figure is left out altogether, not shown as a dash.
   */
  right: Right
  /** Somebody has to do something about them. */
  waits?: boolean
  /**
   * Called only once the overview is there, so it needn't deal with null.
   */
  of(overview: ConsoleOverview): number
}

/**
 * Two of these lead to the moderation page, so the title and not the path is the React key; titles
 * must stay distinct.
 */
const figures: Figure[] = [
  {
    title: '校园账号',
    icon: icons.users,
    to: '/v2/admin/accounts',
    right: 'rules',
    of: (all) => accountsWith(all),
  },
  {
    title: '公开笔记',
    icon: icons.book,
    to: '/v2/admin/moderation',
    right: 'reviews',
    of: (all) => countOf(all, 'post', 'visible'),
  },
  {
    title: '内容待审',
    icon: icons.shield,
    to: '/v2/admin/moderation',
    right: 'reviews',
    waits: true,
    // Notes and comments share one queue: 3 notes and 4 comments that are pending make 7.
    of: (all) => countOf(all, 'post', 'pending') + countOf(all, 'comment', 'pending'),
  },
  {
    title: '待处理反馈',
    icon: icons.inbox,
    to: '/v2/admin/support',
    right: 'operates',
    waits: true,
    // Feedback that somebody has begun with still counts: 2 pending and 3 processing make 5.
    of: (all) => countOf(all, 'supportTicket', 'pending') + countOf(all, 'supportTicket', 'processing'),
  },
]

/**
 * Gives the rows of the service panel. The rows are the same before the overview is read, but each
 * value is then undefined, which the panel draws as a dash, and none is marked good.
 */
function healthOf(
  overview: ConsoleOverview | null,
): [label: string, value: string | undefined, good: boolean][] {
  const { health, mail } = overview ?? {}
  // Only `connected` gets a Chinese word and counts as good. Another state is shown by its own
  // name, and without mail data there is no value.
  const isConnected = mail?.connection === 'connected'
  return [
    ['API 服务', health?.api === 'UP' ? '运行正常' : undefined, health?.api === 'UP'],
    ['数据库', health && `${health.storage} · ${health.databaseLatencyMs} ms`, !!health],
    ['私有文件存储', health && (health.objectProvider === 'cos' ? '腾讯云 COS' : '本地私有存储'), !!health],
    ['课表 OCR', health && (health.ocrConfigured ? '已配置' : '未配置'), !!health?.ocrConfigured],
    ['邮件收取', isConnected ? '已连接' : mail?.connection, isConnected],
  ]
}

/**
 * Null alone becomes the dash. Zero is a real result and stays "0"; 1234 is written "1,234".
 */
const inFigures = (value: number | null) => value?.toLocaleString('zh-CN') ?? '—'

/**
 * Figures, service rows and counts all come from one reading of `overview`, so they belong to the
 * same moment and one refresh renews them together. While `data` is null the layout stands
 * already, with dashes for numbers. The account's rights decide which figures and doors are drawn.
 */
export function AdminSystemOverview() {
  useUiLanguage()
  const rights = rightsOf(useAdminAccount())
  const resource = useConsoleResource('overview')
  const { data } = resource
  // `data &&` passes null on until the overview is read, so `inFigures` shows a dash and not a
  // misleading zero. Unlike the figures above, these rows don't depend on rights.
  const counts: [label: string, value: number | null][] = [
    ['学生账号', data && accountsWith(data, 'student')],
    ['教师账号', data && accountsWith(data, 'teacher')],
    ['展示活动', data && countOf(data, 'activity', 'published')],
    ['帮助文章', data && countOf(data, 'helpArticle', 'published')],
  ]

  return (
    <>
      <ConsoleStatus resource={resource} />
      <p className="admin-now">
        <span className="ui-num">
          {data
            ? `更新于 ${formatConsoleTime(data.at)}`
            : resource.loading && <LoadingText value="正在读取系统状态" />}
        </span>
        <ConsoleRefreshButton resource={resource} />
      </p>
      <div className="admin-figures">
        {figures
          .filter(({ right }) => rights[right])
          .map(({ title, icon, to, waits, of }) => {
            // Null before the reading, otherwise a number. Both null and 0 are falsy, so a figure
            // with `waits` is marked as waiting from 1 upwards.
            const value = data && of(data)
            return (
              <Link key={title} to={to} data-waiting={waits && value ? '' : undefined}>
                <span>
                  <Icon of={icon} className="is-s" />
                  {translate(title)}
                </span>
                <b className="ui-num">{inFigures(value)}</b>
                <small>查看详情 →</small>
              </Link>
            )
          })}
      </div>
      <div className="admin-pair">
        <ConsoleSurface title="服务状态">
          <dl className="admin-health">
            {healthOf(data).map(([label, value, isGood]) => (
              <div key={label} data-state={isGood ? 'good' : undefined}>
                <dt>{label}</dt>
                <dd className="ui-num">{value ?? '—'}</dd>
              </div>
            ))}
          </dl>
        </ConsoleSurface>
        <ConsoleSurface title="业务概览">
          <dl className="admin-counts">
            {counts.map(([label, value]) => (
              <div key={label}>
                <dt>{translate(label)}</dt>
                <dd>{inFigures(value)}</dd>
              </div>
            ))}
          </dl>
          <p className="admin-mode-line">
            <span>系统模式</span>
            {data && <ConsoleBadge value={data.mode.mode} />}
            {rights.rules && (
              <Link className="ui-link" to="/v2/admin/system">
                查看模式 →
              </Link>
            )}
          </p>
        </ConsoleSurface>
      </div>
      <ConsoleSurface title="运营入口">
        <nav className="admin-doors" aria-label="运营入口">
          {doors
            .filter(([, , right]) => rights[right])
            .map(([label, to]) => (
              <Link key={to} to={to}>
                {translate(label)}
                <span aria-hidden="true">→</span>
              </Link>
            ))}
        </nav>
        {data?.mail && (
          <p className="ui-small ui-soft ui-num">
            最近收件：{formatConsoleTime(data.mail.lastCollectedAt)} 下次收件：
            {formatConsoleTime(data.mail.nextCollectionAt)}
          </p>
        )}
      </ConsoleSurface>
      <img className="admin-shore" src={shore.source} alt="" width={2048} height={1152} />
    </>
  )
}
