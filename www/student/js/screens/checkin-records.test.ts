/*
 * Checks how record pages are merged into the workspace and grouped by day, with the two server
 * reads replaced by mocks whose answers the tests queue. The host is a bare object with an empty
 * render, so the tests judge the workspace and the check-in state, not the page.
 */
import { expect, test, vi } from 'vitest'
import type { ExerciseRecord, ProofTodo } from '../../../../contracts/sports'
import type { ExerciseRecordView } from '../api'
import { listMyRecordPage, listOwnProofTodos } from '../api/resources'
import type { CheckinHost } from '../checkin/checkin-host'
import { checkinState } from '../checkin/checkin-state'
import { buildLocalPreviewWorkspace } from '../shell/preview-workspace'
import { byDay, reloadRecordList } from './checkin-records'

vi.mock('../api/resources', async (load) => ({
  ...(await load<object>()),
  listMyRecordPage: vi.fn(),
  listOwnProofTodos: vi.fn(),
}))

/**
 * One server page of submitted records with the given ids; next is the cursor to the page after
 * it, null at the end.
 */
const page = (next: string | null, ...ids: string[]) => ({
  data: ids.map((id) => ({ id, status: 'SUBMITTED', businessDate: '2026-10-14' }) as ExerciseRecord),
  meta: { requestId: '', pagination: { nextCursor: next } },
})

test('an older page joins only the list that it continues, one load at a time', async () => {
  const workspace = { ...buildLocalPreviewWorkspace(), records: [], recordNextCursor: null }
  const app = { state: { workspace }, ui: {}, render() {}, isApiMode: () => true } as unknown as CheckinHost
  const shown = () => app.state.workspace.records.map(({ id }) => id)
  const answers = vi.mocked(listMyRecordPage)

  answers.mockResolvedValueOnce(page('b', 'r1', 'r2'))
  await reloadRecordList(app)
  answers.mockResolvedValueOnce(page('c', 'r2', 'r3'))
  // The second call finds the first still loading and returns, so the mock counts two calls, not
  // three. The page repeats r2, which must not appear twice.
  await Promise.all([reloadRecordList(app, true), reloadRecordList(app, true)])
  expect(shown()).toEqual(['r1', 'r2', 'r3'])
  expect(answers).toHaveBeenCalledTimes(2)

  answers.mockResolvedValueOnce(page(null, 'r4'))
  // Runs up to its request with cursor 'c' before the next line replaces the workspace. The cursor
  // there is 'new' when the answer comes, so r4 is dropped.
  const late = reloadRecordList(app, true)
  app.state.workspace = { ...app.state.workspace, records: [], recordNextCursor: 'new' }
  await late
  expect(shown()).toEqual([])
  expect(checkinState(app).loadingRecords).toBe(false)
})

test('requests for more evidence that are new come with the records, those of another class do not', async () => {
  const workspace = { ...buildLocalPreviewWorkspace(), records: [], proofTodos: [{ recordId: 'old' }] }
  const app = { state: { workspace }, ui: {}, render() {}, isApiMode: () => true } as unknown as CheckinHost
  const { meta, data } = page(null, 'new')
  const asked = data.map((record): ExerciseRecord => ({ ...record, workflowStage: 'AWAITING_SUPPLEMENT' }))
  vi.mocked(listMyRecordPage).mockResolvedValueOnce({ meta, data: asked })
  // 'old' is known already and 'new' is among the loaded records; 'elsewhere' is neither and is
  // filtered out.
  const items = ['old', 'new', 'elsewhere'].map((recordId) => ({ recordId }) as ProofTodo)
  vi.mocked(listOwnProofTodos).mockResolvedValueOnce({ items })
  await reloadRecordList(app)
  // reloadRecordList does not wait for the requests, hence the polling.
  await vi.waitFor(() => expect(workspace.proofTodos).toEqual([{ recordId: 'old' }, { recordId: 'new' }]))
})

test('records stand under their day, newest first; those without one come last', () => {
  const record = (id: string, businessDate: string, submittedAt: string) =>
    ({ id, businessDate, submittedAt }) as ExerciseRecordView
  // 'entered later' has no business date and takes its day from submittedAt; 'none' has neither
  // and gets the empty day.
  const days = byDay([
    record('none', '', ''),
    record('early', '2026-10-13', '2026-10-13 08:00'),
    record('late', '2026-10-13', '2026-10-13 19:00'),
    record('entered later', '', '2026-10-14 09:00'),
  ])
  expect(days.map(([day, records]) => [day, ...records.map(({ id }) => id)])).toEqual([
    ['2026-10-14', 'entered later'],
    ['2026-10-13', 'late', 'early'],
    ['', 'none'],
  ])
})
