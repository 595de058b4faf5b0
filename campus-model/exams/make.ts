/*
 * Turns examTable into two outputs: a compact JSON file with one exam per line, and a PDF printed
 * by a headless Chromium from HTML built here. Both come from the same rows and page numbers, so
 * the page stored with an exam is the sheet on which it is printed.
 */
import { chromium } from 'playwright-core'
import { findChromium } from '../../build/chromium'
import { type ExamScheduleRow, FINAL_EXAM_EDITION } from '../../contracts/final-exams'
import { write } from '../write'
import { examTable } from './table'

/**
 * The last section drops the page break that the others have, so no break follows the final sheet.
 */
const style = `
  @page { size: A4; margin: 16mm 14mm }
  body { font: 10pt/1.5 "Noto Sans CJK SC", sans-serif; color: #1f2a2c }
  section { break-after: page } section:last-child { break-after: auto }
  h1 { margin: 0; font-size: 15pt } p { margin: 0 0 6mm; color: #566 }
  table { width: 100%; border-collapse: collapse }
  th { text-align: left; color: #566; font-weight: 400 }
  th, td { padding: 2.4mm 2mm 2.4mm 0; border-bottom: .3pt solid #b9c4c2; vertical-align: top }
  td:nth-child(-n+2) { white-space: nowrap; font-variant-numeric: tabular-nums }
  footer { margin-top: 6mm; color: #566; text-align: right }`

/**
 * The cells and rows have no closing tags, which HTML allows: the next `<td>` or `<tr>` ends the
 * one before. Blank dates, times and venues get a placeholder text only in print; the JSON keeps
 * them empty.
 */
const tableRow = ({ date, time, unit, code, section, venue }: ExamScheduleRow) =>
  `<tr><td>${[date || '待定', time || '待定', unit, code, section, venue || '待学院通知'].join('<td>')}`

function printedPage(number: number) {
  // Rows are chosen by their page number, not by position, so the table need not be in page order.
  const rows = examTable.filter(({ page }) => page === number)
  return `<section><h1>期末考试安排</h1><p>${FINAL_EXAM_EDITION.title} · ${FINAL_EXAM_EDITION.note}</p>
    <table><tr><th>日期<th>时间<th>单位<th>课程代码<th>课程与班号<th>地点${rows.map(tableRow).join('')}</table>
    <footer>${number}</footer></section>`
}

/**
 * Writes the table that the app reads, and the document that it links to. No two prints have the same bytes, so ask
 * for them by name.
 */
export async function make() {
  // Object.values drops the keys, so a field is known only by its position: date, time, unit,
  // code, section, venue, page. Reordering the properties where the rows are built changes this
  // format.
  write(
    'contracts/final-exams.generated.json',
    `[\n${examTable.map((row) => JSON.stringify(Object.values(row))).join(',\n')}\n]\n`,
  )
  const pages = Math.max(...examTable.map(({ page }) => page))
  const browser = await chromium.launch({ executablePath: findChromium() })
  try {
    // Inside the try, so the browser is closed even when loading or printing fails.
    const page = await browser.newPage()
    const sheets = Array.from({ length: pages }, (_, index) => printedPage(index + 1))
    await page.setContent(`<!doctype html><html lang="zh-CN"><title>期末考试安排</title>
      <style>${style}</style>${sheets.join('')}`)
    write(`static${FINAL_EXAM_EDITION.document}`, await page.pdf({ preferCSSPageSize: true, tagged: false }))
  } finally {
    await browser.close()
  }
  return `${examTable.length} exams on ${pages} pages`
}
