import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { MovementOperation, MovementOperations } from '../../../contracts/movement'
import { messageOf, translate, type useTask } from '../../core'
import type { KnownExercise } from './exercise'
import { movementCommand } from './movement-command'

type Exercising = Extract<MovementOperation, `personal.${string}`>

const syncFailure = '暂时无法同步个人运动，已显示的记录保留，请重试。'

/** The student's own exercise as the backend keeps it. While it is shown it is read again and again. */
export function useExercise({ busy, run, setError }: ReturnType<typeof useTask>, shown: boolean) {
  const [known, setKnown] = useState<KnownExercise>()
  const [sport, setSport] = useState(() => translate('健走'))
  const newest = useRef(0)

  /** What comes after a newer call has begun is dropped; whether it counted is the answer. */
  async function ask<Operation extends Exercising>(
    operation: Operation,
    input: MovementOperations[Operation]['input'],
  ) {
    newest.current += 1
    const mine = newest.current
    try {
      const list = await movementCommand(operation, input)
      if (mine !== newest.current) return false
      setKnown({ ...list, arrivedAt: performance.now() })
      return true
    } catch (error) {
      if (mine !== newest.current) return false
      throw error
    }
  }
  const read = () => ask('personal.list', {})

  /** The answer may be lost although the change was made, so a failure is followed by a look at what holds. */
  const act = <Operation extends Exercising>(
    operation: Operation,
    input: MovementOperations[Operation]['input'],
  ) =>
    run(async () => {
      try {
        await ask(operation, input)
      } catch (error) {
        setError(messageOf(error, '保存失败，请重试。'))
        await read().catch(() => {})
      }
    }, '保存失败，请重试。')

  const sync = useEffectEvent(async () => {
    if (document.visibilityState !== 'visible') return
    try {
      if (await read()) setError((error) => (error === syncFailure ? '' : error))
    } catch {
      setError(syncFailure)
    }
  })
  useEffect(() => {
    if (!shown || busy) return
    const again = () => void sync()
    const timer = setInterval(again, 15_000)
    window.addEventListener('focus', again)
    document.addEventListener('visibilitychange', again) // a phone that wakes up may say no more than this
    return () => {
      clearInterval(timer)
      window.removeEventListener('focus', again)
      document.removeEventListener('visibilitychange', again)
    }
  }, [shown, busy])
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever leaves hears no more of it
  useEffect(
    () => () => {
      newest.current += 1
    },
    [shown],
  )

  return { known, read, act, sport, setSport }
}
