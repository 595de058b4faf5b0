import { createObjectDatabase, keepStorage } from '../object-database'
import type { ApplicationForm, FormProof } from './application-form'

type StoredProof = Pick<FormProof, 'id' | 'name' | 'size' | 'captureSource' | 'mediaId'> & {
  fileBytes?: ArrayBuffer
  fileType?: string
  fileModified?: number
}

/** What was typed and picked, as it is kept on the device. */
type ApplicationDraft = Pick<ApplicationForm, 'type' | 'organization' | 'reason'> & { proofs: StoredProof[] }

const drafts = createObjectDatabase({
  name: 'kolu-application-drafts',
  store: 'drafts',
  keyPath: null,
  failed: 'Application draft storage failed',
})

let lastWrite: Promise<unknown> = Promise.resolve()
const newest = new Map<string, object>()

/** Writes run one after another. One that a newer write has overtaken is left out: each may hold many megabytes. */
function queued(owner: string, write: () => Promise<unknown>): Promise<void> {
  const turn = {}
  newest.set(owner, turn)
  const result = lastWrite.then(async () => {
    if (newest.get(owner) === turn) await write()
  })
  lastWrite = result.catch(() => {})
  return result
}

/** The bytes and not the file itself: some browsers forget what a kept file pointed to. */
async function storedProof({ file, ...proof }: FormProof): Promise<StoredProof> {
  const { id, name, size, captureSource, mediaId } = proof
  const fields = { id, name, size, captureSource, mediaId }
  if (!file) return fields
  return {
    ...fields,
    fileBytes: await file.arrayBuffer(),
    fileType: file.type,
    fileModified: file.lastModified,
  }
}

export async function readApplicationDraft(
  owner: string,
): Promise<Omit<ApplicationForm, 'notice'> | undefined> {
  await lastWrite
  const draft = await drafts.run<ApplicationDraft | undefined>('readonly', (store) => store.get(owner))
  return (
    draft && {
      ...draft,
      proofs: draft.proofs.map(({ fileBytes, fileType, fileModified, ...proof }) => ({
        ...proof,
        ...(fileBytes && {
          file: new File([fileBytes], proof.name, { type: fileType, lastModified: fileModified }),
        }),
      })),
    }
  )
}

export function writeApplicationDraft(owner: string, form: Omit<ApplicationForm, 'notice'>): Promise<void> {
  const { type, organization, reason } = form
  const proofs = form.proofs.map((proof) => ({ ...proof }))
  return queued(owner, async () => {
    const draft: ApplicationDraft = {
      type,
      organization,
      reason,
      proofs: await Promise.all(proofs.map(storedProof)),
    }
    await drafts.run('readwrite', (store) => store.put(draft, owner))
    keepStorage()
  })
}

export const deleteApplicationDraft = (owner: string): Promise<void> =>
  queued(owner, () => drafts.run('readwrite', (store) => store.delete(owner)))

/** Everything that a person has kept here, of every class. */
export const clearApplicationDrafts = (localOwnerId: string): Promise<void> => {
  newest.clear()
  const range = IDBKeyRange.bound(`${localOwnerId}:`, `${localOwnerId}:\uffff`)
  return queued(`${localOwnerId}:`, () => drafts.run('readwrite', (store) => store.delete(range)))
}
