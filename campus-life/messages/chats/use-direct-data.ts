import { useEffect, useMemo, useRef, useSyncExternalStore } from 'react'
import type { DirectInbox, DirectMessage, DirectThread } from '../../../contracts/messages'
import { type Address, dropListCache, mainStore, pathTo, useResource } from '../../core'

const period = 10_000

const readingAccount = () => {
  const account = mainStore.session.getSnapshot().data?.account
  return account?.roles.includes('student') ? account.id : ''
}

/**
 * What students write to each other, read anew every few seconds. An answer made for another account means that
 * the session has changed hands, and ends it here.
 */
function useDirectData<Answer extends { accountId: string }>(path: Address<Answer, object>) {
  const account = useSyncExternalStore(mainStore.session.subscribe, readingAccount)
  const { data, error, ...read } = useResource<Answer, object>(account ? path : null, {
    interval: period,
    keepsLast: true,
  })
  const isForeign = !!data && data.accountId !== account

  useEffect(() => {
    if (!isForeign) return
    dropListCache(path)
    mainStore.reset(false, true)
  }, [isForeign, path])

  return {
    ...read,
    data: isForeign ? null : data,
    error: error === '读取失败，请重试。' ? '私信读取失败，请重试。' : error,
  }
}

export const useDirectInbox = () => useDirectData<DirectInbox>(pathTo('GET /api/community/inbox'))

/** The newest pages of a talk. While a further page is read, the last answer stays. */
export function useDirectThread(person: string, page: number) {
  const thread = useDirectData<DirectThread>(pathTo('GET /api/community/direct', { query: { person, page } }))
  // The list tells of new words that a copy from a few seconds ago doesn't hold.
  const { refresh } = thread
  useEffect(() => void refresh(), [refresh])

  const known = useRef(new Map<string, DirectMessage>())
  const messages = useMemo(() => {
    const kept = (thread.data?.messages ?? []).map((message) => keepUnchanged(known.current, message))
    known.current = new Map(kept.map((message) => [message.id, message]))
    return kept
  }, [thread.data])
  return { ...thread, messages }
}

/** A new message moves all others up in the answer; each of them is still the same for the screen. */
function keepUnchanged(known: Map<string, DirectMessage>, message: DirectMessage) {
  const before = known.get(message.id)
  return before && JSON.stringify(before) === JSON.stringify(message) ? before : message
}
