/*
 * Holds the current feedback notice and decides how long it is valid and which accounts get it.
 */
import type { WorkspaceSnapshot } from '../../contracts/workspace'

export const FEEDBACK_GROUP_NOTICE = {
  id: 'feedback-group-20261101-621bc87b907e',
  image: '/feedback/feedback-group-20261101-621bc87b907e.jpg',
  width: 1090,
  height: 1536,
  expiresAt: Date.parse('2026-11-08T00:00:00+08:00'),
}

/**
 * The expiry instant itself no longer counts as valid.
 */
export const isFeedbackNoticeValid = (now = Date.now()) =>
  Number.isFinite(now) && now < FEEDBACK_GROUP_NOTICE.expiresAt

/** Active students who take part are asked for their opinion. */
export function showsFeedbackNotice({ account, capabilities }: WorkspaceSnapshot, now = Date.now()) {
  // The cast adds `status` as an optional field; an account without it fails the 'active' test
  // below.
  const { id, roles, status } = account as typeof account & { status?: string }
  return (
    isFeedbackNoticeValid(now) &&
    !!id &&
    status === 'active' &&
    roles.includes('student') &&
    capabilities?.alumniInteraction !== 'certification-required'
  )
}
