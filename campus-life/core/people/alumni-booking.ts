import type { AlumniBooking, AlumniBookingStatus, AlumniSlot } from '../../../contracts/alumni'

/** A request whose slot has begun or is gone can't be answered any more. */
export function effectiveAlumniBookingStatus(
  alumni: { slots?: Pick<AlumniSlot, 'id' | 'startAt'>[] } | null | undefined,
  booking: Pick<AlumniBooking, 'slotId' | 'status'>,
  now = Date.now(),
): AlumniBookingStatus {
  if (booking.status !== 'pending') return booking.status
  const slot = alumni?.slots?.find(({ id }) => id === booking.slotId)
  return slot && Date.parse(slot.startAt) > now ? 'pending' : 'expired'
}
