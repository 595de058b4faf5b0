import { t, tx } from '../i18n'
import type { App } from '../shell/contract'
import { plainPage } from './plain-page'

export const renderGrades = (_app: App) =>
  plainPage({
    key: 'grades',
    title: t('navigation_grades'),
    text: tx('你的运动记录与进度会出现在这里。', 'Your records and progress will appear here.'),
  })
