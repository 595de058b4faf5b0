/*
 * Shows the teacher's slots and cancelled talks by day, week or month, and opens the publishing
 * dialog. Each render reads the workspace, builds the entries for the chosen range and then picks
 * those that touch a given day, so range and calendar position act as two independent filters. The
 * selected day is shared by the heading, the week strip, the three views and the dialog's proposed
 * date. Tiles get their wording and styling state from describe, judged by the page's now.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import {
  addDays,
  beijingDate,
  EmptyState,
  formatBeijing,
  Icon,
  icons,
  noonOf,
  StaffTabs,
  teacherWorkspaceStore,
  translate,
  translateTemplate,
  useNow,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { clockLabel, dateTimeLabel, endLabel, monthGrid, overlapsDay, weekDays } from './calendar'
import { SlotPublishDialog, TeacherHeading, TeacherLoadState } from './teacher-pieces'
import {
  buildScheduleEntries,
  readTeacherCoffee,
  type ScheduleEntry,
  type ScheduleRange,
  type TeacherCoffee,
} from './teacher-records'
import './teacher.css'

/**
 * `as const` keeps the ids literal, so View below is derived from this list and a new view starts
 * here.
 */
const views = [
  { id: 'day', label: '日视图' },
  { id: 'week', label: '周' },
  { id: 'month', label: '月' },
] as const
type View = (typeof views)[number]['id']
/**
 * The ids must stay within ScheduleRange, because the tabs pass the chosen one to setRange.
 */
const ranges = [
  { id: 'upcoming', label: '即将到来' },
  { id: 'all', label: '全部日程' },
  { id: 'past', label: '过去的活动' },
] as const

/** The same day of the view before or after. */
function step(day: string, view: View, direction: 1 | -1) {
  // Day and week steps keep exact distances: one day, or seven, which keeps the weekday.
  if (view === 'day') return addDays(day, direction)
  if (view === 'week') return addDays(day, 7 * direction)
  // Months differ in length, so the step starts from the first. From 31 January, forward is 1
  // January + 31 days = 1 February, and back is 1 January - 1 day = 31 December, cut to 1
  // December. Adding 31 to the first always lands in the next month and never beyond it, so no
  // short month is skipped.
  const first = `${day.slice(0, 7)}-01`
  return `${addDays(first, direction > 0 ? 31 : -1).slice(0, 7)}-01`
}

export function TeacherSchedulePage() {
  useUiLanguage()
  const live = useWorkspace(10_000, teacherWorkspaceStore)
  const now = useNow()
  const today = beijingDate(now)
  // Only the initial value follows today; later the day changes through the controls alone, so a
  // page left open past midnight stays where it was until 今天 is pressed.
  const [day, setDay] = useState(today)
  const [view, setView] = useState<View>('day')
  // The range also applies inside the calendar: with 'upcoming', a day whose slots have all ended
  // looks empty until another range is chosen.
  const [range, setRange] = useState<ScheduleRange>('upcoming')
  const [isPublishing, setPublishing] = useState(false)
  const coffee = readTeacherCoffee(live.data)
  const entries = buildScheduleEntries(coffee, range, now)
  // An entry belongs to every day it overlaps, so a slot from 23:00 to 01:00 is listed under both
  // days and counted in both month cells.
  const of = (one: string) => entries.filter((entry) => overlapsDay(entry, one))
  // Keyed by scheduleKey, since a slot and its cancelled talks share one id and can sit side by
  // side.
  const tile = (entry: ScheduleEntry) => (
    <Tile key={entry.scheduleKey} entry={entry} coffee={coffee} now={now} />
  )
  // Used by the month cells, which show only a count; opening one switches to the day view, where
  // the entries can be read. The week strip calls setDay alone and so keeps the view.
  const showDay = (next: string) => {
    setDay(next)
    setView('day')
  }

  return (
    <div className="teacher-page is-full" aria-busy={!live.data && !live.error}>
      <header className="plan-head">
        <TeacherHeading>{translate('我的日程')}</TeacherHeading>
        <button
          type="button"
          className="ui-btn is-primary"
          disabled={!live.data || live.busy}
          onClick={() => setPublishing(true)}
        >
          <Icon of={icons.plus} size={18} />
          {translate('发布新的开放时段')}
        </button>
      </header>
      <div className="plan-tools">
        <div className="plan-month">
          <h2>{formatBeijing(noonOf(day), { year: 'numeric', month: 'long' })}</h2>
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate('上一段日程')}
            onClick={() => setDay(step(day, view, -1))}
          >
            <Icon of={icons.back} size={18} />
          </button>
          <button type="button" className="ui-btn is-small" onClick={() => setDay(today)}>
            {translate('今天')}
          </button>
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate('下一段日程')}
            onClick={() => setDay(step(day, view, 1))}
          >
            <Icon of={icons.next} size={18} />
          </button>
        </div>
        <StaffTabs label={translate('日程范围')} value={range} items={ranges} onChange={setRange} />
        <div className="ui-segment" role="group" aria-label={translate('日程视图')}>
          {views.map(({ id, label }) => (
            <button key={id} type="button" aria-pressed={id === view} onClick={() => setView(id)}>
              {translate(label)}
            </button>
          ))}
        </div>
      </div>
      <div className="plan-strip">
        {weekDays(day).map((one) => (
          <button key={one} type="button" aria-pressed={one === day} onClick={() => setDay(one)}>
            <span>{formatBeijing(noonOf(one), { weekday: 'narrow' })}</span>
            <b>{Number(one.slice(8))}</b>
          </button>
        ))}
      </div>
      <TeacherLoadState live={live} label="正在读取本人日程…" />
      {live.data && view === 'month' && (
        <div className="plan-grid">
          {monthGrid(day).map((one) => (
            <button
              key={one}
              type="button"
              aria-label={one}
              aria-pressed={one === day}
              data-outside={one.slice(0, 7) !== day.slice(0, 7) || undefined}
              onClick={() => showDay(one)}
            >
              <b>{Number(one.slice(8))}</b>
              {of(one).length > 0 && <small>{translateTemplate`${of(one).length}项`}</small>}
            </button>
          ))}
        </div>
      )}
      {live.data && view === 'week' && (
        <div className="plan-week">
          {weekDays(day).map((one) => (
            <section key={one} className={one === today ? 'is-today' : undefined}>
              <h3>{one.slice(5)}</h3>
              {of(one).map(tile)}
              {!of(one).length && <p>{translate('暂无安排')}</p>}
            </section>
          ))}
        </div>
      )}
      {live.data && view === 'day' && (
        <div className="plan-day">
          {of(day).map((entry) => (
            <div key={entry.scheduleKey}>
              <time>{clockLabel(entry.startAt)}</time>
              {tile(entry)}
            </div>
          ))}
          {!of(day).length && <EmptyState icon={icons.calendar} title="暂无预约日程" description={day} />}
        </div>
      )}
      {isPublishing && (
        <SlotPublishDialog
          live={live}
          day={day}
          onClose={() => setPublishing(false)}
          onSaved={() => setPublishing(false)}
        />
      )}
    </div>
  )
}

/**
 * Works out whom an entry concerns, its label and its styling state. It takes the whole
 * TeacherCoffee because a slot's label also depends on bookings held elsewhere that propose to
 * move into it.
 */
function describe(entry: ScheduleEntry, { bookings, occupied }: TeacherCoffee, now: number) {
  const { id, startAt, endAt, capacity, isCancelled, cancelledBooking } = entry
  const confirmed = bookings.filter(({ status }) => status === 'confirmed')
  // A cancelled talk concerns just its own booking, and a closed slot without one concerns nobody.
  // A live slot takes its confirmed bookings, leaving out any that merely propose to move here.
  const own = cancelledBooking
    ? [cancelledBooking]
    : isCancelled
      ? []
      : confirmed.filter(({ slotId }) => slotId === id)
  // True when a confirmed booking from another time is proposed to move here; the place is held
  // while the answer is awaited.
  const isReserved = !isCancelled && confirmed.some(({ proposedSlotId }) => proposedSlotId === id)
  const isPast = Date.parse(endAt) <= now
  // The first match wins, so the order matters. Cancelled beats ended, and both beat any booking.
  // One confirmed booking in a slot for three already reads 已预约, with 1/3 beside it, and a held
  // slot reads 等待学生确认 even once its start has passed.
  const status = isCancelled
    ? '已取消'
    : isPast
      ? '已结束'
      : own.length
        ? '已预约'
        : isReserved
          ? '等待学生确认'
          : Date.parse(startAt) <= now
            ? '进行中'
            : occupied(id) >= capacity
              ? '已约满'
              : '可预约'
  // Follows the same order as the label but is coarser: whatever is not cancelled, ended, booked
  // or held is 'open', including a slot already under way.
  const state = isCancelled ? 'off' : isPast ? 'past' : own.length ? 'booked' : isReserved ? 'held' : 'open'
  return { own, isReserved, status, state }
}

function Tile({ entry, coffee, now }: { entry: ScheduleEntry; coffee: TeacherCoffee; now: number }) {
  const navigate = useNavigate()
  const { id, startAt, endAt, location, capacity, isCancelled, cancelledBooking } = entry
  const { own, isReserved, status, state } = describe(entry, coffee, now)
  // Compared as Beijing dates: a slot that ends on another day shows its start with the date, not
  // just the clock time.
  const sameDay = beijingDate(startAt) === beijingDate(endAt)
  // A booking whose student isn't in the people list still counts, under the general word for a
  // student.
  const names = own.map(({ person }) => person?.name || translate('学生')).join('、')
  // Returning an empty array for a missing topic makes flatMap skip it, so no stray separator
  // appears; when nothing is left, the tile shows the location.
  const topics = own.flatMap(({ topic }) => topic || []).join(' · ')
  return (
    <button
      type="button"
      className="plan-tile"
      data-state={state}
      onClick={() =>
        navigate(
          cancelledBooking
            ? `/v2/teacher/coffee?history=1&booking=${encodeURIComponent(cancelledBooking.id)}`
            : '/v2/teacher/coffee',
        )
      }
    >
      <small>
        {sameDay ? clockLabel(startAt) : dateTimeLabel(startAt)} – {endLabel(startAt, endAt)}
      </small>
      <b>
        {own.length ? translateTemplate`与 ${names} 交流` : translate(isReserved ? '改期预留' : '开放时段')}
      </b>
      <span>{topics || location}</span>
      <em>
        {translate(status)}
        {!isCancelled && ` · ${coffee.occupied(id)}/${capacity}`}
      </em>
    </button>
  )
}
