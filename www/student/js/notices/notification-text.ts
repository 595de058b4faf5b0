/**
 * Turns a notice into a title and a message in the reader's language. A notice of type
 * EXERCISE_RECORD_RESULT that carries review content gets sentences from the two tables, whose
 * entries are pairs of Chinese and English handed to the caller's localize. Any other notice, or
 * facts that fail one of the checks, falls back to the notice's own title and message.
 */
const titles: Record<string, [zh: string, en: string]> = {
  VALID: ['运动记录有效', 'Exercise record accepted'],
  INVALID: ['运动记录无效', 'Exercise record invalid'],
  AWAITING_SUPPLEMENT: ['请补充本次运动材料', 'Supplementary evidence required'],
  PENDING_TEACHER: ['补证已受理，等待教师复核', 'Supplement received, awaiting teacher review'],
}
const reasons: Record<string, [zh: string, en: string]> = {
  UNCLEAR_EVIDENCE: ['材料不清晰', 'Unclear evidence'],
  MISSING_REQUIRED_EVIDENCE: ['必需材料缺失', 'Missing required evidence'],
  SESSION_MISMATCH: ['材料与本次运动不符', 'Evidence does not match this session'],
  INCONSISTENT_EVIDENCE: ['材料信息矛盾', 'Inconsistent evidence'],
  AUTHENTICITY_REQUIRES_CLARIFICATION: ['材料真实性待核实', 'Evidence authenticity requires clarification'],
  CONFIRMED_REUSE_OR_MISUSE: ['经核实存在重复使用或冒用材料', 'Confirmed reuse or misuse of evidence'],
  SUPPLEMENT_DEADLINE_MISSED: ['补证逾期', 'Supplementary evidence deadline missed'],
}

interface ResultNotice {
  title?: string | null
  message?: string | null
  notificationType?: string | null
  reviewContent?: unknown
}

/** The notice's own words, or, for the result of a review, sentences made from its facts. */
export function notificationText(notice: ResultNotice, localize: (zh: string, en: string) => string) {
  const fallback = { title: notice.title ?? '', message: notice.message ?? '' }
  if (notice.notificationType !== 'EXERCISE_RECORD_RESULT' || !notice.reviewContent) return fallback

  const { version, stage, reasonCode, publicComment } = notice.reviewContent as Record<string, unknown>
  const title = Object.hasOwn(titles, String(stage)) && titles[String(stage)]
  const reason = typeof reasonCode === 'string' && Object.hasOwn(reasons, reasonCode) && reasons[reasonCode]
  // An unknown reason code rejects the whole result instead of leaving the reason out. Code and
  // comment may be null but not absent: undefined fails these tests and leads to the fallback.
  const known =
    version === 1 &&
    title &&
    (reasonCode === null || reason) &&
    (publicComment === null || typeof publicComment === 'string')
  if (!known) return fallback

  const heading = localize(...title)
  // A null reason and an empty comment both drop out, so a VALID result without either repeats its
  // heading as the message.
  const lines = [reason && localize(...reason), publicComment].filter(Boolean)
  return { title: heading, message: lines.join('\n') || heading }
}
