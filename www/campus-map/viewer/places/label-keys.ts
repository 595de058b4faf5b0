const arrows: Record<string, [right: number, down: number]> = {
  ArrowRight: [1, 0],
  ArrowLeft: [-1, 0],
  ArrowDown: [0, 1],
  ArrowUp: [0, -1],
}

/** The nearest spot in the direction of an arrow key; what lies aside counts as further away. */
export function nextSpot<Spot extends { left: number; top: number }>(
  spots: readonly Spot[],
  from: Spot,
  key: string,
) {
  const [right, down] = arrows[key]!
  let best: { spot: Spot; distance: number } | undefined
  for (const spot of spots) {
    const [x, y] = [spot.left - from.left, spot.top - from.top]
    const ahead = x * right + y * down
    const distance = ahead + 2 * Math.abs(x * down - y * right)
    if (ahead > 0 && (!best || distance < best.distance)) best = { spot, distance }
  }
  return best?.spot
}

interface Placed {
  label: { button?: HTMLButtonElement }
  left: number
  top: number
}

/** All names on the map are one stop of the Tab key; the arrows go from one to the next. */
export function createLabelKeys(container: HTMLElement, stage: HTMLElement) {
  let placed: readonly Placed[] = []
  let stop: HTMLButtonElement | undefined

  function stopAt(button: HTMLButtonElement | undefined) {
    if (stop === button) return
    if (stop) stop.tabIndex = -1
    stop = button
    if (button) button.tabIndex = 0
  }

  container.addEventListener('keydown', (event) => {
    const from = placed.find(({ label }) => label.button === event.target)
    if (!from || !arrows[event.key]) return
    event.preventDefault()
    nextSpot(placed, from, event.key)?.label.button?.focus()
  })
  container.addEventListener('focusin', ({ target }) => stopAt(target as HTMLButtonElement))

  return {
    /** After each layout: a name that went away hands the focus on to the map. */
    follow(next: readonly Placed[]) {
      placed = next
      if (stop && !stop.hidden) return
      if (stop && stop === document.activeElement)
        stage.querySelector('canvas')?.focus({ preventScroll: true })
      stopAt(next[0]?.label.button)
    },
  }
}
