/*
 * Lets operators send a notice to many people, retry one and watch how deliveries went. Sending
 * and retrying are left to the deliveries module; the snapshot supplies the possible recipients,
 * the records and their summary. The same two roles guard the commands and the snapshot.
 */
import { z } from 'zod'
import { shownName } from '../community/people'
import { isCurrentStudent, retryNotice, sendNotice, summarize } from '../messages/deliveries'
import { command, type Look, type OperationsModule } from '../operations'

const operators = { roles: ['operator' as const, 'superadmin' as const] }

export const commands: OperationsModule['commands'] = {
  'notification.send': command(
    z.object({
      recipients: z.array(z.string()).min(1).max(1000),
      body: z.string().trim().min(1).max(2000),
    }),
    ({ campus, account, input }) => sendNotice(campus, account.id, input.recipients, input.body),
    operators,
  ),
  'notification.retry': command(
    z.object({ id: z.string(), expectedVersion: z.number().int() }),
    ({ campus, input }) => retryNotice(campus, input.id, input.expectedVersion),
    operators,
  ),
}

/**
 * Wraps a snapshot member so that its answer is worked out only for operators, and only in the
 * scopes all and app. Anyone else gets undefined and the lists are not built.
 */
const forOperators =
  <Value>(answer: (look: Look) => Value) =>
  (look: Look) => {
    const { account, scope } = look
    const isOperator = operators.roles.some((role) => account.roles.includes(role))
    return isOperator && (scope === 'all' || scope === 'app') ? answer(look) : undefined
  }

/**
 * Recipients are shown under their name, or under shownName when they have none. Deliveries come
 * newest first, and the reversal before the stable sort settles equal times.
 */
export const snapshot: OperationsModule['snapshot'] = {
  notificationAudience: forOperators(({ campus }) =>
    [...campus.accounts.values()]
      .filter(isCurrentStudent)
      .map((account) => ({ id: account.id, name: account.name ?? shownName(account) })),
  ),
  notificationDeliveries: forOperators(({ campus }) =>
    campus
      .ofKind('noticeDelivery')
      .map(({ id, version, createdAt, data }) => ({ id, version, createdAt, data }))
      .reverse()
      .sort((one, other) => other.createdAt.localeCompare(one.createdAt)),
  ),
  notificationBatches: forOperators(({ campus }) => summarize(campus)),
}

/** Operators get the records in a member of their own. */
export const visible: OperationsModule['visible'] = { noticeDelivery: { scopes: [] } }

export const forget: OperationsModule['forget'] = (campus, { id }) => {
  for (const { data } of campus.ofKind('noticeDelivery')) {
    // Only the recipient's id is blanked. The entry itself stays, so the number of deliveries in a
    // notice does not change when an account goes.
    for (const delivery of data.deliveries) if (delivery.recipientId === id) delivery.recipientId = ''
  }
}
