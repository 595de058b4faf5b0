/*
 * Shows posts by alumni as a grid with tabs and a search, narrowed to one person when `personId`
 * is given. Tab, search text and person form one query for `useCommunityBackend`, and its result
 * supplies the grid, the error line and the open post. Which post is open is read from the
 * address: opening and closing navigate, and an effect then passes the change on to the backend
 * hook.
 */
import { useEffect, useState } from 'react'
import { Link, useLocation, useNavigate } from 'react-router'
import type { CommunityBoard } from '../../contracts/community'
import { EmptyState, ErrorLine, Icon, icons, translate, useUiLanguage } from '../core'
import type { FeedQuery } from './feed-path'
import { MaterialLoadingSwap } from './hub/material-loading-swap'
import { PostDetail } from './reading/post-detail'
import { useDiscoveryRefresh } from './refresh/discovery-refresh'
import { useCommunityBackend } from './use-community-backend'
import { CommunityPostGrid } from './wall/community-post-grid'
import './alumni-discovery-feed.css'

interface Tab {
  name: string
  /**
   * Merged into the feed query while the tab is chosen; without it the tab adds no restriction.
   */
  query?: FeedQuery & { board?: CommunityBoard }
  /**
   * Title of the empty state for this tab; a general text stands in when it is left out.
   */
  nothing?: string
}

/**
 * The first entry is the tab chosen at the start. The pressed chip is found by comparing object
 * identity, so these objects must stay the same between renders.
 */
const tabs: Tab[] = [
  { name: '全部' },
  { name: '升学', query: { board: '校友升学' } },
  { name: '就业', query: { board: '校友就业' } },
  { name: '已关注', query: { alumniFollowing: true }, nothing: '还没有关注校友的分享' },
  { name: '已收藏', query: { view: 'saved' }, nothing: '还没有收藏的校友经验' },
]

/** What alumni tell about their ways: all of them, or one. */
export function AlumniDiscovery({ personId, embedded = false }: { personId?: string; embedded?: boolean }) {
  useUiLanguage()
  const [tab, setTab] = useState(tabs[0]!)
  const [text, setText] = useState('')
  // Chosen photo by post id, given to both the grid and the open post. It is held here because the
  // detail is unmounted on closing and would lose it.
  const [photos, setPhotos] = useState<Record<string, number>>({})
  const [item, setItem] = useItem()
  // The search text and the person come after the spread, so they win over a tab's own query. An
  // empty `personId` counts as none and asks for 'all'.
  const live = useCommunityBackend({ ...tab.query, query: text, alumni: personId || 'all' })
  const { posts, likedPosts, recordOpen, clearPost } = live
  useDiscoveryRefresh(() => live.refresh(true, false))
  // Following the address instead of a click also covers a direct link and the back button. The
  // two functions are taken out of `live` so that the effect depends on them and not on the whole
  // result.
  useEffect(() => {
    if (item) void recordOpen(item)
    else clearPost()
  }, [item, recordOpen, clearPost])

  const search = (
    <label className="ui-search is-sunk">
      <Icon of={icons.search} size={20} />
      <input
        type="search"
        value={text}
        aria-label={translate('搜索校友经验')}
        placeholder={translate('搜索校友经验')}
        onChange={({ target }) => setText(target.value)}
      />
    </label>
  )
  const bar = (
    <nav className="alumni-tabs" aria-label={translate('校友内容分类')}>
      {tabs.map((one) => (
        <button
          key={one.name}
          type="button"
          className="ui-chip"
          aria-pressed={one === tab}
          onClick={() => setTab(one)}
        >
          {translate(one.name)}
        </button>
      ))}
    </nav>
  )

  // With no posts there are two cases: after an error only the error line shows; otherwise the
  // loading state stands until the account id is known, and the empty state follows.
  return (
    <section className="alumni-feed" aria-label={translate('校友经验信息流')}>
      {embedded ? (
        <>
          <div className="alumni-tools">
            {search}
            <Link className="ui-way" to="/v2/alumni?view=people">
              {translate('寻找校友')}
            </Link>
            <Link className="ui-way" to="/v2/alumni?view=bookings">
              {translate('我的交流')}
            </Link>
          </div>
          {bar}
        </>
      ) : (
        <>
          <div className="alumni-tools">
            {bar}
            {search}
          </div>
          <p className="ui-small ui-soft" hidden={!live.account.id}>
            {posts.length} {translate('篇')}
            {personId && translate('校友')}
            {translate('分享 · 内容来自当前服务')}
          </p>
        </>
      )}
      <ErrorLine text={live.error} />
      {posts.length > 0 ? (
        <CommunityPostGrid
          posts={posts}
          liked={likedPosts}
          viewerId={live.account.id}
          busy={live.busy || live.loadingMore}
          photoIndices={photos}
          initialCount={live.restoredFromCache ? posts.length : undefined}
          hasMore={live.hasMore}
          onLoadMore={live.loadMore}
          onOpen={setItem}
          onLike={(id) =>
            live.mutate('relation.set', { id, kind: 'like', enabled: !likedPosts.includes(id) })
          }
        />
      ) : (
        !live.error && (
          <MaterialLoadingSwap loading={!live.account.id}>
            <EmptyState
              icon={icons.search}
              title={tab.nothing ?? '暂无相关分享'}
              description="试试其他分类或搜索词，也可以前往寻找校友。"
            />
          </MaterialLoadingSwap>
        )
      )}
      {item && (
        <PostDetail
          key={item}
          id={item}
          live={live}
          photoIndex={photos[item] ?? 0}
          onPhotoChange={(index) => setPhotos({ ...photos, [item]: index })}
          onClose={() => setItem('')}
        />
      )}
    </section>
  )
}

/** The open note stands in the address. */
function useItem() {
  const { pathname, search, state } = useLocation()
  const navigate = useNavigate()
  const query = new URLSearchParams(search)
  // Only `item` changes: the other search parameters and the location state are carried along, so
  // a view chosen by them survives opening and closing. Each call adds a history entry.
  function setItem(id: string) {
    if (id) query.set('item', id)
    else query.delete('item')
    navigate({ pathname, search: query.toString() }, { state })
  }
  // An empty string means that no post is open, which is what the truth tests in the component
  // rely on.
  return [query.get('item') ?? '', setItem] as const
}
