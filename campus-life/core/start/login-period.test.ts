/*
 * Pins both edges of the night to the minute, with instants that don't depend on the machine's
 * zone.
 */
import { expect, test } from 'vitest'
import { isLoginNight } from './login-period'

test.each([
  { time: '05:59', night: true },
  { time: '06:00', night: false },
  { time: '17:59', night: false },
  { time: '18:00', night: true },
])('at $time in UTC+8 it is night: $night', ({ time, night }) => {
  expect(isLoginNight(Date.parse(`2026-10-12T${time}:00+08:00`))).toBe(night)
})
