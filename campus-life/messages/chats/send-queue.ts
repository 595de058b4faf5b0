import type { DirectMessage } from '../../../contracts/messages'

/** A message as its writer sees it until the server's own has come. */
export interface LocalMessage extends DirectMessage {
  accountId: string
  /** Sent again under the same id, it counts once. */
  requestId: string
  status: 'sending' | 'sent' | 'failed'
  failure?: string
  /** The newest message of the talk when this one was written. */
  after?: string
  /** It failed without an answer, so it may have arrived all the same. */
  mayHaveArrived?: boolean
  /** The message of the talk that is probably this one; it stands for both until the server has said so. */
  twin?: string
}

interface Talk {
  messages: LocalMessage[]
  waiting: string[]
  isSending: boolean
}

interface Services {
  send(person: string, message: LocalMessage): Promise<{ id: string; createdAt?: string }>
  /** What to say of a failure, and whether the server itself said no. */
  explain(error: unknown): { failure: string; isRefused: boolean }
  newId(): string
  now(): string
}

const nothing: LocalMessage[] = []

/**
 * Unsent messages of each conversation. They live outside the chat, so that leaving it loses none: they go out one
 * after the other, and one that failed is still there when its writer comes back.
 */
export function createSendQueue({ send, explain, newId, now }: Services) {
  const talks = new Map<string, Talk>()
  const rowKeys = new Map<string, string>()
  const listeners = new Set<() => void>()

  const tell = () => listeners.forEach((listener) => listener())

  function talkWith(person: string) {
    const talk = talks.get(person) ?? { messages: nothing, waiting: [], isSending: false }
    talks.set(person, talk)
    return talk
  }

  function change(talk: Talk, requestId: string, changes: Partial<LocalMessage>) {
    talk.messages = talk.messages.map((one) => (one.requestId === requestId ? { ...one, ...changes } : one))
    tell()
  }

  async function deliver(person: string, talk: Talk, requestId: string) {
    if (talk.isSending) return void talk.waiting.push(requestId)
    const message = talk.messages.find((one) => one.requestId === requestId)
    if (!message) return
    talk.isSending = true
    change(talk, requestId, { status: 'sending', failure: undefined, mayHaveArrived: false })
    try {
      // Only the answer may have been lost: the same id asks again without sending twice.
      const answer = await send(person, message).catch((error) => {
        if (explain(error).isRefused) throw error
        return send(person, message)
      })
      rowKeys.set(answer.id, requestId)
      const { id, createdAt = message.createdAt } = answer
      change(talk, requestId, { id, createdAt, status: 'sent', twin: undefined })
    } catch (error) {
      const { failure, isRefused } = explain(error)
      change(talk, requestId, { status: 'failed', failure, mayHaveArrived: !isRefused })
      // The talk shows it already: a server that is too busy to say so is asked again later.
      const forgetTwin = () => change(talk, requestId, { twin: undefined })
      if (message.twin) setTimeout(forgetTwin, isRefused ? 0 : 10_000)
    }
    talk.isSending = false
    tell()
    const next = talk.waiting.shift()
    if (next) await deliver(person, talk, next)
  }

  /** The message of the thread that a failed one has become, if its answer alone was lost. */
  function findTwin({ after, body, images }: LocalMessage, thread: DirectMessage[]) {
    const since = thread.slice(thread.findIndex(({ id }) => id === after) + 1)
    return since.find(
      (one) => one.mine && one.body === body && one.images.length === images.length && !rowKeys.has(one.id),
    )?.id
  }

  return {
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    messagesTo: (person: string) => talks.get(person)?.messages ?? nothing,
    isSendingTo: (person: string) => talks.get(person)?.isSending ?? false,
    /** A message keeps its row on the screen while its id changes from the writer's to the server's. */
    rowKey: (id: string) => rowKeys.get(id) ?? id,

    write(person: string, text: Pick<LocalMessage, 'accountId' | 'body' | 'images' | 'after'>) {
      const requestId = newId()
      const talk = talkWith(person)
      const message = { ...text, id: requestId, requestId, mine: true, createdAt: now() }
      talk.messages = [...talk.messages, { ...message, status: 'sending' }]
      tell()
      return deliver(person, talk, requestId)
    },
    resend: (person: string, requestId: string) => deliver(person, talkWith(person), requestId),

    /** Lets go what the thread shows by itself, and asks about what seems to have arrived after all. */
    settle(person: string, thread: DirectMessage[]) {
      const talk = talks.get(person)
      if (!talk || talk.messages.length === 0) return
      const shown = new Set(thread.map(({ id }) => id))
      const left = talk.messages.filter(({ id, status }) => status !== 'sent' || !shown.has(id))
      if (left.length < talk.messages.length) {
        talk.messages = left
        tell()
      }
      for (const message of left) {
        const { status, mayHaveArrived, twin: known } = message
        const twin = status === 'failed' && mayHaveArrived && !known && findTwin(message, thread)
        if (!twin) continue
        change(talk, message.requestId, { twin })
        void deliver(person, talk, message.requestId)
      }
    },

    /** For another account nothing of this remains. */
    clear() {
      for (const talk of talks.values()) Object.assign(talk, { messages: nothing, waiting: [] })
      talks.clear()
      rowKeys.clear()
      tell()
    },
  }
}

/** The thread, and below it what hasn't become part of it yet. The device's clock may be wrong: it orders nothing. */
export function withUnsent(thread: DirectMessage[], unsent: LocalMessage[]) {
  if (unsent.length === 0) return thread
  const ids = new Set(thread.map(({ id }) => id))
  const last = thread.at(-1)?.createdAt ?? ''
  const below = unsent
    .filter(({ id, twin = '' }) => !ids.has(id) && !ids.has(twin))
    .map((message) => (message.createdAt < last ? { ...message, createdAt: last } : message))
  return [...thread, ...below]
}
