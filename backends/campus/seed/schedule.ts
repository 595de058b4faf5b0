/*
 * Gives one student a term: a timetable, deadlines from the school, deadlines of their own,
 * personal plans, a profile and preferences. The tables hold days relative to today, and the code
 * turns them into dates by the campus clock. giveCourses writes the part that comes from the
 * school and can be called for any student; seed calls it first and then adds what the student
 * entered.
 */
import type { Timetable } from '../../../contracts/timetable'
import { beijing, beijingDay } from '../../core/clock'
import { type Campus, changeOwn } from '../campus'
import type { StoredDeadline } from '../operations/learning'

/**
 * In milliseconds.
 */
const day = 86_400_000
/**
 * Used by seed. giveCourses has a parameter of the same name that hides this one.
 */
const student = 'lin-yushi'

/**
 * Weekdays run from 1 for Monday to 7 for Sunday, the numbering that giveCourses also uses for
 * today. Times are wall times without a date.
 */
type LessonRow = [
  name: string,
  weekday: number,
  startTime: string,
  endTime: string,
  period: string,
  location: string,
  teacher: string,
  /** As the school's course system names the course and its section. */
  section?: string,
]

/** Thursday morning has one lesson too many. */
const lessons: LessonRow[] = [
  ['大学物理', 1, '10:10', '12:00', '第 3–4 节', 'T6-301', '周老师', 'PHYS1013-1003'],
  ['体育（跑步）', 1, '15:00', '16:30', '第 7–8 节', '东操场', '方老师', 'PHED1001-1012'],
  ['线性代数', 2, '08:00', '09:50', '第 1–2 节', 'T4-101', '顾老师', 'MATH1033 (1006)'],
  ['水环境化学实验', 2, '14:00', '16:50', '第 6–8 节', 'T3-112', '沈老师', 'ENVS2043-1002'],
  ['水环境化学', 3, '08:00', '09:50', '第 1–2 节', 'T4-204', '沈老师', 'ENVS2033-1002'],
  ['大学物理', 3, '15:10', '17:00', '第 7–8 节', 'T6-301', '周老师', 'PHYS1013-1003'],
  ['湖泊生态导论', 4, '09:00', '10:50', '第 2–3 节', 'T6-205', '许老师', 'ENVS2013-1001'],
  ['英语演讲与写作', 4, '10:00', '11:50', '第 3–4 节', 'T4-310', '陆老师', 'ENGL2013-1007'],
  ['测量实习讨论', 4, '14:50', '16:00', '第 7 节', 'T6-205', '许老师'],
  ['线性代数', 5, '08:00', '09:50', '第 1–2 节', 'T4-101', '顾老师', 'MATH1033 (1006)'],
  ['采样实习', 5, '14:00', '17:20', '第 6–8 节', '北岸栈桥', '许老师', 'ENVS2013-1001'],
]

/** Of the course platform: days from today, and the hour at which it is due. */
const deadlines: [
  title: string,
  course: string,
  days: number,
  hour: string,
  more: Partial<StoredDeadline>,
][] = [
  [
    '采样报告初稿',
    '水环境化学',
    0,
    '23:00',
    {
      schoolSubmissionVerified: true,
      description: '写清三个采样点的位置、时间和当天的天气，图表先用草稿。',
      attachments: [
        {
          id: 'form',
          name: '采样记录表.csv',
          mime: 'text/csv',
          content: '采样点,时间,水温,pH,溶解氧\n北岸栈桥,08:10,17.4,7.6,8.9\n湖心亭,08:40,17.9,7.8,8.4\n',
        },
      ],
    },
  ],
  [
    '第六次习题',
    '线性代数 [Semester 1 2026-27]',
    1,
    '23:59',
    {
      schoolSubmissionVerified: true,
      description: '第 4 章习题 12 至 20。写清每一步所用的定理。',
      instructions: '一个 PDF 文件，手写稿请扫描清楚。',
      attachments: [
        {
          id: 'sheet',
          name: '习题六.txt',
          mime: 'text/plain',
          content: '线性代数 · 习题六\n第 4 章，12 至 20 题。\n',
        },
      ],
    },
  ],
  [
    'Speech outline is due',
    '英语演讲与写作',
    2,
    '18:00',
    { description: 'One page: your question, three points, one source each.' },
  ],
  [
    '水样分析报告',
    '水环境化学实验',
    5,
    '20:00',
    { schoolSubmissionVerified: true, description: '按小组提交，附原始数据表。' },
  ],
  [
    '第五次习题',
    '线性代数 [Semester 1 2026-27]',
    -6,
    '23:59',
    { schoolSubmissionVerified: true, schoolCompleted: true },
  ],
]

/** Deadlines that the student has set. */
const reminders: [title: string, course: string, days: number, hour: string, done: boolean][] = [
  ['把采样照片整理给组里', '采样实习', 3, '21:00', false],
  ['实验预习', '水环境化学实验', 4, '12:00', true],
]

/**
 * One day number serves both ends, so a plan cannot run past midnight. Day 32 falls in a later
 * month whatever today is, since no month has more than 31 days.
 */
const plans: [title: string, location: string, days: number, from: string, to: string][] = [
  ['给自行车补胎', '北门车棚', -6, '10:00', '11:00'],
  ['傍晚绕湖慢跑', '湖心步道', 0, '18:30', '19:20'],
  ['还图书馆的书', '图书馆一层', 1, '12:30', '12:50'],
  ['和青禾对一遍实验数据', '临水楼一层', 2, '19:00', '20:30'],
  ['牙医', '东门外诊所', 32, '09:30', '10:00'],
]

/**
 * The same text goes on every lesson, so none of them is limited to part of the term.
 */
const weeksTaught = '1–16 周'

/** What the school's systems know of a student: lessons and deadlines. */
export function giveCourses(campus: Campus, student: string, origin: Pick<Timetable, 'source' | 'fileName'>) {
  const now = campus.clock.now()
  // A date without a time is parsed as midnight UTC, so getUTCDay gives the weekday of the Beijing
  // date on any machine. Sunday comes as 0 and is turned into 7.
  const weekday = new Date(beijingDay(now)).getUTCDay() || 7
  // One creation time, 40 days back, shared by the timetable and the school deadlines.
  const created = { at: new Date(now - 40 * day).toISOString() }

  // Goes back to Monday of this week and five weeks further, which puts today in week 6. On a
  // Wednesday the offset is 1 - 3 - 35 = -37 days, on a Sunday 1 - 7 - 35 = -41. Had Sunday stayed
  // 0, the term would start a week later on that day alone.
  changeOwn(campus, student, 'preferences', {
    academicCalendar: 'custom',
    semesterStartDate: beijingDay(now, 1 - weekday - 5 * 7),
  })
  // Lesson ids come from the position in the list: they are unique within one timetable but the
  // same for each student given these courses. A lesson without a section gets an empty note.
  const table: Timetable = {
    ...origin,
    semester: 'Semester 1 of 2026-2027',
    lessons: lessons.map(
      ([name, weekday, startTime, endTime, period, location, teacher, section], index) => ({
        id: `lesson-${index}`,
        name,
        weekday,
        startTime,
        endTime,
        period,
        location,
        teacher,
        weeks: weeksTaught,
        note: section ? `MIS · 2026-27 · ${section}` : '',
        needsReview: false,
      }),
    ),
  }
  campus.create('timetable', student, table, created)

  // Here startAt holds the moment the work is due.
  for (const [title, course, days, hour, more] of deadlines) {
    // `more` comes last, so a row can replace the values set here as well as add to them. The last
    // check by the school counts as two hours ago, a twelfth of a day.
    const data: StoredDeadline = {
      type: 'deadline',
      title,
      course,
      startAt: beijing(now, days, hour),
      source: 'tessaly',
      schoolCheckedAt: new Date(now - day / 12).toISOString(),
      schoolContentStatus: 'available',
      sourceUrl: 'https://tessaly.example/assignments',
      ...more,
    }
    campus.create('learningItem', student, data, created)
  }
}

/**
 * Expects the student's account to be there. The creation time is worked out again because
 * giveCourses keeps its own to itself.
 */
export function seed(campus: Campus) {
  const now = campus.clock.now()
  const created = { at: new Date(now - 40 * day).toISOString() }
  // The origin is handed in, so the same courses can be given elsewhere with another source and
  // file name.
  giveCourses(campus, student, { source: 'mis', fileName: '' })
  changeOwn(campus, student, 'profile', {
    nickname: '雨时',
    avatar: '',
    bio: '在湖边长大，走路比骑车快。',
    cover: '',
  })
  // One student likes to see more of the day at once.
  changeOwn(campus, student, 'preferences', { homeScheduleCount: 4 })

  for (const [title, course, days, hour, done] of reminders) {
    // Same kind of record as the school's deadlines, told apart by what is missing: no source, no
    // link and no school state. Completion is in `done` here, while a school row uses
    // schoolCompleted.
    const data: StoredDeadline = { type: 'deadline', title, course, startAt: beijing(now, days, hour), done }
    campus.create('learningItem', student, data, created)
  }
  for (const [title, location, days, from, to] of plans) {
    // The offset is written into both times, so they name the same instant wherever they are read.
    campus.create(
      'personalSchedule',
      student,
      {
        title,
        location,
        startAt: `${beijingDay(now, days)}T${from}:00+08:00`,
        endAt: `${beijingDay(now, days)}T${to}:00+08:00`,
        notes: '',
        status: 'active',
      },
      created,
    )
  }
}
