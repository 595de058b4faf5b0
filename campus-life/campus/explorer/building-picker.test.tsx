// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { loadCampusScene } from '../../core'
import { CampusBuildingPicker } from './building-picker'

const sports = { id: 'way/9235112524', name: '体育馆' }
/**
 * Its name starts with the prefix that the list leaves out.
 */
const unnamed = { id: 'way/9052876217', name: '未命名建筑 9052876217' }

/** The viewer page is played by a plain window object that notes what it is asked. */
const viewer = { postMessage: vi.fn() }
/**
 * Origin and source are set as if the message came from the window of the map's frame.
 */
const say = (data: object) =>
  act(async () => {
    const { origin } = window.location
    window.dispatchEvent(new MessageEvent('message', { data, origin, source: viewer as never }))
  })

const button = (name: string) =>
  [...document.querySelectorAll('button')].find((one) => (one.ariaLabel ?? one.textContent) === name)!
const list = () => document.querySelector('select')!
/**
 * Setting the value of a select fires no event, so the change is sent by hand. It must bubble,
 * because React listens further up the tree.
 */
const choose = (id: string) =>
  act(async () => {
    list().value = id
    list().dispatchEvent(new Event('change', { bubbles: true }))
  })

let close: () => Promise<void>
const onPick = vi.fn()
const onClose = vi.fn()

beforeAll(loadCampusScene)
beforeEach(async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  vi.spyOn(HTMLIFrameElement.prototype, 'contentWindow', 'get').mockReturnValue(viewer as never)
  vi.spyOn(HTMLIFrameElement.prototype, 'contentDocument', 'get').mockReturnValue(null)
  vi.spyOn(HTMLIFrameElement.prototype, 'src', 'set').mockReturnValue() // an empty page instead of the map
  Object.assign((window as unknown as { happyDOM: { settings: object } }).happyDOM.settings, {
    enableIframePageLoading: true,
  })
  // Neither the default nor the value set while the dialog is open, so the last test can tell a
  // real restoration from a reset.
  document.body.style.overflow = 'clip'
  // This element never joins the document. The dialog is found there all the same, because it is
  // rendered through a portal into the body.
  const root = createRoot(document.createElement('div'))
  await act(async () => {
    root.render(
      <MemoryRouter>
        <CampusBuildingPicker onPick={onPick} onClose={onClose} />
      </MemoryRouter>,
    )
  })
  close = () => act(async () => root.unmount())
  await vi.waitFor(() => expect(document.querySelector('iframe')).not.toBeNull())
})
// The mocks are shared between tests, so their recorded calls have to go; the exact call lists
// below rely on it.
afterEach(async () => {
  await close()
  vi.restoreAllMocks()
  vi.clearAllMocks()
})

test('a building chosen from the list is confirmed once the map has found it', async () => {
  expect(list().disabled).toBe(true)
  await say({ type: 'quelmaris-map-ready', buildings: [sports, unnamed] })
  // The empty value is the placeholder option; the unnamed building is left out.
  expect([...list().options].map(({ value }) => value)).toEqual(['', sports.id])

  await choose(sports.id)
  expect(viewer.postMessage).toHaveBeenCalledWith(
    expect.objectContaining({ action: 'focus', id: sports.id }),
    expect.anything(),
  )
  // With the map ready, choosing only asks it to focus. The selection is set when the map answers,
  // and until then there is nothing to confirm.
  expect(button('确认这栋楼').disabled).toBe(true)
  await say({ type: 'quelmaris-map-selected', id: sports.id })
  await act(async () => button('确认这栋楼').click())
  expect(onPick.mock.calls).toEqual([[sports]])
})

test('without the map a building can still be chosen from the list', async () => {
  // No ready message was sent, so the names in the list do not depend on the viewer. The choice is
  // taken at once, without waiting for an answer.
  await say({ type: 'quelmaris-map-error' })
  expect(document.querySelector('[role=alert]')!.textContent).toContain('地图暂时无法显示')
  await choose(sports.id)
  await act(async () => button('确认这栋楼').click())
  expect(onPick.mock.calls).toEqual([[sports]])
})

test('Escape closes it, and the page scrolls as before', async () => {
  expect(document.body.style.overflow).toBe('hidden')
  // Sent to the document itself, where the dialog listens.
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', cancelable: true }))
  expect(onClose).toHaveBeenCalledTimes(1)
  // Escape only reports the wish to close; unmounting is what gives the page its scrolling back.
  await close()
  expect(document.body.style.overflow).toBe('clip')
})
