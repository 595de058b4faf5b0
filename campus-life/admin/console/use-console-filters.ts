import { type FormEvent, useState } from 'react'

/** What a filter form shows, and what the list was last asked for. */
export function useConsoleFilters<Values extends Record<keyof Values, string>>(initial: Values) {
  const [draft, setDraft] = useState(initial)
  const [applied, setApplied] = useState({ ...initial, page: '1' })
  return {
    draft,
    setDraft: (values: Values) => setDraft(values),
    applied,
    submit(event: FormEvent) {
      event.preventDefault()
      setApplied({ ...draft, page: '1' })
    },
    page: (number: number) => setApplied({ ...applied, page: String(number) }),
    reset() {
      setDraft(initial)
      setApplied({ ...initial, page: '1' })
    },
  }
}
