/*
 * Checks the agenda from stored entities to sorted items, along with the helpers for today's
 * split, course names, preferences and sync messages. Each case passes the present moment in
 * explicitly, so results don't depend on when the tests run. Small builders make a workspace
 * snapshot for the account "me", and the expectations pin which entries survive, in what order,
 * and with which times.
 */
import { describe, expect, test } from 'vitest'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { cleanDeadlineTitle, deadlineMatchesTimetable, normalizeCourseName } from './course-names'
import { readLiveSchedule } from './live-schedule'
import { readSchedulePreferences } from './schedule-preferences'
import { describeSchoolSync } from './school-sync'
import { agendaDayOffset, agendaItemProgress, splitTodayAgenda } from './today'

/**
 * Takes campus time, so 12:00 here is 04:00 UTC whatever the zone of the machine.
 */
const at = (time: string) => Date.parse(`${time}:00+08:00`)

/**
 * Belongs to "me" unless another owner is given, because ownership decides most of the agenda's
 * filters.
 */
const entity = (id: string, kind: string, data: object, ownerId = 'me') => ({
  id,
  kind,
  ownerId,
  version: 1,
  createdAt: '',
  updatedAt: '',
  data: data as Record<string, unknown>,
})

/**
 * The only participation mark is on the id "marked", so a published activity of another owner
 * needs that id to get in.
 */
const snapshot = (...entities: ReturnType<typeof entity>[]): WorkspaceSnapshot => ({
  account: { id: 'me', roles: ['student'] },
  entities,
  relations: [{ kind: 'participate', entityId: 'marked' }],
  people: [{ id: 'zhou', name: '周鹤鸣' }],
})

describe('the agenda', () => {
  // This is a Monday, which the weekday numbers of the lessons below count on.
  const now = at('2026-09-07T12:00')

  test('holds what is mine and still ahead, dated things first', () => {
    const published = { status: 'published', title: '夜跑', startAt: '2026-09-07 19:00' }
    const room = { isMember: true, status: 'open', visibility: 'visible', title: '自习', place: 'T2' }
    // Each entry left out fails for one reason: no membership, no mark, hidden, already started
    // with no end, a slot that doesn't exist, or a start that can't be read. The last one passes
    // the check on its end and is dropped only when sorting.
    const items = readLiveSchedule(
      snapshot(
        entity('room', 'room', room),
        entity('left', 'room', { ...room, isMember: false }),
        entity('marked', 'activity', published, 'other'),
        entity('not-marked', 'activity', published, 'other'),
        entity('hidden', 'activity', { ...published, visibility: 'hidden' }),
        entity('over', 'activity', { ...published, startAt: '2026-09-07 11:00' }),
        entity('slot', 'coffeeSlot', {
          startAt: '2026-09-07T06:00:00Z',
          endAt: '2026-09-07T06:30:00Z',
          location: '湖畔书吧',
        }),
        entity('chat', 'coffeeBooking', { status: 'confirmed', slotId: 'slot', teacherId: 'zhou' }),
        entity('lost-slot', 'coffeeBooking', { status: 'confirmed', slotId: 'gone' }),
        entity('unreadable', 'personalSchedule', { status: 'active', startAt: 'soon', endAt: '2026-09-08' }),
      ),
      now,
    )
    // The slot's time already has an offset and stays as stored, while "2026-09-07 19:00" is read
    // as campus time and becomes 11:00 UTC. The room has no start and so comes last.
    expect(items.map(({ id, startAt, label }) => [id, startAt, label])).toEqual([
      ['chat', '2026-09-07T06:00:00Z', 'Coffee Chat'],
      ['marked', '2026-09-07T11:00:00.000Z', '已标记参与'],
      ['room', undefined, '我的搭子'],
    ])
    expect(items[0]).toMatchObject({
      title: '与周鹤鸣的 Coffee Chat',
      location: '湖畔书吧',
      path: '/v2/coffee?teacher=zhou&slot=slot',
    })
  })

  test('keeps a whole-day activity until midnight on campus', () => {
    const day = snapshot(
      entity('day', 'activity', { status: 'published', startAt: '2026-09-07', endAt: '2026-09-07' }),
    )
    // The bare end date lasts to the next midnight: 7 September ends at 16:00 UTC on the 7th,
    // which is 00:00 on the 8th on campus.
    expect(readLiveSchedule(day, at('2026-09-07T23:59'))).toMatchObject([
      { startAt: '2026-09-06T16:00:00.000Z', endAt: '2026-09-07T16:00:00.000Z' },
    ])
    // An end equal to the present moment counts as over.
    expect(readLiveSchedule(day, at('2026-09-08T00:00'))).toEqual([])
  })

  test('leaves out finished deadlines and hidden courses', () => {
    const deadline = {
      type: 'deadline',
      title: '习题',
      course: '大学物理',
      endAt: '2026-09-09T23:59:00+08:00',
    }
    // Weekday 2 is Tuesday, and the reach of two days passed below covers just Monday the 7th and
    // Tuesday the 8th, so one event results.
    const lessons = [{ id: 'p', name: '大学物理', weekday: 2, startTime: '09:00' }]
    const ids = (preferences: object) =>
      readLiveSchedule(
        snapshot(
          entity('prefs', 'preferences', preferences),
          entity('table', 'timetable', { lessons }),
          entity('open', 'learningItem', deadline),
          entity('done', 'learningItem', { ...deadline, done: true }),
          entity('elsewhere', 'learningItem', { ...deadline, source: 'tessaly', course: '法语' }),
          entity('own', 'learningItem', { ...deadline, course: '法语' }),
        ),
        now,
        2,
      ).map(({ id }) => id)
    // The deadlines have an end but no start, so they sort behind the dated lesson and then by id.
    // "elsewhere" is missing because its platform course is not in the timetable; "own" has the
    // same course but no such source.
    expect(ids({})).toEqual(['course:p:2026-09-08', 'open', 'own'])
    // Hiding a course removes both its lessons and its deadlines, and the spaces around the stored
    // name make no difference.
    expect(ids({ hiddenDailyCourses: [' 大学物理 '] })).toEqual(['own'])
  })

  test('splits today', () => {
    const lessons = ['09:00', '16:00'].map((startTime) => ({
      id: startTime,
      name: '课',
      weekday: 1,
      startTime,
    }))
    const day = snapshot(entity('table', 'timetable', { lessons }))
    const ids = (time: string) => {
      const { courses, remainingCourses, visibleCourses, arrangements } = splitTodayAgenda(day, at(time))
      return [courses, remainingCourses, visibleCourses, arrangements].map((items) => items.length)
    }
    // The lessons have no end, so each is over once it starts: at 15:00 the 09:00 one is past, yet
    // still counted among the day's courses.
    expect(ids('2026-09-07T15:00')).toEqual([2, 1, 1, 1])
    // With no course left, the visible ones fall back to both of the day instead of none.
    expect(ids('2026-09-07T17:00')).toEqual([2, 0, 2, 0])
  })
})

test('tells how far an item is and how many days away', () => {
  const item = { startAt: '2026-09-07T14:00:00+08:00', endAt: '2026-09-07T15:00:00+08:00' } as never
  // A quarter of the hour has gone, so 45 minutes and 25 percent are expected.
  expect(agendaItemProgress(item, at('2026-09-07T14:15'))).toEqual({
    active: true,
    ended: false,
    remaining: 45,
    progress: 25,
  })
  // Nearly 48 hours lie between the two moments, but the answer is 1 because calendar days are
  // counted, not spans of 24 hours.
  expect(agendaDayOffset({ startAt: '2026-09-08T23:30:00+08:00' }, at('2026-09-07T00:10'))).toEqual({
    today: false,
    days: 1,
  })
  expect(agendaDayOffset({}, 0)).toEqual({ today: false, days: null })
})

test('a deadline finds its course under a reduced name, if only one fits', () => {
  const passes = (course: string, ...names: string[]) =>
    deadlineMatchesTimetable(
      { course, source: 'tessaly' },
      names.map((name) => ({ name })),
      [],
    )
  expect(passes('Data Structures [Semester 1]', 'data  structures')).toBe(true)
  expect(passes('Data Structures', 'Data Structures (2026)')).toBe(true)
  // Two different years fit the reduced name, so neither is taken, and a platform deadline without
  // a course is not shown.
  expect(passes('Data Structures', 'Data Structures (2026)', 'Data Structures (2025)')).toBe(false)
  // A deadline that names a year itself must match exactly; the year is dropped only from names in
  // the timetable.
  expect(passes('Data Structures (2026)', 'Data Structures')).toBe(false)
  // Full-width brackets are folded to plain ones first. The term has to go before the lecturer,
  // who must stand at the end of the name to be recognized.
  expect(normalizeCourseName('水环境化学（Dr. Shen） [学期一]')).toBe('水环境化学')
})

test.each([
  ['Lab Assignment Submission Portal - Lab 3 (DDL: 12 Oct) is due', 'Lab 3'],
  ['Essay Submission Portal Final', 'Essay Final'],
  ['采样报告初稿', '采样报告初稿'],
])('"%s" reads %s', (title, clean) => {
  expect(cleanDeadlineTitle(title)).toBe(clean)
})

// 1 September 2026 is a Tuesday, so it is refused as a term start, and a count of 7 falls back to
// 3. A valid Monday alone switches to the custom calendar, unless a calendar is named.
test.each([
  [undefined, '', 3, 'kolu-2026-s1'],
  [{ semesterStartDate: '2026-09-01', homeScheduleCount: 7 }, '', 3, 'kolu-2026-s1'],
  [{ semesterStartDate: '2026-08-31', homeScheduleCount: 2 }, '2026-08-31', 2, 'custom'],
  [{ semesterStartDate: '2026-08-31', academicCalendar: 'kolu-2026-s1' }, '2026-08-31', 3, 'kolu-2026-s1'],
])('preferences %j', (data, semesterStartDate, homeScheduleCount, academicCalendar) => {
  expect(readSchedulePreferences(data)).toMatchObject({
    semesterStartDate,
    homeScheduleCount,
    academicCalendar,
  })
})

// An error of the timetable wins over a sync in progress, and it ends the pending state.
test.each([
  [{ schoolSync: 'syncing' }, true, '正在同步'],
  [{ schoolSync: 'syncing', schoolTimetable: 'error' }, false, '暂时无法更新'],
  [{ schoolTimetable: 'error', schoolTimetableIssue: 'invalid-data' }, false, '信息不完整'],
  [{ schoolSync: 'partial' }, false, '同步未完成'],
  [{}, false, ''],
] as const)('school sync %j', (capabilities, pending, message) => {
  const status = describeSchoolSync(capabilities, 'timetable')
  expect(status).toEqual({ pending, message: expect.stringContaining(message) })
})
