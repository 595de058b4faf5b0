const day = 86_400_000

/** The calendar day in UTC+8, as YYYY-MM-DD. */
export const beijingDate = (instant = Date.now()) => new Date(instant + day / 3).toISOString().slice(0, 10)

export const addDays = (date: string, days: number) =>
  new Date(Date.parse(`${date}T00:00:00Z`) + days * day).toISOString().slice(0, 10)
