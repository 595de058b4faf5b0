/*
 * Ties screen names to components, each behind a dynamic import that keeps its module out of the
 * static imports here.
 */
import { lazyComponent, type Screens } from '../core'

export const screens: Screens = {
  AdminMailActivities: lazyComponent(
    async () => (await import('./mail/mail-activities')).AdminMailActivities,
  ),
  ReferenceDiscover: lazyComponent(async () => (await import('./hub/discovery-hub')).DiscoveryHub),
  V2Activities: lazyComponent(async () => (await import('./detail/activity-page')).ActivityPage),
}
