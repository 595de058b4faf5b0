/*
 * Puts posts and meeting rooms into the community and leaves one student three notices. The posts
 * and rooms are written under their authors, and everything is dated back from one reading of the
 * clock, so the spacing between entries is exact.
 */
import type { Campus } from '../campus'

const hour = 3_600_000

/** Notes of the last days: author, title, words, and the picture that belongs to them. */
const notes: [author: string, title: string, body: string, picture: string][] = [
  ['shen-qinghe', '梧桐大道的雨，下得刚刚好', '没带伞的人都走得很慢。', 'note-12'],
  ['jiang-xiaoman', '图书馆台阶上的灰猫今天也在', '它认得早八的人。', 'note-03'],
  ['lu-zhou', '考前的夜晚，窗边还有一个位置', '二楼靠湖那排，插座是好的。', 'note-01'],
  ['tang-yinuo', '二食堂新来的热汤面', '多放一勺辣子，坐到窗边去。', 'note-02'],
  ['pei-nanxing', '第一场雨落在跑道上', '空无一人，白线发亮。', 'note-04'],
  ['meng-shiyu', '实验做了三次，颜色终于对了', '第四组同学，谢谢你们的移液枪。', 'note-05'],
  ['wen-zhixia', '海报墙又满了', '揭下来的旧海报，社里会收着。', 'note-06'],
  ['yan-beichuan', '找人一起弹琴，吉他我有', '晚上九点以前，不吵室友。', 'note-07'],
  ['ning-anhe', '夜市那家烤红薯回来了', '排队的时候可以看见钟楼。', 'note-08'],
  ['ji-yuanqiao', '水洼里有一座钟楼', '蹲下来就看得到。', 'note-11'],
  ['bai-luzhou', '栈桥上等到了日出', '六点四十，雾散得很快。', 'note-13'],
  ['qiao-muyan', '自行车又瘪了一只轮胎', '修理站周三开门，记一下。', 'note-16'],
]

/**
 * Time is free text for people to read, not a date that could be computed with.
 */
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
    '学习资源中心 302',
    '周日 14:00',
  ],
  ['room-photo', 'wen-zhixia', '傍晚拍湖', '手机也行，拍完互相挑一张。', '湖心亭', '周五 17:10'],
]

export function seed(campus: Campus) {
  const now = campus.clock.now()
  notes.forEach(([author, title, body, picture], index) => {
    // The picture name also yields the id, note-12 giving post-12, so no two posts may share a
    // picture. Ages grow by five hours from two, which puts the twelfth post 57 hours back.
    campus.create(
      'post',
      author,
      { title, body, picture, status: 'visible' },
      { id: picture.replace('note', 'post'), at: new Date(now - (index * 5 + 2) * hour).toISOString() },
    )
  })
  for (const [id, owner, title, body, place, time] of rooms) {
    // The owner has to be listed among the members explicitly; lin-yushi joins every room, which
    // fits the room message in the notices below.
    campus.create(
      'room',
      owner,
      { title, body, place, time, status: 'open', visibility: 'visible', members: [owner, 'lin-yushi'] },
      { id, at: new Date(now - 30 * hour).toISOString() },
    )
  }
  const unread: [event: string, body: string, hoursAgo: number][] = [
    ['room.message', '裴南星：明早老地方见，风不大。', 1],
    ['coffee.accepted', '周鹤鸣老师接受了你的 Coffee Chat 预约。', 5],
    ['activity.reminder', '你参加的“湖畔古琴夜”今晚 19:00 开始。', 8],
  ]
  // The time is passed as a bare string here, without an actor or an entity to link to.
  for (const [event, body, hoursAgo] of unread) {
    campus.notify('lin-yushi', event, body, new Date(now - hoursAgo * hour).toISOString())
  }
}
