/**
 * Draws a 600 by 780 SVG cover out of text alone. The title loses its mail prefixes, is reduced to
 * its Chinese part where it has two languages, and is wrapped into at most five lines, whose
 * number decides font size and position. Text is escaped only when it enters the markup, so the
 * steps before count real characters.
 */
const PALETTES = [
  { ground: '#e5f0e9', ink: '#244f42', accent: '#bed8ca' },
  { ground: '#e6edf3', ink: '#294c60', accent: '#c1d5e2' },
  { ground: '#f2ebdf', ink: '#625139', accent: '#e1d2b6' },
] as const

/**
 * Measured in font sizes: 9.2 at size 56 is about 515 units, which fits beside the left margin of
 * 48.
 */
const LINE_WIDTH = 9.2
const LAST_LINE = 5

/** A cover drawn from the title, as a data URL. The same key always gets the same colours. */
export function createActivityTextCover(title: string, key = '', kicker = '', subtitle = ''): string {
  const { ground, ink, accent } = PALETTES[colourOf(key)]!
  const lines = wrap(chinesePart(cleanTitle(title)))
  const size = lines.length === 5 ? 44 : lines.length === 4 ? 49 : 56
  const gap = size * 1.4
  // Centres the baselines on 340: three lines at size 56 are 78.4 apart and stand at 261.6, 340
  // and 418.4.
  const top = 340 - ((lines.length - 1) * gap) / 2
  const rows = lines.map((line, index) => `<tspan x="48" dy="${index ? gap : 0}">${asText(line)}</tspan>`)
  const svg = [
    '<svg xmlns="http://www.w3.org/2000/svg" width="600" height="780" viewBox="0 0 600 780" font-family="sans-serif">',
    `<rect width="600" height="780" fill="${ground}"/>`,
    `<circle cx="580" cy="45" r="150" fill="${accent}" opacity=".48"/>`,
    `<path d="M48 90h64" stroke="${ink}" stroke-width="7"/>`,
    `<text x="48" y="145" fill="${ink}" opacity=".7" font-size="20" letter-spacing="3">${asText(kicker || '校园活动')}</text>`,
    `<text x="48" y="${top}" fill="${ink}" font-size="${size}" font-weight="700">${rows.join('')}</text>`,
    subtitle &&
      `<text x="48" y="605" fill="${ink}" opacity=".75" font-size="24">${asText(subtitle.slice(0, 20))}</text>`,
    `<path d="M48 691h504" stroke="${ink}" opacity=".25"/>`,
    `<text x="48" y="728" fill="${ink}" opacity=".6" font-size="17" letter-spacing="3">CAMPUS LIFE</text>`,
    '</svg>',
  ]
  return `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg.join(''))}`
}

/**
 * Adds up character codes, so "ab" gives 195 and palette 0. An empty key gives 0 as well.
 */
const colourOf = (key: string) =>
  [...key].reduce((sum, character) => sum + character.charCodeAt(0), 0) % PALETTES.length

const PREFIX = /^(?:re|fwd?|invitation|invite|screening|event|notice|通知|邀请函|活动邀请)\s*[:：|｜-]\s*/i

/** Mail subjects come with prefixes and routing words that don't belong on a cover. */
function cleanTitle(title: string) {
  let text = title.trim()
  // Prefixes pile up, as in "Re: Fwd: 通知：", so they are taken off until none is left. The
  // separator is required, which leaves a title like "Event Horizon" alone.
  while (PREFIX.test(text)) text = text.replace(PREFIX, '')
  return (
    text
      .replace(/^screening\s*(?=[《「])/i, '')
      .replace(/\s*\/\/\s*\[?event.*$/is, '')
      .trim() || '校园活动'
  )
}

/** Titles written in both languages keep their Chinese. */
function chinesePart(title: string) {
  if (/^[a-z]/i.test(title)) return title
  // "春季音乐会 Spring Concert" becomes "春季音乐会". With fewer than four Chinese characters the part would
  // say too little, and the whole title stays.
  const part = /^.*[\u3400-\u9fff][！。？）》」】]?(?=\s+[a-z])/is.exec(title)?.[0]
  return part && (part.match(/[\u3400-\u9fff]/g)?.length ?? 0) >= 4 ? part : title
}

/**
 * Characters up to 0xff count 0.52 and others 1, so a line holds nine Chinese characters or
 * seventeen Latin letters. Breaks may fall inside a word.
 */
function wrap(text: string) {
  const lines: string[] = []
  let line = ''
  let width = 0
  for (const character of text.slice(0, 240)) {
    const step = character.codePointAt(0)! <= 0xff ? 0.52 : 1
    if (line && width + step > LINE_WIDTH) {
      lines.push(line.trim())
      line = ''
      width = 0
    }
    line += character
    width += step
  }
  if (line.trim()) lines.push(line.trim())
  if (lines.length <= LAST_LINE) return lines
  // The fifth line gives up its last character to make room for the ellipsis.
  return [...lines.slice(0, LAST_LINE - 1), `${lines[LAST_LINE - 1]!.slice(0, -1)}…`]
}

const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&apos;',
}

/** Cutting may leave half of an emoji, which no URL can carry; images don't load with control characters. */
const asText = (text: string) =>
  text
    .replace(/\p{Surrogate}/gu, '')
    .replace(/\p{Control}/gu, ' ')
    .replace(/[&<>"']/g, (character) => ENTITIES[character]!)
