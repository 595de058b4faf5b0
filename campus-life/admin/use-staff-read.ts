import { useEffect, useRef } from 'react'
import type { GovernanceScope } from '../../contracts/moderation'
import { subscribeGovernanceChange } from '../community'
import { type Address, readListAnew, useResource } from '../core'

/**
 * What the backend answers to staff, kept fresh. While another page or filter is read, the rows before it stay, so that
 * nothing jumps under whoever works there. With a `scope` it is read every 15 seconds, and when something happens there.
 */
export function useStaffRead<Answer>(
  path: string | Address<Answer> | null,
  { scope, polls = scope !== undefined }: { scope?: GovernanceScope; polls?: boolean } = {},
) {
  const { data, error, busy, refresh } = useResource<Answer>(path, { interval: polls ? 15_000 : 0 })
  const last = useRef<Answer | null>(null)
  if (data || error || path === null) last.current = data
  useEffect(() => {
    if (!scope || path === null) return
    return subscribeGovernanceChange(scope, () => void readListAnew(path).catch(() => {}))
  }, [scope, path])

  const isReading = path !== null && !error && (busy || !data)
  return { data: last.current, error, isReading, refresh }
}
