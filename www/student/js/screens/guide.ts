import { tx } from '../i18n'
import type { ActionTable, App } from '../shell/contract'
import { localStore } from '../store'
import { actionButton } from '../ui'
import { plainPage } from './plain-page'

const page = (title: string, text: string) =>
  plainPage({
    key: 'guide',
    title,
    text,
    actions: actionButton({
      label: tx('继续', 'Continue'),
      iconName: null,
      action: 'guide.continue',
      filled: true,
    }),
  })

export const renderPreLoginGuide = (_app: App) =>
  page(
    tx('加入课程', 'Join your course'),
    tx('扫描老师的二维码，就能加入体育课程。', 'Scan your teacher’s QR code to join your PE course.'),
  )

export const renderPostEnrollmentGuide = (_app: App) =>
  page(
    tx('开始打卡', 'Start checking in'),
    tx(
      '运动、拍照、提交，老师确认后计入时长。',
      'Exercise, take photos and submit; hours count once confirmed.',
    ),
  )

export const guideActions: ActionTable = {
  'guide.continue'(app) {
    if (app.state.authenticated) {
      localStore.markPostEnrollmentGuideCompleted(app.state.workspace.student.id)
      app.state.postEnrollmentGuideCompleted = true
    } else {
      localStore.markPreLoginCourseGuideCompleted()
      app.state.preLoginGuideCompleted = true
    }
    app.navDirection = 'forward'
    app.render()
  },
}

export const guideBackInterceptor = (_app: App) => false
export function attachGuideSwipe(_app: App) {}
