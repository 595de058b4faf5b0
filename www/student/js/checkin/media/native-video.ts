/**
 * Plays a video into a canvas and records the canvas together with the sound as a new MP4. The
 * steps share the list called ending: whatever opens something adds its own closing to it, and the
 * list is run backwards whether the recording succeeds or fails. Missing browser support gives
 * null, while other failures reject.
 */
const recordingTypes = ['video/mp4;codecs=avc1.42E01E,mp4a.40.2', 'video/mp4;codecs=avc1,mp4a.40.2']
const LONGEST_SIDE = 1280
const METADATA_LIMIT = 12_000
/**
 * Recording takes as long as playing, so a video of more than 25 seconds ends in the timeout.
 */
const ENCODING_LIMIT = 25_000

/**
 * Records a video anew, with its sound, while it plays into a canvas: only pictures and sound come along, nothing
 * that the file says of its past. Null where the browser can't record an MP4.
 */
export async function compressVideoNatively(file: Blob): Promise<File | null> {
  // The first supported type wins, so the more exact one is tried first.
  const type = recordingTypes.find((one) => globalThis.MediaRecorder?.isTypeSupported(one))
  const canvas = document.createElement('canvas')
  if (!type || !globalThis.AudioContext || !canvas.captureStream) return null

  const ending: (() => unknown)[] = []
  try {
    const video = showVideo(file, ending)
    await metadata(video)
    const { videoWidth, videoHeight } = video
    if (!videoWidth || !videoHeight) throw new Error('Video dimensions unavailable')
    // Only ever makes smaller: 2560 by 1438 has a scale of 0.5 and becomes 1280 by 718, since 719
    // is rounded down to an even number. H.264 with its usual colour sampling needs even sides.
    const scale = Math.min(1, LONGEST_SIDE / Math.max(videoWidth, videoHeight))
    const even = (side: number) => Math.max(2, Math.floor((side * scale) / 2) * 2)
    Object.assign(canvas, { width: even(videoWidth), height: even(videoHeight) })
    const surface = canvas.getContext('2d', { alpha: false })!

    const stream = canvas.captureStream(30)
    // The sound has to be in the stream before recording starts; a MediaRecorder fails when tracks
    // are added while it runs.
    for (const track of await soundOf(video, ending)) stream.addTrack(track)
    ending.push(() => stream.getTracks().forEach((track) => track.stop()))
    const recorder = new MediaRecorder(stream, {
      mimeType: type,
      videoBitsPerSecond: 1_800_000,
      audioBitsPerSecond: 96_000,
    })

    const begun = video.play().then(() => {
      let frame = 0
      const draw = () => {
        surface.drawImage(video, 0, 0, canvas.width, canvas.height)
        frame = requestAnimationFrame(draw)
      }
      // Draws the first picture before the recorder starts, so that the recording doesn't open
      // with an empty canvas.
      draw()
      ending.push(() => cancelAnimationFrame(frame))
      recorder.start()
    })
    // outcome sets its handlers at once, before the callback of play() can start the recorder.
    // Waiting for begun as well makes a refused play() reject immediately and not after the
    // encoding limit.
    const [recording] = await Promise.all([outcome(video, recorder, ending), begun])
    return recording
  } finally {
    // Backwards, so the drawing and the recorder stop before the tracks, the audio and the video
    // element they depend on.
    for (const end of ending.reverse()) end()
  }
}

function showVideo(file: Blob, ending: (() => unknown)[]) {
  const video = document.createElement('video')
  const address = URL.createObjectURL(file)
  Object.assign(video, { muted: true, playsInline: true, preload: 'auto', src: address })
  video.style.cssText = 'position:fixed;bottom:0;width:2px;height:2px;opacity:0.01;pointer-events:none'
  document.body.append(video)
  ending.push(() => {
    video.pause()
    video.removeAttribute('src')
    video.load()
    video.remove()
    URL.revokeObjectURL(address)
  })
  return video
}

const metadata = (video: HTMLVideoElement) =>
  new Promise<void>((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('Video metadata timeout')), METADATA_LIMIT)
    const settle = (then: () => void) => () => {
      clearTimeout(timer)
      then()
    }
    video.onloadedmetadata = settle(resolve)
    video.onerror = settle(() => reject(new Error('Video decode failed')))
  })

/** The sound goes into the recording, never to the speakers. */
async function soundOf(video: HTMLVideoElement, ending: (() => unknown)[]) {
  const audio = new AudioContext()
  ending.push(() => audio.close())
  const destination = audio.createMediaStreamDestination()
  // From here on the sound of the element runs through the audio graph, which has no connection to
  // the speakers.
  audio.createMediaElementSource(video).connect(destination)
  video.muted = false // a muted element would be silent in here too
  // Without a press of the student it never resumes, and never says so.
  await Promise.race([audio.resume(), new Promise((resolve) => setTimeout(resolve, 1000))])
  if (audio.state !== 'running') throw new Error('Audio encoder unavailable')
  return destination.stream.getAudioTracks()
}

function outcome(video: HTMLVideoElement, recorder: MediaRecorder, ending: (() => unknown)[]) {
  const parts: Blob[] = []
  return new Promise<File>((resolve, reject) => {
    const fail = (message: string) => () => reject(new Error(message))
    const timer = setTimeout(fail('Native encoding timeout'), ENCODING_LIMIT)
    // start() was called without an interval, so the data comes when the recorder stops, before
    // onstop puts the file together.
    recorder.ondataavailable = ({ data }) => void (data.size > 0 && parts.push(data))
    recorder.onerror = fail('Native encoding failed')
    recorder.onstop = () => resolve(new File(parts, 'recording.mp4', { type: 'video/mp4' }))
    video.onerror = fail('Video playback failed')
    video.onended = () => recorder.stop()
    ending.push(() => {
      clearTimeout(timer)
      // Stopping an unfinished recorder after a failure must not build a file from a part of the
      // video.
      recorder.onstop = null
      if (recorder.state !== 'inactive') recorder.stop()
    })
  })
}
