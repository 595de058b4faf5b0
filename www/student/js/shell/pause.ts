/**
 * True once, then not again before the pause is over: what an answer sets off may end in the same answer, and would
 * otherwise go round as fast as the server speaks.
 */
export function createPause(length = 10_000) {
  let end = 0
  return () => {
    if (performance.now() < end) return false
    end = performance.now() + length
    return true
  }
}
