/*
 * Runs the client against a local backend and checks that evidence, records, exemptions and
 * feedback survive lost, refused or senseless answers. The usual path is to set a fault, let a
 * call fail, repeat it with the same draft or key, and then look into the backend for duplicates.
 * The tests rely on a fault being spent by the first request it matches. Backend, client and
 * device store are shared variables that are put back before each test, and time moves through the
 * backend's own clock.
 */
import 'fake-indexeddb/auto'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { mediaOf, objectKeyOf } from '../../../../backends/sports/media'
import { trackPicture } from '../../../../backends/sports/picture'
import type { ProofDraft } from '../checkin/media/checkin-drafts'
import type { UploadProgress } from '../checkin/media/upload-progress'
import { type Client, type LocalBackend, startLocalBackend } from './local-backend'

/**
 * Saving and loading drafts must name the same owner, or a reload would find nothing.
 */
const owner = '2026010421'
/**
 * Kept as raw bytes so that the store's copy can be compared with them.
 */
const photo = new Uint8Array(trackPicture(3, 60, 40))

let backend: LocalBackend
let client: Client

beforeAll(async () => {
  backend = await startLocalBackend()
})
beforeEach(async () => {
  client = await backend.reset()
  // A new factory gives an empty device store, so drafts kept by one test can't be resumed by the
  // next.
  vi.stubGlobal('indexedDB', new IDBFactory())
  await client.signIn('l260104201')
  // One test raises this to 20, so it is set again each time. At zero the worker is done at the
  // first read and waitForWorker never pauses.
  mediaOf(backend.sports).processingReads = 0
})
afterAll(() => backend.close())

/**
 * Time passes in seconds: the default 40 minutes move the clock by 2400. Finishing hands back the
 * version that starting gave.
 */
async function finishedRun(minutes = 40) {
  const { workspace } = await client.loadApiWorkspace()
  const started = await client.startServerSession(workspace.selectedEnrollmentId!)
  backend.pass(minutes * 60)
  return client.finishServerSession(started.id, started.version)
}

/**
 * Uploading writes its progress into the draft it is given. Passing the same object twice
 * therefore resumes, while a second draftOf() starts without any upload state.
 */
const draftOf = (further: Partial<ProofDraft> = {}): ProofDraft => ({
  id: 'draft-1',
  type: 'image',
  fileName: 'proof_photo.png',
  byteCount: photo.length,
  durationSeconds: null,
  blob: new Blob([photo], { type: 'image/png' }),
  url: '',
  ...further,
})

/** As the check-in does it: every checkpoint is kept on the device. */
function send(sessionId: string, draft: ProofDraft, phases: UploadProgress['phase'][] = []) {
  return client.uploadMediaDraft(sessionId, draft, draft.blob!, {
    onProgress: ({ phase }) => phases.push(phase),
    onCheckpoint: (kept) => client.saveProofDraft(owner, sessionId, kept),
  })
}

/**
 * Counts reservations, not finished uploads: one that was given up still has its entry. The
 * session filter leaves out media the backend holds for other runs.
 */
const newMedia = (sessionId: string) =>
  [...mediaOf(backend.sports).all.values()].filter((media) => media.sessionId === sessionId)

/**
 * Five steps with three faults each make 15 cases. The trailing slash separates the confirmation,
 * whose path goes on with an id, from the reservation, and the method separates binding from
 * verification, which share a path. For the transfer a 200 is no success by itself: sendToStore
 * also wants an ETag.
 */
const cuts = [
  { step: 'reservation', path: '/media-uploads', method: 'POST' },
  { step: 'transfer', path: '/minio', method: 'PUT' },
  { step: 'confirmation', path: '/media-uploads/', method: 'POST' },
  { step: 'binding', path: '/media/', method: 'POST' },
  { step: 'verification', path: '/media/', method: 'GET' },
].flatMap((cut) => [
  { ...cut, how: 'refused', fault: { status: 500 } },
  { ...cut, how: 'applied, its answer lost', fault: { drop: true } },
  { ...cut, how: 'answered by something else', fault: { status: 200, body: '{}' } },
])

test.each(cuts)('$step $how: a reload later the same upload ends well', async ({ path, method, fault }) => {
  const { id: sessionId } = await finishedRun()
  await client.saveProofDraft(owner, sessionId, draftOf())
  backend.fault(path, { method, ...fault })
  await expect(send(sessionId, draftOf())).rejects.toThrow()

  // The reload leaves just what the checkpoints wrote to the device. The retry has to work from
  // the loaded draft, not from the object used before.
  client = await backend.reload()
  const [kept] = await client.loadProofDrafts(owner, sessionId)
  const { mediaId } = await send(sessionId, kept!)

  // A second entry would mean a second reservation. This matters most when the reservation's
  // answer was lost: the device never learned its id, yet the retry must arrive at the same media.
  const [media, ...more] = newMedia(sessionId)
  expect(more).toEqual([])
  expect(media).toMatchObject({ id: mediaId, boundTo: sessionId, state: 'CONFIRMED' })
  expect(new Uint8Array(backend.sports.objects.get(objectKeyOf(media!))!.bytes)).toEqual(photo)
})

test('bytes that the store has are not sent again', async () => {
  const { id: sessionId } = await finishedRun()
  const draft = draftOf()
  // The fault strikes the confirmation, when the bytes are already in the store. The code is not
  // among those by which the store has lost the upload, so the reservation stays good.
  backend.fault('/media-uploads/', { method: 'POST', status: 409, code: 'CONFLICT_REQUEST_IN_PROGRESS' })
  await expect(send(sessionId, draft)).rejects.toMatchObject({ status: 409 })
  // Emptied so that the check for PUT covers the second try alone.
  backend.calls.length = 0
  const phases: UploadProgress['phase'][] = []
  await send(sessionId, draft, phases)
  expect(backend.called('PUT')).toEqual([])
  // The file is read again, but no sending phase lies between reading and confirming.
  expect(phases).toEqual(['READING', 'CONFIRMING', 'PROCESSING', 'SUCCESS'])
})

// The cases follow voidsUpload: a 403 from the store, an expired session or a missing object makes
// the next try reserve anew, which gives two entries. A 500 from the store says nothing against
// the reservation, so it is used again and one entry remains.
test.each([
  { name: 'the address was refused', fault: { path: '/minio', status: 403 }, reservations: 2 },
  {
    name: 'the upload was over',
    fault: { path: '/media-uploads/', status: 410, code: 'MEDIA_UPLOAD_SESSION_EXPIRED' },
    reservations: 2,
  },
  {
    name: 'the upload was cleaned away',
    fault: { path: '/media-uploads/', status: 404, code: 'MEDIA_OBJECT_NOT_FOUND' },
    reservations: 2,
  },
  { name: 'the store was down', fault: { path: '/minio', status: 500 }, reservations: 1 },
])('$name: $reservations reservation(s) in all', async ({ fault: { path, ...fault }, reservations }) => {
  const { id: sessionId } = await finishedRun()
  const draft = draftOf()
  backend.fault(path, fault)
  await expect(send(sessionId, draft)).rejects.toThrow()
  expect(draft.uploadFailure).not.toBeNull()
  await send(sessionId, draft)
  expect(newMedia(sessionId)).toHaveLength(reservations)
})

// Two ways to meet an expired reservation. With the bytes unsent, the draft already knows the
// reservation and its end. With the answer lost, the repeated request brings the old one back, and
// only then can isOver tell that its time has passed. Both must end with a second entry.
test.each([
  { name: 'with the bytes unsent', fault: { path: '/minio', status: 500 } },
  { name: 'with its answer lost', fault: { path: '/media-uploads', drop: true } },
])('a reservation that ran out $name is made anew', async ({ fault: { path, ...fault } }) => {
  const { id: sessionId } = await finishedRun()
  const draft = draftOf()
  backend.fault(path, fault)
  await expect(send(sessionId, draft)).rejects.toThrow()
  // Twenty minutes are enough to outlast the reservation.
  backend.pass(20 * 60)
  await send(sessionId, draft)
  expect(newMedia(sessionId)).toHaveLength(2)
})

/**
 * All three carry a success status, so the client has to notice from the body that this is no
 * answer of the backend.
 */
const noAnswers = [
  { name: "a portal's page", status: 200, body: '<title>Campus Wi-Fi</title>' },
  { name: 'an empty object', status: 200, body: '{}' },
  { name: 'no content', status: 204, body: '' },
]

test.each(noAnswers)('$name in place of an answer costs nothing', async ({ status, body }) => {
  const { id: sessionId } = await finishedRun()
  // Fails the call once, then makes the very same call again and returns what that gives. The
  // closure must hold its draft or key fixed, so that the second call is a repetition and not a
  // new request.
  const odd = async (path: string, call: () => Promise<unknown>) => {
    backend.fault(path, { method: 'POST', status, body })
    await expect(call()).rejects.toMatchObject({ code: 'SYSTEM_INVALID_RESPONSE' })
    return call()
  }
  const draft = draftOf()
  const { mediaId } = (await odd('/media-uploads', () => send(sessionId, draft))) as { mediaId: string }
  const input = { sessionId, creditType: 'general', sportType: 'running', description: '' } as const
  const record = (await odd('/exercise-records', () => client.createRecordDraft(input, 'one'))) as {
    id: string
    version: number
  }
  const submit = () => client.submitRecord(record.id, [mediaId], record.version, null, 'two')
  await expect(odd(`/exercise-records/${record.id}/submit`, submit)).resolves.toMatchObject({
    status: 'SUBMITTED',
  })
})

// The first reservation is applied with no duration, though its answer is lost. The retry asks
// with 7 seconds, so its request differs from the one the backend knows; the media must end up
// with the 7 and not with the earlier gap.
test('a video whose length is known only after the first try is sent all the same', async () => {
  const { id: sessionId } = await finishedRun()
  const draft = draftOf({ type: 'video', blob: new Blob(['moving'], { type: 'video/mp4' }) })
  backend.fault('/media-uploads', { drop: true })
  await expect(send(sessionId, draft)).rejects.toThrow()
  draft.durationSeconds = 7
  await expect(send(sessionId, draft)).resolves.toMatchObject({ media: { declaredDurationSeconds: 7 } })
})

test('what the worker refuses stays refused', async () => {
  const { id: sessionId } = await finishedRun()
  const draft = draftOf()
  // The worker's cause travels as failureCode inside the general code, which is where mediaCheck
  // looks for the words to show.
  mediaOf(backend.sports).nextFailures.push('MEDIA_LOCATION_METADATA_NOT_ALLOWED')
  const refused = {
    code: 'MEDIA_FAILURE_NOT_RETRYABLE',
    details: { failureCode: 'MEDIA_LOCATION_METADATA_NOT_ALLOWED' },
  }
  await expect(send(sessionId, draft)).rejects.toMatchObject(refused)
  backend.calls.length = 0
  await expect(send(sessionId, draft)).rejects.toMatchObject(refused)
  // No request at all: the refusal is remembered in the draft, so the second try fails before it
  // reaches the backend.
  expect(backend.calls).toEqual([])
})

test('a worker that takes long is no failure: the next try only asks again', async () => {
  const { id: sessionId } = await finishedRun()
  // Equal to the number of reads waitForWorker makes, so every one of them finds the file
  // unfinished and it gives null.
  mediaOf(backend.sports).processingReads = 20
  const real = setTimeout
  // Shortens just the 750 ms pauses between reads, which would add up to 15 seconds; other timers
  // keep their delay. The number has to match the pause in the upload code. The real function is
  // taken beforehand, since calling setTimeout inside the mock would call the mock again.
  const waits = vi
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation(((run: () => void, delay: number) => real(run, delay === 750 ? 0 : delay)) as never)
  const draft = draftOf()
  const phases: UploadProgress['phase'][] = []
  await expect(send(sessionId, draft, phases)).rejects.toMatchObject({
    code: 'MEDIA_VERIFICATION_INCOMPLETE',
  })
  waits.mockRestore()
  // Running out of reads leaves no failure in the draft, which is what lets the next try go on
  // from here.
  expect([phases.at(-1), draft.uploadFailure]).toEqual(['PROCESSING', null])

  backend.calls.length = 0
  await send(sessionId, draft)
  // One entry means one request: a single read of the state, with no reservation, transfer or
  // confirmation.
  expect(backend.calls.map(({ route }) => route.split('/')[0])).toEqual(['GET '])
})

test('from the start to the credit: a run is submitted once, however often it is tried', async () => {
  const session = await finishedRun(45)
  const key = 'a5b1c2d3-0000-4000-8000-000000000001'
  const input = {
    sessionId: session.id,
    creditType: 'course',
    sportType: 'badminton',
    description: '双打',
  } as const
  // The record is created but its answer is lost. The same key on the second call must bring back
  // that record; the count near the end of the test shows there is no other.
  backend.fault('/exercise-records', { method: 'POST', drop: true })
  await expect(client.createRecordDraft(input, key)).rejects.toThrow()
  const record = await client.createRecordDraft(input, key)

  const draft = draftOf()
  const { mediaId } = await send(session.id, draft)
  // Another draft with the same photo but none of the first one's upload state. Reconciling gives
  // it the existing mediaId instead of adding a proof, hence restored is 0. With no drafts on the
  // device, the proof comes back as an entry of the server's own, and restored is 1.
  const other = draftOf({ id: 'draft-2', blob: new Blob([photo], { type: 'image/png' }) })
  const reconciled = await client.reconcileRecordDraftMedia(record.id, session.id, [other])
  expect(reconciled).toMatchObject({ restored: 0, drafts: [{ id: 'draft-2', mediaId }] })
  const onNewDevice = await client.reconcileRecordDraftMedia(record.id, session.id, [])
  expect(onNewDevice).toMatchObject({ restored: 1, drafts: [{ id: `server-${mediaId}`, serverOnly: true }] })

  const submitKey = 'a5b1c2d3-0000-4000-8000-000000000002'
  backend.fault(`/exercise-records/${record.id}/submit`, { drop: true })
  const submit = () => client.submitRecord(record.id, [mediaId], record.version, null, submitKey)
  await expect(submit()).rejects.toThrow()
  // 45 minutes make 2700 credited seconds, and the repeated submission ends in the same state as a
  // single one.
  await expect(submit()).resolves.toMatchObject({ status: 'SUBMITTED', creditedDurationSeconds: 2700 })

  const { workspace } = await client.loadApiWorkspace()
  expect(workspace.records.filter(({ sessionId }) => sessionId === session.id)).toHaveLength(1)
  expect(await client.loadServerRecordProofs(record.id)).toMatchObject([{ mediaId, fileName: '运动照片 1' }])
  const { accessUrl } = await client.createMediaAccessUrl(mediaId)
  expect((await fetch(accessUrl)).ok).toBe(true)
})

test('evidence is added only where it is awaited', async () => {
  const { workspace } = await client.loadApiWorkspace()
  const [todo] = workspace.proofTodos
  const context = await client.getRecordEvidenceContext(todo!.recordId)
  const { version, materials } = await client.getRecordWorkflow(todo!.recordId)
  const { mediaId } = await send(context.sessionId, draftOf())
  // The supplement sends the whole list, the materials already there followed by the new one.
  const mediaIds = [...materials.map((one) => one.mediaId), mediaId]
  await client.submitRecordSupplement(todo!.recordId, mediaIds, version)
  expect((await client.loadApiWorkspace()).workspace.proofTodos).toEqual([])
  // The version is counted up by one here, and the expected refusal is still that the proof is in,
  // not a version conflict.
  await expect(client.submitRecordSupplement(todo!.recordId, mediaIds, version + 1)).rejects.toMatchObject({
    code: 'PROOF_ALREADY_SUBMITTED',
  })
})

test('a session knows its version, its pauses and its longest time', async () => {
  const { workspace } = await client.loadApiWorkspace()
  const session = await client.startServerSession(workspace.selectedEnrollmentId!)
  backend.pass(600)
  const paused = await client.pauseServerSession(session.id, session.version)
  backend.pass(300)
  // Pausing gave a newer version, so resuming with the one from the start is refused, and the
  // details name the version to use.
  await expect(client.resumeServerSession(session.id, session.version)).rejects.toMatchObject({
    code: 'CONFLICT_VERSION_MISMATCH',
    details: { actualVersion: paused.version },
  })
  await client.resumeServerSession(session.id, paused.version)
  await expect(client.startServerSession(session.enrollmentId)).rejects.toMatchObject({
    code: 'SESSION_ALREADY_ACTIVE',
  })
  backend.pass(60)
  // 600 seconds before the pause and 60 after it make 660; the 300 paused seconds don't count.
  expect((await client.getActiveSession()).actualDurationSeconds).toBe(660)
  backend.pass(5 * 3600)
  await client.signIn('l260104201')
  // Five more hours would bring the sum to 18660 seconds. The session is closed by itself and its
  // time is held at 3600.
  await expect(client.getServerSession(session.id)).resolves.toMatchObject({
    status: 'COMPLETED',
    actualDurationSeconds: 3600,
  })
  // The completed session no longer blocks a new start. Cancelling leaves no active session, which
  // the client reports as a 404 and not as an empty answer.
  const another = await client.startServerSession(session.enrollmentId)
  await client.cancelServerSession(another.id, another.version)
  await expect(client.getActiveSession()).rejects.toMatchObject({ status: 404 })
})

test('a past exercise is entered, described, and thrown away', async () => {
  const { workspace } = await client.loadApiWorkspace()
  const course = workspace.courses[0]!
  const { latestDate, enabled } = await client.getHistorySettings(course.classSectionId)
  expect(enabled).toBe(true)
  // 07:30 at +08:00 is 23:30 UTC on the day before. The later check that businessDate equals the
  // chosen day therefore also shows that the day is not taken from UTC.
  const enter = (day: string) =>
    client.call('POST /enrollments/:id/historical-sessions', {
      params: { id: course.enrollmentId! },
      body: { startedAt: `${day}T07:30:00+08:00`, durationSeconds: 1800 },
    })
  await expect(enter('2026-10-01')).rejects.toMatchObject({ code: 'SESSION_OUTSIDE_TIME_WINDOW' })
  const session = await enter(latestDate)
  // A sport given as climbing is stored as OTHER, with its name passed separately in sportName.
  const record = await client.createRecordDraft({
    sessionId: session.id,
    creditType: 'general',
    sportType: 'climbing',
    sportName: '攀岩',
    description: '',
  })
  expect(record).toMatchObject({ recordOrigin: 'HISTORICAL', sportType: 'OTHER', businessDate: latestDate })
  const params = { id: record.id }
  const described = await client.call('PATCH /exercise-records/:id', {
    params,
    body: { description: '室内岩壁', expectedVersion: record.version },
  })
  // The edit gave the record a new version, so discarding has to name that one and not the version
  // from its creation.
  await client.tell('POST /exercise-records/:id/discard', {
    params,
    body: { expectedVersion: described.version, reason: 'student discarded' },
  })
  await expect(client.getRecordWorkflow(record.id)).rejects.toMatchObject({ status: 404 })
})

test('an exemption with its document, from draft to submission', async () => {
  const { workspace } = await client.loadApiWorkspace()
  const enrollmentId = workspace.selectedEnrollmentId!
  const entry = {}
  const file = new Blob(['%PDF-1.7 note'], { type: 'application/pdf' })
  // The confirmation is applied and its answer lost. Both tries get the same entry, and a single
  // PUT over the two shows that the document was not sent again.
  backend.fault('/media-uploads/', { drop: true })
  await expect(client.uploadExemptionApplicationMediaDraft(enrollmentId, entry, file)).rejects.toThrow()
  const { mediaId } = await client.uploadExemptionApplicationMediaDraft(enrollmentId, entry, file)
  expect(backend.called('PUT')).toHaveLength(1)

  const details = {
    applicationSubtype: 'SCHOOL_TEAM' as const,
    organizationName: '校田径队',
    reason: '集训',
    mediaIds: [mediaId],
  }
  const input = { ...details, enrollmentId, applicationType: 'EXERCISE_CHECK_IN' as const }
  backend.fault('/exemption-applications', { drop: true })
  await expect(client.createExemptionApplication(input)).rejects.toThrow()
  // The lost answer held the new id, so the application is found through the document attached to
  // it.
  const made = async () =>
    (await client.listMyStructuredExemptionApplications()).filter((one) => one.mediaIds.includes(mediaId))
  const { id, version } = (await made())[0]!
  const updated = await client.updateExemptionApplication(id, { ...details, expectedVersion: version })
  await client.submitExemptionApplication(id, updated.version)
  // The match also fixes the length: one application, although creating it seemed to fail.
  expect(await made()).toMatchObject([{ status: 'SUBMITTED' }])
})

test('feedback with an attachment; a sign-out in between ends it', async () => {
  const file = new File(['time,place'], 'Report.CSV', { type: 'text/csv' })
  const attachment = await client.uploadFeedbackAttachment(file)
  const ticket = await client.createFeedback({
    category: 'BUG',
    content: '打不开',
    attachmentIds: [attachment.id],
  })
  const [newest] = await client.listMyFeedback()
  expect(newest).toMatchObject({
    id: ticket.id,
    attachments: [{ fileName: 'Report.CSV', mimeType: 'text/csv' }],
  })
  expect((await fetch((await client.accessFeedbackAttachment(attachment.id)).url)).ok).toBe(true)

  backend.fault('/minio', { delay: 60 })
  const late = client.uploadFeedbackAttachment(file)
  // Waits until the transfer is under way, the first PUT being that of the earlier attachment. The
  // delay on the store keeps it open long enough for the session to be cleared in the middle.
  await vi.waitFor(() => expect(backend.called('PUT')).toHaveLength(2))
  client.clearApiSession()
  await expect(late).rejects.toThrow('登录状态已变更 / Session changed')
})

// The two large files are one byte over their limits, 20971520 bytes for the PDF and 52428800 for
// the video. The last name has no extension to judge by.
test.each([
  { name: 'plan.pdf', size: 20 * 2 ** 20 + 1, message: '20 MB' },
  { name: 'run.mov', size: 50 * 2 ** 20 + 1, message: '50 MB' },
  { name: 'empty.txt', size: 0, message: '附件不能为空' },
  { name: 'wave.gif', size: 9, message: 'Unsupported' },
  { name: 'p', size: 9, message: 'Unsupported' },
])('the attachment $name of $size bytes is refused here', async ({ name, size, message }) => {
  await expect(client.uploadFeedbackAttachment({ name, size } as File)).rejects.toThrow(message)
})
