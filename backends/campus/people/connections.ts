import type { Relationship, RelationshipRecord } from '../../../contracts/connections'
import type { RelationMark } from '../../../contracts/relations'
import type { Account, Campus } from '../campus'

const histories = (campus: Campus) =>
  campus.own('relationship history', () => new Map<string, RelationshipRecord[]>())

export const connectionHistory = (campus: Campus, accountId: string) => histories(campus).get(accountId) ?? []

export const forgetConnections = (campus: Campus, accountId: string) =>
  void histories(campus).delete(accountId)

type Known = Pick<Relationship, 'id' | 'title' | 'kind' | 'relation' | 'path'> & {
  began: string
  ended: string
}

/** What a mark connects its account to; other marks are no connections. */
function connectionOf(campus: Campus, { id, kind }: Pick<RelationMark, 'id' | 'kind'>): Known | undefined {
  const entity = campus.entities.get(id)
  if (kind === 'follow' && entity?.kind === 'organization') {
    return {
      id: `organization:${id}`,
      title: (entity.data as { name: string }).name,
      kind: 'organization',
      relation: 'followed',
      path: '/v2/campus',
      began: '已关注 · 不代表正式入会',
      ended: '已取消关注',
    }
  }
  if (kind === 'participate' && entity?.kind === 'activity') {
    return {
      id: `activity:${id}`,
      title: (entity.data as { title: string }).title,
      kind: 'activity',
      relation: 'marked',
      path: `/v2/activities/${id}`,
      began: '活动关系 · 未核实出席',
      ended: '已取消标记或活动不再公开',
    }
  }
}

/**
 * Remembers a follow or participation that ends, and one that begins again after that. Called before the mark
 * changes, so that its time is still known.
 */
export function rememberConnection(
  campus: Campus,
  account: Account,
  { id: sourceId, kind, enabled }: RelationMark,
  now = campus.clock.iso(),
) {
  const connection = connectionOf(campus, { id: sourceId, kind })
  const mark = campus.relations.find(
    (one) => one.accountId === account.id && one.kind === kind && one.entityId === sourceId,
  )
  if (!connection || enabled === Boolean(mark)) return
  const { began, ended, ...words } = connection
  const records = connectionHistory(campus, account.id)
  const known = records.find(({ entity }) => entity.id === words.id)
  if (enabled && !known) return

  const status = enabled ? began : ended
  const changes = known?.changes ?? [{ at: mark!.createdAt, status: began, active: true }]
  const record: RelationshipRecord = {
    entity: { ...words, sourceId, status, active: enabled },
    changes: [...changes, { at: now, status, active: enabled }],
  }
  const next = known ? records.map((one) => (one === known ? record : one)) : [...records, record]
  histories(campus).set(account.id, next)
}
