/*
 * Drives the adding, deleting and following of evidence through an in-memory IndexedDB and a host
 * cut down to a few members. Cases start an addition, often change something while it runs, and
 * then compare the list on the check-in state with the draft store or the shown error. The
 * database and the spy on put are shared by all cases in order, so rows left by one are there for
 * the next, while createHost gives each case fresh ui and state objects.
 */
import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'
import type { ProofTodo } from '../../../../contracts/sports'
import type { CheckinHost } from '../checkin/checkin-host'
import { accountId, checkinState } from '../checkin/checkin-state'
import {
  clearProofDrafts,
  loadProofDrafts,
  type ProofDraft,
  UNSTARTED,
} from '../checkin/media/checkin-drafts'
import { buildLocalPreviewWorkspace } from '../shell/preview-workspace'
import { addDraftFromFile, photosAdded } from './checkin-add-photo'
import { deletionActions, isRetainedEvidenceLocked } from './checkin-delete-photo'
import { historyActions } from './checkin-past-exercise'
import { followEvidence } from './checkin-transfer'

/**
 * The case above 10 MB puts 10,485,760 zero bytes before the last two of these, which makes
 * 10,485,771 bytes with the same start and end.
 */
const jpeg = [0xff, 0xd8, 0xff, 0xda, 0, 4, 1, 2, 10, 0xff, 0xd9]
const photo = () => new File([new Uint8Array(jpeg)], 'IMG_1.jpg', { type: 'image/jpeg' })

function createHost() {
  const workspace = { ...buildLocalPreviewWorkspace(), proofTodos: [{ recordId: 'r1' } as ProofTodo] }
  const host = {
    state: { workspace, dialog: null },
    ui: {},
    render: vi.fn(),
    // Dialogs land on the state itself, so that the deletion case can read from it whether one is
    // still open.
    showDialog: (dialog: object) => Object.assign(host.state, { dialog }),
    closeDialog: () => Object.assign(host.state, { dialog: null }),
  }
  return host as unknown as CheckinHost
}

vi.spyOn(console, 'error').mockImplementation(() => {})

/** Name of a store for which the phone has no room. */
let full = ''
/**
 * Taken before the spy is set: calling the prototype's put from inside the mock would call the
 * mock again without end.
 */
const { put } = IDBObjectStore.prototype
vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, ...row) {
  if (this.name === full) throw new DOMException('No room', 'QuotaExceededError')
  return put.apply(this, row)
})

// The last column is a part of the expected message. The GIF has an empty name, so its row also
// checks the general label that takes the place of a file name.
test.each<[string, ProofDraft['type'], File, string]>([
  [
    'words in the name of a photo',
    'image',
    new File(['words'], 'a.jpg', { type: 'image/jpeg' }),
    '「a.jpg」无法在',
  ],
  [
    'words in the name of a PNG',
    'image',
    new File(['words'], 'a.png', { type: 'image/png' }),
    '「a.png」无法在',
  ],
  ['a GIF', 'image', new File(['GIF89a'], '', { type: 'image/gif' }), '「图片文件」无法在'],
  [
    'a photo above 10 MB',
    'image',
    new File(
      [...[jpeg.slice(0, -2), Array(10_485_760), jpeg.slice(-2)].map((part) => new Uint8Array(part))],
      'b.jpg',
    ),
    '「b.jpg」超过单张图片 10MB 上限。',
  ],
  ['an empty video', 'video', new File([], 'c.mp4', { type: 'video/mp4' }), '视频为空或超过 200MB'],
  ['words in the name of a video', 'video', new File(['some words'], 'c.mp4'), '无法识别视频文件'],
])('%s is refused in words', async (_name, type, file, words) => {
  const app = createHost()
  await addDraftFromFile(app, file, type)
  expect(checkinState(app)).toMatchObject({ drafts: [], captureError: expect.stringContaining(words) })
})

test('a photo belongs to what it was taken for, whatever the student does meanwhile', async () => {
  const app = createHost()
  // Not awaited on purpose: the call runs up to its first wait, so it has read its scope before
  // the next statement moves the focus.
  void addDraftFromFile(app, photo(), 'image')
  checkinState(app).focusProofRecordId = 'r1'
  await photosAdded(app)
  expect(checkinState(app).drafts).toEqual([])
  // The photo was stored under the scope it started with, though the page no longer lists it.
  expect(await loadProofDrafts(accountId(app), 'pending')).toHaveLength(1)
})

/**
 * The action's promise is dropped, so photosAdded alone has to do the waiting.
 */
const chooseForPast = (app: CheckinHost, ...files: File[]) =>
  void historyActions['checkin.historyFiles']!(app, { files } as never, new Event('change'))

test('a submission waits for every photo that was chosen for a past exercise, and hears of one that was refused', async () => {
  const app = createHost()
  const exercise = JSON.stringify({ phase: 'finished', recordOrigin: 'HISTORICAL' })
  vi.stubGlobal('localStorage', { getItem: () => exercise })
  chooseForPast(app, new File(['words'], 'a.jpg', { type: 'image/jpeg' }), photo(), photo())
  await photosAdded(app)
  vi.unstubAllGlobals()
  // Three files were chosen and the first was refused: the other two are listed, and their success
  // doesn't wipe out its message.
  expect(checkinState(app).drafts).toHaveLength(2)
  expect(checkinState(app).captureError).toContain('「a.jpg」无法在')
})

test('photos of a past exercise that was given up meanwhile join no other', async () => {
  const app = createHost()
  const exercise = { phase: 'finished', recordOrigin: 'HISTORICAL', serverId: 's1' }
  // Serialised at each read, unlike in the case before, so the new serverId below is seen by
  // whatever reads the exercise next.
  vi.stubGlobal('localStorage', { getItem: () => JSON.stringify(exercise) })
  chooseForPast(app, photo(), photo())
  exercise.serverId = 's2'
  await photosAdded(app)
  vi.unstubAllGlobals()
  expect(checkinState(app).drafts).toEqual([])
})

test('a photo of another tab is listed once, however often that tab is heard of', async () => {
  const [app, other] = [createHost(), createHost()]
  // Earlier cases left drafts under this account, which would spoil the count at the end.
  await clearProofDrafts(accountId(app))
  await addDraftFromFile(other, photo(), 'image')
  const ui = checkinState(app)
  ui.draftScope = UNSTARTED
  // Two followings overlap an addition of this tab's own, so the stored photos can be met while
  // the list is changing. One photo from each tab makes two; a third entry would be a duplicate.
  await Promise.all([followEvidence(app), addDraftFromFile(app, photo(), 'image'), followEvidence(app)])
  await followEvidence(app)
  expect(ui.drafts).toHaveLength(2)
})

test('on a full phone a photo is refused while its original finds no room, and shown while only its copy does', async () => {
  const app = createHost()
  const ui = checkinState(app)
  full = 'photos'
  await addDraftFromFile(app, photo(), 'image')
  expect(ui.drafts).toEqual([])
  expect(ui.captureError).toMatch(/^本机存储空间不足.*\(LOCAL_PROOF_STORAGE_FULL · .+\)$/)

  // By now the original is stored, and the failure comes when the draft is saved: the photo is
  // listed and the error shown as well.
  full = 'proofs'
  await addDraftFromFile(app, photo(), 'image')
  expect(ui.drafts).toHaveLength(1)
  expect(ui.captureError).toMatch(/^本机存储空间不足/)
  // The spy outlives this case, and the next one needs room.
  full = ''
})

test('a photo is removed after a question; one that the server knows of stays', async () => {
  const app = createHost()
  const ui = checkinState(app)
  await Promise.all([addDraftFromFile(app, photo(), 'image'), addDraftFromFile(app, photo(), 'image')])
  const [first, second] = ui.drafts
  second!.mediaId = 'm1'
  expect(isRetainedEvidenceLocked(second!)).toBe(true)

  const press = (action: string, { id }: ProofDraft) =>
    deletionActions[action]!(app, { dataset: { draftId: id } } as never, new Event('click'))
  // Fails a single time, so the first confirmation is refused and the ones in the loop below go
  // through.
  vi.spyOn(IDBObjectStore.prototype, 'delete').mockImplementationOnce(() => {
    throw new DOMException('Not now')
  })
  await press('checkin.deleteDraft', first!)
  await press('checkin.deleteDraftConfirm', first!)
  expect([ui.drafts, ui.captureError]).toEqual([[first, second], '删除凭证保存失败，请重试。'])

  for (const draft of [first!, second!]) {
    await press('checkin.deleteDraft', draft)
    await press('checkin.deleteDraftConfirm', draft)
  }
  expect([ui.drafts, ui.captureError]).toEqual([[second], null])
  expect(app.state.dialog).toBe(null)
  // Asks the store too: a draft gone from the list alone would come back with the next load.
  expect((await loadProofDrafts(accountId(app), 'pending')).map(({ id }) => id)).not.toContain(first!.id)
})
