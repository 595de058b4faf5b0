// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { attachmentSize, deadlineStatus } from './deadline-detail'

const school = { title: 'Essay', source: 'tessaly' }
const verified = { ...school, schoolSubmissionVerified: true }

// The cases set competing flags to pin the order of the branches: the school's submission wins
// over one's own mark, and one's own mark over an item that is no longer returned.
test.each([
  [
    'an unverified one is never called submitted',
    { ...school, schoolCompleted: true },
    '提交情况暂未核对，请以Tessaly为准',
  ],
  ['submitted at school', { ...verified, schoolCompleted: true, done: true }, '学校已提交'],
  ['marked by oneself', { ...verified, done: true, schoolNotReturned: true }, '本人已标记完成'],
  ['gone from the platform', { ...verified, schoolNotReturned: true }, '学校当前未再返回，请核对'],
  ['open at school', verified, '学校尚未提交'],
  ['one of my own', { title: 'Read' }, '待完成'],
])('%s', (_, item, status) => expect(deadlineStatus(item)).toBe(status))

// 1536 / 1024 = 1.5, so kilobytes are added; 900 is below 1024 and stays in bytes alone.
test.each([
  [1536, '1,536 字节（1.5 KB） · application/pdf'],
  [900, '900 字节 · application/pdf'],
  [null, '大小未提供 · application/pdf'],
])('%s bytes', (size, text) => {
  expect(attachmentSize({ id: '1', name: 'a.pdf', size, mime: 'application/pdf' })).toBe(text)
})
