// stays Chinese: what people in the sample campus wrote
import { addDays, shanghaiDateKey, startOfDay } from '../time/business-time'

/**
 * The times are held in two forms: startAt and endAt as UTC ISO strings to compute with, dateLabel
 * and timeLabel as finished text. demoActivity derives all four from one schedule, so they agree
 * unless a record overrides one.
 */
export interface DemoActivity {
  id: string
  slug: string
  title: string
  subtitle: string
  description: string
  cover: string
  category: string
  tags: string[]
  location: string
  hostId: string
  attendeeCount: number
  capacity: number
  registrationMode: 'open' | 'approval'
  waitlistEnabled: boolean
  visibility: 'public'
  featured: boolean
  status: 'upcoming' | 'live'
  eventType: 'standard' | 'workshop' | 'sports' | 'competition' | 'alumni'
  /**
   * Follows from the day offset alone: below 0 is 'past', 0 is 'today', above is 'upcoming'. It is
   * independent of status, which is 'upcoming' unless the record says otherwise.
   */
  temporal: string
  agenda: string[]
  startAt: string
  endAt: string
  dateLabel: string
  timeLabel: string
}

/**
 * The picked fields have no default in demoActivity and must be given; any other field is optional
 * and replaces a default.
 */
type ShortRecord = Pick<
  DemoActivity,
  'title' | 'subtitle' | 'cover' | 'category' | 'location' | 'hostId' | 'attendeeCount'
> &
  Partial<DemoActivity>

/** Days from today, hour, minute, length in minutes. */
type Schedule = [day: number, hour: number, minute: number, length: number]

/**
 * The record is spread last, so its fields win, as capacity 80 does over 120 for the agent
 * workshop. With [2, 19, 30, 90] the time label reads 7:30 PM, because 19 % 12 is 7; `|| 12` makes
 * hours 0 and 12 read as 12 instead of 0.
 */
function demoActivity(id: string, [day, hour, minute, length]: Schedule, record: ShortRecord): DemoActivity {
  // Plain arithmetic: the device's zone and its formats would hold up the start.
  const date = addDays(shanghaiDateKey(), day)
  // The day offset is applied to the Shanghai date before the clock time is added in milliseconds:
  // 19:30 is 1170 minutes, or 70,200,000 ms. The end is counted from this same number, so a length
  // that crosses midnight needs no special case.
  const start = startOfDay(date) + (hour * 60 + minute) * 60_000
  return {
    id,
    slug: id,
    description: 'Meet people on campus and try something new together.',
    tags: [record.category, 'Campus Life'],
    capacity: 120,
    registrationMode: 'open',
    waitlistEnabled: true,
    visibility: 'public',
    featured: false,
    status: 'upcoming',
    eventType: 'standard',
    temporal: day < 0 ? 'past' : day === 0 ? 'today' : 'upcoming',
    agenda: ['Welcome', 'Main session', 'Open exchange'],
    startAt: new Date(start).toISOString(),
    endAt: new Date(start + length * 60_000).toISOString(),
    dateLabel: `${Number(date.slice(5, 7))}/${Number(date.slice(8))}`,
    timeLabel: `${hour % 12 || 12}:${String(minute).padStart(2, '0')} ${hour < 12 ? 'AM' : 'PM'}`,
    ...record,
  }
}

/**
 * The cover is named after the host, so hostId 'ai' gives 'cover-ai' and activities of one host
 * share a cover unless `more`, spread last, brings its own.
 */
const short = (
  title: string,
  subtitle: string,
  category: string,
  location: string,
  hostId: string,
  attendeeCount: number,
  more: Partial<DemoActivity> = {},
): ShortRecord => ({
  title,
  subtitle,
  category,
  location,
  hostId,
  attendeeCount,
  cover: `cover-${hostId}`,
  ...more,
})

/**
 * Built once when the module loads, so the offsets count from the Shanghai date at that moment and
 * do not move while the page stays open. The ids must be unique, since relationships.ts matches
 * participatingActivities against them and builds paths from them.
 */
export const DEMO_ACTIVITIES: DemoActivity[] = [
  demoActivity(
    'ai-agent-workshop',
    [2, 19, 30, 90],
    short('智能体动手课', '写一个会查课表的小助手', '科技', 'T2-202', 'ai', 68, {
      eventType: 'workshop',
      featured: true,
      capacity: 80,
    }),
  ),
  demoActivity(
    'campus-night-run',
    [0, 19, 0, 75],
    short('澜湖夜跑', '绕湖两圈，慢慢跑', '运动', '湖边步道', 'running', 42, {
      eventType: 'sports',
      status: 'live',
    }),
  ),
  demoActivity(
    'english-corner',
    [-2, 20, 0, 90],
    short('英语角', '从一杯茶聊起', '语言', '湖畔书吧', 'language', 26),
  ),
  demoActivity(
    'badminton-night',
    [1, 19, 0, 90],
    short('羽毛球之夜', '新手也有搭档', '运动', '体育馆', 'running', 24, {
      eventType: 'sports',
      capacity: 32,
    }),
  ),
  demoActivity(
    'board-game-night',
    [0, 20, 30, 120],
    short('桌游夜', '带上室友一起来', '娱乐', '活动室', 'games', 18),
  ),
  demoActivity(
    'startup-meetup',
    [2, 18, 30, 90],
    short('创业茶话会', '三个想法，一张桌子', '创业', 'T4-105', 'startup', 35),
  ),
  demoActivity(
    'marketing-case-night',
    [3, 19, 0, 90],
    short('案例夜谈', '读懂一次真实的发布', '职业', 'T3-301', 'startup', 31, { eventType: 'workshop' }),
  ),
  demoActivity(
    'alumni-founder-talk',
    [4, 16, 0, 90],
    short('校友创业分享', '离开校园后的第一年', '校友', '大学会堂', 'startup', 96, {
      eventType: 'alumni',
      registrationMode: 'approval',
    }),
  ),
  demoActivity(
    'music-night',
    [4, 19, 30, 90],
    short('草地音乐会', '带一块野餐布', '音乐', '湖边草地', 'music', 120, { capacity: 200 }),
  ),
  demoActivity(
    'photography-walk',
    [5, 17, 0, 90],
    short('黄昏摄影散步', '等最后一束光', '摄影', '钟楼', 'photo', 22),
  ),
  demoActivity(
    'sustainability-lab',
    [6, 14, 0, 120],
    short('旧物改造', '让旧衬衫再用一年', '公益', '活动室', 'volunteer', 19),
  ),
  demoActivity(
    'product-design-jam',
    [7, 10, 0, 120],
    short('产品设计马拉松', '一天做出一个原型', '科技', 'T2-202', 'ai', 54, { eventType: 'competition' }),
  ),
  demoActivity(
    'basketball-open',
    [7, 16, 30, 90],
    short('篮球公开赛', '三对三，随到随打', '运动', '篮球场', 'running', 48, { eventType: 'competition' }),
  ),
  demoActivity(
    'debate-night',
    [8, 19, 0, 90],
    short('辩论之夜', '今晚谈谈“慢”', '学术', 'T3-301', 'language', 40),
  ),
  demoActivity(
    'volunteer-day',
    [9, 9, 0, 180],
    short('湖岸清洁日', '手套和早餐都备好了', '公益', '东大门', 'volunteer', 63),
  ),
  demoActivity(
    'career-stories',
    [10, 18, 0, 90],
    short('职业故事会', '三位学长的第一份工作', '职业', '大学会堂', 'startup', 88),
  ),
  demoActivity(
    'makers-market',
    [11, 13, 0, 180],
    short('手作集市', '同学们做的小东西', '艺术', '中心广场', 'photo', 150, { capacity: 300 }),
  ),
  demoActivity(
    'language-exchange',
    [12, 15, 30, 90],
    short('语言交换', '一小时中文，一小时别的', '语言', '湖畔书吧', 'language', 28),
  ),
]
