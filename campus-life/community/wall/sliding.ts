/*
 * Animates cards from their former place to their new one after the wall's layout has changed.
 * `remember` and `move` store where the cards in sight stand, and the next `move` compares those
 * places with the fresh layout and slides what differs. Measuring covers only what is on screen,
 * which relies on the feed being nested as columns, groups and cards.
 */
import { MOTION_TOKENS } from '../../core'

interface Place {
  x: number
  y: number
}

/** The children that are in sight, found without measuring the hundred others. */
function inSight({ children }: Element) {
  // Binary search for the first child whose bottom is below the screen's top; it needs children
  // stacked in order. Bottoms of -300, -100, 200 and 500 end with `low` at 2.
  let low = 0
  let high = children.length
  while (low < high) {
    const middle = (low + high) >> 1
    if (children[middle]!.getBoundingClientRect().bottom > 0) high = middle
    else low = middle + 1
  }
  const found: HTMLElement[] = []
  for (let index = low; index < children.length; index += 1) {
    const element = children[index] as HTMLElement
    if (element.getBoundingClientRect().top >= innerHeight) break
    found.push(element)
  }
  return found
}

/** Cards that stand elsewhere than a moment ago slide to their new place. */
export function createSliding() {
  let places = new Map<string, Place>()
  let running: Animation[] = []
  let later: ReturnType<typeof setTimeout> | undefined

  function measure(feed: Element) {
    // The first pass goes from columns to groups in sight, the second from groups to cards.
    const cards = [...feed.children].flatMap(inSight).flatMap(inSight)
    return cards.map((element) => {
      const { left, top } = element.getBoundingClientRect()
      // Scroll is added to get page coordinates, so scrolling between two measurements doesn't
      // look like a move.
      return { element, id: element.dataset.layoutId!, place: { x: left + scrollX, y: top + scrollY } }
    })
  }

  function slide(element: HTMLElement, from: Place, to: Place) {
    // Points back to the old place: from x 100 to x 300 gives -200, and the card starts there and
    // slides to none.
    const x = from.x - to.x
    const y = from.y - to.y
    if (Math.max(Math.abs(x), Math.abs(y)) <= 1 || !('animate' in element)) return
    const frames = [{ transform: `translate(${x}px, ${y}px)` }, { transform: 'none' }]
    const { list: duration, ease: easing } = MOTION_TOKENS
    running.push(element.animate(frames, { duration, easing }))
  }

  const keep = (cards: ReturnType<typeof measure>) => {
    places = new Map(cards.map(({ id, place }) => [id, place]))
  }

  function stop() {
    clearTimeout(later)
    for (const animation of running) animation.cancel()
    running = []
  }

  /** Measuring can wait until the page has been drawn anyway. */
  function remember(feed: Element) {
    clearTimeout(later)
    later = setTimeout(() => keep(measure(feed)), 200)
  }

  return {
    stop,
    remember,
    forget() {
      stop()
      places.clear()
    },
    /** After a layout that can have moved cards. */
    move(feed: Element) {
      // Running slides must be cancelled before measuring, because their transforms would shift
      // the measured places.
      stop()
      if (places.size === 0) return remember(feed)
      const cards = measure(feed)
      for (const { element, id, place } of cards) {
        // A card that wasn't in sight at the last measurement has no former place and simply
        // appears.
        const before = places.get(id)
        if (before) slide(element, before, place)
      }
      keep(cards)
    },
  }
}
