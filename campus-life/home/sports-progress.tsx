/*
 * Shows the term's sports progress as a tile on the home page. Movement is asked first, and only
 * its state 'existing' gives the dashboard question an address; the dashboard's current courses
 * are then summed into one percentage. The tile is empty until movement is known, tells when there
 * is no class, and otherwise links to the sports page.
 */
import { Link } from 'react-router'
import type { SportsDashboard as Dashboard } from '../../contracts/movement'
import { type Address, pathTo, translate, useResource } from '../core'

/**
 * Null means not known and is different from 0: a single null in a current course makes the whole
 * percentage null.
 */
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
  // Seconds are summed before dividing, so longer courses weigh more: 2400 of 6000 and 3000 of
  // 4000 give 5400 / 10000, or 54.
  let done = 0
  let target = 0
  const current = courses.filter((course) => course.current)
  for (const { progress } of current) {
    const { courseSeconds = null, generalSeconds = null, totalTargetSeconds = null } = progress ?? {}
    // The negated comparison also catches a null target, and keeps the later division from having
    // a zero below.
    if (courseSeconds === null || generalSeconds === null || !(totalTargetSeconds! > 0)) return null
    done += Math.max(0, courseSeconds) + Math.max(0, generalSeconds)
    target += totalTargetSeconds!
  }
  // Exercise beyond the target still shows as 100.
  return current.length === 0 ? null : Math.min(100, Math.round((done / target) * 100))
}

/** Another platform answers, so each is asked once for every visit. */
const quiet = true
const dashboardAddress = pathTo('POST /api/movement/command') as string as Address<Dashboard>
const dashboardQuestion = { operation: 'sports.dashboard', input: {} } as const

export function HomeSportsProgress() {
  const { data: movement } = useResource(pathTo('GET /api/movement'), { quiet })
  const takesPart = movement?.state === 'existing'
  const { data: dashboard, error } = useResource(takesPart ? dashboardAddress : null, {
    quiet,
    question: dashboardQuestion,
  })

  if (!movement) return <div />
  if (!takesPart || (dashboard && !dashboard.courses.some(({ current }) => current))) {
    return (
      <div>
        <span>{translate('体育进度')}</span>
        <span>{translate('暂无班级，无法进行运动')}</span>
      </div>
    )
  }
  const percent = dashboard && sportsProgressPercent(dashboard)
  // A dashboard already loaded outweighs an error, so the failure is told only when there is
  // nothing to show.
  const caption = error && !dashboard ? '暂时无法同步' : percent === null ? '待同步' : '本学期'
  return (
    <Link to="/v2/sports">
      <span>{translate('体育进度')}</span>
      <b>{percent === null ? '—' : `${percent}%`}</b>
      <span>{translate(caption)}</span>
    </Link>
  )
}
