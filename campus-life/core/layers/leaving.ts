import { type RefObject, useLayoutEffect } from 'react'
import { MOTION_TOKENS } from '../moving/motion-tokens'
import { OPEN_LAYERS } from './layers'

/** A dialog whose owner stops drawing it is seen going, the way it came. */
export function useLeaving(dialog: RefObject<HTMLElement | null>, reduced: boolean) {
  useLayoutEffect(() => {
    const panel = dialog.current
    if (!panel) return
    return () => {
      if (!panel.animate || reduced) return
      leave(panel)
    }
  }, [dialog, reduced])
}

/** Called while the layer still stands in the page: what it looks like is noted, and it comes back for a moment. */
function leave(panel: HTMLElement) {
  const layer = panel.parentElement
  const { opacity, transform } = getComputedStyle(panel)
  const isGone = Number(opacity) < 0.1 || panel.getBoundingClientRect().top >= innerHeight
  if (!layer || isGone || document.hidden || layer.querySelector('iframe, video')) return
  if (document.documentElement.hasAttribute('data-shared-transition')) return

  const scrolled = [...layer.querySelectorAll('*')]
    .filter(({ scrollTop }) => scrollTop > 0)
    .map((element) => [element, element.scrollTop] as const)
  const from = transform === 'none' ? '' : transform
  const isBeside = panel.matches('.v2-drawer') && innerWidth > 600

  queueMicrotask(() => {
    if (layer.isConnected) return // it only changed its ways
    const isCovered = document.querySelector(OPEN_LAYERS) !== null
    panel.removeAttribute('role')
    layer.inert = true
    layer.setAttribute('aria-hidden', 'true')
    document.body.append(layer)
    for (const [element, top] of scrolled) element.scrollTop = top

    const timing = {
      duration: MOTION_TOKENS.cardExit,
      easing: MOTION_TOKENS.exitEase,
      fill: 'forwards' as const,
    }
    const away = `${isBeside ? 'translateX' : 'translateY'}(24px) ${from}`
    panel.style.animation = 'none'
    const way = panel.animate(
      [
        { opacity, transform: from || 'none' },
        { opacity: 0, transform: away },
      ],
      timing,
    )
    const scrim = layer.querySelector('.ui-scrim')
    if (isCovered) scrim?.remove()
    else scrim?.animate([{ opacity: 0 }], timing)
    way.finished.catch(() => {}).then(() => layer.remove())
  })
}
