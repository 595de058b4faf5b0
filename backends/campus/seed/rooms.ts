import type { Campus } from '../campus'

const hour = 3_600_000

const rooms: [id: string, owner: string, title: string, body: string, place: string, time: string][] = [
  [
    'room-run',
    'pei-nanxing',
    '晨跑搭子，配速随意',
    '绕湖一圈三公里，跑完一起吃早饭。',
    '东大门',
    '每周二、四 06:50',
  ],
  [
    'room-exam',
    'lu-zhou',
    '大学物理期中互助',
    '每人讲一章，讲不清楚的地方一起查。',
    '学习资源中心（一期） · 302',
    '周日 14:00',
  ],
  ['room-photo', 'wen-zhixia', '傍晚拍湖', '手机也行，拍完互相挑一张。', '湖心亭', '周五 17:10'],
]

export function seed(campus: Campus) {
  const at = new Date(campus.clock.now() - 30 * hour).toISOString()
  for (const [id, owner, title, body, place, time] of rooms) {
    campus.create(
      'room',
      owner,
      { title, body, place, time, status: 'open', visibility: 'visible', members: [owner, 'lin-yushi'] },
      { id, at },
    )
  }
}
