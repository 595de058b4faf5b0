/*
 * Draws the student's current classes, as a list with ways to join another or as the page of one
 * class, and handles the taps on both. What is open lives in app.ui.courses: the actions change
 * selectedCourseId and navDirection and then call app.render(), after which renderCourses picks
 * the view from that state. Opening a class also records how far the list was scrolled, and
 * closing puts that offset back once the list is drawn again. The back button on the page and the
 * interceptor for the shell's own back step end in the same closing function.
 */
import '../../css/screens/courses.css'
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionTable, App, SportsWorkspace } from '../shell/contract'
import { renderJoinRequestEntry } from '../shell/lazy-student-screens'
import { actionButton, emptyPlaceholder, statusBadge } from '../ui'
import { lanes } from './pieces'
import { backButton, beginAtTitle, returnTo } from './way-back'

declare module '../shell/contract' {
  interface ScreenStates {
    /** Dropped when the student switches to another class. */
    courses?: CoursesState
  }
}

interface CoursesState {
  /** The class whose page is open. */
  selectedCourseId: string | null
  /** How far down the list was when it was opened. */
  listTop?: number
}

type Course = SportsWorkspace['courses'][number]

/**
 * Created on first access, so once the state has been dropped the next drawing starts at the list
 * again.
 */
const coursesState = (app: App) => {
  app.ui.courses ??= { selectedCourseId: null }
  return app.ui.courses
}
/**
 * The card's data-course-id, selectedCourseId and the lookup in renderCourses have to agree on
 * this key. A course with classSectionId 's1' and id 'c1' is known as 's1'; the id steps in when
 * classSectionId is null or undefined.
 */
const keyOf = ({ classSectionId, id }: Course) => classSectionId ?? id
/**
 * Both conditions must hold: a class that is enrolled but not current appears neither in the list
 * nor as a page.
 */
const currentCourses = ({ state }: App) =>
  state.workspace.courses.filter(
    ({ isCurrent, enrollmentStatus }) => isCurrent && enrollmentStatus === 'enrolled',
  )
const running = () => statusBadge(tx('修读中', 'In progress'), true)
const semesterOf = ({ semester }: Course) => semester || tx('学期待定', 'Semester pending')

export function renderCourses(app: App) {
  const { selectedCourseId } = coursesState(app)
  const courses = currentCourses(app)
  // A selected class that has since left the current ones is not found, and the list is drawn in
  // its place.
  const selected = selectedCourseId && courses.find((course) => keyOf(course) === selectedCourseId)
  return selected ? courseDetail(selected) : courseList(app, courses)
}

function courseList(app: App, courses: Course[]) {
  const { student, courseJoinRequest: request } = app.state.workspace
  const count = courses.length
  const counted = `${count} ${count === 1 ? 'course' : 'courses'}`
  return html`<div class="tab-page courses-page" data-scroll-key="courses">
    <h1 class="headline-small">${tx('我的课程', 'My courses')}</h1>
    <p class="muted">${
      count
        ? tx(`${count} 门课程正在修读`, `${counted} in progress`)
        : tx('课程同步后将在这里显示', 'Your courses will appear here after syncing.')
    }</p>
    <p class="hint-line course-rule">${
      student.maximumActiveEnrollments === 2
        ? tx(
            '本学期可同时加入两个班级。打卡和学时分别计算，可在页面上方切换班级。',
            'You may join two classes this semester. Switch above; check-ins and progress are separate.',
          )
        : tx('同一时间可加入一个班级。', 'You may join one class at a time.')
    }</p>
    ${request && request.status !== 'ACTIVE' && renderJoinRequestEntry(request)}
    ${
      count
        ? html`<div class="section-head"><h2 class="title-medium">${tx('本学期', 'This semester')}</h2><span>${tx(`${count} 门`, counted)}</span></div>
          <div class="course-list">${courses.map(courseCard)}</div>`
        : emptyPlaceholder(
            tx('还没有课程', 'No courses yet'),
            tx(
              '扫描教师提供的二维码或输入邀请码，加入体育教学班。',
              "Scan your instructor's QR code or enter an invitation code to join a class.",
            ),
          )
    }
    ${app.canStartNewCourseJoin() && joinButtons()}
  </div>`
}

const joinButtons = () => html`<div class="tab-dock">
    ${actionButton({ label: tx('扫描二维码', 'Scan QR code'), iconName: 'qr-code-scanner', action: 'courses.scan', filled: true })}
    ${actionButton({ label: tx('输入邀请码', 'Enter invitation code'), iconName: 'keyboard', action: 'courses.enterCode' })}
  </div>`

const courseCard = (course: Course) =>
  html`<button type="button" class="ui-field-hero on-field course-card" ${data({ action: 'courses.open', courseId: keyOf(course) })}>${lanes()}
    <span class="name"><span class="ui-grow">${course.name}</span>${icon('chevron-right')}</span>
    <span class="facts-line"><span>
      <span>${icon('person', 18)}${course.teacher || tx('任课教师待公布', 'Instructor to be announced')}</span>
      <span>${icon('event', 18)}${semesterOf(course)}</span>
    </span>${running()}</span>
  </button>`

const courseDetail = (course: Course) =>
  html`<div class="tab-page" data-scroll-key="course">
    ${backButton('courses.backToList', false, tx('我的课程', 'My courses'))}
    <h1 class="headline-small">${course.name}</h1>
    <p class="course-state">${running()}</p>
    <dl class="facts">
      <div><dt>${tx('任课教师', 'Instructor')}</dt><dd>${course.teacher || tx('待公布', 'To be announced')}</dd></div>
      <div><dt>${tx('开课学期', 'Teaching term')}</dt><dd>${semesterOf(course)}</dd></div>
    </dl>
  </div>`

/** List and page scroll in the same place. */
const scrollerOf = ({ _viewport }: App) => _viewport?.querySelector('.tab-host')

function closeDetail(app: App) {
  const ui = coursesState(app)
  // Taken before the next line clears it, because the card to return to is looked up by this key
  // after the drawing.
  const { selectedCourseId } = ui
  ui.selectedCourseId = null
  app.navDirection = 'back'
  app.render()
  // This must follow the drawing, since the cards do not exist while the class page is shown.
  // CSS.escape keeps quotes or backslashes in a key from breaking the selector.
  returnTo(app, `[data-course-id="${CSS.escape(selectedCourseId ?? '')}"]`)
  scrollerOf(app)?.scrollTo({ top: ui.listTop ?? 0 })
}

export const coursesActions: ActionTable = {
  'courses.open'(app, { dataset }) {
    const ui = coursesState(app)
    // Read before the drawing: list and page share one scroller, so afterwards the list's offset
    // would be lost.
    ui.listTop = scrollerOf(app)?.scrollTop
    ui.selectedCourseId = dataset.courseId ?? null
    app.navDirection = 'forward'
    app.render()
    beginAtTitle(app)
    // Without this the page would open as far down as the list had been scrolled.
    scrollerOf(app)?.scrollTo({ top: 0 })
  },
  'courses.backToList': closeDetail,
  'courses.scan'(app) {
    // What an earlier visit left in the scan screen's state is dropped before it opens.
    delete app.ui.scan
    app.openSub('scan')
  },
  'courses.enterCode'(app) {
    delete app.ui.enterCode
    app.openSub('enterCode')
  },
  async 'courses.refreshRoster'(app) {
    // A refresh asked for while one is under way does nothing.
    if (app.state.isLoading) return
    await app.reloadApiWorkspace()
    app.render()
  },
}

export function coursesBackInterceptor(app: App) {
  // Looks at app.ui.courses directly, so merely asking creates no state. The result is true when a
  // class page was closed here, and false on another screen or at the list.
  if (app.screenKey() !== 'tab-courses' || !app.ui.courses?.selectedCourseId) return false
  closeDetail(app)
  return true
}
