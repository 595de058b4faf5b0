/*
 * Carries a card's picture over to its detail page, and back when reversed, around an `update`
 * that changes the page. Depending on browser, page and motion setting this is a view transition,
 * a media flight or a plain update. On the way in the card's place goes into `origins`; the way
 * back reads it to find the same card and bring it to its old height. One view transition runs at
 * a time, and the latest different request waits in `queued`.
 */
import { flushSync } from 'react-dom'
import { cancelFlight, startMediaFlight } from './media-flight'
import { MOTION_TOKENS } from './motion-tokens'
import { scrollWithContent } from './scroll-memory'
import {
  createRecent,
  focusCard,
  frames,
  hasBox,
  markedElements,
  reducesMotion,
  scrollAtOnce,
  surfaceOf,
  visibleSharedElement,
  whenFound,
  within,
} from './shared-elements'
import type { TransitionOptions } from './shared-transition'

export { cancelFlight }

interface Origin {
  scroll: number
  index: number
  /** Weakly: a card would hold the whole page that it stood on. */
  element: WeakRef<HTMLElement>
  top: number
}

const origins = createRecent<Origin>(16)
let running: { key: string; reverse: boolean; transition: ViewTransition } | null = null
let queued: (() => void) | null = null

function viewTransitionsServe(key: string) {
  return (
    'startViewTransition' in document &&
    !key.startsWith('post:') &&
    !matchMedia('(pointer: coarse)').matches &&
    !navigator.vendor.startsWith('Apple') &&
    document.querySelectorAll('[data-post-id]').length <= 60
  )
}

/** Moves the picture in the way that this browser and this page can bear. */
export function startPictureTransition(key: string, update: () => void, options: TransitionOptions) {
  const { source, reverse = false } = options
  cancelFlight()

  const still = reducesMotion()
  const usable = viewTransitionsServe(key)
  if (!usable && !still && startMediaFlight({ key, update, source, reverse })) return
  if (!usable || still) return update()

  // A repeat of the running transition empties the queue and ends here without calling its
  // `update`. A different one overwrites the queue and cuts the animation short, so that it starts
  // once `finished` settles.
  if (running) {
    const again = running.key === key && running.reverse === reverse
    queued = again ? null : () => startPictureTransition(key, update, options)
    if (!again) running.transition.skipTransition()
    return
  }
  const near = source && (markedElements('media', key, source)[0] ?? source)
  const from = hasBox(near) ? near : visibleSharedElement(reverse ? 'target' : 'media', key)
  if (!hasBox(from)) return update()
  if (!reverse) {
    // A source without a mark of its own gets index -1. `marked[-1]` finds nothing later, so
    // `arrive` falls back to a visible mark.
    origins.set(key, {
      scroll: scrollY,
      index: markedElements('media', key).indexOf(from),
      element: new WeakRef(from),
      top: from.getBoundingClientRect().top,
    })
  }
  animate(key, update, from, reverse)
}

function animate(key: string, update: () => void, from: HTMLElement, reverse: boolean) {
  const root = document.documentElement
  const named: [HTMLElement, string][] = []
  const name = (element: HTMLElement) => {
    named.push([element, element.style.viewTransitionName])
    element.style.viewTransitionName = 'campus-media'
  }
  const unname = () => {
    for (const [element, before] of named.splice(0)) element.style.viewTransitionName = before
  }
  const [family] = key.split(':')

  root.style.setProperty('--shared-radius-from', getComputedStyle(from).borderRadius)
  root.style.setProperty(
    '--shared-duration',
    `${reverse ? MOTION_TOKENS.sharedExit : MOTION_TOKENS.sharedEnter}ms`,
  )
  // `shop:7` is of the kind `shop`, while `activity:42` counts as `media`.
  root.dataset.sharedKind = family === 'organization' || family === 'shop' ? family : 'media'
  root.dataset.sharedTransition = reverse ? 'exit' : 'enter'
  name(from)

  let destination: HTMLElement | undefined
  const transition = document.startViewTransition(async () => {
    // Without `flushSync` React could render later, and the search below would still see the old
    // page.
    flushSync(update)
    await new Promise((resolve) => setTimeout(resolve))
    // Two rendered elements with one transition name make the browser skip the animation. The card
    // therefore gives the name up after the old view was captured and before the destination takes
    // it.
    unname()
    destination = await arrive(key, reverse)
    if (!destination) return transition.skipTransition()
    if (!reverse) surfaceOf(destination)?.setAttribute('data-shared-entered', 'true')
    name(destination)
    root.style.setProperty('--shared-radius-to', getComputedStyle(destination).borderRadius)
  })
  const mine = { key, reverse, transition }
  running = mine
  // Skipping rejects `ready`, which would be reported as an unhandled rejection without this.
  transition.ready.catch(() => {})
  transition.updateCallbackDone.catch(() => {})
  transition.finished
    .catch(() => {})
    .finally(() => {
      unname()
      if (running === mine) {
        running = null
        delete root.dataset.sharedTransition
        delete root.dataset.sharedKind
        for (const property of ['--shared-duration', '--shared-radius-from', '--shared-radius-to']) {
          root.style.removeProperty(property)
        }
      }
      if (reverse) {
        focusCard(destination, key)
        origins.delete(key)
      }
      // `running` has to be null by now, or the queued start would only queue itself again.
      const next = queued
      queued = null
      next?.()
    })
}

/** Waits for the picture on the new page and brings it where it will stand. */
async function arrive(key: string, reverse: boolean) {
  const origin = reverse ? origins.get(key) : undefined
  const mark = reverse ? 'media' : 'target'
  const choose = () => {
    if (!origin) return visibleSharedElement(mark, key)
    const marked = markedElements('media', key)
    const known = origin.element.deref()
    return known && marked.includes(known) ? known : (marked[origin.index] ?? visibleSharedElement(mark, key))
  }
  if (origin) scrollWithContent(origin.scroll)
  // The page is frozen while the transition's callback runs, so the waits are capped: 80, 160 and
  // 80 ms, about 320 together.
  let destination = await whenFound(choose, 80)
  if (!destination) return
  const picture = largestPicture(destination)
  if (picture && !picture.complete) await within(160, picture.decode())
  if (!document.hidden) await within(80, frames(2))
  if (!reverse) return destination

  // The card may have been replaced during the waits, so it is chosen anew. If its top was 200 and
  // is now 260, scrolling by 60 more puts it back at 200.
  destination = choose()
  if (origin && destination) {
    scrollAtOnce(origin.scroll)
    scrollBy({ top: destination.getBoundingClientRect().top - origin.top, behavior: 'instant' })
  }
  return destination
}

function largestPicture(element: HTMLElement) {
  if (element instanceof HTMLImageElement) return element
  const area = (image: HTMLImageElement) => image.clientWidth * image.clientHeight
  return [...element.querySelectorAll('img')].sort((one, other) => area(other) - area(one))[0]
}
