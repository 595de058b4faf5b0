/*
 * Draws the daily counts of a report as an SVG as wide as its box. The box is measured, the width
 * goes into state, and plotTrend turns width and trend into grid lines and unbroken pieces, each
 * drawn as an area, a line and dots. The box carries the spoken label, since the SVG is hidden
 * from screen readers.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import type { UserActivityReport } from '../../../contracts/usage'
import { translateTemplate, useUiLanguage } from '../../core'
import { plotTrend } from './trend'

/** One line through the days, broken where nothing was collected. */
export function TrendChart({ report: { trend, start, end } }: { report: UserActivityReport }) {
  useUiLanguage()
  const box = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(930)
  // The first measure runs before the browser paints, so the 930 from the first render isn't seen.
  useLayoutEffect(() => {
    const measure = () => setWidth(Math.max(240, box.current!.clientWidth))
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(box.current!)
    return () => observer.disconnect()
  }, [])

  const { grid, pieces } = plotTrend(trend, width)
  return (
    <div
      ref={box}
      className="usage-trend"
      role="img"
      aria-label={translateTemplate`每日活跃用户趋势，${start}至${end}；完整数值可展开下方明细`}
    >
      <svg width={width} height={250} aria-hidden="true">
        {grid.map(({ y, label }) => (
          <g key={y}>
            <line x1={40} x2={width - 20} y1={y} y2={y} />
            <text x={30} y={y + 4} textAnchor="end">
              {label}
            </text>
          </g>
        ))}
        {pieces.map((piece) => {
          // Points (40, 59.25) and (90, 208) give "40 59.25L90 208". The area is closed along 208,
          // which has to stay equal to the ground in plotTrend.
          const line = piece.map(({ x, y }) => `${x} ${y}`).join('L')
          // plotTrend opens a piece only when it has a point to put in, so both ends exist.
          const [first, last] = [piece[0]!, piece.at(-1)!]
          return (
            <g key={first.date}>
              <path className="is-water" d={`M${line}L${last.x} 208H${first.x}z`} />
              <path d={`M${line}`} />
            </g>
          )
        })}
        {pieces.flat().map(({ date, users, x, y }) => (
          <circle key={date} cx={x} cy={y} r={3.5}>
            <title>{translateTemplate`${date}：${users} 人`}</title>
          </circle>
        ))}
        <text x={40} y={238}>
          {start}
        </text>
        <text x={width - 20} y={238} textAnchor="end">
          {end}
        </text>
      </svg>
    </div>
  )
}
