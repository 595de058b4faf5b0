/*
 * Takes a student from a proven mail address into a class. `provenAddress` hands out a proof
 * token, `issueCapability` turns it, or an existing member, into a short-lived capability for one
 * invitation, and `join` uses that capability up. Proofs and capabilities live in maps kept with
 * `sports`, which link these separate calls. The obstacles are checked when the capability is
 * issued, and those that can change in the meantime are checked again at the join.
 */
import type { JoinEmailVerification, JoinProfile, StudentProfileProjection } from '../../contracts/sports'
import { fail } from '../core/refusal'
import { newToken } from '../core/secrets'
import { currentEnrollments, enrol, enrollmentsOf, type Invite, schoolOf } from './school'
import type { Sports, SportsUser } from './sports'

const minute = 60_000
/**
 * Serves twice: as the lifetime of a capability, and as the extra time after an invitation's end
 * in which a begun join may finish.
 */
const grace = 10 * minute

interface Capability {
  token: string
  invite: Invite
  profile: JoinProfile
  /**
   * Null when no account was found at issue; `join` then creates one from `address`.
   */
  userId: string | null
  /**
   * Null when a member came without a proof. `userId` and `address` are never both null, because
   * `issueCapability` refuses that case.
   */
  address: string | null
  endsAt: number
  used: boolean
}

/**
 * Asked for anew by each function, so a token stored by one is found by the next only if `own`
 * gives back the same maps.
 */
const joiningOf = (sports: Sports) =>
  sports.own('joining', () => ({
    /** Proof of an address, by its token. */
    proofs: new Map<string, string>(),
    capabilities: new Map<string, Capability>(),
  }))

/**
 * Deleted accounts are skipped, which lets their address be used for a new one. Case is ignored on
 * both sides.
 */
export const userByAddress = (sports: Sports, address: string) =>
  [...sports.users.values()].find(
    ({ email, status }) => email.toLowerCase() === address.toLowerCase() && status !== 'DELETED',
  )

/**
 * With a null `owner`, any account that holds the number and isn't deleted counts as a conflict.
 * With an owner, their own account is left out, so they can keep their number.
 */
export function checkStudentNumber(sports: Sports, studentNumber: string, owner: SportsUser | null) {
  const isTaken = [...sports.users.values()].some(
    ({ id, status, profile }) =>
      profile.studentNumber === studentNumber && id !== owner?.id && status !== 'DELETED',
  )
  if (isTaken) fail(409, 'USER_IDENTITY_CONFLICT', 'The student number belongs to somebody else.')
}

/** A token for an address that was just proven, with what is known of its student. */
export function provenAddress(sports: Sports, address: string): JoinEmailVerification {
  const joinEmailProof = newToken()
  joiningOf(sports).proofs.set(joinEmailProof, address)
  // Without an account the `profile` key is missing from the answer altogether, not null.
  const profile = userByAddress(sports, address)?.profile
  return {
    joinEmailProof,
    ...(profile && {
      profile: {
        fullName: profile.fullName,
        studentNumber: profile.studentNumber,
        gender: profile.gender,
        gradeYear: profile.gradeYear,
        collegeName: profile.collegeName,
        majorName: profile.majorName,
        dateOfBirth: profile.dateOfBirth,
        regionCode: profile.regionCode,
        otherRegionName: profile.otherRegionName ?? null,
      },
    }),
  }
}

export function findInvite(sports: Sports, token: string): Invite {
  return (
    schoolOf(sports).invites.get(token) ?? fail(404, 'COURSE_INVITE_INVALID', 'The invitation is unknown.')
  )
}

/** The invitation while it lets somebody in; a join that was begun may end within the grace. */
export function usableInvite(sports: Sports, token: string, { begun = false } = {}): Invite {
  const invite = findInvite(sports, token)
  if (invite.state === 'REVOKED') fail(410, 'COURSE_INVITE_REVOKED', 'The invitation was revoked.')
  if (invite.state === 'CLOSED') fail(409, 'COURSE_CLASS_SECTION_NOT_JOINABLE', 'The class is closed.')
  // Both limits are inclusive. For an invitation ending at 12:00, a new join passes up to 12:00
  // and a begun one up to 12:10.
  if (sports.clock.now() > invite.endsAt + (begun ? grace : 0)) {
    fail(410, 'COURSE_INVITE_EXPIRED', 'The invitation is over.')
  }
  return invite
}

export function inviteTimes(sports: Sports, { endsAt, state, durationMinutes }: Invite) {
  const now = sports.clock.now()
  // Follows the limits of `usableInvite`: at exactly 12:00 a join may still start and there is no
  // grace yet; just after, starting ends and the grace runs to 12:10. A revoked or closed
  // invitation has neither.
  const inGrace = state === 'OPEN' && now > endsAt && now <= endsAt + grace
  return {
    expiresAt: new Date(endsAt).toISOString(),
    joinStartAllowed: state === 'OPEN' && now <= endsAt,
    inGrace,
    graceExpiresAt: inGrace ? new Date(endsAt + grace).toISOString() : null,
    durationMinutes,
  }
}

/** Checks everything that could stand in the way, so that the join itself only has to be done. */
export function issueCapability(
  sports: Sports,
  invite: Invite,
  profile: JoinProfile,
  member: SportsUser | null,
): { joinCapability: string } {
  const joining = joiningOf(sports)
  const address = profile.joinEmailProof ? joining.proofs.get(profile.joinEmailProof) : undefined
  if (!member && !address) fail(422, 'AUTH_JOIN_CAPABILITY_INVALID', 'The address is not proven.')
  // A signed-in member takes precedence over whoever holds the proven address. `address!` holds
  // because the check above refuses when both are missing.
  const user = member ?? userByAddress(sports, address!) ?? null
  checkStudentNumber(sports, profile.studentNumber, user)
  // Somebody without an account has no enrolments yet, so there is nothing to compare.
  if (user) checkRoom(sports, user, invite)

  const capability: Capability = {
    token: newToken(),
    invite,
    profile,
    userId: user?.id ?? null,
    address: address ?? null,
    endsAt: sports.clock.now() + grace,
    used: false,
  }
  joining.capabilities.set(capability.token, capability)
  return { joinCapability: capability.token }
}

/**
 * The same class is tested first, so that a student already in it gets that answer and not the one
 * about another class. With a maximum of 1, a single current enrolment elsewhere is enough to
 * refuse.
 */
function checkRoom(sports: Sports, user: SportsUser, { classSectionId }: Invite) {
  const current = currentEnrollments(sports, user)
  if (current.some((enrollment) => enrollment.classSectionId === classSectionId)) {
    fail(409, 'ENROLLMENT_ALREADY_ACTIVE', 'The student is in this class already.')
  }
  if (current.length >= user.profile.maximumActiveEnrollments) {
    fail(409, 'ENROLLMENT_SEMESTER_CONFLICT', 'The student is in another class this semester.')
  }
}

/** Uses the capability up: the student is in the class, with an account made when there was none. */
export function join(sports: Sports, token: string | undefined, inviteToken: string): SportsUser {
  const capability = joiningOf(sports).capabilities.get(token ?? '')
  // A capability counts just for the invitation it was issued for; with another one it is answered
  // as unknown.
  if (!capability || capability.invite.token !== inviteToken) {
    return fail(401, 'AUTH_JOIN_CAPABILITY_INVALID', 'The join capability is unknown.')
  }
  // Comes before the expiry check, so repeating a finished join is reported as used even after the
  // time is over.
  if (capability.used) fail(409, 'AUTH_JOIN_CAPABILITY_ALREADY_USED', 'The join capability was used.')
  if (capability.endsAt < sports.clock.now()) {
    fail(410, 'AUTH_JOIN_CAPABILITY_EXPIRED', 'The join capability is over.')
  }
  // The invitation may have been revoked or closed since the capability was issued. The grace
  // applies here, but the capability's own end can come sooner: one issued at 11:58 ends at 12:08,
  // though the invitation's grace lasts until 12:10.
  const invite = usableInvite(sports, inviteToken, { begun: true })
  const known = capability.userId ? sports.users.get(capability.userId) : undefined
  // Checked again because the student may have entered a class since the issue, for instance with
  // a second capability.
  if (known) checkRoom(sports, known, invite)
  // Takes the proof token out, so that it doesn't end up in the stored profile.
  const { joinEmailProof: _, ...identity } = capability.profile
  const user = known
    ? Object.assign(known, { profile: { ...known.profile, ...identity, version: known.profile.version + 1 } })
    : createStudent(sports, { email: capability.address!, profile: identity })

  // Set after the last check, so a refused join leaves the capability unused and it can be tried
  // again until it ends.
  capability.used = true
  // Coming back to a class revives the earlier enrolment with a raised version; a second one for
  // the same class would split the student's record there.
  const earlier = enrollmentsOf(sports, user).find(
    ({ classSectionId }) => classSectionId === invite.classSectionId,
  )
  if (earlier) Object.assign(earlier, { status: 'ACTIVE', version: earlier.version + 1 })
  else enrol(sports, user, invite.classSectionId)
  return user
}

/**
 * The defaults stand before the spreads, so whatever the caller gives wins. `profile` is taken out
 * of the rest first; otherwise it would replace the default profile as a whole. A key given as
 * `undefined` also overrides its default.
 */
export function createStudent(
  sports: Sports,
  {
    profile,
    ...user
  }: Partial<Omit<SportsUser, 'profile'>> & {
    email: string
    profile: Omit<JoinProfile, 'joinEmailProof'> & Partial<StudentProfileProjection>
  },
): SportsUser {
  const student: SportsUser = {
    id: sports.newId(),
    version: 1,
    emailVerified: true,
    status: 'ACTIVE',
    preferences: { locale: 'zh-CN', pushEnabled: true, emailEnabled: true, version: 1 },
    ...user,
    profile: {
      id: sports.newId(),
      version: 1,
      majorConfirmationLocked: false,
      profileQualityStatus: 'COMPLETE',
      profileQualityReasons: [],
      profileConfirmedAt: sports.clock.iso(),
      administrativeClassName: null,
      maximumActiveEnrollments: 1,
      ...profile,
    },
  }
  sports.users.set(student.id, student)
  return student
}
