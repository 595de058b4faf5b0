// @vitest-environment happy-dom
import { createRoot, type Root } from 'react-dom/client'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { mainStore } from '../../core'
import { AdminDashboard } from './admin-dashboard'

/**
 * Four notes and three comments, one more of each than the panel shows, so the test notices when
 * the list isn't cut.
 */
const items = [
  ...['一', '二', '三', '四'].map((title) => ({
    id: title,
    kind: 'post',
    title: `笔记${title}`,
    author: '陆舟',
  })),
  ...['甲', '乙', '丙'].map((body) => ({
    id: body,
    kind: 'comment',
    body: `评论${body}`,
    postTitle: '湖边',
  })),
]
const certification = (id: string, status: string) => ({
  id,
  kind: 'certification',
  ownerId: 'lu-zhou',
  data: { kind: 'club', organization: `社团${id}`, status },
})
/**
 * The pending club and the pending alumnus make 2 for certifications; the approved club must not
 * count. The hidden activity makes 1.
 */
const workspace = (account: object) => ({
  account,
  people: [{ id: 'lu-zhou', name: '陆舟' }],
  entities: [
    certification('甲', 'pending'),
    certification('乙', 'approved'),
    { id: 'run', kind: 'activity', version: 1, data: { title: '夜跑', status: 'hidden', source: 'member' } },
  ],
  alumni: { profiles: [{ id: 'fang-lan', name: '方岚', major: '环境科学', status: 'pending' }] },
})

let root: Root
let queue: () => Response
let asked: string[]
// Fresh for each test, so a queue that one test replaces doesn't reach the next. The total of 61
// differs from the seven items, which shows that the counter uses the total.
beforeEach(() => {
  asked = []
  queue = () => Response.json({ items, total: 61, hasMore: true })
  root = createRoot(document.body.appendChild(document.createElement('div')))
})
// The shared store is reset too; otherwise the next test could start with the workspace of the
// former account.
afterEach(() => {
  root.unmount()
  document.body.replaceChildren()
  mainStore.reset()
  vi.unstubAllGlobals()
})

/** Draws the page for somebody with these roles, until it has a row with these words. */
async function show(role: string, words: string) {
  const account = { id: role, name: '宋知微', roles: [role] }
  // Has to be in place before the page is rendered, as rendering starts the requests. `queue` is
  // looked up at each call, so a test may replace it before `show`.
  vi.stubGlobal('fetch', async (path: string) => {
    asked.push(path)
    if (path.startsWith('/api/admin/community')) return queue()
    return Response.json(path.startsWith('/api/workspace') ? workspace(account) : { account })
  })
  root.render(
    <MemoryRouter>
      <AdminDashboard />
    </MemoryRouter>,
  )
  // `rows()` is an array, so `toContain` wants one row whose whole text equals the words.
  await vi.waitFor(() => expect(rows()).toContain(words), 10_000)
}
/**
 * `textContent` joins label and number without a space, hence '未展示活动1'.
 */
const counters = () =>
  [...document.querySelectorAll('.admin-figures a')].map(({ textContent }) => textContent)
const rows = () => [...document.querySelectorAll('li')].map(({ textContent }) => textContent)

test('reviewers see how much waits, and the first of it', async () => {
  await show('reviewer', '笔记一帖子 · 陆舟待审')
  expect(counters()).toEqual(['未展示活动1', '内容待审61', '认证待审2'])
  expect(rows()).toEqual([
    '笔记一帖子 · 陆舟待审',
    '笔记二帖子 · 陆舟待审',
    '笔记三帖子 · 陆舟待审',
    '评论甲评论 · 湖边待审',
    '评论乙评论 · 湖边待审',
    '社团甲学生社团成员 · 陆舟',
    '方岚校友认证 · 环境科学',
  ])
})

test('an operator reads no queue', async () => {
  await show('operator', '当前职责无内容审核权限。')
  expect(asked.some((path) => path.includes('/community/'))).toBe(false)
  expect(counters()).toContain('内容待审—')
})

test('a queue that can’t be read leaves the rest as it is', async () => {
  queue = () => Response.json({ message: '参数有误' }, { status: 400 })
  await show('superadmin', '审核待办读取失败，请进入社区内容重试。')
  expect(counters()).toEqual(['未展示活动1', '内容待审—', '认证待审2'])
})
