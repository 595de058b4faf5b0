/*
 * Seeds teachers who can be booked for a talk, their time slots, and bookings with a history. The
 * three lists refer to one another by id, so they are written in that order: a slot takes its
 * place from its teacher, and a booking takes its teacher from the stored slot. Days and hours are
 * relative to the campus clock.
 */
import type { CoffeeBooking } from '../../../contracts/coffee'
import { beijing } from '../../core/clock'
import type { Campus } from '../campus'

const own = 'lin-yushi'
const portrait = (name: string) => `/assets/kolu-faculty-20261031/portraits/${name}.webp`

/**
 * Organization and avatar go to the account, while bio, topics and location go to the profile.
 */
interface Teacher {
  id: string
  name: string
  organization?: string
  avatar?: string
  bio: string
  topics: string
  location: string
  enabled?: boolean
}

/** Seven of the school's directory who like to be asked. */
const teachers: Teacher[] = [
  {
    id: 'zhou-heming',
    name: '周鹤鸣',
    bio: '画过桥，也修过桥。问题不必准备得很完整，我们可以一起把它说清楚。',
    topics: '桥梁与城市、实习、第一份图纸',
    location: 'T5 汀兰楼 402',
  },
  {
    id: 'xu-anran',
    name: '许安然',
    avatar: portrait('9ab110b1e422a9cebd09'),
    bio: '一边读研究生，一边教写作课。',
    topics: '写作、读研还是工作',
    location: '学习资源中心（一期） · 一层茶座',
  },
  {
    id: 'bai-jingxing',
    name: '柏景行',
    organization: '信息工程学院',
    avatar: portrait('5919b6bdd8ccac0281d2'),
    bio: '软件为什么会坏，是我研究了十五年的事。',
    topics: '软件测试、开源、转专业',
    location: 'T4 教学楼 610',
  },
  {
    id: 'bo-wenshi',
    name: '薄文石',
    organization: '生命与环境学院',
    avatar: portrait('fb302fca533bcc79e3cf'),
    bio: '关心发酵的香气从哪一天开始。',
    topics: '食品安全、进实验室之前',
    location: 'T3 实验楼 205',
  },
  {
    id: 'cai-jiayan',
    name: '蔡嘉言',
    organization: '人文学院',
    avatar: portrait('954081a70cf9a65c05ba'),
    bio: '做过八年记者，现在教人怎样提问。',
    topics: '采访、科学传播、面对一屋子人',
    location: '明理楼 · 308',
  },
  {
    id: 'bao-lingling',
    name: '鲍令苓',
    organization: '创新创业中心',
    avatar: portrait('4b12c6a179f6fb37d1f1'),
    bio: '陪过三十多个团队走到第一位客人面前。',
    topics: '从课程项目到产品、合伙人',
    location: '孵化器 一层',
  },
  {
    id: 'chang-qihang',
    name: '常其航',
    organization: '理学院',
    avatar: portrait('760c13686f95ce72026d'),
    bio: '统计是把“大概”说准确的办法。',
    topics: '补数学基础、抽样调查',
    location: 'T6 观澜楼 501',
    enabled: false,
  },
]

/**
 * Capacity defaults to 1 and closed to false. Times must be two-digit hours and minutes, because
 * seed compares them as text.
 */
type SlotPlan = [
  id: string,
  teacher: string,
  day: number,
  from: string,
  to: string,
  capacity?: number,
  closed?: true,
]

/** Two weeks of 周鹤鸣, and an hour or two of everybody else. */
const slots: SlotPlan[] = [
  ['slot-zhou-past', 'zhou-heming', -3, '15:00', '15:30'],
  ['slot-zhou-today', 'zhou-heming', 0, '16:00', '16:30'],
  ['slot-zhou-1', 'zhou-heming', 1, '14:00', '14:30'],
  ['slot-zhou-2', 'zhou-heming', 1, '16:00', '17:00', 3],
  ['slot-zhou-3', 'zhou-heming', 2, '10:30', '11:00'],
  ['slot-zhou-4', 'zhou-heming', 3, '14:00', '14:30'],
  ['slot-zhou-five', 'zhou-heming', 4, '09:00', '11:00', 6],
  ['slot-zhou-closed', 'zhou-heming', 5, '10:00', '10:30', 1, true],
  ['slot-zhou-night', 'zhou-heming', 6, '23:00', '01:00', 2],
  ['slot-zhou-6', 'zhou-heming', 8, '14:00', '14:30'],
  ['slot-zhou-7', 'zhou-heming', 10, '16:00', '16:30'],
  ['slot-zhou-8', 'zhou-heming', 13, '14:00', '15:00', 2],
  ['slot-xu-1', 'xu-anran', 2, '18:00', '18:30'],
  ['slot-bai-1', 'bai-jingxing', 2, '13:00', '13:30'],
  ['slot-bai-2', 'bai-jingxing', 6, '13:00', '14:00', 2],
  ['slot-bo-1', 'bo-wenshi', 3, '15:30', '16:00'],
  ['slot-cai-1', 'cai-jiayan', 1, '19:00', '20:00', 4],
  ['slot-bao-1', 'bao-lingling', 5, '14:00', '15:00', 5],
  ['slot-chang-1', 'chang-qihang', 4, '16:00', '16:30'],
  ['slot-chang-2', 'chang-qihang', 7, '16:00', '16:30'],
]

/**
 * Any booking field can be preset here and replaces the default that seed would give. The id and
 * the student behind "by" are taken out before the booking is stored.
 */
interface BookingPlan extends Partial<CoffeeBooking> {
  id: string
  by: string
  slotId: string
  topic: string
}

/** The newest first. */
const bookings: BookingPlan[] = [
  {
    id: 'coffee-today',
    by: 'qiao-muyan',
    slotId: 'slot-zhou-today',
    topic: '想做旧桥改造，该先读哪些论文？',
  },
  {
    id: 'coffee-moved',
    by: own,
    slotId: 'slot-zhou-1',
    proposedSlotId: 'slot-zhou-3',
    topic: '采样报告里的数据很多，怎样讲成一个别人愿意听完的故事？',
    reason: '明天下午临时有教研会，换一天可以吗？',
  },
  { id: 'coffee-chang', by: own, slotId: 'slot-chang-1', topic: '概率论该从哪里补起？' },
  { id: 'coffee-past', by: own, slotId: 'slot-zhou-past', topic: '暑假想去设计院看看。' },
  { id: 'coffee-full', by: 'ji-yuanqiao', slotId: 'slot-zhou-4', topic: '第一次画施工图，最容易错在哪里？' },
  { id: 'coffee-group', by: 'qiao-muyan', slotId: 'slot-zhou-five', topic: '保研和工作之间还没想清楚。' },
  {
    id: 'coffee-cancelled',
    by: 'lu-zhou',
    slotId: 'slot-zhou-closed',
    topic: '桥为什么会唱歌？',
    status: 'cancelled',
    reason: '那天要去工地，我们另约时间。',
  },
]

export function seed(campus: Campus) {
  const now = campus.clock.now()
  for (const { id, name, organization, avatar, enabled, ...words } of teachers) {
    // A teacher may already have an account. It is then kept as it is, and gains the portrait only
    // if its avatar is null or undefined.
    const account = campus.accounts.get(id)
    if (account) account.avatar ??= avatar
    else {
      // Replacing a string changes the first hyphen only, which is enough for ids of two parts:
      // zhou-heming becomes zhou.heming.
      const email = `${id.replace('-', '.')}@staff.kolu.example`
      campus.addAccount({ id, name, email, roles: ['teacher'], organization, avatar })
    }
    const profile = { nickname: `${name.slice(0, 1)}老师`, ...words }
    // The enabled field is written only when the list sets it, so a profile without it has no such
    // key instead of one holding undefined.
    campus.create('teacherProfile', id, enabled === undefined ? profile : { ...profile, enabled })
  }
  for (const [id, teacher, day, from, to, capacity = 1, closed = false] of slots) {
    // An end that sorts before its start falls on the next day: 23:00 to 01:00 on day 6 ends on
    // day 7. The teacher must be in the list above, or reading the location throws.
    const data = {
      startAt: beijing(now, day, from),
      endAt: beijing(now, to < from ? day + 1 : day, to),
      location: teachers.find((one) => one.id === teacher)!.location,
      capacity,
      closed,
    }
    campus.create('coffeeSlot', teacher, data, { id })
  }
  bookings.forEach(({ id, by, ...plan }, index) => {
    // Bookings lie 17 hours apart, starting three hours ago: 3, 20, 37 and so on up to 105 for the
    // seventh.
    const at = new Date(now - (3 + index * 17) * 3_600_000).toISOString()
    // Moves and cancellations are dated five hours ago. The first booking is only three hours old,
    // so one with a second history step must not stand first.
    const later = new Date(now - 5 * 3_600_000).toISOString()
    const reason = plan.reason ?? ''
    // Cancelling takes precedence over a proposed slot; with neither, the value is undefined and
    // the history keeps its single step.
    const then = plan.status === 'cancelled' ? 'coffee.cancel' : plan.proposedSlotId && 'coffee.move'
    // The order of the spread decides: status gives way to the plan, while reason and history come
    // after it, so a missing reason ends up as an empty string. A proposed move leaves the booking
    // confirmed and on its old slot.
    const data: CoffeeBooking = {
      status: 'confirmed',
      teacherId: campus.find(plan.slotId, 'coffeeSlot').ownerId,
      ...plan,
      reason,
      history: [
        { id: `${id}-1`, at, action: 'coffee.book', reason: '' },
        ...(then ? [{ id: `${id}-2`, at: later, action: then, reason } as const] : []),
      ],
    }
    campus.create('coffeeBooking', by, data, { id, at })
    const about = { actorId: by, entityId: id, at }
    // The teacher is told of each booking, including those moved or cancelled since; the later
    // step sends no notice here.
    campus.notify(data.teacherId, 'coffee.book', `有同学预约了与你交流：${plan.topic}`, about)
  })
}
