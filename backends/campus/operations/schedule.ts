/*
 * Keeps the personal schedule of a certified account. Saving creates an entry or changes one,
 * depending on whether an id is given, and deleting marks the entry instead of removing it. Both
 * ways to an existing entry go through ownPlan.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import type { Account, Campus } from '../campus'
import { command, type OperationsModule } from '../operations'

const time = z.string().refine((value) => !Number.isNaN(Date.parse(value)))

/**
 * Somebody else's entry and a deleted one get the same 404, so the answer doesn't tell that the id
 * exists.
 */
function ownPlan(campus: Campus, account: Account, id: string) {
  const plan = campus.find(id, 'personalSchedule')
  const isThere = plan.ownerId === account.id && plan.data.status !== 'deleted'
  return isThere ? plan : fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
}

export const commands: OperationsModule['commands'] = {
  'schedule.save': command(
    z.object({
      id: z.string().optional(),
      expectedVersion: z.number().int().optional(),
      title: z.string().max(120).regex(/\S/),
      startAt: time,
      endAt: time,
      location: z.string().max(240),
      notes: z.string().max(2000),
    }),
    ({ campus, account, input: { id, expectedVersion, ...words } }) => {
      // Compared as moments, not as text, so offsets count: 10:00+08:00 to 03:00Z is one hour and
      // passes. Equal times are refused.
      if (Date.parse(words.endAt) <= Date.parse(words.startAt)) {
        fail(400, 'INVALID_TIME', '结束时间需要晚于开始时间。')
      }
      // expectedVersion is passed along for changes only; a new entry has no earlier version.
      if (id !== undefined) return campus.change(ownPlan(campus, account, id), words, expectedVersion)
      return campus.create('personalSchedule', account.id, { ...words, status: 'active' })
    },
    { certified: true },
  ),
  'schedule.delete': command(
    z.object({ id: z.string(), expectedVersion: z.number().int() }),
    ({ campus, account, input: { id, expectedVersion } }) => {
      campus.change(ownPlan(campus, account, id), { status: 'deleted' }, expectedVersion)
      return { id }
    },
    { certified: true },
  ),
}
