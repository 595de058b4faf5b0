import type { AlumniBooking, AlumniBookingStatus, AlumniSection } from '../../../contracts/workspace'

/** A request whose slot has begun or is gone can't be answered any more. */
export function effectiveAlumniBookingStatus(
  alumni: Pick<AlumniSection, 'slots'> | null | undefined,
  booking: Pick<AlumniBooking, 'slotId' | 'status'>,
  now = Date.now(),
): AlumniBookingStatus {
  if (booking.status !== 'pending') return booking.status
  const slot = alumni?.slots?.find(({ id }) => id === booking.slotId)
  return slot && Date.parse(slot.startAt) > now ? 'pending' : 'expired'
}
