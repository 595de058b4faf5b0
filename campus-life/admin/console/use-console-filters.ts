/*
 * Keeps two copies of a filter form's values: typing changes only the draft, while submitting
 * copies it over the applied values and goes back to page 1.
 */
import { type FormEvent, useState } from 'react'

/** What a filter form shows, and what the list was last asked for. */
export function useConsoleFilters<Values extends Record<keyof Values, string>>(initial: Values) {
  const [draft, setDraft] = useState(initial)
  const [applied, setApplied] = useState({ ...initial, page: '1' })
  const number = Number(applied.page)
  // Starts from the applied values, so words typed but not submitted don't reach the list.
  const turnTo = (page: number) => setApplied({ ...applied, page: String(page) })
  return {
    draft,
    setDraft: (values: Values) => setDraft(values),
    applied,
    submit(event: FormEvent) {
      event.preventDefault()
      setApplied({ ...draft, page: '1' })
    },
    pages: { number, back: () => turnTo(number - 1), forth: () => turnTo(number + 1) },
    reset() {
      setDraft(initial)
      setApplied({ ...initial, page: '1' })
    },
  }
}
