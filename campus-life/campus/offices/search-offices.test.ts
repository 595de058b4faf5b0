/*
 * Checks the office search against the shared table: wide letters, several words, phone numbers
 * and categories.
 */
import { expect, test } from 'vitest'
import { searchServiceOffices } from './search-offices'

test.each([
  ['', undefined, 7],
  ['  ', '图书馆', ['lrc']],
  ['ＶＰＮ', undefined, ['itsc']],
  ['T8 账号', undefined, ['itsc']],
  ['T8 图书', undefined, []],
  ['考试', undefined, ['ar']],
  ['考试', '图书馆', []],
  ['5550108', undefined, ['mheo']],
  ['一期 V25-103；二期 D3-B101（电话：0199-5550108）', undefined, ['mheo']],
  ['0199', undefined, 7],
])('"%s" in %s finds %j', (text, category, expected) => {
  const found = searchServiceOffices(text, category).map(({ id }) => id)
  // A number in the rows stands for how many offices are found, a list for their ids in order.
  expect(typeof expected === 'number' ? found.length : found).toEqual(expected)
})
