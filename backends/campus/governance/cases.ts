/*
 * Opens, finds and ends the cases in which people review content, all kept in the governance state
 * of the campus. A case waits or is claimed while open, and ends as superseded or resolved. Both
 * endings look the case up by its target, raise its version, drop the lease and tell the desks;
 * without an open case they do nothing.
 */
import type { Campus } from '../campus'
import { governance, type StoredCase, type StoredVersion, tellDesks } from './state'

export const isOpen = ({ status }: StoredCase) => status === 'waiting_human' || status === 'claimed'

/** The reviewer who has claimed a case, as long as the claim lasts. */
export const leaseOf = (campus: Campus, { lease }: StoredCase) =>
  lease && lease.expiresAt > campus.clock.now() ? lease : undefined

/**
 * Takes the first match in the order of opening. openCase doesn't check for an open case, so
 * supersede the old one before opening another for the same target.
 */
export const openCaseOf = (campus: Campus, targetId: string) =>
  [...governance(campus).cases.values()].find((one) => one.targetId === targetId && isOpen(one))

export function openCase(
  campus: Campus,
  { id: versionId, ownerId, targetId }: StoredVersion,
  at = campus.clock.iso(),
) {
  const opened: StoredCase = {
    id: campus.newId(),
    ownerId,
    targetId,
    versionId,
    createdAt: at,
    status: 'waiting_human',
    version: 1,
    history: [],
  }
  governance(campus).cases.set(opened.id, opened)
  tellDesks(campus, 'cases')
  return opened
}

/** A newer version takes the place of the one that the case was about. */
export function supersedeCase(campus: Campus, targetId: string) {
  const open = openCaseOf(campus, targetId)
  if (!open) return
  open.status = 'superseded'
  open.version += 1
  delete open.lease
  tellDesks(campus, 'cases')
}

interface Closing {
  outcome: 'visible' | 'hidden' | 'deleted'
  reason: string
  reviewerId?: string
  at: string
}

/** What was decided, wherever that was, also closes the case. */
export function closeCase(campus: Campus, targetId: string, { outcome, reason, reviewerId, at }: Closing) {
  const open = openCaseOf(campus, targetId)
  if (!open) return
  // Written before the version goes up: a case at version 2 records 2 as expected and 3 as the
  // result. A deletion leaves outcome out of this entry, though the case itself keeps it.
  open.history.push({
    id: campus.newId(),
    at,
    actorId: reviewerId,
    operation: 'decide',
    ...(outcome !== 'deleted' && { outcome }),
    reason,
    expectedVersion: open.version,
    resultVersion: open.version + 1,
  })
  open.version += 1
  open.status = 'resolved'
  open.outcome = outcome
  open.resolvedBy = reviewerId
  delete open.lease
  tellDesks(campus, 'cases')
}
