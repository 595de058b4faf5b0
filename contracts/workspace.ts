/** What the campus-life backend answers to `GET /api/workspace`, as the app and the backend both know it. */

import type { AlumniWorkspace } from './alumni'
import type { RelationshipRecord } from './connections'
import type { SportsDashboardSnapshot, SportsStatus, WorkspaceSports } from './sports-dashboard'

/** Who is muted reads on, but writes nothing to others; who is banned can't sign in. */
export type AccountStatus = 'active' | 'muted' | 'banned'

export interface WorkspaceAccount {
  id: string
  roles: string[]
  status?: AccountStatus
  name?: string | null
  email?: string
  organization?: string
  studentNumber?: string
}

export type CertificationStatus = 'unsubmitted' | 'pending' | 'rejected' | 'approved'

export interface WorkspaceCapabilities {
  /** Accounts that may only browse until they are certified. */
  alumniInteraction?: 'certification-required' | string
  alumniStatus?: 'student' | CertificationStatus
  schoolSync?: 'syncing' | 'partial'
  schoolTimetable?: 'pending' | 'error' | 'partial'
  schoolDeadlines?: 'pending' | 'error' | 'partial'
  schoolTimetableIssue?: 'authentication-required' | 'verification-required' | 'invalid-data'
  timetableRecognition?: 'configured' | string
  [capability: string]: unknown
}

export interface WorkspaceEntity<Data = Record<string, unknown>> {
  id: string
  kind: string
  ownerId?: string
  version: number
  createdAt: string
  updatedAt: string
  data: Data
}

/** A mark of the signed-in account itself. */
export interface WorkspaceRelation {
  kind: 'participate' | 'save' | 'like' | 'follow' | 'message.read' | string
  entityId: string
  createdAt?: string
}

export interface WorkspacePerson {
  id: string
  name?: string | null
  nickname?: string
  avatar?: string
  organization?: string
  /** Told to super administrators in the console, with the roles. */
  status?: AccountStatus
  roles?: string[]
}

/** Something that was done and is kept on record. */
export interface WorkspaceAuditEntry {
  id: string
  created_at: string
  actor_id: string
  action: string
  reason: string
}

export interface WorkspaceNotification {
  id: string
  event: string
  body: string
  createdAt: string
  readAt?: string | null
  /** What it is about. */
  entityId?: string
}

/** The members depend on the scope; only the account is always there. */
export interface WorkspaceSnapshot {
  account: WorkspaceAccount
  capabilities?: WorkspaceCapabilities
  entities?: WorkspaceEntity[]
  relations?: WorkspaceRelation[]
  people?: WorkspacePerson[]
  notifications?: WorkspaceNotification[]
  alumni?: AlumniWorkspace
  /** Connections of the account that have changed or ended. */
  relationshipHistory?: RelationshipRecord[]
  /** The latest first, for super administrators in the console. */
  audit?: WorkspaceAuditEntry[]
  sportsStatus?: SportsStatus
  sports?: WorkspaceSports
  /** Only the console shows it. */
  sportsDashboard?: SportsDashboardSnapshot
  /** The first password of the sports platform has to be changed before anything else. */
  firstLoginOnly?: boolean
  [member: string]: unknown
}
