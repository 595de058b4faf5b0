/*
 * Turns the evidence media the server holds for a record into the proofs the views show. The
 * record's media ids come first, then one read for each id, then the mapping.
 */
import type { EvidenceContext, MediaEvidence } from '../../../../contracts/sports'
import { tx } from '../i18n'
import { call } from './call'
import { getMediaEvidence } from './evidence-upload'
import { getRecordEvidenceContext } from './resources'
import type { RecordProof } from './views'

export { cacheRecordProofs, readRecordProofs } from './proof-cache'
export { getMediaEvidence }

/** A short-lived address of the file; ask for a new one each time it is shown. */
export const createMediaAccessUrl = (id: string) =>
  call('POST /media/:id/access-url', { params: { id }, body: { purpose: 'VIEW_ORIGINAL' } })

export function mapMediaEvidenceProof(media: MediaEvidence, position: number): RecordProof {
  const video = media.mediaType === 'VIDEO'
  // The verified length wins over the declared one. A photo, or a video whose length is missing,
  // zero or negative, ends up with null.
  const seconds = media.verifiedDurationSeconds ?? media.declaredDurationSeconds
  // Photos and videos share one count: a photo followed by a video gives photo 1 and video 2.
  const number = position + 1
  return {
    id: media.id,
    mediaId: media.id,
    type: video ? 'video' : 'image',
    fileName: video
      ? tx(`运动视频 ${number}`, `Exercise video ${number}`)
      : tx(`运动照片 ${number}`, `Exercise photo ${number}`),
    durationSeconds: video && Number.isFinite(seconds) && seconds! > 0 ? seconds! : null,
    source: `media:${media.id}`,
  }
}

export async function loadServerRecordProofs(
  recordId: string,
  context?: EvidenceContext | null,
): Promise<RecordProof[]> {
  const { mediaIds } = context ?? (await getRecordEvidenceContext(recordId))
  // Promise.all keeps the order of the ids, which the numbering relies on; one failed read fails
  // the whole list.
  const media = await Promise.all((mediaIds ?? []).map(getMediaEvidence))
  return media.map(mapMediaEvidenceProof)
}
