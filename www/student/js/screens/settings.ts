/*
 * Draws the settings page and answers its rows and switches. Theme and language are read anew at
 * each drawing, while app.ui tells whether a preference is being saved or has failed. Most rows
 * open a sub-screen, some of them after dropping what was left there, whereas feedback keeps its
 * draft. Logging out takes two steps: the row only opens a dialog, and the dialog's button carries
 * the action that logs out.
 */
import { getLanguage, t, tx } from '../i18n'
import { icon } from '../icons'
import { html, type Markup } from '../markup'
import { data } from '../shell/attributes'
import type { ActionTable, App, SubScreenName } from '../shell/contract'
import { localStore, type ThemeMode } from '../store'
import { segmented, userFacingErrorPanel } from '../ui'
import { backButton } from './way-back'

const navigationRow = (title: string, iconName: string, action: string) =>
  html`<button type="button" class="settings-row" ${data({ action })}>${icon(iconName)}<span>${title}</span>${icon('chevron-right', 22)}</button>`

const choice = (title: string, options: Markup, hint: string) =>
  html`<div class="choice" role="group" aria-label="${title}"><b>${title}</b>${options}<p>${hint}</p></div>`

/**
 * Names the segment to mark as busy while a preference is being saved: with 'zh' in force, that is
 * 'en'. This works only as long as there are exactly two languages.
 */
const otherLanguage = () => (getLanguage() === 'en' ? 'zh' : 'en')

/** What belongs to an account that hasn't been read yet is neither shown nor changed. */
const accountPart = () =>
  html`<section class="settings-part"><h2>${t('profile_account_security')}</h2>
      ${navigationRow(t('profile_login_contacts'), 'email', 'profile.openBinding')}
      ${navigationRow(tx('注销账户', 'Delete account'), 'delete', 'profile.openAccountDeletion')}
    </section>`

/**
 * The account section hangs on the student's id. An empty id makes the && yield an empty string,
 * so nothing is drawn there, while preferences, help and logout stay within reach.
 */
export const renderSettings = ({ ui, state }: App) =>
  html`<div class="service-page" data-scroll-key="settings">
    ${backButton('profile.settingsBack')}
    <h1 class="headline-small">${t('profile_settings')}</h1>
    ${state.workspace.student.id && accountPart()}
    <section class="settings-part"><h2>${t('profile_preferences')}</h2>
      ${choice(
        t('profile_appearance'),
        segmented({
          items: [
            { value: 'light', label: t('theme_light') },
            { value: 'dark', label: t('theme_dark') },
            { value: 'system', label: t('theme_system') },
          ],
          selected: localStore.getThemeMode(),
          action: 'profile.theme',
        }),
        t('profile_appearance_hint'),
      )}
      ${choice(
        t('profile_language'),
        segmented({
          items: [
            { value: 'zh', label: t('profile_chinese') },
            { value: 'en', label: t('profile_english') },
          ],
          selected: getLanguage(),
          action: 'profile.language',
          busy: ui.preferenceSaving ? otherLanguage() : null,
        }),
        t('profile_language_hint'),
      )}
      ${userFacingErrorPanel(ui.preferenceError, { compact: true })}
    </section>
    <section class="settings-part"><h2>${t('profile_help_support')}</h2>
      ${navigationRow(t('profile_help_center'), 'help-outline', 'profile.openHelp')}
      ${navigationRow(t('profile_privacy'), 'policy', 'profile.openPrivacy')}
      ${navigationRow(t('profile_feedback'), 'feedback', 'profile.openFeedback')}
      ${navigationRow(t('profile_about'), 'info-outline', 'profile.openAbout')}
    </section>
    <section class="settings-part">${navigationRow(t('profile_logout'), 'logout', 'profile.logoutConfirm')}</section>
  </div>`

/** Opens a screen without what was left in it before. */
function openAfresh(app: App, screen: SubScreenName) {
  // Relies on the screen's state being kept in app.ui under the screen's own name. It must go
  // before the opening, or the screen would start from the old values.
  Reflect.deleteProperty(app.ui, screen)
  app.openSub(screen)
}

export const settingsActions: ActionTable = {
  'profile.settingsBack': (app) => app.closeSub(),
  'profile.openBinding': (app) => openAfresh(app, 'binding'),
  'profile.openAccountDeletion': (app) => openAfresh(app, 'accountDeletion'),
  'profile.openHelp': (app) => openAfresh(app, 'help'),
  /** What was written but not sent waits here. */
  'profile.openFeedback'(app) {
    const { feedback } = app.ui
    // Only these fields are reset. Object.assign changes the existing object in place, so whatever
    // else it holds, the draft included, survives. On a first visit there is no object yet and
    // nothing to reset.
    const afresh = { tab: 'new', isHeld: false, error: null, success: null, preview: null }
    if (feedback) Object.assign(feedback, afresh)
    app.openSub('feedback')
  },
  'profile.openPrivacy': (app) => app.openSub('privacy'),
  'profile.openAbout': (app) => app.openSub('about'),
  'profile.theme': (app, element) => app.setThemeMode(element.dataset.value as ThemeMode),
  'profile.language'(app, element) {
    // Anything but 'en' counts as 'zh', so a missing value can't pass an unknown language on.
    const language = element.dataset.value === 'en' ? 'en' : 'zh'
    // Choosing the language already in force does nothing. Otherwise the result of the change is
    // handed back to the caller.
    if (language !== getLanguage()) return app.setAppLanguage(language)
  },
  'profile.logoutConfirm': (app) =>
    app.showDialog({
      title: t('profile_logout'),
      body: t('profile_logout_confirmation_message'),
      buttons: [
        { label: t('common_cancel'), action: 'dialog.close' },
        { label: t('profile_logout'), action: 'profile.logout' },
      ],
    }),
  'profile.logout'(app) {
    // The confirming dialog is still in the state when its button is pressed. It is cleared first,
    // so it doesn't outlast the logout.
    app.state.dialog = null
    app.logout()
  },
}
