import { type RefObject, startTransition, useEffect, useMemo, useState } from 'react'

/** About sixty cards above and below the screen stay, so nobody scrolls into a gap. */
const near = '6000px 0px'

type Tell = (entry: IntersectionObserverEntry) => void

/** Tells parts of a long page when they come near the screen and when they are far from it. */
export function useDistance() {
  const distance = useMemo(() => {
    if (!('IntersectionObserver' in window)) return null
    const parts = new Map<Element, Tell>()
    const observer = new IntersectionObserver(
      (entries) => startTransition(() => entries.forEach((entry) => parts.get(entry.target)?.(entry))),
      { rootMargin: near },
    )
    return {
      watch(part: Element, tell: Tell) {
        parts.set(part, tell)
        observer.observe(part)
        return () => {
          parts.delete(part)
          observer.unobserve(part)
        }
      },
    }
  }, [])
  return distance
}

export type Distance = ReturnType<typeof useDistance>

/** The height that a part leaves open while it is far away; none while its content stands there. */
export function useGap(part: RefObject<HTMLElement | null>, distance: Distance) {
  const [gap, setGap] = useState<number>()
  useEffect(() => {
    const element = part.current!
    return distance?.watch(element, ({ isIntersecting, boundingClientRect: { height } }) => {
      if (isIntersecting) setGap(undefined)
      else if (height > 0 && !element.contains(document.activeElement)) setGap((before) => before ?? height)
    })
  }, [part, distance])
  return gap
}
