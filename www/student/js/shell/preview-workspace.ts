/*
 * Builds a complete student workspace from fixed sample data for the local preview, without asking
 * a server. The exported builder starts from the empty workspace and lays a sample student, one
 * course, progress, rules, three records, grades, notices and one exemption over it. Two small
 * helpers fill in what records and notices have in common, so each entry states only what sets it
 * apart. The entries refer to one another by plain string ids, which have to be changed together.
 */
import type { SportsWorkspace } from '../api'
import { emptyWorkspace } from './data'
import { LOCAL_PREVIEW_ACCOUNT_ID } from './local-preview'

/**
 * Spread into both the student and the progress part, and read again for the grades, so that all
 * three name the same person. A field added here lands in the first two at once.
 */
const student = {
  id: LOCAL_PREVIEW_ACCOUNT_ID,
  name: '本地预览学生',
  college: '本地预览学院',
  className: '本地预览班',
}
/**
 * Shared by the course, the exemption and each record, which ties them to one enrollment. A
 * different value in one place would cut that entry off from the course.
 */
const enrollmentId = 'preview-enrollment'
/**
 * Used twice in each of the two valid records, as the public review comment and as the teacher's
 * feedback, so the two texts agree.
 */
const accepted = '记录有效，已计入运动时长。'

/** A workspace of its own at every call; callers may change it freely. */
export function buildLocalPreviewWorkspace(): SportsWorkspace {
  // Supplies whatever the sample doesn't set. The result spreads it first, and spreads its
  // student, progress and grades once more inside those parts: a spread is shallow, so naming one
  // of them without that would drop its remaining defaults.
  const empty = emptyWorkspace()
  // A function rather than a constant: the course and the workspace each get an object and an
  // excludedDates array of their own, so changing one window leaves the other as it was.
  const checkInTimeWindow = () => ({
    windowMode: 'semester_wide' as const,
    dateRangeStart: '2026-09-01',
    dateRangeEnd: '2027-01-15',
    dailyStartTime: null,
    dailyEndTime: null,
    excludedDates: [],
    semesterDeadline: '2027-01-15',
  })

  // The figures are written by hand and have to be kept in step. Progress has 6.5 course hours and
  // 4 general ones, which makes the 10.5 in totalValidHours; the rule asks for 10 of each, 20 in
  // total, hence NOT_QUALIFIED. Progress isn't summed from the records, whose hours come to 1 +
  // 1.5 + 0 = 2.5. In the two valid records the hours do follow the duration: 3600 seconds is 1
  // hour, 5400 is 1.5.
  return {
    ...empty,
    student: {
      ...empty.student,
      ...student,
      email: '本地预览，不对应真实邮箱',
      emailVerified: true,
      status: 'ACTIVE',
      gender: 'female',
      gradeLevel: 'sophomore',
      admissionYear: 2024,
      currentAcademicYear: '2026-2027',
    },
    courses: [
      {
        id: 'preview-course',
        classSectionId: 'preview-section',
        enrollmentId,
        enrollmentVersion: 1,
        ownRosterStatus: null,
        code: 'PE1001',
        section: 'PE1001-01',
        name: '大学体育（羽毛球）',
        semester: '2026-2027 第一学期',
        teacher: '预览教师',
        teacherId: 'preview-teacher',
        semesterId: 'preview-semester',
        academicYear: '2026-2027',
        term: 'FIRST',
        semesterStatus: 'current',
        status: 'active',
        enrollmentStatus: 'enrolled',
        isCurrent: true,
        deadline: '2027-01-15',
        checkInTimeWindow: checkInTimeWindow(),
        students: null,
        pending: null,
        completion: null,
        missing: null,
        finalGrade: null,
        gradeStatus: null,
      },
    ],
    checkInTimeWindow: checkInTimeWindow(),
    progress: {
      ...empty.progress,
      ...student,
      course: 6.5,
      general: 4,
      rawCourse: 6.5,
      rawGeneral: 4,
      totalValidHours: 10.5,
      qualificationStatus: 'NOT_QUALIFIED',
      scoreAvailable: false,
      status: '进行中',
      source: 'local-preview',
    },
    hourRule: {
      total: 20,
      courseRequired: 10,
      generalRequired: 10,
      dailyLimit: 2,
      categoryAllocationMode: 'CATEGORY_TARGETS',
      source: 'local-preview',
    },
    creditPolicy: {
      minCreditThresholdMinutes: 30,
      maxCreditMinutes: 120,
      dailyLimit: 2,
      weeklyLimit: 5,
      allocationPending: false,
    },
    records: [
      record(1, {
        id: 'preview-record-valid-course',
        courseId: 'preview-course',
        creditType: 'course',
        reviewResult: 'VALID',
        reviewPublicComment: accepted,
        teacherPublicFeedback: accepted,
        hours: 1,
        businessDate: '2026-08-28',
        submittedAt: '2026-08-28 18:20',
        sportType: '羽毛球',
        sportCode: 'badminton',
        actualDurationSeconds: 3600,
        proofPhotoCount: 2,
        note: '和同学练习了高远球和步法。',
      }),
      record(2, {
        id: 'preview-record-valid-general',
        creditType: 'general',
        reviewResult: 'VALID',
        reviewPublicComment: accepted,
        teacherPublicFeedback: accepted,
        hours: 1.5,
        businessDate: '2026-08-21',
        submittedAt: '2026-08-21 07:40',
        sportType: '跑步',
        sportCode: 'running',
        actualDurationSeconds: 5400,
        proofPhotoCount: 1,
        proofVideoCount: 1,
        note: '沿湖晨跑。',
      }),
      record(3, {
        id: 'preview-record-invalid',
        courseId: 'preview-course',
        creditType: 'course',
        reviewResult: 'INVALID',
        reviewPublicComment: '凭证无法确认运动过程。',
        teacherPublicFeedback: '未通过：凭证无法确认运动过程。',
        hours: 0,
        businessDate: '2026-08-18',
        submittedAt: '2026-08-18 20:05',
        sportType: '其他',
        sportCode: 'other',
        customSportName: '拉伸',
        actualDurationSeconds: 3600,
        proofPhotoCount: 1,
        note: '课后拉伸放松。',
      }),
    ],
    grades: {
      ...empty.grades,
      studentId: student.id,
      studentName: student.name,
      sourceTrace: '本地预览：学生端不展示分数。',
      enduranceRunStatus: 'recorded',
      enduranceRunTimeSeconds: 272,
    },
    notices: notices(),
    teachers: [{ teacherId: 'preview-teacher', teacherName: '预览教师' }],
    exemptions: [
      {
        id: 'preview-exemption-800m',
        applicationType: 'PHYSICAL_TEST',
        applicationSubtype: 'RUN_800M',
        enrollmentId,
        classSectionId: 'preview-section',
        version: 1,
        type: '800m',
        organization: '',
        mediaIds: [],
        status: '审核中',
        createdAt: '2026-08-21 11:05',
        submittedAt: '2026-08-21 11:05',
        decidedAt: null,
        reason: '本地预览申请，不写入 Backend。',
        reviewComment: '已收到校医院证明，正在审核。',
        proofFiles: [{ name: 'preview_certificate.jpg', source: '' }],
      },
    ],
  }
}

/**
 * Taken from the workspace type by index, so a change to the shape of a record there is checked
 * here too.
 */
type ExerciseRecordView = SportsWorkspace['records'][number]

/**
 * Lays the given facts over the defaults of a reviewed record. Only endTime comes after the
 * spread, so it equals submittedAt even if the facts bring another: record(2, …) gets the session
 * preview-session-2, ends at 2026-08-21 07:40, and keeps courseId null because its facts name no
 * course. The cast hides absent fields from the compiler, so the caller has to supply those
 * without a default, such as id, hours and reviewResult.
 */
function record(number: number, facts: Partial<ExerciseRecordView>): ExerciseRecordView {
  return {
    version: 1,
    serverStatus: 'REVIEWED',
    enrollmentId,
    classSectionId: 'preview-section',
    sessionId: `preview-session-${number}`,
    courseId: null,
    taskTitle: '运动打卡',
    recordOrigin: 'LIVE',
    proofSummary: '凭证已提交',
    proofPhotoCount: 0,
    proofVideoCount: 0,
    proofFiles: [],
    serverProofsLoaded: true,
    reviewReasonCode: null,
    teacherInternalNote: null,
    customSportName: '',
    remark: '',
    startTime: null,
    ...facts,
    endTime: facts.submittedAt,
  } as ExerciseRecordView
}

type NotificationView = SportsWorkspace['notices'][number]

/**
 * Called once for each workspace, so marking a notice as read in one of them doesn't show in the
 * next.
 */
function notices(): NotificationView[] {
  // The defaults make an unread system notice without a target; the facts win over them. As with
  // the records, the cast lets a forgotten id, title or time pass unnoticed.
  const notice = (facts: Partial<NotificationView>) =>
    ({
      createdAt: '2026-08-28T12:00:00Z',
      category: 'system',
      reviewContent: null,
      targetType: null,
      targetId: null,
      isUnread: true,
      readAt: null,
      ...facts,
    }) as NotificationView

  // The time texts are fixed wording, not worked out from createdAt, which is the same for all
  // six. The exemption notice finds its application through targetId, which must equal the id of
  // the exemption in the workspace. It is also the one notice already read, so it sets isUnread
  // and readAt together.
  return [
    notice({
      id: 'preview-notice-app-beta',
      title: 'KOLU Sports APP端内测开放啦',
      message:
        'iOS 与 Android 内测版现已开放。华为和鸿蒙手机的安装方法见下载页的说明。\n\n请用学校邮箱登录，试试打卡、记录和时长；遇到问题，欢迎在内测群里反馈。',
      time: '刚刚',
      notificationType: 'APP_BETA_ANNOUNCEMENT',
    }),
    notice({
      id: 'preview-notice-score',
      title: '成绩已发布',
      message: '本学期总分预估 85，等级良好。',
      time: '昨天',
      notificationType: 'SCORE_PUBLISHED',
    }),
    notice({
      id: 'preview-notice-progress',
      title: '打卡进度有更新',
      message: '有效运动时长已重新累计，不含分数。',
      time: '2 天前',
      notificationType: 'PROGRESS_UPDATED',
    }),
    notice({
      id: 'preview-notice-upload-failed',
      title: 'Evidence upload failed',
      message: 'Try the same evidence batch again',
      time: '今天',
      category: 'review',
      notificationType: 'EVIDENCE_UPLOAD_FAILED',
      targetType: 'exercise_record',
      targetId: 'preview-record-running',
    }),
    notice({
      id: 'preview-notice-proof',
      title: '运动材料需要补证',
      message: '教师已退回，请在截止前补充原次运动材料。',
      time: '今天',
      category: 'review',
      notificationType: 'RETURN_FOR_PROOF',
      targetType: 'exercise_record',
      targetId: 'preview-record-running',
    }),
    notice({
      id: 'preview-notice-exemption',
      title: '免测申请有新处理意见',
      message: '已收到校医院证明，正在审核。',
      time: '上周',
      category: 'review',
      notificationType: 'APPLICATION_UPDATED',
      targetType: 'physical_test_exemption',
      targetId: 'preview-exemption-800m',
      isUnread: false,
      readAt: '2026-08-28T12:00:00Z',
    }),
  ]
}
