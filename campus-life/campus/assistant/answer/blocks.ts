/** One piece of an answer. */
export type AnswerBlock =
  | { type: 'heading'; level: number; text: string }
  | { type: 'code'; language: string; text: string }
  /** The first row is the header. */
  | { type: 'table'; rows: string[][] }
  | { type: 'list'; ordered: boolean; items: string[] }
  | { type: 'quote'; text: string }
  | { type: 'paragraph'; text: string }

const FENCE = /^\s*```/
const HEADING = /^\s*(#{1,4})\s+(.+)$/
const ITEM = /^\s*([-*+]|\d+[.)])\s+(.+)$/
const QUOTE = /^\s*>\s?/
/**
 * What ends a paragraph. Unlike HEADING and ITEM it asks for no text after the marker.
 */
const OPENING = /^\s*(```|#{1,4}\s|>|[-*+]\s|\d+[.)]\s)/

/**
 * '|1|2|' gives '1' and '2': the outer bars go first, or they would add empty cells.
 */
const cellsOf = (line: string) =>
  line
    .trim()
    .replace(/^\|/, '')
    .replace(/\|$/, '')
    .split('|')
    .map((cell) => cell.trim())

/**
 * Needs the line below to tell a table from text with a bar in it. The divider's cell count isn't
 * compared with the header's.
 */
const isTable = (line: string, next: string | undefined) =>
  line.includes('|') && next !== undefined && cellsOf(next).every((cell) => /^:?-{3,}:?$/.test(cell))

/** Reads the little Markdown that answers are written in; whatever else they hold is plain text. */
export function parseAnswerBlocks(answer: string): AnswerBlock[] {
  const lines = answer.replace(/\r\n?/g, '\n').split('\n')
  const blocks: AnswerBlock[] = []
  // Index of the next unread line. Each branch below must move it on, or the loop never ends.
  let at = 0

  /** Takes the lines from here on that belong together. */
  function take(belongs: (line: string) => boolean) {
    const start = at
    while (at < lines.length && belongs(lines[at]!)) at += 1
    return lines.slice(start, at)
  }

  while (at < lines.length) {
    const line = lines[at]!
    const heading = HEADING.exec(line)
    const item = ITEM.exec(line)
    if (!line.trim()) at += 1
    else if (FENCE.test(line)) {
      at += 1
      const text = take((one) => !FENCE.test(one)).join('\n')
      // Steps over the closing fence; without one this only goes past the end, which the loop
      // takes as done.
      at += 1
      blocks.push({ type: 'code', language: line.replace(FENCE, '').trim().slice(0, 30), text })
    } else if (heading) {
      at += 1
      blocks.push({ type: 'heading', level: heading[1]!.length, text: heading[2]! })
    } else if (isTable(line, lines[at + 1])) {
      at += 2
      const rows = take((one) => one.includes('|') && one.trim() !== '')
      blocks.push({ type: 'table', rows: [line, ...rows].map(cellsOf) })
    } else if (item) {
      const ordered = /\d/.test(item[1]!)
      // Stops where numbers give way to bullets or the reverse, so '3. a', '4) b', '- c' gives two
      // lists.
      const items = take((one) => {
        const marker = ITEM.exec(one)?.[1]
        return marker !== undefined && /\d/.test(marker) === ordered
      })
      blocks.push({ type: 'list', ordered, items: items.map((one) => ITEM.exec(one)![2]!) })
    } else if (QUOTE.test(line)) {
      const quoted = take((one) => QUOTE.test(one))
      blocks.push({ type: 'quote', text: quoted.map((one) => one.replace(QUOTE, '')).join('\n') })
    } else {
      // Taken without a test: '- ' alone matches OPENING but not ITEM, so take would return
      // nothing and the loop would stand still.
      at += 1
      // at still points to this line while it is tested, so lines[at + 1] is the one below.
      const more = take((one) => one.trim() !== '' && !OPENING.test(one) && !isTable(one, lines[at + 1]))
      blocks.push({ type: 'paragraph', text: [line, ...more].join('\n') })
    }
  }
  return blocks
}
