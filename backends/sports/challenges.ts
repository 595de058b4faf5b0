import { fail } from '../core/refusal'
import type { Sports } from './sports'

const minute = 60_000
const maximumTries = 5
const maximumLetters = 6

/** Letters stay on this machine, so one code that everyone knows is enough. */
export const demoCode = '123456'
/** Proves the address that an account already has. */
const currentAddressCode = '654321'

export interface Challenge {
  id: string
  purpose: 'SIGN_IN' | 'JOIN' | 'BINDING' | 'DELETION'
  address: string
  userId: string | null
  /** The address whose own code is asked for as well. */
  currentAddress: string | null
  endsAt: number
  tries: number
  version: number
}

const challengesOf = (sports: Sports) =>
  sports.own('challenges', () => ({
    open: new Map<string, Challenge>(),
    sent: [] as { address: string; at: number }[],
  }))

const subjects: Record<Challenge['purpose'], string> = {
  SIGN_IN: 'KOLU 体育登录验证码',
  JOIN: 'KOLU 体育入班验证码',
  BINDING: 'KOLU 体育邮箱绑定验证码',
  DELETION: 'KOLU 体育账号注销验证码',
}

/** Sends a code and remembers what it is for. */
export function challenge(
  sports: Sports,
  {
    purpose,
    address,
    userId = null,
    currentAddress = null,
  }: Pick<Challenge, 'purpose' | 'address'> & Partial<Challenge>,
): Challenge {
  const { open, sent } = challengesOf(sports)
  const now = sports.clock.now()
  const recent = sent.filter((letter) => letter.address === address && letter.at > now - minute)
  if (recent.length >= maximumLetters) {
    const retryAfterSeconds = Math.max(1, Math.ceil((recent[0]!.at + minute - now) / 1000))
    fail(429, 'AUTH_RATE_LIMITED', 'Too many codes were asked for.', { retryAfterSeconds })
  }
  sent.push({ address, at: now })
  sports.send({ to: address, subject: subjects[purpose], code: demoCode })
  if (currentAddress) {
    sports.send({ to: currentAddress, subject: subjects[purpose], code: currentAddressCode })
  }
  const made: Challenge = {
    id: sports.newId(),
    purpose,
    address,
    userId,
    currentAddress,
    endsAt: now + 10 * minute,
    tries: 0,
    version: 1,
  }
  open.set(made.id, made)
  return made
}

export const challengeAnswer = ({ id, endsAt }: Challenge) => ({
  challengeId: id,
  expiresAt: new Date(endsAt).toISOString(),
})

/** The open challenge of this purpose and student; null once it is used, over or tried too often. */
export function openChallenge(
  sports: Sports,
  id: string,
  purpose: Challenge['purpose'],
  userId: string | null = null,
): Challenge | null {
  const found = challengesOf(sports).open.get(id)
  if (found?.purpose !== purpose || found.userId !== userId) return null
  return found.endsAt > sports.clock.now() && found.tries < maximumTries ? found : null
}

export const settleChallenge = (sports: Sports, { id }: Challenge) => challengesOf(sports).open.delete(id)

/** Uses a challenge up with the right code, or refuses. */
export function answerChallenge(
  sports: Sports,
  id: string,
  purpose: Challenge['purpose'],
  { code, currentCode, userId }: { code: string; currentCode?: string; userId?: string },
): Challenge {
  const found = openChallenge(sports, id, purpose, userId)
  if (found) found.tries += 1
  const right = code === demoCode && (!found?.currentAddress || currentCode === currentAddressCode)
  if (!found || !right) return fail(422, 'AUTH_VERIFICATION_CODE_INVALID', 'The code is wrong or over.')
  settleChallenge(sports, found)
  return found
}
