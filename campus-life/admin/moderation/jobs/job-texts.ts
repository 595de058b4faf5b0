// stays Chinese: as the tools
import type { GovernanceJobStatus } from '../../../../contracts/moderation'

/**
 * Typed by status, so a status added to the contract fails type checking here until it has words.
 * The wider table below has no such check: jobText shows a code missing there as it is, so a code
 * foo would appear as foo.
 */
export const jobStatuses: Record<GovernanceJobStatus, string> = {
  blocked: '等待批准',
  running: '分析中',
  retry: '等待技术重试',
  dead: '技术失败，交人工',
  completed: '分析已完成',
  cancelled: '内容或人工结论已变化',
}

/** Of statuses, events and the reasons for them. */
export const GOVERNANCE_JOB_TEXTS: Record<string, string | undefined> = {
  ...jobStatuses,
  result_discarded: '旧分析结果未采纳',
  policy_or_adapter_changed: '分析期间规则目录或模型版本发生变化',
  claimed: '执行者已领取',
  retry_scheduled: '已安排技术重试',
  manual_retry: '人工重新排队',
  policy_not_approved: '运行条件未就绪或策略已停用',
  subject_changed_or_human_resolved: '原版本已失效或已由人工处理',
  timeout: '模型请求超时',
  rate_limited: '供应商限流',
  dependency_unavailable: '分析服务不可用',
  authentication_failed: '分析服务鉴权失败',
  invalid_output: '结果协议不合格或媒体尚未支持',
  lease_expired: '执行者租约过期',
  source_unavailable: '对应原稿不可核验，交人工核对',
  human_claimed: '人工已认领，等待复核',
  automatic_approve: '自动初审已通过',
  automatic_reject: '自动初审已驳回',
  advice_only: '交人工复核，未自动执行',
}

/** A code without words stands for itself. */
export const jobText = (code: string) => GOVERNANCE_JOB_TEXTS[code] ?? code
