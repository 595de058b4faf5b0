import { expect } from 'vitest'
import { journey } from './browser'

journey(
  'a student finds an activity from anywhere, by keyboard alone',
  { account: 'lin-yushi', width: 1280 },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/partners`)
    await page.getByRole('button', { name: '搜索校园' }).waitFor()
    await page.keyboard.press('/')
    const field = page.getByRole('textbox', { name: '搜索校园内容' })
    await field.pressSequentially('古琴')
    await page.getByRole('link', { name: '湖畔古琴夜' }).waitFor()
    await page.keyboard.press('Escape')
    expect(await page.evaluate(() => document.activeElement?.getAttribute('aria-label'))).toBe('搜索校园')

    await page.keyboard.press('Control+k')
    await field.pressSequentially('古琴')
    await page.keyboard.press('Enter')
    await page.waitForURL(`${origin}/v2/activities/guqin-evening`)
  },
)

journey(
  'notices lie over the page and are pulled away with a finger',
  { account: 'lin-yushi' },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/messages?view=notifications`)
    const sheet = page.getByRole('dialog', { name: '通知' })
    const title = (await sheet.getByRole('heading', { name: '通知' }).first().boundingBox())!
    await sheet.evaluate((one) => Promise.all(one.getAnimations().map(({ finished }) => finished)))
    const y = (await sheet.boundingBox())!.y + 20
    await page.mouse.move(title.x, y)
    await page.mouse.down()
    for (let step = 1; step <= 10; step += 1) await page.mouse.move(title.x, y + step * 24)
    await page.mouse.up()
    await sheet.waitFor({ state: 'detached' })
    expect(new URL(page.url()).search).toBe('')
  },
)
