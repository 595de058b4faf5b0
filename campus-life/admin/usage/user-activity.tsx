/*
 * Shows staff how many people were active: four fixed figures, a daily trend for a chosen range,
 * and the split by client. The form edits one range while the report is read for another, and only
 * a valid submit or a quick button carries the first over to the second. The path is built from
 * the range asked for, so changing that asks for another report. The parts below draw from the
 * report alone, which may still be the last one while a new one is read or after a failure.
 */
import { type SubmitEvent, useState } from 'react'
import type { UsageClient, UserActivityReport } from '../../../contracts/usage'
import {
  Banner,
  beijingDate,
  dateLocale,
  ErrorLine,
  formatBeijing,
  Icon,
  icons,
  pathTo,
  translate,
  translateTemplate,
  useResource,
  useUiLanguage,
} from '../../core'
import { TrendChart } from './trend-chart'
import { firstKeptDay, isReportable, lastDays, type UsageRange } from './usage-range'
import '../admin.css'
import './usage.css'

/**
 * The first entry of each row is the key into both metrics and coverage of the report, so a new
 * row needs a value in both.
 */
const METRICS = [
  ['today', '今日 DAU', '今日 00:00 至统计时间'],
  ['yesterday', '昨日 DAU', '昨日自然日'],
  ['wau', '近 7 日 WAU', '含今日的 7 个自然日'],
  ['mau', '近 30 日 MAU', '含今日的 30 个自然日'],
] as const

const USAGE_CLIENT_LABELS: Record<UsageClient, string> = {
  desktop_web: '桌面网页',
  mobile_web: '移动网页',
  ios_app: 'iOS App',
  android_app: 'Android App',
  unknown: '其他 / 未知',
}

/**
 * Only a missing count becomes a dash; 0 is a real answer and is shown as 0.
 */
const grouped = (count: number | null | undefined) => count?.toLocaleString(dateLocale()) ?? '—'
/**
 * The h23 cycle writes midnight as 00, not 24.
 */
const moment = (time: string) =>
  formatBeijing(time, {
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
    second: '2-digit',
    hourCycle: 'h23',
  })

/** How many people use the app, from which day to which, and with what. */
export function AdminUserActivity() {
  useUiLanguage()
  const today = beijingDate()
  // Today counts as one of the 30 days: on 2026-10-14 the range starts on 2026-09-15. It is worked
  // out on the first render only, so it doesn't move along when the day changes.
  const [range, setRange] = useState(() => lastDays(today, 30))
  // Kept apart from the range in the form, so that picking a date doesn't ask for a report before
  // the form is sent.
  const [asked, ask] = useState(range)
  const path = pathTo('GET /api/admin/user-activity', { query: { ...asked } })
  const {
    data: report,
    error,
    loading: isFirst,
    busy,
    refresh,
  } = useResource(path, { quiet: true, keepsLast: true })
  // Covers the first read as well as later ones. Fields and buttons are locked by it, so the form
  // can't ask for another range in the meantime.
  const loading = isFirst || busy
  // Asking for the same days again would build the same path and so change nothing; refresh reads
  // them anew instead.
  const read = (next: UsageRange) =>
    next.start === asked.start && next.end === asked.end ? void refresh() : ask(next)
  const { start, end } = range
  // Dates as "YYYY-MM-DD" sort as text, so plain comparison is enough. A field that was cleared
  // gives an empty value, which fails the check too.
  const isValid = isReportable(range, today)

  function submit(event: SubmitEvent) {
    event.preventDefault()
    // The form is noValidate, so min and max on the fields don't stop a submit; this check does.
    if (isValid) read(range)
  }
  function showLast(days: number) {
    const latest = lastDays(today, days)
    setRange(latest)
    // The new range is passed on directly, because the state set above is not in this render's
    // variables yet.
    read(latest)
  }

  // Retry and refresh read the days last asked for, not dates typed since. While a report is
  // there, the waiting line is kept for screen readers only, and the note beside the trend says
  // that the figures are old; loading goes before an error there, and without either the note is
  // empty.
  return (
    <div aria-busy={loading}>
      <p className="admin-lead">
        <small>USER ACTIVITY</small>
        {translate('北京时间 · 按用户去重 · 仅统计认证用户的前台使用')}
      </p>
      <Banner text={error} tone="bad">
        <button type="button" className="ui-btn is-small" onClick={refresh}>
          {translate('重试')}
        </button>
      </Banner>
      {loading && (
        <p className={report ? 'sr-only' : 'usage-wait'} role="status">
          {translate('正在读取活跃数据…')}
        </p>
      )}
      {report && <Metrics report={report} />}
      <section className="admin-surface">
        <header>
          <h2 className="ui-head">{translate('每日活跃趋势')}</h2>
          <span className="ui-small ui-soft">DAU</span>
        </header>
        <form className="ui-toolbar usage-range" onSubmit={submit} noValidate>
          <label>
            {translate('开始日期')}
            <input
              className="ui-input"
              type="date"
              min={firstKeptDay(today)}
              max={end || today}
              disabled={loading}
              value={start}
              onChange={({ target }) => setRange({ start: target.value, end })}
            />
          </label>
          <label>
            {translate('结束日期')}
            <input
              className="ui-input"
              type="date"
              min={start}
              max={today}
              disabled={loading}
              value={end}
              onChange={({ target }) => setRange({ start, end: target.value })}
            />
          </label>
          <button type="submit" className="ui-btn" disabled={loading || !isValid}>
            {translate('查询')}
          </button>
          <button type="button" className="ui-btn is-plain" disabled={loading} onClick={refresh}>
            <Icon of={icons.refresh} size={16} />
            {translate('刷新')}
          </button>
          <span className="usage-quick">
            {[7, 30].map((days) => (
              <button
                key={days}
                type="button"
                className="ui-btn is-small"
                disabled={loading}
                onClick={() => showLast(days)}
              >
                {translateTemplate`近 ${days} 日`}
              </button>
            ))}
          </span>
        </form>
        <ErrorLine text={isValid ? '' : '请选择保留期内不超过 93 天的日期范围。'} />
        {report && <Trend report={report} note={loading ? UPDATING : error && OUTDATED} />}
      </section>
      {report && <Clients report={report} />}
    </div>
  )
}

/**
 * These stand below the component that uses them, which works because they are read when it
 * renders, after the whole module has run.
 */
const UPDATING = '· 正在更新，当前为上次结果'
const OUTDATED = '· 更新失败，当前为上次结果'

function Metrics({ report }: { report: UserActivityReport }) {
  // Coverage is told for each figure on its own: a window that was collected in part still shows
  // its number, with a remark under it.
  const { metrics, coverage, generatedAt, collectionStartedAt } = report
  return (
    <>
      <div className="admin-figures usage-metrics">
        {METRICS.map(([key, title, explanation]) => (
          <div key={key}>
            <h2>{translate(title)}</h2>
            <b className="ui-num">{grouped(metrics[key])}</b>
            <small>{translate(explanation)}</small>
            {!coverage[key] && <small className="is-gap">{translate('采集未覆盖完整窗口')}</small>}
          </div>
        ))}
      </div>
      <p className="ui-small ui-soft ui-num">
        {translateTemplate`统计于 ${moment(generatedAt)}；采集始于 ${moment(collectionStartedAt)}。历史未采集日期留空，首次采集日可能不完整。`}
      </p>
    </>
  )
}

function Trend({ report, note }: { report: UserActivityReport; note: string }) {
  const { start, end, rangeUsers, trend } = report
  // Null and 0 both count as empty here, and so does a trend without days. Which text follows
  // depends on rangeUsers: null says that nothing was collected, a 0 that nobody was active. The
  // table keeps the two apart day by day.
  const isEmpty = trend.every(({ users }) => !users)
  return (
    <>
      <p className="ui-small ui-soft ui-num">
        {start} — {end} · {translate('独立活跃用户')} <b>{grouped(rangeUsers)}</b> {translate('人')}{' '}
        {translate(note)}
      </p>
      <TrendChart report={report} />
      {isEmpty && (
        <p className="ui-small ui-soft">
          {translate(rangeUsers === null ? '此范围未采集' : '此范围暂无已采集的活跃行为')}
        </p>
      )}
      <details className="ui-more">
        <summary>{translate('每日数据明细')}</summary>
        <table className="ui-table usage-days">
          <thead>
            <tr>
              <th>{translate('日期')}</th>
              <th className="is-num">{translate('独立活跃用户')}</th>
            </tr>
          </thead>
          <tbody>
            {trend.map(({ date, users }) => (
              <tr key={date}>
                <td className="ui-num">{date}</td>
                <td className="is-num">{users === null ? translate('未采集') : grouped(users)}</td>
              </tr>
            ))}
          </tbody>
        </table>
      </details>
    </>
  )
}

function Clients({ report: { start, end, rangeUsers, clients } }: { report: UserActivityReport }) {
  // Each bar is measured against all users of the range, so 150 of 200 fills three quarters. The
  // bars may add up to more than the whole, as one person can use several clients. The maximum is
  // at least 1, which leaves the meter a valid scale when there are no users; a null count draws
  // an empty bar but is read out as not collected.
  return (
    <section className="admin-surface">
      <header>
        <h2 className="ui-head">{translate('客户端分布')}</h2>
        <span className="ui-small ui-soft ui-num">
          {start} — {end}
        </span>
      </header>
      <p className="ui-small ui-soft">
        {translate('各客户端分别按所选日期内的用户去重；同一用户可使用多个客户端，人数不可相加。')}
      </p>
      <ul className="usage-clients">
        {clients.map(({ client, users }) => (
          <li key={client}>
            <span>{translate(USAGE_CLIENT_LABELS[client])}</span>
            <meter
              min={0}
              max={Math.max(1, rangeUsers ?? 0)}
              value={users ?? 0}
              aria-label={translate(USAGE_CLIENT_LABELS[client])}
              aria-valuetext={users === null ? translate('未采集') : String(users)}
            />
            <b className="ui-num">{translateTemplate`${grouped(users)} 人`}</b>
          </li>
        ))}
      </ul>
    </section>
  )
}
