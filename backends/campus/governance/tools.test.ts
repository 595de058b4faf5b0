/*
 * Exercises the governance tools through admin reads and actions on a test campus with a set
 * clock. Most tests read a record, build an action from its id and version, and then check both
 * the refusal and the accepted call. The default account may use the tools, while a second one
 * shows where rights end or where two people collide. Where a test needs time to pass, it calls
 * later before it reads again.
 */
import { expect, test } from 'vitest'
import type {
  DatasetDetail,
  DatasetItem,
  GovernanceJobDetail,
  GovernanceJobPage,
  HotspotPage,
  LearningSample,
  PreparedImageInfo,
  SimilarityCounter,
} from '../../../contracts/moderation'
import { testCampus } from '../test-campus'

const backend = testCampus('2026-10-12T04:00:00Z')

/**
 * Parsing is left to the caller, because some answers are pictures or CSV and are read as bytes.
 */
async function read<Answer>(path: string, account = 'gu-chen') {
  const answer = await backend.get(`/api/admin/community/${path}`, account)
  return { status: answer.statusCode, bytes: answer.rawPayload, json: () => answer.json() as Answer }
}
const act = (action: string, input: object, account = 'gu-chen') => backend.act(action, input, account)
test('each state of an analysis is there, and one that failed starts anew', async () => {
  const { items } = (await read<GovernanceJobPage>('jobs?status=dead')).json()
  const [job] = items
  for (const status of ['blocked', 'running', 'retry', 'completed', 'cancelled']) {
    // The status is given as the message, so a failure names the state that had no jobs.
    expect((await read<GovernanceJobPage>(`jobs?status=${status}`)).json().total, status).toBeGreaterThan(0)
  }
  const retry = { id: job!.id, expectedVersion: job!.version, reason: '服务已恢复' }
  // The refused account goes first and leaves the job's version as it was, so the same input still
  // passes for the next caller. Sent once more after that, it is a conflict.
  expect((await act('governance.job.retry', retry, 'song-zhiwei')).status).toBe(403)
  expect((await act('governance.job.retry', retry)).status).toBe(200)
  expect((await act('governance.job.retry', retry)).status).toBe(409)
  backend.later()
  const after = (await read<GovernanceJobDetail>(`jobs?id=${job!.id}`)).json()
  // The pattern with one empty object asks for exactly one assessment, whatever it holds.
  expect(after).toMatchObject({ items: [{ status: 'completed', cycle: 2 }], assessments: [{}] })
})

test('a prepared picture agrees with the record of its analysis', async () => {
  const { items } = (await read<GovernanceJobPage>('jobs?status=completed')).json()
  const job = items.find(({ title }) => title.startsWith('周末做月饼'))!
  const { assessments } = (await read<GovernanceJobDetail>(`jobs?id=${job.id}`)).json()
  const [{ contentVersionId, result }] = assessments as [(typeof assessments)[0]]
  const evidence = result.evidence!.find(({ kind }) => kind === 'image')!
  const address = `content-versions/${contentVersionId}/prepared-images/0`
  const info = (await read<PreparedImageInfo>(`${address}/info`)).json()
  // Two digests are compared: the receipt must name the same source picture as the evidence, and
  // further down the bytes that are sent must match the digest of the prepared rendition.
  expect(info.receipt.assetSha256).toBe(evidence.assetSha256)
  const { createHash } = await import('node:crypto')
  const digest = createHash('sha256')
    .update((await read(address)).bytes)
    .digest('hex')
  expect(digest).toBe(info.renditionSha256)
})

test('only what was found to say the same is put into one group', async () => {
  const { items } = (await read<{ items: SimilarityCounter[] }>('similarity?page=1')).json()
  const tickets = items.filter(({ targetId }) => targetId.startsWith('ticket'))
  // The names rely on the order of the list. The first two tickets count as the same, which makes
  // a dayCount of 2; the third differs enough to get a group of its own.
  const [almost, second, first] = tickets as [SimilarityCounter, SimilarityCounter, SimilarityCounter]
  expect([first.groupId === second.groupId, first.dayCount]).toEqual([true, 2])
  const members = [almost, first].map(({ id, version }) => ({ id, version }))
  const merge = { operation: 'merge', members, reason: '同一张票' }
  expect((await act('similarity.regroup', merge)).message).toContain('缺少有效的重复证据')

  // Seat 13 isn't in the right ticket's text, so this pair is refused for its second evidence;
  // with seat 12 it passes. The merge refused above is then accepted with unchanged input, because
  // the review has supplied the proof of a duplicate.
  const pair = {
    leftId: almost.id,
    leftVersion: 1,
    rightId: first.id,
    rightVersion: 1,
    expectedReviewRevision: 0,
    relation: 'duplicate',
    reason: '同一个座位',
    leftEvidence: '5 排 12 座',
    rightEvidence: '5 排 13 座',
    mediaReviewed: true,
  }
  expect((await act('similarity.review', pair)).message).toContain('第二份证据不在原稿中')
  expect((await act('similarity.review', { ...pair, rightEvidence: '5 排 12 座' })).status).toBe(200)
  expect((await act('similarity.regroup', merge)).status).toBe(200)
})

test('a note that many like at once asks for a look, and once is enough', async () => {
  const readers = [...backend.campus.accounts.values()].filter(({ roles }) => roles.includes('student'))
  const note = backend.campus.ofKind('post').find(({ id }) => id === 'post-50')!
  // Existing relations of the note are dropped, so the twelve likes below are the ones that count.
  backend.campus.relations = backend.campus.relations.filter(({ entityId }) => entityId !== note.id)
  for (const { id } of readers.slice(0, 12)) {
    await act('relation.set', { id: note.id, kind: 'like', enabled: true }, id)
  }
  const { items } = (await read<HotspotPage>('hotspots?status=open')).json()
  const found = items.filter(({ targetId }) => targetId === note.id)
  // Exactly one entry at version 1 shows that further likes neither open a second one nor change
  // the first.
  expect(found).toMatchObject([{ status: 'open', version: 1 }])
  const resolve = { id: found[0]!.id, expectedVersion: 1, reason: '正常', outcome: 'no_violation' }
  expect((await act('hotspot.resolve', resolve)).status).toBe(200)
  // The second answer still expects version 1, so it is refused although it comes from a
  // colleague.
  expect((await act('hotspot.resolve', resolve, 'song-zhiwei')).status).toBe(409)
})

test('a dataset that a corrected label has spoilt is not handed out', async () => {
  const { items } = (await read<{ items: DatasetItem[] }>('datasets?page=1')).json()
  const stateOf = async ({ id }: DatasetItem) => (await read<DatasetDetail>(`datasets?id=${id}`)).json()
  const details = await Promise.all(items.map(stateOf))
  // The order matters for the exports below, which go by index. The middle dataset is frozen and
  // yet not exportable, so the status alone doesn't decide: index 1 gives 409 and index 2 gives
  // 200.
  expect(details.map(({ status, exportable }) => [status, exportable])).toEqual([
    ['withdrawn', false],
    ['frozen', false],
    ['frozen', true],
  ])
  const exported = async (index: number) => (await read(`datasets/export?id=${items[index]!.id}`)).status
  expect([await exported(1), await exported(2)]).toEqual([409, 200])
  expect((await read('datasets?page=1', 'song-zhiwei')).status).toBe(403)
  expect(String((await read('samples.csv?page=1')).bytes)).toContain('同一份面三个窗口三个价')
})

/**
 * Each row spoils one field of an otherwise valid input and names a part of the message expected
 * for it.
 */
const refused: [string, object, string][] = [
  ['without its evidence', { evidence: [] }, '选中对应证据'],
  ['unconfirmed', { redactionConfirmed: false }, '请先核对脱敏'],
  ['with a quote of other words', { inputBody: '别的文字' }, '证据与文本不符'],
  ['that a colleague has just checked', { expectedSampleRevision: 7 }, '刚刚有了新版本'],
]
test.each(refused)('a sample %s is not verified', async (_, changes, message) => {
  const { items } = (await read<{ items: LearningSample[] }>('samples?page=1')).json()
  const sample = items.find(({ targetId }) => targetId === 'lesson-2')!
  // The quote covers characters 0 to 4 of the body. The row with other words has a body of four
  // characters too, so the range still fits and the wording alone is at fault.
  const quote = sample.sourceInput.body.slice(0, 4)
  const input = {
    id: sample.targetId,
    labelRecordId: sample.recordId,
    expectedLabelRevision: sample.labelRevision,
    expectedSampleRevision: 0,
    status: 'verified',
    note: '核对',
    inputTitle: sample.sourceInput.title,
    inputBody: sample.sourceInput.body,
    explanation: '攻击他人。',
    redactionConfirmed: true,
    evidence: [{ field: 'body', start: 0, end: 4, quote, sourceStart: 0, sourceEnd: 4, sourceQuote: quote }],
  }
  expect((await act('content.sample.verify', { ...input, ...changes })).message).toContain(message)
  // The untouched input still expects sample revision 0, so this also proves that the refused
  // attempt left no revision behind.
  expect((await act('content.sample.verify', input)).status).toBe(200)
})
