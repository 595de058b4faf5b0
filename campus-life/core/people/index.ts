export { accessOf, isAlumniAccount, isBrowseOnlyRoute, isStudyOnlyRoute } from './access'
export { AccountDeletion } from './account-deletion'
export { effectiveAlumniBookingStatus } from './alumni-booking'
export { alumniState, reviewAlumniLocally } from './alumni-state'
export { Avatar } from './avatar'
export {
  countsAsUnread,
  countTeamUnread,
  type GroupConversation,
  notificationPreferences,
  personDisplay,
  teamConversations,
} from './conversations'
export { DEMO_ACTIVITIES } from './demo-activities'
export { DEMO_ALUMNI_STATE, DEMO_USER_NAME } from './demo-seed'
export type { LocalState } from './local-state'
export { useLocalState } from './local-state-provider'
export { isOfficialAccount } from './official-accounts'
export { buildRelationshipGraph, type RelationshipNode } from './relationship-graph'
export {
  buildRelationships,
  RELATIONSHIP_KIND_LABELS,
  RELATIONSHIP_RELATION_LABELS,
  ROOM_TYPE_LABELS,
} from './relationships'
