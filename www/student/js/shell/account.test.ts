// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import type { ExerciseSession } from '../../../../contracts/sports'
import { ApiError } from '../api'
import { app } from '../app'
import { loadSession, restoreServerSession, saveSession } from '../checkin/session'
import { localStore } from '../store'
import { buildLocalPreviewWorkspace } from './preview-workspace'

const server = vi.hoisted(() => ({
  epoch: 0,
  signedIn: true,
  workspaces: [] as { resolve(student: string): void; reject(error: Error): void }[],
  identity: async (): Promise<unknown> => ({}),
  preferences: {},
  save: vi.fn(async (_input: unknown, _key: string): Promise<unknown> => ({})),
}))

vi.mock('../api', async (original) => ({
  ...(await original<typeof import('../api')>()),
  hasApiSession: () => server.signedIn,
  currentApiSessionEpoch: () => server.epoch,
  isCurrentApiSessionEpoch: (epoch: number) => epoch === server.epoch,
  loadApiStudentIdentity: () => server.identity(),
  getMyPreferences: async () => server.preferences,
  updateMyPreferences: server.save,
  async logoutApi() {
    server.signedIn = false
    server.epoch += 1
  },
}))
vi.mock('../api/workspace', () => ({
  loadApiWorkspace: () =>
    new Promise((resolve, reject) =>
      server.workspaces.push({
        resolve: (name) =>
          resolve({
            workspace: { ...buildLocalPreviewWorkspace(), student: { id: name } },
            activeServerSession: null,
          }),
        reject,
      }),
    ),
}))

const identity = (user = {}) => ({
  me: { user: { status: 'ACTIVE', emailVerified: true, ...user } },
  student: { id: '2407318852', localOwnerId: 'u1' },
})
const preferences = { locale: 'zh-CN', pushEnabled: true, emailEnabled: false, version: 4 }
const asked = (times: number) => vi.waitFor(() => expect(server.workspaces).toHaveLength(times))

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue()
  app.logout()
  localStorage.clear()
  Object.assign(server, { signedIn: true, workspaces: [], identity: async () => identity(), preferences })
  server.save.mockReset()
  app.restoreRememberedSession()
})

test('the newer of two loads decides, and only it ends the waiting', async () => {
  await asked(1)
  const second = app.reloadApiWorkspace()
  await asked(2)
  server.workspaces[0]!.resolve('older')
  await new Promise((resolve) => setTimeout(resolve))
  expect([app.state.workspace.student.id, app.state.isLoading]).toEqual(['', true])
  server.workspaces[1]!.resolve('newer')
  expect(await second).toBe(true)
  expect([app.state.workspace.student.id, app.state.isLoading]).toEqual(['newer', false])
})

test('a load that ends after signing out changes nothing', async () => {
  await asked(1)
  app.logout()
  server.workspaces[0]!.resolve('somebody')
  await new Promise((resolve) => setTimeout(resolve))
  const { authenticated, isLoading, workspace } = app.state
  expect([authenticated, isLoading, workspace.student.id]).toEqual([false, false, ''])
})

test('a failed load keeps what was shown; a lost sign-in clears it', async () => {
  await asked(1)
  server.workspaces[0]!.resolve('2407318852')
  await vi.waitFor(() => expect(app.state.isLoading).toBe(false))

  const failing = app.reloadApiWorkspace()
  await asked(2)
  server.workspaces[1]!.reject(new Error('offline'))
  expect(await failing).toBe(false)
  expect([app.state.workspace.student.id, app.state.isShowingCachedData]).toEqual(['2407318852', true])

  const revoked = app.reloadApiWorkspace()
  await asked(3)
  Object.assign(server, { signedIn: false, epoch: server.epoch + 1 })
  server.workspaces[2]!.reject(new Error('revoked'))
  await revoked
  expect([app.state.authenticated, app.state.workspace.student.id, localStore.getSession()]).toEqual([
    false,
    '',
    null,
  ])
})

test('an exercise that another tab has taken up keeps its time, though this one heard of it long ago', async () => {
  await asked(1)
  server.workspaces[0]!.resolve('2407318852')
  await vi.waitFor(() => expect(app.state.isLoading).toBe(false))
  await import('../screens/checkin')
  const session: ExerciseSession = {
    id: 's1',
    enrollmentId: 'e1',
    status: 'IN_PROGRESS',
    version: 1,
    actualDurationSeconds: 600,
    startedAt: '2026-10-14T10:00:00Z',
  }
  app.state.workspace.activeServerSession = { ...session, actualDurationSeconds: 5 }
  const details = {
    creditType: 'general',
    sportType: 'running',
    customSportName: null,
    description: '',
  } as const
  saveSession('2407318852', restoreServerSession(session, details))
  app.followOtherTabs()
  window.dispatchEvent(new StorageEvent('storage', { key: 'kolu.student.web.exerciseSession.2407318852' }))
  await vi.waitFor(() => expect(app.ui.checkin?.draftScope).not.toBeUndefined())
  expect(loadSession('2407318852')).toMatchObject({ accumulatedMs: 600_000 })
})

test('a load refused for a maintenance that is over by the mode is tried again, but not on and on', async () => {
  await asked(1)
  server.workspaces[0]!.resolve('2407318852')
  const refusal = new ApiError(503, { code: 'SYSTEM_MAINTENANCE' })
  server.identity = async () => Promise.reject(refusal)
  const hear = async (mode: 'MAINTENANCE' | 'NORMAL') => {
    app.applySystemModeStatus({ ...app.state.systemModeStatus, mode })
    await vi.waitFor(() => expect(app.state.isLoading).toBe(false))
  }
  const load = vi.spyOn(app, 'reloadApiWorkspace')
  for (const mode of ['MAINTENANCE', 'NORMAL', 'MAINTENANCE', 'NORMAL'] as const) await hear(mode)
  expect(load).toHaveBeenCalledOnce()
  const later = vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 15_000)
  await hear('NORMAL')
  expect(load).toHaveBeenCalledTimes(2)
  load.mockRestore()
  later.mockRestore()
})

test('whose sign-in the server ended by any call stands at the way in and reads why', async () => {
  server.signedIn = false
  app.leaveEndedSignIn(new ApiError(403, { code: 'AUTH_ACCOUNT_DISABLED' }))
  expect([app.state.authenticated, app.state.dialog?.title]).toEqual([false, '无法执行此操作'])
  app.closeDialog()
  app.leaveEndedSignIn(new ApiError(401, { code: 'AUTH_REQUIRED' }))
  expect(app.state.dialog).toBeNull()
})

test('an address that isn’t bound yet asks for nothing but who the student is', async () => {
  server.identity = async () => identity({ emailVerified: false })
  expect(await app.reloadApiWorkspace()).toBe(true)
  expect([app.state.requiresContactBinding, app.state.workspace.student.id]).toEqual([true, '2407318852'])
  expect(app.state.workspace.courses).toEqual([])
})

test('once the code is used up, the student is signed in even if nothing could be loaded', async () => {
  app.state.authenticated = false
  server.identity = async () => Promise.reject(new Error('offline'))
  expect(await app.completeApiLogin()).toBe(false)
  expect([app.state.authenticated, app.state.isShowingCachedData]).toEqual([true, true])
  expect(app.state.lastError).not.toBeNull()
})

test('an unconfirmed language is asked for again under its own key, and no other before it', async () => {
  server.save.mockRejectedValueOnce(new Error('no answer'))
  await app.setAppLanguage('en')
  await app.setAppLanguage('zh')
  expect(app.ui.preferenceError?.code).toBe('PREFERENCE_PENDING')
  server.save.mockResolvedValueOnce({ locale: 'en', version: 5 })
  await app.setAppLanguage('en')
  expect(server.save).toHaveBeenCalledTimes(2)
  expect(server.save.mock.calls[1]).toEqual(server.save.mock.calls[0])
  expect([app.ui.preferenceIntent, document.documentElement.lang]).toEqual([null, 'en'])
  app.applyAppLanguage('zh')
})

test('a language follows preferences that another tab has changed', async () => {
  app.state.preferences = { locale: 'zh-CN', pushEnabled: false, emailEnabled: false, version: 3 }
  server.save.mockRejectedValueOnce(new ApiError(409, { code: 'CONFLICT_VERSION_MISMATCH' }))
  server.save.mockResolvedValueOnce({ locale: 'en', version: 5 })
  await app.setAppLanguage('en')
  expect(server.save.mock.calls.map(([input]) => input)).toMatchObject([
    { pushEnabled: false, expectedVersion: 3 },
    { pushEnabled: true, expectedVersion: 4 },
  ])
  expect([app.ui.preferenceError, document.documentElement.lang]).toEqual([null, 'en'])
  app.applyAppLanguage('zh')
})

test('a language chosen while the workspace was on its way stays', async () => {
  await asked(1)
  server.save.mockResolvedValueOnce({ ...preferences, locale: 'en', version: 5 })
  await app.setAppLanguage('en')
  server.workspaces[0]!.resolve('2407318852')
  await vi.waitFor(() => expect(app.state.isLoading).toBe(false))
  expect(document.documentElement.lang).toBe('en')
  app.applyAppLanguage('zh')
})

test('a language whose answer got lost may be changed again once a load has shown it', async () => {
  server.save.mockRejectedValueOnce(new Error('no answer'))
  await app.setAppLanguage('en')
  server.preferences = { ...preferences, locale: 'en', version: 5 }
  void app.reloadApiWorkspace()
  await asked(2)
  server.workspaces[1]!.resolve('2407318852')
  await vi.waitFor(() => expect(document.documentElement.lang).toBe('en'))
  server.save.mockResolvedValueOnce({ ...preferences, version: 6 })
  await app.setAppLanguage('zh')
  expect([app.ui.preferenceError, document.documentElement.lang]).toEqual([null, 'zh-CN'])
})
