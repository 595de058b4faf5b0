import { useLayoutEffect, useRef, useState } from 'react'
import { translate, translateTemplate, useUiLanguage } from '../../core'
import type { TrendDay } from './stats'

const bottom = 164
const height = 144
const left = 34
const right = 20
const steps = [0, 1, 2, 3, 4]

/** "10/8" */
const shortDay = (day: string) => day.split('-').slice(1).map(Number).join('/')

/** A month has room for every fifth day, and for the last. */
const isLabelled = (index: number, count: number) => count <= 7 || index % 5 === 0 || index === count - 1

/** Submissions day by day, as a surface of water. */
export function SportsTrendChart({ items, allowed }: { items: TrendDay[]; allowed: boolean }) {
  useUiLanguage()
  const box = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(560)
  useLayoutEffect(() => {
    const measure = () => setWidth(Math.max(240, box.current!.clientWidth))
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(box.current!)
    return () => observer.disconnect()
  }, [])

  const sum = items.reduce((all, { total }) => all + total, 0)
  const isDrawn = allowed && sum > 0
  const top = Math.max(4, ...items.map(({ total }) => total))
  const across = (index: number) =>
    left + (items.length > 1 ? (index * (width - left - right)) / (items.length - 1) : 0)
  const points = items.map(({ total }, index) => ({
    x: Math.round(across(index) * 10) / 10,
    y: Math.round((bottom - (total * height) / top) * 10) / 10,
  }))
  const line = points.map(({ x, y }) => `${x} ${y}`).join('L')
  const label = allowed
    ? translateTemplate`按提交日期统计：最近 ${items.length} 天共 ${sum} 条记录`
    : translate('当前身份未提供运动记录统计')

  return (
    <div ref={box} className="sport-trend" role="img" aria-label={label}>
      <svg width={width} height={194} aria-hidden="true">
        {steps.map((step) => {
          const y = bottom - (step * height) / 4
          return (
            <g key={step}>
              <line x1={left} x2={width - right} y1={y} y2={y} />
              {isDrawn && (
                <text x={left - 10} y={y + 4} textAnchor="end">
                  {Math.round((top * step) / 4)}
                </text>
              )}
            </g>
          )
        })}
        {isDrawn && (
          <>
            <path className="sport-water" d={`M${line}L${points.at(-1)!.x} ${bottom}L${left} ${bottom}z`} />
            <path d={`M${line}`} />
          </>
        )}
        {items.map(({ day, total, valid }, index) => (
          <g key={day}>
            {isDrawn && (
              <circle
                className={items.length > 7 ? 'is-small' : undefined}
                cx={points[index]!.x}
                cy={points[index]!.y}
                r={items.length > 7 ? 2 : 3.5}
              >
                <title>{translateTemplate`${shortDay(day)}：${total} 条提交，其中${valid} 条当前有效`}</title>
              </circle>
            )}
            {isLabelled(index, items.length) && (
              <text x={points[index]!.x} y="188" textAnchor="middle">
                {shortDay(day)}
              </text>
            )}
          </g>
        ))}
      </svg>
      {!isDrawn && (
        <p>
          <b>{translate(allowed ? '这段时间暂无提交记录' : '当前身份未提供记录统计')}</b>
          <span>
            {translate(allowed ? '有新的运动记录后，趋势将在这里呈现' : '请在体育平台查看获授权的数据')}
          </span>
        </p>
      )}
    </div>
  )
}
