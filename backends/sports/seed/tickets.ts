import { beijing } from '../../core/clock'
import { demoOf } from '../demo'
import type { Sports } from '../sports'
import { supportOf, type Ticket } from '../support'

const tickets: (Pick<Ticket, 'category' | 'content' | 'status'> & { daysAgo: number; replies: string[] })[] =
  [
    {
      daysAgo: 3,
      category: 'BUG',
      content: '上传视频时进度停在 80%，重新打开页面后才继续。',
      status: 'IN_PROGRESS',
      replies: ['已经收到，正在复现这个问题。'],
    },
    {
      daysAgo: 18,
      category: 'SUGGESTION',
      content: '希望运动记录能按运动项目筛选。',
      status: 'RESOLVED',
      replies: ['建议很好，已列入计划。', '筛选已经上线，欢迎试用。'],
    },
    {
      daysAgo: 33,
      category: 'ACCESSIBILITY',
      content: '大字号下，首页的按钮文字显示不全。',
      status: 'CLOSED',
      replies: ['新版本已修复，请更新后查看。'],
    },
    { daysAgo: 0, category: 'OTHER', content: '体育馆周末几点开门？', status: 'OPEN', replies: [] },
  ]

export function seed(sports: Sports) {
  const { lin } = demoOf(sports).students
  for (const { daysAgo, replies, ...ticket } of tickets) {
    const id = sports.newId()
    supportOf(sports).tickets.set(id, {
      ...ticket,
      id,
      version: 1 + replies.length,
      userId: lin.id,
      createdAt: beijing(sports.clock.now(), -daysAgo, '00:30'),
      replies: replies.map((publicReply) => ({ publicReply })),
      attachmentIds: [],
    })
  }
}
