import { z } from 'zod'
import { type CertificationProof, PROOF_LIMITS } from '../../../contracts/certifications'
import { fail } from '../../core/refusal'
import type { Account, Campus } from '../campus'
import { isReviewer } from '../community/people'

export const proofsInput = z
  .array(
    z.object({
      name: z.string().min(1).max(PROOF_LIMITS.nameLength),
      data: z
        .string()
        .max(PROOF_LIMITS.dataLength)
        .regex(/^data:image\/jpeg;base64,[A-Za-z0-9+/]+={0,2}$/),
    }),
  )
  .min(1)
  .max(PROOF_LIMITS.count)

interface ProofSet {
  ownerId: string
  proofs: CertificationProof[]
}

const sets = (campus: Campus) => campus.own('certification proofs', () => new Map<string, ProofSet>())

/** Keeps the pictures of an application apart from it, and says what the application holds of them. */
export function keepProofs(campus: Campus, ownerId: string, proofs: CertificationProof[], replaced = '') {
  sets(campus).delete(replaced)
  if (proofs.length === 0) return { proofCount: 0, proofSetId: '' }
  const proofSetId = campus.newId()
  sets(campus).set(proofSetId, { ownerId, proofs })
  return { proofCount: proofs.length, proofSetId }
}

/** Gives the pictures to whoever applied and to reviewers; for others there are none. */
export function readProofs(campus: Campus, account: Account, ownerId: string, proofSetId: string) {
  if (account.id !== ownerId && !isReviewer(account)) fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
  return sets(campus).get(proofSetId)?.proofs ?? []
}

export function forgetProofs(campus: Campus, accountId: string) {
  for (const [id, { ownerId }] of sets(campus)) if (ownerId === accountId) sets(campus).delete(id)
}
