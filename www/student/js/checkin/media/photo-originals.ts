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

export async function listPhotoOriginals(owner: string): Promise<PhotoOriginal[]> {
  const rows = await photos.run<PhotoOriginal[]>('readonly', (store) =>
    store.getAll(IDBKeyRange.bound([owner], [owner, []])),
  )
  return rows
    .filter((row) => row.owner === owner)
    .map((row) =>
      row.fileBytes
        ? { ...row, blob: new Blob([row.fileBytes], { type: row.fileType || 'image/jpeg' }) }
        : row,
    )
}

export async function removePhotoOriginal(owner: string, id: string) {
  await photos.run('readwrite', (store) => store.delete([owner, id]))
}
