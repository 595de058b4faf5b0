import type { Locator } from 'playwright-core'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

const account = 'lin-yushi'

async function middleOf(one: Locator) {
  const { y, height } = (await one.boundingBox())!
  return y + height / 2
}

journey(
  'a refusal whose place is out of sight floats beside the press, and the focus stays',
  { account, expected: /500/ },
  async ({ page, origin, steer }) => {
    await page.goto(`${origin}/v2/community`)
    const below = await page
      .getByRole('button', { name: /^点赞：/ })
      .nth(5)
      .getAttribute('aria-label')
    const like = page.getByRole('button', { name: below!, exact: true })
    const refusal = page.getByText('服务暂时不可用，请稍后重试。')

    await steer('faults', { path: '/api/commands', status: 500 })
    await like.press('Enter')
    await refusal.waitFor()
    await expect
      .poll(async () => Math.abs((await middleOf(refusal)) - (await middleOf(like))))
      .toBeLessThan(100)
    expect(await isFocused(like)).toBe(true)

    await page.keyboard.press('Enter')
    await refusal.waitFor({ state: 'detached' })
    await page.getByRole('button', { name: `取消${below}`, exact: true }).waitFor()
  },
)

journey('the second half of a double press falls upon nothing', { account }, async ({ page, origin }) => {
  await page.goto(`${origin}/v2/partners`)
  await page.getByRole('button', { name: '发起组队' }).click()
  const sheet = page.getByRole('dialog', { name: '发起组队' })
  await sheet.getByRole('button', { name: '取消' }).dblclick() // the bottom bar lies beneath
  await sheet.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: /^查看/ }).first().click()
  await page.getByRole('dialog').waitFor()

  await page.goto(`${origin}/v2/community?item=post-pending`)
  await page.getByRole('button', { name: '笔记选项' }).click()
  await page.getByRole('button', { name: '删除帖子' }).dblclick()
  await page.getByRole('button', { name: '确认删除帖子' }).click() // it still asks
  await page.getByRole('dialog').waitFor({ state: 'detached' })
})

journey(
  'a page that the line has kept back says so in sight, and comes with the line',
  { account, expected: /ERR_INTERNET_DISCONNECTED|Unable to preload|dynamically imported/ },
  async ({ page, origin }) => {
    const failure = page.getByText('页面加载失败，请重新加载。')
    await page.goto(`${origin}/v2/activities?section=activities`)
    const card = page.getByRole('link', { name: /^查看活动/ }).nth(3)
    await card.waitFor()

    await page.context().setOffline(true)
    await card.click()
    await failure.waitFor()
    const middle = await middleOf(failure)
    expect(middle > 0 && middle < 844).toBe(true)

    await page.context().setOffline(false)
    await page.getByRole('dialog').waitFor()
    expect(await failure.count()).toBe(0)
  },
)
