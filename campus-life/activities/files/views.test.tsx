// @vitest-environment happy-dom
import { act, type ReactNode } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useActivityViewBeacon } from './view-beacon'
import { useActivityViewCounts } from './view-counts'

let root: Root
let answer: (ids: string[]) => Response | Promise<Response>
/**
 * Takes the place of fetch and replies with whatever the test has put into answer. The host only
 * completes the path so that URL can parse it.
 */
const calls = vi.fn(async (path: string, options?: RequestInit) => {
  void options
  return answer(new URL(path, 'http://a.example').searchParams.getAll('id'))
})

beforeEach(() => {
  vi.useFakeTimers()
  // Tells React that updates are wrapped in act; without it they would log warnings.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  vi.stubGlobal('fetch', calls)
  root = createRoot(document.createElement('div'))
})
afterEach(async () => {
  // Comes first, so that the cleanups still meet the fake timers and the stubbed fetch.
  await act(() => root.unmount())
  calls.mockClear()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})
const show = (content: ReactNode) => act(async () => root.render(content))
const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time))

function Opened({ activity }: { activity: string }) {
  useActivityViewBeacon(activity, 'lin-yushi')
  return null
}

test.each([
  ['a refusal is final', () => Response.json({}, { status: 404 }), 1],
  ['a stumbling backend is told twice more', () => Response.json({}, { status: 503 }), 3],
  ['so is one that was not reached', () => Promise.reject(new TypeError('offline')), 3],
])('a view counts once: %s', async (_, outcome, sends) => {
  answer = outcome
  await show(<Opened activity="run" />)
  // The repeats wait 500 and 1000 ms, so 5 seconds would also reveal one too many.
  await wait(5000)
  expect(calls).toHaveBeenCalledTimes(sends)
  // A single distinct body means that the repeats carry the same openId.
  expect(new Set(calls.mock.calls.map(([, options]) => options?.body)).size).toBe(1)
})

test('whoever leaves is not counted later', async () => {
  answer = () => Response.json({}, { status: 503 })
  await show(<Opened activity="run" />)
  // The empty activity triggers the cleanup of the effect before, which drops the repeat that was
  // waiting.
  await show(<Opened activity="" />)
  await wait(5000)
  expect(calls).toHaveBeenCalledTimes(1)
})

let views: ReturnType<typeof useActivityViewCounts>
function Counts({ ids }: { ids: string[] }) {
  views = useActivityViewCounts(ids)
  return null
}

test('views are read by the hundred, once for the same activities, and a failure leaves none', async () => {
  const ids = Array.from({ length: 250 }, (_, index) => `a${index}`)
  // Each id gets the size of its request as its count, which shows the batch it was in.
  const works = (asked: string[]) =>
    Response.json({ counts: Object.fromEntries(asked.map((id) => [id, asked.length])) })
  answer = works
  await show(<Counts ids={ids} />)
  await wait(100)
  expect(Object.keys(views.counts)).toHaveLength(250)
  // A repeated id and the reversed order lead to the same key, so the three calls from before stay
  // three.
  await show(<Counts ids={[...ids, 'a1'].reverse()} />)
  expect(calls).toHaveBeenCalledTimes(3)

  // Only the last batch, the one of 50, fails, yet the counts of the other 200 must go too.
  answer = (asked) =>
    asked.length === 50 ? Response.json({ message: '坏了' }, { status: 500 }) : works(asked)
  await act(async () => views.refresh())
  await wait(100)
  expect(views).toMatchObject({ counts: {}, error: '坏了' })
  answer = works
  await act(async () => views.refresh())
  await wait(100)
  // Sorted as text, a1 is second and falls into a full batch, hence 100.
  expect(views).toMatchObject({ error: '', counts: { a1: 100 } })
})
