import { currentLocale, tx } from '../i18n'
import { icon } from '../icons'
import { type Content, html } from '../markup'
import { data } from '../shell/attributes'
import { OTHER_SPORT_TYPE } from './session'
import { SPORT_OPTIONS } from './sports-catalog'

export function creditTypeLabel(creditType: string) {
  if (creditType === 'course') return tx('课程相关', 'Course-related')
  return creditType === 'general' ? tx('自主运动', 'Independent exercise') : tx('系统抵扣', 'System offset')
}

export const sportOption = (value: string) => SPORT_OPTIONS.find((sport) => sport.value === value)

export function sportLabel({
  sportType,
  customSportName,
}: {
  sportType: string
  customSportName?: string | null
}) {
  if (sportType === OTHER_SPORT_TYPE) return customSportName ?? ''
  const sport = sportOption(sportType)
  return sport ? tx(sport.zh, sport.en) : sportType
}

/** The drawing of a sport, by its code or its Chinese name. */
export function sportIconName(value: string) {
  const name = value.trim()
  const sport = SPORT_OPTIONS.find((one) => one.value === name.toLowerCase() || one.zh === name)
  return sport?.icon ?? 'sport-other'
}

export const minutesText = (minutes: number) => tx(`${minutes} 分钟`, `${minutes} min`)

export const creditedMinuteText = (hours: unknown) =>
  minutesText(Math.max(0, Math.round((Number(hours) || 0) * 60)))

/** Credit as the server gave it, never from a clock of this device. */
export const authoritativeCreditedHours = ({
  creditedDurationSeconds: seconds,
}: {
  creditedDurationSeconds?: number | null
}) => (Number.isInteger(seconds) && seconds! >= 0 ? seconds! / 3600 : null)

// Days and times of an exercise follow the student's own clock

/** Each language has its format made once: that takes longer than all the rest of a page. */
function formatted(options: Intl.DateTimeFormatOptions) {
  const formats = new Map<string, Intl.DateTimeFormat>()
  return (instant: number) => {
    const locale = currentLocale()
    const format = formats.get(locale) ?? new Intl.DateTimeFormat(locale, options)
    formats.set(locale, format)
    return format.format(instant)
  }
}

const day = { year: 'numeric', month: 'short', day: 'numeric' } as const
const time = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const
export const exerciseDateTime = formatted({ ...day, ...time })
export const exerciseDate = formatted(day)
export const exerciseTime = formatted(time)

// Pieces that several of its pages show

export const summaryRow = (label: string, value: Content) =>
  html`<div class="summary-row"><span>${label}</span><span>${value}</span></div>`

export const homeButton = (isSubmitting = false) =>
  html`<button type="button" class="text-btn home-btn" data-action="checkin.leaveSession"${isSubmitting && ' disabled'}>${icon('chevron-left', 20)}${tx('返回首页', 'Home')}</button>`

/** A press lets the figure move. */
export function interactiveSportGlyph(sportType: string, size = 24, hero = false) {
  const sport = sportOption(sportType)
  const name = sport ? tx(sport.zh, sport.en) : tx('运动', 'exercise')
  const marks = data({ checkinGlyph: hero ? 'hero' : '', checkinSportKey: sportType })
  return html`<button type="button" class="line-sport-replay" ${marks} aria-label="${tx(
    `重播${name}图标动作`,
    `Replay ${name} icon animation`,
  )}" title="${tx('点击重播动作', 'Click to replay')}">${icon(sportIconName(sportType), size)}</button>`
}

/** A large number with a small unit; one that isn't known has none. */
export const figure = (value: string | number, marks: Content = '') =>
  html`<span class="num"><span ${marks}>${value}</span>${value !== '—' && html`<small>${tx('分钟', 'min')}</small>`}</span>`
