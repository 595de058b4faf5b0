import { useEffect, useState } from 'react'
import { dateLocale } from '../words/language'
import { campusClock, readInstant } from './business-time'

/** The present moment, taken again every half minute. */
export function useNow(period = 30_000) {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), period)
    return () => clearInterval(timer)
  }, [period])
  return now
}

/** Formats an instant by the campus's clock, in the language of the page; empty when it can't be read. */
export function formatBeijing(instant: number | string, options: Intl.DateTimeFormatOptions) {
  const time = typeof instant === 'string' ? readInstant(instant) : instant
  if (Number.isNaN(time)) return ''
  return new Intl.DateTimeFormat(dateLocale(), { ...options, timeZone: 'Asia/Shanghai' }).format(time)
}

// The first view reckons for itself: a phone's formats take long to wake.

/** "HH:MM"; empty when the instant can't be read. */
export function timeOfDay(instant: number | string) {
  const date = campusClock(instant)
  return Number.isNaN(date.getTime()) ? '' : date.toISOString().slice(11, 16)
}

/** "10/14", in English "14/10"; empty when the instant can't be read. */
export function monthDay(instant: number | string) {
  const date = campusClock(instant)
  if (Number.isNaN(date.getTime())) return ''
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
