/** A day of lessons. */
export interface TeachingDay {
  week: number
  /** Whose lessons are held: 1 is Monday, 7 is Sunday. */
  weekday: number
  makeup: boolean
}

/** First term of 2026/27; both days belong to the week. */
export const ACADEMIC_CALENDAR_WEEKS = [
  { firstDay: '2026-09-01', lastDay: '2026-09-05', week: 1 },
  { firstDay: '2026-09-06', lastDay: '2026-09-12', week: 2 },
  { firstDay: '2026-09-13', lastDay: '2026-09-19', week: 3 },
  { firstDay: '2026-09-20', lastDay: '2026-09-26', week: 4 },
  { firstDay: '2026-09-27', lastDay: '2026-10-10', week: 5 },
  { firstDay: '2026-10-11', lastDay: '2026-10-17', week: 6 },
  { firstDay: '2026-10-18', lastDay: '2026-10-24', week: 7 },
  { firstDay: '2026-10-25', lastDay: '2026-10-31', week: 8 },
  { firstDay: '2026-11-01', lastDay: '2026-11-07', week: 9 },
  { firstDay: '2026-11-08', lastDay: '2026-11-14', week: 10 },
  { firstDay: '2026-11-15', lastDay: '2026-11-21', week: 11 },
  { firstDay: '2026-11-22', lastDay: '2026-11-28', week: 12 },
  { firstDay: '2026-11-29', lastDay: '2026-12-05', week: 13 },
  { firstDay: '2026-12-06', lastDay: '2026-12-11', week: 14 },
]

export const HOLIDAYS = [
  ['2026-09-25', '2026-09-27'],
  ['2026-10-01', '2026-10-07'],
] as const
export const READING_WEEK = 8

/** Days that follow the timetable of another weekday. */
export const MAKEUP_DAYS: Record<string, TeachingDay> = {
  '2026-09-20': { week: 4, weekday: 5, makeup: true },
  '2026-10-10': { week: 5, weekday: 1, makeup: true },
}
