import { beijingDay } from '../../core/clock'
import type { Campus } from '../campus'

const organizations: [
  id: string,
  name: string,
  englishName: string,
  category: string,
  description: string,
][] = [
  ['club-guqin', '古琴社', 'Guqin Society', '文化艺术', '每周三晚在湖心亭弹琴，零基础也可以来，琴可以借。'],
  ['club-hiking', '远足社', 'Hiking Club', '体育运动', '周末沿着湖和山走，路线都先踩过一遍。'],
  ['club-birds', '鸟类观察协会', 'Birdwatchers', '学术', '清晨绕湖一圈，记下每一只遇见的鸟。望远镜可以借。'],
  ['club-posters', '海报社', 'Poster Studio', '文化艺术', '为校园里的活动画海报，也教丝网印刷。'],
  ['club-books', '旧书交换所', 'Book Exchange', '义工服务', '带一本来，换一本走。卖出的书款捐给乡村图书室。'],
  ['club-robots', '创客机器人社', 'Robot Makers', '学术', '从焊第一块电路板开始，学期末一起跑迷宫。'],
  ['club-badminton', '羽毛球协会', 'Badminton Association', '体育运动', '每周二、四晚有活动局，新手有人带。'],
  ['club-drama', '汀上话剧社', 'Lakeside Drama', '文化艺术', '每学期一出大戏，几场小品。灯光和道具也缺人。'],
  ['club-repair', '自行车修理站', 'Bicycle Repair', '义工服务', '补胎、调刹车、紧链条，零件按进价。'],
  ['club-debate', '辩论队', 'Debate Team', '学术', '把话说清楚，也把别人的话听完。'],
  ['club-choir', '湖岸合唱团', 'Shore Choir', '文化艺术', '不考试唱，只看愿不愿意一起练。'],
  ['union', '学生会', 'Student Union', '其他类', '露天电影、迎新和每一次把意见带给学校的会。'],
]

/** Photographs of what some of them did. */
const pictures: Record<string, string> = {
  'club-guqin': 'clubs-2026-640.webp',
  'club-hiking': 'partners-2026-640.webp',
  'club-posters': 'note-06.jpg',
  'club-books': 'note-10.jpg',
  'club-robots': 'note-14.jpg',
  'club-badminton': 'note-09.jpg',
  'club-repair': 'note-16.jpg',
}

export function seed(campus: Campus) {
  const now = campus.clock.now()
  for (const [id, name, englishName, category, description] of organizations) {
    campus.create(
      'organization',
      'he-qing',
      {
        name,
        englishName,
        category,
        description,
        contact: `${id.replace('club-', '')}@clubs.kolu.example`,
        image: pictures[id] ? `/campus-life/${pictures[id]}` : '',
        sourceDate: beijingDay(now, -40),
        directoryOnly: false,
        status: 'approved',
        visibility: 'visible',
      },
      { id, at: new Date(now - 90 * 86_400_000).toISOString() },
    )
  }
  for (const entityId of ['club-guqin', 'club-birds']) {
    campus.setRelation({ accountId: 'lin-yushi', kind: 'follow', entityId }, true)
  }
}
