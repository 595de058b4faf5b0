/*
 * Picks the blocked words out of the workspace's entities as sorted rows, and narrows those rows
 * by text and status.
 */
import type { CommunityKeyword } from '../../../contracts/community'
import type { WorkspaceEntity } from '../../../contracts/workspace'

export interface KeywordRow {
  id: string
  word: string
  enabled: boolean
  updatedAt: string
}

export type KeywordStatus = 'all' | 'enabled' | 'disabled'

/**
 * Missing data doesn't drop a row: without a word it is empty, and anything but `true` counts as
 * disabled.
 */
export const keywordRows = (entities: readonly WorkspaceEntity[]): KeywordRow[] =>
  (entities as WorkspaceEntity<Partial<CommunityKeyword>>[])
    .filter(({ kind }) => kind === 'communityKeyword')
    .map(({ id, updatedAt, data }) => ({
      id,
      word: String(data.word ?? ''),
      enabled: data.enabled === true,
      updatedAt,
    }))
    .sort((one, other) => one.word.localeCompare(other.word, 'zh-CN'))

/** The words that hold the letters searched for, in either case. */
export function filterKeywords(rows: readonly KeywordRow[], search: string, status: KeywordStatus) {
  // Blank search matches every word; " AB " finds "xaby".
  const letters = search.trim().toLowerCase()
  return rows.filter(
    ({ word, enabled }) =>
      word.toLowerCase().includes(letters) && (status === 'all' || enabled === (status === 'enabled')),
  )
}
