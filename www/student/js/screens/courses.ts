import { t, tx } from '../i18n'
import type { ActionTable, App } from '../shell/contract'
import { plainPage } from './plain-page'

declare module '../shell/contract' {
  interface ScreenStates {
    /** Dropped when the student switches to another class. */
    courses?: CoursesState
  }
}

interface CoursesState {
  /** The class whose page is open. */
  selectedCourseId: string | null
}

export const renderCourses = (_app: App) =>
  plainPage({
    key: 'courses',
    title: t('navigation_courses'),
    text: tx('你的体育课程会出现在这里。', 'Your PE courses will appear here.'),
  })

export const coursesActions: ActionTable = {}
export const coursesBackInterceptor = (_app: App) => false
