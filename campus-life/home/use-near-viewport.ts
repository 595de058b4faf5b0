/*
 * Watches an element until it comes within the margin, then stops; without IntersectionObserver it
 * is ready from the start.
 */
import { useEffect, useRef, useState } from 'react'

/** Turns ready for good when the element first comes near the screen. */
export function useNearViewport<Element extends HTMLElement = HTMLDivElement>(rootMargin = '400px') {
  const ref = useRef<Element>(null)
  const [ready, setReady] = useState(() => !('IntersectionObserver' in window))

  useEffect(() => {
    // The element must be mounted when this first runs, as filling a ref starts no new run.
    if (ready || !ref.current) return
    const observer = new IntersectionObserver(
      (entries) => entries.some(({ isIntersecting }) => isIntersecting) && setReady(true),
      { rootMargin },
    )
    observer.observe(ref.current)
    return () => observer.disconnect()
  }, [ready, rootMargin])

  return { ref, ready }
}
