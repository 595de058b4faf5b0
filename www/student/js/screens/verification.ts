import { t } from '../i18n'
import type { ActionTable, App } from '../shell/contract'
import { plainPage } from './plain-page'

export const renderVerificationLogin = (_app: App, _options: { method: 'email' }) =>
  plainPage({
    key: 'email-login',
    title: t('login_verification_email_title'),
    text: t('login_verification_email_subtitle'),
    back: 'root.back',
  })

export const verificationActions: ActionTable = {}
