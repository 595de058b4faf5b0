/*
 * Pins the Markdown dialect of renderHelpMarkdown, one pair of source and expected HTML per row.
 * The rows cover blocks, escaping, refused addresses and lines that merely look like a block, so a
 * changed pattern shows up as a changed string.
 */
import { expect, test } from 'vitest'
import { renderHelpMarkdown } from './help-markdown'

/**
 * Takes off the wrapper, so a row names just its blocks. Both patterns are anchored and leave the
 * inside alone.
 */
const render = (markdown: string) =>
  String(renderHelpMarkdown(markdown))
    .replace(/^<div class="help-markdown">/, '')
    .replace(/<\/div>$/, '')

test.each([
  ['## Title', '<h4>Title</h4>'],
  ['##### Title', '<p>##### Title</p>'],
  [' # Title', '<p># Title</p>'],
  ['```js\n<b>\n**a**', '<pre><code>&lt;b&gt;\n**a**</code></pre>'],
  ['- a\n1. b', '<ul><li>a</li></ul><ol><li>b</li></ol>'],
  [
    'words\r\nmore\n> quote\n> **on**',
    '<p>words<br>more</p><blockquote>quote<br><strong>on</strong></blockquote>',
  ],
  ['a\n\n***\nb', '<p>a</p><hr><p>b</p>'],
  ['<b>"bold"</b>', '<p>&lt;b&gt;&quot;bold&quot;&lt;/b&gt;</p>'],
  ['snake_case_name `a_b_c`', '<p>snake<em>case</em>name <code>a_b_c</code></p>'],
  ['[x](javascript:alert)', '<p>[x](javascript:alert)</p>'],
  ['[x](https://a b)', '<p>[x](https://a b)</p>'],
  ['[x](https://)', '<p>x</p>'],
  [
    '[x](https://a.example/"?q=1&r)',
    '<p><a href="https://a.example/%22?q=1&amp;r" target="_blank" rel="noopener noreferrer">x</a></p>',
  ],
  // Lines that look like a block but start none are read as words, and reading goes on.
  ['---abc\n- \n1. \n#### ', '<p>---abc</p><p>-</p><p>1.</p><p>####</p>'],
])('%j', (markdown, html) => expect(render(markdown)).toBe(html))
