/*
 * Turns the workspace's certification entities into the signed-in account's own records, ready to
 * show, and derives from them what the account may do. Missing fields get plain defaults, so
 * callers needn't check for them. Without a snapshot there is no account to match.
 */
import type { CertificationData } from '../../../contracts/certifications'
import type { WorkspaceEntity, WorkspaceSnapshot } from '../../../contracts/workspace'
import { entitiesOf } from '../../core'

const OWN_CERTIFICATION_KIND_LABELS: Record<string, string> = {
  student: '学生身份',
  club: '学生社团成员',
  official: '官方机构',
}
const OWN_CERTIFICATION_STATUS_LABELS: Record<string, string> = {
  pending: '审核中',
  approved: '已通过',
  rejected: '未通过或已撤销',
}

/** What somebody has asked the university to confirm, the latest first. */
export function summarizeCertifications(data: WorkspaceSnapshot | null) {
  // The creation time is joined with the id before comparing, so records made at the same moment
  // still have a fixed order.
  const records = (entitiesOf(data, 'certification') as WorkspaceEntity<Partial<CertificationData>>[])
    .filter(({ ownerId }) => ownerId === data?.account.id)
    .sort((one, other) => (one.createdAt + one.id < other.createdAt + other.id ? 1 : -1))
    .map(({ id, data: { kind = 'other', status = 'other', ...words } }) => ({
      id,
      kind,
      kindLabel: OWN_CERTIFICATION_KIND_LABELS[kind] ?? '其他认证',
      status,
      statusLabel: OWN_CERTIFICATION_STATUS_LABELS[status] ?? '状态待核对',
      organization: words.organization ?? '',
      note: words.note ?? '',
      reviewNote: words.reviewNote ?? '',
      proofs: words.proofs ?? [],
      proofCount: words.proofCount ?? 0,
      proofSetId: words.proofSetId ?? '',
    }))
  // Permission rests on a single record being both approved and of kind club. An approved student
  // record beside a pending club one isn't enough.
  const approved = records.filter(({ status }) => status === 'approved')
  return {
    records,
    hasApprovedCertification: approved.length > 0,
    canPublishActivity: approved.some(({ kind }) => kind === 'club'),
  }
}
