/*
 * Runs both measurements against a simulated page, so that long samples take hardly any real time.
 * page keeps a list of tasks with due times; the inputs add to it, and finish jumps the clock from
 * one task to the next until the measured promise settles.
 */
import { expect, test } from 'vitest'
import { sampleFrameIntervals } from './frame-intervals'
import { auditIdleRendering } from './idle-rendering'

interface Task {
  at: number
  run(): void
}

/** A page whose time only passes when everything else is done. */
function page({ interval = (): number => 20, leavesAt = 0 } = {}) {
  let time = 0
  const tasks: Task[] = []
  const add = (run: () => void, after: number) => tasks.push({ at: time + after, run })
  const drop = (handle: unknown) => {
    // push returned the new length as handle, so the task sits one place before it. It stays in
    // the list, as removal would shift the other handles.
    tasks[(handle as number) - 1]!.run = () => {}
  }
  const inputs = {
    now: () => time,
    request: (frame: (time: number) => void) => add(() => frame(time), interval()),
    cancel: drop,
    delay: add,
    clear: drop,
    foreground: () => true,
    subscribe(left: () => void) {
      if (leavesAt) add(left, leavesAt)
      return () => {}
    },
  }
  async function finish<Result>(work: Promise<Result>) {
    let ended = false
    const end = () => {
      ended = true
    }
    work.then(end, end)
    for (;;) {
      // Lets waiting promise steps run before the clock moves, as they may add tasks.
      await new Promise(setImmediate)
      if (ended) return work
      // The earliest task runs first; on a tie, the one added earlier.
      const next = tasks.filter(({ at }) => at >= time).reduce((a, b) => (b.at < a.at ? b : a))
      time = next.at
      const { run } = next
      // Below any time on the clock, so it isn't picked again.
      next.at = -1
      run()
    }
  }
  return { inputs, add, finish }
}

// 5000 / 40 gives 125 intervals; at 50 ms the 120 intervals take 6000 ms; at 100 ms they would
// take 12 000, past the limit of 5000 + 5000.
test.each([
  ['25 frames a second', 40, 0, { valid: true, sampleCount: 125, medianMs: 40, averageFps: 25 }],
  ['20 frames a second take longer', 50, 0, { valid: true, sampleCount: 120, sampleDurationMs: 6000 }],
  ['10 frames a second are given up', 100, 0, { valid: false, timedOut: true, elapsedMs: 10_000 }],
  ['somebody looked elsewhere', 40, 900, { valid: false, timedOut: false, foregroundInterruptions: 1 }],
])('the rhythm of frames: %s', async (_, interval, leavesAt, expected) => {
  const { inputs, finish } = page({ interval: () => interval, leavesAt })
  expect(await finish(sampleFrameIntervals(inputs))).toMatchObject(expected)
})

test('long frames count like the others', async () => {
  let next = 100
  const { inputs, finish } = page({ interval: () => next++ })
  // The first request uses up the 100. The sum of 101 to 300 is 40 100, and without the last it is
  // 39 800, so exactly 200 intervals are taken.
  const report = await finish(sampleFrameIntervals(inputs, 40_000)) // 101 to 300 ms, each once
  expect(report).toMatchObject({ sampleCount: 200, medianMs: 201, p95Ms: 291, maxMs: 300 })
})

test.each([4999, 60_001, Number.NaN])('frames are not sampled for %s ms', async (duration) => {
  await expect(sampleFrameIntervals(page().inputs, duration)).rejects.toThrow(
    'Frame sampling duration must be between 5000 and 60000 ms',
  )
})

test.each<[string, string, { restsAt: number; drawsAt?: number; leavesAt?: number }]>([
  ['PASS', 'nothing is drawn', { restsAt: 300 }],
  ['FAIL', 'something is drawn', { restsAt: 300, drawsAt: 1500 }],
  ['INCONCLUSIVE', 'the picture never rests', { restsAt: 9000 }],
  ['INCONCLUSIVE', 'somebody looked elsewhere', { restsAt: 300, leavesAt: 1000 }],
])('%s at rest when %s', async (status, _, { restsAt, drawsAt = 0, leavesAt = 0 }) => {
  const { inputs, add, finish } = page({ leavesAt })
  const state = { idle: false, renderedFrames: 7 }
  add(() => {
    state.idle = true
  }, restsAt)
  if (drawsAt) add(() => state.renderedFrames++, drawsAt)
  expect(await finish(auditIdleRendering(() => ({ ...state }), inputs))).toMatchObject({ status })
})
