/*
 * Answers a student's requests about their own account: reading it, preferences, profile, changing
 * the mail address and deleting the account. Changes carry the version the client last saw, and a
 * stale one is refused with 409. Address change and deletion take two calls: the first makes a
 * challenge, the second answers it with a code and only then touches the account. Preferences,
 * profile, user and challenge each have a version of their own, so it matters which one a route
 * compares.
 */
import { z } from 'zod'
import type { AccountDeletionChallenge, AccountDeletionResult, MeProjection } from '../../../contracts/sports'
import { beijingDay } from '../../core/clock'
import { fail } from '../../core/refusal'
import {
  answerChallenge,
  challenge,
  challengeAnswer,
  demoCode,
  openChallenge,
  settleChallenge,
} from '../challenges'
import { hasOpenReview, openSessionOf } from '../exercise'
import { checkIdentity, identitySchema, isStudentAddress, refuseAddress } from '../identity'
import { checkStudentNumber, userByAddress } from '../joining'
import { change, type OperationsModule, route } from '../operations'
import type { SportsUser } from '../sports'

const locale = z.enum(['en', 'zh-CN'])
const expectedVersion = z.number().int()

/**
 * Keeps the first character, the last one before the `@` and the domain: `a123456789@school`
 * becomes `a****9@school`. The four stars don't tell the real length.
 */
const masked = (address: string) => address.replace(/^(.).*(.@.*)$/, '$1****$2')

const meOf = ({ id, email, emailVerified, version, status, profile }: SportsUser): MeProjection => ({
  user: { id, primaryEmailMasked: email && masked(email), emailVerified, version, status },
  studentProfile: profile,
})

export const routes: OperationsModule['routes'] = {
  'GET /me': route({ run: ({ user }) => meOf(user) }),

  'GET /me/preferences': route({ run: ({ user }) => user.preferences }),
  'PATCH /me/preferences': route({
    body: z.object({ locale, pushEnabled: z.boolean(), emailEnabled: z.boolean(), expectedVersion }),
    // `expectedVersion` is split off so that it isn't saved among the preferences.
    run({ user, body: { expectedVersion: expected, ...preferences } }) {
      // `change` wants a record with an id, which preferences lack, so the user's id is lent to a
      // copy and dropped again. As the copy is what changes, the result has to be assigned back to
      // the user.
      const { id: _, ...saved } = change({ id: user.id, ...user.preferences }, preferences, expected)
      user.preferences = saved
      return saved
    },
  }),

  'POST /me/student-profile': route({
    body: identitySchema.extend({ expectedVersion }),
    run({ sports, user, body: { expectedVersion: expected, ...identity } }) {
      // The checks run before anything is written, and `change` compares the version before it
      // assigns. A refusal at any step leaves the profile as it was.
      checkIdentity(identity, beijingDay(sports.clock.now()))
      const { profile } = user
      // A locked profile can still be saved as long as it names the same major.
      if (profile.majorConfirmationLocked && identity.majorName !== profile.majorName) {
        fail(422, 'VALIDATION_FAILED', 'The major was confirmed before.', {
          fieldErrors: [{ field: 'majorName', code: 'MAJOR_CONFIRMATION_LOCKED' }],
        })
      }
      checkStudentNumber(sports, identity.studentNumber, user)
      // Compares and raises the profile's version, not the user's. Any major but the undeclared
      // one sets the lock, so a student who saves as undeclared can still choose a major later,
      // once.
      change(
        profile,
        {
          ...identity,
          otherRegionName: identity.otherRegionName ?? null,
          majorConfirmationLocked: identity.majorName !== '未分流',
          profileQualityStatus: 'COMPLETE',
          profileQualityReasons: [],
          profileConfirmedAt: sports.clock.iso(),
        },
        expected,
      )
    },
  }),

  'POST /me/email-verification-challenges': route({
    body: z.object({ email: z.string().max(254), locale, expectedVersion }),
    run({ sports, user, body }) {
      if (!isStudentAddress(body.email)) refuseAddress('email')
      checkVersion(user, body.expectedVersion)
      const holder = userByAddress(sports, body.email)
      // The student's own address passes, so they can verify the one they already have.
      if (holder && holder.id !== user.id) {
        fail(409, 'USER_IDENTITY_CONFLICT', 'The address belongs to somebody else.')
      }
      // An address that was never verified isn't passed on as the current one.
      const currentAddress = user.emailVerified ? user.email : null
      const made = challenge(sports, {
        purpose: 'BINDING',
        address: body.email,
        userId: user.id,
        currentAddress,
      })
      return challengeAnswer(made)
    },
  }),
  'POST /me/email-verification-challenges/:id/verify': route({
    body: z.object({ newEmailCode: z.string(), currentEmailCode: z.string().optional() }),
    run({ sports, user, params, body }) {
      // The new address comes from the challenge and not from this request, so it is the one
      // checked when the challenge was made.
      const { address } = answerChallenge(sports, params.id!, 'BINDING', {
        code: body.newEmailCode,
        currentCode: body.currentEmailCode,
        userId: user.id,
      })
      // Passing the user's own version makes the comparison succeed; `change` is used here to
      // raise the version.
      change(user, { email: address, emailVerified: true, status: 'ACTIVE' }, user.version)
    },
  }),

  'POST /me/account-deletion-challenges': route({
    body: z.object({ expectedVersion, locale }),
    run({ sports, user, body }): AccountDeletionChallenge {
      checkVersion(user, body.expectedVersion)
      // A running exercise or an open review blocks the deletion before a challenge is made.
      if (openSessionOf(sports, user)) {
        fail(409, 'ACCOUNT_DELETION_ACTIVE_SESSION', 'An exercise is still running.')
      }
      if (hasOpenReview(sports, user)) {
        fail(409, 'ACCOUNT_DELETION_PENDING_REVIEW', 'A review is still open.')
      }
      const made = challenge(sports, { purpose: 'DELETION', address: user.email, userId: user.id })
      // This is the challenge's version, which the client has to send back when it confirms.
      return { ...challengeAnswer(made), mode: 'STUDENT_EMAIL_OTP', version: made.version }
    },
  }),
  'POST /me/account-deletion-challenges/:id/confirm': route({
    body: z.object({ expectedVersion, verificationCode: z.string() }),
    run({ sports, grants, user, params, body }): AccountDeletionResult {
      const open = openChallenge(sports, params.id!, 'DELETION', user.id)
      if (!open) {
        return fail(409, 'ACCOUNT_DELETION_REAUTH_REQUIRED', 'The code is over.', {
          currentState: 'ACCOUNT_DELETION_REAUTH_REQUIRED',
        })
      }
      // Compared with the challenge, unlike the first step, which compares the user's version.
      checkVersion(open, body.expectedVersion)
      if (body.verificationCode !== demoCode) {
        // Counted before the refusal, because `fail` ends the call. A stale version is refused
        // earlier and doesn't count as a try.
        open.tries += 1
        fail(422, 'AUTH_VERIFICATION_CODE_INVALID', 'The code is wrong.', {
          currentState: 'ACCOUNT_DELETION_CODE_INVALID',
          actualVersion: open.version,
        })
      }
      settleChallenge(sports, open)
      // The account stays in the map, marked as deleted. The lookups by address and by student
      // number skip it, so both can be used for a new registration.
      change(user, { status: 'DELETED' }, user.version)
      // Without this, tokens handed out earlier would outlive the account.
      grants.endAll(user.id)
      return {
        status: 'DELETED',
        deletedAt: sports.clock.iso(),
        allSessionsRevoked: true,
        newRegistrationRequired: true,
      }
    },
  }),
}

/**
 * Compares without changing anything, for routes that write later or to another record; `change`
 * does both in one step.
 */
function checkVersion({ version }: { version: number }, expected: number) {
  if (version !== expected) {
    fail(409, 'CONFLICT_VERSION_MISMATCH', 'The record has changed.', { actualVersion: version })
  }
}
