/*
 * Gathers the profile tab, profile form, settings and account deletion behind one import. Their
 * action tables are merged in order, so for a key present twice the later table wins.
 */
import '../../css/screens/profile.css'
import type { ActionTable } from '../shell/contract'
import { accountDeletionActions } from './account-deletion'
import { profileFormActions } from './profile-form'
import { profileTabActions } from './profile-tab'
import { settingsActions } from './settings'

export { renderAccountDeletion } from './account-deletion'
export { renderRequiredProfile } from './profile-form'
export { renderAccountDetails, renderProfile } from './profile-tab'
export { renderSettings } from './settings'

export const profileActions: ActionTable = {
  ...profileTabActions,
  ...profileFormActions,
  ...settingsActions,
  ...accountDeletionActions,
}
