/*
 * Two journeys through the club list. The first carries one search through following a club,
 * coming back and opening the list of followed clubs, so each step relies on what the step before
 * left behind. The second shows a graduate without certification who may look around but whose
 * attempt to follow is answered by a dialog and changes nothing.
 */
import { expect } from 'vitest'
import { journey } from './browser'

journey('a student finds a club and follows it', { account: 'lin-yushi' }, async ({ page, origin }) => {
  await page.goto(`${origin}/v2/organizations`)
  await page.getByText('28 个组织').waitFor()

  // The next page is read from its start; the search begins anew.
  await page.getByRole('button', { name: '下一页' }).click()
  await page.getByText('第 2 / 3 页').waitFor()
  // A precision of -2 allows a difference below 10² / 2 = 50, so the count may stand between 6 and
  // 106 pixels from the top. A page still scrolled down would put it above that range.
  await expect
    .poll(() => page.getByText('28 个组织').boundingBox())
    .toMatchObject({ y: expect.closeTo(56, -2) })
  await page.getByRole('searchbox', { name: '搜索社团' }).pressSequentially('流星雨')
  await page.getByText('1 个组织').waitFor()

  await page.getByRole('link', { name: /观星社/ }).click()
  await page.getByRole('heading', { name: '观星社' }).waitFor()
  await page.getByRole('button', { name: '关注社团' }).dblclick() // the second half takes nothing back
  await page.getByRole('button', { name: '已关注' }).waitFor()
  await page.getByRole('button', { name: '返回社团列表' }).click()
  await page.getByRole('button', { name: '取消关注观星社' }).waitFor()
  expect(await page.getByRole('searchbox', { name: '搜索社团' }).inputValue()).toBe('流星雨')

  await page.goto(`${origin}/v2/organizations?view=following`)
  await page.getByText('3 个组织').waitFor()
  await page.getByRole('link', { name: /观星社/ }).waitFor()
})

journey(
  'an alumna who is not certified yet looks at clubs and is told kindly what has to wait',
  { account: 'fang-lan', expected: /relation|commands/ },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/campus`)
    await page.getByRole('heading', { name: '探索校园' }).waitFor()
    expect(await page.getByRole('heading', { name: '今日课程' }).count()).toBe(0)
    await page
      .getByRole('link', { name: /社团组织/ })
      .first()
      .click()
    await page.getByRole('link', { name: /古琴社/ }).waitFor()

    await page.getByRole('button', { name: '关注古琴社' }).click()
    const prompt = page.getByRole('dialog', { name: '完成校友认证' })
    await prompt.getByRole('button', { name: '继续浏览' }).click()
    // The name alone would also match before the press; the unpressed state shows that the refused
    // follow was not left looking done.
    await page.getByRole('button', { name: '关注古琴社' }).and(page.locator('[aria-pressed=false]')).waitFor()
  },
)
