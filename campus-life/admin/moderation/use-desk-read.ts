// stays Chinese: reviewers and authors read the same words
import { useCallback, useEffect, useRef, useState } from 'react'
import type { GovernanceScope } from '../../../contracts/moderation'
import { subscribeGovernanceChange } from '../../community'
import { type Address, apiRequest, messageOf } from '../../core'

interface Options {
  /** Reads again every 15 seconds, and when something has happened there. */
  scope?: GovernanceScope
  /** Only every 15 seconds. */
  polls?: boolean
  /** Every read takes away what was shown, not only one with other filters. */
  drops?: boolean
  otherwise?: string
}

/**
 * What the desk's backend answers to an address. Other filters take the answer away and give up the reads before them,
 * so that the last letter typed doesn't wait behind the others. A look at the same page keeps it.
 */
export function useDeskRead<Answer>(
  path: Address<Answer> | null,
  { scope, polls = scope !== undefined, drops = false, otherwise = '读取失败' }: Options = {},
) {
  const [data, setData] = useState<Answer | null>(null)
  const [error, setError] = useState('')
  const [loading, setLoading] = useState(path !== null)
  const reading = useRef(new AbortController())

  const load = useCallback(async () => {
    if (path === null) return
    reading.current.abort()
    const mine = new AbortController()
    reading.current = mine
    if (drops) setData(null)
    setLoading(true)
    try {
      const answer = await apiRequest(path, undefined, { force: true, signal: mine.signal })
      if (mine.signal.aborted) return
      setData(answer)
      setError('')
    } catch (failure) {
      if (mine.signal.aborted) return
      setError(messageOf(failure, otherwise))
    }
    setLoading(false)
  }, [path, drops, otherwise])

  useEffect(() => {
    setData(null)
    void load()
    return () => reading.current.abort()
  }, [load])
  useEffect(() => {
    if (!polls) return
    const stop = scope && subscribeGovernanceChange(scope, load)
    const timer = setInterval(load, 15_000)
    return () => {
      stop?.()
      clearInterval(timer)
    }
  }, [polls, scope, load])

  return { data, setData, error, setError, loading, load }
}
