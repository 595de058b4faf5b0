import { createTabMemory } from '../browser-storage'

/** A form that waits for a code by mail. */
type CodeStep =
  | { kind: 'signIn'; contact: string; challengeId: string }
  | { kind: 'binding'; email: string; challengeId: string; expiresAt: string }

const CODE_LIFETIME = 10 * 60_000

/**
 * The mail is read in another app, and a phone may drop the page meanwhile. The step is kept for this tab, so the
 * code in the student's hand still counts when the page comes back.
 */
const memory = createTabMemory<CodeStep & { sentAt: number }>('codeStep')

export const keepCodeStep = (step: CodeStep) => memory.keep({ ...step, sentAt: Date.now() })

export function readCodeStep<Kind extends CodeStep['kind']>(kind: Kind) {
  const step = memory.read()
  const counts = step?.kind === kind && Date.now() - step.sentAt < CODE_LIFETIME
  return counts ? (step as Extract<CodeStep, { kind: Kind }> & { sentAt: number }) : null
}

export const forgetCodeStep = memory.forget
