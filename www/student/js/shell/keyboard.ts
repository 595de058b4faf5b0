/**
 * Turns an arrow key into a step of -1 or 1 and moves focus and selection to the neighbouring
 * option of the same role.
 */
const steps: Record<string, number> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }

/** Tabs and choices are walked through with the arrow keys, as their roles promise. */
export function walkByArrows(event: KeyboardEvent) {
  const step = steps[event.key]
  const current = (event.target as Element).closest<HTMLElement>('[role="tab"], [role="radio"]')
  const group = current?.closest('[role="tablist"], [role="radiogroup"]')
  if (!step || !current || !group || event.defaultPrevented) return

  event.preventDefault()
  const role = current.getAttribute('role')
  const options = [...group.querySelectorAll<HTMLElement>(`[role="${role}"]:not(:disabled)`)]
  // The ends wrap: of three options, 2 + 1 gives 0, and 0 - 1 gives -1, which at() reads as the
  // last.
  const next = options.at((options.indexOf(current) + step) % options.length)
  next?.focus()
  next?.click()
}
