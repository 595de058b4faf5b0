/*
 * Runs alumni certification and the talks that depend on it. An application is pending until a
 * reviewer approves or rejects it; an approved profile can open slots, and certified accounts ask
 * for them and wait for the owner's decision. Bookings point to a slot and slots to a profile, so
 * the commands follow that chain to find out who may act. Revoking a profile runs down the same
 * chain, closing its slots and ending its coming bookings. Posts by alumni start as pending and
 * are handed to review.
 */
import { z } from 'zod'
import { ALUMNI_DIRECTIONS, FIRST_GRADUATION_YEAR } from '../../../contracts/alumni'
import { beijingDay } from '../../core/clock'
import { fail } from '../../core/refusal'
import { follows, shownName } from '../community/people'
import { refuseBlockedWords, submitForReview } from '../governance/submissions'
import { command, type OperationsModule } from '../operations'
import {
  approvedProfileOf,
  confirmBooking,
  endBooking,
  isTaken,
  isWaiting,
  note,
  presentAlumni,
  profileOf,
  slotOf,
} from '../people/alumni'
import { keepProofs, proofsInput } from '../people/proofs'

const certified = { certified: true }
/**
 * `text` lets blank input through, for fields that may stay empty or are checked after trimming;
 * `words` doesn't.
 */
const text = (most: number) => z.string().max(most)
const words = (most: number) => text(most).regex(/\S/)
const time = z.string().refine((value) => !Number.isNaN(Date.parse(value)))

/**
 * Shared by the application and the later edit of the profile, so that both keep the same limits.
 */
const about = {
  city: words(40),
  direction: z.enum(ALUMNI_DIRECTIONS),
  experience: words(120),
  topics: words(120),
  bio: text(500),
}

export const commands: OperationsModule['commands'] = {
  'alumni.apply': command(
    z.object({
      ...about,
      name: words(40).optional(),
      studentNumber: words(100),
      major: words(80),
      graduationYear: z.number().int().min(FIRST_GRADUATION_YEAR),
      evidence: words(1000),
      proofs: proofsInput.optional(),
    }),
    ({ campus, account, input: { proofs = [], name = account.name ?? '', ...input } }) => {
      if (!name) fail(400, 'NAME_REQUIRED', '请先在账户中填写姓名。')
      // An account has one profile. A rejected one is changed in place further down and keeps its
      // id; a pending or approved one blocks another application.
      const known = profileOf(campus, account.id)
      if (known && known.data.status !== 'rejected')
        fail(409, 'ALREADY_APPLIED', '你的校友认证已经提交过了。')
      // The current year is cut from the Beijing day, not the UTC one: at 16:30 UTC on 31 December
      // the new year has begun in Beijing, and its number is accepted.
      if (input.graduationYear > Number(beijingDay(campus.clock.now()).slice(0, 4))) {
        fail(400, 'INVALID_YEAR', '毕业年份不能晚于今年。')
      }
      // Later entries win. A student number known to the account replaces the typed one and is
      // marked as coming from enrollment. Status and review note are reset, so a repeated
      // application doesn't carry the old refusal along.
      const data = {
        ...input,
        name,
        ...(account.studentNumber && {
          studentNumber: account.studentNumber,
          studentNumberSource: 'enrollment' as const,
        }),
        ...keepProofs(campus, account.id, proofs, known?.data.proofSetId),
        status: 'pending' as const,
        reviewNote: '',
        accepting: true,
      }
      // Students stay students while it is looked at: what they may do doesn't hang on it.
      if (account.alumni !== 'student') account.alumni = 'pending'
      if (known) return { id: campus.change(known, data).id }
      return { id: campus.create('alumniProfile', account.id, data).id }
    },
  ),
  'alumni.review': command(
    z.object({ id: z.string(), approve: z.boolean(), reason: text(300).optional() }),
    ({ campus, account, input: { id, approve, reason = '' } }) => {
      const profile = campus.find(id, 'alumniProfile')
      const { status } = profile.data
      // A pending application can go either way and an approved one can only be revoked. A
      // rejected one stays as it is until its owner applies again.
      if (status !== 'pending' && (approve || status !== 'approved')) {
        fail(409, 'DECIDED', '当前认证不能进行该操作。')
      }
      const reviewNote = reason.trim()
      if (!approve && !reviewNote) fail(400, 'REASON_REQUIRED', '驳回或撤销认证必须填写原因。')

      const outcome = approve ? 'approved' : 'rejected'
      campus.change(profile, { status: outcome, reviewNote })
      // The account may be gone while its profile remains. Students keep their marker, as they did
      // when applying.
      const owner = campus.accounts.get(profile.ownerId)
      if (owner && owner.alumni !== 'student') owner.alumni = outcome
      const action = approve ? '校友认证已通过' : '校友认证未通过或已撤销，相关预约已取消'
      note(campus, { actor: account.id, objectId: id, action, reason: reviewNote })
      campus.notify(
        profile.ownerId,
        approve ? 'alumni.certified' : 'alumni.rejected',
        reviewNote ? `${action}：${reviewNote}` : action,
        { actorId: account.id, entityId: id },
      )
      // What follows undoes the effects of an approval, so an approval ends here.
      if (approve) return { id }

      // Closing a slot stops new requests but doesn't touch its bookings; the next loop ends
      // those.
      for (const slot of campus.ofKind('alumniSlot')) {
        if (slot.data.alumniId === id && slot.data.open) campus.change(slot, { open: false })
      }
      for (const booking of campus.ofKind('alumniBooking')) {
        const slot = slotOf(campus, booking)
        // The end of the slot counts, not its start: a talk from 14:00 to 15:00 is still cancelled
        // at 14:30, but left alone from 15:00 on.
        if (slot?.data.alumniId !== id || Date.parse(slot.data.endAt) <= campus.clock.now()) continue
        if (booking.data.status !== 'confirmed' && !isWaiting(campus, booking)) continue
        const why = { actorId: account.id, reason: '校友认证已撤销，预约取消' }
        // The alumnus has been notified above, so only the student is told here.
        endBooking(campus, booking, 'cancelled', { ...why, tell: [booking.ownerId] })
      }
      return { id }
    },
    { roles: ['reviewer', 'superadmin'] },
  ),
  'alumni.request': command(
    z.object({ slotId: z.string(), question: words(500) }),
    ({ campus, account, input: { slotId, question } }) => {
      const slot = campus.find(slotId, 'alumniSlot')
      const profile = campus.find(slot.data.alumniId, 'alumniProfile')
      if (slot.ownerId === account.id) fail(409, 'OWN_SLOT', '不能申请自己的时段。')
      // Approval and the wish for requests are kept on the profile, so an open slot alone isn't
      // enough.
      if (profile.data.status !== 'approved' || !profile.data.accepting) {
        fail(409, 'NOT_ACCEPTING', '该校友暂不接受新申请。')
      }
      if (!slot.data.open || Date.parse(slot.data.startAt) <= campus.clock.now()) {
        fail(409, 'SLOT_CLOSED', '这个时段已经关闭，请选择其他时段。')
      }
      if (isTaken(campus, slotId)) fail(409, 'SLOT_TAKEN', '这个时段已被预约，请选择其他时段。')
      // Only a pending request counts as a repeat, so a student who was rejected can ask for the
      // same slot again.
      const isRepeated = campus
        .ofKind('alumniBooking')
        .some(
          ({ ownerId, data }) =>
            ownerId === account.id && data.slotId === slotId && data.status === 'pending',
        )
      if (isRepeated) fail(409, 'ALREADY_REQUESTED', '你已经申请过这个时段，请等待校友确认。')

      const data = { slotId, question: question.trim(), status: 'pending' as const, reason: '' }
      const { id } = campus.create('alumniBooking', account.id, data)
      // The notice names the slot rather than the booking, because the path for slots leads to the
      // manage view, where its owner decides.
      campus.notify(slot.ownerId, 'alumni.booking.requested', `${shownName(account)}申请与你交流`, {
        actorId: account.id,
        entityId: slotId,
      })
      return { id }
    },
    certified,
  ),
  'alumni.decide': command(
    z.object({ id: z.string(), accept: z.boolean(), reason: text(300).optional() }),
    ({ campus, account, input: { id, accept, reason = '' } }) => {
      // The profile itself isn't used here; the call stands for its check.
      approvedProfileOf(campus, account.id)
      const booking = campus.find(id, 'alumniBooking')
      // Somebody else's booking gets the answer for missing content, and so does a booking whose
      // slot is gone.
      if (slotOf(campus, booking)?.ownerId !== account.id) fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
      if (!isWaiting(campus, booking)) fail(409, 'DECIDED', '这份申请已经处理或过期。')
      if (accept) {
        // Several requests can wait for one slot, so another may have been confirmed since this
        // one was made.
        if (isTaken(campus, booking.data.slotId)) fail(409, 'SLOT_TAKEN', '这个时段已经确认给了另一位同学。')
        confirmBooking(campus, booking, account.id)
        return { id }
      }
      // `fail` doesn't return, so `why` holds a non-empty text from here on.
      const why = reason.trim() || fail(400, 'REASON_REQUIRED', '请先填写处理说明。')
      campus.change(booking, { status: 'rejected', reason: why })
      campus.notify(booking.ownerId, 'alumni.booking.rejected', `校友没有接受你的交流申请：${why}`, {
        actorId: account.id,
        entityId: id,
      })
      return { id }
    },
    certified,
  ),
  'alumni.cancel': command(
    z.object({ id: z.string(), reason: text(300) }),
    ({ campus, account, input: { id, reason: given } }) => {
      const booking = campus.find(id, 'alumniBooking')
      const slot = slotOf(campus, booking)
      const isStudent = booking.ownerId === account.id
      if (!isStudent && slot?.ownerId !== account.id) fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
      const reason = given.trim()
      // The other side is told. With the slot gone there is nobody to tell about a student's
      // cancellation.
      const tell = isStudent ? (slot ? [slot.ownerId] : []) : [booking.ownerId]
      // Students can take back a waiting request without a reason. Past this branch only confirmed
      // bookings get through, and those need one; the alumnus answers a waiting request with
      // `alumni.decide` instead.
      if (isStudent && isWaiting(campus, booking)) {
        endBooking(campus, booking, 'withdrawn', { actorId: account.id, reason, tell })
        return { id }
      }
      // Measured by the end of the slot, so a talk that has begun can still be cancelled.
      const isOver = Date.parse(slot?.data.endAt ?? '') <= campus.clock.now()
      if (booking.data.status !== 'confirmed' || isOver) fail(409, 'OVER', '这份申请已经处理或过期。')
      if (!reason) fail(400, 'REASON_REQUIRED', '请说明取消原因。')
      endBooking(campus, booking, 'cancelled', { actorId: account.id, reason, tell })
      return { id }
    },
    certified,
  ),
  'alumni.profile': command(
    z.object({ ...about, accepting: z.boolean() }),
    ({ campus, account, input }) => ({
      id: campus.change(approvedProfileOf(campus, account.id), input).id,
    }),
    certified,
  ),
  'alumni.slot.create': command(
    z.object({ startAt: time, endAt: time, location: words(120) }),
    ({ campus, account, input }) => {
      // The slot keeps the profile's id as `alumniId`, while its `ownerId` is the account's; the
      // other commands compare each with its own kind.
      const { id: alumniId } = approvedProfileOf(campus, account.id)
      const [start, end] = [Date.parse(input.startAt), Date.parse(input.endAt)]
      if (start <= campus.clock.now()) fail(400, 'PAST', '开始时间需要晚于现在。')
      if (end <= start) fail(400, 'INVALID_TIME', '结束时间需要晚于开始时间。')
      // Times are stored in UTC whatever offset was sent: `2025-05-01T10:00+08:00` becomes
      // `2025-05-01T02:00:00.000Z`.
      const data = {
        alumniId,
        startAt: new Date(start).toISOString(),
        endAt: new Date(end).toISOString(),
        location: input.location.trim(),
        open: true,
      }
      return { id: campus.create('alumniSlot', account.id, data).id }
    },
    certified,
  ),
  'alumni.slot.close': command(
    z.object({ id: z.string() }),
    ({ campus, account, input: { id } }) => {
      const slot = campus.find(id, 'alumniSlot')
      if (slot.ownerId !== account.id) fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
      // Closing twice succeeds without a second change. Bookings already made stay.
      if (slot.data.open) campus.change(slot, { open: false })
      return { id }
    },
    certified,
  ),
  'alumni.post': command(
    z.object({ title: words(80), body: words(1000), direction: z.enum(ALUMNI_DIRECTIONS) }),
    ({ campus, account, input: { title, body, direction } }) => {
      const { id: alumniId } = approvedProfileOf(campus, account.id)
      const content = {
        title: title.trim(),
        body: body.trim(),
        board: `校友${direction}`,
        images: [],
        videoId: null,
      }
      // Runs before the post is created, so a refusal leaves no post behind. It gets the trimmed
      // text that is stored.
      refuseBlockedWords(campus, account, content)
      const post = campus.create('post', account.id, { ...content, alumniId, status: 'pending', views: 0 })
      submitForReview(campus, post)
      return { id: post.id }
    },
    { certified: true, speaks: true },
  ),
  'alumni.follow': command(
    z.object({ id: z.string() }),
    ({ campus, account, input: { id } }) => {
      const { ownerId } = campus.findFor(account, id, 'alumniProfile')
      if (ownerId === account.id) fail(409, 'OWN_PROFILE', '不能关注自己。')
      const mark = { accountId: account.id, kind: 'follow', entityId: id }
      // A toggle: following a profile that is already followed ends it.
      campus.setRelation(mark, !follows(campus, account.id, id))
      return { id }
    },
    certified,
  ),
}

export const snapshot: OperationsModule['snapshot'] = { alumni: presentAlumni }

/** They come with the workspace as a part of their own. */
export const visible: OperationsModule['visible'] = {
  alumniProfile: { to: ({ data }) => data.status === 'approved', scopes: [] },
  alumniSlot: { scopes: [] },
  alumniBooking: { scopes: [] },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  alumniProfile: () => '/v2/alumni?view=manage',
  alumniSlot: () => '/v2/alumni?view=manage',
  alumniBooking: () => '/v2/alumni?view=bookings',
}
