/*
 * Shows one day of lessons in order of start, under a strip of buttons for the days of its week.
 * Neither the chosen day nor the events are kept here: a click on the strip goes to `onDay`, and
 * the list changes once the caller hands back a new `day`. A click on a lesson passes the event up
 * with the lesson id, so that the caller can still read the clicked button.
 */
import type { MouseEvent } from 'react'
import { translate, translateTemplate, WEEKDAY_LABELS } from '../../core'
import { courseTone } from './grid'
import { daysOfWeek, mondayOf, type TimetableWeekEvent } from './week'

export function DayList({
  id,
  day,
  today,
  events,
  onSelect,
  onDay,
}: {
  /**
   * Joins the strip to the list it controls, so it must be unique on the page.
   */
  id: string
  /**
   * Written as YYYY-MM-DD: the heading cuts the month and the day out by position, and the strip
   * turns '07' into 7.
   */
  day: string
  today: string
  events: readonly TimetableWeekEvent[]
  onSelect(event: MouseEvent<HTMLElement>, lessonId: string): void
  onDay(date: string): void
}) {
  // `filter` has already made a new array, so sorting leaves the caller's events alone. Lessons
  // without an end stay in, unlike in the grid.
  const courses = events.filter(({ date }) => date === day).sort((a, b) => a.startAt.localeCompare(b.startAt))
  return (
    <div>
      <div className="tt-strip" role="group" aria-label={translate('选择课程日期')}>
        {daysOfWeek(mondayOf(day)).map((date, index) => {
          const weekday = translate(WEEKDAY_LABELS[index] ?? '')
          // A day outside `events` gets no dot, so the events must cover the week of `day`.
          const marks = [
            date === today && 'is-today',
            events.some((event) => event.date === date) && 'has-course',
          ]
          return (
            <button
              key={date}
              type="button"
              className={marks.filter(Boolean).join(' ')}
              aria-pressed={date === day}
              aria-controls={id}
              aria-label={`${date} ${weekday}`}
              onClick={() => onDay(date)}
            >
              {/* stays Chinese: taken away */}
              <span>{weekday.replace('周', '')}</span>
              <b>{Number(date.slice(8))}</b>
            </button>
          )
        })}
      </div>
      <div className="tt-list" id={id}>
        <header>
          <h3 className="ui-head">
            {day === today ? translate('今天') : translateTemplate`${day.slice(5, 7)}月${day.slice(8)}日`}
          </h3>
          <span>{translateTemplate`${courses.length} 项课程`}</span>
        </header>
        {courses.length === 0 ? (
          <div className="tt-free ui-hint">
            <b>{translate('这一天暂无课程')}</b>
            <span>{translate('切换日期，看看其他安排')}</span>
          </div>
        ) : (
          <ol>
            {courses.map((course) => (
              <li key={course.id}>
                <DayCourse course={course} onSelect={onSelect} />
              </li>
            ))}
          </ol>
        )}
      </div>
    </div>
  )
}

function DayCourse({
  course,
  onSelect,
}: {
  course: TimetableWeekEvent
  onSelect(event: MouseEvent<HTMLElement>, lessonId: string): void
}) {
  const { startTime, endTime, teacher, needsReview } = course.lesson
  // Empty entries fall out before the join, so a missing teacher leaves no stray separator.
  const facts = [teacher, course.time, needsReview && translate('待核对')]
  return (
    <button
      type="button"
      className="tt-lesson"
      data-course={course.id}
      data-tone={courseTone(course.title)}
      onClick={(event) => onSelect(event, course.lessonId)}
    >
      <time dateTime={course.startAt}>
        {startTime}
        <span>{course.endAt ? endTime : translate('待核对')}</span>
      </time>
      <span>
        <b>{course.title}</b>
        {translate(course.location)}
        <small>{facts.filter(Boolean).join(' · ')}</small>
      </span>
    </button>
  )
}
