/** What a spreadsheet would take for a formula begins with a mark that keeps it a text. */
const asText = (value: string) => (/^[=+\-@\t\r]/.test(value) ? `'${value}` : value)

const cell = (value: unknown) => `"${asText(String(value ?? '')).replaceAll('"', '""')}"`

/** A table that spreadsheets open as it is: with a byte order mark, and nothing that they would work out. */
export const csvOf = (head: string[], rows: unknown[][]) =>
  Buffer.from(`\uFEFF${[head, ...rows].map((row) => row.map(cell).join(',')).join('\r\n')}\r\n`)
