import { createObjectDatabase, keepStorage } from '../object-database'
import type { ApplicationForm, FormProof } from './application-form'

/** The bytes and not the file itself: some browsers forget what a kept file pointed to. */
interface StoredFile {
  fileBytes?: ArrayBuffer
  fileType?: string
  fileModified?: number
}

/** Earlier versions kept the bytes in here. */
type StoredProof = Omit<FormProof, 'file' | 'coverLoaded' | 'coverUrl'> & StoredFile

/** What was typed, and what was picked by name: the files lie in rows of their own, so that no letter writes them again. */
type ApplicationDraft = Pick<ApplicationForm, 'type' | 'organization' | 'reason' | 'removed'> & {
  proofs: StoredProof[]
}

/** The notice of a form that couldn't be kept comes back with it. */
type Form = Omit<ApplicationForm, 'notice'> & Partial<ApplicationForm>

const factsOf = ({
  id,
  name,
  size,
  captureSource,
  mediaId,
  uploadSignature,
  initiateIdempotencyKey,
  pendingUpload,
}: FormProof): StoredProof => ({
  id,
  name,
  size,
  captureSource,
  mediaId,
  uploadSignature,
  initiateIdempotencyKey,
  pendingUpload,
})

type FileKey = [owner: string, proofId: string]
const filesOf = (owner: string) => IDBKeyRange.bound([owner], [owner, []])

const drafts = createObjectDatabase({
  name: 'kolu-application-drafts',
  store: 'drafts',
  keyPath: null,
  failed: 'Application draft storage failed',
})

let lastWrite: Promise<unknown> = Promise.resolve()
const newest = new Map<string, object>()
/** What the device finds no room for waits here, as long as the page lives. */
const unkept = new Map<string, Form>()

/** Writes run one after another. One that a newer write has overtaken is left out. */
function queued(owner: string, write: () => Promise<unknown>): Promise<void> {
  const turn = {}
  newest.set(owner, turn)
  const result = lastWrite.then(async () => {
    if (newest.get(owner) === turn) await write()
  })
  lastWrite = result.catch(() => {})
  return result
}

export async function hasApplicationDraft(owner: string) {
  await lastWrite
  return unkept.has(owner) || (await drafts.run('readonly', (store) => store.count(owner))) > 0
}

export async function readApplicationDraft(owner: string): Promise<Form | undefined> {
  await lastWrite
  if (unkept.has(owner)) return unkept.get(owner)
  const draft = await drafts.run<ApplicationDraft | undefined>('readonly', (store) => store.get(owner))
  if (!draft) return undefined
  async function read(proof: StoredProof): Promise<FormProof> {
    const row = await drafts.run<StoredFile | undefined>('readonly', (store) => store.get([owner, proof.id]))
    const { fileBytes, fileType: type, fileModified: lastModified } = row ?? proof
    return {
      ...factsOf(proof),
      ...(fileBytes && { file: new File([fileBytes], proof.name, { type, lastModified }) }),
    }
  }
  return { ...draft, proofs: await Promise.all(draft.proofs.map(read)) }
}

export function writeApplicationDraft(owner: string, form: Form): Promise<void> {
  const { type, organization, reason, removed } = form
  const draft: ApplicationDraft = {
    type,
    organization,
    reason,
    removed,
    proofs: form.proofs.map(factsOf),
  }
  const files = form.proofs.flatMap(({ id, file }) => (file ? [{ id, file }] : []))
  return queued(owner, async () => {
    unkept.set(owner, form)
    const kept = (await drafts.run('readonly', (store) => store.getAllKeys(filesOf(owner)))) as FileKey[]
    const added = await Promise.all(
      files
        .filter(({ id }) => !kept.some(([, known]) => known === id))
        .map(async ({ id, file }): Promise<[FileKey, StoredFile]> => {
          const { type: fileType, lastModified: fileModified } = file
          return [[owner, id], { fileBytes: await file.arrayBuffer(), fileType, fileModified }]
        }),
    )
    await drafts.run('readwrite', (store) => {
      for (const key of kept) if (!files.some(({ id }) => id === key[1])) store.delete(key)
      for (const [key, file] of added) store.put(file, key)
      return store.put(draft, owner)
    })
    unkept.delete(owner)
    if (added.length > 0) keepStorage()
  })
}

export const deleteApplicationDraft = (owner: string): Promise<void> =>
  queued(owner, () => {
    unkept.delete(owner)
    return drafts.run('readwrite', (store) => {
      store.delete(filesOf(owner))
      return store.delete(owner)
    })
  })

/** Everything that a person has kept here, of every class. */
export const clearApplicationDrafts = (localOwnerId: string): Promise<void> => {
  newest.clear()
  unkept.clear()
  const [first, last] = [`${localOwnerId}:`, `${localOwnerId}:\uffff`]
  return queued(first, () =>
    drafts.run('readwrite', (store) => {
      store.delete(IDBKeyRange.bound([first], [last]))
      return store.delete(IDBKeyRange.bound(first, last))
    }),
  )
}
