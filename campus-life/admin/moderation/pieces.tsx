// stays Chinese: as the tools
import { useId } from 'react'
import { chooseByArrows, Icon, icons } from '../../core'
import { isCovered } from '../staff-list'

const clock = new Intl.DateTimeFormat('zh-CN', {
  dateStyle: 'short',
  timeStyle: 'medium',
  hourCycle: 'h23',
  timeZone: 'Asia/Shanghai',
})

/** Date and time by the campus's clock; what can't be read stays as it is. */
export const campusTime = (instant: string | number) => {
  const date = new Date(instant)
  return Number.isNaN(date.getTime()) ? String(instant) : clock.format(date)
}

/** The same by the clock of the device. */
export const deviceTime = (instant: string | number) =>
  new Date(instant).toLocaleString('zh-CN', { hourCycle: 'h23' })

export const RefreshButton = ({
  children,
  busy = false,
  onPress,
}: {
  children: string
  busy?: boolean
  onPress(): void
}) => (
  <button type="button" className="ui-btn is-small is-plain mod-refresh" disabled={busy} onClick={onPress}>
    <Icon of={icons.refresh} className="is-s" />
    {children}
  </button>
)

export const Reading = ({ what }: { what: string }) => (
  <p role="status" aria-busy="true">
    {`正在读取${what}…`}
  </p>
)

/** For what opens beside or above a list: it takes the focus, and comes into sight. */
export function arrive(opened: HTMLElement | null) {
  if (!opened) return
  opened.focus({ preventScroll: true })
  if (isCovered(opened) || opened.getBoundingClientRect().top > innerHeight / 2) opened.scrollIntoView()
}

/** One of a few, all in sight. */
export function Choice<Value extends string>({
  label,
  options,
  value,
  disabled,
  onChange,
}: {
  label: string
  options: Record<Value, string>
  value: Value
  disabled: boolean
  onChange(value: NoInfer<Value>): void
}) {
  const id = useId()
  return (
    <fieldset className="ui-field mod-choice" disabled={disabled}>
      <span className="label" id={id}>
        {label}
      </span>
      <div className="ui-segment" role="radiogroup" aria-labelledby={id} onKeyDown={chooseByArrows}>
        {(Object.keys(options) as Value[]).map((one) => (
          <button
            key={one}
            type="button"
            role="radio"
            aria-checked={one === value}
            tabIndex={one === value ? 0 : -1}
            onClick={() => onChange(one)}
          >
            {options[one]}
          </button>
        ))}
      </div>
    </fieldset>
  )
}

/** Pictures of a note, each leading to the whole one. */
export const Photos = ({
  addresses,
  alt,
  label,
}: {
  addresses: readonly string[]
  alt(number: number): string
  label?(number: number): string
}) =>
  addresses.length > 0 && (
    <div className="mod-photos">
      {addresses.map((address, index) => (
        <a key={address} href={address} target="_blank" rel="noreferrer" aria-label={label?.(index + 1)}>
          <img src={address} alt={alt(index + 1)} loading="lazy" />
        </a>
      ))}
    </div>
  )
