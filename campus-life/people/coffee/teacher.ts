export { TeacherCoffeePage } from './teacher-coffee-page'
export { TeacherMessagesPage } from './teacher-messages-page'
export { TeacherProfilePage } from './teacher-profile-page'
export { TeacherSchedulePage } from './teacher-schedule-page'
