import { useEffect, useState } from 'react'
import { dateLocale } from '../core'

/** The present moment, taken again every half minute. */
export function useNow(period = 30_000) {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), period)
    return () => clearInterval(timer)
  }, [period])
  return now
}

/** Formats an instant by the campus's clock, in the language of the page. */
export const formatBeijing = (instant: number | string, options: Intl.DateTimeFormatOptions) =>
  new Intl.DateTimeFormat(dateLocale(), { ...options, timeZone: 'Asia/Shanghai' }).format(new Date(instant))

/** The campus's clock as if it were UTC. The first view reckons with it: a phone's formats take long to wake. */
const campusClock = (instant: number | string) => new Date(new Date(instant).getTime() + 8 * 3_600_000)

export const timeOfDay = (instant: string) => campusClock(instant).toISOString().slice(11, 16)

export function monthDay(instant: string) {
  const date = campusClock(instant)
  const parts = [date.getUTCMonth() + 1, date.getUTCDate()]
  return (dateLocale() === 'zh-CN' ? parts : parts.reverse()).join('/')
}

const weekdays = {
  'zh-CN': ['周日', '周一', '周二', '周三', '周四', '周五', '周六'],
  'en-GB': ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'],
}
const months = 'January February March April May June July August September October November December'

/** Today as a heading: the date, then the day of the week. */
export function dayWords(now: number) {
  const date = campusClock(now)
  const locale = dateLocale()
  const day = date.getUTCDate()
  return {
    date:
      locale === 'zh-CN'
        ? `${date.getUTCMonth() + 1}月${day}日`
        : `${day} ${months.split(' ')[date.getUTCMonth()]}`,
    weekday: weekdays[locale][date.getUTCDay()]!,
  }
}

export function greetingWord(now: number) {
  const hour = campusClock(now).getUTCHours()
  if (hour < 11) return '早上好，'
  if (hour < 14) return '中午好，'
  return hour < 18 ? '下午好，' : '晚上好，'
}
