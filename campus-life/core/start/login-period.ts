export const LOGIN_PERIOD = { utcOffsetHours: 8, dayStarts: 6, nightStarts: 18 }

/** Night falls on the campus, whatever the zone of the device. */
export function isLoginNight(now = Date.now(), { utcOffsetHours, dayStarts, nightStarts } = LOGIN_PERIOD) {
  const hour = new Date(now + utcOffsetHours * 3_600_000).getUTCHours()
  return hour < dayStarts || hour >= nightStarts
}
