/*
 * Shows the courses of a semester as a table that can be searched, narrowed to one course and
 * exported. The figures come ready in `stats`; this panel only filters its rows by name. The
 * search text is its own state, while the chosen course belongs to the parent and changes through
 * `onCourse`. The table and the export share the same filtered rows, so what is exported is what
 * is shown.
 */
import { useState } from 'react'
import { Icon, icons, LoadingText, translate } from '../../core'
import { COURSE_STATUS_LABELS, type SportsCourse, type SportsStats } from './stats'
import { exportSportsSummary } from './summary'
import { figure } from './words'

/**
 * `stats` and `courses` play different parts: the first fills the table, the second only the
 * choices in the select.
 */
interface Props {
  title: string
  stats: SportsStats | undefined
  /** All of the semester. */
  courses: SportsCourse[]
  /** The one that is looked at; empty for all. */
  course: string
  /**
   * Gets the id of the chosen course, or an empty string when all are wanted.
   */
  onCourse(id: string): void
  loading: boolean
  semester: string | undefined
  /**
   * This and `readTime` aren't drawn here; they go into the exported summary by way of `read`.
   */
  sourceLabel: string
  readTime: string
}

/**
 * `read` gathers what isn't named, which is `sourceLabel` and `readTime`. A prop added to `Props`
 * but not named here would reach the export as well.
 */
export function CoursePanel({ title, stats, courses, course, onCourse, loading, semester, ...read }: Props) {
  const [search, setSearch] = useState('')
  // An input of spaces alone becomes empty, and since every name includes the empty string, all
  // rows stay. Case is ignored on both sides: " YOGA " finds "Yoga".
  const words = search.trim().toLocaleLowerCase()
  // Without `stats` there are no rows, which disables the export and leads to one of the two empty
  // views. The search is blamed only when there are words and `stats` has come; otherwise the view
  // speaks of loading or of having no courses.
  const rows = (stats?.rows ?? []).filter(({ course: { data } }) =>
    data.name.toLocaleLowerCase().includes(words),
  )

  // The number in the heading is that of `selectedCourses`, so it stays the same while a search
  // hides rows.
  return (
    <section className="sport-section">
      <header>
        <h2 className="ui-head">
          {translate(title)} {stats && <span className="ui-num">{stats.selectedCourses.length}</span>}
          <small>{translate('进度以服务端已确认记录为准')}</small>
        </h2>
        <button
          type="button"
          className="ui-btn"
          disabled={rows.length === 0}
          onClick={() => exportSportsSummary({ ...read, semester, rows })}
        >
          <Icon of={icons.download} size={18} />
          {translate('导出摘要')}
        </button>
      </header>
      <div className="ui-toolbar">
        <label className="ui-search">
          <Icon of={icons.search} size={18} />
          <input
            aria-label={translate('搜索课程')}
            placeholder={translate('搜索课程名称…')}
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
        </label>
        <select
          className="ui-input"
          aria-label={translate('筛选课程')}
          value={course}
          onChange={({ target }) => onCourse(target.value)}
        >
          <option value="">{translate('全部课程')}</option>
          {courses.map(({ id, data }) => (
            <option key={id} value={id}>
              {data.name}
            </option>
          ))}
        </select>
      </div>
      {rows.length > 0 ? (
        <table className="ui-table sport-table">
          <thead>
            <tr>
              <th>{translate('课程名称')}</th>
              <th>{translate('课程状态')}</th>
              <th className="is-num">{translate('有效成员')}</th>
              <th className="is-num">{translate('确认进度累计')}</th>
              <th className="is-num">{translate('运动记录')}</th>
            </tr>
          </thead>
          <tbody>
            {rows.map(({ course: { id, data }, memberCount, minutes, records }) => (
              <tr key={id}>
                <td className="is-main">
                  <b>{data.name}</b>
                  <small>{semester}</small>
                </td>
                <td>
                  <CourseStatus status={data.status} />
                </td>
                <td className="is-num">
                  {figure(memberCount)} {translate('人')}
                </td>
                <td className="is-num">
                  {figure(minutes)} {translate('分钟')}
                </td>
                <td className="is-num">
                  {figure(records)} {translate('条')}
                </td>
              </tr>
            ))}
          </tbody>
        </table>
      ) : words && stats ? (
        <div className="ui-empty">
          <b>{translate('没有匹配的课程')}</b>
          <p>{translate('试试其他课程名称')}</p>
          <button type="button" className="ui-btn" onClick={() => setSearch('')}>
            {translate('清除搜索')}
          </button>
        </div>
      ) : (
        <div className="ui-empty">
          <b>
            <LoadingText value={translate(loading ? '正在读取课程…' : '暂无可展示的课程')} />
          </b>
          <p>{translate('当前学期有获授权的课程后，将展示在这里')}</p>
        </div>
      )}
    </section>
  )
}

/**
 * A status without an entry in `COURSE_STATUS_LABELS` is shown as "状态未提供", not as its raw code.
 */
function CourseStatus({ status }: { status: string }) {
  // Only this one status gets the good tone and the check; the others differ by their label alone.
  const isPublished = status === 'PUBLISHED'
  return (
    <span className="ui-badge" data-tone={isPublished ? 'good' : undefined}>
      {isPublished && <Icon of={icons.check} size={14} />}
      {translate(COURSE_STATUS_LABELS[status] ?? '状态未提供')}
    </span>
  )
}
