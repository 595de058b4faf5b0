/*
 * Rewords backend failures for the student where the general wording is not enough. A situation
 * gets the raw error and the form already built from it, and answers with the fields it wants to
 * replace, or null when it has nothing to say. Codes, field errors, the reason in the details or
 * the route decide whether it applies. Bilingual pairs pass through tx while a situation runs, not
 * when the module loads. The exported list at the end fixes the order, so a new entry's place
 * there decides which of two overlapping answers holds.
 */
import { settings } from '../../../../settings'
import { tx } from '../i18n'
import { KNOWN_API_ERROR_MESSAGES, SWIMMING_MESSAGES } from './error-messages'
import { type ApiError, isApiError, type UserFacingError } from './errors'

export type Texts = readonly [chinese: string, english: string]

/** What the table says about a code of the backend, if anything. */
export function tableMessage(code: string): string | null {
  const table: Record<string, Texts> = KNOWN_API_ERROR_MESSAGES
  // The code comes from an answer, so the lookup accepts own keys alone: a code such as "toString"
  // would otherwise find an inherited function, and spreading it would throw.
  return Object.hasOwn(table, code) ? tx(...table[code]!) : null
}

export const lacksStudentAccount = ({ code, details }: ApiError) =>
  code === 'USER_NOT_FOUND' && details.resourceType === 'STUDENT_SIGN_IN_ACCOUNT'

/**
 * Anything but an array in the details counts as no field errors. The entries themselves go
 * unchecked, which is why hasFieldError reads them with "?.".
 */
export const fieldErrorsOf = (error: unknown) =>
  isApiError(error) && Array.isArray(error.details.fieldErrors) ? error.details.fieldErrors : []

const hasFieldError = (error: ApiError, code: string) =>
  fieldErrorsOf(error).some((one) => one?.code === code)

type Situation = (error: ApiError, shown: UserFacingError) => Partial<UserFacingError> | null

/**
 * Causes that may take the place of the general MEDIA_FAILURE_NOT_RETRYABLE. A cause outside this
 * list leaves the general code standing.
 */
const refusedMediaCodes = [
  'MEDIA_VIDEO_DURATION_EXCEEDED',
  'MEDIA_AUDIO_TRACK_REQUIRED',
  'MEDIA_INTEGRITY_MISMATCH',
  'MEDIA_LOCATION_METADATA_NOT_ALLOWED',
  'MEDIA_SIZE_EXCEEDED',
  'MEDIA_TYPE_NOT_ALLOWED',
]

const captureAgain: Texts = [
  '点击下方“校验失败”的凭证，删除后重新拍摄，再提交。',
  'Open the proof marked “Verification failed” below, delete it, capture a replacement, then submit.',
]

/**
 * Wording that overrides the shared table; a code without an entry here falls back in mediaCheck.
 */
const mediaMessages: Record<string, Texts> = {
  MEDIA_VIDEO_DURATION_EXCEEDED: [
    '视频时长不符合要求：须为 1–10 秒，并保留声音。',
    'Video must be 1–10 seconds long and include audio.',
  ],
  MEDIA_INTEGRITY_MISMATCH: [
    '照片或视频的实际格式与上传信息不一致，或文件无法完整读取。',
    'The photo or video format does not match its upload information, or the file cannot be fully read.',
  ],
}

const mediaActions: Record<string, Texts> = {
  MEDIA_VIDEO_DURATION_EXCEEDED: captureAgain,
  MEDIA_AUDIO_TRACK_REQUIRED: captureAgain,
  MEDIA_LOCATION_METADATA_NOT_ALLOWED: captureAgain,
  MEDIA_FAILURE_NOT_RETRYABLE: captureAgain,
  MEDIA_INTEGRITY_MISMATCH: [
    '请先重试；若仍失败，删除失败的照片或视频后重新拍摄。',
    'Retry first. If it still fails, delete the failed photo or video and capture a replacement.',
  ],
}

const mediaCheck: Situation = ({ details }, { code, category, message }) => {
  if (!code.startsWith('MEDIA_') || category !== 'VALIDATION') return null
  const cause = details.failureCode ?? ''
  // With MEDIA_FAILURE_NOT_RETRYABLE and the cause MEDIA_SIZE_EXCEEDED, the reason becomes
  // MEDIA_SIZE_EXCEEDED. That has no text in mediaMessages, so the message comes from the table,
  // and no entry in mediaActions, so the general advice is used.
  const reason = code === 'MEDIA_FAILURE_NOT_RETRYABLE' && refusedMediaCodes.includes(cause) ? cause : code
  // Both possible reasons start with MEDIA_, so this plain lookup can't hit an inherited name.
  const own = mediaMessages[reason]
  // The empty fieldErrors clear whatever the form held, leaving one message and one action.
  return {
    code: reason,
    message: own ? tx(...own) : reason === code ? message : (tableMessage(reason) ?? message),
    action: tx(
      ...(mediaActions[reason] ?? [
        '请检查下方照片或视频，按提示处理后重新提交。',
        'Check the photos or video below, follow the guidance, then submit again.',
      ]),
    ),
    fieldErrors: [],
  }
}

const signInAccount: Situation = (error) =>
  lacksStudentAccount(error)
    ? {
        title: tx('请先完成入班和邮箱验证', 'Complete enrollment and email verification'),
        action: tx(
          '返回登录方式页，扫码加入课程；已入班的学生请继续完成邮箱绑定。',
          'Return to sign-in options and scan a course invitation. If already enrolled, complete email binding.',
        ),
        retryable: false,
      }
    : null

const confirmedMajor: Situation = (error) =>
  hasFieldError(error, 'MAJOR_CONFIRMATION_LOCKED')
    ? {
        title: tx('专业已确认', 'Major already confirmed'),
        message: tx(
          '正式专业确认后不能再次自行修改。',
          'A confirmed major cannot be changed again by the student.',
        ),
        action: tx('如填写错误，请联系管理员纠正。', 'Contact an administrator to correct an error.'),
        retryable: false,
      }
    : null

const studentAddress: Situation = (error) => {
  if (!hasFieldError(error, 'STUDENT_EMAIL_PREFIX_INVALID')) return null
  const suffix = `@${settings.schoolMailDomain}`
  return {
    title: tx('邮箱格式不正确', 'Invalid student email'),
    message: tx(
      '请输入 1 个小写字母 + 9 位数字的学生邮箱前缀。',
      'Enter one lowercase letter followed by nine digits.',
    ),
    action: tx(
      `检查邮箱前缀，并使用 ${suffix} 后缀后重试。`,
      `Check the prefix and use ${suffix}, then try again.`,
    ),
    retryable: false,
  }
}

/**
 * Goes by the reason in the details, whatever the error's code is; an unknown reason leaves the
 * form alone.
 */
const swimming: Situation = ({ details }) => {
  const messages: Record<string, Texts> = SWIMMING_MESSAGES
  if (!details.reason || !Object.hasOwn(messages, details.reason)) return null
  return {
    title: tx('游泳凭证提交未完成', 'Swimming proof submission incomplete'),
    message: tx(...messages[details.reason]!),
    action: tx('保留现有凭证，按以上提示处理。', 'Keep your evidence and follow the guidance above.'),
    retryable: false,
  }
}

/**
 * Message and retryable stay as they were.
 */
const verificationCode: Situation = (_error, { code }) =>
  code === 'AUTH_VERIFICATION_CODE_INVALID'
    ? {
        title: tx('验证码校验未通过', 'Verification code not accepted'),
        action: tx('请重新获取验证码后再试。', 'Request a new code and try again.'),
      }
    : null

/** Nothing that a refresh would change. The table speaks of today. */
const fullDay: Situation = ({ route }, { code }) => {
  if (code !== 'EXERCISE_RECORD_DAILY_LIMIT_REACHED') return null
  const title = tx('次数已满', 'Limit reached')
  // The route may carry a query, and then neither ending matches and the title alone changes. So
  // it does when the route is null.
  if (route?.endsWith('/exercise-sessions')) {
    return { title, action: tx('请明天再来。', 'Come back tomorrow.') }
  }
  if (!route?.endsWith('/historical-sessions')) return { title }
  // A past day was chosen, so waiting for tomorrow would not help: this replaces the message about
  // today too.
  return {
    title,
    message: tx('所选日期的打卡次数已达上限。', 'The chosen day has reached its check-in limit.'),
    action: tx('请选择其他日期。', 'Choose another date.'),
  }
}

/** No refresh opens a class or shortens a pause. */
const lateExercise: Situation = (_error, { code, category }) => {
  // The same codes under another category keep their general wording.
  if (category !== 'CONFLICT') return null
  if (code === 'SESSION_OUTSIDE_TIME_WINDOW') {
    return {
      title: tx('不在开放时段', 'Closed now'),
      action: tx('请在开放时段内再来。', 'Come back when it is open.'),
    }
  }
  if (code !== 'SESSION_RESUME_WINDOW_EXPIRED') return null
  return {
    title: tx('暂停过久', 'Paused for too long'),
    action: tx('请结束本次运动。', 'End this exercise.'),
  }
}

/** Situations with words of their own, in the order in which they apply: later ones win. */
export const situations = [
  mediaCheck,
  signInAccount,
  confirmedMajor,
  studentAddress,
  swimming,
  verificationCode,
  fullDay,
  lateExercise,
]
