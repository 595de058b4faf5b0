import { type ReactNode, useId, useState } from 'react'
import type { SportsDashboardSnapshot } from '../../../contracts/sports-dashboard'
import { Banner, Icon, icons, LoadingText, translate, useUiLanguage } from '../../core'
import { CoursePanel } from './course-panel'
import { PlatformLink, sportsPlatformLink } from './platform-link'
import { RecordShares } from './record-shares'
import { computeSportsStats } from './stats'
import { TrendPanel } from './trend-panel'
import { figure, readTimeOf } from './words'
import './sports.css'

interface Props {
  data?: SportsDashboardSnapshot
  /** On the sports platform. */
  role: string
  loading: boolean
  onRefresh?(): void
  sourceLabel: string
  notice: string
}

/** Courses and exercise of a semester, for reading only. */
export function SportsDashboard({ data, role, loading, onRefresh, sourceLabel, notice }: Props) {
  useUiLanguage()
  const [chosenSemester, setSemester] = useState('')
  const [chosenCourse, setCourse] = useState('')
  const [days, setDays] = useState(7)

  const semesters = data?.semesters ?? []
  const semester =
    semesters.find(({ id }) => id === chosenSemester) ??
    semesters.find(({ data: { status } }) => status === 'CURRENT')
  const blocked = data?.firstLoginOnly
    ? '请先在体育平台完成首次密码修改，再查看统计。'
    : data?.system.mode === 'MAINTENANCE'
      ? '体育服务维护中，统计暂不可用。'
      : ''
  const statsOf = (course: string) =>
    data && !blocked ? computeSportsStats(data, semester?.id ?? '', course, days) : undefined
  const whole = statsOf('')
  const course = whole?.courses.some(({ id }) => id === chosenCourse) ? chosenCourse : ''
  const stats = course ? statsOf(course) : whole
  const courseLabel = role === 'student' ? '我的有效课程' : '我的教学课程'
  const readTime = readTimeOf(data?.serverNow)
  const canRead = stats?.canReadRecords ?? true
  const unread = '当前身份未提供此统计'

  return (
    <div className="sport">
      <section className="sport-hero">
        <div>
          <small>KOLU SPORTS</small>
          <h2>
            {translate('让每一次运动，')}
            <br />
            {translate('都有迹可循。')}
          </h2>
          <p>{translate('课程、运动与进度，一眼了解。')}</p>
          <PlatformLink role={role} className="ui-btn is-primary">
            {translate('进入体育平台')}
            <Icon of={icons.external} size={18} />
          </PlatformLink>
        </div>
        <Track />
      </section>

      <p className="sport-source">
        <span>
          <b>{translate(sourceLabel)}</b>
          {translate(
            data
              ? '只读展示当前账号获授权的课程和运动进度。'
              : '接通后展示获授权数据；未读取的数值显示为 —。',
          )}
        </span>
        <PlatformLink role={role} className="ui-link">
          {translate('体育平台')}
        </PlatformLink>
      </p>

      <div className="sport-bar">
        <h2 className="ui-head">
          {translate('运动数据总览')}
          <small>
            {translate(courseLabel)} {translate('· 按学期统计')}
          </small>
        </h2>
        <select
          className="ui-input"
          aria-label={translate('选择学期')}
          value={semester?.id ?? ''}
          disabled={semesters.length === 0}
          onChange={({ target }) => {
            setSemester(target.value)
            setCourse('')
          }}
        >
          <option value="" disabled>
            {translate('暂无学期')}
          </option>
          {semesters.map(({ id, data: { name } }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
        </select>
        <button
          type="button"
          className="ui-btn"
          aria-label={translate('刷新体育数据')}
          disabled={loading || !onRefresh}
          onClick={onRefresh}
        >
          <Icon of={icons.refresh} size={18} className={loading ? 'sport-turning' : undefined} />
          {translate(loading ? '读取中' : '刷新')}
        </button>
      </div>

      {notice && (
        <p className="ui-banner" data-tone="info" role="status">
          <LoadingText value={translate(notice)} />
        </p>
      )}
      <Banner text={blocked} tone="warn" />

      <div className="sport-figures">
        <Metric label="所选学期课程" value={stats?.selectedCourses.length} unit="门" note={courseLabel} />
        <Metric
          label={role === 'student' ? '有效课程成员（本人）' : '有效课程成员'}
          value={stats?.memberCount}
          unit="人"
          note={canRead ? '当前有效成员 · 按账号去重' : unread}
        />
        <Metric
          label="已确认运动进度"
          value={stats?.confirmedMinutes}
          unit="分钟"
          note={stats?.confirmedMinutes == null ? '尚无可用的确认进度' : '所选课程的服务端计入累计'}
        />
        <Metric
          label="待完成处理"
          value={stats?.pendingCount}
          unit="条"
          note={canRead ? '检查、补证及技术处理中' : unread}
        />
      </div>

      <div className="sport-pair">
        <TrendPanel
          trend={stats?.trend ?? []}
          allowed={stats?.canReadRecords ?? false}
          days={days}
          onDays={setDays}
        />
        <RecordShares stats={stats} />
      </div>

      <CoursePanel
        title={courseLabel}
        stats={stats}
        courses={whole?.courses ?? []}
        course={course}
        onCourse={setCourse}
        loading={loading}
        semester={semester?.data.name}
        sourceLabel={sourceLabel}
        readTime={readTime}
      />

      <div className="sport-end">
        <PlatformLink role={role}>
          <small>KOLU SPORTS</small>
          <b>{translate('前往体育平台')}</b>
          <span>
            {translate(sportsPlatformLink(role) ? '查看体育平台完整记录' : '体育平台入口待部署配置')}
          </span>
        </PlatformLink>
        <p>
          <b>{translate('数据怎么看？')}</b>
          {translate('“—”表示尚未提供，0 表示当前统计为零。已确认进度、有效记录与提交记录分别计算。')}
        </p>
      </div>
      <footer className="sport-foot">
        <span>{translate('体育平台只读展示 · 仅显示当前账号可读范围')}</span>
        <span className="ui-num">
          {translate('最后读取')} {translate(readTime)}
        </span>
      </footer>
    </div>
  )
}

function Metric({
  label,
  value,
  unit,
  note,
}: {
  label: string
  value: number | null | undefined
  unit: string
  note: string
}) {
  return (
    <div>
      <h3>{translate(label)}</h3>
      <p>
        <b className="ui-num">{figure(value)}</b> {translate(unit)}
      </p>
      <small>{translate(note)}</small>
    </div>
  )
}

/** The lanes of a track that runs out of the page. */
function Track(): ReactNode {
  const lane = useId()
  return (
    <svg viewBox="0 0 520 240" preserveAspectRatio="xMaxYMid slice" aria-hidden="true">
      <path d="M520 26H210a94 94 0 0 0 0 188h310" />
      <path d="M520 50H210a70 70 0 0 0 0 140h310" />
      <path d="M520 74H210a46 46 0 0 0 0 92h310" />
      <path d="M520 98H210a22 22 0 0 0 0 44h310" />
      <path d="M520 2H210a118 118 0 0 0 0 236h310" />
      <path d="M300 2v96M300 142v96" />
      <path id={lane} className="sport-lane" d="M322 207H210a87 87 0 0 1 0-174h290" />
      <text dy="5">
        <textPath href={`#${lane}`} startOffset="47%">
          KEEP MOVING
        </textPath>
      </text>
    </svg>
  )
}
