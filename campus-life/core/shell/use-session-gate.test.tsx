// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { appWorkspaceStore } from '../data/app-stores'
import { useWorkspace } from '../data/use-workspace'
import { useSessionGate } from './use-session-gate'

/**
 * Called on each render of Page, so its calls count the draws.
 */
const drawn = vi.fn()

function Page() {
  drawn()
  useSessionGate('/v2', 'first')
  useWorkspace()
  return null
}

test('reading the workspace again without news draws nothing', async () => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  const account = { id: 'wen', roles: ['student'], name: '闻溪' }
  const capabilities = { alumniInteraction: 'open', alumniStatus: 'student' }
  // Every read gets a fresh Response and so new objects with equal content; comparing them by
  // identity alone would draw again.
  vi.stubGlobal('fetch', async () => Response.json({ account, capabilities, entities: [{ id: 'run' }] }))
  const root = createRoot(document.createElement('div'))
  await act(async () => root.render(<Page />))
  await act(() => appWorkspaceStore.refresh())
  // Mounting and the first refresh may draw as they like; counting starts here, with the data
  // already in the store.
  drawn.mockClear()
  await act(() => appWorkspaceStore.refresh())
  expect(drawn).not.toHaveBeenCalled()
  await act(() => root.unmount())
  vi.unstubAllGlobals()
})
