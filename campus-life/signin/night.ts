export const LOGIN_PERIOD = { utcOffsetHours: 8, dayStarts: 6, nightStarts: 18 }

/** Night falls on the campus, whatever the zone of the device. */
export function isLoginNight(now = Date.now()) {
  const hour = new Date(now + LOGIN_PERIOD.utcOffsetHours * 3_600_000).getUTCHours()
  return hour < LOGIN_PERIOD.dayStarts || hour >= LOGIN_PERIOD.nightStarts
}
