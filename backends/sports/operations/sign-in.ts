/*
 * Signs students in by a code sent to their address, and renews or ends their sessions. A request
 * for a code opens a challenge with a purpose, JOIN or SIGN_IN, and verifying must answer it under
 * the same purpose. The sign-in path ends in a started session, the join path in a proof of the
 * address for the joining step. Refresh and logout pass the refresh token straight to grants.
 */
import { z } from 'zod'
import { settings } from '../../../settings'
import { fail } from '../../core/refusal'
import { answerChallenge, challenge, challengeAnswer } from '../challenges'
import { isSchoolAddress, isStudentAddress, refuseAddress } from '../identity'
import { provenAddress, userByAddress } from '../joining'
import { type OperationsModule, openRoute } from '../operations'

const codeRequest = z.object({
  organizationCode: z.string(),
  account: z.string().max(254),
  channel: z.literal('EMAIL'),
  locale: z.string(),
  joinInviteToken: z.string().optional(),
})
const verification = z.object({
  challengeId: z.string(),
  code: z.string(),
  deviceId: z.string().max(128),
  joinEmail: z.string().optional(),
  joinInviteToken: z.string().optional(),
})

export const routes: OperationsModule['routes'] = {
  'POST /auth/student-sign-in-codes': openRoute({
    body: codeRequest,
    run({ sports, body }) {
      if (body.organizationCode !== settings.sports.organizationCode) {
        fail(422, 'VALIDATION_FAILED', 'The organisation is unknown.')
      }
      // The mere presence of an invite token marks the request as joining; the token is not looked
      // up here. It selects the address rule and the purpose of the challenge.
      const joining = body.joinInviteToken !== undefined
      if (!(joining ? isStudentAddress : isSchoolAddress)(body.account)) refuseAddress('account')
      const purpose = joining ? 'JOIN' : 'SIGN_IN'
      return challengeAnswer(challenge(sports, { purpose, address: body.account }))
    },
  }),

  'POST /auth/student-sign-in-codes/verify': openRoute({
    body: verification,
    run({ sports, grants, body }) {
      // joinEmail selects the join path. No user is looked up there, since someone who is joining
      // may not have an account yet.
      if (body.joinEmail !== undefined) {
        const { address } = answerChallenge(sports, body.challengeId, 'JOIN', body)
        // The address comes from the challenge, so a code sent to one address cannot prove another
        // one named in the body.
        if (address !== body.joinEmail) {
          fail(422, 'AUTH_VERIFICATION_CODE_INVALID', 'The code belongs to another address.')
        }
        return provenAddress(sports, address)
      }
      const { address } = answerChallenge(sports, body.challengeId, 'SIGN_IN', body)
      // The account is looked up after the code is answered, so only someone who holds the code
      // learns that an address is unknown or disabled.
      const user = userByAddress(sports, address)
      if (!user) {
        return fail(404, 'USER_NOT_FOUND', 'No student has this address.', {
          resourceType: 'STUDENT_SIGN_IN_ACCOUNT',
        })
      }
      if (user.status === 'DISABLED') fail(403, 'AUTH_ACCOUNT_DISABLED', 'The account is disabled.')
      return grants.start(user)
    },
  }),

  'POST /auth/refresh': openRoute({
    body: z.object({ refreshToken: z.string() }),
    run: ({ grants, body }) => grants.refresh(body.refreshToken),
  }),

  'POST /auth/logout': openRoute({
    body: z.object({ refreshToken: z.string() }),
    run: ({ grants, body }) => grants.end(body.refreshToken),
  }),
}
