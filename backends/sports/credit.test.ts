/*
 * Checks what an exercise is worth at the edges of the class rules, and where a week starts.
 */
import { expect, test } from 'vitest'
import { creditOf, weekOf } from './credit'

const rules = {
  published_at: '2026-09-01',
  minimum_minutes: 20,
  maximum_minutes: 60,
  weekly_limit: 5,
  daily_limit: 1,
}

// 19.9 minutes are cut to 19 and fall short; 75 are capped at 60. A full week still credits, with
// zero seconds.
test.each([
  { minutes: 19.9, today: 0, thisWeek: 0, credit: { outcome: 'tooShort' } },
  { minutes: 20, today: 0, thisWeek: 4, credit: { outcome: 'credited', seconds: 1200 } },
  { minutes: 75, today: 0, thisWeek: 0, credit: { outcome: 'credited', seconds: 3600, eligibleMinutes: 60 } },
  { minutes: 30, today: 1, thisWeek: 1, credit: { outcome: 'dailyLimit' } },
  { minutes: 30, today: 0, thisWeek: 5, credit: { seconds: 0, reason: 'WEEKLY_LIMIT_REACHED' } },
])('$minutes minutes after $today today and $thisWeek this week', ({ minutes, credit, ...before }) => {
  expect(creditOf(minutes * 60, rules, before)).toMatchObject(credit)
})

test('a week begins on Monday', () => {
  // The 15th is a Sunday and belongs to the Monday six days before.
  expect(['2026-11-15', '2026-11-16', '2026-11-22'].map(weekOf)).toEqual([
    '2026-11-09',
    '2026-11-16',
    '2026-11-16',
  ])
})
