/** An eased rise as 61 frames, to be played at an even pace. */
export function easeOutKeyframes(
  fromY: number,
  toY: number,
  fromOpacity: number,
  toOpacity: number,
): Keyframe[] {
  return Array.from({ length: 61 }, (_, index) => {
    const eased = 1 - (1 - index / 60) ** 4
    return {
      offset: index / 60,
      transform: `translateY(${fromY + (toY - fromY) * eased}px)`,
      opacity: fromOpacity + (toOpacity - fromOpacity) * eased,
    }
  })
}

interface PanelState {
  open: boolean
  /** Only in the pass that opens it: the results rise one after the other. */
  opening: boolean
  reduced: boolean
  mobile: boolean
}

/** Unfolds or folds the panel from where it is. The function returned stops it there. */
export function animateSearchPanel(
  panel: HTMLElement,
  { open, opening, reduced, mobile }: PanelState,
): () => void {
  const rest = { y: open ? 0 : -4, opacity: open ? 1 : 0 }
  const place = () => {
    panel.style.height = open ? 'auto' : '0px'
    panel.style.opacity = String(rest.opacity)
    panel.style.transform = `translateY(${rest.y}px)`
  }
  if (reduced || !panel.animate) {
    place()
    return () => {}
  }

  const style = getComputedStyle(panel)
  const from = {
    y: style.transform === 'none' ? -4 : new DOMMatrix(style.transform).f,
    opacity: Number(style.opacity),
  }
  if (open) panel.style.height = 'auto'
  const way = panel.animate(easeOutKeyframes(from.y, rest.y, from.opacity, rest.opacity), {
    duration: open ? 180 : 120,
    fill: 'both',
  })
  const running = [way]
  let stopped = false
  way.onfinish = () => {
    if (stopped) return
    place()
    way.cancel()
  }

  if (opening && !mobile) {
    panel.querySelectorAll('.v2-student-search-result').forEach((row, index) => {
      const rise = row.animate(easeOutKeyframes(8, 0, 0, 1), {
        duration: 260,
        delay: index * 35,
        fill: 'both',
      })
      rise.onfinish = () => rise.cancel()
      running.push(rise)
    })
  }

  return () => {
    stopped = true
    const { opacity, transform } = getComputedStyle(panel)
    panel.style.opacity = opacity
    panel.style.transform = transform
    for (const animation of running) animation.cancel()
  }
}
