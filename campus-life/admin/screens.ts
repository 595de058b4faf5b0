import { lazyComponent, type Screens } from '../core'

export const screens: Screens = {
  AdminCommunityKeywords: lazyComponent(
    async () => (await import('./keywords/community-keywords-page')).CommunityKeywordsPage,
  ),
  AdminModeration: lazyComponent(
    async () => (await import('./moderation/queue/admin-moderation')).AdminModeration,
  ),
  AdminUserActivity: lazyComponent(async () => (await import('./usage/user-activity-page')).UserActivityPage),
  AdminVerifications: lazyComponent(
    async () => (await import('./verifications/verifications-page')).VerificationsPage,
  ),
}
