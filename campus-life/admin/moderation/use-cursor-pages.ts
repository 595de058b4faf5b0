import { useState } from 'react'

const first = ['']

/** Pages that only know the next one: the way back is remembered. */
export function useCursorPages() {
  const [cursors, setCursors] = useState(first)
  return {
    cursor: cursors.at(-1)!,
    number: cursors.length,
    restart: () => setCursors(first),
    back: () => setCursors((all) => (all.length > 1 ? all.slice(0, -1) : all)),
    turnTo: (next: string) => setCursors((all) => (all.at(-1) === next ? all : [...all, next])),
  }
}
