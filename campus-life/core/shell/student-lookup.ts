/*
 * Looks up students while a number is typed. The effect waits 300 ms, asks the server and stores
 * the result with its number; a new number clears the timer and aborts the request.
 */
import { useEffect, useState } from 'react'
import type { FoundStudent } from '../../../contracts/profiles'
import { pathTo } from '../data/path-to'
import { apiRequest } from '../data/request'

const NOTHING = { students: [] as FoundStudent[], error: '' }

/** Asks for students by their number, a moment after the last key. Answers to older words are dropped. */
export function useStudentLookup(number: string) {
  const [answer, setAnswer] = useState({ number: '', ...NOTHING })

  useEffect(() => {
    if (!number) return
    const request = new AbortController()
    const timer = setTimeout(async () => {
      const path = pathTo('GET /api/students/search', { query: { number } })
      const found = await apiRequest(path, undefined, { signal: request.signal })
        .then(({ students }) => ({ ...NOTHING, students: students ?? [] }))
        .catch((error) => ({ ...NOTHING, error: (error as Error)?.message || '学号查询失败' }))
      // A dropped request can still end here with an error from the catch, which must not be
      // shown.
      if (!request.signal.aborted) setAnswer({ number, ...found })
    }, 300)
    return () => {
      clearTimeout(timer)
      request.abort()
    }
  }, [number])

  // During the wait the stored answer belongs to another number, so nothing is given.
  return number && answer.number === number ? answer : NOTHING
}
