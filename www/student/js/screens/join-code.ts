/*
 * Lets a student type an invitation code and looks up the course behind it. The text, the running
 * lookup and its error live in ui.enterCode, which is removed as soon as the page is left or the
 * lookup has an answer to go on with. A good code is kept and leads to the confirmation page, an
 * unavailable one to the status page, and a failure stays here with its message. While the lookup
 * runs, the field and the ways back are locked.
 */
import type { UserFacingError } from '../api'
import { tx } from '../i18n'
import { icon } from '../icons'
import { isInviteCode, lookupInvite } from '../joining/invitations'
import { keepInvitation } from '../joining/kept-join'
import { html } from '../markup'
import type { ActionTable, App } from '../shell/contract'
import { focusFirstInvalidField, userFacingErrorPanel } from '../ui'
import { form, inviteCodeAttributes, markField, textField, typedIn } from './fields'
import { submitButton } from './pieces'
import { backButton } from './way-back'

declare module '../shell/contract' {
  interface ScreenStates {
    enterCode?: EnterCodeState
  }
}

interface EnterCodeState {
  code: string
  resolving: boolean
  error: UserFacingError | null
  /**
   * True from the first press of the submit button on; it lets an empty field be marked as wrong.
   */
  attempted: boolean
}

function enterCodeState({ ui }: App) {
  ui.enterCode ??= { code: '', resolving: false, error: null, attempted: false }
  return ui.enterCode
}

export function renderEnterInviteCode(app: App) {
  const { code, resolving, error, attempted } = enterCodeState(app)
  // An untouched or blank field isn't marked until a submit was tried, while any other text is
  // checked at once.
  const wrong = (attempted || code.trim() !== '') && !isInviteCode(code)
  return html`<div class="screen join-page" data-scroll-key="enter-code">
    ${backButton('enterCode.back', resolving)}
    <span class="code-hero">${icon('keyboard', 32)}</span>
    <h1 class="headline-small">${tx('输入邀请码', 'Enter invitation code')}</h1>
    <p class="lead">${tx(
      '请输入老师提供的邀请码。查询后请核对课程名称、教师和学期信息，再确认加入。',
      'Enter the token from your teacher. Review the course name, instructor, and term before joining.',
    )}</p>
    ${form(html`${textField({
      id: 'enter-code',
      label: tx('邀请码', 'Invitation code'),
      value: code,
      input: 'enterCode.input',
      error: wrong
        ? tx('请输入教师提供的完整邀请码。', 'Enter the complete invitation token supplied by your teacher.')
        : null,
      disabled: resolving,
      attributes: inviteCodeAttributes,
      placeholder: 'invite_xxx.secret_xxx',
    })}
    ${userFacingErrorPanel(error, { compact: true })}
    ${submitButton({ label: tx('查询课程', 'Find course'), action: 'enterCode.submit', busy: resolving })}`)}
    <p class="muted ui-small">${inviteApiLimitHint()}</p>
  </div>`
}

const inviteApiLimitHint = () =>
  tx(
    '邀请有效期由教师自定义，默认 30 分钟。到期前已登记的同一次流程可有 10 分钟宽限，且不得刷新续期。',
    'Invitation duration is set by the teacher (default 30 minutes). A registration already started before expiry may use one 10-minute grace period that cannot be refreshed.',
  )

/**
 * Reads the state without creating it, so asking on other pages leaves nothing behind. It is true
 * only while a lookup is running.
 */
export const enterCodeBackInterceptor = ({ ui }: App) => ui.enterCode?.resolving === true

export const enterCodeActions: ActionTable = {
  'enterCode.back'(app) {
    // Removed before leaving, so that the next visit starts with an empty field.
    delete app.ui.enterCode
    app.handleBack()
  },
  'enterCode.input'(app, element) {
    const state = enterCodeState(app)
    // An error from the last lookup belonged to the old text, so it goes with the first change.
    Object.assign(state, { code: typedIn(element), error: null })
    // Marks the element directly instead of redrawing the page at every key press. The condition
    // matches the one in the drawing, except for an attempted submit with an empty field.
    markField(element, state.code.trim() !== '' && !isInviteCode(state.code))
  },
  async 'enterCode.submit'(app) {
    const state = enterCodeState(app)
    // A second press during the lookup is ignored.
    if (state.resolving) return
    state.attempted = true
    if (!isInviteCode(state.code)) {
      app.render()
      // Comes after the redraw, since that is what marks the field as invalid.
      focusFirstInvalidField(app._viewport, ['#enter-code'])
      return
    }
    Object.assign(state, { error: null, resolving: true })
    app.render()
    // Taken before the wait, so the code that is looked up is also the one that is kept and passed
    // on, without spaces around it.
    const inviteCode = state.code.trim()
    const found = await lookupInvite(inviteCode)
    if (app.ui.enterCode !== state) return // signed out meanwhile
    // A failed lookup keeps the typed code and unlocks the field, so that the student can try
    // again.
    if (found.status === 'failed') {
      Object.assign(state, { resolving: false, error: found.error })
      app.render()
      focusFirstInvalidField(app._viewport, ['#enter-code'])
      return
    }
    delete app.ui.enterCode
    if (found.status === 'unavailable') return app.openSub('joinStatus', { inviteUnavailable: true })
    // Kept before the next page opens, so that the invitation is on record when that page is
    // drawn.
    keepInvitation(inviteCode, found.course)
    // A form begun for an earlier invitation must not show up under this one.
    delete app.ui.joinConfirm
    app.openSub('joinConfirm', { inviteCode, course: found.course })
  },
}
