/**
 * Finds QR codes in a video picture, with the browser's own reader where it can be built and
 * otherwise with jsqr on a canvas. Callers use createQrDetector and get one detect method for both
 * ways; an empty list means no code yet. If the browser's reader fails on a picture, the same
 * picture goes to jsqr, and later ones go there directly.
 */
export interface QrDetector {
  detect(video: HTMLVideoElement): Promise<{ rawValue: string }[]>
}
type Decode = typeof import('jsqr')['default']

/** The browser's own reader, where there is one; the type library doesn't know it. */
declare var BarcodeDetector: undefined | (new (options: { formats: string[] }) => QrDetector)

/**
 * Wider pictures are scaled down before decoding: 1920 × 1080 becomes 800 × 450, while 640 × 480
 * stays as it is.
 */
const WIDEST = 800

let decoder: Promise<Decode> | undefined

/** Loaded once for the page; a failed load is forgotten, so that the next opening tries again. */
export function loadQrDecoder() {
  decoder ??= import('jsqr').then(
    ({ default: decode }) => decode,
    () => {
      decoder = undefined
      throw new Error('扫码组件加载失败，请输入邀请码。')
    },
  )
  return decoder
}

function createPlatformDetector() {
  try {
    // The constructor may throw although the class exists; null then leads to jsqr.
    return typeof BarcodeDetector === 'function' ? new BarcodeDetector({ formats: ['qr_code'] }) : null
  } catch {
    return null
  }
}

async function createDecodingDetector(): Promise<QrDetector> {
  const decode = await loadQrDecoder()
  const surface = document.createElement('canvas').getContext('2d', { willReadFrequently: true })
  if (!surface) throw new Error('当前浏览器无法扫码，请输入邀请码。')
  return {
    async detect(video) {
      const scale = Math.min(1, WIDEST / video.videoWidth)
      // At least one pixel, because getImageData throws for a width or height of zero.
      const width = Math.max(1, Math.round(video.videoWidth * scale))
      const height = Math.max(1, Math.round(video.videoHeight * scale))
      Object.assign(surface.canvas, { width, height })
      surface.drawImage(video, 0, 0, width, height)
      const { data } = surface.getImageData(0, 0, width, height)
      const code = decode(data, width, height, { inversionAttempts: 'attemptBoth' })
      return code ? [{ rawValue: code.data }] : []
    },
  }
}

export async function createQrDetector(): Promise<QrDetector> {
  const platform = createPlatformDetector()
  // With no browser reader the decoder loads now, so a failed load rejects here and not at the
  // first picture.
  let own = platform ? undefined : await createDecodingDetector()
  return {
    async detect(video) {
      // Before the first frame there is nothing to draw or read, so the caller just tries again
      // later.
      if (video.readyState < HTMLMediaElement.HAVE_CURRENT_DATA || !video.videoWidth) return []
      if (platform && !own) {
        try {
          return await platform.detect(video)
        } catch {
          // Some phones have a reader that fails at every picture.
        }
      }
      own ??= await createDecodingDetector()
      return own.detect(video)
    },
  }
}
