/*
 * Starts, restarts and cancels the analysis jobs of stored versions and keeps their results. These
 * steps go through moveJob, which raises the job's version, adds an event and tells the desks.
 * Nothing here waits for an analysis: starting one only stores the time when it is due, and
 * keepAssessment adds a result without touching the status.
 */
import { COMMUNITY_RULES } from '../../../contracts/community'
import type { AIAnalysisResult, GovernanceJobStatus } from '../../../contracts/moderation'
import type { Campus } from '../campus'
import { reviewModel } from './analysis'
import { governance, type StoredJob, type StoredVersion, tellDesks } from './state'

/** How long an analysis takes. */
const analysisTime = 4000

/**
 * A Map lists its entries in the order they were added, so the last match is the newest job;
 * undefined if the version has none.
 */
export const jobOf = (campus: Campus, versionId: string) =>
  [...governance(campus).jobs.values()].findLast((job) => job.versionId === versionId)

/** Moves a job on and writes down why. */
export function moveJob(
  campus: Campus,
  job: StoredJob,
  status: GovernanceJobStatus,
  { event = status, reasonCode, reason }: { event?: string; reasonCode?: string; reason?: string } = {},
  at = campus.clock.iso(),
) {
  job.status = status
  job.reasonCode = reasonCode
  job.version += 1
  // Only a running job carries a due time; a stopped one must not keep an old one.
  if (status !== 'running') delete job.doneAt
  job.events.push({ id: campus.newId(), createdAt: at, event, reasonCode, reason })
  tellDesks(campus, 'jobs')
}

export function startJob(campus: Campus, version: StoredVersion, at = campus.clock.now()) {
  const createdAt = new Date(at).toISOString()
  // The version begins at 0 because moveJob raises it below: a new job ends up at version 1 with
  // one 'claimed' event.
  const job: StoredJob = {
    id: campus.newId(),
    ownerId: version.ownerId,
    targetId: version.targetId,
    versionId: version.id,
    createdAt,
    status: 'running',
    cycle: 1,
    attempt: 1,
    version: 0,
    doneAt: at + analysisTime,
    events: [],
    assessments: [],
  }
  governance(campus).jobs.set(job.id, job)
  moveJob(campus, job, 'running', { event: 'claimed' }, createdAt)
  return job
}

/** Begins another round, under the rules of today. */
export function restartJob(campus: Campus, job: StoredJob, reason: string) {
  job.cycle += 1
  job.attempt = 1
  delete job.nextAttemptAt
  moveJob(campus, job, 'running', { event: 'manual_retry', reason })
  job.doneAt = campus.clock.now() + analysisTime
}

/** Ends what still runs about a note or a comment whose words or fate have changed. */
export function cancelJobs(campus: Campus, targetId: string, reasonCode: string) {
  // Completed and cancelled jobs are passed over, so a second call adds no further events.
  for (const job of governance(campus).jobs.values()) {
    if (job.targetId !== targetId || job.status === 'completed' || job.status === 'cancelled') continue
    moveJob(campus, job, 'cancelled', { reasonCode })
  }
}

export function keepAssessment(
  campus: Campus,
  job: StoredJob,
  version: StoredVersion,
  { result, applied }: { result: AIAnalysisResult; applied: boolean },
) {
  const { title, body, board, targetId, revision } = version
  // Whatever else reviewModel holds goes into the assessment under its own names.
  const { model: modelVersion, ...policy } = reviewModel
  job.assessments.push({
    id: campus.newId(),
    modelVersion,
    ...policy,
    policySnapshot: COMMUNITY_RULES,
    applied,
    subjectRevision: revision,
    result,
    sourceSnapshot: { title, body, ...(board && { board }) },
    contentVersionId: version.id,
    targetId,
    contentRevision: revision,
  })
}
