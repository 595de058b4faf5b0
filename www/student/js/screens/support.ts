import { t, tx } from '../i18n'
import type { ActionTable, App, SubScreenParams } from '../shell/contract'
import { plainPage } from './plain-page'

const page = (key: string, title: string, text: string) => plainPage({ key, title, text, back: 'root.back' })

export const renderHelpCenter = (_app: App, _params: SubScreenParams) =>
  page(
    'help',
    t('profile_help_center'),
    tx('常见问题的解答会出现在这里。', 'Answers to common questions will appear here.'),
  )

export const renderFeedback = (_app: App, _params: SubScreenParams) =>
  page('feedback', t('profile_feedback'), tx('你可以在这里反馈问题。', 'You can report a problem here.'))

export const renderAbout = (app: App, _params: SubScreenParams) =>
  page('about', t('profile_about'), `${t('profile_version')} ${app.BUILD.VERSION_NAME}`)

export const renderChangelog = (app: App, _params: SubScreenParams) =>
  page('changelog', t('changelog_title'), app.BUILD.VERSION_NAME)

export const supportActions: ActionTable = {}
