/*
 * Turns a recording into an MP4 with a poster and a duration, using ffmpeg in a worker. The source
 * is checked, written into the transcoder's own file system and probed; its streams are then
 * copied if they already suit, or else encoded. The steps hand files on by name: source,
 * streams.json, output.mp4, poster.jpg. Each step has a time limit and gives its name to a
 * failure, and the worker is ended in every case. The duration is read from the boxes of the
 * finished file, without a player.
 */
import type { FFmpeg } from '@ffmpeg/ffmpeg'
import { settings } from '../../../../../settings'
import { base64 } from '../../bytes'
import { mimeEssence, PROOF_VIDEO_MAX_BYTES } from './proofs'

/**
 * In the order of the run; 'encode' is reached only when the copy was ruled out or gave a non-zero
 * exit code.
 */
type Stage = 'load' | 'read' | 'probe' | 'audio' | 'remux' | 'encode' | 'preview'

/**
 * Tells the caller which step failed. timedOut is true only when the step's own limit ran out; an
 * error thrown inside the step is kept as the cause.
 */
export class VideoProcessingError extends Error {
  override readonly name = 'VideoProcessingError'

  constructor(
    readonly stage: Stage,
    readonly timedOut = false,
    options?: ErrorOptions,
  ) {
    super(`Video processing failed: ${stage}`, options)
  }
}

/** What is needed of the transcoder. It works in a thread of its own. */
export type Transcoder = Pick<
  FFmpeg,
  'load' | 'writeFile' | 'ffprobe' | 'exec' | 'readFile' | 'deleteFile' | 'terminate'
>

/**
 * Every field is optional, as the values come from parsed JSON that nothing else has checked.
 */
interface Stream {
  codec_type?: string
  codec_name?: string
  pix_fmt?: string
  width?: number
  height?: number
}

const firstOf = (streams: Stream[], type: 'video' | 'audio') =>
  streams.find(({ codec_type }) => codec_type === type)

/** Whether every device plays these streams as they are. */
export function canRemuxRecording(streams: Stream[]) {
  const video = firstOf(streams, 'video')
  // The longer side counts, so 1920 × 1080 and 1080 × 1920 both pass. An unknown side becomes
  // Infinity and leads to encoding.
  const longest = Math.max(video?.width ?? Infinity, video?.height ?? Infinity)
  const plays = video?.codec_name === 'h264' && video.pix_fmt === 'yuv420p' && longest <= 1920
  return plays && firstOf(streams, 'audio')?.codec_name === 'aac'
}

// The words of the transcoder

const RUN_LIMIT = 30_000
const ENCODING_LIMIT = 120_000

/**
 * Exactly one video and one audio stream. ffmpeg fails when a mapped stream is missing, which is
 * why audio is looked for before either run.
 */
const bothStreams = ['-map', '0:v:0', '-map', '0:a:0']
/**
 * Drops metadata and chapters; faststart moves the movie header before the media data, so playback
 * can begin before the whole file is there.
 */
const withoutPast = ['-map_metadata', '-1', '-map_chapters', '-1', '-movflags', '+faststart']
const copied = [
  ...['-i', 'source', ...bothStreams, '-c', 'copy'],
  ...['-map_metadata:s:v', '-1', '-map_metadata:s:a', '-1', ...withoutPast, 'output.mp4'],
]
/** Within 1280 × 720, or 720 × 1280 when it stands upright; never larger than it was. */
const smaller = [
  "scale=w='min(iw,if(gte(iw,ih),1280,720))':h='min(ih,if(gte(iw,ih),720,1280))'",
  'force_original_aspect_ratio=decrease:force_divisible_by=2,fps=30,setsar=1',
].join(':')
/**
 * A recording of 1920 × 1080 becomes 1280 × 720, an upright one 720 × 1280. The filter keeps both
 * sides even, which yuv420p with libx264 needs.
 */
const encoded = [
  ...['-i', 'source', ...bothStreams, '-threads', '1', '-vf', smaller],
  ...['-c:v', 'libx264', '-profile:v', 'baseline', '-level', '3.1', '-preset', 'ultrafast'],
  ...['-crf', '24', '-pix_fmt', 'yuv420p'],
  ...['-c:a', 'aac', '-profile:a', 'aac_low', '-ar', '44100', '-ac', '2', ...withoutPast, 'output.mp4'],
]
/**
 * Taken from output.mp4 and not from the source, so this run also shows that the result can be
 * decoded. 1280 × 720 gives a picture of 640 × 360.
 */
const poster = [
  ...['-i', 'output.mp4', '-threads', '1', '-frames:v', '1'],
  ...['-vf', 'scale=640:640:force_original_aspect_ratio=decrease', '-q:v', '3', 'poster.jpg'],
]

// The way of a recording

/** A time limit for each step; whatever goes wrong in it bears its name. */
async function during<Result>(stage: Stage, work: () => Promise<Result>, limit = 30_000) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(new VideoProcessingError(stage, true)), limit)
  })
  try {
    // The race only stops the waiting, not the work itself; the work ends when the caller
    // terminates the worker.
    return await Promise.race([work(), tooLate])
  } catch (cause) {
    // An error that already names a stage passes unchanged; others are wrapped with the name of
    // this step.
    throw cause instanceof VideoProcessingError ? cause : new VideoProcessingError(stage, false, { cause })
  } finally {
    // Otherwise each finished step would leave its timer pending for the rest of the limit.
    clearTimeout(timer)
  }
}

async function isRecording(file: Blob) {
  if (file.size === 0 || file.size > PROOF_VIDEO_MAX_BYTES) return false
  if (['video/mp4', 'video/webm', 'video/quicktime'].includes(mimeEssence(file.type))) return true
  // For a missing or different type the first bytes decide. In an MP4 the box type 'ftyp' follows
  // four bytes of size.
  const head = new Uint8Array(await file.slice(0, 16).arrayBuffer())
  const isMatroska = [0x1a, 0x45, 0xdf, 0xa3].every((byte, index) => head[index] === byte)
  return isMatroska || String.fromCharCode(...head.subarray(4, 8)) === 'ftyp'
}

/**
 * The library is imported on first use, so pages that process no recording don't load it.
 */
const loadTranscoder = async (): Promise<Transcoder> => new (await import('@ffmpeg/ffmpeg')).FFmpeg()

/** Makes a finished MP4 of a recording, which every device plays and which says nothing of where it was made. */
export async function normalizeRecordedVideo(
  file: Blob,
  { createWorker = loadTranscoder }: { createWorker?: () => Transcoder | Promise<Transcoder> } = {},
) {
  if (!(await isRecording(file))) throw new Error('Unsupported recording source')
  // Up to here errors carry no stage: an unsupported source or a failing createWorker rejects as
  // it is.
  const transcoder = await createWorker()
  const folder = new URL(settings.sports.transcoder, location.href)
  const core = { coreURL: `${folder}ffmpeg-core.js`, wasmURL: `${folder}ffmpeg-core.wasm` }
  try {
    await during('load', () => transcoder.load(core), 90_000)
    await during('read', async () => transcoder.writeFile('source', new Uint8Array(await file.arrayBuffer())))
    const streams = await during('probe', () => probe(transcoder))
    // Thrown outside during, so it brings its own stage. Both argument lists map an audio stream
    // and could not run without one.
    if (!firstOf(streams, 'audio')) throw new VideoProcessingError('audio')

    // A non-zero exit code of the copy only leads on to encoding; a copy that throws or outlasts
    // its step ends the whole run.
    const isCopied =
      canRemuxRecording(streams) && (await during('remux', () => transcoder.exec(copied, RUN_LIMIT))) === 0
    if (!isCopied) {
      // The extra 5 s let the limit given to ffmpeg run out before that of the step.
      await during('encode', () => succeed(transcoder.exec(encoded, ENCODING_LIMIT)), ENCODING_LIMIT + 5000)
    }
    return await during('preview', () => result(transcoder))
  } finally {
    transcoder.terminate()
  }
}

async function probe(transcoder: Transcoder): Promise<Stream[]> {
  const question = ['-v', 'error', '-show_streams', '-of', 'json', 'source', '-o', 'streams.json']
  const code = await transcoder.ffprobe(question, RUN_LIMIT)
  // The core answers -1 when all went well.
  if (code !== 0 && code !== -1) throw new Error(`Exit code ${code}`)
  const { streams } = JSON.parse(String(await transcoder.readFile('streams.json', 'utf8')))
  // Fails as 'probe', whereas missing audio gets a stage of its own in the caller.
  if (!Array.isArray(streams) || !firstOf(streams, 'video')) throw new Error('No video stream')
  return streams
}

async function succeed(run: Promise<number>) {
  const code = await run
  if (code !== 0) throw new Error(`Exit code ${code}`)
}

/** The first frame is decoded here: a hidden player on a phone can't tell whether the video plays. */
async function result(transcoder: Transcoder) {
  const bytes = (await transcoder.readFile('output.mp4')) as Uint8Array<ArrayBuffer>
  const durationSeconds = finalizedMp4Duration(bytes)
  // The size is checked again because encoding makes new bytes. Only the presence of a duration
  // matters here; it isn't held against PROOF_VIDEO_MAX_SECONDS.
  if (durationSeconds === null || bytes.length > PROOF_VIDEO_MAX_BYTES) throw new Error('Unusable result')
  // The poster needs output.mp4 alone, so the source can give back its space before the next
  // decoding.
  await transcoder.deleteFile('source')
  await succeed(transcoder.exec(poster, RUN_LIMIT))
  const picture = (await transcoder.readFile('poster.jpg')) as Uint8Array
  if (picture.length === 0) throw new Error('No picture')
  return {
    file: new File([bytes], 'recording.mp4', { type: 'video/mp4' }),
    preview: { durationSeconds, thumbnailUrl: `data:image/jpeg;base64,${base64(picture)}` },
  }
}

// The length of an MP4

/** Seconds, from the header of the movie; null for a file that was cut off or never finished. */
export const finalizedMp4Duration = (bytes: Uint8Array) =>
  durationIn(new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength), 0, bytes.byteLength)

/**
 * Walks the boxes between from and end and goes down only into 'moov'. In a 36-byte movie, moov
 * starts at 0 and mvhd at 8, so the header's fields are read from 16 to 36.
 */
function durationIn(view: DataView, from: number, end: number): number | null {
  let at = from
  while (end - at >= 8) {
    const type = String.fromCharCode(...[4, 5, 6, 7].map((offset) => view.getUint8(at + offset)))
    let [size, header] = [view.getUint32(at), 8]
    if (size === 0) size = end - at
    else if (size === 1) {
      // Size 1 announces a 64-bit size after the type, which makes the header 16 bytes long.
      if (end - at < 16) return null
      size = Number(view.getBigUint64(at + 8))
      header = 16
    }
    // A size below its header could keep the loop in place, and one past the end means that the
    // box was cut off. Both give up on the file.
    if (!Number.isSafeInteger(size) || size < header || at + size > end) return null
    const next = at + size
    if (type === 'mvhd') return movieDuration(view, at + header, next)
    const inside = type === 'moov' ? durationIn(view, at + header, next) : null
    if (inside !== null) return inside
    at = next
  }
  return null
}

function movieDuration(view: DataView, at: number, end: number) {
  if (end - at < 4) return null
  const version = view.getUint8(at)
  // Version 0 has 4-byte times: scale at 12, duration at 16, 20 bytes in all. Version 1 has 8-byte
  // times: scale at 20, duration at 24, 32 bytes in all.
  if (version > 1 || end - at < (version === 1 ? 32 : 20)) return null
  const scale = view.getUint32(at + (version === 1 ? 20 : 12))
  const duration = version === 1 ? Number(view.getBigUint64(at + 24)) : view.getUint32(at + 16)
  // Units divided by units per second: 90 000 / 10 000 gives 9. A zero in either field counts as
  // no length.
  return scale > 0 && duration > 0 ? duration / scale : null
}
