import {
  ALUMNI_BOOKING_CONFIRMED,
  type AlumniBooking,
  type AlumniHistoryEntry,
  type AlumniProfile,
  type AlumniSlot,
  type AlumniWorkspace,
} from '../../../contracts/alumni'
import { fail } from '../../core/refusal'
import type { Account, Campus, Entity } from '../campus'
import { follows, isReviewer, shownName } from '../community/people'
import type { Look } from '../operations'

/** An alumnus, a slot and a request; each belongs to whoever made it. */
export interface StoredAlumni {
  alumniProfile: Omit<AlumniProfile, 'id' | 'owner' | 'proofs'>
  alumniSlot: Omit<AlumniSlot, 'id' | 'occupied'>
  alumniBooking: Omit<AlumniBooking, 'id' | 'student'>
}
export type ProfileEntity = Entity<StoredAlumni['alumniProfile']>
export type SlotEntity = Entity<StoredAlumni['alumniSlot']>
export type BookingEntity = Entity<StoredAlumni['alumniBooking']>

const history = (campus: Campus) => campus.own('alumni history', () => [] as AlumniHistoryEntry[])

/** The latest stands first. */
export function note(campus: Campus, entry: Omit<AlumniHistoryEntry, 'id' | 'at'>, at = campus.clock.iso()) {
  history(campus).unshift({ id: campus.newId(), at, ...entry })
}

export const profileOf = (campus: Campus, accountId: string) =>
  campus.ofKind('alumniProfile').find(({ ownerId }) => ownerId === accountId)

/** The public page of the account; without one there is nothing it may do as an alumnus. */
export function approvedProfileOf(campus: Campus, accountId: string) {
  const profile = profileOf(campus, accountId)
  if (profile?.data.status === 'approved') return profile
  return fail(403, 'ALUMNI_ONLY', '完成校友认证后才能使用这项功能。')
}

export const isTaken = (campus: Campus, slotId: string) =>
  campus.ofKind('alumniBooking').some(({ data }) => data.slotId === slotId && data.status === 'confirmed')

/** The slot of a request; none once it was taken away with its alumnus. */
export const slotOf = (campus: Campus, { data }: BookingEntity) =>
  campus.entities.get(data.slotId) as SlotEntity | undefined

export const isWaiting = (campus: Campus, booking: BookingEntity) =>
  booking.data.status === 'pending' &&
  Date.parse(slotOf(campus, booking)?.data.startAt ?? '') > campus.clock.now()

/** Ends an appointment, or a request that nobody has to explain, and tells the other side. */
export function endBooking(
  campus: Campus,
  booking: BookingEntity,
  status: 'cancelled' | 'withdrawn',
  { actorId, reason, tell }: { actorId: string; reason: string; tell: string[] },
) {
  const wasConfirmed = booking.data.status === 'confirmed'
  campus.change(booking, { status, reason })
  if (wasConfirmed) {
    note(campus, { actor: actorId, objectId: booking.id, action: '校友交流预约已取消', reason })
  }
  const what = status === 'cancelled' ? '校友交流预约已取消' : '校友交流申请已撤回'
  for (const one of tell) {
    const entityId = one === booking.ownerId ? booking.id : booking.data.slotId
    campus.notify(one, `alumni.booking.${status}`, reason ? `${what}：${reason}` : what, {
      actorId,
      entityId,
    })
  }
}

/** Of several requests for a slot only one can become an appointment. */
export function confirmBooking(campus: Campus, booking: BookingEntity, actorId: string) {
  campus.change(booking, { status: 'confirmed', reason: '' })
  note(campus, { actor: actorId, objectId: booking.id, action: ALUMNI_BOOKING_CONFIRMED, reason: '' })
  campus.notify(booking.ownerId, 'alumni.booking.confirmed', '校友已确认你的交流预约', {
    actorId,
    entityId: booking.id,
  })
  for (const other of campus.ofKind('alumniBooking')) {
    if (other.data.slotId !== booking.data.slotId || other.data.status !== 'pending') continue
    campus.change(other, { status: 'unavailable' })
    campus.notify(other.ownerId, 'alumni.booking.unavailable', '你申请的交流时段已被预约，可以看看其他时段', {
      actorId,
      entityId: other.id,
    })
  }
}

/** The alumni part of a workspace: whole for reviewers where they review, for others what is public or their own. */
export function presentAlumni({ campus, account, scope }: Look): AlumniWorkspace | undefined {
  if (scope === 'teacher' || scope === 'mail') return
  const reviews = (scope === 'verification' || scope === 'all') && isReviewer(account)
  const profiles = campus
    .ofKind('alumniProfile')
    .filter(({ ownerId, data }) => reviews || ownerId === account.id || data.status === 'approved')
  const ids = new Set(profiles.map(({ id }) => id))
  const now = campus.clock.now()

  const bookings = campus.ofKind('alumniBooking')
  const own = bookings.filter(
    (booking) => booking.ownerId === account.id || slotOf(campus, booking)?.ownerId === account.id,
  )
  const ownIds = new Set(own.map(({ id }) => id))
  const neededSlots = new Set(own.map(({ data }) => data.slotId))
  const taken = new Set(bookings.flatMap(({ data }) => (data.status === 'confirmed' ? [data.slotId] : [])))
  const slots = campus
    .ofKind('alumniSlot')
    .filter(
      ({ id, ownerId, data }) =>
        ownerId === account.id ||
        neededSlots.has(id) ||
        (data.open && ids.has(data.alumniId) && Date.parse(data.endAt) > now),
    )
    .sort((one, other) => one.data.startAt.localeCompare(other.data.startAt))

  return {
    profiles: profiles.map((profile) => presentProfile(profile, reviews || profile.ownerId === account.id)),
    slots: slots.map(({ id, data }) => ({ id, ...data, occupied: taken.has(id) })),
    bookings: own.map(({ id, ownerId, data }) => ({ id, student: ownerId, ...data })),
    follows: profiles
      .filter(({ id }) => follows(campus, account.id, id))
      .map(({ id }) => ({ student: account.id, alumniId: id })),
    history: history(campus)
      .filter(({ objectId }) => (reviews ? ids.has(objectId) : ownIds.has(objectId)))
      .map((entry) => ({ ...entry, actor: nameOf(campus.accounts.get(entry.actor)) })),
  }
}

const nameOf = (account?: Account) => account?.name ?? shownName(account)

function presentProfile({ id, ownerId, data }: ProfileEntity, whole: boolean): AlumniProfile {
  if (whole) return { id, owner: ownerId, ...data }
  const { studentNumber, studentNumberSource, evidence, reviewNote, proofCount, proofSetId, ...open } = data
  return { id, owner: ownerId, ...open }
}
