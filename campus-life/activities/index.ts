import { lazyComponent } from '../core'

// The home imports this file too: pages and panels are offered as lazy components, never as they are.
export { ContinuityIcon } from './continuity-icon'
export { formatFeaturedStart } from './featured-start'
export { buildActivityDisplayRows } from './mail/display-rows'
export { type ActivityFilter, filterActivities, rankActivities } from './ranking'

/** Settles one of the school's mails: splits it, or ties it to the activity that it corrects. */
export const MailResolution = lazyComponent(
  async () => (await import('./mail/mail-resolution')).MailResolution,
)
