/*
 * Walks through the promo page as different visitors meet it: by keyboard only, with reduced
 * motion, in windows of several sizes, and with pictures, 3D models, WebGL or scripts unavailable.
 * Much of the page's state is read from the classes of its #top element and from measured
 * positions and heights. Since scrolling and scenes take time, such values are often polled; plain
 * checks stand where the state must already be right.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * Rounded, because scrolling can stop at a fraction of a pixel and the checks expect whole
 * numbers.
 */
const top = (page: Page, selector: string) =>
  page.locator(selector).evaluate((element) => Math.round(element.getBoundingClientRect().top))
/**
 * Sorted, so that a comparison does not depend on the order in which classes were added.
 */
const classes = async (page: Page) => (await page.locator('#top').getAttribute('class'))!.split(' ').sort()

journey('a visitor with a keyboard skips the walk and looks at the product', {}, async ({ page, origin }) => {
  await page.goto(`${origin}/promo`)
  // Waits only until the heading is in the document; it may still be out of view or not yet shown.
  await page.getByRole('heading', { name: '怎么开始' }).waitFor({ state: 'attached' })
  await page.keyboard.press('Tab')
  expect(await isFocused(page.getByRole('link', { name: '跳过动画，浏览产品' }))).toBe(true)
  await page.keyboard.press('Enter')
  // The section has to come to rest 24 px below the window's upper edge.
  await expect.poll(() => top(page, '#experience')).toBe(24)
  await button(page, '动态效果：已减少').waitFor()

  await page.keyboard.press('Tab')
  const tab = (name: string) => page.getByRole('tab', { name })
  expect(await isFocused(tab('今天'))).toBe(true)
  await page.keyboard.press('ArrowLeft')
  expect(await isFocused(tab('校园'))).toBe(true)
  await page.getByRole('tabpanel', { name: '校园' }).getByRole('img').waitFor()
  // Home and ArrowDown work on the tabs without a click, and the link in the panel shows which one
  // they chose.
  await page.keyboard.press('Home')
  await page.keyboard.press('ArrowDown')
  const panel = page.getByRole('tabpanel')
  expect(await panel.getByRole('link').getAttribute('href')).toBe('/v2/activities?section=activities')
  await page.keyboard.press('Tab')
  expect(await isFocused(panel)).toBe(true)

  await button(page, '怎样开始使用？').press('Enter')
  // Opening the second answer must close the first, so one paragraph remains visible.
  await button(page, '怎样放到手机主屏幕？').press('Space')
  expect(await page.locator('.faq p:visible').count()).toBe(1)

  await button(page, '打开导航').press('Enter')
  await page.keyboard.press('Escape')
  // Escape must return the focus to the menu button, because the next Enter relies on it to open
  // the menu again.
  expect(await isFocused(button(page, '打开导航'))).toBe(true)
  await page.keyboard.press('Enter')
  await page.getByRole('navigation', { name: '手机章节导航' }).getByRole('link', { name: '换个视角' }).click()
  await expect.poll(() => top(page, '#campus')).toBe(24)
  expect(await page.locator('#mobile-navigation').isVisible()).toBe(false)
})

journey('scenes follow window, system and visitor', { width: 1280 }, async ({ page, origin }) => {
  await page.goto(`${origin}/promo`)
  const moving = ['has-connection-motion', 'has-opening-motion']
  await expect.poll(() => classes(page)).toEqual([...moving, 'has-spatial-motion', 'quelmaris'])
  const toggle = page.locator('.motion-toggle')
  await toggle.scrollIntoViewIfNeeded()
  await expect.poll(() => classes(page)).toContain('at-footer')
  // The toggle's place is noted before motion is switched off. The page changes its layout then,
  // and the button must stay under the visitor's pointer to within 3 px.
  const place = await top(page, '.motion-toggle')
  await toggle.click()
  expect(await classes(page)).toEqual(['at-footer', 'is-quiet', 'past-opening', 'quelmaris'])
  expect(Math.abs((await top(page, '.motion-toggle')) - place)).toBeLessThan(3)
  // Scenes that were stopped must not leave inline styles behind, or parts could stay half moved.
  expect(await page.locator('main [style]').count()).toBe(0)
  await toggle.click()
  expect(await classes(page)).toContain('has-spatial-motion')

  const heightOf = (selector: string) =>
    page.locator(selector).evaluate((element) => element.getBoundingClientRect().height)
  // At 700 px the opening is 1.75 times the window's height, 1400 for 800; one pixel more makes it
  // twice the height, 1600. The low window further down follows neither factor.
  await page.setViewportSize({ width: 700, height: 800 })
  await expect.poll(() => heightOf('.opening')).toBe(1400)
  expect(await classes(page)).not.toContain('has-spatial-motion')
  await page.setViewportSize({ width: 701, height: 800 })
  await expect.poll(() => heightOf('.opening')).toBe(1600)
  await page.setViewportSize({ width: 1280, height: 560 })
  await expect.poll(() => heightOf('.opening')).toBe(780)
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await button(page, '已跟随系统减少动态').waitFor()
  // The system's wish takes precedence, so the visitor can't switch motion on again here.
  expect(await toggle.isDisabled()).toBe(true)
  expect(await classes(page)).toContain('is-quiet')
})

journey(
  'a screen without its small copies shows the unconverted picture',
  { expected: /404/ },
  async ({ page, origin }) => {
    await page.route('**/promo/optimized/home-*', (route) => route.fulfill({ status: 404 }))
    await page.goto(`${origin}/promo#experience`)
    // Matches only a picture that is marked as replaced and has lost its srcset, since the browser
    // would go on choosing from a srcset.
    const screen = page.locator('img[data-original-fallback=true]:not([srcset])')
    await screen.waitFor()
    // decode() rejects if the picture can't be read, so this shows that the fallback really
    // loaded.
    await screen.evaluate((image: HTMLImageElement) => image.decode())
    expect(await screen.getAttribute('src')).toBe('/promo/home.png')
  },
)

journey(
  'the campus opens in 3D at the second try, turns, and gives the focus back',
  {
    draws: true,
    width: 820,
    expected: /503/,
  },
  async ({ page, origin }) => {
    const model = '**/kolu-campus-*.glb'
    await page.route(model, (route) => route.fulfill({ status: 503 }))
    await page.goto(`${origin}/promo#campus`)
    const launch = page.getByRole('button', { name: /^换个视角/ })
    await launch.click()
    await page.getByText('三维场景暂时无法打开。').waitFor()
    // The failure is lifted before the second try, which has to fetch the model again.
    await page.unroute(model)
    await button(page, '重新加载').click()
    await button(page, '俯瞰').waitFor()

    const canvas = page.locator('.world-canvas canvas')
    // The canvas as text, so that two views can be compared without knowing what they show.
    const picture = () => canvas.evaluate((element: HTMLCanvasElement) => element.toDataURL())
    const before = await picture()
    await page.keyboard.press('Tab')
    await page.keyboard.press('Tab')
    await page.keyboard.press('Enter')
    expect(await button(page, '转个方向').getAttribute('aria-pressed')).toBe('true')
    // The button's state alone would not prove that the scene moved, so the drawing itself has to
    // change.
    await expect.poll(picture).not.toBe(before)
    await button(page, '返回实景').click()
    await launch.waitFor()
    await expect.poll(() => isFocused(launch)).toBe(true)
    // The canvas must leave the document and not merely be hidden.
    expect(await canvas.count()).toBe(0)
  },
)

journey(
  'without WebGL the map is one link away',
  { launch: ['--disable-3d-apis'], expected: /WebGL/ },
  async ({ page, origin }) => {
    await page.goto(`${origin}/promo#campus`)
    await page.getByRole('button', { name: /^换个视角/ }).click()
    const way = page.getByRole('link', { name: '打开校园地图 ↗' })
    expect(await way.getAttribute('href')).toBe('/v2/campus/explore')
  },
)

journey(
  'without scripts the page says what this is and leads to the app',
  { context: { javaScriptEnabled: false } },
  async ({ page, origin }) => {
    await page.goto(`${origin}/promo`)
    await page.getByRole('heading', { name: '澜汀舍 · 校园，不止于上课' }).waitFor()
    // Reading an attribute fails if several links match, so this also requires that the page has
    // just one.
    const way = page.getByRole('link')
    expect(await way.getAttribute('href')).toBe('https://student.quelmaris.example/')
    expect(await page.locator('#root').isVisible()).toBe(false)
  },
)
