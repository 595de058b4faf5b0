import type {
  ExemptionApplication,
  ExerciseRecord,
  ExerciseSession,
  NotificationProjection,
  ProofTodo,
  ReviewContent,
  RosterStatusProjection,
} from '../../../../contracts/sports'

// What the screens read. Absent values are null.

export interface SportsStudent {
  /** The student number. */
  id: string
  localOwnerId: string
  maximumActiveEnrollments: 1 | 2
  name: string
  /** Masked; the plain address never reaches the client. */
  email: string
  emailVerified: boolean
  userVersion: number
  college: string
  major: string
  dateOfBirth: string
  regionCode: string
  otherRegionName: string
  profileVersion: number
  profileQualityStatus: string
  profileConfirmedAt: string | null
  majorConfirmationLocked: boolean
  profileQualityReasons: string[]
  className: string
  status: 'ACTIVE' | 'PENDING'
  gender: string
  gradeLevel: 'freshman' | 'sophomore' | 'junior' | 'senior' | ''
  admissionYear: number | null
  currentAcademicYear: string
  gradeCalculatedAt: string
  accountStatus: string
}

export interface CheckInTimeWindow {
  windowMode: 'semester_wide' | 'unavailable'
  dateRangeStart: string | null
  dateRangeEnd: string | null
  /** `HH:MM` */
  dailyStartTime: string | null
  dailyEndTime: string | null
  excludedDates: string[]
  semesterDeadline: string | null
}

export interface SportsCourse {
  id: string
  classSectionId: string
  enrollmentId: string | null
  enrollmentVersion: number | null
  ownRosterStatus: RosterStatusProjection | null
  code: string
  section: string
  name: string
  semester: string
  teacher: string
  teacherId: string | null
  checkInTimeWindow: CheckInTimeWindow
  semesterId: string
  academicYear: string
  term: string
  semesterStatus: 'current' | null
  status: string
  enrollmentStatus: 'enrolled' | 'ended'
  isCurrent: boolean
  deadline: string
  students: null
  pending: null
  completion: null
  missing: null
  finalGrade: null
  gradeStatus: null
}

/** One proof of a record; `source` names the media on the server. */
export interface RecordProof {
  id?: string
  mediaId?: string | null
  type: 'image' | 'video'
  fileName: string
  byteCount?: number | null
  durationSeconds: number | null
  source?: string
  /** A still picture of a film. */
  thumbnailUrl?: string | null
  /** A short-lived address, kept in memory only. */
  previewSource?: string
}

export interface ExerciseRecordView {
  id: string
  enrollmentId: string
  classSectionId: string
  sessionId: string
  version: number
  serverStatus: ExerciseRecord['status']
  reviewResult: string | null
  reviewReasonCode: string | null
  reviewPublicComment: string | null
  workflowStage: string | null
  workflowVersion: number | null
  materialVersion: number | null
  creditReason: string | null
  eligibleMinutes: number | null
  courseId: string | null
  taskTitle: string
  creditType: 'course' | 'general'
  /** Credited hours, never the actual ones. */
  hours: number
  recordOrigin: 'LIVE' | 'HISTORICAL'
  businessDate: string
  submittedAt: string
  proofSummary: string
  proofPhotoCount: number
  proofVideoCount: number
  proofFiles: (RecordProof & { source: string })[]
  serverProofsLoaded: boolean
  teacherPublicFeedback: string
  teacherInternalNote: null
  note: string
  remark: string
  sportType: string
  sportCode: string
  customSportName: string
  startTime: string | null
  endTime: string | null
  actualDurationSeconds: number | null
}

export interface ProgressHours {
  course: number
  general: number
  rawCourse: number
  rawGeneral: number
  totalValidHours: number
  qualificationStatus: 'QUALIFIED' | 'NOT_QUALIFIED' | null
  scoreAvailable: boolean
}

export interface SportsProgress extends ProgressHours {
  id: string
  name: string
  college: string
  className: string
  exam: 0
  attendance: 0
  physical: 0
  status: string
  source: string
  organizationCredit: null
}

/** Hours to reach, null where none is set. */
export interface HourRule {
  total: number | null
  courseRequired: number | null
  generalRequired: number | null
  dailyLimit: number | null
  categoryAllocationMode: 'CATEGORY_TARGETS' | 'TOTAL_ONLY'
  source: string | null
}

export interface EnduranceRun {
  enduranceRunStatus: 'recorded' | 'exempt' | 'not_recorded'
  enduranceRunTimeSeconds: number | null
  enduranceRunType: '800m' | '1000m' | null
  enduranceTestedOn: string | null
  enduranceRunScore: null
}

export interface SportsGrades extends EnduranceRun {
  studentId: string
  studentName: string
  visibleBlocks: never[]
  totalScore: null
  totalDisplay: string
  isPassed: null
  courseGradeStatus: 'rules_not_published'
  displayConfigVersion: 0
  sourceTrace: string
}

export interface ExemptionApplicationView {
  id: string
  applicationType: ExemptionApplication['applicationType']
  applicationSubtype: ExemptionApplication['applicationSubtype']
  enrollmentId: string
  classSectionId: string
  reason: string
  version: number
  type: '800m' | '1000m' | 'team' | 'club' | 'special'
  organization: string
  mediaIds: string[]
  /** `media:` with an id, or an address. */
  proofFiles: (
    | string
    | { name?: string; fileName?: string; source?: string; previewUrl?: string; mediaId?: string }
  )[]
  /** In words; without a server status these decide. */
  status: string
  serverStatus?: string
  reviewComment: string | null
  createdAt: string
  submittedAt: string | null
  decidedAt: string | null
}

/** A team or club that counts toward the target. */
export interface MembershipView {
  id: string
  type: 'team' | 'club'
  organization: string
  studentId: string
  status: string
  validFrom?: string | null
  validUntil: string | null
  offset: string | null
  comment: string
  submittedAt: string | null
  decidedAt: string | null
  version: number
  recognitionRevisionId?: string | null
  dataSource: 'backend'
}

export interface NotificationView {
  id: string
  title: string
  message: string
  time: string
  createdAt: string
  category: 'review' | 'deadline' | 'general'
  notificationType: string
  reviewContent: ReviewContent | null
  targetType: NotificationProjection['targetType']
  targetId: NotificationProjection['targetId']
  isUnread: boolean
  readAt: NotificationProjection['readAt'] | undefined
}

export interface CreditPolicy {
  minCreditThresholdMinutes: number
  maxCreditMinutes: number
  allocationPending: boolean
  weeklyLimit: number
  dailyLimit: number
}

export interface CourseJoinRequest {
  status: string
  courseName?: string
  teacherName?: string
  semester?: string
  submittedAt?: string
  reviewComment?: string
}

export interface SportsWorkspace {
  student: SportsStudent
  courses: SportsCourse[]
  selectedEnrollmentId?: string | null
  /** The one course that records, exemptions, memberships and to-dos are limited to. */
  recordEnrollmentId?: string | null
  records: ExerciseRecordView[]
  recordNextCursor?: string | null
  notices: NotificationView[]
  notificationNextCursor?: string | null
  /** Names of the parts that could not be loaded. */
  moduleErrors?: string[]
  progress: SportsProgress
  hourRule: HourRule
  grades: SportsGrades
  memberships: MembershipView[]
  teachers: { teacherId: string | null; teacherName: string }[]
  exemptions: ExemptionApplicationView[]
  checkInTimeWindow: CheckInTimeWindow
  /** Joins take effect at once, so the backend gives none. */
  courseJoinRequest: CourseJoinRequest | null
  proofTodos: ProofTodo[]
  creditPolicy: CreditPolicy | null
  /** Added by the shell. */
  activeServerSession?: ExerciseSession | null
}
