/*
 * Checks the map viewer opened by itself and embedded in another page. The first journey works by
 * keyboard and builds up a state step by step: camera, hidden layers, chosen building. It copies
 * that state as a link, opens the link afresh to see everything come back, and then moves the
 * simulated position from far away onto the campus. The second serves a small host page around the
 * viewer, taps the map and search results, and compares the messages the host has heard.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { planeToLonLat } from '../contracts/campus-plane'
import { journey } from './browser'

/**
 * The conversion gives longitude first; the names keep the pair from being swapped on its way to
 * the browser's geolocation.
 */
const at = (x: number, y: number, accuracy: number) => {
  const [longitude, latitude] = planeToLonLat(x, y)
  return { longitude, latitude, accuracy }
}

/**
 * Any value of the attribute will do. Both times the viewer is opened in the first journey, this
 * comes before anything is read from it.
 */
const placesReady = (page: Page) => page.locator('#stage[data-details-ready-ms]').waitFor()
const title = (page: Page) => page.locator('.panel.detail #detail-title')
const tools = (page: Page) => page.locator('#campus-dialog')
const box = (page: Page) => page.getByRole('searchbox', { name: '搜索建筑或地点' })

journey(
  'By keyboard: set up the map, find a building by its initials, share the view, be found',
  {
    draws: true,
    width: 1280,
    context: {
      geolocation: at(0, 9000, 400),
      permissions: ['geolocation', 'clipboard-read', 'clipboard-write'],
      reducedMotion: 'reduce',
      viewport: { width: 800, height: 520 },
    },
  },
  async ({ page, origin }) => {
    // a view of last time, of the village beside the campus
    await page.goto(`${origin}/campus-map/viewer/#campus=all&target=1340,0,80&camera=1340,300,380`)
    await placesReady(page)
    // As long as nothing is stored, parsing gives null, the chain undefined and the rounding NaN,
    // so the poll goes on until the view is saved.
    const metresEast = () =>
      page.evaluate(() => Math.round(JSON.parse(localStorage.getItem('campus-view')!)?.target[0]))
    await expect.poll(metresEast).toBe(1340)

    await page.getByRole('button', { name: '校园工具' }).press('Enter')
    // Space switches both layers off. Behind the link they must still be off, while 餐饮, left alone
    // here, must be on.
    await tools(page).getByLabel('水面').press('Space')
    await tools(page).getByLabel('商店').press('Space')
    await page.keyboard.press('Escape')

    await page.getByRole('button', { name: '校园生活' }).press('Enter')
    await page.locator('#building-categories').getByRole('button', { name: '餐饮' }).press('Enter')
    const kinds = await page.locator('.search-result small').allTextContents()
    // The check with every would also pass for an empty list, so the number comes first.
    expect(kinds.length).toBeGreaterThan(5)
    expect(kinds.every((text) => text.includes('餐饮'))).toBe(true)
    await page.getByRole('button', { name: '建筑', exact: true }).press('Enter')

    await box(page).focus()
    // Three initials, two steps down and Enter: the order of the results is part of what is
    // checked.
    for (const key of ['t', 's', 'g', 'ArrowDown', 'ArrowDown', 'Enter']) await page.keyboard.press(key)
    expect(await title(page).textContent()).toBe('学习资源中心（二期）')
    await page.getByRole('button', { name: '分享视角' }).press('Enter')
    await page.getByText('视角链接已复制').waitFor()
    const link = await page.evaluate(() => navigator.clipboard.readText())

    // somebody else's window, or tomorrow's
    await page.goto('about:blank')
    // Coming from a blank page, the link is loaded in full; from the viewer itself, a link
    // differing only after the # would not reload the page.
    await page.goto(link)
    await placesReady(page)
    expect(await title(page).textContent()).toBe('学习资源中心（二期）')
    expect(await tools(page).getByLabel('水面').isChecked()).toBe(false)
    expect(await tools(page).getByLabel('商店').isChecked()).toBe(false)
    expect(await tools(page).getByLabel('餐饮').isChecked()).toBe(true)

    const locate = page.getByRole('button', { name: '我的位置' })
    // The first position lies 9000 off on one axis and brings only a notice; after the move the
    // same button must report itself pressed.
    await locate.press('Enter')
    await page.getByText('你现在离校园较远').waitFor()
    await page.context().setGeolocation(at(400, -240, 20))
    await locate.press('Enter')
    await expect.poll(() => locate.getAttribute('aria-pressed')).toBe('true')
    await box(page).fill('食堂')
    const metres = (await page.locator('.search-result small').allTextContents()).map(Number.parseFloat)
    // Sorted as a copy, because sort works in place and would otherwise compare the list with
    // itself.
    expect(metres).toEqual([...metres].sort((one, other) => one - other))
    expect(metres[0]).toBeLessThan(500)
  },
)

journey(
  'Pick a place for the page around the map',
  { draws: true, context: { reducedMotion: 'reduce' } },
  async ({ page, origin }) => {
    // The listener stands before the iframe, so an early message isn't missed. Assigned without a
    // declaration, said becomes a property of window, where heard looks for it.
    const host = `<!doctype html><title>host</title><style>iframe{position:fixed;inset:0;width:100%;height:100%;border:0}</style>
      <script>said = []; addEventListener('message', ({ data }) => said.push(data))</script>
      <iframe src="/campus-map/viewer/?surface=partner-picker"></iframe>`
    await page.route('**/host', (route) => route.fulfill({ contentType: 'text/html', body: host }))
    await page.goto(`${origin}/host`)
    // Gives the latest message of a type, or undefined while none has come, which the polls treat
    // as not yet.
    const heard = (type: string) =>
      page.evaluate(
        (wanted) =>
          (window as unknown as { said: { type: string }[] }).said.findLast(({ type }) => type === wanted),
        `quelmaris-map-${type}`,
      )
    await expect.poll(() => heard('ready')).toMatchObject({ buildings: { length: 79 } })

    // The iframe fills the window, so page pixels hold inside it too. A tap on the map itself
    // picks a spot without name or id.
    await page.touchscreen.tap(195, 500)
    await expect.poll(() => heard('picked')).toMatchObject({ name: '', id: '' })
    const map = page.frameLocator('iframe')
    const row = (name: string) => map.locator('.search-result').filter({ hasText: name })
    await map.locator('#building-search').fill('咖啡')
    await row('岸边咖啡').tap()
    await expect.poll(() => heard('selected')).toMatchObject({ id: expect.stringMatching(/^way\//) })
    expect(await map.locator('#top').getAttribute('aria-pressed')).toBe('true')
    await map.getByRole('button', { name: '定位一期 · 岸边咖啡' }).waitFor()

    await map.locator('#building-search').tap()
    // This result is reported as picked, where the one before was reported as selected. The name
    // tells it from the nameless pick still on record.
    await row('书页咖啡').tap()
    await expect.poll(() => heard('picked')).toMatchObject({ name: '书页咖啡' })
  },
)
