// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { campusTiles } from './campus-tiles'

/**
 * The parameter type is taken from the function itself, so the test follows its signature.
 */
const titles = (capabilities: Parameters<typeof campusTiles>[0]) =>
  campusTiles(capabilities).map(({ title }) => title)

test('alumni have no timetable, and look around until they are certified', () => {
  // The student's full list is the yardstick: approved alumni must get the same tiles in the same
  // order, less one.
  const all = titles({ alumniStatus: 'student' })
  expect(all).toHaveLength(8)
  expect(titles({ alumniStatus: 'approved' })).toEqual(all.filter((title) => title !== '我的课表'))
  expect(titles({ alumniStatus: 'pending', alumniInteraction: 'certification-required' })).toEqual([
    '校园社区',
    '社团组织',
  ])
})
