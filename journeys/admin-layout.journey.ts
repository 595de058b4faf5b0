/*
 * Walks through the administration frame twice, first at 1280 pixels with the menu at the side,
 * then at the default phone width, where the menu is a drawer. Both journeys make the server
 * refuse a sign-out with 503. The matching console error has to be named in `expected`, or the
 * check that ends a journey would fail.
 */
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

journey(
  'the administration on a wide screen: menu by role, heading, language, sign-out',
  {
    account: 'song-zhiwei',
    expected: /503.*logout/,
    width: 1280,
  },
  async ({ page, origin, steer }) => {
    await page.goto(`${origin}/v2/admin`)
    const menu = page.getByRole('complementary', { name: '管理主导航' })
    await menu.getByRole('link', { name: '内容审核' }).click()
    await page.getByRole('banner').getByRole('heading', { name: '内容审核', level: 1 }).waitFor()
    // Compares the whole list in its order, so an entry too many fails as well as one missing. The
    // texts are read once without waiting; the heading above has to be there first.
    expect(await menu.locator('nav a').allTextContents()).toEqual([
      '系统概览',
      '用户活跃分析',
      '内容审核',
      '认证审核',
      '社区屏蔽词',
    ])

    await page.getByRole('button', { name: 'English' }).click()
    await page.getByRole('banner').getByRole('heading', { name: 'Content review', level: 1 }).waitFor()
    await page.getByRole('button', { name: '深色' }).click()
    expect(await page.locator('html').getAttribute('data-ui-theme')).toBe('dark')

    await steer('faults', { path: '/api/auth/logout', status: 503 })
    await page.getByRole('button', { name: '退出登录' }).click()
    await page.getByRole('alert').getByText('退出失败，请重试。').waitFor()
    // The same press again, now without steering: the fault has to be used up by the first call
    // for this one to get through.
    await page.getByRole('button', { name: '退出登录' }).click()
    await page.waitForURL(`${origin}/v2/login`)
    // Whoever comes next doesn't start at the page that was left, so nothing says that it is the console's.
    await page.getByRole('heading', { name: 'A familiar place' }).waitFor()
  },
)

journey(
  'the administration on a phone: the menu is a drawer that keeps the keyboard',
  {
    account: 'gu-chen',
    expected: /503.*logout/,
  },
  async ({ page, origin, steer }) => {
    await page.goto(`${origin}/v2/admin`)
    const opener = page.getByRole('button', { name: '打开管理导航' })
    const drawer = page.getByRole('dialog', { name: '管理主导航' })
    await opener.click()
    await drawer.waitFor()
    // Backwards from where the focus starts, the drawer has to lead round to its own last button,
    // not out to the page beneath.
    await page.keyboard.press('Shift+Tab')
    expect(await isFocused(drawer.getByRole('button', { name: '退出登录' }))).toBe(true)
    await page.keyboard.press('Escape')
    await drawer.waitFor({ state: 'hidden' })
    expect(await isFocused(opener)).toBe(true)

    await opener.click()
    await drawer.getByRole('link', { name: '审计日志' }).click()
    await page.getByRole('banner').getByRole('heading', { name: '审计日志', level: 1 }).waitFor()
    // `count()` looks once and doesn't wait, so the drawer must be gone by the time the new
    // heading stands.
    expect(await drawer.count()).toBe(0)

    await opener.click()
    await page.setViewportSize({ width: 1024, height: 768 }) // a tablet is turned
    await drawer.waitFor({ state: 'detached' })
    // Back to the phone's size, as the opener is needed again.
    await page.setViewportSize({ width: 390, height: 844 })

    await opener.click()
    await steer('faults', { path: '/api/auth/logout', status: 503 })
    await drawer.getByRole('button', { name: '退出登录' }).click()
    // `:popover-open` finds only what is shown as a popover, in the browser's top layer; the same
    // words in an ordinary element wouldn't do.
    await page.locator(':popover-open').getByText('退出失败，请重试。').waitFor() // above the drawer
  },
)
