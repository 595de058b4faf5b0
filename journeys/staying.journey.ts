/*
 * Checks that scroll offset, page elements and focus survive moving about. The first part scrolls
 * home to 500, leaves and returns, then opens and closes the notices over it; the second goes back
 * from an organization to the link that led there.
 */
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

journey('places and pages stay where they were', { account: 'lin-yushi' }, async ({ page, origin }) => {
  const tabs = page.getByRole('navigation', { name: '手机主导航' })
  const home = page.getByRole('region', { name: '课程与待办' })
  const offset = () => page.evaluate(() => scrollY)

  await page.goto(`${origin}/v2`)
  await home.waitFor()
  await page.waitForLoadState('networkidle')
  await page.evaluate(async () => void (await document.fonts.ready)) // with its fonts the page moves a little
  await page.evaluate(() => scrollTo(0, 500))
  await tabs.getByRole('link', { name: '校园' }).click()
  await home.waitFor({ state: 'detached' })
  await expect.poll(offset).toBe(0)
  await tabs.getByRole('link', { name: '首页' }).click()
  await home.waitFor()
  expect(await offset()).toBe(500)

  // A handle stays tied to this one element, whereas a locator would also accept a new one. If
  // home were built again beneath the dialog, isVisible would be false.
  const sameHome = await home.elementHandle()
  await page.getByRole('link', { name: '未读通知' }).click()
  const notices = page.getByRole('dialog', { name: '通知' })
  expect([await offset(), await sameHome!.isVisible()]).toEqual([500, true])
  await notices.getByRole('button', { name: '关闭' }).click()
  await notices.waitFor({ state: 'detached' })
  expect([await offset(), await sameHome!.isVisible()]).toEqual([500, true])

  await page.goto(`${origin}/v2/organizations`)
  const club = page.getByRole('main').getByRole('link', { name: /远足社/ })
  await club.press('Enter')
  await club.waitFor({ state: 'detached' })
  await page.goBack()
  await expect.poll(() => isFocused(club)).toBe(true)
})
