/*
 * Checks a video, sends it to the server and draws a still picture from it in the browser.
 * uploadCommunityVideo runs the check before it starts the upload and resolves to the id that the
 * server answers with. captureVideoPoster works apart from that, with a video element that never
 * enters the page and a canvas. A failed upload reaches the caller as an error with words for the
 * user, whereas a poster that can't be made is just null.
 */
import { CampusApiError, messageOf, uploadFile } from '../../core'

export const VIDEO_TYPES = ['video/mp4', 'video/webm']

export const communityVideoUrl = (id: string) => `/api/community/videos/${encodeURIComponent(id)}`

/** Throws what is wrong with the file. */
export function validateCommunityVideo({ type, size }: Blob) {
  if (!VIDEO_TYPES.includes(type)) throw new Error('请选择 MP4 或 WebM 视频。')
  // The limit is 50 * 1,048,576 = 52,428,800 bytes, and a file of exactly that size still passes.
  if (size < 1 || size > 50 * 2 ** 20) throw new Error('视频不能为空且不能超过50MB。')
}

export async function uploadCommunityVideo(
  file: Blob,
  signal: AbortSignal,
  onProgress: (percent: number) => void,
) {
  validateCommunityVideo(file)
  const otherwise = '视频上传失败，请重试。'
  try {
    const path = '/api/community/videos'
    const { id } = await uploadFile<{ id?: string }>(path, file, { signal, onProgress, otherwise })
    if (!id) throw new Error(otherwise)
    return id
  } catch (error) {
    // An abort goes on unchanged, ahead of the rewording below, so that the caller can tell it
    // from a failure.
    if (signal.aborted) throw error
    if (error instanceof CampusApiError && error.status === 408) throw new Error('视频上传超时，请重试。')
    throw new Error(messageOf(error, '网络异常，视频上传失败，请重试。'))
  }
}

/** The first frame of a video, for a note without photographs; null when there is none to be had. */
export async function captureVideoPoster(file: Blob): Promise<string | null> {
  const video = Object.assign(document.createElement('video'), {
    muted: true,
    playsInline: true,
    preload: 'auto',
    src: URL.createObjectURL(file),
  })
  // Read now, because the cleanup removes the attribute before it revokes the URL.
  const { src } = video
  try {
    await firstFrame(video)
    return draw(video)
  } catch {
    return null
  } finally {
    video.removeAttribute('src')
    video.load()
    URL.revokeObjectURL(src)
  }
}

function firstFrame(video: HTMLVideoElement) {
  return new Promise<void>((resolve, reject) => {
    // A file may cause neither event, so the wait ends after 8 seconds and the poster becomes
    // null.
    const timer = setTimeout(reject, 8000)
    video.onloadeddata = () => {
      clearTimeout(timer)
      resolve()
    }
    video.onerror = () => {
      clearTimeout(timer)
      reject()
    }
    video.load()
  })
}

function draw(video: HTMLVideoElement) {
  const { videoWidth, videoHeight } = video
  // Only ever shrinks: 1920 x 1080 gives 0.5 and a canvas of 960 x 540, while a width of 640 keeps
  // its size.
  const scale = Math.min(1, 960 / videoWidth)
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(videoWidth * scale))
  canvas.height = Math.max(1, Math.round(videoHeight * scale))
  const surface = canvas.getContext('2d')
  if (!surface) return null
  surface.drawImage(video, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL('image/jpeg', 0.8)
}
