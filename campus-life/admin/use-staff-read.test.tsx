// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { afterEach, expect, test, vi } from 'vitest'
import { GOVERNANCE_CHANGE } from '../community'
import { useStaffRead } from './use-staff-read'

afterEach(() => vi.unstubAllGlobals())

const Cases = () =>
  useStaffRead<{ cases: string }>('/api/admin/community/cases', { scope: 'cases' }).data?.cases

test('what happens while a list is on its way is in the list all the same', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  // One resolver for each request, in the order they were sent, so the test decides when each is
  // answered.
  const answers: ((cases: string) => void)[] = []
  vi.stubGlobal(
    'fetch',
    vi.fn(() => new Promise((resolve) => answers.push((cases) => resolve(Response.json({ cases }))))),
  )
  const root = createRoot(document.body)
  await act(async () => root.render(<Cases />))
  // The change arrives while the first request is still open. It has to send a second one, or
  // answers[1] wouldn't exist, and the later answer has to be what stays on the page.
  await act(async () => window.dispatchEvent(new CustomEvent(GOVERNANCE_CHANGE, { detail: ['cases'] })))
  await act(async () => answers[0]!('待认领'))
  await act(async () => answers[1]!('已处理'))
  expect(document.body.textContent).toBe('已处理')
  await act(async () => root.unmount())
})
