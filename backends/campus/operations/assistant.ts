import { setTimeout as wait } from 'node:timers/promises'
import { z } from 'zod'
import { type AIChatAnswer, answerId } from '../../../contracts/assistant'
import { createOnce } from '../../core/once'
import { knowledgeOf, writeAnswer } from '../assistant/answers'
import { type OperationsModule, route } from '../operations'

/** A moment in which a question can still be stopped; it is answered all the same. */
const thinking = 400

const id = z.string().regex(/^[\w-]{1,100}$/)

/** The workspace brings them, so that a talk goes on after a reload. */
export const visible: OperationsModule['visible'] = { answer: { scopes: ['all', 'app'] } }

export const routes: OperationsModule['routes'] = {
  'POST /api/ai/chat': route({
    certified: true,
    body: z.object({
      question: z.string().trim().min(1).max(500),
      conversationId: id,
      requestId: id.min(8),
      previousAnswerId: z.string().max(300).optional(),
    }),
    run({ campus, account, body }) {
      const once = campus.own('answers', () => createOnce<AIChatAnswer>(({ error }) => !error))
      const { requestId, ...asked } = body
      const key = answerId(account.id, requestId)
      return once(
        key,
        async () => {
          await wait(thinking)
          const coverage = knowledgeOf(campus, account)
          const { body, sources } = writeAnswer(campus, account, asked.question, asked.previousAnswerId)
          campus.create('answer', account.id, { ...asked, body, sources }, { id: key })
          return { question: asked.question, body, sources, coverage }
        },
        JSON.stringify(asked),
      )
    },
  }),
  'POST /api/ai/knowledge': route({
    body: z.object({}),
    run: ({ campus, account }) => knowledgeOf(campus, account),
  }),
}
