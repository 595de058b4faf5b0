import { type AIChatAnswer, type AIChatRequest, answerId } from '../../../contracts/assistant'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { CampusApiError, messageOf, newId, structuralShare } from '../../core'
import { type AssistantTurn, joinTurns, readSources, readTurns } from './turns'

const PATIENCE = 55_000
const noAnswer = '暂未收到有效回答，请重试。'
const stopped = '已停止等待。重试将复用本次请求。'

export const endpointMissing = (error: unknown) =>
  error instanceof CampusApiError && error.status === 404
    ? '当前线上服务器尚未提供此校园 AI 接口，需等待后端发布后使用。'
    : ''

/** The question that waits for its answer, or didn't get one. */
export interface PendingAsk {
  question: string
  requestId: string
  error?: string
}

export interface Talk {
  conversationId: string
  /** Of all conversations, in order. */
  turns: AssistantTurn[]
  pending: PendingAsk | null
  requesting: boolean
  /** The answer that the next question follows, if somebody picked one. */
  followed: AssistantTurn | null
  /** Ids of the answer that came last while the page was open, and of the one that is being written out. */
  arrived: string
  writing: string
}

/** The question whose page was left before it had an answer. */
let left: { account: string; request: AIChatRequest } | null = null
export const wasLeftOpen = () => left !== null

interface Outside {
  post(request: AIChatRequest, signal: AbortSignal): Promise<AIChatAnswer>
  onAnswer(answer: AIChatAnswer): void
}

/** Asks one question at a time. Each has one answer, however often it is tried and whichever way that comes. */
export function createTalk(conversationId: string, { post, onAnswer }: Outside) {
  let state: Talk = {
    conversationId,
    turns: [],
    pending: null,
    requesting: false,
    followed: null,
    arrived: '',
    writing: '',
  }
  const listeners = new Set<() => void>()
  function set(change: Partial<Talk>) {
    state = { ...state, ...change }
    listeners.forEach((listener) => listener())
  }

  let account = ''
  let copies: AssistantTurn[] = []
  let stored: AssistantTurn[] = []
  /** Outlives a failure, so that the next try is the same request. */
  let kept: AIChatRequest | null = null
  let waiting: AbortController | null = null

  /** What hasn't changed stays the same, so that it isn't drawn again. */
  const allTurns = () => structuralShare(state.turns, joinTurns(copies, stored))
  const lastTurn = () => state.turns.findLast((turn) => turn.conversationId === state.conversationId)

  /** The question has its answer. */
  function settle(id: string) {
    kept = null
    waiting = null
    const isAwaited = state.requesting
    set({
      turns: allTurns(),
      pending: null,
      requesting: false,
      followed: null,
      arrived: id,
      writing: isAwaited ? id : '',
    })
  }

  function requestFor(question: string, requestId: string = newId()) {
    const previousAnswerId = (state.followed ?? lastTurn())?.id
    if (kept?.question === question && kept.previousAnswerId === previousAnswerId) return kept
    return {
      question,
      conversationId: state.conversationId,
      requestId,
      ...(previousAnswerId && { previousAnswerId }),
    }
  }

  return {
    getSnapshot: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },

    /** Takes over what the account has stored: also the answer to a question that had been given up. */
    know(workspace: WorkspaceSnapshot) {
      account = workspace.account.id
      stored = readTurns(workspace)
      if (left?.account === account && left.request.conversationId === state.conversationId && !waiting) {
        kept = left.request
        left = null
        set({ pending: { question: kept.question, requestId: kept.requestId, error: stopped } })
      }
      const id = state.pending && answerId(account, state.pending.requestId)
      if (!id || !stored.some((turn) => turn.id === id)) return set({ turns: allTurns() })
      const asked = waiting
      settle(id)
      asked?.abort()
    },

    /** Says whether the question is on its way. A page that hands one over has given it an id. */
    ask(text: string, requestId?: string) {
      const question = text.trim()
      if (!question || question.length > 500 || waiting || !account) return false
      void send(requestFor(question, requestId && !lastTurn() ? requestId : undefined))
      return true
    },

    stop: () => waiting?.abort(),
    /** The page is left: whatever comes now is for the next visit. */
    leave() {
      const asked = waiting
      if (kept) left = { account, request: kept }
      waiting = null
      asked?.abort()
    },

    open(conversationId: string) {
      if (waiting) return
      kept = null
      set({ conversationId, pending: null, followed: null, arrived: '', writing: '' })
    },
    follow: (followed: AssistantTurn | null) => set({ followed }),
    finishWriting: () => set({ writing: '' }),
  }

  async function send(request: AIChatRequest) {
    const { question, requestId } = request
    const asking = new AbortController()
    kept = request
    waiting = asking
    set({ pending: { question, requestId }, requesting: true })
    let isLate = false
    const timer = setTimeout(() => {
      isLate = true
      asking.abort()
    }, PATIENCE)

    try {
      const answer = await post(request, asking.signal)
      if (waiting !== asking) return
      if (typeof answer.question !== 'string' || typeof answer.body !== 'string' || !answer.body.trim()) {
        throw new Error(noAnswer)
      }
      const id = answerId(account, requestId)
      // A device whose clock is slow would else put the answer above earlier ones.
      const after = Date.parse(lastTurn()?.createdAt ?? '') + 1 || 0
      const { conversationId, previousAnswerId } = request
      const turn: AssistantTurn = {
        id,
        question: answer.question,
        body: answer.body,
        sources: readSources(answer.sources),
        createdAt: new Date(Math.max(Date.now(), after)).toISOString(),
        conversationId,
        previousAnswerId,
      }
      copies = [...copies.filter((copy) => copy.id !== id), turn]
      settle(id)
      onAnswer(answer)
    } catch (error) {
      if (waiting !== asking) return
      waiting = null
      const words = isLate
        ? '等待回答超时，请重试。'
        : asking.signal.aborted
          ? stopped
          : endpointMissing(error) || messageOf(error, noAnswer) || noAnswer
      set({ pending: { question, requestId, error: words }, requesting: false })
    } finally {
      clearTimeout(timer)
    }
  }
}
