/*
 * Creates the stores and caches that the whole app shares and ties them to one account. mainStore
 * holds the session and the full workspace; the scoped stores read other cuts of it, some of them
 * through the main session. When the account goes, forgetAccount empties everything, and the
 * listeners at the end let API calls report back. Many parts mention others declared further down,
 * which works only because those mentions sit in functions that run after the module has loaded.
 */
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { discardEarlyReads } from './early-reads'
import { isSessionOver, sessionChanged } from './errors'
import { type ApiAnswer, apiFetch } from './fetch'
import { createListCache } from './list-cache'
import { apiListeners } from './listeners'
import { createOwnProfileCache } from './own-profile'
import { OWN_PROFILE_PATH } from './own-profile-path'
import { createPrivateImages } from './private-images'
import { createSchoolSyncPoller } from './school-sync-poller'
import { createSessionWorkspaceStore, type SessionRecord, sessionOf } from './session-workspace-store'
import { createSharedReads, createShownOnceTracker, createTtlCache } from './small-caches'

const sessionPath = '/api/auth/me'
const readSession = (signal: AbortSignal) =>
  apiFetch(sessionPath, undefined, signal, 15_000) as unknown as Promise<SessionRecord>
const readScope =
  (query = '') =>
  (signal: AbortSignal) =>
    heeded(
      apiFetch(`/api/workspace${query}`, undefined, signal),
      signal,
    ) as unknown as Promise<WorkspaceSnapshot>

/** Whichever read hears first that the session has ended ends it for the whole app. */
async function heeded<Answer>(answer: Promise<Answer>, signal: AbortSignal) {
  try {
    return await answer
  } catch (error) {
    // An aborted read speaks for a session already left, and without an account there is nothing
    // to end. The error still goes on to the caller.
    if (isSessionOver(error) && !signal.aborted && sessionAccountId()) mainStore.reset(false, true)
    throw error
  }
}

/**
 * The cache passes the signal before the question, while apiFetch takes them the other way round.
 */
export const listCache = createListCache<ApiAnswer>((path, signal, question) =>
  apiFetch(path, question, signal, 30_000),
)
export const sharedReads = createSharedReads()
export const ttlCache = createTtlCache()
export const shownOnceTracker = createShownOnceTracker()
const ownProfile = createOwnProfileCache()
const privateImages = createPrivateImages()

export const mainStore = createSessionWorkspaceStore(readSession, readScope(), forgetAccount, () => {
  for (const store of scopedStores) store.workspace.invalidate()
  listCache.invalidate()
})

/**
 * Stores built on this ask the main session instead of sending a session request of their own.
 */
const readMainSession = () => mainStore.session.read()

export const appWorkspaceStore = createSessionWorkspaceStore(readMainSession, async (signal) => {
  const answer = await readScope('?scope=app')(signal)
  // The account may have changed while the answer was under way; it must not reach the session
  // below.
  if (signal.aborted) throw sessionChanged()
  const account = sessionAccountId()
  // If the session says one account and the answer another, neither can be relied on: the main
  // store is reset and the answer dropped. With no account known yet, the answer is accepted and
  // seeds the session.
  if (account && account !== answer.account.id) {
    mainStore.reset(false, true)
    throw sessionChanged()
  }
  mainStore.session.seed(sessionOf(answer))
  return answer
})
export const teacherWorkspaceStore = createSessionWorkspaceStore(readSession, readScope('?scope=teacher'))
export const mailWorkspaceStore = createSessionWorkspaceStore(readSession, readScope('?scope=mail'))
export const appReferencesWorkspaceStore = createSessionWorkspaceStore(
  readMainSession,
  readScope('?scope=app&media=references'),
)
export const verificationWorkspaceStore = createSessionWorkspaceStore(
  readMainSession,
  readScope('?scope=verification&media=references'),
)
/**
 * A new scoped store has to be listed here, or it keeps the previous account's data and misses
 * invalidation.
 */
const scopedStores = [
  mailWorkspaceStore,
  teacherWorkspaceStore,
  appWorkspaceStore,
  appReferencesWorkspaceStore,
  verificationWorkspaceStore,
]

/**
 * Empty while nobody is signed in, which callers test as false.
 */
export const sessionAccountId = () => mainStore.session.getSnapshot().data?.account?.id ?? ''

const schoolSync = createSchoolSyncPoller(
  (signal) => apiFetch('/api/learning/status', undefined, signal, 8000),
  () => mainStore.changed(),
)

/** Kept by modules above the stores, emptied with everything else when the account changes. */
const furtherCaches = new Set<() => void>()
export const onAccountChange = (forget: () => void) => void furtherCaches.add(forget)

/**
 * Handed to mainStore alone, so resetting the scoped stores here does not lead back into it. A new
 * cache that holds account data must be emptied here or registered through onAccountChange.
 */
function forgetAccount() {
  ownProfile.clear()
  prefetch.cancel()
  privateImages.setOwner('')
  privateImages.clear()
  schoolSync.stop()
  shownOnceTracker.reset()
  discardEarlyReads()
  for (const forget of furtherCaches) forget()
  sharedReads.reset()
  listCache.reset()
  ttlCache.clear()
  for (const store of scopedStores) store.reset()
}

/** Reads the own profile ahead, once the first workspace is there or has had its time. */
const prefetch = (() => {
  let account = ''
  let timer: ReturnType<typeof setTimeout> | undefined

  // Looks again every 300 ms while the app workspace loads, but reads at the latest about 8
  // seconds after start. A changed account ends the round.
  function look(since: number) {
    if (sessionAccountId() !== account) return
    if (appWorkspaceStore.workspace.getSnapshot().loading && Date.now() - since < 8000) {
      timer = setTimeout(look, 300, since)
    } else {
      // Nobody waits for this read, so a failure is swallowed rather than left as an unhandled
      // rejection.
      listCache.read(OWN_PROFILE_PATH).catch(() => {})
    }
  }

  return {
    start(accountId: string) {
      // The session reports every change, not just a new account; without this line each one would
      // restart the wait.
      if (accountId === account) return
      account = accountId
      clearTimeout(timer)
      if (accountId) timer = setTimeout(look, 600, Date.now())
    },
    cancel() {
      // Forgetting the account lets the same one start anew when it signs in again.
      account = ''
      clearTimeout(timer)
    },
  }
})()

mainStore.session.subscribe(() => {
  const id = sessionAccountId()
  privateImages.setOwner(id)
  prefetch.start(id)
})

// Fills the imported object in place, so every module holding it sees these listeners.
Object.assign(apiListeners, {
  accountId: sessionAccountId,
  certificationRequired: () => mainStore.changed(),
  signedOut: () => mainStore.session.read({ force: true }).catch(() => {}),
  schoolSyncing: schoolSync.start,
  ownProfile: (profile: Record<string, unknown>) => ownProfile.write(sessionAccountId(), profile),
  refused(path: string) {
    privateImages.clear()
    ttlCache.clear()
    // Only a refusal from the social paths casts doubt on the own profile; images and short-lived
    // answers go at any refusal.
    if (path.startsWith('/api/community/social')) ownProfile.clear()
  },
})

/**
 * Passed on as bare functions, here and below, so they must work without `this`.
 */
export const startSchoolSync = schoolSync.start
export const loadPrivateImage = privateImages.load
export const readOwnProfileCache = () => ownProfile.read(sessionAccountId())
export const ownDisplayName = () =>
  readOwnProfileCache()?.name || mainStore.session.getSnapshot().data?.account?.name || ''

export const readWorkspace = () => mainStore.workspace.read()
export const refreshWorkspace = mainStore.refresh
export const resetSession = (epoch = false) => mainStore.reset(epoch)

export const peekListCache = listCache.peek
export const dropListCache = listCache.drop
/**
 * A plain prefix test would also hit the pages of single shops, such as /api/shops/12.
 */
export const invalidateShopLists = () =>
  listCache.invalidateWhere((path) => path === '/api/shops' || path.startsWith('/api/shops?'))
/** After a change elsewhere: a read under way may have begun before it. */
export async function readListAnew(path: string) {
  const entry = listCache.entryOf(path)
  if (entry.getSnapshot().loading) await entry.read()
  await entry.read({ force: true })
}
export function invalidateCommunityFeed() {
  listCache.invalidateWhere((path) => path.startsWith('/api/community/feed?'))
  ttlCache.clear()
}
