/*
 * Shows the student's current classes and changes from one to another. The switcher and
 * switchCourse both ask courseSwitchLocked, so a press on buttons drawn before the lock is still
 * refused. A change is marked in state and ui, the app reloads its workspace for the chosen class,
 * and afterwards the marks are cleared and the page is drawn again.
 */
import type { SportsWorkspace } from '../api'
import { isLive, loadSession } from '../checkin/session'
import { tx } from '../i18n'
import { html } from '../markup'
import type { App } from '../shell/contract'
import { spinner } from '../ui'

declare module '../shell/contract' {
  interface ScreenStates {
    /** The class that was pressed, until its data are there. */
    nextEnrollmentId?: string
  }
}

const currentCourses = (workspace: SportsWorkspace) =>
  workspace.courses.filter((course) => course.isCurrent && course.enrollmentStatus === 'enrolled')

export function currentCourse(workspace: SportsWorkspace) {
  const courses = currentCourses(workspace)
  // A selected id that is no longer among the current classes falls back to the first one; no
  // classes give null.
  const selected = courses.find(({ enrollmentId }) => enrollmentId === workspace.selectedEnrollmentId)
  return selected ?? courses[0] ?? null
}

/** Nothing that belongs to the present class may be under way. */
export function courseSwitchLocked({ state, ui }: App) {
  const { checkin } = ui
  return Boolean(
    state.isLoading ||
      state.courseSwitchInProgress ||
      state.subScreen ||
      checkin?.sessionTransitioning ||
      checkin?.finish?.submitting ||
      checkin?.loadingRecords ||
      state.workspace.activeServerSession ||
      isLive(loadSession(state.workspace.student.id)),
  )
}

export function renderCourseSwitcher(app: App) {
  const { workspace } = app.state
  const courses = currentCourses(workspace)
  if (courses.length < 2) return ''

  const locked = courseSwitchLocked(app)
  const current = currentCourse(workspace)
  const buttons = courses.map((course) => {
    // Comparing objects works because both lists are filtered from the same workspace, and
    // filtering keeps the objects.
    const chosen = course === current
    const name = course.teacher ? `${course.name} · ${course.teacher}` : course.name
    const coming = course.enrollmentId === app.ui.nextEnrollmentId
    return html`<button type="button" class="course-choice ${chosen ? 'is-current' : ''}" aria-pressed="${String(chosen)}"
      data-action="courses.switch" data-enrollment-id="${course.enrollmentId}"
      ${locked && 'disabled'}${coming && html` aria-busy="true"`}>${coming && spinner(18)}${name}</button>`
  })
  // While data load there is nothing for the student to finish, so the usual note stays.
  const isReading = app.state.isLoading || app.state.courseSwitchInProgress
  const note =
    locked && !isReading
      ? tx(
          '请先完成当前操作或运动提交，再切换班级。',
          'Finish the current action or exercise submission before switching.',
        )
      : tx(
          '打卡、学时和申请按班级独立计算。',
          'Check-ins, progress and applications are separate for each class.',
        )
  return html`<section class="course-switcher" aria-label="${tx('切换班级', 'Switch class')}">
    <h2 class="title-medium">${tx('当前班级', 'Current class')}</h2>
    <div class="course-choices">${buttons}</div>
    <p class="hint-line">${note}</p>
  </section>`
}

export async function switchCourse(app: App, enrollmentId: string | undefined) {
  const { state, ui } = app
  if (courseSwitchLocked(app) || enrollmentId === state.workspace.selectedEnrollmentId) return
  // An id that is undefined or no longer current must not reach the reload.
  if (!currentCourses(state.workspace).some((course) => course.enrollmentId === enrollmentId)) return

  // Set before the await, so a second press meets the lock and can't start another reload.
  state.courseSwitchInProgress = true
  ui.nextEnrollmentId = enrollmentId
  try {
    await app.reloadApiWorkspace(undefined, enrollmentId)
  } finally {
    // the next student may be changing class by now
    if (ui === app.ui) state.courseSwitchInProgress = false
    // This ui was taken at the start, so its mark may go even when the app holds another by now.
    delete ui.nextEnrollmentId
    app.render()
  }
}
