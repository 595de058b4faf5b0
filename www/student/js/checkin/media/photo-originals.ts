import { createObjectDatabase, keepStorage } from '../../object-database'

export { correctPhotoMime, prepareJpegEvidence } from './photo-preparation'

export interface PhotoOriginal {
  key: [owner: string, id: string]
  owner: string
  id: string
  fileBytes?: ArrayBuffer
  fileType: string
  name: string
  savedAt: string
  blob?: Blob
}

/** Photos as they were taken, with everything in them. They never leave the device. */
const photos = createObjectDatabase({
  name: 'kolu.student.photo-originals',
  store: 'photos',
  failed: 'Original photo storage failed',
})

export async function savePhotoOriginal(owner: string, id: string, file: Blob & { name?: string }) {
  const original: PhotoOriginal = {
    key: [owner, id],
    owner,
    id,
    fileBytes: await file.arrayBuffer(),
    fileType: file.type,
    name: file.name || `photo-${id}.jpg`,
    savedAt: new Date().toISOString(),
  }
  await photos.run('readwrite', (store) => store.put(original))
  keepStorage()
}

/**
 * One after another: together they may be more than a phone takes in at once. `onRead` hears of each as it comes, and
 * ends the reading with false.
 */
export async function listPhotoOriginals(
  owner: string,
  onRead: (original: PhotoOriginal) => boolean = () => true,
): Promise<PhotoOriginal[]> {
  const keys = await photos.run('readonly', (store) =>
    store.getAllKeys(IDBKeyRange.bound([owner], [owner, []])),
  )
  const originals: PhotoOriginal[] = []
  for (const key of keys) {
    const row = await photos.run<PhotoOriginal | undefined>('readonly', (store) => store.get(key))
    if (row?.owner !== owner) continue
    const { fileBytes, ...facts } = row
    const type = row.fileType || 'image/jpeg'
    originals.push(fileBytes ? { ...facts, blob: new Blob([fileBytes], { type }) } : row)
    if (!onRead(originals.at(-1)!)) break
  }
  return originals
}

export async function removePhotoOriginal(owner: string, id: string) {
  await photos.run('readwrite', (store) => store.delete([owner, id]))
}
