import type { MediaUploadReservation } from '../../../../../contracts/sports'
import { createObjectDatabase, keepStorage } from '../../object-database'

/** How far the upload of a file has come; every step is kept, so a later visit goes on from here. */
export interface PendingUpload {
  /** Type, size, digest and duration: other bytes need another upload. */
  signature: string
  initiated: MediaUploadReservation
  objectUploaded: boolean
  etag?: string
  confirmed: { version: number } | null
  bound: boolean
  confirmIdempotencyKey: string
  bindIdempotencyKey: string
  verificationStatus?: string
}

/** One photo or video of an exercise, from the moment it was taken until the server has it. */
export interface ProofDraft {
  id: string
  type: 'image' | 'video'
  fileName: string
  byteCount: number
  /** The measured length of a video. */
  durationSeconds: number | null
  mimeType?: string
  /** An address of the bytes in this document; empty for a file that only the server has. */
  url: string
  thumbnailUrl?: string | null
  blob?: Blob
  capturedAfterEnd?: boolean
  captureSource?: 'IN_APP_CAMERA' | 'FILE_PICKER'
  initiateIdempotencyKey?: string
  /** The bytes and length for which that key was made. */
  uploadSignature?: string
  pendingUpload?: PendingUpload | null
  /** The last try failed; another may succeed. */
  uploadFailure?: { code: string } | null
  /** The server refused these bytes for good. */
  processingFailure?: { mediaId: string; code: string | null | undefined } | null
  /** Set once the server has checked the file. */
  mediaId?: string | null
  serverOnly?: boolean
  /** Kept by an earlier version before its processing: it is processed again. */
  normalizationPending?: boolean
  capturedDurationSeconds?: number | null
  nativeCapture?: boolean
}

type Fields = Omit<ProofDraft, 'url' | 'blob'> & { owner: string; scope: string }

/** A draft as it was captured. */
type StoredDraft = Fields & {
  key: [owner: string, scope: string, id: string]
  fileBytes: ArrayBuffer
  fileType: string
}

/** How far its upload has come: a small row right behind it, so that no step writes the file again. */
type StoredSteps = Fields & { key: [...StoredDraft['key'], 'steps'] }

// What the evidence belongs to: an exercise by its id on the server, or

export const UNSTARTED = 'pending'
export const supplementScope = (recordId: string) => `proof:${recordId}`

const namedReasons = [
  'QuotaExceededError',
  'InvalidStateError',
  'UnknownError',
  'NotReadableError',
  'DataCloneError',
]

export class ProofDraftStorageError extends Error {
  override readonly name = 'ProofDraftStorageError'
  readonly storageReason: string

  constructor(cause: unknown) {
    super('Local proof storage failed', { cause })
    const reason = nameOf(cause)
    this.storageReason = namedReasons.includes(reason) ? reason : 'Other'
  }
}

const nameOf = (error: unknown) => String((error as { name?: unknown } | null)?.name)

const proofs = createObjectDatabase({
  name: 'kolu.student.web.checkin-drafts',
  store: 'proofs',
  blocked: 'Draft storage is blocked',
  failed: 'Draft storage failed',
})

/** A connection that went stale is replaced once. */
const run: typeof proofs.run = async (mode, work) => {
  await proofs.open()
  try {
    return await proofs.run(mode, work)
  } catch (error) {
    if (!['InvalidStateError', 'UnknownError'].includes(nameOf(error))) throw error
    await proofs.reconnect()
    return proofs.run(mode, work)
  }
}

let lastWrite: Promise<unknown> = Promise.resolve()

/** Writes run one after another, in the order of their calls; a failed one doesn't hold up the next. */
function queued(write: () => Promise<void>): Promise<void> {
  const result = lastWrite.then(write).catch((cause) => {
    throw new ProofDraftStorageError(cause)
  })
  lastWrite = result.catch(() => {})
  return result
}

const rangeOf = (...prefix: string[]) => IDBKeyRange.bound(prefix, [...prefix, []])

const keysIn = (range: IDBKeyRange) =>
  run('readonly', (store) => store.getAllKeys(range)) as Promise<(StoredDraft | StoredSteps)['key'][]>

/** The bytes that this document knows to be kept, and under which key. */
const keptBytes = new WeakMap<Blob, string>()

async function areKept(blob: Blob, key: StoredDraft['key']) {
  if (keptBytes.get(blob) !== key.join()) return false
  return (await run('readonly', (store) => store.getKey(key))) !== undefined
}

/** Keeps a draft with its bytes. One that the server has already checked stays as it was last kept. */
export function saveProofDraft(owner: string, scope: string, draft: ProofDraft): Promise<void> {
  return queued(async () => {
    if (owner && scope && draft.mediaId) return
    if (!owner || !scope || !draft.blob) throw new Error('Draft identity or bytes missing')
    const { url: _url, blob, thumbnailUrl, ...further } = draft
    const key: StoredDraft['key'] = [owner, scope, draft.id]
    const fields: Fields = {
      ...further,
      owner,
      scope,
      // An object address dies with its document.
      thumbnailUrl: thumbnailUrl?.startsWith('blob:') ? null : (thumbnailUrl ?? null),
    }
    if (await areKept(blob, key)) {
      const steps: StoredSteps = { ...fields, key: [...key, 'steps'] }
      await run('readwrite', (store) => store.put(steps))
      return
    }
    const row: StoredDraft = { ...fields, key, fileBytes: await blob.arrayBuffer(), fileType: blob.type }
    await run('readwrite', (store) => {
      store.put(row)
      return store.delete([...key, 'steps'])
    })
    keptBytes.set(blob, key.join())
    keepStorage()
  })
}

/** The kept drafts in the order of their capture. Their addresses belong to the caller, who revokes them. */
export const loadProofDrafts = (owner: string, scope: string) => load(rangeOf(owner, scope))

async function load(range: IDBKeyRange): Promise<ProofDraft[]> {
  await lastWrite
  const rows = await run<(StoredDraft | StoredSteps)[]>('readonly', (store) => store.getAll(range))
  return rows.flatMap((row, index) => {
    if (!('fileBytes' in row)) return []
    const { fileBytes, fileType, ...captured } = row
    const next = rows[index + 1]
    const latest = next && !('fileBytes' in next) && next.id === row.id ? next : captured
    const { key: _key, owner: _owner, scope: _scope, ...draft } = latest
    const blob = new Blob([fileBytes], { type: fileType || draft.mimeType })
    keptBytes.set(blob, row.key.join())
    return { ...draft, blob, url: URL.createObjectURL(blob) }
  })
}

/**
 * What the device holds by now: other tabs add, remove and upload files too. One that was never kept is still here.
 */
export async function followKeptDrafts(owner: string, scope: string, known: ProofDraft[]) {
  await lastWrite
  const keys = await keysIn(rangeOf(owner, scope))
  const ids = new Set(keys.map(([, , id]) => id))
  for (const draft of known) {
    const key = keys.find(([, , id, steps]) => id === draft.id && steps)
    if (!key || draft.mediaId || draft.pendingUpload) continue
    const steps = await run<StoredSteps | undefined>('readonly', (store) => store.get(key))
    // Meanwhile another tab may have cleared it, or its upload may have gone on in here.
    if (!steps) ids.delete(draft.id)
    else if (!draft.mediaId && !draft.pendingUpload) {
      const { pendingUpload, initiateIdempotencyKey, uploadSignature, processingFailure } = steps
      Object.assign(draft, { pendingUpload, initiateIdempotencyKey, uploadSignature, processingFailure })
    }
  }
  const isHere = ({ id, blob }: ProofDraft) => ids.has(id) || !blob || !keptBytes.has(blob)
  const added = [...ids].filter((id) => !known.some((draft) => draft.id === id))
  const further = await Promise.all(added.map((id) => load(rangeOf(owner, scope, id))))
  return [...known.filter(isHere), ...further.flat()]
}

export function removeProofDraft(owner: string, scope: string, id: string): Promise<void> {
  return queued(async () => {
    await run('readwrite', (store) => store.delete(rangeOf(owner, scope, id)))
  })
}

/** Clears what nobody comes back to: of a supplement whose answer was lost, or where the page went before it could. */
export function clearForgottenDrafts(owner: string, wanted: (string | undefined)[]): Promise<void> {
  return queued(async () => {
    const scopes = (await keysIn(rangeOf(owner))).map(([, scope]) => scope)
    const forgotten = new Set(scopes.filter((scope) => scope !== UNSTARTED && !wanted.includes(scope)))
    for (const scope of forgotten) await run('readwrite', (store) => store.delete(rangeOf(owner, scope)))
  })
}

/** Removes the drafts of one scope, or of all scopes of the owner. */
export function clearProofDrafts(owner: string, scope?: string): Promise<void> {
  return queued(async () => {
    const range = scope === undefined ? rangeOf(owner) : rangeOf(owner, scope)
    await run('readwrite', (store) => store.delete(range))
  })
}
