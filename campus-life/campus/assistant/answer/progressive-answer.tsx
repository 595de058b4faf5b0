/*
 * Writes an answer out bit by bit and lets its citations open their source cards. A chain of
 * animation frames works out from the elapsed time how much to show, so a slow device skips ahead
 * rather than falling behind. With animate off the whole body is shown at once. The end is
 * reported through onComplete, either after the last frame or early when a citation is pressed.
 */
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { AnswerSource } from '../../../../contracts/assistant'
import { AnswerProse, ShowSource } from './answer-prose'
import { cardId } from './numbers'
import { revealedCharacterCount } from './writing-pace'

interface Props {
  body: string
  sources: AnswerSource[]
  answerId: string
  /** Writes it out from the start, as it has just come. */
  animate: boolean
  onComplete(answerId: string): void
}

export function ProgressiveAnswer({ body, sources, answerId, animate, onComplete }: Props) {
  const written = useWriting(body, answerId, animate, onComplete)

  // Lets showSource read the current animate without becoming a new function.
  const isWriting = useRef(animate)
  isWriting.current = animate

  /** The sources come with the end of the writing, so that is brought about first. */
  const showSource = useCallback(
    (number: number) => {
      // flushSync makes React draw before the next line looks the card up.
      if (isWriting.current) flushSync(() => onComplete(answerId))
      const card = document.getElementById(cardId(answerId, number))
      const list = card?.closest('details')
      // A card in a closed details can't be scrolled to or focused.
      if (list) list.open = true
      card?.scrollIntoView({ block: 'nearest' })
      card?.focus({ preventScroll: true })
    },
    [answerId, onComplete],
  )

  return (
    <ShowSource value={showSource}>
      <div className="ai-answer" aria-busy={animate && written !== body}>
        <AnswerProse body={written} sources={sources} />
      </div>
    </ShowSource>
  )
}

function useWriting(body: string, answerId: string, animate: boolean, onComplete: Props['onComplete']) {
  const [written, setWritten] = useState('')
  const complete = useEffectEvent(onComplete)

  useEffect(() => {
    if (!animate) return
    setWritten('')
    // Spreads by code point, so a surrogate pair isn't cut in two.
    const characters = [...body]
    const start = performance.now()
    let end: ReturnType<typeof setTimeout> | undefined
    let frame = requestAnimationFrame(function write(now) {
      const count = revealedCharacterCount(characters.length, now - start)
      setWritten(characters.slice(0, count).join(''))
      if (count < characters.length) frame = requestAnimationFrame(write)
      else end = setTimeout(() => complete(answerId)) // its own task: a slow phone has enough to do with the last word
    })
    // Stops whichever is still waiting, so an old answer can't write over the new one.
    return () => {
      cancelAnimationFrame(frame)
      clearTimeout(end)
    }
  }, [animate, answerId, body])

  return animate ? written : body
}
