/** What students may see of a review: stages, public reasons and notices. Free words are never guessed into a reason. */

type TeacherAction = 'ReturnForSupplement' | 'MarkInvalid'
export const TEACHER_ACTIONS = {
  ReturnForSupplement: 'ReturnForSupplement',
  MarkInvalid: 'MarkInvalid',
} as const

/**
 * A stage counts as open unless told otherwise; the two valid outcomes and Invalid pass `final`.
 */
const stage = (zh: string, en: string, final = false) => ({ zh, en, final })
export const REVIEW_STAGES = {
  PendingAiCheck: stage('待 AI 检查', 'Awaiting AI check'),
  PendingTeacherReview: stage('待教师复核', 'Awaiting teacher review'),
  PendingStudentSupplement: stage('待补证', 'Awaiting supplementary evidence'),
  SupplementReceivedPendingTeacherReview: stage(
    '补证已接收 · 待教师复核',
    'Supplement received · Awaiting teacher review',
  ),
  TechnicalProcessing: stage('技术处理中', 'Technical processing'),
  ValidCredited: stage('有效 · 已计入', 'Valid · Credited', true),
  ValidNotCredited: stage('有效 · 未计入', 'Valid · Not credited', true),
  Invalid: stage('无效', 'Invalid', true),
  StageUnavailable: stage('审核阶段暂不可用', 'Review stage unavailable'),
}
type ReviewStage = (typeof REVIEW_STAGES)[keyof typeof REVIEW_STAGES]

interface PublicReason {
  id: string
  zh: string
  en: string
  actions: readonly TeacherAction[]
}

const both = ['ReturnForSupplement', 'MarkInvalid'] as const
/**
 * The code stands beside the reason, not in it, so the exported catalog carries no codes.
 */
const reasons: [code: string, reason: PublicReason][] = [
  ['UNCLEAR_EVIDENCE', { id: 'UnclearEvidence', zh: '材料不清晰', en: 'Unclear evidence', actions: both }],
  [
    'MISSING_REQUIRED_EVIDENCE',
    {
      id: 'MissingRequiredEvidence',
      zh: '必需材料缺失（含要求的前后照）',
      en: 'Missing required evidence',
      actions: both,
    },
  ],
  [
    'SESSION_MISMATCH',
    {
      id: 'EvidenceDoesNotMatchSession',
      zh: '材料与本次运动不符',
      en: 'Evidence does not match this session',
      actions: both,
    },
  ],
  [
    'INCONSISTENT_EVIDENCE',
    { id: 'InconsistentEvidence', zh: '材料信息矛盾', en: 'Inconsistent evidence', actions: both },
  ],
  [
    'AUTHENTICITY_REQUIRES_CLARIFICATION',
    {
      id: 'AuthenticityRequiresClarification',
      zh: '材料真实性待核实',
      en: 'Evidence authenticity requires clarification',
      actions: ['ReturnForSupplement'],
    },
  ],
  [
    'CONFIRMED_REUSE_OR_MISUSE',
    {
      id: 'ConfirmedReuseOrMisuse',
      zh: '经核实存在重复使用或冒用材料',
      en: 'Confirmed reuse or misuse of evidence',
      actions: ['MarkInvalid'],
    },
  ],
]
export const PUBLIC_REASON_CATALOG = reasons.map(([, reason]) => reason)
/**
 * Kept out of the catalog, so reasonsForAction doesn't return it and matchExactPublicReason
 * doesn't find it.
 */
export const SYSTEM_OVERDUE_REASON = { zh: '补证逾期', en: 'Supplementary evidence deadline missed' }

type Text = string | null | undefined
/**
 * Missing text becomes an empty string, which spares the comparisons below a null check.
 */
const trimmed = (text: Text) => text?.trim() ?? ''
const upper = (text: Text) => trimmed(text).toUpperCase()

/**
 * 'MarkInvalid' gives five of the six reasons, all but the one that asks for clarification;
 * 'ReturnForSupplement' leaves out confirmed misuse instead.
 */
export const reasonsForAction = (action: TeacherAction) =>
  PUBLIC_REASON_CATALOG.filter((reason) => reason.actions.includes(action))

/**
 * Knows the phrase in its two languages, not a code: SUPPLEMENT_DEADLINE_MISSED is false here.
 */
export const isSystemOverdueReason = (text: Text) =>
  trimmed(text) === SYSTEM_OVERDUE_REASON.zh || trimmed(text) === SYSTEM_OVERDUE_REASON.en

/**
 * Accepts a code or a phrase, trimmed but otherwise letter for letter, so 'Unclear evidence' is
 * found and 'unclear evidence' gives null. Empty text gives null before any search.
 */
export function matchExactPublicReason(text: Text): PublicReason | null {
  const wanted = trimmed(text)
  if (!wanted) return null
  const byCode = reasons.find(([code]) => code === wanted)?.[1]
  return byCode ?? PUBLIC_REASON_CATALOG.find(({ zh, en }) => zh === wanted || en === wanted) ?? null
}

/** A reason may stand alone or as the first line of a note. */
function splitExactReasonAndNote(text: Text) {
  const whole = matchExactPublicReason(text)
  if (whole) return { reason: whole, note: '' }
  const [first, ...rest] = trimmed(text).split(/\r?\n/)
  const reason = matchExactPublicReason(first)
  // '材料不清晰\r\n请重新拍摄' gives the reason UnclearEvidence and the note '请重新拍摄'. If the first line is
  // no reason, the result is null and the later lines aren't searched.
  return reason && { reason, note: rest.join('\n').trim() }
}

/**
 * Any field may be absent, and the figures may come as text, which is why they go through Number
 * before a comparison.
 */
interface ReviewedRecord {
  workflowStage?: Text
  materialVersion?: number | string | null
  reviewResult?: Text
  reviewStatus?: Text
  hours?: number | string | null
  creditedWholeMinutes?: number | string | null
  reasonCode?: Text
  reviewReasonCode?: Text
  studentVisibleReason?: Text
  reviewPublicComment?: Text
  teacherPublicFeedback?: Text
  publicComment?: Text
}

const workflowStages: Record<string, ReviewStage> = {
  PENDING_AI: REVIEW_STAGES.PendingAiCheck,
  PENDING_TEACHER: REVIEW_STAGES.PendingTeacherReview,
  AWAITING_SUPPLEMENT: REVIEW_STAGES.PendingStudentSupplement,
  TECHNICAL: REVIEW_STAGES.TechnicalProcessing,
}
/**
 * Keys are in upper case because the result is converted before the look-up. VALID isn't among
 * them, since it splits into two stages by credited time.
 */
const resultStages: Record<string, ReviewStage> = {
  PENDING_AI: REVIEW_STAGES.PendingAiCheck,
  PENDINGAICHECK: REVIEW_STAGES.PendingAiCheck,
  AWAITING_TEACHER: REVIEW_STAGES.PendingTeacherReview,
  PENDING_TEACHER: REVIEW_STAGES.PendingTeacherReview,
  RETURN_FOR_PROOF: REVIEW_STAGES.PendingStudentSupplement,
  PENDING_STUDENT_SUPPLEMENT: REVIEW_STAGES.PendingStudentSupplement,
  SUPPLEMENT_RECEIVED: REVIEW_STAGES.SupplementReceivedPendingTeacherReview,
  SUPPLEMENT_RECEIVED_PENDING_TEACHER_REVIEW: REVIEW_STAGES.SupplementReceivedPendingTeacherReview,
  TECHNICAL_PROCESSING: REVIEW_STAGES.TechnicalProcessing,
  INVALID: REVIEW_STAGES.Invalid,
  PROOF_OVERDUE_INVALID: REVIEW_STAGES.Invalid,
}

/**
 * The workflow stage goes before the result, so a record waiting for a teacher shows that even if
 * it also carries a result. An unknown or missing workflow stage leaves the choice to the result,
 * and an unknown result ends at StageUnavailable.
 */
export function reviewStageFromRecord(record: ReviewedRecord | null | undefined): ReviewStage {
  const { workflowStage, materialVersion, reviewResult, reviewStatus, hours, creditedWholeMinutes } =
    record ?? {}
  // Must come before the table, which would answer with the plain teacher stage. A missing version
  // becomes NaN, fails the comparison and takes that plain stage.
  if (workflowStage === 'PENDING_TEACHER' && Number(materialVersion) > 1) {
    return REVIEW_STAGES.SupplementReceivedPendingTeacherReview
  }
  if (workflowStage && Object.hasOwn(workflowStages, workflowStage)) return workflowStages[workflowStage]!

  const result = upper(reviewResult || reviewStatus)
  if (result === 'VALID') {
    // One figure above zero is enough. Null becomes 0 and missing or unreadable values NaN, so
    // they count as not credited: 'valid' with 0 hours is ValidNotCredited, with 0.5
    // ValidCredited.
    const credited = Number(hours) > 0 || Number(creditedWholeMinutes) > 0
    return credited ? REVIEW_STAGES.ValidCredited : REVIEW_STAGES.ValidNotCredited
  }
  return Object.hasOwn(resultStages, result) ? resultStages[result]! : REVIEW_STAGES.StageUnavailable
}

export const reviewStageLabel = (stage: ReviewStage, english: boolean) => (english ? stage.en : stage.zh)

/**
 * Check `kind` before reading further: a reason exists for 'teacher' alone, and 'systemOverdue'
 * has no note.
 */
export type PublicReasonModel =
  | { kind: 'systemOverdue' }
  | { kind: 'teacher'; reason: PublicReason; publicNote: string | null }
  | { kind: 'unavailable'; publicNote: string | null }

export function resolvePublicReasonModel(record: ReviewedRecord | null | undefined): PublicReasonModel {
  const view = record ?? {}
  const comments = [trimmed(view.reviewPublicComment), trimmed(view.teacherPublicFeedback)]
  // The order is the priority: fields for codes and reasons come first, then the comments, and the
  // first one that yields a reason wins.
  const candidates = [view.reasonCode, view.reviewReasonCode, view.studentVisibleReason, ...comments]

  // Looks through every candidate before a reason is matched, so an overdue phrase in a comment
  // overrides a valid code in an earlier field.
  if (upper(view.reviewResult) === 'PROOF_OVERDUE_INVALID' || candidates.some(isSystemOverdueReason)) {
    return { kind: 'systemOverdue' }
  }
  for (const candidate of candidates) {
    const found = splitExactReasonAndNote(candidate)
    if (!found) continue
    const said = [found.reason.zh, found.reason.en, trimmed(candidate)]
    // A note below the reason goes first; otherwise a comment serves if it says more than the
    // reason. For INCONSISTENT_EVIDENCE the comment '时间对不上' becomes the note, while '材料信息矛盾'
    // merely repeats the reason and leaves null.
    const note = found.note || comments.find((comment) => comment && !said.includes(comment))
    return { kind: 'teacher', reason: found.reason, publicNote: note || null }
  }
  // No reason was recognised, so the words are passed on as a note without being read as one.
  // `publicComment` is consulted here alone, after the two other comments.
  return {
    kind: 'unavailable',
    publicNote: [...comments, trimmed(view.publicComment)].find(Boolean) ?? null,
  }
}

export {
  formatRemainingTime,
  maintenanceTimingPresentation,
  resolveMaintenanceTiming,
} from '../checkin/supplement-timing'
export {
  classifyStudentNotice,
  type NoticeKind,
  type StudentNotice,
  toVisibleStudentNotices,
} from './student-notices'
