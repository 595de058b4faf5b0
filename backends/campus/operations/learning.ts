import { z } from 'zod'
import { fail } from '../../core/refusal'
import { secretMatches } from '../../core/secrets'
import { type OperationsModule, route } from '../operations'
import { connectSchool, schoolSync } from '../school'

export const routes: OperationsModule['routes'] = {
  'GET /api/learning': route({
    run({ campus, account }) {
      const connected = account.schoolAccount === 'connected'
      return {
        status: { connected },
        ...(connected && { sync: schoolSync(campus, account) }),
        warnings: [],
      }
    },
  }),
  'GET /api/learning/status': route({
    run: ({ campus, account }) => ({ accountId: account.id, state: schoolSync(campus, account).state }),
  }),
  'POST /api/auth/school-connect': route({
    body: z.object({ identifier: z.string(), password: z.string() }),
    run({ campus, account, body }) {
      if (!account.password || !secretMatches(body.password, account.password)) {
        fail(401, 'SCHOOL_SIGN_IN_FAILED', '学校账号或密码不正确。')
      }
      connectSchool(campus, account)
      return { connected: true }
    },
  }),
  'POST /api/learning/command': route({
    body: z.object({ operation: z.literal('school-sync.defer'), input: z.object({}) }),
    run({ account }) {
      account.schoolAccount = 'connected'
      return { saved: true }
    },
  }),
}
