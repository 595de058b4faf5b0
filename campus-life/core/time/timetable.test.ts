/*
 * Pins down how the time modules work together: week texts, campus days, the school calendar,
 * course events and photo recognition. Most cases run on fixed dates of autumn 2026, where 31
 * August is the Monday of week 1. Nothing reaches the network, since fetch is either expected not
 * to be called or given a prepared answer.
 */
import { describe, expect, test, vi } from 'vitest'
import { schoolTeachingDay } from './academic-calendar'
import { readEnd, readInstant, shanghaiDateKey, shanghaiWeekday } from './business-time'
import { expandLessonsToCourseEvents } from './course-events'
import { lessonsOfWeekday, parseRecognizedLessons } from './lesson'
import { recognizeSampleTimetable, recognizeTimetablePhoto } from './photo-recognition'
import { SAMPLE_LESSONS } from './sample-lessons'
import { isMondayDate, matchesWeekExpression } from './week-expression'

// False means the week is not taught; null means the text cannot be read with certainty. "1 3"
// must become 1 and 3, so joining the digits to 13 would be wrong. Week 54 is false rather than
// null because the week is checked before the text is read.
test.each([
  ['1–16 周', 16, true],
  ['1–16 周', 17, false],
  ['单周', 3, true],
  ['单周', 4, false],
  ['1–16周（双周）', 4, true],
  ['第 6 周', 6, true],
  ['1、3，5-7', 6, true],
  ['1-4周 6周', 5, false],
  ['1-4周 6周', 6, true],
  ['1 3', 13, false],
  ['第1周至第4周', 3, true],
  ['单双周', 3, null],
  ['16-1', 3, null],
  ['0-5', 3, null],
  ['1-54', 3, null],
  ['week 3', 3, null],
  [' ', 3, null],
  ['1-16', 54, false],
  ['1-16', 2.5, false],
])('weeks "%s" in week %s: %s', (weeks, week, expected) => {
  expect(matchesWeekExpression(weeks, week)).toBe(expected)
})

// The campus runs on UTC+8, so 16:00 UTC is already midnight of the next day there.
test('days are those of the campus', () => {
  expect(shanghaiDateKey('2026-01-01T16:00:00Z')).toBe('2026-01-02')
  // 16:30 UTC on Saturday is 00:30 on Sunday at the campus, and Sunday counts as 7, not 0.
  expect(shanghaiWeekday(Date.parse('2026-09-05T16:30:00Z'))).toBe(7)
  // The last date has the right shape but does not exist, so a pattern alone would not be enough.
  expect([isMondayDate('2026-08-31'), isMondayDate('2026-09-01'), isMondayDate('2026-02-30')]).toEqual([
    true,
    false,
    false,
  ])
  expect(shanghaiDateKey('soon')).toBe('')
})

test.each([
  ['2026-09-05 18:00', '2026-09-05T10:00:00.000Z'],
  ['2026-09-05T10:00:00Z', '2026-09-05T10:00:00.000Z'],
  ['2026-09-05T18:00+0800', '2026-09-05T10:00:00.000Z'],
  ['2026-09-05', '2026-09-04T16:00:00.000Z'],
])('"%s" is read in UTC+8 unless it says otherwise', (text, instant) => {
  expect(new Date(readInstant(text)).toISOString()).toBe(instant)
  // A bare date covers the whole day: it starts at campus midnight and ends at the next one, 24
  // hours later.
  if (text.length === 10) expect(new Date(readEnd(text)).toISOString()).toBe('2026-09-05T16:00:00.000Z')
})

// A make-up day carries the week and weekday it stands in for. Sunday 20 September teaches the
// Friday of week 4, and that Friday, the 25th, teaches nothing.
test.each([
  ['2026-09-20', { week: 4, weekday: 5, makeup: true }],
  ['2026-10-10', { week: 5, weekday: 1, makeup: true }],
  ['2026-09-05', { week: 1, weekday: 6, makeup: false }],
  ['2026-09-25', undefined],
  ['2026-10-07', undefined],
  ['2026-10-28', undefined],
  ['2026-09-13', undefined],
  ['2026-12-12', undefined],
])('on %s the school teaches %j', (day, expected) => {
  expect(schoolTeachingDay(day)).toEqual(expected)
})

describe('course events', () => {
  const before = Date.parse('2026-09-01T00:00:00+08:00')
  // Has no weeks on purpose; cases that need them add their own.
  const lesson = { name: '水环境化学', weekday: 1, startTime: '14:00', endTime: '15:40' }
  // Keeps only the ids, which hold the lesson and the date, so one comparison checks both.
  const days = (lessons: unknown[], ...rest: [string, number?, 'custom'?]) =>
    expandLessonsToCourseEvents(lessons, before, ...rest).map(({ id }) => id)

  test('follow the school calendar, its make-up days and the weeks of the lesson', () => {
    // The empty start date is fine here because the school calendar brings its own weeks.
    const events = expandLessonsToCourseEvents(SAMPLE_LESSONS, before, '', 371, 'kolu-2026-s1')
    expect(events.find(({ id }) => id === 'course:lesson-5:2026-09-20')).toMatchObject({
      label: '我的课程 · 补课',
      time: '第4周 · 1–16 周',
      startAt: '2026-09-20T16:00:00+08:00',
    })
    // Counted from 31 August, 17 October lies in the seventh calendar week, yet it is teaching
    // week 6: the calendar leaves a week out of its count.
    expect(events.filter(({ lessonId }) => lessonId === 'lesson-6').map(({ id }) => id)).toEqual([
      'course:lesson-6:2026-10-17',
    ])
  })

  test('of an own calendar need a Monday and weeks', () => {
    const weekly = { ...lesson, weeks: '1-3' }
    // The null entry and the lesson without weeks are skipped, but positions stay, hence the 2 in
    // the ids. Weeks 1 to 3 give 31 August, 7 and 14 September; the first is over by the time in
    // "before".
    expect(days([null, lesson, weekly], '2026-08-31')).toEqual(['course:2:2026-09-07', 'course:2:2026-09-14'])
    // A Tuesday cannot anchor week 1, so there are no events at all.
    expect(days([weekly], '2026-09-01')).toEqual([])
  })

  test('end with their end, or with their start when the end makes no sense', () => {
    const at = (time: string, endTime: string) =>
      expandLessonsToCourseEvents(
        [{ ...lesson, endTime }],
        Date.parse(`2026-09-07T${time}:00+08:00`),
        '',
        1,
        'kolu-2026-s1',
      ).length
    // With a proper end the event lasts until 15:40, exclusive. An end of 13:00 lies before the
    // start at 14:00, so the start serves as the end and the event is gone at 14:00 sharp.
    expect([at('15:39', '15:40'), at('15:40', '15:40'), at('13:59', '13:00'), at('14:00', '13:00')]).toEqual([
      1, 0, 1, 0,
    ])
  })
})

describe('a recognized timetable', () => {
  const lesson = { name: '大学物理', weekday: 2, startTime: '09:00', endTime: '10:50', needsReview: false }

  // Each row breaks one rule. Hours need two digits, and an end equal to the start is as invalid
  // as an earlier one.
  test.each([
    ['no lessons', { lessons: [] }, '未识别到有效课程'],
    ['something else', { lessons: ['大学物理'] }, '识别结果格式异常'],
    ['no weekday', { lessons: [{ ...lesson, weekday: 0 }] }, '部分课程缺少名称或星期'],
    ['a short hour', { lessons: [{ ...lesson, startTime: '9:00' }] }, '识别出的课程时间无效'],
    ['an end at the start', { lessons: [{ ...lesson, endTime: '09:00' }] }, '识别出的课程时间无效'],
  ])('is refused with %s', (_, result, message) => {
    expect(() => parseRecognizedLessons(result)).toThrow(message)
  })

  test('drops repeats and marks what lacks a time', () => {
    // The dropped repeat still uses up its number, so the third entry is lesson-2. An empty end is
    // accepted but turns needsReview on.
    const found = parseRecognizedLessons({ lessons: [lesson, { ...lesson }, { ...lesson, endTime: '' }] })
    expect(found.map(({ id, needsReview }) => [id, needsReview])).toEqual([
      ['lesson-0', false],
      ['lesson-2', true],
    ])
  })

  test('lists a day by time, then by period', () => {
    const rows = [
      { weekday: 1, startTime: '', period: '1' },
      { weekday: 1, startTime: '09:00', period: '10' },
      { weekday: 1, startTime: '09:00', period: '2' },
      { weekday: 2, startTime: '08:00', period: '1' },
    ]
    // Periods compare as numbers, since as text "10" would come before "2". The row without a time
    // goes last although its period is 1.
    expect(lessonsOfWeekday(rows, 1).map(({ period }) => period)).toEqual(['2', '10', '1'])
  })
})

describe('a photo of a timetable', () => {
  const signal = new AbortController().signal
  const photo = new Blob(['x'], { type: 'image/png' })

  // The rows follow the order of the checks: type, size, no endpoint, malformed endpoint.
  test.each([
    [new Blob(['x'], { type: 'image/gif' }), '', 'JPG、PNG 或 WebP'],
    [new Blob([], { type: 'image/png' }), '', '不能为空'],
    [photo, '', '尚未接入'],
    [photo, '//elsewhere.example/api', '配置无效'],
  ])('is not sent when it or its address is wrong', async (file, endpoint, message) => {
    const fetch = vi.spyOn(globalThis, 'fetch')
    await expect(recognizeTimetablePhoto(file, signal, () => {}, endpoint)).rejects.toThrow(message)
    expect(fetch).not.toHaveBeenCalled()
    fetch.mockRestore()
  })

  test('comes back as lessons, or with the reason of the refusal', async () => {
    const fetch = vi.spyOn(globalThis, 'fetch')
    const phases: string[] = []
    const send = () => recognizeTimetablePhoto(photo, signal, (phase) => phases.push(phase), '/api/x')
    // Response.json also sets the JSON content type, without which the answer would be refused.
    // Times are left out, which the parser allows.
    fetch.mockResolvedValueOnce(Response.json({ lessons: [{ name: '体育', weekday: 5 }] }))
    expect(await send()).toMatchObject([{ name: '体育', weekday: 5 }])
    // Checked before the second send, which adds to the same array.
    expect(phases).toEqual(['preparing', 'recognizing', 'organizing'])
    fetch.mockResolvedValueOnce(new Response('', { status: 429 }))
    await expect(send()).rejects.toThrow('课表识别次数较多')
    fetch.mockRestore()
  })

  test('the sample can be cancelled', async () => {
    const controller = new AbortController()
    const phases: string[] = []
    const sample = recognizeSampleTimetable(controller.signal, (phase) => phases.push(phase))
    // The call runs up to its first pause before it returns, so "preparing" is already reported
    // when the abort comes; the pause then rejects and no later phase follows.
    controller.abort()
    await expect(sample).rejects.toThrow('已取消')
    expect(phases).toEqual(['preparing'])
  })
})
