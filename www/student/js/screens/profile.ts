import { t, tx } from '../i18n'
import type { ActionTable, App } from '../shell/contract'
import { esc, tonalButton } from '../ui'
import { plainPage } from './plain-page'

const logout = () => tonalButton({ label: t('profile_logout'), iconName: null, action: 'profile.logout' })

export const renderProfile = ({ state }: App) =>
  plainPage({
    key: 'profile',
    title: t('profile_heading'),
    text: esc(`${state.workspace.student.name} ${state.workspace.student.id}`),
    actions: logout(),
  })

export const renderRequiredProfile = (_app: App) =>
  plainPage({
    key: 'required-profile',
    title: tx('完善个人资料', 'Complete your details'),
    text: tx('学校需要你更新资料。', 'The school needs you to update your details.'),
    actions: logout(),
  })

const subPage = (key: string, title: string, text: string) =>
  plainPage({ key, title, text, back: 'root.back' })

export const renderAccountDetails = (_app: App) =>
  subPage(
    'account',
    t('profile_account_details'),
    tx('你的学籍与课程信息。', 'Your student and course details.'),
  )

export const renderSettings = (_app: App) =>
  subPage('settings', t('profile_settings'), tx('外观、语言与账号。', 'Appearance, language and account.'))

export const renderAccountDeletion = (_app: App) =>
  subPage(
    'account-deletion',
    tx('删除账号', 'Delete account'),
    tx('删除后无法恢复。', 'A deleted account cannot be restored.'),
  )

export const profileActions: ActionTable = {
  'profile.logout': (app) => app.logout(),
}
