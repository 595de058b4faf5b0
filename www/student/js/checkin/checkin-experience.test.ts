// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import {
  durationProgress,
  exerciseProgressHtml,
  fieldScrollDelta,
  refreshExerciseProgress,
  sheetSnap,
  submitButtonContent,
  uploadPresentation,
} from './checkin-experience'

const minute = 60_000

// Only the fields named in a row are compared. At 59 minutes, 3600 - 3540 leaves exactly 60
// seconds, which already counts as near the end; a minimum of 0 counts as unknown, so nothing is
// reached.
test.each([
  { minutes: 15, minimum: 30, maximum: 3600, expected: { ratio: 0.5, reached: false, nearEnd: false } },
  { minutes: 30, minimum: 30, maximum: null, expected: { ratio: 1, reached: true, remaining: null } },
  { minutes: 59, minimum: 30, maximum: 3600, expected: { reached: true, nearEnd: true, remaining: 60 } },
  { minutes: 40, minimum: 0, maximum: 3600, expected: { known: false, ratio: null, reached: false } },
])('$minutes of $minimum minutes', ({ minutes, minimum, maximum, expected }) => {
  expect(durationProgress(minutes * minute, minimum, maximum)).toMatchObject(expected)
})

// Drawn at 10 of 20 minutes, the arc starts unreached. Of the three refreshes only the one at 20
// crosses over; 21 finds the mark already set. The listener sits on the document, so the event has
// to bubble.
test('the arc tells once that the least time is reached, and its runner moves along', () => {
  document.body.innerHTML = String(exerciseProgressHtml(10 * minute, 20, 3600))
  let milestones = 0
  document.addEventListener('checkin-milestone', () => {
    milestones += 1
  })
  for (const minutes of [15, 20, 21]) refreshExerciseProgress(document, minutes * minute, 20, 3600)
  expect(milestones).toBe(1)
  const runner = document.querySelector<SVGElement>('.me')!
  expect(runner.style.getPropertyValue('--at')).toBe('100%')
  expect(document.querySelector('[data-goal-caption]')!.textContent).toBe('已达最低时长')
})

// 99.7 is cut to 99, not rounded to 100.
test.each([
  [{ phase: 'UPLOADING', percent: 99.7 }, '上传凭证 99%'],
  [{ phase: 'UPLOADING', percent: null }, '正在准备凭证'],
  [{ phase: 'PROCESSING' }, '正在确认凭证'],
  [undefined, '正在准备凭证'],
] as const)('an upload at %j says %s', (progress, label) => {
  expect(uploadPresentation(progress).label).toBe(label)
})

// With no drafts none can have failed, so an error offers to retry the submission, not the upload.
test('the submit button says what a press does now', () => {
  const ui = { drafts: [], mediaNotice: null, finish: { submitting: false } }
  const failed = { submitting: false, error: { title: '' } as never }
  const says = (state: Parameters<typeof submitButtonContent>[0]) => {
    document.body.innerHTML = String(submitButtonContent(state))
    return document.body.textContent
  }
  expect(says(ui)).toBe('提交打卡')
  expect(says({ ...ui, finish: failed })).toBe('重试提交')
  expect(says({ ...ui, finish: { submitting: true }, uploadProgress: { phase: 'SUBMITTING' } })).toBe(
    '正在提交记录',
  )
})

// The window runs from 100 to 600 with an inset of 20. The tall field would need 820 to show its
// end, but stops at 80, where its top meets the inset.
test.each([
  { name: 'hidden above', field: [40, 90], delta: -80 },
  { name: 'hidden below', field: [560, 660], delta: 80 },
  { name: 'taller than the window', field: [200, 1400], delta: 80 },
  { name: 'in sight', field: [200, 400], delta: 0 },
])('a field $name moves by $delta', ({ field: [top = 0, bottom = 0], delta }) => {
  expect(fieldScrollDelta({ top, bottom }, { top: 100, bottom: 600 })).toBe(delta)
})

// The sheet is 400 high, so dragging closes it beyond 120 px.
test.each([
  [124, 0, 'closed'],
  [10, 0.8, 'closed'],
  [-46, 0, 'expanded'],
  [-30, 0, 'rest'],
])('a sheet that is dragged by %s px at %s px/ms: %s', (delta, velocity, snap) => {
  expect(sheetSnap(400, delta, velocity)).toBe(snap)
})
