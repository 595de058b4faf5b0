/*
 * Shows the student's endurance run result: the event, who the student is, and either a confirmed
 * time, an exemption or a note that nothing is recorded. renderEnduranceScoring takes it all from
 * the workspace, and outcome turns the run's status into a main line and a hint. The screen has no
 * actions of its own beyond the back button.
 */
import { enduranceExemptionTypeForGender } from '../applications/application-form'
import { t, tx } from '../i18n'
import { html } from '../markup'
import type { App } from '../shell/contract'
import { backButton } from './way-back'

declare module '../shell/contract' {
  interface ScreenStates {
    /** Dropped to open the screen afresh. */
    endurance?: object
  }
}

/**
 * The Chinese text comes first and the English second, the order in which worded spreads them into
 * tx.
 */
const grades: Record<string, readonly [string, string]> = {
  freshman: ['大一', 'Year 1'],
  sophomore: ['大二', 'Year 2'],
  junior: ['大三', 'Year 3'],
  senior: ['大四', 'Year 4'],
}
const genders: Record<string, readonly [string, string]> = { male: ['男', 'Male'], female: ['女', 'Female'] }

/**
 * Object.hasOwn keeps a value such as 'constructor' from matching something inherited by the
 * table. A value without an entry is shown as it came.
 */
const worded = (texts: Record<string, readonly [string, string]>, value: string) =>
  Object.hasOwn(texts, value) ? tx(...texts[value]!) : value

/**
 * 'male' and 'junior' give 'Male · Year 3' in English. An empty part is filtered out, so no lone
 * separator remains.
 */
export const demographicLabel = ({ gender, gradeLevel }: { gender: string; gradeLevel: string }) =>
  [worded(genders, gender), worded(grades, gradeLevel)].filter(Boolean).join(' · ')

/** Whole seconds as 4′32″; null for anything else. */
export const formatRunTime = (seconds: number | null) =>
  Number.isInteger(seconds) && seconds! >= 0
    ? `${Math.floor(seconds! / 60)}′${String(seconds! % 60).padStart(2, '0')}″`
    : null

export function renderEnduranceScoring({ state }: App) {
  const { student, grades: result } = state.workspace
  // The event on record wins over the one derived from gender; when neither is there, both
  // distances are named.
  const run = result.enduranceRunType ?? enduranceExemptionTypeForGender(student.gender) ?? '800m / 1000m'
  const [primary, hint] = outcome(result)
  return html`<div class="service-page" data-scroll-key="endurance">
    ${backButton('services.back', false, t('common_back'))}
    <h1 class="headline-small">${t('endurance_title')}</h1>
    <section class="run-facts"><p>${t('endurance_test', run)}</p><p class="muted">${demographicLabel(student)}</p></section>
    <section class="run-result"><p class="num">${primary}</p><p class="muted">${hint}</p></section>
  </div>`
}

function outcome(result: App['state']['workspace']['grades']) {
  const none = tx('暂未记录', 'Not recorded')
  // A recorded run whose time formatRunTime rejects still reads 'Not recorded', and a missing test
  // date leaves no dangling separator.
  if (result.enduranceRunStatus === 'recorded') {
    const hint = [tx('已确认的测试用时', 'Confirmed test time'), result.enduranceTestedOn]
    return [formatRunTime(result.enduranceRunTimeSeconds) ?? none, hint.filter(Boolean).join(' · ')]
  }
  if (result.enduranceRunStatus === 'exempt') {
    return [
      tx('免测', 'Exempt'),
      tx('不记录真实用时，不产生换算分', 'No recorded time and no converted score'),
    ]
  }
  // Reached by a status that is neither 'recorded' nor 'exempt'.
  return [
    none,
    tx(
      '只显示教师已确认的项目、用时或免测。没有换算分或等级。',
      'Only the confirmed event, time, or exemption is shown. No converted scores or bands.',
    ),
  ]
}
