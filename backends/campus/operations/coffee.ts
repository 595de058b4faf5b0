/*
 * Books talks between certified accounts and teachers. A booking is confirmed at once, without a
 * request step; the teacher's side can then propose a move, which the student accepts or declines.
 * While a move is open, `proposedSlotId` is set and the booking holds a place in both slots.
 * Places are counted from the bookings whenever they are needed, so booking, moving and editing a
 * slot go by the same number. Each step of a booking is also added to its history and notified to
 * those concerned.
 */
import { z } from 'zod'
import {
  type CoffeeBooking,
  type CoffeeBookingEvent,
  type CoffeeSlot,
  isTalkAhead,
} from '../../../contracts/coffee'
import { fail } from '../../core/refusal'
import { type Account, type Campus, changeOwn, type Entity } from '../campus'
import { isOperator, shownName } from '../community/people'
import { command, type OperationsModule } from '../operations'

/**
 * `occupied` isn't stored, because it follows from the bookings; `view` adds it when a slot is
 * sent out.
 */
export type StoredSlot = Omit<CoffeeSlot, 'occupied'>
type Slot = Entity<StoredSlot>
type Booking = Entity<CoffeeBooking>

const certified = { certified: true }
const teacher = { roles: ['teacher' as const] }
/** Operators act for a teacher. */
const hosts = { roles: ['teacher' as const, 'operator' as const, 'superadmin' as const] }

/** Both sides count alike: a proposed move holds a place there too. */
export const occupied = (campus: Campus, slotId: string) =>
  campus
    .ofKind('coffeeBooking')
    .filter(
      ({ data }) => data.status === 'confirmed' && (data.slotId === slotId || data.proposedSlotId === slotId),
    ).length

/** Whether a student has a place in a slot, or would get one by a proposed move. */
const holdsPlace = (campus: Campus, accountId: string, slotId: string) =>
  campus
    .ofKind('coffeeBooking')
    .some(
      ({ ownerId, data }) =>
        ownerId === accountId &&
        data.status === 'confirmed' &&
        (data.slotId === slotId || data.proposedSlotId === slotId),
    )

/** Nobody can take a place in a slot that is closed, has begun or is full. */
function checkPlace(campus: Campus, { id, data }: Slot) {
  if (data.closed) fail(409, 'SLOT_CLOSED', '这个时段已经关闭，请选择其他时段。')
  if (Date.parse(data.startAt) <= campus.clock.now()) fail(409, 'SLOT_STARTED', '这个时段已经开始或结束。')
  // A slot for 3 with 2 confirmed bookings and 1 proposed move into it is full.
  if (occupied(campus, id) >= data.capacity) fail(409, 'SLOT_FULL', '这个时段已约满，请选择其他时段。')
}

/**
 * Id and time come from the campus, so callers pass just what happened.
 */
function record(campus: Campus, booking: Booking, event: Omit<CoffeeBookingEvent, 'id' | 'at'>) {
  booking.data.history.push({ id: campus.newId(), at: campus.clock.iso(), ...event })
}

/**
 * Cancelling, moving and answering start here, so a cancelled booking can't be changed again.
 */
function confirmedBooking(campus: Campus, id: string) {
  const booking = campus.find(id, 'coffeeBooking')
  if (booking.data.status !== 'confirmed') fail(409, 'BOOKING_CANCELLED', '这份预约已经取消。')
  return booking
}

function checkAhead(campus: Campus, { data }: Booking) {
  // A booking holds only slot ids, so the end times are handed over with it.
  const slots = campus.ofKind('coffeeSlot').map(({ id, data: { endAt } }) => ({ id, endAt }))
  if (!isTalkAhead(data, slots, campus.clock.now())) fail(409, 'TALK_OVER', '这次交流已经结束。')
}

const isHost = (account: Account, teacherId: string) => account.id === teacherId || isOperator(account)

/**
 * Strangers are told that the content doesn't exist, not that it is barred to them.
 */
const refuseStranger = (isTheirs: boolean) => isTheirs || fail(404, 'NOT_FOUND', '内容不存在或已经删除。')

const time = z.string().refine((value) => !Number.isNaN(Date.parse(value)))
/**
 * Creating and editing a slot share these limits. The location is trimmed before its length is
 * checked, so blanks alone fail.
 */
const slotWords = {
  startAt: time,
  endAt: time,
  location: z.string().trim().min(1).max(100),
  capacity: z.number().int().min(1).max(1000),
}
const reason = z.string().max(500)

/**
 * Compares moments, not strings: `2025-05-01T10:00+08:00` equals `2025-05-01T02:00Z`. Slots keep
 * the time as it was sent, so an edit may bring the same moment in another form.
 */
const isSameTime = (one: string, other: string) => Date.parse(one) === Date.parse(other)

function checkTimes(campus: Campus, { startAt, endAt }: Pick<StoredSlot, 'startAt' | 'endAt'>) {
  const isAhead = Date.parse(startAt) > campus.clock.now() && Date.parse(endAt) > Date.parse(startAt)
  if (!isAhead) fail(400, 'INVALID_TIME', '请填写未来有效起止时间。')
}

export const commands: OperationsModule['commands'] = {
  'coffee.book': command(
    z.object({ slotId: z.string(), topic: z.string().max(500).regex(/\S/) }),
    ({ campus, account, input: { slotId, topic } }) => {
      const slot = campus.find(slotId, 'coffeeSlot')
      const teacherId = slot.ownerId
      if (teacherId === account.id) fail(409, 'OWN_SLOT', '不能预约自己开放的时段。')
      const profile = campus.ofKind('teacherProfile').find(({ ownerId }) => ownerId === teacherId)
      // Only an explicit `false` pauses a teacher; one without a profile can be booked.
      if (profile?.data.enabled === false) fail(409, 'TEACHER_PAUSED', '老师暂停预约，请稍后再来。')
      // Comes before `checkPlace`, so a student who is already in a full slot hears that, and not
      // that it is full.
      if (holdsPlace(campus, account.id, slotId)) fail(409, 'ALREADY_BOOKED', '你已经预约了这个时段。')
      checkPlace(campus, slot)
      const booking = campus.create('coffeeBooking', account.id, {
        slotId,
        teacherId,
        topic,
        status: 'confirmed',
        reason: '',
        history: [],
      })
      record(campus, booking, { action: 'coffee.book', reason: '' })
      campus.notify(teacherId, 'coffee.book', `${shownName(account)}预约了与你交流：${topic}`, {
        actorId: account.id,
        entityId: booking.id,
      })
      return { id: booking.id }
    },
    certified,
  ),
  'coffee.cancel': command(
    z.object({ id: z.string(), reason }),
    ({ campus, account, input: { id, reason } }) => {
      const booking = confirmedBooking(campus, id)
      const { teacherId } = booking.data
      const isStudent = booking.ownerId === account.id
      refuseStranger(isStudent || isHost(account, teacherId))
      checkAhead(campus, booking)
      // Students may cancel without a reason; the teacher or an operator has to give one.
      if (!isStudent && !reason.trim()) fail(400, 'REASON_REQUIRED', '请填写取消原因。')
      // The status alone frees both places, since only confirmed bookings are counted. The
      // proposal is cleared so that nothing goes on treating the move as open.
      campus.change(booking, { status: 'cancelled', proposedSlotId: undefined, reason })
      record(campus, booking, { action: 'coffee.cancel', reason })
      const body = `${shownName(account)}取消了 Coffee Chat${reason.trim() ? `：${reason}` : ''}`
      // Whoever cancelled isn't told: a student's cancellation reaches the teacher, an operator's
      // reaches both sides.
      for (const one of [booking.ownerId, teacherId]) {
        if (one !== account.id)
          campus.notify(one, 'coffee.cancel', body, { actorId: account.id, entityId: id })
      }
      return { id }
    },
    certified,
  ),
  'coffee.move': command(
    z.object({ id: z.string(), slotId: z.string(), reason: reason.regex(/\S/) }),
    ({ campus, account, input: { id, slotId, reason } }) => {
      const booking = confirmedBooking(campus, id)
      const slot = campus.find(slotId, 'coffeeSlot')
      const { teacherId } = booking.data
      // The new slot must belong to the same teacher, for operators too, because the booking's
      // `teacherId` doesn't change with a move.
      refuseStranger(isHost(account, teacherId) && slot.ownerId === teacherId)
      checkAhead(campus, booking)
      // One proposal at a time; a second would overwrite the first before the student has
      // answered.
      if (booking.data.proposedSlotId) fail(409, 'MOVE_PENDING', '已经提出改期，请等待学生回复。')
      if (booking.data.slotId === slotId) fail(409, 'SAME_SLOT', '请选择另一个时段。')
      if (holdsPlace(campus, booking.ownerId, slotId)) {
        fail(409, 'ALREADY_BOOKED', '这位同学已经预约了那个时段，请选择其他时段。')
      }
      // The proposal takes up its place at once, so there must be room now, not just when the
      // student answers.
      checkPlace(campus, slot)
      campus.change(booking, { proposedSlotId: slotId, reason })
      record(campus, booking, { action: 'coffee.move', reason })
      const teacher = shownName(campus.accounts.get(teacherId))
      campus.notify(booking.ownerId, 'coffee.move', `${teacher}老师想改期：${reason}`, {
        actorId: account.id,
        entityId: id,
      })
      return { id }
    },
    hosts,
  ),
  'coffee.answer': command(
    z.object({ id: z.string(), accept: z.boolean() }),
    ({ campus, account, input: { id, accept } }) => {
      const booking = confirmedBooking(campus, id)
      refuseStranger(booking.ownerId === account.id)
      const { proposedSlotId, slotId, teacherId } = booking.data
      if (!proposedSlotId) return fail(409, 'NO_MOVE', '老师的改期提议已经结束。')
      const starts = Date.parse(campus.find(proposedSlotId, 'coffeeSlot').data.startAt)
      // Room isn't checked again, as the proposal has held its place since it was made. Time has
      // passed, though, so the start is. Declining works even after that start.
      if (accept && starts <= campus.clock.now()) fail(409, 'SLOT_STARTED', '这个时段已经开始或结束。')
      // Either answer clears the proposal and so frees one place: the old slot's on accepting, the
      // proposed one's on declining.
      campus.change(booking, { slotId: accept ? proposedSlotId : slotId, proposedSlotId: undefined })
      record(campus, booking, { action: 'coffee.answer', accepted: accept, reason: '' })
      const answer = accept ? '接受了改期' : '想保留原来的时间'
      campus.notify(teacherId, 'coffee.answer', `${shownName(account)}${answer}`, {
        actorId: account.id,
        entityId: id,
      })
      return { id }
    },
    certified,
  ),
  'coffee.slot.create': command(
    z.object({ ...slotWords, teacherId: z.string().optional() }),
    ({ campus, account, input: { teacherId = account.id, ...input } }) => {
      refuseStranger(isHost(account, teacherId))
      // Operators pass the host check without being teachers, so the role is checked on the
      // account that the slot is for.
      if (!campus.accounts.get(teacherId)?.roles.includes('teacher')) {
        fail(400, 'NOT_A_TEACHER', '只有教师可以开放交流时段，请选择一位教师。')
      }
      checkTimes(campus, input)
      // The slot belongs to the teacher even when an operator opens it, because booking takes the
      // teacher from `ownerId`.
      return { id: campus.create('coffeeSlot', teacherId, { ...input, closed: false }).id }
    },
    hosts,
  ),
  'coffee.slot.update': command(
    z.object({ id: z.string(), ...slotWords, closed: z.boolean().optional() }),
    ({ campus, account, input: { id, ...input } }) => {
      const slot = campus.find(id, 'coffeeSlot')
      refuseStranger(isHost(account, slot.ownerId))
      const { startAt, endAt, location } = slot.data
      // Counts proposed moves into this slot too, so they block closing and rescheduling like
      // bookings do.
      const taken = occupied(campus, id)
      if (input.closed && taken) fail(409, 'SLOT_BOOKED', '已有学生预约，请先改期或取消。')
      const isMoved = !isSameTime(input.startAt, startAt) || !isSameTime(input.endAt, endAt)
      if (taken && (isMoved || input.location !== location)) {
        fail(409, 'SLOT_BOOKED', '已有学生预约，不能更改时间和地点。')
      }
      // Capacity may change while there are bookings, but not below them: with 3 taken, 5 can
      // become 3 but not 2.
      if (input.capacity < taken) fail(409, 'SLOT_BOOKED', '预约容量不能少于已有的预约。')
      // Unchanged times aren't checked again, so other fields can be edited after the slot has
      // begun.
      if (isMoved) checkTimes(campus, input)
      return { id: campus.change(slot, input).id }
    },
    hosts,
  ),
  'coffee.profile': command(
    z.object({
      nickname: z.string().trim().min(1, '请填写“展示名称”。').max(20),
      bio: z.string().max(1000),
      topics: z.string().trim().min(1).max(200),
      location: z.string().trim().min(1).max(100),
      enabled: z.boolean().optional(),
    }),
    ({ campus, account, input }) => ({ id: changeOwn(campus, account.id, 'teacherProfile', input).id }),
    teacher,
  ),
}

const scopes = ['all' as const, 'app' as const, 'teacher' as const]

export const visible: OperationsModule['visible'] = {
  teacherProfile: { to: () => true, scopes },
  coffeeSlot: {
    /** Those that are over only to whoever booked them. */
    to: ({ id, data }, { campus, account, scope }) =>
      Date.parse(data.endAt) > campus.clock.now() ||
      (scope === 'all' && isOperator(account)) ||
      campus
        .ofKind('coffeeBooking')
        .some(
          ({ ownerId, data: { slotId, proposedSlotId } }) =>
            ownerId === account.id && (slotId === id || proposedSlotId === id),
        ),
    scopes,
    // Sorted by parsed time, since stored strings with different offsets wouldn't sort correctly
    // as text.
    carried: (slots) =>
      slots.toSorted((one, other) => Date.parse(one.data.startAt) - Date.parse(other.data.startAt)),
    view: ({ id, data }, { campus }) => ({ ...data, occupied: occupied(campus, id) }),
  },
  coffeeBooking: {
    to: ({ data }, { account, scope }) =>
      data.teacherId === account.id || (scope === 'all' && isOperator(account)),
    scopes,
  },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  // An open move leads to the student's events, otherwise the link goes to the booked slot. Ids
  // are encoded because they stand in a query.
  coffeeBooking: ({ data: { teacherId, slotId, proposedSlotId } }) =>
    proposedSlotId
      ? '/v2/me?tab=events'
      : `/v2/coffee?teacher=${encodeURIComponent(teacherId)}&slot=${encodeURIComponent(slotId)}`,
}

/** Appointments go with either side. */
export const forget: OperationsModule['forget'] = (campus, { id }) => {
  // A booking is owned by the student, so those of a departing teacher have to be found by
  // `teacherId`.
  for (const booking of campus.ofKind('coffeeBooking')) {
    if (booking.data.teacherId === id) campus.entities.delete(booking.id)
  }
}
