/*
 * Renders a button that leads from the home screen back into a live exercise, and nothing when
 * none is live. Name, icon, phase and elapsed time are taken from the session once, at the moment
 * of the call.
 */
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import { type ExerciseSessionMirror, formatTimer, isLive, sessionDurationMs, sessionKey } from './session'
import { SPORT_OPTIONS } from './sports-catalog'

/** The way back into an exercise, above the tabs of the home screen. */
export function renderExerciseReturn(session: ExerciseSessionMirror | null, owner: string) {
  // Past this check the session is not null, and its phase is used as a key of the three labels
  // below.
  if (!isLive(session)) return ''
  const { phase, details } = session
  // May find nothing; then the generic name and the icon sport-other stand in. A custom name wins
  // over the catalog.
  const sport = SPORT_OPTIONS.find(({ value }) => value === details.sportType)
  const name = details.customSportName || (sport ? tx(sport.zh, sport.en) : tx('本次运动', 'Exercise'))
  const state = {
    active: tx('运动中 · 返回运动', 'Active · Return'),
    paused: tx('已暂停 · 返回运动', 'Paused · Return'),
    finished: tx('已结束 · 返回查看', 'Ended · View details'),
  }[phase]
  const root = data({
    checkinPage: 'home',
    checkinPhase: phase,
    checkinSession: sessionKey(session),
    checkinOwner: owner,
  })
  return html`<div class="exercise-return" ${root}><button type="button" ${data({ action: 'root.tab', tab: 'checkin' })}>
    ${icon(sport?.icon ?? 'sport-other', 20)}
    <span class="ui-grow"><b class="ellipsis" ${data({ checkinMotion: 'sport' })}>${name}</b><small class="ellipsis">${state}</small></span>
    <span class="num" data-dashboard-duration ${data({ checkinMotion: 'timer' })}>${formatTimer(sessionDurationMs(session))}</span>
    ${icon('chevron-right', 20)}
  </button></div>`
}
