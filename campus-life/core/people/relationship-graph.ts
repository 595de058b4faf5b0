/*
 * Turns connections into the nodes and edges of a graph with the user's 'self' node at its root.
 * Each connection taken hangs from that node, and its viewable members hang from it only while it
 * is active and expanded. Nodes and edges are kept in maps by id, so a repeated id replaces the
 * earlier entry instead of doubling it.
 */
import type { Relationship } from '../../../contracts/connections'

export interface RelationshipNode {
  id: string
  label: string
  kind: 'self' | 'person' | Relationship['kind']
  /** The connection it belongs to. */
  entityId?: string
  detail?: string
}

export interface RelationshipEdge {
  id: string
  source: string
  target: string
  relation: string
  history: boolean
}

const MOST_RELATIONSHIPS = 8
const MOST_MEMBERS = 12

export function buildRelationshipGraph(
  relationships: readonly Relationship[],
  expanded: Iterable<string>,
  membersPerEntity = 6,
) {
  const open = new Set(expanded)
  const nodes = new Map<string, RelationshipNode>([['self', { id: 'self', label: '我', kind: 'self' }]])
  const edges = new Map<string, RelationshipEdge>()
  const connect = (edge: RelationshipEdge) => edges.set(edge.id, edge)

  for (const { id, title, kind, relation, active, members } of relationships.slice(0, MOST_RELATIONSHIPS)) {
    nodes.set(id, { id, label: title, kind, entityId: id })
    connect({ id: `self:${id}`, source: 'self', target: id, relation, history: !active })
    if (!active || !open.has(id)) continue
    // Clamps the request to 0 through 12: 20 becomes 12 and -1 becomes 0. A negative number passed
    // to slice would count from the end.
    const shown = Math.min(MOST_MEMBERS, Math.max(0, membersPerEntity))
    for (const member of members.filter(({ canView }) => canView).slice(0, shown)) {
      nodes.set(member.id, {
        id: member.id,
        label: member.name,
        kind: 'person',
        entityId: id,
        detail: member.relation,
      })
      connect({
        id: `${id}->${member.id}`,
        source: id,
        target: member.id,
        relation: 'shared',
        history: false,
      })
    }
  }
  return { nodes: [...nodes.values()], edges: [...edges.values()] }
}
