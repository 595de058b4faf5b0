/*
 * Builds a flat list of searchable entries from the workspace and finds entries in it by plain
 * text. Entities that the account should not meet in a search are left out while the index is
 * built, so the lookup checks words only.
 */
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { isActivityExpired } from '../activities/expiry'

export interface SearchEntry {
  id: string
  title: string
  /** Kind and context: "活动 · T4-105". */
  meta: string
  keywords: string
  path: string
  kind: 'event' | 'post' | 'room'
}

type Workspace = WorkspaceSnapshot | null | undefined

/**
 * Missing values become '', so that the words 'null' and 'undefined' cannot be found.
 */
const text = (value: unknown) => (value === null || value === undefined ? '' : String(value))

export function buildSearchIndex(workspace: Workspace): SearchEntry[] {
  if (!workspace) return []
  const { entities = [], people = [], account } = workspace
  // An empty nickname also falls back to the name.
  const names = new Map(people.map(({ id, name, nickname }) => [id, nickname || name]))

  // Each entity gives one entry or none, and the order of the entities is kept.
  return entities.flatMap(({ id, kind, ownerId, data }): SearchEntry[] => {
    const title = text(data.title)
    if (kind === 'activity' && data.status === 'published' && !isActivityExpired(data)) {
      const path = `/v2/activities/${encodeURIComponent(id)}`
      // stays Chinese: the search translates both halves
      const meta = `活动 · ${text(data.location)}`
      return [{ id, title, meta, keywords: text(data.description), path, kind: 'event' }]
    }
    // Encoded so that an id cannot break the query: 'r/1' becomes 'r%2F1'.
    const path = `item=${encodeURIComponent(id)}`
    const keywords = text(data.body)
    if (
      kind === 'post' &&
      (data.status === 'visible' || (data.status === 'pending' && ownerId === account.id))
    ) {
      // stays Chinese: the search translates both halves
      const meta = `社区 · ${names.get(ownerId ?? '') || '校园成员'}`
      return [{ id, title, meta, keywords, path: `/v2/community?${path}`, kind }]
    }
    if (kind === 'room' && data.status === 'open' && data.visibility === 'visible') {
      // stays Chinese: the search translates both halves
      const meta = `找搭子 · ${text(data.place)}`
      return [{ id, title, meta, keywords, path: `/v2/partners?${path}`, kind }]
    }
    return []
  })
}

const MOST = 7

/** Up to two of each kind come first, so that none is buried; without words, the first activities. */
export function findEntries(index: readonly SearchEntry[], query: string): SearchEntry[] {
  const needle = query.trim().toLocaleLowerCase()
  if (!needle) return index.filter(({ kind }) => kind === 'event').slice(0, 3)
  // The three parts are joined by spaces, so a query may run across the end of a title into meta.
  const matches = index.filter(({ title, meta, keywords }) =>
    `${title} ${meta} ${keywords}`.toLocaleLowerCase().includes(needle),
  )
  const first = (['event', 'post', 'room'] as const).flatMap((kind) =>
    matches.filter((entry) => entry.kind === kind).slice(0, 2),
  )
  // The set drops the second mention of an entry already in first. With five activities and one
  // post matching, the order is two activities, the post, then three activities.
  return [...new Set([...first, ...matches])].slice(0, MOST)
}
