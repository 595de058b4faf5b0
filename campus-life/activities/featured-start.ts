import { dateLocale, translate } from '../core'

/** The day and time of something featured, by the clock of the device. */
export function formatFeaturedStart(start: string) {
  const time = new Date(start)
  if (Number.isNaN(time.getTime())) return translate('时间未提供')
  return new Intl.DateTimeFormat(dateLocale(), {
    month: 'long',
    day: 'numeric',
    weekday: 'short',
    hour: '2-digit',
    minute: '2-digit',
  }).format(time)
}
