/*
 * Exercises the draft storage against an in-memory IndexedDB, which the first import installs as a
 * global. The tests share one database that is not reset between them, so they keep apart by using
 * different owners and scopes, or by clearing what they wrote. Several replace methods of
 * IDBObjectStore.prototype to count writes, make them fail or slip in a change halfway; those
 * spies must be restored before the next test stores anything.
 */
import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'
import {
  clearForgottenDrafts,
  clearProofDrafts,
  followKeptDrafts,
  loadProofDrafts,
  type ProofDraft,
  removeProofDraft,
  saveProofDraft,
  supplementScope,
  UNSTARTED,
} from './checkin-drafts'

/**
 * The bytes spell the id, so a test can tell whose bytes came back. Each call makes a new Blob,
 * which matters because the storage recognises kept bytes by the Blob object.
 */
const draft = (id: string, further: Partial<ProofDraft> = {}): ProofDraft => ({
  id,
  type: 'image',
  fileName: 'photo.jpg',
  byteCount: 3,
  durationSeconds: null,
  mimeType: 'image/jpeg',
  url: 'blob:gone',
  blob: new Blob([id]),
  ...further,
})
const idsOf = async (owner: string, scope: string) =>
  (await loadProofDrafts(owner, scope)).map(({ id }) => id)

test('drafts come back with their bytes, each to its owner and exercise', async () => {
  // All five start at once. The queue runs them in the order of the calls, so the second draft-2
  // replaces the first.
  await Promise.all([
    saveProofDraft(
      'lin',
      'run',
      draft('draft-2', { thumbnailUrl: 'blob:gone', initiateIdempotencyKey: 'old' }),
    ),
    saveProofDraft('lin', 'run', draft('draft-2', { thumbnailUrl: 'data:x', initiateIdempotencyKey: 'new' })),
    saveProofDraft('lin', 'run', draft('draft-1', { thumbnailUrl: 'blob:gone' })),
    saveProofDraft('lin', 'swim', draft('draft-3')),
    saveProofDraft('su', 'run', draft('draft-4')),
  ])
  const [first, second, ...more] = await loadProofDrafts('lin', 'run')
  expect(more).toEqual([])
  // Rows come back by key, so draft-1 leads although it was saved later. Its Blob had no type of
  // its own, so the type comes from mimeType.
  expect([first!.id, first!.thumbnailUrl, first!.blob!.type]).toEqual(['draft-1', null, 'image/jpeg'])
  expect(second).toMatchObject({ thumbnailUrl: 'data:x', initiateIdempotencyKey: 'new' })
  expect(await (await fetch(second!.url)).text()).toBe('draft-2')

  await removeProofDraft('lin', 'run', 'draft-1')
  await clearProofDrafts('lin', 'swim')
  expect([await idsOf('lin', 'run'), await idsOf('lin', 'swim')]).toEqual([['draft-2'], []])
  await clearProofDrafts('lin')
  expect([await idsOf('lin', 'run'), await idsOf('su', 'run')]).toEqual([[], ['draft-4']])
})

test('the bytes are written once, however many steps their upload takes', async () => {
  const written: object[] = []
  // The original is fetched before the spy replaces it, and is called with the store as its this.
  const { put } = IDBObjectStore.prototype
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, row) {
    written.push(row)
    return put.call(this, row)
  })
  const video = draft('draft-1', { uploadFailure: { code: 'MEDIA_UPLOAD_FAILED' } })
  await saveProofDraft('lin', 'row', video)
  // The spread copy shares the Blob of the first save, so just a row of steps is written. The
  // draft loaded next has a new Blob, but loading registers that one as kept too.
  await saveProofDraft('lin', 'row', { ...video, uploadFailure: null })
  const [loaded] = await loadProofDrafts('lin', 'row')
  await saveProofDraft('lin', 'row', { ...loaded!, initiateIdempotencyKey: 'kept' })
  expect(written.map((row) => 'fileBytes' in row)).toEqual([true, false, false])

  await saveProofDraft('lin', 'row', draft('draft-2'))
  // Three rows lie in this scope: draft-1, its steps and draft-2. The steps must merge into
  // draft-1 and not appear as a draft.
  const [first, second] = await loadProofDrafts('lin', 'row')
  expect(first).toMatchObject({ uploadFailure: null, initiateIdempotencyKey: 'kept' })
  expect([await first!.blob!.text(), await second!.blob!.text()]).toEqual(['draft-1', 'draft-2'])

  await removeProofDraft('lin', 'row', 'draft-1')
  // The Blob is still remembered as kept, but its row is gone. Saving has to ask the database and
  // write the bytes again, since steps without a file are skipped on loading.
  await saveProofDraft('lin', 'row', first!)
  expect(await idsOf('lin', 'row')).toEqual(['draft-1', 'draft-2'])
  vi.restoreAllMocks()
})

test('a draft that the server has checked stays as it was kept', async () => {
  await saveProofDraft('lin', 'ride', draft('draft-1', { initiateIdempotencyKey: 'kept' }))
  // With a mediaId the save resolves without writing, so even the new key is dropped.
  await saveProofDraft('lin', 'ride', draft('draft-1', { mediaId: 'm1', initiateIdempotencyKey: 'late' }))
  const [kept] = await loadProofDrafts('lin', 'ride')
  expect([kept!.mediaId, kept!.initiateIdempotencyKey]).toEqual([undefined, 'kept'])
})

// UnknownError counts as a stale connection: it reconnects and tries once more, hence two writes.
// AbortError is not among the named reasons and becomes Other.
test.each([
  { name: 'QuotaExceededError', reason: 'QuotaExceededError', writes: 1 },
  { name: 'UnknownError', reason: 'UnknownError', writes: 2 },
  { name: 'AbortError', reason: 'Other', writes: 1 },
])('a write that fails with $name says $reason and holds up no other', async ({ name, reason, writes }) => {
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('no', name)
  })
  const failing = saveProofDraft('lin', 'hike', draft('draft-1'))
  await expect(failing).rejects.toMatchObject({ name: 'ProofDraftStorageError', storageReason: reason })
  expect(put).toHaveBeenCalledTimes(writes)
  put.mockRestore()
  await saveProofDraft('lin', 'hike', draft('draft-2'))
  expect(await idsOf('lin', 'hike')).toEqual(['draft-2'])
  await clearProofDrafts('lin', 'hike')
})

test('a write that the browser refuses later, as a full device does, names its cause too', async () => {
  const { add } = IDBObjectStore.prototype
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
    this: IDBObjectStore,
    row,
  ) {
    // Both adds use the same key. The second doesn't throw here; its request fails afterwards with
    // a ConstraintError, which must still arrive as the cause.
    add.call(this, row)
    return add.call(this, row)
  })
  const failing = saveProofDraft('lin', 'hike', draft('draft-1'))
  await expect(failing).rejects.toMatchObject({ cause: { name: 'ConstraintError' } })
  put.mockRestore()
})

test('a draft without owner, scope or bytes is refused', async () => {
  const refused = { storageReason: 'Other' }
  // The mediaId would normally end the save quietly, but a missing owner is refused first.
  await expect(saveProofDraft('', 'run', draft('draft-1', { mediaId: 'm1' }))).rejects.toMatchObject(refused)
  await expect(saveProofDraft('lin', 'run', draft('draft-1', { blob: undefined }))).rejects.toMatchObject(
    refused,
  )
})

test('a tab finds what others added, removed and uploaded, and keeps what never fitted on the device', async () => {
  const [kept, removed, unkept] = [draft('draft-1'), draft('draft-2'), draft('draft-3')]
  for (const one of [kept, removed]) await saveProofDraft('fang', 'run', one)
  await removeProofDraft('fang', 'run', removed.id)
  // Loading gives a separate object with its own Blob, as another tab would have. Saving it
  // changes the stored steps while kept in this tab knows nothing of them.
  const [elsewhere] = await loadProofDrafts('fang', 'run')
  await saveProofDraft('fang', 'run', { ...elsewhere!, initiateIdempotencyKey: 'theirs' })
  await saveProofDraft('fang', 'run', draft('draft-4'))
  const held = await followKeptDrafts('fang', 'run', [kept, removed, unkept])
  // Known drafts come first, then added ones. draft-2 goes because its bytes were once kept and
  // its row is gone; draft-3 stays because it was never stored.
  expect(held.map(({ id }) => id)).toEqual(['draft-1', 'draft-3', 'draft-4'])
  // The same object is updated in place, not replaced by a copy.
  expect(held[0]).toBe(kept)
  expect(kept.initiateIdempotencyKey).toBe('theirs')
})

test('a file that is being uploaded keeps its steps while the tab looks at what others did', async () => {
  const photo = draft('draft-1')
  await saveProofDraft('fang', 'swim', photo)
  // The second save creates the row of steps. Without it followKeptDrafts would never call get,
  // and the spy below would not run.
  await saveProofDraft('fang', 'swim', photo)
  const reserved = { signature: 'new' } as ProofDraft['pendingUpload']
  const { get } = IDBObjectStore.prototype
  vi.spyOn(IDBObjectStore.prototype, 'get').mockImplementation(function (this: IDBObjectStore, key) {
    // The upload moves on while the steps are being read. The stored steps have no pendingUpload,
    // so copying them without a second look would erase this one.
    photo.pendingUpload = reserved
    return get.call(this, key)
  })
  await followKeptDrafts('fang', 'swim', [photo])
  vi.restoreAllMocks()
  expect(photo.pendingUpload).toBe(reserved)
})

test('evidence that nobody comes back to leaves the device', async () => {
  const scopes = [UNSTARTED, 'run', 'old run', supplementScope('open'), supplementScope('answered')]
  for (const scope of scopes) await saveProofDraft('mei', scope, draft('draft-1'))
  // UNSTARTED survives without being listed, and undefined matches no scope. Only the old run and
  // the answered supplement are cleared.
  await clearForgottenDrafts('mei', ['run', undefined, supplementScope('open')])
  const left = await Promise.all(scopes.map((scope) => idsOf('mei', scope)))
  expect(left.map((ids) => ids.length)).toEqual([1, 1, 0, 1, 0])
})
