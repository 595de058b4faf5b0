/*
 * Fills the operators' mail desk with letters in many states, along with the activities, files and
 * worker jobs that belong to them. bring makes a letter from its recognised candidates, and show
 * puts its first candidate on display. seed first gives existing activities their letters, then
 * adds shown, waiting, corrected, split, coming and past ones, and ends with a club's activities,
 * files and the worker. Activities must exist before it runs, since the first loop reads them and
 * a later correction builds on one. Letters and jobs are tied together by equal keys from jobId.
 */
import { createHash } from 'node:crypto'
import type { MailCandidate, MailJob, MailJobStatus } from '../../../contracts/school-mail'
import { beijingDay } from '../../core/clock'
import { setEarlierViews } from '../activities/views'
import type { Campus } from '../campus'
import { showCandidate, splitMail } from '../mail/display'
import { keepFile } from '../mail/files'
import { noWords } from '../mail/letters'
import { changeMail, createMail, type Mail, writeEditorial } from '../mail/records'
import { FileAnswer } from '../operations'

/**
 * Letters, and the worker's record, are created in this account's name.
 */
const operator = 'he-qing'
const hour = 3_600_000

/**
 * The same name gives the same 24 hex digits each time. That is what joins a letter to its job:
 * bring takes jobId('published') as a key and jobsAt takes it as an id, so both names have to
 * change together.
 */
const jobId = (name: string) => createHash('sha256').update(`job ${name}`).digest('hex').slice(0, 24)

/** A letter as the offices write them; `fields` is what was recognised in it. */
function letterOf({ title, description, startAt, location, host, conditions }: MailCandidate) {
  // Takes the wall time straight from the text: 2026-11-03T19:00:00+08:00 becomes 2026-11-03
  // 19:00. No zone is converted, so the input should already be in UTC+8.
  const when = startAt && `时间：${startAt.slice(0, 16).replace('T', ' ')}`
  // Missing values leave falsy entries that the filter below removes, so a letter without a place
  // has no empty line for it.
  const lines = [when, location && `地点：${location}`, conditions && `参与条件：${conditions}`]
  return [
    '各位同学：',
    `　　${description}`,
    ...lines.filter(Boolean),
    `　　${title}，期待与你见面。`,
    host,
  ].join('\n')
}

/**
 * The position gives both the letter's id and its day: the first topic took place 8 days ago, the
 * twelfth 19 days ago.
 */
const pastTopics: [title: string, host: string, location: string][] = [
  ['新生图书馆导览', '学习资源中心', '学习资源中心（一期）'],
  ['湖水采样志愿日', '生命与环境学院', '湖心亭'],
  ['秋季合唱试音', '合唱团', '演艺厅'],
  ['简历门诊', '就业指导中心', '大学会堂 二层'],
  ['旧衣修补工作坊', '学生会', 'D3 一层厨房'],
  ['校园急救课', '校医院', '体育馆 二层'],
  ['桥梁模型公开课', '建筑与环境学院', 'T2 大厅'],
  ['方言朗读会', '人文学院', 'T3 104'],
  ['乒乓球夜场', '体育部', '体育馆 一号场'],
  ['种一棵自己的树', '后勤服务中心', '南草坪'],
  ['论文写作答疑', '学习资源中心', 'T5 208'],
  ['湖边太极晨练', '体育部', '南草坪'],
]

/**
 * The day is also part of the letter's id, so two topics may not share one.
 */
const nextTopics: [title: string, host: string, location: string, day: number][] = [
  ['城市骑行安全课', '单车工坊', '东大门 集合', 5],
  ['冬季献血日', '校医院', '大学会堂 一层', 9],
  ['给家里写一封信', '人文学院', 'T3 104', 10],
  ['冬至汤圆大锅', '后勤服务中心', 'D3 一层厨房', 14],
]

export function seed(campus: Campus) {
  const now = campus.clock.now()
  // Wall time in UTC+8 on a day counted from today; negative days lie in the past.
  const on = (day: number, time: string) => `${beijingDay(now, day)}T${time}:00+08:00`
  // Accepts fractions and negative numbers. jobsAt uses -0.2 for a moment 12 minutes ahead.
  const ago = (hours: number) => new Date(now - hours * hour).toISOString()
  // Shared by every call of bring, including those in the loops, so an added letter shifts the age
  // of all that follow.
  let count = 0

  /** Brings a letter; the later it is written here, the older it is. */
  function bring(
    id: string,
    candidates: (Partial<MailCandidate> & { title: string })[],
    more: Partial<Mail['data']> & { subject?: string; body?: string; cover?: string } = {},
  ) {
    count += 1
    // These three belong inside the letter's source, so they are taken out before the rest is
    // spread into the mail record.
    const { subject, body, cover, ...data } = more
    // Defaults come first and the given words win. A key present with the value undefined would
    // also win and erase its default.
    const whole = candidates.map((one) => ({ ...noWords(), ...one }))
    // Subject and sender are derived from the first candidate, so the list may not be empty. A
    // letter with several candidates gets one text block for each, unless a body is given.
    const source = {
      messageId: `<${id}@mail.kolu.example>`,
      subject: subject ?? `【通知】${whole[0]!.title}`,
      sender: `${whole[0]!.host || '学生事务处'} <office@kolu.example>`,
      body: body ?? whole.map(letterOf).join('\n\n'),
      cover: cover ? { name: '封面.jpg', data: cover } : undefined,
    }
    // `data` follows autoKey, so a caller can replace the key with one shared with a job. source
    // and candidates come last and cannot be replaced that way.
    const mail = { autoKey: jobId(id), ...data, source, candidates: whole }
    return createMail(campus, operator, mail, { id: `mail-${id}`, at: ago(count * 5) })
  }

  // Takes candidate 0, so further candidates of the same letter would stay undisplayed.
  const show = (mail: Mail, id: string) => showCandidate(campus, mail, 0, '未结束的活动自动展示', id)

  // What the students find already came by mail.
  for (const activity of campus.ofKind('activity')) {
    const { source, title, description, host, location, startAt, endAt, contentType, image } = activity.data
    // Gives 20 to 199 views, the same on each run: a title of length 10 gives 370 % 180 = 10, so
    // 30. It stands before the source check so that activities that did not come by mail get views
    // too.
    setEarlierViews(campus, activity.id, 20 + ((title.length * 37) % 180))
    if (source !== 'mail') continue
    const words = { title, description, host, location, startAt, endAt, contentType }
    // Drops undefined values, which would otherwise overwrite the defaults in bring.
    const given = Object.fromEntries(Object.entries(words).filter(([, value]) => value !== undefined))
    const mail = bring(activity.id, [{ ...given, title }], {
      cover: image,
      contentReview: contentType && { status: 'accepted' },
    })
    // The activity is there already, so showCandidate is not used. The letter is marked published
    // directly, and the next line writes the link from the activity back to it.
    changeMail(campus, mail, ['开启展示', '未结束的活动自动展示'], { record: { status: 'published' } })
    campus.changeAside(activity, { mailId: mail.id, mailOriginalBody: mail.data.record.source.body })
  }

  // It began two days ago and still runs. The end is a date without an hour, unlike the start.
  const sketches = bring(
    'lake-sketches',
    [
      {
        title: '湖边写生展',
        description: '四十张湖，四十种天气。展厅里有纸笔，看完可以画第四十一张。',
        startAt: on(-2, '09:00'),
        endAt: beijingDay(now, 9),
        location: '学习资源中心（一期） · 一层展厅',
        host: '美术协会',
      },
    ],
    { autoKey: jobId('published') },
  )
  show(sketches, 'lake-sketches')
  // A call for entries has a closing time but no start and no place, so its letter contains
  // neither line.
  const call = bring('letters-to-the-lake', [
    {
      title: '征稿：写给湖的一封信',
      description: '不限文体，八百字以内。入选的信会印成小册子，放在湖心亭。',
      endAt: on(18, '22:00'),
      host: '文学社',
    },
  ])
  show(call, 'letters-to-the-lake')
  const online = bring('thesis-online', [
    {
      title: '线上答疑：论文格式一次讲清',
      description: '目录、页码、参考文献。会议号在开始前一小时发到校内邮箱。',
      startAt: on(6, '20:00'),
      endAt: on(6, '21:00'),
      location: '线上会议',
      host: '学习资源中心',
    },
  ])
  show(online, 'thesis-online')

  // What waits for an operator.
  bring(
    'three-evenings',
    [
      { title: '木版年画体验', startAt: on(-1, '19:00'), endAt: on(-1, '21:00'), location: 'T3 104' },
      { title: '灯笼骨架工作坊', startAt: on(4, '19:00'), endAt: on(4, '21:00'), location: 'T3 104' },
      { title: '湖边放灯', startAt: on(8, '18:30'), endAt: on(8, '20:30'), location: '湖心亭' },
    ].map((one) => ({ ...one, host: '民艺社', description: `${one.title}，材料都准备好了，来了就能动手。` })),
    { subject: '民艺社冬季三晚', autoKey: jobId('needs-review') },
  )
  // Subject and body are handed in, so letterOf is not run. The body keeps a numeric HTML
  // character reference, as raw mail text can.
  bring('plain-words', [{ title: '' }], {
    subject: '下周三晚上一起看星星吗？',
    body: '同学们好&#65281;\n天气预报说下周三晚上是晴天，天文社打算把两台望远镜搬到南草坪，大概七点半开始，看到大家都冷了为止。想来的直接来，带件厚外套。\n天文社',
  })
  bring(
    'poster-ride',
    [
      {
        title: '环湖慢骑',
        description: '二十公里，中途停三次。没有车可以借。',
        startAt: on(7, '08:30'),
        endAt: on(7, '11:30'),
        location: '东大门 集合',
        host: '单车工坊',
      },
    ],
    {
      purpose: 'screenshot',
      subject: '环湖慢骑',
      cover: '/campus-life/note-13.jpg',
      reviewImages: [{ name: '路线图', data: '/campus-life/note-12.jpg' }],
    },
  )
  // The loop above makes a mail with this id when an activity badminton-freshers came by mail. The
  // correction copies its recognised fields and changes the place and times.
  const badminton = campus.find('mail-badminton-freshers', 'mail').data.record.fields
  bring(
    'badminton-moved',
    [{ ...badminton, location: '体育馆 五号场', startAt: on(4, '15:00'), endAt: on(4, '18:00') }],
    { purpose: 'revision', subject: '更正：羽毛球新生赛改到五号场' },
  )
  const moved = bring('bus-corrected', [{ title: '校园巴士冬季时刻表', host: '行政楼' }], {
    purpose: 'revision',
    subject: '更正：冬季末班车时间',
    autoKey: jobId('reviewed'),
  })
  // Closes the correction by pointing it at the mail it corrects, in contrast to badminton-moved,
  // which is left open.
  changeMail(campus, moved, ['关联更正原活动', '已核对行政楼通知'], {
    resolvedAs: 'revised',
    targetMailId: 'mail-bus-change',
  })
  const weekend = bring(
    'open-weekend',
    [
      { title: '陶艺开窑', startAt: on(10, '10:00'), endAt: on(10, '12:00'), location: 'D3 一层' },
      { title: '旧唱片交换', startAt: on(11, '14:00'), endAt: on(11, '17:00'), location: '演艺厅' },
    ].map((one) => ({ ...one, host: '学生会', description: `${one.title}，周末两天的开放日之一。` })),
    { subject: '学生会开放周末', autoKey: jobId('automatic') },
  )
  // The letter holds two activities and is split into one mail for each. The first child is then
  // shown and the other stays as splitMail left it.
  const children = splitMail(campus, weekend, weekend.data.candidates!, '邮件中有两场活动')
  campus.changeAside(weekend, { autoManagedAt: ago(20) })
  show(children[0]!, 'kiln-opening')
  // No end is given, which matches the reason stated in timeReview. The key ties it to the job in
  // the state 'time-review'.
  bring(
    'winter-choir',
    [{ title: '冬季合唱排练', startAt: on(3, '19:00'), location: '演艺厅', host: '合唱团' }],
    { autoKey: jobId('time-review'), timeReview: { status: 'review', reason: '邮件没有写明结束时间。' } },
  )
  for (const [title, host, location, day] of nextTopics) {
    const times = { startAt: on(day, '15:00'), endAt: on(day, '17:00') }
    bring(`next-${day}`, [{ title, host, location, ...times, description: `${title}，欢迎每一位同学。` }])
  }
  for (const [index, [title, host, location]] of pastTopics.entries()) {
    const times = { startAt: on(-8 - index, '15:00'), endAt: on(-8 - index, '17:00') }
    const mail = bring(`past-${index + 1}`, [
      { title, host, location, ...times, description: `${title}，欢迎每一位同学。` },
    ])
    // Hidden by a second step after creation, so the change is made with an action and a reason,
    // like the other state changes.
    changeMail(campus, mail, ['停止展示', '活动已经结束'], { record: { status: 'hidden' } })
  }

  // Runs after the loop over activities, so these two get no letter and no earlier views.
  inviteAsClub(campus, on)
  keepFiles(campus)
  campus.create('mailWorker', operator, {
    connection: 'collecting',
    heartbeat: campus.clock.iso(),
    autoDisplayEnabled: true,
    jobs: jobsAt(ago),
  })
}

/** 林雨时 speaks for a club: one of her activities is shown, another not finished. */
function inviteAsClub(campus: Campus, on: (day: number, time: string) => string) {
  // `as const` keeps 'member' a literal type once the object is spread into the two activities.
  const common = { host: '海报社', conditions: '', source: 'member' as const, capacity: 16 }
  // Carries firstPublishedAt and visibility, which the draft below does without because it has not
  // been published.
  const shown = {
    ...common,
    title: '丝网印刷课：印一件旧T恤',
    description: '带一件浅色旧T恤来。版已经晒好，颜色有四种，印坏了也好看。',
    location: '学习资源中心（一期） · 二层中庭',
    startAt: on(2, '16:00'),
    endAt: on(2, '18:00'),
    status: 'published' as const,
    visibility: 'visible' as const,
    firstPublishedAt: campus.clock.iso(),
  }
  const draft = {
    ...common,
    title: '毕业海报互评会',
    description: '一人一张，贴上墙再说话。',
    location: 'T3 104',
    startAt: on(13, '19:00'),
    endAt: on(13, '21:00'),
    status: 'draft' as const,
  }
  for (const [id, data] of [
    ['screen-printing', shown],
    ['poster-review', draft],
  ] as const) {
    // The editorial is made from the same data that is stored, so the two agree at creation.
    campus.create('activity', 'lin-yushi', { ...data, editorial: writeEditorial(data) }, { id })
  }
}

function keepFiles(campus: Campus) {
  // The text starts with a byte order mark, by which many programs recognise UTF-8 and show the
  // Chinese characters correctly.
  const text = (name: string, body: string) =>
    new FileAnswer(Buffer.from(`\uFEFF${body}\n`), 'text/plain; charset=utf-8', name)
  const rules = text(
    '羽毛球新生赛规则.txt',
    '只打双打，每局十一分，三局两胜。\n现场抽签配对，迟到十分钟算弃权。',
  )
  keepFile(campus, 'mail-badminton-freshers', rules, ['badminton-freshers'])
  const helpers = text('工作人员联络表.txt', '裁判组、器材组、签到组的值班安排。仅供工作人员使用。')
  // Kept without a list of activities, unlike the rules above, which name badminton-freshers. The
  // file's own words say it is for staff.
  keepFile(campus, 'mail-badminton-freshers', helpers)
  // Attached to the letter that was split, not to one of its children.
  keepFile(campus, 'mail-open-weekend', text('开放周末路线.txt', '周六从 D3 开始，周日从演艺厅开始。'))
}

/** One job in each state that the worker reports. */
function jobsAt(ago: (hours: number) => string): MailJob[] {
  // Gives only what differs from the defaults below. The retry is due 12 minutes from now, so it
  // is still waiting when the data is fresh.
  const details: [MailJobStatus, Partial<MailJob>?][] = [
    ['running'],
    ['queued', { attempts: 0 }],
    ['retry', { attempts: 2, error: 'poster-failed', next_at: ago(-0.2) }],
    ['failed', { attempts: 5, error: 'analysis-failed' }],
    ['needs-review'],
    ['time-review'],
    ['published'],
    ['automatic'],
    ['reviewed'],
    ['ignored'],
    ['rejected', { error: 'mail-format-or-size' }],
  ]
  // `more` is spread last, so attempts: 0 for the queued job replaces the 1. Updates lie three
  // hours apart, from 6 minutes ago for the first to 30.1 hours for the eleventh. The id comes
  // from the status, so a status listed twice would give two jobs one id.
  return details.map(([status, more], index) => ({
    id: jobId(status),
    status,
    attempts: 1,
    updated_at: ago(index * 3 + 0.1),
    ...more,
  }))
}
