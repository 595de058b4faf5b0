/*
 * Checks the words, categories, codes and references that failures turn into, in Chinese by
 * default and partly in English. A large table feeds made-up errors through the conversion without
 * logging, and the tests after it cover field names, leaks of inner text, single logging, masked
 * routes and the start of an exercise. The console's error function is replaced by one shared
 * mock, which is cleared after each test so that call counts don't carry over.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { SportsApiErrorDetails } from '../../../../contracts/sports'
import { ProofDraftStorageError } from '../checkin/media/checkin-drafts'
import { setLanguage } from '../i18n'
import { userFacingErrorPanel } from '../ui'
import { safeLogRoute } from './error-log'
import { ApiError, ClientTransportError } from './errors'
import { apiErrorText, sessionStartErrorText, toUserFacingError } from './user-error'

const log = vi.fn()
// Only error is replaced; the other console functions are copied over and keep working.
beforeEach(() => {
  vi.stubGlobal('console', { ...console, error: log })
})
// Tests that switch to English would otherwise change the expected Chinese words of those that
// follow.
afterEach(() => {
  setLanguage('zh')
  log.mockClear()
  vi.unstubAllGlobals()
})

/**
 * The message imitates leaked database text, so a test can prove that it never comes out. The
 * fixed requestId shows that a well-formed server reference is kept.
 */
const answer = (status: number, code: string, details: SportsApiErrorDetails = {}) =>
  new ApiError(status, { code, details, message: 'SELECT token FROM students', requestId: 'request-1' })
/**
 * The same code is used with two routes, because the route decides whether the words speak of
 * today or of a chosen date.
 */
const fullDay = (route: string) =>
  new ApiError(409, { code: 'EXERCISE_RECORD_DAILY_LIMIT_REACHED' }, { method: 'POST', route })
/**
 * Logging is off, so that table cases leave the mock untouched.
 */
const shown = (error: unknown) => toUserFacingError(error, { log: false })
/**
 * Imitates platform errors, which are told apart by name; the message must not matter.
 */
const named = (name: string) => Object.assign(new Error('inner words'), { name })

// Each row holds a label, an error and the properties it must lead to. Pairs of rows differ in one
// detail: MEDIA_INTEGRITY_MISMATCH gets other advice with 422 than with 409, and a failed file is
// called a video unless resourceType says image. The waits pin the rounding: 0.2 seconds become 1
// and 61.5 become 62.
test.each<[string, unknown, object]>([
  [
    'a revoked session',
    answer(401, 'AUTH_SESSION_REVOKED'),
    {
      category: 'AUTHENTICATION',
      title: '需要重新登录',
      message: '当前登录会话已失效，请重新登录。',
      retryable: false,
      requestId: 'request-1',
    },
  ],
  [
    'a full day at the start',
    fullDay('/exercise-sessions'),
    { message: '今日打卡次数已达上限。', action: '请明天再来。' },
  ],
  [
    'a full day in the past',
    fullDay('/enrollments/e1/historical-sessions'),
    { message: '所选日期的打卡次数已达上限。', action: '请选择其他日期。' },
  ],
  [
    'a start while the class is closed',
    answer(409, 'SESSION_OUTSIDE_TIME_WINDOW'),
    { action: '请在开放时段内再来。' },
  ],
  ['a pause of hours', answer(409, 'SESSION_RESUME_WINDOW_EXPIRED'), { action: '请结束本次运动。' }],
  [
    'something missing',
    answer(404, 'RESOURCE_NOT_FOUND'),
    { category: 'UNKNOWN', message: '请求的资源不存在。', retryable: false },
  ],
  [
    'a code in another form',
    answer(500, 'db-down'),
    { code: 'UNKNOWN', category: 'SERVER', message: '服务暂时不可用。', retryable: true },
  ],
  [
    'a short wait',
    answer(429, 'AUTH_RATE_LIMITED', { retryAfterSeconds: 0.2 }),
    { message: '请求过于频繁，请在 1 秒后重试。' },
  ],
  [
    'a longer wait',
    answer(429, 'AUTH_RATE_LIMITED', { retryAfterSeconds: 61.5 }),
    { message: '请求过于频繁，请在 62 秒后重试。' },
  ],
  ['a refused transfer', answer(403, 'MEDIA_UPLOAD_FAILED'), { category: 'SERVER', retryable: true }],
  [
    'a film without sound',
    answer(422, 'MEDIA_FAILURE_NOT_RETRYABLE', { failureCode: 'MEDIA_AUDIO_TRACK_REQUIRED', mediaId: 'm1' }),
    {
      code: 'MEDIA_AUDIO_TRACK_REQUIRED',
      message: '打卡视频必须包含声音，请开启麦克风后重新录制。',
      fieldErrors: [],
      retryable: false,
    },
  ],
  [
    'a film that failed for another reason',
    answer(422, 'MEDIA_FAILURE_NOT_RETRYABLE', { mediaId: 'm1' }),
    {
      code: 'MEDIA_FAILURE_NOT_RETRYABLE',
      message: '视频处理失败，请删除该视频后重新上传。 诊断编号：VID-m1',
    },
  ],
  [
    'a photo that failed for another reason',
    answer(422, 'MEDIA_FAILURE_NOT_RETRYABLE', { mediaId: 'm1', resourceType: 'image' }),
    { message: '文件处理失败，请删除该文件后重新上传。 诊断编号：VID-m1' },
  ],
  [
    'a long film, refused here',
    answer(422, 'MEDIA_VIDEO_DURATION_EXCEEDED'),
    { message: '视频时长不符合要求：须为 1–10 秒，并保留声音。' },
  ],
  [
    'a long film, refused elsewhere',
    answer(409, 'MEDIA_VIDEO_DURATION_EXCEEDED'),
    { message: '素材已超过十秒，请拍摄小于10秒的素材' },
  ],
  [
    'other bytes than declared',
    answer(422, 'MEDIA_INTEGRITY_MISMATCH'),
    { action: '请先重试；若仍失败，删除失败的照片或视频后重新拍摄。', retryable: true },
  ],
  [
    'the same with another status',
    answer(409, 'MEDIA_INTEGRITY_MISMATCH'),
    { action: '请重试上传；如仍失败，请重新选择或拍摄凭证。' },
  ],
  [
    'an address without an account',
    answer(404, 'USER_NOT_FOUND', { resourceType: 'STUDENT_SIGN_IN_ACCOUNT' }),
    { title: '请先完成入班和邮箱验证' },
  ],
  [
    'a swim without its first photo',
    answer(422, 'VALIDATION_FAILED', { reason: 'SWIM_BEFORE_AFTER_REQUIRED' }),
    { title: '游泳凭证提交未完成' },
  ],
  [
    'two special fields at once',
    answer(422, 'VALIDATION_FAILED', {
      fieldErrors: [
        { field: 'majorName', code: 'MAJOR_CONFIRMATION_LOCKED' },
        { field: 'email', code: 'STUDENT_EMAIL_PREFIX_INVALID' },
      ],
    }),
    { title: '邮箱格式不正确', action: '检查邮箱前缀，并使用 @stu.kolu.example 后缀后重试。' },
  ],
  [
    'a slow service',
    answer(504, 'SYSTEM_DEPENDENCY_TIMEOUT'),
    { category: 'TIMEOUT', code: 'SYSTEM_DEPENDENCY_TIMEOUT', title: '网络连接不稳定，请稍后重试' },
  ],
  [
    'a call that took too long',
    new ClientTransportError(named('AbortError')),
    { category: 'TIMEOUT', code: 'NETWORK_TIMEOUT' },
  ],
  [
    'a full device',
    new ProofDraftStorageError(named('QuotaExceededError')),
    {
      category: 'UNKNOWN',
      code: 'LOCAL_PROOF_STORAGE_FULL',
      title: '操作未完成',
      retryable: true,
    },
  ],
  [
    'an error of the client itself',
    new Error('API_SESSION_EPOCH_CHANGED'),
    { category: 'NETWORK', code: 'NETWORK_UNAVAILABLE' },
  ],
  ['nothing at all', undefined, { category: 'NETWORK' }],
])('%s', (_name, error, expected) => {
  // Matches partially: properties that a row leaves out are not checked.
  expect(shown(error)).toMatchObject(expected)
})

test('only known field names are shown, and twenty at most', () => {
  // Covers the four outcomes: a known last part, a known dotted name kept whole, an unknown dotted
  // name cut to its last part, and a name that is not known at all.
  const names = ['profile.studentNumber', 'course.code', 'x.course.code', 'nickname']
  const fieldErrors = Array.from({ length: 25 }, (_, index) => ({
    field: names[index] ?? 'email',
    code: 'X',
  }))
  // Of the 25 entries, the first four use the names above and the other 21 are 'email', so the
  // limit cuts off five.
  const { fieldErrors: fields } = shown(answer(422, 'VALIDATION_FAILED', { fieldErrors }))
  // 'x.course.code' becomes 'code' and not 'course.code', as only the part after the last dot is
  // tried.
  expect(fields.map(({ field }) => field).slice(0, 5)).toEqual([
    'studentNumber',
    'course.code',
    'code',
    '相关字段',
    'email',
  ])
  expect(fields).toHaveLength(20)
})

test('the words of the server and of errors are never shown or logged', () => {
  const error = answer(500, 'SYSTEM_DOWN')
  // Gathers the three ways out: the converted error, what was logged for it and the rendered
  // panel. The first conversion logs on purpose, so that the log calls have content to search.
  const said = JSON.stringify([toUserFacingError(error), log.mock.calls]) + userFacingErrorPanel(shown(error))
  expect(said).not.toContain('SELECT')
  // A bare string is no known error, so its text must not reach the panel either.
  expect(userFacingErrorPanel('inner <b>words</b>')).not.toContain('words')
})

test.each(['zh', 'en'])('a broken line is told once in the panel, in %s', (language) => {
  setLanguage(language)
  const error = shown(new ClientTransportError())
  // Splitting at the message gives two pieces only if it occurs exactly once. A network failure
  // has the same words as title and message, so a panel that printed both would give three.
  expect(userFacingErrorPanel(error).split(error.message)).toHaveLength(2)
})

test('one failure has one reference and is logged once', () => {
  // The same error object is converted three times with logging on; both the reference and the
  // single log entry hang on that object.
  const error = new Error('lost')
  const references = [1, 2, 3].map(() => toUserFacingError(error).requestId)
  expect(new Set(references).size).toBe(1)
  expect(log).toHaveBeenCalledOnce()
  // The logged reference must be the one the student sees, or a report could not be matched to its
  // entry. A plain Error has no HTTP status, hence null.
  expect(log).toHaveBeenCalledWith(
    '[KOLU_WEB_CLIENT_ERROR]',
    expect.objectContaining({ requestId: references[0], httpStatus: null }),
  )
})

// Known words of a route stay, and other parts become ':id', even harmless ones such as 'student'.
// The query is dropped whole, and a missing route gives null.
test.each([
  ['/exercise-sessions/7f1a/pause', '/exercise-sessions/:id/pause'],
  ['/notifications?limit=50&cursor=secret', '/notifications'],
  ['/student/proof-todos', '/:id/:id'],
  ['/', '/'],
  [undefined, null],
])('the route %s is logged as %s', (route, safe) => {
  expect(safeLogRoute(route)).toBe(safe)
})

// The same 409 reads differently by place: at a start it means the target is met, elsewhere that
// this session has ended. In English the plain text has four lines: message, action, code and
// reference.
test('a start that fails because the target is met is good news, in both languages', () => {
  const met = answer(409, 'SESSION_ALREADY_COMPLETED')
  expect(sessionStartErrorText(met)).toBe('已达到合格打卡时长，无需继续打卡。')
  expect(shown(met).message).toBe('本次运动已结束。')
  setLanguage('en')
  expect(apiErrorText(met)).toBe(
    'This exercise session is already completed.\nRefresh the latest state and try again.\nError code: SESSION_ALREADY_COMPLETED\nDiagnostic reference: request-1',
  )
})
