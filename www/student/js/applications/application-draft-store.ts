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

type FileKey = [draft: string, proofId: string]
const filesOf = (draft: string) => IDBKeyRange.bound([draft], [draft, []])

const drafts = createObjectDatabase({
  name: 'kolu-application-drafts',
  store: 'drafts',
  keyPath: null,
  failed: 'Application draft storage failed',
})

let lastWrite: Promise<unknown> = Promise.resolve()
let lastFile: Promise<void> = Promise.resolve()
const newest = new Map<string, object>()
/** What the device finds no room for waits here, as long as the page lives. */
const unkept = new Map<string, ApplicationForm>()

/** Writes run one after another. One that a newer write has overtaken is left out. */
function queued(key: string, write: () => Promise<unknown>): Promise<void> {
  const turn = {}
  newest.set(key, turn)
  const result = lastWrite.then(async () => {
    if (newest.get(key) === turn) await write()
  })
  lastWrite = result.catch(() => {})
  return result
}

/** Files are prepared one after another; no form is read before they have joined it. */
export function oneByOne(prepare: () => Promise<void>) {
  lastFile = lastFile.then(prepare).catch(() => {})
  return lastFile
}

/** All that one class has: the new application, and what was written on earlier ones. */
export async function readApplicationDrafts(owner: string): Promise<ApplicationForm[]> {
  await lastFile
  await lastWrite
  const kept = await drafts
    .run('readonly', (store) => store.getAllKeys(IDBKeyRange.bound(owner, `${owner}:\uffff`)))
    .catch(() => [])
  const keys = [...new Set([...kept, ...unkept.keys()].map(String))]
  const own = keys.filter((key) => key === owner || key.startsWith(`${owner}:`))
  const forms = await Promise.all(
    own.map((key) => unkept.get(key) ?? readApplicationDraft(key, key.slice(owner.length)).catch(() => [])),
  )
  return forms.flat()
}

async function readApplicationDraft(key: string, place: string): Promise<ApplicationForm> {
  const draft = await drafts.run<ApplicationDraft>('readonly', (store) => store.get(key))
  async function read(proof: StoredProof): Promise<FormProof> {
    const row = await drafts.run<StoredFile | undefined>('readonly', (store) => store.get([key, proof.id]))
    const { fileBytes, fileType: type, fileModified: lastModified } = row ?? proof
    return {
      ...factsOf(proof),
      ...(fileBytes && { file: new File([fileBytes], proof.name, { type, lastModified }) }),
    }
  }
  return { ...draft, key, place, notice: null, proofs: await Promise.all(draft.proofs.map(read)) }
}

export async function writeApplicationDraft(form: ApplicationForm) {
  const { key, type, organization, reason, removed } = form
  if (!key) return
  const draft: ApplicationDraft = {
    type,
    organization,
    reason,
    removed,
    proofs: form.proofs.map(factsOf),
  }
  const files = form.proofs.flatMap(({ id, file }) => (file ? [{ id, file }] : []))
  await queued(key, async () => {
    unkept.set(key, form)
    const kept = (await drafts.run('readonly', (store) => store.getAllKeys(filesOf(key)))) as FileKey[]
    const added = await Promise.all(
      files
        .filter(({ id }) => !kept.some(([, known]) => known === id))
        .map(async ({ id, file }): Promise<[FileKey, StoredFile]> => {
          const { type: fileType, lastModified: fileModified } = file
          return [[key, id], { fileBytes: await file.arrayBuffer(), fileType, fileModified }]
        }),
    )
    await drafts.run('readwrite', (store) => {
      for (const [, id] of kept) if (!files.some((one) => one.id === id)) store.delete([key, id])
      for (const [place, file] of added) store.put(file, place)
      return store.put(draft, key)
    })
    unkept.delete(key)
    if (added.length > 0) keepStorage()
  })
}

export const deleteApplicationDraft = (key: string): Promise<void> =>
  queued(key, () => {
    unkept.delete(key)
    return drafts.run('readwrite', (store) => {
      store.delete(filesOf(key))
      return store.delete(key)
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
