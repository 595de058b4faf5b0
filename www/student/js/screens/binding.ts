/*
 * Verifies a student's school email, either as a required step or to change an address that is
 * already in use. One state object in `app.ui` holds the address, codes, challenge and progress;
 * rendering reads it, and the actions change it. Sending a code stores a challenge, which opens
 * the code fields, and verifying sends the codes for that challenge. After that the workspace is
 * reloaded, and a failed reload can be repeated without verifying again. Since a student may leave
 * during a request, the actions check that their form is still shown before they move the focus.
 */
import {
  ApiError,
  requestEmailVerificationChallenge,
  toUserFacingError,
  type UserFacingError,
  verifyEmailVerificationChallenge,
} from '../api'
import { tx } from '../i18n'
import { isNewStudentSchoolEmail, newStudentEmailHint } from '../identity/student-school-email'
import { forgetCodeStep, keepCodeStep, readCodeStep } from '../joining/code-step'
import { html } from '../markup'
import type { ActionTable, App } from '../shell/contract'
import { serverNow } from '../time/server-clock'
import { focusFirstInvalidField, spinner, userFacingErrorPanel } from '../ui'
import { codeAttributes, form, mailAttributes, readDigits, textField, typedIn } from './fields'
import { CODE_MAX_LENGTH, isCode, startCooldown } from './one-time-code'
import { messagePanel, revealError, submitButton, topBar } from './pieces'

declare module '../shell/contract' {
  interface ScreenStates {
    binding?: BindingFormState
  }
}

/**
 * The required step offers sign-out and help in a footer and remembers a sent code. Managing
 * contacts has a way back instead and remembers nothing.
 */
type Mode = 'requiredActivation' | 'manageContacts'

interface BindingFormState {
  mode: Mode
  currentEmail: string
  /** An address that is in use already is changed with a code from each side. */
  initiallyVerified: boolean
  email: string
  currentEmailCode: string
  newEmailCode: string
  /**
   * Null until a code is sent, and again as soon as the address is edited. The code fields appear
   * only with a challenge or after a successful verification.
   */
  challengeId: string | null
  expiresAt: string | null
  sending: boolean
  verifying: boolean
  /** The codes did their work; only the student's data is still to be read. */
  verified: boolean
  /**
   * Seconds until another code may be requested; zero means now.
   */
  resend: number
  /** A press that couldn't do anything yet: now the fields say why. */
  attempted: boolean
  message: string | null
  error: UserFacingError | null
}

/**
 * Returns the form in progress if it has the same mode, and otherwise replaces it with a new one.
 * To start afresh in the same mode, `app.ui.binding` has to be deleted first.
 */
function bindingState(app: App, mode: Mode): BindingFormState {
  if (app.ui.binding?.mode === mode) return app.ui.binding
  const { student } = app.state.workspace
  // Read only in the mode in which `binding.sendCode` keeps it. A form that is built anew can then
  // go on with a code that was already sent.
  const sent = mode === 'requiredActivation' ? readCodeStep('binding') : null
  // The current address and its verified flag are copied once. A later reload of the workspace
  // doesn't change them, so a form doesn't switch between one code and two halfway through.
  app.ui.binding = {
    mode,
    currentEmail: student.email,
    initiallyVerified: student.emailVerified,
    email: sent?.email ?? '',
    currentEmailCode: '',
    newEmailCode: '',
    challengeId: sent?.challengeId ?? null,
    expiresAt: sent?.expiresAt ?? null,
    sending: false,
    verifying: false,
    verified: false,
    resend: 0,
    attempted: false,
    message: null,
    error: null,
  }
  return app.ui.binding
}

/**
 * Rounds up, so 1200 ms still count as 2 seconds and zero means really expired. Without a readable
 * date the calculation gives NaN, which `|| 0` turns into zero; it has to happen inside, because
 * `Math.max` would pass NaN on.
 */
export const challengeSecondsRemaining = (expiresAt: string | null, now = serverNow()) =>
  Math.max(0, Math.ceil((Date.parse(expiresAt ?? '') - now) / 1000) || 0)

/**
 * 125 seconds give "02:05". There is no hour part: 3600 seconds give "60:00".
 */
function formatDuration(seconds: number) {
  const two = (value: number) => String(value).padStart(2, '0')
  return `${two(Math.floor(seconds / 60))}:${two(seconds % 60)}`
}

/**
 * Worked out anew at each call and never stored, because the expiry moves with the clock even when
 * nothing in the state changes.
 */
function derived(state: BindingFormState) {
  const busy = state.sending || state.verifying
  const isOpen = state.challengeId !== null && challengeSecondsRemaining(state.expiresAt) > 0
  // The current address needs its code only when it was verified at the start; otherwise the code
  // for the new address is enough.
  const hasCodes = isCode(state.newEmailCode) && (!state.initiallyVerified || isCode(state.currentEmailCode))
  // Once verified, no further code can be sent, but verifying stays possible without an open
  // challenge or codes: that press only repeats the reload.
  return {
    busy,
    sendDisabled: busy || state.resend > 0 || state.verified,
    canVerify: !busy && (state.verified || (isOpen && hasCodes)),
  }
}

const sendLabel = ({ resend, challengeId }: BindingFormState) => {
  // A wait without a challenge arises when the address is edited after sending: the challenge is
  // dropped, but the countdown goes on.
  if (challengeId === null) {
    return resend > 0
      ? tx(`${resend} 秒后可重发`, `Resend in ${resend}s`)
      : tx('发送验证码', 'Send verification code')
  }
  return resend > 0
    ? tx(`重新发送 ${resend}s`, `Resend in ${resend}s`)
    : tx('重新发送验证码', 'Resend verification code')
}

/** The backend's complaint about one of these fields. */
function backendFieldError({ error }: BindingFormState, names: string[]) {
  // Compares only the last part of a dotted name and ignores case, so "body.newEmail" matches
  // 'newEmail'. The first complaint that fits is used.
  const found = error?.fieldErrors.find(({ field }) =>
    names.some((name) => name.toLowerCase() === field.split('.').at(-1)!.toLowerCase()),
  )
  return found?.message ?? null
}

/**
 * The check made here comes before the backend's complaint. A field left blank gets no error until
 * a press was attempted, so a new form doesn't open in red.
 */
function addressField(state: BindingFormState, disabled: boolean) {
  const { email, initiallyVerified } = state
  const example = tx('请输入学校登记邮箱', 'Enter the email registered with your school')
  return textField({
    id: 'binding-email',
    field: 'email',
    label: initiallyVerified ? tx('新邮箱', 'New email') : tx('邮箱', 'Email'),
    value: email,
    input: 'binding.field',
    disabled,
    error:
      (email.trim() || state.attempted) && !isNewStudentSchoolEmail(email)
        ? newStudentEmailHint()
        : backendFieldError(state, ['email', 'newEmail']),
    helper: initiallyVerified
      ? tx(
          '验证码将分别发送到当前邮箱和新邮箱。',
          'Codes will be sent separately to your current and new email addresses.',
        )
      : example,
    attributes: html`${mailAttributes} maxlength="254"`,
    placeholder: initiallyVerified
      ? tx('请输入新的学校登记邮箱', 'Enter your new school-registered email')
      : example,
  })
}

/**
 * `field` is the key in the state and also part of the element's id. `wrongCodes` spells out the
 * same ids, as in '#binding-newEmailCode', so a renamed key has to be changed there too.
 */
interface CodeField {
  field: 'currentEmailCode' | 'newEmailCode'
  label: string
  helper: string
  backendNames: string[]
}

function codeField(state: BindingFormState, { field, label, helper, backendNames }: CodeField) {
  // Follows the same rule as the address: an incomplete code is reported once something is typed
  // or a press was attempted, and only a complete one lets the backend's complaint through.
  const value = state[field]
  return textField({
    id: `binding-${field}`,
    field,
    label,
    value,
    input: 'binding.field',
    disabled: derived(state).busy,
    error:
      (value || state.attempted) && !isCode(value)
        ? tx('请输入收到的完整验证码。', 'Enter the complete code you received.')
        : backendFieldError(state, backendNames),
    helper,
    attributes: html`${codeAttributes} data-digits`,
    placeholder: tx('输入验证码', 'Enter code'),
  })
}

function challengeNote({ email, initiallyVerified, expiresAt }: BindingFormState) {
  const address = email.trim()
  // Read once, so the style and the text of the note can't disagree when the last second passes
  // between them.
  const left = challengeSecondsRemaining(expiresAt)
  return html`<div class="code-note" role="status"><p>${
    initiallyVerified
      ? tx(`验证码已发送到当前邮箱和 ${address}`, `Codes were sent to your current email and ${address}`)
      : tx(`验证码已发送到 ${address}`, `Code sent to ${address}`)
  }</p>
  <p class="${left ? 'muted' : 'error'}">${
    left
      ? tx(`验证码 ${formatDuration(left)} 后失效`, `Code expires in ${formatDuration(left)}`)
      : tx('验证码已过期，请重新发送。', 'The code expired. Send a new one.')
  }</p></div>`
}

function verification(state: BindingFormState) {
  const { initiallyVerified, verifying } = state
  // The verify button is disabled only by `busy`, not by `canVerify`. A press with missing codes
  // has to get through, because it is what makes the fields explain themselves.
  const { busy, sendDisabled } = derived(state)
  return html`${challengeNote(state)}
    ${
      initiallyVerified
        ? codeField(state, {
            field: 'currentEmailCode',
            label: tx('当前邮箱验证码', 'Current-email code'),
            helper: tx(
              '输入当前邮箱收到的 4–10 位验证码。',
              'Enter the 4–10 digit code sent to your current address.',
            ),
            backendNames: ['currentEmailCode'],
          })
        : ''
    }
    ${codeField(state, {
      field: 'newEmailCode',
      label: initiallyVerified ? tx('新邮箱验证码', 'New-email code') : tx('邮箱验证码', 'Email code'),
      helper: tx('输入新邮箱收到的 4–10 位验证码。', 'Enter the 4–10 digit code sent to your new address.'),
      backendNames: ['newEmailCode', 'verificationCode', 'code'],
    })}
    ${submitButton({
      label: tx('验证并继续', 'Verify and continue'),
      action: 'binding.verifyCode',
      busy: verifying,
      disabled: busy,
    })}
    <button type="button" class="text-btn wide" data-action="binding.sendCode"${sendDisabled ? ' disabled' : ''}>${
      state.sending ? spinner(20) : html`<span data-cooldown>${sendLabel(state)}</span>`
    }</button>`
}

const footer = () =>
  html`<footer class="binding-footer">
    <button type="button" class="text-btn" data-action="binding.logout">${tx('退出登录', 'Sign out')}</button>
    <p><button type="button" class="text-btn" data-action="binding.openPrivacy">${tx('隐私说明', 'Privacy')}</button>·<button type="button" class="text-btn" data-action="binding.openHelp">${tx('需要帮助', 'Get help')}</button></p>
  </footer>`

/**
 * Draws the form from its state and creates that state on the first call. Until there is a
 * challenge the main button sends a code; afterwards the code fields and the verify button take
 * its place, and sending moves to the smaller button below.
 */
export function renderContactBinding(app: App, { mode }: { mode: Mode }) {
  const state = bindingState(app, mode)
  const { initiallyVerified, currentEmail } = state
  const { busy, sendDisabled } = derived(state)
  const managing = mode === 'manageContacts'
  // Stands in for an address that is verified but not known here, so the status line isn't left
  // without a value.
  const current = currentEmail ? currentEmail : tx('已验证', 'verified')
  return html`<div class="screen form-page" data-scroll-key="binding-${mode}">
    ${managing ? topBar({ back: 'binding.back' }) : ''}
    <h1 class="headline-small">${managing ? tx('修改邮箱', 'Change email') : tx('验证邮箱', 'Verify email')}</h1>
    <p class="lead">${
      initiallyVerified
        ? tx(
            '修改邮箱时，需要验证当前邮箱和新邮箱。',
            'Changing your email requires codes from both addresses.',
          )
        : tx(
            '绑定学校登记邮箱，用于身份验证及重要通知。',
            'Bind the email registered with your school for identity checks and important notices.',
          )
    }</p>
    <p class="binding-status">${
      initiallyVerified
        ? tx(`当前邮箱：${current}`, `Current email: ${current}`)
        : tx('尚未验证邮箱', 'Email not verified')
    }</p>
    ${form(html`${addressField(state, busy)}
    ${
      state.challengeId !== null || state.verified
        ? verification(state)
        : submitButton({
            label: html`<span data-cooldown>${sendLabel(state)}</span>`,
            action: 'binding.sendCode',
            busy: state.sending,
            disabled: sendDisabled,
          })
    }
    ${messagePanel(state.message)}
    ${userFacingErrorPanel(state.error, { compact: true })}`)}
    ${managing ? '' : footer()}
  </div>`
}

export const renderActivationHelp = (_app: App) =>
  html`<div class="screen form-page" data-scroll-key="activation-help">
    ${topBar({ back: 'binding.helpBack' })}
    <h1 class="headline-small">${tx('邮箱验证帮助', 'Email verification help')}</h1>
    <p class="lead">${tx(
      '验证码有有效期并受发送频率和失败次数限制。没有收到时，请检查垃圾邮件或等待 60 秒后重发。',
      'Codes expire and are protected by send-frequency and failure-attempt limits. Check spam or wait 60 seconds before resending.',
    )}</p>
    <p class="ui-card">${tx(
      '仍然无法验证时，请联系学校体育教学部或账户管理员，并提供学号和可脱敏的错误码/requestId。',
      'If verification still fails, contact the sports office or account administrator with your student ID and the redacted error code/requestId.',
    )}</p>
  </div>`

/**
 * The flag has to be set before the render, since it makes the fields show their errors, and the
 * focus can only move once they are drawn.
 */
function explain(app: App, state: BindingFormState, fields: string[]) {
  state.attempted = true
  app.render()
  focusFirstInvalidField(app._viewport, fields)
}

/**
 * Lists the incomplete code fields in the order of the screen. It is empty when the codes are
 * complete and only the challenge has run out; the note above the fields then gives the reason.
 */
const wrongCodes = ({ initiallyVerified, currentEmailCode, newEmailCode }: BindingFormState) => [
  ...(initiallyVerified && !isCode(currentEmailCode) ? ['#binding-currentEmailCode'] : []),
  ...(isCode(newEmailCode) ? [] : ['#binding-newEmailCode']),
]

/**
 * Compares the object itself, not its contents: after an await the form may have been left or
 * replaced by another of the same mode, and the old handler must not move the focus there.
 */
const isShown = (app: App, state: BindingFormState) =>
  app.ui.binding === state && ['binding-main', 'sub-binding'].includes(app.screenKey())

const isStale = (error: unknown) => error instanceof ApiError && error.code === 'CONFLICT_VERSION_MISMATCH'

/** The account may have changed elsewhere: its new version is read, then used. */
async function requestChallenge(app: App, email: string) {
  // A function, so that the version is read at each call. The second try thereby picks up the
  // version that the reload brought.
  const request = () => requestEmailVerificationChallenge(email, app.state.workspace.student.userVersion)
  try {
    // The await matters: without it a rejection would go straight to the caller and skip the catch
    // below.
    return await request()
  } catch (error) {
    // Any other failure, or a reload that didn't work, passes on the first error. There is just
    // one second try; if that is refused as well, its error reaches the caller.
    if (!isStale(error) || !(await app.reloadApiWorkspace())) throw error
    return request()
  }
}

/**
 * Used when the reload fails without leaving an error of its own. It says that the email part
 * succeeded, so the student doesn't take the whole step for failed.
 */
const workspaceReloadError = (): UserFacingError => ({
  code: 'WORKSPACE_RELOAD_FAILED',
  category: 'NETWORK',
  retryable: true,
  requestId: '',
  fieldErrors: [],
  title: tx('课程数据未加载', 'Course data not loaded'),
  message: tx(
    '邮箱已验证，但课程数据暂时未加载成功。',
    'Your email was verified, but course data could not be loaded.',
  ),
  action: tx('请检查网络后重试。', 'Check your connection and try again.'),
})

/**
 * Changes only the state and draws again; the form's own state stays in `app.ui` and is there on
 * return.
 */
function openSupport(app: App, screen: 'privacy' | 'help') {
  app.state.activationSupportScreen = screen
  app.navDirection = 'forward'
  app.render()
}

export const bindingActions: ActionTable = {
  'binding.back': (app) => app.handleBack(),
  'binding.helpBack': (app) => app.handleBack(),
  'binding.openPrivacy': (app) => openSupport(app, 'privacy'),
  'binding.openHelp': (app) => openSupport(app, 'help'),
  'binding.logout'(app) {
    // Dropped before the logout, so the address and codes of this student don't turn up in the
    // form of the next one.
    delete app.ui.binding
    app.logout()
  },

  'binding.field'(app, element) {
    const state = app.ui.binding
    if (!state) return
    const field = element.dataset.field as 'email' | CodeField['field']
    if (field === 'email') {
      // The challenge was issued for the old address, so editing it also ends the challenge, the
      // verified mark and both codes. The remembered step goes too, or a rebuilt form would bring
      // the old address back.
      Object.assign(state, { email: typedIn(element), challengeId: null, verified: false })
      Object.assign(state, { currentEmailCode: '', newEmailCode: '' })
      forgetCodeStep()
      // This handler doesn't render, so the inputs on the screen are emptied by hand to match the
      // state.
      for (const code of app._viewport?.querySelectorAll<HTMLInputElement>('[data-digits]') ?? []) {
        code.value = ''
      }
    } else state[field] = readDigits(element, CODE_MAX_LENGTH)
    // Any typing takes back the last message, error and attempt, as they were about the earlier
    // input.
    Object.assign(state, { message: null, error: null, attempted: false })
  },

  async 'binding.sendCode'(app) {
    const state = app.ui.binding
    // Repeats the condition of the button, so a press that arrives during a request or the
    // countdown sends nothing.
    if (!state || derived(state).sendDisabled) return
    if (!isNewStudentSchoolEmail(state.email)) return explain(app, state, ['#binding-email'])
    Object.assign(state, { sending: true, message: null, error: null })
    app.render()
    try {
      const { challengeId, expiresAt } = await requestChallenge(app, state.email)
      Object.assign(state, { challengeId, expiresAt })
      // The counterpart of the read in `bindingState`; both have to name the same mode.
      if (state.mode === 'requiredActivation') {
        keepCodeStep({ kind: 'binding', email: state.email, challengeId, expiresAt })
      }
      state.message = state.initiallyVerified
        ? tx(
            '验证码已分别发送到当前邮箱和新邮箱。',
            'Codes were sent separately to the current and new email addresses.',
          )
        : tx('验证码已发送到邮箱。', 'A verification code was sent to the email address.')
      // Reached only after a successful send, so a failed one can be repeated at once. The
      // countdown reports its seconds through `tell`, and the label is computed from the state
      // each time it is asked for.
      startCooldown(app, {
        isShown: () => isShown(app, state),
        tell: (seconds) => {
          state.resend = seconds
        },
        label: () => sendLabel(state),
      })
    } catch (error) {
      state.error = toUserFacingError(error)
    }
    state.sending = false
    app.render()
    // The result is stored in any case, but the focus moves only if this form is still on the
    // screen.
    if (isShown(app, state)) {
      focusFirstInvalidField(app._viewport, [
        '#binding-currentEmailCode',
        '#binding-newEmailCode',
        '#binding-email',
      ])
      revealError(app)
    }
  },

  async 'binding.verifyCode'(app) {
    const state = app.ui.binding
    if (!state || derived(state).busy) return
    // A press while busy is ignored without a word, but one with missing codes or an expired
    // challenge gets an explanation.
    if (!derived(state).canVerify) return explain(app, state, wrongCodes(state))
    // Taken before the await, so the request and the steps after it use the values from the moment
    // of the press.
    const { challengeId, mode, currentEmailCode, newEmailCode, initiallyVerified } = state
    Object.assign(state, { verifying: true, message: null, error: null })
    app.render()
    try {
      // Skipped when an earlier press was verified but its reload failed. The codes aren't sent a
      // second time; only the reload is repeated.
      if (!state.verified) {
        await verifyEmailVerificationChallenge(challengeId!, {
          newEmailCode,
          currentEmailCode: initiallyVerified ? currentEmailCode : null,
        })
      }
      // Set before the reload, so a failure from here on leaves the form verified, and the next
      // press goes straight to reloading.
      state.verified = true
      forgetCodeStep()
      state.message = tx('邮箱验证成功。', 'Email verification succeeded.')
      if (await app.reloadApiWorkspace()) {
        // What the reload found decides which screen follows.
        if (app.ui.binding === state) {
          // The deletion makes `bindingState` build a new form from the reloaded student; with the
          // old object in place it would just return that one.
          delete app.ui.binding
          // In this mode the form stays open and now shows the new address as the current one. The
          // success message is carried over, because a new form starts without any.
          if (mode === 'manageContacts') bindingState(app, mode).message = state.message
        }
        app.navDirection = 'forward'
      } else {
        // The success message gives way to the error, which itself says that the email was
        // verified when the fallback is used.
        state.message = null
        state.error = app.state.lastError ?? workspaceReloadError()
      }
    } catch (error) {
      state.error = toUserFacingError(error)
    }
    // Writes to the form that the handler started with, which may have been replaced by now. In
    // that case `isShown` is false and the new form's position and focus are left alone.
    state.verifying = false
    app.render()
    if (isShown(app, state)) revealError(app)
  },
}
