/*
 * Builds the exam table once, when the module loads: fixed rows first, then invented exams for
 * each title in `taught`, sorted and cut into pages. All draws come from one `random` in program
 * order, so adding or removing a draw shifts what later exams get. Rooms given out are remembered
 * in `taken`, which starts with those of the fixed rows, so that no room is assigned twice for the
 * same date and time.
 */
import type { ExamScheduleRow } from '../../contracts/final-exams'
import { chance } from '../plan/chance'
import { taught } from '../plan/courses'

/**
 * The page is left out because it is known only after sorting.
 */
type Row = Omit<ExamScheduleRow, 'page'>

const row = (
  date: string,
  time: string,
  unit: string,
  code: string,
  section: string,
  venue: string,
): Row => ({
  date,
  time,
  unit,
  code,
  section,
  venue,
})

/** Exams of courses that the demo accounts take. */
const known: Row[] = [
  row('2026-12-16', '09:30-11:30', 'SCI', 'PHYS1013', '大学物理 (1003) (1004)', 'T4-105, T4-106'),
  row('2026-12-18', '14:00-16:00', 'SCI', 'MATH1033', '线性代数 (1006)', '体育馆 C 区'),
  row('2026-12-21', '09:30-12:30', 'ENV', 'ENVS2033', '水环境化学 (1002)', ''),
  row('', '', 'ENV', 'ENVS2013', '湖泊生态导论 (1001)', ''),
]
/** Ahead of the main period, and printed after it. */
const laboratory = row('2026-12-11', '14:00-17:00', 'ENV', 'ENVS2043', '水环境化学实验 (1002)', 'T3-112')

/**
 * The gaps are the weekends of 19–20 and 26–27 December. The laboratory exam on the 11th lies
 * outside these days, so its room cannot clash with a drawn one and need not be in `taken`.
 */
const days = [16, 17, 18, 21, 22, 23, 24, 25, 28, 29, 30].map((day) => `2026-12-${day}`)
const times = ['09:30-11:30', '09:30-12:30', '14:00-16:00', '14:00-17:00', '18:30-20:30']
const houses = ['T1', 'T2', 'T3', 'T4', 'T5', 'T6', 'T7', 'T8', 'T29']
const zones = ['A', 'B', 'C', 'D']
const rowsOnPage = 13

const random = chance('final exams')
/**
 * The list must not be empty, or the result would be undefined despite the `!`.
 */
const pick = <One>(list: One[]) => list[Math.floor(random() * list.length)]!

/**
 * Keys join date, time and one room, so a venue such as "T4-105, T4-106" gives two entries. Blank
 * venues add keys that match no drawn room.
 */
const taken = new Set(
  known.flatMap(({ date, time, venue }) => venue.split(', ').map((room) => date + time + room)),
)

/** A room that is free at this time. */
function roomAt(when: string): string {
  // Gives names such as T5-307: a house, a digit from 1 to 4 and a number from 01 to 16.
  const room = `${pick(houses)}-${1 + Math.floor(random() * 4)}${String(1 + Math.floor(random() * 16)).padStart(2, '0')}`
  // Draws again until a room is free. There are 9 × 4 × 16 = 576 rooms for each date and time, and
  // the recursion ends only while one of them is left.
  if (taken.has(when + room)) return roomAt(when)
  taken.add(when + room)
  return room
}

function examsOf(unit: string, code: string, title: string): Row[] {
  // Date and time are drawn once, so all sections of a course sit their exam together.
  const date = pick(days)
  const time = pick(times)
  const at = (section: string, venue: string) => row(date, time, unit, code, `${title} ${section}`, venue)
  // A function, so that a room is drawn and reserved only in the forms that use one.
  const room = () => roomAt(date + time)
  // Gives two to five sections, numbered from 1001. A draw of 0.5 gives 2 + floor(1.6) = 3; five
  // needs a draw of at least 0.9375.
  const sections = Array.from({ length: 2 + Math.floor(random() * 3.2) }, (_, index) => `(${1001 + index})`)
  // One draw picks the form. The limits below rise, so each form's share is the gap to the limit
  // before it: the first gets 6%, the plain one at the end 56%. Their order matters.
  const form = random()

  // One row for all sections, written as a range: three sections become (1001-1003).
  if (form < 0.06) return [at(`(1001-${1000 + sections.length})`, room())]
  if (form < 0.12) {
    const hall = pick(['体育馆', '大学会堂'])
    // All sections share one hall, a zone each. There are four zones, so a fifth section gets no
    // row.
    return sections.slice(0, 4).map((section, index) => at(section, `${hall} ${zones[index]} 区`))
  }
  // Up to four sections in one row with two rooms. The second call cannot return the first room,
  // which is already taken.
  if (form < 0.2) return [at(sections.slice(0, 4).join(' '), `${room()}, ${room()}`)]
  // Each section is split into groups A and B with a room each, so three sections give six rows.
  if (form < 0.28)
    return sections.flatMap((section) => ['A', 'B'].map((group) => at(`${section} (${group})`, room())))
  if (form < 0.32) return sections.map((section) => at(`(${unit}) ${section}`, room()))
  if (form < 0.36) return sections.map((section) => at(`${section} (开卷)`, room()))
  // Nothing is fixed yet: date, time and venue stay blank, and the rows sort to the end. The next
  // form leaves only the venue blank.
  if (form < 0.4) return sections.map((section) => row('', '', unit, code, `${title} ${section}`, ''))
  if (form < 0.44) return sections.map((section) => at(section, ''))
  return sections.map((section) => at(section, room()))
}

const fromPlan = taught.flatMap(({ unit, subjects }) =>
  Object.entries(subjects).flatMap(([subject, titles]) =>
    titles.split(' ').flatMap((title, index) => {
      // Made from the title's position within its subject: index 0 gives 1103, index 4 gives 2143.
      // The middle part starts at 10, so up to index 89 the second digit is never 0, as it is in
      // the codes of the fixed rows.
      const number = `${1 + Math.floor(index / 3)}${10 + index}3`
      return examsOf(unit, subject + (subject === 'LANG' ? `${number}2026` : number), title)
    }),
  ),
)

/**
 * Text order is enough because dates and times are zero-padded. A blank date becomes 9999 and
 * sorts after all real ones.
 */
const order = ({ date, time, code, section }: Row) => `${date || '9999'} ${time} ${code} ${section}`
const main = [...known, ...fromPlan].sort((a, b) => (order(a) < order(b) ? -1 : 1))
/**
 * With 13 rows on a page, 27 rows need 3 pages, and the laboratory exam goes alone on page 4.
 */
const pages = Math.ceil(main.length / rowsOnPage)

/**
 * The laboratory row comes first in the array but has the last page number. For the others index
 * 12 is still on page 1 and index 13 opens page 2.
 */
export const examTable: ExamScheduleRow[] = [
  { ...laboratory, page: pages + 1 },
  ...main.map((one, index) => ({ ...one, page: 1 + Math.floor(index / rowsOnPage) })),
]
