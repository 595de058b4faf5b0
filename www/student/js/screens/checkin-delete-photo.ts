/*
 * Tells how far a piece of evidence has come and removes what may still be deleted. Deleting takes
 * two actions: the first closes the preview and asks, the second removes the draft from the device
 * and then from the shared check-in state. Both look the draft up again through the same guard,
 * because a submission or an upload may have begun between the question and the answer.
 */
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { accountId, checkinContext, checkinState, draftScope } from '../checkin/checkin-state'
import { type ProofDraft, removeProofDraft } from '../checkin/media/checkin-drafts'
import { tx } from '../i18n'
import { revokeTransientBlobUrls } from '../shell/blob-urls'
import { validationPanel } from '../ui'

/**
 * The order of the checks decides. A draft with a mediaId is AVAILABLE even if an uploadFailure is
 * still noted on it, and a failure outranks an upload that was already confirmed or bound. A
 * pendingUpload that is neither confirmed nor bound still reads LOCAL_DRAFT, although
 * isRetainedEvidenceLocked already refuses to delete it.
 */
export function retainedEvidenceStatus({
  mediaId,
  processingFailure,
  uploadFailure,
  pendingUpload: pending,
}: ProofDraft) {
  if (mediaId) return 'AVAILABLE'
  if (processingFailure || uploadFailure || pending?.verificationStatus === 'FAILED') return 'FAILED'
  return pending?.confirmed || pending?.bound ? 'PROCESSING' : 'LOCAL_DRAFT'
}

/** Evidence that the server knows of stays. */
export const isRetainedEvidenceLocked = ({ mediaId, pendingUpload }: ProofDraft) =>
  Boolean(mediaId || pendingUpload)

/**
 * Gives null or undefined for an unknown id, during a submission and for locked evidence; both
 * actions then do nothing.
 */
function removable(app: CheckinHost, id: string | undefined) {
  const { drafts, finish } = checkinState(app)
  const draft = drafts.find((one) => one.id === id)
  return draft && !finish.submitting && !isRetainedEvidenceLocked(draft) ? draft : null
}

/** Whoever looked at a file is back at its card, and returns there from a question that is drawn with it. */
export function closePreview(app: CheckinHost, draw = () => app.render()) {
  const ui = checkinState(app)
  // Looked up before previewDraftId is cleared, since the selector needs that id. CSS.escape keeps
  // unusual characters in an id from breaking the selector.
  const card = app._viewport?.querySelector<HTMLElement>(
    `.proof-card[data-draft-id="${CSS.escape(ui.previewDraftId ?? '')}"]`,
  )
  ui.previewDraftId = null
  // An element inside an inert part of the page cannot take focus, so the attribute has to go
  // before focus() is called.
  card?.closest('[inert]')?.removeAttribute('inert')
  card?.focus({ preventScroll: true })
  draw()
}

function askToDelete(app: CheckinHost, draftId: string, failure?: string) {
  app.showDialog({
    title: tx('删除该凭证？', 'Delete this proof?'),
    body: tx(
      '删除后不可恢复；如仍需要凭证，可以重新拍摄。',
      'This cannot be undone. You can capture another proof item if needed.',
    ),
    contentHtml: failure ? validationPanel(failure) : undefined,
    buttons: [
      { label: tx('取消', 'Cancel'), action: 'dialog.close' },
      {
        label: tx('删除', 'Delete'),
        action: 'checkin.deleteDraftConfirm',
        args: { draftId },
        kind: 'danger',
      },
    ],
  })
}

export const deletionActions: CheckinActions = {
  'checkin.deleteDraft'(app, { dataset }) {
    const draft = removable(app, dataset.draftId)
    if (!draft) return
    closePreview(app, () => askToDelete(app, draft.id)) // at once, or the photo wouldn't fly back to its card
  },
  async 'checkin.deleteDraftConfirm'(app, { dataset }) {
    const ui = checkinState(app)
    const draft = removable(app, dataset.draftId)
    if (!draft) return
    const inPlace = checkinContext(app)
    try {
      // The stored copy goes first. If that fails, the draft is still in the list and the question
      // comes back with the reason.
      await removeProofDraft(accountId(app), draftScope(app), draft.id)
    } catch {
      if (!inPlace()) return
      ui.captureError = tx('删除凭证保存失败，请重试。', 'Cannot save proof removal. Retry.')
      return askToDelete(app, draft.id, ui.captureError)
    }
    // The student may have moved to another exercise during the wait; the list on screen then
    // belongs to something else and is left alone.
    if (!inPlace()) return
    revokeTransientBlobUrls(draft)
    ui.drafts = ui.drafts.filter((one) => one !== draft)
    ui.previewDraftId = null
    // What was said may have been about this file.
    ui.finish.error = null
    ui.captureError = null
    ui.mediaNotice = null
    app.closeDialog()
  },
}
