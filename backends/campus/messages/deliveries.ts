/*
 * Sends a notice to many accounts and keeps two accounts of it: a delivery record with the outcome
 * for each recipient, which a retry works from, and a batch of notice ids, which the reading
 * figures are counted from. Both are keyed by the id of the delivery record, and each attempt goes
 * through deliver, which checks again whether the recipient is eligible. A retry therefore adds
 * its notices to the batch of the first sending.
 */
import type {
  NotificationBatchSummary,
  NotificationDelivery,
  NotificationSendResult,
} from '../../../contracts/messages'
import type { Account, Campus, Entity } from '../campus'

export interface StoredDeliveries {
  body: string
  deliveries: NotificationDelivery[]
}

/**
 * An account that is missing or has no name fails the first test, so unknown ids can be passed in.
 */
export const isCurrentStudent = (account: Account | undefined) =>
  !!account?.name &&
  account.roles.includes('student') &&
  account.alumni === 'student' &&
  account.status !== 'banned'

/** The notices of each batch; they outlive the record of its deliveries. */
const batchesOf = (campus: Campus) =>
  campus.own('notice batches', () => new Map<string, { createdAt: string; noticeIds: string[] }>())

/** Tries one delivery; only current students get one. */
function deliver(
  campus: Campus,
  batchId: string,
  body: string,
  { recipientId, attempts }: Pick<NotificationDelivery, 'recipientId' | 'attempts'>,
  at = campus.clock.iso(),
): NotificationDelivery {
  const tried = { recipientId, attempts: attempts + 1 }
  // A refusal is returned as a failed delivery and not thrown, so the other recipients still get
  // theirs. It counts as an attempt.
  if (!isCurrentStudent(campus.accounts.get(recipientId))) {
    return { ...tried, status: 'failed', error: 'recipient_ineligible' }
  }
  const { id } = campus.notify(recipientId, 'system.notice', body, { at })
  // The batch comes into being with its first notice that goes out, and keeps that time on later
  // retries; a sending that reached nobody has no batch to summarize.
  const batch = batchesOf(campus).get(batchId) ?? { createdAt: at, noticeIds: [] }
  batch.noticeIds.push(id)
  batchesOf(campus).set(batchId, batch)
  return { ...tried, status: 'sent' }
}

const resultOf = (
  { id, version }: Entity<object>,
  deliveries: NotificationDelivery[],
  excluded: number,
): NotificationSendResult => {
  const sent = deliveries.filter(({ status }) => status === 'sent').length
  const recipients = deliveries.length
  return { id, version, recipients, excluded, sent, failed: recipients - sent, deliveries }
}

export function sendNotice(campus: Campus, by: string, recipients: string[], body: string, at?: string) {
  // Repeated ids count once: four entries naming three accounts, one of them eligible, give one
  // recipient and two excluded.
  const chosen = [...new Set(recipients)]
  const eligible = chosen.filter((id) => isCurrentStudent(campus.accounts.get(id)))
  // The record is created with no deliveries because deliver needs its id as the key of the batch;
  // the outcomes are filled in right after.
  const record = campus.create('noticeDelivery', by, { body, deliveries: [] }, { at })
  record.data.deliveries = eligible.map((recipientId) =>
    deliver(campus, record.id, body, { recipientId, attempts: 0 }, at),
  )
  return resultOf(record, record.data.deliveries, chosen.length - eligible.length)
}

/** Sends again to those whom it didn't reach, and to nobody else. */
export function retryNotice(campus: Campus, id: string, expectedVersion: number) {
  const record = campus.find(id, 'noticeDelivery')
  // The empty change is there for its version check and its step to the next version. It has to
  // come before the sending, so that a repeated request with the old version is refused before
  // anyone gets a second notice.
  campus.change(record, {}, expectedVersion)
  // Collects only what was tried this time, so the answer counts the retried recipients, while the
  // record keeps the whole list.
  const tried: NotificationDelivery[] = []
  record.data.deliveries = record.data.deliveries.map((delivery) => {
    if (delivery.status === 'sent') return delivery
    const again = deliver(campus, id, record.data.body, delivery)
    tried.push(again)
    return again
  })
  return resultOf(record, tried, 0)
}

/** A batch from before the deliveries were written down one by one. */
export function keepBatch(campus: Campus, id: string, createdAt: string, noticeIds: string[]) {
  batchesOf(campus).set(id, { createdAt, noticeIds })
}

export function summarize(campus: Campus): NotificationBatchSummary[] {
  // A notice that is no longer in the list still counts in the total of its batch, but not as
  // read.
  const read = new Set(campus.notifications.flatMap(({ id, readAt }) => (readAt ? [id] : [])))
  return [...batchesOf(campus)]
    .map(([id, { createdAt, noticeIds }]) => ({
      id,
      createdAt,
      total: noticeIds.length,
      read: noticeIds.filter((noticeId) => read.has(noticeId)).length,
    }))
    .sort((one, other) => other.createdAt.localeCompare(one.createdAt))
}
