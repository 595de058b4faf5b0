/*
 * Files two pending reports, one on a post and one on a room, each with the id and title of its
 * target copied in.
 */
import type { Campus } from '../campus'

/** What students have reported and nobody has looked at yet: a note and a team. */
export function seed(campus: Campus) {
  const ago = (hours: number) => ({ at: new Date(campus.clock.now() - hours * 3_600_000).toISOString() })
  const report = { status: 'pending' as const, resolution: '' }

  // Found by words in its title, so a seeded post must keep them, or reading its id throws.
  const ticket = campus.ofKind('post').find(({ data }) => data.title.includes('音乐会的票'))!
  const { id: targetId, version: targetVersion } = ticket
  const { title } = ticket.data
  const reason = '广告营销：加价转让，像是票贩'
  campus.create('report', 'pei-nanxing', { ...report, targetId, targetVersion, title, reason }, ago(5))

  const train = campus.find('room-night-train', 'room')
  campus.create(
    'report',
    'meng-shiyu',
    { ...report, targetId: train.id, title: train.data.title, reason: '没有说明费用，到场才要求转账' },
    ago(9),
  )
}
