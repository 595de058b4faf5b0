import { type AnimationParams, animate, spring } from 'animejs'
import type { CheckinHost } from '../checkin-host'
import type { LineJob } from './sport-line-motion'

/** All motion of the check-in goes through `play`: it begins at what was on show and ends at what the page says. */

export interface MotionEffect {
  /** Ends it at once, as if it had run its time. */
  cancel(): void
}

/** What a viewport's motion remembers from one drawing to the next. */
export interface MotionContext {
  readonly viewport: HTMLElement
  root: HTMLElement | null
  app: CheckinHost | null
  /** The button that is held down. */
  pressed: HTMLElement | null
  /** Ends the celebration that is on show; its token tells it from a later one. */
  celebration: (() => void) | null
  celebrationToken: object | null
  /** The figures that move, by their place on the page. */
  linePlayback: Map<'hero' | 'picker', LineJob>
  /** Shown already: neither is shown twice. */
  freshRecord?: string
  uploadPhase?: string
  lastPage?: { page?: string; owner?: string }
}

export type Play = typeof play
type Params = Omit<AnimationParams, 'onUpdate'> & { onFrame?: () => void }
type Running = MotionEffect & { context: MotionContext | null }

const stillness = matchMedia('(prefers-reduced-motion: reduce)')
export const onStillnessChange = (listener: () => void) => stillness.addEventListener('change', listener)

export function canAnimate(root: Element | null | undefined) {
  if (!root?.isConnected || document.visibilityState === 'hidden') return false
  const { previewReducedMotion: asked } = document.documentElement.dataset
  return asked ? asked === 'false' : !stillness.matches
}

const running = new Set<Running>()
const byTarget = new WeakMap<object, Running>()

export const cancelEffect = (target: object) => byTarget.get(target)?.cancel()

/** One effect for each target. At its end nothing that it wrote remains; then `cleanup` runs, also without motion. */
export function play(
  target: object | null | undefined,
  { onFrame, ...params }: Params,
  context: MotionContext | null,
  cleanup: () => void = () => {},
): MotionEffect | null {
  if (!target) return null
  cancelEffect(target)
  const root = context ? context.root : (target as Element).closest?.('[data-checkin-page]')
  if (!canAnimate(root)) {
    cleanup()
    return null
  }
  const effect: Running = {
    context,
    cancel() {
      if (!running.delete(effect)) return
      if (byTarget.get(target) === effect) byTarget.delete(target)
      animation.revert(false)
      cleanup()
    },
  }
  running.add(effect)
  byTarget.set(target, effect)
  const animation = animate(target, {
    duration: 240,
    ease: 'outCubic',
    ...params,
    onUpdate: () => void (running.has(effect) && onFrame?.()),
    onComplete: () => effect.cancel(),
  })
  return effect
}

export function stop(context: MotionContext) {
  for (const effect of [...running]) if (effect.context === context) effect.cancel()
}

export const springy = (duration: number, bounce: number) => spring({ duration, bounce })

// What several of them do

export const isVisible = (rect: DOMRect) => rect.bottom > 0 && rect.top < innerHeight
const isEmpty = ({ width, height }: DOMRect) => width === 0 || height === 0

export function removeStyles(element: HTMLElement | SVGElement, ...names: string[]) {
  for (const name of names) element.style.removeProperty(name)
  if (element.getAttribute('style') === '') element.removeAttribute('style')
}

/** Rises a little while it appears. */
export const enter = (
  context: MotionContext,
  element: Element | null | undefined,
  duration = 240,
  delay = 0,
) => play(element, { opacity: [0, 1], translateY: [6, 0], duration, delay }, context)

/** Comes from where it stood before. */
export function flip(
  context: MotionContext,
  element: HTMLElement,
  old: DOMRect | null | undefined,
  { duration = 280, scale = false, delay = 0 } = {},
) {
  const now = element.getBoundingClientRect()
  if (!old || isEmpty(old) || isEmpty(now) || !isVisible(old)) return
  const [x, y] = [old.left - now.left, old.top - now.top]
  const isResized = scale && Math.abs(old.width - now.width) >= 0.5
  if (Math.abs(x) < 0.5 && Math.abs(y) < 0.5 && !isResized) return
  element.style.transformOrigin = '0 0'
  const size = { scaleX: [old.width / now.width, 1], scaleY: [old.height / now.height, 1] }
  play(
    element,
    { translateX: [x, 0], translateY: [y, 0], ...(scale && size), duration, delay },
    context,
    () => removeStyles(element, 'transform-origin'),
  )
}

/**
 * What only looks like the real thing: nothing finds it, hears it or presses it. Something that has left the page
 * lends itself, since its picture may have no address any more.
 */
export function shadowOf<Kind extends Element>(node: Kind) {
  const copy = node.isConnected ? (node.cloneNode(true) as Kind) : node
  for (const element of [copy, ...copy.querySelectorAll('*')]) {
    for (const name of element.getAttributeNames()) {
      if (
        /^(id|role|aria-modal|tabindex|data-(?!slide-(phase|thumb|trail|label)|queue-state|status).*)$/.test(
          name,
        )
      ) {
        element.removeAttribute(name)
      }
    }
  }
  copy.setAttribute('inert', '')
  copy.setAttribute('aria-hidden', 'true')
  return copy
}

/** Puts a copy exactly where something was on the screen. */
export function placeAt(copy: HTMLElement, rect: DOMRect, level: number) {
  Object.assign(copy.style, {
    position: 'fixed',
    left: `${rect.left}px`,
    top: `${rect.top}px`,
    width: `${rect.width}px`,
    height: `${rect.height}px`,
    minWidth: '0',
    minHeight: '0',
    maxWidth: 'none',
    maxHeight: 'none',
    margin: '0',
    zIndex: String(level),
    pointerEvents: 'none',
    transformOrigin: '0 0',
  })
}
