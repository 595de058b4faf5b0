/*
 * Checks how server data turns into what the screens show, without any server: dates, review
 * texts, targets, grade levels, memberships and notices. Most cases change one or two fields of a
 * small base object and compare only the parts of the view that depend on them. The language is
 * shared module state, so the test that switches it also switches it back.
 */
import { expect, test } from 'vitest'
import type { ExerciseRecord, NotificationProjection } from '../../../../contracts/sports'
import { setLanguage } from '../i18n'
import {
  formatLocal,
  mapActivityCertificationMembership,
  mapProgressTarget,
  mapServerNotification,
  mapServerRecord,
} from './mappers'
import { mapServerStudent } from './student'

test('a day stays its day west of Greenwich, an instant moves', () => {
  const zone = process.env.TZ
  // New York is four hours behind UTC in August, so 02:05 on the 9th becomes 22:05 on the 8th,
  // while the bare day must not move.
  process.env.TZ = 'America/New_York'
  expect(formatLocal('2026-08-09')).toBe('2026-08-09')
  expect(formatLocal('2026-08-09T02:05:00Z')).toBe('2026-08-08 22:05')
  process.env.TZ = zone
  expect([formatLocal(null), formatLocal('soon')]).toEqual(['', 'soon'])
})

/**
 * REVIEWED but without a currentReview, which is why the unchanged record reads as lacking a valid
 * review state.
 */
const record: ExerciseRecord = {
  id: 'r',
  enrollmentId: 'e',
  classSectionId: 's',
  sessionId: 'x',
  version: 1,
  status: 'REVIEWED',
  creditType: 'COURSE_RELATED',
  sportType: 'SWIMMING',
  businessDate: '2026-11-02',
  actualDurationSeconds: 5400,
}

test.each([
  [{ currentReview: { result: 'VALID' } }, '记录有效，当前未计入考核进度。'],
  [{ currentReview: { result: 'VALID' }, creditedDurationSeconds: 60 }, '记录有效，已计入运动时长。'],
  [{ currentReview: { result: 'INVALID', publicComment: '照片不符' } }, '未通过：照片不符'],
  [{ currentReview: { result: 'RETURNED' }, workflowStage: 'AWAITING_SUPPLEMENT' }, '等待补充材料。'],
  [{ status: 'SUBMITTED' }, '材料已受理，等待审核。'],
  [{}, '记录缺少有效审核状态。'],
] as const)('%o reads %s', (change, text) => {
  expect(mapServerRecord({ ...record, ...change }).teacherPublicFeedback).toBe(text)
})

test('credit is never made up, and the sport keeps its own name', () => {
  // The record lasted 5400 seconds, but nothing was credited, so the hours stay 0 and aren't
  // derived from the duration.
  const view = mapServerRecord(
    { ...record, recordOrigin: 'HISTORICAL' },
    { courseIdBySection: new Map([['s', 'c']]) },
  )
  expect(view).toMatchObject({ hours: 0, sportType: '游泳 · 历史补录', sportCode: 'swimming', courseId: 'c' })
  expect(mapServerRecord({ ...record, sportType: 'OTHER', sportName: '攀岩' })).toMatchObject({
    sportType: '攀岩',
    customSportName: '攀岩',
  })
})

// 7200 seconds are 2 hours. A missing general target leaves the total open, while a general target
// of 0 counts and gives 2 + 0. A null sent in the progress row reads as 0.
test.each([
  [{ courseTargetSeconds: 7200 }, null, { courseRequired: 2, generalRequired: null, total: null }],
  [{ courseTargetSeconds: 7200, generalTargetSeconds: 0 }, null, { generalRequired: 0, total: 2 }],
  [null, { courseRelated: { targetSeconds: null } }, { courseRequired: 0, generalRequired: null }],
  [null, null, { total: null, source: null }],
])('the targets %o and %o give %o', (target, row, rule) => {
  expect(mapProgressTarget(target, row as never)).toMatchObject(rule)
})

test.each([
  { gradeYear: 2024, level: 'sophomore' },
  { gradeYear: 2020, level: '' },
  { gradeYear: 0, level: '' },
])('a student of $gradeYear is a $level', ({ gradeYear, level }) => {
  // In 2025-2026 an entry in 2024 is the second year; 2020 and 0 fit no level and give an empty
  // one. The maximum of 3 in the profile comes out as 1.
  const semester = { id: 's', academicYear: '2025-2026' }
  const profile = { gradeYear, maximumActiveEnrollments: 3 }
  expect(mapServerStudent({ user: {} } as never, profile as never, semester)).toMatchObject({
    gradeLevel: level,
    maximumActiveEnrollments: 1,
  })
})

test('the latest revision counts, by number, and its words follow the language', () => {
  const application = {
    id: 'a',
    studentId: 'u',
    certificationType: 'SCHOOL_TEAM',
    organizationName: ' 校队 ',
    status: 'APPROVED',
  }
  const revision = (revisionNumber: number, courseSeconds: number) => ({
    id: `r${revisionNumber}`,
    applicationId: 'a',
    revisionNumber,
    courseSeconds,
    generalSeconds: 0,
  })
  const membership = (...revisions: ReturnType<typeof revision>[]) =>
    mapActivityCertificationMembership(application as never, revisions, 'u')
  // Compared as text, "10" would sort before "2". The 1000 seconds of revision 10 are 0.277…
  // hours, shown as 0.28.
  expect(membership(revision(2, 60), revision(10, 1000))).toMatchObject({
    organization: '校队',
    offset: '课程相关时长 0.28 小时',
    recognitionRevisionId: 'r10',
  })
  expect(membership(revision(1, 0))!.offset).toBe('未抵扣学时')
  expect(mapActivityCertificationMembership(application as never, [], 'somebody else')).toBeNull()

  // Mapped while the language is Chinese and read after the switch, so the texts can't have been
  // fixed at mapping time.
  const loadedInChinese = membership(revision(1, 7200))
  setLanguage('en')
  expect(loadedInChinese).toMatchObject({ status: 'Approved', offset: '2 course-related hour(s)' })
  setLanguage('zh')
})

test('a notice about material that is due soon is about the material; without a mark it is read', () => {
  // The title holds a word for material and one for a deadline, and the first decides. readAt is
  // absent here, which counts as read; only null means unread.
  const notice = { id: 'n', title: '材料即将截止', body: '' } as NotificationProjection
  expect(mapServerNotification(notice)).toMatchObject({ category: 'review', isUnread: false })
  expect(mapServerNotification({ ...notice, readAt: null }).isUnread).toBe(true)
})
