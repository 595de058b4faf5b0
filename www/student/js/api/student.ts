/*
 * Flattens the signed-in user, the student profile and an optional semester into the single
 * student object that the views read, with defaults in place of many absent values.
 */
import type { MeProjection, SemesterProjection, StudentProfileProjection } from '../../../../contracts/sports'
import type { SportsStudent } from './views'

const gradeLevels = ['freshman', 'sophomore', 'junior', 'senior'] as const

export function mapServerStudent(
  { user }: MeProjection,
  profile: StudentProfileProjection,
  semester: SemesterProjection | null = null,
  status = 'PENDING',
): SportsStudent {
  // A missing, zero or non-numeric year becomes null, which also leaves the grade level empty.
  const admissionYear = Number(profile.gradeYear) || null
  // '2025-2026' gives 2025, so an admission year of 2023 picks index 2, 'junior'. With no semester
  // the parse gives NaN, which, like a difference below 0 or above 3, finds no level.
  const startingYear = Number.parseInt(String(semester?.academicYear ?? '').slice(0, 4), 10)
  const gradeLevel = admissionYear ? gradeLevels[startingYear - admissionYear] : undefined

  // Just the number 2 allows two enrolments and just the exact word 'ACTIVE' counts as active;
  // other values fall to the lower choice.
  return {
    id: profile.studentNumber,
    localOwnerId: user.id || profile.id,
    maximumActiveEnrollments: profile.maximumActiveEnrollments === 2 ? 2 : 1,
    name: profile.fullName,
    email: user.primaryEmailMasked || '',
    emailVerified: Boolean(user.emailVerified),
    userVersion: user.version || 1,
    college: profile.collegeName || '',
    major: profile.majorName || '',
    dateOfBirth: String(profile.dateOfBirth ?? '').slice(0, 10),
    regionCode: profile.regionCode || '',
    otherRegionName: profile.otherRegionName || '',
    profileVersion: profile.version,
    profileQualityStatus: profile.profileQualityStatus,
    profileConfirmedAt: profile.profileConfirmedAt,
    majorConfirmationLocked: profile.majorConfirmationLocked === true,
    profileQualityReasons: profile.profileQualityReasons || [],
    className: profile.administrativeClassName || '',
    status: status === 'ACTIVE' ? 'ACTIVE' : 'PENDING',
    gender: String(profile.gender ?? '').toLowerCase(),
    gradeLevel: gradeLevel ?? '',
    admissionYear,
    currentAcademicYear: semester?.academicYear || '',
    gradeCalculatedAt: '',
    accountStatus: user.status || 'ACTIVE',
  }
}
