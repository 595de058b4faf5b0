import type { WorkspaceEntity } from './workspace'

/** What is recognised in a mail, and what operators edit. */
export type MailActivityFields = {
  title: string
  description: string
  /** Time in UTC+8 such as `2027-01-01T10:00:00+08:00`, or nothing. */
  startAt: string
  /** The same, or a bare date for something that goes on until the end of that day. */
  endAt: string
  location: string
  host: string
  conditions: string
}

/** One activity that was recognised in a mail. */
export type MailCandidate = MailActivityFields & {
  /** News and information have no time or place of their own. */
  contentType?: 'news' | 'information'
}

/** A picture as an address, or as a data address on its way to the backend. */
export interface MailPicture {
  name: string
  data: string
}

export interface MailRecord {
  /** Another than that of its entity: the screenshot import answers with it. */
  id: string
  /** `pending` until it is first shown or taken off. */
  status: 'pending' | 'published' | 'hidden'
  importedAt: string
  /** The mail as it came. */
  source: {
    /** Its Message-ID keeps a mail from being imported twice. */
    messageId: string
    subject: string
    sender: string
    /** May hold HTML character references. */
    body: string
    cover?: MailPicture
  }
  fields: MailCandidate
  /** What couldn't be read for certain, in words. */
  extraction?: { issues?: string[] }
  /** The latest step last. */
  history: { action: string; at: string; reason: string }[]
}

/** What waits for an operator, or has been settled. */
export interface Review {
  status: 'accepted' | 'review'
  reason?: string
}

/** What the workspace's entities of kind `mail` hold. */
export type SchoolMailRecord = {
  record: MailRecord
  /** In the order of the mail; without them the record's `fields` are the only one. */
  candidates?: MailCandidate[]
  /** Made from a picture, or a correction of an earlier mail; none for ordinary mail. */
  purpose?: 'screenshot' | 'revision'
  /** How a settled mail was settled: split into several, or tied to the earlier one that it corrects. */
  resolvedAs?: '' | 'split' | 'revised'
  /** What a split produced, one for each candidate and in their order. */
  childMailIds?: string[]
  /** The mail that a correction corrects. */
  targetMailId?: string
  /** The mail from which this one was split. */
  parentMailId?: string
  /** The worker's job that brought it. */
  autoKey?: string
  /** When the worker itself settled it. */
  autoManagedAt?: string
  /** Whether an operator has gone over its activities, also before it was split. */
  isEdited?: boolean
  /** Whether its end time still waits for an operator. */
  timeReview?: Review
  contentReview?: Review
  /** Only in the full record. */
  reviewImages?: MailPicture[]
}

export type MailJobStatus =
  | 'queued'
  | 'running'
  | 'retry'
  | 'failed'
  | 'published'
  | 'reviewed'
  | 'automatic'
  | 'time-review'
  | 'needs-review'
  | 'ignored'
  | 'rejected'

export type MailWorkerError =
  'worker-interrupted' | 'analysis-failed' | 'poster-failed' | 'publish-failed' | 'mail-format-or-size'

export type MailJob = {
  id: string
  status: MailJobStatus
  attempts: number
  updated_at: string
  error?: MailWorkerError
  /** When it is tried again. */
  next_at?: string
}

export type MailWorkerStatus = {
  /** `batch-complete`: old mail is sorted, the collection hasn't begun yet. */
  connection: 'collecting' | 'checking' | 'unavailable' | 'batch-complete'
  heartbeat: string
  /** It collects every ten minutes, and shows and withdraws activities by itself. */
  autoDisplayEnabled: boolean
  nextCollectionAt?: string
  lastCollectedAt?: string
  jobs: MailJob[]
}

export type MailRetryRequest = {
  /** `pending` until the worker takes it. */
  status: 'pending' | 'taken'
  jobId: string
}

export interface SchoolMailEntities {
  mail: SchoolMailRecord
  mailWorker: MailWorkerStatus
  mailRetry: MailRetryRequest
}

/** A file that came with a mail. */
export interface ActivityMailFile {
  id: string
  version: number
  name: string
  /** Bytes. */
  size: number
  url: string
  publicActivityIds: string[]
}

/** What a command is about, in the version that its sender has seen. */
type Seen = { id: string; expectedVersion: number }
type Done = { id: string }

export interface SchoolMailCommands {
  'mail.import': {
    input: {
      messageId: string
      subject: string
      sender: string
      body: string
      /** Data address of a picture. */
      cover?: string
      coverName?: string
      /** Show it at once rather than some seconds later. */
      publish?: boolean
      /** It corrects an earlier mail, to which an operator ties it. */
      revision?: boolean
    }
    answer: Done
  }
  'mail.edit': { input: MailActivityFields & Seen & { candidateIndex: number; reason: string }; answer: Done }
  /** Corrects the first activity of a mail, from a list that keeps no versions. */
  'mail.correct': {
    input: Omit<MailActivityFields, 'host' | 'conditions'> & {
      id: string
      host?: string
      conditions?: string
      reason: string
    }
    answer: Done
  }
  /** Takes the activity of a settled mail off, or shows it again. */
  'mail.visibility': { input: { id: string; publish: boolean; reason: string }; answer: Done }
  'mail.cover': { input: { id: string; cover: string; coverName: string; reason: string }; answer: Done }
  'mail.retry': { input: { jobId: string }; answer: Done }
  'mail.file.review': {
    input: Seen & { activityId: string; publish: boolean; reason: string; confirmed: boolean }
    answer: Done
  }
  /** Shows a candidate; the first of several that is shown splits its mail. */
  'mail.candidate.visibility': {
    input: Seen & { candidateIndex: number; publish: boolean; reason: string }
    answer: Done
  }
  'mail.split': {
    input: Seen & { confirmed: boolean; reason: string; activities: MailCandidate[] }
    answer: Done & { childMailIds: string[] }
  }
  'mail.revise': {
    input: MailCandidate &
      Seen & { confirmed: boolean; reason: string; targetMailId: string; targetVersion: number }
    answer: Done
  }
}

export interface SchoolMailRoutes {
  /** The whole record, with the pictures for its review. */
  'GET /api/activity-mail/records/:id': { answer: WorkspaceEntity<SchoolMailRecord> }
  /** A new version of the mail is asked for as `v`. */
  'GET /api/activity-mail/records/:id/poster': {
    query: { candidate?: string; v?: string }
    answer: Blob
  }
  'GET /api/activity-mail/records/:id/images/:picture': { answer: Blob }
  /** Staff ask for the files of a mail, everybody for those that are public for an activity. */
  'GET /api/activity-mail/files': {
    query: { mailId?: string; activityId?: string }
    answer: { files: ActivityMailFile[] }
  }
  'GET /api/activity-mail/files/:id': { answer: Blob }
  /** A form with the picture as `image`; the same picture again answers the same record. */
  'POST /api/activity/screenshot/import': { body: FormData; answer: { data: { id: string } } }
}
