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

const hourMinute = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const
export const timeOfDay = (instant: string) => formatBeijing(instant, hourMinute)

export function greetingWord(now: number) {
  const hour = new Date(now + 8 * 3_600_000).getUTCHours()
  if (hour < 11) return '早上好，'
  if (hour < 14) return '中午好，'
  return hour < 18 ? '下午好，' : '晚上好，'
}
