/*
 * Answers questions from the campus knowledge, and lets operators keep that knowledge and members
 * comment on answers. A question comes in by command or by the chat route; in both cases
 * `writeAnswer` composes the reply, which is stored as an `answer`. The chat route also runs
 * through `once`, under a key made from the account and request ids, and stores the answer under
 * that same key.
 */
import { setTimeout as wait } from 'node:timers/promises'
import { z } from 'zod'
import { type AIChatAnswer, answerId } from '../../../contracts/assistant'
import { createOnce } from '../../core/once'
import { knowledgeOf, writeAnswer } from '../assistant/answers'
import { isOperator } from '../community/people'
import { command, type OperationsModule, route } from '../operations'

/** A moment in which a question can still be stopped; it is answered all the same. */
const thinking = 400

/**
 * For ids chosen by the client: letters, digits, `_` and `-`, with no spaces or separators.
 */
const id = z.string().regex(/^[\w-]{1,100}$/)

const words = (most: number) => z.string().max(most).regex(/\S/)

export const commands: OperationsModule['commands'] = {
  'knowledge.ask': command(
    z.object({ question: words(500) }),
    ({ campus, account, input }) => {
      const question = input.question.trim()
      const answer = { question, ...writeAnswer(campus, account, question) }
      return { id: campus.create('answer', account.id, answer).id }
    },
    { certified: true },
  ),
  'knowledge.save': command(
    z.object({
      id: z.string().optional(),
      title: words(150),
      body: words(5000),
      keywords: words(500),
      source: words(500),
      status: z.enum(['draft', 'published']),
    }),
    ({ campus, account, input: { id, ...words } }) => {
      // Inside this handler `words` is the rest of the input, not the helper above. Every field in
      // it is required, so saving an existing entry replaces its whole content.
      if (id === undefined) return { id: campus.create('knowledge', account.id, words).id }
      return { id: campus.change(campus.find(id, 'knowledge'), words).id }
    },
    { roles: ['operator', 'superadmin'] },
  ),
  'feedback.create': command(
    z.object({ answerId: z.string(), reason: words(1000) }),
    ({ campus, account, input: { answerId, reason } }) => {
      // The text is copied into the feedback, which keeps what was criticised readable by itself,
      // apart from the answer.
      const { body } = campus.findFor(account, answerId, 'answer').data
      const feedback = { reason: reason.trim(), status: 'pending' as const, snapshot: { body } }
      return { id: campus.create('feedback', account.id, feedback).id }
    },
  ),
}

/** The workspace brings answers, so that a talk goes on after a reload. */
export const visible: OperationsModule['visible'] = {
  answer: { scopes: ['all', 'app'] },
  knowledge: { to: (_, { account }) => isOperator(account), scopes: ['all'] },
}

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
      // The request id goes into the key and the rest is serialised as the last argument, so the
      // same question sent again gives the same string and a changed one gives another.
      const { requestId, ...asked } = body
      const key = answerId(account.id, requestId)
      return once(
        key,
        async () => {
          // The wait comes first and nothing after it is awaited, so coverage, reply and stored
          // answer come from one state of the campus.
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
