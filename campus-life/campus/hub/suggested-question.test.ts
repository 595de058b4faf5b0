// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { suggestedAssistantQuestion } from './suggested-question'

// The times sit on the edges: 10:59 still gets the morning's question, 11:00 already the next one.
test.each([
  ['00:00', '今天接下来的课程'],
  ['10:59', '今天接下来的课程'],
  ['11:00', '中午'],
  ['14:00', '校园活动'],
  ['18:00', '明天的课程'],
])('at %s in UTC+8 it suggests %s', (time, words) => {
  expect(suggestedAssistantQuestion(Date.parse(`2026-10-14T${time}:00+08:00`))).toContain(words)
})
