import type { StateCommands } from './calls'

/** What a teacher says to students who might come for a talk. */
export type TeacherCoffeeProfile = {
  nickname: string
  bio: string
  /** Joined by "、". */
  topics: string
  /** Where one usually meets. */
  location: string
  /** False while no bookings are taken. */
  enabled?: boolean
}

export type CoffeeSlot = {
  startAt: string
  endAt: string
  location: string
  capacity: number
  /** Bookings that hold a place, also those that a proposed move would bring. */
  occupied: number
  closed: boolean
}

export interface CoffeeBookingEvent {
  id: string
  at: string
  action: 'coffee.book' | 'coffee.move' | 'coffee.cancel' | 'coffee.answer'
  /** Of the answer to a move. */
  accepted?: boolean
  reason: string
}

export type CoffeeBooking = {
  slotId: string
  teacherId: string
  topic: string
  status: 'confirmed' | 'cancelled'
  /** The teacher would rather meet then; the student hasn't answered yet. */
  proposedSlotId?: string
  /** Of the last cancellation or move. */
  reason: string
  history: CoffeeBookingEvent[]
}

/** What is over can be neither moved nor cancelled; an hour that was proposed instead may still lie ahead. */
export const isTalkAhead = (
  { slotId, proposedSlotId }: Pick<CoffeeBooking, 'slotId' | 'proposedSlotId'>,
  slots: { id: string; endAt: string }[],
  now: number,
) => slots.some(({ id, endAt }) => [slotId, proposedSlotId].includes(id) && Date.parse(endAt) > now)

export interface CoffeeEntities {
  teacherProfile: TeacherCoffeeProfile
  coffeeSlot: CoffeeSlot
  coffeeBooking: CoffeeBooking
}

type SlotWords = Pick<CoffeeSlot, 'startAt' | 'endAt' | 'location' | 'capacity'>
interface Done {
  id: string
}

export interface CoffeeCommands {
  'coffee.book': { input: { slotId: string; topic: string }; answer: Done }
  'coffee.cancel': { input: { id: string; reason: string }; answer: Done }
  'coffee.move': { input: { id: string; slotId: string; reason: string }; answer: Done }
  'coffee.answer': { input: { id: string; accept: boolean }; answer: Done }
  /** Operators name the teacher for whom they act. */
  'coffee.slot.create': { input: SlotWords & { teacherId?: string }; answer: Done }
  'coffee.slot.update': { input: SlotWords & { id: string; closed?: boolean }; answer: Done }
  /** Without `enabled` a pause stays as it is. */
  'coffee.profile': { input: TeacherCoffeeProfile; answer: Done }
}

export const coffeeStates = { 'coffee.profile': [] } satisfies StateCommands<CoffeeCommands>
