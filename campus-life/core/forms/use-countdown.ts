import { useCallback, useEffect, useState } from 'react'

/** Seconds that are left; start it again by setting them. It keeps its end, so it also runs while the page sleeps. */
export function useCountdown() {
  const [end, setEnd] = useState(0)
  const [seconds, setSeconds] = useState(0)

  useEffect(() => {
    function count() {
      const left = Math.max(0, Math.ceil((end - Date.now()) / 1000))
      setSeconds(left)
      if (left === 0) clearInterval(timer)
    }
    const timer = setInterval(count, 250)
    document.addEventListener('visibilitychange', count)
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', count)
    }
  }, [end])

  const start = useCallback((next: number) => {
    setEnd(Date.now() + next * 1000)
    setSeconds(next)
  }, [])
  return [seconds, start] as const
}
