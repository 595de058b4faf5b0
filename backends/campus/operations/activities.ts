/*
 * Publishes activities for student clubs, switches their display on and off, and serves their
 * details, pictures and view counts. The owner's switch and the staff switch both end in
 * `setShown`, and share the `adminHidden` flag: staff set it by hiding, and the owner can't
 * publish while it is set. Publishing a draft goes through `clubOf` again, as creating does. The
 * routes for a single activity first look it up for the asking account and then go on with what
 * was found.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import { hotItems } from '../activities/hot'
import { countView, viewsOf } from '../activities/views'
import type { Account, Campus } from '../campus'
import { setShown } from '../mail/display'
import { expectVersion, isStaff, mailOf, writeEditorial } from '../mail/records'
import { campusTime } from '../mail/times'
import { command, type OperationsModule, route } from '../operations'

/** The club that an account speaks for; only its members invite the campus. */
function clubOf(campus: Campus, { id, roles }: Account) {
  // Kind and status must both match, so a club application that is still pending doesn't count.
  const isClub = ({ kind, status }: { kind: string; status: string }) =>
    kind === 'club' && status === 'approved'
  const own = campus.ofKind('certification').find(({ ownerId, data }) => ownerId === id && isClub(data))
  if (!own || !roles.includes('student')) {
    return fail(403, 'CLUB_REQUIRED', '仅已认证的学生社团成员可以发起活动。')
  }
  return own.data.organization
}

/**
 * The pattern wants one non-blank character, so a string of spaces fails; nothing is trimmed.
 */
const words = (most: number) => z.string().max(most).regex(/\S/)

export const commands: OperationsModule['commands'] = {
  'activity.create': command(
    z.object({
      title: words(80),
      description: words(5000),
      startAt: z.string().refine((time) => !Number.isNaN(Date.parse(time))),
      location: words(200),
      capacity: z.number().int().min(0),
    }),
    ({ campus, account, input }) => {
      // The spread comes first, so the parsed campus time replaces the `startAt` that was sent.
      // `writeEditorial` reads the finished object, hence a constant of its own.
      const data = {
        ...input,
        host: clubOf(campus, account),
        startAt: campusTime(Date.parse(input.startAt)),
        conditions: '',
        source: 'member' as const,
        status: 'published' as const,
        visibility: 'visible' as const,
        firstPublishedAt: campus.clock.iso(),
      }
      return { id: campus.create('activity', account.id, { ...data, editorial: writeEditorial(data) }).id }
    },
  ),
  'activity.visibility': command(
    z.object({ id: z.string(), publish: z.boolean() }),
    ({ campus, account, input: { id, publish } }) => {
      const activity = campus.findFor(account, id, 'activity')
      const { status, adminHidden } = activity.data
      if (activity.ownerId !== account.id) fail(403, 'FORBIDDEN', '只有发起人可以调整展示。')
      // Asking for the state it already has succeeds without a change. Hiding a draft therefore
      // leaves it a draft.
      if (publish === (status === 'published')) return { id }
      if (publish && adminHidden) fail(403, 'ADMIN_HIDDEN', '管理员已停止展示这场活动，不能自行恢复。')
      // A draft takes its host from the certification as it stands now, and its editorial is
      // written anew to match. An owner who lost the approval is refused here, before anything is
      // changed.
      if (publish && status === 'draft') {
        const host = clubOf(campus, account)
        Object.assign(activity.data, { host, editorial: writeEditorial({ ...activity.data, host }) })
      }
      setShown(campus, activity, publish, { reason: '发起人调整展示', adminHidden })
      return { id }
    },
  ),
  'activity.admin.visibility': command(
    z.object({
      id: z.string(),
      expectedVersion: z.number(),
      expectedMailVersion: z.number().optional(),
      publish: z.boolean(),
      reason: words(1000),
    }),
    ({ campus, input: { id, publish, reason, ...expected } }) => {
      const activity = campus.find(id, 'activity')
      const mail = mailOf(campus, activity)
      // Versions are compared before the first change, so a refusal leaves both records as they
      // were.
      expectVersion(activity, expected.expectedVersion)
      if (mail) expectVersion(mail, expected.expectedMailVersion)
      const { status, adminHidden } = activity.data
      // Without a mail record, staff can bring back what staff have hidden, but not publish for
      // the owner: an unpublished activity with `adminHidden` unset ends in 409, one with it set
      // goes on.
      if (!mail && publish && status !== 'published' && !adminHidden) {
        fail(409, 'OWNER_DECIDES', '这场活动由发起人决定是否展示。')
      }
      setShown(campus, activity, publish, { reason, adminHidden: !publish })
      return { id }
    },
    { roles: ['operator', 'superadmin'] },
  ),
}

export const routes: OperationsModule['routes'] = {
  'GET /api/activity/:id': route({
    run: ({ campus, account, params }) => ({ activity: campus.findFor(account, params.id!, 'activity') }),
  }),
  'GET /api/activity/:id/image': route({
    query: z.object({ v: z.string().optional(), width: z.string().optional() }),
    run({ campus, account, params }) {
      const { image = '' } = campus.findFor(account, params.id!, 'activity').data
      // The part after `?v=` picks the picture: `a.png?v=9f` reads `9f`.
      return campus.pictures.read(image.split('?v=')[1])
    },
  }),
  'POST /api/activity/:id/view': route({
    body: z.object({ openId: z.string().min(1).max(100) }),
    run({ campus, account, params, body }) {
      const { id } = campus.findFor(account, params.id!, 'activity')
      return { views: countView(campus, id, `${account.id} ${body.openId}`) }
    },
  }),
  'GET /api/admin/activity-views': route({
    query: z.object({ id: z.union([z.string(), z.array(z.string())]) }),
    // One id arrives as a string, several as an array; `flat` makes a list of either.
    run: ({ campus, query }) => ({
      counts: Object.fromEntries([query.id].flat().map((id) => [id, viewsOf(campus, id)])),
    }),
    roles: ['operator', 'reviewer', 'superadmin'],
  }),
  'GET /api/discover/hot': route({
    run: ({ campus, account }) => ({ items: hotItems(campus, account) }),
  }),
}

/** Staff also see what isn't shown, but not where they read as everybody does. */
export const visible: OperationsModule['visible'] = {
  activity: {
    to: ({ data }, { account, scope }) =>
      (data.status === 'published' && data.visibility !== 'hidden') ||
      ((scope === 'all' || scope === 'mail') && isStaff(account)),
    view({ data }, { scope }) {
      // In the `app` scope the original mail body is left out, and `detailDeferred` tells the
      // reader so.
      if (scope !== 'app' || data.mailOriginalBody === undefined) return data
      const { mailOriginalBody: _, ...rest } = data
      return { ...rest, detailDeferred: true }
    },
  },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  activity: ({ id }) => `/v2/activities/${id}`,
}
