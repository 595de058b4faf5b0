// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { plotTrend } from './trend'
import { isReportable } from './usage-range'

const today = '2026-10-14'

// Both ends count: 14 July to 14 October is 18 + 31 + 30 + 14 = 93 days. The first four cases
// stand in pairs on either side of a limit.
test.each([
  ['93 days', '2026-07-14', today, true],
  ['94 days', '2026-07-13', today, false],
  ['the first day that is kept', '2025-10-15', '2025-10-20', true],
  ['the day before it', '2025-10-14', '2025-10-20', false],
  ['tomorrow', today, '2026-10-15', false],
  ['the wrong way round', '2026-10-12', '2026-10-11', false],
  ['no start', '', today, false],
  ['no end', today, '', false],
])('%s', (_, start, end, expected) => {
  expect(isReportable({ start, end }, today)).toBe(expected)
})

const days = (...users: (number | null)[]) =>
  users.map((count, day) => ({ date: `day ${day}`, users: count }))

test('the scale ends at an even number, and the line breaks where nothing was collected', () => {
  // 260 less the margins of 40 and 20 leaves 200 for four steps, so days are 50 apart. The highest
  // count, 7, is rounded up to 8, and 208 - 7 * 170 / 8 = 59.25.
  const { grid, pieces } = plotTrend(days(7, 0, null, 4, 4), 260)
  expect(grid.map(({ label }) => label)).toEqual([0, 4, 8])
  expect(pieces.map((piece) => piece.map(({ x, y }) => [x, y]))).toEqual([
    [
      [40, 59.25],
      [90, 208],
    ],
    [
      [190, 123],
      [240, 123],
    ],
  ])
  // With no value at all the top falls back to 2.
  expect(plotTrend(days(null), 260)).toMatchObject({ grid: [{}, { label: 1 }, { label: 2 }], pieces: [] })
})
