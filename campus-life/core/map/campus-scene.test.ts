// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type CampusSceneOptions, createCampusScene } from './campus-scene'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const building = { id: 'way/1', name: '钟楼' }

/** The viewer page is played by a plain window object that notes what it is sent. */
function open(options: CampusSceneOptions = {}, focus: string | null = null) {
  // Notes what the scene posts, in order; messages other than commands have no `action`.
  const sent: { action?: string }[] = []
  const viewer = { postMessage: (message: object) => sent.push(message) }
  vi.spyOn(HTMLIFrameElement.prototype, 'contentWindow', 'get').mockReturnValue(viewer as never)
  // Without a document, presses and styles do nothing, so these tests see the messages alone.
  vi.spyOn(HTMLIFrameElement.prototype, 'contentDocument', 'get').mockReturnValue(null)
  const report = { ready: vi.fn(), select: vi.fn(), error: vi.fn() }
  const container = document.createElement('div') // outside the document, so that no page is loaded
  const scene = createCampusScene(container, focus, report.ready, report.select, report.error, options)
  // Speaks as the viewer at the app's own origin unless a test names another sender or origin.
  const say = (data: unknown, from: unknown = viewer, origin = window.location.origin) =>
    window.dispatchEvent(new MessageEvent('message', { data, origin, source: from as never }))
  return { scene, say, sent, ...report, container }
}

test('hears only the viewer in its own frame', () => {
  const { say, ready, scene } = open()
  const message = { type: 'quelmaris-map-ready', buildings: [building] }
  say(message, window)
  // `undefined` brings back the default sender, so the foreign origin alone must be enough for a
  // refusal.
  say(message, undefined, 'https://elsewhere.example')
  say('quelmaris-map-ready')
  // Not a message type, but a key that plain objects inherit.
  say({ type: 'constructor' })
  expect(ready).not.toHaveBeenCalled()
  scene.dispose()
  say(message)
  expect(ready).not.toHaveBeenCalled()
})

test('becomes ready once, looks at the building and passes selections of known ones on', () => {
  const { say, ready, select, sent } = open({}, 'way/1')
  // Comes before the list of buildings, so even this known id is not passed on.
  say({ type: 'quelmaris-map-selected', id: 'way/1' })
  say({ type: 'quelmaris-map-ready', buildings: [building, { id: 3 }, null] })
  // If this second message counted, the list would be empty and the last selection below would
  // find nothing.
  say({ type: 'quelmaris-map-ready', buildings: [] })
  say({ type: 'quelmaris-map-selected', id: 'way/2' })
  say({ type: 'quelmaris-map-selected', id: 'way/1' })
  expect(ready.mock.calls).toEqual([[[building]]])
  expect(select.mock.calls).toEqual([[building]])
  expect(sent.map(({ action }) => action)).toEqual(['focus'])
})

test('turns a picked point into a place', () => {
  const { say, select } = open({ picker: true, topDown: true })
  const pick = (x: unknown, y: unknown, name?: string) =>
    say({ type: 'quelmaris-map-picked', point: [x, y], name })
  // A hundredth beyond the largest x, so it is dropped; 686 and -904 below lie exactly on the edge
  // and count.
  pick(686.01, 0)
  pick(Number.NaN, 0)
  // Trimmed first and cut afterwards, so 80 full characters remain.
  pick(686, -904, ` ${'湖'.repeat(100)}`)
  // A blank name gives way to a label with the coordinates. No ready message was sent: picking
  // doesn't wait for one.
  pick(0, 0, '  ')
  expect(select.mock.calls.map(([{ id, name }]) => [id, name])).toEqual([
    ['point/686.00/-904.00', '湖'.repeat(80)],
    ['point/0.00/0.00', '校内地图选点 (151.24000, 27.36000)'],
  ])
})

test('reports a viewer that fails or never comes', () => {
  const { error, say, scene, container } = open()
  // Silence for the whole minute counts as a failure, and an error that the viewer sends later is
  // reported once more.
  vi.advanceTimersByTime(60_000)
  expect(error).toHaveBeenCalledTimes(1)
  say({ type: 'quelmaris-map-error' })
  expect(error).toHaveBeenCalledTimes(2)
  scene.dispose()
  expect(container.childElementCount).toBe(0)
})
