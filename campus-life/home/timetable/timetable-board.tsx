/*
 * Draws lessons as a calendar, either a week grid or a day list, with the incomplete ones and the
 * full list below. A single chosen day drives it: its Monday, the week number and the events are
 * worked out anew at each render, and both views get the same events. Changes of week and view run
 * through a helper that animates courses from their old places to the new. A selected lesson is
 * not kept here but reported to the caller.
 */
import { type MouseEvent, useRef, useState } from 'react'
import {
  addDays,
  Icon,
  icons,
  isMondayDate,
  isTimeOfDay,
  type Lesson,
  matchesWeekExpression,
  readSchedulePreferences,
  shanghaiDateKey,
  translate,
  translateTemplate,
  useDevicePreferences,
  useNow,
  WEEKDAY_LABELS,
} from '../../core'
import { AcademicCalendarDialog } from './academic-calendar-dialog'
import { DayList } from './day-list'
import { glideCourses } from './glide-courses'
import { eventsOfWeek, mondayOf, teachingWeekFrom } from './week'
import { WeekGrid } from './week-grid'

/** A lesson that says too little to have its place in the calendar. */
const isUnplaced = ({ startTime, endTime, weeks }: Lesson) =>
  !isTimeOfDay(startTime) ||
  !isTimeOfDay(endTime) ||
  endTime <= startTime ||
  matchesWeekExpression(weeks, 1) === null

/**
 * '2026-10-12' becomes '10.12'. Once the year is cut off one hyphen is left, so replacing the
 * first is enough.
 */
const monthAndDay = (date: string) => date.slice(5).replace('-', '.')

/**
 * `from` is the clicked element's box in the viewport at that moment, from which the details can
 * grow.
 */
export type SelectLesson = (lessonId: string, from: DOMRect) => void

/** The lessons in a calendar, week by week. */
export function TimetableBoard({
  lessons,
  preferences,
  idPrefix,
  onSelect,
}: {
  lessons: readonly Lesson[]
  preferences?: Record<string, unknown>
  /**
   * Becomes part of the day list's id, so two boards on one page need different prefixes.
   */
  idPrefix: string
  onSelect: SelectLesson
}) {
  // Holds the section whose courses are measured for the glide. Without an element the change is
  // simply made.
  const board = useRef<HTMLElement>(null)
  const { reducedMotion } = useDevicePreferences()
  // 60,000 milliseconds are one minute. `today` follows from it and can move on at midnight.
  const now = useNow(60_000)
  const today = shanghaiDateKey(now)
  // Starts at today but does not follow it past midnight. The arrows add or take 7 days, so a
  // Thursday stays a Thursday from week to week.
  const [day, setDay] = useState(today)
  // The width is looked at once, on mount: 600 pixels open the list, 601 the grid. Resizing later
  // leaves the student's view alone.
  const [view, setView] = useState<'week' | 'day'>(() => (window.innerWidth <= 600 ? 'day' : 'week'))
  const [calendarOpen, setCalendarOpen] = useState(false)

  const schedule = readSchedulePreferences(preferences)
  const bySchool = schedule.academicCalendar === 'kolu-2026-s1'
  // Any day of a week gives the same Monday, so picking another day in the list keeps the week and
  // its events.
  const monday = mondayOf(day)
  // Sunday 2026-10-25 goes back to Monday the 19th and gives week 7. With a custom calendar it
  // stays undefined: the heading then has no number and the reading-week text for week 8 cannot
  // appear.
  const week = bySchool ? teachingWeekFrom(monday) : undefined
  const events = eventsOfWeek(lessons, monday, schedule)
  // Taken from all lessons, not just this week's. An end at or before the start counts as
  // incomplete. A lesson without an end can be listed here and still show up in the day list, as
  // events do not require one.
  const unplaced = lessons.filter(isUnplaced)

  // State has to be set inside `change`, because the courses are measured before it runs and again
  // after it has been drawn. The day strip sets its day directly and so moves without a glide.
  const glide = (change: () => void) => glideCourses(board.current, reducedMotion, change)
  function select(event: MouseEvent<HTMLElement>, lessonId: string) {
    // Some browsers do not focus a button on click, so this makes sure of it. Preventing the
    // scroll keeps the button where it was clicked, and its box is measured straight after.
    event.currentTarget.focus({ preventScroll: true })
    onSelect(lessonId, event.currentTarget.getBoundingClientRect())
  }

  return (
    <>
      <section ref={board} className="tt-board" aria-label={translate('课程日历')}>
        <div className="tt-toolbar">
          <div>
            <small>{translateTemplate`${monday.slice(0, 4)} / ${Number(monday.slice(5, 7))} 月`}</small>
            <h2>{week ? translateTemplate`第 ${week} 周` : translate('一周课程')}</h2>
            <small>
              {monthAndDay(monday)} — {monthAndDay(addDays(monday, 6))}
            </small>
          </div>
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate('课表上一周')}
            onClick={() => glide(() => setDay(addDays(day, -7)))}
          >
            <Icon of={icons.back} />
          </button>
          <button type="button" className="ui-btn is-small" onClick={() => glide(() => setDay(today))}>
            {translate('今天')}
          </button>
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate('课表下一周')}
            onClick={() => glide(() => setDay(addDays(day, 7)))}
          >
            <Icon of={icons.next} />
          </button>
        </div>
        <div className="tt-sub">
          <span>
            {week === 8
              ? translate('阅读周 · 暂无常规课程')
              : translateTemplate`本周 ${events.length} 项课程`}
          </span>
          <div className="ui-segment" role="group" aria-label={translate('课表显示方式')}>
            {(['week', 'day'] as const).map((choice) => (
              <button
                key={choice}
                type="button"
                aria-pressed={view === choice}
                onClick={() => glide(() => setView(choice))}
              >
                {translate(choice === 'week' ? '周课表' : '日列表')}
              </button>
            ))}
          </div>
        </div>
        {view === 'week' ? (
          <WeekGrid
            monday={monday}
            events={events}
            now={now}
            onSelect={select}
            onDay={(date) =>
              glide(() => {
                // Both changes belong in one glide: the courses then move straight from the grid
                // to the list of that day, with no step drawn in between.
                setDay(date)
                setView('day')
              })
            }
          />
        ) : (
          <DayList
            id={`${idPrefix}-day`}
            day={day}
            today={today}
            events={events}
            onSelect={select}
            onDay={setDay}
          />
        )}
      </section>
      <div className="tt-tail">
        {unplaced.length > 0 && (
          <details className="ui-more">
            <summary>
              <b className="ui-head">{translateTemplate`${unplaced.length} 项课程信息待补充`}</b>
            </summary>
            <p>{translate('时间或周次不完整的课程，核对后会显示在日历中。')}</p>
            {unplaced.map(({ id, name }) => (
              <button key={id} type="button" className="tt-entry" onClick={(event) => select(event, id)}>
                <b>{name}</b>
              </button>
            ))}
          </details>
        )}
        {lessons.length > 0 && (
          <details className="ui-more">
            <summary>
              <b className="ui-head">{translate('全部课程')}</b>
              <span>{lessons.length}</span>
            </summary>
            {lessons.map((lesson) => (
              <button
                key={lesson.id}
                type="button"
                className="tt-entry"
                onClick={(event) => select(event, lesson.id)}
              >
                <b>{lesson.name}</b>
                <span>
                  {translate(WEEKDAY_LABELS[lesson.weekday - 1] ?? '')} ·{' '}
                  {lesson.startTime || lesson.period || translate('时间待核对')} ·{' '}
                  {lesson.location || translate('地点待核对')}
                </span>
              </button>
            ))}
          </details>
        )}
        {!bySchool && !isMondayDate(schedule.semesterStartDate) && (
          <p className="tt-ask">
            {translate('设置学期日期后，课程将按周次显示。')}
            <button type="button" className="ui-btn is-small" onClick={() => setCalendarOpen(true)}>
              {translate('设置校历')}
            </button>
          </p>
        )}
        <footer>
          <span>{translate(bySchool ? '学校校历 · 2026/27 第一学期' : '自定义学期')}</span>
          <button type="button" onClick={() => setCalendarOpen(true)}>
            {translate('校历设置')}
          </button>
        </footer>
      </div>
      {calendarOpen && <AcademicCalendarDialog onClose={() => setCalendarOpen(false)} />}
    </>
  )
}
