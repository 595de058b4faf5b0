/*
 * Holds the assistant's subjects as a list of patterns, each with a function that writes a
 * Markdown answer from campus records or fixed tables. The caller takes the first topic whose
 * pattern fits and hands it the question, the day offset and `cite`. Writers call `cite` while
 * they build the text, and the number it returns goes straight into the sentence, so sources are
 * numbered in the order of those calls. The helpers above the list format times and tables and
 * select what the account may be shown.
 */
import type { AnswerSource } from '../../../contracts/assistant'
import { FINAL_EXAM_EDITION, FINAL_EXAM_TABLE } from '../../../contracts/final-exams'
import { CAMPUS_SERVICE_OFFICES } from '../../../contracts/service-offices'
import { beijingDay } from '../../core/clock'
import type { Account, Campus } from '../campus'
import { dayOf } from './day'

export interface Asked {
  campus: Campus
  account: Account
  question: string
  /** How many days from today the question is about. */
  days: number
  /** Adds a source, or finds it again, and gives the mark that cites it. */
  cite(source: AnswerSource): string
}

/** Something the assistant knows about. The first one whose words are in a question answers it. */
export interface Topic {
  /**
   * Without the `g` flag, since these expressions are shared between questions and `test` would
   * otherwise go on from where the last match ended.
   */
  asks: RegExp
  /** Under which kind of knowledge the app lists it, and how much there is. */
  category: string
  count(look: Pick<Asked, 'campus' | 'account'>): number
  write(asked: Asked): string
}

/**
 * Indexed by `days`, so the order must stay and an offset beyond 2 has no name.
 */
const dayNames = ['今天', '明天', '后天']
/**
 * Shifts the instant by eight hours and reads it as UTC: 11:30Z becomes 19:30, whatever the
 * server's zone.
 */
const timeOf = (instant: string) => new Date(Date.parse(instant) + 8 * 3_600_000).toISOString().slice(11, 16)
/**
 * A plain bar inside a title would start a new column, so it becomes the full-width one.
 */
const cell = (text = '') => text.replaceAll('|', '／')
const table = (...rows: string[][]) =>
  [rows[0]!, rows[0]!.map(() => '---'), ...rows.slice(1)]
    .map((row) => `| ${row.map(cell).join(' | ')} |`)
    .join('\n')

/** "今天 19:00", "10月17日 06:40". */
function whenOf(now: number, instant: string) {
  const day = beijingDay(Date.parse(instant))
  // No match gives -1, which names no day, so the date is written instead. `Number` has then
  // dropped leading zeros: "10-07" reads 10月7日.
  const near = dayNames.findIndex((_, days) => beijingDay(now, days) === day)
  const [, month, date] = day.split('-').map(Number)
  return `${dayNames[near] ?? `${month}月${date}日`} ${timeOf(instant)}`
}

function upcomingActivities({ campus, account }: Pick<Asked, 'campus' | 'account'>) {
  const now = campus.clock.now()
  return campus
    .ofKind('activity')
    .filter((one) => campus.sees(account, one) && one.data.status === 'published' && one.data.startAt)
    .filter(({ data }) => Date.parse(data.endAt ?? data.startAt!) > now)
    .sort((one, other) => one.data.startAt!.localeCompare(other.data.startAt!))
}

const clubsFor = ({ campus, account }: Pick<Asked, 'campus' | 'account'>) =>
  campus.ofKind('organization').filter(({ data }) => {
    // An account without roles gets no clubs at all, also not in the count.
    return data.status === 'approved' && data.visibility === 'visible' && account.roles.length > 0
  })

/**
 * The second part is compared with a club's stored category as it is, so both must be spelled
 * alike. The first pattern that fits wins.
 */
const clubKinds: [words: RegExp, category: string][] = [
  [/学术|科技|科研|机器人|辩论/, '学术'],
  [/文化|艺术|音乐|戏剧|画/, '文化艺术'],
  [/体育|运动|球/, '体育运动'],
  [/义工|志愿|公益/, '义工服务'],
]

/** What people call an office or its matters; the first that fits counts. */
const officeWords: Record<string, RegExp> = {
  ar: /教务|证明|成绩单|学籍|选课|学生证|校园卡/,
  fo: /财务|学费|学杂费|退费|发票|水电费|缴费/,
  lrc: /借书|还书|续借|图书/,
  emo: /物业|报修|坏了|漏水|失物|丢了|捡到|保安/,
  mheo: /校医|看病|生病|发烧|医生/,
  sao: /学生事务|宿舍|住宿|学生活动/,
  itsc: /信息科技|密码|邮箱|VPN|账号/i,
}

/** Where people eat and rest at noon, named as on the map. */
const noonPlaces: [name: string, house: string, words: string][] = [
  ['临水食堂', '临水食堂', '06:30 到 20:30 开放，一层有家常小炒，二层能看湖'],
  ['星汀食堂', '星汀食堂', '06:30 到 22:00 开放，错过饭点也来得及'],
  ['岸边咖啡', '岸边咖啡', '坐一会儿，吹吹湖风'],
  ['听荷轩', '听荷轩', '喝茶，说话声音不大'],
]

/**
 * Order matters. "线性代数考试安排在哪里？" also fits the last topic through 安排, but gets the exams because
 * they stand first. Put narrow subjects before broad ones.
 */
export const topics: Topic[] = [
  {
    asks: /期末|考试|考场|什么时候考/,
    category: 'course',
    // Counts are added up by category, and the timetable topic already gives the number for
    // `course`.
    count: () => 0,
    write({ campus, account, cite }) {
      const courses = campus.ofKind('timetable').find(({ ownerId }) => ownerId === account.id)?.data.lessons
      const keys = (courses ?? []).flatMap(
        ({ note }) => /([A-Z]{4}\d{4})\D+(\d{4})/.exec(note)?.slice(1, 3).join() ?? [],
      )
      // Several lessons of one course don't repeat its exam, since the exam table is filtered and
      // not the lessons. Exams without a date sort as year 9999, after the dated ones.
      const own = FINAL_EXAM_TABLE.filter(({ code, section }) => {
        return [...new Set(keys)].some((key) => {
          const [course, group] = key.split(',')
          return code === course && section.includes(`(${group})`)
        })
      }).sort((one, other) =>
        `${one.date || '9999'}${one.time}`.localeCompare(`${other.date || '9999'}${other.time}`),
      )
      // Cited before the check for no exams, because both answers refer to the draft.
      const mark = cite({ title: `${FINAL_EXAM_EDITION.title}期末考试`, source: '/v2/exams' })
      if (own.length === 0)
        return `草案里没有找到你的考试${mark}。课程和班号请在[期末考试](/v2/exams)里再核对一次。`
      const rows = own.map(({ date, time, section, venue }) => [
        date ? `${date} ${time}` : '待定',
        section.replace(/\s*[(（].*/, ''),
        venue || '待公布',
      ])
      return `按现在的草案，你有 ${own.length} 场考试${mark}。\n\n${table(['时间', '课程', '考场'], ...rows)}\n\n> 草案还会改。考前请以学校公布的为准。`
    },
  },
  {
    asks: /校园网|无线|wi-?fi|eduroam|上网|连不上/i,
    category: 'guide',
    count: () => 1,
    write({ account, cite }) {
      // The list of offices must keep one with the id `itsc`; this answer can't be written without
      // it.
      const office = CAMPUS_SERVICE_OFFICES.find(({ id }) => id === 'itsc')!
      const mark = cite({ title: `${office.name}联系方式`, source: office.source })
      return [
        '### 连上 eduroam',
        '1. 在无线网络里选 `eduroam`。\n2. 用学校邮箱和学校账号的密码登录，邮箱要写完整。\n3. 第一次会问证书，核对名称后选择信任。',
        `\`\`\`text\n网络  eduroam\n账号  ${account.email}\n\`\`\``,
        `还是连不上，就找**${office.name}**${mark}：电话 ${office.phone}，${office.location}。`,
      ].join('\n\n')
    },
  },
  {
    asks: /(教务处|财务处|物业|学生事务|信息科技|图书馆)(?!.*(活动|讲座))|办理|办事|联系哪里|联系谁|找谁|哪个部门|证明|成绩单|报修|学费|退费|发票|借书|看病|校医|宿舍调整|VPN|密码/i,
    category: 'guide',
    count: () => CAMPUS_SERVICE_OFFICES.length,
    write({ question, cite }) {
      // Keys are tried as written above: "宿舍的灯坏了，怎么报修？" fits both `emo` and `sao`, and goes to
      // `emo`, which comes first.
      const deals = Object.keys(officeWords).find((id) => officeWords[id]!.test(question))
      const office = CAMPUS_SERVICE_OFFICES.find(({ id }) => id === deals)
      // A question like "我要办事" fits no office, so the answer offers them all with up to three
      // tasks each.
      if (!office) {
        const list = CAMPUS_SERVICE_OFFICES.map(
          ({ name, tasks }) => `- **${name}**：${tasks.slice(0, 3).join('、')}`,
        )
        return `先看看是哪一类事${cite({ title: '办事部门与联系方式', source: '/v2/campus?service=directory' })}：\n\n${list.join('\n')}`
      }
      const { name, tasks, phone, location, email, source } = office
      return [
        `这件事找**${name}**${cite({ title: `${name}联系方式`, source })}，${tasks.slice(0, 3).join('、')}都在那里办。`,
        `- 电话：${phone}\n- 地点：${location || '请先电话确认'}\n- 邮箱：${email}`,
        '去之前先打个电话，问清要带什么。其他部门在[办事指南](/v2/campus?service=directory)里。',
      ].join('\n\n')
    },
  },
  {
    asks: /吃饭|吃什么|好吃|午饭|食堂|咖啡|中午|好去处/,
    category: 'map',
    count: () => noonPlaces.length,
    write({ cite }) {
      const list = noonPlaces.map(([name, house, words]) => {
        const source = `/v2/campus/explore?place=${encodeURIComponent(house)}`
        return `- **${name}**${cite({ title: name, source })}：${words}`
      })
      return `中午可以去这几处，都在湖边走几分钟就到：\n\n${list.join('\n')}\n\n想安静一会儿，学习资源中心三层有旧报阅览室。`
    },
  },
  {
    asks: /社团|协会|俱乐部/,
    category: 'organization',
    count: (look) => clubsFor(look).length,
    write(asked) {
      // Without a word for a kind this is undefined, and clubs of all kinds are kept.
      const kind = clubKinds.find(([words]) => words.test(asked.question))?.[1]
      const clubs = clubsFor(asked).filter(({ data }) => !kind || data.category === kind)
      // Cut before citing, so only clubs that are named become sources. With nine clubs the text
      // says "9 个，先说其中 6 个".
      const list = clubs.slice(0, 6).map(({ id, data: { name, description } }) => {
        const mark = asked.cite({ id, title: name, source: `/v2/organizations?id=${encodeURIComponent(id)}` })
        return `- **${name}**${mark}：${description}`
      })
      const count =
        clubs.length > list.length ? `${clubs.length} 个，先说其中 ${list.length} 个` : `${clubs.length} 个`
      return `## ${kind ? `${kind}类社团` : '学校的社团'}\n\n一共 ${count}。\n\n${list.join('\n')}\n\n想认识一个社团，先去一次它的活动。全部都在[社团组织](/v2/organizations)里。`
    },
  },
  {
    asks: /活动|讲座|演出|比赛|周末/,
    category: 'activity',
    count: (look) => upcomingActivities(look).length,
    write(asked) {
      const { campus, question, days, cite } = asked
      const now = campus.clock.now()
      const all = upcomingActivities(asked)
      const day = beijingDay(now, days)
      const isOneDay = days > 0 || question.includes('今')
      const thatDay = all.filter(({ data }) => beijingDay(Date.parse(data.startAt!)) === day)
      // If the day asked about has nothing, the next five activities are shown instead, and `lead`
      // says so. The list is therefore empty only when nothing is coming up.
      const shown = isOneDay && thatDay.length > 0 ? thatDay : all.slice(0, 5)
      if (shown.length === 0) return '近期还没有公布活动。你也可以自己[发起一个](/v2/activities)。'
      const rows = shown.map(({ id, data: { title, startAt, location } }) => {
        const mark = cite({ id, title, source: `/v2/activities/${encodeURIComponent(id)}` })
        return [whenOf(now, startAt!), `${title}${mark}`, location ?? '']
      })
      const lead =
        isOneDay && thatDay.length === 0
          ? `${dayNames[days]}没有活动，最近的是这些：`
          : `${isOneDay ? dayNames[days] : '最近'}有 ${shown.length} 场活动可以参加。`
      const first = shown[0]!.data
      return `${lead}\n\n${table(['时间', '活动', '地点'], ...rows)}\n\n#### 先说最近的一场\n\n> ${first.description}`
    },
  },
  {
    asks: /课|待办|安排|截止|作业|ddl|日程/i,
    category: 'course',
    // Counts lessons, not timetables; without a timetable it is 0.
    count: ({ campus, account }) =>
      campus.ofKind('timetable').find(({ ownerId }) => ownerId === account.id)?.data.lessons.length ?? 0,
    write({ campus, account, question, days, cite }) {
      const { timetable, lessons, plans, due, later } = dayOf(campus, account, days)
      const name = dayNames[days]!
      const parts: string[] = []
      // A missing timetable doesn't end the answer: plans and deadlines still follow.
      if (!timetable)
        parts.push('这里还没有你的课表。在[我的课表](/v2/me?tab=timetable)上传一张截图，我就能看到。')
      else {
        const mark = cite({ id: timetable.id, title: '本学期课表', source: '/v2/me?tab=timetable' })
        const rows = lessons.map((one) => [
          `${one.startTime}–${one.endTime}`,
          one.name,
          one.location || '教室待确认',
        ])
        // `dayOf` leaves out lessons that are over, so for today an empty list only means that
        // none are left.
        if (rows.length === 0) parts.push(`${name}${days ? '没有课' : '已经没有课了'}${mark}。`)
        else
          parts.push(
            `${name}${days ? '' : '还'}有 **${rows.length} 节课**${mark}。`,
            table(['时间', '课程', '地点'], ...rows),
          )
      }
      if (plans.length > 0) {
        const rows = plans.map(({ startAt, title, location }) => [timeOf(startAt), title, location ?? ''])
        const mark = cite({ title: '我的日程', source: '/v2/me?tab=events' })
        parts.push(`${name}的安排${mark}：`, table(['时间', '安排', '地点'], ...rows))
      }
      // Cites as it writes, so it is called just for items that are shown. A course "Algebra
      // [0102]" is shortened to "Algebra".
      const describe = ({ id, data: { title, course, startAt } }: (typeof due)[number]) =>
        `**${title}**${course ? `（${course.replace(/\s*\[.*/, '')}）` : ''}，${whenOf(campus.clock.now(), startAt)} 前${cite({ id, title, source: '/v2' })}`
      if (due.length > 0)
        parts.push(`${name}截止的待办：\n\n${due.map((item) => `- ${describe(item)}`).join('\n')}`)
      else if (later[0]) parts.push(`${name}没有要交的。下一项是${describe(later[0])}。`)
      // Comes on top of the day's answer, for questions that ask about lessons and bookable talks
      // at once.
      if (/预约|交流/.test(question)) {
        parts.push(
          `老师和校友开放的时间在 [Coffee Chat](/v2/coffee) 里，可以直接预约${cite({ title: 'Coffee Chat', source: '/v2/coffee' })}。`,
        )
      }
      // The blank lines between parts also set each table apart from the sentence before it, so
      // that Markdown reads it as a table.
      return parts.join('\n\n')
    },
  },
]
