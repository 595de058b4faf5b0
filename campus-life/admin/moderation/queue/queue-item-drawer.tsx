/*
 * Shows one entry with its history and takes a decision on it. Approving, rejecting and deleting
 * differ in what they demand and send, but all go through `send`, which reads the entry again
 * before the command leaves and calls `onDecided` only after success. Reason, selection and
 * purpose are kept when `item` is replaced by a fresh reading, so a refused decision can be looked
 * at and sent again. Deletion needs two presses, and a change to what would be sent takes the
 * first one back.
 */
import { useRef, useState } from 'react'
import type { ModerationReasonSelection } from '../../../../contracts/community'
import type { ModerationQueueItem } from '../../../../contracts/moderation'
import { emptyModerationReasonSelection, ModerationReasonFields, refuseIfChanged } from '../../../community'
import {
  Drawer,
  ErrorLine,
  NoteVideo,
  orReadAgain,
  runCommand,
  Select,
  TextArea,
  translate,
  useTask,
  useUiLanguage,
} from '../../../core'
import { campusTime, Photos } from '../pieces'
import { ContentVersionHistory } from '../records/content-version-history'
import { ModerationRecordsSection } from '../records/moderation-records-section'
import { kindOf } from './content-moderation-queue'

// stays Chinese: as the records of decisions
const words = {
  purpose: '删除用途',
  violation: '内容违规',
  maintenance: '维护清理',
  noReason: '请先填写处理原因。',
  photo: (number: number) => `用户上传图片 ${number}`,
  photoLink: (number: number) => `查看第${number}张原图`,
}

interface Props {
  item: ModerationQueueItem
  mayDecide: boolean
  /** Shows the item as it is now. */
  readAgain(): Promise<ModerationQueueItem | undefined>
  onClose(): void
  /**
   * Called once the command has gone through; `onClose` is for leaving without a decision.
   */
  onDecided(): void
}

/** Changes with every decision and with every edit. */
const stateOf = (item: ModerationQueueItem | undefined) =>
  item ? [item.status, item.version, item.history?.[0]?.id].join(' ') : ''

/** One note or comment with all that was decided about it, and what can be decided now. */
export function QueueItemDrawer({ item, mayDecide, readAgain, onClose, onDecided }: Props) {
  useUiLanguage()
  // Taken from the item at each render, so after a fresh reading the next command carries the new
  // version.
  const { id, kind, status, version } = item
  const isNote = kind === 'post'
  const [selection, setSelection] = useState(emptyModerationReasonSelection)
  const [purpose, setPurpose] = useState<'violation' | 'maintenance'>('violation')
  const [reason, setReason] = useState('')
  // True between the first and the second press of deletion. A failure, or a change of reason,
  // selection or purpose, sets it back.
  const [isArmed, setArmed] = useState(false)
  const fields = useRef<HTMLDivElement>(null)
  const { busy, error, setError, run } = useTask()

  // A reason of spaces alone counts as none. The box is found by its place, as the last child of
  // `fields`, so anything put after it there would break the focus.
  function checkReason() {
    const isThere = reason.trim() !== ''
    setError(isThere ? '' : words.noReason)
    if (!isThere) fields.current?.querySelector<HTMLElement>(':scope > :last-child textarea')?.focus()
    return isThere
  }
  const send = (command: () => Promise<unknown>) =>
    run(async () => {
      try {
        // Compares what is on the screen with a fresh reading, before anything is changed. For
        // version 3 without history the state is "pending 3 "; a colleague's decision changes at
        // least one of its parts. An item not found gives an empty text, which no shown item has.
        await refuseIfChanged(stateOf(item), async () => stateOf(await readAgain()))
        await orReadAgain(command, readAgain)
      } catch (failure) {
        // The item may have been replaced by now, so a confirmation given for the old one no
        // longer counts.
        setArmed(false)
        // Thrown on so that `run` learns of it. Swallowed here, the failure would fall through to
        // `onDecided` and close the drawer as if all had gone well.
        throw failure
      }
      onDecided()
    }, '处理失败，请重试。')

  function decide(next: 'visible' | 'hidden') {
    // Hiding needs a reason, and so does restoring what was hidden. Going from pending to visible
    // is the one offered step that passes without, and its reason may go out as an empty text.
    if ((next === 'hidden' || status === 'hidden') && !checkReason()) return
    const input = { id, expectedVersion: version, status: next, reason: reason.trim() }
    // The selection goes along only when hiding. Otherwise the spread gets `false`, which adds no
    // fields.
    void send(() => runCommand('content.review', { ...input, ...(next === 'hidden' && selection) }))
  }
  function remove() {
    // Checked before arming and again at the second press, so the question to confirm appears only
    // once there is a reason.
    if (!checkReason()) return
    // The first press ends here and changes the label of the button; the next one, with `isArmed`
    // true, goes on to the command.
    if (!isArmed) return setArmed(true)
    const input = { id, expectedVersion: version, deletionPurpose: purpose, reason: reason.trim() }
    // For maintenance the selection is left out, even if one was made, since it describes a
    // violation.
    void send(() => runCommand('post.delete', { ...input, ...(purpose === 'violation' && selection) }))
  }
  function choose(next: ModerationReasonSelection) {
    setSelection(next)
    setError('')
    setArmed(false)
  }
  // Serves typing and suggested reasons alike. A message about a missing reason goes as soon as
  // the text changes.
  function write(next: string) {
    setReason(next)
    setError('')
    setArmed(false)
  }
  function close() {
    // While a command runs the drawer can't be left, so its failure still has a place to be shown.
    if (busy) return
    setError('')
    onClose()
  }

  // A fresh reading can turn the open item into a deleted one. The foot then stays for as long as
  // there is an error to show, but without buttons. Otherwise pending offers rejecting and
  // approving, visible only taking down, hidden only restoring; notes add deletion to each.
  const isDeleted = status === 'deleted'
  return (
    <Drawer
      title={item.title}
      eyebrow={`${translate(kindOf(item))} · ${item.author}`}
      onClose={close}
      foot={
        mayDecide &&
        (!isDeleted || error) && (
          <div className="mod-verdict">
            <ErrorLine text={error} />
            {isArmed && (
              <p className="ui-small" role="status">
                {translate('再次点击确认，帖子及评论将从社区隐藏。')}
              </p>
            )}
            {!isDeleted && (
              <div>
                {isNote && (
                  <button
                    type="button"
                    className="ui-btn is-plain mod-remove"
                    disabled={busy}
                    onClick={remove}
                  >
                    {translate(isArmed ? '确认删除帖子' : '删除帖子')}
                  </button>
                )}
                <span className="ui-grow" />
                {status !== 'hidden' && (
                  <button type="button" className="ui-btn" disabled={busy} onClick={() => decide('hidden')}>
                    {translate(status === 'pending' ? '驳回' : '下架')}
                  </button>
                )}
                {status !== 'visible' && (
                  <button
                    type="button"
                    className="ui-btn is-primary"
                    disabled={busy}
                    onClick={() => decide('visible')}
                  >
                    {translate(status === 'hidden' ? '恢复展示' : '通过审核')}
                  </button>
                )}
              </div>
            )}
          </div>
        )
      }
    >
      {!isNote && (
        <aside className="mod-context">
          <b>{`${translate('所属帖子：')}${item.postTitle ?? translate('原帖子')}`}</b>
          <p>{item.postExcerpt ?? translate('原帖正文不可用。')}</p>
          {item.neighborComments?.map((one) => (
            <p key={one.id}>{`${translate('相邻评论：')}${one.body}`}</p>
          ))}
        </aside>
      )}
      <p className="ui-small ui-soft ui-num">
        {/* stays Chinese: as written */}
        {`当前内容版本：${version}`}
        {item.createdAt && ` · ${translate('发布时间')}：${campusTime(item.createdAt)}`}
      </p>
      {item.history && item.history.length > 0 && (
        <section className="mod-past">
          <h3>{translate('最近处理记录')}</h3>
          <ul>
            {item.history.map((entry) => (
              <li key={entry.id}>
                {`${campusTime(entry.createdAt)} · ${translate(entry.action === 'post.delete' ? '删除帖子' : '内容审核')} · ${entry.reason || translate('未填写原因')}`}
              </li>
            ))}
          </ul>
        </section>
      )}
      {isNote && <ContentVersionHistory targetId={id} />}
      <details className="ui-more mod-records">
        {/* stays Chinese: as the section */}
        <summary>结构化审核记录</summary>
        <ModerationRecordsSection targetId={id} legacy={item.history} />
      </details>
      <p className="mod-prose">{item.body}</p>
      <Photos addresses={item.images ?? []} alt={words.photo} label={words.photoLink} />
      {item.videoUrl && <NoteVideo src={item.videoUrl} />}
      {isDeleted && <p className="ui-soft">{translate('帖子已删除，仅保留记录供审核与举报追溯。')}</p>}
      {!isDeleted && !mayDecide && <p className="ui-soft">{translate('需要审核员或超级管理员职责。')}</p>}
      {!isDeleted && mayDecide && (
        <div ref={fields} className="ui-stack">
          <ModerationReasonFields
            value={selection}
            disabled={busy}
            onChange={choose}
            onSuggestReason={(next, before) => {
              // A suggestion fills an empty box or takes the place of `before` if that stands
              // there unaltered. With `before` "A", the text "A" is replaced, while "A, twice" is
              // kept.
              if (reason === '' || reason === before) write(next)
            }}
          />
          {isNote && (
            <Select
              label={words.purpose}
              value={purpose}
              disabled={busy}
              onChange={({ target }) => {
                setPurpose(target.value as typeof purpose)
                // The purpose decides what the deletion sends, so the confirmation has to be given
                // anew.
                setArmed(false)
              }}
            >
              <option value="violation">{words.violation}</option>
              <option value="maintenance">{words.maintenance}</option>
            </Select>
          )}
          <TextArea
            label="处理原因（通过历史待审内容可不填）"
            placeholder="驳回、下架、恢复或管理员删帖须填写原因"
            maxLength={1000}
            rows={3}
            value={reason}
            onChange={({ target }) => write(target.value)}
          />
        </div>
      )}
    </Drawer>
  )
}
