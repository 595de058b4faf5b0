/*
 * Records daily use of the campus and reports it to staff for a range of Beijing days. Days are
 * ISO date strings throughout, so comparing them as text compares them in time.
 */
import { z } from 'zod'
import { USAGE_DAYS } from '../../../contracts/usage'
import { beijingDay } from '../../core/clock'
import { fail } from '../../core/refusal'
import { type OperationsModule, route } from '../operations'
import { isRestricted } from '../snapshot'
import { clientOf, recordUse, reportUsage, usageOf } from '../usage/log'

export const routes: OperationsModule['routes'] = {
  'POST /api/usage/active': route({
    body: z.object({ event: z.enum(['page', 'interaction']), path: z.string(), visible: z.literal(true) }),
    run({ campus, account, headers }) {
      const day = beijingDay(campus.clock.now())
      // Whoever may only look around isn't counted among the campus's people.
      if (!isRestricted(account)) recordUse(campus, account.id, clientOf(headers['user-agent']), day)
      return { day }
    },
  }),
  'GET /api/admin/user-activity': route({
    roles: ['operator', 'reviewer', 'superadmin'],
    query: z.object({ start: z.iso.date(), end: z.iso.date() }),
    run({ campus, query }) {
      const { start, end } = query
      const now = campus.clock.now()
      // Today is itself a kept day, hence the 1: if 30 days were kept, the earliest start would be
      // 29 days ago.
      const isKept = start >= beijingDay(now, 1 - USAGE_DAYS.kept) && end <= beijingDay(now)
      // Both ends count. With a limit of 7, a start on 1 March allows an end up to 7 March, as 8
      // March is no longer less than the bound.
      const isShort = end < beijingDay(Date.parse(start), USAGE_DAYS.reported)
      if (start > end || !isKept || !isShort) {
        fail(400, 'INVALID_RANGE', `请选择保留期内不超过 ${USAGE_DAYS.reported} 天的日期范围。`)
      }
      return reportUsage(campus, query)
    },
  }),
}

/**
 * Use is kept by day and then by account, so each day has to be gone through.
 */
export const forget: OperationsModule['forget'] = (campus, { id }) => {
  for (const people of usageOf(campus).days.values()) people.delete(id)
}
