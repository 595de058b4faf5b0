/*
 * Gives staff an overview of the campus and lets superadmins read and change the system mode. The
 * overview is worked out afresh for each request from the records and accounts in memory. A change
 * of mode must name the current system record and its version, be confirmed and carry a reason
 * before it is applied.
 */
import { performance } from 'node:perf_hooks'
import { z } from 'zod'
import type { ConsoleOverview } from '../../../contracts/console'
import { fail } from '../../core/refusal'
import type { Campus } from '../campus'
import { collectionTimes } from '../mail/worker'
import { command, type OperationsModule, route } from '../operations'

const superadmin = { roles: ['superadmin' as const] }

/**
 * Objects in a Map are compared by identity, so their JSON text serves as the key and is parsed
 * back at the end. Two accounts with roles ['student'] become one row with count 2. Order matters:
 * ['student','teacher'] and ['teacher','student'] are separate rows.
 */
function count<Group>(groups: Group[]) {
  const counted = new Map<string, number>()
  for (const group of groups) {
    const key = JSON.stringify(group)
    counted.set(key, (counted.get(key) ?? 0) + 1)
  }
  return [...counted].map(([key, count]) => ({ ...(JSON.parse(key) as Group), count }))
}

function overviewOf(campus: Campus): ConsoleOverview {
  const begun = performance.now()
  const records = [...campus.entities.values()].map(({ kind, data }) => {
    // Kinds without a text status share the empty one, so each still gets a row.
    return { kind, status: typeof data.status === 'string' ? data.status : '' }
  })
  const counts = count(records)
  const accounts = count([...campus.accounts.values()].map(({ roles }) => ({ roles })))
  // Covers the two counts above and is rounded up, so 0.2 ms is reported as 1.
  const databaseLatencyMs = Math.ceil(performance.now() - begun)
  // The last worker record speaks for the mail service. With none, mail is undefined.
  const worker = campus.ofKind('mailWorker').at(-1)?.data
  return {
    at: campus.clock.iso(),
    counts,
    accounts,
    health: {
      api: 'UP',
      storage: '本地数据库',
      databaseLatencyMs,
      objectProvider: 'local',
      ocrConfigured: true,
    },
    mail: worker && {
      connection: worker.connection === 'collecting' ? 'connected' : worker.connection,
      ...collectionTimes(campus),
    },
    mode: { mode: campus.system.mode },
  }
}

export const routes: OperationsModule['routes'] = {
  'GET /api/admin/console/overview': route({
    roles: ['operator', 'reviewer', 'superadmin'],
    run: ({ campus }) => overviewOf(campus),
  }),
  'GET /api/admin/console/system': route({ ...superadmin, run: ({ campus }) => campus.system }),
}

export const commands: OperationsModule['commands'] = {
  'console.system.set': command(
    z.object({
      id: z.string(),
      expectedVersion: z.number(),
      mode: z.enum(['NORMAL', 'MAINTENANCE']),
      title: z.string().max(100),
      message: z.string().max(1000),
      reason: z.string().max(1000),
      confirmed: z.boolean(),
    }),
    ({ campus, input: { id, expectedVersion, reason, confirmed, ...status } }) => {
      if (id !== campus.system.id) fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
      if (!confirmed) fail(400, 'CONFIRMATION_REQUIRED', '请先确认本次变更的影响。')
      if (!reason.trim()) fail(400, 'REASON_REQUIRED', '请先填写变更原因。')
      // Two superadmins who both opened version 7 cannot both succeed if the first change raised
      // it to 8.
      if (expectedVersion !== campus.system.version) {
        fail(409, 'VERSION_CONFLICT', '系统模式刚刚被更改，请核对现在的状态后再提交。')
      }
      // The rest holds only mode, title and message; the id and the checks' own fields have been
      // taken out.
      campus.changeMode(status)
      return { id }
    },
    superadmin,
  ),
}
