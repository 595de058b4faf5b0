// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { afterEach, expect, test, vi } from 'vitest'
import { ModerationLiveStatus } from './live-status'

// The tests replace EventSource and React's act flag on the global object, so both are put back
// before another test can meet them.
afterEach(() => vi.unstubAllGlobals())

test('a tab at the back holds no connection, and has one again when it is seen', async () => {
  const open = new Set<object>()
  // A plain function, since an arrow function can't be called with `new`. The set holds the
  // streams not yet closed: 1 after mounting, 0 when hidden, 1 when seen. After unmounting, a
  // further visibility event still gives 0, so the listener is gone too.
  const stream = vi.fn(function (this: object) {
    open.add(this)
    Object.assign(this, { addEventListener: () => {}, close: () => open.delete(this) })
  })
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  vi.stubGlobal('EventSource', stream)
  const hidden = vi.spyOn(document, 'hidden', 'get')
  const show = (isSeen: boolean) => {
    hidden.mockReturnValue(!isSeen)
    document.dispatchEvent(new Event('visibilitychange'))
    return open.size
  }
  const root = createRoot(document.body)
  await act(async () => root.render(<ModerationLiveStatus />))
  expect([open.size, show(false), show(true)]).toEqual([1, 0, 1])
  await act(async () => root.unmount())
  expect([open.size, show(true)]).toEqual([0, 0])
})
