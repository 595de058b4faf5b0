import type { SystemStatus } from './accounts'
import type { HelpArticle, SupportTicket } from './help'

export interface ConsolePage<Item> {
  items: Item[]
  /** All that match, on every page. */
  total: number
  page: number
  hasMore: boolean
}

export interface ConsoleOverview {
  at: string
  /** How many records of a kind stand in a status. */
  counts: { kind: string; status: string; count: number }[]
  /** How many accounts have exactly these roles. */
  accounts: { roles: string[]; count: number }[]
  health: {
    api: 'UP' | string
    storage: string
    databaseLatencyMs: number
    objectProvider: 'cos' | string
    ocrConfigured: boolean
  }
  mail?: { connection: string; lastCollectedAt: string; nextCollectionAt: string }
  mode: Pick<SystemStatus, 'mode'>
}

export interface SystemModeRecord extends SystemStatus {
  id: string
  version: number
  updatedAt: string
}

export interface ConsoleAccount {
  id: string
  name: string
  email: string
  /** Of accounts that sign in with one. */
  login_name?: string
  roles: string[]
  organization: string
  status: 'active' | 'muted' | 'banned'
  created_at: string
  canDelete: boolean
  /** Goes back with a deletion, which is refused once the account has changed. */
  deletionSnapshot: string
}

type Listed = { id: string; version: number; createdAt: string; updatedAt: string }

export type ConsoleHelpArticle = Listed & HelpArticle

export interface AuditEvent {
  id: string
  createdAt: string
  /** The command, or what it is known as. */
  action: string
  /** Empty once the account has gone. */
  actorName: string
  actorId: string
  /** All roles of the actor, with commas between them. */
  role: string
  entityId: string
  requestId?: string
  reason: string
}

export type ConsoleTicket = SupportTicket & { ownerId: string; version: number }

/** What somebody found wrong with an answer of the assistant. */
export type StoredFeedback = {
  reason: string
  status: 'pending' | 'resolved'
  /** The answer as it was. */
  snapshot?: { body: string }
  /** How it was handled. */
  resolution?: string
}

export interface ConsoleEntities {
  feedback: StoredFeedback
}

export type AnswerFeedback = { id: string } & StoredFeedback

export type AccountFilters = {
  role: string
  status: string
  q: string
  loginKind: string
  emailType: string
  schoolVerified: string
  nameStatus: string
  organization: string
  createdFrom: string
  createdThrough: string
}

export type TextFilters = {
  q: string
  status: string
}

export type AuditFilters = {
  requestId: string
  from: string
  to: string
  actor: string
  resource: string
  action: string
  result: string
}

/** Filters are texts; "all" and an empty one restrict nothing. */
type Query<Filters> = Filters & { page: string }

export interface ConsoleRoutes {
  'GET /api/admin/console/overview': { answer: ConsoleOverview }
  'GET /api/admin/console/system': { answer: SystemModeRecord }
  'GET /api/admin/console/accounts': { query: Query<AccountFilters>; answer: ConsolePage<ConsoleAccount> }
  'GET /api/admin/console/help': { query: Query<TextFilters>; answer: ConsolePage<ConsoleHelpArticle> }
  'GET /api/admin/console/audit': { query: Query<AuditFilters>; answer: ConsolePage<AuditEvent> }
  /** A ZIP of all that match; the page means nothing. */
  'GET /api/admin/console/audit/export': { query: Query<AuditFilters>; answer: Blob }
  'GET /api/admin/console/support': {
    query: Query<TextFilters>
    answer: ConsolePage<ConsoleTicket> & { legacy: AnswerFeedback[] }
  }
  'POST /api/admin/accounts/delete': {
    body: {
      id: string
      expectedSnapshot: string
      reason: string
      confirmed: true
      /** A teacher's duties have passed to somebody else. */
      handoverConfirmed: boolean
      requestId: string
    }
    answer: { deleted: true }
  }
}

export interface ConsoleCommands {
  'console.system.set': {
    input: SystemStatus & { id: string; expectedVersion: number; reason: string; confirmed: boolean }
    answer: { id: string }
  }
  'console.accounts.state': {
    input: {
      id: string
      expectedStatus: ConsoleAccount['status']
      status: 'active' | 'banned'
      reason: string
    }
    answer: { id: string }
  }
  /** An article goes out with all that it was listed with; a new one has no id. */
  'console.help.save': {
    input: HelpArticle & Partial<Listed> & { expectedVersion: number }
    answer: { id: string }
  }
  'console.support.update': {
    input: { id: string; expectedVersion: number; status: SupportTicket['status']; reason: string }
    answer: { id: string }
  }
  'feedback.resolve': { input: { id: string; reason: string }; answer: { id: string } }
}
