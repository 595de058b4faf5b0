/*
 * Lists submissions with the size of their groups, keeps what a person found on comparing two of
 * them, and merges or splits groups. Counters carry a version that regroup raises, and a request
 * that names an older one is refused. Findings from reviewPair are kept per pair with a revision
 * of their own; regroup reads them when it has to decide whether submissions may be merged.
 */
import type { SimilarityCounter, SimilarityReviewItem } from '../../../contracts/moderation'
import { beijingDay } from '../../core/clock'
import { fail } from '../../core/refusal'
import type { Campus } from '../campus'
import { governance, type StoredCounter, tellDesks } from './state'
import { groupOf } from './versions'

interface PairReview {
  revision: number
  relation: 'uncertain' | 'duplicate' | 'distinct' | 'novel_increment'
}

/** By the two counters, in the order of their ids. */
const reviews = (campus: Campus) => campus.own('similarity reviews', () => new Map<string, PairReview>())
/**
 * Sorting makes the key independent of the order: 'b' with 'a' and 'a' with 'b' both give 'a:b'.
 */
export const pairKey = (one: string, other: string) => [one, other].sort().join(':')
export const pairReview = (campus: Campus, key: string) => reviews(campus).get(key)

/**
 * Relies on a version staying in the store for as long as a counter points to it.
 */
const versionOf = (campus: Campus, { versionId }: StoredCounter) =>
  governance(campus).versions.get(versionId)!

const day = 86_400_000
/**
 * Midnight at UTC+8, which as an ISO string reads 16:00 UTC of the day before.
 */
const startOf = (key: string) => new Date(`${key}T00:00:00+08:00`).toISOString()

/** The days and weeks of the campus; a week begins on Monday. */
function periodsOf({ submittedAt }: StoredCounter) {
  const time = Date.parse(submittedAt)
  const today = beijingDay(time)
  // getUTCDay starts with Sunday as 0; the shift makes Monday 0 and Sunday 6, so a Wednesday goes
  // back 2 days. Reading the day as UTC midnight keeps the server's own time zone out of it.
  const weekday = (new Date(`${today}T00:00:00Z`).getUTCDay() + 6) % 7
  return { today, monday: beijingDay(time - weekday * day) }
}

export function counters(campus: Campus) {
  const all = [...governance(campus).counters.values()]
  const groups = new Map<string, ReturnType<typeof periodsOf>[]>()
  for (const one of all) groups.set(one.groupId, [...(groups.get(one.groupId) ?? []), periodsOf(one)])
  // Gives a function for each counter, newest first, so that a row is built only when it is
  // called. The periods of all groups are gathered beforehand, so the counts cover whole groups
  // even if few rows are built.
  return all
    .sort((one, other) => other.submittedAt.localeCompare(one.submittedAt))
    .map((counter) => () => {
      // Counts refer to the day and week in which this counter was submitted, not to the present
      // ones.
      const own = periodsOf(counter)
      const group = groups.get(counter.groupId) ?? []
      return {
        ...present(campus, counter),
        dayCount: group.filter(({ today }) => today === own.today).length,
        weekCount: group.filter(({ monday }) => monday === own.monday).length,
        dayStart: startOf(own.today),
        weekStart: startOf(own.monday),
      }
    })
}

function present(
  campus: Campus,
  counter: StoredCounter,
): Omit<SimilarityCounter, 'dayCount' | 'weekCount' | 'dayStart' | 'weekStart'> {
  const { id, version, targetId, groupId, state, submittedAt } = counter
  const content = versionOf(campus, counter)
  // If the note is gone, the counter is not stale but cannot be reviewed. If version 3 was
  // submitted and the note is now at 4, it is stale.
  const note = campus.entities.get(targetId)
  return {
    id,
    version,
    targetId,
    title: content.title,
    groupId,
    state,
    submittedAt,
    stale: note !== undefined && note.version !== content.revision,
    reviewable: note !== undefined,
  }
}

export function reviewSide(campus: Campus, id: string): SimilarityReviewItem[] {
  const counter = governance(campus).counters.get(id)
  // An unknown id gives an empty list, not a refusal.
  if (!counter) return []
  const { title, body, revision, images, videoId, id: versionId } = versionOf(campus, counter)
  const address = `/api/admin/community/content-versions/${versionId}`
  return [
    {
      id,
      version: counter.version,
      postVersion: revision,
      title,
      body,
      images: images.map((_, index) => `${address}/images/${index}`),
      ...(videoId && { videoUrl: `${address}/video` }),
      reviewable: campus.entities.has(counter.targetId),
    },
  ]
}

function current(campus: Campus, { id, version }: { id: string; version: number }) {
  const counter = governance(campus).counters.get(id) ?? fail(404, 'NOT_FOUND', '计数记录已不存在，请刷新。')
  if (counter.version !== version) fail(409, 'VERSION_CONFLICT', '分组刚刚有了变化，请刷新后再试。')
  return counter
}

interface Review extends Omit<PairReview, 'revision'> {
  sides: { id: string; version: number; evidence: string }[]
  expectedRevision: number
  mediaReviewed: boolean
}

/** What a person found when both were read beside each other; each names the words it rests on. */
export function reviewPair(campus: Campus, { sides, relation, expectedRevision, mediaReviewed }: Review) {
  for (const [index, { evidence, ...side }] of sides.entries()) {
    const { title, body, images, videoId } = versionOf(campus, current(campus, side))
    // The line break keeps title and body apart, so a quote cannot run from one straight into the
    // other unnoticed.
    if (!evidence.trim() || !`${title}\n${body}`.includes(evidence.trim())) {
      fail(400, 'INVALID_EVIDENCE', `第${index === 0 ? '一' : '二'}份证据不在原稿中，请从原文复制。`)
    }
    if ((images.length > 0 || videoId) && !mediaReviewed) {
      fail(400, 'MEDIA_NOT_REVIEWED', '请先查看两份内容的全部媒体。')
    }
  }
  const key = pairKey(sides[0]!.id, sides[1]!.id)
  // A first review expects 0 and is stored as 1; a second one that still expects 0 is refused.
  const revision = pairReview(campus, key)?.revision ?? 0
  if (revision !== expectedRevision) fail(409, 'VERSION_CONFLICT', '这两份内容刚刚被核对过，请重新打开。')
  reviews(campus).set(key, { relation, revision: revision + 1 })
  tellDesks(campus, 'review')
}

/** Those of other words belong together only if each pair of them was found to say the same. */
export function regroup(
  campus: Campus,
  operation: 'merge' | 'split',
  wanted: { id: string; version: number }[],
) {
  // Every member is looked up before any is changed, so one outdated version leaves all groups as
  // they were.
  const members = wanted.map((member) => current(campus, member))
  if (operation === 'merge') {
    if (members.length < 2) fail(400, 'TOO_FEW', '请至少选择两条记录。')
    const isSame = (one: StoredCounter, other: StoredCounter) =>
      groupOf(versionOf(campus, one)) === groupOf(versionOf(campus, other)) ||
      pairReview(campus, pairKey(one.id, other.id))?.relation === 'duplicate'
    // Checks every pair, as likeness is not passed on: for a, b and c, findings for a with b and b
    // with c do not stand in for a with c.
    const isWhole = members.every((one, index) =>
      members.slice(index + 1).every((other) => isSame(one, other)),
    )
    if (!isWhole) fail(409, 'NO_EVIDENCE', '所选内容之间还缺少有效的重复证据，请先成对核对。')
  }
  const shared = `group-${campus.newId().slice(0, 12)}`
  for (const member of members) {
    // A merge moves the chosen members into a new group and leaves others of their old groups
    // behind; a split gives each member a group of its own.
    member.groupId = operation === 'merge' ? shared : `group-${campus.newId().slice(0, 12)}`
    member.version += 1
  }
  tellDesks(campus, 'review')
  return [...new Set(members.map(({ groupId }) => groupId))]
}
