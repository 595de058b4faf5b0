/*
 * Collects what a report needs, a reason and an optional note, and turns them into one line of
 * text. The state lives in a hook that the host calls, so it outlasts the form, which is mounted
 * and unmounted around it. The form edits that state and asks for sending; the host sends it and
 * clears the target.
 */
import { useState } from 'react'
import { COMMUNITY_REPORT_REASONS } from '../../../contracts/community'
import { ErrorLine, TextArea, TrappedModal, translate } from '../../core'

/** The reason as reviewers read it: what was chosen, then what was added. */
export const reportReason = (reason: string, note: string) =>
  note.trim() ? `${reason}：${note.trim()}` : reason

/** What was chosen stays for another report about the same note. */
export function useReport() {
  // The id of what is reported. The host shows the form while this is not empty.
  const [target, setTarget] = useState('')
  // The first reason is chosen from the start, so the form cannot be sent without one.
  const [reason, setReason] = useState<string>(COMMUNITY_REPORT_REASONS[0])
  const [note, setNote] = useState('')
  return { target, setTarget, reason, setReason, note, setNote }
}

/**
 * Has no state of its own and does not look at the target. After a failed attempt the entries are
 * still there, with the error above the button.
 */
export function ReportForm({
  report: { reason, setReason, note, setNote },
  busy,
  error,
  onSend,
  onClose,
}: {
  report: ReturnType<typeof useReport>
  busy: boolean
  error: string
  onSend(): void
  onClose(): void
}) {
  return (
    <TrappedModal title="举报内容" onClose={onClose}>
      <form
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault()
          onSend()
        }}
      >
        <div className="ui-sheet-body">
          <fieldset className="report-reasons">
            <legend className="sr-only">{translate('举报内容')}</legend>
            {COMMUNITY_REPORT_REASONS.map((one) => (
              <label key={one}>
                <input
                  className="ui-check"
                  type="radio"
                  name="reportReason"
                  value={one}
                  checked={reason === one}
                  onChange={() => setReason(one)}
                />
                <span>{translate(one)}</span>
              </label>
            ))}
          </fieldset>
          <TextArea
            label="补充说明"
            placeholder="补充具体情况，帮助我们处理"
            rows={3}
            maxLength={500}
            value={note}
            onChange={({ target }) => setNote(target.value)}
          />
        </div>
        <div className="ui-sheet-foot">
          <ErrorLine text={error} />
          <button type="submit" className="ui-btn is-primary is-wide" disabled={busy}>
            {translate('提交举报')}
          </button>
        </div>
      </form>
    </TrappedModal>
  )
}
