/*
 * Three journeys around the campus map, which runs in a frame inside the explorer page. The first
 * goes from a place in the address to a search inside the frame and back to the page that was
 * named as the origin of the visit. The other two break the map in different ways, from within the
 * frame and by losing its scripts, then lift the fault and press the button that loads it again.
 */
import { journey } from './browser'

journey(
  'a student opens a place on the map, looks at another building and goes back',
  {
    account: 'lin-yushi',
    now: '2026-10-14T02:36:00Z',
    width: 1000,
    context: { viewport: { width: 1000, height: 520 }, reducedMotion: 'reduce' },
    draws: true,
  },
  async ({ page, origin }) => {
    // The place joins building and room with a dot; the panel is headed by the building alone. The
    // return path is what the link at the end of the journey follows.
    const place = new URLSearchParams({ place: '学习资源中心（一期） · 302', returnTo: '/v2/shops' })
    await page.goto(`${origin}/v2/campus/explore?${place}`)
    const panel = page.getByRole('complementary', { name: '地点详情' })
    await panel.getByRole('heading', { name: '学习资源中心（一期）' }).waitFor()
    await panel.getByRole('link', { name: /开放印刷室.*正在进行/ }).waitFor()
    await panel.getByRole('link', { name: /一座湖的四十年.*即将开始/ }).waitFor()
    await panel.getByRole('link', { name: /大学物理期中互助.*正在组队/ }).waitFor()

    // The panel steps aside for what the map finds.
    const map = page.frameLocator('iframe')
    await map.getByRole('searchbox').first().fill('体育馆')
    await panel.waitFor({ state: 'hidden' })
    await map
      .locator('#search-results')
      .getByRole('button', { name: /^体育馆/ })
      .first()
      .click()
    await panel.getByRole('heading', { name: '体育馆' }).waitFor()

    // What was typed stays, and a filter doesn't bring its list back over the filters.
    await panel.getByRole('button', { name: '关闭地点详情' }).click()
    // A click waits until the button can really receive it, so a result list lying over the
    // filters would make this step time out.
    for (const kind of ['餐饮', '设施']) await map.getByRole('button', { name: kind, exact: true }).click()

    await page.getByRole('link', { name: '返回来源页面' }).click()
    await page.waitForURL('**/v2/shops')
  },
)

journey(
  'when the map cannot be loaded, the explorer says so and tries again',
  { account: 'fang-lan', expected: /campus-map/ },
  async ({ page, origin }) => {
    const viewer = '**/campus-map/viewer/index.html*'
    await page.route(viewer, (route) =>
      route.fulfill({
        contentType: 'text/html',
        body: `<script>parent.postMessage({ type: 'quelmaris-map-error' }, location.origin)</script>`,
      }),
    )
    await page.goto(`${origin}/v2/campus/explore`)
    await page.getByRole('alert').getByText('地图暂时无法显示').waitFor()
    // Lifted before the press, or the second attempt would be answered with the same error.
    await page.unroute(viewer)
    await page.getByRole('button', { name: '重新加载' }).click()
    await page.getByText('地图暂时无法显示').waitFor({ state: 'detached' })
  },
)

journey(
  'a map whose first script is lost can be loaded again',
  { expected: /ERR_FAILED|WebGL/ },
  async ({ page, origin }) => {
    // With every script file aborted, the button to load again has to come from the document
    // itself.
    await page.route('**/*.js', (route) => route.abort())
    await page.goto(`${origin}/campus-map/viewer/`)
    const again = page.getByRole('button', { name: '重新加载' })
    await again.waitFor()
    await page.unroute('**/*.js')
    await again.click()
    await page.getByText('正在加载校园地图').waitFor()
  },
)
