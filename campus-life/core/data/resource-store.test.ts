/*
 * Drives a resource store through overlapping reads, ageing, invalidation, failure and reset,
 * without a network and with a clock set by hand. Each call of the mock fetcher leaves its resolve
 * and reject functions in an array, so a test decides when and how a request ends, and the index
 * there is the order of the requests. The tests start a read, let a turn pass so that the request
 * exists, and then settle it.
 */
import { expect, test, vi } from 'vitest'
import { CampusApiError } from './errors'
import { createResourceStore } from './resource-store'

/** A store whose answers the test gives by hand, with a clock that it sets. */
function begin() {
  const answers: { give(value: unknown): void; fail(error: unknown): void }[] = []
  const clock = { now: 100_000 }
  const fetcher = vi.fn(
    () => new Promise<unknown>((give, fail) => answers.push({ give, fail })), //
  )
  const store = createResourceStore(fetcher, { maxAge: 1000, now: () => clock.now })
  return { store, fetcher, answers, clock }
}
/**
 * The store calls its fetcher from a promise callback, so answers[0] does not exist right after
 * read(); waiting for a timer lets those callbacks run first.
 */
const turn = () => new Promise((resolve) => setTimeout(resolve))

test('readers at the same time share one request, and a fresh value none', async () => {
  const { store, fetcher, answers, clock } = begin()
  const reads = [store.read(), store.read({ force: true })]
  await turn()
  answers[0]!.give({ notes: [1] })
  expect(await Promise.all(reads)).toEqual([{ notes: [1] }, { notes: [1] }])
  await store.read()
  // The value is now exactly 1000 old, and it counts as fresh only below maxAge, so the next read
  // sends the second request.
  clock.now += 1000
  store.read()
  await turn()
  expect(fetcher).toHaveBeenCalledTimes(2)
})

test('what changed during a read is read again before the read ends', async () => {
  const { store, answers } = begin()
  const read = store.read()
  await turn()
  store.invalidate()
  answers[0]!.give('old')
  await turn()
  expect(store.getSnapshot()).toMatchObject({ data: 'old', loading: true })
  answers[1]!.give('new')
  expect(await read).toBe('new')
})

test('a failure is not repeated for five seconds', async () => {
  const { store, fetcher, answers, clock } = begin()
  const read = store.read()
  await turn()
  answers[0]!.fail(new Error('gone'))
  await expect(read).rejects.toThrow('gone')
  // At 3000 after the failed read began, the kept error comes back; at 6000 the pause of 5000 is
  // over.
  clock.now += 3000
  await expect(store.read()).rejects.toThrow('gone')
  clock.now += 3000
  store.read().catch(() => {})
  await turn()
  expect(fetcher).toHaveBeenCalledTimes(2)
})

test('after a reset a late answer is dropped, but a lost session is still reported', async () => {
  const { store, answers } = begin()
  for (const end of [
    () => answers[0]!.give('somebody else’s'),
    () => answers[1]!.fail(new CampusApiError(401, '请先登录。')),
  ]) {
    const read = store.read()
    await turn()
    store.reset()
    end()
    await expect(read).rejects.toThrow(answers.length === 1 ? 'Session changed' : '请先登录。')
    expect(store.getSnapshot()).toMatchObject({ data: null, error: null, loading: false })
  }
})
