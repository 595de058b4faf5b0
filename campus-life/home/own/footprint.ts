import type { RelationMark } from '../../../contracts/relations'
import type { WorkspaceEntity, WorkspaceSnapshot } from '../../../contracts/workspace'

const shown: Record<string, (data: Record<string, unknown>) => boolean> = {
  activity: ({ status }) => status === 'published',
  organization: ({ status, visibility }) => status === 'approved' && visibility === 'visible',
  post: ({ status }) => status === 'visible',
  room: ({ visibility }) => visibility === 'visible',
}

/** What somebody marked, as long as it can still be seen. */
function markedEntities(
  data: WorkspaceSnapshot | null,
  mark: RelationMark['kind'],
  kinds: string[],
): WorkspaceEntity[] {
  const marked = new Set(data?.relations?.filter(({ kind }) => kind === mark).map(({ entityId }) => entityId))
  return (data?.entities ?? []).filter(
    ({ id, kind, data: words }) => marked.has(id) && kinds.includes(kind) && !!shown[kind]?.(words),
  )
}

export const savedEntities = (data: WorkspaceSnapshot | null) =>
  markedEntities(data, 'save', ['activity', 'post', 'room'])

/** Teams that somebody leads or is in, also those that are over. */
export const ownTeams = (data: WorkspaceSnapshot | null) =>
  (data?.entities ?? []).filter(
    ({ kind, ownerId, data: words }) =>
      kind === 'room' && (ownerId === data?.account.id || words.isMember === true),
  )

/** How much somebody takes part, with the way to each. Before the workspace has come nothing is counted. */
export function footprintOf(data: WorkspaceSnapshot | null) {
  const bookings = () =>
    data?.entities?.filter(
      ({ kind, ownerId, data: words }) =>
        kind === 'coffeeBooking' && ownerId === data.account.id && words.status === 'confirmed',
    ) ?? []
  const count = (found: () => unknown[]) => (data ? found().length : undefined)
  // stays Chinese: the English words are shorter here than elsewhere and stand beside them
  return [
    {
      labels: ['参与活动', 'Activities'],
      count: count(() => markedEntities(data, 'participate', ['activity'])),
      to: '/v2/me?tab=events&kind=活动',
    },
    {
      labels: ['关注组织', 'Clubs'],
      count: count(() => markedEntities(data, 'follow', ['organization'])),
      to: '/v2/organizations?view=following',
    },
    { labels: ['参与队伍', 'Teams'], count: count(() => ownTeams(data)), to: '/v2/me?tab=teams' },
    { labels: ['我的收藏', 'Saved'], count: count(() => savedEntities(data)), to: '/v2/me?tab=saved' },
    { labels: ['Coffee Chat', 'Coffee Chat'], count: count(bookings), to: '/v2/coffee?view=bookings' },
  ]
}
