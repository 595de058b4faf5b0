/*
 * Holds the state of a paged interaction list outside React and tells its subscribers of each
 * change. `load`, `mark` and `open` all write through `set`, and a failure leaves a text together
 * with the action that repeats it. `open` builds on `mark`: an unread item has to be saved as read
 * before its target is shown. Aborted reads change nothing, and after the function returned by
 * `start` has run, `set` ignores whatever still arrives.
 */
import type { InteractionItem, InteractionItemPage, NotificationTarget } from '../../../contracts/messages'

/**
 * The most ids that go into one `markRead` call.
 */
const batchSize = 100
const unavailable = '这条互动暂不可查看。'

export interface InteractionState {
  /** All pages read so far. */
  page: InteractionItemPage | null
  /**
   * It begins as true, so that a view doesn't call the list empty before the first answer.
   */
  loading: boolean
  error: string
  /** Repeats what failed. */
  retry: (() => void) | null
  marking: boolean
  /** The item that is being opened. */
  opening: string
}

interface Services {
  read(cursor: string | undefined, signal: AbortSignal): Promise<InteractionItemPage>
  readTarget(id: string, signal: AbortSignal): Promise<NotificationTarget>
  markRead(ids: string[]): Promise<unknown>
  show(path: string): void
  explain(error: unknown, otherwise: string): string
  now(): string
}

/** One interaction page: its items, which of them were read, and where each leads. */
export function createInteractionList(services: Services) {
  let state: InteractionState = {
    page: null,
    loading: true,
    error: '',
    retry: null,
    marking: false,
    opening: '',
  }
  const listeners = new Set<() => void>()
  /** Read here, whatever a later page says. */
  const known = new Set<string>()
  let reading = new AbortController()
  let opening = new AbortController()
  let isClosed = false

  function set(changes: Partial<InteractionState>) {
    if (isClosed) return
    // A new object each time: subscribers that compare snapshots by identity see the change, and
    // an unchanged state stays the same object.
    state = { ...state, ...changes }
    listeners.forEach((listener) => listener())
  }

  const fail = (error: unknown, otherwise: string, retry: () => void) =>
    set({ error: services.explain(error, otherwise) || otherwise, retry })

  const withMarks = (items: InteractionItem[]) =>
    items.map((item) => (known.has(item.id) && !item.readAt ? { ...item, readAt: services.now() } : item))

  // Without a cursor the list starts over; with one the answer is added below. A new call aborts
  // the one before, and `signal` is kept locally because `reading` may belong to a later call by
  // the time the answer comes.
  async function load(cursor?: string) {
    reading.abort()
    reading = new AbortController()
    const { signal } = reading
    set({ loading: true, error: '' })
    try {
      const answer = await services.read(cursor, signal)
      if (signal.aborted) return
      const items = new Map((cursor ? (state.page?.items ?? []) : []).map((item) => [item.id, item]))
      // The item already held wins. With a and b loaded, a page of b and c gives a, b, c.
      for (const item of answer.items) if (!items.has(item.id)) items.set(item.id, item)
      set({ page: { ...answer, items: withMarks([...items.values()]) } })
    } catch (error) {
      if (!signal.aborted) fail(error, '互动读取失败，请重试。', () => load(cursor))
    }
    // An aborted load leaves this alone, as the newer one is still reading.
    if (!signal.aborted) set({ loading: false })
  }

  // Resolves to true only if every batch was saved and the list is still open. An empty list of
  // ids, or another marking under way, gives false without an error.
  async function mark(ids: string[]): Promise<boolean> {
    if (ids.length === 0 || state.marking) return false
    set({ marking: true, error: '' })
    let isDone = false
    try {
      // 250 ids go out one batch after the other, as 0–99, 100–199 and 200–249. The first failure
      // ends the loop.
      for (let from = 0; from < ids.length; from += batchSize) {
        await services.markRead(ids.slice(from, from + batchSize))
      }
      // Reached only after the last batch, so a partial success marks nothing here, and the retry
      // sends all ids again.
      for (const id of ids) known.add(id)
      if (state.page) set({ page: { ...state.page, items: withMarks(state.page.items) } })
      isDone = !isClosed
    } catch (error) {
      fail(error, '已读状态保存失败，请重试。', () => mark(ids))
    }
    set({ marking: false })
    return isDone
  }

  async function open(item: InteractionItem) {
    if (state.opening || state.marking) return
    opening = new AbortController()
    const { signal } = opening
    set({ opening: item.id, error: '' })
    try {
      const { status, path, reason } = await services.readTarget(item.id, signal)
      // An item already read skips the saving. If `mark` fails, its own error and retry stay in
      // the state and nothing is opened.
      const isRead = !signal.aborted && (Boolean(item.readAt) || (await mark([item.id])))
      if (isRead && !signal.aborted) {
        if (status === 'available' && item.path) {
          // For a follow the item's own path comes first; otherwise the target's, with the item's
          // as fallback.
          services.show(item.action === 'follow' ? item.path : path || item.path)
        } else {
          withdraw(item.id)
          set({ error: reason || unavailable, retry: () => load() })
        }
      }
    } catch (error) {
      if (!signal.aborted) fail(error, '打开失败，请重试。', () => open(item))
    }
    if (!signal.aborted) set({ opening: '' })
  }

  // Keeps the row in its place but empties it. Without a path, opening it again can't lead
  // anywhere.
  function withdraw(id: string) {
    const gone = {
      status: 'unavailable',
      actor: null,
      post: null,
      body: unavailable,
      quote: '',
      path: null,
    } as const
    const items = state.page?.items.map((item) => (item.id === id ? { ...item, ...gone } : item)) ?? []
    if (state.page) set({ page: { ...state.page, items } })
  }

  return {
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    getSnapshot: () => state,
    load,
    mark,
    open,
    start() {
      // This has to come before `load`, whose first change would otherwise be dropped after an
      // earlier close.
      isClosed = false
      void load()
      return () => {
        isClosed = true
        reading.abort()
        opening.abort()
      }
    },
  }
}
