/*
 * Gathers the names that the rest of the app imports from the community. Small parts, hooks and
 * types are re-exported directly, so importing from here brings their modules along. The hub, the
 * alumni feed and the two moderation panels go through lazyComponent and a dynamic import instead,
 * which lets the bundler put them into chunks of their own. A direct re-export of one of these
 * would undo that split.
 */
import { lazyComponent } from '../core'

export type { FeedQuery } from './feed-path'
export { MaterialLoadingSwap } from './hub/material-loading-swap'
export { GOVERNANCE_CHANGE, subscribeGovernanceChange } from './moderation/governance'
export { emptyModerationReasonSelection, ModerationReasonFields } from './moderation/reason-selection'
export { RECORD_CHANGED, recordState, refuseIfChanged } from './moderation/unchanged'
export { CommunityProfileHeader } from './profile/community-profile'
export { AnchoredMenu } from './reading/anchored-menu'
export { CommunityRulesNote } from './reading/community-rules-note'
export { formatEventTimeRange } from './reading/event-time'
export { NoteDetailSheet } from './reading/note-detail-sheet'
export { NotePhoto } from './reading/note-photo'
export { PostPhotoCarousel } from './reading/photo-carousel'
export { PostDetail } from './reading/post-detail'
export { DiscoveryRefreshRegion, useDiscoveryRefresh } from './refresh/discovery-refresh'
export { Stories } from './stories'
export type { CommunityBackend } from './use-community-backend'
export { useCommunityBackend } from './use-community-backend'
export { readOwnSocial, useCommunitySocial } from './use-community-social'
export { getImageAspectRatio, rememberImageAspectRatio } from './wall/aspect-ratios'
export { CommunityPostGrid } from './wall/community-post-grid'
export { DiscoveryFeed } from './wall/discovery-feed'
export { postImages } from './wall/post-images'

/**
 * The loader resolves to the component itself, not to its module, which is why the named export is
 * picked out after the import.
 */
export const CommunityHub = lazyComponent(async () => (await import('./hub/community-hub')).CommunityHub)
export const AlumniDiscovery = lazyComponent(
  async () => (await import('./alumni-discovery-feed')).AlumniDiscovery,
)
export const RejectedSubmissionsPanel = lazyComponent(
  async () => (await import('./moderation/rejected-submissions-panel')).RejectedSubmissionsPanel,
)
/**
 * Authors and reviewers share this panel; its review prop decides which of the two views appears.
 */
export const ContentAppealsPanel = lazyComponent(
  async () => (await import('./moderation/content-appeals-panel')).ContentAppealsPanel,
)
