import type { KeyboardEvent } from 'react'
import { isComposing, LoadingText, translate } from '../../core'

/** Enter in a search that stands within a form must not send that form. */
export const keepForm = (event: KeyboardEvent) => {
  if (event.key === 'Enter' && !isComposing(event.nativeEvent)) event.preventDefault()
}

interface TabProps<Name extends string> {
  name: Name
  current: string
  label: string
  onOpen(name: Name): void
}

export const TabButton = <Name extends string>({ name, current, label, onOpen }: TabProps<Name>) => (
  <button type="button" aria-pressed={name === current} onClick={() => onOpen(name)}>
    {translate(label)}
  </button>
)

/** Progress speaks for itself; a failure offers another try. */
export function StatusLine({ text, onRetry }: { text: string; onRetry(): void }) {
  if (!text) return null
  return (
    <p className="place-status" role="status">
      <LoadingText value={translate(text)} />
      {/* stays Chinese: how notices of progress begin */}
      {!text.startsWith('正在') && (
        <button type="button" className="ui-btn is-small" onClick={onRetry}>
          {translate('重试')}
        </button>
      )}
    </p>
  )
}
