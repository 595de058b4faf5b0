type Decode = (pixels: ImageData) => string | null

/** The platform's own reader, where there is one; the type library doesn't know it. */
interface BarcodeDetector {
  detect(source: HTMLVideoElement): Promise<{ rawValue: string }[]>
}
declare var BarcodeDetector: undefined | (new (options: { formats: string[] }) => BarcodeDetector)

const DETECTION_MS = 400
const LONGEST_SIDE = 960
/** A hand that shakes hides a code for a picture or two. */
const PICTURES_UNTIL_GONE = 4

/** The pictures can't be read: neither the platform nor our own decoder is there. */
export class DecoderMissing extends Error {}

interface Scan {
  /** False while nobody waits for a code. */
  isWanted(): boolean
  onValue(value: string): void
  /** For a while there has been no code in the picture. */
  onGone(): void
  onPlaying(): void
  onFailure(error: unknown): void
}

let decoder: Promise<Decode> | undefined

/** One request for the page, however often a camera starts; a failed one is forgotten. */
function loadQrDecoder() {
  decoder ??= import('jsqr').then(
    ({ default: jsQR }) =>
      ({ data, width, height }) =>
        jsQR(data, width, height)?.data || null,
  )
  decoder.catch(() => {
    decoder = undefined
  })
  return decoder
}

function createDetector() {
  try {
    return typeof BarcodeDetector === 'function' ? new BarcodeDetector({ formats: ['qr_code'] }) : null
  } catch {
    return null
  }
}

function createPixelReader() {
  const surface = document.createElement('canvas').getContext('2d', { willReadFrequently: true })
  return (video: HTMLVideoElement) => {
    if (!surface) return null
    const { videoWidth, videoHeight } = video
    const scale = Math.min(1, LONGEST_SIDE / Math.max(videoWidth, videoHeight))
    const width = Math.round(videoWidth * scale)
    const height = Math.round(videoHeight * scale)
    Object.assign(surface.canvas, { width, height })
    surface.drawImage(video, 0, 0, width, height)
    return surface.getImageData(0, 0, width, height)
  }
}

/**
 * The page's one camera. Every stop ends a run; whatever a run still waits for finds that out and lets go, so that
 * there are never two streams.
 */
let run: { video: HTMLVideoElement; stream?: MediaStream; timer?: number } | null = null

export function stopCamera() {
  if (!run) return
  clearInterval(run.timer)
  for (const track of run.stream?.getTracks() ?? []) track.stop()
  run = null
}

/** Starts the camera in a picture, or moves the living picture into its new place. */
export function showCamera(place: HTMLVideoElement, scan: Scan) {
  if (run) {
    if (place !== run.video) place.replaceWith(run.video)
    if (run.stream) run.video.play().catch(() => {})
    return
  }
  run = { video: place }
  const current = run
  start(current, scan).catch((error) => {
    if (run !== current) return
    stopCamera()
    scan.onFailure(error)
  })
}

async function start(current: NonNullable<typeof run>, scan: Scan) {
  const { video } = current
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: { ideal: 'environment' } },
    audio: false,
  })
  if (run !== current) {
    for (const track of stream.getTracks()) track.stop()
    return
  }
  current.stream = stream
  video.srcObject = stream
  await video.play()
  scan.onPlaying()

  const detector = createDetector()
  let decode: Decode | null = null
  const loading = loadQrDecoder().then((loaded) => {
    decode = loaded
  })
  // The platform's reader can begin; without one there is nothing to do before ours has come.
  if (detector) loading.catch(() => {})
  else {
    await loading.catch((cause) => {
      throw new DecoderMissing('The decoder could not be loaded', { cause })
    })
  }
  if (run === current) current.timer = watch(current, scan, detector, () => decode)
}

function watch(
  current: NonNullable<typeof run>,
  scan: Scan,
  detector: BarcodeDetector | null,
  decoderNow: () => Decode | null,
) {
  const { video } = current
  const readPixels = createPixelReader()
  let working = false
  let without = 0

  async function read() {
    if (detector) {
      const found = await detector.detect(video).catch(() => {
        detector = null // it works for no later frame either
        return []
      })
      if (found[0]?.rawValue) return found[0].rawValue
    }
    const decode = decoderNow()
    const pixels = decode && run === current && readPixels(video)
    return pixels ? decode(pixels) : null
  }

  return window.setInterval(async () => {
    if (working || !scan.isWanted() || !video.videoWidth) return
    working = true
    const value = await read().catch(() => null)
    working = false
    if (run !== current) return
    without = value ? 0 : without + 1
    if (value) scan.onValue(value)
    else if (without === PICTURES_UNTIL_GONE) scan.onGone()
  }, DETECTION_MS)
}
