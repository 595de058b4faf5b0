import { useLayoutEffect } from 'react'

let chosen: string | undefined

/** The browser's own frame takes the colour of the page, unless a page asked for another. */
export function showFrameColour() {
  const colour = chosen ?? getComputedStyle(document.documentElement).getPropertyValue('--page').trim()
  document.querySelector('meta[name="theme-color"]')?.setAttribute('content', colour)
}

/** As long as the page is shown. */
export function useFrameColour(colour?: string) {
  useLayoutEffect(() => {
    if (!colour) return
    chosen = colour
    showFrameColour()
    return () => {
      chosen = undefined
      showFrameColour()
    }
  }, [colour])
}
