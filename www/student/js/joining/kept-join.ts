import { currentApiUserId } from '../api'
import { createTabMemory } from '../browser-storage'
import type { JoinIdentity } from '../identity/identity-rules'
import type { InviteCourse } from './invitations'

/** What the student has proven and typed so far. */
export interface JoinForm extends JoinIdentity {
  email: string
  emailVerified: boolean
  challengeId: string | null
  joinEmailProof: string | null
}

interface KeptJoin {
  code: string
  /** Unknown until the first lookup got through. */
  course: InviteCourse | null
  form: JoinForm | null
  /** Who is signed in: nobody else finds the form. */
  userId: string | null
  /** The student went back: only the same invitation brings the form again. */
  left: boolean
}

/**
 * The invitation that is being followed in this tab. A failed lookup, a script that didn't come or a dropped page
 * cost a student nothing: it ends with the join, with the invitation, or when the student leaves it.
 */
const memory = createTabMemory<KeptJoin>('join')

export function keepInvitation(code: string, course: InviteCourse | null = null) {
  const known = memory.read()
  const userId = currentApiUserId()
  const same = known?.code === code
  memory.keep({
    code,
    course: course ?? (same ? known.course : null),
    form: same && known.userId === userId ? known.form : null,
    userId,
    left: false,
  })
}

export function openInvitation() {
  const known = memory.read()
  return known?.left === false ? known : null
}

export function keepJoinForm(form: JoinForm) {
  const known = openInvitation()
  if (known) memory.keep({ ...known, form })
}

export function keptJoinForm(code: string | undefined) {
  const known = memory.read()
  return known?.code === code && known?.userId === currentApiUserId() ? known.form : null
}

export function leaveInvitation() {
  const known = memory.read()
  if (known) memory.keep({ ...known, left: true })
}

export const forgetInvitation = memory.forget
