/*
 * Connects an account to the school's platform and shows the timetable sync and the deadlines that
 * come from it. The account's schoolAccount field steers what is shown: it decides whether the
 * overview carries a sync and whether a deadline counts as fresh. Details and files go through one
 * ownership check, while the general view of a deadline leaves out its files and source link.
 */
import { z } from 'zod'
import type { Deadline } from '../../../contracts/learning'
import { fail } from '../../core/refusal'
import { secretMatches } from '../../core/secrets'
import type { Account, Campus } from '../campus'
import { FileAnswer, type OperationsModule, route } from '../operations'
import { connectSchool, disconnectSchool, schoolSync } from '../school'
import { demoPassword } from '../seed/accounts'

/**
 * What is stored beyond the shared contract. The content is kept as text and leaves only through
 * the file route.
 */
export type StoredDeadline = Deadline & {
  sourceUrl?: string
  attachments?: { id: string; name: string; mime: string; content: string }[]
}

function ownDeadline(campus: Campus, account: Account, id: string) {
  const entity = campus.find(id, 'learningItem')
  // Another account's deadline is answered as missing, which does not reveal that it exists.
  if (entity.ownerId !== account.id) fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
  return entity
}

function deadlineDetail(campus: Campus, account: Account, id: string) {
  // A deadline stays readable without a connection; it is then marked as not fresh and carries a
  // warning.
  const { sourceUrl, attachments = [], ...item } = ownDeadline(campus, account, id).data
  const connected = account.schoolAccount === 'connected'
  // The content is replaced by its size in UTF-8 bytes, not characters: a text of two Chinese
  // characters counts as 6.
  return {
    item: {
      ...item,
      attachments: attachments.map(({ content, ...file }) => ({ ...file, size: Buffer.byteLength(content) })),
    },
    warnings: connected ? [] : ['学校账号未连接，暂时无法核对。'],
    fresh: connected,
    connected,
    sourceUrl,
  }
}

/** The files come with the detail. */
export const visible: OperationsModule['visible'] = {
  learningItem: { view: ({ data: { attachments: _, sourceUrl: __, ...deadline } }) => deadline },
}

export const routes: OperationsModule['routes'] = {
  'GET /api/learning': route({
    run({ campus, account }) {
      const connected = account.schoolAccount === 'connected'
      // Without a connection the sync is neither asked for nor part of the answer.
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
      // Who came by a code has no password here; the school's own is that of the demo accounts.
      if (
        account.password ? !secretMatches(body.password, account.password) : body.password !== demoPassword
      ) {
        // Refused before connectSchool runs, so a wrong password leaves the connection as it was.
        fail(401, 'SCHOOL_SIGN_IN_FAILED', '学校账号或密码不正确。')
      }
      connectSchool(campus, account)
      return { connected: true }
    },
  }),
  'POST /api/learning/command': route({
    body: z.discriminatedUnion('operation', [
      z.object({ operation: z.literal('school-sync.defer'), input: z.object({}) }),
      z.object({ operation: z.literal('deadline.detail'), input: z.object({ id: z.string() }) }),
    ]),
    run({ campus, account, body }) {
      if (body.operation === 'deadline.detail') return deadlineDetail(campus, account, body.input.id)
      // Only school-sync.defer gets this far, as the union admits two operations and the other has
      // returned.
      account.schoolAccount = 'declined'
      return { saved: true }
    },
  }),
  'GET /api/learning/deadlines/:id/files/:file': route({
    run({ campus, account, params }) {
      // Ownership is checked before the file is looked for, so knowing a file's id is not enough
      // to get it.
      const { attachments = [] } = ownDeadline(campus, account, params.id!).data
      const found = attachments.find(({ id }) => id === params.file)
      if (!found) return fail(404, 'NOT_FOUND', '附件已经不在学校平台上。')
      // Buffer.from encodes as UTF-8, so the bytes sent match the size given in the detail.
      return new FileAnswer(Buffer.from(found.content), found.mime, found.name)
    },
  }),
}

export const snapshot: OperationsModule['snapshot'] = {
  capabilities({ campus, account }) {
    // Nothing is reported once the sync is complete. Before that, each half is named only while it
    // waits: with the courses pending and the deadlines done, the answer holds schoolSync and
    // schoolTimetable.
    const { state, courses, deadlines } = schoolSync(campus, account)
    if (state === 'complete') return {}
    return {
      schoolSync: 'syncing',
      ...(courses === 'pending' && { schoolTimetable: 'pending' }),
      ...(deadlines === 'pending' && { schoolDeadlines: 'pending' }),
    }
  },
}

export const forget: OperationsModule['forget'] = disconnectSchool
