// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type AIChatAnswer, type AIChatRequest, answerId } from '../../../contracts/assistant'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { readHandOver } from './arrival'
import { createTalk } from './talk'
import { listConversations } from './turns'

const account = { id: 'lin', roles: ['student'] }
/**
 * The entity that holds the answer to a request once it is stored. Its id is made by answerId as
 * in talk.ts, since know finds the answer to a pending question by that id. The added ！ tells a
 * stored answer from the 好。 that post gives.
 */
const stored = ({ requestId, ...data }: AIChatRequest, createdAt: string): WorkspaceEntity => ({
  id: answerId('lin', requestId),
  kind: 'answer',
  ownerId: 'lin',
  version: 1,
  createdAt,
  updatedAt: createdAt,
  data: { ...data, body: `${data.question}！`, sources: [] },
})

/** The backend of one test: it keeps what is asked, and answers when told. */
function begin(conversationId = 'here') {
  // In the order of the calls to post, repeated tries included: asked[2] is the third request.
  const asked: { request: AIChatRequest; answer(body?: string): void; fail(error: Error): void }[] = []
  const talk = createTalk(conversationId, {
    post: (request, signal) =>
      new Promise<AIChatAnswer>((resolve, reject) => {
        // Rejects as an aborted fetch would, so that a stop and a timeout both reach the catch in
        // send.
        signal.addEventListener('abort', () => reject(signal.reason))
        const answer = (body = '好。') => resolve({ question: request.question, body, sources: [] })
        asked.push({ request, answer, fail: reject })
      }),
    onAnswer: () => {},
  })
  const know = (...entities: WorkspaceEntity[]) => talk.know({ account, entities })
  // ask refuses every question until know has given it an account, so each talk starts out with an
  // empty workspace.
  know()
  return { talk, asked, know, state: talk.getSnapshot }
}
/**
 * Moves the clock by nothing, but lets promise callbacks run, so that send gets past its await.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)

// Answers are dated by the clock and the wait ends by a timer, so both have to be under the test's
// control.
beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-10-14T02:00:00Z') }))
afterEach(() => void vi.useRealTimers())

test('a question is tried again under its id, until it has an answer or means something else', async () => {
  const { talk, asked, state } = begin()
  talk.ask(' 几点开门？ ')
  // The first question still waits. The refused one never reaches post, so it takes no place in
  // asked.
  expect(talk.ask('另一个')).toBe(false)
  talk.stop()
  await settle()
  expect(state().pending?.error).toBe('已停止等待。重试将复用本次请求。')

  talk.ask('几点开门？')
  // Just as long as PATIENCE in talk.ts, so the timer fires and aborts the request.
  await vi.advanceTimersByTimeAsync(55_000)
  expect(state().pending?.error).toBe('等待回答超时，请重试。')
  talk.ask('几点开门？')
  // A body of blanks counts as a failed try, so the request is kept for the next one.
  asked[2]!.answer('  ')
  await settle()
  expect(state().pending?.error).toBe('暂未收到有效回答，请重试。')
  talk.ask('几点开门？')
  asked[3]!.answer()
  await settle()
  // Four tries, one id: after a failure, the same trimmed words following the same answer get the
  // kept request back.
  expect(new Set(asked.map(({ request }) => request.requestId)).size).toBe(1)
  expect(state()).toMatchObject({
    pending: null,
    requesting: false,
    turns: [{ question: '几点开门？', body: '好。' }],
  })

  // The words are the same, but the answer has dropped the kept request and is now the last turn.
  // So this is a new request that names that answer as the one before it.
  talk.ask('几点开门？')
  const [first, again] = [asked[0]!.request, asked[4]!.request]
  expect(again.requestId).not.toBe(first.requestId)
  expect(first).not.toHaveProperty('previousAnswerId')
  expect(again.previousAnswerId).toBe(answerId('lin', first.requestId))
})

test('an answer that comes with the workspace settles the question that was given up', async () => {
  const { talk, asked, know, state } = begin()
  talk.ask('几点开门？')
  talk.stop()
  await settle()
  know(stored(asked[0]!.request, '2026-10-14T02:00:01Z'))
  expect(state()).toMatchObject({ pending: null, turns: [{ body: '几点开门？！' }] })
  expect(state().turns).toHaveLength(1)

  // The same while it is still waited for: the line may be dead.
  talk.ask('那明天呢？')
  // know replaces what was stored before, so the first answer has to be handed over again along
  // with the second.
  know(stored(asked[0]!.request, '2026-10-14T02:00:01Z'), stored(asked[1]!.request, '2026-10-14T02:00:02Z'))
  await settle()
  // know settles the question before it aborts the request. The rejection then finds that nothing
  // is waited for and leaves pending empty instead of reporting a stop.
  expect(state()).toMatchObject({ pending: null, requesting: false })
  expect(state().turns).toHaveLength(2)
})

test('a question whose page was left is there on the next visit, under its id', async () => {
  const first = begin()
  first.talk.ask('几点开门？')
  // Puts the request in a variable that all talks share. The next talk with the same account and
  // conversation takes it over in know, which begin calls, and empties the variable, so later
  // tests don't find it.
  first.talk.leave()
  const next = begin()
  expect(next.state().pending).toMatchObject({ question: '几点开门？', error: expect.any(String) })
  next.talk.ask('几点开门？')
  expect(next.asked[0]!.request).toEqual(first.asked[0]!.request)
})

test('a question handed over keeps its id only where a conversation begins', () => {
  const { talk, asked } = begin()
  talk.ask('几点开门？', 'handed-over')
  expect(asked[0]!.request.requestId).toBe('handed-over')

  const going = begin()
  // With an earlier turn in the conversation, ask ignores the id it is given and a new one is
  // made.
  going.know(stored({ question: '早', conversationId: 'here', requestId: 'earlier' }, '2026-10-14T01:00:00Z'))
  going.talk.ask('几点开门？', 'handed-over')
  expect(going.asked[0]!.request.requestId).not.toBe('handed-over')
})

test('conversations are listed by their latest answer and named by their first question', () => {
  const turn = (conversationId: string, question: string) => ({
    ...{ id: question, question, body: 'Lake', sources: [], createdAt: '', conversationId },
  })
  // a has the first and the last answer, so it comes before b and is still called 一.
  const turns = [turn('a', '一'), turn('b', '二'), turn('a', '三')]
  expect(listConversations(turns, ' LAKE ')).toEqual([
    { id: 'a', question: '一' },
    { id: 'b', question: '二' },
  ])
  expect(listConversations(turns, '三')).toEqual([{ id: 'a', question: '三' }])
})

test.each([
  ['taken, without blanks around', { question: ' 早 ', requestId: '12345678', actorId: 'lin' }, '早'],
  ['too short an id', { question: '早', requestId: '1234', actorId: 'lin' }, undefined],
  ['no account', { question: '早', requestId: '12345678', actorId: '' }, undefined],
  ['no words', { question: '  ', requestId: '12345678', actorId: 'lin' }, undefined],
])('a hand-over: %s', (_, campusAISubmit, question) => {
  // A refused hand-over gives undefined through the optional chain, so one check serves both
  // outcomes.
  expect(readHandOver({ campusAISubmit })?.question).toBe(question)
})
