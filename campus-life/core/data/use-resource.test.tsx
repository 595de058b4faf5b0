// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { listCache, mainStore } from './app-stores'
import { useResource } from './use-resource'

let root: Root
let draws: string[]
let answer: () => Response

beforeEach(() => {
  // React warns about `act` unless this global flag is set.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  vi.useFakeTimers()
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => answer()),
  )
  root = createRoot(document.createElement('div'))
  draws = []
  // A function and not one response, because a body can be read only once and each poll needs its
  // own. The stubbed `fetch` looks `answer` up when called, so a test can swap it midway.
  answer = () => Response.json({ shops: ['茶馆'] })
})
afterEach(async () => {
  await act(() => root.unmount())
  // The cache belongs to the module and outlives the root. Without this the next test would start
  // with the shops already known, and its first draw would not be '…'.
  listCache.reset()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

interface Props {
  path?: string
  interval?: number
  keepsLast?: boolean
}

function Shops({ path = '/api/shops', ...options }: Props) {
  const { data, error, loading, busy } = useResource<{ shops: string[] }>(path, options)
  // One entry per render, with the parts that don't apply left out: '茶馆 busy' is an old list while
  // another is on its way.
  draws.push([loading && '…', data?.shops.join(), busy && 'busy', error].filter(Boolean).join(' '))
  return null
}
const show = (props: Props = {}) => act(async () => root.render(<Shops {...props} />))
const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))

test('a poll that brings nothing new draws nothing, and a broken line leaves what was known', async () => {
  await show({ interval: 10_000 })
  await pass(30_000)
  // One read on mounting and three polls, at 10, 20 and 30 seconds.
  expect(fetch).toHaveBeenCalledTimes(4)
  expect(draws).toEqual(['…', '茶馆'])

  answer = () => Response.json({ message: '请稍后。' }, { status: 500 })
  // Two polls fail here, but the second brings the same message and status, so only one draw is
  // added.
  await pass(20_000)
  expect(draws).toEqual(['…', '茶馆', '茶馆 请稍后。'])
  answer = () => Response.json({ shops: ['茶馆'] })
  await pass(10_000)
  expect(draws.slice(3)).toEqual(['茶馆'])
})

test('what is gone is no longer shown, nor does it return with the next try', async () => {
  await show({ interval: 10_000 })
  answer = () => Response.json({ message: '店铺已经关闭。' }, { status: 404 })
  // Polls at 10 and 20 seconds both get the 404. The first takes the list away, and the second
  // draws nothing, not even while it is loading.
  await pass(25_000)
  expect(draws).toEqual(['…', '茶馆', '店铺已经关闭。'])
})

test('coming back shows a list at once and reads it again; so does a change', async () => {
  await show()
  await act(async () => root.render(null))
  await pass(11_000)
  draws = []
  await show()
  expect(draws).toEqual(['茶馆'])
  expect(fetch).toHaveBeenCalledTimes(2)

  // The answer has to differ, since reading the same shops again would add no draw.
  answer = () => Response.json({ shops: ['茶馆', '书店'] })
  await act(async () => mainStore.changed())
  expect(draws).toEqual(['茶馆', '茶馆,书店'])
  expect(fetch).toHaveBeenCalledTimes(3)
})

test('with another filter the old list stays, busy, until the new one is there', async () => {
  await show({ keepsLast: true })
  answer = () => Response.json({ shops: ['书店'] })
  await show({ keepsLast: true, path: '/api/shops?category=book' })
  expect(draws).toEqual(['…', '茶馆', '茶馆 busy', '书店'])
})

test('a list in use is never dropped to make room', async () => {
  await show()
  for (let page = 0; page < 70; page += 1) await listCache.read(`/api/shops?page=${page}`)
  answer = () => Response.json({ shops: [] })
  await act(async () => mainStore.changed())
  // An empty list joins to an empty string, so this shows that the mounted list still got the new
  // answer after 70 other reads.
  expect(draws.at(-1)).toBe('')
})
