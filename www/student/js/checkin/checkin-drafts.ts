import { createObjectDatabase, keepStorage } from '../object-database'
import type { ProofDraft } from './proof-draft'

type StoredDraft = Omit<ProofDraft, 'url' | 'blob'> & {
  key: [owner: string, scope: string, id: string]
  owner: string
  scope: string
  fileBytes: ArrayBuffer
  fileType: string
}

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

/** Keeps a draft with its bytes. One that the server has already checked stays as it was last kept. */
export function saveProofDraft(owner: string, scope: string, draft: ProofDraft): Promise<void> {
  return queued(async () => {
    if (owner && scope && draft.mediaId) return
    if (!owner || !scope || !draft.blob) throw new Error('Draft identity or bytes missing')
    const { url: _url, blob, thumbnailUrl, ...fields } = draft
    const row: StoredDraft = {
      ...fields,
      key: [owner, scope, draft.id],
      owner,
      scope,
      fileBytes: await blob.arrayBuffer(),
      fileType: blob.type,
      // An object address dies with its document.
      thumbnailUrl: thumbnailUrl?.startsWith('blob:') ? null : (thumbnailUrl ?? null),
    }
    await run('readwrite', (store) => store.put(row))
    keepStorage()
  })
}

/** The kept drafts in the order of their capture. Their addresses belong to the caller, who revokes them. */
export async function loadProofDrafts(owner: string, scope: string): Promise<ProofDraft[]> {
  await lastWrite
  const rows = await run<StoredDraft[]>('readonly', (store) => store.getAll(rangeOf(owner, scope)))
  return rows
    .filter((row) => row.owner === owner && row.scope === scope)
    .map(({ key: _key, owner: _owner, scope: _scope, fileBytes, fileType, ...draft }) => {
      const blob = new Blob([fileBytes], { type: fileType || draft.mimeType })
      return { ...draft, blob, url: URL.createObjectURL(blob) }
    })
}

export function removeProofDraft(owner: string, scope: string, id: string): Promise<void> {
  return queued(async () => {
    await run('readwrite', (store) => store.delete([owner, scope, id]))
  })
}

/** Removes the drafts of one scope, or of all scopes of the owner. */
export function clearProofDrafts(owner: string, scope?: string): Promise<void> {
  return queued(async () => {
    const range = scope === undefined ? rangeOf(owner) : rangeOf(owner, scope)
    const rows = await run<StoredDraft[]>('readonly', (store) => store.getAll(range))
    const own = rows.filter((row) => row.owner === owner && (scope === undefined || row.scope === scope))
    if (own.length === 0) return
    await run('readwrite', (store) => {
      for (const { key } of own) store.delete(key)
      return undefined
    })
  })
}
