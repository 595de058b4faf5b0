/*
 * Fills a campus with sample alumni: an account, an approved profile and bookable slots for the
 * entries of one list, then booking requests in different states, one application that still
 * waits, and two follows. The parts are tied together by ids derived from the account id, so the
 * loop over the alumni has to finish before the requests, which look their slot up by id. Times
 * are counted back or forward from the campus clock, so the data keeps its distance from the
 * moment of seeding.
 */
import { readFileSync } from 'node:fs'
import type { AlumniBookingStatus, AlumniDirection } from '../../../contracts/alumni'
import { ALUMNI_BOOKING_CONFIRMED } from '../../../contracts/alumni'
import { beijing } from '../../core/clock'
import type { Campus } from '../campus'
import { note } from '../people/alumni'
import { keepProofs } from '../people/proofs'
import { demoHash } from './accounts'

const day = 86_400_000

/**
 * The id serves three times: as account id, inside the profile id and as prefix of the slot ids.
 * Fields that seed does not pick out by name, such as major, city and bio, are copied into the
 * profile as they stand, so a field added here ends up there too.
 */
interface Alumnus {
  id: string
  name: string
  nickname?: string
  year: number
  major: string
  direction: AlumniDirection
  city: string
  experience: string
  topics: string
  bio: string
  /**
   * Left out, it counts as true; only an explicit false closes the profile to requests.
   */
  accepting?: boolean
  /** Begin and end in UTC+8, days from today. */
  slots?: [day: number, from: string, to: string, location: string][]
}

/**
 * Order matters here. The first entry alone gets a password, the position sets the student number
 * and the age of the profile, and the place of a slot within its entry becomes part of its id. New
 * alumni and new slots belong at the end, or the requests below point at other slots.
 */
const alumni: Alumnus[] = [
  {
    id: 'shen-zhiyuan',
    name: '沈知远',
    year: 2019,
    major: '环境工程',
    direction: '就业',
    city: '上海',
    experience: '水务设计院，做老城区的雨水系统',
    topics: '城市水务、跨专业求职',
    bio: '在湖边住了四年，后来的工作也是让水有地方去。第一份简历改了十一遍，可以把每一遍给你看。',
    slots: [
      [2, '20:00', '20:40', '线上会议'],
      [4, '20:00', '20:40', '线上会议'],
      [9, '10:30', '11:30', '学习资源中心（一期） · 咖啡角'],
      [-3, '20:00', '20:40', '线上会议'],
      [-12, '19:30', '20:10', '线上会议'],
    ],
  },
  {
    id: 'lin-yihe',
    name: '林一禾',
    nickname: '一禾',
    year: 2022,
    major: '应用数学',
    direction: '升学',
    city: '苏黎世',
    experience: '统计学博士在读，第二年',
    topics: '申请材料、导师沟通、一个人生活',
    bio: '申请了九所，来信五封。你可以问我怎样写信给一位从没见过的老师。',
    slots: [
      [3, '17:00', '17:30', '线上会议'],
      [5, '17:00', '17:30', '线上会议'],
    ],
  },
  {
    id: 'zhou-yizhou',
    name: '周亦舟',
    nickname: '亦舟',
    year: 2017,
    major: '汉语言文学',
    direction: '就业',
    city: '杭州',
    experience: '从编辑到播客制作人',
    topics: '非技术岗位、作品集',
    bio: '不会写代码也能做出让人听完的东西。',
    slots: [[6, '21:00', '21:30', '电话']],
  },
  {
    id: 'xu-nanzhi',
    name: '许南枝',
    nickname: '南枝',
    year: 2021,
    major: '测绘工程',
    direction: '就业',
    city: '成都',
    experience: '山区桥梁监测，一半时间在路上',
    topics: '野外工作、第一份工作',
    bio: '信号不好的时候回得慢，但一定会回。',
    slots: [[8, '20:30', '21:00', '线上会议']],
  },
  {
    id: 'gu-shi',
    name: '顾拾',
    year: 2023,
    major: '计算机科学',
    direction: '就业',
    city: '深圳',
    experience: '社区医院的信息系统',
    topics: '转方向、面试复盘',
    bio: '',
    accepting: false,
  },
  {
    id: 'fang-yan-2019',
    name: '方砚',
    nickname: '方砚学长',
    year: 2019,
    major: '机械工程',
    direction: '升学',
    city: '南京',
    experience: '跨专业读完城市规划硕士，留校做研究助理',
    topics: '跨专业申请、材料清单',
    bio: '走过三个弯路，都写在笔记里了。',
    slots: [[7, '19:00', '19:40', '线上会议']],
  },
  {
    id: 'chen-muzhou-2016',
    name: '陈暮舟',
    nickname: '暮舟',
    year: 2016,
    major: '信息管理',
    direction: '就业',
    city: '广州',
    experience: '公交调度系统的产品经理',
    topics: '第一份工作、和工程师说话',
    bio: '每天有两百万人坐我们排的车，我也坐。',
    slots: [[5, '12:30', '13:00', '电话']],
  },
  {
    id: 'he-wanqing',
    name: '何晚晴',
    year: 2020,
    major: '生态学',
    direction: '升学',
    city: '昆明',
    experience: '高原湿地方向博士在读',
    topics: '野外调查、读博的日常',
    bio: '每年有三个月住在帐篷里。',
  },
  {
    id: 'song-jianqiu',
    name: '宋见秋',
    year: 2014,
    major: '建筑学',
    direction: '就业',
    city: '厦门',
    experience: '自己的两人事务所，只修老房子',
    topics: '独立执业、和工匠合作',
    bio: '画图只占一半，另一半是把人请到一张桌子上。',
    slots: [[10, '15:00', '16:00', 'T4 一层展厅']],
  },
  {
    id: 'tao-ran',
    name: '陶然',
    year: 2018,
    major: '英语',
    direction: '就业',
    city: '北京',
    experience: '会议口译，偶尔翻译童书',
    topics: '自由职业、练口语',
    bio: '',
  },
  {
    id: 'jin-shuo',
    name: '金朔',
    year: 2024,
    major: '物理学',
    direction: '升学',
    city: '合肥',
    experience: '直博第一年，做低温实验',
    topics: '保研、选课题组',
    bio: '刚刚走完这段路，记得还很清楚。',
    slots: [[4, '21:00', '21:30', '线上会议']],
  },
  {
    id: 'ye-tingyu',
    name: '叶听雨',
    year: 2015,
    major: '社会学',
    direction: '就业',
    city: '贵阳',
    experience: '乡村图书室项目负责人',
    topics: '公益机构、写项目书',
    bio: '旧书交换所的书，有一部分到了我这里。',
  },
]

/**
 * A reason left out is stored as an empty string.
 */
type Request = [slot: string, student: string, status: AlumniBookingStatus, question: string, reason?: string]

/** Slots are named by their alumnus and place in the list above. */
const requests: Request[] = [
  ['shen-zhiyuan-5', 'lin-yushi', 'rejected', '想了解设计院的实习。', '那天临时出差，下周会开新的时段。'],
  ['shen-zhiyuan-4', 'qiao-muyan', 'pending', '老城区改造里，设计院和建筑师怎样分工？'],
  ['shen-zhiyuan-4', 'lin-yushi', 'withdrawn', '想问问跨专业求职的准备。'],
  ['shen-zhiyuan-1', 'lin-yushi', 'pending', '我学信息工程，想做和水有关的事。第一份工作该从哪里找起？'],
  ['shen-zhiyuan-1', 'bai-luzhou', 'pending', '环境方向的毕业生，去设计院还是去监测站？'],
  ['shen-zhiyuan-2', 'ji-yuanqiao', 'confirmed', '想看看你改过十一遍的简历。'],
  ['shen-zhiyuan-2', 'lu-zhou', 'unavailable', '雨水系统里有多少是软件？'],
  ['shen-zhiyuan-3', 'shen-qinghe', 'cancelled', '想聊聊水处理的读研方向。', '那天有野外课，抱歉。'],
  ['lin-yihe-1', 'lin-yushi', 'confirmed', '给陌生的老师写第一封信，开头写什么？'],
]

/** Those with an account of their own, the pages they show, and what students asked them. */
export function seed(campus: Campus) {
  const now = campus.clock.now()
  for (const [
    index,
    { id, name, nickname, year, accepting = true, slots = [], ...words },
  ] of alumni.entries()) {
    // Spreading false adds nothing, so accounts after the first carry no password field at all.
    // The nickname is kept on the account only, not on the profile.
    campus.addAccount({
      id,
      name,
      nickname,
      email: `${id}@mail.example`,
      roles: ['student'],
      alumni: 'approved',
      organization: `${year} 届校友`,
      ...(index === 0 && { password: demoHash() }),
    })
    // The const assertion keeps the status a literal type; as a plain string it would no longer
    // match a union of statuses.
    const certified = { status: 'approved' as const, reviewNote: '', evidence: '毕业证书与学信档案一致。' }
    // The student number assumes four years of study. The second entry, year 2022 at index 1, gets
    // 2018, then 13, then 1100 + 41, which makes 2018131141, and its profile is dated 59 days
    // back.
    campus.create(
      'alumniProfile',
      id,
      {
        name,
        graduationYear: year,
        studentNumber: `${year - 4}13${1100 + index * 41}`,
        proofCount: 0,
        accepting,
        ...certified,
        ...words,
      },
      { id: alumniIdOf(id), at: new Date(now - (60 - index) * day).toISOString() },
    )
    // Places count from 1, so shen-zhiyuan-5 is the slot of twelve days ago. Both ends use the
    // same day, so a slot must end before midnight. Negative days give slots that are already
    // over.
    slots.forEach(([days, from, to, location], place) => {
      const [startAt, endAt] = [beijing(now, days, from), beijing(now, days, to)]
      const data = { alumniId: alumniIdOf(id), startAt, endAt, location, open: true }
      campus.create('alumniSlot', id, data, { id: `${id}-${place + 1}` })
    })
  }
  // The list runs from oldest to newest: with nine requests the first is dated nine days ago and
  // the last one day ago. Adding one at the end moves the others a day further back.
  requests.forEach((request, index) => ask(campus, request, new Date(now - (requests.length - index) * day)))
  applyWithPictures(campus)
  // A follow points at the profile id, not at the account id.
  for (const id of ['shen-zhiyuan', 'xu-nanzhi']) {
    campus.setRelation({ accountId: 'lin-yushi', kind: 'follow', entityId: alumniIdOf(id) }, true)
  }
}

/**
 * Profile, slots and follows must agree on this form, so it is built in one place.
 */
const alumniIdOf = (accountId: string) => `alumni-${accountId}`

/**
 * Stores the booking under the student, then adds the traces its status implies. The slot must
 * exist already, because its owner is the alumnus who acts in the confirmation.
 */
function ask(campus: Campus, [slotId, student, status, question, reason = '']: Request, date: Date) {
  const at = date.toISOString()
  const { id } = campus.create('alumniBooking', student, { slotId, question, status, reason }, { at })
  const { ownerId: actor } = campus.find(slotId, 'alumniSlot')
  // The remaining statuses were never confirmed, so they leave neither a log entry nor a notice.
  if (status !== 'confirmed' && status !== 'cancelled') return
  note(campus, { actor, objectId: id, action: ALUMNI_BOOKING_CONFIRMED, reason: '' }, at)
  if (status === 'cancelled') {
    // A cancelled booking had been confirmed first, so it gets both entries, the second eight
    // hours after the first. The request of two days ago is thus cancelled 40 hours ago, by the
    // student and with the student's reason.
    const later = new Date(date.getTime() + day / 3).toISOString()
    note(campus, { actor: student, objectId: id, action: '校友交流预约已取消', reason }, later)
  } else {
    const about = { actorId: actor, entityId: id, at }
    campus.notify(student, 'alumni.booking.confirmed', '校友已确认你的交流预约', about)
  }
}

/** An application that waits for its reviewer. */
function applyWithPictures(campus: Campus) {
  // The path is resolved against this module, not the working directory, so the images must lie
  // beside it. A missing one throws and stops the seeding.
  const picture = (name: string, file: string) => {
    const bytes = readFileSync(new URL(file, import.meta.url))
    return { name, data: `data:image/jpeg;base64,${bytes.toString('base64')}` }
  }
  const proofs = [picture('毕业证书.jpg', 'diploma.jpg'), picture('学生时代的校园卡.jpg', 'student-card.jpg')]
  // Unlike the alumni above, fang-lan gets no account here, only the profile. The fields returned
  // by keepProofs are spread last and win over equal names before them.
  campus.create(
    'alumniProfile',
    'fang-lan',
    {
      name: '方岚',
      studentNumber: '2012130588',
      major: '环境科学',
      graduationYear: 2016,
      city: '青岛',
      direction: '就业',
      experience: '海洋公园的水质工程师',
      topics: '海边的工作、转行',
      bio: '想回来看看湖。',
      evidence: '毕业证书编号 2016051388，校园卡上的学号与之对应。',
      reviewNote: '',
      status: 'pending',
      accepting: true,
      ...keepProofs(campus, 'fang-lan', proofs),
    },
    { id: alumniIdOf('fang-lan'), at: new Date(campus.clock.now() - 1.2 * day).toISOString() },
  )
}
