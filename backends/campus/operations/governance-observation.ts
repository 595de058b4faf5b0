/*
 * Serves the moderation desks: lists of look-alike posts, hotspot alerts and quality marks, and
 * the commands by which a reviewer rules on them. The state lives on the campus and is reached
 * through the governance helpers, so reads and commands see the same records. Reads hand out
 * versions or revisions, and the hotspot, quality and pair commands take them back as expected
 * values; the two checked here answer 409 when the record has moved on. A reason is checked before
 * anything is written, and the hotspot and quality commands tell the desks once their change is
 * made.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import type { Role } from '../campus'
import { qualityMarks } from '../governance/quality'
import { curveOf, forgetReactions, hotspots, metricsOf } from '../governance/reactions'
import { checkReason } from '../governance/reasons'
import { counters, pairKey, pairReview, regroup, reviewPair, reviewSide } from '../governance/similarity'
import { tellDesks } from '../governance/state'
import { command, type OperationsModule, route } from '../operations'
import { pageAfter } from '../page-after'

/**
 * Operators may read these lists, but the commands below take the narrower set of roles without
 * them.
 */
const staff = { roles: ['operator', 'reviewer', 'superadmin'] as Role[] }
const reviewers = { roles: ['reviewer', 'superadmin'] as Role[] }
/**
 * Query values arrive as text, hence the coercion. A missing page stays undefined and becomes 1 in
 * pageOf, while an empty one coerces to 0 and is refused by the minimum.
 */
const page = z.coerce.number<number>().int().min(1).optional()
const rowsOnPage = 20

/**
 * Pages count from 1. With 45 rows, page 2 starts at 20 and gives rows 20 to 39 with hasMore true,
 * as 45 > 40; page 3 gives the last five with hasMore false. A page past the end is empty, not an
 * error.
 */
function pageOf<Item>(all: Item[], number = 1) {
  const from = (number - 1) * rowsOnPage
  return { rows: all.slice(from, from + rowsOnPage), hasMore: all.length > from + rowsOnPage }
}

export const routes: OperationsModule['routes'] = {
  'GET /api/admin/community/similarity': route({
    ...staff,
    query: z.object({ page, id: z.string().optional(), pair: z.string().optional() }),
    // One route, three answers: an id wins over a pair, and the paged list comes only when neither
    // is given. The shape of the answer differs each time.
    run({ campus, query: { page: number, id, pair } }) {
      if (id !== undefined) return { items: reviewSide(campus, id) }
      if (pair !== undefined) {
        // The pair comes as two ids joined by a colon. If the second is missing it falls back to
        // an empty string, so pairKey still gets two strings. A pair without a review answers with
        // an empty object.
        const [one = '', other = ''] = pair.split(':')
        const review = pairReview(campus, pairKey(one, other))
        return review ? { pairReview: { pairRevision: review.revision } } : {}
      }
      const { rows, hasMore } = pageOf(counters(campus), number)
      // Each counter is a function that builds its row when called, so only the rows of the
      // requested page are built.
      return { items: rows.map((present) => present()), hasMore }
    },
  }),
  'GET /api/admin/community/hotspots': route({
    ...staff,
    query: z.object({
      status: z.enum(['all', 'open', 'closed']).optional(),
      cursor: z.string().optional(),
      id: z.string().optional(),
      minutes: z.coerce.number<number>().int().min(1).max(1440).optional(),
    }),
    run({ campus, query: { status = 'all', cursor: place, id, minutes = 60 } }) {
      if (id !== undefined) {
        const hotspot = hotspots(campus).get(id)
        // An alert can outlive its post. An unknown alert and one whose post is gone both answer
        // with an empty object instead of a refusal.
        const isThere = hotspot && campus.entities.has(hotspot.targetId)
        return isThere ? { curve: curveOf(campus, hotspot.targetId, minutes) } : {}
      }
      // The total further down counts this filtered list, not the page. The time of firing is
      // turned into an ISO createdAt here and leaves the route under the name watermark.
      const all = [...hotspots(campus).values()]
        .filter((one) => status === 'all' || one.status === status)
        .map(({ firedAt, ...one }) => ({ ...one, createdAt: new Date(firedAt).toISOString() }))
      const { rows, next } = pageAfter(all, { place, size: rowsOnPage })
      // Counts the marks that stand now by walking through all relations, twice for each row on
      // the page that still has its post.
      const marks = (targetId: string, kind: string) =>
        campus.relations.filter((one) => one.entityId === targetId && one.kind === kind).length
      return {
        items: rows.map(({ createdAt: watermark, ...one }) => {
          // When the post is gone, the row stays in the list with a placeholder title and without
          // netTotals; its metrics are still looked up by the target's id.
          const note = campus.entities.get(one.targetId)
          return {
            ...one,
            title: note ? String(note.data.title) : '内容已删除',
            watermark,
            ...(note && {
              netTotals: { like: marks(one.targetId, 'like'), save: marks(one.targetId, 'save') },
            }),
            metrics: metricsOf(campus, one.targetId),
          }
        }),
        total: all.length,
        checkedAt: campus.clock.iso(),
        nextCursor: next,
      }
    },
  }),
  'GET /api/admin/community/quality': route({
    ...staff,
    query: z.object({ page, q: z.string().max(100).optional() }),
    run({ campus, query: { page: number, q = '' } }) {
      // Titles are matched without regard to case, ids exactly. An empty search leaves an empty
      // string, which every title includes, so all visible posts are listed.
      const words = q.trim().toLocaleLowerCase()
      const all = campus
        .ofKind('post')
        .filter(
          ({ id, data }) =>
            data.status === 'visible' && (id === q.trim() || data.title.toLocaleLowerCase().includes(words)),
        )
        .sort((one, other) => other.createdAt.localeCompare(one.createdAt))
      const { rows, hasMore } = pageOf(all, number)
      return {
        items: rows.map(({ id, version, data: { title, body } }) => {
          // A post never marked reports qualityVersion 0, the value the first content.quality.set
          // must send back. A mark belongs to the version it was made on: set at version 3 and
          // read at version 4, it is shown as stale but not dropped.
          const mark = qualityMarks(campus).get(id)
          return {
            id,
            title,
            body,
            version,
            qualityVersion: mark?.revision ?? 0,
            value: mark?.value,
            stale: mark !== undefined && mark.contentVersion !== version,
            reason: mark?.reason,
          }
        }),
        hasMore,
      }
    },
  }),
}

export const commands: OperationsModule['commands'] = {
  'similarity.review': command(
    z.object({
      leftId: z.string(),
      leftVersion: z.number(),
      rightId: z.string(),
      rightVersion: z.number(),
      expectedReviewRevision: z.number(),
      relation: z.enum(['uncertain', 'duplicate', 'distinct', 'novel_increment']),
      reason: z.string().max(2000),
      leftEvidence: z.string().max(1000),
      rightEvidence: z.string().max(1000),
      mediaReviewed: z.boolean(),
    }),
    ({ campus, input }) => {
      // Comes first, so that a refused reason leaves the pair's review as it was.
      checkReason(input.reason)
      reviewPair(campus, {
        sides: [
          { id: input.leftId, version: input.leftVersion, evidence: input.leftEvidence },
          { id: input.rightId, version: input.rightVersion, evidence: input.rightEvidence },
        ],
        relation: input.relation,
        expectedRevision: input.expectedReviewRevision,
        mediaReviewed: input.mediaReviewed,
      })
      // Uses the same key as the pair lookup in the similarity route, so the id names the review
      // just written.
      return { id: pairKey(input.leftId, input.rightId) }
    },
    reviewers,
  ),
  'similarity.regroup': command(
    z.object({
      operation: z.enum(['merge', 'split']),
      members: z
        .array(z.object({ id: z.string(), version: z.number() }))
        .min(1)
        .max(20),
      reason: z.string().max(2000),
    }),
    ({ campus, input: { operation, members, reason } }) => {
      checkReason(reason)
      return { groupIds: regroup(campus, operation, members) }
    },
    reviewers,
  ),
  'hotspot.resolve': command(
    z.object({
      id: z.string(),
      expectedVersion: z.number(),
      reason: z.string().max(2000),
      outcome: z.enum(['no_violation', 'reviewed']),
    }),
    ({ campus, input: { id, expectedVersion, reason } }) => {
      // fail does not return, which lets the lines below treat the hotspot as found.
      const hotspot = hotspots(campus).get(id) ?? fail(404, 'NOT_FOUND', '热点提醒不存在。')
      // A closed alert is refused even when the version matches, so it cannot be closed twice and
      // its first reason is kept.
      if (hotspot.version !== expectedVersion || hotspot.status === 'closed') {
        fail(409, 'VERSION_CONFLICT', '这条提醒刚刚被检查过，请核对后再试。')
      }
      checkReason(reason)
      hotspot.status = 'closed'
      hotspot.reviewReason = reason
      // Raising the version makes an expectedVersion read before this change fail the check above.
      hotspot.version += 1
      tellDesks(campus, 'hotspots')
      return { id }
    },
    reviewers,
  ),
  'content.quality.set': command(
    z.object({
      id: z.string(),
      expectedVersion: z.number(),
      expectedQualityVersion: z.number(),
      value: z.enum(['low_quality', 'clear']),
      reason: z.string().max(1000),
    }),
    ({ campus, input: { id, expectedVersion, expectedQualityVersion, value, reason } }) => {
      const note = campus.find(id, 'post')
      // No mark counts as revision 0. Both numbers must match: the post's version shows that the
      // reviewer judged the present text, the revision that nobody has set another mark meanwhile.
      const revision = qualityMarks(campus).get(id)?.revision ?? 0
      if (note.version !== expectedVersion || revision !== expectedQualityVersion) {
        fail(409, 'VERSION_CONFLICT', '内容或标记刚刚有了变化，请核对后再试。')
      }
      checkReason(reason)
      // The new mark replaces the old one whole. With no earlier mark it gets revision 1, the next
      // one 2. A verdict of clear is stored as a mark too, so the revision keeps counting instead
      // of falling back to 0.
      const mark = { value, reason, contentVersion: note.version, revision: revision + 1 }
      qualityMarks(campus).set(id, mark)
      tellDesks(campus, 'review')
      return { id }
    },
    reviewers,
  ),
}

export const forget = forgetReactions
