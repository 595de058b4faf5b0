/*
 * Runs the send queue against a small in-memory server and checks what the writer sees while
 * messages are sent, refused, lost or dropped. Each test begins with its own `setUp`, whose
 * `stored` is what the server holds and whose `calls` counts every attempt, repeats included.
 * `shown` joins the server's thread with the queue's messages as a screen would, so a message held
 * by both sides shows up as a duplicate if the two are not matched.
 */
import { expect, test } from 'vitest'
import { createSendQueue, withUnsent } from './send-queue'

/**
 * The two errors are told apart by identity in `explain`: only `refused` counts as the server's
 * own no, so only `lost` makes the queue ask a second time.
 */
const lost = new TypeError('Failed to fetch')
const refused = new Error('当前无法与该用户互动。')

/** A server that applies each request id once; `outcomes` says what becomes of the next calls. */
function setUp(...outcomes: (Error | undefined)[]) {
  // One write can use up two outcomes, because the queue repeats a lost call at once. A refusal
  // uses one.
  const stored: { requestId: string; id: string; body: string }[] = []
  const calls: string[] = []
  let ids = 0
  const queue = createSendQueue({
    async send(_, { requestId, body }) {
      calls.push(body)
      const outcome = outcomes.shift()
      // A refusal is thrown before anything is stored, while a lost answer is thrown after it.
      // That difference is what the retry rules depend on.
      if (outcome === refused) throw outcome
      const known = stored.find((one) => one.requestId === requestId) ?? {
        requestId,
        id: `m${stored.length}`,
        body,
      }
      if (!stored.includes(known)) stored.push(known)
      await Promise.resolve()
      if (outcome) throw outcome
      return { id: known.id, createdAt: '2026-10-14T02:00:00Z' }
    },
    explain: (error) => ({ failure: '发送失败', isRefused: error === refused }),
    newId: () => `r${ids++}`,
    now: () => '2026-10-14T01:00:00Z', // an hour slow
  })
  const write = (body: string, after?: string) =>
    queue.write('ann', { accountId: 'me', body, images: [], after })
  const thread = () =>
    stored.map(({ id, body }) => ({ id, body, images: [], mine: true, createdAt: '2026-10-14T02:00:00Z' }))
  const shown = () => withUnsent(thread(), queue.messagesTo('ann'))
  return { queue, write, thread, shown, stored, calls }
}

const bodies = (messages: { body: string }[]) => messages.map(({ body }) => body)

test('messages go out one after the other, and each stands once while it becomes part of the thread', async () => {
  const { queue, write, thread, shown, calls } = setUp()
  await Promise.all(['one', 'two', 'three'].map((body) => write(body)))
  expect(calls).toEqual(['one', 'two', 'three'])
  expect(bodies(shown())).toEqual(['one', 'two', 'three'])
  // The server's ids are m0 to m2, yet each row keeps the key it had from the writer's id.
  expect(shown().map(({ id }) => queue.rowKey(id))).toEqual(['r0', 'r1', 'r2'])
  queue.settle('ann', thread())
  expect(queue.messagesTo('ann')).toEqual([])
})

test('a refused message stays with its reason, below what is newer, and the next one follows', async () => {
  const { queue, write, shown } = setUp(refused)
  await Promise.all([write('one'), write('two')])
  expect(bodies(shown())).toEqual(['two', 'one'])
  expect(queue.messagesTo('ann')[0]).toMatchObject({ status: 'failed', failure: '发送失败' })
  // No outcome is left, so this attempt succeeds. The message is stored second, as m1, and keeps
  // its place below 'two'.
  await queue.resend('ann', 'r0')
  expect(bodies(shown())).toEqual(['two', 'one'])
})

test('a lost answer sends nothing twice, even when it is lost again', async () => {
  const once = setUp(lost)
  await once.write('one')
  expect([once.stored.length, once.queue.messagesTo('ann')[0]!.status]).toEqual([1, 'sent'])

  // Both attempts of the one write fail, though the first has already stored the message.
  const { queue, write, thread, shown, stored } = setUp(lost, lost)
  await write('one')
  expect(queue.messagesTo('ann')[0]!.status).toBe('failed')
  queue.settle('ann', thread())
  expect(bodies(shown())).toEqual(['one'])
  // `settle` finds m0 as the twin and sends again without being awaited, so the result has to be
  // polled.
  await expect.poll(() => queue.messagesTo('ann')[0]!.status).toBe('sent')
  queue.settle('ann', thread())
  expect([stored.length, queue.messagesTo('ann').length]).toEqual([1, 0])

  const busy = setUp(lost, lost, lost, lost)
  await busy.write('one')
  for (let looks = 0; looks < 9; looks++) {
    busy.queue.settle('ann', busy.thread())
    await new Promise((done) => setTimeout(done))
  }
  // The write makes two calls and the first look two more. The twin then stays for ten seconds,
  // which keeps the other eight looks from sending.
  expect([busy.calls.length, bodies(busy.shown())]).toEqual([4, ['one']])
})

test('nothing of one account is sent for the next', async () => {
  const { queue, write, calls } = setUp()
  const sending = [write('one'), write('two')]
  // 'one' has reached the server by now, since `write` calls `send` before its first wait. 'two'
  // is still queued and goes with the talk.
  queue.clear()
  await Promise.all(sending)
  expect([calls, queue.messagesTo('ann')]).toEqual([['one'], []])
})
