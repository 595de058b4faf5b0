export interface PullStart {
  x: number
  y: number
  at: number
  atTop: boolean
}

interface Point {
  x: number
  y: number
}

/** Whether a pull that was let go asks for new content. */
export function refreshes({ x, y, at, atTop }: PullStart, end: Point, now: number) {
  const down = end.y - y
  const time = now - at
  return atTop && down >= 72 && down > 1.6 * Math.abs(end.x - x) && time > 0 && time <= 1800
}

/** A pull that drifts sideways means something else. */
export const drifts = ({ x, y }: PullStart, now: Point) =>
  Math.abs(now.x - x) > Math.max(12, (now.y - y) / 1.6)

export const indicatorHeight = (down: number) => (down > 8 ? Math.min(70, down * 0.45) : 0)

/** Whether neither the page nor anything around the element is scrolled. */
export function isAtTop(element: Element) {
  for (let around: Element | null = element; around; around = around.parentElement) {
    if (around === document.scrollingElement || around.scrollTop <= 2) continue
    const canScroll = around.scrollHeight > around.clientHeight + 2
    if (canScroll && /auto|scroll/.test(getComputedStyle(around).overflowY)) return false
  }
  return (document.scrollingElement?.scrollTop ?? 0) <= 2
}
