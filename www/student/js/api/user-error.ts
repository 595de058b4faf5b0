/*
 * Turns an unknown failure into a title, message, action, code and reference for the student,
 * without passing on the error's own text. The failure is first put into a category, which gives
 * the default words and whether a retry makes sense; the code and the special situations then
 * refine them. The finished result is reported to the log unless the caller turns that off. Plain
 * text output and the words for a failed start are built on the same conversion. References for
 * errors without a usable one are remembered per error object, so repeated conversions agree.
 */
import { tx } from '../i18n'
import { reportClientError } from './error-log'
import { fieldErrorsOf, lacksStudentAccount, situations, type Texts, tableMessage } from './error-situations'
import {
  ApiError,
  ClientTransportError,
  type ErrorCategory,
  isApiError,
  nameOf,
  networkFailureMessage,
  type UserFacingError,
} from './errors'
import { uuid } from './uuid'

const tryLater: Texts = [
  '稍后重试；持续失败时提供诊断编号。',
  'Try again later; provide the diagnostic reference if it continues.',
]

/** Network and timeout have the connection's own words as their title. */
const categories: Record<ErrorCategory, { title: Texts | null; action: Texts; retryable: boolean }> = {
  NETWORK: {
    title: null,
    action: ['检查网络连接后重试。', 'Check your connection and try again.'],
    retryable: true,
  },
  TIMEOUT: {
    title: null,
    action: ['稍后重试；请勿连续重复提交。', 'Try again later and avoid repeated submissions.'],
    retryable: true,
  },
  AUTHENTICATION: {
    title: ['需要重新登录', 'Sign in again'],
    action: ['返回登录页重新登录。', 'Return to sign-in and authenticate again.'],
    retryable: false,
  },
  AUTHORIZATION: {
    title: ['无法执行此操作', 'Action not permitted'],
    action: ['确认账号身份，或联系课程负责人。', 'Confirm your account role or contact the course owner.'],
    retryable: false,
  },
  CONFLICT: {
    title: ['数据状态已变化', 'Data changed'],
    action: ['刷新最新状态后再试。', 'Refresh the latest state and try again.'],
    retryable: true,
  },
  VALIDATION: {
    title: ['请检查提交内容', 'Check the submitted content'],
    action: ['修正标记的字段后重新提交。', 'Correct the marked fields and submit again.'],
    retryable: false,
  },
  RATE_LIMIT: {
    title: ['操作过于频繁', 'Too many attempts'],
    action: ['请稍后再试。', 'Wait before trying again.'],
    retryable: true,
  },
  SERVER: { title: ['服务暂时不可用', 'Service unavailable'], action: tryLater, retryable: true },
  UNKNOWN: { title: ['操作未完成', 'Action not completed'], action: tryLater, retryable: false },
}

/**
 * Replaces only title and action for these codes; message and retryable still come from the usual
 * path.
 */
const accountDeletion: Record<string, { title: Texts; action: Texts }> = {
  ACCOUNT_DELETION_REAUTH_REQUIRED: {
    title: ['需要重新验证身份', 'Verify your identity again'],
    action: [
      '重新获取邮箱验证码后再次完成最终确认。',
      'Request a new email code, then complete the final confirmation again.',
    ],
  },
  ACCOUNT_DELETION_ACTIVE_SESSION: {
    title: ['请先结束正在进行的运动', 'Finish the active exercise first'],
    action: [
      '回到运动页结束或主动取消当前运动，再重新发起注销。',
      'Return to the exercise screen, finish or explicitly cancel it, then restart deletion.',
    ],
  },
  ACCOUNT_DELETION_PENDING_REVIEW: {
    title: ['暂时不能注销', 'Account deletion is temporarily blocked'],
    action: [
      '等待审核完成；教师账号还需先移交或关闭当前教学责任。',
      'Wait for reviews to finish; teacher accounts must also transfer or close current teaching responsibilities.',
    ],
  },
}

/**
 * Maps the browser's error names to stable codes. A reason not listed here becomes
 * LOCAL_PROOF_STORAGE_FAILED.
 */
const storageCodes: Record<string, string> = {
  QuotaExceededError: 'LOCAL_PROOF_STORAGE_FULL',
  InvalidStateError: 'LOCAL_PROOF_STORAGE_CLOSED',
  UnknownError: 'LOCAL_PROOF_STORAGE_UNAVAILABLE',
  NotReadableError: 'LOCAL_PROOF_FILE_UNREADABLE',
  DataCloneError: 'LOCAL_PROOF_STORAGE_SERIALIZATION',
}

/**
 * Field names that may be shown as they are. The text is split at whitespace, line breaks
 * included, so names are separated by spaces or new lines alone. 'course.code' is listed whole,
 * which keeps it from being cut to 'code'.
 */
const safeFieldNames = new Set(
  `email password verificationCode code currentEmailCode newEmailCode inviteCode fullName studentNumber gender
  grade gradeYear courseId semesterId classCode displayName courseCode courseName description sportType
  exerciseType durationSeconds sessionId mediaIds mediaId result reviewResult reasonCode reason publicComment
  internalNote decision applicationSubtype organizationName applicationType enrollmentId expectedVersion role
  status query search startDate endDate dailyStartTime dailyEndTime submissionDeadlineAt excludedDates
  course.code category content clientContext`.split(/\s+/),
)

/** Turns any failure into the words a student reads, and reports it once unless told not to. */
export function toUserFacingError(error: unknown, { log = true }: { log?: boolean } = {}): UserFacingError {
  // The category comes first, because the fallback code depends on it.
  const category = userErrorCategory(error)
  const code = codeOf(error, category)
  const { title, action, retryable } = categories[category]
  const deletion = accountDeletion[code]

  // A category without a title is a connection problem, and the connection's words then serve as
  // both title and message. Retryable is widened for two cases: storage failures, whose category
  // UNKNOWN says no, and MEDIA_INTEGRITY_MISMATCH, which as a 422 would count as VALIDATION.
  const shown: UserFacingError = {
    code,
    category,
    title: tx(...(deletion?.title ?? title ?? twice(networkFailureMessage()))),
    message: title ? knownApiErrorMessage(error) : networkFailureMessage(),
    action: tx(...(deletion?.action ?? action)),
    requestId: requestIdOf(error),
    retryable: retryable || isStorageFailure(error) || ownCode(error) === 'MEDIA_INTEGRITY_MISMATCH',
    fieldErrors: safeFieldErrors(error),
  }
  // Set before the situations run, so that one of them can still replace it.
  if (code === 'MEDIA_INTEGRITY_MISMATCH') {
    shown.action = tx(
      '请重试上传；如仍失败，请重新选择或拍摄凭证。',
      'Retry the upload. If it still fails, select or capture the evidence again.',
    )
  }
  if (error instanceof ApiError) {
    // Each situation sees what the earlier ones wrote, and its own properties overwrite theirs, so
    // the order of the list matters.
    for (const situation of situations) Object.assign(shown, situation(error, shown))
  }

  // Comes last, so that the report carries the final words and the same reference.
  if (log) reportClientError(error, shown)
  return shown
}

/**
 * The default conversion has logging off, otherwise this call would report the error twice.
 */
export const logSafeClientError = (error: unknown, shown = toUserFacingError(error, { log: false })) =>
  reportClientError(error, shown)

/** The same as plain text, for places without the panel. */
export function apiErrorText(error: unknown): string {
  // This conversion also reports the error, so callers need no separate log call.
  const { message, action, code, requestId } = toUserFacingError(error)
  return [
    message,
    action,
    `${tx('错误码：', 'Error code: ')}${code}`,
    requestId && `${tx('诊断编号：', 'Diagnostic reference: ')}${requestId}`,
  ]
    .filter(Boolean)
    .join('\n')
}

/** The answer to a start that says: the qualifying total is met. */
export const isQualificationReached = (error: unknown) =>
  isApiError(error, 409) && error.code === 'SESSION_ALREADY_COMPLETED'

export const sessionStartErrorText = (error: unknown) =>
  isQualificationReached(error)
    ? tx(
        '已达到合格打卡时长，无需继续打卡。',
        'You have reached the qualifying hours. No further check-ins are needed.',
      )
    : apiErrorText(error)

export const isUnsupported = (error: unknown) => isApiError(error) && error.code === 'SYSTEM_MODE_UNSUPPORTED'

// What kind of failure it is

const twice = (text: string): Texts => [text, text]
/**
 * Reads a code from any value; null and undefined give undefined.
 */
const ownCode = (error: unknown) => (error as { code?: unknown } | null | undefined)?.code
const isStorageFailure = (error: unknown) => nameOf(error) === 'ProofDraftStorageError'
const storageReason = (error: unknown) =>
  String((error as { storageReason?: unknown } | null)?.storageReason ?? '')

/**
 * Covers both sides: a call aborted or timed out in the client, recognised by name, and a timeout
 * that the server reports by code.
 */
const isTimeoutError = (error: unknown) =>
  ['AbortError', 'TimeoutError'].includes(String(nameOf(error))) ||
  (isApiError(error) && ['SYSTEM_DEPENDENCY_TIMEOUT', 'NETWORK_TIMEOUT'].includes(error.code))

/**
 * The order decides. Storage failures come first, as they are no API errors and would end up as
 * NETWORK. Timeouts come before the status test, so a 504 with SYSTEM_DEPENDENCY_TIMEOUT is
 * TIMEOUT and not SERVER.
 */
function userErrorCategory(error: unknown): ErrorCategory {
  if (isStorageFailure(error)) return 'UNKNOWN'
  if (isTimeoutError(error)) return 'TIMEOUT'
  if (!isApiError(error)) return 'NETWORK'
  // A refused transfer may carry a 403, which would read as a lack of rights and forbid a retry;
  // as SERVER it can be tried again.
  if (error.code === 'MEDIA_UPLOAD_FAILED' || error.status >= 500) return 'SERVER'
  const byStatus: Record<number, ErrorCategory> = {
    401: 'AUTHENTICATION',
    403: 'AUTHORIZATION',
    409: 'CONFLICT',
    422: 'VALIDATION',
    429: 'RATE_LIMIT',
  }
  // A status not listed, such as 404, is UNKNOWN.
  return byStatus[error.status] ?? 'UNKNOWN'
}

function codeOf(error: unknown, category: ErrorCategory): string {
  if (isStorageFailure(error)) return storageCodes[storageReason(error)] ?? 'LOCAL_PROOF_STORAGE_FAILED'
  // Only codes of 1 to 80 capitals, digits and underscores, starting with a letter, are passed on.
  // 'db-down' with status 500 falls through and becomes UNKNOWN, while its category stays SERVER.
  if (isApiError(error) && /^[A-Z][A-Z0-9_]{0,79}$/.test(error.code)) return error.code
  if (category === 'NETWORK') return 'NETWORK_UNAVAILABLE'
  return category === 'TIMEOUT' ? 'NETWORK_TIMEOUT' : 'UNKNOWN'
}

/**
 * Weak keys let an error be collected once nothing else holds it.
 */
const diagnosticIds = new WeakMap<object, string>()

/** One reference per failure, however often it is shown. */
function clientDiagnosticId(error: unknown): string {
  // A WeakMap can't take strings, null or undefined as keys, so these get a new reference on each
  // call.
  if (typeof error !== 'object' || !error) return uuid()
  const known = diagnosticIds.get(error) ?? uuid()
  diagnosticIds.set(error, known)
  return known
}

function requestIdOf(error: unknown): string {
  const own: unknown =
    error instanceof ApiError || error instanceof ClientTransportError ? error.requestId : null
  // The error's own reference is used only if it has 1 to 64 word characters, dots, colons or
  // hyphens. Otherwise the one remembered for this error is used.
  return typeof own === 'string' && /^[\w.:-]{1,64}$/.test(own) ? own : clientDiagnosticId(error)
}

// What it says

const statusMessages: Record<number, Texts> = {
  401: ['登录状态已失效。', 'Your sign-in session is no longer valid.'],
  403: ['当前账号没有权限执行此操作。', 'Your account cannot perform this action.'],
  409: ['数据状态已发生变化。', 'The data state has changed.'],
  422: ['提交的内容未通过校验。', 'The submitted content did not pass validation.'],
  429: ['操作过于频繁。', 'Too many requests were made.'],
}

/**
 * Picks the message from the most specific source to the least: storage, codes with words of their
 * own, the table, then the status. An early return wins over the table, so a new special case must
 * stand before the lookup.
 */
function knownApiErrorMessage(error: unknown): string {
  if (isStorageFailure(error)) {
    return storageReason(error) === 'QuotaExceededError'
      ? tx(
          '本机存储空间不足，凭证暂未保存。请保持页面打开，释放存储空间后重试。',
          'Device storage is full and evidence is not saved. Keep this page open, free storage and retry.',
        )
      : tx(
          '浏览器暂时无法保存凭证，请保持页面打开后重试。若持续失败，请提供诊断编号。',
          'The browser could not save evidence. Keep this page open and retry. If it continues, provide the diagnostic reference.',
        )
  }
  if (!(error instanceof ApiError)) return networkFailureMessage()

  const { code, details, status } = error
  if (code === 'AUTH_RATE_LIMITED' && Number.isFinite(details.retryAfterSeconds)) {
    // Rounds up, so that nobody is told to come back too soon, and never says 0: 0.2 gives 1 and
    // 61.5 gives 62. Without a finite number the code goes on to the table.
    const seconds = Math.max(1, Math.ceil(details.retryAfterSeconds!))
    return tx(
      `请求过于频繁，请在 ${seconds} 秒后重试。`,
      `Too many requests. Try again in ${seconds} seconds.`,
    )
  }
  if (lacksStudentAccount(error)) {
    return tx(
      '当前邮箱尚未关联学生账号，请先扫码加入课程完成入班并验证邮箱后再登录。',
      'This email is not linked to a student account. Scan a course invitation to enroll and verify your email before signing in.',
    )
  }
  if (code === 'MEDIA_UPLOAD_FAILED') {
    return tx(
      '照片或视频尚未上传成功，申请或打卡尚未提交。已保留材料，请重试上传。',
      'The photo or video was not uploaded, so the application or check-in has not been submitted. Your evidence is retained; retry the upload.',
    )
  }
  if (isUnsupported(error)) return tx('该功能暂未开放。', 'This feature is not yet available.')
  if (code === 'SYSTEM_SERVICE_UNAVAILABLE' && details.currentState === 'FEATURE_DEFERRED') {
    return tx('暂时功能无法实现，敬请期待', 'This feature is not available yet. Please stay tuned.')
  }
  const known = tableMessage(code)
  // The media id is added as a diagnostic number only if the table has words for the code and the
  // server sent an id; 'm1' ends the message with 'VID-m1'.
  if (known && code === 'MEDIA_FAILURE_NOT_RETRYABLE' && details.mediaId) {
    // A missing resourceType counts as a film, so only 'image' and 'document' get the general
    // words.
    const isFilm = !['image', 'document'].includes(details.resourceType ?? '')
    const words = isFilm
      ? known
      : tx('文件处理失败，请删除该文件后重新上传。', 'File processing failed. Remove it and upload again.')
    return `${words}${tx(' 诊断编号：VID-', ' Diagnostic: VID-')}${details.mediaId}`
  }
  // Used only if the table has no entry for the code: 500 and above share one text, and a status
  // without an entry, such as 404, gets the general one.
  const byStatus: Texts =
    status >= 500
      ? ['服务暂时不可用。', 'The service is temporarily unavailable.']
      : (statusMessages[status] ?? ['操作未完成。', 'The action could not be completed.'])
  return known ?? tx(...byStatus)
}

function safeFieldErrors(error: unknown): UserFacingError['fieldErrors'] {
  // At most 20 entries are converted, and their order is kept.
  return fieldErrorsOf(error)
    .slice(0, 20)
    .map((item) => {
      const name = typeof item?.field === 'string' ? item.field : ''
      // The whole name is tried before its last part: 'profile.studentNumber' gives
      // 'studentNumber'. A name without a dot is tried twice unchanged, as lastIndexOf gives -1
      // and the slice starts at 0. If neither is known, a neutral label is shown.
      const safe = [name, name.slice(name.lastIndexOf('.') + 1)].find((one) => safeFieldNames.has(one))
      return {
        field: safe ?? tx('相关字段', 'Related field'),
        message: tx('请检查此字段后重试。', 'Check this field and try again.'),
      }
    })
}
