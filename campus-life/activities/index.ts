// The home imports this file too: pages and panels are offered as lazy components, never as they are.
export { ContinuityIcon } from './continuity-icon'
export { formatFeaturedStart } from './featured-start'
export { type ActivityFilter, filterActivities, rankActivities } from './ranking'
