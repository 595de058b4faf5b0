/*
 * Asks for an activity, a reason and, when publishing, a confirmation, and hands them to onReview
 * as one review. The chosen activity decides the direction: if the file is already public for it,
 * saving withdraws the file, otherwise it publishes. While busy is set the fields are locked and
 * neither submitting nor closing gets through. The dialog doesn't close itself after saving; its
 * owner stops rendering it.
 */
import { type FormEvent, useState } from 'react'
import type { ActivityMailFile } from '../../../contracts/school-mail'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { ErrorLine, Modal, Select, TextArea, translate, useUiLanguage } from '../../core'
import type { FileReview } from './activity-files-panel'

/** Decides for which activity students may download a file. */
export function FileReviewDialog({
  file,
  candidates,
  busy,
  error,
  onReview,
  onClose,
}: {
  file: ActivityMailFile
  candidates: WorkspaceEntity[]
  busy: boolean
  error: string
  onReview(review: FileReview): void
  onClose(): void
}) {
  useUiLanguage()
  // The first candidate counts only at mount. Without candidates the id is empty, and nothing can
  // be submitted.
  const [activityId, setActivityId] = useState(candidates[0]?.id ?? '')
  const [reason, setReason] = useState('')
  const [confirmed, setConfirmed] = useState(false)
  // For a file that is public for activities a and b this is false with a chosen and true with c.
  const publish = !file.publicActivityIds?.includes(activityId)

  function submit(event: FormEvent) {
    event.preventDefault()
    if (!activityId || busy) return
    // The version comes from the prop, not from state, so after a refused save the next press
    // sends the one the panel has passed down since.
    onReview({ id: file.id, expectedVersion: file.version, activityId, publish, reason, confirmed })
  }

  return (
    <Modal title="附件公开设置" onClose={() => busy || onClose()}>
      <form className="ui-sheet-body ui-stack" onSubmit={submit}>
        <b>{file.name}</b>
        <Select
          label="对应活动"
          value={activityId}
          disabled={busy}
          onChange={({ target }) => {
            setActivityId(target.value)
            // The tick was given for the activity chosen before, so it has to be given again.
            setConfirmed(false)
          }}
        >
          {candidates.map(({ id, data }) => (
            <option key={id} value={id}>
              {String(data.title ?? '')}
            </option>
          ))}
        </Select>
        <p className="ui-small ui-soft">
          {translate(
            publish ? '公开后，学生可以从该活动下载此文件。' : '此文件已对该活动公开，本次保存将停止公开。',
          )}
        </p>
        {publish && (
          <label className="activity-file-check">
            <input
              type="checkbox"
              className="ui-check"
              required
              checked={confirmed}
              disabled={busy}
              onChange={({ target }) => setConfirmed(target.checked)}
            />
            {translate('我已检查文件，确认可公开且无个人信息')}
          </label>
        )}
        <TextArea
          label="处理原因"
          required
          maxLength={1000}
          value={reason}
          disabled={busy}
          onChange={({ target }) => setReason(target.value)}
        />
        <ErrorLine text={error} />
        <button
          type="submit"
          className="ui-btn is-primary"
          disabled={busy || !activityId || !reason.trim() || (publish && !confirmed)}
        >
          {translate(busy ? '正在保存…' : publish ? '确认公开' : '停止公开')}
        </button>
      </form>
    </Modal>
  )
}
