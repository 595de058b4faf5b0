/*
 * Turns the activity entities of a workspace snapshot into records ready to show. Expired ones
 * drop out first; what remains passes through toRecord, which builds a plain base record from the
 * stored values and then lays cover, subtitle, category and tags over it. Editorial words are used
 * only where readEditorial accepts them, so each field fed by them has a fallback.
 */
import type { WorkspaceEntity, WorkspaceSnapshot } from '../../../contracts/workspace'
import { readEditorial } from './editorial'
import { isActivityExpired, isNewsOrInformation } from './expiry'
import { extractActivityCapacity } from './mail-text'
import { createActivityTextCover } from './text-cover'

interface BaseRecord {
  contentType: 'activity' | 'news' | 'information'
  id: string
  title: string
  description: string
  startAt: string
  /** As stored. */
  endAt: string | undefined
  location: string
  /**
   * Null when neither the stored value nor the text of a school activity gives a number.
   */
  capacity: number | null
  host: string
  image: string
  isDefaultCover: boolean
  ownerId: string | undefined
  status: string
  registrations: number
  conditions: string
  /** Only for activities that came from the school's mail or a poster. */
  mailSourceId: string | undefined
}

/** An activity as lists, cards and pages show it. */
export interface ActivityRecord extends BaseRecord {
  mailOriginalBody: string | undefined
  subtitle: string
  category: string
  tags: string[]
  /** The same without what was added for display; its image is the stored one. */
  local: BaseRecord
}

type Data = Record<string, unknown>

/**
 * Stored values may be of any type; without the check a missing one would read "null" or
 * "undefined" on screen.
 */
const text = (value: unknown) => (value === null || value === undefined ? '' : String(value))

const CONTENT_LABELS = { activity: '', news: '校园资讯', information: '校园信息' } as const
/**
 * The empty subtitle for mail is meant to stay empty: the lookup falls back with ??, which
 * replaces only a missing entry.
 */
const SUBTITLES: Record<string, string> = { mail: '', screenshot: '来自活动海报或通知' }

/**
 * Expiry is judged at the moment of the call, so a list that is kept does not shrink by itself.
 */
export const readLiveActivities = (snapshot: WorkspaceSnapshot | null | undefined): ActivityRecord[] =>
  (snapshot?.entities ?? [])
    .filter(({ kind, data }) => kind === 'activity' && !isActivityExpired(data))
    .map(toRecord)

function toRecord({ id, ownerId, data }: WorkspaceEntity): ActivityRecord {
  const editorial = readEditorial(data)
  const contentType = isNewsOrInformation(data) ? (data.contentType as 'news' | 'information') : 'activity'
  const isEvent = contentType === 'activity'
  const isFromSchool = data.source === 'mail' || data.source === 'screenshot'
  const image = typeof data.image === 'string' ? data.image : ''
  // Blank text counts as no picture, just like the path of the standard cover; both get a drawn
  // one.
  const isDefaultCover = !image.trim() || image === '/activity-default-cover.svg'

  const local: BaseRecord = {
    contentType,
    id,
    title: text(data.title),
    description: text(data.description),
    startAt: isEvent ? text(data.startAt) : '',
    endAt: data.endAt as string | undefined,
    location: isEvent ? text(data.location) : '',
    capacity: capacityOf(data, isFromSchool),
    host: text(data.host),
    image,
    isDefaultCover,
    ownerId: ownerId || undefined,
    status: text(data.status),
    registrations: 0,
    conditions: text(data.conditions),
    mailSourceId: isFromSchool ? text(data.mailId) || id : undefined,
  }
  const label = CONTENT_LABELS[contentType]
  // A function, so that nothing is drawn for activities with a picture of their own. The id picks
  // the colours, which therefore survive a change of title.
  const cover = () =>
    createActivityTextCover(
      editorial?.coverTitle || local.title || text(data.mailSubject) || '校园活动',
      id,
      label || editorial?.category,
      editorial?.coverSubtitle,
    )
  return {
    ...local,
    image: isDefaultCover ? cover() : image,
    mailOriginalBody: typeof data.mailOriginalBody === 'string' ? data.mailOriginalBody : undefined,
    subtitle: SUBTITLES[text(data.source)] ?? '校园成员发起的活动',
    category: label || editorial?.category || (isFromSchool ? '学校活动' : '校园成员活动'),
    tags: editorial?.tags ?? [],
    local,
  }
}

/**
 * Null and the empty string mean "not stated" and must be caught first, since Number('') is 0. A
 * stored "30" gives 30 and a stored 0 stays 0, while "about 30" is no number and sends school
 * activities on to their text.
 */
function capacityOf(data: Data, isFromSchool: boolean) {
  const stored = data.capacity ?? ''
  if (stored !== '' && Number.isFinite(Number(stored))) return Number(stored)
  return isFromSchool ? extractActivityCapacity(text(data.description), text(data.conditions)) : null
}
