/*
 * Checks which paths count as usage, and how a reporter spaces its sends when the backend answers
 * with another day, when it answers as expected and when it fails. A clock object that the tests
 * move by hand stands in for the time, so no test really waits.
 */
import { expect, test, vi } from 'vitest'
import { createUsageReporter, isUsageRoute } from './usage'

test.each([
  ['/v2', true],
  ['/v2/activities/42', true],
  ['/v2/activities/42/more', false],
  ['/v2/partners/teams', true],
  ['/v2/teacher/coffee', true],
  ['/v2/teacher/me', false],
  ['/v2/exams', false],
  ['/v2/admin', false],
])('%s counts: %s', (path, counts) => expect(isUsageRoute(path)).toBe(counts))

test('a device whose clock is a day ahead reports no more often than every half minute', async () => {
  const clock = { now: Date.parse('2026-03-03T04:00:00Z') }
  const send = vi.fn(async () => ({ day: '2026-03-02' }))
  const reporter = createUsageReporter(send, () => clock.now)
  // The answer names the day before, so the first send starts the half minute: 10 s is too early,
  // 31 s is late enough.
  for (const pause of [0, 10_000, 21_000]) {
    clock.now += pause
    await reporter.record('wen', '/v2', true, 'interaction')
  }
  expect(send).toHaveBeenCalledTimes(2)
})

test('somebody is reported once a day, and a failure waits half a minute', async () => {
  const clock = { now: Date.parse('2026-03-02T15:50:00Z') } // 23:50 on campus
  const send = vi.fn(async (): Promise<{ day: string }> => ({ day: '2026-03-02' }))
  const reporter = createUsageReporter(send, () => clock.now)
  const visit = (visible = true) => reporter.record('wen', '/v2', visible, 'page')

  await visit(false)
  await visit()
  await visit()
  expect(send).toHaveBeenCalledTimes(1)

  // Ten minutes after 23:50 it is midnight in Shanghai, so the same account is due again; this
  // second send is the one that fails.
  clock.now += 600_000
  send.mockRejectedValueOnce(new Error('gone'))
  await visit()
  clock.now += 10_000
  await visit()
  expect(send).toHaveBeenCalledTimes(2)
  clock.now += 21_000
  await visit()
  expect(send).toHaveBeenCalledTimes(3)
})
