/*
 * Fills the help pages with published guides in Chinese and English, adds one unfinished draft,
 * and gives a student three support tickets at different stages. Guides and draft belong to one
 * editor, tickets to the student who wrote them. Guides are dated in days by their position,
 * tickets and replies in hours by the age written beside them, and both count back from a single
 * reading of the clock.
 */
import type { HelpArticle, StoredTicket } from '../../../contracts/help'
import type { Campus } from '../campus'

const hour = 3_600_000
const day = 24 * hour

/**
 * Status is left out on purpose of the type: seed adds it, so an entry in the list cannot be
 * anything but published.
 */
type Written = Pick<HelpArticle, 'category' | 'keywords' | 'title' | 'body' | 'titleEn' | 'bodyEn'>

/**
 * The position becomes the id and the date, so a guide inserted in the middle renumbers those
 * after it. Both languages are required by the type. Keywords are separated by spaces, and a line
 * break in the text starts a new paragraph.
 */
const guides: Written[] = [
  {
    category: '账号与登录',
    keywords: '验证码 登录 收不到',
    title: '收不到验证码',
    body: '先看看垃圾邮件，再核对邮箱有没有写错。倒计时结束后可以重新发送，旧的验证码随即失效。\n还是没有，就用学校账号登录。',
    titleEn: 'The code never arrives',
    bodyEn:
      'Look in your spam folder first, then check the address for typos. You can ask for a new code when the countdown ends; the old one stops working then.\nIf nothing comes, sign in with your school account.',
  },
  {
    category: '账号与登录',
    keywords: '校友 认证 毕业',
    title: '校友怎样认证',
    body: '在“校友同行”里上传毕业证明。审核期间可以浏览社区、社团和活动，通过以后才能评论、预约和私信。',
    titleEn: 'How alumni are certified',
    bodyEn:
      'Upload your graduation certificate under “Alumni”. While it is reviewed you can browse the community, clubs and activities; comments, bookings and messages open once it is approved.',
  },
  {
    category: '课表与学习',
    keywords: '课表 截图 导入 识别',
    title: '用截图导入课表',
    body: '打开“我的”里的课表，选一张清楚、完整的课表截图。识别以后逐条核对，确认了才会保存。\n重新导入会替换原来的课表。',
    titleEn: 'Import a timetable from a screenshot',
    bodyEn:
      'Open the timetable under “Profile” and choose a sharp, complete screenshot. Check each lesson that was read; nothing is saved before you confirm.\nImporting again replaces the timetable you had.',
  },
  {
    category: '课表与学习',
    keywords: '学校账号 同步 DDL',
    title: '课程和 DDL 没有更新',
    body: '到“设置 → 学校账号与同步”看看连接是否还在。学校那边要求重新登录时，已有的课程会继续显示，只是不再更新。',
    titleEn: 'Courses and deadlines are out of date',
    bodyEn:
      'See under “Settings → School account and sync” whether the connection still holds. When the school asks you to sign in again, what is known stays visible but is no longer updated.',
  },
  {
    category: '课表与学习',
    keywords: '期末 考试 草案',
    title: '在哪里看自己的期末考试',
    body: '“期末考试”按你课表里的课程号和班号挑出考试。写着“课程信息待核对”的课，请对照原表再看一遍。',
    titleEn: 'Where to find your final exams',
    bodyEn:
      '“Final exams” picks yours by the course codes and sections in your timetable. Check the courses that it could not match against the original table.',
  },
  {
    category: '活动与社团',
    keywords: '活动 收藏 参加 报名',
    title: '标记参加一场活动',
    body: '在活动页点“参加”，它就会出现在你当天的安排里。收藏只是留着以后看，不占时间。',
    titleEn: 'Mark an activity as yours',
    bodyEn:
      'Press the button to take part on the activity’s page and it appears among your plans for that day. Saving only keeps it for later.',
  },
  {
    category: '活动与社团',
    keywords: '社团 关注 加入',
    title: '关注社团',
    body: '在“社团组织”里点爱心就是关注。想加入，请按社团页上的联系方式找到他们，大多数社团随时欢迎新人。',
    titleEn: 'Follow a club',
    bodyEn:
      'The heart in “Clubs” follows one. To join, use the contact on its page; most clubs welcome newcomers at any time.',
  },
  {
    category: '社区与消息',
    keywords: '草稿 笔记 发布',
    title: '没写完的笔记在哪里',
    body: '写笔记时会自动保存草稿。在“我的”里打开草稿箱，就能接着写。断网时先留在页面上，联网后再点一次保存。',
    titleEn: 'Where an unfinished note is kept',
    bodyEn:
      'Drafts save themselves while you write; open them under “Profile”. Without a connection stay on the page and save again once you are back online.',
  },
  {
    category: '社区与消息',
    keywords: '举报 屏蔽 骚扰',
    title: '举报内容，屏蔽一个人',
    body: '在笔记或评论的菜单里选“举报”，写清原因。对方不会知道是谁举报的。屏蔽以后，你们看不到彼此的笔记，也不能私信。',
    titleEn: 'Report something, block somebody',
    bodyEn:
      'Choose “Report” in the menu of a note or comment and say why; nobody learns who reported it. After blocking somebody you no longer see each other’s notes or exchange messages.',
  },
  {
    category: '隐私与安全',
    keywords: '学号 搜索 隐私',
    title: '不想被人用学号找到',
    body: '到“设置 → 隐私与可见性”关掉“允许通过学号搜索到我”。已经在聊天的同学不受影响。',
    titleEn: 'Stay out of the search by student number',
    bodyEn:
      'Turn off the search by student number under “Settings → Privacy”. People you already talk to are not affected.',
  },
  {
    category: '隐私与安全',
    keywords: '注销 删除账号',
    title: '注销账号会删掉什么',
    body: '资料、笔记和消息都会删除，不能恢复。学校和体育平台的账号由它们自己管理，不会一起注销。入口在“设置 → 账号与安全”。',
    titleEn: 'What deleting your account removes',
    bodyEn:
      'Your profile, notes and messages are removed for good. The accounts of the school and the sports platform are their own and stay. You find it under “Settings → Account”.',
  },
  {
    category: '其他',
    keywords: '深色 字体 语言 英文',
    title: '换成深色、大字或英文',
    body: '都在“设置”里：“外观与显示”改深浅和字号，“语言”切换中文和英文。只影响这台设备。',
    titleEn: 'Dark theme, larger text, English',
    bodyEn:
      'All of it is in “Settings”: theme and text size under “Appearance”, Chinese or English under “Language”. It changes this device only.',
  },
]

/**
 * Takes only the stored fields that the list has to state; the replies are written in a shorter
 * form and expanded by seed.
 */
type Ticket = Pick<StoredTicket, 'title' | 'body' | 'category' | 'status'> & {
  id: string
  /** How long ago, in hours. */
  age: number
  /**
   * Age is in hours before now, as for the ticket, not hours after it. A reply therefore needs a
   * smaller number than its ticket, and the replies go from the largest number to the smallest to
   * read in order.
   */
  replies?: [age: number, body: string][]
}

/**
 * The three cover the stages a ticket passes through: resolved with an answer, in progress with
 * two, and pending with none.
 */
const tickets: Ticket[] = [
  {
    id: 'ticket-calendar',
    age: 16 * 24,
    title: '希望社团活动能加到日历',
    category: '使用建议',
    body: '报名以后常常忘记时间。',
    status: 'resolved',
    replies: [[15 * 24, '标记参加以后，活动会出现在首页的今日安排里。谢谢你的建议。']],
  },
  {
    id: 'ticket-timetable',
    age: 37,
    title: '课表截图少识别了一节课',
    category: '功能问题',
    body: '在“我的课表”上传截图后，周四上午的“测量实习讨论”没有出现。\n重新上传过一次，结果相同。',
    status: 'processing',
    replies: [
      [25, '谢谢你附上步骤。两节课时间重叠时会漏掉一节，我们正在修正，这周内更新。'],
      [3, '可以先在“我的课表”里手动补上，更新后不会重复。'],
    ],
  },
  {
    id: 'ticket-map',
    age: 1,
    title: '地图里找不到临水楼的东门',
    category: '功能问题',
    body: '从北门走过来，地图只标了西门。',
    status: 'pending',
  },
]

export function seed(campus: Campus) {
  const now = campus.clock.now()
  // Reads the fixed now instead of the clock, so a ticket and its replies keep their exact
  // distance.
  const ago = (hours: number) => new Date(now - hours * hour).toISOString()
  for (const [index, guide] of guides.entries()) {
    // The first guide is 60 days old and each next one a day younger, so guide-12 is dated 49 days
    // back. More than 60 guides would reach past the present.
    const at = new Date(now - (60 - index) * day).toISOString()
    campus.create(
      'helpArticle',
      'gu-chen',
      { ...guide, status: 'published' },
      { id: `guide-${index + 1}`, at },
    )
  }
  // The draft shows that empty keywords and English texts are possible before publishing. It
  // passes neither id nor time, so nothing here can refer to it by a known id.
  campus.create('helpArticle', 'gu-chen', {
    category: '其他',
    keywords: '',
    title: '寒假期间的服务时间',
    body: '待校历公布后填写。',
    titleEn: '',
    bodyEn: '',
    status: 'draft',
  })
  for (const { id, age, replies = [], ...ticket } of tickets) {
    // The age inside this callback is that of the reply and hides the ticket's. For
    // ticket-timetable, opened 37 hours ago, it gives ticket-timetable-1 at 25 hours and
    // ticket-timetable-2 at 3 hours. A ticket without replies gets an empty array.
    const answered = replies.map(([age, body], index) => ({ id: `${id}-${index + 1}`, at: ago(age), body }))
    campus.create('supportTicket', 'lin-yushi', { ...ticket, replies: answered }, { id, at: ago(age) })
  }
}
