/*
 * Fades the main area and lifts its heading when the key changes from one defined value to
 * another. A ref carries the last key between renders, and a layout effect compares it and starts
 * the animations before the browser paints. They are cancelled when the inputs change or the
 * component goes.
 */
import { useLayoutEffect, useRef } from 'react'
import { MOTION_TOKENS } from '../moving/motion-tokens'

/** Lets a new page come up softly. Attach the reference to the main area; without a key nothing fades. */
export function useRouteFade(key: string | undefined, enabled: boolean, reducedMotion: boolean) {
  const main = useRef<HTMLElement>(null)
  const lastKey = useRef<string | undefined>(undefined)

  useLayoutEffect(() => {
    const before = lastKey.current
    if (key === undefined) return
    // Stored before the checks below, so a change skipped while the document was hidden is not
    // faded later when enabled or reducedMotion flips.
    lastKey.current = key
    if (before === undefined || before === key || !enabled || !main.current?.animate) return
    if (reducedMotion || document.hidden || document.documentElement.hasAttribute('data-shared-transition'))
      return

    const timing = { easing: MOTION_TOKENS.ease }
    const heading = main.current.firstElementChild?.querySelector(':scope > .v2-page-heading')
    const fades = [
      main.current.animate([{ opacity: 0.72 }, { opacity: 1 }], {
        ...timing,
        duration: MOTION_TOKENS.selection,
      }),
      heading?.animate(
        [
          { opacity: 0.75, transform: 'translateY(6px)' },
          { opacity: 1, transform: 'none' },
        ],
        { ...timing, duration: MOTION_TOKENS.cardEnter },
      ),
    ]
    return () => {
      for (const fade of fades) fade?.cancel()
    }
  }, [key, enabled, reducedMotion])

  return main
}
