/*
 * Lists sent batches with their counts and, when unfolded, the outcome for each recipient.
 * deliveryRecords splits the workspace data into full records and bare summaries; the former get
 * details and, where deliveries failed, a retry button, the latter one line. Retrying is left to
 * the parent, which receives the whole record. One batch at a time is unfolded, and its list is
 * rendered only then.
 */
import { useMemo, useState } from 'react'
import type { NotificationDelivery } from '../../../contracts/messages'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { formatBeijing, translate, translateTemplate, useUiLanguage } from '../../core'
import { type DeliveryRecord, deliveryRecords } from './deliveries'

const timeOf = (instant: string) => formatBeijing(instant, { dateStyle: 'medium', timeStyle: 'short' })

function outcomeOf({ status, error }: NotificationDelivery) {
  if (status === 'sent') return '已投递'
  // One error code has a wording of its own; others share the general one, so a raw code doesn't
  // reach the screen.
  return error === 'recipient_ineligible' ? '当前身份不可投递' : '投递失败'
}

/** What was sent before: to whom it came, and who has read it. */
export function DeliveryRecords({
  data,
  nameOf,
  busy,
  onRetry,
}: {
  data: WorkspaceSnapshot
  nameOf(recipientId: string): string
  busy: boolean
  onRetry(record: DeliveryRecord): void
}) {
  useUiLanguage()
  // The id of the unfolded batch, or '' for none.
  const [open, setOpen] = useState('')
  const { records, others } = useMemo(() => deliveryRecords(data), [data])

  return (
    <div className="delivery-records">
      {records.length === 0 && <p className="ui-help">{translate('暂无逐人投递记录。')}</p>}
      {records.map((record) => {
        const { id, createdAt, body, deliveries, failed, summary } = record
        // isDelivery lets through two statuses, so what hasn't failed was sent: 5 deliveries with
        // 2 failed give 3.
        const counts = translateTemplate`已投递 ${deliveries.length - failed} 人，失败 ${failed} 人`
        return (
          <article key={id}>
            <time dateTime={createdAt}>{timeOf(createdAt)}</time>
            <p>{body}</p>
            <p className="ui-soft">
              {counts}
              {summary && ` · ${translateTemplate`已读 ${summary.read} / ${summary.total}`}`}
            </p>
            <details
              open={open === id}
              onToggle={({ currentTarget }) => {
                // Opening another batch closes this one through its `open` prop, which fires
                // toggle as well. By then `open` names the other batch, so the comparison keeps
                // this event from folding it again.
                if (currentTarget.open) setOpen(id)
                else if (open === id) setOpen('')
              }}
            >
              <summary>{translateTemplate`查看逐人结果（${deliveries.length}）`}</summary>
              {open === id && (
                <ul>
                  {deliveries.map((delivery, index) => (
                    <li key={index}>
                      <b>{nameOf(delivery.recipientId)}</b> {translate(outcomeOf(delivery))}
                      {' · '}
                      {translateTemplate`已尝试 ${delivery.attempts} 次`}
                    </li>
                  ))}
                </ul>
              )}
            </details>
            {failed > 0 && (
              <button
                type="button"
                className="ui-btn is-small"
                disabled={busy}
                onClick={() => onRetry(record)}
              >
                {translateTemplate`仅重试 ${failed} 位失败接收人`}
              </button>
            )}
          </article>
        )
      })}
      {others.map(({ id, createdAt, total, read }) => (
        <p key={id} className="ui-soft">
          {timeOf(createdAt)}
          {' · '}
          {translateTemplate`已产生 ${total} 份通知，已读 ${read} 份`}
        </p>
      ))}
    </div>
  )
}
