/*
 * Checks the rules of the faculty list with tables of cases: which role a title gives, whom the
 * filters let through, which tags come out of free text and how many cards are shown. The filter
 * cases share one made-up person, so a change to that person can turn the result of many rows.
 */
import { expect, test } from 'vitest'
import { facultyRoleClass, matchesFacultyFilters, researchTags, shownCount } from './rules'
import type { FacultySummary } from './snapshot'

test.each([
  ['客座教授', '', 'visiting'],
  ['一级助理导师', '', 'academic'],
  ['研究助理', '', 'research'],
  ['', 'Visiting Fellow', 'visiting'],
  ['', '', 'other'],
])('"%s" with the post "%s" is %s', (title, administrativeTitle, expected) => {
  expect(facultyRoleClass({ title, administrativeTitle })).toBe(expected)
})

const person: FacultySummary = {
  id: '1',
  name: '林知远',
  nameEn: 'LIN Zhiyuan',
  title: '教授',
  administrativeTitle: '',
  units: ['理学院', '数据科学中心'],
  research: 'Machine Learning；水文统计',
  searchText: '线性代数',
  source: '',
}

// '理学' finds nobody because a unit must be given by its whole name, here 理学院. 'constructor' finds
// nobody because inherited keys of the area table don't count.
test.each([
  ['', '', '', 'academic', true],
  ['machine  LEARNING', '', '', 'academic', true],
  ['林 learning', '', '', 'all', true],
  ['线性代数 中心', '', '', 'academic', true],
  ['machine 化学', '', '', 'academic', false],
  ['', '理学', '', 'academic', false],
  ['', '数据科学中心', '人工智能', 'academic', true],
  ['', '', '传媒', 'academic', false],
  ['', '', 'constructor', 'academic', false],
  ['', '', '', 'visiting', false],
  ['', '', '', 'nobody', false],
])('words "%s", unit "%s", area "%s", role "%s": %s', (words, unit, area, role, expected) => {
  expect(matchesFacultyFilters(person, words, unit, area, role)).toBe(expected)
})

// In the first row the repeated 机器学习 is dropped, which leaves four tags; the limit of three then
// cuts 数据挖掘.
test.each([
  ['1. 机器学习；2) 计算机视觉、图像处理，机器学习、数据挖掘', ['机器学习', '计算机视觉', '图像处理']],
  ['1、机器人\n2、传感器', ['机器人', '传感器']],
  ['• 湖泊\n• 湿地\n - 水草', ['湖泊', '湿地', '水草']],
  ['', []],
])('"%s" has the tags %j', (research, expected) => {
  expect(researchTags(research)).toEqual(expected)
})

test.each([
  [null, 24],
  ['abc', 24],
  ['5', 24],
  ['48', 48],
  ['10000', 840],
])('?n=%s shows %i cards', (n, expected) => {
  expect(shownCount(n)).toBe(expected)
})
