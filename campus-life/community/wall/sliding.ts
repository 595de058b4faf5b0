import { MOTION_TOKENS } from '../../core'

interface Place {
  x: number
  y: number
}

/** The children of a column that are in sight, found without measuring the thousand others. */
function inSight(column: Element) {
  const { children } = column
  let low = 0
  let high = children.length
  while (low < high) {
    const middle = (low + high) >> 1
    if (children[middle]!.getBoundingClientRect().bottom > 0) high = middle
    else low = middle + 1
  }
  const found: { element: HTMLElement; box: DOMRect }[] = []
  for (let index = low; index < children.length; index += 1) {
    const element = children[index] as HTMLElement
    const box = element.getBoundingClientRect()
    if (box.top >= innerHeight) break
    found.push({ element, box })
  }
  return found
}

/** Cards that stand elsewhere than a moment ago slide to their new place. */
export function createSliding() {
  let places = new Map<string, Place>()
  let running: Animation[] = []

  return {
    forget: () => places.clear(),
    /** To be called after each layout; `moves` says whether it can have moved a card. */
    follow(feed: Element, moves: boolean) {
      for (const animation of running) animation.cancel()
      running = []
      const next = new Map<string, Place>()
      for (const column of feed.querySelectorAll(':scope > [data-column]')) {
        for (const { element, box } of inSight(column)) {
          const id = element.dataset.layoutId!
          const place = { x: box.left + scrollX, y: box.top + scrollY }
          next.set(id, place)
          const before = moves && places.get(id)
          if (!before) continue
          const x = before.x - place.x
          const y = before.y - place.y
          if (Math.max(Math.abs(x), Math.abs(y)) <= 1 || !element.animate) continue
          const from = { transform: `translate(${x}px, ${y}px)` }
          const timing = { duration: MOTION_TOKENS.list, easing: MOTION_TOKENS.ease }
          running.push(element.animate([from, { transform: 'none' }], timing))
        }
      }
      places = next
    },
  }
}
