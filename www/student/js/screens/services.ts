import { t, tx } from '../i18n'
import type { ActionTable, App, SubScreenParams } from '../shell/contract'
import { plainPage } from './plain-page'

declare module '../shell/contract' {
  interface ScreenStates {
    /** Dropped when the student switches to another class. */
    exemption?: ExemptionState
  }
}

export interface ExemptionState {
  selectedId: string | null
}

const page = (key: string, title: string, text: string) => plainPage({ key, title, text, back: 'root.back' })

export const renderEnduranceScoring = (_app: App, _params: SubScreenParams) =>
  page(
    'endurance',
    t('profile_endurance'),
    tx('你的耐力跑成绩会出现在这里。', 'Your endurance run will appear here.'),
  )

export const renderExemption = (_app: App, _params: SubScreenParams) =>
  page(
    'exemption',
    t('profile_exemption'),
    tx('你的免测申请会出现在这里。', 'Your exemption applications will appear here.'),
  )

export const servicesActions: ActionTable = {}
export const servicesBackInterceptor = (_app: App) => false
