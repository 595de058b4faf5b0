import type { Campus } from '../campus'

export function seed(campus: Campus) {
  campus.create('certification', 'lin-yushi', {
    kind: 'club',
    status: 'approved',
    organization: '海报社',
    note: '我是海报社的活动组成员，负责每月的丝网印刷课。',
    reviewNote: '',
    proofs: [],
    proofCount: 0,
    proofSetId: '',
  })
}
