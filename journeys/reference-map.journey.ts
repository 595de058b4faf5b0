/*
 * Two journeys drive the campus maps: one opens the flat map in a dialog over the 3D map, the
 * other uses it as a page of its own. Both wait for attributes that the maps set on their elements
 * when they are ready, because a drawn map has no text to wait for. Network routes are put in
 * place just before the step that should fail. A place chosen on the flat map has to appear in the
 * detail panel of the 3D map.
 */
import type { FrameLocator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { planeToLonLat } from '../contracts/campus-plane'
import { journey } from './browser'

const context = { reducedMotion: 'reduce' } as const

const placesReady = (page: Page) => page.locator('#stage[data-details-ready-ms]').waitFor()
/**
 * The same flat map runs in a frame and as a page, so both are accepted. The name of the dataset
 * is part of the selector: waiting for `basic` isn't satisfied by a `full` map that is still
 * there.
 */
const drawn = (map: Page | FrameLocator, dataset = 'full') =>
  map.locator(`#map[data-loaded=${dataset}]`).waitFor()

journey(
  'From the 3D map to the flat one and back, with a place found by its initials',
  { draws: true, context, expected: /ERR_FAILED/ },
  async ({ page, origin }) => {
    await page.goto(`${origin}/campus-map/viewer/`)
    await placesReady(page)
    const dialog = page.getByRole('dialog', { name: '完整地图资源' })
    const map = page.frameLocator('.reference-map-dialog iframe')
    async function press() {
      await page.getByRole('button', { name: '图层', exact: true }).dblclick() // opens only what it says
      await page.getByRole('button', { name: '查看源地图' }).click()
    }
    async function open() {
      await press()
      await drawn(map)
    }

    // The failure comes first, and the route is removed after it, so `open` below also shows that
    // one failed attempt doesn't spoil the next.
    await page.route(/flatMap/, (route) => route.abort())
    await press()
    await page.getByText('源地图暂不可用').waitFor()
    await dialog.waitFor({ state: 'hidden' })
    await page.unroute(/flatMap/)

    await open()
    await page.keyboard.press('Escape')
    await dialog.waitFor({ state: 'hidden' })
    await open()
    await map.getByRole('button', { name: '返回校园场景' }).tap()
    await dialog.waitFor({ state: 'hidden' })

    await open()
    const [lon, lat] = planeToLonLat(7000, 0)
    // The message is sent from inside the frame, as the flat map itself would send it. The first
    // parameter is the element, which isn't needed. Had the dialog closed, the search below would
    // find no map.
    await map.locator('#map').evaluate(
      (_, far) => parent.postMessage({ type: 'reference-map-locate', ...far, id: null }, location.origin),
      { lon, lat }, // too far away for the 3D map, which keeps the flat one open
    )
    await map.getByRole('searchbox').fill('lsst')
    await map.getByRole('button', { name: '临水食堂 1期' }).tap()
    await map.getByText('Waterside Canteen').waitFor()
    await map.getByRole('button', { name: '在 3D 校园中定位' }).tap()
    await dialog.waitFor({ state: 'hidden' })
    expect(await page.locator('.panel.detail #detail-title').textContent()).toBe('临水食堂')
  },
)

journey(
  'The flat map alone: another dataset, one that fails, a layer less, and on to the 3D map',
  { draws: true, context, width: 1280, expected: /style\.json/ },
  async ({ page, origin }) => {
    await page.goto(`${origin}/campus-map/viewer/reference-map`)
    await drawn(page)
    const status = page.getByRole('status')
    const dataset = page.getByLabel('地图数据')
    expect(await status.textContent()).toMatch(/^本地快照 · \d+ 个原始样式图层 · \d+ 个完整地点$/)

    await dataset.selectOption('basic')
    await drawn(page, 'basic')
    // The full style has already loaded once, so only the return to it fails. The select must then
    // go back to `basic`, the dataset that is still shown.
    await page.route('**/full/style.json', (route) => route.fulfill({ status: 503 }))
    await dataset.selectOption('full')
    await page.getByText('样式加载失败 503').waitFor()
    expect(await dataset.inputValue()).toBe('basic')

    // In the middle of the map lies the lake, and below it the campus's ground.
    async function clicked() {
      await page.locator('#map').click()
      return page.locator('#inspection h2').textContent()
    }
    // Each row toggles the same layer. The first click hides the water, so the ground answers; the
    // second shows it again, so the lake does. Polling repeats the click on the map until the
    // change is drawn.
    for (const [layer, name] of [
      ['水域', '珂庐大学'],
      ['水域', '澜湖'],
    ] as const) {
      await page.getByRole('checkbox', { name: layer, exact: true }).click()
      await expect.poll(clicked).toBe(name)
    }
    await page.getByRole('button', { name: '在 3D 校园中定位' }).click()
    await placesReady(page)
    expect(new URL(page.url()).pathname).toBe('/campus-map/viewer/')
    expect(await page.locator('.panel.detail #detail-title').textContent()).toBe('澜湖')
  },
)
