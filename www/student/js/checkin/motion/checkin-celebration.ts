/*
 * Celebrates a successful submission: two effects on the success mark start at once, then confetti
 * is fired from both sides of a canvas laid over the viewport. Each run puts its own token on the
 * context and compares it again after the confetti module has loaded, so that a run ended or
 * replaced meanwhile fires nothing. The ending function kept beside the token lets the next run
 * stop this one first.
 */
import type { Options } from 'canvas-confetti'
import { createMotionLoader } from './checkin-motion-loader'
import { canAnimate, type MotionContext, play, springy } from './motion-effects'

export const loadConfetti = createMotionLoader(async () => (await import('canvas-confetti')).default)

const burst: Options = {
  particleCount: 38,
  spread: 62,
  startVelocity: 24,
  gravity: 1.05,
  ticks: 75,
  scalar: 0.8,
  colors: ['#007aff', '#50c8e8', '#ffd166', '#a6e3cd'],
  shapes: ['square', 'circle', 'star'],
}
/**
 * An angle of 90 points straight up, so 60 from the left side and 120 from the right side both
 * lean towards the middle.
 */
const bursts: Options[] = [
  { ...burst, angle: 60, origin: { x: 0.12, y: 0.42 } },
  { ...burst, angle: 120, origin: { x: 0.88, y: 0.42 } },
]

function canvasOver(viewport: HTMLElement) {
  const canvas = document.createElement('canvas')
  const { left, top, width, height } = viewport.getBoundingClientRect()
  canvas.className = 'checkin-celebration'
  canvas.setAttribute('aria-hidden', 'true')
  Object.assign(canvas.style, {
    left: `${left}px`,
    top: `${top}px`,
    width: `${width}px`,
    height: `${height}px`,
  })
  document.body.append(canvas)
  return canvas
}

/** The check is drawn, then confetti falls. Whatever ends it takes everything along. */
export async function celebrateSuccess(context: MotionContext, root: HTMLElement) {
  context.celebration?.()
  if (!canAnimate(root)) return
  const token = {}
  const isCurrent = () => context.celebrationToken === token
  let timer: ReturnType<typeof setTimeout> | undefined
  let canvas: HTMLCanvasElement | undefined
  let reset = () => {}
  // A run that has been replaced returns at once, so its leftover timer can't clear the token of
  // its successor.
  const end = () => {
    if (!isCurrent()) return
    clearTimeout(timer)
    reset()
    canvas?.remove()
    context.celebrationToken = null
    context.celebration = null
  }
  context.celebrationToken = token
  context.celebration = end

  play(root.querySelector('.submit-success-circle'), { scale: [0.8, 1], ease: springy(360, 0.25) }, context)
  play(root.querySelector('[data-success-check]'), { strokeDashoffset: [24, 0], duration: 280 }, context)

  const confetti = await loadConfetti()
  if (!isCurrent()) return
  if (!confetti || !canAnimate(context.root)) return end()
  try {
    canvas = canvasOver(context.viewport)
    const { previewReducedMotion: asked } = document.documentElement.dataset
    const fire = confetti.create(canvas, { resize: true, disableForReducedMotion: asked !== 'false' })
    reset = () => fire.reset()
    // The wait of 280 ms is as long as the check takes to draw. The same variable then holds the
    // closing timer, so that ending clears whichever of the two is pending.
    timer = setTimeout(() => {
      if (!canAnimate(context.root)) return end()
      timer = setTimeout(end, 1500)
      try {
        for (const options of bursts) void fire(options)
      } catch {
        end()
      }
    }, 280)
  } catch {
    end()
  }
}
