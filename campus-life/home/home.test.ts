// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { HERO_PHOTOS, heroPhotoSources } from './hero-photos'
import { nextPhoto } from './hero-rotation'
import { countdown } from './planner'
import { sportsProgressPercent } from './sports-progress'

/**
 * This is 10:36 on campus. 00:10 on the 15th is less than fourteen hours away but still counts as
 * tomorrow, and 08:00 on the 19th reads as five days though it is a few hours short of that: dates
 * are compared, not spans.
 */
const now = Date.parse('2026-10-14T02:36:00Z')

test.each([
  { startAt: '2026-10-14T23:00:00+08:00', text: '今天 23:00' },
  { startAt: '2026-10-15T00:10:00+08:00', text: '明天 00:10' },
  { startAt: '2026-10-19T08:00:00+08:00', text: '还有 5 天' },
  { startAt: undefined, text: '时间待确认' },
])('a deadline at $startAt reads $text', ({ startAt, text }) => {
  expect(countdown({ startAt }, now)).toBe(text)
})

const course = (courseSeconds: number, generalSeconds: number, totalTargetSeconds: number | null = 7200) => ({
  current: true,
  progress: { courseSeconds, generalSeconds, totalTargetSeconds },
})
// Both kinds of seconds count, over the sum of the targets: 3600 + 1800 + 1800 of 14400 is 50. One
// current course without a target makes the whole unknown, and 9000 of 7200 stops at 100.
test.each([
  { name: 'two courses', courses: [course(3600, 0), course(1800, 1800)], percent: 50 },
  { name: 'one of them without a target', courses: [course(3600, 0), course(0, 0, null)], percent: null },
  { name: 'more than was asked for', courses: [course(9000, -5)], percent: 100 },
  { name: 'an old course alone', courses: [{ ...course(10, 0), current: false }], percent: null },
])('exercise of the term with $name: $percent', ({ courses, percent }) => {
  expect(sportsProgressPercent({ courses })).toBe(percent)
})

test('the photographs go round, leave out what failed, and begin with the one already on the page', () => {
  const last = HERO_PHOTOS.length - 1
  expect(HERO_PHOTOS.map(({ id }) => id).slice(0, 3)).toEqual([
    'bicycle-gallery',
    'home-background',
    'evening-campus',
  ])
  // After the last index comes 0. With 1 and 2 failed, 0 is followed by 3, and when every
  // photograph has failed there is no next one.
  expect(nextPhoto(last, last, new Set())).toBe(0)
  expect(nextPhoto(0, 0, new Set([1, 2]))).toBe(3)
  expect(nextPhoto(0, 0, new Set(HERO_PHOTOS.keys()))).toBeUndefined()
  expect(heroPhotoSources(last)).toMatchObject({ width: 2048, srcset: expect.stringContaining(' 480w, ') })
})
