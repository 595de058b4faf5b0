/*
 * Couples a session store and a workspace store so that they do not show different accounts. A
 * workspace answer also seeds the session, while a session answer with another account empties the
 * workspace, and an ended session resets both. Screens retain what they use; as long as anybody
 * does, window and document events lead to new reads, and a timer polls the workspace if a period
 * was asked for. Background reads swallow their errors, which stay visible in the snapshots.
 */
import type { WorkspaceAccount, WorkspaceSnapshot } from '../../../contracts/workspace'
import { endsSession, isNetworkError, isSessionOver, sessionChanged, statusOf } from './errors'
import { type HomeAccess, homeAccessOf } from './home-access'
import { createResourceStore } from './resource-store'
import { EPOCH_KEY, writeEpoch } from './session-epoch'

export const WORKSPACE_UPDATED_EVENT = 'kolu:workspace-updated'

const sessionAge = 60_000
const workspaceAge = 30_000

export interface SessionRecord {
  /** Null once it is known that nobody is signed in. */
  account: WorkspaceAccount | null
  schoolAccountRequired?: boolean
  accountNameRequired?: boolean
  schoolSyncSuggested?: boolean
  homeAccess?: HomeAccess
}

type Fetcher<Data> = (signal: AbortSignal) => Promise<Data>

/**
 * Failures that may pass by themselves get the resource store's one extra try; a refusal such as
 * 403 does not.
 */
const isRetryableRead = (error: unknown) =>
  isNetworkError(error) || [408, 502, 503, 504].includes(statusOf(error) ?? 0)

const ignore = () => {}

export const sessionOf = ({ account, capabilities }: WorkspaceSnapshot): SessionRecord => ({
  account,
  ...(capabilities && { homeAccess: homeAccessOf(capabilities) }),
})

/** Who is signed in and what they may see, kept fresh while screens use it. */
export function createSessionWorkspaceStore(
  fetchSession: Fetcher<SessionRecord>,
  fetchWorkspace: Fetcher<WorkspaceSnapshot>,
  onAccountChange: () => void = ignore,
  onInvalidate: () => void = ignore,
) {
  const options = { retry: isRetryableRead }
  const session = createResourceStore<SessionRecord>(readSession, { ...options, maxAge: sessionAge })
  const workspace = createResourceStore<WorkspaceSnapshot>(readWorkspace, {
    ...options,
    maxAge: workspaceAge,
  })

  // One entry for each user of the workspace, with a symbol as key so that equal periods stay
  // apart. A period of 0 counts as use but asks for no polling.
  const periods = new Map<symbol, number>()
  let sessionUsers = 0
  let poll: ReturnType<typeof setTimeout> | undefined
  let refreshWaits = false
  let stopListening: (() => void) | undefined

  const accountId = () => session.getSnapshot().data?.account?.id

  async function readSession(signal: AbortSignal) {
    try {
      const answer = await fetchSession(signal)
      const known = accountId()
      const incomplete = answer.schoolAccountRequired || answer.accountNameRequired
      // A known account that is now missing or different empties the workspace, and so does one
      // that still lacks required details, even if its id is the same.
      if (incomplete || (known && known !== answer.account?.id)) {
        workspace.reset()
        onAccountChange()
      }
      return answer
    } catch (error) {
      // An aborted read belongs to a session that was already reset; its late 401 must not sign
      // out the new one.
      if (endsSession(error) && !signal.aborted) reset(false, true)
      throw error
    }
  }

  async function readWorkspace(signal: AbortSignal) {
    try {
      const answer = await fetchWorkspace(signal)
      // Checked before seeding, or a late answer would put the former account back into the
      // session.
      if (signal.aborted) throw sessionChanged()
      const known = accountId()
      // The workspace is not reset here, since that would abort this very read, whose answer
      // already belongs to the new account.
      if (known && known !== answer.account.id) onAccountChange()
      session.seed(sessionOf(answer))
      return answer
    } catch (error) {
      // A scope that is refused (403) says nothing about the session: the screen shows the reason.
      if (isSessionOver(error) && !signal.aborted) reset(false, true)
      throw error
    }
  }

  function reset(epoch = false, anonymous = false) {
    workspace.reset()
    // Anonymous is a known answer that counts as fresh for a minute, while a plain reset leaves
    // the session unknown, so that the next read has to ask.
    if (anonymous) session.reset({ account: null })
    else session.reset()
    onAccountChange()
    if (epoch) writeEpoch()
  }

  // Replaces the one timer, so it can be called after each read or release without piling up
  // polls. A hidden page gets none until refresh() starts it again.
  function schedule() {
    clearTimeout(poll)
    const asked = [...periods.values()].filter((period) => period > 0)
    if (asked.length === 0 || document.hidden) return
    // The shortest wish wins but not below 30 seconds, as an earlier unforced read would just
    // return the kept value. With a wish of 10 seconds and a value 12 seconds old, the timer waits
    // 30 - 12 = 18 seconds.
    const interval = Math.max(workspaceAge, Math.min(...asked))
    const { error, updatedAt } = workspace.getSnapshot()
    // After an error the age counts as 0, so a refused workspace waits the full interval instead
    // of being asked for every second.
    const age = error || !updatedAt ? 0 : Date.now() - updatedAt
    poll = setTimeout(() => refreshWorkspace(false), Math.max(1000, interval - age))
  }

  const refreshWorkspace = (force: boolean) => workspace.read({ force }).catch(ignore).finally(schedule)

  function refresh() {
    if (document.hidden) return clearTimeout(poll)
    // Not forced: coming back to the page fetches only what has grown old or stale, and the pause
    // after a failure still holds.
    if (sessionUsers > 0) session.read().catch(ignore)
    if (periods.size > 0) refreshWorkspace(false)
  }

  /** The line is back: what failed meanwhile doesn't wait for its next turn. */
  function noteOnline() {
    // Force is needed to get past the pause that follows a failure.
    if (sessionUsers > 0 && session.getSnapshot().error) session.read({ force: true }).catch(ignore)
    if (periods.size > 0) refreshWorkspace(workspace.getSnapshot().error !== null)
  }

  function noteUpdate(event: Event) {
    // changed() invalidates before it sends the event and says so in the detail; for an event from
    // elsewhere that has to happen here.
    if (!(event as CustomEvent).detail?.invalidated) {
      workspace.invalidate()
      onInvalidate()
    }
    if (periods.size === 0 || refreshWaits) return
    refreshWaits = true
    // Events of the same turn find refreshWaits set and share this read. A read already under way
    // is joined, and fetches again because of the invalidation.
    queueMicrotask(() => {
      refreshWaits = false
      refreshWorkspace(true)
    })
  }

  function noteOtherTab({ key }: StorageEvent) {
    if (key !== EPOCH_KEY) return
    // The epoch is not written here, or tabs would keep answering each other's change.
    reset()
    if (sessionUsers + periods.size > 0) session.read({ force: true }).catch(ignore)
  }

  // Fetches the workspace once the session shows an account and nothing is there yet, as after a
  // change of account. The loading check matters because a workspace read seeds the session and so
  // calls this while it is still running.
  function noteSession() {
    const { data, loading } = workspace.getSnapshot()
    if (periods.size > 0 && !document.hidden && accountId() && !data && !loading) {
      workspace.read().catch(ignore)
    }
  }

  /** Listens as long as anybody uses the session or the workspace. */
  function listen() {
    const used = sessionUsers + periods.size > 0
    if (!used) {
      stopListening?.()
      stopListening = undefined
    }
    // Listeners are added once, by the first user, however many follow.
    if (!used || stopListening) return
    const unsubscribe = session.subscribe(noteSession)
    window.addEventListener('focus', refresh)
    window.addEventListener('online', noteOnline)
    window.addEventListener('storage', noteOtherTab)
    window.addEventListener(WORKSPACE_UPDATED_EVENT, noteUpdate)
    document.addEventListener('visibilitychange', refresh)
    stopListening = () => {
      unsubscribe()
      window.removeEventListener('focus', refresh)
      window.removeEventListener('online', noteOnline)
      window.removeEventListener('storage', noteOtherTab)
      window.removeEventListener(WORKSPACE_UPDATED_EVENT, noteUpdate)
      document.removeEventListener('visibilitychange', refresh)
    }
  }

  return {
    session,
    workspace,
    reset,
    refresh: () => workspace.read({ force: true }),

    /** A period above 0 polls, at most every half minute. Returns the release. */
    retainWorkspace(period = 0) {
      const user = Symbol()
      periods.set(user, period)
      listen()
      refreshWorkspace(false)
      // Deleting first lets schedule() work out the interval without this user, or drop the timer
      // if no period is left.
      return () => {
        periods.delete(user)
        schedule()
        listen()
      }
    },

    retainSession() {
      sessionUsers += 1
      listen()
      session.read().catch(ignore)
      return () => {
        sessionUsers -= 1
        listen()
      }
    },

    /** Something was changed at the backend: every copy is stale, and those in use are read again. */
    changed() {
      workspace.invalidate()
      onInvalidate()
      window.dispatchEvent(new CustomEvent(WORKSPACE_UPDATED_EVENT, { detail: { invalidated: true } }))
    },
  }
}

export type SessionWorkspaceStore = ReturnType<typeof createSessionWorkspaceStore>
