import type { RecordProof } from '../api'
import { uploadMediaDraft } from '../api/uploads'
import { refreshCheckinTransfer } from '../checkin/checkin-experience'
import type { CheckinHost } from '../checkin/checkin-host'
import {
  accountId,
  type CheckinState,
  checkinContext,
  checkinState,
  selectedProofTodo,
} from '../checkin/checkin-state'
import {
  clearProofDrafts,
  followKeptDrafts,
  type ProofDraft,
  saveProofDraft,
} from '../checkin/media/checkin-drafts'
import { uploadProgressLabel } from '../checkin/media/upload-progress'
import { tx } from '../i18n'
import { revokeTransientBlobUrls } from '../shell/blob-urls'
import { photosAdded } from './checkin-add-photo'

/** The student or the page changed while a step was under way: nothing further may happen for the old one. */
class ContextChangedError extends Error {
  constructor() {
    super('CHECKIN_CONTEXT_CHANGED')
  }
}

/** `still` hands on what a step brings, unless the student or the page changed meanwhile. */
export function stepsInPlace(app: CheckinHost) {
  const inPlace = checkinContext(app)
  return {
    inPlace,
    async still<Value>(step: Promise<Value>) {
      const value = await step
      if (!inPlace()) throw new ContextChangedError()
      return value
    },
  }
}
export type StepsInPlace = ReturnType<typeof stepsInPlace>

export const videoInWorkDialog = (app: CheckinHost, body: string) =>
  app.showDialog({
    title: tx('视频仍在处理', 'Video processing'),
    body,
    buttons: [{ label: tx('确定', 'OK'), action: 'dialog.close' }],
  })

/**
 * What was found for the drafts `known` joins the list as it stands by now: photos come and go meanwhile, and another
 * look may have found the same.
 */
export function takeUpFound(ui: CheckinState, known: ProofDraft[], found: ProofDraft[]) {
  const added = ui.drafts.filter((draft) => !known.includes(draft))
  const isWanted = (one: ProofDraft) =>
    known.includes(one) ? ui.drafts.includes(one) : !added.some(({ id }) => id === one.id)
  revokeTransientBlobUrls(found.filter((one) => !isWanted(one)))
  ui.drafts = [...found.filter(isWanted), ...added]
}

/** Other tabs add and remove evidence too. */
export async function followEvidence(app: CheckinHost) {
  const ui = checkinState(app)
  const known = [...ui.drafts]
  const { draftScope: scope } = ui
  if (!scope) return
  const held = await followKeptDrafts(accountId(app), scope, known).catch(() => known)
  if (ui.draftScope !== scope) return revokeTransientBlobUrls(held)
  takeUpFound(ui, known, held)
  // Another tab has learned that the server has it all: then nothing is asked for any more.
  if (known.length > 0 && held.length === 0 && selectedProofTodo(app)) void app.reloadApiWorkspace()
}

/**
 * The evidence that a press on "submit" means, with photos on their way into the list. Null when something has to be
 * waited for or seen first.
 */
export async function gatherEvidence(app: CheckinHost, { inPlace }: StepsInPlace) {
  const ui = checkinState(app)
  if (ui.normalizingVideo) {
    videoInWorkDialog(app, tx('正在处理视频，请稍候…', 'Processing video, please wait…'))
    return null
  }
  const { captureError } = ui
  ui.finish.submitting = true
  await photosAdded(app)
  if (!inPlace()) return null
  ui.finish.submitting = false
  if (!ui.captureError || ui.captureError === captureError) return ui.drafts
  app.render() // a photo was refused just now
  return null
}

/**
 * Lets go of evidence that was accepted, or is given up with its exercise: the page at once, the device when `copies`
 * are made. Answers what to say when the device can't.
 */
export async function dropEvidence(app: CheckinHost, scope: string, copies?: Promise<unknown>) {
  const ui = checkinState(app)
  const owner = accountId(app)
  if (!ui.draftScope || ui.draftScope === scope) {
    revokeTransientBlobUrls(ui.drafts)
    ui.drafts = []
  }
  await copies
  return clearProofDrafts(owner, scope).then(
    () => null,
    () =>
      tx(
        '提交已成功，本机凭证清理失败，可稍后重试。',
        'Submitted successfully. Local proof cleanup failed; retry later.',
      ),
  )
}

type Shown = Partial<Pick<CheckinState, 'uploadDraftId' | 'uploadProgress' | 'mediaNotice'>>

export function showTransfer(app: CheckinHost, shown: Shown) {
  Object.assign(checkinState(app), shown)
  refreshCheckinTransfer(app)
}

const bytesOf = async ({ blob, url }: ProofDraft) => blob ?? (await fetch(url)).blob()

/** A later visit goes on from here. Without room on the phone, only this one can. */
export const keepDraft = (owner: string, scope: string, draft: ProofDraft) =>
  saveProofDraft(owner, scope, draft).catch(() => {})

/** Brings the evidence of a scope to the server, one file after another. Each finished step is kept on the device. */
export async function transferDrafts(
  app: CheckinHost,
  drafts: ProofDraft[],
  { sessionId, scope, steps }: { sessionId: string; scope: string; steps: StepsInPlace },
): Promise<(RecordProof & { mediaId: string })[]> {
  const { inPlace, still } = steps
  const owner = accountId(app)
  const keep = (draft: ProofDraft) => {
    if (!inPlace()) throw new ContextChangedError()
    return still(keepDraft(owner, scope, draft))
  }
  const send = async (draft: ProofDraft) => {
    const bytes = await still(bytesOf(draft))
    const upload = uploadMediaDraft(sessionId, draft, bytes, {
      onCheckpoint: keep,
      onProgress(progress) {
        if (!inPlace()) return
        showTransfer(app, { uploadProgress: progress, mediaNotice: uploadProgressLabel(progress) })
      },
    })
    return (await still(upload)).mediaId
  }

  const sent: (RecordProof & { mediaId: string })[] = []
  for (const [index, draft] of drafts.entries()) {
    const position = `${index + 1}/${drafts.length}`
    showTransfer(app, {
      uploadDraftId: draft.id,
      uploadProgress: { phase: 'WAITING' },
      mediaNotice: tx(`正在处理凭证 ${position}…`, `Processing proof ${position}…`),
    })
    const mediaId = draft.mediaId || (await send(draft))
    const { type, fileName, byteCount, durationSeconds } = draft
    sent.push({ mediaId, type, fileName, byteCount, durationSeconds })
  }
  return sent
}
