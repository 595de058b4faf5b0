/*
 * Turns a chosen or recorded file into a draft of evidence on the check-in state. addDraftFromFile
 * settles the id and calls add, which has makeDraft check and copy the file, stores the result and
 * lists it if the student is still in the same place. Reasons meant for the student travel as
 * Refusal and end in captureError. Photos may be added side by side and are gathered in
 * photosUnderWay for photosAdded to wait on, while normalizingVideo admits one video at a time.
 */
import { toUserFacingError } from '../api'
import { prefersStillness, revealCheckinField } from '../checkin/checkin-experience'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import {
  accountId,
  type CheckinState,
  checkinContext,
  checkinState,
  draftScope,
  exerciseOf,
  originalOwnerId,
  selectedProofTodo,
} from '../checkin/checkin-state'
import {
  type ProofDraft,
  ProofDraftStorageError,
  removeProofDraft,
  saveProofDraft,
} from '../checkin/media/checkin-drafts'
import { normalizeCapturedPhoto } from '../checkin/media/photo-copy'
import { savePhotoOriginal } from '../checkin/media/photo-originals'
import { validateProofFile } from '../checkin/media/proofs'
import { readVideoPreview } from '../checkin/media/video-preview'
import { prepareVideoSource } from '../checkin/media/video-source'
import { isLive, sessionKey } from '../checkin/session'
import { tx } from '../i18n'
import { revokeTransientBlobUrls } from '../shell/blob-urls'
import type { ActionElement } from '../shell/contract'
import { chooseFiles, filesOf } from './choose-files'

type CapturedFile = Blob & { name?: string }

/** Says in the student's words why a file can't be evidence. */
class Refusal extends Error {}

// What may leave the device

async function videoCopy(file: CapturedFile, name: string) {
  // An error whose message is 'size' gets its own words; whatever else goes wrong counts as an
  // unrecognised format.
  const copy = await prepareVideoSource(file).catch((error: Error) => {
    throw new Refusal(
      error.message === 'size'
        ? tx('视频为空或超过 200MB 限制，请重新录制。', 'Video is empty or exceeds 200MB. Record again.')
        : tx('无法识别视频文件，请重新拍摄。', 'Video format could not be recognized. Record again.'),
    )
  })
  // The copy is judged, not the chosen file, because the copy is what the draft will carry.
  const verdict = validateProofFile(copy, 'video')
  if (verdict.ok) return { copy, ...verdict }
  throw new Refusal(
    verdict.error === 'size'
      ? tx(
          `「${name}」超过视频 200MB 上限，请重新录制。`,
          `“${name}” exceeds the 200MB video limit. Record again.`,
        )
      : tx(`「${name}」格式不支持，请使用 MP4 视频。`, `“${name}” is unsupported. Use an MP4 video.`),
  )
}

async function photoCopy(app: CheckinHost, id: string, file: CapturedFile, name: string) {
  // The original is stored first, under the id the draft will have. If that fails the photo is
  // refused before any conversion, so no photo gets into the list through here without its
  // original.
  await savePhotoOriginal(originalOwnerId(app), id, file).catch((cause) => {
    const { message, code, requestId } = toUserFacingError(new ProofDraftStorageError(cause))
    // A Refusal hands on nothing but its message, so the code and the request id have to be part
    // of the text.
    throw new Refusal(`${message} (${code} · ${requestId})`)
  })
  const copy = await normalizeCapturedPhoto(file).catch(() => {
    throw new Refusal(
      tx(
        `「${name}」无法在当前浏览器中转换为不含位置元数据的 JPEG，请重新拍摄或使用 JPEG/PNG。`,
        `“${name}” cannot be converted to a location-metadata-free JPEG in this browser. Capture it again or use JPEG/PNG.`,
      ),
    )
  })
  const verdict = validateProofFile(copy, 'image')
  if (verdict.ok) return { copy, ...verdict }
  throw new Refusal(
    verdict.error === 'size'
      ? tx(`「${name}」超过单张图片 10MB 上限。`, `“${name}” exceeds the 10MB per-photo limit.`)
      : tx(`「${name}」无法转换为有效的 JPEG/PNG。`, `“${name}” could not be converted to a valid JPEG/PNG.`),
  )
}

async function aboutVideo(copy: Blob, url: string, capturedSeconds: number | null) {
  const { durationSeconds: measured, thumbnailUrl } = await readVideoPreview(url)
  // The length read from the video wins, and the recorder's figure fills in when there is none:
  // null measured and 8 captured gives 8, while 9 measured and 8 captured gives 9.
  const durationSeconds = measured ?? capturedSeconds
  // videoCopy has already passed this copy without a length, so a failure here is put down to the
  // length.
  if (validateProofFile(copy, 'video', { durationSeconds }).ok) return { durationSeconds, thumbnailUrl }
  throw new Refusal(tx('素材已超过十秒，请拍摄小于10秒的素材', 'Video exceeds 10 seconds. Record again.'))
}

// Adding a file

const newDraftId = () => `draft-${Date.now()}-${Math.random().toString(36).slice(2, 8)}`

/**
 * A captured length, even 0, marks a recording and outranks the file's name. Without one, an empty
 * or absent name falls back to a general label.
 */
function nameOf(file: CapturedFile, type: ProofDraft['type'], capturedSeconds: number | null) {
  if (capturedSeconds !== null) return tx('刚录制的视频', 'Recorded video')
  return file.name || (type === 'video' ? tx('视频文件', 'video file') : tx('图片文件', 'image file'))
}

/**
 * Builds the draft without storing or listing it. The object URLs in the result pass to the
 * caller, who has to release them if the draft isn't used.
 */
async function makeDraft(
  app: CheckinHost,
  file: CapturedFile,
  type: ProofDraft['type'],
  id: string,
  capturedSeconds: number | null,
): Promise<ProofDraft> {
  const name = nameOf(file, type, capturedSeconds)
  const isSupplement = selectedProofTodo(app) !== null
  const { copy, extension, mimeType } = await (type === 'video'
    ? videoCopy(file, name)
    : photoCopy(app, id, file, name))
  const url = URL.createObjectURL(copy)
  try {
    // Spread after thumbnailUrl: null below, so a video's thumbnail replaces the null and a photo
    // keeps it.
    const film = type === 'video' ? await aboutVideo(copy, url, capturedSeconds) : { durationSeconds: null }
    const session = exerciseOf(app)
    const isPast = isLive(session) && session.recordOrigin === 'HISTORICAL'
    return {
      id,
      type,
      fileName: `proof_${type === 'video' ? 'video' : 'photo'}_${Date.now()}.${extension}`,
      byteCount: copy.size,
      thumbnailUrl: null,
      ...film,
      url,
      blob: copy,
      mimeType,
      capturedAfterEnd: session?.phase === 'finished' || session?.phase === 'submitted',
      captureSource: isPast && !isSupplement ? 'FILE_PICKER' : 'IN_APP_CAMERA',
    }
  } catch (error) {
    // No draft holds this URL yet, so nobody else could release it.
    URL.revokeObjectURL(url)
    throw error
  }
}

async function add(
  app: CheckinHost,
  file: CapturedFile,
  type: ProofDraft['type'],
  id: string,
  capturedSeconds: number | null,
) {
  const ui = checkinState(app)
  // Fixed before the first wait. The draft is stored under this owner and scope wherever the
  // student goes meanwhile.
  const [owner, scope, inPlace] = [accountId(app), draftScope(app), checkinContext(app)]

  let draft: ProofDraft
  try {
    draft = await makeDraft(app, file, type, id, capturedSeconds)
  } catch (error) {
    // Somebody who has moved on gets no error about a file from the place they left.
    if (!inPlace()) return
    ui.captureError = error instanceof Refusal ? error.message : toUserFacingError(error).message
    return app.render()
  }
  if (inPlace()) {
    // A failed save doesn't end the addition: the error is shown, and the draft is still listed
    // below with its copy in memory.
    await saveProofDraft(owner, scope, draft).catch((error) => {
      ui.captureError = toUserFacingError(error).message // until the page closes, the file is here
    })
  }
  if (!inPlace() || draftScope(app) !== scope) {
    // Whoever answers a request by now finds it again where it belongs, unless the exercise was discarded.
    if (inPlace() && isOver(app, scope)) removeProofDraft(owner, scope, id).catch(() => {})
    return revokeTransientBlobUrls(draft)
  }

  // A draft with this id may be listed already, as on a retry. It gives up its URLs and its place,
  // and the new one goes to the end, which showResult scrolls to.
  revokeTransientBlobUrls(ui.drafts.filter((one) => one.id === id))
  ui.drafts = [...ui.drafts.filter((one) => one.id !== id), draft]
  ui.mediaNotice =
    type === 'video' ? tx('已添加现场视频。', 'On-site video added.') : tx('已添加照片。', 'Photo added.')
  app.render()
}

/** Nobody could reach evidence of an exercise that is gone; it would only fill the phone. */
const isOver = (app: CheckinHost, scope: string) =>
  scope !== 'pending' && !scope.startsWith('proof:') && sessionKey(exerciseOf(app)) !== scope

/**
 * Keyed by the state object, so that hosts don't wait for each other's photos and an entry can go
 * when its state does.
 */
const photosUnderWay = new WeakMap<CheckinState, Promise<unknown>>()

/** Waits for photos that were taken but aren't in the list yet: a submission sends them too. */
export const photosAdded = async (app: CheckinHost) => void (await photosUnderWay.get(checkinState(app)))

/**
 * Chains the new photo to those before it: with one under way, the entry becomes a promise for
 * both. The caller gets back its own promise alone. photosAdded reads the entry once, so it
 * doesn't wait for photos begun after its call.
 */
export function awaitPhotos(app: CheckinHost, adding: Promise<unknown>) {
  const ui = checkinState(app)
  photosUnderWay.set(ui, Promise.all([photosUnderWay.get(ui), adding]))
  return adding
}

/** Adds one file to the evidence; a refusal becomes the capture error. One video at a time. */
export async function addDraftFromFile(
  app: CheckinHost,
  file: CapturedFile,
  type: ProofDraft['type'],
  capturedSeconds: number | null = null,
  existingDraftId: string | null = null,
) {
  const ui = checkinState(app)
  const id = existingDraftId ?? newDraftId()
  if (type === 'image') {
    return awaitPhotos(app, add(app, file, type, id, capturedSeconds))
  }
  // A second video is dropped without a message. The flag is set before anything is awaited, so
  // two quick calls can't both get past this line.
  if (ui.normalizingVideo) return
  ui.normalizingVideo = true
  app.render()
  try {
    await add(app, file, type, id, capturedSeconds)
  } finally {
    ui.normalizingVideo = false
    // Drawn again even where add left early without drawing; otherwise the page could go on
    // showing a video in preparation.
    app.render()
  }
}

// The camera

/** Opens the camera of the phone, or a choice of files elsewhere; what it brings becomes a draft. */
export const openCapture = (app: CheckinHost, mode: 'photo' | 'video') =>
  mode === 'video'
    ? chooseFiles(app, 'checkin.nativeVideo', { accept: 'video/*', capture: 'environment' })
    : chooseFiles(app, 'checkin.nativePhoto', { accept: 'image/*', capture: 'environment' })

async function takeFile(app: CheckinHost, input: ActionElement, type: ProofDraft['type']) {
  const [file] = filesOf(input)
  // Nothing chosen leaves the earlier error standing.
  if (!file) return
  // Cleared first, or showResult would take an old refusal for the outcome of this file.
  checkinState(app).captureError = null
  await addDraftFromFile(app, file, type)
  showResult(app)
}

/** The newest stands last in its row; the button at the lower edge of a page stands far from all of them. */
function showResult(app: CheckinHost) {
  const row = app._viewport?.querySelector('.proof-strip')
  // Becomes the panel itself when there is an error and the page shows one. With an error but no
  // panel it is empty, and the row scrolls as after a success.
  const refusal = checkinState(app).captureError && app._viewport?.querySelector('.validation-panel')
  if (!refusal) row?.scrollTo({ left: row.scrollWidth, behavior: prefersStillness() ? 'instant' : 'smooth' })
  if (selectedProofTodo(app)) revealCheckinField(refusal || row)
}

export const captureActions: CheckinActions = {
  'checkin.capturePhoto': (app) => openCapture(app, 'photo'),
  'checkin.captureVideo': (app) => openCapture(app, 'video'),
  'checkin.nativePhoto': (app, input) => takeFile(app, input, 'image'),
  'checkin.nativeVideo': (app, input) => takeFile(app, input, 'video'),
  async 'checkin.retryVideo'(app) {
    const ui = checkinState(app)
    ui.captureError = null
    // filter makes a list of its own, so add may replace ui.drafts during the loop. The videos go
    // one after another, since an overlapping one would be dropped, and each passes its id so that
    // the result takes the place of the pending draft.
    for (const draft of ui.drafts.filter((one) => one.normalizationPending)) {
      if (draft.blob) {
        await addDraftFromFile(app, draft.blob, 'video', draft.capturedDurationSeconds ?? null, draft.id)
      }
    }
  },
}
