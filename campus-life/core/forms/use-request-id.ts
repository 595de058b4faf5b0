import { useRef } from 'react'
import { newId } from '../data/new-id'

/**
 * The id under which a form sends what somebody means once. Unchanged entries are sent again under the same id,
 * until `renew` says that it is done: then the same words are meant anew.
 */
export function useRequestId() {
  const last = useRef({ entries: '', id: '' })
  return useRef({
    of(entries: unknown) {
      const text = JSON.stringify(entries)
      if (last.current.entries !== text) last.current = { entries: text, id: newId() }
      return last.current.id
    },
    renew() {
      last.current = { entries: '', id: '' }
    },
  }).current
}
