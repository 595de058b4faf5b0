export { type ActivityFilter, filterActivities, rankActivities } from './ranking'
