/*
 * Opens the panel or menu that the panel state names, with shared paging and one retry button
 * below the list. HubPanel picks the content by name from a table; the person lists share one
 * component, which is also the fallback. The lists read the social data, the actions go through
 * live.mutate, and the social data is then refreshed so that the list shows the result. Errors are
 * left to HubPanel, so a list that failed to load renders nothing itself.
 */
import { type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import type { CommunityPerson } from '../../../contracts/community'
import { Avatar, Icon, icons, TrappedModal, translate } from '../../core'
import { ContentAppealsPanel } from '../moderation/content-appeals-panel'
import { RejectedSubmissionsPanel } from '../moderation/rejected-submissions-panel'
import { AnchoredMenu } from '../reading/anchored-menu'
import type { CommunityBackend } from '../use-community-backend'
import type { useCommunitySocial } from '../use-community-social'
import { HotEntries } from './hot-list'
import { Retry } from './retry'
import type { HubAddress } from './use-hub-address'
import type { HubPanelState } from './use-panel'
import './panels.css'

/**
 * Used for the heads of the panels, the entries of the menu and the tabs of the person lists. A
 * name that isn't in here is shown as it is.
 */
const titles: Record<string, string> = {
  drafts: '草稿箱',
  following: '关注',
  followers: '粉丝',
  appreciations: '获赞与收藏',
  blocked: '屏蔽管理',
  dismissed: '不感兴趣管理',
  hot: '热点榜',
  reports: '我的举报',
  submissions: '未发布投稿与申诉',
  appeals: '内容申诉与处理进度',
}

interface Props {
  address: HubAddress
  live: CommunityBackend
  social: ReturnType<typeof useCommunitySocial>
  panel: HubPanelState
  ownContent: boolean
}

/** Lists and actions that open over the hub, named by the address or by a press. */
export function HubPanel(props: Props) {
  const { live, social, panel } = props
  const { name } = panel
  if (!name) return null
  if (name === 'more') return <MoreMenu {...props} />
  // The name can come from the address, so only own keys count: a plain lookup of "constructor"
  // would find a function inherited from Object. The lists following, followers and blocked have
  // no entry and fall through to People, as does an unknown name.
  const content = Object.hasOwn(contents, name) ? contents[name]! : People
  return (
    <TrappedModal title={Object.hasOwn(titles, name) ? titles[name]! : name} onClose={panel.close}>
      <div className="ui-sheet-body hub-panel">
        {content(props)}
        <Pager {...props} />
        <Retry
          error={social.error || live.error}
          onRetry={() => {
            // The line above shows the error of either source, so both are read again.
            social.refresh()
            void live.refresh()
          }}
        />
      </div>
    </TrappedModal>
  )
}

/**
 * These are called as plain functions during the render of HubPanel, so they must not use hooks
 * themselves. Drafts has state and is therefore wrapped in an element; called directly, it would
 * add a hook to HubPanel in some renders and not in others.
 */
const contents: Record<string, (props: Props) => ReactNode> = {
  drafts: (props) => <Drafts {...props} />,
  dismissed: Dismissed,
  appreciations: ({ social }) => (
    <p>
      {translate('公开笔记累计获得的赞与收藏')}：{social.data?.profile.appreciations ?? 0}
    </p>
  ),
  hot: ({ live, panel, address, ownContent }) => (
    <div className="hot-panel">
      <HotEntries
        live={live}
        onOpen={(id) => {
          // In the feed and on another person's page the panel makes room for the note; on the own
          // page it isn't closed here.
          if (!ownContent) panel.close()
          address.set({ item: id })
        }}
      />
    </div>
  ),
  reports: Reports,
  submissions: () => <RejectedSubmissionsPanel />,
  appeals: () => <ContentAppealsPanel />,
}

const Nothing = ({ words = '暂无记录' }: { words?: string }) => <p className="ui-soft">{translate(words)}</p>

function MoreMenu({ live, social, panel, ownContent }: Props) {
  const profile = social.data?.profile
  const label = translate('更多选项')
  // One's own menu leads to further panels. Submissions and appeals are offered only on the own
  // page, the other three also where the profile is one's own.
  if (ownContent || profile?.self) {
    const names = [...(ownContent ? ['submissions', 'appeals'] : []), 'reports', 'dismissed', 'blocked']
    return (
      <AnchoredMenu label={label} onClose={panel.close}>
        {names.map((name) => (
          <button key={name} type="button" data-leads-on="" onClick={() => panel.open(name)}>
            {translate(titles[name])}
          </button>
        ))}
      </AnchoredMenu>
    )
  }
  // What the menu offers depends on blockedByMe, so there is no menu until the profile has come.
  if (!profile) return null

  async function block() {
    // Repeated for the type checker, which doesn't carry the check above into a hoisted function.
    if (!profile) return
    const { id: targetId, blockedByMe } = profile
    // If the change is refused, the menu stays open and nothing is read again.
    if (!(await live.mutate('social.block', { targetId, enabled: !blockedByMe }))) return
    social.refresh()
    panel.close()
  }
  return (
    <AnchoredMenu label={label} onClose={panel.close}>
      <button type="button" disabled={live.busy} onClick={block}>
        {translate(profile.blockedByMe ? '解除屏蔽' : '屏蔽该用户')}
      </button>
    </AnchoredMenu>
  )
}

function Drafts({ address, live, social, panel, ownContent }: Props) {
  // The id of the draft whose deletion waits for a second press. There is one at most, so marking
  // another takes the mark off the first.
  const [marked, setMarked] = useState('')
  const drafts = social.data?.drafts
  // No data and no error means still loading. With an error this stays empty, because HubPanel
  // shows the retry below.
  if (!drafts) return social.error ? null : <Loading />
  if (drafts.length === 0) return <Nothing words="暂无草稿" />

  async function remove(id: string) {
    // The first press on a draft only marks it and turns its icon into the confirm button; the
    // second press on the same one deletes it.
    if (marked !== id) return setMarked(id)
    // After a failure the mark stays, so the confirm button can be pressed again.
    if (!(await live.mutate('draft.delete', { id }))) return
    setMarked('')
    social.refresh()
  }
  return (
    <ul className="draft-list">
      {drafts.map(({ id, title }) => (
        <li key={id}>
          <button
            type="button"
            onClick={() => {
              if (!ownContent) panel.close()
              address.set({ draft: id })
            }}
          >
            <span className="ui-clip">{title || translate('未命名草稿')}</span>
          </button>
          {marked === id ? (
            <button
              type="button"
              className="ui-btn is-small is-danger"
              disabled={live.busy}
              onClick={() => remove(id)}
            >
              {translate('确认删除草稿')}
            </button>
          ) : (
            <button
              type="button"
              className="ui-icon-btn"
              aria-label={translate('删除草稿')}
              disabled={live.busy}
              onClick={() => remove(id)}
            >
              <Icon of={icons.trash} />
            </button>
          )}
        </li>
      ))}
    </ul>
  )
}

function Dismissed({ live, social }: Props) {
  const notes = social.data?.dismissed
  if (!notes) return social.error ? null : <Loading />
  if (notes.length === 0) return <Nothing />

  // Reads the list again whether or not the change went through, so a note leaves it only when the
  // backend no longer names it.
  async function restore(id: string) {
    await live.mutate('social.dismiss', { id, enabled: false })
    social.refresh()
  }
  return (
    <ul className="hub-rows">
      {notes.map(({ id, title }) => (
        <li key={id}>
          <span className="ui-grow">{title}</span>
          <button type="button" className="ui-btn is-small" disabled={live.busy} onClick={() => restore(id)}>
            {translate('恢复推荐')}
          </button>
        </li>
      ))}
    </ul>
  )
}

const outcomes: Record<string, string> = { pending: '待处理', upheld: '举报成立', rejected: '举报驳回' }
/**
 * A status without a tone, such as rejected, gets a plain badge.
 */
const tones: Record<string, string> = { pending: 'warn', upheld: 'good' }

function Reports({ social }: Props) {
  const reports = social.data?.reports
  if (!reports) return social.error ? null : <Loading />
  return (
    <>
      {reports.length === 0 && <Nothing />}
      <ul className="hub-reports">
        {reports.map(({ id, title, status, reason, resolution }) => (
          <li key={id}>
            <b>{title}</b>
            <span className="ui-badge" data-tone={tones[status]}>
              {translate(outcomes[status] ?? status)}
            </span>
            <p>{translate(reason)}</p>
            {resolution && (
              <p>
                {translate('处理结果：')}
                {translate(resolution)}
              </p>
            )}
          </li>
        ))}
      </ul>
    </>
  )
}

/**
 * Only these two lists can be switched by tabs; the blocked list has none.
 */
const relations = ['following', 'followers']

function People({ live, social, panel }: Props) {
  const { name } = panel
  const people = social.data?.people ?? []

  // In the blocked list a press can only unblock. In the others it turns following around, so a
  // press on someone already followed ends it.
  async function change({ id: targetId, isFollowing }: CommunityPerson) {
    if (name === 'blocked') await live.mutate('social.block', { targetId, enabled: false })
    else await live.mutate('social.follow', { targetId, enabled: !isFollowing })
    social.refresh()
  }
  // Must keep to the same cases as change, or a button would say one thing and do another. For a
  // followed person it names the state, not what the press does.
  const action = ({ isFollowing }: CommunityPerson) =>
    name === 'blocked' ? '解除屏蔽' : isFollowing ? '已关注' : '关注'

  return (
    <>
      {relations.includes(name) && (
        <div className="ui-tabs" role="group" aria-label={translate('关系列表')}>
          {relations.map((list) => (
            <button key={list} type="button" aria-pressed={list === name} onClick={() => panel.open(list)}>
              {translate(titles[list])}
            </button>
          ))}
        </div>
      )}
      {social.loading && !social.error && <Loading />}
      <ul className="hub-rows">
        {people.map((person) => (
          <li key={person.id}>
            <Link to={`/v2/community?person=${encodeURIComponent(person.id)}`} onClick={panel.forget}>
              <Avatar name={person.name} avatar={person.avatar} personId={person.id} />
              <span className="ui-clip">{person.name}</span>
            </Link>
            {!person.self && (
              <button
                type="button"
                className="ui-btn is-small"
                disabled={live.busy}
                onClick={() => change(person)}
              >
                {translate(action(person))}
              </button>
            )}
          </li>
        ))}
      </ul>
      {!social.loading && !social.error && people.length === 0 && <Nothing />}
    </>
  )
}

const Loading = () => <p role="status">{translate('正在读取列表…')}</p>

function Pager({ social, panel: { page, setPage } }: Props) {
  // A single page needs no pager. On a later page it stays even if that page is the last, since
  // the way back is needed.
  if (page === 1 && !social.data?.hasMore) return null
  return (
    <div className="hub-pager">
      {page > 1 && (
        <button type="button" className="ui-btn is-small" onClick={() => setPage(page - 1)}>
          {translate('上一页')}
        </button>
      )}
      {(social.loading || social.data?.hasMore) && (
        <button
          type="button"
          className="ui-btn is-small"
          disabled={social.loading}
          onClick={() => setPage(page + 1)}
        >
          {translate('下一页')}
        </button>
      )}
    </div>
  )
}
