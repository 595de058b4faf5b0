/*
 * Checks the pure functions of `deliveries` on small hand-made workspaces and answers.
 */
import { expect, test } from 'vitest'
import { audienceOf, checkedResult, deliveryRecords, filterRecipients } from './deliveries'

const account = { id: 'op', roles: ['operator'] }
const sent = { recipientId: 'a', status: 'sent', attempts: 1 }
const failed = { recipientId: '', status: 'failed', attempts: 2, error: 'recipient_ineligible' }
/**
 * Sound as it stands: 1 sent and 1 failed make 2 recipients, with a delivery for each. The empty
 * recipientId in `failed` is accepted.
 */
const answer = {
  id: 'b',
  version: 1,
  recipients: 2,
  excluded: 0,
  sent: 1,
  failed: 1,
  deliveries: [sent, failed],
}

test('each account is listed once, and found however wide its letters are', () => {
  const audience = audienceOf({
    account,
    notificationAudience: [
      { id: 'a', name: 'Old' },
      { id: 'b', name: '林雨时' },
      { id: 'a', name: 'Ann Li' },
    ],
  })
  // 'a' keeps its first position but takes the later name, since setting a Map key again changes
  // only the value.
  expect(audience).toEqual([
    { id: 'a', name: 'Ann Li' },
    { id: 'b', name: '林雨时' },
  ])
  // Full-width ＡＮＮ with spaces around it folds to 'ann', which 'ann li' contains.
  expect(filterRecipients(audience, ' ＡＮＮ ')).toEqual([audience[0]])
})

// `changes` is spread over `answer`: 3 recipients no longer equal 1 + 1, one delivery falls short
// of 2, and two sent ones contradict `sent: 1`.
test.each([
  ['sound numbers', {}, true],
  ['a sum that is wrong', { recipients: 3 }, false],
  ['a delivery too few', { deliveries: [sent] }, false],
  ['other outcomes than said', { deliveries: [sent, sent] }, false],
  ['no id', { id: '' }, false],
])('an answer with %s', (_, changes, isTaken) => {
  const check = () => checkedResult({ ...answer, ...changes })
  if (isTaken) expect(check()).toMatchObject({ sent: 1 })
  else expect(check).toThrow('没有返回可核对的投递结果')
})

test('a record knows its readers, and a batch without one is still listed', () => {
  const summary = { createdAt: '', total: 2, read: 1 }
  // Of the four deliveries, the unknown status and the null are dropped. 'old' has a summary but
  // no record, so it belongs to `others`.
  const { records, others } = deliveryRecords({
    account,
    notificationDeliveries: [
      {
        id: 'b',
        version: 1,
        createdAt: '',
        data: { body: '', deliveries: [sent, failed, { status: 'lost' }, null] },
      },
    ],
    notificationBatches: [
      { ...summary, id: 'b' },
      { ...summary, id: 'old' },
    ],
  })
  expect(records).toMatchObject([{ deliveries: [sent, failed], failed: 1, summary: { read: 1 } }])
  expect(others.map(({ id }) => id)).toEqual(['old'])
})
