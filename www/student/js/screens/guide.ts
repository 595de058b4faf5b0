/*
 * Shows two short guides, one before signing in and one after enrolment, as pages that are turned
 * by button, back key or swipe. The open guide and its page live in ui.guide, which drawing
 * creates and completeGuide removes. Every way of turning goes through turn, which refuses to pass
 * either end; the continue button takes that refusal on the last page as the sign to finish.
 * Finishing is recorded both in the local store and in the app's state. The swipe listeners have
 * to be attached once the pager is in the viewport.
 */
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import type { ActionTable, App } from '../shell/contract'
import { localStore } from '../store'
import { ARTWORKS } from './guide-artworks'

declare module '../shell/contract' {
  // The entry is optional because it is missing until a guide is first drawn and is deleted when
  // one ends.
  interface ScreenStates {
    guide?: GuidePagerState
  }
}

type Kind = 'preLogin' | 'postEnrollment'

interface GuidePagerState {
  kind: Kind
  /**
   * Counted from 0; the footer adds 1 when it shows the place.
   */
  page: number
}

interface GuideStep {
  eyebrow: string
  title: string
  description: string
  /**
   * Tied to the keys of ARTWORKS, so a step that names a drawing that doesn't exist fails to
   * compile.
   */
  artwork: keyof typeof ARTWORKS
}

interface Guide {
  title: string
  skip: string
  finish: string
  steps: GuideStep[]
}

/**
 * Functions and not plain objects, so that the texts follow the language in use at each drawing.
 * Pages are counted from the steps lists, so a step can be added here without touching the paging.
 */
const guides: Record<Kind, () => Guide> = {
  preLogin: () => ({
    title: tx('加入课程', 'Join a course'),
    skip: tx('直接登录', 'Go to sign in'),
    finish: tx('开始加入课程', 'Start joining a course'),
    steps: [
      {
        eyebrow: tx('准备课程二维码或邀请码', 'Have a course QR code or invitation code ready'),
        title: tx('先加入课程', 'Join your course first'),
        description: tx(
          '老师会提供课程二维码或邀请码。扫码或手动输入后，即可找到对应课程。',
          'Your teacher provides a course QR code or invitation code. Scan it or enter it manually to find the right course.',
        ),
        artwork: 'courseJoin',
      },
      {
        eyebrow: tx('核对信息后再加入', 'Review before you join'),
        title: tx('确认并直接加入', 'Confirm and join'),
        description: tx(
          '核对课程和个人资料后直接加入教学班；Backend 会校验身份、学期冲突和课程开放状态。',
          'Review the course and your details, then join the class section directly. Backend validates identity, semester conflicts, and enrolment availability.',
        ),
        artwork: 'joinRequest',
      },
    ],
  }),
  postEnrollment: () => ({
    title: tx('运动指引', 'Activity guide'),
    skip: tx('跳过', 'Skip'),
    finish: tx('进入首页', 'Go to Home'),
    steps: [
      {
        eyebrow: tx('从首页或“运动”开始', 'Start from Home or Exercise'),
        title: tx('开始一次运动', 'Start an activity'),
        description: tx(
          '选择课程和运动项目后开始计时，完成本次运动任务。',
          'Choose a course and an activity, then start timing your workout.',
        ),
        artwork: 'startExercise',
      },
      {
        eyebrow: tx('计时、暂停后继续', 'Time, pause, and resume'),
        title: tx('记录运动过程', 'Record your activity'),
        description: tx(
          '运动中可暂停后继续，并使用照片或视频记录现场过程。',
          'Pause and resume while you exercise, then use photos or video to capture the activity.',
        ),
        artwork: 'exerciseRecord',
      },
      {
        eyebrow: tx('完成后确认并提交', 'Confirm and submit when finished'),
        title: tx('提交并查看记录', 'Submit and review records'),
        description: tx(
          '补充运动说明后，系统会提交当前保留的全部凭证；在“记录”中查看历史运动、时长和媒体。',
          'Add the exercise notes, then the app submits every retained proof item. Use Records to review exercise history, duration, and media.',
        ),
        artwork: 'submittedRecords',
      },
      {
        eyebrow: tx('个人中心 · 服务', 'Profile · Services'),
        title: tx('需要时提交申请', 'Apply when you need to'),
        description: tx(
          '可提交免测、校队或社团认证申请，并查看状态、补充材料或重新提交。',
          'Submit test-exemption, team, or club verification requests when needed, then review their status, add documents, or resubmit.',
        ),
        artwork: 'applications',
      },
    ],
  }),
}

function guideState({ ui }: App, kind: Kind) {
  // A guide of the other kind left in the state is replaced and starts at its first page; the same
  // kind keeps its page across redraws.
  if (ui.guide?.kind !== kind) ui.guide = { kind, page: 0 }
  return ui.guide
}

/**
 * Steps that aren't current are still in the track, so they are hidden from assistive technology
 * here. The drawing is hidden in every step, since the words beside it carry the meaning.
 */
const renderStep = ({ eyebrow, title, description, artwork }: GuideStep, current: boolean) =>
  html`<article class="guide-page${current ? ' is-current' : ''}"${current ? '' : html` aria-hidden="true"`}>
    <div class="guide-art" aria-hidden="true">${ARTWORKS[artwork]()}</div>
    <div class="guide-words"><p class="eyebrow">${eyebrow}</p><h1 class="headline-small">${title}</h1><p class="muted">${description}</p></div>
  </article>`

function renderGuidePager(app: App, kind: Kind) {
  // This call also creates the state that turn and the actions rely on, so a guide has to be drawn
  // before its buttons can work.
  const { page } = guideState(app, kind)
  const { title, skip, finish, steps } = guides[kind]()
  const back = html`<button type="button" class="ui-icon-btn" aria-label="${tx('上一步', 'Previous step')}" data-action="guide.back">${icon('arrow-back')}</button>`
  // All steps are drawn side by side and --page tells the style which one to bring into view. On
  // the first page an empty span takes the place of the back button, which keeps the header at
  // three children.
  return html`<div class="screen guide" data-scroll-key="guide">
    <header class="guide-bar">${page > 0 ? back : html`<span></span>`}
      <span class="title-medium">${title}</span>
      <button type="button" class="text-btn" data-action="guide.skip">${skip}</button>
    </header>
    <div class="guide-pager" data-guide-pager>
      <div class="guide-track" style="--page:${page}">${steps.map((step, index) => renderStep(step, index === page))}</div>
    </div>
    <footer>
      <p class="guide-place"><span class="muted">${page + 1} / ${steps.length}</span><span class="guide-dots" aria-hidden="true">${steps.map(
        (_, index) => html`<i${index === page ? html` class="on"` : ''}></i>`,
      )}</span></p>
      <button type="button" class="primary-btn wide" data-action="guide.continue">${page === steps.length - 1 ? finish : tx('继续', 'Continue')}</button>
    </footer>
  </div>`
}

export const renderPreLoginGuide = (app: App) => renderGuidePager(app, 'preLogin')
export const renderPostEnrollmentGuide = (app: App) => renderGuidePager(app, 'postEnrollment')

/**
 * The index of the last step: 1 for the two steps before login, 3 for the four after enrolment.
 */
const lastPage = (kind: Kind) => guides[kind]().steps.length - 1

/** False at either end; turning pages never finishes a guide. */
function turn(app: App, by: 1 | -1) {
  const { guide } = app.ui
  // Without an open guide this gives the same false as an end does, so callers that act on false
  // have to check for a guide themselves.
  if (!guide) return false
  const page = guide.page + by
  if (page < 0 || page > lastPage(guide.kind)) return false
  guide.page = page
  app.render()
  return true
}

/**
 * Used for skipping and for finishing alike, so a skipped guide is marked as completed too. The
 * join flag matters only before login, where finishing goes on to the scan page and skipping
 * doesn't.
 */
function completeGuide(app: App, { join }: { join: boolean }) {
  const { state, ui } = app
  // The kind has to be read before ui.guide is deleted below. This guide is remembered per student
  // id, while the one before login has no student to belong to.
  if (ui.guide?.kind === 'postEnrollment') {
    localStore.markPostEnrollmentGuideCompleted(state.workspace.student.id)
    state.postEnrollmentGuideCompleted = true
  } else {
    localStore.markPreLoginCourseGuideCompleted()
    state.preLoginGuideCompleted = true
    if (join) {
      state.showScanJoin = true
      // Drops what an earlier scan left behind, so that the scan page starts anew.
      delete ui.scan
    }
  }
  delete ui.guide
  app.navDirection = 'forward'
  app.render()
}

export const guideActions: ActionTable = {
  'guide.back': (app) => turn(app, -1),
  'guide.skip': (app) => completeGuide(app, { join: false }),
  'guide.continue'(app) {
    // On page 1 of 2 the turn succeeds and nothing else happens; on page 2 it returns false and
    // the guide finishes. The check for a guide comes first because turn is also false without
    // one, and completeGuide would then mark the guide before login as done.
    if (app.ui.guide && !turn(app, 1)) completeGuide(app, { join: true })
  },
}

/**
 * True only when a page was really turned back. On the first page, and on any other screen, the
 * result is false and nothing has changed here.
 */
export const guideBackInterceptor = (app: App) =>
  ['pre-guide', 'post-guide'].includes(app.screenKey()) && turn(app, -1)

/**
 * The shortest sideways movement, in CSS pixels, that counts as a swipe and not as a tap.
 */
const SWIPE_PX = 48
/**
 * Remembers which pager elements already listen. Being weak, it doesn't hold on to elements that a
 * redraw has thrown away.
 */
const swiped = new WeakSet<HTMLElement>()

/**
 * Can be called after every drawing: it does nothing where there is no pager, and a pager that
 * survived the redraw doesn't get a second pair of listeners, which would turn two pages at a
 * time.
 */
export function attachGuideSwipe(app: App) {
  const pager = app._viewport?.querySelector<HTMLElement>('[data-guide-pager]')
  if (!pager || swiped.has(pager)) return
  swiped.add(pager)
  let start: Touch | undefined
  pager.addEventListener('touchstart', ({ touches }) => (start = touches[0]), { passive: true })
  pager.addEventListener(
    'touchend',
    ({ changedTouches }) => {
      // The lifted finger is no longer in touches when touchend fires, so its last position comes
      // from changedTouches.
      const end = changedTouches[0]
      if (!start || !end) return
      const across = end.clientX - start.clientX
      const down = end.clientY - start.clientY
      start = undefined
      // The movement has to be long enough and at least as wide as it is high, which leaves
      // vertical scrolling alone. From x 200 to 140 with 20 down gives -60 and turns forward; 60
      // across with 80 down turns nothing.
      if (Math.abs(across) >= SWIPE_PX && Math.abs(across) >= Math.abs(down)) turn(app, across < 0 ? 1 : -1)
    },
    { passive: true },
  )
}
