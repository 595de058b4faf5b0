import {
  addDays,
  beijingDate as beijingDay,
  formatBeijing,
  noonOf,
  shanghaiWeekday,
  timeOfDay,
} from '../../core'

/** Monday first. */
export function weekDays(day: string) {
  const monday = addDays(day, 1 - shanghaiWeekday(noonOf(day)))
  return Array.from({ length: 7 }, (_, index) => addDays(monday, index))
}

/** Six whole weeks, from the one in which the month begins. */
export function monthGrid(day: string) {
  const [monday] = weekDays(`${day.slice(0, 7)}-01`)
  return Array.from({ length: 42 }, (_, index) => addDays(monday!, index))
}

interface Span {
  startAt: string
  endAt: string
}

/** A talk over midnight belongs to both days. */
export function overlapsDay({ startAt, endAt }: Span, day: string) {
  const midnight = Date.parse(`${day}T00:00:00+08:00`)
  return Date.parse(startAt) < midnight + 86_400_000 && Date.parse(endAt) > midnight
}

function instantOf(day: string, time: string) {
  const isWritten = /^\d{4}-\d\d-\d\d$/.test(day) && /^([01]\d|2[0-3]):[0-5]\d$/.test(time)
  const instant = isWritten ? Date.parse(`${day}T${time}:00+08:00`) : Number.NaN
  return !Number.isNaN(instant) && beijingDay(instant) === day ? instant : Number.NaN
}

/** The entered times as instants; throws when they don't lie ahead, one after the other. */
export function parseSlotTimes(
  startDay: string,
  startTime: string,
  endDay: string,
  endTime: string,
  now = Date.now(),
) {
  const start = instantOf(startDay, startTime)
  const end = instantOf(endDay, endTime)
  if (!(start > now && end > start)) throw new Error('请填写未来有效起止时间。')
  return { startAt: new Date(start).toISOString(), endAt: new Date(end).toISOString() }
}

export const clockLabel = timeOfDay
export const dateTimeLabel = (instant: number | string) =>
  formatBeijing(instant, {
    month: 'long',
    day: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
  })
export const dayLabel = (instant: string) => formatBeijing(instant, { month: 'long', day: 'numeric' })
/** The end of a talk; with its day when that is another one. */
export const endLabel = (start: string, end: string) =>
  beijingDay(start) === beijingDay(end) ? clockLabel(end) : dateTimeLabel(end)
export const spanLabel = ({ startAt, endAt }: Span) =>
  `${dateTimeLabel(startAt)} – ${endLabel(startAt, endAt)}`
