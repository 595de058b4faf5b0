import { t, tx } from '../i18n'
import type { ActionTable, App } from '../shell/contract'
import { localStore } from '../store'
import { actionButton } from '../ui'
import { plainPage } from './plain-page'

declare module '../shell/contract' {
  interface ScreenStates {
    consent?: { showFullPolicy?: boolean }
  }
}

export function loadPolicyMarkdown() {}

export const renderPrivacyConsent = (_app: App) =>
  plainPage({
    key: 'consent',
    title: t('privacy_consent_title'),
    text: t('privacy_consent_summary'),
    actions: actionButton({
      label: t('privacy_consent_agree'),
      iconName: null,
      action: 'consent.agree',
      filled: true,
    }),
  })

export const renderPrivacyPolicy = (
  _app: App,
  _options: { context: 'consent' | 'login' | 'settings' | 'activation' },
) =>
  plainPage({
    key: 'privacy',
    title: tx('隐私政策', 'Privacy Policy'),
    text: t('privacy_consent_summary'),
    back: 'root.back',
  })

export const consentActions: ActionTable = {
  'consent.agree'(app) {
    localStore.agreePrivacyPolicy(app.BUILD.PRIVACY_POLICY_VERSION, new Date().toISOString())
    Object.assign(app.state, { loginPrivacyAccepted: true, needsPrivacyConsent: false })
    app.navDirection = 'forward'
    app.render()
  },
}
