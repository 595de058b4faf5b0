/*
 * Drives a test campus through its workspace read and its commands, and checks what each role
 * finds there and what a command leaves behind. `look` reads the workspace as an account and `act`
 * sends a command as one; their answers are then compared with the entities and notifications in
 * `backend.campus`. Several tests reach the same state by two routes, pin the result of the first
 * and hold the second to it.
 */
import { expect, test } from 'vitest'
import type { WorkspaceSnapshot } from '../../contracts/workspace'
import { testCampus } from './test-campus'

/**
 * Noon of 12 October in UTC+8, so the slots of 20 and 21 October used below lie in the future.
 */
const backend = testCampus('2026-10-12T04:00:00Z')

/**
 * A refused read is not thrown but returned with its `code`, and may then lack `entities`; the
 * helpers below fall back to an empty list for that case.
 */
async function look(account: string, scope = '') {
  const answer = await backend.get(`/api/workspace${scope}`, account)
  return answer.json() as WorkspaceSnapshot & { code?: string }
}
const act = (account: string, action: string, input: object) => backend.act(action, input, account)
const kindsIn = ({ entities = [] }: WorkspaceSnapshot) => new Set(entities.map(({ kind }) => kind))
const find = ({ entities = [] }: WorkspaceSnapshot, id: string) => entities.find((one) => one.id === id)
/**
 * Keeps the order of `campus.notifications`, so `at(-1)` gives the last notice of that account.
 */
const noticesOf = (id: string) =>
  backend.campus.notifications.flatMap(({ accountId, body }) => (accountId === id ? [body] : []))

const forOperators = ['knowledge', 'feedback']
const forReviewers = ['report', 'certification']
test.each([
  {
    account: 'lin-yushi',
    sees: ['comment', 'answer', 'message'],
    lacks: [...forOperators, 'draft', 'submission'],
  },
  { account: 'zhou-heming', sees: ['coffeeBooking'], lacks: [...forOperators, ...forReviewers] },
  { account: 'he-qing', sees: [...forOperators, 'coffeeBooking', 'mail'], lacks: forReviewers },
  { account: 'song-zhiwei', sees: forReviewers, lacks: [...forOperators, 'coffeeBooking'] },
  { account: 'gu-chen', sees: [...forOperators, ...forReviewers, 'coffeeBooking'], lacks: [] },
])('$account finds $sees', async ({ account, sees, lacks }) => {
  const workspace = await look(account)
  const kinds = kindsIn(workspace)
  // Both lists are compared at once, so a failure names the kinds that are missing as well as
  // those that should not be there.
  expect([sees.filter((kind) => !kinds.has(kind)), lacks.filter((kind) => kinds.has(kind))]).toEqual([[], []])
  expect(Boolean(workspace.audit)).toBe(account === 'gu-chen')
  // One person shown with roles is enough to fail this for anybody but gu-chen.
  expect(workspace.people!.some(({ roles }) => roles)).toBe(account === 'gu-chen')
})

test('reviewers find what waits, is hidden or was reported; the app itself stays lean', async () => {
  const review = await look('song-zhiwei')
  // The set holds one entry per status found, so it fails both when one of the three is missing
  // and when an unexpected one turns up.
  const statuses = new Set(review.entities!.flatMap(({ kind, data }) => (kind === 'post' ? data.status : [])))
  expect(statuses).toEqual(new Set(['visible', 'pending', 'hidden']))
  expect(find(review, 'room-hidden')).toBeDefined()
  // The same room as above, read by a student: it exists, but its hidden state keeps it from this
  // account.
  expect(find(await look('lu-zhou'), 'room-hidden')).toBeUndefined()

  // Read by the same reviewer as before, so what is missing now is due to the scope and not to the
  // role.
  const lean = await look('song-zhiwei', '?scope=app')
  expect(['comment', 'report', 'knowledge'].some((kind) => kindsIn(lean).has(kind))).toBe(false)
  expect(lean.entities!.some(({ kind, data }) => kind === 'post' && data.status === 'hidden')).toBe(false)
  expect([lean.audit, lean.sportsDashboard]).toEqual([undefined, undefined])
  // An account without a name gets a code to act on.
  expect((await look('newcomer')).code).toBe('ACCOUNT_NAME_REQUIRED')
})

test('when nothing has happened, the next read is the same', async () => {
  const { clock } = backend.campus
  for (const account of ['gu-chen', 'shen-zhiyao']) {
    const before = await look(account)
    // Half a minute passes between the two reads. The whole snapshots are compared, so a value in
    // them that merely follows the clock would fail here.
    clock.set(clock.now() + 30_000)
    expect(await look(account)).toEqual(before)
  }
})

/**
 * The start is 10:00 in UTC+8, which the last test uses to write the same moment in another way.
 */
const slot = {
  startAt: '2026-10-20T02:00:00Z',
  endAt: '2026-10-20T03:00:00Z',
  location: '湖心亭',
  capacity: 2,
}
/**
 * Has no `capacity`; the cases below add one outside the range of 2 to 30.
 */
const room = {
  type: 'study',
  title: '一起复习',
  body: '',
  time: '周六',
  place: 'B204',
  details: {},
  cover: '',
}
/**
 * The student number, the year of graduation and the evidence are left for each use to add.
 */
const alumnus = {
  city: '杭州',
  direction: '升学',
  experience: '读博',
  topics: '申请',
  bio: '',
  major: '环境',
}
const letter = { messageId: 'a', subject: 'b', sender: 'c', body: 'd' }
// The last column is the whole message, which has to name the field or the step to take. Several
// inputs sit just past a limit: capacity 1 against 2, 301 characters against 300, 6 stars against
// 5. A slot that ends when it starts is refused as well. The picture has 7,000,001 base64
// characters, which stand for about 5.25 million bytes and so exceed 5 MB.
test.each<[account: string, action: string, input: object, says: string]>([
  ['lin-yushi', 'room.create', { ...room, capacity: 1 }, '“人数”至少为 2，请修改后再试。'],
  ['lin-yushi', 'room.create', { ...room, capacity: 400 }, '“人数”最多为 30，请修改后再试。'],
  [
    'lin-yushi',
    'comment.create',
    { postId: 'post-03', body: '好'.repeat(301) },
    '“内容”最多 300 个字，请缩短后再试。',
  ],
  ['lin-yushi', 'knowledge.ask', { question: ' ' }, '请填写“问题”。'],
  ['lin-yushi', 'feedback.create', { answerId: 'nowhere', reason: '不对' }, '内容不存在或已经删除。'],
  [
    'lin-yushi',
    'room.review',
    { id: 'room-dumplings', targetId: 'tang-yinuo', stars: 6, comment: '' },
    '“星级”最多为 5，请修改后再试。',
  ],
  [
    'xu-anran',
    'alumni.apply',
    { ...alumnus, studentNumber: '1', graduationYear: 3, evidence: '证书' },
    '“毕业年份”至少为 2005，请修改后再试。',
  ],
  [
    'he-qing',
    'coffee.slot.create',
    { ...slot, teacherId: 'lin-yushi' },
    '只有教师可以开放交流时段，请选择一位教师。',
  ],
  ['zhou-heming', 'coffee.slot.create', { ...slot, teacherId: 'shen-zhiyao' }, '内容不存在或已经删除。'],
  ['zhou-heming', 'coffee.slot.create', { ...slot, endAt: slot.startAt }, '请填写未来有效起止时间。'],
  [
    'he-qing',
    'mail.import',
    { ...letter, cover: `data:image/png;base64,${'A'.repeat(7_000_001)}` },
    '图片过大，请换一张不超过 5 MB 的图片。',
  ],
  [
    'gu-chen',
    'account.update',
    { id: 'gu-chen', status: 'active', roles: [], reason: '试试' },
    '不能调整自己的账号，请由另一位超级管理员处理。',
  ],
  [
    'song-zhiwei',
    'room.moderate',
    { id: 'room-pier', decision: 'remove', memberId: '', reason: '骚扰' },
    '请填写要移除的成员的账号标识。',
  ],
  [
    'he-qing',
    'mail.correct',
    { id: 'a', title: 'b', description: '', startAt: '下周三', endAt: '', location: '', reason: 'c' },
    '请把时间写成“2026-10-14 19:00”这样。',
  ],
  [
    'song-zhiwei',
    'organization.review',
    { id: 'club-drones', approve: false },
    '驳回或撤销入驻必须填写原因。',
  ],
])('%s: %s is refused with what to change', async (account, action, input, says) => {
  const { status, message } = await act(account, action, input)
  // Status and message are compared together, so a command that wrongly succeeds shows its message
  // in the failure too.
  expect([status >= 400, message]).toEqual([true, says])
})

const tags = { primaryReasonTag: 'HATE_HARASSMENT', reasonTags: ['HATE_HARASSMENT'], reasonDetail: '' }
test('a report that is upheld does what the review does, and its reporter hears of it', async () => {
  const { campus } = backend
  // The first note is hidden by a direct review, the second through a report; both have to end in
  // the same state.
  const [reviewed, reported] = ['post-20', 'post-21'].map((id) => campus.find(id, 'post'))
  const reason = '攻击同学'
  // `expectedVersion` belongs to the note in `content.review`, but to the report in
  // `report.decide`, where the version of the note goes into `expectedTargetVersion`.
  const by = { expectedVersion: 1, reason, ...tags }
  await act('song-zhiwei', 'content.review', { id: reviewed!.id, status: 'hidden', ...by })

  const { id } = await act('fang-lan', 'report.create', { id: reported!.id, reason: '人身攻击' })
  expect(id).toBe('') // alumni who aren't certified take no part
  const report = await act('gu-chen', 'report.create', { id: reported!.id, reason: '人身攻击' })
  // The reported note is at version 1, so 7 has to give a conflict and leave it visible. The same
  // input with 1 then goes through, which shows that nothing else was in the way.
  const stale = { id: report.id, upheld: true, expectedTargetVersion: 7, ...by }
  expect((await act('song-zhiwei', 'report.decide', stale)).status).toBe(409)
  expect(reported!.data.status).toBe('visible')
  await act('song-zhiwei', 'report.decide', { ...stale, expectedTargetVersion: 1 })

  const outcomes = [reviewed!, reported!].map(({ id, ownerId, data }) => {
    // A note can have several decisions; the last one is that of this test.
    const record = campus.ofKind('contentDecision').findLast(({ data }) => data.targetId === id)!.data
    // The notice must carry the title and end in the reason, the form that `decide` gives it:
    // `你的笔记《…》已下架：攻击同学`.
    const told = noticesOf(ownerId).some((body) => body.includes(data.title) && body.endsWith(reason))
    return [data.status, record.outcome, record.primaryReasonTag, record.disposition, told]
  })
  expect(outcomes[0]).toEqual(['hidden', 'hidden', 'HATE_HARASSMENT', 'violation', true])
  // The first outcome is pinned above; comparing the two alone would also pass if both were wrong
  // in the same way.
  expect(outcomes[1]).toEqual(outcomes[0])
  expect(noticesOf('gu-chen').at(-1)).toContain(`举报成立，内容已处理：${reason}`)
  const mine = await backend.get('/api/community/social?list=reports', 'gu-chen')
  // The reason given by the reviewer comes back to the reporter as the `resolution`.
  expect(mine.json().reports).toMatchObject([{ status: 'upheld', resolution: reason }])
})

test('a team can be reported; that hides it like a measure of the reviewers', async () => {
  const { campus } = backend
  const { id } = await act('tang-yinuo', 'report.create', { id: 'room-pier', reason: '收费不明' })
  // The report of a team holds no version of its target, so the decision below gets by without
  // `expectedTargetVersion`.
  expect(campus.find(id, 'report').data.targetVersion).toBeUndefined()
  const decision = { id, upheld: true, expectedVersion: 1, reason: '属实' }
  expect((await act('song-zhiwei', 'report.decide', decision)).status).toBe(200)
  const { data, ownerId } = campus.find('room-pier', 'room')
  // A team is hidden by its `visibility`, where a note has a `status`.
  expect(data.visibility).toBe('hidden')
  expect(noticesOf(ownerId).at(-1)).toContain('已被下架：属实')
  const restore = { id: 'room-pier', decision: 'restore', reason: '已改正' }
  expect((await act('song-zhiwei', 'room.moderate', restore)).status).toBe(200)
  // The member to remove is the owner, which is refused as a conflict although the team has been
  // restored by now.
  const remove = { ...restore, decision: 'remove', memberId: ownerId }
  expect((await act('song-zhiwei', 'room.moderate', remove)).status).toBe(409)
})

test('the mail list of the console changes an activity as its own page does', async () => {
  const { campus } = backend
  const shown = campus.ofKind('activity').filter(({ data }) => data.mailId && data.status === 'published')
  // Needs two published activities that came from a mail; with fewer, the next line throws.
  const [one, other] = shown as [(typeof shown)[0], (typeof shown)[0]]
  const mails = [one, other].map(({ data }) => campus.find(data.mailId!, 'mail'))
  const reason = '场地临时关闭'
  // The direct route names the versions of both the activity and its mail, so they are read before
  // either command runs.
  const versions = { expectedVersion: one.version, expectedMailVersion: mails[0]!.version }
  await act('he-qing', 'activity.admin.visibility', { id: one.id, publish: false, reason, ...versions })
  await act('he-qing', 'mail.visibility', { id: mails[1]!.id, publish: false, reason })
  // `one` and `other` are not looked up again after the commands, so the test counts on these very
  // objects showing the change.
  const stateOf = ({ data: { status, visibility, adminHidden } }: typeof one) => [
    status,
    visibility,
    adminHidden,
  ]
  expect(stateOf(one)).toEqual(['hidden', 'hidden', true])
  expect(stateOf(other)).toEqual(stateOf(one))

  // The times name no zone. They are read as UTC+8, so `2026-10-20 19:00` is stored as
  // `2026-10-20T19:00:00+08:00`.
  const words = {
    title: '湖边夜谈',
    description: '带上杯子',
    startAt: '2026-10-20 19:00',
    endAt: '',
    location: '湖心亭',
  }
  const whole = { ...words, host: '', conditions: '', reason }
  // The version of the mail is read anew here, since the commands above may have raised it.
  const edit = { id: mails[0]!.id, candidateIndex: 0, expectedVersion: mails[0]!.version }
  expect((await act('he-qing', 'mail.edit', { ...whole, ...edit })).status).toBe(200)
  expect((await act('he-qing', 'mail.correct', { ...words, id: mails[1]!.id, reason })).status).toBe(200)
  const wordsOf = ({ data }: typeof one) => [data.title, data.startAt, data.location, data.host]
  expect(wordsOf(one)).toEqual(['湖边夜谈', '2026-10-20T19:00:00+08:00', '湖心亭', ''])
  // `mail.correct` is given no `host`, yet has to leave the same empty one as `mail.edit`, which
  // is sent it.
  expect(wordsOf(other)).toEqual(wordsOf(one))
})

test('what operators publish is among the sources of an answer, and a complaint about it reaches them', async () => {
  const entry = {
    title: '夜间自习室',
    body: 'B 座一层通宵开放。',
    keywords: '自习室，通宵',
    source: '教务处',
  }
  const { id } = await act('he-qing', 'knowledge.save', { ...entry, status: 'draft' })
  // Each call creates a new answer, so the second one can draw on what was published after the
  // first.
  const ask = async () => {
    const answer = await act('lin-yushi', 'knowledge.ask', { question: '哪里有通宵自习室？' })
    return backend.campus.find(answer.id, 'answer')
  }
  // The entry is still a draft and must not be used, although its keywords fit the question.
  expect((await ask()).data.sources).toEqual([])
  // Sending the `id` changes the draft itself instead of adding a second entry.
  await act('he-qing', 'knowledge.save', { ...entry, id, status: 'published' })
  const answer = await ask()
  expect(answer.data).toMatchObject({ sources: [{ title: entry.title, source: entry.source }] })
  expect(answer.data.conversationId).toBeUndefined()

  const complaint = await act('lin-yushi', 'feedback.create', { answerId: answer.id, reason: '已经关门了' })
  // The complaint carries the text of the answer along, so operators can judge it from their own
  // workspace.
  expect(find(await look('he-qing'), complaint.id)?.data).toMatchObject({
    status: 'pending',
    snapshot: { body: answer.data.body },
  })
})

test('a club that is approved stands in the directory until operators take it off', async () => {
  const club = { name: '纸飞机社', description: '折到能飞过湖', category: '其他类', contact: 'B 座 101' }
  const { id } = await act('lin-yushi', 'organization.apply', club)
  // Asked as another student in the app's scope, so it tells what the public directory shows and
  // not what the applicant sees.
  const isListed = async () => find(await look('lu-zhou', '?scope=app'), id) !== undefined
  // Before the approval the club is missing from the directory but already there for the reviewer
  // who has to decide.
  expect([await isListed(), find(await look('song-zhiwei'), id) !== undefined]).toEqual([false, true])
  await act('song-zhiwei', 'organization.review', { id, approve: true })
  expect(await isListed()).toBe(true)
  const { description, contact } = club
  const update = { id, description, contact, visibility: 'hidden', reason: '休整' }
  await act('he-qing', 'organization.update', update)
  // Taking a club off hides it from the directory only; operators still find it.
  expect([await isListed(), find(await look('he-qing'), id) !== undefined]).toEqual([false, true])
})

test('duties and states of an account change together, and staff have to lose their duties first', async () => {
  const update = (roles: string[], status = 'active') =>
    act('gu-chen', 'account.update', { id: 'guest', status, roles, reason: '试用', role_student: true })
  expect((await update(['student', 'operator'])).status).toBe(200)
  expect(kindsIn(await look('guest')).has('knowledge')).toBe(true)
  // Refused while the account is an operator. The next update takes that duty away, after which
  // the same state is accepted.
  expect((await update(['student', 'operator'], 'muted')).status).toBe(403)
  await update(['student'])
  expect((await update(['student'], 'muted')).status).toBe(200)
  const comment = await act('guest', 'comment.create', { postId: 'post-03', body: '你好' })
  expect(comment.message).toContain('禁言')
})

test('applications may come without pictures, and an operator moves a booking for its teacher', async () => {
  const { campus } = backend
  const { id } = await act('lu-zhou', 'certification.apply', {
    kind: 'student',
    organization: '信息工程学院',
    note: '大三',
  })
  expect(campus.find(id, 'certification').data).toMatchObject({ proofCount: 0, status: 'pending' })
  const profile = await act('lu-zhou', 'alumni.apply', {
    ...alumnus,
    studentNumber: '1',
    graduationYear: 2020,
    evidence: '证书编号',
  })
  // The application itself has no name, yet the profile holds one.
  expect(campus.find(profile.id, 'alumniProfile').data.name).toBe('陆舟')

  const teacherId = 'zhou-heming'
  const from = await act('he-qing', 'coffee.slot.create', { ...slot, teacherId })
  const next = await act('he-qing', 'coffee.slot.create', {
    ...slot,
    startAt: '2026-10-21T02:00:00Z',
    endAt: '2026-10-21T03:00:00Z',
    teacherId,
  })
  const booking = await act('lin-yushi', 'coffee.book', { slotId: from.id, topic: '选题' })
  const later = { id: from.id, ...slot, startAt: '2026-10-20T02:30:00Z' }
  // Once somebody has booked, the slot can't start half an hour later.
  expect((await act('he-qing', 'coffee.slot.update', later)).message).toContain('不能更改时间和地点')
  // 10:00+08:00 is 02:00Z, the start the slot already has. Times have to be compared as moments
  // and not as text, or this would be refused; the capacity may still rise from 2 to 3.
  const same = { id: from.id, ...slot, startAt: '2026-10-20T10:00+08:00', capacity: 3 }
  expect((await act('he-qing', 'coffee.slot.update', same)).status).toBe(200)
  const move = { id: booking.id, slotId: next.id, reason: '老师出差' }
  expect((await act('he-qing', 'coffee.move', move)).status).toBe(200)
  // The move is put to the student who booked, and it is she who accepts it.
  expect((await act('lin-yushi', 'coffee.answer', { id: booking.id, accept: true })).status).toBe(200)
  expect(campus.find(booking.id, 'coffeeBooking').data.slotId).toBe(next.id)
})
