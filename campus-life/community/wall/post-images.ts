/*
 * Decides which pictures a post shows: its own if it has some, else a campus photograph listed for
 * its id, else none.
 */
import type { CommunityPost } from '../../../contracts/community'
import { EVENING_CAMPUS_PHOTO, HOME_BACKGROUND_PHOTO, NIGHT_WALKWAY_PHOTO } from '../../core'

const builtInCovers: Record<string, string> = {
  'post-study': HOME_BACKGROUND_PHOTO,
  'alumni-post-application': HOME_BACKGROUND_PHOTO,
  'post-english': EVENING_CAMPUS_PHOTO,
  'alumni-post-career': EVENING_CAMPUS_PHOTO,
  'post-run': NIGHT_WALKWAY_PHOTO,
}

/** The campus photograph that stands in for pictures which the author didn't add. */
export const builtInCover = ({ id, images }: Pick<CommunityPost, 'id' | 'images'>) =>
  images?.length ? undefined : builtInCovers[id]

export function postImages(post: Pick<CommunityPost, 'id' | 'images'>): string[] {
  // An empty list counts as no pictures. The post's own array is returned, not a copy, so callers
  // must not change it.
  if (post.images?.length) return post.images
  const cover = builtInCover(post)
  return cover ? [cover] : []
}
