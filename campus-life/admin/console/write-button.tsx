import { type ReactNode, useEffect, useRef } from 'react'
import { isFocusLost } from '../../core'

/**
 * Sends the form of a drawer. After a refusal the keyboard is on it again, or on the box that has to be ticked anew.
 */
export function WriteButton({
  form,
  busy,
  waiting,
  disabled = false,
  isDanger = false,
  children,
}: {
  form: string
  busy: boolean
  waiting: string
  disabled?: boolean
  isDanger?: boolean
  children: ReactNode
}) {
  const wasBusy = useRef(false)
  useEffect(() => {
    if (wasBusy.current && !busy && disabled && isFocusLost()) {
      document.getElementById(form)?.querySelector<HTMLElement>('.ui-check:not(:checked)')?.focus()
    }
    wasBusy.current = busy
  })
  return (
    <button
      type="submit"
      form={form}
      className={`ui-btn is-wide ${isDanger ? 'is-danger' : 'is-primary'}`}
      disabled={busy || disabled}
      aria-busy={busy || undefined}
    >
      {busy ? waiting : children}
    </button>
  )
}
