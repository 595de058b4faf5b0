import type { Activity } from '../../../contracts/activities'
import type {
  MailActivityFields,
  MailCandidate,
  MailPicture,
  MailRecord,
  SchoolMailRecord,
} from '../../../contracts/school-mail'
import { fail } from '../../core/refusal'
import type { Account, Campus, Entity } from '../campus'
import { editorialFor } from '../editorial'
import { endOf } from './times'

export type Mail = Entity<SchoolMailRecord>
export type ActivityEntity = Entity<Activity>

export const isStaff = ({ roles }: Account) =>
  roles.some((role) => role === 'operator' || role === 'reviewer' || role === 'superadmin')

export function expectVersion({ version }: Pick<Entity, 'version'>, expected?: number) {
  if (version !== expected) fail(409, 'VERSION_CONFLICT', '内容已被更新，请刷新后再试。')
}

export const candidatesOf = ({ data: { candidates, record } }: Pick<Mail, 'data'>) =>
  candidates?.length ? candidates : [record.fields]

export const activityOf = (campus: Campus, { id }: Mail) =>
  campus.ofKind('activity').find(({ data }) => data.mailId === id)

export const mailOf = (campus: Campus, { data }: ActivityEntity) =>
  campus.ofKind('mail').find(({ id }) => id === data.mailId)

/** A mail that was split or tied to an earlier one is only kept. */
export function expectOpen({ data }: Mail) {
  if (data.resolvedAs) fail(409, 'MAIL_RESOLVED', '这封邮件已经处理完毕，请刷新后再试。')
}

interface Letter extends Omit<SchoolMailRecord, 'record' | 'candidates'> {
  source: MailRecord['source']
  candidates: MailCandidate[]
}

export function createMail(
  campus: Campus,
  ownerId: string,
  { source, candidates, ...more }: Letter,
  { id = campus.newId(), at = campus.clock.iso() } = {},
): Mail {
  const origin = more.parentMailId ? '由多场活动邮件拆分' : more.autoKey ? '自动收信' : '人工导入'
  const history = [{ action: '导入', at, reason: origin }]
  const record: MailRecord = {
    id: `record-${id}`,
    status: 'pending',
    importedAt: at,
    source,
    fields: candidates[0]!,
    history,
  }
  return campus.create('mail', ownerId, { ...more, record, candidates }, { id, at })
}

/** Writes what was done into the mail's history, with what else it changes. */
export function changeMail(
  campus: Campus,
  mail: Mail,
  [action, reason]: [action: string, reason: string],
  { record, ...more }: Partial<Omit<SchoolMailRecord, 'record'>> & { record?: Partial<MailRecord> } = {},
) {
  const { history } = mail.data.record
  const step = { action, at: campus.clock.iso(), reason }
  return campus.change(mail, {
    ...more,
    record: { ...mail.data.record, ...record, history: [...history, step] },
  })
}

const categories: [RegExp, string][] = [
  [/讲座|报告|论坛/, '学术讲座'],
  [/宣讲|招聘|实习|简历/, '职业发展'],
  [/音乐|话剧|演出|电影|合唱|展/, '文艺演出'],
  [/跑|球|游泳|运动/, '体育运动'],
  [/志愿|捐/, '志愿公益'],
  [/赛|征稿/, '竞赛挑战'],
  [/答疑|工作坊|读书|写作/, '学习交流'],
]

/** Words for the text as it is now; they would count for nothing beside another one. */
export function writeEditorial(activity: Activity) {
  const { title, host = '', editorial } = activity
  const clean = (text: string, length: number) => text.replace(/[<>\p{Cc}]/gu, ' ').slice(0, length)
  const isSameTitle = editorial?.coverTitle && title.includes(editorial.coverTitle)
  return editorialFor(activity, {
    category: editorial?.category ?? categories.find(([words]) => words.test(title))?.[1] ?? '其他活动',
    tags: editorial?.tags ?? ['校园活动'],
    coverTitle: isSameTitle ? editorial.coverTitle : clean(title, 36),
    coverSubtitle: isSameTitle ? editorial.coverSubtitle : clean(host, 24),
  })
}

/** What an activity takes over from its mail. */
export function activityWords({ data: { record, isEdited } }: Mail, fields: MailCandidate) {
  const { title, description, startAt, endAt, location, host, conditions, contentType } = fields
  const { subject, body } = record.source
  return {
    title: title.trim() || subject,
    description,
    host,
    location,
    conditions,
    contentType,
    startAt: startAt || undefined,
    endAt: endAt || undefined,
    // The mail's own text would go on telling the old time and place.
    mailOriginalBody: isEdited && description ? undefined : body,
  }
}

/** Says to those who take part what became of an activity. */
export function tellParticipants(campus: Campus, { id, data }: ActivityEntity, body: string) {
  if (data.status !== 'published' || hasEnded(campus, data)) return
  for (const { accountId, kind, entityId } of campus.relations) {
    if (kind === 'participate' && entityId === id) {
      campus.notify(accountId, 'activity.updated', `“${data.title}”${body}`, { entityId: id })
    }
  }
}

/** Gives the activity of a mail, if there is one, the words that were put right there. */
export function rewordFromMail(campus: Campus, mail: Mail, more: Partial<Activity> = {}) {
  const activity = activityOf(campus, mail)
  if (!activity) return
  const { startAt, location } = activity.data
  const words = { ...activityWords(mail, candidatesOf(mail)[0]!), ...more }
  campus.change(activity, { ...words, editorial: writeEditorial({ ...activity.data, ...words }) })
  if (startAt !== words.startAt || location !== words.location) {
    tellParticipants(campus, activity, '的时间或地点有变化，请查看。')
  }
}

/** Changes one of a mail's activities, and what students see of it. */
export function editCandidate(
  campus: Campus,
  mail: Mail,
  index: number,
  given: MailActivityFields,
  reason: string,
) {
  expectOpen(mail)
  const before = candidatesOf(mail)
  if (!before[index]) fail(404, 'NOT_FOUND', '邮件中没有这场活动。')
  const candidates = before.map((one, position) => (position === index ? { ...one, ...given } : one))
  const timeReview = given.endAt ? undefined : mail.data.timeReview
  const record = { fields: candidates[0]! }
  changeMail(campus, mail, ['编辑活动内容', reason], { candidates, timeReview, isEdited: true, record })
  rewordFromMail(campus, mail, { timeReview })
}

/** The picture's address with the activity; it names the picture, so another one has another address. */
export function activityImage(id: string, cover?: MailPicture) {
  const picture = cover?.data.split('/images/')[1]
  return picture ? `/api/activity/${id}/image?v=${picture}` : cover?.data
}

/** Keeps a picture that came with a mail. */
export const keepCover = (campus: Campus, mailId: string, name: string, data: string): MailPicture => ({
  name,
  data: `/api/activity-mail/records/${mailId}/images/${campus.pictures.keep(data)}`,
})

export const hasEnded = (campus: Campus, { endAt }: Pick<Activity, 'endAt'>) =>
  (endOf(endAt) ?? Number.POSITIVE_INFINITY) <= campus.clock.now()
