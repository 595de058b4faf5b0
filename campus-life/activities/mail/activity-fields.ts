import type { MailActivityFields } from '../../../contracts/school-mail'

/** Every form of an activity has its fields in this order. */
export const MAIL_ACTIVITY_FIELD_LABELS: Readonly<Record<keyof MailActivityFields, string>> = {
  title: '活动名称',
  description: '活动介绍',
  startAt: '活动开始时间',
  endAt: '活动结束时间',
  location: '活动地点',
  host: '主办方',
  conditions: '参与条件',
}

export const FIELD_NAMES = Object.keys(MAIL_ACTIVITY_FIELD_LABELS) as (keyof MailActivityFields)[]

export const isTimeField = (name: keyof MailActivityFields) => name === 'startAt' || name === 'endAt'

export const emptyMailActivityFields = (): MailActivityFields => ({
  title: '',
  description: '',
  startAt: '',
  endAt: '',
  location: '',
  host: '',
  conditions: '',
})

const BARE_DATE = /^\d{4}-\d{2}-\d{2}$/
const TIME = /^(\d{4}-\d{2}-\d{2})[ T]((?:[01]\d|2[0-3]):[0-5]\d)(?::00)?(?:\+08:00)?$/

/** A typed time as it is stored, in UTC+8; empty when it is none. A bare date stays one where that is allowed. */
export function normalizeMailActivityTime(value: string, allowDate = false): string {
  const text = value.trim()
  if (allowDate && BARE_DATE.test(text)) return isCalendarDay(text) ? text : ''
  const [, day = '', time] = TIME.exec(text) ?? []
  return isCalendarDay(day) ? `${day}T${time}:00+08:00` : ''
}

/** 29 February of a common year would be read as 1 March. */
function isCalendarDay(day: string) {
  const date = new Date(`${day}T00:00:00Z`)
  return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(day)
}

/** What a date-and-time field shows of a stored time: a bare date doesn't fit into it. */
export const timeFieldValue = (stored = '') =>
  /^\d{4}-\d{2}-\d{2}[ T]\d{2}:\d{2}/.test(stored) ? stored.slice(0, 16).replace(' ', 'T') : ''

/** The same for an end, where a bare date means the last minute of its day. */
export const endFieldValue = (stored = '') =>
  BARE_DATE.test(stored) ? `${stored}T23:59` : timeFieldValue(stored)

/** A bare end lasts until its day does. */
export const endsTooEarly = ({ startAt, endAt }: Pick<MailActivityFields, 'startAt' | 'endAt'>) =>
  endFieldValue(endAt) !== '' && endFieldValue(endAt) <= timeFieldValue(startAt)

export const ENDS_TOO_EARLY = '结束时间需要晚于开始时间。'
