/*
 * Gathers everything on a student's agenda from one workspace snapshot: own entries, activities,
 * teams, coffee chats, deadlines and lessons. Each source has its own filter for ownership, state
 * and time, and returns items of the same shape, which are then merged and sorted in one place.
 * Stored times pass through shared helpers that treat a missing offset as campus time and a bare
 * end date as lasting to midnight. Nothing is kept between calls, so a caller passes a later
 * moment to let ended items fall away.
 */
import type { WorkspaceEntity, WorkspaceSnapshot } from '../../../contracts/workspace'
import { ownEntity } from '../data/own-entity'
import { translateTemplate } from '../words/language'
import type { AgendaItem } from './agenda-item'
import { readEnd, readInstant } from './business-time'
import { expandLessonsToCourseEvents } from './course-events'
import { deadlineMatchesTimetable, normalizeCourseKey } from './course-names'
import { readSchedulePreferences } from './schedule-preferences'

type Data = Record<string, unknown>

/** The student's own agenda: everything that has not ended yet, in order; what has no date comes last. */
export function readLiveSchedule(
  snapshot: WorkspaceSnapshot | null | undefined,
  now = Date.now(),
  days = 371,
  lessonStart = now,
): AgendaItem[] {
  if (!snapshot) return []
  const entities = snapshot.entities ?? []
  const preferences = readSchedulePreferences(ownEntity(snapshot, 'preferences')?.data)
  // Lesson titles are looked up in this set by their normalized key, so the preferences must hold
  // names in that same form.
  const hidden = new Set(preferences.hiddenDailyCourses)
  const lessons = ownEntity(snapshot, 'timetable')?.data.lessons
  // Lessons are expanded from a moment of their own. A caller can pass the start of the day there
  // to keep lessons that are already over, while all else is still measured against the present.
  const courseEvents = expandLessonsToCourseEvents(
    lessons,
    lessonStart,
    preferences.semesterStartDate,
    days,
    preferences.academicCalendar,
  )
  return inOrder([
    ...arrangements(snapshot, entities, now),
    ...alumniChats(snapshot, now),
    ...deadlines(snapshot, entities, lessons, preferences.hiddenDailyCourses, now),
    ...courseEvents.filter((event) => !hidden.has(normalizeCourseKey(event.title))),
  ])
}

function arrangements(snapshot: WorkspaceSnapshot, entities: WorkspaceEntity[], now: number) {
  const { account, people = [], relations = [] } = snapshot
  const participating = new Set(
    relations.filter(({ kind }) => kind === 'participate').map(({ entityId }) => entityId),
  )
  // A booking holds only the id of its slot; time and place come from the slot, so they are
  // indexed before the walk over the entities.
  const slots = new Map(
    entities.filter(({ kind }) => kind === 'coffeeSlot').map((slot) => [slot.id, slot.data] as const),
  )

  return entities.flatMap(({ id, kind, ownerId, data }): AgendaItem[] => {
    const isOwn = ownerId === account.id
    const common = { id, title: text(data.title), location: text(data.location), time: '' }

    if (kind === 'personalSchedule') {
      if (!isOwn || data.status !== 'active' || !isAhead(data, now)) return []
      const path = '/v2/me?tab=events'
      return [{ ...common, ...period(data), kind: 'personal', path, label: '个人日程' }]
    }
    if (kind === 'activity') {
      if (data.status !== 'published' || data.visibility === 'hidden') return []
      // One's own activity needs no mark of participation; anyone else's does.
      if ((!isOwn && !participating.has(id)) || !isAhead(data, now)) return []
      const label = isOwn ? '我主办的活动' : '已标记参与'
      return [{ ...common, ...period(data), kind: 'activity', path: `/v2/activities/${id}`, label }]
    }
    if (kind === 'room') {
      // Membership decides here, not ownership, and the end isn't checked: a room stays on the
      // agenda as long as it is open and visible.
      if (data.isMember !== true || data.status !== 'open' || data.visibility !== 'visible') return []
      const path = `/v2/partners/teams?item=${encodeURIComponent(id)}`
      // The agreed time is free text, so the item gets no start and is sorted to the end.
      const time = text(data.time) || '时间待商定'
      return [{ ...common, kind: 'room', time, location: text(data.place), path, label: '我的搭子' }]
    }
    if (kind === 'coffeeBooking') {
      const slot = slots.get(text(data.slotId))
      // The slot's times are checked, not the booking's. A booking whose slot is missing is left
      // out.
      if (!isOwn || data.status !== 'confirmed' || !slot || !isAhead(slot, now)) return []
      const teacher = people.find((person) => person.id === data.teacherId)?.name || '老师'
      const link = { teacher: text(data.teacherId), slot: text(data.slotId) }
      return [
        {
          ...common,
          ...period(slot),
          kind: 'coffee',
          title: chatWith(teacher),
          location: text(slot.location),
          path: `/v2/coffee?teacher=${encodeURIComponent(link.teacher)}&slot=${encodeURIComponent(link.slot)}`,
          label: data.proposedSlotId ? 'Coffee Chat · 改期待确认' : 'Coffee Chat',
        },
      ]
    }
    return []
  })
}

function alumniChats({ account, alumni, people = [] }: WorkspaceSnapshot, now: number): AgendaItem[] {
  return (alumni?.bookings ?? []).flatMap((booking): AgendaItem[] => {
    const slot = alumni?.slots?.find(({ id }) => id === booking.slotId)
    // The profile leads from the slot to its host, so a booking needs both to be shown.
    const profile = slot && alumni?.profiles?.find(({ id }) => id === slot.alumniId)
    if (booking.status !== 'confirmed' || !slot || !profile || !isAhead({ ...slot }, now)) return []
    // The same booking serves both sides: the host sees the student's name and the managing page,
    // the student sees the host's name and the bookings.
    const isHost = profile.owner === account.id
    if (!isHost && booking.student !== account.id) return []
    const student = people.find(({ id }) => id === booking.student)?.name || '同学'
    return [
      {
        id: booking.id,
        kind: 'coffee',
        title: chatWith(isHost ? student : profile.name),
        time: '',
        ...period({ ...slot }),
        location: text(slot.location),
        path: isHost ? '/v2/alumni?view=manage' : '/v2/alumni?view=bookings',
        label: '校友 Coffee Chat',
      },
    ]
  })
}

function deadlines(
  { account }: WorkspaceSnapshot,
  entities: WorkspaceEntity[],
  lessons: unknown,
  hiddenCourses: string[],
  now: number,
): AgendaItem[] {
  return entities
    .filter(({ kind, ownerId, data }) => {
      if (kind !== 'learningItem' || ownerId !== account.id || data.type !== 'deadline') return false
      // Any one of these marks is enough to take a deadline off the agenda.
      if (data.done || data.schoolCompleted || data.paused || data.schoolNotReturned) return false
      return isAhead(data, now) && deadlineMatchesTimetable(data, lessons, hiddenCourses)
    })
    .map(({ id, data }) => ({
      id,
      kind: 'course',
      title: text(data.title),
      time: '',
      ...period(data),
      location: text(data.location),
      path: '/v2',
      label: 'DDL',
      learningType: 'deadline',
      course: text(data.course),
    }))
}

function inOrder(items: AgendaItem[]): AgendaItem[] {
  // Missing starts become infinity and so come last, which includes deadlines that have only an
  // end. Starts that can't be read become NaN and are removed, since NaN would upset the sort.
  return items
    .map((item) => ({ item, start: item.startAt ? Date.parse(item.startAt) : Number.POSITIVE_INFINITY }))
    .filter(({ start }) => !Number.isNaN(start))
    .sort((a, b) => (a.start === b.start ? (a.item.id < b.item.id ? -1 : 1) : a.start - b.start))
    .map(({ item }) => item)
}

const text = (value: unknown) => (value === null || value === undefined ? '' : String(value))

const chatWith = (name: string) => translateTemplate`与${name}的 Coffee Chat`

/**
 * Without an end, the start decides. With neither, or with text that can't be read, the result is
 * NaN, and the comparison is false, so the item is left out.
 */
const isAhead = ({ startAt, endAt }: Data, now: number) => readEnd(text(endAt || startAt)) > now

/**
 * A whole day on 2026-09-07 runs from 16:00 UTC on the 6th to 16:00 UTC on the 7th, because the
 * end is read as the midnight that closes the day.
 */
const period = ({ startAt, endAt }: Data) => ({
  startAt: startAt ? instant(text(startAt), readInstant) : undefined,
  endAt: typeof endAt === 'string' && endAt ? instant(endAt, readEnd) : undefined,
})

/** Keeps a stored instant as it is; a bare date or a time without an offset gets one. */
function instant(stored: string, read: (text: string) => number) {
  // An offset without a colon doesn't pass here: "2026-09-07T14:00:00+0800" is rewritten as 06:00
  // UTC, a form the later sorting can parse.
  if (/^\d{4}-\d{2}-\d{2}T.*(z|[+-]\d{2}:\d{2})$/i.test(stored)) return stored
  const time = read(stored)
  // Text that can't be read goes back unchanged instead of throwing in toISOString; as a start, it
  // is then dropped by the sorting.
  return Number.isNaN(time) ? stored : new Date(time).toISOString()
}
