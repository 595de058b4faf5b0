/*
 * Runs reads under limits of time, number and repetition. The limiter sends each read through
 * retryOnce, which waits with pause before its second try; withTimeout stands on its own. All pass
 * an AbortSignal to the operation, which has to heed it for the work itself to stop.
 */
import { isNetworkError, ReadTimeoutError, requestAborted, statusOf } from './errors'

type Attempt<Value> = (signal: AbortSignal) => Promise<Value>

/** Runs an operation against a time-out (0: none) and the caller's own signal. */
export function withTimeout<Value>(operation: Attempt<Value>, milliseconds: number, signal?: AbortSignal) {
  // The operation sees only this signal, which both the time-out and the caller's abort trigger.
  const inner = new AbortController()

  return new Promise<Value>((resolve, reject) => {
    function stop() {
      reject(requestAborted())
      inner.abort()
    }
    if (signal?.aborted) return stop()
    signal?.addEventListener('abort', stop, { once: true })
    const timer =
      milliseconds > 0 &&
      setTimeout(() => {
        // A promise settles once, so the time-out remains the reason even when the operation then
        // fails as aborted.
        reject(new ReadTimeoutError())
        inner.abort()
      }, milliseconds)

    // Starting inside then turns a synchronous throw into a rejection. An abort can still come
    // before that, hence the check.
    Promise.resolve()
      .then(() => {
        if (inner.signal.aborted) throw requestAborted()
        return operation(inner.signal)
      })
      .then(resolve, reject)
      .finally(() => {
        if (timer) clearTimeout(timer)
        signal?.removeEventListener('abort', stop)
      })
  })
}

/**
 * Whichever of done and stop comes first undoes the other, leaving no timer or listener behind.
 */
export function pause(milliseconds: number, signal: AbortSignal, reason = requestAborted) {
  return new Promise<void>((resolve, reject) => {
    if (signal.aborted) return reject(reason())
    const timer = setTimeout(done, milliseconds)
    function done() {
      signal.removeEventListener('abort', stop)
      resolve()
    }
    function stop() {
      clearTimeout(timer)
      reject(reason())
    }
    signal.addEventListener('abort', stop, { once: true })
  })
}

function isTransient(error: unknown) {
  if (isNetworkError(error)) return true
  const { code } = error as { code?: string }
  // Maintenance is a deliberate answer, so asking again at once would not help.
  return [502, 503, 504].includes(statusOf(error) ?? 0) && code !== 'SYSTEM_MAINTENANCE'
}

/** Repeats a read once when nothing answered or the server was only passing by. */
export async function retryOnce<Value>(attempt: Attempt<Value>, signal: AbortSignal) {
  if (signal.aborted) throw requestAborted()
  try {
    return await attempt(signal)
  } catch (error) {
    if (!isTransient(error)) throw error
    // Waits 300 to 599 ms; the random part keeps clients that failed together from returning
    // together.
    await pause(300 + Math.floor(Math.random() * 300), signal)
    return attempt(signal)
  }
}

/** Lets at most `limit` reads run at once; the others wait in the order they came. */
export function concurrencyLimiter(limit = 4) {
  const waiting: (() => void)[] = []
  let running = 0

  function next() {
    if (running >= limit) return
    const start = waiting.shift()
    if (!start) return
    running += 1
    start()
  }

  return <Value>(attempt: Attempt<Value>, signal: AbortSignal) =>
    new Promise<Value>((resolve, reject) => {
      if (signal.aborted) return reject(requestAborted())
      // Only for reads still waiting: start removes this listener, since for a read no longer in
      // the queue indexOf gives -1 and splice would throw out another one.
      function leave() {
        waiting.splice(waiting.indexOf(start), 1)
        reject(requestAborted())
      }
      function start() {
        signal.removeEventListener('abort', leave)
        retryOnce(attempt, signal)
          .then(resolve, reject)
          .finally(() => {
            // The place is held through the pause and the second try, and passed on whether the
            // read worked or not.
            running -= 1
            next()
          })
      }
      signal.addEventListener('abort', leave, { once: true })
      // The listener above must come first, because next may call start at once, and start takes
      // it off.
      waiting.push(start)
      next()
    })
}
