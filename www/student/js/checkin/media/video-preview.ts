const READ_LIMIT = 20_000

interface VideoPreview {
  durationSeconds: number | null
  /** One frame as a small JPEG, so that a list of videos needs no decoding. */
  thumbnailUrl: string | null
}

const samplingEvents = [
  'loadedmetadata',
  'durationchange',
  'loadeddata',
  'canplay',
  'timeupdate',
  'playing',
] as const

/**
 * The length of a video and one of its frames. Never fails: what can't be read stays unknown. The video plays in a
 * corner meanwhile, because the engines of phones decode nothing that isn't on the page.
 */
export function readVideoPreview(url: string): Promise<VideoPreview> {
  const video = document.createElement('video')
  Object.assign(video, { muted: true, defaultMuted: true, playsInline: true, preload: 'auto', tabIndex: -1 })
  video.setAttribute('aria-hidden', 'true')
  video.style.cssText =
    'position:fixed;left:0;bottom:0;width:2px;height:2px;opacity:0.01;z-index:9999;pointer-events:none'
  document.body.append(video)

  return new Promise((resolve) => {
    const listening = new AbortController()
    const { signal } = listening
    const seen: VideoPreview = { durationSeconds: null, thumbnailUrl: null }

    function finish(thumbnailUrl: string | null) {
      if (signal.aborted) return
      listening.abort()
      clearTimeout(timer)
      video.pause()
      video.removeAttribute('src')
      video.load()
      video.remove()
      resolve({ ...seen, thumbnailUrl })
    }
    function sample() {
      if (signal.aborted) return
      if (Number.isFinite(video.duration) && video.duration > 0) seen.durationSeconds = video.duration
      seen.thumbnailUrl ??= captureVideoThumbnail(video)
      // Phones often show a frame before they know the length.
      if (seen.thumbnailUrl && seen.durationSeconds) finish(seen.thumbnailUrl)
    }

    const timer = setTimeout(() => finish(seen.thumbnailUrl ?? captureVideoThumbnail(video)), READ_LIMIT)
    for (const event of samplingEvents) video.addEventListener(event, sample, { signal })
    video.addEventListener('error', () => finish(null), { signal })
    video.requestVideoFrameCallback?.(sample)
    video.src = url
    video.load()
    video.play().catch(() => {})
  })
}

/** The current frame as a JPEG, or null while there is none. */
export function captureVideoThumbnail(video: HTMLVideoElement) {
  const { videoWidth, videoHeight, readyState, HAVE_CURRENT_DATA } = video
  if (!videoWidth || !videoHeight || readyState < HAVE_CURRENT_DATA) return null
  try {
    const canvas = document.createElement('canvas')
    const { width, height } = videoThumbnailDimensions(videoWidth, videoHeight)
    Object.assign(canvas, { width, height })
    const surface = canvas.getContext('2d', { alpha: false })
    surface?.drawImage(video, 0, 0, width, height)
    return surface && canvas.toDataURL('image/jpeg', 0.82)
  } catch {
    return null
  }
}

/** The size of a picture with this shape that fits a square. */
export function videoThumbnailDimensions(width: number, height: number, longestSide = 640) {
  const whole = (pixels: number) => Math.max(1, Math.round(pixels) || 1)
  const scale = Math.min(1, whole(longestSide) / Math.max(whole(width), whole(height)))
  return { width: whole(whole(width) * scale), height: whole(whole(height) * scale) }
}
