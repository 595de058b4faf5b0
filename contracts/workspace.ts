/** What the campus-life backend answers to `GET /api/workspace`, as the app and the backend both know it. */

import type { AlumniWorkspace } from './alumni'
import type { RelationshipRecord } from './connections'

export interface WorkspaceAccount {
  id: string
  roles: string[]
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
  [member: string]: unknown
}
