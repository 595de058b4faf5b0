/*
 * Takes applications for student, club and official certification and lets reviewers decide on
 * them. A record starts as pending and becomes approved or rejected, and an approved one can still
 * be revoked, which is stored as rejected too. Proof files are handled by helpers that alumni
 * applications use as well, so one route here reads them for both kinds of record.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import { isReviewer } from '../community/people'
import { command, type OperationsModule, route } from '../operations'
import { forgetProofs, keepProofs, proofsInput, readProofs } from '../people/proofs'

const words = (most: number) => z.string().max(most).regex(/\S/)

export const commands: OperationsModule['commands'] = {
  'certification.apply': command(
    z.object({
      kind: z.enum(['student', 'club', 'official']),
      proofs: proofsInput.optional(),
      organization: words(120),
      note: words(1000),
    }),
    ({ campus, account, input: { proofs = [], ...input } }) => {
      const kept = keepProofs(campus, account.id, proofs)
      const words = { organization: input.organization.trim(), note: input.note.trim(), reviewNote: '' }
      // `kept` is spread last, so what it brings takes the place of the empty `proofs` list.
      const data = { kind: input.kind, status: 'pending' as const, proofs: [], ...words, ...kept }
      return { id: campus.create('certification', account.id, data).id }
    },
    { certified: true },
  ),
  'certification.review': command(
    z.object({ id: z.string(), approve: z.boolean(), reason: z.string().max(1000).optional() }),
    ({ campus, account, input: { id, approve, reason = '' } }) => {
      const certification = campus.find(id, 'certification')
      const { status, organization } = certification.data
      // Pending records can go either way, approved ones can only be revoked, and rejected ones
      // are final: a new application makes a new record.
      if (status !== 'pending' && (approve || status !== 'approved')) {
        fail(409, 'DECIDED', '当前认证不能进行该操作。')
      }
      const reviewNote = reason.trim()
      if (!approve && !reviewNote) fail(400, 'REASON_REQUIRED', '驳回或撤销认证必须填写原因。')
      campus.change(certification, { status: approve ? 'approved' : 'rejected', reviewNote })
      // `status` was read before the change, so it still tells a refused application from a
      // revoked one, although both are now stored as rejected.
      const outcome = approve ? '已通过' : status === 'pending' ? '未通过' : '已撤销'
      // An approval without a note ends after the outcome; with a note, a colon and the note
      // follow.
      const body = `${organization}的认证${outcome}${reviewNote && `：${reviewNote}`}`
      campus.notify(certification.ownerId, 'certification.reviewed', body, {
        actorId: account.id,
        entityId: id,
      })
      return { id }
    },
    { roles: ['reviewer', 'superadmin'] },
  ),
}

export const routes: OperationsModule['routes'] = {
  'GET /api/certifications/proofs': route({
    query: z.object({ kind: z.enum(['club', 'alumni']), id: z.string() }),
    run({ campus, account, query: { kind, id } }) {
      // `kind` decides which type of record the id is looked up as; either type carries a
      // `proofSetId`.
      const { ownerId, data } = campus.find(id, kind === 'alumni' ? 'alumniProfile' : 'certification')
      return { proofs: readProofs(campus, account, ownerId, data.proofSetId ?? '') }
    },
  }),
}

/** Reviewers find the applications in the workspace of their own scope, and in the whole one. */
export const visible: OperationsModule['visible'] = {
  certification: {
    to: (_, { account, scope }) => (scope === 'verification' || scope === 'all') && isReviewer(account),
  },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  certification: () => '/v2/me?tab=verification',
}

export const forget: OperationsModule['forget'] = (campus, { id }) => forgetProofs(campus, id)
