/*
 * Draws one submitted record in full and reads its evidence from the server. Opening a row stores
 * its id in the check-in state and renders at once with what the workspace holds;
 * hydrateRecordProofs then fetches times and proofs, writes them into the workspace record and
 * renders again. The two halves meet in that state: recordProofLoadingId brings up the loading
 * texts, recordOpenError the error panel. Going back clears the selection and returns the focus to
 * the row.
 */
import { type ExerciseRecordView, proxyObjectUrl, type RecordProof, toUserFacingError } from '../api'
import { cacheRecordProofs, createMediaAccessUrl, loadServerRecordProofs } from '../api/record-proofs'
import { getRecordEvidenceContext } from '../api/resources'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { creditTypeLabel } from '../checkin/checkin-labels'
import { checkinContext, checkinState } from '../checkin/checkin-state'
import {
  creditLabel,
  durationDetail,
  proofDisplayName,
  proofDuration,
  proofSummaryText,
  publicNote,
  recordDetailTime,
  recordSportName,
  recordTaskTitle,
  reviewStatus,
} from '../checkin/record-texts'
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import { emptyPlaceholder, spinner } from '../ui'
import { errorPanel, lanes } from './pieces'

const loading = () => tx('加载中', 'Loading')

/** One submitted exercise: what counted, how the review stands, and its evidence. */
export function renderRecordDetail(app: CheckinHost, record: ExerciseRecordView) {
  const { recordOpenError } = checkinState(app)
  // After a failed read an empty proof list means unknown, not none, so the evidence section is
  // left out rather than claiming that there are no photos. If proofs are at hand, the section
  // stays and the error stands above it.
  const isUnread = recordOpenError !== null && record.proofFiles.length === 0
  return html`<button type="button" class="detail-back" ${data({ action: 'checkin.recordBack' })}>${icon('chevron-left')}${tx('打卡详情', 'Check-in details')}</button>
    ${hero(record)}
    ${facts(app, record)}
    <section class="public-note" data-tone="${reviewStatus(record).tone}"><h2>${tx('公开说明', 'Public note')}</h2><p>${publicNote(record)}</p></section>
    ${record.note && html`<section class="record-part"><h2 class="title-medium">${tx('运动说明', 'Exercise notes')}</h2><p class="words">${record.note}</p></section>`}
    ${recordOpenError && html`<div class="record-part">${errorPanel(recordOpenError)}</div>`}
    ${!isUnread && evidence(app, record)}`
}

function hero(record: ExerciseRecordView) {
  const { id, submittedAt, hours } = record
  // Hours become whole minutes: 0.75 gives 45. Without a finite number a dash takes their place,
  // and the unit after it is dropped.
  const minutes = Number.isFinite(hours) ? Math.round(hours * 60) : '—'
  return html`<section class="ui-field-hero on-field record-hero" ${data({ checkinRecord: id })}>
    ${lanes()}
    <p class="date">${submittedAt.split(' ')[0]}</p>
    <h1>${recordSportName(record)}</h1>
    <p class="task ellipsis">${recordTaskTitle(record)}</p>
    <p class="credit"><span class="num">${minutes}</span><span>${minutes !== '—' && html`<b>${tx('分钟', 'min')}</b>`}${creditLabel(record)}</span></p>
  </section>`
}

function facts(app: CheckinHost, record: ExerciseRecordView) {
  const { courses } = app.state.workspace
  const isLoading = checkinState(app).recordProofLoadingId === record.id
  // The class section decides first; the enrollment is the fallback when no course has that
  // section. With neither match the row reads as independent exercise.
  const course =
    courses.find(({ classSectionId }) => classSectionId === record.classSectionId) ??
    courses.find(({ enrollmentId }) => enrollmentId === record.enrollmentId)
  const fact = (drawing: string, label: string, value: string) =>
    html`<div><dt>${icon(drawing, 20)}${label}</dt><dd>${value}</dd></div>`
  // A missing time counts as loading just while this record's read runs; a time already known
  // stays visible during a refresh.
  const time = (value: ExerciseRecordView['startTime']) =>
    !value && isLoading ? loading() : recordDetailTime(value)
  return html`<section class="record-part">
    <h2 class="title-medium">${tx('记录信息', 'Record information')}</h2>
    <dl class="info-list">
      ${fact('check-circle', tx('审核状态', 'Review status'), reviewStatus(record).text)}
      ${fact('send', tx('提交时间', 'Submitted'), record.submittedAt)}
      ${fact('play-arrow', tx('开始时间', 'Started'), time(record.startTime))}
      ${fact('stop', tx('结束时间', 'Ended'), time(record.endTime))}
      ${fact('timer', tx('实际运动时长', 'Active duration'), durationDetail(record.actualDurationSeconds))}
      ${fact('menu-book', tx('关联课程', 'Course'), course?.name ?? tx('自主运动', 'Independent exercise'))}
      ${fact('assignment', tx('打卡类别', 'Check-in category'), creditTypeLabel(record.creditType))}
      ${fact('photo', tx('凭证', 'Proof'), proofSummaryText(record))}
    </dl>
  </section>`
}

// The evidence

function evidence(app: CheckinHost, { id, proofFiles }: ExerciseRecordView) {
  const isLoading = checkinState(app).recordProofLoadingId === id
  const count = tx(`${proofFiles.length} 个`, `${proofFiles.length} items`)
  return html`<section class="record-part record-media">
    <header><h2 class="title-medium">${tx('照片与视频', 'Photos & videos')}</h2><span>${isLoading ? loading() : count}</span></header>
    ${
      isLoading
        ? html`<p class="loading" role="status">${spinner(20)}${tx('正在读取服务端凭证…', 'Loading server evidence…')}</p>`
        : proofFiles.length === 0
          ? emptyPlaceholder(
              tx('暂无照片或视频', 'No photos or videos'),
              tx('这条记录没有可展示的媒体文件。', 'This record has no media files to display.'),
            )
          : html`<div class="media-grid">${proofFiles.map(mediaCard)}</div>`
    }
  </section>`
}

/**
 * The button carries source, not the previewSource that the thumbnail prefers: for 'media:42',
 * openProof then asks for a new access address at the press instead of reusing one that may have
 * run out.
 */
const mediaCard = (proof: RecordProof) => {
  const duration = proofDuration(proof.durationSeconds)
  return html`<button type="button" class="media-card" ${data({ action: 'checkin.openProof', mediaId: proof.mediaId ?? undefined, source: proof.source ?? '', proofType: proof.type })}>
    ${mediaThumb(proof)}
    ${icon(proof.type === 'video' ? 'videocam' : 'photo', 18)}
    <span class="ellipsis">${proofDisplayName(proof)}${duration && html` <small>${duration}</small>`}</span>
    ${icon('chevron-right', 18)}
  </button>`
}

const showable = (address: string | null | undefined) =>
  /^(?:https?:\/\/|content:\/\/|file:\/\/|blob:|data:|\/)/.test(address ?? '')

/**
 * A photo uses its preview address or else its source; a video uses its thumbnail and, without a
 * showable one, a frame of the video itself. A bare 'media:' source is not showable, so the icon
 * stays.
 */
function mediaThumb(proof: RecordProof) {
  const address = proof.previewSource || proof.source
  const isVideo = proof.type === 'video'
  const picture = isVideo ? proof.thumbnailUrl : address
  let shown = html`<span class="nothing">${icon(isVideo ? 'videocam' : 'photo', 28)}</span>`
  if (showable(picture)) shown = html`<img src="${picture}" alt="" loading="lazy" decoding="async">`
  else if (isVideo && showable(address)) {
    // The #t=0.001 fragment asks the browser to seek just past the start, so that it paints a
    // frame where metadata alone can leave the box blank.
    shown = html`<video src="${address}#t=0.001" muted playsinline preload="metadata" tabindex="-1"></video>`
  }
  return html`<span class="proof-card-media">${shown}${
    isVideo &&
    html`<span class="kind">${tx('视频', 'Video')}</span><span class="play">${icon('play-arrow', 18)}</span>`
  }</span>`
}

/** For a record that was opened from elsewhere, such as a notice. */
export function readRecordEvidence(app: CheckinHost, recordId: string) {
  const record = app.state.workspace.records.find(({ id }) => id === recordId)
  return record && hydrateRecordProofs(app, record)
}

/** Reads the evidence as the server has it now; its addresses live for a short time only. */
export async function hydrateRecordProofs(app: CheckinHost, { id }: Pick<ExerciseRecordView, 'id'>) {
  const ui = checkinState(app)
  // A second call for the record being read is dropped. A call for a different record goes ahead
  // and takes over recordProofLoadingId.
  if (!app.isApiMode() || ui.recordProofLoadingId === id) return
  const inPlace = checkinContext(app)
  // Narrower than inPlace: the record must also still be the selected one. Data may be stored for
  // a record that was closed meanwhile, but its error must not appear on another record's page.
  const isOpen = () => inPlace() && ui.selectedRecordId === id
  const tell = (error: unknown) => {
    if (isOpen()) ui.recordOpenError = toUserFacingError(error)
  }
  Object.assign(ui, { recordProofLoadingId: id, recordOpenError: null })
  app.render()
  try {
    const context = await getRecordEvidenceContext(id)
    const proofs = await loadServerRecordProofs(id, context)
    if (!inPlace()) return
    cacheRecordProofs(id, proofs)
    // Copies, so that the short-lived previewSource is set on these and not on the objects just
    // handed to the cache.
    const proofFiles = proofs.map((proof) => ({ ...proof, source: proof.source ?? '' }))
    await Promise.all(
      proofFiles.map(async (proof) => {
        // Caught per proof: one refused address leaves that proof without a preview, while the
        // others and the record's times are still stored.
        try {
          proof.previewSource = proxyObjectUrl((await createMediaAccessUrl(proof.mediaId!)).accessUrl)
        } catch (error) {
          tell(error)
        }
      }),
    )
    // A load of the workspace may have put another copy in its place.
    const record = inPlace() && app.state.workspace.records.find((one) => one.id === id)
    if (!record) return
    // The counts come from the proofs just read, so two images and one video give 2 and 1. An old
    // summary text is emptied once there are proofs and kept when there are none.
    Object.assign(record, {
      startTime: context.startedAt ?? null,
      endTime: context.endedAt ?? null,
      proofFiles,
      proofPhotoCount: proofs.filter(({ type }) => type === 'image').length,
      proofVideoCount: proofs.filter(({ type }) => type === 'video').length,
      proofSummary: proofs.length > 0 ? '' : record.proofSummary,
      serverProofsLoaded: true,
    })
  } catch (error) {
    tell(error)
  } finally {
    // Another record may have been opened during the wait, and its id then stands here; clearing
    // it would end that record's loading display too early.
    if (ui.recordProofLoadingId === id) ui.recordProofLoadingId = null
    if (isOpen()) app.render()
  }
}

const openWindow = (address: string) => void window.open(address, '_blank', 'noopener')

async function openProof(app: CheckinHost, source: string) {
  const ui = checkinState(app)
  const inPlace = checkinContext(app)
  ui.recordOpenError = null
  if (/^(?:https?:\/\/|blob:|data:)/.test(source)) return openWindow(source)
  if (!source.startsWith('media:')) {
    ui.recordOpenError = tx(
      '该媒体文件没有可用的预览地址。',
      'This media file has no usable preview address.',
    )
    return app.render()
  }
  try {
    // 'media:42' asks for access to '42'. The place is checked after the wait, so no window opens
    // once the student has moved on.
    const { accessUrl } = await createMediaAccessUrl(source.slice('media:'.length))
    if (inPlace()) openWindow(proxyObjectUrl(accessUrl))
  } catch (error) {
    if (!inPlace()) return
    ui.recordOpenError = toUserFacingError(error)
    app.render()
  }
}

/** Back to the list, where it was left. */
export function closeRecord(app: CheckinHost) {
  const ui = checkinState(app)
  const id = ui.selectedRecordId
  Object.assign(ui, { selectedRecordId: null, restoreRecordScroll: true })
  app.navDirection = 'back'
  app.render()
  // The rows are looked up after the render, which has to bring the list back first. preventScroll
  // keeps the focus from moving the list away from its restored position.
  const rows = app._viewport?.querySelectorAll<HTMLElement>('[data-action="checkin.openRecord"]') ?? []
  ;[...rows].find(({ dataset }) => dataset.recordId === id)?.focus({ preventScroll: true })
}

export const recordDetailActions: CheckinActions = {
  'checkin.openRecord'(app, element) {
    const { recordId } = element.dataset
    const record = app.state.workspace.records.find(({ id }) => id === recordId)
    if (!record) return
    // The scroll position must be read before the render takes the list away; closeRecord later
    // asks for it to be restored. An error left from another record is cleared in the same step.
    Object.assign(checkinState(app), {
      recordListScroll: element.closest('[data-scroll-key]')?.scrollTop ?? 0,
      selectedRecordId: record.id,
      recordOpenError: null,
    })
    app.navDirection = 'forward'
    app.render()
    return hydrateRecordProofs(app, record)
  },
  'checkin.recordBack': closeRecord,
  'checkin.openProof': (app, { dataset }) => openProof(app, dataset.source ?? ''),
}
