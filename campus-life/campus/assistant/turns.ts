import type { Answer, AnswerSource } from '../../../contracts/assistant'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { entitiesOf, newId } from '../../core'

/** One answered question. */
export interface AssistantTurn {
  id: string
  question: string
  body: string
  sources: AnswerSource[]
  createdAt: string
  conversationId: string
  previousAnswerId?: string
}

/** Answers from the time before there were conversations. */
const LEGACY = 'legacy'

export const readSources = (sources: unknown): AnswerSource[] =>
  Array.isArray(sources)
    ? sources.filter((one) => typeof one?.title === 'string' && typeof one.source === 'string')
    : []

/** What the signed-in account has asked so far. */
export const readTurns = (workspace: WorkspaceSnapshot): AssistantTurn[] =>
  entitiesOf(workspace, 'answer').flatMap(({ id, ownerId, createdAt, data }) => {
    const { question, body, sources, conversationId, previousAnswerId }: Partial<Answer> = data
    if (ownerId !== workspace.account.id || typeof question !== 'string' || typeof body !== 'string')
      return []
    return {
      id,
      question,
      body,
      sources: readSources(sources),
      createdAt,
      conversationId: conversationId || LEGACY,
      previousAnswerId,
    }
  })

const compare = (one: string, other: string) => (one < other ? -1 : one > other ? 1 : 0)

/** What is stored takes the place of the copy made when the answer came. */
export const joinTurns = (copies: AssistantTurn[], stored: AssistantTurn[]) =>
  [...new Map([...copies, ...stored].map((turn) => [turn.id, turn])).values()].sort(
    (one, other) => compare(one.createdAt, other.createdAt) || compare(one.id, other.id),
  )

/** The conversations that hold the words, the latest first, each named by the first question that does. */
export function listConversations(turns: AssistantTurn[], words: string) {
  const wanted = words.trim().toLowerCase()
  const names = new Map<string, string>()
  const order = new Set<string>()
  const matching = turns.filter(({ question, body }) => `${question} ${body}`.toLowerCase().includes(wanted))
  for (const { conversationId, question } of matching) {
    if (!names.has(conversationId)) names.set(conversationId, question)
  }
  for (const { conversationId } of matching.toReversed()) order.add(conversationId)
  return [...order].map((id) => ({ id, question: names.get(id)! }))
}

export const conversationIdFrom = (candidate: string | null | undefined) =>
  candidate && /^[\w-]{1,100}$/.test(candidate) ? candidate : newId()
