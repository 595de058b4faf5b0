/*
 * Plays a short rise on each card the first time it scrolls into view, and remembers per viewer
 * which cards have had theirs. `add` marks a card as seen or pending and observes the pending
 * ones; `arrive` then notes and plays them, and `show` brings a card to its final state. The sets
 * of seen ids live at module level, so they outlast any one entrance, while the observer and the
 * running animations belong to a single `createEntrance` call.
 */
import { MOTION_TOKENS } from '../../core'

const mostScopes = 16
const mostSeen = 500
const scopes = new Map<string, Set<string>>()

/** The cards that one viewer has seen in this page's life; the oldest are forgotten first. */
function seenIn(scope: string) {
  let seen = scopes.get(scope)
  if (!seen) {
    // A `Map` keeps insertion order, so the first key is the scope created longest ago, even if it
    // was used recently.
    if (scopes.size >= mostScopes) scopes.delete(scopes.keys().next().value!)
    seen = new Set()
    scopes.set(scope, seen)
  }
  return seen
}

function note(seen: Set<string>, id: string) {
  seen.add(id)
  // Adding an id again doesn't move it back in the order; the 501st different id pushes out the
  // first.
  if (seen.size > mostSeen) seen.delete(seen.values().next().value!)
}

/** Lets cards that are new to the viewer rise a little as they come into view, one shortly after the other. */
export function createEntrance(scope: string) {
  const seen = seenIn(scope)
  const playing = new Map<HTMLElement, Animation>()
  const observer = new IntersectionObserver(arrive, { rootMargin: '-64px 0px -84px', threshold: 0.01 })
  const idOf = (element: HTMLElement) => element.dataset.entranceId ?? ''

  // The common finish for an ended animation, a focused card and a card that leaves; it is
  // harmless when nothing is playing.
  function show(element: HTMLElement) {
    observer.unobserve(element)
    playing.get(element)?.cancel()
    playing.delete(element)
    element.dataset.entranceState = 'shown'
  }

  function arrive(entries: IntersectionObserverEntry[]) {
    // Sorted by top, then left, so the stagger follows reading order and not the order of the
    // entries.
    const together = entries
      .filter(({ isIntersecting }) => isIntersecting)
      .map(({ target, boundingClientRect: { top, left } }) => ({ element: target as HTMLElement, top, left }))
      .sort((one, other) => one.top - other.top || one.left - other.left)
    together.forEach(({ element }, position) => {
      observer.unobserve(element)
      note(seen, idOf(element))
      // The delay stops growing at the sixth card: positions 5 and 9 both wait five staggers.
      play(element, Math.min(position, 5) * MOTION_TOKENS.stagger)
    })
  }

  function play(element: HTMLElement, delay: number) {
    element.dataset.entranceState = 'playing'
    // The backwards fill holds the first frame during the delay; without it a waiting card would
    // be drawn fully and then vanish to rise.
    const animation = element.animate(
      [
        { opacity: 0, transform: 'translateY(8px)' },
        { opacity: 1, transform: 'none' },
      ],
      { duration: MOTION_TOKENS.list, delay, easing: MOTION_TOKENS.ease, fill: 'backwards' },
    )
    playing.set(element, animation)
    const end = () => {
      // `cancel` rejects `finished`, so this also runs after `show` has removed the animation; the
      // comparison keeps a stale end from touching the card.
      if (playing.get(element) === animation) show(element)
    }
    animation.finished.then(end, end)
  }

  return {
    /** Takes a card in when it is drawn; returns its leave. */
    add(element: HTMLElement) {
      if (seen.has(idOf(element))) {
        element.dataset.entranceState = 'seen'
        return () => {}
      }
      element.dataset.entranceState = 'pending'
      observer.observe(element)
      // A card that gets keyboard focus must be visible at once, so it skips the rise and counts
      // as seen.
      const focus = () => {
        note(seen, idOf(element))
        show(element)
      }
      element.addEventListener('focusin', focus, { once: true })
      // Leaving doesn't note the id, so a card removed before it came into view can still enter
      // later.
      return () => {
        element.removeEventListener('focusin', focus)
        show(element)
      }
    },
    stop: () => observer.disconnect(),
  }
}

export type Entrance = ReturnType<typeof createEntrance>

export const canEnter = () => 'IntersectionObserver' in window && 'animate' in Element.prototype
