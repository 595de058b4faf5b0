/*
 * Leads a student through deleting the account: a warning, a code sent to the current email, and a
 * last confirmation before the account is gone. The screen is drawn from one state object in
 * `app.ui`, and the actions change that object and render again. A challenge in the state decides
 * between the start button and the code form. Requesting a code comes first, because the
 * confirmation has to name the challenge's id and version along with the code. A refusal either
 * keeps the challenge for another try or drops it, which leads back to the start.
 */
import {
  ApiError,
  confirmCurrentUserAccountDeletion,
  requestCurrentUserAccountDeletionChallenge,
  toUserFacingError,
  type UserFacingError,
} from '../api'
import { t, tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionTable, App } from '../shell/contract'
import { focusFirstInvalidField, spinner, userFacingErrorPanel } from '../ui'
import { codeAttributes, form, readDigits, textField } from './fields'
import { revealError } from './pieces'
import { backButton } from './way-back'

/**
 * Adds this screen's entry to the shared `ui` type. It is optional because it doesn't exist before
 * the first use and is deleted on the way back.
 */
declare module '../shell/contract' {
  interface ScreenStates {
    accountDeletion?: AccountDeletionState
  }
}

interface AccountDeletionState {
  /** The code that was sent, with the version that its confirmation has to name. */
  challenge: { id: string; version: number } | null
  code: string
  /**
   * One flag for both requests, so sending a code and confirming the deletion can't overlap.
   */
  busy: boolean
  error: UserFacingError | null
}

/**
 * Serves both as the limit when digits are read and as the test for a complete code, so the two
 * can't drift apart.
 */
const CODE_LENGTH = 6
const isComplete = (code: string) => code.length === CODE_LENGTH

/**
 * Creates the state at first use and from then on returns the same object. Handlers keep hold of
 * it across their awaits and change it in place.
 */
function accountDeletionState({ ui }: App) {
  ui.accountDeletion ??= { challenge: null, code: '', busy: false, error: null }
  return ui.accountDeletion
}

const warning = () =>
  html`<section class="danger-note"><h2>${icon('warning')}${tx('这是不可恢复的危险操作', 'This is an irreversible action')}</h2>
    <p>${tx(
      '注销后，当前账号会立即停用，所有设备的登录会话、刷新令牌和推送设备关联都会失效。',
      'Deletion immediately disables this account and revokes sign-ins, refresh tokens, and push-device links on every device.',
    )}</p>
    <p>${tx(
      '个人资料、入班信息、历史运动记录、学时及审核记录将删除。照片和视频会进入删除队列；系统保留必要的操作审计。',
      'Your profile, enrollments, exercise history, credits and reviews will be deleted. Photos and videos are queued for deletion; necessary operation audit logs remain.',
    )}</p>
    <p>${tx(
      '以后再次注册会创建全新的账号，不会恢复这一个账号或它的历史身份。',
      'A later registration creates a new account; this identity and its old account are never restored.',
    )}</p>
  </section>`

/**
 * A plain button unless told otherwise; only the final confirmation passes 'submit', as it sits
 * inside a form. While busy it is disabled and shows a spinner beside the label.
 */
const dangerButton = (label: string, action: string, busy: boolean, type = 'button') =>
  html`<button type="${type}" class="danger-btn wide" ${data({ action })}${busy ? html` disabled aria-busy="true"` : ''}>${busy ? spinner(20) : ''}<span>${label}</span></button>`

function verification({ code, busy }: AccountDeletionState, address: string) {
  // An untouched field gets no complaint, but "123" does; at six digits the message goes away.
  const partial = code !== '' && !isComplete(code)
  // The space belongs to the address, so the sentence closes up properly when no address is known.
  const to = address && ` ${address}`
  return html`<section class="form-part"><h2 class="title-medium">${tx('验证当前邮箱', 'Verify your current email')}</h2>
    <p class="muted">${tx(
      `验证码已发送到当前已验证邮箱${to}，有效期约 10 分钟。`,
      `A code was sent to the current verified email${to} and is valid for about 10 minutes.`,
    )}</p>
    ${form(html`${textField({
      id: 'deletion-code',
      label: tx('邮箱验证码', 'Email verification code'),
      iconName: 'lock',
      value: code,
      input: 'profile.accountDeletionCode',
      disabled: busy,
      error: partial ? tx('请输入 6 位数字验证码。', 'Enter the 6-digit code.') : null,
      helper: tx('验证码只用于这次注销确认。', 'The code is used only for this deletion confirmation.'),
      attributes: html`${codeAttributes} data-digits`,
    })}
    ${dangerButton(tx('最终确认注销', 'Final deletion confirmation'), 'profile.accountDeletionFinalConfirm', busy, 'submit')}
    <button type="button" class="text-btn wide" data-action="profile.accountDeletionRequestConfirm"${busy ? ' disabled' : ''}>${tx('重新发送验证码', 'Resend verification code')}</button>`)}
  </section>`
}

/**
 * The same request action stands behind the start button and the resend button, so a new code
 * always passes through the same dialog.
 */
export function renderAccountDeletion(app: App) {
  const state = accountDeletionState(app)
  const { challenge, busy, error } = state
  return html`<div class="service-page" data-scroll-key="account-deletion">
    ${backButton('profile.accountDeletionBack', busy)}
    <h1 class="headline-small">${tx('注销账户', 'Delete account')}</h1>
    ${warning()}
    ${
      challenge
        ? verification(state, app.state.workspace.student.email)
        : dangerButton(
            tx('开始注销验证', 'Start deletion verification'),
            'profile.accountDeletionRequestConfirm',
            busy,
          )
    }
    ${userFacingErrorPanel(error, { compact: true })}
  </div>`
}

/**
 * Compared with both the error's own code and the state in its details, since `refuse` accepts
 * either as the sign.
 */
const REAUTH_REQUIRED = 'ACCOUNT_DELETION_REAUTH_REQUIRED'

/** What a refused confirmation leaves of the code that was sent. */
function refuse(state: AccountDeletionState, failure: unknown) {
  state.error = toUserFacingError(failure)
  // Any other failure, such as a lost connection, says nothing about the challenge. It stays
  // together with the typed code, and the student can try again.
  if (!(failure instanceof ApiError)) return
  const { actualVersion, currentState } = failure.details
  // Takes over the version named in the refusal, so the next try doesn't send an outdated one:
  // with 1 held here and 2 in the details, the next confirmation names 2. The integer check also
  // rules out a missing value.
  if (state.challenge && Number.isInteger(actualVersion)) state.challenge.version = actualVersion!
  // A wrong code changes only the words. The challenge remains, so the same form can be used
  // again.
  if (currentState === 'ACCOUNT_DELETION_CODE_INVALID') {
    Object.assign(state.error, {
      message: tx('验证码不正确，请重新输入。', 'Incorrect code. Please try again.'),
      action: '', // a new code isn't needed yet
    })
  }
  if (currentState === REAUTH_REQUIRED) {
    state.error.message = tx('验证码已失效，请重新发送并验证。', 'Verification expired. Request a new code.')
  }
  // Either sign drops the challenge and the code, and the next render shows the start button
  // again. The message above is replaced only when the details say so; with the error code alone
  // the general wording stays.
  if (currentState === REAUTH_REQUIRED || failure.code === REAUTH_REQUIRED) {
    Object.assign(state, { challenge: null, code: '' })
  }
}

export const accountDeletionActions: ActionTable = {
  'profile.accountDeletionBack'(app) {
    // Leaving is held back while a request runs, because its handler still writes its result to
    // this state.
    if (app.ui.accountDeletion?.busy) return
    // Forgets challenge, code and error, so the next visit starts at the warning with no code
    // requested.
    delete app.ui.accountDeletion
    app.closeSub()
  },
  'profile.accountDeletionCode'(app, element) {
    const state = accountDeletionState(app)
    // Reads digits only, up to the full length. The render below then updates the message about a
    // partial code.
    state.code = readDigits(element, CODE_LENGTH)
    state.error = null
    app.render()
  },

  'profile.accountDeletionRequestConfirm': (app) =>
    app.showDialog({
      title: tx('确认开始注销验证', 'Start deletion verification?'),
      body: tx(
        '下一步会向当前已验证邮箱发送验证码。账号此时还不会注销。',
        'The next step sends a code to the current verified email. The account is not deleted yet.',
      ),
      buttons: [
        { label: t('common_cancel'), action: 'dialog.close' },
        { label: tx('发送验证码', 'Send code'), action: 'profile.accountDeletionRequest' },
      ],
    }),
  async 'profile.accountDeletionRequest'(app) {
    app.closeDialog()
    const state = accountDeletionState(app)
    // Checked after the dialog is closed, so a second press still clears the dialog but sends no
    // second request.
    if (state.busy) return
    Object.assign(state, { busy: true, error: null })
    app.render()
    try {
      await app.reloadApiWorkspace() // the account may have changed on another device
      // Has to be read after the reload. Taken earlier, it would be the old version, and the
      // request would name an account state that may have passed.
      const { userVersion } = app.state.workspace.student
      const { challengeId, version } = await requestCurrentUserAccountDeletionChallenge(userVersion)
      // A new challenge makes the typed code worthless, so both change together. If the request
      // fails, this line isn't reached and an earlier challenge stays usable.
      Object.assign(state, { challenge: { id: challengeId, version }, code: '' })
    } catch (error) {
      state.error = toUserFacingError(error)
    }
    state.busy = false
    app.render()
    // The error was cleared at the start, so one found here comes from this attempt. Otherwise the
    // student is taken to the code field.
    if (state.error) revealError(app)
    else focusFirstInvalidField(app._viewport, ['#deletion-code'])
  },

  'profile.accountDeletionFinalConfirm'(app) {
    // An incomplete code never gets as far as the last dialog; the screen is drawn again and the
    // code field gets the focus.
    if (!isComplete(accountDeletionState(app).code)) {
      app.render()
      focusFirstInvalidField(app._viewport, ['#deletion-code'])
      return
    }
    app.showDialog({
      title: tx('最后确认：注销账户', 'Final confirmation: delete account'),
      body: tx(
        '确认后账号立即停用，所有设备退出登录，且无法恢复。',
        'Confirming immediately disables the account, signs out every device, and cannot be undone.',
      ),
      dismissible: false,
      buttons: [
        { label: t('common_cancel'), action: 'dialog.close' },
        {
          label: tx('确认永久注销', 'Permanently delete'),
          action: 'profile.accountDeletionFinalize',
          kind: 'danger',
        },
      ],
    })
  },
  async 'profile.accountDeletionFinalize'(app) {
    app.closeDialog()
    const state = accountDeletionState(app)
    const { challenge, code } = state
    // Without a challenge there is no id or version to send, so nothing happens.
    if (state.busy || !challenge) return
    Object.assign(state, { busy: true, error: null })
    app.render()
    try {
      await confirmCurrentUserAccountDeletion(challenge.id, challenge.version, code)
      // On success the handler ends here: `busy` stays set and the form isn't drawn again, as the
      // logout takes over. Without an await, a rejected promise from the logout goes to the caller
      // and isn't taken for a refused confirmation by the catch below.
      return app.logout({ clearAccountData: true })
    } catch (error) {
      refuse(state, error)
    }
    // Reached only after a refusal. The flag has to fall before the render, or the buttons would
    // be drawn disabled.
    state.busy = false
    app.render()
    revealError(app)
  },
}
