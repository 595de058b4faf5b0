import { tx } from '../i18n'
import type { ActionTable, App, SubScreenParams } from '../shell/contract'
import { plainPage } from './plain-page'

const page = (key: string, title: string, text: string) => plainPage({ key, title, text, back: 'root.back' })

export const renderScanJoin = (_app: App, _options: { preLogin: boolean }) =>
  page(
    'scan',
    tx('加入课程', 'Join course'),
    tx('将老师提供的二维码对准扫描框。', 'Align the teacher’s QR code in the frame.'),
  )

export const renderEnterInviteCode = (_app: App) =>
  page(
    'enter-code',
    tx('输入邀请码', 'Enter invitation code'),
    tx('请输入老师提供的邀请码。', 'Enter the code from your teacher.'),
  )

export const renderCourseJoinConfirm = (_app: App, _params: SubScreenParams) =>
  page(
    'join-confirm',
    tx('确认课程信息', 'Confirm course information'),
    tx('核对课程后即可加入。', 'Check the course, then join.'),
  )

export const renderJoinRequestStatus = (_app: App, _params: SubScreenParams) =>
  page(
    'join-status',
    tx('加入申请', 'Join request'),
    tx('暂时无法获取申请状态', 'Unable to load request status'),
  )

export function openInviteLink(app: App, _code: string) {
  if (app.state.authenticated) app.openSub('scan')
  else {
    app.state.showScanJoin = true
    app.render()
  }
}

export const joinActions: ActionTable = {}
export const joinBackInterceptor = (_app: App) => false
export function attachScanCamera(_app: App) {}
