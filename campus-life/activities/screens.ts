import { lazyComponent, type Screens } from '../core'

export const screens: Screens = {
  ReferenceDiscover: lazyComponent(async () => (await import('./discover-page')).DiscoverPage),
  AdminMailActivities: lazyComponent(
    async () => (await import('./mail/mail-activities')).AdminMailActivities,
  ),
}
