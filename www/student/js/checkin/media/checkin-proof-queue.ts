/*
 * Turns the drafts of a check-in and the progress of their transfer into the rows, step list and
 * messages of an upload queue. proofQueueState reduces one draft to a status, and the rows, the
 * stage of the whole submission and the feedback are worked out from those statuses on every call.
 * The HTML functions draw the queue from nothing, while updateProofQueue writes the same statuses
 * into rows that are already on the page. Where the rows don't fit the drafts it returns false,
 * and the caller has to draw instead. Both ways must produce the same classes and attributes, or a
 * row would change its look with the next full drawing.
 */
import { tx } from '../../i18n'
import { icon } from '../../icons'
import { type Content, html } from '../../markup'
import { data } from '../../shell/attributes'
import type { TransferState } from '../checkin-experience'
import type { ProofDraft } from './checkin-drafts'
import { proofStatusMarkHtml, updateProofStatusMark } from './proof-status-mark'

export interface ProofQueueStatus {
  state: 'verified' | 'failed' | 'uploading' | 'verifying' | 'preparing' | 'waiting'
  label: string
  /** The bytes have reached the server. */
  transferred: boolean
  /**
   * A number from 0 to 100 while uploading, null while uploading with unknown progress, and absent
   * in the other states.
   */
  percent?: number | null
  message?: string
}

// What is said of a file; the checkpoints of its upload decide what is true

export function proofQueueState(draft: ProofDraft, ui: TransferState): ProofQueueStatus {
  const { submitting, error } = ui.finish
  const { pendingUpload: pending } = draft
  // Progress and error are shared by the whole submission, so they count only for the draft that
  // is being uploaded. For the others phase stays undefined and none of the phase checks below can
  // match.
  const active = ui.uploadDraftId === draft.id
  const { phase, percent: given } = (active && ui.uploadProgress) || {}

  // A media id outranks everything else, even a failure that is still noted on the draft.
  if (draft.mediaId) return { state: 'verified', label: tx('已验证', 'Verified'), transferred: true }

  const refused = Boolean(draft.processingFailure || pending?.verificationStatus === 'FAILED')
  // A retry under way hides the draft's earlier upload failure. It doesn't hide a refusal: a file
  // that failed verification stays failed whatever the phase is.
  const triedAgain = active && submitting && phase !== 'FAILED'
  // With two failed drafts and the first being sent again, the first shows its progress while the
  // second, not active yet, still reads as needing a retry.
  if (refused || (!triedAgain && (draft.uploadFailure || (active && error)))) {
    return {
      state: 'failed',
      label: refused ? tx('校验失败', 'Verification failed') : tx('需重试', 'Retry needed'),
      transferred: pending?.objectUploaded === true,
      message:
        (active && error?.message) ||
        tx('点击凭证查看详情，原件已保留。', 'Open for details. The original is retained.'),
    }
  }
  if (phase === 'UPLOADING') {
    // Progress of 120 becomes 100 and -5 becomes 0; undefined or NaN becomes null, which the track
    // shows as indeterminate.
    const percent = Number.isFinite(given) ? Math.min(100, Math.max(0, given!)) : null
    // Rounded down, so 99.7 reads 99% and the label can't say 100% before transferred turns true.
    const label = percent === null ? tx('上传中', 'Uploading') : `${Math.floor(percent)}%`
    return { state: 'uploading', label, percent, transferred: percent === 100 }
  }
  // These checkpoints are kept on the draft, so a file that arrived earlier counts as transferred
  // without being the active one. The check comes after UPLOADING, so a running upload shows its
  // percentage first.
  const arrived = pending && (pending.objectUploaded || pending.confirmed || pending.bound)
  if (arrived || phase === 'CONFIRMING' || phase === 'PROCESSING' || phase === 'SUCCESS') {
    return { state: 'verifying', label: tx('确认中', 'Verifying'), transferred: true }
  }
  if (active && submitting) {
    return { state: 'preparing', label: tx('准备中', 'Preparing'), transferred: false }
  }
  const label = submitting ? tx('等待上传', 'Waiting') : tx('待提交', 'Ready')
  return { state: 'waiting', label, transferred: false }
}

/** Which of the three steps is under way: uploading, verifying, submitting. */
export function proofQueueStage(ui: TransferState) {
  // The phase decides here without a look at the drafts, because the record itself is being sent.
  if (ui.uploadProgress?.phase === 'SUBMITTING') return 2
  const isThere = (draft: ProofDraft) => proofQueueState(draft, ui).transferred
  // every() is true for an empty list, hence the check of the length. Of two drafts, one verified
  // and one at 60%, the stage is 0; once the second reaches 100% it is 1.
  return ui.drafts.length > 0 && ui.drafts.every(isThere) ? 1 : 0
}

// A row

const rowName = (title: string, { label }: ProofQueueStatus) =>
  tx(`预览 ${title}，${label}`, `Preview ${title}，${label}`)

function trackWidth({ state, percent, transferred }: ProofQueueStatus) {
  // The 30% is the width of the bar while progress is unknown. A real 0 stays 0, since ?? replaces
  // only null and undefined.
  if (state === 'uploading') return `${percent ?? 30}%`
  // A failed draft whose bytes had arrived keeps a full track.
  return transferred ? '100%' : '0%'
}

export function proofQueueRowHtml(
  draft: ProofDraft,
  ui: TransferState,
  { media, title, metadata }: { media: Content; title: string; metadata: string },
) {
  const status = proofQueueState(draft, ui)
  const { state, percent, message } = status
  // The title is kept on the button because updateRow gets only the row and a status, and reads it
  // back from there for the labels.
  const marks = { draftId: draft.id, proofType: draft.type, proofTitle: title }
  return html`<li class="proof-queue-item" ${data({ queueId: draft.id, queueState: state })}>
    <button type="button" class="proof-card proof-queue-row" ${data({ action: 'checkin.previewDraft', ...marks })} aria-label="${rowName(title, status)}">
      <span class="proof-queue-thumbnail">${media}</span>
      <span class="proof-queue-words"><b>${title}</b><small>${metadata}</small></span>
      <span class="proof-queue-status">${proofStatusMarkHtml(status)}<span>${status.label}</span></span>
    </button>
    <div class="proof-queue-track${state === 'uploading' && percent === null && ' is-indeterminate'}" ${
      state === 'uploading'
        ? html`role="progressbar" aria-label="${progressName(title)}" aria-valuemin="0" aria-valuemax="100"${percent !== null && html` aria-valuenow="${percent}"`}`
        : html`aria-hidden="true"`
    }><i style="width:${trackWidth(status)}"></i></div>
    ${message && html`<p class="proof-queue-error" role="alert">${message}</p>`}
  </li>`
}

const progressName = (title: string) => tx(`${title}上传进度`, `${title} upload progress`)

// The way of a submission, below the rows

const stepClass = (index: number, stage: number) =>
  (index === stage && 'is-current') || (index < stage && 'is-done') || ''
/**
 * At stage 1 the bubbles hold a check mark, 2 and 3.
 */
const stepMark = (index: number, stage: number) => (index < stage ? icon('check', 12) : index + 1)

export function proofQueueFooterHtml(ui: TransferState): Content {
  const { submitting, error } = ui.finish
  // Without a submission or an error there is no footer element, so updateProofQueue finds none
  // and asks for a full drawing.
  if (!submitting && !error) {
    if (!ui.mediaNotice) return ''
    return html`<p class="checkin-media-notice" role="status" data-checkin-upload-status>${ui.mediaNotice}</p>`
  }
  const stage = proofQueueStage(ui)
  const steps = [
    tx('上传凭证', 'Upload evidence'),
    tx('确认凭证', 'Verify evidence'),
    tx('提交记录', 'Submit record'),
  ]
  const marks = data({ checkinMotion: 'transfer', uploadPhase: ui.uploadProgress?.phase ?? 'WAITING' })
  return html`<div class="proof-queue-footer" ${marks}>
    <ol aria-label="${tx('提交进度', 'Submission progress')}">${steps.map(
      (step, index) =>
        html`<li class="${stepClass(index, stage)}"${index === stage && html` aria-current="step"`}><span class="bubble">${stepMark(index, stage)}</span>${step}</li>`,
    )}</ol>
    ${feedback(ui)}
  </div>`
}

function feedback(ui: TransferState) {
  const { submitting, error } = ui.finish
  // While a new attempt runs, the error of the last one isn't shown.
  if (submitting || !error) {
    return html`<p role="status">${tx(
      '请保持页面打开，确认完成后自动进入结果页。',
      'Keep this page open. The result appears after confirmation.',
    )}</p>`
  }
  // The message appears here only if no row is marked as failed; otherwise the active row carries
  // it already.
  if (!ui.drafts.some((draft) => proofQueueState(draft, ui).state === 'failed')) {
    return html`<p class="is-error" role="alert">${error.message}</p>`
  }
  // Comes before the general advice to retry, since a proof that failed processing has to be
  // replaced first.
  if (ui.drafts.some(({ processingFailure }) => processingFailure)) {
    return html`<p class="is-error" role="alert">${tx(
      '请点击校验失败的凭证，删除后重新拍摄，再提交。',
      'Open the proof that failed verification, delete it and capture another, then submit.',
    )}</p>`
  }
  return html`<p role="status">${tx(
    '凭证和说明已保留，请重试。',
    'Evidence and description are retained. Retry below.',
  )}</p>`
}

// While a submission runs

/**
 * Writes a step of the submission into the rows as they stand, so that pictures, the focus and the rings that turn
 * go on. False when the page has to be drawn anew; nothing has been changed then.
 */
export function updateProofQueue(root: HTMLElement | null | undefined, ui: TransferState) {
  const { submitting, error } = ui.finish
  const footer = root?.querySelector<HTMLElement>('.proof-queue-footer')
  // The page must already show a running submission. Its first step and its end therefore go
  // through a full drawing, which alone adds or removes the footer.
  if (!footer || !submitting || error || !root!.querySelector('.checkin-finished.is-submitting')) return false

  // Rows marked as motion ghosts have no draft of their own and would upset the comparison of the
  // lengths.
  const rows = [...root!.querySelectorAll<HTMLElement>('.proof-queue-item:not([data-motion-ghost])')]
  if (rows.length !== ui.drafts.length) return false
  // Rows and drafts are paired by index below, so the same ids in another order don't fit either.
  if (rows.some(({ dataset }, index) => dataset.queueId !== ui.drafts[index]!.id)) return false
  // Worked out for all drafts before the first write, so that a failed one can't be discovered
  // with half of the rows changed.
  const statuses = ui.drafts.map((draft) => proofQueueState(draft, ui))
  const isMarked = rows.some(({ dataset }) => dataset.queueState === 'failed') // its words have to go
  if (isMarked || statuses.some(({ state }) => state === 'failed')) return false

  for (const [index, row] of rows.entries()) updateRow(row, statuses[index]!)
  const stage = proofQueueStage(ui)
  for (const [index, step] of [...footer.querySelectorAll('li')].entries()) updateStep(step, index, stage)
  footer.dataset.uploadPhase = ui.uploadProgress?.phase ?? 'WAITING'
  return true
}

function updateRow(row: HTMLElement, status: ProofQueueStatus) {
  const { state, percent, transferred } = status
  const button = row.querySelector<HTMLElement>('.proof-queue-row')!
  const title = button.dataset.proofTitle ?? ''
  updateProofStatusMark(row.querySelector<HTMLElement>('.proof-status-mark'), status)
  row.dataset.queueState = state
  const label = row.querySelector('.proof-queue-status')!.lastElementChild!
  // Both 41.2 and 41.8 read 41%, and the text is left alone then.
  if (label.textContent !== status.label) label.textContent = status.label
  button.setAttribute('aria-label', rowName(title, status))

  const track = row.querySelector('.proof-queue-track')!
  const fill = track.firstElementChild as HTMLElement
  const isUploading = state === 'uploading'
  track.classList.toggle('is-indeterminate', isUploading && percent === null)
  // A null removes the attribute. A track is thus either a progress bar with its range or hidden
  // from screen readers, and an indeterminate one has no aria-valuenow.
  setAttributes(track, {
    role: isUploading ? 'progressbar' : null,
    'aria-label': isUploading ? progressName(title) : null,
    'aria-valuemin': isUploading ? '0' : null,
    'aria-valuemax': isUploading ? '100' : null,
    'aria-valuenow': isUploading && percent != null ? String(percent) : null,
    'aria-hidden': isUploading ? null : 'true',
  })
  // What has arrived doesn't go back.
  if (isUploading || transferred) fill.style.width = trackWidth(status)
}

function updateStep(step: HTMLElement, index: number, stage: number) {
  const name = stepClass(index, stage)
  // Works because the first drawing writes the same stepClass, an empty one for steps still to
  // come. An unchanged step keeps its bubble as it is.
  if (step.className === name) return
  step.className = name
  step.querySelector('.bubble')!.innerHTML = String(stepMark(index, stage))
  setAttributes(step, { 'aria-current': index === stage ? 'step' : null })
}

function setAttributes(element: Element, attributes: Record<string, string | null>) {
  for (const [name, value] of Object.entries(attributes)) {
    if (value === null) element.removeAttribute(name)
    else element.setAttribute(name, value)
  }
}
