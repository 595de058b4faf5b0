/*
 * Answers the picture of a mail candidate in one of three ways, tried in order: a picture kept by
 * the campus, a file shipped under the static folder, or an SVG drawn on the spot from the
 * candidate's title, start and host. The shape of the cover's address decides between the first
 * two, and the drawing is reached only without a cover.
 */
import { readFileSync } from 'node:fs'
import type { MailCandidate, MailPicture } from '../../../contracts/school-mail'
import type { Campus } from '../campus'
import { FileAnswer } from '../operations'

/**
 * Each sign becomes a numeric reference in one pass, "&" giving "&#38;", so the ampersands it
 * writes are not escaped again.
 */
const escapeText = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** The mail's own picture, else its words on a coloured ground. */
export function posterOf(campus: Campus, { title, host, startAt }: MailCandidate, cover?: MailPicture) {
  // Addresses made by keepCover end in "/images/" and the picture's name; a static path without
  // that part leaves this undefined.
  const picture = cover?.data.split('/images/')[1]
  if (picture) return campus.pictures.read(picture)
  if (cover) {
    const file = new URL(`../../../static${cover.data}`, import.meta.url)
    return new FileAnswer(readFileSync(file), cover.data.endsWith('.webp') ? 'image/webp' : 'image/jpeg')
  }
  // The u flag counts whole code points, so an emoji is not cut in half. At most five lines of
  // eight fit above the foot; a longer title loses its end.
  const lines = (title.match(/[\s\S]{1,8}/gu) ?? []).slice(0, 5)
  // The same title keeps its colour from one request to the next: "AB" gives 65 + 66 = 131.
  const hue = [...title].reduce((sum, letter) => sum + letter.codePointAt(0)!, 0) % 360
  // Escaping comes after the cutting, as a cut could otherwise fall inside a reference.
  const rows = lines.map((line, row) => `<text x="48" y="${210 + row * 72}">${escapeText(line)}</text>`)
  // A start of 2027-01-01T10:00:00+08:00 shows as "01-01 10:00"; an empty start or host drops out
  // together with its dot.
  const foot = escapeText([startAt.slice(5, 16).replace('T', ' '), host].filter(Boolean).join(' · '))
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="780" viewBox="0 0 600 780" font-family="sans-serif"><rect width="600" height="780" fill="hsl(${hue} 38% 90%)"/><circle cx="500" cy="90" r="150" fill="hsl(${hue} 42% 78%)"/><g font-size="58" font-weight="700" fill="hsl(${hue} 45% 20%)">${rows.join('')}</g><text x="48" y="720" font-size="26" fill="hsl(${hue} 30% 32%)">${foot}</text></svg>`
  return new FileAnswer(Buffer.from(drawing), 'image/svg+xml')
}
