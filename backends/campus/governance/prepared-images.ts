/*
 * Renders the pictures of a stored version as PNG and describes each with a receipt that ties it
 * to its source. Two hashes take part: assetOf hashes the file as stored, while renditionSha256
 * covers the rendered bytes.
 */
import { createHash } from 'node:crypto'
import sharp from 'sharp'
import type { PreparedImageInfo } from '../../../contracts/moderation'
import { fail } from '../../core/refusal'
import type { Campus } from '../campus'
import { FileAnswer } from '../operations'
import { pictureFile } from './pictures'
import { governance, type StoredVersion } from './state'

const digest = (bytes: Uint8Array) => createHash('sha256').update(bytes).digest('hex')

/** Names the picture that an analysis was given; what it found there carries the same. */
export function assetOf(campus: Campus, { id, revision, images }: StoredVersion, index: number) {
  // The name comes from the bytes, so equal files share an assetId even in different versions.
  const assetSha256 = digest(pictureFile(campus, images[index]).bytes)
  return {
    sourceId: `image:${index}`,
    assetId: `asset-${assetSha256.slice(0, 16)}`,
    assetVersion: revision,
    assetSha256,
    extractionId: `extraction-${id.slice(0, 8)}-${index}`,
  }
}

const longestEdge = 1200

async function prepare(campus: Campus, version: StoredVersion, index: number) {
  // Without an angle, rotate follows the orientation noted in the file, which the PNG would
  // otherwise lose. The picture then shrinks to fit: 3000 by 2000 becomes 1200 by 800, while 800
  // by 600 stays as it is.
  const { data, info } = await sharp(pictureFile(campus, version.images[index]).bytes)
    .rotate()
    .resize(longestEdge, longestEdge, { fit: 'inside', withoutEnlargement: true })
    .png()
    .toBuffer({ resolveWithObject: true })
  const about: PreparedImageInfo = {
    contentVersionId: version.id,
    imageIndex: index,
    renderable: true,
    renditionSha256: digest(data),
    receipt: {
      kind: 'image',
      subjectId: version.targetId,
      subjectRevision: version.revision,
      ...assetOf(campus, version, index),
      width: info.width,
      height: info.height,
    },
  }
  return { file: new FileAnswer(data, 'image/png'), about }
}

/** A picture as a model and reviewers look at it; made when it is first asked for. */
export function preparedImage(campus: Campus, versionId = '', index = 0) {
  const made = campus.own('prepared images', () => new Map<string, ReturnType<typeof prepare>>())
  const version = governance(campus).versions.get(versionId)
  if (!version?.images[index]) return fail(404, 'NOT_FOUND', '没有这张图片。')
  const key = `${versionId} ${index}`
  // The map keeps the promise rather than its result, so requests that overlap share one
  // rendering.
  const known = made.get(key) ?? prepare(campus, version, index)
  made.set(key, known)
  return known
}
