import { useRef, useState } from 'react'
import { messageOf } from '../data/errors'

/** One request at a time, and what the page says about it. A new one clears what was said before. */
export function useTask() {
  const [doing, setDoing] = useState('')
  const [info, setInfo] = useState('')
  const [error, setError] = useState('')
  const running = useRef(false)

  /**
   * `otherwise` is said of a failure without words of its own. Where a page has several tasks, `name` tells their
   * buttons which of them is `doing`.
   */
  async function run(task: () => Promise<unknown>, otherwise: string, name = 'task') {
    if (running.current) return
    running.current = true
    setDoing(name)
    setInfo('')
    setError('')
    try {
      await task()
    } catch (failure) {
      setError(messageOf(failure, otherwise))
    } finally {
      running.current = false
      setDoing('')
    }
  }
  return { busy: doing !== '', doing, info, setInfo, error, setError, run }
}
