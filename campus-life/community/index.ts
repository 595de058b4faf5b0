export type { FeedQuery } from './feed-path'
export { type CommunityBackend, useCommunityBackend } from './use-community-backend'
export { useCommunitySocial } from './use-community-social'
