import { createHash } from 'node:crypto'
import type { Campus } from '../campus'
import type { CommentEntity, NoteEntity } from '../community/records'
import { governance, type StoredVersion } from './state'

/** Keeps the words and pictures of this moment under the version that they have. */
export function captureVersion(
  campus: Campus,
  target: NoteEntity | CommentEntity,
  source: StoredVersion['source'],
  at = campus.clock.iso(),
) {
  const { id: targetId, ownerId, version: revision } = target
  const isNote = target.kind === 'post'
  const { title, board, images, videoId } = isNote
    ? (target as NoteEntity).data
    : { title: '', board: '', images: [], videoId: null }
  const version: StoredVersion = {
    id: campus.newId(),
    ownerId,
    targetId,
    kind: isNote ? 'post' : 'comment',
    revision,
    capturedAt: at,
    source,
    title,
    board,
    body: target.data.body,
    images,
    videoId,
  }
  governance(campus).versions.set(version.id, version)
  return version
}

/** The newest first. */
export const versionsOf = (campus: Campus, targetId: string) =>
  [...governance(campus).versions.values()]
    .filter((version) => version.targetId === targetId)
    .sort((one, other) => other.revision - one.revision)

const plain = (text: string) =>
  text
    .normalize('NFKC')
    .toLocaleLowerCase()
    .replace(/[\s\p{P}]+/gu, '')

/** The same for all versions with the same words, whatever their blanks and marks, and the same pictures. */
export function groupOf({ title, body, images, videoId }: StoredVersion) {
  const content = [plain(title), plain(body), ...images, videoId].join('\n')
  return `group-${createHash('sha256').update(content).digest('hex').slice(0, 12)}`
}
