// stays Chinese: as the tools
import type {
  AIAnalysisEvidence,
  ModelAssessment,
  PreparedImageInfo,
} from '../../../../../contracts/moderation'

export type MediaContext = Partial<Pick<ModelAssessment, 'contentVersionId' | 'targetId' | 'contentRevision'>>

/** Where in a picture something was found, in fractions, and which picture that has to be. */
export interface EvidenceRegion {
  x: number
  y: number
  width: number
  height: number
  imageWidth: number
  imageHeight: number
  hash: string
}

export const noOriginal = '此分析未保存可核验的原稿关联。'

/** Which picture of the note is meant; nothing unless it is one of nine. */
export const imageIndexOf = (sourceId: unknown) => /^image:([0-8])$/.exec(String(sourceId))?.[1]

const isCount = (value: unknown) => Number.isSafeInteger(value) && Number(value) >= 1

function refuse(words: string): never {
  throw new Error(words)
}

/** The region, if all that is known of the picture agrees with the record of the analysis. */
export function checkEvidenceImage(
  evidence: AIAnalysisEvidence,
  info: PreparedImageInfo,
  { contentVersionId, targetId, contentRevision }: MediaContext,
): EvidenceRegion {
  if (!contentVersionId || !targetId || !isCount(contentRevision)) refuse(noOriginal)
  const { receipt, renditionSha256 } = info
  const isSamePicture =
    evidence.kind === 'image' &&
    imageIndexOf(evidence.sourceId) === String(info.imageIndex) &&
    info.contentVersionId === contentVersionId &&
    info.renderable === true &&
    receipt?.kind === 'image' &&
    receipt.subjectId === targetId &&
    receipt.subjectRevision === contentRevision &&
    receipt.assetVersion === contentRevision
  if (!isSamePicture) refuse('图片与分析原稿不符，无法定位。')
  for (const key of ['sourceId', 'assetId', 'assetVersion', 'assetSha256', 'extractionId'] as const) {
    if (!evidence[key] || evidence[key] !== receipt[key]) refuse('图片证据与原件校验不符，无法定位。')
  }
  if (!/^[0-9a-f]{64}$/.test(renditionSha256) || !isCount(receipt.width) || !isCount(receipt.height)) {
    refuse('图片准备信息不完整。')
  }
  const { x, y, width, height } = evidence.region ?? { x: NaN, y: NaN, width: NaN, height: NaN }
  const isInside =
    [x, y, width, height].every(Number.isFinite) &&
    x >= 0 &&
    y >= 0 &&
    width > 0 &&
    height > 0 &&
    x + width <= 1 &&
    y + height <= 1
  if (!isInside) refuse('证据区域超出图片范围。')
  const { width: imageWidth, height: imageHeight } = receipt
  return { x, y, width, height, imageWidth, imageHeight, hash: renditionSha256 }
}
