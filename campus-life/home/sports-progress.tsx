import { type ReactNode, useEffect, useState } from 'react'
import { Link } from 'react-router'
import { apiRequest, translate } from '../core'

interface CourseProgress {
  courseSeconds: number | null
  generalSeconds: number | null
  totalTargetSeconds: number | null
}

export interface SportsDashboard {
  courses: { current: boolean; progress?: CourseProgress | null }[]
}

/** How much of the term's exercise is done over all current courses; null while that can't be said. */
export function sportsProgressPercent({ courses }: SportsDashboard) {
  let done = 0
  let target = 0
  const current = courses.filter((course) => course.current)
  for (const { progress } of current) {
    const { courseSeconds = null, generalSeconds = null, totalTargetSeconds = null } = progress ?? {}
    if (courseSeconds === null || generalSeconds === null || !(totalTargetSeconds! > 0)) return null
    done += Math.max(0, courseSeconds) + Math.max(0, generalSeconds)
    target += totalTargetSeconds!
  }
  return current.length === 0 ? null : Math.min(100, Math.round((done / target) * 100))
}

type State = 'unknown' | 'no-class' | 'syncing' | 'failed' | { percent: number | null }

export function HomeSportsProgress() {
  const [state, setState] = useState<State>('unknown')

  useEffect(() => {
    const ending = new AbortController()
    const { signal } = ending
    const show = (next: State) => !signal.aborted && setState(next)

    async function read() {
      const movement = await apiRequest('/api/movement', undefined, signal)
      if (movement.state !== 'existing') return show('no-class')
      show('syncing')
      try {
        const command = { operation: 'sports.dashboard', input: {} }
        const dashboard = await apiRequest<SportsDashboard>('/api/movement/command', command, signal)
        const hasClass = dashboard.courses.some(({ current }) => current)
        show(hasClass ? { percent: sportsProgressPercent(dashboard) } : 'no-class')
      } catch {
        show('failed')
      }
    }
    read().catch(() => {}) // without an answer the tile stays empty
    return () => ending.abort()
  }, [])

  if (state === 'unknown') return <div />
  if (state === 'no-class') {
    return (
      <div>
        <span>{translate('体育进度')}</span>
        <span>{translate('暂无班级，无法进行运动')}</span>
      </div>
    )
  }
  const percent = typeof state === 'object' ? state.percent : null
  const caption: ReactNode = state === 'failed' ? '暂时无法同步' : percent === null ? '待同步' : '本学期'
  return (
    <Link to="/v2/sports">
      <span>{translate('体育进度')}</span>
      <b>{percent === null ? '—' : `${percent}%`}</b>
      <span>{translate(caption)}</span>
    </Link>
  )
}
