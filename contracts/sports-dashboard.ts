/** What the sports platform passes on, for reading only. Its records come as it keeps them. */

/** How far a student has come in the present term. */
export interface WorkspaceSportsProgress {
  status:
    | 'not-started'
    | 'in-progress'
    | 'completed'
    | 'not-enrolled'
    | 'no-target'
    | 'unavailable'
    | 'sign-in'
  percent: number | null
  completedHours: number | null
  targetHours: number | null
  remainingHours: number | null
  semester: string
  /** `local` when it comes from the sports store of this backend. */
  source: string
  course: string
}

export interface WorkspaceSports {
  /** On the sports platform: `student`, `teacher` or another. */
  role: string
  progress?: WorkspaceSportsProgress
}

/** Anything else than these two means that the platform isn't connected. */
export type SportsStatus = 'available' | 'not-enrolled' | (string & {})

export interface SportsDashboardSnapshot {
  semesters: { id: string; data: { name: string; status: 'CURRENT' | (string & {}) } }[]
  courses: {
    id: string
    data: { semesterId: string; name: string; status: 'DRAFT' | 'PUBLISHED' | 'CLOSED' | (string & {}) }
  }[]
  enrollments: { ownerId: string; data: { status: 'ACTIVE' | (string & {}); courseId: string } }[]
  records: { ownerId: string; createdAt: string; data: { courseId: string; status: string } }[]
  /** Confirmed minutes; of one owner in one course the highest sequence counts. */
  progress: { ownerId: string; data: { courseId: string; sequence?: number; total: number } }[]
  identity: { ownerId: string; data: { role: string } }
  serverNow: string
  /** The first password has to be changed before anything is counted. */
  firstLoginOnly: boolean
  system: { mode: 'NORMAL' | 'MAINTENANCE' }
}
