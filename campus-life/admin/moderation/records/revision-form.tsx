// stays Chinese: decisions are recorded in these words
import { useState } from 'react'
import type { ModerationDisposition, ModerationRecord } from '../../../../contracts/moderation'
import { emptyModerationReasonSelection, ModerationReasonFields } from '../../../community'
import { runCommand, Select, TextArea } from '../../../core'
import { arrive } from '../pieces'

/** A decision to be labelled: a record as it is, or one that has none yet. */
export type Draft = Omit<ModerationRecord, 'id'> & { id?: string }

/** A decision of the time before there were records. */
export const draftOf = (
  targetId: string,
  { id: sourceAuditId, createdAt, reason }: { id: string; createdAt: string; reason: string },
): Draft => ({
  targetId,
  sourceAuditId,
  createdAt,
  sourceAction: '',
  disposition: 'violation',
  contentVersion: null,
  labelRevision: 0,
  reasonTags: [],
  primaryReasonTag: '',
  reasonDetail: '',
  reasonTaxonomyVersion: '',
  reasonText: reason,
  originalReasonText: reason,
  snapshotVerified: false,
  snapshot: { title: '', body: '' },
  mediaCount: 0,
  hasVideo: false,
  revisions: [],
})

/** Says anew why something was decided. What people see, and were told, stays as it is. */
export function RevisionForm({
  draft,
  busy,
  save,
  onCancel,
}: {
  /**
   * Fills the fields once, on mounting. Its id and labelRevision, however, are taken from the
   * current props on each submit, so a number renewed by the parent reaches the next attempt.
   */
  draft: Draft
  busy: boolean
  /**
   * Takes a function instead of a promise, so the parent decides when the command starts and can
   * read again after a conflict.
   */
  save(command: () => Promise<unknown>): void
  onCancel(): void
}) {
  const { primaryReasonTag, reasonTags, reasonDetail, reasonTaxonomyVersion } = draft
  // Starts from the empty selection, so any field that a draft doesn't carry still has a value;
  // the draft's four fields then replace the empty ones.
  const [selection, setSelection] = useState({
    ...emptyModerationReasonSelection(),
    primaryReasonTag,
    reasonTags,
    reasonDetail,
    reasonTaxonomyVersion,
  })
  // Can be changed only while the draft has no record id. An earlier decision starts as a
  // violation, which is merely the default of `draftOf` and not something read from the old entry.
  const [disposition, setDisposition] = useState<ModerationDisposition>(draft.disposition)
  // For an earlier decision this is the reason written at the time, so the reviewer starts from
  // those words.
  const [reason, setReason] = useState(draft.reasonText)
  // Starts empty even for a record with former revisions: each revision needs a note of its own.
  const [changeNote, setChangeNote] = useState('')
  // Governs both the reason fields on screen and whether the tags are sent. Tags chosen before a
  // switch to another disposition stay in state, so switching back shows them again.
  const isViolation = disposition === 'violation'

  return (
    <form
      ref={arrive}
      tabIndex={-1}
      className="mod-revision ui-stack"
      onSubmit={(event) => {
        event.preventDefault()
        // The expected revision is the one the draft was opened with or last renewed to, which
        // lets a colleague's revision in between be noticed. labelRecordId is left out for a
        // decision that has no record yet, and the tags for anything but a violation.
        save(() =>
          runCommand('content.reason.update', {
            id: draft.targetId,
            ...(draft.id && { labelRecordId: draft.id }),
            sourceAuditId: draft.sourceAuditId,
            disposition,
            expectedLabelRevision: draft.labelRevision,
            ...(isViolation && selection),
            reason,
            changeNote,
          }),
        )
      }}
    >
      <h3>修订历史记录（不改变可见性与已发通知）</h3>
      {draft.snapshot.title && <p className="ui-small ui-soft">{draft.snapshot.title}</p>}
      {!draft.id && (
        <Select
          label="原处理性质"
          value={disposition}
          disabled={busy}
          onChange={({ target }) => setDisposition(target.value as ModerationDisposition)}
        >
          <option value="violation">人工违规处置</option>
          <option value="approved">人工通过</option>
          <option value="maintenance">维护清理</option>
        </Select>
      )}
      {isViolation && (
        <ModerationReasonFields
          value={selection}
          disabled={busy}
          onChange={setSelection}
          onSuggestReason={(next, before) => {
            // A suggestion may replace only an empty text or the previous suggestion. If "A" was
            // suggested and is untouched, choosing another tag turns it into "B"; if the reviewer
            // made it "A, twice", it stays.
            if (reason === '' || reason === before) setReason(next)
          }}
        />
      )}
      <TextArea
        label="处理原因"
        maxLength={2000}
        value={reason}
        onChange={({ target }) => setReason(target.value)}
      />
      <TextArea
        label="修订说明"
        required
        maxLength={1000}
        value={changeNote}
        onChange={({ target }) => setChangeNote(target.value)}
      />
      <div className="mod-end">
        <button type="submit" className="ui-btn is-primary" disabled={busy}>
          保存修订
        </button>
        <button type="button" className="ui-btn is-plain" disabled={busy} onClick={onCancel}>
          取消
        </button>
      </div>
    </form>
  )
}
