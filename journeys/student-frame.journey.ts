/*
 * Tests the frame around the student pages: search by keyboard, the notices sheet, the sidebar and
 * reduced motion. Each journey acts as a user would, with keys or mouse, and then reads the result
 * from the page or its address. Where positions are measured, settle runs first so that the boxes
 * aren't read while something still moves.
 */
import { expect } from 'vitest'
import { journey, settle } from './browser'

journey(
  'a student finds an activity from anywhere, by keyboard alone',
  { account: 'lin-yushi', now: '2026-10-14T10:36:00+08:00', width: 1280 },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/partners`)
    await page.getByRole('button', { name: '搜索校园' }).waitFor()
    await page.keyboard.press('/')
    const field = page.getByRole('textbox', { name: '搜索校园内容' })
    await field.pressSequentially('古琴')
    await page.getByRole('link', { name: '湖畔古琴夜' }).waitFor()
    await page.keyboard.press('Escape')
    // Escape has to return the focus to the button that opens the search, not leave it on the
    // body.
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
    await sheet.waitFor()
    await settle(page)
    // The sheet is gripped in the middle, 9 pixels below its upper edge. Ten moves of 24 pixels
    // pull it down by 240, in small steps so that the page sees a drag and not a jump.
    const { width, ...bar } = (await sheet.boundingBox())!
    const [x, y] = [bar.x + width / 2, bar.y + 9]
    await page.mouse.move(x, y)
    await page.mouse.down()
    for (let step = 1; step <= 10; step += 1) await page.mouse.move(x, y + step * 24)
    await page.mouse.up()
    await sheet.waitFor({ state: 'detached' })
    // Pulling the sheet away must also remove view=notifications from the address, or a reload
    // would ask for it again.
    expect(new URL(page.url()).search).toBe('')
  },
)

journey(
  'the sidebar stands as the student wants it, also tomorrow',
  { account: 'lin-yushi', width: 1280, expected: /500/ },
  async ({ page, origin, steer }) => {
    await page.goto(`${origin}/v2/partners`)
    const sidebar = page.getByRole('complementary', { name: '新版主导航' })
    const entries = () => sidebar.locator('a[href^="/v2"]:not(.v2-brand) .ui-clip').allTextContents()
    await sidebar.getByRole('button', { name: '侧栏设置' }).click()
    const dialog = page.getByRole('dialog', { name: '侧栏设置' })
    await dialog.getByRole('button', { name: '隐藏校园 AI' }).click()
    await dialog.getByRole('button', { name: '运动' }).click()
    await settle(page)

    const grip = (await dialog.getByRole('button', { name: '长按拖动排序：校园社区' }).boundingBox())!
    const goal = (await dialog.getByRole('button', { name: '长按拖动排序：发现' }).boundingBox())!
    await page.mouse.move(grip.x + 20, grip.y + 20)
    await page.mouse.down()
    // Twelve intermediate moves let the list follow the pointer before the button is released.
    await page.mouse.move(goal.x + 60, goal.y + 20, { steps: 12 })
    await page.mouse.up()
    await dialog.getByRole('button', { name: '下移首页' }).click()

    // The first save is answered with 500. The dialog has to stay open with its alert and keep the
    // changes, because the same button is pressed again without repeating them.
    await steer('faults', { path: '/api/commands', status: 500 })
    await dialog.getByRole('button', { name: '保存侧栏' }).click()
    await dialog.getByRole('alert').waitFor()
    await dialog.getByRole('button', { name: '保存侧栏' }).click()
    await dialog.waitFor({ state: 'detached' })
    const chosen = [
      '校园社区',
      '首页',
      '发现',
      '校园',
      '会话',
      '我的',
      '找搭子',
      '校友同行',
      '校园探索',
      '运动',
    ]
    expect(await entries()).toEqual(chosen)
    await page.reload()
    await expect.poll(entries).toEqual(chosen)
  },
)

journey(
  'who wants little motion gets a page that stands still',
  { account: 'lin-yushi', width: 1280, context: { reducedMotion: 'reduce' } },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2`)
    await page.getByRole('region', { name: '课程与待办' }).waitFor()
    await expect.poll(() => page.evaluate(() => document.getAnimations().length)).toBe(0)
  },
)
