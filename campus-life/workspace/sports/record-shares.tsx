import { translate, translateTemplate } from '../../core'
import { ProgressRing, ringLength } from './progress-ring'
import { SPORTS_RECORD_GROUPS, type SportsStats } from './stats'
import { figure } from './words'

/** What has become of the records, as shares of a ring. */
export function RecordShares({ stats }: { stats: SportsStats | undefined }) {
  const count = stats?.canReadRecords ? stats.records.length : null
  const groups = stats?.groups ?? SPORTS_RECORD_GROUPS.map(({ key, label }) => ({ key, label, count: 0 }))
  const valid = groups.find(({ key }) => key === 'valid')!.count
  const share = count ? Math.round((valid / count) * 100) : null
  let before = 0

  return (
    <section className="sport-section">
      <header>
        <h2 className="ui-head">
          {translate('记录状态分布')}
          <small>{translate('所选学期 · 当前审核状态')}</small>
        </h2>
      </header>
      <div className="sport-share">
        <div
          className="sport-ring"
          role="img"
          aria-label={
            count === null
              ? translate('记录统计未提供')
              : translateTemplate`共 ${count} 条记录，有效 ${valid} 条`
          }
        >
          <ProgressRing>
            {groups.map((group) => {
              const part = count ? (group.count / count) * ringLength : 0
              const offset = -before
              before += part
              return (
                part > 0 && (
                  <circle
                    key={group.key}
                    className={`is-${group.key}`}
                    cx="60"
                    cy="60"
                    r="52"
                    strokeDasharray={`${part} ${ringLength}`}
                    strokeDashoffset={offset}
                    transform="rotate(-90 60 60)"
                  />
                )
              )
            })}
          </ProgressRing>
          <p>
            <b className="ui-num">{figure(count)}</b>
            <small>{translate(count === null ? '暂未提供' : '运动记录')}</small>
          </p>
        </div>
        <ul>
          {groups.map((group) => (
            <li key={group.key} className={`is-${group.key}`}>
              {translate(group.label)}
              <b className="ui-num">{figure(count === null ? null : group.count)}</b>
            </li>
          ))}
        </ul>
      </div>
      <p className="sport-valid">
        {translate('有效记录占比')}
        <b className="ui-num">{share === null ? '—' : `${share}%`}</b>
      </p>
    </section>
  )
}
