/*
 * Runs a table of raw values through validateDisplayName and checks the tidied name, or undefined
 * where a value is refused.
 */
import { expect, test } from 'vitest'
import { validateDisplayName } from './display-name'

test.each([
  ['  Ada   Lin ', 'Ada Lin'],
  ['Ａｄａ', 'Ada'],
  ['林雨时2', '林雨时2'],
  ['管理员', undefined],
  ['A d m i n', undefined],
  ['123', undefined],
  ['林\u200b雨时', undefined],
  ['x'.repeat(41), undefined],
  [null, undefined],
])('%j is the name %j', (value, name) => expect(validateDisplayName(value)?.name).toBe(name))
