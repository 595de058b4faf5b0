/*
 * Enrols one person among the sports newcomers and gives her three finished exercise sessions on
 * past days.
 */
import { beijing } from '../../core/clock'
import type { Campus } from '../campus'
import { sessionsOf } from '../movement/exercise'
import { sportsNewcomers } from '../movement/newcomers'

const minute = 60_000

/** 许安然 has no sports class, but walks. */
export function seed(campus: Campus) {
  sportsNewcomers(campus).add('xu-anran')
  const walks: [sport: string, day: number, time: string, minutes: number][] = [
    ['环湖健走', -2, '18:40', 42.3],
    ['羽毛球', -5, '20:05', 65],
    ['晨跑', -9, '06:50', 24.6],
  ]
  for (const [index, [sport, day, time, minutes]] of walks.entries()) {
    // Sessions are appended straight to the list that sessionsOf returns. Minutes may be
    // fractions: 42.3 becomes 2,538,000 milliseconds.
    sessionsOf(campus, 'xu-anran').push({
      id: `exercise-xu-${index + 1}`,
      version: 3,
      sport,
      status: 'finished',
      elapsedMs: minutes * minute,
      startedAt: beijing(campus.clock.now(), day, time),
    })
  }
}
