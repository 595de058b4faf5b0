/*
 * Reads the alumni part of a state and decides certifications in a local record.
 * reviewAlumniLocally first checks role, current status and reason, then works out which bookings
 * end, and last builds a new state with profile, slots, bookings, history and notices changed
 * together. The state passed in stays as it was, and a throw comes before anything is built.
 */
import type { AlumniWorkspace } from '../../../contracts/alumni'
import { newId } from '../data/new-id'
import { effectiveAlumniBookingStatus } from './alumni-booking'
import type { LocalState } from './local-state'

const nothing: AlumniWorkspace = {
  profiles: [],
  slots: [],
  bookings: [],
  follows: [],
  history: [],
  notices: [],
}

/** The alumni part of the workspace, or of this browser's record. */
export const alumniState = (state: { alumni?: AlumniWorkspace } | null | undefined) =>
  state?.alumni ?? nothing

/** Decides a certification in the record of this browser; what may not be decided throws the words to show. */
export function reviewAlumniLocally(
  state: LocalState,
  actor: { role: string; id: string },
  id: string,
  approve: boolean,
  reason: string,
  now = Date.now(),
): LocalState {
  const { alumni } = state
  const profile = alumni.profiles.find((one) => one.id === id)
  // A pending profile can be approved or rejected, an approved one can only be revoked, and a
  // rejected one can't be decided again.
  const mayDecide = profile?.status === 'pending' || (profile?.status === 'approved' && !approve)
  if (actor.role !== 'admin' || !profile || !mayDecide) throw new Error('当前认证不能进行该操作。')
  const reviewNote = reason.trim()
  if (!approve && !reviewNote) throw new Error('驳回或撤销认证必须填写原因。')

  const at = new Date(now).toISOString()
  const slots = new Map(alumni.slots.map((slot) => [slot.id, slot]))
  // Take a slot from 10:00 to 11:00 and a revocation at 10:30: a confirmed booking is cancelled,
  // while a pending one already counts as expired and keeps its stored status.
  const ends = (booking: (typeof alumni.bookings)[number]) => {
    const slot = slots.get(booking.slotId)
    return (
      !approve &&
      slot?.alumniId === id &&
      Date.parse(slot.endAt) > now &&
      ['pending', 'confirmed'].includes(effectiveAlumniBookingStatus(alumni, booking, now))
    )
  }
  const ended = alumni.bookings.filter(ends)
  // stays Chinese: a record, shown as it stands
  const action = approve ? '校友认证已通过' : '校友认证未通过或已撤销，相关预约已取消'
  const body = reviewNote ? `${action}：${reviewNote}` : action
  // Called once for each distinct owner, so a student with two cancelled bookings gets one notice.
  const notice = (owner: string) => ({ id: newId(), owner, body, read: false, at })
  return {
    ...state,
    alumni: {
      ...alumni,
      profiles: alumni.profiles.map((one) =>
        one === profile ? { ...one, status: approve ? 'approved' : 'rejected', reviewNote } : one,
      ),
      slots: alumni.slots.map((slot) => (!approve && slot.alumniId === id ? { ...slot, open: false } : slot)),
      // stays Chinese: a record, shown as it stands
      bookings: alumni.bookings.map((booking) =>
        ended.includes(booking)
          ? { ...booking, status: 'cancelled', reason: '校友认证已撤销，预约取消' }
          : booking,
      ),
      history: [
        { id: newId(), actor: actor.id, objectId: id, action, reason: reviewNote, at },
        ...alumni.history,
      ],
      notices: [
        ...[...new Set([profile.owner, ...ended.map(({ student }) => student)])].map(notice),
        ...alumni.notices,
      ],
    },
  }
}
