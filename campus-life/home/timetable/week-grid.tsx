/*
 * Draws one week as seven day columns with the lessons placed by time. `gridHours` derives a
 * common range from the events, and the hour labels, the lesson blocks and the line for the
 * current time are all measured from its first hour. Lanes are assigned day by day, so lessons on
 * different days are never weighed against each other.
 */
import { type CSSProperties, type MouseEvent, useLayoutEffect, useRef } from 'react'
import { shanghaiDateKey, translate, WEEKDAY_LABELS } from '../../core'
import { assignCourseLanes, courseTone, gridHours, HOUR_HEIGHT, placeInGrid } from './grid'
import { daysOfWeek, type TimetableWeekEvent } from './week'

const twoDigits = (hour: number) => String(hour).padStart(2, '0')

export function WeekGrid({
  monday,
  events,
  now,
  onSelect,
  onDay,
}: {
  monday: string
  events: readonly TimetableWeekEvent[]
  now: number
  onSelect(event: MouseEvent<HTMLElement>, lessonId: string): void
  onDay(date: string): void
}) {
  const { first, last } = gridHours(events)
  const today = shanghaiDateKey(now)
  // Hours since midnight in Shanghai, with the minutes as a fraction: 01:30 UTC gives 1.5 + 8 =
  // 9.5, and 20:00 UTC gives 28 % 24 = 4.
  const hour = (now / 3_600_000 + 8) % 24
  const scroller = useRef<HTMLElement>(null)
  // Pixels below the first hour: at 9.5, with a grid from 8, it is 1.5 * HOUR_HEIGHT. At exactly 8
  // it is 0, a valid place, which is why "outside the grid" is null and is tested as such below.
  const nowLine = hour >= first && hour <= last ? (hour - first) * HOUR_HEIGHT : null

  // A phone shows three days at a time; today is one of them.
  useLayoutEffect(() => {
    // Runs once, on mount and before the first paint. If the week does not hold today, no header
    // matches and nothing scrolls.
    const header = scroller.current?.querySelector('.is-today')
    header?.scrollIntoView?.({ block: 'nearest', inline: 'nearest' })
  }, [])

  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, so the keyboard must reach it
    <section ref={scroller} className="tt-scroll" tabIndex={0} aria-label={translate('周课表，可横向滚动')}>
      <div className="tt-grid" style={{ '--hours': last - first } as CSSProperties}>
        <span className="corner">{translate('时间')}</span>
        {daysOfWeek(monday).map((date, index) => (
          <button
            key={date}
            type="button"
            className={`day${date === today ? ' is-today' : ''}`}
            aria-current={date === today ? 'date' : undefined}
            onClick={() => onDay(date)}
          >
            {translate(WEEKDAY_LABELS[index] ?? '')}
            <b>{Number(date.slice(8))}</b>
          </button>
        ))}
        <div className="tt-hours">
          {Array.from({ length: last - first + 1 }, (_, index) => (
            <span key={first + index} style={{ top: index * HOUR_HEIGHT }}>
              {twoDigits(first + index)}:00
            </span>
          ))}
        </div>
        {daysOfWeek(monday).map((date) => {
          const showsNow = date === today && nowLine !== null
          return (
            <div
              key={date}
              className={`tt-day${showsNow ? ' has-now' : ''}`}
              style={showsNow ? ({ '--now': `${nowLine}px` } as CSSProperties) : undefined}
            >
              {assignCourseLanes(events.filter((event) => event.date === date)).map((course) => {
                // `top` is passed on as the variable `--top`, not as a style of its own, so the
                // stylesheet decides how it is applied; the other values are set directly.
                const { top, ...place } = placeInGrid(course, first)
                const { startTime, endTime } = course.lesson
                const location = translate(course.location)
                return (
                  <button
                    key={course.id}
                    type="button"
                    className={`tt-lesson${place.height < 40 ? ' is-short' : ''}`}
                    data-course={course.id}
                    data-tone={courseTone(course.title)}
                    style={{ ...place, '--top': `${top}px` } as CSSProperties}
                    aria-label={`${course.title}，${startTime}${translate('至')}${endTime}，${location}`}
                    onClick={(event) => onSelect(event, course.lessonId)}
                  >
                    <b>{course.title}</b>
                    <span>{location}</span>
                    <span>{startTime}</span>
                  </button>
                )
              })}
              {showsNow && <i className="tt-now" aria-hidden="true" />}
            </div>
          )
        })}
      </div>
    </section>
  )
}
