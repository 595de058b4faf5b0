export { StudentTimetable } from './student-timetable'
