// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import type { CheckinHost } from '../checkin-host'
import { connectSlideEnd, slideEndHtml, slidePosition } from './checkin-slide-end'

const asked = vi.fn()
/**
 * One object serves every test: the listeners are bound to `view` once and go on reading this
 * state, so a test changes it in place.
 */
const state: { dialog: object | null; notificationSheetOpen: boolean } = {
  dialog: null,
  notificationSheetOpen: false,
}
/**
 * The handler passes on just the event's type, which tells a full slide from a confirmation by
 * key.
 */
const app = {
  state,
  ui: {},
  actions: { 'checkin.requestFinish': (_app: unknown, _track: unknown, { type }: Event) => asked(type) },
} as unknown as CheckinHost

document.body.innerHTML = '<div id="view"></div>'
const view = document.getElementById('view')!
let track: HTMLElement

beforeEach(() => {
  asked.mockClear()
  state.dialog = null
  view.innerHTML = `<div data-checkin-page="running" data-checkin-phase="paused">${slideEndHtml()}</div>`
  track = view.querySelector('[data-slide-end]')!
  // With a width of 0 there would be no travel and grab would refuse; 320 leaves 320 - 2 * 4 - 48
  // = 264.
  Object.defineProperty(track, 'offsetWidth', { value: 320 })
  track.getBoundingClientRect = () => new DOMRect(0, 100, 320, 56)
  view.querySelector('[data-slide-thumb]')!.getBoundingClientRect = () => new DOMRect(4, 104, 48, 48)
  connectSlideEnd(view, app)
})

const point = (type: string, x: number, y = 128) =>
  view.querySelector('[data-slide-thumb]')!.dispatchEvent(
    new PointerEvent(type, {
      clientX: x,
      clientY: y,
      pointerId: 1,
      isPrimary: true,
      button: 0,
      bubbles: true,
    }),
  )
/**
 * The thumb's left edge is at 4, so a finger at 24 holds it at 20, and a move puts it at `to` -
 * 24.
 */
function drag(to: number, y?: number) {
  point('pointerdown', 24)
  point('pointermove', to, y)
  point('pointerup', to)
}
const press = (...keys: string[]) =>
  keys.forEach((key) => track.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true })))

test('the thumb follows the finger within its track, also when the track is drawn smaller', () => {
  expect([slidePosition(24, 0, 1, 20, 264), slidePosition(150, 0, 0.5, 20, 264)]).toEqual([0, 264])
  expect(slidePosition(76, 10, 0.5, 20, 264)).toBe(108)
})

// Complete begins at 263.5, which 287.5 - 24 just meets and 287 - 24 = 263 misses. A height of 193
// is one past the limit 156 + 36, so the drag is over before the release.
test.each([
  { name: 'to its end', act: () => drag(287.5), types: ['checkin-slide-complete'] },
  { name: 'a pixel short', act: () => drag(287), types: [] },
  { name: 'away from the track', act: () => drag(288, 193), types: [] },
  {
    name: 'by ten arrows',
    act: () => press(...Array(10).fill('ArrowRight')),
    types: ['checkin-slide-complete'],
  },
  {
    name: 'by nine arrows and Escape',
    // Nine steps of 26.4 leave the thumb at 237.6, and Escape takes it back to 0.
    act: () => press(...Array(9).fill('ArrowRight'), 'Escape'),
    types: [],
  },
  { name: 'by Enter', act: () => press('Enter'), types: ['checkin-keyboard-confirm'] },
])('sliding $name', ({ act, types }) => {
  act()
  expect(asked.mock.calls.flat()).toEqual(types)
  expect(track.dataset.slidePhase).toBe(types[0] === 'checkin-slide-complete' ? 'pending' : 'idle')
})

test('nothing ends beneath a question', () => {
  state.dialog = {}
  drag(288)
  press('Enter', 'End')
  expect(asked).not.toHaveBeenCalled()
})
