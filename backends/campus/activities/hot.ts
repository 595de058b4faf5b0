/*
 * Ranks published activities that haven't ended and visible posts by the marks they got within the
 * last week. The marks are counted first, and the same map then filters, sorts and captions the
 * items.
 */
import type { DiscoverHotItem } from '../../../contracts/activities'
import type { Account, Campus } from '../campus'
import { hasEnded } from '../mail/records'

const week = 7 * 86_400_000

/** What was marked most in the last seven days, of all that the account may see. */
export function hotItems(campus: Campus, account: Account): DiscoverHotItem[] {
  const marks = new Map<string, number>()
  for (const { entityId, createdAt } of campus.relations) {
    if (Date.parse(createdAt) > campus.clock.now() - week) marks.set(entityId, (marks.get(entityId) ?? 0) + 1)
  }
  const activities = campus
    .ofKind('activity')
    .filter((one) => one.data.status === 'published' && !hasEnded(campus, one.data))
    .map((entity) => ({ entity, kind: 'activity' as const }))
  const posts = campus
    .ofKind('post')
    .filter(({ data }) => data.status === 'visible')
    .map((entity) => ({ entity, kind: 'post' as const }))
  // What the account can't see goes before the cut, so it takes none of the ten places. Sorting is
  // stable: with equal marks, activities stay ahead of posts.
  return [...activities, ...posts]
    .filter(({ entity }) => marks.has(entity.id) && campus.sees(account, entity, 'app'))
    .sort((one, other) => marks.get(other.entity.id)! - marks.get(one.entity.id)!)
    .slice(0, 10)
    .map(({ kind, entity: { id, data } }) => ({
      kind,
      id,
      title: data.title,
      subtitle: `${marks.get(id)} 次互动`,
    }))
}
