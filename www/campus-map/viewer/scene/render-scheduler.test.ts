/*
 * Drives the render scheduler by hand, without a browser's animation frames. The helper puts
 * requested frames into a list, and each call of next runs the oldest one, so the length of the
 * list tells how many frames are still asked for.
 */
import { expect, test, vi } from 'vitest'
import { createRenderScheduler } from './render-scheduler'

function setUp(render: (time: number) => boolean = () => false) {
  const frames: ((time: number) => void)[] = []
  const drawn = vi.fn(render)
  const onIdle = vi.fn()
  const onError = vi.fn()
  const scheduler = createRenderScheduler({
    render: drawn,
    onIdle,
    onError,
    // The new length of the list serves as the handle.
    request: (frame) => frames.push(frame),
    cancel: () => frames.splice(0),
  })
  // Does nothing when no frame waits.
  const next = () => frames.shift()?.(0)
  return { scheduler, frames, drawn, onIdle, onError, next }
}

test('many requests cost one frame; then it rests', () => {
  const { scheduler, frames, drawn, onIdle, next } = setUp()
  for (let times = 0; times < 10; times += 1) scheduler.invalidate()
  expect(frames).toHaveLength(1)
  expect(scheduler.idle).toBe(false)
  next()
  expect(drawn).toHaveBeenCalledOnce()
  expect(onIdle).toHaveBeenCalledOnce()
  expect(scheduler.idle).toBe(true)
})

test('a request made inside a frame costs exactly one more', () => {
  let asked = false
  const set = setUp(() => {
    // The render function may name set before it is assigned, because it runs only in next. The
    // request falls into a running frame, so it is remembered and asked for when that frame ends.
    if (!asked) set.scheduler.invalidate()
    asked = true
    return false
  })
  set.scheduler.invalidate()
  set.next()
  expect(set.frames).toHaveLength(1)
  set.next()
  expect(set.frames).toHaveLength(0)
  expect(set.onIdle).toHaveBeenCalledOnce()
})

test('continuous drawing ends with the frame that is under way', () => {
  const { scheduler, frames, onIdle, next } = setUp()
  scheduler.setContinuous(true)
  next()
  expect(frames).toHaveLength(1)
  // The frame already requested isn't cancelled: it is still drawn, and then nothing asks for
  // another.
  scheduler.setContinuous(false)
  next()
  expect(frames).toHaveLength(0)
  expect(onIdle).toHaveBeenCalledOnce()
})

test('a frame that fails is the last one', () => {
  const fault = new Error('lost')
  const { scheduler, frames, onIdle, onError, next } = setUp(() => {
    throw fault
  })
  scheduler.invalidate()
  next()
  // The failure has disposed the scheduler, so this request is ignored.
  scheduler.invalidate()
  expect(onError.mock.calls).toEqual([[fault]])
  expect(onIdle).not.toHaveBeenCalled()
  expect(frames).toHaveLength(0)
})
