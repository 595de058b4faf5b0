/*
 * Collects the timestamps of successive animation frames and reports on the gaps between them.
 * Frames are requested one after another until count and duration are both reached; a timer
 * started alongside ends the wait if they don't come in time. Whichever ends first cancels the
 * other, and the statistics are then made from what was gathered, also after a timeout.
 */
import { type PageInputs, pageInputs, rounded, watchForeground } from './page-inputs'

const SAMPLES = 120
const PATIENCE = 5000

/** The rhythm in which the browser gives frames, for at least the duration and 120 intervals. */
export async function sampleFrameIntervals(inputs: PageInputs = pageInputs, duration = 5000) {
  // Negated so that NaN is refused too.
  if (!(duration >= 5000 && duration <= 60_000)) {
    throw new RangeError('Frame sampling duration must be between 5000 and 60000 ms')
  }
  const { now, request, cancel, delay, clear } = inputs
  const start = now()
  const timeout = duration + PATIENCE
  const watch = watchForeground(inputs)
  const times: number[] = []
  const timedOut = await new Promise<boolean>((resolve) => {
    const timer = delay(() => {
      cancel(pending)
      resolve(true)
    }, timeout)
    function take(time: number) {
      watch.look()
      times.push(time)
      // 120 intervals need 121 timestamps. At 50 ms per frame that takes 6000 ms, longer than the
      // default 5000.
      if (times.length <= SAMPLES || time - times[0]! < duration) {
        pending = request(take)
        return
      }
      clear(timer)
      resolve(false)
    }
    let pending = request(take)
  })
  watch.end()

  const intervals = times.slice(1).map((time, index) => time - times[index]!)
  const sorted = [...intervals].sort((a, b) => a - b)
  const { length } = sorted
  // Takes the value at that share of the sorted list: for 120 intervals 0.95 gives index 114, and
  // 1 would give 120, so it is held at 119. Null without intervals.
  const at = (share: number) =>
    length ? rounded(sorted[Math.min(length - 1, Math.floor(length * share))]!, 2) : null
  const sampled = length ? times.at(-1)! - times[0]! : 0
  const { continuouslyForeground } = watch.report
  return {
    schemaVersion: 2,
    sampleCount: length,
    requestedSamples: SAMPLES,
    minimumDurationMs: duration,
    timeoutMs: timeout,
    elapsedMs: Math.round(now() - start),
    sampleDurationMs: rounded(sampled, 2),
    medianMs: at(0.5),
    p95Ms: at(0.95),
    maxMs: at(1),
    averageFps: sampled ? rounded((1000 * length) / sampled, 2) : null,
    intervalsOver50Ms: sorted.filter((interval) => interval > 50).length,
    intervalsOver100Ms: sorted.filter((interval) => interval > 100).length,
    intervalsMs: intervals.map((interval) => rounded(interval, 3)),
    ...watch.report,
    timedOut,
    valid: length >= SAMPLES && sampled >= duration && continuouslyForeground && !timedOut,
    method: `Consecutive animation-frame callback intervals over at least ${duration / 1000} s and ${SAMPLES} samples, no long frames discarded, given up after ${timeout / 1000} s; this is browser callback timing, not GPU-only render cost.`,
  }
}
