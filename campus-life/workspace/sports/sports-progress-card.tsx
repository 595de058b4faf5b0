import { Link } from 'react-router'
import type { WorkspaceSportsProgress } from '../../../contracts/sports-dashboard'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { Icon, icons, rememberScrollForSports, translate, translateTemplate, useUiLanguage } from '../../core'
import { ProgressRing, ringLength } from './progress-ring'
import './progress-card.css'

export const SPORTS_PROGRESS_STATUS_LABELS: Readonly<Record<WorkspaceSportsProgress['status'], string>> = {
  'not-started': '未开始',
  'in-progress': '进行中',
  completed: '已达标',
  'not-enrolled': '未加入班级',
  'no-target': '暂无目标',
  unavailable: '学时暂不可用',
  'sign-in': '请先登录体育平台',
}

const said: { [Status in WorkspaceSportsProgress['status']]?: string } = {
  'sign-in': '进入体育平台完成登录与身份验证。',
  unavailable: '有效运动时长暂不可用，请进入体育平台查看。',
  'no-target': '目标尚未提供，暂不计算完成率。',
  completed: '本学期已达标，继续保持运动习惯。',
}

export function progressMessage({ status, percent }: Pick<WorkspaceSportsProgress, 'status' | 'percent'>) {
  if (said[status]) return said[status]
  if (percent === 100) return '总时长已完成，最终达标状态以体育平台为准。'
  return status === 'not-started' ? '从第一次运动开始，慢慢积累。' : '每一次有效运动，都在靠近目标。'
}

/** At most two decimals. */
const hours = (value: number | null) => (value === null ? '—' : String(Math.round(value * 100) / 100))

/** How far a student has come this term; leads to the app's sports page. */
export function SportsProgressCard({
  sports,
  href = '/v2/sports',
}: {
  sports: WorkspaceSnapshot['sports']
  href?: string
}) {
  useUiLanguage()
  const progress = sports?.role === 'student' ? sports.progress : undefined
  if (!progress || progress.status === 'not-enrolled') return null
  const { status, percent, completedHours, targetHours, remainingHours, semester, source, course } = progress
  const shown = percent === null ? undefined : Math.floor(percent)
  const bar = shown !== undefined && {
    role: 'progressbar',
    'aria-label': translate('本学期体育打卡完成率'),
    'aria-valuemin': 0,
    'aria-valuemax': 100,
    'aria-valuenow': shown,
  }

  return (
    <Link
      className="sport-progress"
      to={href}
      aria-label={translate('体育打卡进度，进入体育打卡主界面')}
      onClick={() => rememberScrollForSports()}
    >
      <p>
        <b>{translate('体育打卡进度')}</b>
        <small>
          {semester || translate('本学期')}
          {source === 'local' && translate(' · 本地体育库')}
        </small>
      </p>
      <div className="sport-ring" {...bar}>
        <ProgressRing>
          {Boolean(percent) && (
            <circle
              className="is-done"
              cx="60"
              cy="60"
              r="52"
              strokeDasharray={`${(Math.min(100, percent!) / 100) * ringLength} ${ringLength}`}
              transform="rotate(-90 60 60)"
            />
          )}
        </ProgressRing>
        <b className="ui-num">{shown === undefined ? '—' : `${shown}%`}</b>
      </div>
      <div>
        <span>{translate(SPORTS_PROGRESS_STATUS_LABELS[status])}</span>
        {completedHours === null ? (
          <small>{translate('暂无可用进度')}</small>
        ) : (
          <>
            <p className="ui-num">
              <b>{hours(completedHours)}</b> / {hours(targetHours)} {translate('小时')}
            </p>
            <small className="ui-num">
              {translate('有效运动时长')}
              {remainingHours !== null && translateTemplate` · 还差 ${hours(remainingHours)} 小时`}
            </small>
          </>
        )}
      </div>
      <footer>
        <span>
          {course}
          <small>{translate(progressMessage(progress))}</small>
        </span>
        <b>
          {translate('进入打卡')}
          <Icon of={icons.next} size={18} />
        </b>
      </footer>
    </Link>
  )
}
