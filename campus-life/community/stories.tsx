/*
 * Shows a few visible posts as cards and the opened one in full beside them. Posts, likes and the
 * post's detail come from the community object passed in, while the opened id and the photo chosen
 * for each post are held here. The grid awaits preparePost before it calls open, and the detail is
 * drawn when detailPost carries the opened id.
 */
import { useState } from 'react'
import { ErrorLine, LoadingText, ReferenceEmpty, translate, useUiLanguage } from '../core'
import { PostDetail } from './reading/post-detail'
import type { CommunityBackend } from './use-community-backend'
import { CommunityPostGrid } from './wall/community-post-grid'
import './stories.css'

/** The latest notes in a short strip; one opens right here. */
export function Stories({ community, compact = false }: { community: CommunityBackend; compact?: boolean }) {
  useUiLanguage()
  const { account, likedPosts, error, busy, detailPost, refresh, preparePost, recordOpen, mutate } = community
  const [opened, setOpened] = useState('')
  const [photos, setPhotos] = useState<Record<string, number>>({})
  // Filtering comes before cutting, so posts with another status take up none of the two or four
  // places.
  const posts = community.posts.filter(({ status }) => status === 'visible').slice(0, compact ? 2 : 4)

  function open(id: string) {
    // The id is kept because detailPost belongs to the shared community object: a post opened
    // elsewhere through it does not appear here.
    setOpened(id)
    void recordOpen(id)
  }

  return (
    <div className="community-stories">
      {error && (
        <div className="ui-cluster">
          <ErrorLine text={error} />
          <button type="button" className="ui-way" onClick={() => refresh()}>
            {translate('重试')}
          </button>
        </div>
      )}
      {posts.length > 0 ? (
        <CommunityPostGrid
          posts={posts}
          liked={likedPosts}
          viewerId={account.id}
          busy={busy}
          photoIndices={photos}
          onPrepare={preparePost}
          onOpen={open}
          onLike={(id) => mutate('relation.set', { id, kind: 'like', enabled: !likedPosts.includes(id) })}
        />
      ) : (
        <ReferenceEmpty to="/v2/community">
          <LoadingText value={translate(emptyWords(community))} />
        </ReferenceEmpty>
      )}
      {detailPost && detailPost.id === opened && (
        <PostDetail
          key={opened}
          id={opened}
          live={community}
          photoIndex={photos[opened] ?? 0}
          onPhotoChange={(index) => setPhotos({ ...photos, [opened]: index })}
          onClose={() => {
            setOpened('')
            community.clearPost()
          }}
        />
      )}
    </div>
  )
}

function emptyWords({ error, account }: CommunityBackend) {
  // An error outranks the rest. Without an account id the list counts as still loading, not as
  // empty.
  if (error) return '校园分享暂不可用。'
  return account.id ? '同学们的校园故事，等你来分享。' : '正在读取校园分享…'
}
