import { useRef, useState } from 'react'
import { messageOf } from '../data/errors'

/** One request at a time, and what the page says about it. A new one clears what was said before. */
export function useTask() {
  const [busy, setBusy] = useState(false)
  const [info, setInfo] = useState('')
  const [error, setError] = useState('')
  const running = useRef(false)

  /** `otherwise` is said of a failure without words of its own. */
  async function run(task: () => Promise<unknown>, otherwise: string) {
    if (running.current) return
    running.current = true
    setBusy(true)
    setInfo('')
    setError('')
    try {
      await task()
    } catch (failure) {
      setError(messageOf(failure, otherwise))
    } finally {
      running.current = false
      setBusy(false)
    }
  }
  return { busy, info, setInfo, error, setError, run }
}
