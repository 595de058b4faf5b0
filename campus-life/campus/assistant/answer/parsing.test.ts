/*
 * Pins down how answers are parsed: lines into blocks, a line into pieces, and a link into a
 * target or undefined. The whole result is compared each time, so an extra block or a lost line
 * break fails too.
 */
import { expect, test } from 'vitest'
import { parseAnswerBlocks } from './blocks'
import { parseInline, safeAnswerLink } from './inline'

const heading = (level: number, text: string) => ({ type: 'heading', level, text })
const paragraph = (text: string) => ({ type: 'paragraph', text })
const list = (ordered: boolean, ...items: string[]) => ({ type: 'list', ordered, items })
const table = (...rows: string[][]) => ({ type: 'table', rows })

// In the first case '#b' has no space after its sign and five signs are too many, so both lines
// stay one paragraph.
test.each([
  ['five signs are no heading', '##### a\n#b\n\n#### c', [paragraph('##### a\n#b'), heading(4, 'c')]],
  ['a table needs its line', 'a|b\n:---|---:\n|1|2|\nend', [table(['a', 'b'], ['1', '2']), paragraph('end')]],
  ['two hyphens are too few', 'a|b\n---|--', [paragraph('a|b\n---|--')]],
  ['a table ends a paragraph', 'so\n|a|\n|---|', [paragraph('so'), table(['a'])]],
  ['kinds of lists stay apart', '3. a\n4) b\n- c', [list(true, 'a', 'b'), list(false, 'c')]],
  ['a quote keeps its lines', '> a\r\n>b', [{ type: 'quote', text: 'a\nb' }]],
  [
    'an open fence takes the rest',
    'x\n```js\n# a\n\n',
    [paragraph('x'), { type: 'code', language: 'js', text: '# a\n\n' }],
  ],
])('%s', (_, answer, blocks) => {
  expect(parseAnswerBlocks(answer)).toEqual(blocks)
})

// The bold mark begins first and takes '[1]' with it. A space in the target keeps [d] from being a
// link, and '**e' is never closed, so both end in the last text piece.
test('marks within a line do not nest', () => {
  expect(parseInline('**a[1]** `**b**` [c](/v2) [2] [d](/v2 x) **e')).toEqual([
    { type: 'bold', text: 'a[1]' },
    { type: 'text', text: ' ' },
    { type: 'code', text: '**b**' },
    { type: 'text', text: ' ' },
    { type: 'link', text: 'c', target: '/v2' },
    { type: 'text', text: ' ' },
    { type: 'citation', text: '[2]', number: 2 },
    { type: 'text', text: ' [d](/v2 x) **e' },
  ])
})

// The host comes back in lower case because the result is the parsed href; '//…' can't be parsed
// without a base.
test.each([
  ['/v2/me?tab=timetable', '/v2/me?tab=timetable'],
  ['/v2?a', '/v2?a'],
  ['/v2x', undefined],
  ['/v2/\\elsewhere.example', undefined],
  ['//elsewhere.example', undefined],
  ['https://Kolu.example/a', 'https://kolu.example/a'],
  ['https://user@kolu.example/', undefined],
  ['http://kolu.example/', undefined],
  ['javascript:alert(1)', undefined],
])('%s leads to %s', (link, target) => {
  expect(safeAnswerLink(link)).toBe(target)
})
