/*
 * Flattens the workspace's certification records of kind 'club' into rows for a list, joining each
 * with its owner's name from people. Missing reviewNote, proofs, proofCount and proofSetId become
 * '', [], 0 and '', so readers of a row needn't test for undefined.
 */
import type { CertificationData } from '../../../contracts/certifications'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { entitiesOf } from '../../core'

export const CERTIFICATION_STATUS_LABELS = { pending: '待审核', approved: '已通过', rejected: '已驳回' }

export interface ClubCertificationRow
  extends Pick<
    CertificationData,
    'organization' | 'note' | 'status' | 'reviewNote' | 'proofs' | 'proofCount' | 'proofSetId'
  > {
  id: string
  /**
   * Falls back to '申请人' when people is missing or doesn't hold the owner.
   */
  name: string
  /**
   * The record's createdAt, passed on unformatted.
   */
  date: string
}

/** Who asks to be certified as a member of a club. */
export const clubCertificationRows = (workspace: WorkspaceSnapshot): ClubCertificationRow[] =>
  entitiesOf(workspace, 'certification')
    .filter(({ data }) => data.kind === 'club')
    .map(({ id, ownerId, createdAt, data }) => ({
      id,
      name: workspace.people?.find((person) => person.id === ownerId)?.name ?? '申请人',
      organization: data.organization,
      note: data.note,
      status: data.status,
      reviewNote: data.reviewNote ?? '',
      date: createdAt,
      proofs: data.proofs ?? [],
      proofCount: data.proofCount ?? 0,
      proofSetId: data.proofSetId ?? '',
    }))
