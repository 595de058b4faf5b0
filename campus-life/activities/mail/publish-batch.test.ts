// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import type { MailCandidate, SchoolMailRecord } from '../../../contracts/school-mail'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { buildActivityDisplayRows } from './display-rows'
import { publishActivitiesInBatch } from './publish-batch'

const entity = (kind: string, id: string, data: object, version = 1) =>
  ({ id, kind, version, createdAt: '', updatedAt: '', data }) as WorkspaceEntity
/**
 * Ends in 2099 by default, so a candidate counts as still to come unless a case gives it an
 * earlier end.
 */
const candidate = (title: string, endAt = '2099-01-01') => ({ title, endAt }) as MailCandidate
/**
 * Without candidates in `data`, the record's fields, titled with the id, stand as the mail's only
 * activity.
 */
const mail = (id: string, data: Partial<SchoolMailRecord> = {}, version = 1) =>
  entity(
    'mail',
    id,
    { record: { id: `record-${id}`, status: 'pending', source: {}, fields: candidate(id) }, ...data },
    version,
  )

/**
 * The activity that is over sits in the middle, so the keys 'three-0' and 'three-2' prove that a
 * row keeps its place in the mail instead of being renumbered.
 */
const three = mail('three', {
  candidates: [candidate('诗会'), candidate('过去的诗会', '2020-01-01'), candidate('画展')],
})
const keys = (...entities: WorkspaceEntity[]) => buildActivityDisplayRows(entities).map(({ key }) => key)

test('a mail gives a row for each activity in it that is to come', () => {
  expect(keys(three, mail('plain'))).toEqual(['three-0', 'three-2', 'plain-0'])
})

test('a mail that is an activity already, a correction or settled gives none', () => {
  // Being over, this activity has no row of its own, yet its mailId still keeps the mail 'plain'
  // from giving one.
  const over = entity('activity', 'over', { title: '旧', mailId: 'plain', endAt: '2020-01-01' })
  expect(
    keys(over, mail('plain'), mail('a', { purpose: 'revision' }), mail('b', { resolvedAs: 'split' })),
  ).toEqual([])
})

test.each([
  [{ source: 'member', status: 'published' }, true],
  [{ source: 'member', status: 'hidden', adminHidden: true }, true],
  [{ source: 'member', status: 'hidden' }, false],
  [{ source: 'mail', status: 'published' }, false],
  [{ source: 'mail', status: 'published', mailId: 'plain' }, true],
])('%j can be switched: %s', (data, changeable) => {
  // The mail 'plain' is loaded in each case, but only the last activity names it and can be
  // switched for that reason. Activities come before mails, so the first row is the one under
  // test.
  const [row] = buildActivityDisplayRows([entity('activity', 'run', data), mail('plain')])
  expect(row!.changeable).toBe(changeable)
})

// The cases follow the order of precedence: a review on the mail counts before one on the
// activity, a review without a reason gets the standard text, and the reason about time shows only
// when nothing else is to be said.
test.each([
  [{ source: 'mail' }, {}, '正在识别内容类型，可直接展示。'],
  [{ source: 'mail' }, { contentReview: { status: 'accepted' } }, ''],
  [{ source: 'mail' }, { contentReview: { status: 'review' } }, '内容类别需人工核对。'],
  [{ source: 'mail', contentReview: { status: 'review', reason: '像是新闻。' } }, {}, '像是新闻。'],
  [{ source: 'screenshot', timeReview: { status: 'review', reason: '没有年份。' } }, {}, '没有年份。'],
])('of %j with the mail %j is said "%s"', (activity, data, reason) => {
  const [row] = buildActivityDisplayRows([
    entity('activity', 'run', { ...activity, mailId: 'plain' }),
    mail('plain', data as Partial<SchoolMailRecord>),
  ])
  expect(row!.reviewReason).toBe(reason)
})

test('what follows in a mail that was split goes to its child, and a failure stops nothing', async () => {
  const rows = buildActivityDisplayRows([three, mail('other'), mail('last')])
  // The workspace as it is read back after the first candidate was published: the mail is settled
  // in version 2 and has one child for each of its three candidates, all in version 7.
  const split = [
    mail('three', { resolvedAs: 'split', childMailIds: ['c0', 'c1', 'c2'] }, 2),
    ...['c0', 'c1', 'c2'].map((id) => mail(id, {}, 7)),
  ]
  // Fails for 'other' alone, so the call for 'last' shows that the batch went on.
  const save = vi.fn(async ({ id }: { id: string }) => {
    if (id === 'other') throw new Error('内容已被更新。')
    return split
  })
  const progress = vi.fn()
  const results = await publishActivitiesInBatch(rows, save, progress)
  // The second row was built for candidate 2 of 'three' in version 1. After the split it must go
  // to childMailIds[2], which is 'c2', with that child's version and index 0, as the child holds a
  // single activity.
  expect(save.mock.calls.map(([input]) => input)).toMatchObject([
    { id: 'three', expectedVersion: 1, candidateIndex: 0, publish: true },
    { id: 'c2', expectedVersion: 7, candidateIndex: 0 },
    { id: 'other' },
    { id: 'last' },
  ])
  // Results come in the order of the rows, with the failure in third place.
  expect(results.map(({ success, error }) => error ?? success)).toEqual([true, true, '内容已被更新。', true])
  // Progress is told after each row with the results so far, and the failed one counts too.
  expect(progress.mock.calls.map(([some]) => some.length)).toEqual([1, 2, 3, 4])
})
