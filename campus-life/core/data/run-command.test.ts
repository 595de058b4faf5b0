// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { runCommand } from './run-command'

interface Sent {
  action: string
  requestId: string
}

/** Answers each command in turn: a status, or nothing at all for 0. */
function backend(...statuses: number[]) {
  // Keeps the parsed bodies in the order of sending, so the tests can compare request ids.
  const sent: Sent[] = []
  vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
    sent.push(JSON.parse(String(body)))
    // Once the listed statuses are used up, each further command succeeds.
    const status = statuses.shift() ?? 200
    if (status === 0) throw new TypeError('Failed to fetch')
    return Response.json({ data: { id: 'one' }, message: '内容已被更新。' }, { status })
  })
  return sent
}
afterEach(() => vi.unstubAllGlobals())

const like = (enabled: boolean) => runCommand('relation.set', { id: 'run', kind: 'like', enabled })
const isSame = ([one, other]: Sent[]) => one!.requestId === other!.requestId

// The last column tells whether the second press must carry the first id: yes while the outcome is
// unknown or worth repeating, no after a refusal, which settled it.
test.each([
  ['the connection broke', 0, true],
  ['the server failed', 500, true],
  ['too many had come', 429, true],
  ['it was refused', 409, false],
])('pressed again after %s', async (_, status, repeats) => {
  const sent = backend(status)
  await expect(like(true)).rejects.toThrow()
  await like(true)
  expect(isSame(sent)).toBe(repeats)
})

test('a change that has been taken back is a new one the next time', async () => {
  // The lost like keeps its id until the successful unlike overtakes it, so three presses give
  // three ids.
  const sent = backend(0, 200, 200)
  await expect(like(true)).rejects.toThrow('网络连接中断')
  await like(false)
  await like(true)
  expect(new Set(sent.map(({ requestId }) => requestId)).size).toBe(3)
})

test('what was deleted after its answer got lost can be written again in the same words', async () => {
  const sent = backend(0)
  const write = () =>
    runCommand('shop.review.create', { shopId: 'noodles', body: '很好', dish: '', images: [] })
  await expect(write()).rejects.toThrow()
  await runCommand('shop.review.delete', { id: 'one', version: 1, reason: '' })
  await write()
  // Four requests come from three calls: the lost review, the deletion, the repeat under the first
  // id, and one more. The repeat is answered with the id 'one', which was just deleted, so
  // runCommand sends the same words again under a new id.
  const [first, , repeated, anew] = sent.map(({ requestId }) => requestId)
  expect(repeated).toBe(first)
  expect(anew).toBeTruthy()
  expect(anew).not.toBe(first)
})

test('a command without an answer is given up after half a minute, one with a picture later', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const outcome = vi.fn()
  like(true).catch(({ message }) => outcome('like', message))
  // The limit grows by a millisecond for every 16 characters: 2 ** 20 / 16 is 65,536, so this
  // command gets about 95 seconds. At 31 seconds only the like has ended; at 121 both have.
  const cover = `data:image/png;base64,${'A'.repeat(2 ** 20)}`
  runCommand('profile.save', { nickname: '闻溪', avatar: '', cover }).catch(() => outcome('cover'))
  await vi.advanceTimersByTimeAsync(31_000)
  expect(outcome.mock.calls).toEqual([['like', '操作等待超时，结果尚未确认，请刷新核对后重试。']])
  await vi.advanceTimersByTimeAsync(90_000)
  expect(outcome).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
