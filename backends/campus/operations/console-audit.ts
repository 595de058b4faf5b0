/*
 * Shows superadmins the audit trail as a filtered page, as a zipped CSV, and as a short list in
 * the workspace snapshot. The page and the export share one query and one search, so both select
 * the same events. Only the CSV masks names and reasons; the page returns them as they are.
 */
import { z } from 'zod'
import type { AuditEvent, AuditFilters } from '../../../contracts/console'
import { beijingTime } from '../../core/clock'
import { csvOf } from '../../core/csv'
import { zip } from '../../core/zip'
import { auditOf } from '../audit'
import type { Campus } from '../campus'
import { isWithin, mentions, newestFirst, page, pageOf, passes } from '../console/pages'
import { FileAnswer, type OperationsModule, route } from '../operations'

const superadmin = { roles: ['superadmin' as const] }
/**
 * The most rows one export holds. The cut falls after sorting, so the newest matches are kept.
 */
const exported = 5000

const query = z.object({
  requestId: z.string(),
  from: z.string(),
  to: z.string(),
  actor: z.string(),
  resource: z.string(),
  action: z.string(),
  result: z.string(),
  page,
})

function find(
  campus: Campus,
  { requestId, from, to, actor, resource, action, result }: AuditFilters,
): AuditEvent[] {
  // Events are all tested as 'success', because the filter is held against that fixed word and not
  // against a field. A missing requestId is compared as empty text.
  const found = auditOf(campus).filter(
    (event) =>
      passes(result, 'success') &&
      passes(requestId, event.requestId ?? '') &&
      passes(actor, event.actorId) &&
      passes(resource, event.entityId) &&
      mentions(action, event.action) &&
      isWithin(event.createdAt, from, to),
  )
  // Names are looked up at reading time, so an actor whose account is gone gets an empty name. The
  // copy leaves the stored event untouched.
  return newestFirst(found).map((event) => {
    return { ...event, actorName: campus.accounts.get(event.actorId)?.name ?? '' }
  })
}

/** Names keep their first character; addresses and long numbers in a reason become stars. */
const maskName = (name: string) => name.slice(0, 1) + '*'.repeat(Math.max(0, name.length - 1))
/**
 * A run of six digits or more becomes three stars whatever its length: 123456 is hidden, 12345
 * stays.
 */
const maskText = (text: string) => text.replace(/[\w.+-]+@[\w.-]+|\d{6,}/g, '***')

function table(events: AuditEvent[]) {
  // The actor's id is left unmasked, so a row can still be traced to its account.
  const rows = events.map((event) => {
    const { createdAt, action, actorName, actorId, role, entityId, requestId = '', reason } = event
    return [
      beijingTime(createdAt),
      action,
      maskName(actorName),
      actorId,
      role,
      entityId,
      requestId,
      maskText(reason),
    ]
  })
  // These eight headings must keep the order of the cells built above, since nothing else ties a
  // column to its title.
  const head = ['时间（UTC+8）', '操作', '操作人', '操作人 ID', '职责', '资源', '请求 ID', '原因']
  return csvOf(head, rows)
}

export const routes: OperationsModule['routes'] = {
  'GET /api/admin/console/audit': route({
    ...superadmin,
    query,
    run: ({ campus, query }) => pageOf(find(campus, query), query.page),
  }),
  'GET /api/admin/console/audit/export': route({
    ...superadmin,
    query,
    run({ campus, query }) {
      const events = find(campus, query).slice(0, exported)
      const bytes = zip({ 'audit.csv': table(events) }, campus.clock.now())
      return new FileAnswer(bytes, 'application/zip', 'quelmaris-audit.zip')
    },
  }),
}

/** How many of the latest deeds stand in the whole workspace. */
const recent = 50

export const snapshot: OperationsModule['snapshot'] = {
  audit({ campus, account, scope }) {
    // Other readers and scopes get undefined, not an empty list.
    if (scope !== 'all' || !account.roles.includes('superadmin')) return
    return newestFirst(auditOf(campus))
      .slice(0, recent)
      .map(({ id, createdAt, actorId, action, reason }) => ({
        id,
        created_at: createdAt,
        actor_id: actorId,
        action,
        reason,
      }))
  },
}
