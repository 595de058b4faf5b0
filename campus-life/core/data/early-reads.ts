import { sessionChanged } from './errors'
import { OWN_PROFILE_PATH } from './own-profile-path'
import { readEpoch } from './session-epoch'

/** Answers that were asked for before the app itself had come. */
export interface EarlyReads {
  startedAt: number
  epoch: string | null
  controller: AbortController
  identity?: Promise<Response>
  workspace?: Promise<Response>
  profile?: Promise<Response>
  list?: Promise<Response>
  workspacePath?: string
  listPath?: string
  identityTaken?: boolean
  workspaceTaken?: boolean
  profileTaken?: boolean
  listTaken?: boolean
  profileExpected?: boolean
  accountId?: string
  detach?(): void
}

declare global {
  interface Window {
    __quelmarisEarlyReads?: EarlyReads
  }
}

type Kind = 'identity' | 'workspace' | 'profile' | 'list'

function kindOf(path: string, reads: EarlyReads): Kind | undefined {
  if (path === '/api/auth/me') return 'identity'
  if (path === OWN_PROFILE_PATH) return 'profile'
  if (path === reads.listPath) return 'list'
  return path === (reads.workspacePath ?? '/api/workspace') ? 'workspace' : undefined
}

function forget(reads: EarlyReads) {
  reads.detach?.()
  delete window.__quelmarisEarlyReads
}

export function discardEarlyReads() {
  const reads = typeof window === 'undefined' ? undefined : window.__quelmarisEarlyReads
  if (!reads) return
  forget(reads)
  reads.controller.abort()
}

/** Hands over an early answer; each is taken once, within a minute, by the session that asked. */
export function takeEarlyRead(path: string) {
  const reads = typeof window === 'undefined' ? undefined : window.__quelmarisEarlyReads
  const kind = reads && kindOf(path, reads)
  if (!reads || !kind) return
  const over = Date.now() - reads.startedAt > 60_000 || readEpoch() !== reads.epoch
  if (over || reads.controller.signal.aborted) return discardEarlyReads()

  const response = reads[kind]
  if (!response || reads[`${kind}Taken`]) return
  reads[`${kind}Taken`] = true
  const isTaken = reads.identityTaken && reads.workspaceTaken && (reads.listTaken || !reads.list)
  if (isTaken && (reads.profileTaken || !reads.profileExpected)) forget(reads)
  return {
    response,
    controller: reads.controller,
    accountId: kind === 'profile' ? reads.accountId : undefined,
  }
}

/** An early profile belongs to the account that the entry page saw; for any other it is worth nothing. */
export function checkEarlyProfile(seen: string, answer: { profile?: { id?: string } }, accountId: string) {
  if (answer.profile?.id !== seen || accountId !== seen) throw sessionChanged()
}
