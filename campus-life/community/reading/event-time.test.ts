// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { formatEventTimeRange } from './event-time'

// The Shanghai clock decides the day: 23:30Z on the 14th reads as 07:30 on the 15th. Words that
// are no date pass through unchanged.
test.each([
  ['2026-10-14T14:00:00+08:00', '2026-10-14T15:30:00+08:00', '10月14日周三 14:00–15:30'],
  ['2026-10-14T22:00:00+08:00', '2026-10-15T01:00:00+08:00', '10月14日周三 22:00 – 10月15日周四 01:00'],
  ['2026-10-14T23:30:00Z', '', '10月15日周四 07:30'],
  ['2026-10-14T14:00:00+08:00', '天黑以前', '10月14日周三 14:00 – 天黑以前'],
  ['周三下午', '', '周三下午'],
  ['', '', '时间未提供'],
])('%s to %s', (start, end, words) => {
  expect(formatEventTimeRange(start, end)).toBe(words)
})
