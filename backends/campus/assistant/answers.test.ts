/*
 * Asks the assistant typical questions and checks both the facts and the numbering of the sources.
 * The first tests call `writeAnswer` directly, the last goes through the HTTP route, where request
 * ids and permissions count. All share one campus whose clock stands still enough for "today" and
 * "tomorrow" to have known timetables.
 */
import Fastify from 'fastify'
import { expect, test } from 'vitest'
import { answerId } from '../../../contracts/assistant'
import { createWorld } from '../../core/world'
import { createCampusBackend } from '../server'
import { writeAnswer } from './answers'

// A Monday, 12:00 in UTC+8.
const { campus, sessions, mount } = await createCampusBackend(
  createWorld({ now: Date.parse('2026-10-12T04:00:00Z') }),
)
const student = campus.accounts.get('lin-yushi')!

test.each([
  ['我今天接下来还有哪些课程和待办？', '体育（跑步）'],
  ['最近有哪些可以参加的校园活动？', '湖畔古琴夜'],
  ['帮我了解一下学校的学术科技类社团。', '鸟类观察协会'],
  ['我想办理在读证明，应该联系哪里？', '教务处'],
  ['教务处在哪里？', '行政楼 AD-201'],
  ['宿舍的灯坏了，怎么报修？', '物业管理处'],
  ['线性代数考试安排在哪里？', '体育馆 C 区'],
  ['图书馆最近有什么活动？', '湖畔古琴夜'],
  ['推荐中午在校园里吃饭和休息的好去处。', '临水食堂'],
  ['帮我看看明天的课程和近期可以预约的交流。', '水环境化学实验'],
])('%s', (question, expected) => {
  const { body, sources } = writeAnswer(campus, student, question)
  expect(body).toContain(expected)
  // Finds marks such as `[2]`, but not a number that is the text of a Markdown link.
  const cited = [...body.matchAll(/\[(\d+)\](?!\()/g)].map(([, number]) => Number(number))
  // A set keeps the order of first appearance, so sources must be cited as 1, 2, 3 in reading
  // order, with none left out.
  expect([...new Set(cited)]).toEqual(sources.map((_, place) => place + 1))
})

test('a request has one answer, also while the first is being written, and a follow-up keeps its matter', async () => {
  const app = Fastify()
  mount(app)
  const ask = (question: string, requestId: string, previousAnswerId?: string, account = student) =>
    app.inject({
      method: 'POST',
      url: '/api/ai/chat',
      headers: { cookie: sessions.start(account).split(';')[0]! },
      payload: { question, requestId, conversationId: 'test', previousAnswerId },
    })
  const tries = await Promise.all([ask('今天有什么课？', 'request-1'), ask('今天有什么课？', 'request-1')])
  expect(tries.map(({ statusCode }) => statusCode)).toEqual([200, 200])
  expect(campus.ofKind('answer').filter(({ data }) => data.conversationId === 'test')).toHaveLength(1)

  // The question names no topic of its own; only the previous answer's id tells that it is about
  // lessons.
  const next = await ask('那明天呢？', 'request-2', answerId(student.id, 'request-1'))
  expect(next.json().body).toContain('线性代数')
  expect((await ask('早', 'request-3', undefined, campus.accounts.get('fang-lan'))).statusCode).toBe(403)
})
