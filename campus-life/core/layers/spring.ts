export interface SpringForces {
  stiffness: number
  damping: number
  mass: number
}

/**
 * One number that follows a target like a weight on a spring. A new target takes the movement over.
 * `precision` is the distance at which it counts as arrived.
 */
export function createSpring(
  start: number,
  { stiffness, damping, mass }: SpringForces,
  onChange: (value: number, velocity: number) => void,
  precision = 0.5,
) {
  let value = start
  let velocity = 0
  let target = start
  let frame = 0
  let last = 0
  let arrive: (() => void) | undefined

  function stop() {
    cancelAnimationFrame(frame)
    frame = 0
  }

  function tick(now: number) {
    const seconds = Math.min(64, now - last) / 1000
    last = now
    const steps = Math.max(1, Math.ceil(seconds * 1000))
    for (let step = 0; step < steps; step += 1) {
      velocity += ((stiffness * (target - value) - damping * velocity) / mass) * (seconds / steps)
      value += velocity * (seconds / steps)
    }
    if (Math.abs(target - value) > precision || Math.abs(velocity) > precision * 4) {
      frame = requestAnimationFrame(tick)
      onChange(value, velocity)
      return
    }
    frame = 0
    value = target
    velocity = 0
    onChange(value, velocity)
    arrive?.()
  }

  return {
    stop,
    get: () => value,
    /** Puts the value somewhere at once. */
    jump(to: number) {
      stop()
      value = to
      target = to
      velocity = 0
      onChange(value, velocity)
    },
    /** `push` is an initial velocity per second; without one the present movement goes on. */
    animate(to: number, { push, done }: { push?: number; done?: () => void } = {}) {
      target = to
      velocity = push ?? (frame ? velocity : 0)
      arrive = done
      if (frame) return
      last = performance.now()
      frame = requestAnimationFrame(tick)
    },
  }
}
