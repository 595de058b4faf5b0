/*
 * Runs the handling of activity mail: importing letters, correcting, splitting and linking them,
 * changing covers, retrying failed jobs and deciding which attached files are public. Commands on
 * a stored mail look it up, check the version or state they depend on, and then pass the change to
 * the helpers of the mail folder. The routes read records, posters, pictures and files, and take
 * screenshots. The end of the module says what staff see of all this.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import { setCandidateShown, splitMail } from '../mail/display'
import { filesOfActivity, filesOfMail, findFile, readFile } from '../mail/files'
import { readLetter } from '../mail/letters'
import { posterOf } from '../mail/poster'
import {
  activityImage,
  activityOf,
  candidatesOf,
  changeMail,
  createMail,
  editCandidate,
  expectOpen,
  expectVersion,
  isStaff,
  keepCover,
  rewordFromMail,
} from '../mail/records'
import { importScreenshot } from '../mail/screenshot'
import { isInOrder, readCampusTime } from '../mail/times'
import { collectionTimes, retrySoon, showCurrent, showSoon, work } from '../mail/worker'
import { command, type OperationsModule, route } from '../operations'

/**
 * These roles may change mail. The list with reviewers below is for reading records and their
 * pictures.
 */
const operators = { roles: ['operator' as const, 'superadmin' as const] }
const staff = { roles: [...operators.roles, 'reviewer' as const] }

const words = (most: number) => z.string().max(most).regex(/\S/)
/** Some screens send a picture as it is, up to 5 MB of it. */
const picture = z.string().max(7_000_000, '图片过大，请换一张不超过 5 MB 的图片。')

/** A time that can't be read would be lost, and the activity never end. */
const time = (allowDate: boolean) =>
  z
    .string()
    .refine(
      (value) => !value.trim() || readCampusTime(value, allowDate),
      '请把时间写成“2026-10-14 19:00”这样。',
    )
    .transform((value) => readCampusTime(value, allowDate))

/**
 * The parts of an activity that staff can write. Only the end may be a date without a time. A
 * blank time passes too, since the check looks at text that isn't blank.
 */
const fields = {
  title: words(500),
  description: z.string().max(30_000),
  startAt: time(false),
  endAt: time(true),
  location: z.string().max(500),
  host: z.string().max(500),
  conditions: z.string().max(5000),
}
/**
 * Used where a whole activity is written anew, in mail.split and mail.revise; the plain edits
 * don't take a contentType.
 */
const candidate = { ...fields, contentType: z.enum(['news', 'information']).optional() }
const outOfOrder = '结束时间需要晚于开始时间。'
/**
 * The version is the one the screen was showing, so that expectVersion can compare it with the
 * mail as it is now.
 */
const seen = { id: z.string(), expectedVersion: z.number() }
const reason = words(1000)

/**
 * Passes on true and fails otherwise, so it can stand as a statement before any change is made.
 */
const expectConfirmed = (confirmed: boolean) =>
  confirmed || fail(400, 'NOT_CONFIRMED', '请先核对来源和活动信息。')

export const commands: OperationsModule['commands'] = {
  'mail.import': command(
    z.object({
      messageId: words(200),
      subject: words(300),
      sender: words(200),
      body: words(30_000),
      cover: picture.optional(),
      coverName: z.string().max(300).optional(),
      publish: z.boolean().optional(),
      revision: z.boolean().optional(),
    }),
    ({ campus, account, input }) => {
      const { cover, coverName = '活动封面', publish, revision, ...source } = input
      // Trimmed before the comparison and stored in that form; otherwise the same letter with an
      // added space would count as a new one.
      const messageId = source.messageId.trim()
      if (campus.ofKind('mail').some(({ data }) => data.record.source.messageId === messageId)) {
        fail(409, 'MAIL_KNOWN', '这封邮件已经导入过，请在邮件记录中查找。')
      }
      // Reads the activities out of the body. One with its times in the wrong order refuses the
      // whole letter, and this happens before the cover is kept, so a refused import leaves no
      // picture behind.
      const candidates = readLetter(source.body)
      if (!candidates.every(isInOrder)) fail(400, 'INVALID_TIME', outOfOrder)
      // keepCover needs the id before the mail exists, so it is made here and handed to createMail
      // as well.
      const id = campus.newId()
      const mail = createMail(
        campus,
        account.id,
        {
          source: {
            ...source,
            messageId,
            cover: cover ? keepCover(campus, id, coverName, cover) : undefined,
          },
          candidates,
          purpose: revision ? 'revision' : undefined,
        },
        { id },
      )
      // A publish that is left out counts as false and takes the showSoon way.
      if (publish) showCurrent(campus, mail)
      else showSoon(campus, mail)
      return { id }
    },
    operators,
  ),
  'mail.edit': command(
    z
      .object({ ...fields, ...seen, candidateIndex: z.number().int().min(0), reason })
      .refine(isInOrder, outOfOrder),
    ({ campus, input: { id, expectedVersion, candidateIndex, reason, ...given } }) => {
      const mail = campus.find(id, 'mail')
      // The check has to come before the edit. If somebody else has changed the mail meanwhile,
      // candidateIndex may mean another activity than the one on the screen.
      expectVersion(mail, expectedVersion)
      editCandidate(campus, mail, candidateIndex, given, reason)
      return { id }
    },
    operators,
  ),
  'mail.correct': command(
    z
      .object({
        ...fields,
        host: fields.host.optional(),
        conditions: fields.conditions.optional(),
        id: z.string(),
        reason,
      })
      .refine(isInOrder, outOfOrder),
    ({ campus, input: { id, reason, host = '', conditions = '', ...given } }) => {
      const mail = campus.find(id, 'mail')
      // This shorter form of mail.edit changes the first candidate and asks for no version. A
      // revision is refused, because it must be tied to its original activity through mail.revise.
      // A host or conditions left out go on as empty strings.
      if (mail.data.purpose === 'revision') fail(409, 'REVISION', '更正邮件需要先关联原活动。')
      // Has to be read before the edit, which brings an endAt of its own; afterwards nothing would
      // tell whether the end had been missing.
      const hadEnd = candidatesOf(mail)[0]?.endAt
      editCandidate(campus, mail, 0, { ...given, host, conditions }, reason)
      if (!hadEnd) showSoon(campus, mail) // only its end was missing
      return { id }
    },
    operators,
  ),
  'mail.visibility': command(
    z.object({ id: z.string(), publish: z.boolean(), reason }),
    ({ campus, input: { id, publish, reason } }) => {
      const mail = campus.find(id, 'mail')
      // A pending mail can't be shown or hidden from here. After that the decision applies to the
      // first candidate; mail.candidate.visibility takes an index for the others.
      if (mail.data.record.status === 'pending') fail(409, 'PENDING', '这封邮件还没有处理，请先核对。')
      setCandidateShown(campus, mail, 0, publish, reason)
      return { id }
    },
    operators,
  ),
  'mail.cover': command(
    z.object({ id: z.string(), cover: picture, coverName: z.string().max(300), reason }),
    ({ campus, input: { id, cover: data, coverName, reason } }) => {
      const mail = campus.find(id, 'mail')
      expectOpen(mail)
      const cover = keepCover(campus, id, coverName, data)
      // The source is copied with its other fields, so that changing the cover loses neither the
      // subject nor the body.
      const source = { ...mail.data.record.source, cover }
      changeMail(campus, mail, ['更换封面', reason], { record: { source } })
      // An activity made from the mail has an image of its own, which must change along with the
      // cover. Before there is one, the mail alone is changed.
      const activity = activityOf(campus, mail)
      if (activity) campus.change(activity, { image: activityImage(activity.id, cover) })
      return { id }
    },
    operators,
  ),
  'mail.candidate.visibility': command(
    z.object({ ...seen, candidateIndex: z.number().int().min(0), publish: z.boolean(), reason }),
    ({ campus, input: { id, expectedVersion, candidateIndex, publish, reason } }) => {
      const mail = campus.find(id, 'mail')
      // As in mail.edit, the index is only worth something for the version it was read from.
      expectVersion(mail, expectedVersion)
      setCandidateShown(campus, mail, candidateIndex, publish, reason)
      return { id }
    },
    operators,
  ),
  'mail.split': command(
    z.object({
      ...seen,
      confirmed: z.boolean(),
      reason,
      activities: z.array(z.object(candidate).refine(isInOrder, outOfOrder)).min(2).max(50),
    }),
    ({ campus, input: { id, expectedVersion, confirmed, reason, activities } }) => {
      const mail = campus.find(id, 'mail')
      expectConfirmed(confirmed)
      expectVersion(mail, expectedVersion)
      expectOpen(mail)
      const { purpose, parentMailId, record } = mail.data
      // Only a pending mail that is neither a revision nor itself part of a split can be divided.
      // That rules out splitting the parts again.
      if (purpose === 'revision' || parentMailId || record.status !== 'pending') {
        fail(409, 'NOT_PENDING', '这封邮件已经处理过，不能再拆分。')
      }
      campus.changeAside(mail, { isEdited: true })
      // Answers with the ids of the new mails next to the one they came from. The schema asks for
      // at least two activities.
      return { id, childMailIds: splitMail(campus, mail, activities, reason).map((child) => child.id) }
    },
    operators,
  ),
  'mail.revise': command(
    z
      .object({
        ...candidate,
        ...seen,
        confirmed: z.boolean(),
        reason,
        targetMailId: z.string(),
        targetVersion: z.number(),
      })
      .refine(isInOrder, outOfOrder),
    ({ campus, input }) => {
      // Whatever is not named here ends up in given, which is then exactly the fields of the
      // candidate. A field added to the schema for another purpose must be taken out here too.
      const { id, expectedVersion, confirmed, reason, targetMailId, targetVersion, ...given } = input
      const mail = campus.find(id, 'mail')
      const target = campus.find(targetMailId, 'mail')
      expectConfirmed(confirmed)
      // Two mails change together, so both versions are checked, and both before the first write.
      expectVersion(mail, expectedVersion)
      expectVersion(target, targetVersion)
      expectOpen(mail)
      expectOpen(target)
      const { purpose, parentMailId, record } = mail.data
      // The mail that brings the correction must still be pending, while the target must have been
      // dealt with already, as the next check asks.
      if (purpose === 'screenshot' || parentMailId || record.status !== 'pending') {
        fail(409, 'NOT_PENDING', '这封邮件已经处理过，不能再关联。')
      }
      if (mail === target || target.data.record.status === 'pending') {
        fail(409, 'NOT_SHOWN', '请选择已经处理过的原活动。')
      }
      // The correction replaces the first candidate and keeps the rest: [A, B, C] becomes [given,
      // B, C].
      const candidates = [given, ...candidatesOf(target).slice(1)]
      const changes = { candidates, isEdited: true, record: { fields: given } }
      // The target gets the new words, the correcting mail only a note of what it was resolved as
      // and the link to the target.
      changeMail(campus, target, ['按更正邮件修改', reason], changes)
      changeMail(campus, mail, ['关联更正原活动', reason], { resolvedAs: 'revised', targetMailId })
      // It is given nothing but the target, so the new words must already be in there.
      rewordFromMail(campus, target)
      return { id }
    },
    operators,
  ),
  'mail.retry': command(
    z.object({ jobId: z.string() }),
    ({ campus, account, input: { jobId } }) => {
      // Jobs are not entities of their own but lie in the data of the mailWorker entities, so they
      // are searched through those.
      const job = campus
        .ofKind('mailWorker')
        .flatMap(({ data }) => data.jobs)
        .find(({ id }) => id === jobId)
      // Covers an unknown job too: undefined is not 'failed', so the answer is the same 409.
      if (job?.status !== 'failed') return fail(409, 'NOT_FAILED', '这项任务不需要重试，请刷新状态。')
      // Asking twice gives the id of the retry that is already waiting, and no second one is
      // started.
      const waiting = campus
        .ofKind('mailRetry')
        .find(({ data }) => data.jobId === jobId && data.status === 'pending')
      if (waiting) return { id: waiting.id }
      const { id } = campus.create('mailRetry', account.id, { status: 'pending', jobId })
      retrySoon(campus, id, job)
      return { id }
    },
    operators,
  ),
  'mail.file.review': command(
    z.object({ ...seen, activityId: z.string(), publish: z.boolean(), reason, confirmed: z.boolean() }),
    ({ campus, account, input: { id, expectedVersion, activityId, publish, reason, confirmed } }) => {
      const file = findFile(campus, id)
      expectVersion(file, expectedVersion)
      // An activity that came from no mail has no mailId; the empty string then leads to the
      // refusal below instead of a search.
      const { mailId = '' } = campus.find(activityId, 'activity').data
      if (!mailId || !filesOfMail(campus, mailId).some((one) => one.id === id)) {
        fail(409, 'OTHER_MAIL', '这个文件不属于所选活动的邮件。')
      }
      // Confirmation is needed to make a file public, not to withdraw it.
      if (publish && !confirmed) fail(400, 'NOT_CONFIRMED', '请先确认文件可以公开且没有个人信息。')
      // Taken out first and then added at the end, so an id is in the list at most once. With
      // ['a', 'b'], publishing 'a' gives ['b', 'a'] and withdrawing it gives ['b'].
      const others = file.publicActivityIds.filter((one) => one !== activityId)
      file.publicActivityIds = publish ? [...others, activityId] : others
      // The file is changed in place and not through campus.change, so the version is raised by
      // hand. After going from 3 to 4, a request that still carries 3 no longer matches.
      file.version += 1
      file.history.push({ at: campus.clock.iso(), accountId: account.id, activityId, publish, reason })
      return { id }
    },
    operators,
  ),
}

export const routes: OperationsModule['routes'] = {
  'GET /api/activity-mail/records/:id': route({
    run: ({ campus, params }) => campus.find(params.id!, 'mail'),
    ...staff,
  }),
  'GET /api/activity-mail/records/:id/poster': route({
    query: z.object({ candidate: z.string().optional(), v: z.string().optional() }),
    run({ campus, params, query }) {
      const mail = campus.find(params.id!, 'mail')
      const { fields, source } = mail.data.record
      // No candidate means the first. An index that doesn't exist, or text that is no number,
      // finds nothing and falls back to the fields of the record.
      const words = candidatesOf(mail)[Number(query.candidate ?? 0)] ?? fields
      // An empty title gives way to the subject of the mail, so the poster still has a heading.
      return posterOf(campus, { ...words, title: words.title || source.subject }, source.cover)
    },
    ...staff,
  }),
  'GET /api/activity-mail/records/:id/images/:picture': route({
    run({ campus, params: { id = '', picture = '' } }) {
      const { record, reviewImages = [] } = campus.find(id, 'mail').data
      // A picture is read only if this mail names it, as its cover or among its review images. The
      // slash makes the whole last part count: "bc" does not match an address ending in "/abc".
      const isThere = [record.source.cover, ...reviewImages].some((one) => one?.data.endsWith(`/${picture}`))
      return isThere ? campus.pictures.read(picture) : fail(404, 'NOT_FOUND', '没有这张图片。')
    },
    ...staff,
  }),
  'GET /api/activity-mail/files': route({
    query: z.object({ mailId: z.string().optional(), activityId: z.string().optional() }),
    run({ campus, account, query: { mailId, activityId = '' } }) {
      // Any account may ask by activity, and filesOfActivity is told who asks. Asking by mail is
      // for staff, and an empty mailId already counts as asking by mail.
      if (mailId === undefined) return { files: filesOfActivity(campus, account, activityId) }
      if (!isStaff(account)) fail(403, 'FORBIDDEN', '当前账号没有这项权限。')
      return { files: filesOfMail(campus, mailId) }
    },
  }),
  'GET /api/activity-mail/files/:id': route({
    run: ({ campus, account, params }) => readFile(campus, account, params.id),
  }),
  'POST /api/activity/screenshot/import': route({
    upload: { types: ['multipart/form-data'], limit: 6 * 2 ** 20 },
    run: async ({ campus, account, body }) => ({
      data: { id: await importScreenshot(campus, account, body.get('image')) },
    }),
    ...operators,
  }),
}

const forStaff = { scopes: ['all' as const, 'mail' as const] }

export const visible: OperationsModule['visible'] = {
  mail: {
    ...forStaff,
    to: (_, { account }) => isStaff(account),
    // The review images are left out of what the workspace carries; the record route returns the
    // mail with them.
    view: ({ data: { reviewImages: _, ...data } }) => data,
  },
  /** Its heartbeat would make each read of the whole workspace a new one. */
  mailWorker: {
    scopes: ['mail'],
    to: (_, { account }) => isStaff(account),
    // The heartbeat is the time of this read, not the stored one, and the collection times are
    // added last, so they win over stored fields of the same name.
    view: ({ data }, { campus }) => ({ ...data, heartbeat: campus.clock.iso(), ...collectionTimes(campus) }),
  },
  mailRetry: { ...forStaff, to: (_, { account }) => isStaff(account) },
}

export const snapshot: OperationsModule['snapshot'] = {
  // Accounts that are not staff get an empty object, so neither capability is named to them.
  capabilities: ({ account }) =>
    isStaff(account) ? { activityMailbox: 'configured', activityScreenshotOcr: 'configured' } : {},
}

export const due = work
