/** Records of the sports backend as they travel. Times are ISO 8601, days are `YYYY-MM-DD` in UTC+8. */

export interface SportsApiEnvelope<Data = unknown> {
  /**
   * What the route table calls `answer`; the envelope itself isn't mentioned there.
   */
  data: Data
  /**
   * No further page follows when `nextCursor` is null, and none can be asked for when `pagination`
   * is missing, so a loop over pages has to stop on both.
   */
  meta: { requestId?: string; pagination?: { nextCursor: string | null } }
}

export interface SportsApiErrorBody {
  /**
   * The one field that has to be there. Decide by it, and treat message and details as extras that
   * may be missing.
   */
  code: string
  message?: string
  details?: SportsApiErrorDetails
  requestId?: string
  timestamp?: string
}

/**
 * One shape for the details of different errors, hence all optional: check for the field itself,
 * whatever the code says.
 */
export interface SportsApiErrorDetails {
  fieldErrors?: { field: string; code: string; message?: string }[]
  /**
   * In seconds, while `setTimeout` takes milliseconds: 30 becomes 30000.
   */
  retryAfterSeconds?: number
  resourceType?: string
  currentState?: string
  mediaId?: string
  failureCode?: string
  reason?: string
  /**
   * Counterpart of the `expectedVersion` in a call: if 3 was sent and this says 5, the caller
   * worked from an old state and has to read again before it retries.
   */
  actualVersion?: number
  status?: string
  startedAt?: string
}

// Sign-in, joining, account

export interface EmailCodeChallenge {
  challengeId: string
  expiresAt: string
}

/**
 * Each token has its own expiry. `POST /auth/refresh` takes the refresh token and answers with a
 * whole session, so store both new tokens together; keeping the old refresh token beside a new
 * access token would mix two answers.
 */
export interface SportsAuthSession {
  sessionId: string
  accessToken: string
  refreshToken: string
  accessTokenExpiresAt: string
  refreshTokenExpiresAt: string
  user: { id: string }
}

/**
 * Basis of the joining form, the stored profile and its update: a field that becomes required here
 * becomes required in all three.
 */
export interface StudentIdentity {
  fullName: string
  studentNumber: string
  gender: string
  gradeYear: number
  collegeName: string
  majorName: string
  dateOfBirth: string
  regionCode: string
  /** Only with the region `OTHER`. */
  otherRegionName?: string | null
}

export interface JoinProfile extends StudentIdentity {
  joinEmailProof?: string
}

export interface JoinEmailVerification {
  /**
   * Goes back to the server as `joinEmailProof` in the `JoinProfile`.
   */
  joinEmailProof: string
  /** What the school already knows of the student. */
  profile?: Partial<StudentIdentity>
}

export interface InvitePreview {
  enrollmentOpen: boolean
  courseName: string
  courseCode: string
  /** The class section's name. */
  displayName: string
  teacherDisplayName: string
  semesterDisplayName: string
  classSectionId: string
  expiresAt: string
}

export interface CourseInvitationContract {
  expiresAt: string | null
  /**
   * The server's decision. It can't be worked out from `expiresAt`, which may be null and says
   * nothing of the grace period.
   */
  joinStartAllowed: boolean
  inGrace: boolean
  graceExpiresAt: string | null
  durationMinutes: number | null
}

export interface MeProjection {
  user: {
    id: string
    primaryEmailMasked: string | null
    emailVerified: boolean
    version: number
    /** `PENDING_CONTACT_BINDING` must bind an address before anything else. */
    status: string
  }
  studentProfile?: StudentProfileProjection | null
}

export interface StudentProfileProjection extends StudentIdentity {
  id: string
  /**
   * Counts the profile alone; the user beside it in `MeProjection` has a version of its own, and
   * the two mustn't be exchanged.
   */
  version: number
  majorConfirmationLocked: boolean
  profileQualityStatus: string
  profileQualityReasons: string[]
  profileConfirmedAt: string | null
  administrativeClassName: string | null
  maximumActiveEnrollments: number
}

/**
 * Every identity field but `otherRegionName` is required, so an update sends the whole profile and
 * not just what changed.
 */
export interface StudentProfileUpdate extends StudentIdentity {
  expectedVersion: number
}

/**
 * Although it is sent with PATCH, all settings are required. The `version` of `MePreferences`
 * comes back as `expectedVersion`.
 */
export interface PreferencesUpdate {
  locale: 'en' | 'zh-CN'
  pushEnabled: boolean
  emailEnabled: boolean
  expectedVersion: number
}

export interface MePreferences {
  locale: 'en' | 'zh-CN'
  pushEnabled: boolean
  emailEnabled: boolean
  version: number
}

export interface AccountDeletionChallenge {
  challengeId: string
  mode: 'STUDENT_EMAIL_OTP'
  expiresAt: string
  version: number
}

export interface AccountDeletionResult {
  status: 'DELETED'
  deletedAt: string
  /**
   * Literally `true`: tokens that the client still holds are of no more use after this answer.
   */
  allSessionsRevoked: true
  newRegistrationRequired: true
}

// Courses

export interface SemesterProjection {
  id: string
  /** `2025-2026` */
  academicYear: string
  /**
   * This and the next three are optional, so a label needs a fallback; only `academicYear` is sure
   * to be there.
   */
  termCode?: string
  term?: string
  displayName?: string
  name?: string
}

export interface EnrollmentProjection {
  /**
   * Sessions, exemptions and progress refer to this id, not to that of the class section.
   */
  id: string
  classSectionId: string
  status: string
  version: number
}

export interface ClassSectionProjection {
  id: string
  courseId: string
  semesterId: string
  classCode: string
  displayName: string
  teacherId: string | null
  /**
   * May be missing or null, as may `teacherName`, even where `teacherId` is set; `GET
   * /teachers/:id` then gives the name.
   */
  teacherDisplayName?: string | null
  teacherName?: string | null
  status: string
  checkInWindowMode: string
  /**
   * The window has two layers, a span of days and hours within the day, less the `excludedDates`.
   * Each bound can be null by itself, so test them one by one.
   */
  checkInStartDate: string | null
  checkInEndDate: string | null
  dailyStartTime: string | null
  dailyEndTime: string | null
  excludedDates: string[]
}

export interface CourseProjection {
  courseCode: string
  courseName: string
}

export interface TeacherProjection {
  fullName: string
}

export interface ProgressTargetProjection {
  /**
   * Can be missing as well as null, while 0 is a number like others: compare with `== null`
   * instead of testing for truth. 36000 are ten hours.
   */
  courseTargetSeconds?: number | null
  generalTargetSeconds?: number | null
  totalTargetSeconds?: number | null
}

export interface SectionCreditRules {
  /**
   * These names travel with underscores, unlike those of the other records here; renaming them
   * would make the fields read as undefined.
   */
  published_at: string | null
  /**
   * Minutes, whereas sessions and targets are in seconds: 30 here are 1800 there.
   */
  minimum_minutes: number
  maximum_minutes?: number | null
  weekly_limit: number
  daily_limit: number
  allocation_pending?: boolean
}

/** Whether and how far back a past exercise can be entered. */
export interface HistorySettings {
  enabled: boolean
  /**
   * Days in this form sort as plain text, `'2026-03-09' < '2026-03-10'`, so a chosen day can be
   * compared with the two limits without parsing.
   */
  today: string
  earliestDate: string
  latestDate: string
  maximumMinutes?: number
}

export interface RosterStatusProjection {
  enrollmentId: string
  classSectionId: string
  generatedAt: string
  available: boolean
  rosterVersion: number | null
  status: 'MATCHED' | 'PENDING_REGISTRATION' | 'IDENTITY_CONFLICT' | 'EXTRA_IN_PLATFORM' | null
  registrationComplete: boolean
}

// Exercise

export interface ExerciseSession {
  id: string
  enrollmentId: string
  /**
   * A session can go back and forth between the first two; the other two end it.
   */
  status: 'IN_PROGRESS' | 'PAUSED' | 'COMPLETED' | 'CANCELLED'
  version: number
  /** The server's active time. */
  actualDurationSeconds: number
  startedAt: string
  endedAt?: string | null
  completedAt?: string | null
  /**
   * In seconds like `actualDurationSeconds`, so the two compare directly; without it no limit was
   * told.
   */
  maximumDurationSeconds?: number
}

export interface ExerciseRecord {
  id: string
  enrollmentId: string
  classSectionId: string
  sessionId: string
  version: number
  status: 'DRAFT' | 'SUBMITTED' | 'REVIEWED'
  creditType: 'COURSE_RELATED' | 'GENERAL'
  sportType: string | null
  sportName?: string | null
  description?: string | null
  recordOrigin?: 'LIVE' | 'HISTORICAL'
  /**
   * A day in UTC+8: 16:30 UTC on 3 March is already 00:30 on 4 March there, so don't cut this from
   * a UTC timestamp.
   */
  businessDate: string
  submittedAt?: string | null
  /**
   * Actual and credited time are in seconds but `eligibleMinutes` is in minutes: 2700 seconds are
   * 45 minutes. Convert before comparing them.
   */
  actualDurationSeconds?: number | null
  creditedDurationSeconds?: number | null
  eligibleMinutes?: number | null
  creditReason?: string | null
  currentReview?: RecordReview | null
  workflowStage?: string | null
  /**
   * Counts apart from `version` and `materialVersion`; the three numbers of one record may differ.
   */
  workflowVersion?: number | null
  materialVersion?: number | null
}

export interface RecordReview {
  result: string
  reasonCode?: string | null
  publicComment?: string | null
}

export interface RecordWorkflow {
  stage: string
  supplement: { paused: boolean; expired: boolean } | null
  materials: { mediaId: string; materialVersion: number }[]
  version: number
}

export interface EvidenceContext {
  sessionId: string
  mediaIds: string[]
  startedAt: string
  endedAt: string
}

export interface ProgressPart {
  effectiveSeconds?: number | null
  validExerciseSeconds?: number | null
  /**
   * A percentage has to guard against null and against 0: 5400 of 7200 is 75, but dividing by 0
   * gives Infinity or NaN.
   */
  targetSeconds?: number | null
}

export interface StudentProgressProjection {
  enrollmentId: string
  classSectionId: string
  semesterId: string
  status: string
  /**
   * The two parts match the `creditType` of a record and have separate targets.
   */
  courseRelated?: ProgressPart | null
  general?: ProgressPart | null
}

export interface PhysicalResult {
  status: 'RECORDED' | 'EXEMPT' | 'NOT_RECORDED'
  /**
   * Not tied to `status` by the type, so check for null even when it is `RECORDED`.
   */
  result: { runType: '800m' | '1000m'; elapsedSeconds: number; testedOn: string } | null
}

/** A record that the teacher gave back for more evidence. */
export interface ProofTodo {
  recordId: string
  classSectionId: string
  courseName: string
  sportType: string
  sportName?: string | null
  startedAt: string
  actualDurationSeconds: number
  reasonCode?: string | null
  studentVisibleReason?: string | null
  publicComment?: string | null
  deadlineAt: string | null
  /**
   * True at the time of the answer; a countdown has to take off what has passed since, and to
   * stand still while `paused`.
   */
  remainingSeconds: number
  paused: boolean
  expired: boolean
}

// Applications, notices, help

export interface ActivityCertificationApplication {
  id: string
  studentId: string
  enrollmentId: string
  certificationType: string
  organizationName: string
  status: string
  validFrom?: string | null
  validTo?: string | null
  currentDecisionReason?: string | null
  version: number
}

export interface RecognitionAllocationRevision {
  id: string
  applicationId: string
  revisionNumber: number
  /**
   * With `generalSeconds` it splits the recognised time: 3600 and 1800 make 90 minutes.
   */
  courseSeconds: number
  generalSeconds: number
  reason?: string | null
}

export interface ExemptionApplication {
  id: string
  applicationType: 'PHYSICAL_TEST' | 'EXERCISE_CHECK_IN'
  /**
   * A separate union from `applicationType`, so the compiler accepts any pair; the form has to
   * keep them matching.
   */
  applicationSubtype: 'RUN_800M' | 'RUN_1000M' | 'SCHOOL_TEAM' | 'STUDENT_CLUB' | 'SPECIAL_CIRCUMSTANCE'
  enrollmentId: string
  classSectionId: string
  organizationName?: string | null
  reason: string
  mediaIds: string[]
  status: string
  publicComment?: string | null
  submittedAt?: string | null
  decidedAt?: string | null
  version: number
  studentId: string
}

/**
 * `organizationName` isn't picked but declared anew: in the record it may be missing, here it must
 * be sent, as null if there is none.
 */
export type ExemptionApplicationInput = Pick<
  ExemptionApplication,
  'enrollmentId' | 'applicationType' | 'applicationSubtype' | 'reason' | 'mediaIds'
> & { organizationName: string | null }

/**
 * Without enrollment and `applicationType`, so a change can't move an application to another
 * course or kind.
 */
export type ExemptionApplicationChange = Pick<
  ExemptionApplicationInput,
  'applicationSubtype' | 'organizationName' | 'reason' | 'mediaIds'
> & { expectedVersion: number }

/** The outcome of a review, from which the client writes a notice in its own words. */
export interface ReviewContent {
  version: number
  stage: string
  reasonCode: string | null
  publicComment: string | null
}

export interface NotificationProjection {
  id: string
  title: string
  body: string
  createdAt: string
  notificationType: string
  /**
   * When present, the client words the notice from it; otherwise `title` and `body` are the text.
   */
  reviewContent?: ReviewContent | null
  targetType?: string | null
  targetId?: string | null
  /** Null while unread. */
  readAt: string | null
}

export interface FeedbackInput {
  /**
   * Taken from the ticket, so a new category is added in one place.
   */
  category: FeedbackTicketProjection['category']
  content: string
  attachmentIds: string[]
}

export interface FeedbackTicketProjection {
  id: string
  category: 'BUG' | 'SUGGESTION' | 'ACCESSIBILITY' | 'PRIVACY' | 'OTHER'
  content: string
  createdAt: string
  status: 'OPEN' | 'IN_PROGRESS' | 'WAITING_TECH' | 'RESOLVED' | 'CLOSED'
  version: number
}

export interface FeedbackHistory {
  status: FeedbackTicketProjection['status']
  version: number
  items: { publicReply: string }[]
}

export interface FeedbackAttachment {
  id: string
  fileName: string
  size: number
  mimeType: string
}

export interface SystemModeAnnouncement {
  mode: string
  policyVersion?: number | null
  updatedAt?: string | null
  announcement?: {
    /**
     * Either language may be missing, and the whole announcement too, so fall back from one to the
     * other.
     */
    titleZh?: string
    titleEn?: string
    bodyZh?: string
    bodyEn?: string
    estimatedRecoveryAt?: string | null
  } | null
}

export interface HelpArticle {
  id: string
  category: string
  locale: 'en' | 'zh-CN'
  title: string
  bodyMarkdown: string
  publishedAt: string
  version: number
}

export interface ClientErrorReport {
  platform: 'WEB_STUDENT'
  level: 'ERROR'
  errorCode: string
  category: string
  retryable: boolean
  clientOccurredAt: string
  httpStatus?: number
  method?: string
  route?: string
  relatedRequestId?: string
}

// Evidence

export type MediaType = 'IMAGE' | 'VIDEO' | 'DOCUMENT'

export interface MediaUploadRequest {
  /**
   * An exercise record belongs to a session and an exemption to an enrollment; `businessPurpose`
   * tells which of the two ids matters.
   */
  sessionId?: string
  enrollmentId?: string
  businessPurpose: 'EXERCISE_RECORD' | 'EXEMPTION_APPLICATION'
  mediaType: MediaType
  mimeType: string
  fileSizeBytes: number
  captureSource: 'IN_APP_CAMERA' | 'FILE_PICKER'
  /**
   * Of exactly the bytes that are uploaded: compress or convert first and hash afterwards, since
   * one changed byte gives another digest.
   */
  declaredContentSha256: string
  durationSeconds: number | null
}

export interface MediaUploadReservation {
  mediaId: string
  uploadSessionId: string
  uploadUrl: string
  uploadMethod?: string
  requiredHeaders?: Record<string, string>
  /** Void from then on unless the bytes were sent. */
  expiresAt: string
}

export interface MediaEvidence {
  id: string
  sessionId?: string | null
  enrollmentId?: string | null
  businessPurpose: MediaUploadRequest['businessPurpose']
  mediaType: MediaType
  /** PROCESSING, then AVAILABLE or FAILED */
  uploadStatus?: string
  failureCode?: string | null
  declaredContentSha256?: string | null
  /**
   * What the client stated at the upload; the `verified` fields are kept beside it and can be
   * missing or null, so don't take one for the other.
   */
  declaredFileSizeBytes?: number | null
  declaredDurationSeconds?: number | null
  verifiedFileSizeBytes?: number | null
  verifiedDurationSeconds?: number | null
  verifiedMimeType?: string | null
  version: number
}
