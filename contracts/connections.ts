/** Somebody whom a connection brings along. */
export interface RelationshipMember {
  id: string
  name: string
  canView: boolean
  relation: string
}

/** One connection of a person to something on campus. */
export interface Relationship {
  id: string
  sourceId: string
  title: string
  kind: 'activity' | 'team' | 'organization' | 'coffee'
  relation: 'marked' | 'hosted' | 'joined' | 'followed' | 'booked' | 'registered' | 'confirmed'
  status: string
  path: string
  members: RelationshipMember[]
  /** Says which members are shown. */
  memberAccess: string
  establishedAt?: string
  active: boolean
}

export interface RelationshipStatusChange {
  at: string
  status: string
  active: boolean
}

/** What is remembered of a connection that has changed or ended. */
export interface RelationshipRecord {
  entity: Omit<Relationship, 'members' | 'memberAccess'>
  changes: RelationshipStatusChange[]
}
