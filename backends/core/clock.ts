const hour = 3_600_000

/** The backends' clock. It runs with the machine's until it is set; then it stands still. */
export function createClock(fixed?: number) {
  let standsAt = fixed
  return {
    now: () => standsAt ?? Date.now(),
    iso: () => new Date(standsAt ?? Date.now()).toISOString(),
    set(at: number | undefined) {
      standsAt = at
    },
  }
}

export type Clock = ReturnType<typeof createClock>

/** The instant of a time of day in UTC+8, some days from the day of `now`: `beijing(now, 1, '19:30')` is tomorrow evening. */
export function beijing(now: number, days: number, time = '00:00') {
  const day = new Date(now + 8 * hour + days * 24 * hour).toISOString().slice(0, 10)
  return new Date(`${day}T${time}:00+08:00`).toISOString()
}

/** The calendar day in UTC+8, some days from the day of `now`. */
export const beijingDay = (now: number, days = 0) =>
  new Date(now + (8 + days * 24) * hour).toISOString().slice(0, 10)

/** Date and time in UTC+8 for a table: "2026-10-14 16:00:00". */
export const beijingTime = (instant: string) =>
  new Date(Date.parse(instant) + 8 * hour).toISOString().slice(0, 19).replace('T', ' ')
