/** What other subjects may use of the student's own pages; they load it when it is needed. */
export { StudentTimetable } from './timetable'
