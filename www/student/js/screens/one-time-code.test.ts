/*
 * Checks with fake timers that the cooldown counts by the clock, leaves the label alone once its
 * form is hidden and stops its timer at zero.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { App } from '../shell/contract'
import { startCooldown } from './one-time-code'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('the wait goes by the clock, and leaves alone what another form shows', () => {
  const label = { textContent: '' }
  const app = { render: vi.fn(), _viewport: { querySelector: () => label } } as unknown as App
  let shown = true
  let left = 0
  startCooldown(app, {
    isShown: () => shown,
    tell: (seconds) => {
      left = seconds
    },
    label: String,
  })
  vi.advanceTimersByTime(2000)
  expect([left, label.textContent]).toEqual([58, '58'])

  // By the next tick 2 + 30 + 1 = 33 seconds have gone, so 60 - 33 = 27 are left, while the label
  // keeps '58'.
  vi.setSystemTime(Date.now() + 30_000) // the page rested while the student read the mail
  shown = false
  vi.advanceTimersByTime(1000)
  expect([left, label.textContent]).toEqual([27, '58'])

  vi.advanceTimersByTime(27_000)
  expect(left).toBe(0)
  expect(app.render).not.toHaveBeenCalled()
  expect(vi.getTimerCount()).toBe(0)
})
