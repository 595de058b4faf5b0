import { useLayoutEffect, useRef } from 'react'
import { Icon, MOTION_TOKENS, useDevicePreferences } from '../core'
import './continuity-icon.css'

/** A mark that springs when it is set and gives a little when it is taken back. */
export function ContinuityIcon({
  icon,
  active,
  size = 18,
  fill = true,
  enter = false,
}: {
  /** A path out of `icons`. */
  icon: string
  active: boolean
  size?: number
  /** Filled while active. */
  fill?: boolean
  /** Springs once as it appears. */
  enter?: boolean
}) {
  const { reducedMotion } = useDevicePreferences()
  const element = useRef<HTMLSpanElement>(null)
  const drawn = useRef(active)

  useLayoutEffect(() => {
    if (drawn.current === active) return
    drawn.current = active
    if (element.current && !reducedMotion) return playStateMotion(element.current, active)
  }, [active, reducedMotion])

  return (
    <span
      ref={element}
      className={enter ? 'continuity-icon continuity-icon-enter' : 'continuity-icon'}
      data-state-active={active}
      aria-hidden="true"
    >
      <Icon of={icon} size={size} filled={fill && active} />
    </span>
  )
}

/** Returns how to break it off. */
function playStateMotion(element: HTMLElement, active: boolean) {
  if (!element.animate) return
  const scales = active
    ? [{ scale: 1 }, { scale: 0.8, offset: 0.25 }, { scale: 1.13, offset: 0.7 }, { scale: 1 }]
    : [{ scale: 1 }, { scale: 0.86, offset: 0.45 }, { scale: 1 }]
  element.dataset.stateMotion = active ? 'activating' : 'deactivating'
  const motion = element.animate(scales, {
    duration: active ? MOTION_TOKENS.confirm : MOTION_TOKENS.unconfirm,
    easing: 'cubic-bezier(.2,.7,.3,1)',
  })
  motion.onfinish = () => delete element.dataset.stateMotion
  return () => {
    motion.cancel()
    delete element.dataset.stateMotion
  }
}
