/*
 * Turns the student app's requests into backend calls: most functions only name a route and hand
 * path parameters, query and body to the helpers of ./call. Answers with stricter rules, such as
 * roster status, physical result and help articles, are checked here, and a mismatch is thrown as
 * an invalid success response instead of reaching the page. Two lists walk their cursors
 * themselves, because one stops early and the other finds its cursor inside the data. Nothing is
 * kept between calls, so ids, versions and keys for a repeated request have to come from the
 * caller.
 */
import type {
  ExemptionApplicationChange,
  ExemptionApplicationInput,
  FeedbackAttachment,
  FeedbackHistory,
  FeedbackInput,
  FeedbackTicketProjection,
  HelpArticle,
  PhysicalResult,
  ProofTodo,
  RosterStatusProjection,
  SectionCreditRules,
} from '../../../../contracts/sports'
import { SPORT_OPTIONS } from '../checkin/sports-catalog'
import { call, callForAllPages, callForEnvelope, pathOf, tell } from './call'
import {
  hasExactKeys,
  invalidSuccessResponse,
  isApiDateTime,
  isFilledText,
  isRecord,
  isWholeNumber,
} from './checks'
import { ApiError } from './errors'
import { request } from './request'
import { apiLocale } from './sign-in'
import { uuid } from './uuid'
import type { CreditPolicy } from './views'

/**
 * Bounds both cursor loops below: a backend that names a fresh cursor each time ends in an error,
 * not in an endless loop.
 */
const PAGE_LIMIT = 100

// Semester, courses, people

export const getCurrentSemester = () => call('GET /semesters/current')
export const listMyEnrollments = () => callForAllPages('GET /enrollments')
export const listMyClassSections = () => callForAllPages('GET /class-sections')
export const getCourseById = (id: string) => call('GET /courses/:id', { params: { id } })
export const getTeacherById = (id: string) => call('GET /teachers/:id', { params: { id } })
export const getClassProgressTarget = (id: string) =>
  call('GET /class-sections/:id/progress-target', { params: { id } })
export const getHistorySettings = (id: string) =>
  call('GET /class-sections/:id/history-settings', { params: { id } })

/** The crediting rules of a class section; null while the course has published none. */
export async function getOwnCurrentCourseContract(
  classSectionId: string | null | undefined,
): Promise<{ creditPolicy: CreditPolicy | null } | null> {
  // Null means that no section was asked about; a section without published rules gives {
  // creditPolicy: null } instead.
  if (!classSectionId) return null
  const route = 'GET /class-sections/:id/v81-rules'
  const params = { id: classSectionId }
  // No data at all is an answer here: the class has none yet.
  const rules = await request<SectionCreditRules | null>(pathOf(route, params))
  // Catches an empty answer and unpublished rules alike. It has to stand before the number checks,
  // or rules still lacking their numbers would throw.
  if (!rules?.published_at) return { creditPolicy: null }

  const { minimum_minutes: minimum, weekly_limit: weekly, daily_limit: daily } = rules
  // The minimum can't exceed the 1440 minutes of one day. One bad number refuses the whole policy,
  // so no page calculates with half of it.
  if (!isWholeNumber(minimum) || minimum > 1440 || !isWholeNumber(weekly) || !isWholeNumber(daily)) {
    throw invalidSuccessResponse(null, pathOf(route, params), 'GET')
  }
  // Without a maximum the ceiling is 60 minutes or the minimum, whichever is greater: a minimum of
  // 45 gives 60, one of 90 gives 90. The fallback therefore can't fall below the threshold. A
  // missing allocation_pending counts as false.
  return {
    creditPolicy: {
      minCreditThresholdMinutes: minimum,
      maxCreditMinutes: rules.maximum_minutes ?? Math.max(60, minimum),
      allocationPending: rules.allocation_pending === true,
      weeklyLimit: weekly,
      dailyLimit: daily,
    },
  }
}

const rosterKeys = [
  'enrollmentId',
  'classSectionId',
  'generatedAt',
  'available',
  'rosterVersion',
  'status',
  'registrationComplete',
]
/**
 * A status outside this list makes the answer of an available roster invalid, so a new one must be
 * added here before the backend sends it.
 */
const rosterStatuses = ['MATCHED', 'PENDING_REGISTRATION', 'IDENTITY_CONFLICT', 'EXTRA_IN_PLATFORM']

/**
 * The id that was asked for goes into the check too, so an answer about another enrollment is
 * thrown, not returned.
 */
export async function getOwnRosterStatus(enrollmentId: string): Promise<RosterStatusProjection> {
  const route = 'GET /enrollments/:id/roster-status'
  const params = { id: enrollmentId }
  const status = await call(route, { params })
  if (!isRosterStatus(status, enrollmentId)) throw invalidSuccessResponse(null, pathOf(route, params), 'GET')
  return status
}

function isRosterStatus(value: unknown, enrollmentId: string) {
  if (!hasExactKeys(value, rosterKeys)) return false
  const { available, rosterVersion, status, registrationComplete } = value
  if (value.enrollmentId !== enrollmentId || !isFilledText(value.classSectionId)) return false
  if (typeof value.generatedAt !== 'string' || Number.isNaN(Date.parse(value.generatedAt))) return false
  // Without a roster there is nothing to compare with, so a version, a status or a finished
  // registration would contradict the answer.
  if (available === false) return rosterVersion === null && status === null && registrationComplete === false
  // registrationComplete has to agree with the status: true with MATCHED and false with the other
  // three. PENDING_REGISTRATION with true is refused. A null status becomes the text 'null', which
  // isn't in the list.
  return (
    available === true &&
    isWholeNumber(rosterVersion) &&
    rosterStatuses.includes(String(status)) &&
    registrationComplete === (status === 'MATCHED')
  )
}

// Exercise sessions

const observedNow = () => ({ clientObservedAt: new Date().toISOString() })

export const getActiveSession = () => call('GET /exercise-sessions/active')
export const getServerSession = (id: string) => call('GET /exercise-sessions/:id', { params: { id } })
/**
 * observedNow is a function so that each call reads the device clock anew; a constant would send
 * the time at which the module was loaded.
 */
export const startServerSession = (enrollmentId: string) =>
  call('POST /exercise-sessions', { body: { enrollmentId, ...observedNow() } })
/**
 * expectedVersion is sent as it came, here and in the other transitions. Nothing in this module
 * looks it up or counts it up.
 */
export const pauseServerSession = (id: string, expectedVersion: number) =>
  call('POST /exercise-sessions/:id/pause', {
    params: { id },
    body: { expectedVersion, ...observedNow() },
  })
export const resumeServerSession = (id: string, expectedVersion: number) =>
  call('POST /exercise-sessions/:id/resume', {
    params: { id },
    body: { expectedVersion, ...observedNow() },
  })
export const finishServerSession = (id: string, expectedVersion: number) =>
  call('POST /exercise-sessions/:id/finish', {
    params: { id },
    body: { expectedVersion, ...observedNow() },
  })
/**
 * Unlike the other transitions this one sends a reason and no observed time.
 */
export const cancelServerSession = (id: string, expectedVersion: number, reason = 'student cancelled') =>
  tell('POST /exercise-sessions/:id/cancel', { params: { id }, body: { expectedVersion, reason } })

// Exercise records

const recordList = { limit: 50, sort: '-businessDate' }

/**
 * Shares limit and order with listMyRecordPage, so both go through the records by descending
 * business date.
 */
export const listMyRecords = () => callForAllPages('GET /exercise-records', { query: recordList })

/** The first page from the cursor on that holds submitted work, or the last one. */
export async function listMyRecordPage(cursor: string | null = null, enrollmentId: string | null = null) {
  const route = 'GET /exercise-records'
  const query = { ...recordList, enrollmentId }
  // Holds the cursors already requested, with null for the start of the list.
  const asked = new Set<string | null>()
  let next = cursor

  for (let page = 0; page < PAGE_LIMIT; page += 1) {
    // Checked before the request: if the start names 'a' and 'a' names 'a' again, the third pass
    // throws without asking a third time.
    if (asked.has(next)) {
      throw new ApiError(
        502,
        { code: 'INVALID_SUCCESS_RESPONSE' },
        { method: 'GET', route: pathOf(route, {}, query) },
      )
    }
    asked.add(next)
    const envelope = await callForEnvelope(route, { query: { ...query, cursor: next } })
    const following: unknown = envelope.meta?.pagination?.nextCursor
    // Only an explicit null ends the list. An answer without pagination gives undefined here and
    // is refused, since taking it for the end would hide later records.
    if (!Array.isArray(envelope.data) || (following !== null && !isFilledText(following))) {
      throw invalidSuccessResponse(envelope, pathOf(route, {}, query), 'GET')
    }
    // Pages without submitted work are passed over and their records dropped. If the first page
    // holds only drafts and the second a REVIEWED record, the second envelope is returned, and its
    // own cursor leads on from there.
    if (following === null || envelope.data.some(({ status }) => isSubmitted(status))) {
      return envelope
    }
    next = following
  }
  // Reached when 100 pages in a row held no submitted work and each named another one.
  throw new Error('API_PAGINATION_LIMIT_EXCEEDED')
}

/**
 * Reviewed work was submitted before, so it counts too; without it a page of reviewed records
 * alone would be skipped by listMyRecordPage.
 */
export const isSubmitted = (status: string) => status === 'SUBMITTED' || status === 'REVIEWED'

/** The backend's word for a sport. */
export const toServerSportType = (sport: string) =>
  SPORT_OPTIONS.some(({ value }) => value === sport) ? sport.toUpperCase() : 'OTHER'

/**
 * Written in the app's own words; createRecordDraft translates creditType and sportType for the
 * backend.
 */
export interface RecordDraftInput {
  sessionId: string
  creditType: 'course' | 'general'
  sportType: string
  sportName?: string | null
  description: string
}

/**
 * The key also goes into the body as clientRequestId, so the two agree. To repeat a draft whose
 * answer was lost, pass the first key again: the default draws a new one for each call. A sport
 * outside the catalogue is sent as OTHER, and an empty sportName as null.
 */
export const createRecordDraft = (input: RecordDraftInput, idempotencyKey: string = uuid()) =>
  call('POST /exercise-records', {
    key: idempotencyKey,
    body: {
      sessionId: input.sessionId,
      creditType: input.creditType === 'course' ? 'COURSE_RELATED' : 'GENERAL',
      sportType: toServerSportType(input.sportType),
      sportName: input.sportName || null,
      description: input.description,
      clientRequestId: idempotencyKey,
    },
  })

/**
 * An empty or null swimDelayReason adds no field at all, because spreading a falsy value
 * contributes nothing.
 */
export const submitRecord = (
  id: string,
  mediaIds: string[],
  expectedVersion: number,
  swimDelayReason?: string | null,
  idempotencyKey?: string,
) =>
  call('POST /exercise-records/:id/submit', {
    params: { id },
    key: idempotencyKey,
    body: { mediaIds, expectedVersion, ...(swimDelayReason && { swimDelayReason }) },
  })

export const getRecordWorkflow = (id: string) =>
  call('GET /exercise-records/:id/workflow', { params: { id } })
export const getRecordEvidenceContext = (id: string) =>
  call('GET /exercise-records/:id/evidence-context', { params: { id } })
export const submitRecordSupplement = (
  id: string,
  mediaIds: string[],
  expectedVersion: number,
  idempotencyKey?: string,
) =>
  tell('POST /exercise-records/:id/supplements', {
    params: { id },
    key: idempotencyKey,
    body: { mediaIds, expectedVersion },
  })

// Progress, results, to-dos

export const listMyStudentProgress = () => callForAllPages('GET /student-progress', { query: { limit: 100 } })

/** Scores have no address of their own; progress comes from the progress list. */
export const listMyScores = async (): Promise<never[]> => []

export async function getOwnPhysicalResult(enrollmentId: string): Promise<PhysicalResult> {
  const route = 'GET /student/enrollments/:id/physical-result'
  const params = { id: enrollmentId }
  const answer = await call(route, { params })
  if (!isPhysicalResult(answer)) throw invalidSuccessResponse(null, pathOf(route, params), 'GET')
  return answer
}

/**
 * Only RECORDED may carry a result; EXEMPT and NOT_RECORDED need an explicit null, and any other
 * status is refused.
 */
function isPhysicalResult(value: unknown) {
  if (!isRecord(value)) return false
  const { status, result } = value
  if (status !== 'RECORDED') return (status === 'EXEMPT' || status === 'NOT_RECORDED') && result === null
  // Zero seconds is the lowest time allowed. testedOn must be a bare date: the anchored pattern
  // refuses one followed by a time of day.
  return (
    isRecord(result) &&
    (result.runType === '800m' || result.runType === '1000m') &&
    isWholeNumber(result.elapsedSeconds, 0) &&
    typeof result.testedOn === 'string' &&
    /^\d{4}-\d{2}-\d{2}$/.test(result.testedOn)
  )
}

/** This list names its next page inside the data. */
export async function listOwnProofTodos(): Promise<{ items: ProofTodo[] }> {
  const route = 'GET /student/proof-todos'
  const items: ProofTodo[] = []
  // Holds the cursors that answers have named, not those asked for, so the null of the first
  // request isn't in it.
  const seen = new Set<unknown>()
  let cursor: string | null = null

  for (let page = 0; page < PAGE_LIMIT; page += 1) {
    const found: { items: ProofTodo[]; nextCursor: unknown } = await call(route, {
      query: { limit: 100, cursor },
    })
    if (!Array.isArray(found.items)) throw invalidSuccessResponse(null, pathOf(route), 'GET')
    items.push(...found.items)
    const next = found.nextCursor
    if (next === null) return { items }
    // Answers naming 'a', 'b' and then 'a' throw on the third page, and so does a missing cursor.
    // The items gathered so far are given up, so a cut-off list can't pass for the whole one.
    if (!isFilledText(next) || seen.has(next)) throw new Error('API_PAGINATION_CURSOR_REPEATED')
    seen.add(next)
    cursor = next
  }
  throw new Error('API_PAGINATION_PAGE_LIMIT_EXCEEDED')
}

// Certifications and exemptions

export const listMyActivityCertificationApplications = () =>
  callForAllPages('GET /activity-certification-applications', { query: { limit: 100 } })
export const listRecognitionAllocationRevisions = (id: string) =>
  callForAllPages('GET /activity-certification-applications/:id/recognition-allocation-revisions', {
    params: { id },
    query: { limit: 100 },
  })

export const listMyStructuredExemptionApplications = () =>
  callForAllPages('GET /exemption-application-details')
export const createExemptionApplication = (input: ExemptionApplicationInput) =>
  call('POST /exemption-applications', { body: input })
export const updateExemptionApplication = (id: string, input: ExemptionApplicationChange) =>
  call('PATCH /exemption-applications/:id', { params: { id }, body: input })
/**
 * Sends the version and no content, so changes have to be saved with updateExemptionApplication
 * first.
 */
export const submitExemptionApplication = (id: string, expectedVersion: number) =>
  tell('POST /exemption-applications/:id/submit', { params: { id }, body: { expectedVersion } })

// Notices

export const listMyNotificationPage = (cursor: string | null = null) =>
  callForEnvelope('GET /notifications', { query: { limit: 50, cursor } })
export const markNotificationRead = (id: string) => call('POST /notifications/:id/read', { params: { id } })

// Feedback and help

export interface FeedbackTicket extends FeedbackTicketProjection {
  publicReplies: FeedbackHistory['items']
  /** Of reports from before there could be several. */
  publicReply?: string
  attachments: FeedbackAttachment[]
}

/**
 * Each ticket costs two more requests, one after the other, while the tickets run side by side:
 * ten tickets make twenty. Their order is kept, and one failed request fails the whole list.
 */
export async function listMyFeedback(): Promise<FeedbackTicket[]> {
  const tickets = await callForAllPages('GET /feedback')
  return Promise.all(
    tickets.map(async (ticket) => {
      const params = { id: ticket.id }
      const { status, version, items } = await call('GET /student/feedback/:id/history', { params })
      const attachments = await call('GET /feedback/:id/attachments', { params })
      // status and version stand after the spread so that those of the history replace the ones of
      // the list; they then belong to the same answer as the replies.
      return { ...ticket, status, version, publicReplies: items, attachments: attachments.items }
    }),
  )
}

/**
 * The type leaves category and content required and makes attachmentIds optional; without it an
 * empty list is sent.
 */
export const createFeedback = (
  { category, content, attachmentIds = [] }: Omit<FeedbackInput, 'attachmentIds'> & Partial<FeedbackInput>,
  idempotencyKey?: string,
) =>
  call('POST /feedback', {
    key: idempotencyKey,
    body: { category, content, attachmentIds, clientContext: { platform: 'WEB' } },
  })

export async function listHelpArticles(): Promise<HelpArticle[]> {
  const route = 'GET /student/help-articles'
  // Read once and used for both the request and the check, so a change of language in between
  // can't make a correct answer look wrong.
  const query = { locale: apiLocale() }
  const envelope = await callForEnvelope(route, { query })
  const articles: unknown = envelope.data
  // One bad article refuses the whole list.
  if (!Array.isArray(articles) || !articles.every((one) => isHelpArticle(one, query.locale))) {
    throw invalidSuccessResponse(envelope, pathOf(route, {}, query), 'GET')
  }
  return articles
}

/**
 * An article in another language than the one asked for is refused, as is a title or body of
 * nothing but white space.
 */
const isHelpArticle = (value: unknown, locale: string) =>
  isRecord(value) &&
  isFilledText(value.id) &&
  isFilledText(value.category) &&
  value.locale === locale &&
  [value.title, value.bodyMarkdown].every((text) => typeof text === 'string' && text.trim() !== '') &&
  isApiDateTime(value.publishedAt) &&
  isWholeNumber(value.version)
