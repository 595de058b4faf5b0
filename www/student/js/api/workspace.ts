import type {
  ClassSectionProjection,
  CourseProjection,
  EnrollmentProjection,
  ExerciseSession,
  RosterStatusProjection,
  SemesterProjection,
  StudentProfileProjection,
  StudentProgressProjection,
  TeacherProjection,
} from '../../../../contracts/sports'
import { semesterDisplayName } from '../courses/semester'
import { tx } from '../i18n'
import { emptyWorkspace } from '../shell/data'
import { localStore } from '../store'
import { loadApiStudentIdentity, type StudentIdentityRead } from './account'
import { isApiError } from './errors'
import * as map from './mappers'
import * as data from './resources'
import { type JoinContext, readJoinContext } from './sign-in'
import type { ExerciseRecordView, ProgressHours, SportsCourse, SportsWorkspace } from './views'

/** Null where the server says that it has no such thing. */
async function absentOn<Value>(statuses: number[], read: Promise<Value>): Promise<Value | null> {
  try {
    return await read
  } catch (error) {
    if (isApiError(error) && statuses.includes(error.status)) return null
    throw error
  }
}

/** Reads everything the screens show about the signed-in student. */
export async function loadApiWorkspace(
  preloadedIdentity?: StudentIdentityRead | null,
  preferredEnrollmentId?: string | null,
) {
  const { me, profile } = preloadedIdentity ?? (await loadApiStudentIdentity())
  const moduleErrors: string[] = []

  /** A part that may fail on its own: the workspace then names it. */
  const optional = async <Value>(name: string, read: Promise<Value>, fallback: Value) => {
    try {
      return await read
    } catch (error) {
      if (isApiError(error, 401) || isApiError(error, 403)) throw error
      moduleErrors.push(name)
      return fallback
    }
  }

  const [
    semester,
    enrollments,
    sections,
    firstRecordPage,
    progressRows,
    activeServerSession,
    exemptions,
    certifications,
    notices,
  ] = await Promise.all([
    absentOn([404], data.getCurrentSemester()),
    data.listMyEnrollments(),
    data.listMyClassSections(),
    data.listMyRecordPage(),
    absentOn([404, 501], data.listMyStudentProgress()),
    absentOn([404], data.getActiveSession()),
    data.listMyStructuredExemptionApplications(),
    absentOn([404], data.listMyActivityCertificationApplications()),
    optional(tx('通知', 'Notifications'), data.listMyNotificationPage(), null),
  ])

  let recordPage = firstRecordPage
  let records = progressRows ? recordPage.data : await data.listMyRecords()

  const active = enrollments.filter(({ status }) => status === 'ACTIVE')
  const sectionOf = (enrollment: EnrollmentProjection | null) =>
    sections.find(({ id }) => id === enrollment?.classSectionId) ?? null
  const eligible = active.filter(
    (enrollment) => semester && sectionOf(enrollment)?.semesterId === semester.id,
  )
  const preferred =
    pinnedEnrollment(activeServerSession, profile.studentNumber) ||
    preferredEnrollmentId ||
    localStore.getSelectedEnrollment(me.user.id || profile.id)
  const current = eligible.find(({ id }) => id === preferred) ?? eligible[0] ?? null
  const section = sectionOf(current)

  const scoped = profile.maximumActiveEnrollments === 2 || eligible.length > 1 ? current : null
  if (scoped) {
    recordPage = await data.listMyRecordPage(null, scoped.id)
    records = progressRows
      ? recordPage.data
      : records.filter(({ enrollmentId }) => enrollmentId === scoped.id)
  }
  const inScope = ({ enrollmentId }: { enrollmentId: string }) => !scoped || enrollmentId === scoped.id

  const { courses: courseOf, teachers: teacherOf } = await readCoursesAndTeachers(sections, active)
  const rosters = await readRosters(active)
  const courses = sections.map((one) => {
    const enrollment = active.find(({ classSectionId }) => classSectionId === one.id) ?? null
    return mapCourse(one, {
      enrollment,
      roster: (enrollment && rosters.get(enrollment.id)) ?? null,
      course: courseOf.get(one.courseId) ?? null,
      teacher: (one.teacherId && teacherOf.get(one.teacherId)) || null,
      semester: semester?.id === one.semesterId ? semester : null,
    })
  })
  const mappedRecords = map.mapSubmittedRecords(records, {
    courseIdBySection: new Map(sections.map(({ id, courseId }) => [id, courseId])),
  })

  const physical = current
    ? await optional(tx('体测', 'Physical results'), data.getOwnPhysicalResult(current.id), {
        status: 'UNAVAILABLE' as 'NOT_RECORDED',
        result: null,
      })
    : { status: 'NOT_RECORDED' as const, result: null }

  const progressRow = map.selectCurrentStudentProgress(progressRows ?? [], current, section, semester)
  const target = section && (await absentOn([404, 501], data.getClassProgressTarget(section.id)))

  const ownExemptions = exemptions.filter(inScope)
  const memberships = certifications
    ? await readMemberships(
        certifications.filter((one) => one.studentId === profile.id && inScope(one)),
        profile.id,
      )
    : ownExemptions.map((one) => map.mapStructuredOrganizationMembership(one, profile.id))

  const [todos, contract] = await Promise.all([
    absentOn([404, 501], data.listOwnProofTodos()),
    absentOn([404, 501], data.getOwnCurrentCourseContract(section?.id)),
  ])

  const workspace: SportsWorkspace = {
    student: {
      ...map.mapServerStudent(me, profile, semester, map.deriveStudentStatus(active)),
      className: section?.displayName || section?.classCode || '',
    },
    courses,
    selectedEnrollmentId: current?.id ?? null,
    recordEnrollmentId: scoped?.id ?? null,
    records: mappedRecords,
    recordNextCursor: progressRows ? (recordPage.meta.pagination?.nextCursor ?? null) : null,
    notices: (notices?.data ?? []).map(map.mapServerNotification),
    notificationNextCursor: notices?.meta?.pagination?.nextCursor ?? null,
    moduleErrors,
    progress: progressOf(profile, progressRow, mappedRecords, current),
    hourRule: map.mapProgressTarget(target, progressRow),
    grades: {
      studentId: profile.studentNumber,
      studentName: profile.fullName,
      visibleBlocks: [],
      totalScore: null,
      totalDisplay: tx('未开放', 'Not available'),
      isPassed: null,
      courseGradeStatus: 'rules_not_published',
      displayConfigVersion: 0,
      sourceTrace: tx('成绩规则发布后可查看。', 'Available after score rules are published.'),
      ...map.mapPhysicalResult(physical),
    },
    memberships: memberships.filter((one) => one !== null),
    teachers: courses
      .filter(
        ({ isCurrent, enrollmentStatus, teacher }) => isCurrent && enrollmentStatus === 'enrolled' && teacher,
      )
      .map(({ teacherId, teacher }) => ({ teacherId, teacherName: teacher })),
    exemptions: ownExemptions.map(map.mapStructuredExemptionApplication),
    checkInTimeWindow:
      section?.status === 'ACTIVE'
        ? map.mapClassSectionCheckInTimeWindow(section)
        : emptyWorkspace().checkInTimeWindow,
    courseJoinRequest: null,
    proofTodos: (todos?.items ?? []).filter((todo) => !scoped || todo.classSectionId === section?.id),
    creditPolicy: contract?.creditPolicy ?? null,
  }
  /** The records of all classes that wait for one; null where the server doesn't tell. */
  const supplements = todos?.items.map(({ recordId }) => recordId)
  return { workspace, activeServerSession, supplements }
}

/** A running or unsent exercise decides which course is shown. */
function pinnedEnrollment(session: ExerciseSession | null, studentNumber: string) {
  if (session) return session.enrollmentId
  const exercise = localStore.getExerciseSession(studentNumber)
  return exercise && ['active', 'paused', 'finished'].includes(exercise.phase) ? exercise.enrollmentId : null
}

/** One read per course and teacher, one after the other. */
async function readCoursesAndTeachers(sections: ClassSectionProjection[], active: EnrollmentProjection[]) {
  const courses = new Map<string, CourseProjection>()
  const teachers = new Map<string, TeacherProjection | null>()
  for (const { id, courseId, teacherId } of sections) {
    if (!courses.has(courseId)) courses.set(courseId, await data.getCourseById(courseId))
    const joined = active.some(({ classSectionId }) => classSectionId === id)
    if (joined && teacherId && !teachers.has(teacherId)) {
      teachers.set(teacherId, await absentOn([404], data.getTeacherById(teacherId)))
    }
  }
  return { courses, teachers }
}

async function readRosters(enrollments: EnrollmentProjection[]) {
  const read = async ({ id, classSectionId }: EnrollmentProjection) => {
    const status = await data.getOwnRosterStatus(id).catch(() => null)
    return [id, status?.classSectionId === classSectionId ? status : null] as const
  }
  return new Map(await Promise.all(enrollments.map(read)))
}

const readMemberships = (
  applications: NonNullable<Awaited<ReturnType<typeof data.listMyActivityCertificationApplications>>>,
  studentId: string,
) =>
  Promise.all(
    applications.map(async (application) => {
      const revisions = await absentOn([404], data.listRecognitionAllocationRevisions(application.id))
      return map.mapActivityCertificationMembership(application, revisions ?? [], studentId)
    }),
  )

interface CourseParts {
  enrollment: EnrollmentProjection | null
  roster: RosterStatusProjection | null
  course: CourseProjection | null
  teacher: TeacherProjection | null
  /** Only for a section of the current semester. */
  semester: SemesterProjection | null
}

function mapCourse(
  section: ClassSectionProjection,
  { enrollment, roster, course, teacher, semester }: CourseParts,
): SportsCourse {
  const stored = readJoinContext()
  const joined: Partial<JoinContext> = stored?.classSectionId === section.id ? stored : {}
  return {
    id: section.courseId,
    classSectionId: section.id,
    enrollmentId: enrollment?.id ?? null,
    enrollmentVersion: enrollment?.version ?? null,
    ownRosterStatus: roster,
    code: course?.courseCode || joined.courseCode || section.classCode,
    section: section.classCode,
    name: section.displayName || course?.courseName || joined.courseName || '',
    semester: (semester && semesterDisplayName(semester)) || joined.semesterDisplayName || '',
    teacher:
      teacher?.fullName ||
      section.teacherDisplayName ||
      section.teacherName ||
      joined.teacherDisplayName ||
      '',
    teacherId: section.teacherId,
    checkInTimeWindow: map.mapClassSectionCheckInTimeWindow(section),
    semesterId: section.semesterId,
    academicYear: semester?.academicYear || '',
    term: semester?.termCode || '',
    semesterStatus: semester ? 'current' : null,
    status: section.status === 'ACTIVE' ? 'active' : String(section.status ?? '').toLowerCase(),
    enrollmentStatus: enrollment ? 'enrolled' : 'ended',
    isCurrent: Boolean(semester),
    deadline: section.checkInEndDate || '',
    students: null,
    pending: null,
    completion: null,
    missing: null,
    finalGrade: null,
    gradeStatus: null,
  }
}

function progressOf(
  profile: StudentProfileProjection,
  row: StudentProgressProjection | null,
  records: ExerciseRecordView[],
  current: EnrollmentProjection | null,
): SportsWorkspace['progress'] {
  const hours = map.mapStudentProgressProjection(row) ?? sumOfValidRecords(records, current)
  return {
    id: profile.studentNumber,
    name: profile.fullName,
    college: profile.collegeName || '',
    className: profile.administrativeClassName || '',
    ...hours,
    exam: 0,
    attendance: 0,
    physical: 0,
    status:
      hours.qualificationStatus === 'QUALIFIED'
        ? tx('已达标', 'Qualified')
        : hours.qualificationStatus
          ? tx('进行中', 'In progress')
          : tx('已按有效打卡累计', 'Summed from valid check-ins'),
    source: tx('真实后端数据', 'Live backend data'),
    organizationCredit: null,
  }
}

function sumOfValidRecords(
  records: ExerciseRecordView[],
  current: EnrollmentProjection | null,
): ProgressHours {
  const sum = (creditType: ExerciseRecordView['creditType']) =>
    records
      .filter((record) => current && record.enrollmentId === current.id && record.reviewResult === 'VALID')
      .filter((record) => record.creditType === creditType)
      .reduce((total, { hours }) => total + Math.max(0, Number(hours) || 0), 0)
  const course = sum('course')
  const general = sum('general')
  return {
    course,
    general,
    rawCourse: course,
    rawGeneral: general,
    totalValidHours: course + general,
    qualificationStatus: null,
    scoreAvailable: true,
  }
}
