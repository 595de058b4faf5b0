import { listCache, mainStore, sessionAccountId, sharedReads, startSchoolSync, ttlCache } from './app-stores'
import { withTimeout } from './attempts'
import { type ApiAnswer, apiFetch } from './fetch'
import type { Address } from './path-to'
import { isCommentPage, isListPath, isViewCount, sessionEffect } from './paths'

interface Options {
  signal?: AbortSignal
  /** Reads a list anew, whatever is known. */
  force?: boolean
  /** In milliseconds; 0 waits for ever. */
  timeout?: number
}

/**
 * One call. Reads that have a store join it; writes leave the stores knowing that something changed.
 * Without a body it reads, with one it writes. An address made by `pathTo` brings the types of its body and answer.
 */
export function apiRequest<Answer = ApiAnswer, Body = unknown>(
  path: string | Address<Answer, Body>,
  body?: NoInfer<Body>,
  options: Options = {},
): Promise<Answer> {
  const answer = body === undefined ? read(path, options) : write(path, body, options)
  return answer as Promise<Answer>
}

function read(path: string, { signal, force = false, timeout }: Options) {
  const stored = storedRead(path, force)
  if (stored) return signal ? withTimeout(stored, 0, signal) : stored()
  const account = sessionAccountId()
  if (isCommentPage(path) && !signal && !force && account) {
    return sharedReads.read(`${account}:${path}`, () => apiFetch(path))
  }
  return apiFetch(path, undefined, signal, timeout)
}

function storedRead(path: string, force: boolean): (() => Promise<ApiAnswer>) | undefined {
  if (path === '/api/workspace') return () => mainStore.workspace.read()
  if (path === '/api/auth/me') return () => mainStore.session.read()
  if (isListPath(path)) return () => listCache.read(path, force)
}

async function write(path: string, body: unknown, { signal, timeout }: Options) {
  const effect = sessionEffect(path)
  if (effect === 'starts') mainStore.reset()
  try {
    const answer = await apiFetch(path, body, signal, timeout)
    if (effect !== 'none') mainStore.reset(true, effect === 'ends')
    else if (!isViewCount(path, body)) {
      sharedReads.reset()
      listCache.invalidate()
      ttlCache.clear()
    }
    if (path === '/api/auth/school-login' && answer.account?.id) startSchoolSync(answer.account.id)
    return answer
  } catch (error) {
    if (effect === 'starts') mainStore.reset()
    throw error
  }
}
