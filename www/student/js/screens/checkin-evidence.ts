/*
 * Draws the evidence of an exercise: the capture buttons, the list of drafts, the preview over the
 * whole screen and the status of uploads. The markup is built from the shared check-in state, and
 * the actions change that state and render again. A video preview needs a further step after the
 * render, when attachDraftVideoPreview finds the new element and connects the player to the local
 * file. What is locked or failed is decided by the rules that also govern deletion, so labels and
 * buttons agree with what can really be removed.
 */
import '../../css/screens/checkin-evidence.css'
import { MAX_PROOF_IMAGES, MAX_PROOF_VIDEOS, proxyObjectUrl, toUserFacingError } from '../api'
import { refusedByWorker } from '../api/evidence-upload'
import { createMediaAccessUrl } from '../api/record-proofs'
import { proofUploadHtml } from '../checkin/checkin-experience'
import { apiFailureDialog } from '../checkin/checkin-failure'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { checkinContext, checkinState, exerciseOf, selectedProofTodo } from '../checkin/checkin-state'
import type { ProofDraft } from '../checkin/media/checkin-drafts'
import { proofQueueFooterHtml, proofQueueRowHtml } from '../checkin/media/checkin-proof-queue'
import { mountLocalVideoPlayer } from '../checkin/media/local-video-player'
import { formatMediaSize } from '../checkin/media/media-size'
import { uploadProgressHtml } from '../checkin/media/upload-progress'
import { isLive } from '../checkin/session'
import { tx } from '../i18n'
import { icon } from '../icons'
import { type Content, html } from '../markup'
import { data } from '../shell/attributes'
import { validationPanel } from '../ui'
import { closePreview, isRetainedEvidenceLocked, retainedEvidenceStatus } from './checkin-delete-photo'
import { releaseOriginals } from './checkin-originals'

// What a draft is called

const typeLabel = ({ type }: ProofDraft) =>
  type === 'video' ? tx('现场视频', 'On-site video') : tx('现场照片', 'On-site photo')

const kindLabel = ({ type }: ProofDraft) => (type === 'video' ? tx('视频', 'Video') : tx('照片', 'Photo'))

/**
 * The table has to name each value that retainedEvidenceStatus can return; a status without an
 * entry would leave its label undefined.
 */
const statusLabel = (draft: ProofDraft) =>
  ({
    AVAILABLE: tx('已验证', 'Verified'),
    FAILED: tx('校验失败', 'Verification failed'),
    PROCESSING: tx('校验中', 'Verifying'),
    LOCAL_DRAFT: tx('本机草稿', 'Local draft'),
  })[retainedEvidenceStatus(draft)]

/**
 * Missing or zero values are left out together with their separator. Seconds are rounded up, so
 * 7.2 reads 8s, and a draft with neither size nor duration gives an empty line.
 */
const sizeLine = ({ byteCount, durationSeconds }: ProofDraft) =>
  [byteCount && formatMediaSize(byteCount), durationSeconds && `${Math.ceil(durationSeconds)}s`]
    .filter(Boolean)
    .join(' · ')

/**
 * A running submission locks all drafts, also those that have not begun to upload.
 */
const isLocked = (app: CheckinHost, draft: ProofDraft) =>
  checkinState(app).finish.submitting || isRetainedEvidenceLocked(draft)

/**
 * What is not a video counts as a photo, so the two numbers always add up to the length of the
 * list. Videos still waiting for processing are included and use up the limit.
 */
function counts(app: CheckinHost) {
  const { drafts } = checkinState(app)
  const videos = drafts.filter(({ type }) => type === 'video').length
  return { photos: drafts.length - videos, videos }
}

const openHint = () =>
  tx(
    '点击凭证可预览；尚未开始上传的本机素材可以删除，已上传凭证会保留。',
    'Open proof to preview. Local items can be deleted before uploading; uploaded proof is retained.',
  )

// The evidence of an exercise, while it runs and when it has ended

export function evidenceSectionHtml(app: CheckinHost, finished: boolean) {
  const { finish, drafts } = checkinState(app)
  // The list is checked again at each render, so the message goes away with the first draft even
  // if the finding of the validation is still set.
  const isMissing = finish.validation === 'proof' && drafts.length === 0
  const capture = html`
    <p class="need">${tx('至少 1 张照片或 1 个视频', 'At least one photo or video')}${
      finished && tx('，保留的凭证将全部提交。', '. All retained proof will be submitted.')
    }</p>
    ${
      isMissing &&
      html`<div ${data({ checkinError: 'proof', checkinMotion: 'error-proof' })}>${validationPanel(
        tx('请至少保留 1 项现场凭证', 'Keep at least one on-site proof item.'),
      )}</div>`
    }
    ${captureButtonsHtml(app, true, true)}
    ${guidance(app)}`
  // A finished exercise shows its drafts as a submission queue, a running one as a strip of cards.
  // Only the finished form wraps the capture part so that it can collapse.
  return html`<section class="evidence" ${data({ checkinMotion: 'evidence', checkinEnter: '' })}>
    ${draftListHtml(app, finished, true)}
    ${finished ? collapsing(capture, finish.submitting) : capture}
  </section>`
}

/** Nothing can be added while a submission runs. */
const collapsing = (content: Content, isCollapsed: boolean) =>
  html`<div ${data({ checkinCollapse: 'capture' })}${isCollapsed && html` class="is-collapsed" inert aria-hidden="true"`}>${content}</div>`

const guidance = (
  app: CheckinHost,
) => html`<details class="disclosure checkin-disclosure" ${data({ checkinDisclosure: 'capture-help' })}>
  <summary>${tx('拍摄说明', 'Capture guidance')}</summary>
  <div>
    <p>${
      isPast(app)
        ? tx(
            '请选择能证明所填日期运动的照片或视频，等待教师审核。',
            'Choose evidence of exercise on the declared date for teacher review.',
          )
        : tx(
            '现场拍摄的凭证保存在本机，确认提交后才上传。结束运动后仍可补拍。',
            'Captured proof stays on this device until submission. You can also capture after ending exercise.',
          )
    }</p>
    <p>${openHint()}</p>
    <button type="button" class="text-btn" ${data({ action: 'checkin.originals' })}>${icon('photo', 18)}${tx('本机照片原图', 'Original photos on this device')}</button>
  </div>
</details>`

/**
 * Decides between the wording for on-site capture and that for past exercise, and whether files
 * may be chosen from the device.
 */
function isPast(app: CheckinHost) {
  const session = exerciseOf(app)
  return isLive(session) && session.recordOrigin === 'HISTORICAL'
}

// Taking photos and videos

export function captureButtonsHtml(app: CheckinHost, allowVideo: boolean, compact: boolean) {
  const { captureError, finish } = checkinState(app)
  const { photos, videos } = counts(app)
  const button = (action: string, iconName: string, label: string, isFull: boolean) =>
    html`<button type="button" class="tonal-btn" ${data({ action })}${(isFull || finish.submitting) && ' disabled'}>${icon(iconName, 22)}<span>${label}</span></button>`
  return html`${captureError && validationPanel(captureError)}
    ${videoProcessing(app)}
    ${!selectedProofTodo(app) && isPast(app) && pastPicker(finish.submitting)}
    <div class="capture">
      ${button('checkin.capturePhoto', 'camera-alt', tx('现场拍照', 'Take photo'), photos >= MAX_PROOF_IMAGES)}
      ${allowVideo && button('checkin.captureVideo', 'videocam', tx('现场录像', 'Record video'), videos >= MAX_PROOF_VIDEOS)}
    </div>
    ${allowVideo && html`<p class="capture-hint">${videoHint(compact)}</p>`}
    ${limitNote(photos >= MAX_PROOF_IMAGES, videos >= MAX_PROOF_VIDEOS)}`
}

/**
 * A conversion in progress takes precedence over the retry button, so a second one cannot be
 * started from here meanwhile. The button appears when a draft is still waiting and nothing is
 * being processed.
 */
function videoProcessing(app: CheckinHost) {
  const { normalizingVideo, drafts } = checkinState(app)
  if (normalizingVideo) return html`<p class="capture-status" role="status">${processingVideo()}</p>`
  return drafts.some((draft) => draft.normalizationPending) && retryVideoButton()
}

const processingVideo = () => tx('正在处理视频，请稍候…', 'Processing video, please wait…')

const retryVideoButton = () =>
  html`<button type="button" class="tonal-btn wide" ${data({ action: 'checkin.retryVideo' })}>${tx('重试视频处理', 'Retry video processing')}</button>`

const pastPicker = (isDisabled: boolean) =>
  html`<label class="tonal-btn wide past-evidence">${icon('photo', 22)}<span>${tx('选择历史运动凭证', 'Choose past exercise evidence')}</span><input type="file" class="sr-only" multiple accept="image/*,video/*" ${data({ change: 'checkin.historyFiles' })}${isDisabled && ' disabled'}></label>`

const videoHint = (compact: boolean) =>
  compact
    ? tx('视频最长 10 秒，需保留声音', 'Video: up to 10 seconds, with audio')
    : tx(
        '视频最长 10 秒，请保留声音。系统相机返回后将检查时长，超过 10 秒无法提交。',
        'Keep audio enabled and record up to 10 seconds. Longer videos cannot be submitted.',
      )

/**
 * The note starts with the video text and is replaced by the more fitting one. With both limits
 * reached it is set three times and the last stands; with only the photos full, the second does.
 */
function limitNote(photosFull: boolean, videosFull: boolean) {
  if (!photosFull && !videosFull) return ''
  let note = tx(
    `视频已达到 ${MAX_PROOF_VIDEOS} 个上限；可点击视频并在提交前删除。`,
    `The ${MAX_PROOF_VIDEOS}-video limit is reached; open the video to delete it before submission.`,
  )
  if (photosFull) {
    note = tx(
      `照片已达到 ${MAX_PROOF_IMAGES} 张上限；可点击照片并在提交前删除。`,
      `The ${MAX_PROOF_IMAGES}-photo limit is reached; open a photo to delete it before submission.`,
    )
  }
  if (photosFull && videosFull) {
    note = tx(
      '照片和视频均已达到本次运动的凭证上限；可点击凭证预览并在提交前删除。',
      'Photo and video evidence limits are reached; open an item to preview or delete it before submission.',
    )
  }
  return html`<p class="capture-limit">${note}</p>`
}

// What has been taken

export function draftListHtml(app: CheckinHost, submissionRequired: boolean, compact: boolean) {
  const { drafts } = checkinState(app)
  return html`${listHeader(app, compact)}
    ${drafts.length === 0 && !compact && nothingYet()}
    ${drafts.length > 0 && (submissionRequired ? queue(app) : strip(app))}
    ${drafts.length > 0 && !compact && html`<p class="capture-hint">${openHint()}</p>`}`
}

/**
 * The numbers stand in spans of their own, apart from the limits, so that each can be addressed by
 * its checkinNumber mark.
 */
function listHeader(app: CheckinHost, compact: boolean) {
  const { photos, videos } = counts(app)
  return html`<header class="evidence-header">
    <h2 class="title-medium">${compact ? tx('运动凭证', 'Exercise proof') : tx('已拍摄素材', 'Captured media')}</h2>
    <span class="counts" role="group" aria-label="${tx('已拍摄凭证数量', 'Captured proof count')}">
      <span>${tx('照片', 'Photos')} <span ${data({ checkinNumber: 'photo-count' })}>${photos}</span>/${MAX_PROOF_IMAGES}</span>
      <span>${tx('视频', 'Video')} <span ${data({ checkinNumber: 'video-count' })}>${videos}</span>/${MAX_PROOF_VIDEOS}</span>
    </span>
  </header>`
}

const nothingYet = () =>
  html`<div class="evidence-empty">${icon('camera-alt', 28)}<p>${tx(
    '拍摄完成后，照片和视频会立即显示在这里。',
    'Captured photos and videos will appear here immediately.',
  )}</p></div>`

/** The picture of a draft; a video shows one of its frames, which needs no decoding. */
function thumbnail(draft: ProofDraft): Content {
  const isVideo = draft.type === 'video'
  // For a video the url is the film itself and no use to an img, so without a thumbnail an icon
  // takes its place. The play sign waits until the video has been processed.
  const source = isVideo ? draft.thumbnailUrl : draft.url
  return html`${source ? html`<img src="${source}" alt="" decoding="async">` : icon(isVideo ? 'videocam' : 'camera-alt', 24)}${
    isVideo && !draft.normalizationPending && html`<span class="play">${icon('play-arrow', 18)}</span>`
  }`
}

function queue(app: CheckinHost) {
  const ui = checkinState(app)
  const rows = ui.drafts.map((draft) => {
    // Numbered within its own type and not by its place in the list: photo, video, photo become
    // photo 1, video 1 and photo 2. Deleting the first photo therefore renumbers the other.
    const position = ui.drafts.filter(({ type }) => type === draft.type).indexOf(draft) + 1
    return proofQueueRowHtml(draft, ui, {
      media: thumbnail(draft),
      title: `${typeLabel(draft)} ${position}`,
      metadata: sizeLine(draft),
    })
  })
  return html`<ul class="proof-queue">${rows}</ul>`
}

const strip = (app: CheckinHost) =>
  html`<div class="proof-strip" ${data({ checkinScroll: 'proofs' })}>${checkinState(app).drafts.map((draft) => card(app, draft))}</div>`

function card(app: CheckinHost, draft: ProofDraft) {
  // The label replaces the content of the card for a screen reader, so it has to carry the status
  // as well. During a submission a local photo reads "Preview On-site photo, Local draft, locked";
  // the last part drops out when the draft is free.
  const name = [typeLabel(draft), statusLabel(draft), isLocked(app, draft) && tx('已锁定', 'locked')]
  // The draftId is also how closePreview finds this card again to give the focus back to it.
  const marks = { action: 'checkin.previewDraft', draftId: draft.id, proofType: draft.type }
  return html`<button type="button" class="proof-card" ${data(marks)} aria-label="${tx('预览', 'Preview ')}${name.filter(Boolean).join(tx('，', ', '))}">
    <span class="proof-card-media">${thumbnail(draft)}<span class="kind">${kindLabel(draft)}</span>${proofUploadHtml(draft, checkinState(app))}</span>
    <b>${retainedEvidenceStatus(draft) === 'FAILED' && html`${tx('校验失败', 'Verification failed')} · `}${
      draft.normalizationPending ? tx('视频待处理', 'Video processing pending') : typeLabel(draft)
    }</b>
    <small>${sizeLine(draft)}</small>
  </button>`
}

// One of them over the whole screen

const previewed = ({ ui: { checkin } }: CheckinHost) =>
  checkin?.drafts?.find(({ id }) => id === checkin.previewDraftId)

export function draftPreviewOverlayHtml(app: CheckinHost) {
  // No draft is found when there is no check-in state, no preview is open or the previewed draft
  // has left the list; the overlay is then empty.
  const draft = previewed(app)
  if (!draft) return ''
  // The same answer disables the delete button and chooses the text in the footer, so the two
  // cannot contradict each other.
  const locked = isLocked(app, draft)
  return html`<div class="proof-preview" role="dialog" aria-modal="true" aria-label="${tx('凭证预览', 'Proof preview')}" ${data({ previewDraft: draft.id })}>
    <header class="proof-preview-topbar">
      <button type="button" class="ui-icon-btn" ${data({ action: 'checkin.closeDraftPreview' })} aria-label="${tx('关闭预览', 'Close preview')}">${icon('close')}</button>
      <span class="ui-grow"><b>${typeLabel(draft)}</b><small>${sizeLine(draft)}</small></span>
      <button type="button" class="ui-icon-btn" ${data({ action: 'checkin.deleteDraft', draftId: draft.id })} aria-label="${tx('删除该凭证', 'Delete this proof')}"${locked && ' disabled'}>${icon('delete')}</button>
    </header>
    <div class="proof-preview-stage">${stage(app, draft)}</div>
    <footer>
      ${draft.processingFailure && html`<p role="alert">${refusal(draft.type, draft.processingFailure)}</p>`}
      <p>${
        locked
          ? tx(
              '该凭证已进入正式提交流程，当前不可删除。',
              'This proof has entered formal submission and can no longer be deleted.',
            )
          : tx(
              '如凭证不合适，可点击右上角删除；删除后可重新拍摄。',
              'If this proof is unsuitable, delete it from the top right and capture another.',
            )
      }</p>
    </footer>
  </div>`
}

function stage(app: CheckinHost, draft: ProofDraft) {
  // An unprocessed video gets no player. The student sees either the running conversion or the
  // offer to retry it.
  if (draft.normalizationPending) {
    if (checkinState(app).normalizingVideo) return html`<p role="status">${processingVideo()}</p>`
    return html`<p>${tx(
      '视频原件已保留，请重试格式处理。',
      'The original video is retained. Retry processing.',
    )}</p>${retryVideoButton()}`
  }
  if (draft.type === 'image') {
    return html`<img class="proof-preview-media" src="${draft.url}" alt="${typeLabel(draft)}" draggable="false">`
  }
  const marks = data({ proofPreviewVideo: '', previewId: draft.id, previewSource: draft.url })
  // Only evidence that exists solely on the server gets its src here; a local video is left
  // without one and receives its source from the player after the render. The two paragraphs must
  // remain siblings of the video, because showPlayerState looks for them in its parent.
  return html`<video class="proof-preview-media" ${marks} controls preload="auto" playsinline${
    draft.thumbnailUrl && html` poster="${draft.thumbnailUrl}"`
  }${draft.serverOnly && html` src="${draft.url}"`}></video>
    <p role="status" data-player-status></p>
    <p role="alert" data-player-error hidden>${tx(
      '暂时无法播放，原件已保留。请尝试重新打开预览。',
      'Playback is unavailable. The original is retained. Try reopening the preview.',
    )}</p>`
}

/**
 * Turns the stored refusal back into the error an upload would raise, so that the preview words it
 * the same way. Logging is switched off, since this runs at each render and the failure is not
 * new.
 */
const refusal = (type: ProofDraft['type'], { mediaId, code }: NonNullable<ProofDraft['processingFailure']>) =>
  toUserFacingError(refusedByWorker(type, mediaId, code), { log: false }).message

type PlayerState = Parameters<Parameters<typeof mountLocalVideoPlayer>[2]>[0]
/**
 * Kept by element, so a video that survives a render keeps its state, a new one starts without
 * any, and the entry does not hold a removed element in memory.
 */
const playerStates = new WeakMap<HTMLVideoElement, PlayerState>()

/**
 * Without a known state the status is empty and the error hidden, which suits a video that has
 * just been drawn or plays from the server.
 */
function showPlayerState(video: HTMLVideoElement) {
  const state = playerStates.get(video)
  const place = video.parentElement
  // The player may still report after the preview was closed and its element taken out of the
  // page.
  if (!place) return
  place.querySelector('[data-player-status]')!.textContent =
    state === 'loading' ? tx('正在载入本机视频…', 'Loading local video…') : ''
  place.querySelector<HTMLElement>('[data-player-error]')!.hidden = state !== 'error'
}

/** After every render: the page was drawn without knowing how far the player is. */
export function attachDraftVideoPreview(app: CheckinHost) {
  releaseOriginals(app)
  const video = app._viewport?.querySelector<HTMLVideoElement>('[data-proof-preview-video]')
  if (!video) return
  const draft = previewed(app)
  // Evidence without a local blob is not mounted; the browser plays it from the src in the markup.
  if (draft?.blob) {
    void mountLocalVideoPlayer(video, draft.blob, (state) => {
      playerStates.set(video, state)
      showPlayerState(video)
    })
  }
  // Needed even when the player reports nothing new: the render has just drawn an empty status and
  // a hidden error, and the last known state has to be put back.
  showPlayerState(video)
}

export const evidenceActions: CheckinActions = {
  async 'checkin.previewDraft'(app, { dataset }) {
    const ui = checkinState(app)
    const draft = ui.drafts.find(({ id }) => id === dataset.draftId)
    if (!draft) return
    // Evidence held only by the server needs an access URL first, and a new one is requested at
    // each opening instead of reusing the last. Local drafts open without any request.
    if (draft.serverOnly) {
      const inPlace = checkinContext(app)
      try {
        draft.url = proxyObjectUrl((await createMediaAccessUrl(draft.mediaId!)).accessUrl)
      } catch (error) {
        // A failure is shown only if the student is still at the same place; in either case the
        // preview stays closed.
        if (inPlace()) apiFailureDialog(app, error, tx('凭证预览失败', 'Proof preview failed'))
        return
      }
      // The answer may come after the student has moved on; opening the preview now would put it
      // over another screen.
      if (!inPlace()) return
    }
    // Set only once the URL is there, so the overlay is never drawn with an outdated source.
    ui.previewDraftId = draft.id
    app.render()
  },
  'checkin.closeDraftPreview': (app) => closePreview(app),
}

// How the evidence stands

export function checkinMediaStatus(app: CheckinHost): Content {
  const ui = checkinState(app)
  const session = exerciseOf(app)
  if (!isLive(session) && !selectedProofTodo(app)) return ''
  if (session?.phase === 'finished') return proofQueueFooterHtml(ui)
  const { submitting, error } = ui.finish
  // Before the first progress report there is nothing to show yet, so the display starts as
  // WAITING.
  if (submitting) return uploadProgressHtml(ui.uploadProgress ?? { phase: 'WAITING' }, ui.mediaNotice)
  if (error) {
    return html`<div class="checkin-upload-error" role="alert" ${data({ checkinMotion: 'upload-error' })}>
      <b>${error.title}</b><p>${error.message}</p>
      <p>${tx('凭证和说明已保留，可在下方重试。', 'Evidence and description are retained. Retry below.')}</p>
    </div>`
  }
  return mediaNotice(app)
}

/**
 * Without a notice the empty value itself is returned, so that no empty status element is drawn.
 */
export function mediaNotice(app: CheckinHost): Content {
  const { mediaNotice: notice } = checkinState(app)
  return (
    notice && html`<p class="checkin-media-notice" role="status" data-checkin-upload-status>${notice}</p>`
  )
}
