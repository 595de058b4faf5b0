import { settings } from '../../../../settings'
import { previewCourseInvitation, previewInvite, toUserFacingError, type UserFacingError } from '../api'
import { isApiError } from '../api/errors'
import { tx } from '../i18n'
import { serverNow } from '../time/server-clock'

/** A token in two parts joined by a dot; its letters keep their case. */
export const INVITE_CODE_PATTERN = /^[A-Za-z0-9][A-Za-z0-9._~-]{15,199}$/
export const isInviteCode = (value: string) => INVITE_CODE_PATTERN.test(value.trim())

function parseAddress(value: string) {
  try {
    return new URL(value)
  } catch {
    return null
  }
}

/** What a QR code on the blackboard stands for: a link that opens the invitation, or the bare code. */
export function inviteCodeFromQr(content: string): string | null {
  const value = content.trim()
  const accept = (code: string | null | undefined) => (code && isInviteCode(code) ? code.trim() : null)
  const address = parseAddress(value)
  if (!address) return value.includes('.') ? accept(value) : null
  if (address.protocol !== 'https:' || !address.hostname) return null
  if (address.hostname === settings.sports.publicHost && address.pathname === '/student/') {
    return accept(address.searchParams.get('invite'))
  }
  const pieces = address.pathname.split('/').filter(Boolean)
  return pieces.length === 2 && pieces[0] === 'join' ? accept(pieces[1]) : null
}

/** An invitation as the joining screens show it. */
export interface InviteCourse {
  name: string
  courseNumber: string
  teacher: string
  semester: string
  classSectionId: string
  expiresAt: string | null
  inGrace: boolean
  graceExpiresAt: string | null
  durationMinutes: number | null
  /** Looked up now; a course of an old request is not. */
  real: true
}

type InviteLookup =
  | { status: 'open'; course: InviteCourse }
  /** Over, withdrawn or closed. */
  | { status: 'unavailable' }
  | { status: 'failed'; error: UserFacingError }

const endedCodes = ['COURSE_INVITE_EXPIRED', 'COURSE_INVITE_REVOKED', 'COURSE_INVITE_INVALID']

/**
 * The backend says so, by its code or its status. A 404 without a code comes from whatever stands before it, and a
 * credential that ran out is replaced at the next try.
 */
export const isInvitationOver = (error: unknown, statuses = [410]) =>
  isApiError(error) &&
  (endedCodes.includes(error.code) ||
    (statuses.includes(error.status) && error.code !== 'UNKNOWN' && !error.code.startsWith('AUTH_')))

export async function lookupInvite(code: string): Promise<InviteLookup> {
  let preview: Awaited<ReturnType<typeof previewInvite>>
  try {
    preview = await previewInvite(code)
  } catch (error) {
    return isInvitationOver(error, [404, 410])
      ? { status: 'unavailable' }
      : { status: 'failed', error: toUserFacingError(error) }
  }
  if (preview.enrollmentOpen !== true) return { status: 'unavailable' }

  const contract = await previewCourseInvitation(code).catch(() => null) // only says more about the time left
  const course: InviteCourse = {
    name: preview.courseName,
    courseNumber: preview.courseCode,
    teacher: preview.teacherDisplayName,
    semester: preview.semesterDisplayName,
    classSectionId: preview.classSectionId,
    expiresAt: preview.expiresAt ?? contract?.expiresAt ?? null,
    inGrace: contract?.inGrace ?? false,
    graceExpiresAt: contract?.graceExpiresAt ?? null,
    durationMinutes: contract?.durationMinutes || null,
    real: true,
  }
  return { status: 'open', course }
}

export const inviteExpiredMessage = () =>
  tx(
    '该邀请已过期或已被撤销，请联系教师获取新二维码或邀请码',
    'This invitation has expired or was revoked. Contact the teacher for a new QR code or invitation code.',
  )

const minutesUntil = (instant: string | null | undefined, now: number) =>
  Math.ceil((Date.parse(instant ?? '') - now) / 60_000)

type InviteTimes = Pick<InviteCourse, 'expiresAt' | 'inGrace' | 'graceExpiresAt' | 'durationMinutes'>

/** How long the invitation still lets somebody in. */
export function inviteExpiryCopy(course: Partial<InviteTimes>, now = serverNow()) {
  if (course.inGrace && course.graceExpiresAt) {
    const left = Math.max(0, minutesUntil(course.graceExpiresAt, now) || 0)
    return tx(
      `当前处于服务器登记的 10 分钟宽限，大约还剩 ${left} 分钟。宽限不得刷新续期。`,
      `You are in the server-registered 10-minute grace period, about ${left} min left. Grace cannot be refreshed.`,
    )
  }
  const left = minutesUntil(course.expiresAt, now)
  if (Number.isNaN(left)) {
    return tx(
      '有效期以服务端 expiresAt 为准。宽限不得刷新续期。',
      'Validity follows server expiresAt. Grace cannot be refreshed.',
    )
  }
  if (left <= 0) {
    return tx(
      '邀请已到期。仅到期前已登记的同一次流程可继续宽限，不能新开入班或刷新宽限。',
      'This invite has expired. Only a registration already started may continue in grace; you cannot start a new join or refresh grace.',
    )
  }
  const length = course.durationMinutes
  return tx(
    `服务端到期时间还剩约 ${left} 分钟${length ? `（本次 ${length} 分钟）` : ''}。宽限不得刷新续期。`,
    `About ${left} min remain until server expiry${length ? ` (${length} min window)` : ''}. Grace cannot be refreshed.`,
  )
}
