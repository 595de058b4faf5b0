import type { StateCommands } from './calls'
import type { CertificationProof } from './certifications'

export const ALUMNI_DIRECTIONS = ['升学', '就业'] as const
export type AlumniDirection = (typeof ALUMNI_DIRECTIONS)[number]
export const FIRST_GRADUATION_YEAR = 2005

/** What alumni say about themselves. */
export interface AlumniWords {
  city: string
  direction: AlumniDirection
  /** What they study or work at now. */
  experience: string
  topics: string
  bio: string
}

/** Certification and public page of one person. Others get it once it is approved, and without what proves it. */
export interface AlumniProfile extends AlumniWords {
  id: string
  owner: string
  name: string
  major: string
  graduationYear: number
  status: 'pending' | 'approved' | 'rejected'
  /** Takes new requests. */
  accepting: boolean
  studentNumber?: string
  /** Where the number comes from; missing when the applicant typed it. */
  studentNumberSource?: 'enrollment' | 'verified-email'
  evidence?: string
  reviewNote?: string
  proofs?: CertificationProof[]
  proofCount?: number
  proofSetId?: string
}

export interface AlumniSlot {
  id: string
  alumniId: string
  startAt: string
  endAt: string
  location: string
  open: boolean
  /** A request for it has been confirmed. */
  occupied?: boolean
}

export type AlumniBookingStatus =
  'pending' | 'confirmed' | 'rejected' | 'withdrawn' | 'cancelled' | 'expired' | 'unavailable'

/** A student's request for a slot; it becomes an appointment when the alumnus confirms it. */
export interface AlumniBooking {
  id: string
  slotId: string
  student: string
  question: string
  status: AlumniBookingStatus
  /** Of the last refusal or cancellation. */
  reason: string
}

export interface AlumniHistoryEntry {
  id: string
  actor: string
  /** A profile or a booking. */
  objectId: string
  action: string
  reason: string
  at: string
}

export interface AlumniWorkspace {
  profiles: AlumniProfile[]
  slots: AlumniSlot[]
  bookings: AlumniBooking[]
  follows: { student: string; alumniId: string }[]
  history: AlumniHistoryEntry[]
  notices?: unknown[]
}

/** The action in the history by which a request became an appointment. */
export const ALUMNI_BOOKING_CONFIRMED = '校友交流预约已确认'

interface Done {
  id: string
}

export interface AlumniCommands {
  'alumni.apply': {
    input: AlumniWords & {
      /** Without one the account's own counts. */
      name?: string
      studentNumber: string
      major: string
      graduationYear: number
      evidence: string
      proofs?: CertificationProof[]
    }
    answer: Done
  }
  'alumni.review': { input: { id: string; approve: boolean; reason?: string }; answer: Done }
  'alumni.request': { input: { slotId: string; question: string }; answer: Done }
  'alumni.decide': { input: { id: string; accept: boolean; reason?: string }; answer: Done }
  'alumni.cancel': { input: { id: string; reason: string }; answer: Done }
  'alumni.profile': { input: AlumniWords & { accepting: boolean }; answer: Done }
  'alumni.slot.create': { input: { startAt: string; endAt: string; location: string }; answer: Done }
  'alumni.slot.close': { input: { id: string }; answer: Done }
  'alumni.post': { input: { title: string; body: string; direction: AlumniDirection }; answer: Done }
  /** Follows, or stops following. */
  'alumni.follow': { input: { id: string }; answer: Done }
}

export const alumniStates = { 'alumni.profile': [] } satisfies StateCommands<AlumniCommands>
