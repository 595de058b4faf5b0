// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { dayWords, monthDay, timeOfDay } from './clock'

test('days and times are those of the campus, wherever the device is', () => {
  const late = '2026-02-28T16:05:00Z' // five past midnight on campus
  expect(timeOfDay(late)).toBe('00:05')
  // Eight hours after 16:05 on 28 February it is already 1 March, as 2026 has no 29th. Chinese
  // order puts the month first.
  expect(monthDay(late)).toBe('3/1')
  expect(dayWords(Date.parse(late))).toEqual({ date: '3月1日', weekday: '周日' })
})
