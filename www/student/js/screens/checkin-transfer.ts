import type { RecordProof } from '../api'
import { uploadMediaDraft } from '../api/uploads'
import { saveProofDraft } from '../checkin/checkin-drafts'
import { refreshCheckinTransfer } from '../checkin/checkin-experience'
import type { CheckinHost } from '../checkin/checkin-host'
import { accountId, type CheckinState, checkinContext, checkinState } from '../checkin/checkin-state'
import type { ProofDraft } from '../checkin/proof-draft'
import { uploadProgressLabel } from '../checkin/upload-progress'
import { tx } from '../i18n'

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

type Shown = Partial<Pick<CheckinState, 'uploadDraftId' | 'uploadProgress' | 'mediaNotice'>>

export function showTransfer(app: CheckinHost, shown: Shown) {
  Object.assign(checkinState(app), shown)
  refreshCheckinTransfer(app)
}

const bytesOf = async ({ blob, url }: ProofDraft) => blob ?? (await fetch(url)).blob()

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
    return still(saveProofDraft(owner, scope, draft))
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
