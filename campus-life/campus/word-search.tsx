import { useRef, useState } from 'react'
import { Icon, icons } from '../core'

/** The search of a list that stands on the page as a whole. The list waits for a word that is still being composed. */
export function WordSearch({
  label,
  placeholder = label,
  clearLabel,
  words,
  onWords,
}: {
  label: string
  placeholder?: string
  clearLabel: string
  /** What the list is narrowed to. */
  words: string
  onWords(words: string): void
}) {
  const [text, setText] = useState(words)
  const input = useRef<HTMLInputElement>(null)

  function type(next: string, isComposing = false) {
    setText(next)
    if (!isComposing) onWords(next)
  }

  return (
    <div className="ui-search is-sunk" role="search">
      <Icon of={icons.search} size={20} />
      <input
        ref={input}
        type="search"
        maxLength={100}
        autoComplete="off"
        enterKeyHint="search"
        aria-label={label}
        placeholder={placeholder}
        value={text}
        onChange={({ target, nativeEvent }) => type(target.value, (nativeEvent as InputEvent).isComposing)}
        onCompositionEnd={({ currentTarget }) => type(currentTarget.value)}
      />
      {text && (
        <button
          type="button"
          className="ui-icon-btn"
          aria-label={clearLabel}
          onClick={() => {
            type('')
            input.current?.focus()
          }}
        >
          <Icon of={icons.close} size={18} />
        </button>
      )}
    </div>
  )
}
