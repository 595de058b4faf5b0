import { useState } from 'react'
import { SearchBox } from '../core'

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

  function type(next: string, isComposing = false) {
    setText(next)
    if (!isComposing) onWords(next)
  }

  return (
    <SearchBox
      text={text}
      onClear={() => type('')}
      clearLabel={clearLabel}
      maxLength={100}
      aria-label={label}
      placeholder={placeholder}
      value={text}
      onChange={({ target, nativeEvent }) => type(target.value, (nativeEvent as InputEvent).isComposing)}
      onCompositionEnd={({ currentTarget }) => type(currentTarget.value)}
    />
  )
}
