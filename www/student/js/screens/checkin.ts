/*
 * Composes the check-in tab and joins the actions of its parts into one table. Each draw picks the
 * page from the shared check-in state and the exercise session: an open record first, then a
 * selected request for evidence, then the exercise or the record list. Actions change that state
 * and ask for a new draw, so the choice of page is made in one place. The back interceptor reads
 * the same state to close whatever lies on top before the shell may leave the screen.
 */
import '../../css/screens/checkin.css'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { accountId, checkinState, exerciseOf, selectedProofTodo } from '../checkin/checkin-state'
import { type ExerciseSessionMirror, isLive, sessionKey } from '../checkin/session'
import { tx } from '../i18n'
import { html, type Markup } from '../markup'
import { data, type SharedAttributes } from '../shell/attributes'
import { captureActions } from './checkin-add-photo'
import { closePreview, deletionActions } from './checkin-delete-photo'
import {
  captureButtonsHtml,
  checkinMediaStatus,
  draftListHtml,
  draftPreviewOverlayHtml,
  evidenceActions,
} from './checkin-evidence'
import { renderFinished, renderSubmitted } from './checkin-finished'
import { originalActions } from './checkin-originals'
import { historyActions } from './checkin-past-exercise'
import { preparationActions, renderPreparation } from './checkin-preparation'
import { closeRecord, recordDetailActions, renderRecordDetail } from './checkin-record-detail'
import { recordActions, reloadRecordList, renderRecordsTab } from './checkin-records'
import { renderRunning } from './checkin-running'
import { sessionActions } from './checkin-session'
import { submissionActions } from './checkin-submission'
import { proofSubmitPanel, supplementActions } from './checkin-supplement'
import { backButton } from './way-back'

export { renderExerciseReturn } from '../checkin/exercise-return'
export { captureCheckinLayout, restoreCheckinLayout } from '../checkin/motion/checkin-layout'
export { checkinTick } from './checkin-clock'
export { restoreCheckinContinuity, resumeCheckinContinuity } from './checkin-continuity'
export { attachDraftVideoPreview } from './checkin-evidence'
export { readRecordEvidence } from './checkin-record-detail'

type Page = NonNullable<SharedAttributes['checkinPage']>

/** The check-in tab: a record, a request for more evidence, or the exercise and its records. */
export function renderCheckIn(app: CheckinHost) {
  const ui = checkinState(app)
  const session = exerciseOf(app)
  // Looked up afresh on each draw, so a record that has gone from the workspace is simply not
  // found.
  const record = app.state.workspace.records.find(({ id }) => id === ui.selectedRecordId)
  if (record) {
    return page(app, { name: 'record-detail', phase: 'record-detail' }, renderRecordDetail(app, record))
  }
  // An id without a record is dropped here. Otherwise the back interceptor would still take a
  // record for open and use up a press on closing it.
  ui.selectedRecordId = null
  if (selectedProofTodo(app)) return html`${supplementPage(app)}${draftPreviewOverlayHtml(app)}`

  const name = pageOf(app, session)
  // Only the function for the chosen name is called. The `isLive` and phase checks repeat what
  // `pageOf` has settled, so that the types know which session each page gets.
  const content = {
    preparation: () => renderPreparation(app),
    running: () => isLive(session) && renderRunning(app, session),
    finished: () => isLive(session) && renderFinished(app, session),
    submitted: () => session?.phase === 'submitted' && renderSubmitted(app, session),
    records: () => renderRecordsTab(app),
  }[name]()
  return html`${page(
    app,
    { name, phase: session?.phase ?? 'idle' },
    html`${(name === 'preparation' || name === 'records') && pageHeader(name)}${content}${
      name !== 'finished' && checkinMediaStatus(app) // that page has a place of its own for it
    }`,
  )}${draftPreviewOverlayHtml(app)}`
}

function pageOf(app: CheckinHost, session: ExerciseSessionMirror | null) {
  // A live exercise wins over the chosen tab: with `tab` at 'records' and a session still running,
  // the page is 'running'. The record list in turn wins over a submitted session, which shows only
  // on the exercise tab.
  if (isLive(session)) return session.phase === 'finished' ? 'finished' : 'running'
  if (checkinState(app).tab === 'records') return 'records'
  return session?.phase === 'submitted' ? 'submitted' : 'preparation'
}

/** Layout and motion tell pages and exercises apart by these marks. */
function page(
  app: CheckinHost,
  { name, phase }: { name: Page; phase: SharedAttributes['checkinPhase'] },
  content: Markup,
) {
  // `checkin.selectProof` also relies on the page mark: it looks for 'records' to know whether
  // there is a list position to remember.
  const marks = data({
    checkinPage: name,
    checkinPhase: phase,
    checkinSession: sessionKey(exerciseOf(app)),
    checkinOwner: accountId(app),
  })
  return html`<div class="checkin" ${marks}>${content}</div>`
}

function pageHeader(name: 'preparation' | 'records') {
  const isRecords = name === 'records'
  return html`<header>
    <h1 class="headline-small">${isRecords ? tx('打卡记录', 'Check-in records') : tx('运动打卡', 'Exercise check-in')}</h1>
    <button type="button" class="text-btn" ${data({ action: 'checkin.tab', tab: isRecords ? 'exercise' : 'records' })}>${isRecords ? tx('去运动', 'Exercise') : tx('记录', 'Records')}</button>
  </header>`
}

/**
 * Stands in a plain frame without the marks that `page` sets. Its way back is disabled during a
 * submission, and `checkin.leaveProof` refuses then as well.
 */
const supplementPage = (app: CheckinHost) =>
  html`<div class="checkin">
    <header>${backButton('checkin.leaveProof', checkinState(app).finish.submitting, tx('返回打卡', 'Back to check-in'))}</header>
    <h1 class="headline-small">${tx('为指定记录补证', 'Supplement this record')}</h1>
    ${proofSubmitPanel(app)}${captureButtonsHtml(app, true, false)}${draftListHtml(app, false, false)}${checkinMediaStatus(app)}
  </div>`

const frameActions: CheckinActions = {
  'checkin.tab'(app, element) {
    // Anything other than 'records', a missing value included, means the exercise.
    const tab = element.dataset.tab === 'records' ? 'records' : 'exercise'
    checkinState(app).tab = tab
    app.render()
    // The list is drawn first with what is at hand; the reload follows without holding up the
    // change of tab.
    if (tab === 'records' && app.isApiMode()) void reloadRecordList(app)
  },
  'checkin.leaveSession'(app) {
    if (!checkinState(app).finish.submitting) app.selectTab('dashboard')
  },
  'checkin.noop'() {},
}

/**
 * With spreads a later group replaces an earlier action of the same name without warning, so names
 * have to differ between the groups.
 */
export const checkinActions: CheckinActions = {
  ...frameActions,
  ...preparationActions,
  ...sessionActions,
  ...captureActions,
  ...deletionActions,
  ...originalActions,
  ...evidenceActions,
  ...submissionActions,
  ...supplementActions,
  ...recordActions,
  ...recordDetailActions,
  ...historyActions,
}

/** What lies on top goes first. A submission can't be left halfway. */
export function checkinBackInterceptor(app: CheckinHost) {
  if (!app.ui.checkin) return false
  const ui = checkinState(app)
  // Asked before the screen key, so an open picker is closed whichever screen is showing. This is
  // the one branch that goes on to the draw at the end.
  if (ui.pickerOpen) {
    ui.pickerOpen = false
  } else if (app.screenKey() !== 'tab-checkin') {
    // False hands the press on to the shell; true means it has been used up here.
    return false
  } else if (ui.previewDraftId && ui.drafts.some(({ id }) => id === ui.previewDraftId)) {
    // A preview counts as open only while its draft is still in the list; an id left from a
    // removed draft lets the press go on to the next cases.
    closePreview(app)
    return true
  } else if (ui.finish.submitting) {
    // Swallowed without any change: the page stays until the submission has ended.
    return true
  } else if (ui.selectedRecordId) {
    closeRecord(app)
    return true
  } else {
    return false
  }
  app.render()
  return true
}
