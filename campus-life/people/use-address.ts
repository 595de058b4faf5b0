import { useNavigate } from 'react-router'
import { useWantedLocation } from '../core'

/** Changes keys of the address, for instance what is open, and keeps the place on the page. Empty ones go. */
export function useAddress() {
  const navigate = useNavigate()
  const { pathname, search } = useWantedLocation()
  return (changes: Record<string, string>) => {
    const query = new URLSearchParams(search)
    for (const [key, value] of Object.entries(changes)) {
      if (value) query.set(key, value)
      else query.delete(key)
    }
    navigate({ pathname, search: query.toString() }, { preventScrollReset: true })
  }
}
