/*
 * Checks the rules for evidence files as a table: each row gives a file's facts and the short text
 * expected of the verdict. The other tests cover documents of an exemption, the count of attached
 * files and which pictures may be converted.
 */
import { expect, test } from 'vitest'
import {
  applicationProofCount,
  canNormalizeCapturedImage,
  PROOF_IMAGE_MAX_BYTES,
  validateApplicationProofFile,
  validateProofFile,
} from './proofs'

// The empty text/plain row expects 'format', which pins the order of the checks: type first, then
// emptiness, then size, then duration.
test.each([
  { kind: 'image', type: 'image/jpeg', size: PROOF_IMAGE_MAX_BYTES, result: 'jpg' },
  { kind: 'image', type: 'image/jpeg', size: PROOF_IMAGE_MAX_BYTES + 1, result: 'size' },
  { kind: 'image', type: 'image/webp', size: 1, result: 'format' },
  { kind: 'image', type: 'image/jpeg', size: 0, result: 'empty' },
  { kind: 'image', type: 'text/plain', size: 0, result: 'format' },
  { kind: 'video', type: 'video/mp4; codecs=avc1', size: 1, result: 'mp4' },
  { kind: 'video', type: 'Video/QuickTime', size: 1, seconds: 9.2, result: 'mov 10' },
  { kind: 'video', type: 'video/mp4', size: 1, seconds: 10, result: 'mp4 10' },
  { kind: 'video', type: 'video/mp4', size: 1, seconds: 10.01, result: 'duration' },
  { kind: 'video', type: 'video/mp4', size: 1, seconds: Number.NaN, result: 'duration' },
] as const)('$kind $type of $size bytes, $seconds s: $result', ({ kind, type, size, result, ...facts }) => {
  // Rows without seconds pass null, which skips the duration rule altogether.
  const seconds = 'seconds' in facts ? facts.seconds : null
  const verdict = validateProofFile({ type, size }, kind, { durationSeconds: seconds })
  // An accepted file reads as extension and rounded seconds, so 9.2 s gives 'mov 10'; a null
  // duration is dropped and leaves 'jpg'.
  const said = verdict.ok
    ? [verdict.extension, verdict.durationSeconds].filter(Boolean).join(' ')
    : verdict.error
  expect(said).toBe(result)
})

test('an exemption also takes documents', () => {
  expect(validateApplicationProofFile({ type: 'application/pdf', size: 9 })).toMatchObject({
    extension: 'pdf',
  })
  // The id m1 is in both lists and counts once; the entry without an id adds one more.
  expect(applicationProofCount(['m1'], [{ mediaId: 'm1' }, {}])).toBe(2)
})

// A name needs the dot before its extension, and a type that is present outranks the name: the GIF
// is refused although it is called a.png.
test.each([
  [{ name: 'IMG_1.HEIC' }, true],
  [{ name: 'heic' }, false],
  [{ type: 'image/gif', name: 'a.png' }, false],
])('%o can be made an upload copy: %s', (file, can) => {
  expect(canNormalizeCapturedImage(file)).toBe(can)
})
