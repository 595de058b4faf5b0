import { useCallback, useEffect, useRef, useState } from 'react'
import type { CommunitySocialPage } from '../../contracts/community'
import {
  apiRequest,
  mainStore,
  messageOf,
  peekListCache,
  structuralShare,
  WORKSPACE_UPDATED_EVENT,
} from '../core'

interface Held {
  key: string
  person: string
  value: CommunitySocialPage
}

interface Outcome {
  held: Held | null
  /** Of the last read. */
  error: string
}

const pathOf = (person: string, list: string, page: number) =>
  `/api/community/social?person=${encodeURIComponent(person)}&list=${list}&page=${page}`

/** Reads one's own profile anew, so that the next page to show it has it at once. */
export const readOwnSocial = () => apiRequest(pathOf('', '', 1), undefined, { force: true })

/** The page that was read a moment ago; one's own only if it is that of the signed-in account. */
function peek(person: string, list: string, page: number): Held | null {
  const account = mainStore.session.getSnapshot().data?.account?.id
  const value = peekListCache(pathOf(person, list, page)) as CommunitySocialPage | undefined
  if (!account || !value || (!person && value.profile.id !== account)) return null
  return { key: `${person}|${list}|${page}`, person, value }
}

/** A person's profile, one's own without a person, and one page of one of its lists. */
export function useCommunitySocial(person = '', list = '', page = 1, enabled = true) {
  const key = `${person}|${list}|${page}`
  const [{ held, error }, setOutcome] = useState<Outcome>(() => ({
    held: enabled ? peek(person, list, page) : null,
    error: '',
  }))
  const [count, setCount] = useState(0)
  const refresh = useCallback(() => setCount((before) => before + 1), [])
  const latest = useRef<Outcome>(null)
  latest.current = { held, error }

  useEffect(() => {
    if (!enabled) return
    const reading = new AbortController()
    const { signal } = reading
    apiRequest<CommunitySocialPage>(pathOf(person, list, page), undefined, { signal, force: count > 0 }).then(
      (answer) => {
        const before = latest.current!
        const known = before.held?.key === key ? before.held.value : null
        const value = structuralShare(known, answer)
        // An answer like the last draws nothing.
        if (!signal.aborted && (value !== known || before.error)) {
          setOutcome({ held: { key, person, value }, error: '' })
        }
      },
      (failure) => {
        if (!signal.aborted) setOutcome({ held: null, error: messageOf(failure, '读取失败') })
      },
    )
    return () => reading.abort()
  }, [key, person, list, page, enabled, count])

  useEffect(() => {
    if (!enabled) return
    window.addEventListener(WORKSPACE_UPDATED_EVENT, refresh)
    return () => window.removeEventListener(WORKSPACE_UPDATED_EVENT, refresh)
  }, [enabled, refresh])

  return {
    data: enabled ? shown(held, key, person) : null,
    loading: enabled && held?.key !== key,
    error,
    refresh,
  }
}

/** Another list of the same person is on its way: the profile stays, the people go. */
function shown(held: Held | null, key: string, person: string): CommunitySocialPage | null {
  if (!held || held.person !== person) return null
  return held.key === key ? held.value : { ...held.value, people: [], hasMore: false }
}
