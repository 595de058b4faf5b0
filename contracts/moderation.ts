/*
 * Describes the data of the moderation desks: the queue of notes and comments, cases decided by
 * people, model analysis jobs, decision records, learning samples and datasets, similarity,
 * hotspots and quality marks. ModerationRoutes names what can be read and ModerationCommands what
 * can be changed, both built from the types above them. Many commands carry the version or
 * revision that the sender last saw, so a page has to keep those numbers from its read until it
 * sends. Lists are paged in two ways, by page number with `hasMore` or by a cursor handed back
 * with the next query.
 */
import type { ModerationReasonSelection } from './community'

/** What the event stream of the desks names: something has changed there. */
export const GOVERNANCE_SCOPES = ['cases', 'jobs', 'hotspots', 'review'] as const
/**
 * Taken from the list above, so a scope added there widens this union and may leave switches over
 * it incomplete.
 */
export type GovernanceScope = (typeof GOVERNANCE_SCOPES)[number]

/** A row of the queue of notes and comments. */
export interface ModerationQueueItem {
  id: string
  kind: 'post' | 'comment'
  title: string
  body: string
  author: string
  /**
   * The moderation route reuses this union for its status filter and adds 'all', so a new value
   * here becomes a filter as well.
   */
  status: 'pending' | 'visible' | 'hidden' | 'deleted'
  /** Counts the changes of its words. */
  version: number
  createdAt?: string
  /** Of the note that a comment stands under. */
  postTitle?: string
  postExcerpt?: string
  neighborComments?: { id: string; body: string }[]
  history?: EarlierDecision[]
  images?: string[]
  videoUrl?: string
}

export interface EarlierDecision {
  id: string
  createdAt: string
  /** The command that decided. */
  action: string
  reason: string
}

export interface ModerationQueuePage {
  items: ModerationQueueItem[]
  total: number
  hasMore: boolean
}

/** One version of a note that needs a person's decision. */
export interface ModerationCase {
  id: string
  title: string
  createdAt: string
  /**
   * 'superseded' is an end of its own beside 'resolved', and code that looks for finished cases
   * has to consider both.
   */
  status: 'waiting_human' | 'claimed' | 'resolved' | 'superseded'
  resolvedByName?: string
  /** The version that the case is about, and the one that the note has now. */
  subjectRevision: number
  contentVersion: number
  lease?: CaseLease
  /**
   * Belongs to the case itself, unlike the two numbers above, which speak of the note. A case with
   * subjectRevision 3 and contentVersion 4 is about words that have since been replaced, whatever
   * this number is.
   */
  version: number
  /** Told by the detail alone. */
  bodySource?: 'saved' | 'unavailable'
  body?: string
  images?: string[]
  unavailableImageCount?: number
  videoUrl?: string
  unavailableVideo?: boolean
}

/**
 * A hold on a case that runs out at `expiresAt`. The number is in milliseconds, while most times
 * in these types are strings, so convert before comparing them.
 */
export interface CaseLease {
  owned: boolean
  reviewerName: string
  /** In milliseconds. */
  expiresAt: number
  /** Told to its holder. */
  token?: string
}

export interface CaseHistoryEntry {
  id: string
  at: string
  actorName: string
  /**
   * Wider than the operations that 'case.claim' accepts: 'decide', 'access_revoked' and
   * 'legacy_claim' occur in the history alone, and a display of it needs a text for them too.
   */
  operation: 'claim' | 'renew' | 'release' | 'assign' | 'decide' | 'access_revoked' | 'legacy_claim'
  assigneeName?: string
  outcome?: 'visible' | 'hidden'
  reason: string
  /**
   * Null is possible here and in `resultVersion`, so an entry can't be relied on to show a step
   * from one version to the next.
   */
  expectedVersion: number | null
  resultVersion: number | null
}

export interface CaseQueuePage {
  items: ModerationCase[]
  total: number
  queueSummary: {
    pendingCount: number
    checkedAt: string
    oldestPendingAt?: string
    /** Waiting notes whose present version has neither case nor job. */
    missingCount: number
    /**
     * Missing until there is a scan to tell of. A processedCount equal to batchLimit, say 50 of
     * 50, means that the scan filled its batch, so it doesn't prove that nothing was left.
     */
    lastScan?: { completedAt: string; processedCount: number; batchLimit: number }
  }
  reviewers: { id: string; name: string }[]
  canAssign: boolean
  nextCursor?: string
}

/**
 * The same route answers with this or with a CaseQueuePage, and both have `items`. `history` is
 * found only here and `queueSummary` only there, so test for one of them.
 */
export interface CaseDetail {
  /** The case, or nothing once it is gone. */
  items: ModerationCase[]
  history: CaseHistoryEntry[]
  /**
   * Goes back as `historyCursor` of CaseQuery; the `cursor` beside it pages the queue, not the
   * history.
   */
  nextHistoryCursor?: string
}

/**
 * Serves both the list and the detail of a case. Every member is optional, so the type neither
 * ties `historyCursor` to an `id` nor stops list filters from being sent with one.
 */
export interface CaseQuery {
  /**
   * 'open' is a word of the filter and no value of ModerationCase.status, which has
   * 'waiting_human' and 'claimed'. Comparing the two directly never matches for it.
   */
  status?: 'open' | 'all' | 'resolved' | 'superseded'
  assignment?: 'all' | 'mine' | 'available' | 'claimed'
  createdFrom?: string
  createdThrough?: string
  visibility?: 'all' | 'pending' | 'visible' | 'hidden' | 'deleted'
  /**
   * Includes 'deleted', although 'case.decide' can only set 'visible' or 'hidden'.
   */
  resolution?: 'all' | 'visible' | 'hidden' | 'deleted'
  handledBy?: 'all' | 'me' | 'recorded' | 'unrecorded'
  cursor?: string
  id?: string
  historyCursor?: string
}

/** What a decision was, as staff read it. */
export const MODERATION_DISPOSITIONS = {
  violation: '违规处置',
  approved: '审核通过',
  restored: '复核恢复',
  maintenance: '维护清理',
  author_deleted: '作者删除',
}
/**
 * Built from the keys, not the Chinese texts: a label can be reworded freely, but renaming a key
 * changes the values of records, samples and filters.
 */
export type ModerationDisposition = keyof typeof MODERATION_DISPOSITIONS

/** What was decided, under which reasons, about which words. */
export interface ModerationRecord {
  id: string
  targetId: string
  sourceAuditId: string
  createdAt: string
  /** The command that decided; `content.ai.review` where no person did. */
  sourceAction: string
  disposition: ModerationDisposition
  /**
   * Null where no version is known, so check it before looking for the matching ContentVersion.
   */
  contentVersion: number | null
  /**
   * Counts the labelling of the decision, not changes of the note. 'content.reason.update' takes
   * it as `expectedLabelRevision`.
   */
  labelRevision: number
  reasonTags: string[]
  primaryReasonTag: string
  reasonDetail: string
  reasonTaxonomyVersion: string
  reasonText: string
  snapshotVerified: boolean
  snapshot: { title: string; body: string }
  mediaCount: number
  hasVideo: boolean
  originalReasonText: string
  /** The latest twenty. */
  revisions: LabelRevision[]
}

export interface LabelRevision {
  labelRevision: number
  createdAt: string
  reasonTags: string[]
  reasonText: string
  changeNote: string
}

export interface ModerationRecordPage {
  items: ModerationRecord[]
  total: number
  hasMore: boolean
}

/**
 * Used for the list and for its CSV route, so one set of filters can serve both. These records are
 * paged by number, unlike the cases with their cursor.
 */
export interface ModerationRecordQuery {
  targetId?: string
  page?: number
  reasonTag?: string
  q?: string
  /**
   * The empty string lets a form send its unselected choice; it is no disposition and has no entry
   * in MODERATION_DISPOSITIONS.
   */
  disposition?: '' | ModerationDisposition
  from?: string
  to?: string
}

/** A note as it was when it was written or changed. */
export interface ContentVersion {
  id: string
  contentRevision: number
  capturedAt: string
  /** `migration_current` where nothing older was kept. */
  source: 'migration_current' | 'creation' | 'edit'
  title: string
  board: string
  body: string
  /**
   * The number travels with each picture, and the image routes take an `:index`. Use it rather
   * than the position in this array, since pictures that can't be had are only counted below.
   */
  images: { index: number; url: string }[]
  unavailableImageCount: number
  videoUrl?: string
  unavailableVideo: boolean
}

export interface ContentVersionPage {
  items: ContentVersion[]
  hasMore: boolean
  /**
   * Goes back as `before` in the next query for the same `targetId`.
   */
  nextBefore?: string
}

/**
 * Shared by the jobs and by their filter, which adds 'all'. 'retry' and 'dead' are separate
 * states, so a count of failures has to choose which of them it means.
 */
export type GovernanceJobStatus = 'blocked' | 'running' | 'retry' | 'dead' | 'completed' | 'cancelled'

/** The analysis of one version by the model. */
export interface GovernanceJob {
  id: string
  title: string
  status: GovernanceJobStatus
  subjectRevision: number
  cycle: number
  attempt: number
  reasonCode?: string
  nextAttemptAt?: string
  version: number
}

export interface GovernanceJobEvent {
  id: string
  createdAt: string
  event: string
  reasonCode?: string
  reason?: string
}

export interface AIAnalysisEvidence {
  kind?: 'text' | 'image'
  /** `title`, `body`, `board`, or `image:` and a digit. */
  sourceId: string
  quote?: string
  startOffset?: number
  endOffset?: number
  explanation?: string
  /** Fractions of the picture. */
  region?: { x: number; y: number; width: number; height: number }
  /**
   * These four members have the same names as in the receipt of PreparedImageInfo, so a finding in
   * a picture can be matched to the file that was analysed. They are optional, as text evidence
   * has no file.
   */
  assetId?: string
  assetVersion?: number
  assetSha256?: string
  extractionId?: string
}

/**
 * The full form of a model's answer. Stored assessments hold it as a Partial, so code that reads
 * those can't count on the members that are required here.
 */
export interface AIAnalysisResult {
  recommendation: 'approve' | 'reject' | 'escalate'
  summary: string
  evidence: AIAnalysisEvidence[]
  /**
   * Lists what was inspected and what was missed by source id, the same kind of id that each piece
   * of evidence names in `sourceId`.
   */
  evidenceCoverage: { complete: boolean; inspectedSourceIds: string[]; missingSourceIds: string[] }
  uncertainty: { present: boolean; reasons: string[] }
  legitimateExpression: {
    dailyVenting: boolean
    reasonableCriticism: boolean
    complaintOrFeedback: boolean
    quotationOrReporting: boolean
    satireOrIrony: boolean
  }
  /**
   * `evidenceIndexes` points into the `evidence` array above: [0, 2] means its first and third
   * entries. Filtering or sorting that array before the lookup breaks the link.
   */
  violations: { ruleCode: string; explanation: string; evidenceIndexes: number[] }[]
}

export interface ModelAssessment {
  id: string
  modelVersion: string
  /** Whether the result decided; else it waits for a person. */
  applied: boolean
  policyVersion: string
  subjectRevision: number
  promptVersion?: string
  policyHash?: string
  /**
   * Typed as unknown, so its shape has to be checked before any member is read.
   */
  policySnapshot?: unknown
  /** As stored: any member may be missing or of another type. */
  result: Partial<AIAnalysisResult>
  sourceSnapshot?: { title: string; body: string; board?: string }
  contentVersionId?: string
  targetId?: string
  contentRevision?: number
}

export interface AIReviewRuntime {
  ready: boolean
  enabled: boolean
  model: string
  policyVersion: string
  checkedAt: string
  rules: { code: string; label: string; definition: string; exclusions: string[] }[]
}

export interface GovernanceJobPage {
  items: GovernanceJob[]
  total: number
  checkedAt: string
  nextCursor?: string
  /**
   * Stands for the whole page, not for a single job, so each job's own status still has to be
   * looked at.
   */
  canRetry: boolean
  runtime?: AIReviewRuntime
}

/**
 * Events and assessments are paged apart: `nextEventCursor` returns as `eventCursor` and
 * `nextAssessmentCursor` as `assessmentCursor` of GovernanceJobQuery. `events` or `assessments`
 * tells this answer from a GovernanceJobPage, which also has `items`.
 */
export interface GovernanceJobDetail {
  items: GovernanceJob[]
  /** Newest first. */
  events: GovernanceJobEvent[]
  assessments: ModelAssessment[]
  nextEventCursor?: string
  nextAssessmentCursor?: string
}

export interface GovernanceJobQuery {
  cursor?: string
  status?: 'all' | GovernanceJobStatus
  policyVersion?: string
  modelVersion?: string
  promptVersion?: string
  policyHash?: string
  /**
   * The values follow AIAnalysisResult, so a recommendation added there can be filtered by at
   * once; the empty string is the unselected choice.
   */
  recommendation?: '' | AIAnalysisResult['recommendation']
  id?: string
  eventCursor?: string
  assessmentCursor?: string
}

/** Says which picture was analysed, and from which file. */
export interface PreparedImageInfo {
  contentVersionId: string
  imageIndex: number
  renderable: boolean
  /** SHA-256 of the prepared picture. */
  renditionSha256: string
  /**
   * Ties the prepared picture to its source. `assetSha256` belongs to the asset and
   * `renditionSha256` above to the prepared picture, so the two hashes aren't to be compared with
   * each other.
   */
  receipt: {
    kind: 'image'
    subjectId: string
    subjectRevision: number
    assetVersion: number
    sourceId: string
    assetId: string
    assetSha256: string
    extractionId: string
    width: number
    height: number
  }
}

/** Made from a person's decision, for later review of the rules. */
export interface LearningSample {
  recordId: string
  targetId: string
  sampleId: string
  labelRevision: number
  /**
   * Moves apart from `labelRevision`: one counts the sample, the other the label it was made from.
   * 'content.sample.verify' asks for both.
   */
  sampleRevision: number
  disposition: ModerationDisposition
  reasonTags: string[]
  reasonText: string
  status: 'verified' | 'unverified' | 'excluded' | 'superseded'
  /** Why it can't be verified. */
  ineligibility?: string
  sourceInput: { title: string; body: string }
  /** With names and numbers taken out. */
  modelInput?: { title: string; body: string }
  supervision?: { reason: string }
}

/** A range of the redacted text, and the one of the source that it stands for. */
export interface SampleEvidence {
  /**
   * Says which text both ranges lie in, as title and body are counted separately. The ranges
   * differ once something before them was replaced: if 11 characters became a marker of 4, the
   * redacted range 20 to 25 stands for 27 to 32 in the source.
   */
  field: 'title' | 'body'
  start: number
  end: number
  quote: string
  sourceStart: number
  sourceEnd: number
  sourceQuote: string
}

export type DatasetSplit = 'train' | 'validation' | 'test'

export interface DatasetMember {
  sampleId: string
  group: string
  split: DatasetSplit
}

export interface DatasetItem {
  id: string
  name: string
  status: 'frozen' | 'withdrawn'
  count: number
}

/**
 * The part that a dataset's present state and its past events have in common: whether it can be
 * exported, and which samples stand against it with their reasons.
 */
interface DatasetImpact {
  exportable: boolean
  invalid: { sampleId: string; reason: string }[]
  isolationError?: string
}

export interface DatasetImpactEvent extends DatasetImpact {
  id: string
  revision: number
  observedAt: string
  manifestValid: boolean
  status: DatasetItem['status']
}

export interface DatasetDetail extends DatasetItem, DatasetImpact {
  version: number
  manifestHash: string
  /**
   * Null is a regular value here, so check it before reading `checkedAt`.
   */
  impactState: { checkedAt: string } | null
  impactEvents: DatasetImpactEvent[]
  hasMoreImpactEvents: boolean
  manifest: { members: DatasetMember[] }
}

/** How often the same words were submitted. */
export interface SimilarityCounter {
  id: string
  version: number
  targetId: string
  title: string
  groupId: string
  state: 'held' | 'consumed' | 'released' | 'exempt'
  /**
   * Read each count with its own start below, `dayStart` or `weekStart`; without it the number
   * doesn't say which day or week it covers.
   */
  dayCount: number
  weekCount: number
  dayStart: string
  weekStart: string
  submittedAt: string
  /** The note has a newer version. */
  stale: boolean
  reviewable: boolean
}

export interface SimilarityReviewItem {
  id: string
  version: number
  postVersion: number
  title: string
  body: string
  images: string[]
  videoUrl?: string
  reviewable: boolean
}

export interface HotspotMetric {
  minutes: number
  dimension: 'like' | 'save'
  growth: number
  raw: number
  repeatCount: number
  cancellations?: number
  legacyEvents?: number
  /** Null while the history is too short. */
  baseline: number | null
  triggered: boolean
}

export interface Hotspot {
  id: string
  title: string
  targetId: string
  status: 'open' | 'closed'
  watermark: string
  netTotals?: { like: number; save: number }
  metrics: HotspotMetric[]
  /**
   * Kept beside `metrics`, so that the figures of the beginning can be compared with the present
   * ones. Match entries by `minutes` and `dimension`, not by position.
   */
  initialMetrics: HotspotMetric[]
  notificationStatus: 'sent' | 'no_eligible_recipient'
  reviewReason?: string
  version: number
}

export interface HotspotPage {
  items: Hotspot[]
  total: number
  checkedAt: string
  nextCursor?: string
}

export interface HotspotCurveData {
  startsAt: string
  asOf: string
  /**
   * Likes, saves and their cancellations are separate numbers at each point, so a net value has to
   * be worked out by the reader of the curve.
   */
  points: {
    at: string
    like: number
    save: number
    likeCancellations: number
    saveCancellations: number
    legacyEvents: number
  }[]
}

export interface QualityItem {
  id: string
  title: string
  body: string
  version: number
  /**
   * A counter for the mark, apart from `version`. Setting the mark sends both expected numbers, so
   * a change of either can be noticed.
   */
  qualityVersion: number
  /**
   * Missing where the note has no mark, which is different from 'clear'.
   */
  value?: 'low_quality' | 'clear'
  /** The note changed since it was marked. */
  stale: boolean
  reason?: string
}

interface Done {
  id: string
}

/**
 * The base of several commands. `expectedVersion` is the version the sender acted on, and a stale
 * page therefore sends an old number; load the item again rather than raising the number by hand.
 */
type Change = { id: string; expectedVersion: number; reason: string }

export interface ModerationCommands {
  'case.claim': {
    /**
     * One input for four operations. The type leaves the token, the assignee and the reason
     * optional for all of them, so the compiler doesn't tell a caller which of these an operation
     * needs.
     */
    input: {
      id: string
      expectedVersion: number
      operation: 'claim' | 'renew' | 'release' | 'assign'
      leaseToken?: string
      assigneeId?: string
      reason?: string
    }
    answer: Done
  }
  'case.decide': {
    input: Change & {
      /**
       * Required here, though optional in 'case.claim'. It comes from `lease.token` of the case,
       * so a decision needs a held lease first.
       */
      leaseToken: string
      status: 'visible' | 'hidden'
      mediaReviewed: boolean
    } & Partial<ModerationReasonSelection>
    answer: Done
  }
  'content.reason.update': {
    input: {
      id: string
      /** Left out for a decision that has no record yet. */
      labelRecordId?: string
      sourceAuditId: string
      disposition: ModerationDisposition
      expectedLabelRevision: number
      reason: string
      changeNote: string
    } & Partial<ModerationReasonSelection>
    answer: Done
  }
  'governance.job.retry': { input: Change; answer: Done }
  'content.sample.verify': {
    input: {
      id: string
      labelRecordId: string
      expectedLabelRevision: number
      expectedSampleRevision: number
      /**
       * Only two of the four states of a LearningSample can be chosen; 'unverified' and
       * 'superseded' aren't open to the sender.
       */
      status: 'verified' | 'excluded'
      note: string
      inputTitle: string
      inputBody: string
      explanation: string
      redactionConfirmed: boolean
      evidence: SampleEvidence[]
    }
    answer: Done
  }
  'learning.dataset.freeze': {
    input: {
      name: string
      policyVersion: string
      groupingConfirmed: boolean
      /**
       * The revision is sent along with each member, so the set names particular states of its
       * samples and not just their ids.
       */
      members: (DatasetMember & { sampleRevision: number })[]
    }
    answer: Done
  }
  'learning.dataset.withdraw': { input: Change; answer: Done }
  'similarity.review': {
    /**
     * Compares two notes, each with its own version, and takes evidence from both sides. Keep the
     * id, version and evidence of a side together when filling this in.
     */
    input: {
      leftId: string
      leftVersion: number
      rightId: string
      rightVersion: number
      expectedReviewRevision: number
      relation: 'uncertain' | 'duplicate' | 'distinct' | 'novel_increment'
      reason: string
      leftEvidence: string
      rightEvidence: string
      mediaReviewed: boolean
    }
    answer: Done
  }
  'similarity.regroup': {
    /**
     * The answer is a list of groups, since a split can leave more than one; don't read just its
     * first entry.
     */
    input: { operation: 'merge' | 'split'; members: { id: string; version: number }[]; reason: string }
    answer: { groupIds: string[] }
  }
  'hotspot.resolve': { input: Change & { outcome: 'no_violation' | 'reviewed' }; answer: Done }
  'content.quality.set': {
    input: Change & { expectedQualityVersion: number; value: 'low_quality' | 'clear' }
    answer: Done
  }
}

interface Pages<Item> {
  items: Item[]
  hasMore: boolean
}

/**
 * The list and the CSV of the samples share these filters, so a member added here reaches both
 * routes.
 */
type SampleQuery = { page?: number; q?: string; from?: string; to?: string }

export interface ModerationRoutes {
  'GET /api/admin/community/moderation': {
    query: {
      status?: 'all' | ModerationQueueItem['status']
      kind?: 'all' | ModerationQueueItem['kind']
      q?: string
      author?: string
      page?: number
      /** Only what was decided without a structured reason. */
      unlabeled?: 'true' | 'false'
    }
    answer: ModerationQueuePage
  }
  /** `reset` and `change` with the scopes that something happened in. */
  'GET /api/admin/community/events': { answer: AsyncIterable<string> }
  /** With `id` the detail of one, with `historyCursor` its older history. */
  'GET /api/admin/community/cases': { query: CaseQuery; answer: CaseQueuePage | CaseDetail }
  'GET /api/admin/community/moderation-records': {
    query: ModerationRecordQuery
    answer: ModerationRecordPage
  }
  'GET /api/admin/community/moderation-records.csv': { query: ModerationRecordQuery; answer: Blob }
  'GET /api/admin/community/moderation-records/:id/images/:index': { answer: Blob }
  'GET /api/admin/community/moderation-records/:id/video': { answer: Blob }
  'GET /api/admin/community/content-versions': {
    query: { targetId: string; before?: string }
    answer: ContentVersionPage
  }
  'GET /api/admin/community/content-versions/:id/images/:index': { answer: Blob }
  'GET /api/admin/community/content-versions/:id/video': { answer: Blob }
  'GET /api/admin/community/content-versions/:id/prepared-images/:index': { answer: Blob }
  'GET /api/admin/community/content-versions/:id/prepared-images/:index/info': { answer: PreparedImageInfo }
  'GET /api/admin/community/jobs': {
    query: GovernanceJobQuery
    answer: GovernanceJobPage | GovernanceJobDetail
  }
  'GET /api/admin/community/samples': { query: SampleQuery; answer: Pages<LearningSample> }
  'GET /api/admin/community/samples.csv': { query: SampleQuery; answer: Blob }
  'GET /api/admin/community/datasets': {
    /**
     * With or without `id` the type of the answer is the same union. `manifest` is found only in a
     * DatasetDetail and `hasMore` only in a page, so either can be used to narrow it.
     */
    query: { page?: number; id?: string }
    answer: Pages<DatasetItem> | DatasetDetail
  }
  'GET /api/admin/community/datasets/export': { query: { id: string }; answer: object }
  'GET /api/admin/community/similarity': {
    query: { page?: number; id?: string; pair?: string }
    /**
     * Three shapes under one route, for the pages, one item and a pair. The last has only an
     * optional member, so even an empty object fits it; test for `items` first and expect
     * `pairReview` to be missing.
     */
    answer:
      | Pages<SimilarityCounter>
      | { items: SimilarityReviewItem[] }
      | { pairReview?: { pairRevision: number } }
  }
  'GET /api/admin/community/hotspots': {
    query: { status?: 'all' | Hotspot['status']; cursor?: string; id?: string; minutes?: number }
    /**
     * `curve` may be missing, so a chart needs a state without data.
     */
    answer: HotspotPage | { curve?: HotspotCurveData }
  }
  'GET /api/admin/community/quality': {
    query: { page?: number; q?: string }
    answer: Pages<QualityItem>
  }
}

/** Reasons of the time before the community's rules had codes of their own; labels of older samples name them. */
export const DEFAULT_REASON_TAXONOMY = [
  { code: 'SPAM', label: '垃圾信息', requiresReasonDetail: false },
  { code: 'UNAUTHORIZED_AD', label: '违规广告', requiresReasonDetail: false },
  { code: 'SEXUAL_VIOLENCE', label: '色情暴力', requiresReasonDetail: false },
  { code: 'ILLEGAL_ACTIVITY', label: '非法行为', requiresReasonDetail: true },
  { code: 'POLITICAL_INCITEMENT', label: '政治煽动', requiresReasonDetail: true },
  { code: 'PERSONAL_ATTACK', label: '人身攻击', requiresReasonDetail: false },
  { code: 'PRIVACY_EXPOSURE', label: '隐私泄露', requiresReasonDetail: true },
  { code: 'OTHER', label: '其他', requiresReasonDetail: false },
] as const
