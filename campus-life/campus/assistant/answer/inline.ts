export type InlinePiece =
  | { type: 'text' | 'bold' | 'code'; text: string }
  | { type: 'link'; text: string; target: string }
  | { type: 'citation'; text: string; number: number }

// Bold, code, a link, a citation: the first that fits at a place counts, and none holds another.
const MARKS = /\*\*([^*\n]+)\*\*|`([^`\n]+)`|\[([^\]\n]+)\]\(([^\s)]+)\)|\[(\d+)\]/g

export function parseInline(text: string): InlinePiece[] {
  const pieces: InlinePiece[] = []
  let end = 0
  for (const mark of text.matchAll(MARKS)) {
    const [whole, bold, code, label, target, number] = mark
    if (mark.index > end) pieces.push({ type: 'text', text: text.slice(end, mark.index) })
    end = mark.index + whole.length
    if (bold) pieces.push({ type: 'bold', text: bold })
    else if (code) pieces.push({ type: 'code', text: code })
    else if (label) pieces.push({ type: 'link', text: label, target: target! })
    else pieces.push({ type: 'citation', text: whole, number: Number(number) })
  }
  if (end < text.length) pieces.push({ type: 'text', text: text.slice(end) })
  return pieces
}

/** Where a link of an answer may lead: a page of the app, or a website that is encrypted and names no user. */
export function safeAnswerLink(link: string) {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: browsers leave them out, so "/v2\t/…" could lead elsewhere
  if (/^\/v2([/?]|$)/.test(link) && !/[\\\s\u0000-\u001f]/.test(link)) return link
  if (!URL.canParse(link)) return
  const { protocol, username, password, href } = new URL(link)
  return protocol === 'https:' && !username && !password ? href : undefined
}
