interface NetworkInformation {
  saveData?: boolean
  effectiveType?: string
}

/** Whether something may be fetched before anybody asked for it. */
export function canPrefetch() {
  const { connection } = navigator as { connection?: NetworkInformation }
  const slow = ['slow-2g', '2g', '3g'].includes(connection?.effectiveType ?? '')
  return !document.hidden && !connection?.saveData && !slow
}

/** Runs a task once the page rests. Returns the cancellation. */
export function idlePrefetch(task: () => void, delay = 1500) {
  let idle = 0
  const run = () => canPrefetch() && task()
  const timer = setTimeout(() => {
    if (!canPrefetch()) return
    if ('requestIdleCallback' in window) idle = requestIdleCallback(run, { timeout: 3000 })
    else run()
  }, delay)
  return () => {
    clearTimeout(timer)
    if (idle) cancelIdleCallback(idle)
  }
}
