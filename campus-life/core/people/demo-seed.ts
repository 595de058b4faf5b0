// stays Chinese: what people in the sample campus wrote
import type { LocalState } from './local-state'

/** Invented people; they appear only by these names. */
export const DEMO_USER_NAME = '程一帆'

/**
 * Only what differs between teachers is written out; the map step adds the shared fields and
 * derives bio and fields from the department. Slots carry a teacher's id, and relationships.ts
 * looks the teacher up by it, so the ids must stay unique.
 */
export const DEMO_TEACHERS = [
  {
    id: 'shen',
    name: '沈若溪',
    englishName: 'Ruoxi Shen',
    title: '副教授',
    department: '环境学院',
    color: '#bed8ca',
  },
  {
    id: 'wen',
    name: '温景行',
    englishName: 'Jingxing Wen',
    title: '讲师',
    department: '人文学院',
    color: '#c1d5e2',
  },
  {
    id: 'lu',
    name: '陆时安',
    englishName: 'Shian Lu',
    title: '教授',
    department: '信息学院',
    color: '#e1d2b6',
  },
  {
    id: 'fu',
    name: '傅清和',
    englishName: 'Qinghe Fu',
    title: '副教授',
    department: '商学院',
    color: '#bed8ca',
  },
  {
    id: 'bai',
    name: '白舒言',
    englishName: 'Shuyan Bai',
    title: '讲师',
    department: '设计学院',
    color: '#c1d5e2',
  },
].map((teacher) => ({
  ...teacher,
  bio: `${teacher.department}老师，喜欢和同学聊课堂以外的问题。`,
  fields: [teacher.department],
  topics: ['选课', '研究', '生活'],
  location: 'T4 教学楼',
  availability: '周二、周四下午',
}))

/** Half-hour slots on six afternoons of October 2026. */
export const DEMO_COFFEE_SLOTS = Array.from({ length: 12 }, (_, index) => {
  // Two slots share a day and the days are two apart: index 5 gives floor(5 / 2) = 2, so 13 + 4 =
  // 17. Twelve slots run from the 13th to the 23rd, so the day has two digits without padding.
  const day = `2026-10-${13 + 2 * Math.floor(index / 2)}`
  // Odd indexes take the second half hour. Below, teachers rotate by index, so slot-6 comes back
  // to the first of the five, and index % 4 === 3 makes slot-4, slot-8 and slot-12 full, with
  // their single place booked.
  const [from, to] = index % 2 ? ['14:30', '15:00'] : ['14:00', '14:30']
  return {
    id: `slot-${index + 1}`,
    teacherId: DEMO_TEACHERS[index % DEMO_TEACHERS.length]!.id,
    startAt: `${day}T${from}:00+08:00`,
    endAt: `${day}T${to}:00+08:00`,
    dateLabel: `10月${day.slice(-2)}日`,
    timeLabel: `${from}–${to}`,
    capacity: 1,
    bookingCount: index % 4 === 3 ? 1 : 0,
    status: index % 4 === 3 ? 'full' : 'available',
  }
})

/**
 * joinedOrganizations has to hold the prefixed id, such as 'org-ai', because relationships.ts
 * compares it with id and drops what it cannot find.
 */
const organization = (hostId: string, name: string, category: string, lead: string, memberCount: number) => ({
  id: `org-${hostId}`,
  hostId,
  name,
  category,
  lead,
  memberCount,
  description: `${name}，欢迎每一位同学。`,
  upcomingEventCount: 2,
  color: '#bed8ca',
  roles: ['成员', '干事'],
})

/**
 * The host ids here cover each hostId used in DEMO_ACTIVITIES; a new host there needs an entry
 * here to have an organization.
 */
export const DEMO_ORGANIZATIONS = [
  organization('ai', '智能体兴趣组', '科技', '苏子衿', 86),
  organization('running', '澜湖跑团', '运动', '江望舒', 132),
  organization('language', '语言交换社', '语言', '秦越', 74),
  organization('games', '桌游社', '娱乐', '方小满', 58),
  organization('startup', '创业茶话会', '创业', '纪云舟', 65),
  organization('music', '草地乐队', '音乐', '叶知秋', 41),
  organization('photo', '光影社', '摄影', '何以宁', 97),
  organization('volunteer', '湖岸志愿队', '公益', '许青禾', 118),
]

/**
 * The id doubles as owner, and slots and posts point to the graduate through alumniId.
 */
const graduate = (id: string, name: string, major: string, city: string, direction: '升学' | '就业') => ({
  id,
  owner: id,
  name,
  major,
  city,
  direction,
  graduationYear: 2023,
  experience: direction === '升学' ? '在外地读研二' : '做了两年产品',
  topics: '选择、申请、第一年',
  bio: '很愿意把走过的弯路讲给你听。',
  evidence: '',
  status: 'approved' as const,
  reviewNote: '',
  accepting: true,
})

/**
 * Each graduate gets one slot, on a day whose last digit is the index: alumni-1 on 2026-10-20,
 * alumni-2 on 2026-10-21. The pattern holds for at most ten graduates. Bookings start empty, so
 * the seed yields no alumni connection.
 */
export const DEMO_ALUMNI_STATE: LocalState['alumni'] = {
  profiles: [
    graduate('alumni-1', '裴听澜', '环境科学', '南屿', '升学'),
    graduate('alumni-2', '顾言蹊', '信息管理', '白港', '就业'),
  ],
  slots: ['alumni-1', 'alumni-2'].map((alumniId, index) => ({
    id: `${alumniId}-slot`,
    alumniId,
    startAt: `2026-10-2${index}T20:00:00+08:00`,
    endAt: `2026-10-2${index}T20:30:00+08:00`,
    location: '线上',
    open: true,
  })),
  follows: [],
  bookings: [],
  notices: [],
  history: [],
}

/**
 * Extra fields are spread last, so { likes: 12 } replaces the zero and alumniId is added to the
 * post.
 */
const post = (id: string, title: string, body: string, board: string, author: string, more = {}) => ({
  id,
  title,
  body,
  board,
  author,
  date: '2026-09-07',
  likes: 0,
  status: 'visible',
  comments: [],
  ...more,
})

/**
 * Besides being default posts, these are appended by merge in local-state.ts to a stored record
 * that has no alumni field, skipping ids the record already holds.
 */
export const DEMO_ALUMNI_POSTS = [
  post('alumni-post-1', '申请季的时间表', '从九月到二月，每个月只做一件事。', '校友升学', '裴听澜', {
    alumniId: 'alumni-1',
  }),
  post('alumni-post-2', '第一份工作怎么选', '先看人，再看事，最后看城市。', '校友就业', '顾言蹊', {
    alumniId: 'alumni-2',
  }),
]

/**
 * The owner is the sole member at first. A caller that sets its own members must name the owner
 * again, because the array is replaced, not extended.
 */
const room = (id: string, type: 'carpool' | 'entertainment' | 'study', title: string, owner: string) => ({
  id,
  type,
  title,
  owner,
  body: '',
  time: '周六下午',
  place: '东大门',
  capacity: 4,
  members: [owner],
  status: 'open' as const,
  requests: [] as string[],
})

/**
 * seedLocalState adds the role, and merge spreads this beneath a stored record, so a default added
 * here also reaches older records. Both copies are shallow: nested arrays are shared and must be
 * replaced, not mutated. The demo user is a member of room-2 and owns room-3 but is absent from
 * room-1, so the seed starts with two connections.
 */
export const DEFAULT_LOCAL_STATE: Omit<LocalState, 'role'> = {
  alumni: DEMO_ALUMNI_STATE,
  announcements: [],
  posts: [
    ...DEMO_ALUMNI_POSTS,
    post('post-1', '湖边的猫又胖了', '今天它在图书馆台阶上睡了一下午。', '校园生活', '叶知秋', { likes: 12 }),
    post('post-2', '求一份物理笔记', '上周请假，第三章没跟上。', '学习互助', '方小满'),
    post('post-3', '食堂二楼的新面', '汤很好，记得要葱。', '校园生活', '何以宁', { likes: 5 }),
  ],
  rooms: [
    { ...room('room-1', 'carpool', '周六去南屿站', '江望舒'), members: ['江望舒', '秦越'] },
    {
      ...room('room-2', 'entertainment', '周五桌游三缺一', '方小满'),
      members: ['方小满', '苏子衿', DEMO_USER_NAME],
    },
    {
      ...room('room-3', 'study', '一起准备期末项目', DEMO_USER_NAME),
      members: [DEMO_USER_NAME, '纪云舟'],
      requests: ['许青禾'],
    },
  ],
  roomReviews: [],
  conversations: [
    {
      id: 'talk-1',
      title: '周五桌游三缺一',
      messages: [{ id: 'm-1', from: '方小满', body: '八点在活动室见。', time: '18:20' }],
      unread: 1,
    },
    {
      id: 'talk-2',
      title: '一起准备期末项目',
      messages: [{ id: 'm-2', from: '纪云舟', body: '我把提纲写好了。', time: '16:05' }],
      unread: 1,
    },
  ],
  verifications: [
    {
      id: 'verification-1',
      name: '叶知秋',
      kind: '社团',
      organization: '草地乐队',
      note: '负责人认证',
      status: 'pending',
      reviewNote: '',
      date: '2026-09-06',
    },
  ],
  savedPosts: [],
  savedRooms: [],
  likedPosts: [],
  applications: [],
  eventRegistrations: {},
  participatingActivities: [],
  localEvents: [],
  coffeeBookings: [],
  joinedOrganizations: [],
  notifications: [
    {
      id: 'notice-1',
      title: '有人想加入你的队伍',
      body: '许青禾申请加入“一起准备期末项目”。',
      path: '/v2/partners/teams',
      read: false,
      date: '2026-09-07',
    },
  ],
  preferences: { messages: true, teams: true, searchable: true, profilePreview: true },
  aiMessages: [{ id: 'hello', from: 'assistant', body: '你好，今天想了解校园的什么？' }],
  aiPinnedSources: ['/v2/activities', '/v2/campus'],
  aiIconChoice: 'yellow',
  aiCustomIcon: '',
}
