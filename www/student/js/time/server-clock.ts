/** Below this a device's clock counts as right. */
const TOLERANCE = 60_000

let ahead = 0

/** Every answer of the backend says what time it is there. */
export function noteServerTime(date: string | null | undefined) {
  const difference = Date.parse(date ?? '') - Date.now()
  if (!Number.isNaN(difference)) ahead = Math.abs(difference) > TOLERANCE ? difference : 0
}

/** The time by which codes and invitations end, also on a phone whose clock is hours off. */
export const serverNow = () => Date.now() + ahead
