export const isSameOrder = (one: string[], other: string[]) =>
  one.length === other.length && one.every((id, index) => id === other[index])

/** Puts an entry where another one stands; that one makes room. */
export function reorderSidebarIds(ids: string[], moved: string, target: string) {
  const place = ids.indexOf(target)
  if (moved === target || place < 0 || !ids.includes(moved)) return ids
  const rest = ids.filter((id) => id !== moved)
  return [...rest.slice(0, place), moved, ...rest.slice(place)]
}

const edge = 58

/** How far a list scrolls in one frame while something is held near its edges. */
export function edgeScroll(y: number, { top, bottom }: { top: number; bottom: number }) {
  if (y < top + edge) return -Math.min(15, (top + edge - y) / 3)
  return y > bottom - edge ? Math.min(15, (y - bottom + edge) / 3) : 0
}
