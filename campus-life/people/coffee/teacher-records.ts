/*
 * Turns the raw workspace into what the teacher pages work with: own slots, their bookings, an
 * occupancy count and the profile. readTeacherCoffee comes first; moveTargets and
 * buildScheduleEntries take its result. Nothing is stored here, and the time-dependent helpers
 * receive now from the caller, so one render can judge every slot by the same moment.
 */
import type { CoffeeBooking, CoffeeSlot, TeacherCoffeeProfile } from '../../../contracts/coffee'
import type { WorkspacePerson, WorkspaceSnapshot } from '../../../contracts/workspace'
import { entitiesOf, ownEntity } from '../../core'

/**
 * The stored occupied field is left out because occupancy is counted from the bookings instead.
 */
export type TeacherSlot = Omit<CoffeeSlot, 'occupied'> & { id: string }

export interface TeacherBooking extends Omit<CoffeeBooking, 'teacherId'> {
  id: string
  createdAt: string
  person?: WorkspacePerson
}

/** A teacher's own profile, hours and who comes then. */
export function readTeacherCoffee(workspace: WorkspaceSnapshot | null) {
  const me = workspace?.account.id
  // Adding the two parsed times gives NaN if either is invalid, so one test drops such slots
  // before the sort and the later comparisons need real numbers.
  const slots = entitiesOf(workspace, 'coffeeSlot')
    .filter(({ ownerId }) => ownerId === me)
    .map(
      ({ id, data }): TeacherSlot => ({
        id,
        startAt: data.startAt,
        endAt: data.endAt,
        location: data.location ?? '',
        capacity: data.capacity,
        closed: data.closed === true,
      }),
    )
    .filter(({ startAt, endAt }) => !Number.isNaN(Date.parse(startAt) + Date.parse(endAt)))
    .sort((one, other) => Date.parse(one.startAt) - Date.parse(other.startAt))
  // Bookings of a slot dropped above are dropped with it.
  const known = new Set(slots.map(({ id }) => id))
  const bookings = entitiesOf(workspace, 'coffeeBooking')
    .filter(({ data }) => data.teacherId === me && known.has(data.slotId))
    .map(
      ({ id, ownerId, createdAt, data }): TeacherBooking => ({
        ...data,
        id,
        createdAt,
        person: workspace?.people?.find((person) => person.id === ownerId),
        reason: data.reason ?? '',
        history: data.history ?? [],
      }),
    )
  // A confirmed booking with a proposed move takes a place in both slots: moving from A to B
  // counts 1 in A and 1 in B until the proposal is gone.
  const occupied = (slotId: string) =>
    bookings.filter(
      ({ status, slotId: own, proposedSlotId }) =>
        status === 'confirmed' && (own === slotId || proposedSlotId === slotId),
    ).length
  const profile: TeacherCoffeeProfile | undefined = ownEntity(workspace, 'teacherProfile')?.data
  return { profile, slots, bookings, occupied }
}
export type TeacherCoffee = ReturnType<typeof readTeacherCoffee>

export const isOpenSlot = ({ closed, endAt }: Pick<TeacherSlot, 'closed' | 'endAt'>, now: number) =>
  !closed && Date.parse(endAt) > now

/** Where a booking could move to. */
export const moveTargets = ({ slots, occupied }: TeacherCoffee, { slotId }: TeacherBooking, now: number) =>
  slots.filter(
    ({ id, closed, startAt, capacity }) =>
      !closed && id !== slotId && Date.parse(startAt) > now && occupied(id) < capacity,
  )

export interface ScheduleEntry extends TeacherSlot {
  /**
   * Unique per entry, unlike id: one slot can yield several entries that share its id, so
   * cancelled talks use their booking's id.
   */
  scheduleKey: string
  isCancelled: boolean
  cancelledBooking?: TeacherBooking
}
export type ScheduleRange = 'upcoming' | 'all' | 'past'

/** The hours, and beside them the talks that were called off. */
export function buildScheduleEntries(
  { slots, bookings }: Pick<TeacherCoffee, 'slots' | 'bookings'>,
  range: ScheduleRange,
  now: number,
) {
  const entries = slots.flatMap((slot): ScheduleEntry[] => {
    const cancelled = bookings.filter(({ slotId, status }) => slotId === slot.id && status === 'cancelled')
    const talks = cancelled.map((booking) => ({
      ...slot,
      scheduleKey: booking.id,
      isCancelled: true,
      cancelledBooking: booking,
    }))
    // A closed slot with two cancelled bookings yields those two entries only; an open one yields
    // three, itself first. A closed slot without any still yields itself, marked cancelled.
    if (slot.closed && talks.length) return talks
    return [{ ...slot, scheduleKey: slot.id, isCancelled: slot.closed }, ...talks]
  })
  if (range === 'all') return entries
  // Cancelled entries count as past even when their time is still ahead, so they never appear
  // under 'upcoming'.
  const isPast = ({ isCancelled, endAt }: ScheduleEntry) => isCancelled || Date.parse(endAt) <= now
  return entries.filter((entry) => isPast(entry) === (range === 'past'))
}

const noticeTitles: Record<string, string> = {
  'coffee.book': '新的交流预约',
  'coffee.cancel': '预约已取消',
  'coffee.move': '预约改期通知',
  'coffee.answer': '改期回应',
}
export const coffeeNoticeTitle = (event: string) => noticeTitles[event] ?? '预约通知'
