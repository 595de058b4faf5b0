/*
 * Shows the visible community posts as a grid and opens one of them in a detail view. The backend
 * passed in owns the posts, likes, paging and errors; only the opened id and the photo positions
 * live here.
 */
import { useState } from 'react'
import { type CommunityBackend, CommunityPostGrid, PostDetail } from '../../community'
import { EmptyState, ErrorLine, icons, translate, useUiLanguage } from '../../core'

export function DiscoverCommunitySection({ community }: { community: CommunityBackend }) {
  useUiLanguage()
  const [openId, setOpenId] = useState('')
  // Current photo by post id, used by both the grid and the detail, so a post keeps its photo when
  // opened or closed. A missing entry counts as 0.
  const [photoIndices, setPhotoIndices] = useState<Record<string, number>>({})
  const posts = community.posts.filter(({ status }) => status === 'visible')
  // An empty id means the account is not there yet; the empty state then says posts are being read
  // instead of that none exist.
  const viewerId = community.account?.id ?? ''

  // Setting the id alone shows nothing: the detail waits until `community.detailPost` has the same
  // id, which keeps a previously loaded post from appearing under the new one.
  const open = (id: string) => {
    setOpenId(id)
    community.recordOpen(id)
  }
  const like = (id: string) =>
    community.mutate('relation.set', { id, kind: 'like', enabled: !community.likedPosts.includes(id) })

  return (
    <section aria-label={translate('校园社区')}>
      <ErrorLine text={community.error && translate(community.error)} />
      {posts.length > 0 && (
        <CommunityPostGrid
          posts={posts}
          liked={community.likedPosts}
          viewerId={viewerId}
          photoIndices={photoIndices}
          onOpen={open}
          onLike={like}
          hasMore={community.hasMore}
          onLoadMore={community.loadMore}
          busy={community.busy}
        />
      )}
      {!posts.length && !community.error && (
        <EmptyState
          icon={icons.chat}
          title={viewerId ? '目前没有公开帖子' : '正在读取帖子…'}
          description="有新内容发布后，会显示在这里。"
        />
      )}
      {openId && community.detailPost?.id === openId && (
        <PostDetail
          live={community}
          id={openId}
          photoIndex={photoIndices[openId] ?? 0}
          onPhotoChange={(index) => setPhotoIndices((current) => ({ ...current, [openId]: index }))}
          onClose={() => setOpenId('')}
        />
      )}
    </section>
  )
}
