/**
 * Runs the drawing on demand: requests set a flag and ask for one animation frame, and the end of
 * each frame decides whether another follows or onIdle is called. An error in a frame ends the
 * scheduler for good.
 */
interface Options {
  /** Draws a frame; true asks for another one. */
  render(time: number): boolean
  onIdle?(): void
  onError?(error: unknown): void
  request?(frame: (time: number) => void): number
  cancel?(handle: number): void
}

/** Draws only when somebody asks, and at most once per animation frame. */
export function createRenderScheduler({
  render,
  onIdle = () => {},
  onError = (error) => {
    throw error
  },
  request = requestAnimationFrame.bind(globalThis),
  cancel = cancelAnimationFrame.bind(globalThis),
}: Options) {
  let pending: number | undefined
  let drawing = false
  let invalidated = false
  let continuous = false
  let disposed = false

  function ask() {
    // Inside a frame nothing is requested; draw looks at the flag when it is done.
    if (!disposed && !drawing && pending === undefined) pending = request(draw)
  }

  function dispose() {
    disposed = true
    continuous = false
    invalidated = false
    if (pending !== undefined) cancel(pending)
    pending = undefined
  }

  function draw(time: number) {
    pending = undefined
    drawing = true
    // Cleared before drawing, so that a request made while drawing survives.
    invalidated = false
    let again = false
    try {
      again = render(time)
    } catch (error) {
      // Comes first, as onError may throw, which it does by default.
      dispose()
      onError(error)
    } finally {
      drawing = false
    }
    // The drawing itself may have called dispose.
    if (disposed) return
    if (continuous || invalidated || again) ask()
    else onIdle()
  }

  return {
    invalidate() {
      if (disposed) return
      invalidated = true
      ask()
    },
    /** Frames back to back, until it is switched off. */
    setContinuous(on: boolean) {
      if (disposed) return
      continuous = on
      // Needs to be called as a method, because of this.
      if (on) this.invalidate()
    },
    get idle() {
      return !drawing && pending === undefined && !continuous
    },
    dispose,
  }
}

export type RenderScheduler = ReturnType<typeof createRenderScheduler>
