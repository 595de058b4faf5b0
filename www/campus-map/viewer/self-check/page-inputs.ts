/** What measuring needs of the page; tests bring their own time. */
export interface PageInputs {
  now(): number
  request(frame: (time: number) => void): number
  cancel(frame: number): void
  delay(then: () => void, time: number): unknown
  clear(timer: unknown): void
  foreground(): boolean
  /** Tells whenever the page leaves the foreground, until the answer is called. */
  subscribe(left: () => void): () => void
}

export const pageInputs: PageInputs = {
  now: () => performance.now(),
  request: (frame) => requestAnimationFrame(frame),
  cancel: (frame) => cancelAnimationFrame(frame),
  delay: (then, time) => setTimeout(then, time),
  clear: (timer) => clearTimeout(timer as number),
  foreground: () => !document.hidden && document.hasFocus(),
  subscribe(left) {
    const hidden = () => document.hidden && left()
    addEventListener('blur', left)
    document.addEventListener('visibilitychange', hidden)
    return () => {
      removeEventListener('blur', left)
      document.removeEventListener('visibilitychange', hidden)
    }
  },
}

/** Whether the page stays in the foreground from now until `end`. */
export function watchForeground({ foreground, subscribe }: Pick<PageInputs, 'foreground' | 'subscribe'>) {
  let stayed = foreground()
  let interruptions = 0
  const end = subscribe(() => {
    stayed = false
    interruptions += 1
  })
  return {
    look() {
      stayed &&= foreground()
    },
    end,
    get report() {
      return { continuouslyForeground: stayed, foregroundInterruptions: interruptions }
    },
  }
}

export const rounded = (value: number, digits: number) => Number(value.toFixed(digits))
