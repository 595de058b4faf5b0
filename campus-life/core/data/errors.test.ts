/*
 * Checks that messageOf shows an API error's own words, nothing for an abort, and the fallback for
 * native errors, an empty message or a thrown string.
 */
import { expect, test } from 'vitest'
import { CampusApiError, messageOf } from './errors'

test.each([
  { error: new CampusApiError(409, '内容已被更新。'), shown: '内容已被更新。' },
  { error: new TypeError('Failed to fetch'), shown: '读取失败。' },
  { error: new SyntaxError('Unexpected end of JSON input'), shown: '读取失败。' },
  { error: new DOMException('Session changed', 'AbortError'), shown: '' },
  { error: new Error(''), shown: '读取失败。' },
  { error: 'no error at all', shown: '读取失败。' },
])('of "$error" people read "$shown"', ({ error, shown }) => {
  expect(messageOf(error, '读取失败。')).toBe(shown)
})
