import { DAY, noonOf, shanghaiDateKey, shanghaiWeekday } from './business-time'

const LABELS = ['一', '二', '三', '四', '五', '六', '日']

/** Monday to Sunday of the week that the campus is in. */
export function currentWeek(now = Date.now()) {
  const monday = noonOf(shanghaiDateKey(now)) - (shanghaiWeekday(now) - 1) * DAY
  return LABELS.map((label, index) => {
    const key = shanghaiDateKey(monday + index * DAY)
    return { key, number: Number(key.slice(-2)), label }
  })
}
