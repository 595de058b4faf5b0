/*
 * Shows activities that were recognised in mails, takes them off again, and keeps the status in
 * the mail's record in step. setCandidateShown chooses the way: an existing activity goes to
 * setShown, a candidate without one to showCandidate, and a rejected candidate changes the mail
 * alone. A mail with several candidates is split before one of them is shown. Showing an ended
 * activity is refused before anything is changed.
 */
import type { MailCandidate } from '../../../contracts/school-mail'
import { fail } from '../../core/refusal'
import type { Campus } from '../campus'
import {
  type ActivityEntity,
  activityImage,
  activityOf,
  activityWords,
  candidatesOf,
  changeMail,
  createMail,
  expectOpen,
  hasEnded,
  type Mail,
  mailOf,
  tellParticipants,
  writeEditorial,
} from './records'

const stepOf = (publish: boolean, reason: string): [string, string] => [
  publish ? '开启展示' : '停止展示',
  reason,
]
const statusOf = (publish: boolean) => (publish ? 'published' : 'hidden')

const refuseEnded = () => fail(409, 'ENDED', '活动已经结束，不能开放展示。')

/** Shows an activity or takes it off, and says so in its mail. */
export function setShown(
  campus: Campus,
  activity: ActivityEntity,
  publish: boolean,
  { reason, adminHidden }: { reason: string; adminHidden?: boolean },
) {
  // Taking off isn't checked, so an ended activity can still be hidden.
  if (publish && hasEnded(campus, activity.data)) refuseEnded()
  // The first time of showing survives: after showing, hiding and showing again it is still the
  // earliest one. An activity that was never shown has none while it is hidden.
  const { firstPublishedAt = publish ? campus.clock.iso() : undefined } = activity.data
  const visibility = publish ? 'visible' : 'hidden'
  if (!publish) tellParticipants(campus, activity, '已停止公开。')
  campus.change(activity, { status: statusOf(publish), visibility, firstPublishedAt, adminHidden })
  const mail = mailOf(campus, activity)
  if (mail) changeMail(campus, mail, stepOf(publish, reason), { record: { status: statusOf(publish) } })
}

/** Makes one mail of each activity; the first one stays, but is settled. */
export function splitMail(campus: Campus, mail: Mail, candidates: MailCandidate[], reason: string) {
  // autoKey is taken out so that the children don't carry the parent's key. Of the old record, the
  // source and the time of import go on.
  const { record, purpose, autoKey: _, ...data } = mail.data
  // The children keep the order of the candidates; showCandidate relies on it when it picks one by
  // the same index.
  const children = candidates.map((candidate) =>
    createMail(
      campus,
      mail.ownerId,
      { ...data, purpose, source: record.source, candidates: [candidate], parentMailId: mail.id },
      { at: record.importedAt },
    ),
  )
  const childMailIds = children.map(({ id }) => id)
  changeMail(campus, mail, ['拆分为多场活动', reason], { resolvedAs: 'split', childMailIds })
  return children
}

/** Makes an activity of what was recognised in a mail. The first of several that is shown splits the mail. */
export function showCandidate(
  campus: Campus,
  mail: Mail,
  index: number,
  reason: string,
  id = campus.newId(),
): ActivityEntity {
  expectOpen(mail)
  if (mail.data.purpose === 'revision') fail(409, 'REVISION', '更正邮件需要先关联原活动。')
  const candidates = candidatesOf(mail)
  const candidate = candidates[index] ?? fail(404, 'NOT_FOUND', '邮件中没有这场活动。')
  if (hasEnded(campus, candidate)) refuseEnded()
  // With index 1 of three, the second child is shown as its own candidate 0. Each child is made
  // with a single candidate, so this goes one level deep, and the chosen id is passed along.
  if (candidates.length > 1) {
    return showCandidate(campus, splitMail(campus, mail, candidates, reason)[index]!, 0, reason, id)
  }

  const { source } = mail.data.record
  const at = campus.clock.iso()
  // The id is fixed before the activity exists, because the address of its image is made from it.
  const data = {
    ...activityWords(mail, candidate),
    image: activityImage(id, source.cover),
    source: mail.data.purpose === 'screenshot' ? ('screenshot' as const) : ('mail' as const),
    mailId: mail.id,
    status: 'published' as const,
    visibility: 'visible' as const,
    contentReview: mail.data.contentReview,
    timeReview: mail.data.timeReview,
    firstPublishedAt: at,
  }
  changeMail(campus, mail, stepOf(true, reason), { record: { status: 'published' } })
  return campus.create('activity', mail.ownerId, { ...data, editorial: writeEditorial(data) }, { id, at })
}

/** Shows one of a mail's activities, or says that it isn't wanted. */
export function setCandidateShown(
  campus: Campus,
  mail: Mail,
  index: number,
  publish: boolean,
  reason: string,
) {
  // Once an activity exists, it is the one that changes, and the index plays no part.
  const activity = activityOf(campus, mail)
  if (activity) return setShown(campus, activity, publish, { reason, adminHidden: !publish })
  if (publish) return showCandidate(campus, mail, index, reason)
  expectOpen(mail)
  changeMail(campus, mail, stepOf(false, reason), { record: { status: 'hidden' } })
}
