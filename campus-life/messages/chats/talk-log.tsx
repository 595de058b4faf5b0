import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react'
import { translate } from '../../core'
import './talk.css'

const nearEnd = 64

function showEnd(log: Element | null) {
  if (log) log.scrollTop = log.scrollHeight
}

/**
 * The words of a conversation, newest at the end. It follows new words while its reader is at the end, and stands
 * still while older ones are put above.
 */
export function TalkLog({
  label,
  first,
  last,
  onEarlier,
  children,
}: {
  label: string
  /** The key of the oldest message shown. */
  first?: string
  /** The newest one: another moves the log to its end if its reader was there, or wrote it. */
  last?: { key: string; mine: boolean }
  /** Reads older messages, where there are any. */
  onEarlier?(): void
  children: ReactNode
}) {
  const log = useRef<HTMLOListElement>(null)
  const isAtEnd = useRef(true)
  const heightBefore = useRef<number>(undefined)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another first message means that older ones have come
  useLayoutEffect(() => {
    if (heightBefore.current === undefined || !log.current) return
    log.current.scrollTop += log.current.scrollHeight - heightBefore.current
    log.current.style.overflowAnchor = ''
    heightBefore.current = undefined
  }, [first])

  // biome-ignore lint/correctness/useExhaustiveDependencies: another last message means that something was said
  useLayoutEffect(() => {
    if (isAtEnd.current || last?.mine) showEnd(log.current)
  }, [last?.key, last?.mine])

  // A keyboard that opens, or a box that grows, leaves the last words in sight.
  useEffect(() => {
    const size = new ResizeObserver(() => isAtEnd.current && showEnd(log.current))
    if (log.current) size.observe(log.current)
    return () => size.disconnect()
  }, [])

  function readEarlier() {
    heightBefore.current = log.current!.scrollHeight
    // The browser would hold the place too, and both together jump.
    log.current!.style.overflowAnchor = 'none'
    onEarlier?.()
  }

  return (
    <ol
      ref={log}
      className="talk-log"
      role="log"
      aria-label={label}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, so the keyboard has to reach it
      tabIndex={0}
      onScroll={({ currentTarget: { scrollHeight, scrollTop, clientHeight } }) => {
        isAtEnd.current = scrollHeight - scrollTop - clientHeight < nearEnd
      }}
      onLoadCapture={() => isAtEnd.current && showEnd(log.current)}
    >
      {onEarlier && (
        <li className="talk-earlier">
          <button type="button" className="ui-way" onClick={readEarlier}>
            {translate('加载更早的消息')}
          </button>
        </li>
      )}
      {children}
    </ol>
  )
}
