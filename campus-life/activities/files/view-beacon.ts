import { useEffect, useRef } from 'react'
import { apiRequest, CampusApiError, newId, pathTo } from '../../core'

const repeats = 2
const pause = 500

/** Whether the same call may fare better a moment later: the line broke, or the backend stumbled. */
const mayRecover = (error: unknown) => !(error instanceof CampusApiError) || error.status >= 500

/** Counts one view each time somebody opens an activity. Without activity or account nothing is told. */
export function useActivityViewBeacon(activityId: string, accountId: string) {
  const opening = useRef({ pair: '', openId: '' })
  useEffect(() => {
    if (!activityId || !accountId) {
      opening.current = { pair: '', openId: '' }
      return
    }
    const pair = `${accountId}:${activityId}`
    if (opening.current.pair !== pair) opening.current = { pair, openId: newId() }
    const { openId } = opening.current
    let timer: ReturnType<typeof setTimeout> | undefined
    let isLeft = false

    async function tell(failures: number) {
      try {
        await apiRequest(pathTo('POST /api/activity/:id/view', { params: { id: activityId } }), { openId })
      } catch (error) {
        if (isLeft || failures >= repeats || !mayRecover(error)) return
        timer = setTimeout(tell, pause * (failures + 1), failures + 1)
      }
    }
    void tell(0)
    return () => {
      isLeft = true
      clearTimeout(timer)
    }
  }, [activityId, accountId])
}
