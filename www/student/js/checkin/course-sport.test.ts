/*
 * Checks which sport type and display name a class name yields; customSportName stays outside
 * these checks.
 */
import { expect, test } from 'vitest'
import { courseSportSelection } from './course-sport'

// 篮球与足球 names two sports: basketball wins because its row comes before football in the table.
test.each([
  ['乒乓球（周二）', 'table_tennis', '乒乓球'],
  ['Ping-Pong 2', 'table_tennis', '乒乓球'],
  ['篮球与足球', 'basketball', '篮球'],
  ['健身气功 02 班', 'health_qigong', '健身气功'],
  ['Yoga (Tue 10:00-11:30)', 'other', 'Yoga'],
  ['网球（周三、周五）', 'other', '网球'],
  ['体育（太极拳）', 'other', '太极拳'],
  ['Dance (Modern) class', 'other', 'Modern'],
  ['武术（散打）（周一）2', 'other', '武术（散打）'],
  ['  ', 'other', '课程运动'],
])('%s is %s, %s', (course, sportType, displayName) => {
  expect(courseSportSelection(course)).toMatchObject({ sportType, displayName })
})
