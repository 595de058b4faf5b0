/*
 * Shows two tabs that can be changed by click, arrow key or swipe, with a wave that slides to the
 * chosen one. The parent owns the index: every kind of input ends in onChange, and the wave moves
 * only when the new index comes back. The swipe handlers sit on the group around the buttons, so
 * they can hold back the click that a swipe leaves behind.
 */
import { type KeyboardEvent, type MouseEvent, type PointerEvent, useLayoutEffect, useRef } from 'react'
import { createSpring, MOTION_TOKENS, translate, useDevicePreferences } from '../../core'
import { classifyFeedSwipe } from './feed-swipe'

const names = ['关注', '推荐']
const keys: Record<string, number> = { ArrowLeft: 0, Home: 0, ArrowRight: 1, End: 1 }

/** The two feeds. Their names are the title of the page; a swipe over them changes from one to the other. */
export function CommunityFeedTabs({
  index,
  onChange,
}: {
  /** None while another list is shown. */
  index: number | undefined
  onChange(index: number): void
}) {
  const group = useRef<HTMLDivElement>(null)
  const wave = useWave(index)
  const swipe = useSwipe((next) => {
    if (next !== index) onChange(next)
  })

  function choose(event: KeyboardEvent) {
    const next = keys[event.key]
    if (next === undefined) return
    event.preventDefault()
    // Focus moves even if the tab is chosen already. This relies on the buttons standing in the
    // same order as the names.
    group.current?.querySelectorAll('button')[next]?.focus()
    if (next !== index) onChange(next)
  }

  return (
    <div
      ref={group}
      className="community-tabs"
      role="group"
      aria-label={translate('笔记信息流')}
      onKeyDown={choose}
      {...swipe}
    >
      {names.map((name, position) => (
        <button
          key={name}
          type="button"
          aria-pressed={position === index}
          onClick={() => position !== index && onChange(position)}
        >
          {translate(name)}
        </button>
      ))}
      <i ref={wave} aria-hidden="true" hidden={index === undefined}>
        <b className="ui-wave" />
      </i>
    </div>
  )
}

/** The wave under the tabs follows like a weight on a spring. */
function useWave(index: number | undefined) {
  const wave = useRef<HTMLElement>(null)
  const { reducedMotion } = useDevicePreferences()
  const spring = useRef<ReturnType<typeof createSpring>>(null)
  useLayoutEffect(() => {
    // With no tab chosen the spring stays where it is, and the wave is only hidden.
    if (index === undefined) return
    spring.current ??= createSpring(
      index,
      MOTION_TOKENS.selectionSpring,
      (at) => wave.current?.style.setProperty('--at', String(at)),
      0.002,
    )
    // The first time there is no position to come from, so the wave is put in place at once, as it
    // is with reduced motion. Later changes are animated.
    if (reducedMotion || !wave.current?.style.getPropertyValue('--at')) spring.current.jump(index)
    else spring.current.animate(index)
  }, [index, reducedMotion])
  useLayoutEffect(() => () => spring.current?.stop(), [])
  return wave
}

interface Sample {
  x: number
  y: number
  at: number
}

function useSwipe(onSwipe: (index: number) => void) {
  const start = useRef<Sample | null>(null)
  const last = useRef<Sample[]>([])
  // A time on the clock of event.timeStamp; clicks before it belong to the swipe.
  const deafUntil = useRef(0)
  const sample = ({ clientX: x, clientY: y, timeStamp: at }: PointerEvent): Sample => ({ x, y, at })

  return {
    onPointerDown(event: PointerEvent) {
      deafUntil.current = 0
      start.current = sample(event)
      last.current = [start.current]
    },
    onPointerMove(event: PointerEvent) {
      if (!start.current) return
      // Keeps about the last 100 ms, so the speed is that of the end of the movement. A slow drag
      // that ends in a flick counts as quick.
      last.current = [...last.current.filter(({ at }) => event.timeStamp - at < 100), sample(event)]
    },
    onPointerUp(event: PointerEvent) {
      const from = start.current
      const before = last.current[0]
      start.current = null
      if (!from || !before) return
      const { x, y, at } = sample(event)
      // The distance is taken from the start, the speed from the oldest recent sample: 30 px in 60
      // ms is 500 px per second. At least 1 ms is assumed, so the division can't be by zero.
      const next = classifyFeedSwipe(
        x - from.x,
        y - from.y,
        ((x - before.x) / Math.max(1, at - before.at)) * 1000,
      )
      if (next === undefined) return
      deafUntil.current = at + 250
      onSwipe(next)
    },
    onPointerCancel() {
      start.current = null
    },
    /** The click that ends a swipe is none; those of the keyboard are. */
    onClickCapture(event: MouseEvent) {
      // A click from the keyboard has detail 0 and passes. Stopping in the capture phase keeps the
      // event from reaching the tab's own onClick.
      if (event.detail > 0 && event.timeStamp < deafUntil.current) event.stopPropagation()
    },
  }
}
