import { t, tx } from '../i18n'
import type { ActionTable, App } from '../shell/contract'
import { plainPage } from './plain-page'

export const renderCheckIn = (_app: App) =>
  plainPage({
    key: 'checkin',
    title: t('navigation_checkin'),
    text: tx('运动打卡会从这里开始。', 'Exercise check-ins will start here.'),
  })

export const checkinActions: ActionTable = {}
export const checkinBackInterceptor = (_app: App) => false
export function checkinTick(_app: App) {}
export function attachDraftVideoPreview(_app: App) {}
export async function restoreCheckinContinuity(_app: App, _current: () => boolean) {}
export async function resumeCheckinContinuity(_app: App) {}
