/*
 * Draws the about page and the changelog, and joins them with the help and feedback screens for
 * import from one place. Both pages take the version name from the app's BUILD. The about page's
 * button opens the changelog as a sub-screen, and the back actions of both go through
 * app.handleBack instead of closing a screen themselves.
 */
import '../../css/screens/services.css'
import '../../css/screens/support.css'
import { t } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import type { ActionTable, App } from '../shell/contract'
import { feedbackActions } from './feedback'
import { helpActions } from './help'
import { backButton } from './way-back'

export { feedbackBackInterceptor, renderFeedback } from './feedback'
export { renderHelpCenter } from './help'

export const renderAbout = ({ BUILD }: App) => html`<div class="service-page" data-scroll-key="about">
    ${backButton('support.back')}
    <h1 class="headline-small">${t('profile_about')}</h1>
    <section class="about-app"><h2 class="title-medium">${t('app_name')}</h2><p class="muted">${t('profile_version')} ${BUILD.VERSION_NAME}</p></section>
    <button type="button" class="about-news" data-action="support.openChangelog">${icon('refresh')}<span class="ui-grow">${t('profile_changelog')}</span>${icon('chevron-right')}</button>
  </div>`

/**
 * Each entry completes a translation key: 'core' is looked up as changelog_feature_core. A new
 * entry therefore needs a text under its key, and the order here is the order of the list.
 */
const news = ['core', 'support', 'offline'] as const

export const renderChangelog = ({ BUILD }: App) => html`<div class="service-page" data-scroll-key="changelog">
    ${backButton('support.changelogBack')}
    <h1 class="headline-small">${t('changelog_title')}</h1>
    <section class="about-app"><h2 class="title-medium">${BUILD.VERSION_NAME}</h2><p class="muted">${t('changelog_initial_release')}</p>
      <ul>${news.map((feature) => html`<li>${t(`changelog_feature_${feature}`)}</li>`)}</ul>
    </section>
  </div>`

export const supportActions: ActionTable = {
  ...helpActions,
  ...feedbackActions,
  'support.back': (app) => app.handleBack(),
  'support.openChangelog': (app) => app.openSub('changelog'),
  'support.changelogBack': (app) => app.handleBack(),
}
