/*
 * Checks that the server's time wins over a clock five hours off, not over one thirty seconds off,
 * and that an answer without a date changes nothing.
 */
import { expect, test } from 'vitest'
import { noteServerTime, serverNow } from './server-clock'

test.each([
  { device: 'hours slow or fast', minutesOff: 300 },
  { device: 'seconds off', minutesOff: 0.5 },
])('$device: codes end when the server says so', ({ minutesOff }) => {
  const there = Date.now() + minutesOff * 60_000
  noteServerTime(new Date(there).toUTCString())
  const expected = minutesOff > 1 ? there : Date.now()
  // The slack covers the milliseconds that toUTCString drops.
  expect(Math.abs(serverNow() - expected)).toBeLessThan(2000)
  noteServerTime(null)
  expect(Math.abs(serverNow() - expected)).toBeLessThan(2000)
})
