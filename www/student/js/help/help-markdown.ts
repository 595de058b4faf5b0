/** A small part of Markdown for help articles: everything that isn't a known mark reaches the page as text. */

import { type Content, html, type Markup } from '../markup'

/**
 * Matches run from left to right without overlap, so marks between backticks are consumed with the
 * code and stay as written. An address needs http, https or mailto to count as a link at all.
 */
const span =
  /`([^`]+)`|\*\*([^*]+)\*\*|__([^_]+)__|\[([^\]]+)\]\(((?:https?:\/\/|mailto:)[^\s)]*)\)|\*([^*]+)\*|_([^_]+)_/g

function inline(text: string) {
  const parts: Content[] = []
  let end = 0
  for (const found of text.matchAll(span)) {
    // A group that matched holds at least one character, so a truthy test tells which mark was
    // found.
    const [whole, code, stars, lines, label, address, star, line] = found
    parts.push(text.slice(end, found.index))
    if (code) parts.push(html`<code>${code}</code>`)
    else if (stars || lines) parts.push(html`<strong>${stars || lines}</strong>`)
    else if (label) parts.push(link(label, address!))
    else parts.push(html`<em>${star || line}</em>`)
    end = found.index + whole.length
  }
  return html`${parts}${text.slice(end)}`
}

function link(label: string, address: string) {
  try {
    const { href, protocol } = new URL(address)
    if (!['http:', 'https:', 'mailto:'].includes(protocol)) return label
    return html`<a href="${href}" target="_blank" rel="noopener noreferrer">${label}</a>`
  } catch {
    return label
  }
}

const byLine = (lines: Markup[]) => lines.map((line, index) => [index > 0 && html`<br>`, line])

const fence = /^```/
const heading = /^(#{1,4})\s+(\S.*)$/
const rule = /^\s*(-{3,}|\*{3,})\s*$/
const quote = /^\s*> ?/
/**
 * The lookahead demands a word after the mark, so a bare "- " is read as a paragraph.
 */
const lists = { ul: /^\s*[-*+]\s+(?=\S)/, ol: /^\s*\d+\.\s+(?=\S)/ }
/** Wider than the blocks themselves, so a paragraph always takes its first line, whatever that looks like. */
const endsParagraph = /^\s*$|^```|^#{1,4}\s|^\s*([-*+]|\d+\.)\s|^\s*(>|-{3}|\*{3})/

export function renderHelpMarkdown(markdown: string | null | undefined) {
  const lines = (markdown ?? '').replaceAll('\r\n', '\n').split('\n')
  const blocks: Markup[] = []
  let at = 0

  /** The following lines, as long as they belong. */
  function take(belongs: (line: string) => boolean) {
    const start = at
    while (at < lines.length && belongs(lines[at]!)) at += 1
    return lines.slice(start, at)
  }

  // Every branch has to move on by at least one line, or the loop wouldn't end. Quotes and lists
  // leave that to take, whose test is the one that chose the branch.
  while (at < lines.length) {
    const line = lines[at]!
    const title = heading.exec(line)
    const list = (['ul', 'ol'] as const).find((kind) => lists[kind].test(line))

    if (!line.trim()) at += 1
    else if (fence.test(line)) {
      at += 1
      const code = take((next) => !fence.test(next))
      // Steps over the closing fence. An unclosed block runs to the end and leaves the position
      // one past the length, which the loop condition accepts.
      at += 1
      blocks.push(html`<pre><code>${code.join('\n')}</code></pre>`)
    } else if (title) {
      at += 1
      // One mark gives h3 and four give h6, the lowest level in HTML.
      const level = title[1]!.length + 2
      blocks.push(html`<h${level}>${inline(title[2]!.trim())}</h${level}>`)
    } else if (rule.test(line)) {
      at += 1
      blocks.push(html`<hr>`)
    } else if (quote.test(line)) {
      const said = take((next) => quote.test(next)).map((next) => inline(next.replace(quote, '')))
      blocks.push(html`<blockquote>${byLine(said)}</blockquote>`)
    } else if (list) {
      const items = take((next) => lists[list].test(next))
      const entries = items.map((item) => html`<li>${inline(item.replace(lists[list], '').trim())}</li>`)
      blocks.push(html`<${list}>${entries}</${list}>`)
    } else {
      at += 1
      // The first line is taken untested: a bare "- " matches endsParagraph, so testing it would
      // yield an empty paragraph.
      const text = [line, ...take((next) => !endsParagraph.test(next))]
      blocks.push(html`<p>${byLine(text.map((part) => inline(part.trim())))}</p>`)
    }
  }
  return html`<div class="help-markdown">${blocks}</div>`
}
