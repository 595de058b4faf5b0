/*
 * Pins the exact words that a record shows for durations, review results, names and evidence
 * counts. The builder makes a record that is merely submitted, and a case overrides just the
 * fields it is about. The language is shared state: expectations are in Chinese until a test
 * switches to English.
 */
import { afterEach, expect, test } from 'vitest'
import type { ExerciseRecordView } from '../api'
import { setLanguage } from '../i18n'
import {
  durationDetail,
  proofDisplayName,
  proofDuration,
  proofSummaryText,
  publicNote,
  recordSportName,
  reviewStatus,
} from './record-texts'

// Two tests end in English; without this reset the choice would leak into the tests after them.
afterEach(() => setLanguage('zh'))

/**
 * The cast lets the fields not listed here stay undefined.
 */
const record = (further: Partial<ExerciseRecordView>) =>
  ({
    serverStatus: 'SUBMITTED',
    reviewResult: null,
    workflowStage: null,
    hours: 0,
    taskTitle: '',
    sportType: '',
    proofSummary: '凭证已提交',
    proofPhotoCount: 0,
    proofVideoCount: 0,
    ...further,
  }) as ExerciseRecordView

test('durations leave out what is nothing, but never everything', () => {
  // 3600 drops its empty minutes and seconds, while 0 keeps its minutes so that the text is not
  // blank.
  expect([undefined, 0, 59, 60, 3600, 3725].map(durationDetail)).toEqual([
    '未提供',
    '0分钟',
    '59秒',
    '1分钟',
    '1小时',
    '1小时2分钟5秒',
  ])
  // Rounding comes before the split: 59.6 becomes 60, hence one minute and zero seconds. Here the
  // zero seconds stay.
  expect([null, 9.4, 59.6, 75].map(proofDuration)).toEqual(['', '9秒', '1分0秒', '1分15秒'])
  setLanguage('en')
  expect(durationDetail(3725)).toBe('1h2m5s')
})

// The rejection has hours of 1 to show that credit plays no part once the result is INVALID.
test.each<[string, Partial<ExerciseRecordView>, string, string]>([
  ['a comment', { reviewResult: 'VALID', reviewPublicComment: '很好', hours: 1 }, '有效 · 已计入', '很好'],
  ['a reason', { reviewResult: 'INVALID', reviewReasonCode: 'UNCLEAR_EVIDENCE' }, '无效', '材料不清晰'],
  ['a missed deadline', { reviewResult: 'PROOF_OVERDUE_INVALID' }, '无效', '补证逾期'],
  ['no credit', { reviewResult: 'VALID' }, '有效 · 未计入', '记录有效，当前未计入考核进度。'],
  ['a rejection', { reviewResult: 'INVALID', hours: 1 }, '无效', '记录未通过审核。'],
  ['a request', { workflowStage: 'AWAITING_SUPPLEMENT' }, '待补证', '等待补充材料。'],
  ['a wait', { workflowStage: 'PENDING_AI' }, '待 AI 检查', '材料已受理，等待审核。'],
  ['nothing known', { serverStatus: 'REVIEWED' }, '审核阶段暂不可用', '记录缺少有效审核状态。'],
])('the review says %s', (_what, review, status, note) => {
  const reviewed = record(review)
  expect([reviewStatus(reviewed).text, publicNote(reviewed)]).toEqual([status, note])
})

test('names of ours follow the language; those that people gave stay', () => {
  setLanguage('en')
  // The third name is not in the catalog, the fourth has a suffix that defeats the exact match,
  // and the blank one falls back to the task title, which is blank as well.
  const names = ['羽毛球', 'table_tennis', '攀岩', '羽毛球 · 历史补录', ' ']
  expect(names.map((sportType) => recordSportName(record({ sportType })))).toEqual([
    'Badminton',
    'Table tennis',
    '攀岩',
    '羽毛球 · 历史补录',
    'Exercise check-in',
  ])
  const proof = { type: 'video', durationSeconds: null } as const
  expect(proofDisplayName({ ...proof, source: 'media:1', fileName: '运动视频 2' })).toBe('Exercise video 2')
  // The same file name stays untranslated when the source does not begin with 'media:'.
  expect(proofDisplayName({ ...proof, source: 'data:', fileName: '运动视频 2' })).toBe('运动视频 2')
  expect(proofSummaryText(record({ proofPhotoCount: 1, proofVideoCount: 2 }))).toBe('1 photo, 2 videos')
  expect(proofSummaryText(record({}))).toBe('凭证已提交')
})
