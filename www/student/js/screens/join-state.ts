import type { UserFacingError } from '../api'
import { tx } from '../i18n'
import type { IdentityField } from '../identity/identity-rules'
import type { InviteCourse } from '../joining/invitations'
import { type JoinForm, keptJoinForm } from '../joining/kept-join'
import type { App } from '../shell/contract'

declare module '../shell/contract' {
  interface ScreenStates {
    joinConfirm?: JoinConfirmState
  }
}

export interface JoinConfirmState extends JoinForm {
  emailCode: string
  verifyingEmail: boolean
  submitting: boolean
  error: string | UserFacingError | null
  invalidField: IdentityField | null
  /** What is wrong with it. */
  invalidText: string
  /** The invitation ended meanwhile: the student can only leave. */
  inviteUnavailable: boolean
}

/** What was typed before, or is known of a student who is signed in, stands in the form already. */
export function joinConfirmState(app: App): JoinConfirmState {
  if (app.ui.joinConfirm) return app.ui.joinConfirm
  const { authenticated, workspace } = app.state
  const student = authenticated ? workspace.student : null
  const text = (value: unknown) => (value == null ? '' : String(value))
  app.ui.joinConfirm = {
    name: text(student?.name),
    studentNumber: text(student?.id),
    gender: text(student?.gender).toUpperCase(),
    gradeYear: text(student?.admissionYear),
    collegeName: text(student?.college),
    majorName: text(student?.major),
    dateOfBirth: text(student?.dateOfBirth),
    regionCode: text(student?.regionCode),
    otherRegionName: text(student?.otherRegionName),
    email: '',
    emailVerified: student?.emailVerified === true,
    emailCode: '',
    challengeId: null,
    joinEmailProof: null,
    ...keptJoinForm(invitationOf(app)?.inviteCode),
    verifyingEmail: false,
    submitting: false,
    error: null,
    invalidField: null,
    invalidText: '',
    inviteUnavailable: false,
  }
  return app.ui.joinConfirm
}

interface Invitation {
  inviteCode: string
  course: InviteCourse
}

/** The invitation on the page: it waits before the sign-in, or came along with the sub-screen. */
export function invitationOf({ state }: App): Invitation | null {
  if (state.authenticated) return state.subParams.course ? (state.subParams as unknown as Invitation) : null
  const { pendingInvite } = state
  return pendingInvite && { inviteCode: pendingInvite.code, course: pendingInvite.course }
}

export const isJoinOpen = (app: App) => !app.state.authenticated || app.canStartNewCourseJoin()

/** The link that led into the class is often used again to get to these pages. */
export const isInClass = (app: App) =>
  app.state.workspace.courses.some(
    ({ classSectionId, enrollmentStatus }) =>
      enrollmentStatus === 'enrolled' && classSectionId === invitationOf(app)?.course.classSectionId,
  )

export const inClassText = () => tx('你已加入该课程', 'You are in this class')

export const joinLimitText = () =>
  tx(
    '已达到本学期同时入班上限，或已有待处理申请。',
    'You have reached your class limit or have a pending request.',
  )
