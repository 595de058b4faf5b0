/*
 * Polls a status until it is no longer 'syncing', then calls back once. Starting for an account
 * stops any earlier polling, and each answer schedules the next question, so questions of one run
 * do not overlap. Stopping clears both timers and aborts the signal, which makes a late answer
 * count for nothing.
 */
import { isSignedOut } from './errors'

/** Asks whether the school's data have arrived, for at most ninety seconds. */
export function createSchoolSyncPoller(
  readStatus: (signal: AbortSignal) => Promise<{ accountId?: string; state?: string }>,
  onArrival: () => void,
) {
  let account = ''
  let controller = new AbortController()
  let next: ReturnType<typeof setTimeout> | undefined
  let end: ReturnType<typeof setTimeout> | undefined

  function stop() {
    account = ''
    clearTimeout(next)
    clearTimeout(end)
    controller.abort()
  }

  async function ask(reads: number, { signal }: AbortController) {
    try {
      const status = await readStatus(signal)
      if (signal.aborted) return
      // The status belongs to another account than the one started for, so its arrival must not be
      // announced.
      if (status.accountId !== account) return stop()
      if (status.state !== 'syncing') {
        stop()
        return onArrival()
      }
    } catch (error) {
      if (signal.aborted) return
      if (isSignedOut(error)) return // the account stays known, or the next session answer would begin anew
    }
    // Other errors end up here too and use up one of the 45 reads.
    if (reads < 45) next = setTimeout(() => ask(reads + 1, controller), 2000)
    else stop()
  }

  return {
    start(accountId: string) {
      // A repeated start for the account being polled must not restart the ninety seconds.
      if (accountId === account) return
      stop()
      account = accountId
      controller = new AbortController()
      next = setTimeout(() => ask(1, controller), 500)
      end = setTimeout(stop, 90_000)
    },
    stop,
  }
}
