/*
 * Draws the sign-in page and answers its buttons. The flag loginPrivacyAccepted is shared by the
 * whole page: renderLogin passes it to the method buttons for their look, and isPolicyAccepted
 * checks it again when one is pressed. Past that check, an action usually sets a show flag in the
 * app state through open, which then renders. The privacy text and account recovery open without
 * the check. Test entries appear where the local preview or the local app setting allows them.
 */
import { t, tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionTable, App, SportsAppState } from '../shell/contract'
import { localPreviewEnabled } from '../shell/local-preview'
import { focusFirstInvalidField, universityLockup } from '../ui'
import { lanes, makerCredit } from './pieces'

/**
 * The default is read at call time, so a config that is set late still counts. Without a config
 * the answer is false.
 */
export const realTestEntryEnabled = (config = globalThis.__KOLU_PUBLIC_CONFIG__) => config?.appEnv === 'local'

interface LoginMethod {
  title: string
  subtitle: string
  iconName: string
  /**
   * Marks the main way in; the button gets its filled look once enabled is true as well.
   */
  primary?: boolean
  /**
   * False sets aria-disabled and not disabled, because a disabled button would send no click and
   * the student would not be led to the privacy box.
   */
  enabled: boolean
  action: string
}

/** A method that is not open yet still takes the press, which then leads to the privacy box. */
export const loginMethodButton = ({ title, subtitle, iconName, primary, enabled, action }: LoginMethod) =>
  html`<button type="button" class="method${primary && enabled ? ' filled' : ''}"${enabled ? '' : html` aria-disabled="true"`} ${data({ action })}>
    <span class="badge">${icon(iconName, 19)}</span>
    <span class="ui-grow"><b>${title}</b><small>${subtitle}</small></span>
    ${icon('chevron-right', 22)}
  </button>`

/**
 * The id login-privacy is also the selector that isPolicyAccepted focuses, so the two have to
 * change together. Until the box is ticked it is marked invalid and the note below it reads as an
 * error.
 */
function privacyRow(accepted: boolean) {
  const note = accepted ? tx('已同意隐私政策', 'Privacy policy accepted') : t('login_privacy_required')
  return html`<div class="privacy-row">
    <input type="checkbox" id="login-privacy" required aria-describedby="login-privacy-note" aria-invalid="${String(!accepted)}"${accepted ? ' checked' : ''} data-change="login.privacyToggle">
    <div><label for="login-privacy">${t('login_privacy_prefix')}${tx('', ' ')}<button type="button" data-action="login.openPrivacy">${t('login_privacy_policy')}</button></label>
    <p id="login-privacy-note" class="${accepted ? 'muted' : 'error'}">${note}</p></div>
  </div>`
}

/**
 * The two parts are decided separately, so one, both or neither may show; with neither, the whole
 * disclosure is left out.
 */
function testEntry(enabled: boolean) {
  const preview = localPreviewEnabled()
  const real = realTestEntryEnabled()
  if (!preview && !real) return ''
  return html`<details class="disclosure test-entry" open><summary>${tx('学生端测试入口', 'Student test entry')}</summary>
    ${
      preview
        ? html`<h3 class="label-large">${tx('本地界面预览', 'Local UI preview')}</h3>
      <p class="hint-line">${tx(
        '无需真实账号。只看当前规则和 UI，不写入 Backend，不是正式入班或打卡成功。',
        'No real account. Review current rules and UI only. Nothing is written to Backend, and this is not a formal join or check-in.',
      )}</p>
      ${loginMethodButton({
        title: tx('直接进入本地预览', 'Enter local preview'),
        subtitle: tx(
          '使用本地预览数据，可加 ?preview=student',
          'Uses local preview data; ?preview=student also works',
        ),
        iconName: 'info-outline',
        enabled,
        action: 'login.localReview',
      })}`
        : ''
    }
    ${
      real
        ? html`<h3 class="label-large">${tx('真实账号测试', 'Real-account testing')}</h3>
      <p class="hint-line">${tx(
        '使用真实学生账号和邮箱验证码登录；登录后所有数据均通过 HTTP API 从 Backend 获取。',
        'Sign in with a real student account and email code; all signed-in data is loaded from Backend HTTP APIs.',
      )}</p>
      ${loginMethodButton({
        title: tx('进入账号验证码登录', 'Open account sign-in'),
        subtitle: tx('正式链路仍要真实账号', 'The live path still needs a real account'),
        iconName: 'email',
        enabled,
        action: 'login.testEntry',
      })}`
        : ''
    }
  </details>`
}

export function renderLogin({ state }: App) {
  // One flag drives the checkbox and the look of the method buttons, so a tick changes them
  // together at the next render.
  const enabled = state.loginPrivacyAccepted
  return html`<div class="screen sign-in login-screen" data-scroll-key="login">
    <header class="on-field login-top">${lanes()}
      ${universityLockup()}
      <h1 class="display-small">${t('login_title')}</h1>
      <p class="muted">${t('login_subtitle')}</p>
    </header>
    <main class="login-panel">
      <h2 class="title-medium">${t('login_choose_method')}</h2>
      ${privacyRow(enabled)}
      ${loginMethodButton({
        title: t('login_email_button'),
        subtitle: t('login_email_hint'),
        iconName: 'email',
        primary: true,
        enabled,
        action: 'login.email',
      })}
      <p class="or">${t('login_other_methods')}</p>
      ${loginMethodButton({
        title: t('login_scan_button'),
        subtitle: t('login_scan_hint'),
        iconName: 'qr-code-scanner',
        enabled,
        action: 'login.scan',
      })}
      ${testEntry(enabled)}
      <button type="button" class="text-btn wide" data-action="login.recovery">${t('login_recovery')}</button>
    </main>
    ${makerCredit()}
  </div>`
}

function open(
  app: App,
  screen: 'showEmailLogin' | 'showScanJoin' | 'showRecoveryRequest' | 'showLoginPrivacy',
) {
  // Here satisfies has the compiler check that true fits the type of the chosen flag; it does
  // nothing at run time.
  app.state[screen] = true satisfies SportsAppState[typeof screen]
  app.navDirection = 'forward'
  app.render()
}

/** Every way in waits for the privacy policy; a press before that shows where to agree. */
function isPolicyAccepted(app: App) {
  if (app.state.loginPrivacyAccepted) return true
  // The focus comes after the render, since an element focused before could be replaced by it.
  app.render()
  focusFirstInvalidField(app._viewport, ['#login-privacy'])
  return false
}

export const loginActions: ActionTable = {
  'login.privacyToggle'(app, element) {
    // The tick is stored first; the render then brings the note and the method buttons in line
    // with it.
    app.state.loginPrivacyAccepted = (element as unknown as HTMLInputElement).checked
    app.render()
  },
  'login.openPrivacy'(app, _element, event) {
    event.preventDefault() // the link stands in the label of the box
    open(app, 'showLoginPrivacy')
  },
  'login.email'(app) {
    if (!isPolicyAccepted(app)) return
    // What an earlier visit left under verification is dropped before the email form opens.
    delete app.ui.verification
    open(app, 'showEmailLogin')
  },
  'login.scan'(app) {
    if (!isPolicyAccepted(app)) return
    delete app.ui.scan
    open(app, 'showScanJoin')
  },
  'login.recovery': (app) => open(app, 'showRecoveryRequest'),
  'login.testEntry'(app) {
    if (isPolicyAccepted(app)) open(app, 'showEmailLogin')
  },
  'login.localReview'(app) {
    // The preview is checked again at the press and comes first: where it is off, nothing happens,
    // not even the jump to the privacy box.
    if (localPreviewEnabled() && isPolicyAccepted(app)) app.enterLocalPreview()
  },
}
