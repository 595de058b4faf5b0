// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { attachPanelGrip } from './panel-grip'
import { attachSheetDrag } from './sheet-drag'

beforeEach(() => {
  // The spring takes its time from `performance.now` and its steps from animation frames, so both
  // must run on the clock that the tests advance.
  vi.useFakeTimers({ toFake: ['requestAnimationFrame', 'cancelAnimationFrame', 'performance', 'setTimeout'] })
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as never)
  // Nothing is laid out here, so the height that decides on dismissal has to be given.
  vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockReturnValue(400)
  // Narrow enough for both gestures, whose limits are 600 and 760 px.
  vi.stubGlobal('innerWidth', 390)
  document.body.innerHTML = `
    <div class="v2-modal-layer"><div class="v2-modal"><header><h2>标题</h2><button>关</button></header></div></div>
    <div class="v2-drawer-layer"><div class="v2-drawer"><button data-panel-grip></button></div></div>`
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!

/** Pulls an element by steps of 16 ms; the last time is when the finger leaves. */
function pull(element: HTMLElement, path: [x: number, y: number][], step = 16) {
  const send = (type: string, [clientX, clientY]: [number, number], index: number) => {
    const event = new PointerEvent(type, {
      bubbles: true,
      cancelable: true,
      pointerId: 1,
      isPrimary: true,
      button: 0,
      clientX,
      clientY,
    })
    // An event stamps itself with the real time; velocity needs steps of a known length.
    Object.defineProperty(event, 'timeStamp', { value: index * step })
    element.dispatchEvent(event)
  }
  send('pointerdown', path[0]!, 0)
  path.slice(1).forEach((point, index) => {
    send('pointermove', point, index + 1)
  })
  // Sent at the time and place of the last move, so the velocity is not dropped as older than 100
  // ms.
  send('pointerup', path.at(-1)!, path.length - 1)
}

test('a sheet pulled far enough leaves; if its owner keeps it, it comes back', () => {
  find('.v2-drawer-layer').remove()
  const dismiss = vi.fn()
  const stop = attachSheetDrag(find('.v2-modal'), false, dismiss)
  const layer = find('.v2-modal-layer')

  // 20 px in 800 ms end at about 0.02 px per ms, too little to dismiss. The second pull, 180 px in
  // 32 ms, ends at about 5.7.
  pull(
    find('h2'),
    [
      [0, 0],
      [0, 10],
      [0, 20],
    ],
    400,
  ) // prettier-ignore
  expect(layer.dataset.sheetState).toBe('settling')
  vi.advanceTimersByTime(2000)
  expect([layer.dataset.sheetState, dismiss.mock.calls.length]).toEqual([undefined, 0])

  pull(find('h2'), [
    [0, 0],
    [0, 60],
    [0, 180],
  ]) // prettier-ignore
  expect(layer.dataset.sheetState).toBe('closing')
  // Long enough for the whole way: out of the window, the call to the owner, 80 ms of waiting, and
  // back to rest.
  vi.advanceTimersByTime(5000)
  expect([layer.dataset.sheetState, dismiss.mock.calls.length]).toEqual([undefined, 1])
  stop()
})

test.each([
  [
    'a button',
    'button',
    [
      [0, 0],
      [0, 90],
      [0, 300],
    ],
  ],
  [
    'sideways',
    'h2',
    [
      [0, 0],
      [9, 5],
      [0, 300],
    ],
  ],
  [
    'upwards',
    'h2',
    [
      [0, 300],
      [0, 200],
      [0, 100],
    ],
  ],
] as const)('pulling %s does nothing', (_, selector, path) => {
  find('.v2-drawer-layer').remove()
  const dismiss = vi.fn()
  // With reduced motion a dismissal would call the owner during `pointerup`, so no timers need to
  // run. The button is no handle, 9 px across against 5 down is sideways, and a sheet at rest does
  // not go up.
  attachSheetDrag(find('.v2-modal'), true, dismiss)
  pull(find(selector), path as never)
  expect(dismiss).not.toHaveBeenCalled()
})

test('a drawer that its owner keeps comes back', async () => {
  const dismiss = vi.fn()
  const drawer = find('.v2-drawer')
  attachPanelGrip(drawer, 'dismiss', false, dismiss)
  pull(find('[data-panel-grip]'), [
    [0, 0],
    [0, 60],
    [0, 300],
  ]) // prettier-ignore
  expect([dismiss.mock.calls.length, drawer.dataset.panelGesture]).toEqual([1, 'closing'])
  // The grip awaits its owner before it sets the timer; without this turn there would be no timer
  // to advance.
  await Promise.resolve()
  vi.advanceTimersByTime(5000)
  expect([drawer.style.getPropertyValue('--gesture-offset'), drawer.dataset.panelGesture]).toEqual([
    '0px',
    undefined,
  ])
})

test('the click that ends a pull of the grip does not close the drawer as well', () => {
  const dismiss = vi.fn()
  const grip = find('[data-panel-grip]')
  attachPanelGrip(find('.v2-drawer'), 'dismiss', true, dismiss)
  pull(
    grip,
    [
      [0, 0],
      [0, 10],
      [0, 12],
    ],
    400,
  ) // prettier-ignore
  grip.dispatchEvent(new MouseEvent('click', { detail: 1, bubbles: true }))
  expect(dismiss).not.toHaveBeenCalled()
  // The first click has used up the mark of the drag, and a `detail` of 0 stands for the keyboard.
  grip.dispatchEvent(new MouseEvent('click', { detail: 0, bubbles: true }))
  expect(dismiss).toHaveBeenCalledOnce()
})
