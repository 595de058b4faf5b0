/*
 * Takes an organization from application through review to upkeep. Applying creates it as pending;
 * a reviewer approves or rejects it, or later revokes the approval, and the owner is notified of
 * the outcome. Operators can edit it only while it is approved. The same status decides who sees
 * the record and where its notices lead.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import { isOperator, isReviewer } from '../community/people'
import { command, type OperationsModule } from '../operations'

/**
 * Refuses blank text but does not trim it, so the application trims each field itself before
 * storing.
 */
const words = (most: number) => z.string().max(most).regex(/\S/)

export const commands: OperationsModule['commands'] = {
  'organization.apply': command(
    z.object({ name: words(60), description: words(1000), category: words(20), contact: words(200) }),
    ({ campus, account, input }) => {
      const { name, description, category, contact } = input
      // Compares the trimmed name exactly, case included. A rejected or revoked organization does
      // not hold its name, so it can be applied for again.
      const isKnown = campus
        .ofKind('organization')
        .some(({ data }) => data.name === name.trim() && data.status !== 'rejected')
      if (isKnown) fail(409, 'NAME_TAKEN', '已有同名社团入驻或正在申请，请核对名称。')
      const data = {
        name: name.trim(),
        description: description.trim(),
        category: category.trim(),
        contact: contact.trim(),
        status: 'pending',
        visibility: 'visible' as const,
      }
      return { id: campus.create('organization', account.id, data).id }
    },
    { certified: true },
  ),
  'organization.review': command(
    z.object({ id: z.string(), approve: z.boolean(), reason: z.string().max(300).optional() }),
    ({ campus, account, input: { id, approve, reason = '' } }) => {
      const organization = campus.find(id, 'organization')
      const { name, status } = organization.data
      // A pending application can go either way, an approved one can only be revoked, and a
      // rejected one is final. Approving twice is therefore a conflict.
      if (status !== 'pending' && (approve || status !== 'approved')) {
        fail(409, 'DECIDED', '这份入驻申请已经处理过，请刷新后再看。')
      }
      const why = reason.trim()
      if (!approve && !why) fail(400, 'REASON_REQUIRED', '驳回或撤销入驻必须填写原因。')
      campus.change(organization, { status: approve ? 'approved' : 'rejected' })
      // Relies on the status read before the change: it tells a refused application from a revoked
      // approval, though both end as rejected.
      const refusal = status === 'pending' ? '申请未通过' : '已撤销'
      const outcome = approve ? '申请已通过，现在可以在社团组织里找到' : refusal
      // The reason is added only when there is one. A pending application refused for 资料不全 reads
      // “name”的入驻申请未通过：资料不全.
      campus.notify(
        organization.ownerId,
        'organization.reviewed',
        `“${name}”的入驻${outcome}${why && `：${why}`}`,
        { actorId: account.id, entityId: id },
      )
      return { id }
    },
    { roles: ['reviewer', 'superadmin'] },
  ),
  'organization.update': command(
    z.object({
      id: z.string(),
      description: words(1000),
      contact: z.string().max(200),
      visibility: z.enum(['visible', 'hidden']),
      reason: words(1000),
    }),
    ({ campus, input: { id, reason: _, ...words } }) => {
      const organization = campus.find(id, 'organization')
      if (organization.data.status !== 'approved') {
        fail(409, 'NOT_APPROVED', '只能维护已经入驻的社团。')
      }
      return { id: campus.change(organization, words).id }
    },
    { roles: ['operator', 'superadmin'] },
  ),
}

/** Operators look after all that have joined, reviewers decide on those that wait. */
export const visible: OperationsModule['visible'] = {
  organization: {
    // Hidden ones remain visible to operators in the scope all, who could not bring them back
    // otherwise. Rejected ones are shown to nobody by this rule.
    to: ({ data }, { account, scope }) =>
      data.status === 'approved'
        ? data.visibility === 'visible' || (scope === 'all' && isOperator(account))
        : data.status === 'pending' && scope === 'all' && isReviewer(account),
  },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  // Only an approved organization has a link of its own; for the others the notice leads to the
  // general list.
  organization: ({ id, data }) =>
    data.status === 'approved' ? `/v2/organizations?id=${encodeURIComponent(id)}` : '/v2/organizations',
}
