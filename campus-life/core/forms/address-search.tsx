import { type KeyboardEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { isComposing } from '../layers/use-escape'
import { useWantedLocation } from '../moving/navigation-router'
import { translate } from '../words/language'
import { SearchBox } from './search-box'

const PAUSE = 250

/**
 * A text that stands in the address, where the page reads it. The field holds its own, so no letter is lost;
 * the address follows after a pause, on Enter and when the field is left, but never amid a word being composed.
 * Other words take the keys named in `restarts` out of the address, for instance the page of the list.
 */
export function useAddressText(key = 'q', restarts: string[] = []) {
  const page = useLocation()
  const wanted = useWantedLocation()
  const { pathname, search, hash, state } = wanted.pathname === page.pathname ? wanted : page
  const navigate = useNavigate()
  const inAddress = new URLSearchParams(search).get(key) ?? ''
  const [text, setText] = useState(inAddress)
  const [words, setWords] = useState(inAddress)
  const written = useRef(inAddress)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)

  const write = useEffectEvent((next: string) => {
    clearTimeout(timer.current)
    const query = new URLSearchParams(search)
    if (next.trim()) query.set(key, next.trim())
    else query.delete(key)
    written.current = next.trim()
    if (written.current === inAddress) return
    for (const restarted of restarts) query.delete(restarted)
    navigate({ pathname, search: query.toString(), hash }, { replace: true, state })
  })

  useEffect(() => {
    if (inAddress === written.current) return
    written.current = inAddress // somebody went back, or a link chose other words
    setText(inAddress)
    setWords(inAddress)
  }, [inAddress])
  useEffect(() => () => clearTimeout(timer.current), [])

  function change(next: string, isWhole = true) {
    setText(next)
    clearTimeout(timer.current)
    if (!isWhole) return
    setWords(next)
    timer.current = setTimeout(() => write(next), PAUSE)
  }

  return {
    text,
    /** The text without a word that is still being composed: a list on this device can follow it at once. */
    words,
    /** Changes the text and the address at once, for instance to nothing. */
    set(next: string) {
      setText(next)
      setWords(next)
      write(next)
    },
    /** For an `<input>`. */
    field: {
      value: text,
      onChange: ({ target, nativeEvent }: React.ChangeEvent<HTMLInputElement>) =>
        change(target.value, !(nativeEvent as InputEvent).isComposing),
      onCompositionEnd: ({ currentTarget }: React.CompositionEvent<HTMLInputElement>) =>
        change(currentTarget.value),
      onKeyDown(event: KeyboardEvent) {
        if (event.key === 'Enter' && !isComposing(event.nativeEvent)) write(text)
      },
      onBlur: () => write(text),
    },
  }
}

/** The search of a list whose words stand in the address. */
export function AddressSearch({
  label,
  placeholder = label,
  param,
  restarts,
  className = 'is-sunk',
}: {
  label: string
  placeholder?: string
  /** The key in the address; `q` unless said otherwise. */
  param?: string
  /** Keys that other words take out of the address, such as the page of the list. */
  restarts?: string[]
  className?: string
}) {
  const { text, set, field } = useAddressText(param, restarts)
  return (
    <SearchBox
      className={className}
      text={text}
      onClear={() => set('')}
      clearLabel={translate('清除搜索词')}
      aria-label={translate(label)}
      placeholder={translate(placeholder)}
      {...field}
    />
  )
}
