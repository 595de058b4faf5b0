/*
 * Shows the user's connections as a filtered, paged graph, with a detail pane, a legend and a
 * plain list of the same nodes. Connections come from the demo set, the workspace or the local
 * state; they are filtered, cut to one page and built into a graph, which the view hook draws.
 * Selection is one node id held here: taps on the canvas, the list and the keyboard set it, and
 * the hook and the detail pane follow it. Paging, selection and list work on plain data, so they
 * remain usable when the drawing can't be loaded.
 */
import { type KeyboardEvent, useMemo, useRef, useState } from 'react'
import type { Relationship } from '../../../contracts/connections'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import {
  Banner,
  buildRelationshipGraph,
  buildRelationships,
  Icon,
  icons,
  type LocalState,
  ownEntity,
  RELATIONSHIP_KIND_LABELS,
  RELATIONSHIP_RELATION_LABELS,
  SearchBox,
  translate,
  useLocalState,
  useUiLanguage,
} from '../../core'
import { ConnectionDetail } from './connection-detail'
import {
  demoRelationshipConnections,
  listRelationshipConnections,
  relationshipStatusHistory,
} from './connections'
import { useRelationshipView } from './use-relationship-view'
import './network.css'

/**
 * Counts connections, not nodes: the members of expanded connections come on top of these six.
 */
const ON_PAGE = 6
const MOST_MEMBERS = 6
/**
 * The filter at rest, used both as the starting state and for the reset when the demo is switched.
 * The word 'all' stands for no restriction on kind or relation.
 */
const everything = { kind: 'all', relation: 'all', query: '', past: false, page: 0 }

/**
 * Ids of the first two connections that have members, in list order, to be opened at the start;
 * fewer or none when there aren't enough.
 */
const firstWithMembers = (connections: Relationship[]) =>
  connections
    .filter(({ members }) => members.length > 0)
    .slice(0, 2)
    .map(({ id }) => id)

/** Phones have room for the words of the connections, or for their people, but not for both. */
const isNarrow = () => window.matchMedia('(max-width: 760px)').matches

/** Me, what connects me to the campus, and whom I may see through it. */
export function RelationshipNetworkPanel({
  state,
  workspace,
}: {
  /**
   * Read for connections, nickname and history only when workspace is undefined. A null workspace
   * means still waiting, and doesn't fall back to this record.
   */
  state: LocalState
  /** Null until it has been read; without it the record of this browser is drawn. */
  workspace?: WorkspaceSnapshot | null
}) {
  useUiLanguage()
  const { persistenceError } = useLocalState()
  const [demo, setDemo] = useState(false)
  const [filter, setFilter] = useState(everything)
  // Null means that no choice has been made yet, while an empty array means that everything is
  // closed. The first choice is made during rendering, once the workspace is no longer null; it
  // sets an array, so the condition is false afterwards and rendering doesn't loop.
  const [expanded, setExpanded] = useState<string[] | null>(null)
  // May name a node that isn't on the present page; the node actually shown is worked out below.
  const [selected, setSelected] = useState('self')
  const [message, setMessage] = useState('')
  const canvas = useRef<HTMLDivElement>(null)

  // Demo data takes precedence over both real sources. Memoised so that typing in the search box
  // or selecting a node doesn't build the list again.
  const connections = useMemo(() => {
    if (demo) return demoRelationshipConnections()
    return workspace === undefined ? buildRelationships(state) : listRelationshipConnections(workspace)
  }, [demo, state, workspace])
  // Opened by a link, the panel is there before its connections are.
  if (expanded === null && workspace !== null) setExpanded(isNarrow() ? [] : firstWithMembers(connections))

  // A changed filter goes back to the first page, since the old page number belonged to another
  // set of matches. The change is spread last, so it could still set a page of its own.
  const narrow = (change: Partial<typeof everything>) => setFilter({ ...filter, page: 0, ...change })
  // Filter, selection and opened connections belong to one data set, so they are dropped together.
  // Switching on builds the demo list here, because the connections of this render are still the
  // old ones. Switching off sets null, which lets the first choice be made anew from the real
  // data.
  function switchDemo(on: boolean) {
    setDemo(on)
    setFilter(everything)
    setSelected('self')
    setExpanded(on ? firstWithMembers(demoRelationshipConnections()) : null)
  }

  const wanted = filter.query.trim().toLowerCase()
  // The conditions must hold together. Inactive connections pass only with the history box ticked,
  // and a blank query lets every title through.
  const matches = connections.filter(
    ({ active, kind, relation, title }) =>
      (active || filter.past) &&
      (filter.kind === 'all' || filter.kind === kind) &&
      (filter.relation === 'all' || filter.relation === relation) &&
      title.toLowerCase().includes(wanted),
  )
  // At least one page, so that no matches read as 1 / 1. Thirteen matches make three pages: six,
  // six and one.
  const pages = Math.max(1, Math.ceil(matches.length / ON_PAGE))
  // The stored page can outlast its matches, for example when the workspace changes. With page 2
  // stored and seven matches left there are two pages, and page 1, the last, is shown.
  const page = Math.min(filter.page, pages - 1)
  // Only the connections of this page go in, so the node and edge counts in the footer describe
  // the page, while the match count covers the whole filter.
  const graph = buildRelationshipGraph(
    matches.slice(page * ON_PAGE, (page + 1) * ON_PAGE),
    expanded ?? [],
    MOST_MEMBERS,
  )
  // After filtering or turning, the selected node may be gone; then the graph's first node stands
  // in. This relies on the builder returning at least one node, even without connections.
  const node = graph.nodes.find(({ id }) => id === selected) ?? graph.nodes[0]!
  // Looked up among the unfiltered connections by entity id. Undefined when the node stands for
  // none of them, in which case the pane gets no connection and no changes.
  const connection = connections.find(({ id }) => id === node.entityId)
  // Gets the id of the node actually shown rather than the stored selection, so the highlight and
  // the detail pane agree.
  const view = useRelationshipView(canvas, graph, node.id, { onSelect: setSelected, onMessage: setMessage })

  const nickname =
    workspace === undefined ? state.profile?.nickname : ownEntity(workspace, 'profile')?.data.nickname
  // An empty nickname is passed over like a missing one; then comes the account name, and last the
  // translated word for me.
  const ownName = nickname || workspace?.account.name || translate('我')
  // Demo connections get no history, so the user's real records aren't searched for them.
  const changes = demo || !connection ? [] : historyOf(state, workspace, connection.id)
  // Offers relations that occur in the unfiltered connections, so choosing a filter doesn't shrink
  // the choice. The demo offers every label.
  const relations = Object.entries(RELATIONSHIP_RELATION_LABELS).filter(
    ([id]) => demo || connections.some(({ relation }) => relation === id),
  )

  // Counts from the clamped page rather than the stored one. If page 4 is stored but page 1 is
  // shown, going back leads to page 0 at once, not to 3.
  function turn(by: number) {
    setFilter({ ...filter, page: page + by })
    setSelected('self')
  }

  // Takes keys only when the canvas region itself has the focus, not something inside it.
  // Combinations with Ctrl, Meta or Alt are left alone, so the browser's own zoom shortcuts keep
  // working.
  function steer(event: KeyboardEvent) {
    if (event.target !== event.currentTarget || event.ctrlKey || event.metaKey || event.altKey) return
    const moves: Record<string, () => void> = {
      // The arrows move the viewer, not the drawing: left shifts the content 40 pixels to the
      // right, which reveals what lies on the left.
      ArrowLeft: () => view.panBy(40, 0),
      ArrowRight: () => view.panBy(-40, 0),
      ArrowUp: () => view.panBy(0, 40),
      ArrowDown: () => view.panBy(0, -40),
      '+': () => view.zoomBy(1.2),
      '=': () => view.zoomBy(1.2),
      '-': () => view.zoomBy(1 / 1.2),
      Escape: () => setSelected('self'),
      r: view.reset,
      R: view.reset,
    }
    // Looks at own keys only, so a name inherited from the object prototype can't be taken for a
    // move.
    const move = Object.hasOwn(moves, event.key) && moves[event.key]
    if (!move) return
    // Stops the arrows from scrolling the page as well. Escape keeps its default and still passes
    // on to surrounding elements.
    if (event.key !== 'Escape') event.preventDefault()
    move()
  }

  // The label is what assistive technology reads, the title the shorter tooltip. These buttons
  // stay disabled until the view exists, as there is nothing to act on before.
  const tool = (label: string, title: string, icon: string, run: () => void) => (
    <button
      type="button"
      className="ui-icon-btn"
      aria-label={translate(label)}
      title={translate(title)}
      disabled={!view.ready}
      onClick={run}
    >
      <Icon of={icon} size={18} />
    </button>
  )

  // The canvas element is rendered in every state, with loading, failure and empty notes laid
  // beside it in the stage. It has to be there before the library arrives, because the hook gives
  // up on creating a view when the ref is empty.
  return (
    <section className="ui-page is-wide net-page">
      <header>
        <small>MY CONNECTIONS</small>
        <h2 className="ui-title">{translate('我的校园关系网')}</h2>
        <p>{translate('从校园里的连接，发现共同的经历。')}</p>
      </header>
      <div className="net-filters">
        <div className="net-search">
          <SearchBox
            text={filter.query}
            value={filter.query}
            aria-label={translate('查找关系节点')}
            placeholder={translate('搜索活动、队伍或组织')}
            clearLabel={translate('清除关系搜索')}
            onClear={() => narrow({ query: '' })}
            onChange={({ target }) => narrow({ query: target.value })}
          />
          {wanted && (
            <small role="status">
              {matches.length} {translate('个结果')}
            </small>
          )}
        </div>
        <select
          className="ui-input"
          aria-label={translate('关系图节点类型')}
          value={filter.kind}
          onChange={({ target }) => narrow({ kind: target.value })}
        >
          <option value="all">{translate('全部类型')}</option>
          {Object.entries(RELATIONSHIP_KIND_LABELS).map(([id, label]) => (
            <option key={id} value={id}>
              {translate(label)}
            </option>
          ))}
        </select>
        <select
          className="ui-input"
          aria-label={translate('关系类型')}
          value={filter.relation}
          onChange={({ target }) => narrow({ relation: target.value })}
        >
          <option value="all">{translate('全部关系')}</option>
          {relations.map(([id, label]) => (
            <option key={id} value={id}>
              {translate(label)}
            </option>
          ))}
        </select>
        <div className="net-checks">
          <label>
            <input
              type="checkbox"
              className="ui-check"
              checked={filter.past}
              onChange={({ target }) => narrow({ past: target.checked })}
            />
            {translate('显示历史关系')}
          </label>
          <label>
            <input
              type="checkbox"
              className="ui-check"
              checked={demo}
              onChange={({ target }) => switchDemo(target.checked)}
            />
            {translate('示例关系图')}
          </label>
        </div>
      </div>
      {demo && <Banner text="示例模式 · 人物、报名和组织成员均为虚构数据，不会写入我的记录。" />}
      {!demo && persistenceError && (
        <Banner text="浏览器存储失败，当前关系变更仅保留在本页，刷新后可能丢失。" tone="warn" />
      )}
      <div className="net-body">
        <div className="net-stage">
          <div
            ref={canvas}
            className="net-canvas"
            // biome-ignore lint/a11y/noNoninteractiveTabindex: it is moved and zoomed by keys
            tabIndex={0}
            role="region"
            aria-label={translate('校园关系图画布')}
            aria-describedby="net-help"
            onKeyDown={steer}
          />
          {!view.ready && (
            <div className="net-over">
              {view.failed ? (
                <>
                  <p role="alert">{translate('关系图加载失败，连接列表仍可使用。')}</p>
                  <button type="button" className="ui-btn is-small" onClick={view.reload}>
                    {translate('重新加载')}
                  </button>
                </>
              ) : (
                <p role="status">{translate('正在整理校园关系…')}</p>
              )}
            </div>
          )}
          {view.ready && workspace !== null && matches.length === 0 && (
            <p className="net-over">
              {translate(
                connections.length > 0
                  ? '没有符合筛选条件的连接'
                  : '还没有连接，标记活动或加入队伍后会自动出现。',
              )}
            </p>
          )}
          <div className="net-view" role="toolbar" aria-label={translate('关系图视图控制')}>
            {tool('缩小关系图', '缩小', icons.minus, () => view.zoomBy(1 / 1.2))}
            <span role="img" aria-label={`${translate('缩放比例')} ${view.percent}%`}>
              {view.percent}%
            </span>
            {tool('放大关系图', '放大', icons.plus, () => view.zoomBy(1.2))}
            {tool('显示全部节点', '适应画布', icons.expand, view.fit)}
            {tool('重置关系图', '重置布局', icons.refresh, view.reset)}
          </div>
        </div>
        <p className="net-help" id="net-help">
          {translate('拖动节点或空白处 · 滚轮/双指缩放 · 点击查看详情')}
        </p>
        <ConnectionDetail
          node={node}
          connection={connection}
          ownName={ownName}
          changes={changes}
          connections={connections}
          isExpanded={connection !== undefined && (expanded ?? []).includes(connection.id)}
          onExpand={(id, wanted) =>
            setExpanded([...(expanded ?? []).filter((one) => one !== id), ...(wanted ? [id] : [])])
          }
          onFocus={view.ready ? view.focus : undefined}
        />
        <ul className="net-legend" aria-label={translate('关系图图例')}>
          {LEGEND.map(([look, label]) => (
            <li key={label}>
              <i className={look} />
              {translate(label)}
            </li>
          ))}
        </ul>
        <div className="net-pages">
          <span>
            {translate('本页')}&nbsp;{graph.nodes.length}&nbsp;{translate('个节点 ·')} {graph.edges.length}
            &nbsp;
            {translate('条关系 · 共')}&nbsp;{matches.length}&nbsp;{translate('个连接')}
          </span>
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate('上一页')}
            disabled={page === 0}
            onClick={() => turn(-1)}
          >
            <Icon of={icons.back} size={18} />
          </button>
          <span>
            {page + 1} / {pages}
          </span>
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate('下一页')}
            disabled={page === pages - 1}
            onClick={() => turn(1)}
          >
            <Icon of={icons.next} size={18} />
          </button>
        </div>
      </div>
      <details className="ui-more">
        <summary>{translate('连接列表与键盘操作')}</summary>
        <p className="ui-small ui-soft">
          {translate('选择下方节点查看详情。画布聚焦后，方向键平移，+ / − 缩放，R 重置。')}
        </p>
        <div className="net-list">
          {graph.nodes.map(({ id, kind, label }) => (
            <button
              key={id}
              type="button"
              className="ui-chip"
              aria-pressed={id === node.id}
              onClick={() => setSelected(id)}
            >
              {kind === 'self' ? translate('我') : label}
              {kind === 'person' && translate(' · 同学')}
            </button>
          ))}
        </div>
      </details>
      <details className="ui-more">
        <summary>{translate('数据来源与关系说明')}</summary>
        <p className="ui-small ui-soft">
          {translate(
            '当前接入澜汀舍浏览器业务数据，尚无真实关系图或成员授权 API。标记活动不等于报名、预约确认不等于到场；共同成员不等于好友。组织开关目前仅代表关注，正式入会未核验。成员只读取本人当前开放队伍中已可见的姓名，活动及组织成员需未来的授权接口。历史仅记录升级后的本地成功状态变化；旧记录不补造日期。示例模式独立且不持久化。',
          )}
        </p>
      </details>
      <p className="sr-only" aria-live="polite">
        {message}
      </p>
    </section>
  )
}

/**
 * Follows the same switch as the connections: undefined reads this browser's record, with an empty
 * list for an unknown id, and otherwise the workspace is asked.
 */
const historyOf = (state: LocalState, workspace: WorkspaceSnapshot | null | undefined, id: string) =>
  workspace === undefined
    ? (state.relationshipHistory?.[id]?.changes ?? [])
    : relationshipStatusHistory(workspace, id)

/**
 * Pairs of class names and words. The words also serve as React keys, so they must differ from one
 * another; the look may be blank, as for the first entry.
 */
const LEGEND = [
  ['', '本人'],
  ['is-person', '其他同学'],
  ['is-link', '活动 / 队伍 / 组织'],
  ['is-line', '加入 / 主办 / 报名'],
  ['is-line is-firm', '确认参与 / 预约'],
  ['is-line is-mark', '标记 / 关注'],
  ['is-line is-shared', '共同成员，非好友'],
  ['is-line is-past', '历史关系'],
] as const
