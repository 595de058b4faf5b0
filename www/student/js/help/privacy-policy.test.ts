/*
 * Checks how parsePolicy cuts a policy into sections and which paragraphs isNumberedHeading
 * accepts. The fallback title is expected in Chinese, so the rows rely on that language being
 * active.
 */
import { expect, test } from 'vitest'
import { isNumberedHeading, parsePolicy } from './privacy-policy'

/**
 * Puts each title before its paragraphs, so a row reads like the document.
 */
const shape = (markdown?: string) =>
  parsePolicy(markdown).map(({ title, paragraphs }) => [title, ...paragraphs])

test.each([
  { name: 'nothing', markdown: undefined, expected: [['KOLU Sports 用户隐私政策']] },
  {
    name: 'title, scope and clauses',
    markdown: '# Policy \r\nValid now.\n\n## 1 Data\n### 1.1 Camera\n- **only** then\n# late',
    expected: [
      ['Policy', 'Valid now.'],
      ['1 Data', '1.1 Camera', '- **only** then', '# late'],
    ],
  },
  {
    name: 'a heading without words',
    markdown: '## Empty\n## Full\ntext',
    expected: [['KOLU Sports 用户隐私政策'], ['Full', 'text']],
  },
])('a policy of $name', ({ markdown, expected }) => {
  expect(shape(markdown)).toEqual(expected)
})

test('clauses have short numbers', () => {
  // The last entry has a valid number but no words after it.
  expect(['2.1 Camera', '12.10 More', '100.1 No', '2.100 No', '2.1'].map(isNumberedHeading)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ])
})
