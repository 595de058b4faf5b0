/*
 * Gives one student three club certifications, approved, rejected and pending, and three other
 * people one each. Each record starts from the same empty defaults, and those with pictures
 * overlay them with what keepProofs returns for their owner.
 */
import { readFileSync } from 'node:fs'
import type { CertificationProof } from '../../../contracts/certifications'
import type { Campus } from '../campus'
import { keepProofs } from '../people/proofs'

/**
 * Reads the image at once and throws if it is not beside this module.
 */
const picture = (name: string, file: string): CertificationProof => ({
  name,
  data: `data:image/jpeg;base64,${readFileSync(new URL(file, import.meta.url)).toString('base64')}`,
})

export function seed(campus: Campus) {
  const owner = 'lin-yushi'
  const daysAgo = (days: number) => ({ at: new Date(campus.clock.now() - days * 86_400_000).toISOString() })
  // Has to be spread first: later fields such as reviewNote and the proof fields replace these
  // empty ones.
  const nothing = { kind: 'club' as const, reviewNote: '', proofs: [], proofCount: 0, proofSetId: '' }
  const card = picture('学生卡.jpg', 'student-card.jpg')

  campus.create(
    'certification',
    owner,
    {
      ...nothing,
      status: 'approved',
      organization: '海报社',
      note: '我是海报社的活动组成员，负责每月的丝网印刷课。',
    },
    daysAgo(60),
  )
  campus.create(
    'certification',
    owner,
    {
      ...nothing,
      status: 'rejected',
      organization: '远足社',
      note: '秋季环湖徒步领队',
      reviewNote: '照片里看不清社团名称，请换一张完整的聘书或成员名单。',
      ...keepProofs(campus, owner, [card]),
    },
    daysAgo(30),
  )
  campus.create(
    'certification',
    owner,
    {
      ...nothing,
      status: 'pending',
      organization: '古琴社',
      note: '新成员，周三晚负责琴房值班',
      ...keepProofs(campus, owner, [picture('结业证书.jpg', 'diploma.jpg'), card]),
    },
    daysAgo(2),
  )

  // The const assertion keeps each row a tuple with literal statuses, which the comparison and the
  // record below rely on.
  const others = [
    ['lu-zhou', 'pending', '天文社', '负责周五晚上的观测设备，聘书见照片。', 1],
    ['wen-zhixia', 'pending', '校园之声广播站', '午间节目的编辑，这学期开始值班。', 4],
    ['jiang-xiaoman', 'approved', '诗社', '本学期的副社长', 21],
  ] as const
  for (const [person, status, organization, note, days] of others) {
    // Only a pending request carries the card; an approved one spreads an empty object and keeps
    // the empty proof fields.
    const proofs = status === 'pending' ? keepProofs(campus, person, [card]) : {}
    const data = { ...nothing, status, organization, note, ...proofs }
    campus.create('certification', person, data, daysAgo(days))
  }
}
