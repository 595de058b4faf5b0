/** The number of places, if the texts name exactly one. */
export function extractActivityCapacity(...texts: string[]): number | null {
  // "限额：50人" gives 50; "名额30人次" gives nothing, because 人次 counts visits, not people.
  const cue = /(?:全场限|名额[限为共]?|人数上限为?|限额)\s*[:：]?\s*(\d{1,4})\s*[名人](?!次)/g
  // The set lets the same number stand in both texts; two different ones make the answer null.
  const found = new Set(texts.flatMap((text) => [...text.matchAll(cue)].map(([, number]) => Number(number))))
  const [capacity = 0] = found
  return found.size === 1 && capacity > 0 ? capacity : null
}

const NAMED: Record<string, string> = {
  nbsp: ' ',
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  apos: "'",
  ndash: '–',
  mdash: '—',
}

export const decodeHtmlEntities = (text: string) =>
  text.replace(/&(?:#(\d+)|#x([\da-f]+)|([a-z]+));/gi, (written, decimal, hexadecimal, name) => {
    if (name) return NAMED[name.toLowerCase()] ?? written
    const code = decimal ? Number(decimal) : Number.parseInt(hexadecimal, 16)
    // fromCodePoint throws above 0x10ffff, and a lone surrogate is no character; such references
    // stay as written.
    const isCharacter = code >= 1 && code <= 0x10ffff && !(code >= 0xd800 && code <= 0xdfff)
    return isCharacter ? String.fromCodePoint(code) : written
  })
