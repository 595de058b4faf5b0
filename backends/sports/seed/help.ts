/*
 * Publishes the demo's help articles in Chinese and English. `articles` holds a pair of texts per
 * category, and `seed` flattens the pairs into one list in the support state, with an item per
 * category and language. Ids and order come from the table alone; only the publication time
 * depends on the clock.
 */
import { beijing } from '../../core/clock'
import type { Sports } from '../sports'
import { supportOf } from '../support'

/**
 * The body is Markdown, so an empty line has to separate paragraphs and set off a list.
 */
type Text = [title: string, body: string]

/** By category: Chinese, English. */
const articles: Record<string, [Text, Text]> = {
  login: [
    [
      '收不到验证码怎么办',
      '验证码会发送到你绑定的学校邮箱，**10 分钟内有效**。\n\n1. 检查垃圾邮件箱\n2. 等待 60 秒后重新获取\n3. 仍未收到时，请联系任课教师核对邮箱',
    ],
    [
      'The verification code does not arrive',
      'Codes go to the university address you verified and are valid for **10 minutes**.\n\n1. Look in your spam folder\n2. Wait 60 seconds and request a new one\n3. If nothing arrives, ask your teacher to check the address',
    ],
  ],
  enrollment: [
    [
      '如何加入体育课程',
      '上课时扫描老师展示的二维码，或输入邀请码。核对课程名称、教师和学期后确认加入，**无需审批**。\n\n邀请码过期后，请向教师索取新的邀请。',
    ],
    [
      'Joining a sports course',
      'Scan the QR code your teacher shows, or enter the invitation code. Check the course, teacher and term, then join. **No approval is needed.**\n\nIf the invitation has expired, ask your teacher for a new one.',
    ],
  ],
  checkin: [
    [
      '打卡时长如何计算',
      '时长以服务器时间为准，暂停的时间不计入。\n\n- 达到课程规定的最短时长才能提交\n- 超过单次上限的部分不计入\n- 每天与每周的次数以课程规则为准',
    ],
    [
      'How exercise time is counted',
      'Time runs on the server’s clock, and pauses do not count.\n\n- A session must reach the course minimum before you can submit it\n- Time above the limit of one session is not credited\n- Daily and weekly limits follow the course rules',
    ],
  ],
  evidence: [
    [
      '照片和视频的要求',
      '每次运动最多 6 张照片和 1 个视频。视频最长 10 秒，并且要有声音。\n\n上传中断不会丢失材料，重新打开页面后会从中断处继续。',
    ],
    [
      'Photos and videos',
      'Each exercise takes up to 6 photos and 1 video. A video may last 10 seconds and must have sound.\n\nNothing is lost when an upload is interrupted: reopen the page and it continues where it stopped.',
    ],
  ],
  course: [
    [
      '查看学期进度',
      '首页显示本学期已完成的时长和剩余目标。课程相关运动和其他运动分别计算，达到两项目标后即为达标。',
    ],
    [
      'Your progress this semester',
      'The home page shows the time you have completed and what is left. Course-related and other exercise are counted separately; you qualify once both targets are met.',
    ],
  ],
  exemption: [
    [
      '申请免测或免打卡',
      '在“我的”中打开“免测与免打卡”，选择类型，写明原因并上传证明。\n\n需要补充材料时，你会收到通知。',
    ],
    [
      'Applying for an exemption',
      'Open Exemptions in your profile, choose a type, give the reason and upload proof.\n\nYou will be notified if more material is needed.',
    ],
  ],
  organization: [
    [
      '校队与社团认证',
      '校队和社团成员可申请认可学时。认可的时长以教师审核结果为准，并显示在“组织认证与抵扣记录”中。',
    ],
    [
      'Teams and clubs',
      'Members of school teams and clubs can have hours recognised. The teacher’s review decides how many; you will find them in your profile.',
    ],
  ],
  notification: [
    [
      '通知里会有什么',
      '审核结果、补充材料的期限、申请进展和场馆维护都会出现在通知中。打开一条通知即标为已读。',
    ],
    [
      'What notifications tell you',
      'Review results, deadlines for more evidence, the progress of applications and maintenance all appear here. Opening a notification marks it as read.',
    ],
  ],
  maintenance: [
    [
      '系统维护时怎么办',
      '维护期间可以继续查看页面，但暂时不能提交。正在进行的补证倒计时会暂停，维护结束后继续。',
    ],
    [
      'During maintenance',
      'You cannot submit anything during maintenance. The time left for supplementary evidence stands still and goes on afterwards.',
    ],
  ],
  feedback: [
    [
      '如何反馈问题',
      '在“我的 — 设置 — 问题反馈”中说明遇到的情况，可附上截图。提供**诊断编号**能帮助我们更快找到原因。',
    ],
    [
      'Reporting a problem',
      'Open Profile, Settings, Report a problem and describe what happened; screenshots help. The **diagnostic reference** of an error lets us find its cause quickly.',
    ],
  ],
}

/**
 * Appends without looking for earlier articles, so it should run once per `Sports`; a second run
 * would repeat every id.
 */
export function seed(sports: Sports) {
  // All articles share this time, 60 days back at 09:00. Sorting by it can't tell them apart, so
  // their order rests on the order of the pushes.
  const publishedAt = beijing(sports.clock.now(), -60, '09:00')
  // The keys are walked in the order they are written, so the list starts with login and ends with
  // feedback.
  for (const [category, texts] of Object.entries(articles)) {
    for (const [index, [title, bodyMarkdown]] of texts.entries()) {
      // The language follows from the position alone, so the Chinese text has to stand first in
      // each pair. Swapped texts would get the wrong locale, and the types wouldn't notice.
      const locale = index === 0 ? 'zh-CN' : 'en'
      // Stays the same from run to run, as in `help-login-zh-CN`, and is unique because a category
      // has one text per language. Renaming a category changes the ids of its articles.
      const id = `help-${category}-${locale}`
      supportOf(sports).articles.push({ id, category, locale, title, bodyMarkdown, publishedAt, version: 1 })
    }
  }
}
