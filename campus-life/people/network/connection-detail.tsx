/*
 * Renders the side panel for the node chosen in the relationship graph: its facts, the actions on
 * its connection, its recent status changes and totals by kind. There are three cases: a person,
 * seen through a connection; a connection itself; or, with neither, the account at the centre. The
 * panel holds no state: expansion and focus are passed in and reported back through callbacks.
 */
import { Link } from 'react-router'
import type { Relationship, RelationshipStatusChange } from '../../../contracts/connections'
import {
  dateLocale,
  RELATIONSHIP_KIND_LABELS,
  RELATIONSHIP_RELATION_LABELS,
  type RelationshipNode,
  translate,
} from '../../core'

/**
 * Only decides whether the note about the limit appears; the number is also written out in that
 * note's text, so the two must change together. Exactly six viewable members show no note.
 */
const MOST_MEMBERS = 6
/**
 * Also repeated in the text below. With 13 changes the last 10 are listed, while the summary still
 * says 13.
 */
const MOST_CHANGES = 10

/**
 * A missing time gives a fixed phrase rather than a guessed date. Otherwise the time is shown in
 * the reader's own time zone, as no zone is passed.
 */
export const formatRelationshipTime = (time?: string) =>
  time
    ? new Date(time).toLocaleString(dateLocale(), { dateStyle: 'medium', timeStyle: 'short' })
    : // stays Chinese: shown as it stands
      '未提供（不推测历史时间）'

/** What is known of the chosen node, and where it leads. */
export function ConnectionDetail({
  node,
  connection,
  ownName,
  changes,
  connections,
  isExpanded,
  onExpand,
  onFocus,
}: {
  node: RelationshipNode
  /** The node itself, or what somebody is seen through. */
  connection?: Relationship
  /**
   * The heading when the node is neither a person nor backed by a connection.
   */
  ownName: string
  /**
   * Expected oldest first: the list takes the end of the array and reverses it to put the newest
   * on top.
   */
  changes: RelationshipStatusChange[]
  /**
   * The whole set, used for the totals at the bottom, not just what touches the chosen node.
   */
  connections: Relationship[]
  isExpanded: boolean
  onExpand(id: string, wanted: boolean): void
  /** Missing until the graph is drawn. */
  onFocus?: () => void
}) {
  // Tested before connection, because a person comes with one too. Every branch of facts must keep
  // four entries in the order type, relation, status, time, since the labels are matched to them
  // by index.
  const isPerson = node.kind === 'person'
  // The panel's own words are translated; those of the records stay as they are.
  const facts = isPerson
    ? [translate('其他同学'), node.detail, connection?.status, translate('成员关系时间未提供')]
    : connection
      ? [
          translate(RELATIONSHIP_KIND_LABELS[connection.kind]),
          translate(RELATIONSHIP_RELATION_LABELS[connection.relation]),
          connection.status,
          formatRelationshipTime(connection.establishedAt),
        ]
      : [translate('学生本人'), translate('校园关系的中心节点'), translate('当前账号'), '—']
  // Members who may not be viewed are left out of the number on the button, and with none viewable
  // the button is disabled.
  const viewable = connection?.members.filter(({ canView }) => canView).length ?? 0
  // Only active connections of these kinds are totalled; coffee talks get no line of their own.
  const counted = ['activity', 'team', 'organization'] as const

  return (
    <aside className="net-now" aria-label={translate('当前连接')}>
      <h3>{isPerson ? node.label : (connection?.title ?? ownName)}</h3>
      <dl className="net-facts">
        {['类型', '关系', '当前状态', '建立时间'].map((label, index) => (
          <div key={label}>
            <dt>{translate(label)}</dt>
            <dd>{facts[index]}</dd>
          </div>
        ))}
      </dl>
      {connection && (
        <>
          <p>{connection.memberAccess}</p>
          <div className="net-acts">
            {!isPerson && (
              <button
                type="button"
                className="ui-btn is-small"
                aria-expanded={isExpanded}
                disabled={!connection.active || viewable === 0}
                onClick={() => onExpand(connection.id, !isExpanded)}
              >
                {translate(isExpanded ? '收起关联成员' : '展开关联成员')} ({viewable})
              </button>
            )}
            <button type="button" className="ui-btn is-small" disabled={!onFocus} onClick={onFocus}>
              {translate('聚焦当前连接')}
            </button>
            {connection.path ? (
              <Link className="ui-way" to={connection.path}>
                {translate('查看来源')}
              </Link>
            ) : (
              <small>{translate('虚构示例，无真实来源入口')}</small>
            )}
          </div>
          {!isPerson && isExpanded && viewable > MOST_MEMBERS && (
            <p>{translate('每个连接最多展开 6 位可见成员；完整列表请查看来源。')}</p>
          )}
        </>
      )}
      {changes.length > 0 && (
        <details className="ui-more">
          <summary>
            {translate('状态历史')}（{changes.length}）
          </summary>
          <ul className="net-changes">
            {changes
              .slice(-MOST_CHANGES)
              .reverse()
              .map(({ at, status }) => (
                <li key={`${at} ${status}`}>
                  {status}
                  <small>{formatRelationshipTime(at)}</small>
                </li>
              ))}
          </ul>
          {changes.length > MOST_CHANGES && <p>{translate('显示最近 10 次变化，完整本地历史仍保留。')}</p>}
        </details>
      )}
      <dl className="net-sum">
        {counted.map((kind) => (
          <div key={kind}>
            <dt>{translate(RELATIONSHIP_KIND_LABELS[kind])}</dt>
            <dd>{connections.filter((one) => one.kind === kind && one.active).length}</dd>
          </div>
        ))}
      </dl>
    </aside>
  )
}
