/*
 * Signs a student in with a one-time code sent to the school email. One state object in
 * app.ui.verification holds the form, and derived works out from it what is valid and allowed, for
 * drawing and actions alike. Sending a code yields a challengeId, which submitting needs along
 * with the code; changing the address voids both. Typing touches only the state and the two
 * buttons, whereas a request redraws the page. The awaited code's step is also kept outside this
 * state, so resumeVerification can open the form again.
 */
import {
  ApiError,
  requestStudentSignInCode,
  toUserFacingError,
  type UserFacingError,
  verifyStudentSignInCode,
} from '../api'
import { t } from '../i18n'
import { isStudentSchoolEmail } from '../identity/student-school-email'
import { forgetCodeStep, keepCodeStep, readCodeStep } from '../joining/code-step'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionTable, App } from '../shell/contract'
import { brandMark, focusFirstInvalidField, spinner, userFacingErrorPanel } from '../ui'
import { codeAttributes, form, mailAttributes, readDigits, textField, typedIn } from './fields'
import { CODE_MAX_LENGTH, isCode, startCooldown } from './one-time-code'
import { infoLine, makerCredit, messagePanel, revealError, submitButton, topBar } from './pieces'

declare module '../shell/contract' {
  interface ScreenStates {
    /**
     * Optional because the state comes into being only when verificationState is first called.
     */
    verification?: VerificationFormState
  }
}

interface VerificationFormState {
  contact: string
  code: string
  /** Of the last code that was asked for with this address. */
  challengeId: string | null
  /**
   * Seconds until another code may be asked for; 0 means no wait.
   */
  cooldown: number
  sending: boolean
  loggingIn: boolean
  error: UserFacingError | null
  info: string | null
  /**
   * Set by the first attempt to send or submit. From then on even an empty field shows its error,
   * which an untouched form doesn't.
   */
  contactAttempted: boolean
  codeAttempted: boolean
}

function verificationState({ ui }: App) {
  // Created once and then changed in place. Its identity matters: isShown compares the object
  // itself to tell a form begun anew from the one a request started with.
  ui.verification ??= {
    contact: '',
    code: '',
    challengeId: null,
    cooldown: 0,
    sending: false,
    loggingIn: false,
    error: null,
    info: null,
    contactAttempted: false,
    codeAttempted: false,
  }
  return ui.verification
}

/**
 * Separates what disables a button from what an action accepts. With an invalid address and no
 * cooldown, sendDisabled is false but canSend is too: the button can be pressed, and the press
 * shows the error instead of sending.
 */
function derived(form: VerificationFormState) {
  const contactValid = isStudentSchoolEmail(form.contact)
  const codeValid = isCode(form.code)
  const busy = form.sending || form.loggingIn
  return {
    busy,
    contactValid,
    showContactError: (form.contactAttempted || form.contact.trim() !== '') && !contactValid,
    showCodeError: (form.codeAttempted || form.code !== '') && !codeValid,
    sendDisabled: busy || form.cooldown > 0,
    submitDisabled: busy || form.challengeId === null,
    canSend: contactValid && form.cooldown === 0 && !busy,
    canLogin: contactValid && codeValid && form.challengeId !== null && !busy,
  }
}

const sendLabel = (cooldown: number) =>
  cooldown > 0 ? t('login_verification_resend_countdown', cooldown) : t('login_verification_send_code')

/**
 * Used twice: as the button's attribute, and in square brackets as the selector that finds this
 * button again for focus.
 */
const sendAction = data({ action: 'verification.sendCode' })

export function renderVerificationLogin(app: App) {
  const state = verificationState(app)
  const { busy, showContactError, showCodeError, sendDisabled, submitDisabled } = derived(state)
  return html`<div class="screen sign-in form-page" data-scroll-key="vlogin-email">
    ${topBar({ back: 'verification.back' })}
    ${brandMark(true)}
    <h1 class="headline-small">${t('login_verification_email_title')}</h1>
    <p class="lead">${t('login_verification_email_subtitle')}</p>
    ${form(html`${textField({
      id: 'vlogin-contact',
      label: t('login_verification_email_label'),
      iconName: 'email',
      value: state.contact,
      input: 'verification.contact',
      error: showContactError ? t('login_verification_email_invalid') : null,
      disabled: busy,
      attributes: mailAttributes,
      placeholder: t('login_verification_email_placeholder'),
    })}
    ${textField({
      id: 'vlogin-code',
      label: t('login_verification_code_label'),
      iconName: 'lock',
      value: state.code,
      input: 'verification.code',
      error: showCodeError ? t('login_verification_code_invalid') : null,
      disabled: busy,
      attributes: html`${codeAttributes} data-digits`,
      placeholder: t('login_verification_code_placeholder'),
      // Until a code was sent, Enter asks for one.
      end: html`<button type="${state.challengeId === null ? 'submit' : 'button'}" class="text-btn" ${sendAction}${sendDisabled ? ' disabled' : ''}>${
        state.sending ? spinner(20) : html`<span data-cooldown>${sendLabel(state.cooldown)}</span>`
      }</button>`,
    })}
    ${infoLine(t('login_verification_code_expiry'))}
    ${messagePanel(state.info)}
    ${userFacingErrorPanel(state.error, { compact: true })}
    ${submitButton({
      label: t('login_verification_submit'),
      action: 'verification.submit',
      busy: state.loggingIn,
      disabled: submitDisabled,
    })}`)}
    <p class="muted ui-small form-foot">${t('login_verification_privacy_notice')}</p>
    ${makerCredit()}
  </div>`
}

/** Typing doesn't draw the page anew: only what may be pressed follows at once. */
function syncControls(app: App, state: VerificationFormState) {
  const { sendDisabled, submitDisabled } = derived(state)
  // Passing the flag makes the toggle set or remove the attribute outright, so repeated calls are
  // harmless. A button that isn't on the page is skipped.
  const disable = (action: string, disabled: boolean) =>
    app._viewport?.querySelector(`[data-action="${action}"]`)?.toggleAttribute('disabled', disabled)
  disable('verification.sendCode', sendDisabled)
  disable('verification.submit', submitDisabled)
}

const isWithoutAccount = (error: unknown) =>
  error instanceof ApiError &&
  error.code === 'USER_NOT_FOUND' &&
  error.details.resourceType === 'STUDENT_SIGN_IN_ACCOUNT'

/** An answer may come after the student has left, or begun anew. */
const isShown = (app: App, state: VerificationFormState) =>
  app.ui.verification === state && app.screenKey() === 'email-login'

const countDown = (app: App, state: VerificationFormState, sentAt?: number) =>
  startCooldown(app, {
    // Tied to this very state object, so a countdown from an abandoned form no longer counts as
    // shown.
    isShown: () => isShown(app, state),
    tell: (seconds) => {
      state.cooldown = seconds
    },
    label: sendLabel,
    sentAt,
  })

/** Opens the form again in which a code was awaited when the page went. */
export function resumeVerification(app: App) {
  const step = readCodeStep('signIn')
  if (!step) return
  const state = verificationState(app)
  // Address and challenge are enough to go on: the restored challengeId makes submitting possible
  // without a new code. The code itself has to be typed.
  Object.assign(state, { contact: step.contact, challengeId: step.challengeId })
  // Set before the countdown starts, since isShown asks for the email sign-in screen.
  app.state.showEmailLogin = true
  countDown(app, state, step.sentAt)
}

export const verificationActions: ActionTable = {
  'verification.back': (app) => app.handleBack(),
  'verification.contact'(app, element) {
    const state = verificationState(app)
    const codeField = app._viewport?.querySelector<HTMLInputElement>('#vlogin-code')
    // Typing doesn't redraw the page, so clearing state.code alone would leave the old digits
    // visible in the field.
    if (codeField) codeField.value = ''
    // A challenge belongs to the address it was requested for. Without it the submit button is
    // disabled until a code is sent to the new address.
    Object.assign(state, { contact: typedIn(element), challengeId: null, code: '', error: null, info: null })
    // Otherwise a reload would bring back the previous address and its challenge.
    forgetCodeStep()
    syncControls(app, state)
  },
  'verification.code'(app, element) {
    const state = verificationState(app)
    state.code = readDigits(element, CODE_MAX_LENGTH)
    state.error = null
    syncControls(app, state)
  },

  async 'verification.sendCode'(app) {
    const state = verificationState(app)
    state.contactAttempted = true
    // Also stops a request while another is running or the cooldown lasts. The render shows the
    // address error, which contactAttempted has just allowed even for an empty field.
    if (!derived(state).canSend) {
      app.render()
      focusFirstInvalidField(app._viewport, ['#vlogin-contact'])
      return
    }
    // Drawn before the request, this locks both fields. The address therefore can't be edited
    // meanwhile, and the one stored below is the one the code went to.
    Object.assign(state, { sending: true, error: null, info: null })
    app.render()
    try {
      const { challengeId } = await requestStudentSignInCode(state.contact)
      state.challengeId = challengeId
      state.info = t('login_verification_email_code_sent')
      keepCodeStep({ kind: 'signIn', contact: state.contact, challengeId })
      countDown(app, state)
    } catch (error) {
      // An earlier challengeId is left alone, so after a failed resend a code already received can
      // still be entered.
      state.error = toUserFacingError(error)
    }
    state.sending = false
    app.render()
    // The outcome is stored in any case, but the focus isn't moved once the student has left this
    // form.
    if (!isShown(app, state)) return
    // With a challenge the next step is typing the code; without one it is pressing send again.
    focusFirstInvalidField(app._viewport, [state.challengeId ? '#vlogin-code' : `[${sendAction}]`])
  },

  async 'verification.submit'(app) {
    const state = verificationState(app)
    Object.assign(state, { contactAttempted: true, codeAttempted: true })
    const { canLogin, contactValid } = derived(state)
    if (!canLogin) {
      app.render()
      // The address comes first: with both fields invalid the focus goes there, as a code is of no
      // use without it.
      focusFirstInvalidField(app._viewport, [contactValid ? '#vlogin-code' : '#vlogin-contact'])
      return
    }
    Object.assign(state, { loggingIn: true, error: null })
    app.render()
    try {
      // The assertion holds because canLogin requires a challengeId, and the form is locked while
      // loggingIn is set.
      await verifyStudentSignInCode(state.challengeId!, state.code)
      // Failures of this step land in the same catch. On success loggingIn stays true, so the form
      // can't be submitted again while the app moves on.
      await app.completeApiLogin()
    } catch (error) {
      state.loggingIn = false
      // Without an account the challenge is given up, along with the kept step, and a new code
      // must be requested; the address stays. After other errors the challenge and the typed code
      // remain for another try.
      if (isWithoutAccount(error)) {
        Object.assign(state, { challengeId: null, code: '', codeAttempted: false, info: null })
        forgetCodeStep()
      }
      state.error = toUserFacingError(error)
      app.render()
      if (!isShown(app, state)) return
      focusFirstInvalidField(app._viewport, ['#vlogin-code'])
      revealError(app)
    }
  },
}
