// stays Chinese: staff know the console by these words
import { type FormEvent, useState } from 'react'
import type { AnswerFeedback, ConsoleTicket } from '../../../contracts/console'
import { Drawer, ErrorLine, Select, TextArea, useLeaveGuard, useUnfinished } from '../../core'
import { formatConsoleTime } from './labels'
import { type useConsoleResource, useOwnSaveError } from './use-console-resource'
import { WriteButton } from './write-button'

/** What somebody wrote, what was answered so far, and the next answer. */
export function ReplyDrawer({
  about,
  resource,
  onClose,
}: {
  about: ConsoleTicket | AnswerFeedback
  resource: ReturnType<typeof useConsoleResource<'support'>>
  onClose(): void
}) {
  // A title is what tells a ticket from feedback on an answer. From here on one of the two
  // constants is set and the other is null, and the form, the length limit and the write all
  // follow from that.
  const ticket = 'title' in about ? about : null
  const feedback = ticket ? null : (about as AnswerFeedback)
  // The empty string means that nobody has chosen yet. The keys carry the record's id and a prefix
  // of their own, so choices and words for different records are kept apart.
  const [chosen, setStatus] = useUnfinished<ConsoleTicket['status'] | ''>(`status ${about.id}`, '')
  // Until it is chosen it follows the ticket: a colleague may have settled it meanwhile.
  const status = chosen || (about.status === 'resolved' ? 'resolved' : 'processing')
  const [reason, setReason] = useUnfinished(`reply ${about.id}`, '')
  const [isAsked, setAsked] = useState(false)
  const { saving, write } = resource
  const saveError = useOwnSaveError(resource)
  // Words that somebody has begun stay, also when a colleague was quicker.
  const [isOpen] = useState(ticket !== null || about.status === 'pending')

  // With words in an open form, the first attempt to close only sets isAsked, which puts the
  // warning in the foot; the second finds mayClose true and goes through. An empty form, or
  // feedback that was already settled when opened, closes at once.
  const mayClose = !isOpen || !reason.trim() || isAsked
  const ask = () => setAsked(true)
  // Leaving the screen follows the same rule and raises the same question as closing the drawer.
  useLeaveGuard(() => mayClose, ask)

  async function submit(event: FormEvent) {
    event.preventDefault()
    // Submitting withdraws the question. The foot can then show saveError instead of the warning,
    // and after a failed save closing has to be confirmed afresh.
    setAsked(false)
    if (!reason.trim()) return
    const { id } = about
    // A ticket is written with the version on show, so once about has been replaced by a newer
    // record, the next press names that newer version. Feedback has no version or status to send.
    // The reason goes out as typed; trimming only decides whether it is empty.
    const isDone = ticket
      ? await write('console.support.update', { id, expectedVersion: ticket.version, status, reason })
      : await write('feedback.resolve', { id, reason })
    // After a failed write the drawer stays, with the words still in it.
    if (isDone) onClose()
  }

  return (
    <Drawer
      title={ticket?.title ?? 'AI 回答反馈'}
      onClose={mayClose ? onClose : ask}
      foot={
        isOpen && (
          <>
            <ErrorLine text={isAsked ? '回复还没有提交，再关闭一次就会放弃。' : saveError} />
            <WriteButton form="reply" busy={saving} waiting="提交中…" disabled={!reason.trim()}>
              提交处理结果
            </WriteButton>
          </>
        )
      }
    >
      <p className="admin-prose">{ticket?.body ?? feedback?.reason}</p>
      {ticket && (
        <p className="ui-small ui-soft ui-num">
          反馈人：{ticket.ownerId} · {formatConsoleTime(ticket.createdAt)}
        </p>
      )}
      {!!ticket?.replies.length && (
        <ol className="admin-replies">
          {ticket.replies.map((reply) => (
            <li key={reply.id}>
              <time dateTime={reply.at}>{formatConsoleTime(reply.at)}</time>
              <p>{reply.body}</p>
            </li>
          ))}
        </ol>
      )}
      {feedback?.snapshot && (
        <details className="admin-more">
          <summary>相关回答</summary>
          <p className="admin-prose">{feedback.snapshot.body}</p>
        </details>
      )}
      {feedback?.resolution && <p>处理结果：{feedback.resolution}</p>}
      {isOpen && (
        <form className="admin-form" id="reply" onSubmit={submit}>
          {ticket && (
            <Select
              label="处理状态"
              value={status}
              onChange={({ target }) => setStatus(target.value as ConsoleTicket['status'])}
            >
              <option value="pending">待处理</option>
              <option value="processing">处理中</option>
              <option value="resolved">已处理</option>
            </Select>
          )}
          <TextArea
            label="处理回复"
            required
            rows={5}
            maxLength={ticket ? 2000 : 1000}
            value={reason}
            onChange={({ target }) => {
              setReason(target.value)
              // Typing on shows that the reply isn't being given up, so the next attempt to close
              // asks again.
              setAsked(false)
            }}
          />
        </form>
      )}
    </Drawer>
  )
}
