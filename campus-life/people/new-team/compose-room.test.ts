// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { composeRoom } from './compose-room'
import type { RoomPlaces } from './room-draft'

/**
 * Handed to `composeRoom` so that the clock of the machine doesn't decide which starts have
 * passed: 12:30 on this day is still to come, 11:59 is a minute too late.
 */
const now = Date.parse('2026-10-14T04:00:00Z') // noon in UTC+8
const nowhere = { text: '' }
/**
 * Sport needs both `scope` and a meeting text. The empty `study` place makes the course team fall
 * back to its default words.
 */
const places: RoomPlaces = {
  scope: 'outside',
  meeting: { text: '望汀山' },
  from: nowhere,
  destination: nowhere,
  study: nowhere,
}
const compose = (type: 'study' | 'sport', entries: Record<string, string>) => {
  const form = new FormData()
  for (const [name, value] of Object.entries(entries)) form.set(name, value)
  return composeRoom(type, form, places, '', now)
}
/**
 * An empty `capacity` is what a cleared number input sends: `Number('')` is 0, so the team gets 4.
 */
const course = { courseCode: 'COMP1021', goal: '期末项目', capacity: '' }
const run = { sportType: '跑步', time: '2026-10-14T12:30' }

test('a team is made of what was entered, with what was left out said as such', () => {
  expect(compose('study', { ...course, gpaMin: '3.2', gpaMax: '3.8' })).toMatchObject({
    title: 'COMP1021 组队',
    capacity: 4,
    time: '时间待商定',
    place: '校园 / 线上协商',
    body: '期末项目 · 期望绩点：3.2–3.8 · 年级：不限',
    details: { gpaMin: 3.2, gpaMax: 3.8 },
  })
  // The cost description is entered beside `no`, so the body must still say that there is no extra
  // cost.
  expect(compose('sport', { ...run, extraCost: 'no', costDescription: '门票' })).toMatchObject({
    title: '跑步运动搭子',
    body: '跑步 · 校外 · 无额外支出 · 性别偏好：不限',
    details: { startsAt: run.time, extraCost: false, locationScope: 'outside' },
  })
})

// The long course passes the limit of each field, but its title has 40 + 3 + 40 + 3 = 86
// characters, over the 80 allowed.
test.each([
  ['study', { ...course, gpaMin: '3.2' }, /上下限/],
  ['study', { ...course, gpaMin: '3.8', gpaMax: '3.2' }, /上下限/],
  ['study', { ...course, courseCode: '湖'.repeat(40), courseName: '水'.repeat(40) }, /过长/],
  ['sport', { ...run, extraCost: 'yes' }, /额外支出/],
  ['sport', { ...run, time: '2026-10-14T11:59' }, /已过/],
] as const)('%s %j is refused', (type, entries, reason) => {
  expect(() => compose(type, entries)).toThrow(reason)
})
