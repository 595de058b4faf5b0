import type { DraftSource, ModerationReasonSelection, NoteContent } from '../../../contracts/community'
import type { LabelRevision, ModerationDisposition } from '../../../contracts/moderation'
import type { Entity } from '../campus'

/**
 * What the community keeps. Pictures stand in `images` by the names under which `campus.pictures` keeps them, those
 * of the first notes by the address of their file.
 */
export interface StoredNote extends NoteContent {
  status: 'visible' | 'pending' | 'hidden'
  views: number
  editedAt?: string
  alumniId?: string
}

export type StoredDraft = NoteContent & DraftSource

export interface StoredComment {
  postId: string
  /** The top comment of its thread. */
  parentId?: string
  /** The comment that is answered. */
  replyToId?: string
  body: string
  status: 'visible' | 'pending' | 'hidden'
}

/** A note that was kept back because of a blocked word. */
export interface StoredSubmission extends StoredDraft {
  status: 'rejected' | 'appealed' | 'approved' | 'published' | 'withdrawn'
  reviewReason: string
  appealReason?: string
  matches: string[]
}

export type Outcome =
  StoredNote['status'] | 'deleted' | Extract<StoredSubmission['status'], 'rejected' | 'approved'>

/** What was decided about a piece of content, and the words it was decided on. */
export interface StoredDecision extends Partial<ModerationReasonSelection> {
  targetId: string
  targetVersion: number
  before: string
  outcome: Outcome
  reason: string
  /** Nobody where the rules decided alone. */
  reviewerId?: string
  /** The command that decided. */
  action: string
  title: string
  body: string
  images?: string[]
  videoId?: string | null
  disposition: ModerationDisposition
  /** 0 for a decision of the time before reasons were recorded in a structure. */
  labelRevision: number
  revisions: LabelRevision[]
  originalReason: string
}

export interface StoredAppeal {
  decisionId: string
  status: 'pending' | 'accepted' | 'denied'
  reason: string
  reviewReason?: string
}

export interface StoredCommunity {
  post: StoredNote
  draft: StoredDraft
  comment: StoredComment
  submission: StoredSubmission
  contentDecision: StoredDecision
  contentAppeal: StoredAppeal
}

export type NoteEntity = Entity<StoredNote>
export type CommentEntity = Entity<StoredComment>
export type SubmissionEntity = Entity<StoredSubmission>
