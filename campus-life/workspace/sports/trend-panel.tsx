/*
 * Shows how many sports submissions came in per day: their sum, a chart, and a picker that spells
 * out a single day. The range is held by the parent, which hears of a new one through `onDays`,
 * while the picked day is state of this panel. The sum, the chart and the day's text are all
 * worked out from the same `trend`, so they agree on each render.
 */
import { useState } from 'react'
import { translate, translateTemplate } from '../../core'
import type { TrendDay } from './stats'
import { SportsTrendChart } from './trend-chart'
import { figure, monthAndDay } from './words'

const ranges = [7, 30]

/**
 * `days` does nothing but mark the pressed range button; the sum covers whatever `trend` holds.
 * With `allowed` false the sum becomes a dash instead of a number and the picker is disabled.
 */
interface Props {
  trend: TrendDay[]
  allowed: boolean
  days: number
  onDays(days: number): void
}

export function TrendPanel({ trend, allowed, days, onDays }: Props) {
  const [chosenDay, setDay] = useState('')
  // The state keeps the day's key, not its entry, so fresh trend data shows fresh counts. If the
  // day is no longer in the trend, `chosen` is undefined and the general note and the first option
  // return.
  const chosen = trend.find(({ day }) => day === chosenDay)
  // Totals of 3, 0 and 4 give 7, and an empty trend gives 0.
  const sum = trend.reduce((all, { total }) => all + total, 0)

  return (
    <section className="sport-section">
      <header>
        <h2 className="ui-head">
          {translate('运动提交趋势')}
          <small>{translate('按提交日期 · 北京时间')}</small>
        </h2>
        <div className="ui-segment" role="group" aria-label={translate('按提交日期 · 北京时间')}>
          {ranges.map((range) => (
            <button
              key={range}
              type="button"
              aria-pressed={range === days}
              onClick={() => {
                onDays(range)
                // A day picked among 30 may be missing among 7. Without this reset it would stay
                // in the state and reappear once the range is widened again.
                setDay('')
              }}
            >
              {translateTemplate`近${range} 天`}
            </button>
          ))}
        </div>
      </header>
      <p className="sport-sum">
        <b className="ui-num">{figure(allowed ? sum : null)}</b> {translate('条提交')}
        <span>{translate('运动记录')}</span>
      </p>
      <SportsTrendChart items={trend} allowed={allowed} />
      <p className="sport-day">
        <span className="ui-num">
          {chosen
            ? translateTemplate`${monthAndDay(chosen.day)}：${chosen.total} 条提交 · ${chosen.valid} 条当前有效`
            : translate('提交数量不等于最终有效或已计入数量')}
        </span>
        <select
          className="ui-input"
          aria-label={translate('每日明细')}
          value={chosen?.day ?? ''}
          disabled={!allowed}
          onChange={({ target }) => setDay(target.value)}
        >
          <option value="">{translate('每日明细')}</option>
          {trend.map(({ day, total }) => (
            <option key={day} value={day}>
              {translateTemplate`${monthAndDay(day)} · ${total} 条`}
            </option>
          ))}
        </select>
      </p>
    </section>
  )
}
