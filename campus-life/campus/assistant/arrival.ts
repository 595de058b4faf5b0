import { useEffect, useEffectEvent, useRef } from 'react'
import { createPath, useNavigate } from 'react-router'
import { useWantedLocation } from '../../core'

const page = '/v2/ai'

/** A question that another page wants asked here at once. */
export interface AssistantHandOver {
  question: string
  requestId: string
  actorId: string
}

export function readHandOver(state: unknown): AssistantHandOver | undefined {
  const given = (state as { campusAISubmit?: Partial<Record<keyof AssistantHandOver, unknown>> } | null)
    ?.campusAISubmit
  if (typeof given !== 'object' || given === null) return
  const { question: text, requestId, actorId } = given
  const question = typeof text === 'string' ? text.trim() : ''
  if (!question || question.length > 500 || typeof actorId !== 'string' || typeof requestId !== 'string')
    return
  if (!actorId || actorId.length > 100 || !/^[\w-]{8,100}$/.test(requestId)) return
  return { question, requestId, actorId }
}

/** Words that another page began, unless it has a whole question asked. */
export function readDraft(entry: unknown) {
  const draft = (entry as { campusAIDraft?: unknown } | null)?.campusAIDraft
  return typeof draft === 'string' && !readHandOver(entry) ? draft.slice(0, 500) : ''
}

/** The address names the open conversation. Returns what takes handed-over words out of the history's entry. */
export function useConversationAddress(conversationId: string, embedded: boolean) {
  const navigate = useNavigate()
  const { pathname, search, hash, state } = useWantedLocation()
  const isHere = !embedded && pathname === page

  const write = useEffectEvent(() => {
    const query = new URLSearchParams(search)
    if (!isHere || query.get('chat') === conversationId) return
    query.set('chat', conversationId)
    navigate({ pathname, search: query.toString(), hash }, { replace: true, state })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: a link to this page may leave it out
  useEffect(() => write(), [conversationId, search])

  return () => {
    if (!isHere || !(state?.campusAISubmit || state?.campusAIDraft)) return
    const { campusAISubmit: _, campusAIDraft: __, ...rest } = state
    navigate(createPath({ pathname, search, hash }), { replace: true, state: rest })
  }
}

/** Asks a question that another page handed over, once. */
export function useHandOver(
  entry: unknown,
  account: string | undefined,
  ask: (question: string, id: string) => void,
) {
  const handOver = readHandOver(entry)
  const handled = useRef('')
  const send = useEffectEvent(() => {
    if (!handOver || handled.current === handOver.requestId) return
    handled.current = handOver.requestId
    ask(handOver.question, handOver.requestId)
  })
  const id = handOver && handOver.actorId === account ? handOver.requestId : ''
  useEffect(() => {
    if (!id) return
    const timer = setTimeout(() => send())
    return () => clearTimeout(timer)
  }, [id])
}
