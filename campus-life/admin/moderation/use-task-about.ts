import { useEffect } from 'react'
import { useTask } from '../../core'

/** One task at a time about what is open. What was refused about it is of no interest once something else is. */
export function useTaskAbout(openId: string | undefined) {
  const task = useTask()
  const { setError } = task
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever something else is open
  useEffect(() => setError(''), [openId])
  return task
}
