import { type ChangeEvent, type CompositionEvent, useRef, useState } from 'react'

const pause = 250

/** The text of a search, and its words: those follow after a pause, but never amid a word that is being composed. */
export function useSearchWords(onWords: () => void) {
  const [text, setText] = useState('')
  const [words, setWords] = useState('')
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  function take(next: string, after = pause) {
    clearTimeout(timer.current)
    timer.current = setTimeout(() => {
      setWords(next)
      onWords()
    }, after)
  }
  return {
    text,
    words,
    clear() {
      setText('')
      take('', 0)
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
