// @vitest-environment happy-dom
import { act, createElement } from 'react'
import { createRoot } from 'react-dom/client'
import { MemoryRouter, type NavigateFunction, useNavigate } from 'react-router'
import { expect, onTestFinished, test, vi } from 'vitest'
import { scrollMemoryKey, scrollWithContent, useScrollRestoration } from './scroll-memory'
import { SharedMediaLink } from './shared-media-link'

// The last column says whether both addresses share one remembered place. Beside
// `view=notifications` the person stays in the key, so those two differ.
test.each([
  ['/v2/community', '?item=p1', '', true],
  ['/v2/activities', '?section=community&compose=1', '?section=community', true],
  ['/v2/messages', '?person=wen', '', true],
  ['/v2/messages', '?view=notifications&person=wen', '?view=notifications', false],
  ['/v2/activities', '?section=community', '?section=activities', false],
  ['/v2/shops', '?id=7', '', false],
  ['/v2/shops', '?q=cafe', '', true],
])('%s%s stands where %s stood: %s', (path, one, other, same) => {
  expect(scrollMemoryKey(path, one) === scrollMemoryKey(path, other)).toBe(same)
})

let go: NavigateFunction
/**
 * The furthest that the page can scroll. The tests share it, and the first one leaves it at 5000,
 * so the second can reach 1200.
 */
let length = 5000
let grow = () => {}
/**
 * Clamps as a browser does: with a length of 500, asking for 3000 gives 500. The event lets the
 * hook save the place.
 */
const scroll = (top: number) => {
  vi.stubGlobal('scrollY', Math.min(top, length))
  window.dispatchEvent(new Event('scroll'))
}

function Page() {
  go = useNavigate()
  useScrollRestoration()
  return createElement(SharedMediaLink, { transitionKey: 'shop:7', to: '/v2/shops?id=7', resetScroll: true })
}

function openShops() {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  vi.stubGlobal('scrollTo', ({ top }: ScrollToOptions) => scroll(top!))
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(listener: () => void) {
        // Keeps the latest observer's callback, so that calling `grow` plays a change of size.
        grow = listener
      }
      observe() {}
      disconnect() {}
    },
  )
  const root = createRoot(document.body)
  act(() => root.render(createElement(MemoryRouter, { initialEntries: ['/v2/shops'] }, createElement(Page))))
  onTestFinished(() => act(() => root.unmount()))
}

test('a page that was still growing when its picture flew home keeps its later places', () => {
  openShops()
  const leaveAndReturn = () => {
    act(() => void go('/v2/shops?id=7'))
    act(() => void go(-1))
  }

  scroll(3000)
  length = 500
  leaveAndReturn()
  // Takes over from the following that the return began at 500. Once `grow` lets it reach 3000 it
  // has to end, because the hook saves nothing while a place is being followed, and 1200 would be
  // lost.
  scrollWithContent(3000)
  length = 5000
  grow()
  expect(scrollY).toBe(3000)
  scroll(1200)
  leaveAndReturn()
  expect(scrollY).toBe(1200)
})

test('a card whose picture doesn’t fly opens at the top, and the list keeps its place', () => {
  openShops()
  scroll(1200)
  const press = () => act(() => document.querySelector('a')!.click())
  press()
  expect(scrollY).toBe(0)
  // The second press changes neither key nor path, so the effect that restores places doesn't run
  // again.
  scroll(300)
  press() // it leads to where it stands
  expect(scrollY).toBe(0)
  // Going back is a `POP`, which brings the list's saved 1200 back.
  act(() => void go(-2))
  expect(scrollY).toBe(1200)
})
