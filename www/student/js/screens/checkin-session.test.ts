// @vitest-environment happy-dom
import 'fake-indexeddb/auto'
import { beforeEach, expect, test, vi } from 'vitest'
import type { ExerciseSession } from '../../../../contracts/sports'
import { ApiError, ClientTransportError } from '../api'
import type { CheckinHost } from '../checkin/checkin-host'
import { checkinState } from '../checkin/checkin-state'
import { isLive, loadSession, restoreServerSession, saveSession, sessionDurationMs } from '../checkin/session'
import { buildLocalPreviewWorkspace } from '../shell/preview-workspace'
import { checkinActions, checkinTick, restoreCheckinContinuity } from './checkin'

/**
 * Hoisted because vi.mock is moved above the imports, and its factory needs these functions to
 * exist by then. The remaining exports of the module stay real.
 */
const server = vi.hoisted(() => ({
  getServerSession: vi.fn(),
  getActiveSession: vi.fn(),
  startServerSession: vi.fn(),
  pauseServerSession: vi.fn(),
  resumeServerSession: vi.fn(),
  finishServerSession: vi.fn(),
  listMyRecords: vi.fn(async (): Promise<object[]> => []),
  getRecordEvidenceContext: vi.fn(),
}))
vi.mock('../api/resources', async (original) => ({ ...(await original<object>()), ...server }))

/**
 * The server's view of a running exercise: ten minutes done of at most one hour, at version 1.
 * Tests override single fields to show what the server knows by then.
 */
const session: ExerciseSession = {
  id: 's1',
  enrollmentId: 'preview-enrollment',
  status: 'IN_PROGRESS',
  version: 1,
  actualDurationSeconds: 600,
  maximumDurationSeconds: 3600,
  startedAt: '2026-10-14T10:00:00Z',
}
const details = {
  creditType: 'course',
  sportType: 'badminton',
  customSportName: null,
  description: '',
} as const
/**
 * Two kinds of failure: a lost answer leaves open whether the server acted, while a 409 with a
 * code is a definite no.
 */
const lost = () => new ClientTransportError()
const refused = (code: string) => new ApiError(409, { code })

let app: CheckinHost
const owner = () => app.state.workspace.student.id
/**
 * The locally stored session, or null when isLive rejects it; read afresh at each call because the
 * actions save new states.
 */
const mirror = () => {
  const stored = loadSession(owner())
  return isLive(stored) ? stored : null
}
const run = (action: string) =>
  checkinActions[action]!(app, document.createElement('button') as never, new Event('click'))

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {}) // failures are reported there
  // The reset also drops answers queued with the Once methods, so one that a test left unused
  // can't reach the next. The empty record list is then set again.
  for (const call of Object.values(server)) call.mockReset()
  server.listMyRecords.mockResolvedValue([])
  localStorage.clear()
  const state = {
    workspace: buildLocalPreviewWorkspace(),
    authenticated: true,
    isLoading: false,
    dialog: null,
    notificationSheetOpen: false,
  }
  app = {
    state,
    ui: {},
    overlay: { healthReminderAck: true },
    _viewport: document.body,
    actions: checkinActions,
    isApiMode: () => true,
    isLocalPreview: () => false,
    isWriteAllowed: () => true,
    hasActiveEnrollment: () => true,
    screenKey: () => 'tab-checkin',
    render() {},
    showDialog(dialog) {
      state.dialog = dialog as never
    },
  } as Partial<CheckinHost> as CheckinHost
})

/**
 * Puts the session in place as one restored from the server, without going through checkin.start.
 */
const begin = (status: ExerciseSession['status'] = 'IN_PROGRESS') =>
  saveSession(owner(), restoreServerSession({ ...session, status }, details))

// pause and reads are the server's answers in order. In the second case a pause is refused, the
// read finds version 3, and the repeated pause is answered with version 4. The first case needs no
// repeat, since the read already shows PAUSED; its 480 seconds become 480,000 ms.
test.each([
  {
    name: 'another device paused before',
    pause: [refused('CONFLICT_VERSION_MISMATCH')],
    reads: [{ ...session, status: 'PAUSED', version: 2, actualDurationSeconds: 480 }],
    expected: { phase: 'paused', accumulatedMs: 480_000, serverVersion: 2 },
  },
  {
    name: 'the session has a newer version',
    pause: [refused('CONFLICT_VERSION_MISMATCH'), { ...session, status: 'PAUSED', version: 4 }],
    reads: [{ ...session, version: 3 }],
    expected: { phase: 'paused', serverVersion: 4 },
  },
  {
    name: 'it is refused twice',
    pause: [refused('CONFLICT_VERSION_MISMATCH'), refused('CONFLICT_VERSION_MISMATCH')],
    reads: [{ ...session, version: 3 }],
    expected: { phase: 'active', serverVersion: 1 },
  },
  {
    name: 'only the answer got lost',
    pause: [lost()],
    reads: [{ ...session, status: 'PAUSED', version: 2 }],
    expected: { phase: 'paused', serverVersion: 2 },
  },
  { name: 'there is no line at all', pause: [lost()], reads: [lost()], expected: { phase: 'active' } },
])('a pause when $name', async ({ pause, reads, expected }) => {
  begin()
  for (const answer of pause) {
    if (answer instanceof Error) server.pauseServerSession.mockRejectedValueOnce(answer)
    else server.pauseServerSession.mockResolvedValueOnce(answer)
  }
  for (const answer of reads) {
    if (answer instanceof Error) server.getServerSession.mockRejectedValueOnce(answer)
    else server.getServerSession.mockResolvedValueOnce(answer)
  }
  // Not awaited yet: the next line sees the state before the server has answered, which must be
  // paused already. A failed pause has to take this back.
  const done = run('checkin.pause')
  expect(mirror()?.phase).toBe('paused') // at once
  await done
  expect(mirror()).toMatchObject(expected)
  // The length of pause is also the limit on attempts: after a second refusal no third one
  // follows.
  expect(server.pauseServerSession).toHaveBeenCalledTimes(pause.length)
  expect(app.state.dialog === null).toBe(expected.phase === 'paused')
})

test('a pause of unknown outcome is asked about until an answer comes', async () => {
  begin()
  server.pauseServerSession.mockRejectedValueOnce(lost())
  // The first read fails too, so the action gives up with the dialog; the second answer is left
  // for the tick.
  server.getServerSession
    .mockRejectedValueOnce(lost())
    .mockResolvedValueOnce({ ...session, status: 'PAUSED', version: 2 })
  await run('checkin.pause')
  expect(app.state.dialog?.title).toBe('暂停失败')
  checkinTick(app)
  await vi.waitFor(() => expect(mirror()?.phase).toBe('paused'))
  expect([app.state.dialog, checkinState(app).unsettled]).toEqual([null, null])
})

test('an exercise at its longest time ends; one that only a wrong clock brought there goes on', async () => {
  begin()
  const stored = mirror()!
  // Three hours since the last resume exceed the one-hour maximum by the local clock, so the tick
  // has to act. The server reports 900 seconds, and that figure wins.
  saveSession(owner(), { ...stored, lastResumedAt: Date.now() - 3 * 3_600_000 })
  server.getServerSession.mockResolvedValueOnce({ ...session, actualDurationSeconds: 900 })
  checkinTick(app)
  await vi.waitFor(() => expect(checkinState(app).sessionTransitioning).toBe(false))
  // Rounded to seconds because the exercise runs on while the test measures it.
  expect(Math.round(sessionDurationMs(mirror()) / 1000)).toBe(900)
  expect(server.finishServerSession).not.toHaveBeenCalled()

  saveSession(owner(), { ...mirror()!, lastResumedAt: Date.now() - 3 * 3_600_000 })
  const ended = { ...session, status: 'COMPLETED', version: 2, actualDurationSeconds: 3600 }
  // This time the server itself says COMPLETED at 3600 seconds, so the local session ends with
  // 3,600,000 ms.
  server.getServerSession.mockResolvedValue(ended)
  checkinTick(app)
  await vi.waitFor(() =>
    expect(mirror()).toMatchObject({ phase: 'finished', activeDurationMillis: 3_600_000 }),
  )
})

test('a double press starts once, and a start whose answer got lost is found again', async () => {
  server.startServerSession.mockRejectedValue(lost())
  server.getActiveSession.mockResolvedValue(session)
  // Both presses happen before any answer. The start request fails, and the active session found
  // afterwards supplies the id and the start time.
  await Promise.all([run('checkin.start'), run('checkin.start')])
  expect(server.startServerSession).toHaveBeenCalledTimes(1)
  expect(mirror()).toMatchObject({
    phase: 'active',
    serverId: 's1',
    startedAt: Date.parse(session.startedAt),
  })
})

test('a start that another session forbids offers to take that one up', async () => {
  server.startServerSession.mockRejectedValue(refused('SESSION_ALREADY_ACTIVE'))
  server.getActiveSession.mockResolvedValue(session)
  await run('checkin.start')
  await vi.waitFor(() => expect(app.state.workspace.activeServerSession).toEqual(session))
  expect(app.state.dialog).toMatchObject({ title: '已有运动正在进行', dismissible: false })
})

test.each([
  ['checkin.abandon', 'checkin.abandonConfirm'],
  ['checkin.requestFinish', 'checkin.confirmFinish'],
])('%s asks about one exercise, and its answer ends no later one', async (ask, confirm) => {
  begin('PAUSED')
  await run(ask)
  // The exercise changes between question and answer: s1 was asked about, s2 is now stored. The
  // confirmation must leave s2 running, ask the server nothing and close the dialog.
  saveSession(owner(), restoreServerSession({ ...session, id: 's2' }, details))
  await run(confirm)
  expect(mirror()).toMatchObject({ serverId: 's2', phase: 'active' })
  expect(server.getServerSession).not.toHaveBeenCalled()
  expect(app.state.dialog).toBeNull()
})

const photo = { id: 'd1', type: 'image', fileName: 'net.jpg', byteCount: 3, url: '', blob: new Blob(['net']) }

test('a photo for which the phone had no room outlives the end that came by itself', async () => {
  begin()
  const ui = checkinState(app)
  // The photo is placed in memory alone and not in the phone's store, so reloading the drafts from
  // there at the end would lose it.
  Object.assign(ui, { draftScope: 's1', drafts: [photo] })
  server.getServerSession.mockResolvedValue({ ...session, status: 'COMPLETED', version: 2 })
  await run('checkin.requestFinish')
  await run('checkin.confirmFinish')
  await vi.waitFor(() => expect(server.listMyRecords).toHaveBeenCalled())
  expect(mirror()?.phase).toBe('finished')
  expect(ui.drafts).toEqual([photo])
})

test('that another device has submitted it is still said after the load that follows', async () => {
  begin()
  saveSession(owner(), { ...mirror()!, phase: 'finished' })
  const ui = checkinState(app)
  Object.assign(ui, { draftScope: 's1', drafts: [photo] })
  server.listMyRecords.mockResolvedValue([{ id: 'r1', sessionId: 's1', status: 'SUBMITTED' }])
  server.getRecordEvidenceContext.mockResolvedValue({ mediaIds: [] })
  // The reload runs the real restoreCheckinContinuity, since that step could overwrite the notice
  // set before it.
  const load = vi.fn(() => restoreCheckinContinuity(app))
  Object.assign(app, { reloadApiWorkspace: load })
  await run('checkin.submit')
  // Waits for the promise that the reload returned, so the notice is checked after the restoring
  // and not before.
  await load.mock.results[0]!.value
  expect(loadSession(owner())?.phase).toBe('submitted')
  expect(ui.mediaNotice).toContain('由其他设备提交')
})
