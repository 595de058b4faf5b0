// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import type { CheckinHost } from '../checkin-host'
import { endRewardText, isEndReward } from './checkin-end-reward'
import { captureCheckinLayout } from './checkin-layout'
import { consumeCheckinSuccess, createMotionLoader, queueCheckinSuccess } from './checkin-motion-loader'

test('what fails to load is asked for once', async () => {
  const load = vi.fn(() => Promise.reject(new Error('offline')))
  const motion = createMotionLoader(load)
  // The second call comes before the first has failed, so both wait for one promise, and the
  // rejection reaches them as null.
  expect(await Promise.all([motion(), motion()])).toEqual([null, null])
  // Asking after the failure gets the remembered null and starts no new load.
  expect(await motion()).toBe(null)
  expect(load).toHaveBeenCalledTimes(1)
})

function page(name: string, phase = '', owner = 'lin', session = 's1') {
  // Each call replaces the whole body, so a page made earlier is detached from then on.
  document.body.innerHTML = `<div data-checkin-page="${name}" data-checkin-phase="${phase}" data-checkin-owner="${owner}" data-checkin-session="${session}"></div>`
  return document.body.firstElementChild as HTMLElement
}

test.each([
  ['the submitted page of the same student', () => page('submitted'), true],
  ['somebody else’s page', () => page('submitted', '', 'chen'), false],
  ['another page', () => page('records'), false],
  ['no check-in at all', () => null, false],
])('a success meets %s, and is gone then', (_, root, isShown) => {
  // A bare object will do, since the app is only the key under which the success is kept. A new
  // one per row keeps the rows apart.
  const app = {} as CheckinHost
  queueCheckinSuccess(app, 'lin', 'r1')
  expect(consumeCheckinSuccess(app, root())).toEqual(isShown ? { owner: 'lin', recordId: 'r1' } : null)
  // Even a page that doesn't fit has used the success up, so the right page gets nothing
  // afterwards.
  expect(consumeCheckinSuccess(app, page('submitted'))).toBe(null)
})

test.each([
  ['ended on this page', ['running', 'paused'], ['finished'], true],
  ['found ended', ['finished', 'finished'], ['finished'], false],
  ['of another student', ['running', 'active', 'chen'], ['finished'], false],
  ['another one', ['running', 'active', 'lin', 's0'], ['finished'], false],
  ['without an id', ['running', 'active', 'lin', ''], ['finished', '', 'lin', ''], false],
] as [string, Parameters<typeof page>, Parameters<typeof page>, boolean][])(
  'an exercise %s',
  (_, before, now, isRewarded) => {
    page(...before)
    // Has to be captured before the next page() call throws this page away.
    const previous = captureCheckinLayout(document.body)!
    expect(isEndReward(previous, page(...now))).toBe(isRewarded)
  },
)

test('the word at the end follows the estimate', () => {
  // 0 gets encouragement, 0.5 is told that the goal is reached, and a dash in place of a number
  // gets a line that says nothing of a goal.
  expect([0, 0.5, '—'].map(endRewardText)).toEqual([
    '每一次行动，都有意义。',
    '目标达成，做得不错。',
    '今天的坚持，已完成。',
  ])
})
