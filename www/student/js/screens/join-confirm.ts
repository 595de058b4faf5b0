/*
 * Takes a student from an invitation to membership in the class: the school email is verified
 * first, then the details are filled in, then the join is sent. Everything hangs on
 * ui.joinConfirm, whose emailVerified flag picks the step that is drawn, and most changes are also
 * written to the kept form so that a reload can resume. Sending a code yields a challengeId,
 * verifying it yields a proof, and the proof goes out with the details. Errors from the join
 * either end the invitation, lead back to the email step, point at one field or appear as a
 * message.
 */
import {
  ApiError,
  joinWithInvite,
  requestStudentSignInCode,
  storeJoinContext,
  toUserFacingError,
  verifyJoinEmail,
} from '../api'
import { isApiError } from '../api/errors'
import { t, tx } from '../i18n'
import { firstWrongField, type IdentityField, identityToSend, localDay } from '../identity/identity-rules'
import { UNDECLARED_MAJOR } from '../identity/student-academics'
import { isNewStudentSchoolEmail, newStudentEmailHint } from '../identity/student-school-email'
import { inviteExpiredMessage, inviteExpiryCopy, isInvitationOver } from '../joining/invitations'
import { forgetInvitation, keepJoinForm, leaveInvitation } from '../joining/kept-join'
import { html } from '../markup'
import type { ActionTable, App, SubScreenParams } from '../shell/contract'
import { focusFirstInvalidField } from '../ui'
import { readDigits, typedIn } from './fields'
import { joinEmailStep } from './join-email'
import { counterText, isCounted, joinIdentityStep } from './join-identity'
import { inClassText, invitationOf, isJoinOpen, type JoinConfirmState, joinConfirmState } from './join-state'
import { CODE_MAX_LENGTH, isCode } from './one-time-code'
import { revealError } from './pieces'
import { backButton } from './way-back'

const back = (disabled: boolean) => backButton('joinConfirm.back', disabled)

/** Requests that a teacher sent back come from before; a new invitation takes their place. */
const correction = () =>
  html`<div class="screen join-page" data-scroll-key="join-correction">${back(false)}
    <h1 class="headline-small">${tx('填写/确认学生信息', 'Enter / confirm student details')}</h1>
    <p class="lead">${tx(
      '该旧版更正入口已停用，请使用新的有效邀请码重新加入课程。',
      'This legacy correction entry is disabled. Join again with a new valid invitation.',
    )}</p>
    <button type="button" class="primary-btn wide" data-action="join.useNewInvite">${tx('扫码加入课程', 'Scan QR to Join Course')}</button>
  </div>`

export function renderCourseJoinConfirm(app: App, params: SubScreenParams) {
  const invitation = invitationOf(app)
  // Without an invitation there is nothing to confirm, so that case gets the same page as an old
  // correction request.
  if (params.correctionRequest || !invitation) return correction()
  const { course } = invitation
  const state = joinConfirmState(app)
  const facts = [
    [tx('课程名称', 'Course name'), course.name],
    [tx('授课老师', 'Instructor'), course.teacher],
    [tx('学期', 'Term'), course.semester],
    [
      tx('邀请有效期', 'Invitation validity'),
      state.inviteUnavailable ? inviteExpiredMessage() : inviteExpiryCopy(course),
    ],
  ]
  return html`<div class="screen join-page" data-scroll-key="join-confirm">
    ${back(state.submitting)}
    <h1 class="headline-small">${tx('确认课程信息', 'Confirm course information')}</h1>
    <dl class="facts">${facts.map(([label, value]) => html`<div><dt>${label}</dt><dd>${value}</dd></div>`)}</dl>
    <p class="hint-line">${tx(
      '验证学校邮箱后填写或确认学生信息，再正式入班，无需教师审批。',
      'Verify your school email, enter or confirm your student details, then join. Teacher approval is not required.',
    )}</p>
    ${state.emailVerified ? joinIdentityStep(app, state) : joinEmailStep(state)}
  </div>`
}

/** Marks a field, says what is wrong with it, and leads there. */
function refuse(app: App, state: JoinConfirmState, field: IdentityField, text: string) {
  // The mark has to be in the state before the redraw, and the redraw has to be done before the
  // field with that mark can be focused. The field's name is also its element's id, as in
  // #join-studentNumber.
  Object.assign(state, { invalidField: field, invalidText: text })
  app.render()
  focusFirstInvalidField(app._viewport, [`#join-${field}`])
}

/** How the backend names what stands in the form under the same or another name. */
const backendFields: Record<string, IdentityField> = {
  fullName: 'name',
  studentNumber: 'studentNumber',
  gender: 'gender',
  gradeYear: 'gradeYear',
  collegeName: 'collegeName',
  majorName: 'majorName',
  dateOfBirth: 'dateOfBirth',
  regionCode: 'regionCode',
  otherRegionName: 'otherRegionName',
}

/**
 * The proof is left out altogether when there is none, instead of being sent as null.
 */
const profileOf = (state: JoinConfirmState) => ({
  ...(state.joinEmailProof && { joinEmailProof: state.joinEmailProof }),
  ...identityToSend(state),
})

/** A page that goes away in the middle of the form brings it back. */
function keep({
  emailCode: _code,
  verifyingEmail: _verifying,
  submitting: _submitting,
  error: _error,
  invalidField: _field,
  invalidText: _text,
  inviteUnavailable: _unavailable,
  ...form
}: JoinConfirmState) {
  // What is named in the pattern above is for this visit only and isn't kept, among it the typed
  // email code and the flags of running requests, which would otherwise come back locked after a
  // reload. Anything else in the state is kept, so a new short-lived property has to be added to
  // that list.
  keepJoinForm(form)
}

/** The proof of the address ran out while the form was filled in; it can be had anew. */
const isProofOver = (error: unknown, { joinEmailProof }: JoinConfirmState) =>
  joinEmailProof !== null &&
  error instanceof ApiError &&
  [401, 403, 410, 422].includes(error.status) &&
  error.code.startsWith('AUTH_') &&
  Boolean(error.route?.includes('/join-capabilities'))

/** An earlier try worked, only its answer was lost. */
function goOnInClass(app: App) {
  // The invitation has done its work, so it is forgotten in either case below.
  forgetInvitation()
  const title = inClassText()
  // A signed-in student gets the page closed and the workspace reloaded, so that the class shows
  // up. Anyone else has to sign in first, which the dialog's button starts.
  if (app.state.authenticated) {
    delete app.ui.joinConfirm
    app.closeSub()
    app.showDialog({ title, buttons: [{ label: tx('知道了', 'Got it'), action: 'dialog.close' }] })
    return app.reloadApiWorkspace()
  }
  app.showDialog({
    title,
    body: tx('用学校邮箱登录，即可继续。', 'Sign in with your school email to go on.'),
    buttons: [{ label: tx('邮箱登录', 'Sign in by email'), action: 'joinConfirm.signIn' }],
  })
}

/**
 * True while a join is being sent, the same time in which the page's own back button is disabled.
 */
export const joinConfirmBackInterceptor = ({ ui }: App) => ui.joinConfirm?.submitting === true

export const joinConfirmActions: ActionTable = {
  'joinConfirm.back'(app) {
    delete app.ui.joinConfirm
    leaveInvitation()
    // Without a session the app's general way back applies; the lines below are for a signed-in
    // student, who reached this page from the scan or the status page.
    if (!app.state.authenticated) return app.handleBack()
    // Read before subParams is emptied below, as it decides where to go back to.
    const correcting = Boolean(app.state.subParams.correctionRequest)
    // The scan page is the next one in this case, and it has to start without the result that led
    // here.
    if (!correcting) delete app.ui.scan
    Object.assign(app.state, { subScreen: correcting ? 'joinStatus' : 'scan', subParams: {} })
    app.navDirection = 'back'
    app.render()
  },

  'joinConfirm.signIn'(app, element, event) {
    delete app.ui.joinConfirm
    // Clears the dialog and what is left of the join in the state, so that neither stands in the
    // way of the sign-in that follows.
    Object.assign(app.state, { dialog: null, pendingInvite: null, showScanJoin: false })
    app.actions['login.email']!(app, element, event)
  },

  // The address

  /** The code belongs to the address that it was sent to. */
  'joinConfirm.email'(app, element) {
    const state = joinConfirmState(app)
    // Changing the address makes the sent code useless, so the challenge and the typed digits go
    // with it. Without this, a code for the old address could be sent along with the new one.
    Object.assign(state, { email: typedIn(element), challengeId: null, emailCode: '', error: null })
    keep(state)
    const code = app._viewport?.querySelector<HTMLInputElement>('#join-emailCode')
    if (code) code.value = ''
    // The page isn't redrawn while someone types, so the code field and the verify button are
    // brought in line with the state by hand.
    app._viewport?.querySelector('[data-action="joinConfirm.verifyEmail"]')?.setAttribute('disabled', '')
  },
  'joinConfirm.code'(app, element) {
    // Not followed by keep, which leaves the code out anyway.
    joinConfirmState(app).emailCode = readDigits(element, CODE_MAX_LENGTH)
  },
  async 'joinConfirm.sendEmail'(app) {
    const state = app.ui.joinConfirm
    const invitation = invitationOf(app)
    // The flag is shared with verifyEmail, so sending and verifying can't overlap and a second
    // press does nothing.
    if (!state || !invitation || state.verifyingEmail || !app.isWriteAllowed()) return
    // Checked here first, so that an address of the wrong kind costs no request.
    if (!isNewStudentSchoolEmail(state.email)) {
      state.error = newStudentEmailHint()
      app.render()
      focusFirstInvalidField(app._viewport, ['#join-email'])
      revealError(app)
      return
    }
    Object.assign(state, { verifyingEmail: true, error: null })
    app.render()
    try {
      const { challengeId } = await requestStudentSignInCode(state.email, invitation.inviteCode)
      state.challengeId = challengeId
      // Keeping the challenge lets a reloaded page accept the code that is already on its way.
      keep(state)
    } catch (error) {
      state.error = toUserFacingError(error)
    }
    // Reached after success and failure alike, so the buttons can't stay locked.
    state.verifyingEmail = false
    app.render()
    // Goes by whether there is a challenge and not by how this request went: when sending again
    // fails, the earlier challenge is still held and the code field gets the focus.
    focusFirstInvalidField(app._viewport, [state.challengeId ? '#join-emailCode' : '#join-email'])
    revealError(app)
  },
  async 'joinConfirm.verifyEmail'(app) {
    const state = app.ui.joinConfirm
    const invitation = invitationOf(app)
    // A code can't be checked without the challenge that it answers, so this needs an earlier
    // successful sending.
    if (!state?.challengeId || !invitation || state.verifyingEmail || !app.isWriteAllowed()) return
    if (!isCode(state.emailCode)) {
      state.error = t('login_verification_code_invalid')
      app.render()
      focusFirstInvalidField(app._viewport, ['#join-emailCode'])
      revealError(app)
      return
    }
    Object.assign(state, { verifyingEmail: true, error: null })
    app.render()
    try {
      const { joinEmailProof, profile } = await verifyJoinEmail(
        state.challengeId,
        state.emailCode,
        state.email.trim(),
        invitation.inviteCode,
      )
      // An answer without a proof is treated as a failure, because the join would lack it later.
      // The throw lands in the catch below and is shown like any other error.
      if (!joinEmailProof) throw new Error('The answer proves nothing')
      Object.assign(state, { joinEmailProof, emailVerified: true })
      // A student already known to the backend gets the form filled in. Each field in the table is
      // overwritten, and one that is missing or null becomes empty; String turns a number such as
      // 2024 into the text that an input holds.
      if (profile) {
        for (const [name, field] of Object.entries(backendFields)) {
          state[field] = String(profile[name as keyof typeof profile] ?? '')
        }
      }
      keep(state)
    } catch (error) {
      state.error = toUserFacingError(error)
    }
    state.verifyingEmail = false
    app.render()
    // After success the details are on the page, so the first of them gets the focus; after a
    // failure it is the code again.
    focusFirstInvalidField(app._viewport, [state.emailVerified ? '#join-name' : '#join-emailCode'])
    revealError(app)
  },

  // The student

  'joinConfirm.field'(app, element) {
    const state = joinConfirmState(app)
    const field = element.dataset.field as IdentityField
    state[field] = typedIn(element)
    keep(state)
    // Only the mark of the field being edited goes; one on another field stays until that is
    // changed or the form is submitted again.
    if (state.invalidField === field) state.invalidField = null
    const counter = isCounted(field) && app._viewport?.querySelector(`[data-counter="${field}"]`)
    // Updated in place, as typing doesn't redraw the page.
    if (counter) counter.textContent = counterText(field, state[field])
  },
  'joinConfirm.select'(app, element) {
    const state = joinConfirmState(app)
    const field = element.dataset.field as IdentityField
    state[field] = typedIn(element)
    if (state.invalidField === field) state.invalidField = null
    // Majors belong to a college, so the old choice can't stand under a new one. This has to come
    // before keep, or the old major would be stored with the new college.
    if (field === 'collegeName') state.majorName = ''
    keep(state)
    // These two choices redraw the form; for the college that is what brings in its own list of
    // majors or the field for typing one. Other choices are already visible in their control.
    if (field === 'collegeName' || field === 'regionCode') app.render()
  },
  'joinConfirm.undeclaredMajor'(app) {
    const state = joinConfirmState(app)
    // The details must not change while they are being sent.
    if (state.submitting || !app.isWriteAllowed()) return
    Object.assign(state, { majorName: UNDECLARED_MAJOR, invalidField: null })
    keep(state)
    app.render()
  },

  async 'joinConfirm.submit'(app) {
    const state = app.ui.joinConfirm
    const invitation = invitationOf(app)
    // An invitation that was found to be over stays blocked here, so that pressing again sends
    // nothing.
    if (!state || !invitation || state.submitting || state.inviteUnavailable || !app.isWriteAllowed()) return
    Object.assign(state, { error: null, invalidField: null })
    if (!isJoinOpen(app)) {
      app.render()
      return revealError(app) // the limit stands above the form
    }
    // Can happen when the proof ran out meanwhile; the redraw shows the email step instead of
    // sending.
    if (!state.emailVerified) return app.render()
    // Stops at the first wrong field, so the student is led to one problem at a time and nothing
    // is sent until none is left.
    const wrong = firstWrongField(state, localDay())
    if (wrong) return refuse(app, state, wrong.field, wrong.text())

    // From here the ways back are closed too, and on success the flag isn't reset, since the state
    // is dropped at the end.
    state.submitting = true
    app.render()
    const { inviteCode, course } = invitation
    try {
      await joinWithInvite(inviteCode, profileOf(state))
      // Done as soon as the join has worked and before the sign-in below, which can still fail;
      // the used invitation then isn't offered again.
      forgetInvitation()
      storeJoinContext({
        classSectionId: course.classSectionId,
        courseName: course.name,
        courseCode: course.courseNumber,
        teacherDisplayName: course.teacher,
        semesterDisplayName: course.semester,
      })
      await app.completeApiLogin()
      // The wait may have brought a different form into this place, and that one must not be
      // deleted.
      if (app.ui.joinConfirm === state) delete app.ui.joinConfirm
    } catch (error) {
      state.submitting = false
      // Being in the class already is what the student wanted, so this is handled as success and
      // ahead of the general errors.
      if (isApiError(error) && error.code === 'ENROLLMENT_ALREADY_ACTIVE') return goOnInClass(app)
      if (isInvitationOver(error)) {
        forgetInvitation()
        // The flag also makes the facts on the page show the invitation as expired.
        Object.assign(state, { inviteUnavailable: true, error: inviteExpiredMessage() })
        app.render()
        return revealError(app)
      }
      const shown = toUserFacingError(error)
      state.error = shown
      // Goes back to the email step but leaves the filled-in details alone, so after a new code
      // the student finds them as they were, unless the backend supplies a profile. The message
      // set here replaces the general one.
      if (isProofOver(error, state)) {
        Object.assign(state, { emailVerified: false, joinEmailProof: null, challengeId: null, emailCode: '' })
        state.error = tx(
          '邮箱验证已失效，请重新验证后继续。',
          'The email verification ran out. Verify your email again to continue.',
        )
        // The kept form has to lose the expired proof as well, or a reload would bring it back as
        // verified.
        keep(state)
      }
      const [first] = shown.fieldErrors
      // A field error counts only if the table knows its name: "fullName" leads to the field
      // called name, while an unknown one leaves the general message in place. Further errors wait
      // for the next try.
      const field = first && backendFields[first.field]
      if (field) return refuse(app, state, field, first.message)
      app.render()
      revealError(app)
    }
  },
}
