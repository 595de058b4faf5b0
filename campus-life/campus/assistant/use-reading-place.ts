/*
 * Ties the scroll position of a conversation to what happens in it. Layout effects move the area
 * when a question starts or another conversation opens, while an arriving answer only raises a
 * flag if the reader is away from the end. Scroll events keep the at-end state in a ref, so
 * scrolling alone rerenders nothing. The returned area has to be attached to the scrolling element
 * and onScroll to its scroll event.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import type { Talk } from './talk'

const NEAR_END = 90
const ABOVE = 16

/** Keeps the place of somebody who reads: only a question of one's own moves the page. */
export function useReadingPlace({ conversationId, turns, pending, arrived }: Talk, reducedMotion: boolean) {
  const area = useRef<HTMLDivElement>(null)
  const isAtEnd = useRef(true)
  const [hasNews, setHasNews] = useState(false)
  const behavior = reducedMotion ? 'instant' : 'smooth'

  // A question 300 px below the top of the area scrolls it by 284, so 16 px stay free above.
  const showPending = useEffectEvent(() => {
    const turn = area.current?.querySelector('[data-pending]')
    if (!area.current || !turn) return
    const distance = turn.getBoundingClientRect().top - area.current.getBoundingClientRect().top
    area.current.scrollBy({ top: distance - ABOVE, behavior })
    setHasNews(false)
  })
  // Keyed by the request id, so later renders of the same request don't pull the reader back.
  useLayoutEffect(() => {
    if (pending?.requestId) showPending()
  }, [pending?.requestId])

  const hasTurns = turns.some((turn) => turn.conversationId === conversationId)
  // With a question pending or an answer arrived it does nothing, so a first turn that flips
  // hasTurns doesn't undo the place chosen by showPending.
  const showEnd = useEffectEvent(() => {
    if (pending || arrived) return
    isAtEnd.current = true
    setHasNews(false)
    area.current?.scrollTo({ top: hasTurns ? area.current.scrollHeight : 0, behavior: 'instant' })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: a conversation opens at its latest words, an empty one with its welcome
  useLayoutEffect(() => showEnd(), [conversationId, hasTurns])

  useEffect(() => {
    if (arrived && !isAtEnd.current) setHasNews(true)
  }, [arrived])

  return {
    area,
    hasNews,
    onScroll() {
      const { scrollHeight, scrollTop, clientHeight } = area.current!
      // With 1000 px of content, 600 visible and 320 scrolled, 80 remain, which still counts as
      // the end.
      isAtEnd.current = scrollHeight - scrollTop - clientHeight < NEAR_END
      if (isAtEnd.current) setHasNews(false)
    },
    goToEnd() {
      isAtEnd.current = true
      setHasNews(false)
      area.current?.scrollTo({ top: area.current.scrollHeight, behavior })
    },
  }
}
