/*
 * Plays presses, answers and a closing screen against `createMarks`, whose commands stay open
 * until a test settles them by hand. `sent` holds what reached the backend, in order.
 */
import { expect, test } from 'vitest'
import { createMarks } from './marks'

/** A backend that answers by hand, and a screen that shows the mark. */
function begin(stored = false) {
  const sent: boolean[] = []
  const answers: { accept(): void; refuse(reason: string): void }[] = []
  const marks = createMarks()
  const leave = marks.subscribe('like run', () => {})
  const send = (enabled: boolean) => {
    sent.push(enabled)
    return new Promise<void>((accept, fail) =>
      answers.push({ accept, refuse: (reason) => fail(new Error(reason)) }),
    )
  }
  const shown = () => marks.get('like run')?.wanted ?? stored
  // Passes what is shown as `known`, not `stored`: after an accepted `true` the next press has to
  // send `false`, though `stored` is still false.
  const press = () => marks.set('like run', !shown(), shown(), send)
  return { marks, sent, answers, shown, press, leave }
}
/**
 * A timer fires after the pending promise steps, so the loop in `set` has moved on by then.
 */
const turn = () => new Promise((resolve) => setTimeout(resolve))

test('of the presses during a slow command only the last is sent, after it', async () => {
  const { sent, answers, shown, press } = begin()
  press()
  expect(shown()).toBe(true)
  press()
  press()
  press()
  expect(sent).toEqual([true])
  answers[0]!.accept()
  await turn()
  // The four presses want true, false, true, false; the loop compares only the last with the
  // `true` it sent.
  expect(sent).toEqual([true, false])
  expect(shown()).toBe(false)
})

test('pressed again before the backend’s copy has been read back, it is taken away there too', async () => {
  const { sent, answers, press } = begin()
  press()
  answers[0]!.accept()
  await turn()
  press()
  expect(sent).toEqual([true, false])
})

test('a refusal takes the mark back with its reason, until the next press', async () => {
  const { marks, answers, shown, press } = begin()
  press()
  answers[0]!.refuse('完成认证后即可参与校园互动。')
  await turn()
  expect(shown()).toBe(false)
  expect(marks.get('like run')?.failure).toEqual(new Error('完成认证后即可参与校园互动。'))
  press()
  expect(marks.get('like run')?.failure).toBeNull()
})

test('whoever took the mark back before its answer got lost is believed', async () => {
  const { sent, answers, press } = begin()
  press()
  press()
  answers[0]!.refuse('the line broke')
  await turn()
  // The failed `true` may have arrived all the same, so `false` is sent rather than taken for
  // granted.
  expect(sent).toEqual([true, false])
})

test('a mark that was sent before its card was scrolled away doesn’t outlive it', async () => {
  const { marks, answers, press, leave } = begin()
  press()
  leave()
  // The running command keeps the mark without viewers; its end removes it.
  expect(marks.get('like run')?.wanted).toBe(true)
  answers[0]!.accept()
  await turn()
  expect(marks.get('like run')).toBeUndefined()
})
