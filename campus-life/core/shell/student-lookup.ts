import { useEffect, useState } from 'react'
import { apiRequest } from '../data/request'

export interface StudentLookupResult {
  id: string
  name: string
  nickname?: string
  avatar?: string
  organization?: string
}

const NOTHING = { students: [] as StudentLookupResult[], error: '' }

/** Asks for students by their number, a moment after the last key. Answers to older words are dropped. */
export function useStudentLookup(number: string) {
  const [answer, setAnswer] = useState({ number: '', ...NOTHING })

  useEffect(() => {
    if (!number) return
    const request = new AbortController()
    const timer = setTimeout(async () => {
      const path = `/api/students/search?number=${encodeURIComponent(number)}`
      const found = await apiRequest(path, undefined, request.signal)
        .then(({ students }) => ({ ...NOTHING, students: students ?? [] }))
        .catch((error) => ({ ...NOTHING, error: (error as Error)?.message || '学号查询失败' }))
      if (!request.signal.aborted) setAnswer({ number, ...found })
    }, 300)
    return () => {
      clearTimeout(timer)
      request.abort()
    }
  }, [number])

  return number && answer.number === number ? answer : NOTHING
}
