import { lazyComponent, type Screens } from '../core'

export const screens: Screens = {
  AdminModeration: lazyComponent(async () => (await import('./moderation-page')).ModerationPage),
  AdminVerifications: lazyComponent(async () => (await import('./verifications-page')).VerificationsPage),
}
