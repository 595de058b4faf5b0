// @vitest-environment happy-dom
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import type { SportsDashboardSnapshot, WorkspaceSportsProgress } from '../../../contracts/sports-dashboard'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { sportsPlatformLink } from './platform-link'
import { SportsPanel } from './sports-panel'
import { progressMessage } from './sports-progress-card'
import { computeSportsStats } from './stats'
import { sportsSummaryCsv } from './summary'

const record = (ownerId: string, courseId: string, status: string, createdAt = '2026-10-14T01:00:00Z') => ({
  ownerId,
  createdAt,
  data: { courseId, status },
})
const progress = (ownerId: string, courseId: string, total: number, sequence?: number) => ({
  ownerId,
  data: { courseId, total, sequence },
})
const joined = (ownerId: string, courseId: string, status = 'ACTIVE') => ({
  ownerId,
  data: { courseId, status },
})

const snapshot: SportsDashboardSnapshot = {
  semesters: [{ id: 'now', data: { name: '第一学期', status: 'CURRENT' } }],
  courses: [
    { id: 'run', data: { semesterId: 'now', name: '跑步', status: 'PUBLISHED' } },
    { id: 'swim', data: { semesterId: 'now', name: '游泳', status: 'DRAFT' } },
    { id: 'old', data: { semesterId: 'before', name: '篮球', status: 'CLOSED' } },
  ],
  enrollments: [
    joined('lin', 'run'),
    joined('su', 'run'),
    joined('su', 'swim'),
    joined('fang', 'run', 'LEFT'),
  ],
  records: [
    record('lin', 'run', 'VALID'),
    record('lin', 'run', 'PENDING_AI'),
    record('su', 'run', 'TEACHER_PENDING', '2026-10-13T16:30:00Z'), // after midnight on campus
    record('su', 'swim', 'LOST', '2026-10-08T15:59:00Z'),
    record('su', 'old', 'VALID'),
  ],
  progress: [progress('lin', 'run', 90, 2), progress('lin', 'run', 60, 1), progress('su', 'run', 30)],
  identity: { ownerId: 'lin', data: { role: 'teacher' } },
  serverNow: '2026-10-14T02:00:00Z',
  firstLoginOnly: false,
  system: { mode: 'NORMAL' },
}
const as = (role: string) => ({ ...snapshot, identity: { ownerId: 'lin', data: { role } } })

test.each([
  { role: 'teacher', course: '', courses: 2, members: 2, minutes: 120, pending: 3, today: 3 },
  { role: 'teacher', course: 'swim', courses: 1, members: 1, minutes: null, pending: 1, today: 0 },
  { role: 'student', course: '', courses: 1, members: 1, minutes: 90, pending: 1, today: 2 },
  { role: 'admin', course: '', courses: 2, members: null, minutes: null, pending: null, today: 0 },
])('a $role sees $courses courses and $minutes minutes', ({ role, course, courses, today, ...figures }) => {
  const stats = computeSportsStats(as(role), 'now', course, 7)
  expect(stats.selectedCourses).toHaveLength(courses)
  expect(stats.trend.at(-1)).toMatchObject({ day: '2026-10-14', total: today })
  expect({
    members: stats.memberCount,
    minutes: stats.confirmedMinutes,
    pending: stats.pendingCount,
  }).toEqual(figures)
})

test('a total that makes no sense makes no sum', () => {
  const broken = { ...snapshot, progress: [...snapshot.progress, progress('su', 'swim', -1)] }
  const { confirmedMinutes, rows } = computeSportsStats(broken, 'now', '', 7)
  expect([confirmedMinutes, ...rows.map(({ minutes }) => minutes)]).toEqual([null, 120, null])
})

test('a spreadsheet takes every name as a text', () => {
  const course = (name: string) => ({ id: name, data: { semesterId: 'now', name, status: 'PUBLISHED' } })
  const row = { memberCount: 46, minutes: null, records: 0 }
  const names = ['=1+1', ' @sum', '跑步 "晨"', '-5']
  const rows = names.map((name) => ({ course: course(name), ...row }))
  const csv = sportsSummaryCsv({ sourceLabel: '体育平台', readTime: '10/14 10:00', semester: '', rows })
  expect(csv).toMatch(/^\uFEFF"数据来源","体育平台"\r\n/)
  expect(csv.split('\r\n').slice(4)).toEqual([
    `"'=1+1","已发布","46","未提供","0"`,
    `"' @sum","已发布","46","未提供","0"`,
    `"跑步 ""晨""","已发布","46","未提供","0"`,
    `"'-5","已发布","46","未提供","0"`,
  ])
})

test.each([
  ['teacher', ' https://teach.example/#admin/accounts ', 'https://teach.example/#admin/accounts'],
  ['student', 'https://teach.example/', undefined],
  ['teacher', 'https://name:word@teach.example/', undefined],
  ['teacher', 'javascript:alert(1)', undefined],
  ['teacher', '', undefined],
])('the platform link of a %s for "%s" is %s', (role, address, expected) => {
  expect(sportsPlatformLink(role, address)).toBe(expected)
})

test.each<[WorkspaceSportsProgress['status'], number | null, string]>([
  ['in-progress', 100, '总时长已完成'],
  ['in-progress', 99.6, '每一次有效运动'],
  ['completed', 100, '本学期已达标'],
  ['not-started', 0, '从第一次运动开始'],
])('%s at %s percent says %s', (status, percent, words) => {
  expect(progressMessage({ status, percent })).toContain(words)
})

test('without a class the page is empty, without details every figure is a dash', () => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  const page = document.createElement('div')
  const root = createRoot(page)
  const show = (sportsStatus: WorkspaceSnapshot['sportsStatus']) =>
    act(() => {
      const workspace = {
        account: { id: 'lin', roles: ['student'] },
        sportsStatus,
        sports: { role: 'student' },
      }
      root.render(<SportsPanel workspace={workspace} />)
    })
  show('not-enrolled')
  expect(page.innerHTML).toBe('')
  show('available')
  expect(page.textContent).toContain('体育课程明细暂未提供。')
  const figures = [...page.querySelectorAll('.sport-figures b')].map(({ textContent }) => textContent)
  expect(figures).toEqual(['—', '—', '—', '—'])
})
