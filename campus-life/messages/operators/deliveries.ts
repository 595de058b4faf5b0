/*
 * Turns loosely typed notification data into lists and results that the operator screens can rely
 * on. Reading is lenient: what isn't an array counts as empty, and a malformed delivery is dropped
 * from a record. Checking the answer to a send or retry is strict, and throws when a number
 * doesn't fit. isDelivery serves both sides.
 */
import type {
  NotificationBatchSummary,
  NotificationDelivery,
  NotificationDeliveryBatch,
  NotificationSendResult,
} from '../../../contracts/messages'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'

export interface Recipient {
  id: string
  name: string
}

const listOf = <Item>(value: unknown) => (Array.isArray(value) ? (value as Item[]) : [])

/** Who may receive a notice now: each account once, under the last name given for it. */
export const audienceOf = ({ notificationAudience }: WorkspaceSnapshot): Recipient[] =>
  [...new Map(listOf<Recipient>(notificationAudience).map(({ id, name }) => [id, name]))].map(
    ([id, name]) => ({ id, name }),
  )

/**
 * NFKC turns full-width letters into plain ones, so ＡＮＮ becomes 'ann' and finds 'Ann Li'. Names
 * and search must both pass through here to match.
 */
const plain = (text: string) => text.normalize('NFKC').toLocaleLowerCase()

export function filterRecipients(audience: Recipient[], search: string) {
  const words = plain(search).trim()
  return words ? audience.filter(({ name }) => plain(name).includes(words)) : audience
}

/**
 * Leaves `recipientId` unchecked, so an empty one passes; `attempts` may be 0 here, while
 * checkedResult asks for 1 or more.
 */
function isDelivery(value: unknown): value is NotificationDelivery {
  const { status, attempts } = (value ?? {}) as Partial<NotificationDelivery>
  return (status === 'sent' || status === 'failed') && Number.isInteger(attempts)
}

/** What was sent, with its readers, and the batches of which only their readers are known. */
export function deliveryRecords(workspace: WorkspaceSnapshot) {
  const records = listOf<NotificationDeliveryBatch>(workspace.notificationDeliveries)
  const summaries = new Map(
    listOf<NotificationBatchSummary>(workspace.notificationBatches).map((batch) => [batch.id, batch]),
  )
  const known = new Set(records.map(({ id }) => id))
  return {
    records: records.map(({ data, ...record }) => {
      // `failed` is counted after this filter, so deliveries.length - failed is the number sent.
      const deliveries = listOf<NotificationDelivery>(data.deliveries).filter(isDelivery)
      const failed = deliveries.filter(({ status }) => status === 'failed').length
      return { ...record, body: data.body, deliveries, failed, summary: summaries.get(record.id) }
    }),
    others: [...summaries.values()].filter(({ id }) => !known.has(id)),
  }
}

export type DeliveryRecord = ReturnType<typeof deliveryRecords>['records'][number]

/**
 * Number.isInteger turns away NaN, fractions and numeric strings.
 */
const isCount = (value: unknown, least = 0) => Number.isInteger(value) && (value as number) >= least

/** Takes an answer only when its numbers agree with each other; otherwise nobody can tell who got the notice. */
export function checkedResult(answer: unknown): NotificationSendResult {
  const result = (answer ?? {}) as NotificationSendResult
  const { id, version, recipients, excluded, sent, failed } = result
  const deliveries = listOf<NotificationDelivery>(result.deliveries)
  // The totals are checked against each other and against the list: 2 recipients with 1 sent and 1
  // failed need 2 deliveries, of which 1 is sent. A malformed delivery fails the whole answer here
  // instead of being dropped.
  const isSound =
    typeof id === 'string' &&
    id !== '' &&
    isCount(version, 1) &&
    [recipients, excluded, sent, failed].every((count) => isCount(count)) &&
    sent + failed === recipients &&
    deliveries.length === recipients &&
    deliveries.every((delivery) => isDelivery(delivery) && delivery.attempts >= 1) &&
    deliveries.filter(({ status }) => status === 'sent').length === sent
  if (!isSound) throw new Error('通知接口没有返回可核对的投递结果，请刷新状态后重试。')
  return result
}
