/*
 * Tests the reading of an MP4's length on hand-made boxes, and the whole way of a recording with a
 * fake transcoder. The fake answers with prepared files and exit codes, so the tests can see which
 * ffmpeg runs were made and that the worker was ended.
 */
import { expect, test, vi } from 'vitest'
import { finalizedMp4Duration, normalizeRecordedVideo, type Transcoder } from './recorded-video'

/**
 * The size counts the 8 header bytes and is written into the last of four bytes only, so content
 * may have at most 247 bytes.
 */
const box = (type: string, ...content: number[]) => [
  ...[0, 0, 0, content.length + 8],
  ...[...type].map((letter) => letter.charCodeAt(0)),
  ...content,
]
const zeros = (count: number) => Array<number>(count).fill(0)
/** 90 000 units of 1/10 000 s. */
const scale = [0, 0, 0x27, 0x10]
const length = [0, 1, 0x5f, 0x90]
/**
 * Version 0 of the header: 12 bytes come before the time scale, and the length follows it. That
 * makes 20 bytes of content and 36 for the whole movie, so the slice of 30 below ends inside the
 * box.
 */
const movie = box('moov', ...box('mvhd', ...zeros(12), ...scale, ...length))
/**
 * Version 1 has wider fields: the scale stands at byte 20 and the length takes 8 bytes from byte
 * 24, here four zeros and the same four bytes as above.
 */
const longMovie = box('moov', ...box('mvhd', 1, ...zeros(19), ...scale, ...zeros(4), ...length))
const endless = [...movie]
// A size of 0 means that the box runs to the end of the data.
endless[3] = 0

test.each([
  ['after other boxes', [...box('free', 1, 2), ...movie], 9],
  ['in 64 bits', longMovie, 9],
  ['in a last box of unknown size', endless, 9],
  ['cut off in the middle', movie.slice(0, 30), null],
  ['without a time scale', box('mvhd', ...zeros(16), ...length), null],
  ['of a later version', box('mvhd', 2, ...zeros(40)), null],
])('the length of a movie %s', (_name, bytes, seconds) => {
  expect(finalizedMp4Duration(new Uint8Array(bytes))).toBe(seconds)
})

const h264 = { codec_type: 'video', codec_name: 'h264', pix_fmt: 'yuv420p', width: 1920, height: 1080 }
const aac = { codec_type: 'audio', codec_name: 'aac' }

function transcoder(streams: object[], exits: number[] = []) {
  // Exit codes are used up one per run, then every run succeeds: [1] fails the copy and lets the
  // encoding and the poster pass.
  const exec = vi.fn(async (_args: string[]) => exits.shift() ?? 0)
  const files: Record<string, string | Uint8Array> = {
    'streams.json': JSON.stringify({ streams }),
    'output.mp4': new Uint8Array(movie),
    'poster.jpg': new Uint8Array([1]),
  }
  const terminate = vi.fn()
  const worker = {
    load: async () => true,
    writeFile: async () => true,
    ffprobe: async () => -1,
    exec,
    readFile: async (name: string) => files[name]!,
    deleteFile: async () => true,
    terminate,
  } satisfies Transcoder
  return { worker, terminate, copies: () => exec.mock.calls.map(([args]) => args.includes('copy')) }
}
vi.stubGlobal('location', new URL('http://localhost/student/'))
/**
 * It has no type, so it is accepted only for the 'ftyp' at bytes 4 to 7.
 */
const recording = new Blob(['....ftypisom'])

// The last entry of each expected list is the poster, a run that is never a copy.
test.each([
  ['copied when every device plays it', [h264, aac], [], [true, false]],
  ['encoded when it is too large', [{ ...h264, width: 1921 }, aac], [], [false, false]],
  ['encoded when the copy fails', [h264, aac], [1], [true, false, false]],
])('a recording is %s', async (_name, streams, exits, copies) => {
  const { worker, terminate, ...seen } = transcoder(streams, exits)
  const { file, preview } = await normalizeRecordedVideo(recording, { createWorker: () => worker })
  expect([file.type, preview]).toEqual([
    'video/mp4',
    { durationSeconds: 9, thumbnailUrl: 'data:image/jpeg;base64,AQ==' },
  ])
  expect(seen.copies()).toEqual(copies)
  expect(terminate).toHaveBeenCalledOnce()
})

test('a failure bears the name of its step, and the worker goes', async () => {
  // With no audio stream the run stops after probing, and the worker still has to be ended.
  const silent = transcoder([h264])
  await expect(
    normalizeRecordedVideo(recording, { createWorker: () => silent.worker }),
  ).rejects.toMatchObject({
    stage: 'audio',
    timedOut: false,
  })
  expect(silent.terminate).toHaveBeenCalledOnce()
  await expect(normalizeRecordedVideo(new Blob(['words']))).rejects.toThrow('Unsupported recording source')
})
