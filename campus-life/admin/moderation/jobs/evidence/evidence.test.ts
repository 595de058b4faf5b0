/*
 * Tries the two checks that evidence must pass before anything is pointed out to a moderator. Text
 * quotes go through normalizeAnalysisResult with a saved snapshot, and a failure comes back as
 * words in problem. Pictures go through checkEvidenceImage, which throws instead. Each refused
 * picture differs in one respect from a set of fixtures that agree, so the words expected name the
 * check that caught it.
 */
import { expect, test } from 'vitest'
import type { AIAnalysisEvidence, PreparedImageInfo } from '../../../../../contracts/moderation'
import { checkEvidenceImage } from './check-evidence-image'
import { normalizeAnalysisResult } from './normalize-analysis-result'

/**
 * The emoji takes two UTF-16 units, 3 and 4. The comma is therefore at 5, and the quote below runs
 * from 6 up to 9.
 */
const snapshot = { title: '夜里的湖', body: '灯亮了😀，很安静。' }
const inBody = { sourceId: 'body', quote: '很安静', startOffset: 6, endOffset: 9 }

const quotes: [string, object, string][] = [
  ['an exact quote', inBody, ''],
  ['one character too many', { ...inBody, quote: '很安静。' }, '引用或位置与已保存原稿不符'],
  [
    'half a character',
    { ...inBody, quote: '\uDE00，', startOffset: 4, endOffset: 6 },
    '引用或位置与已保存原稿不符',
  ],
  ['offsets as text', { ...inBody, startOffset: '6' }, '引用或位置与已保存原稿不符'],
  ['a board that was not kept', { ...inBody, sourceId: 'board' }, '未保存这份来源文本'],
  [
    'a picture without its original',
    { kind: 'image', sourceId: 'image:0' },
    '该媒体证据尚无可读取的原件关联',
  ],
]
test.each(quotes)('%s is located only if the saved words say so', (_, item, problem) => {
  const [found] = normalizeAnalysisResult({ evidence: [item] }, snapshot).evidence
  // An empty problem marks the row that must succeed. It needs its own branch, because every
  // string contains the empty string.
  if (problem) expect(found!.problem).toContain(problem)
  else expect(found).toMatchObject({ field: 'body', problem: '' })
})

test('an answer of any shape can be read', () => {
  for (const value of [
    null,
    'text',
    { evidence: 'none', violations: [null, { evidenceIndexes: [7, 'a'] }] },
  ]) {
    // The first two values give no rules, for which every is true. The third gives two: null
    // becomes a rule without links, and the other loses 7, as there is no evidence to point at,
    // and 'a', which is no integer.
    expect(normalizeAnalysisResult(value).rules.every(({ evidenceIndexes }) => !evidenceIndexes.length)).toBe(
      true,
    )
  }
})

const asset = {
  sourceId: 'image:1',
  assetId: 'asset',
  assetVersion: 2,
  assetSha256: 'a'.repeat(64),
  extractionId: 'extraction',
}
/**
 * The region ends exactly on the right and bottom edges, 0.5 + 0.5 = 1, which is still inside. The
 * refused row widens it to 0.6, which makes 1.1.
 */
const evidence: AIAnalysisEvidence = {
  kind: 'image',
  ...asset,
  region: { x: 0.5, y: 0, width: 0.5, height: 1 },
}
/**
 * Spreads the same asset as the evidence, so the compared members agree. The revision is 2 in the
 * receipt, the asset and the context alike.
 */
const info: PreparedImageInfo = {
  contentVersionId: 'version',
  imageIndex: 1,
  renderable: true,
  renditionSha256: 'b'.repeat(64),
  receipt: { kind: 'image', subjectId: 'note', subjectRevision: 2, ...asset, width: 800, height: 600 },
}
const context = { contentVersionId: 'version', targetId: 'note', contentRevision: 2 }

const pictures: [string, string, AIAnalysisEvidence, PreparedImageInfo, object][] = [
  ['a record without its version', '原稿关联', evidence, info, { ...context, contentVersionId: undefined }],
  ['another picture', '图片与分析原稿不符', evidence, { ...info, imageIndex: 0 }, context],
  ['another file', '图片证据与原件校验不符', { ...evidence, assetSha256: 'c' }, info, context],
  [
    'a digest in capitals',
    '图片准备信息不完整',
    evidence,
    { ...info, renditionSha256: 'B'.repeat(64) },
    context,
  ],
  [
    'a region that leaves the picture',
    '证据区域超出图片范围',
    { ...evidence, region: { x: 0.5, y: 0, width: 0.6, height: 1 } },
    info,
    context,
  ],
]
test.each(pictures)('%s shows no region', (_, words, item, about, of) => {
  expect(() => checkEvidenceImage(item, about, of)).toThrow(words)
})

test('a picture whose every trace agrees shows where something was found', () => {
  const found = checkEvidenceImage(evidence, info, context)
  expect(found).toMatchObject({ x: 0.5, imageWidth: 800, hash: info.renditionSha256 })
})
