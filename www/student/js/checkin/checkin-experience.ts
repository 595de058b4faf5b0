/*
 * Draws the changing parts of the check-in page and works out the numbers behind them: progress to
 * the least time, the state of an upload, the height and place of the description field, and where
 * a sheet comes to rest. Progress and uploads are each drawn whole as markup first, then refreshed
 * in place through data attributes that remember what was last shown. The calculations take plain
 * numbers and leave the page alone; the functions around them measure elements and apply the
 * results. Resizing the description has to come before following the writing, which reads the
 * height it set.
 */
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import { spinner } from '../ui'
import type { CheckinHost } from './checkin-host'
import { accountId, type CheckinState, checkinState } from './checkin-state'
import type { ProofDraft } from './media/checkin-drafts'
import { proofQueueState, updateProofQueue } from './media/checkin-proof-queue'
import type { UploadProgress } from './media/upload-progress'
import type { ExerciseSessionMirror } from './session'

// The way to the least time that counts

type Minutes = number | null | undefined
/**
 * The three amounts of time differ in unit: elapsed time comes in milliseconds, the minimum in
 * minutes, the maximum in seconds.
 */
type Seconds = number | null | undefined

/**
 * Null, NaN, infinity, zero and negative numbers all count as no limit given.
 */
const isAmount = (value: number | null | undefined): value is number =>
  Number.isFinite(value) && (value as number) > 0

/**
 * A missing or NaN duration counts as 0. Without a minimum the ratio is null and the goal is never
 * reached; without a maximum the end is never near. 15 of 30 minutes gives 0.5, and the ratio
 * stays at 1 from the minimum on.
 */
export function durationProgress(durationMs: number, minimumMinutes: Minutes, maximumSeconds: Seconds) {
  const duration = Math.max(0, durationMs || 0)
  const known = isAmount(minimumMinutes)
  const remaining = isAmount(maximumSeconds) ? Math.max(0, maximumSeconds - duration / 1000) : null
  return {
    known,
    ratio: known ? Math.min(1, duration / (minimumMinutes * 60_000)) : null,
    reached: known && duration >= minimumMinutes * 60_000,
    nearEnd: remaining !== null && remaining <= 60,
    remaining,
  }
}
type DurationProgress = ReturnType<typeof durationProgress>

function goalCaption({ known, reached }: DurationProgress, minimum: Minutes) {
  if (!known) return tx('最低时长进度 —', 'Minimum duration progress —')
  if (reached) return tx('已达最低时长', 'Minimum duration reached')
  return tx(`最低时长进度 · ${minimum} 分钟`, `Minimum duration progress · ${minimum} min`)
}

/**
 * An unknown ratio draws as an empty arc.
 */
const percentOf = ({ ratio }: DurationProgress) => (ratio ?? 0) * 100
const lane = 'M15 39Q150 -25 285 39'

/**
 * The path counts as 100 long and its single dash is 100 too, so an offset of 100 - percent shows
 * just the part that is done: at 25 percent the offset is 75 and the first quarter is drawn. The
 * reached mark written here is what the next refresh compares with, so a page drawn after the goal
 * doesn't announce it.
 */
export function exerciseProgressHtml(durationMs: number, minimum: Minutes, maximum: Seconds) {
  const progress = durationProgress(durationMs, minimum, maximum)
  const percent = percentOf(progress)
  return html`<div data-checkin-goal data-reached="${String(progress.reached)}">
    <svg viewBox="0 0 300 46" aria-hidden="true"><path class="lane" d="M11 31Q150 -37 289 31"/><path class="rest" d="${lane}"/><path data-goal-line pathLength="100" d="${lane}" stroke-dasharray="100 200" style="stroke-dashoffset:${100 - percent}"/><circle class="me" r="9" style="--at:${percent}%"/></svg>
    <p data-goal-caption>${goalCaption(progress, minimum)}</p>
    <p data-end-warning role="status"${!progress.nearEnd && ' hidden'}>${tx('即将到达上限，运动会自动结束', 'Approaching the limit. Exercise will end automatically.')}</p>
  </div>`
}

/** Moves the arc on, once a second; reaching the goal is told once. */
export function refreshExerciseProgress(
  viewport: ParentNode | null | undefined,
  durationMs: number,
  minimum: Minutes,
  maximum: Seconds,
) {
  const goal = viewport?.querySelector<HTMLElement>('[data-checkin-goal]')
  if (!goal) return
  // Has to be read before the mark is overwritten below, or the crossing could not be noticed.
  const wasReached = goal.dataset.reached === 'true'
  const progress = durationProgress(durationMs, minimum, maximum)
  const percent = percentOf(progress)

  goal.dataset.reached = String(progress.reached)
  goal.querySelector<SVGElement>('[data-goal-line]')!.style.strokeDashoffset = String(100 - percent)
  goal.querySelector<SVGElement>('.me')!.style.setProperty('--at', `${percent}%`)
  write(goal.querySelector('[data-goal-caption]')!, goalCaption(progress, minimum))
  goal.querySelector<HTMLElement>('[data-end-warning]')!.hidden = !progress.nearEnd
  if (progress.reached && !wasReached) {
    goal.dispatchEvent(new CustomEvent('checkin-milestone', { bubbles: true }))
  }
}

/** Leaves a text that says the same alone: who listens to the page isn't told again. */
export function write(element: Element, text: string) {
  if (element.textContent !== text) element.textContent = text
}

// A submission on its way

export function uploadPresentation(progress?: UploadProgress | null) {
  // Only the uploading phase has a percentage, held between 0 and 100; in the others it is null,
  // even if a number was given.
  const { phase, percent: given } = progress ?? {}
  const percent =
    phase === 'UPLOADING' && Number.isFinite(given) ? Math.min(100, Math.max(0, given as number)) : null
  if (phase === 'SUBMITTING') return { percent, label: tx('正在提交记录', 'Submitting record') }
  if (phase === 'CONFIRMING' || phase === 'PROCESSING' || phase === 'SUCCESS') {
    return { percent, label: tx('正在确认凭证', 'Verifying evidence') }
  }
  if (percent === null) return { percent, label: tx('正在准备凭证', 'Preparing evidence') }
  // Rounding down keeps 100 from showing before all is sent: 99.7 reads 99.
  const whole = Math.floor(percent)
  return { percent, label: tx(`上传凭证 ${whole}%`, `Uploading evidence ${whole}%`) }
}

export type TransferState = Pick<
  CheckinState,
  'drafts' | 'finish' | 'uploadProgress' | 'uploadDraftId' | 'mediaNotice'
>

/**
 * A running submission comes first, so an error left from an earlier try doesn't show meanwhile.
 * After an error, one failed draft is enough to offer the upload again instead of the submission.
 */
export function submitButtonContent(ui: TransferState) {
  const { submitting, error } = ui.finish
  if (submitting) {
    const label =
      ui.uploadProgress?.phase === 'SUBMITTING'
        ? tx('正在提交记录', 'Submitting record')
        : tx('正在处理凭证', 'Processing evidence')
    return html`<span class="checkin-submit-label">${spinner(18, 'on-primary')}${label}</span>`
  }
  if (!error) return html`<span>${tx('提交打卡', 'Submit check-in')}</span>`
  const failed = ui.drafts.some((draft) => proofQueueState(draft, ui).state === 'failed')
  return html`<span>${failed ? tx('重试上传', 'Retry upload') : tx('重试提交', 'Retry submission')}</span>`
}

/** How far the file of a card has come; nothing while nobody sends it. */
export function proofUploadHtml(draft: ProofDraft, ui: TransferState) {
  // The submission's error is laid on the draft being uploaded; other cards show only failures of
  // their own.
  const { submitting, error } = ui.finish
  const active = ui.uploadDraftId === draft.id
  const failed = Boolean(draft.uploadFailure || draft.processingFailure || (active && error))
  const percent = active ? uploadPresentation(ui.uploadProgress).percent : null

  let label = ''
  // The order decides: a failure hides a verified state, and a draft counts as waiting only if a
  // submission runs and it is neither verified nor its turn.
  if (failed) label = tx('需重试', 'Retry needed')
  else if (draft.mediaId) label = tx('已验证', 'Verified')
  else if (active) label = percent === null ? tx('处理中', 'Processing') : `${Math.floor(percent)}%`
  else if (submitting) label = tx('等待上传', 'Waiting')
  if (!label) return ''
  return html`<span class="proof-upload-state${failed && ' is-error'}">${draft.mediaId && icon('check', 12)}${label}${
    percent !== null &&
    html`<i style="width:${percent}%" ${data({ checkinMotion: `upload-fill-${draft.id}` })}></i>`
  }</span>`
}

/** Writes a step of the submission into the page as it stands; only what doesn't fit there draws the page anew. */
export function refreshCheckinTransfer(app: CheckinHost) {
  const ui = checkinState(app)
  const root = app._viewport?.querySelector<HTMLElement>('[data-checkin-page="finished"]')
  // A page drawn for another student must not be patched, so the owner is compared before the
  // queue is touched. A missing page fails the same comparison and is rendered.
  if (root?.dataset.checkinOwner !== accountId(app) || !updateProofQueue(root, ui)) return app.render()

  const button = root.querySelector<HTMLElement>('[data-action="checkin.submit"]')
  const phase = ui.uploadProgress?.phase === 'SUBMITTING' ? 'submitting' : 'evidence'
  // Progress arrives often, but the button has only two wordings here. Leaving it alone within a
  // phase keeps its spinner element from being replaced at each step.
  if (!button || button.dataset.transferPhase === phase) return
  button.innerHTML = String(submitButtonContent(ui))
  button.dataset.transferPhase = phase
}

// The description

/** Storage may be full: only what can be read back was kept. */
export function descriptionSaveState(
  session: ExerciseSessionMirror | null,
  saved: ExerciseSessionMirror | null,
) {
  // Start and server id together tie the stored copy to this exercise, so equal words from another
  // one don't pass as saved.
  if (session?.phase !== 'finished' || saved?.phase !== 'finished') return false
  return (
    saved.startedAt === session.startedAt &&
    saved.serverId === session.serverId &&
    saved.details.description === session.details.description
  )
}

/** As high as its words, within reason; what stands below it doesn't jump. */
export function resizeDescription(field: HTMLElement | null | undefined) {
  // The automatic height is needed to measure the text, since a fixed one would hide that it got
  // shorter. The result stays between 128 and 400: a scroll height of 90 gives 128, one of 500
  // gives 400.
  if (!field) return
  const scroller = field.closest<HTMLElement>('[data-scroll-key]')
  const offset = scroller?.scrollTop ?? 0
  const before = field.getBoundingClientRect().height
  const { style } = field
  // Without this the jump to the automatic height and back would itself be animated.
  style.transition = 'none'
  style.height = 'auto'
  const height = Math.min(400, Math.max(128, field.scrollHeight + 2))
  style.height = `${before}px`
  // Reading the height forces a layout at the old value; otherwise the browser would merge both
  // heights and have nothing to animate from.
  void field.offsetHeight // from here it grows
  style.transition = ''
  style.height = `${height}px`
  // The moment at automatic height can shorten the page and pull the scroll position up, so it is
  // put back.
  if (scroller) scroller.scrollTop = offset
}

// Bringing a field into view

interface Band {
  top: number
  bottom: number
}

/**
 * A positive result scrolls down, a negative one up. With 100 to 600 visible, a field at 560 to
 * 660 gives 660 - 600 + 20 = 80. The top wins over the bottom: a field too tall to fit moves only
 * until its top meets the inset.
 */
export function fieldScrollDelta(field: Band, visible: Band, inset = 20) {
  const above = field.top - visible.top - inset
  if (above < 0) return above
  const below = field.bottom - visible.bottom + inset
  return below > 0 ? Math.min(below, above) : 0
}

/** What the header, the dock and the keyboard leave free. */
function freeBand(scroller: Element): Band {
  const frame = scroller.getBoundingClientRect()
  const view = globalThis.visualViewport
  const top = view?.offsetTop ?? 0
  // Without a dock the bound is infinite and drops out of the minimum below.
  const dock = scroller.querySelector('.checkin-dock')?.getBoundingClientRect().top
  return {
    top: Math.max(frame.top, top),
    bottom: Math.min(frame.bottom, view ? top + view.height : window.innerHeight, dock ?? Infinity),
  }
}

/**
 * A non-empty preview attribute overrides the device's setting in both directions; only "true"
 * asks for stillness.
 */
export function prefersStillness() {
  const { previewReducedMotion: asked } = document.documentElement.dataset
  return asked ? asked === 'true' : matchMedia('(prefers-reduced-motion: reduce)').matches
}

/** Scrolls by the least that frees the field from the header, the dock and the keyboard. */
export function revealCheckinField(field: Element | null | undefined, reduced = prefersStillness()) {
  const scroller = field?.closest('[data-scroll-key]')
  if (!field || !scroller) return
  const delta = fieldScrollDelta(field.getBoundingClientRect(), freeBand(scroller))
  // Differences of up to one pixel are ignored.
  if (Math.abs(delta) > 1) scroller.scrollBy({ top: delta, behavior: reduced ? 'instant' : 'smooth' })
}

/** Whoever writes on at the end sees the line, however far the field has grown. */
export function followWriting(field: HTMLTextAreaElement) {
  const scroller = field.closest('[data-scroll-key]')
  // A caret or selection that ends before the last character means editing in the middle, where
  // scrolling would pull the text away.
  if (!scroller || field.selectionEnd < field.value.length) return
  // The measured height lags behind during the transition, so the target is taken from the inline
  // style. That needs a pixel height there, as resizeDescription sets; without one the sum is NaN.
  const bottom = field.getBoundingClientRect().top + Number.parseFloat(field.style.height) // it is still growing
  scroller.scrollTop += Math.max(0, bottom + 8 - freeBand(scroller).bottom)
}

// Sheets and lists

export function sheetSnap(height: number, delta: number, velocity = 0) {
  // Downward is positive, in px and px/ms. Closing is tested first, so a sheet pulled down beyond
  // 30 percent of its height closes even if it was last moving up: at 400 high the limit is 120.
  if (delta > 0.3 * height || velocity > 0.75) return 'closed'
  return delta < -45 || velocity < -0.5 ? 'expanded' : 'rest'
}

/**
 * An empty, missing or "all" filter lets each record through.
 */
export const recordFilterMatches = (record: { creditType: string }, filter: string | null | undefined) =>
  !filter || filter === 'all' || record.creditType === filter

export const recordsSkeletonHtml = () =>
  html`<div class="checkin-record-skeleton" role="status" aria-label="${tx('正在读取打卡记录', 'Loading check-in records')}">${[
    1, 2, 3,
  ].map(() => html`<div aria-hidden="true"><i></i><span><i></i><i></i></span><i></i></div>`)}</div>`
