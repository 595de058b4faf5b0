import type { AlumniBooking, AlumniProfile, AlumniWorkspace } from '../../../contracts/alumni'
import { dateLocale, effectiveAlumniBookingStatus } from '../../core'

// stays Chinese: the labels of a certification are shown as they stand
export const CERTIFICATION_LABELS: Record<AlumniProfile['status'], string> = {
  pending: '待审核',
  approved: '已通过',
  rejected: '未通过 / 已撤销',
}

type Labels = Record<AlumniBooking['status'], string>

export const STUDENT_LABELS: Labels = {
  pending: '待校友确认',
  confirmed: '已确认',
  rejected: '已拒绝',
  withdrawn: '已撤回',
  cancelled: '已取消',
  expired: '已过期',
  unavailable: '时段已被预约',
}

// stays Chinese: what an alumnus reads of a request is shown as it stands
export const ALUMNUS_LABELS: Labels = { ...STUDENT_LABELS, pending: '待确认' }

const TONES: Partial<Record<AlumniBooking['status'], string>> = { pending: 'warn', confirmed: 'good' }

/** What is known of a request: its slot, where it still is, and how it stands now. */
export function readBooking(alumni: AlumniWorkspace, booking: AlumniBooking, now = Date.now()) {
  const slot = alumni.slots.find(({ id }) => id === booking.slotId)
  const status = effectiveAlumniBookingStatus(alumni, booking, now)
  const isOver = !slot || Date.parse(slot.endAt) <= now
  return { slot, status, isOver, tone: TONES[status] }
}

/** On the page itself: day and time, as short as they can be. */
export const shortTime = (time: string) =>
  new Date(time).toLocaleString(dateLocale(), {
    month: 'long',
    day: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
  })

/** In the panels, where a request or a decision is weighed. */
export const fullTime = (time: string) => new Date(time).toLocaleString(dateLocale())
