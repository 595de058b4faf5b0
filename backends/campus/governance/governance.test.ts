/*
 * Exercises moderation from the outside: notes are written and decided through actions, and the
 * results are read back from the admin paths, with a few looks straight into the campus. The
 * helpers at the top act as a reviewer unless another account is given. Several expectations need
 * each test to start from a fresh campus and clock: the edit test finds exactly two cases with the
 * shared title, and the spreadsheet test expects noon although earlier tests moved the time.
 */
import { expect, test } from 'vitest'
import type {
  CaseDetail,
  CaseQueuePage,
  ContentVersionPage,
  ModerationQueuePage,
  ModerationRecordPage,
} from '../../../contracts/moderation'
import { testCampus } from '../test-campus'

/**
 * Noon in UTC+8, which the spreadsheet test relies on.
 */
const backend = testCampus('2026-10-12T04:00:00Z')
const { later } = backend

/**
 * The body is parsed only when called, so answers that aren't JSON, such as a picture or the CSV,
 * can be read as text.
 */
async function read<Answer>(path: string, account = 'song-zhiwei') {
  const answer = await backend.get(`/api/admin/community/${path}`, account)
  return { status: answer.statusCode, text: answer.body, body: answer.json as () => Answer }
}
const act = (action: string, input: object, account = 'song-zhiwei') => backend.act(action, input, account)
/**
 * Its bytes spell "one", so a test can recognise the picture when it is served again.
 */
const picture = `data:image/png;base64,${Buffer.from('one').toString('base64')}`
/**
 * The picture alone keeps these words from being approved, since analyse lists image:0 as unseen.
 * Tests that want a verdict by the rules pass an empty images list.
 */
const words = { title: '湖边', body: '今天有风。', board: '校园', images: [picture], videoId: null }
const write = async (changes: object = {}) =>
  (await act('post.create', { ...words, ...changes }, 'lu-zhou')).id
const statusOf = (id: string) => backend.campus.entities.get(id)?.data.status
const casesOf = async (query = 'status=open', account?: string) =>
  (await read<CaseQueuePage>(`cases?${query}`, account)).body()
const recordsOf = async (id: string) =>
  (await read<ModerationRecordPage>(`moderation-records?targetId=${id}`)).body().items
/**
 * Spread into verdicts that hide something, because these are refused without a main reason.
 */
const violation = {
  primaryReasonTag: 'HATE_HARASSMENT',
  reasonTags: ['HATE_HARASSMENT'],
  reasonDetail: '',
  reasonTaxonomyVersion: '2026-11',
}

/**
 * Both ways of deciding run through the same test, so they must leave the same traces.
 */
const desks: [desk: string, decide: (id: string) => Promise<{ status: number }>][] = [
  [
    'the queue',
    (id) =>
      act('content.review', { id, expectedVersion: 1, status: 'hidden', reason: '辱骂。', ...violation }),
  ],
  [
    'a case',
    async (id) => {
      // This desk goes by the id of the case, not of the note, so the case is found by its title.
      const found = (await casesOf('status=all')).items.find(({ title }) => title === words.title)!
      await act('case.claim', { id: found.id, expectedVersion: 1, operation: 'claim' })
      const [claimed] = (await read<CaseDetail>(`cases?id=${found.id}`)).body().items
      // The claim raised the case from version 1 to 2, and its token has to come back with the
      // decision.
      const verdict = { expectedVersion: 2, leaseToken: claimed!.lease!.token, mediaReviewed: true }
      expect(id).toBeTruthy()
      return act('case.decide', {
        id: found.id,
        ...verdict,
        status: 'hidden',
        reason: '辱骂。',
        ...violation,
      })
    },
  ],
]

test.each(desks)(
  'a decision at %s closes the case, keeps a record and tells the author',
  async (_, decide) => {
    const id = await write()
    expect((await decide(id)).status).toBe(200)
    expect(statusOf(id)).toBe('hidden')
    const resolved = (await casesOf('status=resolved')).items.find(({ title }) => title === words.title)
    expect(resolved).toMatchObject({ status: 'resolved', resolvedByName: '宋知微' })
    // Matching against an array also fixes its length: exactly one record, and below exactly one
    // notice.
    expect(await recordsOf(id)).toMatchObject([
      { disposition: 'violation', reasonTags: ['HATE_HARASSMENT'], contentVersion: 1, mediaCount: 1 },
    ])
    const notices = backend.campus.notifications.filter(({ entityId }) => entityId === id)
    expect(notices).toMatchObject([{ accountId: 'lu-zhou', event: 'post.reviewed' }])
  },
)

test('what is deleted stays in the queue with its words and pictures', async () => {
  const id = await write()
  await act('post.delete', { id }, 'lu-zhou')
  const { items } = (await read<ModerationQueuePage>('moderation?status=deleted')).body()
  const found = items.find((item) => item.id === id)!
  expect(found).toMatchObject({ title: words.title, status: 'deleted' })
  // The link is a full path, and read puts the prefix in front again.
  const image = await read(found.images![0]!.replace('/api/admin/community/', ''))
  expect([image.status, image.text]).toEqual([200, 'one'])
  // The author deleted it, so it isn't recorded as a violation.
  expect((await recordsOf(id))[0]!.disposition).toBe('author_deleted')
})

test('words that are clearly against the rules never appear; doubts wait for a person', async () => {
  const clear = await write({ images: [], body: '充值返双倍，稳赚不赔。' })
  const warning = await write({ images: [], body: '提醒：有人发充值返双倍，别信。' })
  const plain = await write({ images: [] })
  // The verdicts are expected once time has passed and a request has come in, not at the moment of
  // writing.
  later()
  await read('cases')
  expect([clear, warning, plain].map(statusOf)).toEqual(['hidden', 'pending', 'visible'])
  expect(await recordsOf(clear)).toMatchObject([{ sourceAction: 'content.ai.review' }])
})

test('two people who claim one case at once: the second is told; a claim that ran out decides nothing', async () => {
  await write()
  const { items } = await casesOf('status=all')
  const { id, version } = items.find(({ title }) => title === words.title)!
  const claim = { id, expectedVersion: version, operation: 'claim' }
  expect((await act('case.claim', claim)).status).toBe(200)
  expect((await act('case.claim', claim, 'gu-chen')).status).toBe(409)
  const [mine] = (await read<CaseDetail>(`cases?id=${id}`)).body().items
  const [theirs] = (await read<CaseDetail>(`cases?id=${id}`, 'gu-chen')).body().items
  // Both reviewers see that there is a lease, but only its holder gets the token.
  expect([Boolean(mine!.lease!.token), theirs!.lease!.token]).toEqual([true, undefined])

  // Eleven minutes outlast the lease, so the right token and version no longer help.
  later(11 * 60_000)
  const verdict = {
    id,
    expectedVersion: 2,
    leaseToken: mine!.lease!.token,
    status: 'visible',
    reason: '正常。',
  }
  expect((await act('case.decide', { ...verdict, mediaReviewed: true })).status).toBe(409)
  // A lease that runs out doesn't raise the version, so the colleague still claims at 2.
  expect((await act('case.claim', { ...claim, expectedVersion: 2 }, 'gu-chen')).status).toBe(200)
})

test('an edit takes the place of what waited, and every version stays to be read', async () => {
  const id = await write()
  await act('post.update', { ...words, body: '今天没有风。', id, version: 1 }, 'lu-zhou')
  const all = (await casesOf('status=all')).items.filter(({ title }) => title === words.title)
  // Sorted because the order of the cases isn't what is tested here.
  expect(all.map(({ status }) => status).sort()).toEqual(['superseded', 'waiting_human'])
  const { items } = (await read<ContentVersionPage>(`content-versions?targetId=${id}`)).body()
  expect(items.map(({ body, contentRevision }) => [contentRevision, body])).toEqual([
    [2, '今天没有风。'],
    [1, '今天有风。'],
  ])
})

test('whoever decides on what a colleague has just decided is stopped', async () => {
  const id = await write()
  // Both must have been shown the note first: checkUndecided stops only someone for whom a state
  // was remembered.
  for (const account of ['song-zhiwei', 'gu-chen']) await read('moderation?page=2', account)
  const verdict = { id, expectedVersion: 1, reason: '正常。' }
  expect((await act('content.review', { ...verdict, status: 'visible' })).status).toBe(200)
  const second = { ...verdict, status: 'hidden', ...violation }
  expect((await act('content.review', second, 'gu-chen')).status).toBe(409)
  // Looks at the new state before trying again. The version stays 1, since deciding leaves the
  // version of the note alone.
  await read('moderation?status=visible', 'gu-chen')
  expect((await act('content.review', second, 'gu-chen')).status).toBe(200)
})

const missing: [string, object, string][] = [
  ['no rule', {}, '请选择主要原因'],
  [
    'a rule that needs its facts',
    { primaryReasonTag: 'PRIVACY', reasonTags: ['PRIVACY'], reasonDetail: '号码' },
    '至少十个字符',
  ],
  ['an unknown rule', { primaryReasonTag: 'OLD', reasonTags: ['OLD'] }, '请选择主要原因'],
]
// These are refused with 400 for what they lack, unlike the 409 for a state that has moved on.
test.each(missing)('a violation with %s is refused', async (_, tags, message) => {
  const id = await write()
  const answer = await act('content.review', {
    id,
    expectedVersion: 1,
    status: 'hidden',
    reason: '违规',
    ...tags,
  })
  expect(answer).toMatchObject({ status: 400, message: expect.stringContaining(message) })
})

test('labels of a record are revised, and an old decision gets its first', async () => {
  // Comes with the campus: a hidden note whose history holds a decision but which has no record
  // yet.
  const [old] = (await read<ModerationQueuePage>('moderation?status=hidden&unlabeled=true')).body().items
  const [decision] = old!.history!
  expect(await recordsOf(old!.id)).toEqual([])
  const input = { id: old!.id, sourceAuditId: decision!.id, disposition: 'violation', reason: '安全细节。' }
  // Revision 0 stands for no labels so far. The first update makes it 1, so sending the same input
  // again is a conflict.
  const first = { ...input, expectedLabelRevision: 0, changeNote: '补标', ...violation }
  expect((await act('content.reason.update', first)).status).toBe(200)
  expect((await act('content.reason.update', first)).status).toBe(409)
  expect(await recordsOf(old!.id)).toMatchObject([{ labelRevision: 1, revisions: [{ changeNote: '补标' }] }])
  expect(statusOf(old!.id)).toBe('hidden')
})

test('the table of records opens in a spreadsheet, and nothing in it is worked out', async () => {
  // A spreadsheet would take a leading equals sign for a formula; the apostrophe expected below
  // keeps it text.
  const id = await write({ title: '=1+1' })
  await act('content.review', { id, expectedVersion: 1, status: 'visible', reason: '' })
  const { text } = await read(`moderation-records.csv?targetId=${id}`)
  expect(text).toContain(`"'=1+1"`)
  expect(text).toContain('"2026-10-12 12:00:00","审核通过"')
  // The byte order mark lets spreadsheets recognise UTF-8, which the Chinese text needs.
  expect(text.charCodeAt(0)).toBe(0xfeff)
})

test('operators read the desk, and decide nothing', async () => {
  expect((await read('moderation', 'he-qing')).status).toBe(200)
  // An ordinary author can't even read the desk, while the operator above can.
  expect((await read('moderation', 'lu-zhou')).status).toBe(403)
  const verdict = { id: await write(), expectedVersion: 1, status: 'visible', reason: '' }
  expect((await act('content.review', verdict, 'he-qing')).status).toBe(403)
})
