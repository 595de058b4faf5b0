// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { resetSession } from '../core'
import { useCommunitySocial } from './use-community-social'

let root: Root
let draws: string[]
let answer: (list: string) => Response
/**
 * Set on each draw of Person, so that a test can call the hook's refresh from outside.
 */
let refresh: () => void

beforeEach(() => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  // The base address only makes the relative path parseable. The requested list comes back as the
  // one person's id, so a draw tells which list was read.
  vi.stubGlobal(
    'fetch',
    vi.fn(async (path: string) => answer(new URL(path, 'http://a.example').searchParams.get('list')!)),
  )
  root = createRoot(document.createElement('div'))
  draws = []
  answer = (list) => Response.json({ profile: { id: 'lu-zhou', name: '阿舟' }, people: [{ id: list }] })
})
afterEach(async () => {
  // Unmounting comes first, so the hook aborts its read and drops its listener while the stub is
  // still in place.
  await act(() => root.unmount())
  resetSession()
  vi.unstubAllGlobals()
})

function Person({ list }: { list: string }) {
  const { data, error, loading, refresh: again } = useCommunitySocial('lu-zhou', list)
  refresh = again
  const people = data?.people?.map(({ id }) => id).join()
  draws.push([data?.profile.name, people, loading && '…', error].filter(Boolean).join(' '))
  return null
}
const show = (list: string) => act(async () => root.render(<Person list={list} />))

test('the profile stays while another of its lists is read, and an answer like the last draws nothing', async () => {
  await show('following')
  await show('followers')
  // The third draw has the name but no people: the person is the same, the list is not.
  expect(draws).toEqual(['…', '阿舟 following', '阿舟 …', '阿舟 followers'])
  draws = []
  await act(async () => refresh())
  // This one draw comes from the refresh counter; the equal answer adds none.
  expect(draws).toEqual(['阿舟 followers'])
})

test('a failure takes the profile away until a read succeeds', async () => {
  await show('following')
  const works = answer
  answer = () => Response.json({ message: '没有这位同学。' }, { status: 404 })
  await act(async () => refresh())
  // The failure drops the held page, so its key no longer matches and the loading mark shows
  // beside the error.
  expect(draws.at(-1)).toBe('… 没有这位同学。')
  answer = works
  await act(async () => refresh())
  expect(draws.at(-1)).toBe('阿舟 following')
})
