// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { CampusApiError } from './errors'
import { createSessionWorkspaceStore, WORKSPACE_UPDATED_EVENT } from './session-workspace-store'

const account = { id: 'wen', roles: ['student'], name: '闻溪' }
/**
 * Lets pending promise callbacks and queued microtasks finish before the test goes on.
 */
const turn = () => new Promise((resolve) => setTimeout(resolve))

/**
 * By default both requests succeed for the same account; tests override one of them to bring about
 * a loss, a refusal or another account.
 */
function begin() {
  const session = vi.fn(async (): Promise<object> => ({ account }))
  const workspace = vi.fn(async (): Promise<object> => ({ account, entities: [], capabilities: {} }))
  const forget = vi.fn()
  const store = createSessionWorkspaceStore(session as never, workspace as never, forget)
  return { store, session, workspace, forget }
}

test('a lost session becomes the anonymous one and still reaches the reader', async () => {
  const { store, session, forget } = begin()
  session.mockRejectedValue(new CampusApiError(401, '请先登录。'))
  await expect(store.session.read()).rejects.toThrow('请先登录。')
  expect(store.session.getSnapshot()).toMatchObject({ data: { account: null }, error: null, loading: false })
  // The failed read resets both stores itself and so calls this once; the error still rejects the
  // read but is not kept in the emptied state.
  expect(forget).toHaveBeenCalledOnce()
})

test('who must first give a name stays signed in', async () => {
  const { store, workspace } = begin()
  await store.session.read()
  // This 403 refuses the workspace but does not end the session, so the account that was read
  // before must remain.
  workspace.mockRejectedValue(new CampusApiError(403, '请先完善姓名。', 'ACCOUNT_NAME_REQUIRED'))
  await expect(store.workspace.read()).rejects.toThrow()
  expect(store.session.getSnapshot().data?.account?.id).toBe('wen')
})

test('another account empties what the first one saw', async () => {
  const { store, session, forget } = begin()
  await store.session.read()
  await store.workspace.read()
  // The first session is still fresh, so without force the store would answer from memory and not
  // see the new id.
  session.mockResolvedValue({ account: { ...account, id: 'lan' } })
  await store.session.read({ force: true })
  expect(forget).toHaveBeenCalledOnce()
  expect(store.workspace.getSnapshot().data).toBeNull()
})

test('several changes in one turn make a store in use read once, and one that rests not at all', async () => {
  const used = begin()
  const resting = begin()
  const release = used.store.retainWorkspace()
  await turn()
  used.store.changed()
  // changed() has already sent this event once. The second one falls into the same turn, before
  // the waiting refresh has run, so both lead to one read: one on retaining and one here make two.
  window.dispatchEvent(new Event(WORKSPACE_UPDATED_EVENT))
  await turn()
  expect(used.workspace).toHaveBeenCalledTimes(2)
  expect(resting.workspace).not.toHaveBeenCalled()

  // With its last user gone the store no longer listens, so the change marks the value as stale
  // without fetching.
  release()
  used.store.changed()
  await turn()
  expect(used.workspace).toHaveBeenCalledTimes(2)
})

test('a workspace that is refused is asked for again after half a minute, not each second', async () => {
  vi.useFakeTimers()
  const { store, workspace } = begin()
  workspace.mockRejectedValue(new CampusApiError(403, '没有权限。'))
  // The wish for 10 seconds is raised to the minimum of 30. A failed read has no age to subtract,
  // so the second request comes at 30 seconds, between the two checks.
  const release = store.retainWorkspace(10_000)
  await vi.advanceTimersByTimeAsync(29_000)
  expect(workspace).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(2000)
  expect(workspace).toHaveBeenCalledTimes(2)
  release()
  vi.useRealTimers()
})

test('signing out in another tab is noticed here', async () => {
  const { store, session } = begin()
  const release = store.retainSession()
  await turn()
  session.mockRejectedValue(new CampusApiError(401, '请先登录。'))
  // Stands for another tab writing the epoch. The store empties itself and asks again because the
  // session is retained, and the 401 then makes it anonymous.
  window.dispatchEvent(Object.assign(new Event('storage'), { key: 'quelmaris.session-epoch' }))
  await turn()
  expect(store.session.getSnapshot().data).toEqual({ account: null })
  release()
})
