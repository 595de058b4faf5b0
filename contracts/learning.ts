/**
 * Describes the link to a school account, the progress of its sync, and the deadlines shown from
 * it. LearningStatus tells whether the account is connected and, where there is a sync, how each
 * of its four parts fared, with one ItemState per part. Deadlines are the `learningItem` entity,
 * and the 'deadline.detail' command answers with one of them plus its attachments. The files
 * themselves come from a separate route that takes the ids of the deadline and the file.
 */
type ItemState = 'pending' | 'success' | 'error' | 'partial'

/**
 * The overall state and the four parts are separate values: 'complete' says nothing of success, as
 * the type allows it beside `courses: 'error'`. Read the parts to learn what arrived.
 */
export interface SchoolSync {
  state: 'syncing' | 'complete'
  courses: ItemState
  deadlines: ItemState
  mis: ItemState
  materials: ItemState
}

export interface LearningStatus {
  status: { connected: boolean }
  /**
   * May be missing even when `status` is there, so check it before reading a part. The shorter
   * answer of 'GET /api/learning/status' has a plain `state` instead, which is required.
   */
  sync?: SchoolSync
  warnings: string[]
}

export type Deadline = {
  /**
   * A fixed literal, by which a deadline can be told from other kinds of item in a union.
   */
  type: 'deadline'
  title: string
  startAt: string
  course?: string
  /** "tessaly" for those of the school's course platform. */
  source?: string
  description?: string
  instructions?: string
  /**
   * Separate from `schoolCompleted`: the type lets the two differ, so neither can stand in for the
   * other. Both are optional, and a missing flag isn't the same as a stored false.
   */
  done?: boolean
  schoolCheckedAt?: string
  schoolContentStatus?: string
  schoolSubmissionVerified?: boolean
  schoolCompleted?: boolean
  schoolNotReturned?: boolean
}

export interface LearningEntities {
  learningItem: Deadline
}

export interface DeadlineAttachment {
  id: string
  name: string
  /** Bytes. */
  size: number | null
  mime?: string
}

export interface DeadlineDetail {
  /**
   * Attachments are added here and aren't part of Deadline, so the plain entity has no list of
   * files. The list may be missing as well as empty.
   */
  item: Deadline & { attachments?: DeadlineAttachment[] }
  warnings: string[]
  /** Checked with the school just now. */
  fresh: boolean
  connected: boolean
  sourceUrl?: string
}

export interface LearningRoutes {
  'GET /api/learning': { answer: LearningStatus }
  'GET /api/learning/status': { answer: { accountId: string; state: SchoolSync['state'] } }
  'POST /api/auth/school-connect': {
    /**
     * The answer has only `connected: true`; a refused login has no form in this type, so callers
     * need to handle failure apart from the answer.
     */
    body: { identifier: string; password: string }
    answer: { connected: true }
  }
  'POST /api/learning/command': {
    /**
     * `operation` selects the type of `input`. `Record<string, never>` admits an object without
     * members, so 'school-sync.defer' is sent with `{}`.
     */
    body:
      | { operation: 'school-sync.defer'; input: Record<string, never> }
      | { operation: 'deadline.detail'; input: { id: string } }
    /**
     * The union isn't tied to the operation that was sent. Narrow it by a member, such as `'item'
     * in answer`, before reading the detail.
     */
    answer: { saved: true } | DeadlineDetail
  }
  'GET /api/learning/deadlines/:id/files/:file': { answer: Blob }
}
