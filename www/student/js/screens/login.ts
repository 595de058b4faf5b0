import { t, tx } from '../i18n'
import { localPreviewEnabled } from '../local-preview'
import type { ActionTable, App } from '../shell/contract'
import { actionButton } from '../ui'
import { plainPage } from './plain-page'

export const renderLogin = (_app: App) =>
  plainPage({
    key: 'login',
    title: t('login_title'),
    text: t('login_subtitle'),
    actions: [
      actionButton({
        label: t('login_email_button'),
        iconName: 'email',
        action: 'login.email',
        filled: true,
      }),
      localPreviewEnabled() &&
        actionButton({
          label: tx('直接进入本地预览', 'Enter local preview'),
          iconName: null,
          action: 'login.localReview',
        }),
    ]
      .filter(Boolean)
      .join(''),
  })

export const loginActions: ActionTable = {
  'login.email'(app) {
    app.state.showEmailLogin = true
    app.navDirection = 'forward'
    app.render()
  },
  'login.localReview': (app) => app.enterLocalPreview(),
}
