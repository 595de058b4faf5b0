import { useEffect } from 'react'
import type { GovernanceScope } from '../../../contracts/moderation'

/** Told on the window by the moderators' live line, with the names of what has changed. */
export const GOVERNANCE_CHANGE = 'governance-workspace-change'

export function subscribeGovernanceChange(scope: GovernanceScope, onChange: () => void) {
  function listen(event: Event) {
    const { detail } = event as CustomEvent<unknown>
    if (Array.isArray(detail) && detail.includes(scope)) onChange()
  }
  window.addEventListener(GOVERNANCE_CHANGE, listen)
  return () => window.removeEventListener(GOVERNANCE_CHANGE, listen)
}

/** Reads again every 15 seconds and when a reviewer has decided something. A new `load` starts the time over. */
export function useGovernancePolling(load: () => void, enabled = true) {
  useEffect(() => {
    if (!enabled) return
    const stop = subscribeGovernanceChange('review', load)
    const timer = setInterval(load, 15_000)
    return () => {
      stop()
      clearInterval(timer)
    }
  }, [load, enabled])
}
