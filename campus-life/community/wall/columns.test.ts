/*
 * Checks the number of columns for a width and where cards land in them.
 */
import { expect, test } from 'vitest'
import { columnCount, placeInColumns } from './columns'

test.each([
  [320, 2],
  [439, 2],
  [660, 3],
  [1000, 4],
])('%i px have room for %i columns', (width, count) => {
  expect(columnCount(width)).toBe(count)
})

test('the next card goes below the shortest column, the left one of two, and stays when more follow', () => {
  const ids = (count: number) =>
    placeInColumns(
      ['d', 'h', 'e', 'g', 'l'].slice(0, count).map((id) => ({ id })),
      390,
    ).map((column) => column.map(({ item }) => item.id))
  expect(ids(4)).toEqual([
    ['d', 'e'],
    ['h', 'g'],
  ])
  // Before l, the left column is about 701 px high and the right one 763, so l goes left.
  expect(ids(5)).toEqual([
    ['d', 'e', 'l'],
    ['h', 'g'],
  ])
})
