/*
 * Lets superadmins search accounts, delete one, and switch one between active and banned. The list
 * filters the campus accounts, sorts and pages them, and gives each row a digest of the account.
 * The delete route expects that digest back and compares it with a fresh one, so a stale page
 * cannot delete an account that has since changed. The state command guards itself in the same way
 * with the status the reader saw. Both look the account up first and demand a reason that is more
 * than blanks.
 */
import { createHash } from 'node:crypto'
import { z } from 'zod'
import type { AccountFilters, ConsoleAccount } from '../../../contracts/console'
import { settings } from '../../../settings'
import { createOnce } from '../../core/once'
import { fail } from '../../core/refusal'
import { isProtected, isStaff, setAccountStatus } from '../account-status'
import { writeAudit } from '../audit'
import type { Account, Campus } from '../campus'
import { isWithin, mentions, newestFirst, page, pageOf, passes } from '../console/pages'
import { command, type OperationsModule, route } from '../operations'

const superadmin = { roles: ['superadmin' as const] }
const reason = z.string().max(1000)

/** Staff who are nothing else sign in with a name of their own. */
const loginKind = (account: Account) =>
  isStaff(account) && !account.roles.some((role) => role === 'student' || role === 'teacher')
    ? 'ADMIN'
    : 'PERSONAL'

/**
 * An empty name counts as missing, just as null does. The login kind is asked first, so an account
 * that signs in as ADMIN is never reported as lacking a name.
 */
function nameStatus(account: Account) {
  if (loginKind(account) === 'ADMIN') return 'not_required'
  return account.name ? 'completed' : 'required'
}

/** Changes with whatever a person would look at before they delete the account. */
function snapshotOf({ id, name, email, roles, organization, status }: Account) {
  // An array fixes the order of the fields, so equal values give equal text. The order inside
  // roles counts too. Fields left out here, such as createdAt or schoolAccount, can change without
  // spoiling a digest that a page already holds.
  const text = JSON.stringify([id, name, email, roles, organization, status])
  return createHash('sha256').update(text).digest('base64url')
}

/**
 * Every filter has to pass. An account with several roles matches when one of them passes, and an
 * account with none is filtered as 'unverified'.
 */
function matches(account: Account, { q, organization, createdFrom, createdThrough, ...one }: AccountFilters) {
  const { id, name, email, loginName, roles, status, createdAt } = account
  // The @ ties the match to the whole domain, so an address at a subdomain counts as 'other'.
  const isSchool = email.endsWith(`@${settings.schoolMailDomain}`)
  return (
    mentions(q, id, name, email, loginName) &&
    mentions(organization, account.organization) &&
    isWithin(createdAt, createdFrom, createdThrough) &&
    (roles.length ? roles : ['unverified']).some((role) => passes(one.role, role)) &&
    passes(one.status, status) &&
    passes(one.loginKind, loginKind(account)) &&
    passes(one.emailType, isSchool ? 'school' : 'other') &&
    passes(one.schoolVerified, account.schoolAccount === 'connected' ? 'yes' : 'no') &&
    passes(one.nameStatus, nameStatus(account))
  )
}

/**
 * The answer depends on the reader, because canDelete is worked out for the pair of them. The
 * snapshot is what the delete route wants back as expectedSnapshot.
 */
const present = (account: Account, reader: Account): ConsoleAccount => ({
  id: account.id,
  name: account.name ?? '',
  email: account.email,
  login_name: loginKind(account) === 'ADMIN' ? account.loginName : undefined,
  roles: account.roles,
  organization: account.organization,
  status: account.status,
  created_at: account.createdAt,
  canDelete: !isProtected(reader, account),
  deletionSnapshot: snapshotOf(account),
})

const accountOf = (campus: Campus, id: string) =>
  campus.accounts.get(id) ?? fail(404, 'NOT_FOUND', '这个账号不存在或已经删除。')

export const routes: OperationsModule['routes'] = {
  'GET /api/admin/console/accounts': route({
    ...superadmin,
    query: z.object({
      role: z.string(),
      status: z.string(),
      q: z.string(),
      loginKind: z.string(),
      emailType: z.string(),
      schoolVerified: z.string(),
      nameStatus: z.string(),
      organization: z.string(),
      createdFrom: z.string(),
      createdThrough: z.string(),
      page,
    }),
    run({ campus, account: reader, query }) {
      const found = [...campus.accounts.values()].filter((account) => matches(account, query))
      // Rows are presented after paging, so digests are computed for one page and not for every
      // match.
      const { items, ...rest } = pageOf(newestFirst(found), query.page)
      return { items: items.map((account) => present(account, reader)), ...rest }
    },
  }),
  'POST /api/admin/accounts/delete': route({
    ...superadmin,
    body: z.object({
      id: z.string(),
      expectedSnapshot: z.string(),
      reason,
      confirmed: z.literal(true),
      handoverConfirmed: z.boolean(),
      requestId: z.string().min(1),
    }),
    run({ campus, account: actor, body: { requestId, ...asked }, endSessions }) {
      const once = campus.own('console deletions', () => createOnce<{ deleted: true }>(({ error }) => !error))
      // Nothing in here awaits, so no other request can slip in between the checks and the
      // deletion.
      const remove = async () => {
        const { id, expectedSnapshot, reason, handoverConfirmed } = asked
        const account = accountOf(campus, id)
        // Checked again although the list already sends canDelete, since roles may have changed
        // after the page was loaded.
        if (isProtected(actor, account)) {
          fail(403, 'ACCOUNT_PROTECTED', '管理身份和本人账号受保护，不能在这里删除。')
        }
        // The schema limits only the length, so a reason of three spaces gets this far and is
        // refused here.
        if (!reason.trim()) fail(400, 'REASON_REQUIRED', '请先填写删除原因。')
        if (account.roles.includes('teacher') && !handoverConfirmed) {
          fail(400, 'HANDOVER_REQUIRED', '请先确认该教师的职责已经移交。')
        }
        // If the page showed a student and a colleague has since added the teacher role, the two
        // digests differ and the answer is 409.
        if (expectedSnapshot !== snapshotOf(account)) {
          fail(409, 'ACCOUNT_CHANGED', '账号刚刚有变化，请重新核对后再删除。')
        }
        // The audit entry is written last, so a refused deletion leaves none from here. The id
        // comes from the request and stays usable once the account is gone.
        campus.deleteAccount(account)
        endSessions(id)
        writeAudit(campus, actor, { action: 'console.accounts.delete', entityId: id, requestId, reason })
        return { deleted: true as const }
      }
      // The actor's id is part of the key, so two superadmins who send the same requestId do not
      // meet. The rest of the body goes along as text, without the requestId.
      return once(`${actor.id} ${requestId}`, remove, JSON.stringify(asked))
    },
  }),
}

export const commands: OperationsModule['commands'] = {
  'console.accounts.state': command(
    z.object({
      id: z.string(),
      expectedStatus: z.enum(['active', 'muted', 'banned']),
      status: z.enum(['active', 'banned']),
      reason,
    }),
    (call) => {
      const { id, expectedStatus, status, reason } = call.input
      const account = accountOf(call.campus, id)
      if (!reason.trim()) fail(400, 'REASON_REQUIRED', '请先填写操作原因。')
      // A page that still shows 'active' after a colleague has banned the account sends the wrong
      // expectedStatus and gets 409. 'muted' can be expected but not set here.
      if (account.status !== expectedStatus) {
        fail(409, 'ACCOUNT_CHANGED', '账号状态刚刚被更改，请核对现在的状态后再提交。')
      }
      setAccountStatus(call, account, status)
      return { id }
    },
    superadmin,
  ),
}
