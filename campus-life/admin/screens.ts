/*
 * Maps the names of the admin screens to components that load on demand. The import stands inside
 * the callback given to lazyComponent, so listing a screen here doesn't pull its module in along
 * with this one.
 */
import { lazyComponent, type Screens } from '../core'

/**
 * The modules export their screens by name, so each loader awaits the module and hands on that one
 * export. A static import of a screen would undo the split for it.
 */
export const screens: Screens = {
  AdminAccounts: lazyComponent(async () => (await import('./console/accounts')).AdminAccounts),
  AdminAuditLog: lazyComponent(async () => (await import('./console/audit-log')).AdminAuditLog),
  AdminCommunityKeywords: lazyComponent(
    async () => (await import('./keywords/community-keywords')).AdminCommunityKeywords,
  ),
  AdminHelpCenter: lazyComponent(async () => (await import('./console/help-center')).AdminHelpCenter),
  AdminModeration: lazyComponent(
    async () => (await import('./moderation/queue/admin-moderation')).AdminModeration,
  ),
  AdminSupport: lazyComponent(async () => (await import('./console/support')).AdminSupport),
  AdminSystemMode: lazyComponent(async () => (await import('./console/system-mode')).AdminSystemMode),
  AdminSystemOverview: lazyComponent(
    async () => (await import('./console/system-overview')).AdminSystemOverview,
  ),
  AdminUserActivity: lazyComponent(async () => (await import('./usage/user-activity')).AdminUserActivity),
  AdminVerifications: lazyComponent(
    async () => (await import('./verifications/verifications')).AdminVerifications,
  ),
}
