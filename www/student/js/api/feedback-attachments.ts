/*
 * Takes one picked file through a three-step upload and returns the confirmed attachment. The
 * server first hands out an id and an upload address for the name and size, the bytes then go
 * straight to that address, and a confirm call with the same id yields the attachment. The session
 * epoch read at the start is checked again after each of the first two steps, so a change of
 * sign-in stops the sequence before the next one. Images also get a local thumbnail.
 */
import type { FeedbackAttachment as ConfirmedAttachment } from '../../../../contracts/sports'
import { thumbnailOf } from '../thumbnail'
import { call } from './call'
import { currentApiSessionEpoch, isCurrentApiSessionEpoch } from './sign-in'

export interface FeedbackAttachment extends ConfirmedAttachment {
  /** A small picture of an image, as a data address. */
  thumbnail?: string
}

const megabyte = 1024 * 1024
/**
 * Milliseconds, so three minutes; it bounds only the PUT of the bytes, not the API calls around
 * it.
 */
const transferLimit = 180_000

/** Largest size in megabytes, by extension. */
const limits: Record<string, number> = {
  jpg: 10,
  jpeg: 10,
  png: 10,
  webp: 10,
  mp4: 50,
  mov: 50,
  webm: 50,
  pdf: 20,
  docx: 20,
  xlsx: 20,
  pptx: 20,
  zip: 20,
  txt: 20,
  csv: 20,
}

/** For the file picker. */
export const feedbackAttachmentAccept = Object.keys(limits)
  .map((extension) => `.${extension}`)
  .join()

/** Its message is shown as it is, so it says everything in both languages. */
export class FeedbackAttachmentError extends Error {}

export async function uploadFeedbackAttachment(file: File): Promise<FeedbackAttachment> {
  const epoch = currentApiSessionEpoch()
  // Without a dot lastIndexOf gives -1, so the slice starts at 0 and the whole name is looked up.
  const extension = file.name.slice(file.name.lastIndexOf('.') + 1).toLowerCase()
  // hasOwn keeps an extension such as "constructor" from finding a property that every object
  // inherits.
  const limit = Object.hasOwn(limits, extension) ? limits[extension]! : 0
  if (!limit) {
    throw new FeedbackAttachmentError('请选择支持的图片、视频或文件格式 / Unsupported file format')
  }
  if (file.size < 1 || file.size > limit * megabyte) {
    throw new FeedbackAttachmentError(`附件不能为空，且不能超过 ${limit} MB / File size limit: ${limit} MB`)
  }

  const { id, url, requiredHeaders } = await call('POST /feedback-attachments', {
    key: null,
    body: { fileName: file.name, size: file.size },
  })
  checkSameSignIn(epoch)

  // Browsers don't let a script set Content-Length; fetch derives it from the body.
  const headers = Object.entries(requiredHeaders ?? {}).filter(
    ([name]) => name.toLowerCase() !== 'content-length',
  )
  const answer = await fetch(url, {
    method: 'PUT',
    headers: Object.fromEntries(headers),
    body: file,
    credentials: 'omit',
    signal: AbortSignal.timeout(transferLimit),
  })
  if (!answer.ok) throw new FeedbackAttachmentError('附件上传失败，请重试 / Upload failed, please retry')
  checkSameSignIn(epoch)

  const attachment: FeedbackAttachment = await call('POST /feedback-attachments/:id/confirm', {
    params: { id },
    key: null,
    body: {},
  })
  // The attachment is already confirmed here, so a thumbnail that can't be made is left out
  // instead of failing the upload.
  if (!['jpg', 'jpeg', 'png', 'webp'].includes(extension)) return attachment
  const thumbnail = await thumbnailOf(file).catch(() => undefined)
  return thumbnail ? { ...attachment, thumbnail } : attachment
}

/** A short-lived address for a preview. */
export const accessFeedbackAttachment = (id: string) =>
  call('POST /feedback-attachments/:id/access', { params: { id }, key: null, body: {} })

function checkSameSignIn(epoch: number) {
  if (!isCurrentApiSessionEpoch(epoch)) {
    throw new FeedbackAttachmentError('登录状态已变更 / Session changed')
  }
}
