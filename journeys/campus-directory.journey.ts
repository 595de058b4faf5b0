/*
 * Two journeys of the same student at the same fixed time. The first filters the faculty list,
 * opens a card far down, saves two professors and finds both in the comparison; the name read from
 * the first card serves as the expected value at the end. The second compares the exam list with
 * exact titles in order and fetches the original table behind its link.
 */
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

const student = { account: 'lin-yushi', now: '2026-10-14T02:36:00Z' }

journey(
  'a professor is found by field and by name, and two are compared',
  student,
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/campus/faculty`)
    const count = page.getByText(/^\d+ 条匹配资料$/)
    await count.waitFor()
    // The text before filtering is kept because the number itself doesn't matter: any other text
    // proves that the field narrowed the list.
    const everybody = await count.textContent()
    await page.getByRole('button', { name: '人工智能' }).click()
    await expect.poll(() => count.textContent()).not.toBe(everybody)

    // Far down in the list; Back leads to the same card.
    const card = page.locator('.faculty-card').nth(9)
    // Read before the click, since the detail heading and the comparison are both checked against
    // it.
    const name = await card.getByRole('heading').textContent()
    await card.scrollIntoViewIfNeeded()
    const before = await page.evaluate(() => scrollY)
    await card.click()
    const heading = page.getByRole('heading', { name: name!, level: 2 })
    await expect.poll(() => isFocused(heading)).toBe(true)
    await page.getByRole('button', { name: '收藏导师' }).click()
    await page.getByRole('button', { name: '返回' }).click()
    await card.waitFor()
    // Without this bound the next check would mean little: a page that never scrolled would go
    // from 0 back to 0 and pass.
    expect(before).toBeGreaterThan(300)
    await expect.poll(() => page.evaluate(() => scrollY)).toBe(before)

    await page.getByRole('button', { name: '全部领域' }).click()
    await page.getByRole('searchbox', { name: '搜索教师信息' }).pressSequentially('许临川')
    await page.getByRole('link', { name: /许临川/ }).click()
    await page.getByRole('link', { name: 'xulc@kolu.example' }).waitFor()
    await page.getByRole('button', { name: '收藏导师' }).click()
    await page.getByRole('button', { name: '返回' }).click()
    expect(new URL(page.url()).searchParams.get('q')).toBe('许临川')

    await page.getByRole('button', { name: '对比' }).click()
    const dialog = page.getByRole('dialog', { name: '导师对比' })
    // The order counts too: the professor saved first stands first.
    expect(await dialog.getByRole('heading', { level: 3 }).allTextContents()).toEqual([name, '许临川'])
  },
)

journey(
  'a student sees the exams of the own courses, and which have none',
  student,
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/exams`)
    const exams = page.getByRole('listitem').filter({ has: page.getByRole('link', { name: /^原表页码/ }) })
    await exams.first().waitFor()
    expect(await exams.getByRole('heading').allTextContents()).toEqual([
      '水环境化学实验 (1002)',
      '大学物理 (1003) (1004)',
      '线性代数 (1006)',
      '水环境化学 (1002)',
      '湖泊生态导论 (1001)',
    ])
    await page.getByText('ENGL2013 · 1007').waitFor()
    await page.getByText('课程信息待核对 · 1').click()
    await page.getByText('测量实习讨论').waitFor()

    // The request shares the cookies of the page, so it is made as the signed-in student. The link
    // holds a path without a host, hence the origin in front.
    const draft = await page.request.get(
      origin + (await page.getByRole('link', { name: '查看原表' }).getAttribute('href')),
    )
    expect(draft.headers()['content-type']).toBe('application/pdf')
  },
)
