import type { Activity } from '../../../contracts/activities'
import type { MailCandidate, SchoolMailRecord } from '../../../contracts/school-mail'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { activityEndTime, isActivityExpired, isNewsOrInformation } from '../../core'

/** Names what is shown or taken off, in the version that the operator has seen. */
export type VisibilityTarget =
  | { id: string; expectedVersion: number; expectedMailVersion?: number }
  | { id: string; expectedVersion: number; candidateIndex: number }

/** Something that operators can show to students or take off. */
export interface ActivityDisplayRow {
  key: string
  title: string
  contentType?: MailCandidate['contentType']
  image: string
  startAt: string
  location: string
  shown: boolean
  changeable: boolean
  /** What still waits to be checked; empty when nothing does. */
  reviewReason: string
  mailEntityId?: string
  mailVersion?: number
  /** Opens the mail's record. */
  recordId?: string
  /** The place among the activities that the mail holds; none for what is an activity already. */
  index?: number
  input: VisibilityTarget
}

type ActivityEntity = WorkspaceEntity<Activity>
type MailEntity = WorkspaceEntity<SchoolMailRecord>

/** The activities that aren't over, then those that were found in mails and aren't activities yet. */
export function buildActivityDisplayRows(entities: readonly WorkspaceEntity[]): ActivityDisplayRow[] {
  const activities = entities.filter(({ kind }) => kind === 'activity') as ActivityEntity[]
  const mails = entities.filter(({ kind }) => kind === 'mail') as MailEntity[]
  const mailOf = new Map(mails.map((mail) => [mail.id, mail]))
  const taken = new Set(activities.map(({ data }) => data.mailId))
  return [
    ...activities
      .filter(({ data }) => !isActivityExpired(data))
      .map((activity) => activityRow(activity, mailOf.get(activity.data.mailId ?? ''))),
    ...mails
      .filter(({ id, data }) => !data.resolvedAs && data.purpose !== 'revision' && !taken.has(id))
      .flatMap(candidateRows),
  ]
}

function activityRow(activity: ActivityEntity, mail: MailEntity | undefined): ActivityDisplayRow {
  const { id, version, data } = activity
  const isMembers = data.source === 'member' && (data.status === 'published' || data.adminHidden === true)
  return {
    key: id,
    title: data.title || '未命名活动',
    contentType: data.contentType,
    image: typeof data.image === 'string' ? data.image : '',
    startAt: data.startAt ?? '',
    location: data.location ?? '',
    shown: data.status === 'published',
    changeable: mail !== undefined || isMembers,
    reviewReason: reviewReason(data, mail),
    mailEntityId: mail?.id,
    mailVersion: mail?.version,
    recordId: mail?.data.record.id,
    input: { id, expectedVersion: version, ...(mail && { expectedMailVersion: mail.version }) },
  }
}

function reviewReason(activity: Activity, mail: MailEntity | undefined) {
  const review = mail?.data.contentReview ?? activity.contentReview
  if (review?.status === 'accepted') return ''
  if (review?.status === 'review') return review.reason || '内容类别需人工核对。'
  const isBeingRecognised =
    activity.contentReview?.status !== 'accepted' && activity.source === 'mail' && lacksEnd(activity)
  return isBeingRecognised ? '正在识别内容类型，可直接展示。' : (activity.timeReview?.reason ?? '')
}

const lacksEnd = (activity: Activity | MailCandidate) =>
  !isNewsOrInformation(activity) && activityEndTime(activity) === null

/** What was found in a mail: without candidates the fields of its record. */
export const candidatesOf = ({ candidates, record }: SchoolMailRecord) =>
  candidates?.length ? candidates : [record.fields]

function candidateRows({ id, version, data }: MailEntity): ActivityDisplayRow[] {
  return candidatesOf(data).flatMap((candidate, index) =>
    isActivityExpired(candidate)
      ? []
      : {
          key: `${id}-${index}`,
          title: candidate.title || data.record.source.subject,
          contentType: candidate.contentType,
          image: '',
          startAt: candidate.startAt,
          location: candidate.location,
          shown: false,
          changeable: true,
          reviewReason:
            data.purpose !== 'screenshot' && lacksEnd(candidate) ? '结束时间自动核对中，可直接展示。' : '',
          mailEntityId: id,
          mailVersion: version,
          recordId: data.record.id,
          index,
          input: { id, expectedVersion: version, candidateIndex: index },
        },
  )
}
