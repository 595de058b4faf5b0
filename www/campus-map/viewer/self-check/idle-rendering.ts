/*
 * Compares the count of rendered frames before and after a pause in which nothing should be drawn.
 * The result says PASS or FAIL only if the picture settled, the page stayed in front and the pause
 * was long enough; otherwise it is INCONCLUSIVE.
 */
import { type PageInputs, pageInputs, rounded, watchForeground } from './page-inputs'

const SETTLING = 5000

interface Drawing {
  idle: boolean
  renderedFrames: number
}

/** Whether a picture in which nothing changes really costs no frames. */
export async function auditIdleRendering(
  state: () => Drawing,
  inputs: Pick<PageInputs, 'now' | 'delay' | 'foreground' | 'subscribe'> = pageInputs,
  minimum = 2000,
) {
  const { now, delay } = inputs
  const wait = (time: number) => new Promise<void>((resolve) => delay(resolve, time))
  const start = now()
  const watch = watchForeground(inputs)
  try {
    while (!state().idle && now() - start < SETTLING) await wait(50)
    // state has to return a fresh snapshot: one object updated in place would make before and
    // after equal.
    const before = state()
    const settled = now()
    // Without rest there is no wait, and the result is invalid anyway.
    if (before.idle) await wait(minimum)
    const after = state()
    const elapsed = now() - settled
    watch.look()
    const drawsDuringIdle = after.renderedFrames - before.renderedFrames
    const valid = before.idle && watch.report.continuouslyForeground && elapsed >= minimum
    const isStill = drawsDuringIdle === 0 && after.idle
    return {
      method:
        "Waits up to 5 seconds for demand rendering to settle, then observes the renderer's actual render calls for at least 2 seconds, requesting no animation callbacks itself.",
      minimumDurationMs: minimum,
      settleElapsedMs: rounded(settled - start, 2),
      elapsedMs: rounded(elapsed, 2),
      before,
      after,
      drawsDuringIdle,
      ...watch.report,
      valid,
      status: valid ? (isStill ? 'PASS' : 'FAIL') : 'INCONCLUSIVE',
    }
  } finally {
    watch.end()
  }
}
