import { type ChangeEvent, type CompositionEvent, useState } from 'react'

/** The text of a search, and its words: those follow each letter, but never amid a word that is being composed. */
export function useSearchWords(onWords: () => void) {
  const [text, setText] = useState('')
  const [words, setWords] = useState('')
  const take = (next: string) => {
    setWords(next)
    onWords()
  }
  return {
    text,
    words,
    clear() {
      setText('')
      take('')
    },
    field: {
      value: text,
      onChange({ target, nativeEvent }: ChangeEvent<HTMLInputElement>) {
        setText(target.value)
        if (!(nativeEvent as InputEvent).isComposing) take(target.value)
      },
      onCompositionEnd: ({ currentTarget }: CompositionEvent<HTMLInputElement>) => take(currentTarget.value),
    },
  }
}
