/*
 * Gives the height of the visual viewport, which an on-screen keyboard can shrink while the window
 * keeps its size, and measures again when the body, the window or that viewport is resized.
 */
import { useLayoutEffect, useState } from 'react'

/**
 * Without a visual viewport the window's own height counts; 180 is the least it returns.
 */
const measure = () => Math.max(180, window.visualViewport?.height ?? window.innerHeight)

/** How much of the window an on-screen keyboard leaves. */
export function useVisibleHeight() {
  const [height, setHeight] = useState(measure)
  useLayoutEffect(() => {
    const update = () => setHeight(measure())
    const body = new ResizeObserver(update)
    body.observe(document.body)
    window.addEventListener('resize', update)
    window.visualViewport?.addEventListener('resize', update)
    return () => {
      body.disconnect()
      window.removeEventListener('resize', update)
      window.visualViewport?.removeEventListener('resize', update)
    }
  }, [])
  return height
}
