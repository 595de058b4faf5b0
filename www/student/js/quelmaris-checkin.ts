/*
 * Runs the check-in screens on one page with an invented workspace and keeps submitted records in
 * the browser. Events in the viewport lead through data attributes to an entry of `actions`.
 * Actions work on the state held by `app`, and render draws that state into a template and patches
 * it into the viewport. In a frame, the page reports its tab, phase and height to its parent and
 * takes language, appearance and tab from it. Wording and listeners are set up before the first
 * render at the end.
 */
import { keepErrorsHere } from './api/error-log'
import type { CheckinActions, CheckinHost } from './checkin/checkin-host'
import { sportLabel } from './checkin/checkin-labels'
import { accountId, checkinState, exerciseOf, persist } from './checkin/checkin-state'
import { clearProofDrafts } from './checkin/media/checkin-drafts'
import { formatTimer, isRunning, type LiveExercise, type SubmittedExercise } from './checkin/session'
import { setLanguage, setWording, tx } from './i18n'
import { html } from './markup'
import {
  decorateQuelmarisCheckin,
  dialogHtml,
  SAMPLE_DRAFT_ID,
  SAMPLE_PHOTO,
  safePreviewHtml,
  sampleEvidence,
  simulationNotice,
  simulationWording,
} from './quelmaris-presentation'
import {
  attachDraftVideoPreview,
  captureCheckinLayout,
  checkinActions,
  checkinTick,
  renderCheckIn,
  restoreCheckinContinuity,
  restoreCheckinLayout,
} from './screens/checkin'
import { photosAdded } from './screens/checkin-add-photo'
import { descriptionOf } from './screens/checkin-description'
import { videoInWorkDialog } from './screens/checkin-transfer'
import type { ActionElement } from './shell/contract'
import { patch } from './shell/patch'
import { buildLocalPreviewWorkspace } from './shell/preview-workspace'
import {
  asRecords,
  keepSimulatedRecord,
  readSimulatedRecords,
  simulatedProof,
  simulatedRecord,
} from './simulated-records'

/**
 * The check-in on a page of its own, without an account and without a backend: what a visitor records here stays in
 * the browser. In a frame (`?compact=1`) it follows the page around it.
 */

const OWNER = 'QUELMARIS-SPORTS-DEMO-V1'
/**
 * Two hours, given to a running exercise that has no maximum of its own.
 */
const LONGEST_SECONDS = 7200
/**
 * Half an hour, the step by which 'demo.advance' moves the time on.
 */
const STEP_MS = 30 * 60_000
const MOST_PHOTOS = 6

const isEmbedded = new URLSearchParams(location.search).get('compact') === '1'
/**
 * Both elements must be in the page before this runs, since nothing below checks them for null.
 */
const viewport = document.getElementById('quelmaris-checkin')!
const notice = document.querySelector<HTMLElement>('.demo-notice')!

keepErrorsHere()
setWording(simulationWording)
document.body.classList.toggle('ql-embedded', isEmbedded)
if (isEmbedded) notice.textContent = '本机模拟 · 不计入真实学时'

// What there is to see

let saved = readSimulatedRecords()

/**
 * Changes the preview workspace in place: the student gets this page's own id, the dates are set
 * wide so that check-in falls inside the semester, and each sample record gets one sample photo.
 */
function simulatedWorkspace() {
  const workspace = buildLocalPreviewWorkspace()
  const { student, checkInTimeWindow: window, records } = workspace
  Object.assign(student, { id: OWNER, localOwnerId: OWNER, name: '澜汀舍同学' })
  Object.assign(window, {
    dateRangeStart: '2020-01-01',
    dateRangeEnd: '2099-12-31',
    semesterDeadline: '2099-12-31',
  })
  for (const record of records) {
    Object.assign(record, {
      proofFiles: [sampleEvidence()],
      proofPhotoCount: 1,
      proofVideoCount: 0,
      proofSummary: '校园示例凭证',
    })
  }
  return workspace
}

const workspace = simulatedWorkspace()
/**
 * Submit builds each new record from this one, so the preview workspace has to contain this id.
 */
const template = workspace.records.find(({ id }) => id === 'preview-record-valid-course')!
// Saved records go before the samples, just as submit puts a new record in front.
workspace.records = [...asRecords(saved), ...workspace.records]

/**
 * Lives outside render, so what restoreCheckinLayout is given here lasts from one drawing to the
 * next.
 */
const disclosures = new Map<string, Record<string, boolean>>()

/**
 * Gives the shared screens the host they expect: writing and enrolment are allowed, API mode is
 * off, and saving the overlay does nothing.
 */
const app: CheckinHost = {
  state: { workspace, authenticated: true, isLoading: false, dialog: null, notificationSheetOpen: false },
  ui: {},
  overlay: { healthReminderAck: false },
  saveOverlay() {},
  _viewport: viewport,
  navDirection: 'none',
  isApiMode: () => false,
  isLocalPreview: () => true,
  isWriteAllowed: () => true,
  hasActiveEnrollment: () => true,
  screenKey: () => 'tab-checkin',
  reloadApiWorkspace: async () => false,
  // Whatever tab is asked for, this page has just the check-in to show, so it goes to the
  // exercise.
  selectTab() {
    checkinState(app).tab = 'exercise'
    app.render()
  },
  showDialog(dialog) {
    app.state.dialog = dialog
    app.render()
  },
  closeDialog() {
    app.state.dialog = null
    app.render()
  },
  render,
  // A getter because `actions` is declared further down; reading it while this object is being
  // built would throw.
  get actions() {
    return actions
  },
}

/**
 * The order matters. The limit is set before anything is drawn, and the opener and the layout are
 * read while the old page still stands. Video preview, layout and focus come after the patch,
 * because they work on the new elements.
 */
function render() {
  limitExercise()
  const { dialog } = app.state
  // openDialog still sees the page as last drawn, so the opener is noted when a dialog first
  // appears. On a later drawing the focus would be inside the dialog, and noting it then would
  // lose the way back.
  if (dialog && !openDialog()) opener = document.activeElement as HTMLElement | null
  const layout = captureCheckinLayout(viewport)
  const page = document.createElement('template')
  page.innerHTML = String(html`${renderCheckIn(app)}${dialog && dialogHtml(dialog)}`)
  decorateQuelmarisCheckin(page.content, app, exerciseOf(app))
  patch(viewport, page.content)
  attachDraftVideoPreview(app)
  restoreCheckinLayout(viewport, layout, disclosures, app)
  keepFocus(openDialog())
  if (isEmbedded) tellView()
}

let opener: HTMLElement | null = null

/** A question takes the focus, and gives it back to what it came from. */
function keepFocus(dialog: HTMLElement | null) {
  if (dialog) {
    // Focus that is already inside stays put, so drawing the page again doesn't throw the user
    // back to the first button.
    if (!dialog.contains(document.activeElement)) dialog.querySelector('button')?.focus()
  } else if (opener) {
    // Focus on the body means that nothing else has taken it. If the opener has left the page or
    // the user has moved on, focus is left alone.
    if (opener.isConnected && document.activeElement === document.body) opener.focus({ preventScroll: true })
    opener = null
  }
}

const openDialog = () => viewport.querySelector<HTMLElement>('.dialog')

/**
 * Runs at each render but stores something once per exercise, because the maximum it sets stops
 * the next call at the check.
 */
function limitExercise() {
  const session = exerciseOf(app)
  if (!isRunning(session) || session.maximumDurationSeconds) return
  persist(app, { ...session, maximumDurationSeconds: LONGEST_SECONDS })
}

// What a visitor can do

const actions: CheckinActions = {
  ...checkinActions,
  'dialog.close': () => app.closeDialog(),
  'demo.advance'() {
    // Adds to the accumulated time of a running exercise: 10 minutes become 40. In any other phase
    // the action does nothing.
    const session = exerciseOf(app)
    if (!isRunning(session)) return
    persist(app, { ...session, accumulatedMs: session.accumulatedMs + STEP_MS })
    render()
  },
  'demo.proof'() {
    const ui = checkinState(app)
    const isFull = ui.drafts.filter(({ type }) => type === 'image').length >= MOST_PHOTOS
    // The sample goes in once, as its fixed id shows whether it is there. Six images are the limit
    // for adding it; videos don't count towards that.
    if (isFull || ui.drafts.some(({ id }) => id === SAMPLE_DRAFT_ID)) return
    const { fileName } = sampleEvidence()
    const sample = { id: SAMPLE_DRAFT_ID, type: 'image', fileName, url: SAMPLE_PHOTO } as const
    ui.drafts = [...ui.drafts, { ...sample, byteCount: 0, durationSeconds: null }]
    render()
  },
  'checkin.openProof': (_, { dataset }) =>
    app.showDialog({
      title: tx('运动凭证', 'Workout evidence'),
      contentHtml: safePreviewHtml(dataset.source ?? '', dataset.proofType ?? ''),
      buttons: [],
    }),
  'checkin.submit': submit,
}

/**
 * Turns a finished exercise into a stored record. The session, the drafts and the list of records
 * change after storing has worked, so a failure leaves the visitor's evidence and description in
 * place for another try.
 */
async function submit() {
  const ui = checkinState(app)
  const session = exerciseOf(app)
  // Turns away a second press while the first is still at work, as well as an exercise that isn't
  // finished or was already submitted.
  if (session?.phase !== 'finished' || ui.finish.submitting) return
  if (ui.normalizingVideo) {
    return videoInWorkDialog(app, tx('正在处理视频，请稍候…', 'Processing video, please wait…'))
  }
  // Set before the first await; otherwise another press during the wait would get past the guard
  // above.
  ui.finish = { submitting: true }
  await photosAdded(app) // one that was just taken belongs to the record
  const description = descriptionOf(app, session).trim()
  // Checked after the wait, so a photo that has just arrived counts. A description of nothing but
  // spaces doesn't.
  if (ui.drafts.length === 0 || !description) {
    ui.finish = { submitting: false }
    return app.showDialog({
      title: tx('完善运动记录', 'Complete your workout record'),
      body: tx(
        '请添加至少一个凭证并填写运动说明。',
        'Add at least one piece of evidence and a workout description.',
      ),
      buttons: [],
    })
  }
  // Shows the submitting state before the wait for the proofs.
  render()
  const proofs = await Promise.all(ui.drafts.map(simulatedProof))
  const record = simulatedRecord(template, session, description, proofs)
  try {
    // If this throws, `saved` keeps its former list, and the visitor is told that storage ran
    // short.
    saved = keepSimulatedRecord(record, saved)
  } catch {
    ui.finish = { submitting: false }
    return app.showDialog({
      title: tx('本机保存空间不足', 'Not enough browser storage'),
      body: tx(
        '请减少凭证大小后重试。记录尚未提交。',
        'Use smaller evidence files and try again. The record has not been saved.',
      ),
      buttons: [],
    })
  }
  // Adds the new record alone, because the workspace already holds those saved earlier.
  workspace.records = [...asRecords([record]), ...workspace.records]
  persist(app, {
    ...session,
    phase: 'submitted',
    summary: summaryOf(session) as SubmittedExercise['summary'],
  })
  Object.assign(ui, { drafts: [], finish: { submitting: false }, mediaNotice: null })
  // Not awaited: the record is stored by now, and trouble with clearing the drafts doesn't undo
  // that.
  clearProofDrafts(accountId(app), 'pending').catch(() => {})
  render()
}

/**
 * The recorded active duration goes first; the accumulated time serves when it is null or missing.
 */
const summaryOf = ({ details, activeDurationMillis, accumulatedMs }: LiveExercise) => ({
  duration: formatTimer(activeDurationMillis ?? accumulatedMs),
  sportType: sportLabel(details),
  creditType:
    details.creditType === 'course'
      ? tx('课程运动', 'Course workout')
      : tx('自主运动', 'Independent exercise'),
})

/**
 * Takes back the submitting mark, since submit would otherwise refuse every further try.
 * showDialog then draws the page.
 */
function fail(error: unknown) {
  if (app.ui.checkin?.finish) app.ui.checkin.finish.submitting = false
  app.showDialog({
    title: tx('操作未完成', 'Action not completed'),
    body: (error as Error | null)?.message || tx('请重试', 'Please try again'),
    buttons: [],
  })
}

/**
 * Event on the left, data attribute on the right: a click looks for `data-action`, the other two
 * for attributes of their own name.
 */
const marks = { click: 'action', input: 'input', change: 'change' } as const

for (const [type, mark] of Object.entries(marks)) {
  // Listening on the viewport rather than on each element means that elements patched in later
  // need no listeners of their own.
  viewport.addEventListener(type, (event) => {
    const element = (event.target as Element).closest<ActionElement>(`[data-${mark}]`)
    if (!element || (element as Partial<HTMLButtonElement>).disabled) return
    const name = element.dataset[mark]!
    // Own names only, so `data-action="toString"` doesn't call an inherited function.
    if (!Object.hasOwn(actions, name)) return
    queueMicrotask(async () => {
      try {
        // The await inside the try brings a rejected promise to fail just like a thrown error.
        await actions[name]!(app, element, event)
      } catch (error) {
        return fail(error)
      }
      // Reached after the action has succeeded; `navigation` tells this message apart from the one
      // that follows a mere redraw.
      if (isEmbedded) tellView({ navigation: true })
    })
  })
}

// A disclosure that was opened stays so when the page is drawn again. Its event doesn't bubble.
viewport.addEventListener(
  'toggle',
  ({ target }) => {
    const disclosure = target as HTMLDetailsElement
    if (disclosure.matches('.ql-active-evidence')) checkinState(app).quelmarisEvidenceOpen = disclosure.open
  },
  true,
)

window.addEventListener('keydown', (event) => {
  const dialog = openDialog()
  if (!dialog) return
  if (event.key === 'Escape') {
    // A dialog that doesn't mention `dismissible` can be closed; it takes an explicit false to
    // prevent that.
    if (app.state.dialog?.dismissible !== false) app.closeDialog()
    return
  }
  if (event.key !== 'Tab') return
  const stops = dialog.querySelectorAll<HTMLElement>('button:enabled, video, input, a[href]')
  // Tab goes from the last stop to the first, and Shift+Tab from the first to the last, so the
  // focus stays in the dialog.
  const [from, to] = event.shiftKey
    ? [stops[0], stops[stops.length - 1]]
    : [stops[stops.length - 1], stops[0]]
  // Between the ends the browser moves the focus itself. Focus that is outside the dialog is
  // brought in.
  if (document.activeElement !== from && dialog.contains(document.activeElement)) return
  event.preventDefault()
  to?.focus()
})

// The page around it

const tell = (message: object) => parent.postMessage(message, location.origin)

/**
 * Before there is any check-in state or exercise, the message says 'exercise' and 'idle'.
 */
function tellView(further: { navigation?: true } = {}) {
  const { tab = 'exercise' } = app.ui.checkin ?? {}
  tell({ type: 'quelmaris-checkin-view', ...further, tab, phase: exerciseOf(app)?.phase ?? 'idle' })
}

/**
 * The values come from another page, so their types are unknown until each is compared with what
 * is accepted.
 */
interface DevicePreferences {
  language?: unknown
  theme?: unknown
  textSize?: unknown
  reducedMotion?: unknown
}

/**
 * Each answer belongs to one message type. Preferences must match exactly, and anything else takes
 * the default: a theme of 'Dark' or none gives 'light'.
 */
const answers: Record<string, (message: DevicePreferences & { tab?: unknown }) => void> = {
  'quelmaris-device-preferences'({ language, theme, textSize, reducedMotion }) {
    const root = document.documentElement
    const isEnglish = language === 'en'
    setLanguage(isEnglish ? 'en' : 'zh')
    root.lang = isEnglish ? 'en' : 'zh-CN'
    root.dataset.theme = theme === 'dark' ? 'dark' : 'light'
    root.dataset.textSize = textSize === 'large' ? 'large' : 'standard'
    root.dataset.motion = reducedMotion === true ? 'reduce' : 'normal'
    // Our motion asks for this one, and else for the device's own wish.
    if (reducedMotion === true) root.dataset.previewReducedMotion = 'true'
    else delete root.dataset.previewReducedMotion
    // Set here after setLanguage, because render patches the viewport and not the notice.
    notice.textContent = simulationNotice()
    render()
  },
  'quelmaris-checkin-select-view'({ tab }) {
    if (tab !== 'exercise' && tab !== 'records') return
    if (tab === 'exercise' && app.ui.checkin) app.ui.checkin.selectedRecordId = null
    // Asking for the tab already shown ends here, which also stops an exchange in which the parent
    // repeats the tab it was just told.
    if (checkinState(app).tab === tab) return
    // Actions expect the element that was used, so a button that isn't put into the page carries
    // the tab.
    const link = document.createElement('button') as HTMLElement as ActionElement
    link.dataset.tab = tab
    // Called directly and not through the click listener, so this change isn't reported back as a
    // navigation of the visitor's.
    actions['checkin.tab']!(app, link, new Event('click'))
  },
}

window.addEventListener('message', ({ origin, source, data: message }) => {
  // Answers the parent window alone, on the same origin and in a frame. Without a frame `parent`
  // is this very window, and its own height messages end here.
  if (!isEmbedded || origin !== location.origin || source !== parent) return
  const type = (message as { type?: unknown } | null)?.type
  if (typeof type === 'string' && Object.hasOwn(answers, type)) answers[type]!(message)
})

const heightOf = (element: HTMLElement) => element.getBoundingClientRect().height
/**
 * Rounds up the two heights and 4 pixels more: 500.2 and 40 make 544.2, sent as 545.
 */
const sizes = new ResizeObserver(() =>
  tell({ type: 'quelmaris-checkin-height', height: Math.ceil(heightOf(viewport) + heightOf(notice) + 4) }),
)
// Observing reports once at the start, so the parent learns the height without waiting for a
// change.
sizes.observe(viewport)
sizes.observe(notice)

render()
// The first drawing doesn't wait for what is restored; a second follows when that is done.
void restoreCheckinContinuity(app).then(render)
setInterval(() => checkinTick(app), 1000)
