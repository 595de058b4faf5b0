import { COURSE_STATUS_LABELS, type SportsStats } from './stats'

interface Summary {
  sourceLabel: string
  readTime: string
  semester: string | undefined
  /** As they are shown, after search and filter. */
  rows: SportsStats['rows']
}

type Value = string | number | null | undefined

// stays Chinese: whoever gets the file may read in another language than whoever made it
const missing = '未提供'
// stays Chinese: as above
const about = { source: '数据来源', time: '读取时间（北京时间）', semester: '学期' }
// stays Chinese: as above
const columns = ['课程', '状态', '有效成员人数', '确认进度累计分钟', '提交记录数']
// stays Chinese: as above
const fileName = '体育课程-只读摘要.csv'

/** A name that begins as a formula does would be run by the spreadsheet; the apostrophe makes a text of it. */
function cell(value: Value) {
  const text = typeof value === 'string' ? value.replace(/^(?=\s*[=+\-@])/, "'") : String(value ?? missing)
  return `"${text.replaceAll('"', '""')}"`
}

export function sportsSummaryCsv({ sourceLabel, readTime, semester, rows }: Summary) {
  const lines: Value[][] = [
    [about.source, sourceLabel],
    [about.time, readTime],
    [about.semester, semester || missing],
    columns,
    ...rows.map(({ course: { data }, memberCount, minutes, records }) => [
      data.name,
      COURSE_STATUS_LABELS[data.status],
      memberCount,
      minutes,
      records,
    ]),
  ]
  return `\uFEFF${lines.map((line) => line.map(cell).join(',')).join('\r\n')}`
}

export function exportSportsSummary(summary: Summary) {
  const file = new Blob([sportsSummaryCsv(summary)], { type: 'text/csv;charset=utf-8' })
  const address = URL.createObjectURL(file)
  Object.assign(document.createElement('a'), { href: address, download: fileName }).click()
  setTimeout(() => URL.revokeObjectURL(address), 1000)
}
