/*
 * Turns the server's records, progress, applications and notices into the flat views that the
 * screens draw. The mappers change nothing they are given; besides their arguments they depend on
 * the chosen language, the device's time zone and, for records, the cached proofs. Seconds become
 * hours here, and fields the server left out become null, an empty text or a default. Most texts
 * are fixed in the language of the moment of mapping, but a membership's status and offset are
 * getters and follow a later switch.
 */
import type {
  ActivityCertificationApplication,
  ClassSectionProjection,
  EnrollmentProjection,
  ExemptionApplication,
  ExerciseRecord,
  NotificationProjection,
  PhysicalResult,
  ProgressPart,
  ProgressTargetProjection,
  RecognitionAllocationRevision,
  SemesterProjection,
  StudentProgressProjection,
} from '../../../../contracts/sports'
import { SPORT_OPTIONS } from '../checkin/sports-catalog'
import { tx } from '../i18n'
import { readRecordProofs } from './proof-cache'
import { isSubmitted } from './resources'
import type {
  CheckInTimeWindow,
  EnduranceRun,
  ExemptionApplicationView,
  ExerciseRecordView,
  HourRule,
  MembershipView,
  NotificationView,
  ProgressHours,
} from './views'

export { mapServerStudent } from './student'

/** A bare day stays the day it is; an instant is shown in the device's zone. */
export function formatLocal(value: string | null | undefined): string {
  if (!value) return ''
  const date = new Date(value)
  // JavaScript reads a bare day as midnight UTC, which west of Greenwich is still the evening
  // before, so it is returned untouched. Text that is no date also comes back as it is.
  if (/^\d{4}-\d{2}-\d{2}$/.test(value) || Number.isNaN(date.getTime())) return value
  const two = (part: number) => String(part).padStart(2, '0')
  const day = [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-')
  return `${day} ${two(date.getHours())}:${two(date.getMinutes())}`
}

// Records

interface RecordOptions {
  /**
   * Without this map, or for a section it lacks, the record's courseId is null.
   */
  courseIdBySection?: ReadonlyMap<string, string>
}

export function mapServerRecord(
  record: ExerciseRecord,
  { courseIdBySection }: RecordOptions = {},
): ExerciseRecordView {
  // These are the proofs cached for this record, not part of the server's answer. Without them the
  // view has a summary text in place of files and counts.
  const proofs = readRecordProofs(record.id)
  const review = record.currentReview
  const courseRelated = record.creditType === 'COURSE_RELATED'
  const historical = record.recordOrigin === 'HISTORICAL'

  // Fields with `|| null` also turn an empty text or a 0 into null. eligibleMinutes uses `??`
  // instead, because 0 minutes is an answer of its own and must stay distinct from unknown.
  return {
    id: record.id,
    enrollmentId: record.enrollmentId,
    classSectionId: record.classSectionId,
    sessionId: record.sessionId,
    version: record.version,
    serverStatus: record.status,
    reviewResult: review?.result || null,
    reviewReasonCode: review?.reasonCode || null,
    reviewPublicComment: review?.publicComment || null,
    workflowStage: record.workflowStage || null,
    workflowVersion: record.workflowVersion || null,
    materialVersion: record.materialVersion || null,
    creditReason: record.creditReason || null,
    eligibleMinutes: record.eligibleMinutes ?? null,
    courseId: (courseRelated && courseIdBySection?.get(record.classSectionId)) || null,
    taskTitle: record.description || tx('运动打卡', 'Exercise check-in'),
    creditType: courseRelated ? 'course' : 'general',
    hours: creditedHours(record),
    recordOrigin: record.recordOrigin ?? 'LIVE',
    businessDate: record.businessDate,
    submittedAt: formatLocal(record.submittedAt || record.businessDate),
    proofSummary: proofs.length ? '' : tx('凭证已提交', 'Proof submitted'),
    proofPhotoCount: proofs.filter(({ type }) => type === 'image').length,
    proofVideoCount: proofs.filter(({ type }) => type === 'video').length,
    proofFiles: proofs.map((proof) => ({
      ...proof,
      source: proof.mediaId ? `media:${proof.mediaId}` : (proof.source ?? ''),
    })),
    serverProofsLoaded: false,
    teacherPublicFeedback: reviewText(record),
    teacherInternalNote: null,
    note: record.description || '',
    remark: '',
    sportType: sportLabel(record) + (historical ? ` · ${tx('历史补录', 'Past entry')}` : ''),
    sportCode: record.sportType?.toLowerCase() || 'other',
    customSportName: record.sportType === 'OTHER' ? record.sportName || '' : '',
    startTime: null,
    endTime: null,
    actualDurationSeconds: record.actualDurationSeconds ?? null,
  }
}

/** Drafts aren't shown. */
export const mapSubmittedRecords = (records: ExerciseRecord[], options?: RecordOptions) =>
  records.filter(({ status }) => isSubmitted(status)).map((record) => mapServerRecord(record, options))

/**
 * Only credited time counts, never the actual duration: a record of 5400 seconds without credit
 * gives 0, one with 5400 credited gives 1.5.
 */
const creditedHours = ({ creditedDurationSeconds }: ExerciseRecord) => (creditedDurationSeconds ?? 0) / 3600

function sportLabel({ sportName, sportType }: ExerciseRecord): string {
  const sport = SPORT_OPTIONS.find(({ value }) => value.toUpperCase() === sportType)
  // A name given with the record wins over the catalogue, and a type that the catalogue lacks is
  // shown by its code.
  return sportName || (sport ? tx(sport.zh, sport.en) : (sportType ?? ''))
}

/**
 * The review's result decides first, and the workflow stage is only looked at when the result is
 * neither VALID nor INVALID. A record without a review is either waiting, when SUBMITTED, or
 * reported as lacking a valid state.
 */
function reviewText(record: ExerciseRecord): string {
  const { currentReview: review, status, workflowStage } = record
  const received = () => tx('材料已受理，等待审核。', 'Evidence received; awaiting review.')
  if (!review) {
    return status === 'SUBMITTED'
      ? received()
      : tx('记录缺少有效审核状态。', 'The record has no valid review state.')
  }

  const comment = review.publicComment
  if (review.result === 'VALID') {
    // A reviewer's comment replaces the standard sentence here, while for INVALID it is put behind
    // a prefix.
    if (comment) return comment
    return creditedHours(record) > 0
      ? tx('记录有效，已计入运动时长。', 'Record valid; hours credited.')
      : tx('记录有效，当前未计入考核进度。', 'Record valid; currently not credited toward the target.')
  }
  if (review.result === 'INVALID') {
    return comment
      ? tx(`未通过：${comment}`, `Rejected: ${comment}`)
      : tx('记录未通过审核。', 'Record was rejected.')
  }
  // A RETURNED review, for example, ends up here. Stages other than the two named read as received
  // and waiting.
  if (workflowStage === 'AWAITING_SUPPLEMENT') {
    return tx('等待补充材料。', 'Supplementary evidence required.')
  }
  return workflowStage === 'TECHNICAL' ? tx('材料技术处理中。', 'Evidence is being processed.') : received()
}

// Enrolment and progress

export const deriveStudentStatus = (enrollments: Pick<EnrollmentProjection, 'status'>[]) =>
  enrollments.some((enrollment) => {
    // The status may come under either name and in any letter case; without one the enrolment
    // doesn't count as active. One active enrolment is enough, and an empty list gives PENDING.
    const status = enrollment.status ?? (enrollment as { enrollmentStatus?: string }).enrollmentStatus
    return ['ACTIVE', 'ENROLLED'].includes(String(status ?? '').toUpperCase())
  })
    ? 'ACTIVE'
    : 'PENDING'

/**
 * Only AVAILABLE opens the window; any other mode, or none, makes it unavailable. The end date
 * serves both as the end of the range and as the semester's deadline.
 */
export const mapClassSectionCheckInTimeWindow = (section: ClassSectionProjection): CheckInTimeWindow => ({
  windowMode: section.checkInWindowMode === 'AVAILABLE' ? 'semester_wide' : 'unavailable',
  dateRangeStart: section.checkInStartDate ?? null,
  dateRangeEnd: section.checkInEndDate ?? null,
  dailyStartTime: minuteOfDay(section.dailyStartTime),
  dailyEndTime: minuteOfDay(section.dailyEndTime),
  excludedDates: Array.isArray(section.excludedDates) ? section.excludedDates : [],
  semesterDeadline: section.checkInEndDate ?? null,
})

/**
 * Cuts the seconds off: "08:30:00" becomes "08:30". Anything but a string gives null.
 */
const minuteOfDay = (time: unknown) => (typeof time === 'string' ? time.slice(0, 5) : null)

/**
 * A row must match enrolment, section and semester all at once, so progress from another class or
 * term is never shown as the current one. If one of the three isn't there yet, the result is null.
 */
export const selectCurrentStudentProgress = (
  rows: StudentProgressProjection[],
  enrollment: EnrollmentProjection | null | undefined,
  section: ClassSectionProjection | null | undefined,
  semester: SemesterProjection | null | undefined,
) =>
  (enrollment &&
    section &&
    semester &&
    rows.find(
      (row) =>
        row.enrollmentId === enrollment.id &&
        row.classSectionId === section.id &&
        row.semesterId === semester.id,
    )) ||
  null

export function mapStudentProgressProjection(
  row: StudentProgressProjection | null | undefined,
): ProgressHours | null {
  if (!row) return null
  // effectiveSeconds wins even when it is 0, since `??` only passes over null and undefined. 5400
  // course and 1800 general seconds become 1.5 and 0.5 hours, 2 in total.
  const seconds = (part?: ProgressPart | null) =>
    positive(part?.effectiveSeconds ?? part?.validExerciseSeconds)
  const course = seconds(row.courseRelated)
  const general = seconds(row.general)
  return {
    course: course / 3600,
    general: general / 3600,
    rawCourse: course / 3600,
    rawGeneral: general / 3600,
    totalValidHours: (course + general) / 3600,
    qualificationStatus: row.status === 'COMPLETED' ? 'QUALIFIED' : 'NOT_QUALIFIED',
    scoreAvailable: true,
  }
}

/**
 * The `|| 0` has to come before Math.max, which would hand a NaN on. Missing, unreadable and
 * negative values all end as 0.
 */
const positive = (value: unknown) => Math.max(0, Number(value) || 0)

/** An absent target doesn't count; one that the server sends as null counts as zero. */
const counts = (value: unknown) => value !== undefined && Number.isFinite(Number(value))
/**
 * Null means there is no target, 0 a target of nothing: undefined gives null, null gives 0, and
 * 7200 gives 2.
 */
const hoursOf = (seconds: unknown) => (counts(seconds) ? Math.max(0, Number(seconds)) / 3600 : null)

export function mapProgressTarget(
  target: ProgressTargetProjection | null | undefined,
  row: StudentProgressProjection | null | undefined,
): HourRule {
  // The target's own value goes first, then the one in the progress row. A null in the target is
  // passed over, so it reaches hoursOf as zero only if the row holds null as well.
  const course = target?.courseTargetSeconds ?? row?.courseRelated?.targetSeconds
  const general = target?.generalTargetSeconds ?? row?.general?.targetSeconds
  const both = counts(course) && counts(general)
  // Without a total from the server, the sum is made only when both parts count; 7200 and 0 give
  // 7200. With one part missing the total stays open, as the sum would understate it.
  const total = target?.totalTargetSeconds ?? (both ? Number(course) + Number(general) : undefined)
  return {
    total: hoursOf(total),
    courseRequired: hoursOf(course),
    generalRequired: hoursOf(general),
    dailyLimit: null,
    categoryAllocationMode: both ? 'CATEGORY_TARGETS' : 'TOTAL_ONLY',
    source: target || row ? 'student-progress' : null,
  }
}

export function mapPhysicalResult({
  status,
  result,
}: Pick<PhysicalResult, 'result'> & { status: string }): EnduranceRun {
  // A result counts only under the status RECORDED, so times left over under another status aren't
  // shown. RECORDED without a result reads as not recorded.
  const recorded = status === 'RECORDED' ? result : null
  return {
    enduranceRunStatus: recorded ? 'recorded' : status === 'EXEMPT' ? 'exempt' : 'not_recorded',
    enduranceRunTimeSeconds: recorded?.elapsedSeconds ?? null,
    enduranceRunType: recorded?.runType ?? null,
    enduranceTestedOn: recorded?.testedOn ?? null,
    enduranceRunScore: null,
  }
}

// Exemptions and memberships

const exemptionTypes: Record<string, ExemptionApplicationView['type']> = {
  RUN_800M: '800m',
  RUN_1000M: '1000m',
  SCHOOL_TEAM: 'team',
  STUDENT_CLUB: 'club',
}

/**
 * Held as pairs and not passed to tx here, since that would fix the language when the module
 * loads.
 */
const applicationStatuses: Record<string, readonly [string, string]> = {
  DRAFT: ['草稿', 'Draft'],
  SUBMITTED: ['待审核', 'Under review'],
  SUPPLEMENT_REQUIRED: ['需补材料', 'Additional materials required'],
  APPROVED: ['已通过', 'Approved'],
  REJECTED: ['已驳回', 'Rejected'],
  REVOKED: ['已撤销', 'Revoked'],
}

const statusLabel = (status: string) => {
  const label = applicationStatuses[status]
  // A status that the table doesn't know is shown by its code.
  return label ? tx(...label) : status
}

export function mapStructuredExemptionApplication(
  application: ExemptionApplication,
): ExemptionApplicationView {
  // Copied, so that changing the view's list leaves the application alone; anything but an array
  // becomes an empty list.
  const mediaIds = Array.isArray(application.mediaIds) ? [...application.mediaIds] : []
  return {
    id: application.id,
    applicationType: application.applicationType,
    applicationSubtype: application.applicationSubtype,
    enrollmentId: application.enrollmentId,
    classSectionId: application.classSectionId,
    reason: application.reason,
    version: application.version,
    type: exemptionTypes[application.applicationSubtype] ?? 'special',
    organization: application.organizationName || '',
    mediaIds,
    proofFiles: mediaIds.map((id) => `media:${id}`),
    status: statusLabel(application.status),
    serverStatus: application.status,
    reviewComment: application.publicComment || null,
    createdAt: formatLocal(application.submittedAt) || tx('尚未提交', 'Not submitted'),
    submittedAt: application.submittedAt || null,
    decidedAt: application.decidedAt || null,
  }
}

const membershipTypes: Record<string, MembershipView['type']> = { SCHOOL_TEAM: 'team', STUDENT_CLUB: 'club' }

/** The team or club and its student, or null when the application names none. */
function membershipOf(
  kind: string,
  application: { organizationName?: unknown; studentId: string },
  studentId?: string | null,
) {
  const type = membershipTypes[kind]
  const name = application.organizationName
  const organization = typeof name === 'string' ? name.trim() : ''
  // Null for a kind other than team or club, for a blank name, and for another student's
  // application. If no studentId is given, the owner isn't compared.
  if (!type || !organization || (studentId && application.studentId !== studentId)) return null
  return { type, organization, studentId: application.studentId }
}

export function mapStructuredOrganizationMembership(
  application: ExemptionApplication,
  studentId?: string | null,
): MembershipView | null {
  // Only exemptions from checking in can stand for a membership; the other application types end
  // here.
  if (application.applicationType !== 'EXERCISE_CHECK_IN') return null
  const membership = membershipOf(application.applicationSubtype, application, studentId)
  return (
    membership && {
      id: application.id,
      ...membership,
      // read while drawing, so that it follows the language
      get status() {
        return statusLabel(application.status)
      },
      validUntil: null,
      offset: null,
      comment: application.publicComment || '',
      submittedAt: formatLocal(application.submittedAt) || null,
      decidedAt: formatLocal(application.decidedAt) || null,
      version: application.version,
      dataSource: 'backend',
    }
  )
}

export function mapActivityCertificationMembership(
  application: ActivityCertificationApplication,
  revisions: RecognitionAllocationRevision[],
  studentId?: string | null,
): MembershipView | null {
  const membership = membershipOf(application.certificationType, application, studentId)
  if (!membership) return null
  // Picks the highest revision number whatever the order of the list, without sorting the caller's
  // array. Number() makes 10 beat 2 even if they arrive as text, and of two equal numbers the
  // first stays. No revision gives null.
  const latest = revisions
    .filter(({ applicationId }) => applicationId === application.id)
    .reduce<RecognitionAllocationRevision | null>(
      (best, one) => (best && Number(best.revisionNumber) >= Number(one.revisionNumber) ? best : one),
      null,
    )
  return {
    id: application.id,
    ...membership,
    // Read anew at each access, like the offset below. Copying the view with a spread would call
    // both getters once and freeze their texts.
    get status() {
      return statusLabel(application.status)
    },
    validFrom: application.validFrom || null,
    validUntil: application.validTo || null,
    // Hours show only once the application is approved and a revision exists; until then the
    // offset is null, not the text for no recognised hours.
    get offset() {
      return application.status === 'APPROVED' && latest ? recognisedHours(latest) : null
    },
    comment: application.currentDecisionReason || latest?.reason || '',
    submittedAt: null,
    decidedAt: null,
    version: application.version,
    recognitionRevisionId: latest?.id ?? null,
    dataSource: 'backend',
  }
}

function recognisedHours({ courseSeconds, generalSeconds }: RecognitionAllocationRevision): string {
  // toFixed rounds to two places and Number drops the trailing zeros: 1000 seconds give 0.28, and
  // 7200 give 2 and not 2.00.
  const hours = (seconds: number) => Number((positive(seconds) / 3600).toFixed(2))
  const parts = [
    courseSeconds > 0 &&
      tx(`课程相关时长 ${hours(courseSeconds)} 小时`, `${hours(courseSeconds)} course-related hour(s)`),
    generalSeconds > 0 &&
      tx(`其他运动时长 ${hours(generalSeconds)} 小时`, `${hours(generalSeconds)} other-exercise hour(s)`),
  ].filter(Boolean)
  // A part without seconds is false and was filtered out. With both gone the join is empty, and
  // the fallback text takes its place.
  return parts.join(tx('，', ', ')) || tx('未抵扣学时', 'No recognized hours')
}

// Notices

const reviewWords =
  /EXEMPTION|CERTIFICATION|APPLICATION|SUPPLEMENT|MATERIAL|REVIEW|免测|免打卡|认证|材料|申请/
/**
 * The Latin words are in capitals because the searched text is upper-cased first. EXPIR matches
 * EXPIRED as well as EXPIRY.
 */
const deadlineWords = /DEADLINE|EXPIR|CLOSING|截止|到期/

function notificationCategory({ notificationType, title, body }: NotificationProjection) {
  const words = [notificationType, title, body]
    .map((part) => part ?? '')
    .join(' ')
    .toUpperCase()
  // Tested before the deadline words, so a notice that has both, such as one on material due soon,
  // is filed under review. Type, title and body are searched together.
  if (reviewWords.test(words)) return 'review'
  return deadlineWords.test(words) ? 'deadline' : 'general'
}

/**
 * Only a readAt of null marks a notice as unread; if the field is missing altogether, it counts as
 * read.
 */
export const mapServerNotification = (notice: NotificationProjection): NotificationView => ({
  id: notice.id,
  title: notice.title,
  message: notice.body,
  time: formatLocal(notice.createdAt),
  createdAt: notice.createdAt,
  category: notificationCategory(notice),
  notificationType: notice.notificationType,
  reviewContent: notice.reviewContent ?? null,
  targetType: notice.targetType,
  targetId: notice.targetId,
  isUnread: notice.readAt === null,
  readAt: notice.readAt,
})
