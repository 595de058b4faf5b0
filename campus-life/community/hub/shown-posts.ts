import type { CommunityBackend } from '../use-community-backend'
import type { FeedView } from './use-hub-address'

/** The notes that belong into the list that is shown; a moment ago the feed may have held another one. */
export function shownPosts(
  { posts, savedPosts, likedPosts }: Pick<CommunityBackend, 'posts' | 'savedPosts' | 'likedPosts'>,
  { view, owner, following }: { view: FeedView; owner: string | undefined; following: string[] },
) {
  const keeps = (ids: string[]) => {
    const known = new Set(ids)
    return posts.filter(({ id }) => known.has(id))
  }
  if (view === 'saved') return keeps(savedPosts)
  if (view === 'liked') return keeps(likedPosts)
  if (owner !== undefined) return posts.filter(({ ownerId }) => owner !== '' && ownerId === owner)
  if (view === 'following') {
    const known = new Set(following)
    return posts.filter(({ ownerId }) => ownerId !== undefined && known.has(ownerId))
  }
  return posts
}
