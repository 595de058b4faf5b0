/*
 * Two journeys from the campus page. The first unfolds the lessons of the day, then follows one
 * question as it is typed on the page, changed in the sheet and carried into the full
 * conversation. The second checks how an address with a service is passed on and what that leaves
 * in the browser history.
 */
import { expect } from 'vitest'
import { journey } from './browser'

journey(
  'the campus page shows the lessons of the day and leads on',
  { account: 'lin-yushi', now: '2026-10-14T02:36:00Z' },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/campus`)
    await page.getByRole('button', { name: '查看课程 大学物理' }).waitFor()
    const earlier = page.getByRole('button', { name: '查看课程 水环境化学' })
    // A count doesn't wait, so it comes after the lesson above has appeared; on an empty page it
    // would be 0 in any case.
    expect(await earlier.count()).toBe(0)
    await page.getByRole('button', { name: /展开查看全部/ }).click()
    await earlier.click()
    const details = page.getByRole('dialog', { name: /水环境化学|课程/ })
    await details.getByRole('button', { name: '关闭' }).first().click()
    await details.waitFor({ state: 'detached' })

    // What is typed in the sheet stands in the box of the page too, and travels on.
    const box = page.getByRole('textbox', { name: '想问校园 AI 的问题' })
    await box.fill('明天')
    await page.getByRole('button', { name: /^问问校园 AI/ }).click()
    const sheet = page.getByRole('dialog', { name: '校园 AI' })
    await sheet.getByRole('textbox').fill('明天有什么课？')
    await expect.poll(() => page.locator('.campus-ask input').inputValue()).toBe('明天有什么课？')
    await sheet.getByRole('button', { name: '展开对话' }).click()
    await page.waitForURL('**/v2/ai?chat=*')
    await expect.poll(() => page.getByRole('textbox').first().inputValue()).toBe('明天有什么课？')
  },
)

journey(
  'an address of a service leads to its page, and Back does not return to it',
  { account: 'lin-yushi' },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/campus?service=`)
    await page.getByRole('heading', { name: '发现组织' }).waitFor()
    await page.goto(`${origin}/v2/campus?service=organizations`)
    await page.getByRole('link', { name: /古琴社/ }).waitFor()
    // Had the passing address stayed in the history, Back would land on it and be sent forward
    // again.
    await page.goBack()
    await expect.poll(() => page.url()).not.toContain('service=organizations')
  },
)
