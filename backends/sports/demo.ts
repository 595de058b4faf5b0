/*
 * Fills an empty school with courses, students, enrolments and invitations that refer to each
 * other, and hands them back by short names for the seeds to build on. Dates of windows, rules and
 * invitations are counted from the clock, so the scene looks equally fresh on whatever day it is
 * made. The order matters: the semester gives the students their years, and sections and students
 * have to exist before anybody is enrolled.
 */
import { settings } from '../../settings'
import { beijingDay } from '../core/clock'
import { semesterAt } from '../core/semester'
import { createStudent } from './joining'
import { type Enrollment, enrol, type Invite, type Section, schoolOf } from './school'
import type { Sports, SportsUser } from './sports'

const minute = 60_000
const day = 24 * 60 * minute

/** The invented students, their courses and invitations; every seed builds on the same ones. */
export const demoOf = (sports: Sports) => sports.own('demo', () => createDemo(sports))

function createDemo(sports: Sports) {
  // Read once, so that everything below is measured from the same instant.
  const now = sports.clock.now()
  const school = schoolOf(sports)
  // Sections refer to the semester by this id, so the two spellings have to agree.
  school.semester = semesterAt(beijingDay(now), 'semester-now')

  // Makes a section together with its course and teacher, whose ids derive from the same short
  // name: `qigong` gives `course-qigong`, `teacher-qigong` and `section-qigong`. What `further`
  // holds replaces whole fields, not parts of them, so nested `rules` or `history` must be given
  // complete.
  const section = (
    id: string,
    { code, name, number, teacher }: { code: string; name: string; number: number; teacher: string },
    further: Partial<Section> = {},
  ) => {
    const courseId = `course-${id}`
    const teacherId = `teacher-${id}`
    school.courses.set(courseId, { courseCode: code, courseName: name })
    school.teachers.set(teacherId, { fullName: teacher })
    const made: Section = {
      id: `section-${id}`,
      courseId,
      semesterId: 'semester-now',
      classCode: `${code}-0${number}`,
      displayName: `${name} 0${number} 班`,
      teacherId,
      status: 'ACTIVE',
      checkInWindowMode: 'AVAILABLE',
      checkInStartDate: beijingDay(now, -84),
      checkInEndDate: beijingDay(now, 42),
      // Open all day, so that a run can be tried at any hour.
      dailyStartTime: null,
      dailyEndTime: null,
      excludedDates: [],
      target: {
        courseTargetSeconds: 600 * 60,
        generalTargetSeconds: 600 * 60,
        totalTargetSeconds: 1200 * 60,
      },
      rules: {
        published_at: new Date(now - 80 * day).toISOString(),
        minimum_minutes: 20,
        maximum_minutes: 60,
        weekly_limit: 5,
        daily_limit: 1,
        allocation_pending: false,
      },
      history: { enabled: true, daysBack: 14, maximumMinutes: 60 },
      ...further,
    }
    school.sections.set(made.id, made)
    return made
  }

  const badminton = section('badminton', { code: 'PE1023', name: '羽毛球', number: 3, teacher: '沈知遥' })
  // Borrows the rules of badminton and changes two of them, so it has to come after it. Its
  // `history` replaces the usual one entirely and thus has no `maximumMinutes`.
  const swimming = section(
    'swimming',
    { code: 'PE2011', name: '游泳提高', number: 1, teacher: '顾行舟' },
    {
      dailyStartTime: '06:00:00',
      dailyEndTime: '22:30:00',
      rules: { ...badminton.rules, minimum_minutes: 30, allocation_pending: true },
      history: { enabled: false, daysBack: 7 },
    },
  )
  const qigong = section('qigong', { code: 'PE1040', name: '健身气功', number: 2, teacher: '梁素问' })
  // A finished class: its semester is another than the current one, and its window closed 140 days
  // ago.
  const basketball = section(
    'basketball',
    { code: 'PE1008', name: '篮球', number: 5, teacher: '纪长风' },
    {
      semesterId: 'semester-before',
      status: 'ARCHIVED',
      checkInWindowMode: 'UNAVAILABLE',
      checkInStartDate: beijingDay(now, -260),
      checkInEndDate: beijingDay(now, -140),
    },
  )

  // The academic year begins with its first calendar year. If that is 2026, the shared details
  // below give a birthday in 2007 and the grade of 2025.
  const grade = Number(school.semester.academicYear.slice(0, 4))
  const mail = (name: string) => `${name}@${settings.schoolMailDomain}`
  // Spread first into each profile, so that a student can override parts of it, as those of other
  // grades do with `gradeYear`.
  const common = { dateOfBirth: `${grade - 19}-05-18`, regionCode: 'CN-33', gradeYear: grade - 1 }

  // Each student stands for one situation that the app has to handle, so changing one here changes
  // what can be tried out with that account.
  const students = {
    /** One course, 630 of 1,200 minutes, and something in every state. */
    lin: createStudent(sports, {
      email: mail('l260104201'),
      profile: {
        ...common,
        fullName: '林予时',
        studentNumber: '2026010421',
        gender: 'FEMALE',
        collegeName: 'INF',
        majorName: 'SE',
        administrativeClassName: '软件工程 2 班',
        majorConfirmationLocked: true,
      },
    }),
    /** Two courses. */
    su: createStudent(sports, {
      email: mail('s250217306'),
      profile: {
        ...common,
        gradeYear: grade - 2,
        fullName: '苏漾',
        studentNumber: '2025021736',
        gender: 'MALE',
        collegeName: 'ENV',
        majorName: 'MAR',
        administrativeClassName: '海洋科学 1 班',
        maximumActiveEnrollments: 2,
      },
    }),
    /** Has met the target, with more records than a page holds. */
    fang: createStudent(sports, {
      email: mail('f250119306'),
      profile: {
        ...common,
        gradeYear: grade - 2,
        fullName: '方知远',
        studentNumber: '2025011936',
        gender: 'MALE',
        collegeName: 'ENV',
        majorName: 'MAR',
        administrativeClassName: '海洋科学 1 班',
      },
    }),
    /** Signs in with an old address and has to bind a new one first. */
    chen: createStudent(sports, {
      email: mail('chen.he'),
      emailVerified: false,
      status: 'PENDING_CONTACT_BINDING',
      profile: {
        ...common,
        gradeYear: grade,
        fullName: '陈禾',
        studentNumber: '2026031108',
        gender: 'MALE',
        collegeName: 'GEX',
        majorName: '未分流',
      },
    }),
    /** Has to put the profile right first. */
    xu: createStudent(sports, {
      email: mail('x260305118'),
      profile: {
        ...common,
        fullName: '许知微',
        studentNumber: '2026030518',
        gender: 'FEMALE',
        collegeName: 'HUM',
        majorName: '',
        regionCode: '',
        profileQualityStatus: 'REQUIRES_PROFILE_UPDATE',
        profileQualityReasons: ['majorName', 'regionCode', 'manual:请核对出生年月日'],
        profileConfirmedAt: null,
      },
    }),
    /** Was in a class last semester, is in none now. */
    he: createStudent(sports, {
      email: mail('h240118902'),
      profile: {
        ...common,
        gradeYear: grade - 3,
        fullName: '何澄',
        studentNumber: '2024011892',
        gender: 'OTHER',
        collegeName: 'ARC',
        majorName: 'URB',
        regionCode: 'OTHER',
        otherRegionName: '新西兰',
      },
    }),
  }

  // Changes the very object that `enrol` returned instead of copying it, and returns it, so the
  // differences from a plain enrolment can be given in one place.
  const enrolment = (user: SportsUser, { id }: Section, further: Partial<Enrollment> = {}) =>
    Object.assign(enrol(sports, user, id), further)
  // The second course of `su` fits only because that profile allows two active enrolments. `he`
  // has an ended one alone and so counts as being in no class now.
  const enrollments = {
    lin: enrolment(students.lin, badminton, {
      physicalResult: {
        status: 'RECORDED',
        result: { runType: '800m', elapsedSeconds: 238, testedOn: beijingDay(now, -25) },
      },
    }),
    fang: enrolment(students.fang, badminton),
    suBadminton: enrolment(students.su, badminton),
    suSwimming: enrolment(students.su, swimming, { physicalResult: { status: 'EXEMPT', result: null } }),
    chen: enrolment(students.chen, qigong, { roster: 'PENDING_REGISTRATION' }),
    xu: enrolment(students.xu, qigong),
    he: enrolment(students.he, basketball, { status: 'ENDED' }),
  }

  // Every invitation leads to the qigong class and is stored by its token, which contains the
  // fate: `grace` gives `pe1040-02.grace-invitation`. Two with the same fate would overwrite each
  // other.
  const invite = (fate: string, further: Partial<Invite> = {}): Invite => {
    const made: Invite = {
      token: `pe1040-02.${fate}-invitation`,
      classSectionId: qigong.id,
      durationMinutes: 30,
      endsAt: now + 30 * minute,
      state: 'OPEN',
      ...further,
    }
    // The map and the returned list share this object, so a property defined on it later is seen
    // through both.
    school.invites.set(made.token, made)
    return made
  }
  // The open one has to stay first, as its end is replaced below by a getter that always lies 22
  // minutes ahead. `grace` and `expired` are still in the state `OPEN` and differ only in how long
  // ago they ended, a minute or two days; `revoked` and `closed` have time left and are told apart
  // by their state.
  const invites = [
    invite('open'),
    invite('grace', { endsAt: now - minute }),
    invite('expired', { endsAt: now - 2 * day }),
    invite('revoked', { state: 'REVOKED' }),
    invite('closed', { state: 'CLOSED' }),
  ]

  // The teacher keeps the open one on the blackboard for as long as somebody looks around here.
  Object.defineProperty(invites[0], 'endsAt', { get: () => sports.clock.now() + 22 * minute })

  return { students, enrollments, invites, sections: { badminton, swimming, qigong, basketball } }
}
