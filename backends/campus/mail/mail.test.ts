/*
 * Follows school mail from import to shown activity, with the rules on the way: who sees what,
 * splitting, corrections, files, and versions that refuse stale changes. Actions and reads go
 * through the backend's addresses, while mail, activity and activityOfMail look straight into the
 * stored data to see what an action left behind. Where work is done with a delay, a test calls
 * later and reads the workspace before it checks the outcome.
 */
import { expect, test } from 'vitest'
import type { Activity } from '../../../contracts/activities'
import type { SchoolMailRecord } from '../../../contracts/school-mail'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { testCampus } from '../test-campus'

const backend = testCampus('2026-10-14T04:00:00Z')

const student = 'lin-yushi'
const read = backend.get
const act = (action: string, input: object, account = 'he-qing') => backend.act(action, input, account)
async function entities(scope = 'mail', account = 'he-qing'): Promise<WorkspaceEntity[]> {
  return (await read(`/api/workspace?scope=${scope}`, account)).json().entities
}
const mail = (id: string) => backend.campus.find(id, 'mail')
const activity = (id: string) => backend.campus.find(id, 'activity')
/**
 * Gives undefined as long as nothing was made of the mail, which several tests check for.
 */
const activityOfMail = (mailId: string) =>
  backend.campus.ofKind('activity').find(({ data }) => data.mailId === mailId)
/**
 * The version is read at the moment of the call. An input built once with it goes stale after the
 * first accepted change, and the tests use that to provoke a 409.
 */
const seen = (id: string) => ({ id, expectedVersion: mail(id).version })
const reason = '核对过了'

test('staff find mails and what isn’t shown in their own scopes, students only what is theirs or shown', async () => {
  const kinds = async (scope: string, account: string) =>
    new Set((await entities(scope, account)).map(({ kind }) => kind))
  const ids = async (scope: string, account: string) => (await entities(scope, account)).map(({ id }) => id)

  const records = (await entities()).filter(({ kind }) => kind === 'mail')
  // The lower bound keeps the loop from passing on an empty list.
  expect(records.length).toBeGreaterThanOrEqual(40)
  for (const { id } of records) {
    const poster = await read(`/api/activity-mail/records/${id}/poster?candidate=0&v=1`, 'song-zhiwei')
    // The id stands on both sides so that a failure names the mail.
    expect([id, poster.statusCode]).toEqual([id, 200])
  }
  expect(await kinds('mail', 'song-zhiwei')).toContain('mailWorker')
  expect(await kinds('app', 'he-qing')).not.toContain('mail')
  expect(await kinds('mail', student)).not.toContain('mail')
  // One activity that isn't public, seen three ways: staff meet it in the mail scope and not in
  // their app scope, while the student has it in the app.
  expect(await ids('mail', 'song-zhiwei')).toContain('poster-review')
  expect(await ids('app', 'song-zhiwei')).not.toContain('poster-review')
  expect(await ids('app', student)).toContain('poster-review')

  // The list carries a shortened activity and says so with detailDeferred; the original body comes
  // with the single activity.
  const [shown] = (await entities('app', student)).filter(({ id }) => id === 'lamp-drama')
  expect(shown!.data).toMatchObject({
    detailDeferred: true,
    description: expect.stringContaining('四个守夜的人'),
  })
  expect(shown!.data).not.toHaveProperty('mailOriginalBody')
  const whole = (await read('/api/activity/lamp-drama', student)).json().activity.data as Activity
  expect(whole.mailOriginalBody).toContain('各位同学')

  const input = { ...seen('mail-next-5'), candidateIndex: 0, publish: true, reason }
  // This account could read mails and posters above, but reading doesn't include the right to
  // publish.
  expect((await act('mail.candidate.visibility', input, 'song-zhiwei')).status).toBe(403)
})

test('the first of three that is shown splits its mail, and the others go on with their own', async () => {
  const id = 'mail-three-evenings'
  const show = (mailId: string, candidateIndex: number, expectedVersion = mail(mailId).version) =>
    act('mail.candidate.visibility', { id: mailId, expectedVersion, candidateIndex, publish: true, reason })
  // The third candidate is edited before the split, so that its new place has to travel into the
  // child mail. contentType is left out because the rest is sent back as input.
  const { contentType: _, ...fields } = mail(id).data.candidates![2]!
  await act('mail.edit', { ...fields, ...seen(id), candidateIndex: 2, location: '南草坪', reason })
  const before = mail(id).version

  // The refusal for an ended activity must come before the split, so the mail is still unresolved
  // afterwards.
  expect((await show(id, 0)).status).toBe(409) // it is over
  expect(mail(id).data.resolvedAs).toBeUndefined()
  expect((await show(id, 1)).status).toBe(200)
  const { resolvedAs, childMailIds = [] } = mail(id).data
  expect([resolvedAs, childMailIds.map((child) => mail(child).data.record.fields.title)]).toEqual([
    'split',
    ['木版年画体验', '灯笼骨架工作坊', '湖边放灯'],
  ])
  // The version from before the split no longer fits. The third activity is now candidate 0 of its
  // own mail, as the next call shows.
  expect((await show(id, 2, before)).status).toBe(409)
  expect((await show(childMailIds[2]!, 0)).status).toBe(200)
  expect(childMailIds.map((child) => activityOfMail(child)?.data.title)).toEqual([
    undefined,
    '灯笼骨架工作坊',
    '湖边放灯',
  ])
  // The edit made before the split has arrived, and an edited activity no longer offers the
  // original body.
  expect(activityOfMail(childMailIds[2]!)?.data).toMatchObject({
    location: '南草坪',
    mailOriginalBody: undefined,
  })
})

test('an edit reaches the activity, keeps a bare end, and never covers a colleague’s', async () => {
  const id = 'mail-lake-sketches'
  const { contentType: _, ...fields } = mail(id).data.record.fields
  const input = { ...fields, ...seen(id), candidateIndex: 0, title: '湖边写生展（加场）', reason }
  // Someone has to take part, or there would be nobody to notify of the new time.
  backend.campus.setRelation({ accountId: student, kind: 'participate', entityId: 'lake-sketches' }, true)
  // Two refused edits leave the version alone, so the third passes with the same expectedVersion.
  // The fourth repeats it and is refused, because the third has moved the version on.
  expect((await act('mail.edit', { ...input, endAt: 'soon' })).status).toBe(400)
  expect((await act('mail.edit', { ...input, endAt: '2026-10-01' })).message).toContain('晚于开始时间')
  expect((await act('mail.edit', { ...input, startAt: '2026-10-12T10:00' })).status).toBe(200)
  expect((await act('mail.edit', input)).status).toBe(409)
  // The start was sent without a zone and is stored with +08:00, while an end that is a bare date
  // stays one. The cover title goes without the bracketed addition.
  expect(activity('lake-sketches').data).toMatchObject({
    title: '湖边写生展（加场）',
    startAt: '2026-10-12T10:00:00+08:00',
    endAt: '2026-10-23',
    editorial: { coverTitle: '湖边写生展' },
    mailOriginalBody: undefined,
  })
  const { event, body } = backend.campus.notifications.at(-1)!
  expect([event, body]).toEqual(['activity.updated', expect.stringContaining('时间或地点有变化')])

  // The same rule for a mail that is edited before it is shown: the activity made afterwards has
  // the new words and no original body.
  const next = 'mail-next-5'
  const put = { ...fields, ...seen(next), candidateIndex: 0, endAt: '2026-10-23', reason }
  expect((await act('mail.edit', put)).status).toBe(200)
  await act('mail.candidate.visibility', { ...seen(next), candidateIndex: 0, publish: true, reason })
  expect(activityOfMail(next)?.data).toMatchObject({ title: fields.title, mailOriginalBody: undefined })
})

test('showing and taking off is written on both sides, and an owner can’t undo an administrator', async () => {
  const versions = () => ({
    expectedVersion: activity('lamp-drama').version,
    expectedMailVersion: mail('mail-lamp-drama').version,
  })
  // Both versions are taken before the first change, so the second call is refused even though it
  // asks for the opposite.
  const stale = versions()
  const hide = { id: 'lamp-drama', publish: false, reason }
  expect((await act('activity.admin.visibility', { ...hide, ...stale })).status).toBe(200)
  expect((await act('activity.admin.visibility', { ...hide, ...stale, publish: true })).status).toBe(409)
  expect(mail('mail-lamp-drama').data.record).toMatchObject({ status: 'hidden' })
  expect(mail('mail-lamp-drama').data.record.history.at(-1)).toMatchObject({ reason })

  // Acts as the owner, without a version, and gives back just the status.
  const own = (id: string, publish: boolean, account = student) =>
    act('activity.visibility', { id, publish }, account).then(({ status }) => status)
  expect([await own('screen-printing', false), await own('screen-printing', true)]).toEqual([200, 200])
  expect(await own('screen-printing', false, 'lu-zhou')).toBe(403)
  const { version: expectedVersion } = activity('screen-printing')
  // The owner could hide and show this activity a moment ago; after an administrator hides it, the
  // same call to show it gives 403.
  await act('activity.admin.visibility', { id: 'screen-printing', expectedVersion, publish: false, reason })
  expect(await own('screen-printing', true)).toBe(403)

  // With every certification rejected, owning an activity isn't enough to publish it.
  backend.campus.ofKind('certification').forEach((one) => backend.campus.change(one, { status: 'rejected' }))
  expect(await own('poster-review', true)).toBe(403)
})

test('a correction changes the activity that it was tied to, in the version that was chosen', async () => {
  // The first mail holds the correction, the second is the one whose activity it changes. Both
  // versions are sent, because either mail may have moved on.
  const [id, targetMailId] = ['mail-badminton-moved', 'mail-badminton-freshers']
  const input = {
    ...mail(id).data.record.fields,
    ...seen(id),
    confirmed: true,
    reason,
    targetMailId,
    targetVersion: mail(targetMailId).version,
  }
  // An outdated target version is refused and leaves the correction open, so the same input passes
  // with the right one.
  expect((await act('mail.revise', { ...input, targetVersion: 1 })).status).toBe(409)
  expect((await act('mail.revise', input)).status).toBe(200)
  expect(activity('badminton-freshers').data).toMatchObject({
    location: '体育馆 五号场',
    mailOriginalBody: undefined,
  })
  expect(mail(id).data).toMatchObject({ resolvedAs: 'revised', targetMailId })
})

test('what is imported is shown some seconds later if it hasn’t ended, and only once', async () => {
  // The description runs over two lines, to check that a line without a label is kept with it.
  const letter = (endAt: string) =>
    `活动名称：夜读\n活动介绍：带一本书。\n读到闭馆。\n活动开始时间：2026-10-10 19:00\n活动结束时间：${endAt}`
  // publish is false throughout, and yet an activity that hasn't ended is shown later on its own.
  const bring = (messageId: string, endAt: string) =>
    act('mail.import', { messageId, subject: '夜读', sender: '图书馆', body: letter(endAt), publish: false })
  const next = (await bring('a', '2026-10-20')).data.id
  // This one ended three days before the campus clock. It is a valid import, but it stays pending
  // instead of being shown.
  const past = (await bring('b', '2026-10-11 21:00')).data.id
  expect((await bring('a', '2026-10-20')).status).toBe(409)
  // Here the end lies a day before the start, which makes the letter invalid, not merely past.
  expect((await bring('c', '2026-10-09 19:00')).status).toBe(400)

  await entities()
  expect(activityOfMail(next)).toBeUndefined()
  backend.later()
  await entities()
  expect(activityOfMail(next)?.data).toMatchObject({
    description: '带一本书。\n读到闭馆。',
    endAt: '2026-10-20',
    status: 'published',
  })
  expect([activityOfMail(past), mail(past).data.record.status]).toEqual([undefined, 'pending'])

  // Without an end nobody can say whether the activity is over, so it isn't shown until a
  // correction supplies one and time passes again.
  const endless = (await bring('d', '')).data.id
  backend.later()
  await entities()
  expect(activityOfMail(endless)).toBeUndefined()
  const words = { title: '夜读', description: '', startAt: '2026-10-19 19:00', location: '图书馆' }
  await act('mail.correct', { ...words, id: endless, endAt: '2026-10-19 21:00', reason })
  backend.later()
  await entities()
  expect(activityOfMail(endless)?.data.status).toBe('published')
})

test('the same screenshot has one record, and its picture belongs to the activity', async () => {
  // These few bytes pass as a picture, while plain text sent under the same type is refused below,
  // so the declared type alone doesn't count.
  const picture = Buffer.from([0x89, 0x50, 0x4e, 0x47, 1, 2, 3])
  async function send(bytes: Buffer) {
    // A Response encodes the form. Its content-type has to be sent along, since it names the
    // boundary used in these very bytes.
    const form = new FormData()
    form.set('image', new Blob([new Uint8Array(bytes)], { type: 'image/png' }), 'poster.png')
    const body = new Response(form)
    return backend.ask({
      method: 'POST',
      url: '/api/activity/screenshot/import',
      payload: Buffer.from(await body.arrayBuffer()),
      headers: { ...backend.headersOf('he-qing'), 'content-type': body.headers.get('content-type')! },
    })
  }
  const { id } = (await send(picture)).json().data
  expect((await send(picture)).json().data.id).toBe(id)
  expect((await send(Buffer.from('words'))).statusCode).toBe(422)

  backend.later()
  // The import answered with the id of the record inside the mail, so the mail itself is looked up
  // through it.
  const record = (await entities()).find(({ data }) => (data as SchoolMailRecord).record?.id === id)!
  const { data } = activityOfMail(record.id)!
  expect(data.source).toBe('screenshot')
  expect((await read(data.image!, student)).rawPayload).toEqual(picture)
})

test('a student gets a file only while it is public for an activity that is shown', async () => {
  const filesOf = async (query: string, account: string) =>
    (await read(`/api/activity-mail/files?${query}`, account)).json().files
  const files = await filesOf('mailId=mail-badminton-freshers', 'he-qing')
  // The order is relied on: the first file is public from the start and the second isn't.
  const [open, closed] = files
  const status = async ({ url }: { url: string }) => (await read(url, student)).statusCode
  expect([await status(open), await status(closed)]).toEqual([200, 404])
  expect(await filesOf('activityId=badminton-freshers', student)).toHaveLength(1)

  // The version comes from the list read at the beginning, so a second review of the same file
  // with it is stale.
  const review = (file: typeof open, input: object) =>
    act('mail.file.review', {
      id: file.id,
      expectedVersion: file.version,
      activityId: 'badminton-freshers',
      publish: true,
      reason,
      confirmed: true,
      ...input,
    }).then((answer) => answer.status)
  // Publishing needs a confirmation and an activity that fits the file. Neither refusal changes
  // the version, so the plain review passes once and then conflicts with itself.
  expect(await review(closed, { confirmed: false })).toBe(400)
  expect(await review(closed, { activityId: 'lamp-drama' })).toBe(409)
  expect(await review(closed, {})).toBe(200)
  expect(await review(closed, {})).toBe(409)
  expect(await status(closed)).toBe(200)
  // Taking a file off goes through without a confirmation, and the student loses it at once.
  expect(await review(open, { publish: false, confirmed: false })).toBe(200)
  expect(await status(open)).toBe(404)
})

test('a failed job is tried again once', async () => {
  // The jobs are read anew at each call, so the checks see the present state.
  const worker = () => backend.campus.ofKind('mailWorker')[0]!.data.jobs
  const jobId = worker().find(({ status }) => status === 'failed')!.id
  const { data } = await act('mail.retry', { jobId })
  // A second request while the retry is waiting gives the same id and starts nothing new.
  expect((await act('mail.retry', { jobId })).data.id).toBe(data.id)
  backend.later()
  await entities()
  expect(worker().find(({ id }) => id === jobId)).toMatchObject({ status: 'running' })
  // Once the job is running, asking again is a conflict. After the next wait, the mail it brought
  // is known by an autoKey equal to the job's id.
  expect((await act('mail.retry', { jobId })).status).toBe(409)
  backend.later()
  const brought = (await entities()).find(({ data }) => data.autoKey === jobId)!
  expect(activityOfMail(brought.id)?.data.status).toBe('published')
})
