/*
 * Narrows a list of activities to what a filter asks for, and puts published ones in an order
 * drawn from an account's own marks. The two exported functions don't call each other:
 * filterActivities returns the records that pass, while rankActivities scores and arranges them.
 * For a ranking, readInterests turns follows and marks into weights per topic and host, every
 * candidate is scored against these, and diversifyRanking then picks entries one by one so that
 * neighbours differ. Where dates decide the order, an activity without a readable start comes
 * last.
 */
import type { WorkspaceSnapshot } from '../../contracts/workspace'
import { type ActivityRecord, isActivityExpired, ownEntity } from '../core'
import { activityTopics } from './topics'

export interface ActivityFilter {
  query: string
  category: string
  /**
   * A value that periods doesn't know sets no bounds, though unless it is '全部时间' it still drops
   * activities without a readable start.
   */
  period: '全部时间' | '今天' | '本周' | '下周' | (string & {})
  host: string
  /**
   * Only '我主办' narrows the list; ended activities are dropped whatever is chosen.
   */
  status: '全部状态' | '未结束' | '我主办' | (string & {})
  sort: '推荐顺序' | '时间最近' | (string & {})
}

/**
 * NaN when the start is missing or unreadable; callers must allow for that.
 */
const startOf = ({ startAt }: ActivityRecord) => Date.parse(startAt)
const orLast = (instant: number) => (Number.isNaN(instant) ? Number.POSITIVE_INFINITY : instant)
/** Two activities without a time are equally late. */
const compare = (one: number, other: number) => (one === other ? 0 : one - other)

const searched = ({ title, subtitle, description, location, category, tags, host }: ActivityRecord) =>
  [title, subtitle, description, location, category, (tags ?? []).join(' '), host].join(' ').toLowerCase()

/** Midnights of the device's calendar, so that a change of clocks moves nothing. */
function periods(now: Date) {
  // The Date constructor carries days beyond the month's end into the next month, so any offset
  // works.
  const day = (offset: number) =>
    new Date(now.getFullYear(), now.getMonth(), now.getDate() + offset).getTime()
  // getDay counts from Sunday as 0. A Wednesday gives (3 + 6) % 7 = 2, so Monday is 2 days back; a
  // Sunday gives 6 and still belongs to the week that began 6 days earlier.
  const monday = -((now.getDay() + 6) % 7)
  return {
    今天: [day(0), day(1)],
    本周: [day(monday), day(monday + 7)],
    下周: [day(monday + 7), day(monday + 14)],
  } as Record<string, [number, number]>
}

export function filterActivities(
  records: ActivityRecord[],
  { query, category, period, host, status, sort }: ActivityFilter,
  accountId: string,
  now = new Date(),
) {
  // The query is looked for as one phrase, not word by word.
  const words = query.trim().toLowerCase()
  const [from, to] = periods(now)[period] ?? [Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY]
  const kept = records.filter((record) => {
    if (isActivityExpired(record, now.getTime()) || record.local?.status === 'draft') return false
    if (words && !searched(record).includes(words)) return false
    if (category !== '全部' && category !== record.category) return false
    if (host !== '全部主办方' && host !== record.host) return false
    const start = startOf(record)
    // The end is exclusive, so midnight belongs to the following day alone. Written as a negated
    // test because comparisons with NaN are false: an undated activity fails every period.
    if (period !== '全部时间' && !(start >= from && start < to)) return false
    return status !== '我主办' || (!!record.local && (record.local.ownerId ?? 'student-demo') === accountId)
  })
  if (sort !== '时间最近') return kept
  // Sorting in place is fine here, since filter has already made a new array.
  return kept.sort((one, other) => compare(orLast(startOf(one)), orLast(startOf(other))))
}

const weights: Record<string, number> = { like: 3, save: 6, participate: 7 }
const interestText = ({ title, description }: ActivityRecord) => `${title} ${description.slice(0, 1200)}`

/** What somebody cares about, read from their own marks in the order they were made. */
function readInterests(candidates: Map<string, ActivityRecord>, workspace?: WorkspaceSnapshot | null) {
  const topics = new Map<string, number>()
  const hosts = new Map<string, number>()
  const marked = new Set<string>()
  const entities = new Map((workspace?.entities ?? []).map((entity) => [entity.id, entity]))
  const textOf = (...parts: unknown[]) => parts.map((part) => String(part ?? '').slice(0, 1200)).join(' ')

  function add(text: string, weight: number) {
    const found = activityTopics(text)
    // A text's weight is shared among its topics: a save (6) that matches two adds 3 to each.
    // Without a topic the loop doesn't run, so nothing is divided by zero.
    for (const topic of found) topics.set(topic, (topics.get(topic) ?? 0) + weight / found.length)
  }

  for (const { kind, entityId } of workspace?.relations ?? []) {
    const entity = entities.get(entityId)
    if (kind === 'follow' && entity?.kind === 'organization' && entity.data.status === 'approved') {
      add(textOf(entity.data.name, entity.data.description), 6)
      // Sets the value where marks add to it, so order counts: a follow and then a save give 14, a
      // save and then a follow give 8.
      hosts.set(String(entity.data.name ?? ''), 8)
    }
    // hasOwn keeps a kind named like an inherited property, such as 'constructor', from finding
    // something. A follow weighs 0 here and goes no further.
    const weight = Object.hasOwn(weights, kind) ? weights[kind]! : 0
    const activity = candidates.get(entityId)
    if (!weight) continue
    if (activity) {
      add(interestText(activity), weight)
      if (activity.host) hosts.set(activity.host, (hosts.get(activity.host) ?? 0) + weight)
      marked.add(activity.id)
    } else if (entity?.kind === 'post' && entity.data.status === 'visible') {
      add(textOf(entity.data.title, entity.data.body), weight)
    }
  }
  return { topics, hosts, marked }
}

interface Ranked {
  record: ActivityRecord
  host: string
  topics: string[]
  score: number
  exploration: number
  /**
   * The place by score, known only after sorting; 0 until then.
   */
  index: number
}

const day = 86_400_000

/** Published activities in the order that suits the account; ended ones are left out. */
export function rankActivities(
  records: ActivityRecord[],
  workspace?: WorkspaceSnapshot | null,
  now = Date.now(),
): ActivityRecord[] {
  const preferences = ownEntity(workspace, 'preferences')?.data
  const dismissed = new Set(
    Array.isArray(preferences?.dismissedActivities) ? preferences.dismissedActivities : [],
  )
  // The id settles equal starts, and this order also settles equal scores later, because sort is
  // stable.
  const candidates = records
    .filter((record) => record.local?.status === 'published' && !isActivityExpired(record, now))
    .sort(
      (one, other) => compare(orLast(startOf(one)), orLast(startOf(other))) || one.id.localeCompare(other.id),
    )
  if (preferences?.personalizedRecommendations === false) return candidates

  const byId = new Map(candidates.map((record) => [record.id, record]))
  const { topics: interests, hosts, marked } = readInterests(byId, workspace)
  const all = [...interests.values()].reduce((sum, value) => sum + value, 0)

  const ranked = candidates.map((record): Ranked => {
    const topics = activityTopics(interestText(record))
    const shared = topics.reduce((sum, topic) => sum + (interests.get(topic) ?? 0), 0)
    // The share of all interest that falls on this activity's topics, from 0 to 1. With 运动 at 6
    // and 音乐 at 2, a sports activity gets 6 / 8 = 0.75, worth 24 points. The inner max avoids 0 /
    // 0 for an account without marks.
    const affinity = Math.min(1, shared / Math.max(1, all))
    const days = (startOf(record) - now) / day
    // Worth 8 at the start and about 2.9 a fortnight ahead. One that has begun, or has no date,
    // gets 0.
    const soon = days >= 0 ? 8 * Math.exp(-days / 14) : 0
    const turnedAway = dismissed.has(record.id) ? 24 : 0
    const known = marked.has(record.id)
    return {
      record,
      host: record.host,
      topics,
      score: 32 * affinity + Math.min(12, hosts.get(record.host) ?? 0) + soon - (known ? 12 : 0) - turnedAway,
      exploration: 8 * (1 - affinity) + (known ? 0 : 4) - turnedAway,
      index: 0,
    }
  })
  ranked.sort((one, other) => other.score - one.score)
  return diversifyRanking(ranked.map((entry, index) => ({ ...entry, index })))
}

/** Keeps hosts and topics from following themselves, and lets every fifth place go to something new. */
function diversifyRanking(remaining: Ranked[]) {
  const picked: Ranked[] = []
  while (remaining.length > 0) {
    // True with 4, 9, 14 and so on picked, which makes it the fifth, tenth and fifteenth place.
    const explores = picked.length % 5 === 4
    const recentHosts = picked.slice(-3).map(({ host }) => host)
    const last = picked.at(-1)
    let best = 0
    let bestValue = Number.NEGATIVE_INFINITY
    // In an ordinary round the first entry is worth at least -8 - 3 = -11, so nothing from
    // position 11 on could beat it and a short window is enough. An exploring round looks further
    // down.
    remaining.slice(0, explores ? 200 : 17).forEach((entry, position) => {
      const sameHost = entry.host && recentHosts.includes(entry.host) ? 8 : 0
      const sameTopic = entry.topics.some((topic) => last?.topics.includes(topic)) ? 3 : 0
      // Ordinary rounds lose a point per position; exploring ones lose only one per 100 ranks, so
      // novelty outweighs score.
      const own = explores ? entry.exploration - 0.01 * entry.index : -position
      const value = own - sameHost - sameTopic
      // Strictly greater, so the earlier entry wins a tie.
      if (value > bestValue) {
        best = position
        bestValue = value
      }
    })
    picked.push(...remaining.splice(best, 1))
  }
  return picked.map(({ record }) => record)
}
