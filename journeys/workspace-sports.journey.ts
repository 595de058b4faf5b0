/*
 * Follows a teacher through the sports courses: figures, a search, the export of what the search
 * left, and another term. The course's name is changed in the backend before the page opens, so
 * that page and exported file both have to carry it.
 */
import { readFile } from 'node:fs/promises'
import { expect } from 'vitest'
import { sportsPlatform } from '../backends/campus/movement/classes'
import { journey } from './browser'

journey(
  'a teacher reads the term in figures and takes along what the table shows',
  { account: 'shen-zhiyao', now: '2026-10-14T10:00:00+08:00', width: 1280 },
  async ({ page, origin, backends }) => {
    const { courses } = sportsPlatform(backends.current.campus.campus)
    courses.find(({ id }) => id === 'badminton-4')!.data.name = '=1+1'

    await page.goto(`${origin}/workspace`)
    await page.getByRole('link', { name: '体育课程' }).click()
    const members = page.locator('.sport-figures > div', { hasText: '有效课程成员' })
    expect(await members.innerText()).toContain('100 人')
    await page.getByRole('button', { name: '近30 天' }).click()
    await page.getByRole('img', { name: /最近 30 天共 \d{4} 条记录/ }).waitFor()

    await page.getByLabel('搜索课程').fill('=1')
    const file = page.waitForEvent('download')
    await page.getByRole('button', { name: '导出摘要' }).click()
    const summary = await file
    expect(summary.suggestedFilename()).toBe('体育课程-只读摘要.csv')
    // Five pieces also mean that the file doesn't end in a line break, which would add an empty
    // sixth. The course is the last line. Its name gains an apostrophe in front, so that a
    // spreadsheet shows =1+1 as text and doesn't calculate it.
    const lines = (await readFile(await summary.path(), 'utf8')).split('\r\n')
    expect(lines).toHaveLength(5)
    expect(lines[4]).toMatch(/^"'=1\+1","已发布","50","\d+","\d+"$/)

    await page.getByLabel('搜索课程').fill('游泳')
    await page.getByRole('button', { name: '清除搜索' }).click()
    await page.getByLabel('选择学期').selectOption({ index: 2 })
    await page.getByRole('cell', { name: /羽毛球 02 班/ }).waitFor()
  },
)
