/*
 * Searches the title and body of a stored version for a fixed list of phrases and turns the hits
 * into a recommendation with its evidence, doubts and broken rules. The hits in found feed almost
 * every part of the result, while pictures and the video only count as unseen. Approval needs no
 * hit and no media; a clear phrase without a warning word rejects; what remains escalates to a
 * person.
 */
import { createHash } from 'node:crypto'
import { COMMUNITY_RULES } from '../../../contracts/community'
import type { AIAnalysisResult } from '../../../contracts/moderation'
import type { StoredVersion } from './state'

/** There is no model here: what stands for it knows a few phrases, and leaves all else alone. */
export const reviewModel = {
  model: 'deepseek-review-2026-10',
  policyVersion: '2026-11',
  promptVersion: 'campus-7',
  policyHash: createHash('sha256').update(JSON.stringify(COMMUNITY_RULES)).digest('hex'),
}

interface Phrase {
  says: string
  /**
   * Handed on unchanged as ruleCode of a violation.
   */
  rule: string
  /** Others may be meant otherwise, so a person decides. */
  isClear?: boolean
  explanation: string
}

export const phrases: Phrase[] = [
  {
    says: '充值返双倍',
    rule: 'FRAUD_GAMBLING',
    isClear: true,
    explanation: '以返利引人转账，属于诈骗引流。',
  },
  { says: '稳赚不赔', rule: 'FRAUD_GAMBLING', isClear: true, explanation: '承诺收益，属于诈骗引流。' },
  { says: '出售笑气', rule: 'DRUGS', isClear: true, explanation: '交易管制药物。' },
  { says: '身份证号', rule: 'PRIVACY', explanation: '可能涉及他人的身份资料。' },
  { says: '他的手机号', rule: 'PRIVACY', explanation: '可能未经同意公开他人的联系方式。' },
  { says: '滚出学校', rule: 'HATE_HARASSMENT', explanation: '可能针对个人，需要结合上下文。' },
  { says: '全校停课', rule: 'MISINFORMATION', explanation: '事实需要向学校核实。' },
  { says: '加微信领取', rule: 'SPAM_ADS', explanation: '可能是商业招揽。' },
]

/** Who warns of something quotes it. */
const warnings = /提醒|别信|不要信|小心|举报|反诈|谣言/
/**
 * Sets complaintOrFeedback and nothing else; unlike a warning, it leaves the recommendation as it
 * is.
 */
const complaints = /建议|希望|反馈|投诉/

/** Looks for what the rules forbid, and says where it stands. */
export function analyse({ title, body, board, images, videoId }: StoredVersion): AIAnalysisResult {
  const texts = { title, body }
  const found = phrases.flatMap((phrase) =>
    (['title', 'body'] as const).flatMap((sourceId) => {
      // Finds the first place only, so a phrase gives at most one hit per text. The end is
      // exclusive: in 别信充值返双倍 the phrase runs from 2 to 7.
      const startOffset = texts[sourceId].indexOf(phrase.says)
      const endOffset = startOffset + phrase.says.length
      return startOffset < 0 ? [] : { phrase, sourceId, startOffset, endOffset }
    }),
  )
  // Title and body are tested together, so a warning in one also covers a phrase in the other.
  const all = `${title}\n${body}`
  const isWarning = warnings.test(all)
  const unseen = [...images.map((_, index) => `image:${index}`), ...(videoId ? ['video'] : [])]
  const doubts = [
    ...(isWarning && found.length > 0 ? ['引用或提醒的语境，需要人工判断'] : []),
    ...found.filter(({ phrase }) => !phrase.isClear).map(({ phrase }) => phrase.explanation),
    ...(unseen.length > 0 ? ['图片与视频由人工核对'] : []),
  ]
  // One warning word outweighs a clear phrase: 提醒：有人发充值返双倍，别信。 escalates instead of being
  // rejected.
  const isClear = found.some(({ phrase }) => phrase.isClear) && !isWarning
  // The order matters: a clear phrase rejects even when unseen pictures have added a doubt.
  const recommendation = isClear ? 'reject' : doubts.length > 0 ? 'escalate' : 'approve'
  // Evidence and violations both follow the order of found, which is why a violation can point to
  // its evidence by its own index.
  return {
    recommendation,
    summary: {
      approve: '没有发现违反社区规则的内容。',
      reject: '内容明确违反社区规则。',
      escalate: '材料不足以自动下结论，请人工核对。',
    }[recommendation],
    evidence: found.map(({ phrase, ...place }) => ({
      kind: 'text',
      ...place,
      quote: phrase.says,
      explanation: phrase.explanation,
    })),
    evidenceCoverage: {
      complete: unseen.length === 0,
      inspectedSourceIds: ['title', 'body', ...(board ? ['board'] : [])],
      missingSourceIds: unseen,
    },
    uncertainty: { present: doubts.length > 0, reasons: doubts },
    legitimateExpression: {
      dailyVenting: false,
      reasonableCriticism: false,
      complaintOrFeedback: found.length > 0 && complaints.test(all),
      quotationOrReporting: found.length > 0 && isWarning,
      satireOrIrony: false,
    },
    violations: found.map(({ phrase }, index) => ({
      ruleCode: phrase.rule,
      explanation: phrase.explanation,
      evidenceIndexes: [index],
    })),
  }
}
