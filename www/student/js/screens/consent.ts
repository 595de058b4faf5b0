/*
 * Asks for consent to the privacy policy, shows the policy's text, and carries out agreeing or
 * declining. The policy reader serves several contexts; within the consent screen a flag in
 * `app.ui.consent` decides between summary and full text. Texts load in the background, and the
 * reader leaves a callback in a variable of this module so that it is drawn again when they
 * arrive. Agreeing stores the decision and then draws on, while declining logs out and replaces
 * the whole page with a notice.
 */
import { isNumberedHeading, loadPolicyTexts, parsePolicy, policyText } from '../help/privacy-policy'
import { t, tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import type { ActionTable, App } from '../shell/contract'
import { localStore } from '../store'
import { brandMark, spinner } from '../ui'
import { backButton } from './way-back'

/**
 * Adds this screen's state to the shell's own type. It is optional, so reading it has to allow for
 * a consent screen that has set nothing yet.
 */
declare module '../shell/contract' {
  interface ScreenStates {
    consent?: { showFullPolicy?: boolean }
  }
}

type Context = 'consent' | 'login' | 'settings' | 'activation'

/** Draws the reader again once its text has come, if it is still open. */
let showText = () => {}

/**
 * The arrow looks up `showText` when the text arrives, not when loading starts. A load begun
 * before the reader was opened therefore still reaches it; handing over `showText` itself would
 * fix the empty function.
 */
export const loadPolicyMarkdown = () => loadPolicyTexts(() => showText())

export function renderPrivacyConsent(app: App) {
  if (app.ui.consent?.showFullPolicy) return renderPrivacyPolicy(app, { context: 'consent' })
  return html`<div class="screen sign-in form-page" data-scroll-key="consent">
    ${brandMark()}
    <p class="eyebrow">${t('privacy_consent_eyebrow')}</p>
    <h1 class="display-small">${t('privacy_consent_title')}</h1>
    <p class="lead">${t('privacy_consent_intro')}</p>
    <section class="consent-summary">
      <h2 class="title-medium">${t('privacy_consent_summary_title')}</h2>
      <p>${t('privacy_consent_summary')}</p>
      <button type="button" class="text-btn" data-action="consent.openPolicy">${t('privacy_consent_full_policy')}${icon('chevron-right', 18)}</button>
    </section>
    <div class="page-dock">
      <button type="button" class="primary-btn wide" data-action="consent.agree">${t('privacy_consent_agree')}</button>
      <button type="button" class="text-btn wide" data-action="consent.decline">${t('privacy_consent_decline')}</button>
      <p class="muted ui-small">${t('privacy_consent_footer')}</p>
    </div>
  </div>`
}

export function renderPrivacyPolicy(app: App, { context }: { context: Context }) {
  // The key of this draw is held by the callback, so a text that comes after the student has moved
  // on causes no draw of another screen.
  const key = app.screenKey()
  showText = () => {
    if (app.screenKey() === key) app.render()
  }
  // Only the first draw after a change of screen loads. Without this check the draw made by an
  // arriving text would start the next load.
  if (app.lastScreenKey !== key) loadPolicyMarkdown() // a text that failed before is tried again
  return html`<div class="screen policy" data-scroll-key="privacy-policy-${context}">
    ${backButton('privacy.back')}
    ${policyBody(policyText())}
  </div>`
}

function policyBody(text: string | undefined) {
  if (text === undefined) return html`<div class="screen-loading">${spinner()}</div>`
  // The first part supplies the page title, and its paragraphs become a section of their own in
  // front of the rest. A title with two paragraphs and three further parts gives four sections;
  // without those paragraphs there are three. There must be a first part even for an empty text,
  // since it is read without a check.
  const [first, ...sections] = parsePolicy(text)
  const { title, paragraphs } = first!
  const scope = { title: tx('版本与适用说明', 'Version and scope'), paragraphs }
  return html`<h1 class="headline-small">${title}</h1>
    ${[...(paragraphs.length > 0 ? [scope] : []), ...sections].map(policySection)}
    ${text ? '' : missingText()}`
}

const policySection = ({ title, paragraphs }: ReturnType<typeof parsePolicy>[number]) =>
  html`<section><h2 class="title-medium">${title}</h2>${paragraphs.map((text) =>
    isNumberedHeading(text) ? html`<h3>${text}</h3>` : html`<p>${text}</p>`,
  )}</section>`

const missingText = () =>
  html`<div class="screen-failed"><p role="alert">${tx(
    '隐私政策暂时没有加载出来，请检查网络后再试。',
    'The Privacy Policy could not be loaded. Check your connection and try again.',
  )}</p><button type="button" class="tonal-btn" data-action="privacy.reload">${tx('重新加载', 'Load again')}</button></div>`

/** Nothing draws over the notice any more: the client stands still until the page is loaded again. */
function leave(app: App) {
  app._viewport = null
  const notice = document.createElement('p')
  notice.className = 'exit-notice'
  notice.setAttribute('role', 'status')
  notice.textContent = tx(
    '你已选择不同意隐私政策，应用已退出。可关闭此页面。',
    'You declined the Privacy Policy and the app has exited. You can close this page.',
  )
  // Clears the entire body, not just the viewport, so dialogs and inputs placed beside it go too.
  document.body.replaceChildren(notice)
}

export function consentBackInterceptor(app: App) {
  // Only the full policy inside the consent screen is handled here; elsewhere false leaves the
  // press to others.
  if (app.screenKey() !== 'consent-policy') return false
  app.ui.consent = { showFullPolicy: false }
  app.navDirection = 'back'
  app.render()
  return true
}

export const consentActions: ActionTable = {
  'consent.openPolicy'(app) {
    app.ui.consent = { showFullPolicy: true }
    app.navDirection = 'forward'
    app.render()
  },
  'consent.agree'(app) {
    // The agreement is stored with the policy version and the time of the press, before the flags
    // change and the next draw follows.
    localStore.agreePrivacyPolicy(app.BUILD.PRIVACY_POLICY_VERSION, new Date().toISOString())
    Object.assign(app.state, { loginPrivacyAccepted: true, needsPrivacyConsent: false })
    app.navDirection = 'forward'
    app.render()
  },
  'consent.decline'(app) {
    // Logging out comes first, while the viewport is still in place; `leave` then takes it away
    // for good.
    app.logout()
    leave(app)
  },
  'privacy.back': (app) => app.handleBack(),
  'privacy.reload'(app) {
    loadPolicyMarkdown()
    app.render()
  },
}
