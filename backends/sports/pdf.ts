/** A document whose Chinese font isn't part of it, as the offices of a university print them. */
export function twoPagePdf(pages: readonly string[][]): Buffer {
  // The font's encoding takes two-byte codes, high byte first, hence the swap of Node's
  // little-endian output: 周 (U+5468) becomes 5468.
  const utf16 = (text: string) => Buffer.from(text, 'utf16le').swap16().toString('hex')
  // The first line is a heading at y 740; the next ones follow 44 points apart, at 696 and 652.
  const content = (lines: string[]) =>
    lines
      .map((line, index) => `BT /F1 ${index ? 16 : 26} Tf 60 ${740 - index * 44} Td <${utf16(line)}> Tj ET`)
      .join('\n')
  const firstPage = 6
  // Each page takes two numbers, its own and that of its content: two pages are objects 6 and 8,
  // with streams 7 and 9.
  const numbers = pages.map((_, index) => firstPage + index * 2)
  // An object's number is its place in this list plus one, so references such as `3 0 R` hold only
  // while the order stays.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${numbers.map((number) => `${number} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UCS2-H /DescendantFonts [4 0 R] >>',
    '<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /DW 1000 /FontDescriptor 5 0 R /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 2 >> >>',
    '<< /Type /FontDescriptor /FontName /STSong-Light /Flags 4 /FontBBox [-25 -254 1000 880] /ItalicAngle 0 /Ascent 880 /Descent -120 /CapHeight 880 /StemV 93 >>',
    ...pages.flatMap((lines, index) => {
      const stream = content(lines)
      return [
        `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Resources << /Font << /F1 3 0 R >> >> /Contents ${numbers[index]! + 1} 0 R >>`,
        `<< /Length ${stream.length} >>\nstream\n${stream}\nendstream`,
      ]
    }),
  ]
  let text = '%PDF-1.4\n'
  const places = objects.map((object, index) => {
    // Characters equal bytes here, because the Chinese text is already hex digits.
    const place = text.length
    text += `${index + 1} 0 obj\n${object}\nendobj\n`
    return String(place).padStart(10, '0')
  })
  const start = text.length
  // Every entry must be exactly 20 bytes with its newline, which is why each ends in a space.
  const table = ['0000000000 65535 f ', ...places.map((place) => `${place} 00000 n `)].join('\n')
  text += `xref\n0 ${places.length + 1}\n${table}\ntrailer\n<< /Size ${places.length + 1} /Root 1 0 R >>\nstartxref\n${start}\n%%EOF\n`
  return Buffer.from(text, 'latin1')
}
