/*
 * Fills a campus with example rooms, applications to join some of them and reviews of a finished
 * one. seed walks the plans in order, turns each relative start into an entered start and a
 * display text through timeOf, fills in defaults and creates the room under its fixed id. It then
 * calls apply and review, whose records name those rooms by id, so the rooms are created first.
 * Times are counted from the campus clock, which keeps the data current whenever it is seeded.
 */
import type { RoomDetails, RoomType } from '../../../contracts/rooms'
import { beijingDay } from '../../core/clock'
import type { Campus } from '../campus'
import type { StoredRoom } from '../operations/rooms'

/**
 * In milliseconds, the unit of the clock's now().
 */
const hour = 3_600_000
/**
 * This account has a part in each kind of record here: it organises rooms, belongs to others,
 * applies to several and is the one reviewed.
 */
const own = 'lin-yushi'

/**
 * A room in short form. What a row leaves out is filled in by seed: capacity becomes 4, status
 * 'open' and visibility 'visible'.
 */
interface Plan {
  id: string
  type: RoomType
  by: string
  /**
   * Title, body and place are copied into the room as they stand. A time mentioned in them is
   * plain text and does not follow `when`.
   */
  title: string
  body: string
  place: string
  /** A day from today with its time in UTC+8, or words where nothing is fixed. */
  when: [day: number, time: string] | string
  /**
   * Members besides the organiser. seed puts `by` in front of this list, so naming the organiser
   * here too would enter that account twice.
   */
  with?: string[]
  /**
   * In the rows below, the organiser plus `with` stays within this number. room-football reaches
   * it exactly: one organiser, four others, capacity 5.
   */
  capacity?: number
  /**
   * startsAt and cover are set by seed after these details are spread, so values given for them
   * here would be overwritten.
   */
  details?: RoomDetails
  /** Number of a picture. */
  cover?: string
  status?: StoredRoom['status']
  visibility?: StoredRoom['visibility']
}

/**
 * `more` is spread last and wins over the defaults. For room-swim it turns extraCost to true and
 * genderPreference to 'female', while locationScope stays 'campus'.
 */
const sport = (sportType: string, more: RoomDetails = {}): RoomDetails => ({
  sportType,
  locationScope: 'campus',
  extraCost: false,
  genderPreference: 'any',
  ...more,
})
/**
 * Outings count as on campus unless a row says otherwise, as room-books does with 'outside'.
 */
const outing = (activityType: string, locationScope: RoomDetails['locationScope'] = 'campus') => ({
  activityType,
  locationScope,
})
const ride = (departurePlace: string, destinationPlace: string) => ({ departurePlace, destinationPlace })

/**
 * The position of a row sets the age of its room, so a row inserted in the middle makes those
 * after it five hours older. The ids are used again by the applications and the reviews below and
 * have to be changed together with them. Day numbers may be negative: room-dumplings lies two days
 * back and is therefore marked finished.
 */
const plans: Plan[] = [
  {
    id: 'room-badminton',
    type: 'sport',
    by: 'qiao-muyan',
    title: '傍晚双打，缺一位搭子',
    body: '新手也欢迎，球拍可以借。',
    place: '体育馆 三号场',
    when: [3, '18:30'],
    with: ['pei-nanxing', 'ji-yuanqiao'],
    details: sport('羽毛球'),
    cover: '09',
  },
  {
    id: 'room-algebra',
    type: 'study',
    by: 'ji-yuanqiao',
    title: '线性代数 组队',
    body: '一起做完往年题，每次讲一道自己不会的。',
    place: '学习资源中心（二期） · 二层讨论间',
    when: '每周三晚',
    with: ['ning-anhe'],
    details: { gpaMin: 3.2, gpaMax: 3.8 },
  },
  {
    id: 'room-movie',
    type: 'entertainment',
    by: 'meng-shiyu',
    title: '草坪电影夜，占个好位置',
    body: '毯子两条，热可可自带。',
    place: '南草坪',
    when: [2, '19:00'],
    with: ['pei-nanxing', 'jiang-xiaoman'],
    capacity: 6,
    details: outing('电影'),
    cover: '17',
  },
  {
    id: 'room-airport',
    type: 'carpool',
    by: 'bai-luzhou',
    title: '东大门 → vu机场 拼车',
    body: '目的地：vu机场 · 车型：不限 · 人均费用：¥45 · 同行偏好：安静出行',
    place: '东大门',
    when: [4, '05:40'],
    with: ['wen-zhixia', 'lu-zhou', 'meng-shiyu'],
    details: ride('东大门', 'vu机场'),
  },
  {
    id: 'room-books',
    type: 'entertainment',
    by: 'ning-anhe',
    title: '旧书摊淘一下午',
    body: '一人带二十块，看谁淘得好。',
    place: '书香里',
    when: [5, '14:00'],
    details: outing('其他', 'outside'),
    cover: '10',
  },
  {
    id: 'room-soon',
    type: 'sport',
    by: 'jiang-xiaoman',
    title: '现在就走：绕湖一圈',
    body: '坐了一天，出来透口气。',
    place: '钟楼',
    when: 'soon',
    with: ['ning-anhe'],
    details: sport('跑步'),
  },
  {
    id: 'room-run',
    type: 'sport',
    by: 'pei-nanxing',
    title: '晨跑搭子，配速随意',
    body: '绕湖一圈三公里，跑完一起吃早饭。',
    place: '东大门',
    when: '每周二、四 06:50',
    with: [own],
    capacity: 6,
    details: sport('跑步'),
  },
  {
    id: 'room-station',
    type: 'carpool',
    by: 'ning-anhe',
    title: '东大门 → vu站 拼车',
    body: '目的地：vu站 · 车型：网约车 · 同行偏好：不限 · 一人一个行李箱放得下',
    place: '东大门',
    when: [1, '14:20'],
    with: ['shen-qinghe'],
    details: ride('东大门', 'vu站'),
    cover: '19',
  },
  {
    id: 'room-pier',
    type: 'entertainment',
    by: own,
    title: '早起看湖上日出',
    body: '带一壶热茶，看完去食堂吃面。',
    place: '栈桥',
    when: [2, '06:40'],
    with: ['jiang-xiaoman'],
    capacity: 4,
    details: outing('其他'),
    cover: '13',
  },
  {
    id: 'room-basketball',
    type: 'sport',
    by: 'lu-zhou',
    title: '篮球半场，四对四',
    body: '打满一小时，输赢不记账。',
    place: '室外篮球场',
    when: [1, '17:00'],
    with: ['yan-beichuan', 'pei-nanxing', 'ji-yuanqiao', 'qiao-muyan'],
    capacity: 8,
    details: sport('篮球'),
  },
  {
    id: 'room-exam',
    type: 'study',
    by: 'lu-zhou',
    title: '大学物理期中互助',
    body: '每人讲一章，讲不清楚的地方一起查。',
    place: '学习资源中心（一期） · 302',
    when: '周日 14:00',
    with: [own],
    capacity: 5,
  },
  {
    id: 'room-market',
    type: 'entertainment',
    by: 'jiang-xiaoman',
    title: '夜市从头吃到尾',
    body: '每样买一份分着吃，AA。',
    place: '南门街',
    when: [1, '18:30'],
    with: ['ning-anhe', 'bai-luzhou'],
    capacity: 5,
    details: outing('其他', 'outside'),
    cover: '08',
  },
  {
    id: 'room-photo',
    type: 'entertainment',
    by: 'wen-zhixia',
    title: '傍晚拍湖',
    body: '手机也行，拍完互相挑一张。',
    place: '湖心亭',
    when: '周五 17:10',
    with: [own],
    capacity: 4,
    details: outing('其他'),
    cover: '11',
  },
  {
    id: 'room-dumplings',
    type: 'entertainment',
    by: own,
    title: '冬至一起包饺子',
    body: '面和馅都备好了，带双手来。',
    place: '面点小组活动室',
    when: [-2, '17:30'],
    with: ['tang-yinuo', 'meng-shiyu', 'bai-luzhou'],
    capacity: 4,
    details: outing('其他'),
    cover: '15',
    status: 'finished',
  },
  {
    id: 'room-hidden',
    type: 'entertainment',
    by: 'yan-beichuan',
    title: '通宵打牌',
    body: '输的人请早饭。',
    place: '校外',
    when: [3, '23:30'],
    capacity: 6,
    details: outing('桌游', 'outside'),
    visibility: 'hidden',
  },
  {
    id: 'room-robot',
    type: 'study',
    by: 'yan-beichuan',
    title: 'COMP2310 · 嵌入式系统 组队',
    body: '期末项目做一只会绕湖的小车 · 需要：会焊电路或会写 C',
    place: 'T2 工训楼',
    when: '周一、周四 19:00',
    with: ['lu-zhou', 'qiao-muyan'],
    capacity: 5,
    cover: '14',
  },
  {
    id: 'room-ecology',
    type: 'study',
    by: 'shen-qinghe',
    title: '湖泊生态导论 组队',
    body: '一起采样，一起写报告。',
    place: '湖边采样点',
    when: '每周五下午',
    with: ['bai-luzhou'],
    capacity: 3,
    cover: '05',
  },
  {
    id: 'room-english',
    type: 'study',
    by: 'tang-yinuo',
    title: '英语口语角',
    body: '每次一个小题目，说错也没关系。',
    place: 'D2 一层',
    when: '每天 21:00',
    capacity: 8,
    with: ['wen-zhixia', 'ji-yuanqiao', 'meng-shiyu'],
  },
  {
    id: 'room-boards',
    type: 'entertainment',
    by: 'ji-yuanqiao',
    title: '桌游三缺一',
    body: '规则十分钟讲完，不熬夜。',
    place: 'V17 蒲青舍 活动室',
    when: [2, '20:00'],
    with: ['yan-beichuan', 'lu-zhou'],
    details: outing('桌游'),
  },
  {
    id: 'room-concert',
    type: 'entertainment',
    by: 'wen-zhixia',
    title: '去城里听跨年音乐会',
    body: '票已经买了四张，散场一起打车回来。',
    place: 'vu 演艺厅',
    when: [8, '19:30'],
    with: ['tang-yinuo'],
    details: outing('演唱会', 'outside'),
    cover: '07',
  },
  {
    id: 'room-swim',
    type: 'sport',
    by: 'bai-luzhou',
    title: '一起练换气',
    body: '都是刚学会漂的人。',
    place: '游泳馆',
    when: [4, '16:00'],
    capacity: 4,
    details: sport('游泳', { extraCost: true, costDescription: '入场 10 元', genderPreference: 'female' }),
  },
  {
    id: 'room-tennis',
    type: 'sport',
    by: 'tang-yinuo',
    title: '网球对打墙之后',
    body: '对着墙练够了，想找个会回球的。',
    place: '网球场',
    when: [5, '15:30'],
    capacity: 2,
    details: sport('网球'),
  },
  {
    id: 'room-football',
    type: 'sport',
    by: 'yan-beichuan',
    title: '五人制，缺守门员',
    body: '缺一个愿意守门的。',
    place: '田径场',
    when: [4, '15:00'],
    with: ['lu-zhou', 'ji-yuanqiao', 'pei-nanxing', 'qiao-muyan'],
    capacity: 5,
    details: sport('足球'),
  },
  {
    id: 'room-gym',
    type: 'sport',
    by: 'ning-anhe',
    title: '健身房互相监督',
    body: '练什么都行，重要的是到。',
    place: '体育馆 二层',
    when: [1, '20:30'],
    with: ['shen-qinghe'],
    details: sport('健身'),
  },
  {
    id: 'room-hike',
    type: 'sport',
    by: 'shen-qinghe',
    title: '望汀山慢慢走',
    body: '来回三小时，带水和一件外套。',
    place: '望汀山脚',
    when: [3, '08:30'],
    with: ['meng-shiyu', 'wen-zhixia'],
    capacity: 8,
    details: sport('其他', { locationScope: 'outside' }),
  },
  {
    id: 'room-cats',
    type: 'entertainment',
    by: 'bai-luzhou',
    title: '给校园猫搭过冬的窝',
    body: '纸箱和旧毛衣都要。',
    place: 'D6 楼后',
    when: [2, '15:00'],
    with: ['jiang-xiaoman'],
    capacity: 6,
    details: outing('其他'),
    cover: '03',
  },
  {
    id: 'room-night-train',
    type: 'carpool',
    by: 'qiao-muyan',
    title: 'vu站 → 东大门 拼车',
    body: '目的地：东大门 · 车型：出租车 · 同行偏好：可交流 · 车晚点就一起等',
    place: 'vu站',
    when: [6, '22:10'],
    details: ride('vu站', '东大门'),
  },
  {
    id: 'room-home',
    type: 'carpool',
    by: 'tang-yinuo',
    title: 'V15 芦白舍 → vu站 拼车',
    body: '目的地：vu站 · 车型：不限 · 同行偏好：不限 · 放假回家，箱子有点多',
    place: 'V15 芦白舍',
    when: [9, '09:00'],
    with: ['meng-shiyu'],
    capacity: 3,
    details: ride('V15 芦白舍', 'vu站'),
  },
  {
    id: 'room-thesis',
    type: 'study',
    by: 'wen-zhixia',
    title: '论文互相催 组队',
    body: '每天写三百字，晚上在群里交。',
    place: '校园 / 线上协商',
    when: '时间待商定',
    with: ['shen-qinghe', 'ning-anhe'],
    capacity: 6,
  },
  {
    id: 'room-chemistry',
    type: 'study',
    by: 'meng-shiyu',
    title: '有机化学 组队',
    body: '机理一条一条推，推不动就吃点东西。',
    place: 'T3 实验楼',
    when: '每周二晚',
    with: ['bai-luzhou', 'shen-qinghe'],
    capacity: 4,
    details: { gpaMin: 3, gpaMax: 4 },
  },
]

/**
 * Writes month, day and time as well as the weekday. The fixed time zone keeps the text the same
 * on a machine that runs in another zone.
 */
const weekday = new Intl.DateTimeFormat('zh-CN', {
  month: 'long',
  day: 'numeric',
  weekday: 'short',
  hour: '2-digit',
  minute: '2-digit',
  timeZone: 'Asia/Shanghai',
})
/**
 * Gives an instant as UTC+8 wall time without a zone, such as 2026-01-02T04:00 for 20:00 UTC on 1
 * January. toISOString writes UTC, so the instant is moved eight hours ahead first; the slice cuts
 * off seconds and the Z, which would no longer be true.
 */
const asEntered = (instant: number) => new Date(instant + 8 * hour).toISOString().slice(0, 16)

/** What is entered as a start, and how the list says it. */
function timeOf(now: number, when: Plan['when']) {
  // Free words such as '每周三晚' become the display text unchanged, and startsAt stays undefined.
  // 'soon' is a string as well and has to be let through to the next line.
  if (when !== 'soon' && typeof when === 'string') return { time: when }
  // A sixth of an hour makes 'soon' ten minutes from now. A pair such as [3, '18:30'] becomes the
  // date three days ahead, a T and the time, the same form that asEntered gives.
  const startsAt = when === 'soon' ? asEntered(now + hour / 6) : `${beijingDay(now, when[0])}T${when[1]}`
  // startsAt carries no zone, so +08:00 is added before parsing. Without it the text would be read
  // in the machine's own zone and the displayed hour could differ from the entered one.
  return { startsAt, time: weekday.format(new Date(`${startsAt}+08:00`)) }
}

/**
 * Expects a campus whose clock is set, and adds records without looking for earlier ones.
 */
export function seed(campus: Campus) {
  // Read once, so the rooms share one reference point and their distances from each other are
  // exact.
  const now = campus.clock.now()
  plans.forEach((plan, index) => {
    const { startsAt, time } = timeOf(now, plan.when)
    const { id, type, by, title, body, place, capacity = 4 } = plan
    // The organiser goes first among the members. A row without a cover number keeps cover
    // undefined and gets no path; '09' becomes /campus-life/note-09.jpg.
    const data: StoredRoom = {
      type,
      title,
      body,
      place,
      time,
      capacity,
      details: {
        ...plan.details,
        startsAt,
        cover: plan.cover && `/campus-life/note-${plan.cover}.jpg`,
      },
      members: [by, ...(plan.with ?? [])],
      status: plan.status ?? 'open',
      visibility: plan.visibility ?? 'visible',
    }
    // The first room is 3 hours old, the second 8, and so on. room-dumplings at index 13 is 68
    // hours old, which puts its creation before its own start: 17:30 two days back is at most
    // about 54.5 hours ago.
    campus.create('room', by, data, { id, at: new Date(now - (3 + index * 5) * hour).toISOString() })
  })
  apply(campus)
  review(campus)
}

/**
 * Room, applicant and state. The approved applicant of room-run is also in that room's `with`,
 * while pending and rejected ones are in no member list. Nothing in this table adds a member, so
 * an approved row needs a matching entry in the plan. `as const` keeps the states as literal types
 * instead of plain strings.
 */
const applications = [
  ['room-pier', 'lu-zhou', 'pending'],
  ['room-pier', 'ning-anhe', 'pending'],
  ['room-movie', own, 'pending'],
  ['room-run', own, 'approved'],
  ['room-football', own, 'rejected'],
  ['room-hidden', own, 'rejected'],
] as const

/**
 * Writes the applications in their final state, without going through a decision.
 */
function apply(campus: Campus) {
  applications.forEach(([roomId, by, status], index) => {
    // Ages run 2, 11, 20 hours and so on, nine hours apart in table order.
    const at = new Date(campus.clock.now() - (2 + index * 9) * hour).toISOString()
    // No id is given, unlike for rooms, since nothing here refers to an application later.
    campus.create('roomApplication', by, { roomId, status }, { at })
  })
}

/**
 * Both reviewers are members of room-dumplings and the target is its organiser. The room has to
 * stay finished and keep these members for the reviews to make sense.
 */
function review(campus: Campus) {
  // The written type keeps every row a fixed tuple; without it the destructured values would be a
  // mix of string, number and string array.
  const said: [string, number, string[], string][] = [
    ['tang-yinuo', 5, ['合作愉快', '愿意再组队'], '馅调得真好。'],
    ['meng-shiyu', 4, ['沟通顺畅'], ''],
  ]
  for (const [by, stars, tags, comment] of said) {
    campus.create('roomReview', by, { roomId: 'room-dumplings', targetId: own, stars, tags, comment })
  }
}
