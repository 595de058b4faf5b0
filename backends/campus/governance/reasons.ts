import {
  COMMUNITY_RULES,
  type ModerationReasonSelection,
  type ModerationReasonTaxonomy,
} from '../../../contracts/community'
import { fail } from '../../core/refusal'

/** Whether these rules are broken depends on facts that the decision has to name. */
const needDetail = ['NATIONAL_SECURITY', 'PRIVACY', 'MISINFORMATION', 'RIGHTS', 'SPAM_ADS']

export const reasonTaxonomy: ModerationReasonTaxonomy = {
  version: '2026-11',
  entries: COMMUNITY_RULES.map(({ code, label }) => ({
    code,
    label,
    requiresReasonDetail: needDetail.includes(code),
    defaultReasonTemplate: { text: `内容违反社区规则“${label}”。` },
  })),
}

export const checkReason = (reason: string) =>
  reason.trim() || fail(400, 'REASON_REQUIRED', '请先填写处理原因。')

/** Whoever calls something a violation says which rule it breaks and, where that needs it, by what. */
export function checkViolation({
  primaryReasonTag = '',
  reasonTags = [],
  reasonDetail = '',
}: Partial<ModerationReasonSelection>) {
  const known = new Map(reasonTaxonomy.entries.map((entry) => [entry.code, entry]))
  const primary = known.get(primaryReasonTag)
  if (!primary || !reasonTags.includes(primaryReasonTag)) {
    fail(400, 'REASON_TAG_REQUIRED', '请选择主要原因，再提交违规处理。')
  }
  if (!reasonTags.every((tag) => known.has(tag))) {
    fail(400, 'UNKNOWN_REASON_TAG', '原因目录已经更新，请重新选择原因。')
  }
  const needs = reasonTags.map((tag) => known.get(tag)!).find((entry) => entry.requiresReasonDetail)
  if (needs && reasonDetail.trim().length < 10) {
    fail(400, 'REASON_DETAIL_REQUIRED', `“${needs.label}”需要写明具体事实或上下文，至少十个字符。`)
  }
}
