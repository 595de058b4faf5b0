/*
 * Settles one mail by a split into several activities or by a correction of an earlier one.
 * Pressing a button stores the mode together with the mail as it is at that moment, and the dialog
 * works from this snapshot until it closes. Its forms are filled by firstActivities for a split or
 * by choose for a correction, every edit passes through change, and submit sends a single command.
 * The dialog can't be dismissed while that command is under way.
 */
import { type FormEvent, useState } from 'react'
import type { MailCandidate, SchoolMailRecord } from '../../../contracts/school-mail'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import {
  ErrorLine,
  Icon,
  icons,
  runCommand,
  Select,
  TextArea,
  TrappedModal,
  translate,
  translateTemplate,
  useTask,
  useUiLanguage,
} from '../../core'
import { ENDS_TOO_EARLY, emptyMailActivityFields, endsTooEarly } from './activity-fields'
import { ResolvedActivity } from './resolved-activity'
import './mail-resolution.css'

type Mail = WorkspaceEntity<SchoolMailRecord>
type Mode = 'split' | 'revise'

const SPLIT = '已拆分为多场活动，原邮件保留。'
const REVISED = '已关联更正原活动，原邮件保留。'

/**
 * Limits for the forms of a split: with three activities each can be removed, with two none can,
 * and the button for another one disappears at fifty.
 */
const FEWEST = 2
const MOST = 50

interface Props {
  source: Mail
  /** Among them a correction finds the activity that it corrects. */
  mails: Mail[]
  /**
   * Called after the dialog has closed; the run waits for its promise.
   */
  onSaved(): Promise<unknown>
}

/** Settles a mail that announces several activities, or one that corrects an earlier activity. */
export function MailResolution({ source, mails, onSaved }: Props) {
  useUiLanguage()
  const [opened, setOpened] = useState<{ mode: Mode; mail: Mail } | null>(null)
  const { resolvedAs, record, parentMailId, purpose } = source.data

  // Stands before the check of resolvedAs: if a refresh shows the mail as settled in the meantime,
  // the dialog and what was typed in it stay.
  if (opened) {
    return <ResolutionDialog {...opened} mails={mails} onSaved={onSaved} onClose={() => setOpened(null)} />
  }
  if (resolvedAs) {
    return <p>{translate(resolvedAs === 'split' ? SPLIT : REVISED)}</p>
  }
  // A mail with a parent, or one whose record is no longer pending, offers no buttons.
  if (record.status !== 'pending' || parentMailId) return null
  const open = (mode: Mode) => () => setOpened({ mode, mail: source })
  return (
    <div className="resolution-acts">
      {purpose !== 'revision' && (
        <button type="button" className="ui-btn" onClick={open('split')}>
          {translate('拆分多场活动')}
        </button>
      )}
      {purpose !== 'screenshot' && (
        <button type="button" className="ui-btn" onClick={open('revise')}>
          {translate('关联更正原活动')}
        </button>
      )}
    </div>
  )
}

/**
 * A correction starts without a form until its target is chosen. A split takes over the candidates
 * if there are at least two; with none or one it starts with two empty forms, and a sole candidate
 * is left out.
 */
function firstActivities(mode: Mode, { candidates = [] }: SchoolMailRecord): MailCandidate[] {
  if (mode === 'revise') return []
  if (candidates.length >= FEWEST) return candidates.map((candidate) => ({ ...candidate }))
  return [emptyMailActivityFields(), emptyMailActivityFields()]
}

/** The mail is the one from when the dialog opened: had it changed since, the backend refuses to settle it. */
function ResolutionDialog({
  mode,
  mail,
  mails,
  onSaved,
  onClose,
}: Omit<Props, 'source'> & { mode: Mode; mail: Mail; onClose(): void }) {
  const { busy, error, run } = useTask()
  // The initialiser runs once for each opened dialog, so later renders don't overwrite edits.
  const [activities, setActivities] = useState(() => firstActivities(mode, mail.data))
  /** As it was when it was chosen. */
  const [target, setTarget] = useState<Mail | null>(null)
  const [reason, setReason] = useState('')
  const [confirmed, setConfirmed] = useState(false)

  // The tick vouches for the activities as they stood when it was set, so any edit, addition or
  // removal takes it back. A change of the reason doesn't.
  function change(next: MailCandidate[]) {
    setActivities(next)
    setConfirmed(false)
  }

  function choose(id: string) {
    // The blank option matches no mail. Target and form are then cleared together, and the submit
    // button is disabled for want of an activity.
    const chosen = mails.find((one) => one.id === id) ?? null
    setTarget(chosen)
    // The form begins with a copy of the earlier mail's fields, not with those of the correction,
    // and choosing another target replaces whatever was edited.
    change(chosen ? [{ ...chosen.data.record.fields }] : [])
  }

  function send() {
    const settled = { id: mail.id, expectedVersion: mail.version, confirmed, reason }
    if (mode === 'split') return runCommand('mail.split', { ...settled, activities })
    // A correction has a form only after choose has found a target, and without a form it can't be
    // submitted, which is what the two assertions in this function rely on. The version is the one
    // from the moment of choice.
    const corrected = { targetMailId: target!.id, targetVersion: target!.version }
    // The activity's fields are spread first, so the id, version, confirmation and reason win over
    // any field of the same name.
    return runCommand('mail.revise', { ...activities[0]!, ...settled, ...corrected })
  }

  function submit(event: FormEvent) {
    event.preventDefault()
    run(async () => {
      // The same constant is compared with `error` when the forms are drawn, to mark each activity
      // that ends too early; a different text here would lose those marks.
      if (activities.some(endsTooEarly)) throw new Error(ENDS_TOO_EARLY)
      await send()
      // Reached only if the backend accepted, so a refusal leaves the dialog open with its
      // entries.
      onClose()
      await onSaved()
    }, '保存失败，请重试。')
  }

  const isSplit = mode === 'split'
  // Offers the other mails that are neither settled nor pending. The mail itself is left out, so
  // it can't be named as its own target.
  const earlier = mails.filter(
    ({ id, data }) => id !== mail.id && !data.resolvedAs && data.record.status !== 'pending',
  )
  return (
    <TrappedModal
      title={isSplit ? '核对并拆分活动' : '核对更正邮件'}
      className="resolution"
      onClose={() => busy || onClose()}
    >
      <form onSubmit={submit}>
        <details className="resolution-source ui-more" open={window.innerWidth > 900}>
          <summary>{translate('查看识别原文')}</summary>
          <p>{mail.data.record.source.body}</p>
        </details>
        <fieldset disabled={busy}>
          {!isSplit && (
            <Select
              label="选择原活动"
              required
              value={target?.id ?? ''}
              onChange={(event) => choose(event.target.value)}
            >
              <option value="">{translate('请选择')}</option>
              {earlier.map(({ id, data: { record } }) => (
                <option key={id} value={id}>
                  {record.fields.title} · {record.fields.startAt}
                </option>
              ))}
            </Select>
          )}
          <p className="ui-help">
            {translate('请填写完整活动信息，时间格式为 2027-01-01 10:00（北京时间）。')}
          </p>
          {activities.map((activity, index) => (
            <ResolvedActivity
              key={index}
              heading={isSplit ? translateTemplate`活动 ${index + 1}` : translate('更正后的活动')}
              activity={activity}
              endError={error === ENDS_TOO_EARLY && endsTooEarly(activity) ? error : undefined}
              onChange={(next) => change(activities.with(index, next))}
              onRemove={
                isSplit && activities.length > FEWEST
                  ? () => change(activities.toSpliced(index, 1))
                  : undefined
              }
            />
          ))}
          {isSplit && activities.length < MOST && (
            <button
              type="button"
              className="ui-btn"
              onClick={() => change([...activities, emptyMailActivityFields()])}
            >
              <Icon of={icons.plus} size={16} />
              {translate('再加一场活动')}
            </button>
          )}
          <TextArea
            label="处理原因"
            className="resolution-reason"
            required
            maxLength={1000}
            value={reason}
            onChange={(event) => setReason(event.target.value)}
          />
        </fieldset>
        <footer className="ui-sheet-foot">
          <ErrorLine text={error} />
          <label>
            <input
              type="checkbox"
              className="ui-check"
              required
              disabled={busy}
              checked={confirmed}
              onChange={(event) => setConfirmed(event.target.checked)}
            />
            {translate('我已核对来源和以上活动信息')}
          </label>
          <button type="submit" className="ui-btn is-primary" disabled={busy || activities.length === 0}>
            {translate(busy ? '正在保存…' : '确认提交')}
          </button>
        </footer>
      </form>
    </TrappedModal>
  )
}
