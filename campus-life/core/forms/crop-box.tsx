/*
 * Shows the chosen part of a picture in a frame and turns drags and arrow keys into moves of it.
 * The position itself lives with the owner: handlers pass `onMove` a function from the old
 * position to the new one, and the result returns as `part`, from which the image is sized and
 * shifted. Only the running drag is kept here, in a ref, because it changes nothing on screen by
 * itself.
 */
import { type KeyboardEvent, type PointerEvent, type ReactNode, useRef } from 'react'
import { translate } from '../words/language'
import { type cropRect, movedBy } from './crop-rect'
import type { CropPicture } from './use-crop-picture'

/**
 * Shares of the room the picture has to move, from 0 to 1: at x = 0 its left edge is in view, at 1
 * its right edge.
 */
interface Position {
  x: number
  y: number
}

/**
 * Arrows move the picture, not the frame: Left raises x, which shows more of the right side, just
 * as dragging to the left does.
 */
const ARROWS: Record<string, [x: number, y: number]> = {
  ArrowLeft: [0.03, 0],
  ArrowRight: [-0.03, 0],
  ArrowUp: [0, 0.03],
  ArrowDown: [0, -0.03],
}

interface CropBoxProps {
  picture: CropPicture | null
  /** The part of the picture that fills the box. */
  part: ReturnType<typeof cropRect>
  /**
   * Width divided by height. It must be the ratio `part` was cut with, or the picture is
   * stretched.
   */
  aspect: number
  round: boolean
  words: { box: string; preview: string }
  busy: boolean
  onMove: (move: (from: Position) => Position) => void
  /** Shown while there is no picture. */
  children: ReactNode
}

/** The picture behind its frame, moved by finger, mouse or arrow keys. */
export function CropBox({ picture, part, aspect, round, words, busy, onMove, children }: CropBoxProps) {
  const drag = useRef<{ id: number; x: number; y: number } | null>(null)
  // The zeros only stand in while there is no picture, when no image is drawn.
  const { width = 0, height = 0 } = picture?.bitmap ?? {}

  function pressKey(event: KeyboardEvent) {
    const step = ARROWS[event.key]
    if (!step || !picture || busy) return
    // Reached only for an arrow that moves something, so other keys keep their usual effect.
    event.preventDefault()
    onMove(({ x, y }) => ({ x: inside(x + step[0]), y: inside(y + step[1]) }))
  }

  function startDrag(event: PointerEvent) {
    if (event.button !== 0 || !picture || busy) return
    // Moves keep arriving here even when the pointer leaves the box.
    event.currentTarget.setPointerCapture(event.pointerId)
    drag.current = { id: event.pointerId, x: event.clientX, y: event.clientY }
  }

  function followDrag({ pointerId, clientX, clientY, currentTarget: box }: PointerEvent) {
    const last = drag.current
    // Without a drag the id is undefined and matches no pointer; a pointer other than the one that
    // pressed last is ignored too.
    if (last?.id !== pointerId) return
    // Each move counts from the previous one, so after pushing past an edge the picture follows
    // again as soon as the pointer turns back.
    drag.current = { id: pointerId, x: clientX, y: clientY }
    const [dx, dy] = [clientX - last.x, clientY - last.y]
    // Read now, since `onMove` may run its function later, when the event no longer has a
    // `currentTarget`.
    const { clientWidth, clientHeight } = box
    onMove(({ x, y }) => ({
      x: movedBy(x, dx, clientWidth, width, part.sw),
      y: movedBy(y, dy, clientHeight, height, part.sh),
    }))
  }

  const endDrag = () => {
    drag.current = null
  }

  // The image is enlarged until `part` fills the box. With a width of 4000, `sw` 3200 and `sx`
  // 400, it is 125% wide and starts at -12.5%.
  return (
    <div
      className={`crop-box${round ? ' is-avatar' : ''}`}
      role="group"
      aria-label={translate(words.box)}
      tabIndex={picture ? 0 : undefined}
      style={{ aspectRatio: aspect }}
      onKeyDown={pressKey}
      onPointerDown={startDrag}
      onPointerMove={followDrag}
      onPointerUp={endDrag}
      onPointerCancel={endDrag}
    >
      {picture ? (
        <>
          <img
            src={picture.url}
            alt={translate(words.preview)}
            draggable={false}
            style={{
              width: `${(width / part.sw) * 100}%`,
              height: `${(height / part.sh) * 100}%`,
              left: `${(-part.sx / part.sw) * 100}%`,
              top: `${(-part.sy / part.sh) * 100}%`,
            }}
          />
          <i className={round ? 'crop-circle' : 'crop-thirds'} aria-hidden="true" />
        </>
      ) : (
        children
      )}
    </div>
  )
}

/**
 * Keeps a key step within the picture: 0.99 + 0.03 becomes 1.
 */
const inside = (value: number) => Math.min(1, Math.max(0, value))
