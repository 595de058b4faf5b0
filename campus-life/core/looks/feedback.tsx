import type { ReactNode, Ref } from 'react'
import { useEffect, useEffectEvent, useState } from 'react'
import { translate } from '../words/language'
import { answerPress } from './answers'
import { Icon } from './icon'
import { alert } from './paths'
import { useUiLanguage } from './use-device-preferences'

/** What went wrong, beside what it is about. Without a text there is nothing. */
export function ErrorLine({
  text,
  id,
  ref,
}: {
  text: string | undefined
  id?: string
  /** Lets the line take the focus. */
  ref?: Ref<HTMLParagraphElement>
}) {
  useUiLanguage()
  if (!text) return null
  return (
    <p
      key={text}
      ref={ref ?? answerPress}
      className="ui-error"
      id={id}
      role="alert"
      tabIndex={ref ? -1 : undefined}
    >
      <Icon of={alert} size={16} />
      <span>{translate(text)}</span>
    </p>
  )
}

/** What the last command has done. It goes when another starts. */
export function useOutcome(busy: boolean) {
  const [outcome, setOutcome] = useState('')
  if (busy && outcome) setOutcome('')
  return [outcome, setOutcome] as const
}

/** What a press has done, in a quiet line: "已保存。". Without a text there is nothing. */
export function OutcomeLine({
  text,
  tone,
  children,
}: {
  text: string | undefined
  tone?: 'good'
  /** An icon before the words. */
  children?: ReactNode
}) {
  useUiLanguage()
  if (!text) return null
  return (
    <p key={text} ref={answerPress} className="ui-help" data-tone={tone} role="status">
      {children}
      <span>{translate(text)}</span>
    </p>
  )
}

/** A message across the page. Without a text there is nothing; buttons that lead on are its children. */
export function Banner({
  text,
  tone = 'info',
  icon,
  children,
}: {
  text: string | undefined
  tone?: 'info' | 'good' | 'warn' | 'bad'
  /** A path out of the icons. */
  icon?: string
  children?: ReactNode
}) {
  useUiLanguage()
  if (!text) return null
  const isUrgent = tone === 'warn' || tone === 'bad'
  return (
    <div
      key={text}
      ref={answerPress}
      className="ui-banner"
      data-tone={tone}
      role={isUrgent ? 'alert' : 'status'}
    >
      {icon && <Icon of={icon} />}
      <span>{translate(text)}</span>
      {children}
    </div>
  )
}

/** What went wrong with the last thing done on the page. */
export const LiveFeedback = ({ live }: { live: { error: string } }) => <ErrorLine text={live.error} />

interface NewErrorProps {
  live: { error: string; refresh(): void }
  text?: string
}

/**
 * For sheets upon a page: a failure from before they opened belongs to what was pressed then, and one of their own
 * goes with them.
 */
export function NewErrorLine({ live, text = live.error }: NewErrorProps) {
  const [old, setOld] = useState(text)
  if (old && old !== text) setOld('')
  const forget = useEffectEvent(() => {
    if (live.error && !old) live.refresh()
  })
  useEffect(() => () => forget(), [])
  return <ErrorLine text={old ? '' : text} />
}
