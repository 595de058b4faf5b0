import type { Account, Campus } from '../campus'
import type { Look, Scope } from '../operations'
import { isReviewer } from './people'
import type { CommentEntity, NoteEntity } from './records'

/** How many of the latest notes travel with the workspace, for the search and the ranking of activities. */
const recent = 40

/** Reviewers find what they decide on in the workspace that names no scope. */
export const isReviewed = (account: Account, scope: Scope) => scope === 'all' && isReviewer(account)

function needsReview(campus: Campus) {
  const reported = new Set(
    campus.ofKind('report').flatMap(({ data }) => (data.status === 'pending' ? [data.targetId] : [])),
  )
  return ({ id, data }: NoteEntity | CommentEntity) => data.status !== 'visible' || reported.has(id)
}

/** The latest notes, and those that the account wrote, marked or has to decide on. */
export function carriedNotes(
  notes: NoteEntity[],
  { campus, account, scope, marked }: Look & { marked: Set<string> },
) {
  const isWaiting = isReviewed(account, scope) ? needsReview(campus) : () => false
  const latest = new Set(
    notes
      .filter(({ data }) => data.status === 'visible')
      .sort((one, other) => other.createdAt.localeCompare(one.createdAt))
      .slice(0, recent),
  )
  return notes.filter(
    (note) => latest.has(note) || note.ownerId === account.id || marked.has(note.id) || isWaiting(note),
  )
}

/** The comments under those notes, and those that wait for a decision. */
export function carriedComments(comments: CommentEntity[], look: Look & { marked: Set<string> }) {
  const { campus, account, scope } = look
  const isWaiting = isReviewed(account, scope) ? needsReview(campus) : () => false
  const notes = campus.ofKind('post').filter((note) => campus.sees(account, note, scope))
  const shown = new Set(carriedNotes(notes, look).map(({ id }) => id))
  return comments.filter((comment) => shown.has(comment.data.postId) || isWaiting(comment))
}
