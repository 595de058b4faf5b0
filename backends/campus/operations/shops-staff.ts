/*
 * Lets shop managers create and edit shops, pause or reopen them, hide or restore reviews and rule
 * on reports. Commands on an existing record carry the version the caller last saw, so that an
 * edit based on an older state can be refused. Hiding a review, directly or through an upheld
 * report, goes on to settleReports once the new status is written.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import { command, type OperationsModule } from '../operations'
import { checkVersion, keepPictures, managers, settleReports } from '../shops/records'

const staff = { roles: managers }
const seen = { id: z.string(), version: z.number() }
const reason = z.string().max(300).regex(/\S/)
const status = z.enum(['visible', 'hidden'])
const words = (most: number) => z.string().max(most)

export const commands: OperationsModule['commands'] = {
  'shop.save': command(
    z.object({
      id: z.string().optional(),
      version: z.number().optional(),
      name: words(80).regex(/\S/),
      category: words(30).regex(/\S/),
      scope: z.enum(['campus', 'outside']),
      address: words(240).regex(/\S/),
      description: words(1000),
      images: z.array(words(4_000_000)).max(9),
      sourceUrl: words(500),
      sourceLabel: words(80),
      sourceDate: words(40),
    }),
    ({ campus, account, input: { id, version, ...given } }) => {
      if (given.sourceUrl && !/^https?:\/\//i.test(given.sourceUrl)) {
        fail(400, 'INVALID_SOURCE', '资料来源请填写以 http 或 https 开头的链接。')
      }
      if (id === undefined) {
        const images = keepPictures(campus, given.images)
        return { id: campus.create('shop', account.id, { ...given, images, status: 'visible' }).id }
      }
      const shop = campus.find(id, 'shop')
      checkVersion(shop, version ?? 0)
      // The fields in given include no status, so saving a hidden shop leaves it hidden.
      campus.change(shop, { ...given, images: keepPictures(campus, given.images, shop) })
      return { id }
    },
    staff,
  ),
  'shop.visibility': command(
    z.object({ ...seen, status, reason }),
    ({ campus, input: { id, version, status } }) => {
      campus.change(campus.find(id, 'shop'), { status }, version)
      return { id }
    },
    staff,
  ),
  'shop.review.moderate': command(
    z.object({ ...seen, status, reason }),
    ({ campus, input: { id, version, status, reason } }) => {
      const review = campus.find(id, 'shopReview')
      checkVersion(review, version)
      if (review.data.status === 'deleted') fail(409, 'DELETED', '这条点评已经删除。')
      // A reason stays only as long as the review is hidden; restoring the review overwrites it
      // with an empty one.
      campus.change(review, { status, reason: status === 'hidden' ? reason.trim() : '' })
      if (status === 'hidden') settleReports(campus, id)
      return { id }
    },
    staff,
  ),
  'shop.report.decide': command(
    z.object({ ...seen, upheld: z.boolean(), reason }),
    ({ campus, input: { id, version, upheld, reason } }) => {
      const report = campus.find(id, 'shopReport')
      checkVersion(report, version)
      if (report.data.status !== 'pending') fail(409, 'DECIDED', '这条举报已经处理。')
      campus.change(report, { status: upheld ? 'upheld' : 'denied' })
      const { reviewId } = report.data
      // This is false for a denied report and for a review that is gone from the entities, so find
      // isn't asked for a missing one.
      const review = upheld && campus.entities.has(reviewId) && campus.find(reviewId, 'shopReview')
      // A review that is already hidden or deleted keeps its status and the reason written then.
      if (review && review.data.status === 'visible') {
        campus.change(review, { status: 'hidden', reason: reason.trim() })
      }
      if (upheld) settleReports(campus, reviewId)
      return { id }
    },
    staff,
  ),
}
