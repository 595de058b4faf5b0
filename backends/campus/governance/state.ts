import type {
  CaseHistoryEntry,
  ContentVersion,
  GovernanceJobEvent,
  GovernanceJobStatus,
  GovernanceScope,
  ModelAssessment,
  SimilarityCounter,
} from '../../../contracts/moderation'
import type { Account, Campus } from '../campus'

/** The words and pictures of a note or a comment, as they were submitted. */
export interface StoredVersion {
  id: string
  ownerId: string
  targetId: string
  kind: 'post' | 'comment'
  revision: number
  capturedAt: string
  source: ContentVersion['source']
  title: string
  board: string
  body: string
  images: string[]
  videoId: string | null
}

/** The analysis of one version. */
export interface StoredJob {
  id: string
  ownerId: string
  targetId: string
  versionId: string
  createdAt: string
  status: GovernanceJobStatus
  reasonCode?: string
  nextAttemptAt?: string
  cycle: number
  attempt: number
  version: number
  /** When the running analysis is done. */
  doneAt?: number
  /** Oldest first. */
  events: GovernanceJobEvent[]
  assessments: ModelAssessment[]
}

/** A version that a person has to decide on. */
export interface StoredCase {
  id: string
  ownerId: string
  targetId: string
  versionId: string
  createdAt: string
  status: 'waiting_human' | 'claimed' | 'resolved' | 'superseded'
  version: number
  lease?: { reviewerId: string; expiresAt: number; token: string }
  resolvedBy?: string
  outcome?: 'visible' | 'hidden' | 'deleted'
  /** Oldest first. */
  history: (Omit<CaseHistoryEntry, 'actorName' | 'assigneeName'> & {
    actorId?: string
    assigneeId?: string
  })[]
}

/** One submission, counted among those with the same words and pictures. */
export interface StoredCounter {
  id: string
  ownerId: string
  targetId: string
  versionId: string
  version: number
  groupId: string
  state: SimilarityCounter['state']
  submittedAt: string
}

interface Governance {
  versions: Map<string, StoredVersion>
  jobs: Map<string, StoredJob>
  cases: Map<string, StoredCase>
  counters: Map<string, StoredCounter>
  /** By reviewer and content: the latest decision that the queue has shown them. */
  seen: Map<string, string>
  lastScan?: { completedAt: string; processedCount: number; batchLimit: number }
}

/** What the desk keeps besides the decisions themselves. */
export const governance = (campus: Campus) =>
  campus.own(
    'governance',
    (): Governance => ({
      versions: new Map(),
      jobs: new Map(),
      cases: new Map(),
      counters: new Map(),
      seen: new Map(),
    }),
  )

/** Tells the desks that something has happened. */
export const tellDesks = (campus: Campus, ...scopes: GovernanceScope[]) =>
  campus.publish('governance', { scopes })

export function forgetGovernance(campus: Campus, { id }: Account) {
  const { versions, jobs, cases, counters } = governance(campus)
  for (const store of [versions, jobs, cases, counters]) {
    for (const [key, { ownerId }] of store) if (ownerId === id) store.delete(key)
  }
  for (const one of cases.values()) if (one.lease?.reviewerId === id) delete one.lease
}
