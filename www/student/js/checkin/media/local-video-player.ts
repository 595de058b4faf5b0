type PlayerState = 'loading' | 'ready' | 'error'

const mounted = new WeakMap<HTMLVideoElement, Promise<void>>()

/**
 * Plays a video of this device. Once for each element: whoever watches isn't thrown back to the beginning when the
 * page is drawn again.
 */
export function mountLocalVideoPlayer(
  video: HTMLVideoElement,
  file: Blob,
  onState: (state: PlayerState) => void,
): Promise<void> {
  const known = mounted.get(video)
  if (known) return known
  video.addEventListener('loadeddata', () => onState('ready'))
  video.addEventListener('error', () => onState('error'))
  onState('loading')
  const task = localVideoDataUrl(file).then(
    (address) => {
      if (video.isConnected) video.src = address
    },
    () => onState('error'),
  )
  mounted.set(video, task)
  return task
}

/** An object address may be revoked while the video plays, and some web views don't play one at all. */
export const localVideoDataUrl = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error ?? new Error('Local video read failed'))
    reader.readAsDataURL(file)
  })
