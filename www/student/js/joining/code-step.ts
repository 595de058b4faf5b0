import { STORAGE_PREFIX } from '../browser-storage'
import type { InviteCourse } from './invitations'

/** A form that waits for a code by mail. */
export type CodeStep =
  | { kind: 'signIn'; contact: string; challengeId: string }
  | { kind: 'join'; inviteCode: string; course: InviteCourse; email: string; challengeId: string }
  | { kind: 'binding'; email: string; challengeId: string; expiresAt: string }

const KEY = `${STORAGE_PREFIX}codeStep`
const CODE_LIFETIME = 10 * 60_000

/**
 * The mail is read in another app, and a phone may drop the page meanwhile. The step is kept for this tab, so the
 * code in the student's hand still counts when the page comes back.
 */
export function keepCodeStep(step: CodeStep) {
  try {
    sessionStorage.setItem(KEY, JSON.stringify({ ...step, sentAt: Date.now() }))
  } catch {
    // Without storage a dropped page asks for a new code.
  }
}

export function readCodeStep<Kind extends CodeStep['kind']>(kind: Kind) {
  try {
    const step = JSON.parse(sessionStorage.getItem(KEY) ?? 'null')
    const counts = step?.kind === kind && Date.now() - step.sentAt < CODE_LIFETIME
    return counts ? (step as Extract<CodeStep, { kind: Kind }> & { sentAt: number }) : null
  } catch {
    return null
  }
}

export function forgetCodeStep() {
  try {
    sessionStorage.removeItem(KEY)
  } catch {
    // There is none to forget.
  }
}
