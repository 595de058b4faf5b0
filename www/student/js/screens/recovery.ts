import { tx } from '../i18n'
import type { ActionTable } from '../shell/contract'
import { plainPage } from './plain-page'

export const renderRecoveryRequest = () =>
  plainPage({
    key: 'recovery',
    title: tx('邮箱登录帮助', 'Email sign-in help'),
    text: tx('请联系学校体育教学部核验身份。', 'Contact the sports office to verify your identity.'),
    back: 'root.back',
  })

export const recoveryActions: ActionTable = {}
