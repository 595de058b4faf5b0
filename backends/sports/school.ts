/*
 * Holds the courses, sections, enrolments and invites of a `Sports` and answers which of them
 * belong to a student. The functions reach this state through `schoolOf`, so what `enrol` stores
 * is what the lookups find. `enrollmentsOf` filters by user; `currentEnrollments` narrows that
 * further, and `ownSection` uses it to decide on access. A failed `ownEnrollment` or `ownSection`
 * ends in a 404 refusal, not in an empty result.
 */
import type {
  ClassSectionProjection,
  CourseProjection,
  EnrollmentProjection,
  HistorySettings,
  PhysicalResult,
  ProgressTargetProjection,
  RosterStatusProjection,
  SectionCreditRules,
  SemesterProjection,
  TeacherProjection,
} from '../../contracts/sports'
import { fail } from '../core/refusal'
import type { Sports, SportsUser } from './sports'

export interface Section extends ClassSectionProjection {
  target: Required<ProgressTargetProjection>
  rules: SectionCreditRules
  history: Pick<HistorySettings, 'enabled' | 'maximumMinutes'> & { daysBack: number }
}

export interface Enrollment extends EnrollmentProjection {
  userId: string
  roster: RosterStatusProjection['status']
  physicalResult: PhysicalResult
}

export interface Invite {
  token: string
  classSectionId: string
  durationMinutes: number
  endsAt: number
  state: 'OPEN' | 'CLOSED' | 'REVOKED'
}

/** Courses, who teaches them and who is in them. */
export const schoolOf = (sports: Sports) =>
  sports.own('school', () => ({
    semester: null as SemesterProjection | null,
    courses: new Map<string, CourseProjection>(),
    teachers: new Map<string, TeacherProjection>(),
    sections: new Map<string, Section>(),
    enrollments: new Map<string, Enrollment>(),
    invites: new Map<string, Invite>(),
  }))

/**
 * Walks through all enrolments, whatever their status, in the order they were stored.
 */
export const enrollmentsOf = (sports: Sports, user: SportsUser) =>
  [...schoolOf(sports).enrollments.values()].filter(({ userId }) => userId === user.id)

/** Enrolments that count in the running semester. */
export const currentEnrollments = (sports: Sports, user: SportsUser) => {
  const { sections, semester } = schoolOf(sports)
  // Without a semester nothing counts, and an enrolment whose section isn't in `sections` drops
  // out as well.
  return enrollmentsOf(sports, user).filter(
    ({ status, classSectionId }) =>
      status === 'ACTIVE' && semester && sections.get(classSectionId)?.semesterId === semester.id,
  )
}

export function ownEnrollment(sports: Sports, user: SportsUser, id: string): Enrollment {
  const enrollment = schoolOf(sports).enrollments.get(id)
  // Someone else's enrolment gets the same answer as an unknown id, so the reply doesn't reveal
  // that it exists.
  return enrollment?.userId === user.id
    ? enrollment
    : fail(404, 'ENROLLMENT_NOT_FOUND', 'The enrolment is unknown.')
}

/** A section in which the student is or was. */
export function ownSection(sports: Sports, user: SportsUser, id: string): Section {
  // Status and semester play no part, so a former enrolment still opens the section.
  const joined = enrollmentsOf(sports, user).some(({ classSectionId }) => classSectionId === id)
  const section = schoolOf(sports).sections.get(id)
  return joined && section
    ? section
    : fail(404, 'COURSE_CLASS_SECTION_NOT_FOUND', 'The class section is unknown.')
}

/**
 * Adds an enrolment on each call without looking up the section or an earlier enrolment; that is
 * left to the caller.
 */
export function enrol(sports: Sports, user: SportsUser, classSectionId: string): Enrollment {
  const enrollment: Enrollment = {
    id: sports.newId(),
    version: 1,
    userId: user.id,
    classSectionId,
    status: 'ACTIVE',
    roster: 'MATCHED',
    physicalResult: { status: 'NOT_RECORDED', result: null },
  }
  schoolOf(sports).enrollments.set(enrollment.id, enrollment)
  return enrollment
}
