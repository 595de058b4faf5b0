/*
 * Lays out the community page as a feed or as a profile, with panels, an open note and the editor
 * above it. The address decides nearly everything: which person, view, board, note or editor is
 * shown; only the sort, the photo positions and the open search field are local state. Hub turns
 * the address into the inputs of two sources, the social data and the notes, and hands both to the
 * parts it renders. Presses mostly write to the address again, which starts the next round.
 */
import { useEffect, useState } from 'react'
import { Link, Navigate, useLocation } from 'react-router'
import { EmptyState, EXPLICIT_NAVIGATION_KEY, Icon, icons, translate, useUiLanguage } from '../../core'
import { PostDetail } from '../reading/post-detail'
import { useDiscoveryRefresh } from '../refresh/discovery-refresh'
import { type CommunityBackend, useCommunityBackend } from '../use-community-backend'
import { useCommunitySocial } from '../use-community-social'
import { CommunityPostGrid } from '../wall/community-post-grid'
import { ComposerLayer, preloadComposer } from './composer-layer'
import { CommunityFeedTabs } from './feed-tabs'
import { HotList } from './hot-list'
import { MaterialLoadingSwap } from './material-loading-swap'
import { HubPanel } from './panels'
import { ProfileView } from './profile-view'
import { Retry } from './retry'
import { SearchField, useSearch } from './search-row'
import { shownPosts } from './shown-posts'
import { boards, type FeedView, type HubAddress, useHubAddress } from './use-hub-address'
import { usePanel } from './use-panel'
import './community-hub.css'

interface Props {
  /** Inside another page that has its own first line. */
  embedded?: boolean
  /** Shows what the reader wrote and keeps. */
  ownContent?: boolean
}

/** A person's page is one of its own: the feed's search and place stay out of it. */
export function CommunityHub(props: Props) {
  // The person is the key, so going from one person to another mounts Hub anew. Otherwise the
  // search text, sort and photo positions of one page would carry over to the next.
  const person = new URLSearchParams(useLocation().search).get('person')
  return <Hub key={props.ownContent ? 'me' : person} {...props} />
}

/** The community: its feed, a person's notes or one's own, and whatever opens above them. */
function Hub({ embedded = false, ownContent = false }: Props) {
  useUiLanguage()
  const address = useHubAddress(ownContent)
  const { query, person, view, board, item } = address
  const isProfile = ownContent || person !== null
  // Empty for the own page and for person=me as well as for the plain feed; only another person's
  // page gives an id here.
  const socialPerson = ownContent || person === 'me' ? '' : (person ?? '')
  // This address is about to be redirected below, so it also keeps the social data from being
  // asked for.
  const isMe = !ownContent && person === 'me'

  const [sort, setSort] = useState<'recommended' | 'newest'>('recommended')
  // The photo last looked at, by note id. It lives here because the grid and the open note both
  // show it: a note left at its third photo is at index 2 in both.
  const [photos, setPhotos] = useState<Record<string, number>>({})
  const search = useSearch(address.q)
  const panel = usePanel(address, ownContent)

  // The last argument is true only where the data is used: on a profile, with a panel open, or in
  // the following feed, which needs the followed ids.
  const social = useCommunitySocial(
    socialPerson,
    panel.name,
    panel.page,
    !isMe && (isProfile || panel.name !== '' || view === 'following'),
  )
  const profile = isProfile ? social.data?.profile : undefined
  // The own page asks for "mine" unless its saved or liked list is open, and puts the newest first
  // whatever the sort says. For another person the id from the address serves as author until the
  // profile has come with its own.
  const live = useCommunityBackend({
    query: search.query,
    board,
    sort: ownContent ? 'newest' : sort,
    view: ownContent && view !== 'saved' && view !== 'liked' ? 'mine' : view,
    author: isProfile && !ownContent ? (profile?.id ?? socialPerson) : '',
  })
  useDiscoveryRefresh(() => live.refresh(true, false))
  // A note being edited is opened like one being read, because the editor layer takes its text
  // from live.detailPost.
  useOpenNote(live, item || address.edit)

  // An id in the address may turn out to be the reader's own, which shows only once the profile
  // has loaded. The return has to stay below all hooks of Hub, since they must run in the same
  // order on every render.
  if (isMe || (isProfile && !ownContent && profile?.self)) {
    // Changes the parameters in place just before they are written out, so the others survive:
    // person=me&item=5 becomes item=5.
    query.delete('person')
    // Back leads on to the note that one's own name was pressed in.
    const state = { [EXPLICIT_NAVIGATION_KEY]: true }
    return <Navigate replace to={{ pathname: '/v2/me', search: query.toString() }} state={state} />
  }

  // The owner is undefined in the feed, but an empty string on a profile whose account isn't known
  // yet. Keep the two apart: one means no owner was asked for, the other that it is still to come.
  const posts = shownPosts(live, {
    view,
    owner: isProfile ? (ownContent ? live.account.id : (profile?.id ?? '')) : undefined,
    following: social.data?.followingIds ?? [],
  })
  // The board goes too, so a new view starts with all topics.
  const switchView = (next: FeedView) => address.set({ feed: next, board: '' })
  const compose = () => address.set({ compose: '1' })
  // An account id is the sign that the backend has answered. An error ends the wait as well, or
  // the placeholder would stay beside the retry button. Another person's page never waits here.
  const waits = !live.account.id && !live.error && (!isProfile || ownContent)
  const names = ['community-hub', ownContent && 'is-own', isProfile && !ownContent && 'is-person']

  return (
    <section
      className={names.filter(Boolean).join(' ')}
      aria-label={translate('校园社区')}
      data-detail-navigation={isProfile && !ownContent ? '' : undefined}
    >
      {isProfile ? (
        <ProfileView {...{ address, live, social, panel, ownContent, switchView, compose }} />
      ) : (
        <TopBar {...{ embedded, address, search, switchView }} />
      )}
      <div className="community-body">
        {!isProfile && (
          <>
            <Channels {...{ address, sort, setSort }} />
            <HotList live={live} onOpen={(id) => address.set({ item: id })} />
          </>
        )}
        <div className="community-notes">
          {ownContent && !panel.name && <Retry error={social.error} onRetry={social.refresh} />}
          {!item && <Retry error={live.error} onRetry={() => live.refresh()} />}
          {profile?.blocked ? (
            <p className="ui-soft">{translate('当前无法查看该用户内容。')}</p>
          ) : (
            <MaterialLoadingSwap loading={waits}>
              {posts.length > 0 && (
                <CommunityPostGrid
                  posts={posts}
                  liked={live.likedPosts}
                  viewerId={live.account.id}
                  busy={live.busy || live.loadingMore}
                  photoIndices={photos}
                  initialCount={live.restoredFromCache ? posts.length : undefined}
                  hasMore={live.hasMore}
                  onLoadMore={live.loadMore}
                  onOpen={(id) => address.set({ item: id })}
                  onLike={(id) =>
                    live.mutate('relation.set', { id, kind: 'like', enabled: !live.likedPosts.includes(id) })
                  }
                />
              )}
              {posts.length === 0 &&
                live.account.id &&
                !live.error &&
                (!isProfile || ownContent || profile) && (
                  <NothingHere {...{ view, social }} isSearch={search.query !== ''} />
                )}
            </MaterialLoadingSwap>
          )}
        </div>
      </div>
      {!isProfile && (
        <button
          type="button"
          className="ui-btn is-primary is-float"
          onPointerDown={preloadComposer}
          onClick={compose}
        >
          <Icon of={icons.edit} />
          {translate('发布笔记')}
        </button>
      )}
      <HubPanel {...{ address, live, social, panel, ownContent }} />
      {item && !address.isComposing && (
        <PostDetail
          key={item}
          id={item}
          live={live}
          photoIndex={photos[item] ?? 0}
          onPhotoChange={(index) => setPhotos({ ...photos, [item]: index })}
          onClose={() => address.set({ item: '' })}
        />
      )}
      {address.isComposing && <ComposerLayer {...{ address, live }} onDone={social.refresh} />}
    </section>
  )
}

/**
 * Opens the note named by the id and clears it when the id is empty. The effect also depends on
 * both functions, so they must keep their identity between renders or the note would be opened
 * again each time.
 */
function useOpenNote({ recordOpen, clearPost }: CommunityBackend, id: string) {
  useEffect(() => {
    if (id) void recordOpen(id)
    else clearPost()
  }, [id, recordOpen, clearPost])
}

function TopBar({
  embedded,
  address,
  search,
  switchView,
}: {
  embedded: boolean
  address: HubAddress
  search: ReturnType<typeof useSearch>
  switchView(view: FeedView): void
}) {
  const { view, q } = address
  // Starts open when the address already holds a search, so that a shared or restored address
  // shows its words.
  const [isSearching, setSearching] = useState(q !== '')
  // Saved and liked belong to neither tab, so none is marked then.
  const index = { following: 0, '': 1, saved: undefined, liked: undefined }[view]

  // Closing the field also drops the search. isSearching still has its old value after the setter,
  // so the return below is taken when the field has just been opened. The address is written only
  // if it really holds a query.
  function toggle() {
    setSearching(!isSearching)
    if (!isSearching) return
    search.search('')
    if (q) address.set({ q: '' })
  }

  return (
    <div className="community-top">
      <div>
        {!embedded && (
          <Link
            className="ui-icon-btn"
            to="/v2/activities?section=community"
            aria-label={translate('返回发现')}
          >
            <Icon of={icons.back} />
          </Link>
        )}
        <CommunityFeedTabs index={index} onChange={(next) => switchView(next === 0 ? 'following' : '')} />
      </div>
      <div>
        <button
          type="button"
          className={isSearching ? 'ui-icon-btn' : 'ui-search is-sunk community-find'}
          aria-label={translate('搜索帖子')}
          aria-pressed={isSearching}
          onClick={toggle}
        >
          <Icon of={icons.search} size={20} />
          {!isSearching && <span className="ui-clip">{translate('搜索帖子')}</span>}
        </button>
        {isSearching && <SearchField search={search} onEnter={(text) => address.set({ q: text })} />}
        {!embedded && (
          <Link
            className="ui-icon-btn"
            to={`/v2/messages?view=notifications&category=${encodeURIComponent('社区')}`}
            aria-label={translate('互动消息')}
          >
            <Icon of={icons.bell} />
          </Link>
        )}
      </div>
    </div>
  )
}

/**
 * The board that stands for everything is kept as an empty value in the address, so choosing it
 * removes the filter. The sort comes from the state of Hub and isn't part of the address.
 */
function Channels({
  address,
  sort,
  setSort,
}: {
  address: HubAddress
  sort: 'recommended' | 'newest'
  setSort(sort: 'recommended' | 'newest'): void
}) {
  const isNewest = sort === 'newest'
  return (
    <div className="community-channels">
      <div role="group" aria-label={translate('社区话题')}>
        {boards.map((board) => (
          <button
            key={board}
            type="button"
            className="ui-chip"
            aria-pressed={board === address.board}
            onClick={() => address.set({ board: board === '全部' ? '' : board })}
          >
            {translate(board)}
          </button>
        ))}
      </div>
      <button
        type="button"
        className="community-sort"
        aria-pressed={isNewest}
        onClick={() => setSort(isNewest ? 'recommended' : 'newest')}
      >
        <Icon of={icons.sort} className="is-s" />
        {translate(isNewest ? '最新' : '综合')}
      </button>
    </div>
  )
}

/** An empty list, unless it only isn't known yet whom the reader follows. */
function NothingHere({
  view,
  social,
  isSearch,
}: {
  view: FeedView
  social: ReturnType<typeof useCommunitySocial>
  isSearch: boolean
}) {
  // Until the followed ids are there, Hub filters with an empty list, so having no notes proves
  // nothing yet.
  if (view === 'following' && !social.data?.followingIds) {
    if (social.error) return <Retry error={social.error} onRetry={social.refresh} />
    return <MaterialLoadingSwap loading>{null}</MaterialLoadingSwap>
  }
  const [title, words] = emptyWords(view, isSearch)
  return <EmptyState icon={icons.leaf} title={title} description={words} />
}

/**
 * The following view comes first, so it keeps its own words even during a search.
 */
function emptyWords(view: FeedView, isSearch: boolean) {
  if (view === 'following') return ['还没有关注内容', '关注感兴趣的作者，新笔记会出现在这里。'] as const
  if (isSearch) return ['没有匹配的笔记', '换个分类或搜索词再看看。'] as const
  return ['这里还没有笔记', '分享你的校园生活，留下第一篇记录。'] as const
}
