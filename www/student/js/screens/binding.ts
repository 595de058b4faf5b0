import { tx } from '../i18n'
import type { ActionTable, App } from '../shell/contract'
import { plainPage } from './plain-page'

export const renderContactBinding = (
  _app: App,
  { mode }: { mode: 'requiredActivation' | 'manageContacts' },
) =>
  plainPage({
    key: `binding-${mode}`,
    title: mode === 'manageContacts' ? tx('修改邮箱', 'Change email') : tx('验证邮箱', 'Verify email'),
    text: tx(
      '绑定学校登记邮箱，用于身份验证及重要通知。',
      'Bind the email registered with your school for identity checks and important notices.',
    ),
    back: mode === 'manageContacts' ? 'root.back' : undefined,
  })

export const renderActivationHelp = (_app: App) =>
  plainPage({
    key: 'binding-help',
    title: tx('需要帮助', 'Help'),
    text: tx('请联系学校体育教学部。', 'Contact the sports office.'),
    back: 'root.back',
  })

export const bindingActions: ActionTable = {}
