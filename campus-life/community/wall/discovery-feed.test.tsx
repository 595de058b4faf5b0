// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { DiscoveryFeed } from './discovery-feed'

/** An end of the wall that is always near. */
class Near {
  constructor(private tell: (entries: { isIntersecting: boolean }[]) => void) {}
  observe() {
    // Answers from inside `observe`, so a near end is reported again each time the feed's effect
    // builds an observer.
    this.tell([{ isIntersecting: true }])
  }
  unobserve() {}
  disconnect() {}
}

const notes = (board: string, count: number) =>
  Array.from({ length: count }, (_, index) => ({ id: `${board}-${index}` }))

test('each state of a list asks for more once, and another list of the same length asks again', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  vi.stubGlobal('IntersectionObserver', Near)
  const root = createRoot(document.createElement('div'))
  const onLoadMore = vi.fn()
  const show = (items: { id: string }[], busy = false) =>
    act(async () =>
      root.render(
        <DiscoveryFeed
          items={items}
          renderItem={({ id }) => id}
          hasMore
          busy={busy}
          onLoadMore={onLoadMore}
        />,
      ),
    )
  // Six is also the feed's starting number of cards, so nothing hidden is left to reveal and the
  // request goes to `onLoadMore`.
  const study = notes('study', 6)
  await show(study)
  await show(study, true)
  // Leaving busy builds a new observer that reports at once, but the state is still
  // `study-0:study-5:6:6`, so the count stays at one.
  await show(study)
  expect(onLoadMore).toHaveBeenCalledTimes(1)
  // Again six notes, but the end ids turn the state into `life-0:life-5:6:6`, which counts as new.
  await show(notes('life', 6))
  expect(onLoadMore).toHaveBeenCalledTimes(2)
  await act(async () => root.unmount())
})
