// stays Chinese: as the tools
import { useState } from 'react'
import type { HotspotCurveData } from '../../../../contracts/moderation'
import { ErrorLine, pathTo, useResource } from '../../../core'
import { arrive, Reading, RefreshButton } from '../pieces'

/**
 * Draws the likes and saves of one note per minute as two lines in a drawing of fixed size, with a
 * slider that reads out a single minute. The chosen range is part of the request path, so changing
 * it asks for another curve. The chart is keyed by the time its data was taken: newer data mounts
 * it again and sets the slider back to the last minute. Lines, marker and slider all count by
 * index into the same list of points.
 */
const ranges = [
  [60, '最近1小时'],
  [1440, '最近24小时'],
] as const

/**
 * The zone is fixed, so the labels read the same on a device set to another one. The `h23` cycle
 * writes midnight as 00 and not 24.
 */
const shortTime = new Intl.DateTimeFormat('zh-CN', {
  month: '2-digit',
  day: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
  timeZone: 'Asia/Shanghai',
})
const timeOf = (instant: string) => shortTime.format(Date.parse(instant))

/**
 * Spreads the points from 40 to 600, the ends of the base line. With 61 points, index 0 lies at
 * 40, index 30 at 320 and index 60 at 600. A single point would divide by zero without the lower
 * limit of 1; it lies at 40.
 */
const xOf = (index: number, count: number) => 40 + (index * 560) / Math.max(1, count - 1)

/** One stroke through the values, in the drawing's own units. */
const curvePath = (values: number[], highest: number) =>
  values
    .map((value, index) => {
      // SVG counts downwards, so 170 is the base line and 30 the top. With a highest value of 10,
      // a 5 lies at 170 - 70 = 100. `highest` has to be above zero, which `Chart` sees to.
      const place = `${xOf(index, values.length).toFixed(2)} ${(170 - (value * 140) / highest).toFixed(2)}`
      return `${index === 0 ? 'M' : 'L'}${place}`
    })
    .join('')

/** How many people liked and kept a note, minute by minute. */
export function HotspotCurve({ id, title }: { id: string; title: string }) {
  const [minutes, setMinutes] = useState<60 | 1440>(60)
  const path = pathTo('GET /api/admin/community/hotspots', { query: { id, minutes } })
  const { data, error, loading, refresh } = useResource<{ curve?: HotspotCurveData }>(path, { quiet: true })
  const curve = data?.curve
  return (
    <section ref={arrive} tabIndex={-1} aria-label="热点传播曲线">
      <header>
        <h3 className="ui-head">{`${title} · 互动趋势`}</h3>
        <div className="ui-segment" role="group" aria-label="曲线范围">
          {ranges.map(([value, label]) => (
            <button
              key={value}
              type="button"
              aria-pressed={value === minutes}
              onClick={() => setMinutes(value)}
            >
              {label}
            </button>
          ))}
        </div>
        <RefreshButton onPress={refresh}>刷新曲线</RefreshButton>
      </header>
      <ErrorLine text={error || (data && !curve ? '热点不存在或源资料已过期。' : '')} />
      {loading && !curve && <Reading what="互动记录" />}
      {curve && <Chart key={curve.asOf} curve={curve} />}
    </section>
  )
}

function Chart({ curve: { startsAt, asOf, points } }: { curve: HotspotCurveData }) {
  // Starts at the newest point. With no points it is -1: `point` is then undefined, the sentence
  // for the minute is left out and the slider is held at 0.
  const [chosen, setChosen] = useState(points.length - 1)
  // Likes and saves share one scale, so their heights can be compared. The 1 keeps a curve of
  // zeros on the base line instead of dividing by zero.
  const highest = Math.max(1, ...points.flatMap(({ like, save }) => [like, save]))
  const x = xOf(chosen, points.length)
  const point = points[chosen]
  return (
    <>
      <p className="ui-small ui-soft">
        {`依据已保存的服务端互动记录，按分钟统计点赞、收藏的有效参与人数。数据截至 ${timeOf(asOf)}，当前分钟尚未结束。`}
      </p>
      <svg viewBox="0 0 640 210" className="mod-plot" role="img" aria-label="每分钟点赞和收藏参与人数曲线">
        <title>每分钟有效参与人数，深绿实线为点赞，蓝色虚线为收藏</title>
        <path className="base" d="M40 170H600" />
        <text x="4" y="35">{`${highest}人`}</text>
        <text x="18" y="170">
          0
        </text>
        <path
          className="like"
          d={curvePath(
            points.map(({ like }) => like),
            highest,
          )}
        />
        <path
          className="save"
          d={curvePath(
            points.map(({ save }) => save),
            highest,
          )}
        />
        <path className="mark" d={`M${x} 25V170`} />
        <text x="40" y="198">
          {timeOf(startsAt)}
        </text>
        <text x="600" y="198" textAnchor="end">
          {timeOf(asOf)}
        </text>
      </svg>
      <p className="ui-small ui-soft">深绿实线：点赞；蓝色虚线：收藏。</p>
      <label className="mod-minute">
        <span>查看某一分钟</span>
        <input
          type="range"
          min={0}
          max={Math.max(0, points.length - 1)}
          value={Math.max(0, chosen)}
          aria-valuetext={point && timeOf(point.at)}
          onChange={({ target }) => setChosen(Number(target.value))}
        />
      </label>
      {point && (
        <p className="ui-num" aria-live="polite">
          {`${timeOf(point.at)}：点赞 ${point.like} 人，收藏 ${point.save} 人；取消点赞 ${point.likeCancellations} 次，取消收藏 ${point.saveCancellations} 次。`}
        </p>
      )}
      <p className="ui-small ui-soft">
        同一用户跨分钟可重复出现，各分钟人数不能直接相加作为整段去重人数。取消次数单独展示，不抵消已经发生的参与。转发未接入。
      </p>
      {points.some(({ legacyEvents }) => legacyEvents > 0) && (
        <p className="ui-small ui-soft">包含缺少状态变化标记的旧审计记录，按旧口径统计。</p>
      )}
    </>
  )
}
