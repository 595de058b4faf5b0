/*
 * Checks the rules for reviews and notices with tables of input and expected output. The cases
 * cover how a reason is read from a record, which stage a record has reached, what kind a notice
 * gets, how a result is worded and how the time left during maintenance is shown. The cases share
 * no changing state, so they can run in any order.
 */
import { describe, expect, test } from 'vitest'
import { notificationText } from './notification-text'
import {
  classifyStudentNotice,
  formatRemainingTime,
  maintenanceTimingPresentation,
  matchExactPublicReason,
  REVIEW_STAGES,
  resolveMaintenanceTiming,
  resolvePublicReasonModel,
  reviewStageFromRecord,
} from './v81-review'

// Spaces around the text don't matter, but case and punctuation do: the code in lower case and the
// Chinese phrase with a full stop find nothing.
test.each([
  [' SESSION_MISMATCH ', 'EvidenceDoesNotMatchSession'],
  ['session_mismatch', undefined],
  ['Unclear evidence', 'UnclearEvidence'],
  ['unclear evidence', undefined],
  ['材料不清晰。', undefined],
])('%j names the reason %s', (text, id) => expect(matchExactPublicReason(text)?.id).toBe(id))

// Models are compared with toMatchObject, so a field that a case leaves out isn't checked. In the
// fourth case the overdue phrase in the feedback outweighs a known code. In the last, the deadline
// code is neither the overdue phrase nor a teacher's reason, so just the free words remain, as a
// note.
test.each([
  {
    name: 'a reason with a remark below it',
    record: { reviewPublicComment: '材料不清晰\r\n请重新拍摄' },
    model: { kind: 'teacher', reason: { id: 'UnclearEvidence' }, publicNote: '请重新拍摄' },
  },
  {
    name: 'a code with the comment as its note',
    record: { reviewReasonCode: 'INCONSISTENT_EVIDENCE', reviewPublicComment: '时间对不上' },
    model: { kind: 'teacher', publicNote: '时间对不上' },
  },
  {
    name: 'a comment that only repeats the reason',
    record: { reviewReasonCode: 'INCONSISTENT_EVIDENCE', reviewPublicComment: '材料信息矛盾' },
    model: { kind: 'teacher', publicNote: null },
  },
  {
    name: 'a missed deadline, whatever else is said',
    record: { reviewReasonCode: 'UNCLEAR_EVIDENCE', teacherPublicFeedback: '补证逾期' },
    model: { kind: 'systemOverdue' },
  },
  {
    name: 'free words, which are no reason',
    record: { reviewReasonCode: 'SUPPLEMENT_DEADLINE_MISSED', teacherPublicFeedback: '请找我谈谈' },
    model: { kind: 'unavailable', publicNote: '请找我谈谈' },
  },
])('shows $name', ({ record, model }) => expect(resolvePublicReasonModel(record)).toMatchObject(model))

// The version '2' is text and still counts as more than 1. 'DONE' isn't a known workflow stage, so
// the result decides there, and 'valid' works in lower case because results are put in upper case
// first.
test.each([
  [{ workflowStage: 'PENDING_TEACHER', materialVersion: '2' }, 'SupplementReceivedPendingTeacherReview'],
  [{ workflowStage: 'PENDING_TEACHER', materialVersion: 1 }, 'PendingTeacherReview'],
  [{ workflowStage: 'DONE', reviewResult: 'INVALID' }, 'Invalid'],
  [{ reviewResult: 'valid', hours: 0 }, 'ValidNotCredited'],
  [{ reviewResult: 'valid', hours: 0.5 }, 'ValidCredited'],
  [undefined, 'StageUnavailable'],
] as const)('%o stands at %s', (record, stage) => {
  // Compared by identity: the entry of REVIEW_STAGES itself must come back, not a copy.
  expect(reviewStageFromRecord(record)).toBe(REVIEW_STAGES[stage])
})

describe('notices', () => {
  // Null stands for a notice that students don't see.
  const kindOf = (title: string, message: string, rest = {}) =>
    classifyStudentNotice({ title, message, ...rest })?.kind ?? null

  // The second row would be a review through 有效, yet 分数 hides it, even though the sentence denies
  // it. '12 points' hides the third in spite of its minutes, while 'scoreboard' passes because
  // 'score' must be a whole word. '请在截止前补充材料' shows both routes: by its words a deadline, by its
  // target a review.
  test.each([
    ['成绩已发布', '请查看。', {}, null],
    ['进度有更新', '有效运动时长已累计，不含分数。', {}, null],
    ['Progress', 'You have 12 points, 40 minutes left', {}, null],
    ['Progress', 'A scoreboard of minutes', {}, 'progress'],
    ['记录', '已更新', { targetType: 'final_grade' }, null],
    ['服务恢复', '请补充材料', {}, 'maintenance'],
    ['请在截止前补充材料', '材料', {}, 'deadline'],
    ['请在截止前补充材料', '材料', { targetType: 'Exercise_Record' }, 'review'],
    ['Evidence is invalid', 'See the record', {}, 'review'],
    ['你好', '天气不错', {}, null],
    ['', '请补充材料', {}, null],
  ])('%s: %s %o is %s', (title, message, rest, kind) => expect(kindOf(title, message, rest)).toBe(kind))

  test('an application leads to the exemptions only if it speaks of one', () => {
    const opens = (message: string) =>
      classifyStudentNotice({ title: '申请', message, targetType: 'application' })?.opensExemption
    // Both messages have the same target; 免测 in the first makes the difference.
    expect(opens('免测申请已受理')).toBe(true)
    expect(opens('申请已受理')).toBe(false)
  })

  // With no reason and an empty comment nothing is left to say below the heading, so the first
  // case expects the heading twice.
  const facts = { version: 1, stage: 'VALID', reasonCode: null, publicComment: '' }
  test.each([
    [facts, { title: '运动记录有效', message: '运动记录有效' }],
    [
      { ...facts, stage: 'INVALID', reasonCode: 'SESSION_MISMATCH', publicComment: '地点不同' },
      { title: '运动记录无效', message: '材料与本次运动不符\n地点不同' },
    ],
    [
      { ...facts, reasonCode: undefined },
      { title: 'T', message: 'M' },
    ],
    [
      { ...facts, version: 2 },
      { title: 'T', message: 'M' },
    ],
  ])('the result %o reads %o', (reviewContent, text) => {
    // 'T' and 'M' are the notice's own words; getting them back shows that the facts were turned
    // down. That happens for an undefined reason code and for version 2.
    const notice = { title: 'T', message: 'M', notificationType: 'EXERCISE_RECORD_RESULT', reviewContent }
    expect(notificationText(notice, (zh) => zh)).toEqual(text)
  })
})

describe('time for evidence during maintenance', () => {
  // Part of a minute counts as a whole one: 61 seconds make 2 minutes, and 7141 seconds make 120
  // minutes, which read as 2 hours with no minutes behind them. A value that isn't a number reads
  // as zero.
  test.each([
    ['no number', '0分钟', '0m'],
    [1, '1分钟', '1m'],
    [61, '2分钟', '2m'],
    [3600, '1小时', '1h'],
    [3601, '1小时1分钟', '1h 1m'],
    [7141, '2小时', '2h'],
  ])('%s seconds are %s', (seconds, chinese, english) => {
    expect([formatRemainingTime(seconds, false), formatRemainingTime(seconds, true)]).toEqual([
      chinese,
      english,
    ])
  })

  test('only what the server paused is shown as paused', () => {
    const todo = (paused: boolean, expired: boolean, remainingSeconds: number) => ({
      paused,
      expired,
      remainingSeconds,
    })
    // Just the first entry can be used, and its 600 seconds are the 10 minutes expected below. The
    // others have expired, aren't paused or have a fraction of a second.
    const todos = [
      todo(true, false, 600),
      todo(true, true, 300),
      todo(false, false, 100),
      todo(true, false, 12.5),
    ]
    const timing = resolveMaintenanceTiming({ mode: 'maintenance' }, todos)
    expect(maintenanceTimingPresentation(timing, false)?.remainingTime).toBe('剩余时间（服务器确认）：10分钟')
    // Without the first entry no usable time is left. The mode is accepted in upper case as well.
    expect(resolveMaintenanceTiming({ mode: 'MAINTENANCE' }, todos.slice(1))).toEqual({ kind: 'unavailable' })
    // Outside maintenance nothing is shown, even though paused entries are present.
    expect(
      maintenanceTimingPresentation(resolveMaintenanceTiming({ mode: 'NORMAL' }, todos), false),
    ).toBeNull()
  })
})
