/*
 * Keeps two versions of a search: text follows each keystroke, while query follows once typing
 * pauses. SearchField shows text and reports input through search; Enter and the clear button also
 * call onEnter directly, without waiting for the timer.
 */
import { useEffect, useRef, useState } from 'react'
import { Icon, icons, isComposing, translate } from '../../core'

/**
 * In milliseconds.
 */
const pause = 220

/** What is searched for: the words in the field shortly after the last key, and those of a link at once. */
export function useSearch(inAddress: string) {
  const [text, setText] = useState(inAddress)
  const [query, setQuery] = useState(inAddress)
  const [followed, setFollowed] = useState(inAddress)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Setting state while rendering makes React render again at once; storing the new address in
  // followed ends that loop.
  if (followed !== inAddress) {
    setFollowed(inAddress)
    setText(inAddress)
    setQuery(inAddress)
  }
  // Leaving the page drops a query that is still waiting.
  useEffect(() => () => clearTimeout(timer.current), [])

  function search(next: string, isWhole = true) {
    setText(next)
    clearTimeout(timer.current)
    // Halfway through an input method's composition only text changes; the end of composition
    // calls again with the whole word. "ab " becomes the query "ab" after 220 ms, an emptied field
    // without that pause.
    if (isWhole) timer.current = setTimeout(() => setQuery(next.trim()), next ? pause : 0)
  }
  return { text, query, search }
}

export function SearchField({
  search: { text, search },
  onEnter,
}: {
  search: ReturnType<typeof useSearch>
  onEnter(text: string): void
}) {
  const field = useRef<HTMLInputElement>(null)
  useEffect(() => field.current?.focus({ preventScroll: true }), [])
  return (
    <search className="ui-search is-sunk community-search">
      <input
        ref={field}
        type="search"
        value={text}
        aria-label={translate('搜索帖子')}
        placeholder={translate('搜索笔记、正文、作者或分区')}
        autoComplete="off"
        enterKeyHint="search"
        onChange={({ target, nativeEvent }) => search(target.value, !(nativeEvent as InputEvent).isComposing)}
        onCompositionEnd={({ currentTarget }) => search(currentTarget.value)}
        onKeyDown={({ key, nativeEvent }) => {
          // An Enter that merely confirms a composed word must not start the search.
          if (key === 'Enter' && !isComposing(nativeEvent)) onEnter(text.trim())
        }}
      />
      {text && (
        <button
          type="button"
          className="ui-icon-btn"
          aria-label={translate('清空搜索')}
          onClick={() => {
            search('')
            onEnter('')
            // The clear button vanishes with the text, so focus returns to the field.
            field.current?.focus()
          }}
        >
          <Icon of={icons.close} size={18} />
        </button>
      )}
    </search>
  )
}
