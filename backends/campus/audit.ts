import type { AuditEvent } from '../../contracts/console'
import { isStaff } from './account-status'
import type { Account, Campus } from './campus'

type Written = Omit<AuditEvent, 'actorName'>

/** What people did, oldest first. The name of who did it goes with their account. */
export const auditOf = (campus: Campus) => campus.own('audit', () => [] as Written[])

/** Who only looked has done nothing. */
const isGlance = (action: string) => /\.(view|read|readmany)$/.test(action)

const names: Record<string, string | undefined> = { 'console.system.set': 'system.mode' }

/**
 * Writes down a deed: whose, what, on which object and why, never the words or pictures themselves. Reasons are
 * those of staff: what others give as one is said to somebody.
 */
export function writeAudit(
  campus: Campus,
  actor: Account,
  { action, entityId, requestId, reason }: Pick<Written, 'action' | 'entityId' | 'requestId' | 'reason'>,
) {
  if (isGlance(action)) return
  auditOf(campus).push({
    id: campus.newId(),
    createdAt: campus.clock.iso(),
    action: names[action] ?? action,
    actorId: actor.id,
    role: actor.roles.join(','),
    entityId,
    requestId,
    reason: isStaff(actor) ? reason : '',
  })
}

/** The object and the reason, out of what a command was given and what it answered. */
export function subjectOf(input: unknown, answer: unknown) {
  const text = (from: unknown, field: string) => {
    const value = (from as Record<string, unknown> | null)?.[field]
    return typeof value === 'string' ? value : ''
  }
  return { entityId: text(answer, 'id') || text(input, 'id'), reason: text(input, 'reason') }
}
