import type { Frame, Page } from 'playwright-core'
import { expect } from 'vitest'
import { campusBuildings } from '../contracts/buildings'
import { campusLandmarks } from '../contracts/campus-landmarks'
import type { ViewerMessage } from '../contracts/viewer-messages'
import { journey } from './browser'

const situation = {
  context: { viewport: { width: 1000, height: 520 }, reducedMotion: 'reduce' as const },
  launch: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader'],
  timeout: 240_000,
}

/** A page that frames the map as the app does, and keeps what it says. */
async function openFramed(page: Page, origin: string, query = '') {
  const body = `<style>body { margin: 0 } iframe { width: 100vw; height: 100vh; border: 0; display: block }</style>
    <script>heard = []; addEventListener('message', ({ data }) => heard.push(data))</script>
    <iframe src="/campus-map/viewer/${query}"></iframe>`
  await page.route(`${origin}/framed`, (route) => route.fulfill({ contentType: 'text/html', body }))
  await page.goto(`${origin}/framed`)
  const map = page.frames()[1]!
  const heard = (type: ViewerMessage['type']) =>
    page.evaluate(
      (wanted) =>
        (window as unknown as { heard: ViewerMessage[] }).heard.filter(({ type }) => type === wanted),
      type,
    )
  const hear = (type: ViewerMessage['type'], times = 1) =>
    expect.poll(async () => (await heard(type)).length, { timeout: 120_000, message: type }).toBe(times)
  const tell = (command: object) =>
    page.evaluate((sent) => {
      const message = { type: 'quelmaris-map-command', ...sent }
      window.frames[0]!.postMessage(message, location.origin)
    }, command)
  return { map, heard, hear, tell }
}

/** The view is written into the address whenever the picture rests. */
const viewOf = (map: Frame) => new URLSearchParams(new URL(map.url()).hash.slice(1))
const seen = (map: Frame, key: string) => expect.poll(() => viewOf(map).get(key), { timeout: 40_000 })

journey('the map in a frame: turn it, pick a house, follow the page around it', situation, async (visit) => {
  const { page, origin } = visit
  const { map, heard, hear, tell } = await openFramed(page, origin)
  await hear('quelmaris-map-visible')
  await hear('quelmaris-map-ready')
  const [ready] = await heard('quelmaris-map-ready')
  expect(ready).toMatchObject({ buildings: campusBuildings.map(({ id, name }) => ({ id, name })) })
  await seen(map, 'campus').toBe('all')

  const before = viewOf(map).get('camera')
  await map.locator('.map-label:visible').first().hover() // a drag may begin on a name
  await page.mouse.down()
  await page.mouse.move(500, 400, { steps: 4 })
  await page.mouse.up()
  await seen(map, 'camera').not.toBe(before)

  await map.getByRole('button', { name: '二期', exact: true }).click()
  await seen(map, 'campus').toBe('2')
  await map.getByRole('button', { name: '图层', exact: true }).click()
  await map.getByText('模型资料与高级设置').click()
  await map.getByLabel('显示精度').selectOption('1')
  await map.getByText('二期空间基线 · LOD 1').waitFor()
  await map.getByLabel('关闭地图设置').click()

  await tell({ action: 'overview' })
  await seen(map, 'campus').toBe('all')

  await tell({ action: 'focus', id: campusLandmarks.library })
  await hear('quelmaris-map-selected')
  await map.getByRole('heading', { name: '学习资源中心' }).waitFor()
  await tell({ action: 'dismiss' })
  await map.locator('.panel.detail').waitFor({ state: 'hidden' })
  await page.mouse.click(500, 270) // houses stand all over the middle of the picture
  await hear('quelmaris-map-selected', 2)
  const [, picked] = (await heard('quelmaris-map-selected')) as { id: string }[]
  const house = campusBuildings.find(({ id }) => id === picked!.id)!
  await map.getByRole('heading', { name: house.name }).waitFor()

  const far = viewOf(map).get('camera')
  await tell({
    action: 'route',
    points: [
      [160, -400],
      [300, -380],
    ],
  })
  await seen(map, 'camera').not.toBe(far)
  await tell({ action: 'route', points: null })
  await tell({ action: 'layout' })

  await map.evaluate(() =>
    document.querySelector('canvas')!.getContext('webgl2')!.getExtension('WEBGL_lose_context')!.loseContext(),
  )
  await map.getByText('WebGL context lost; reload to recover').waitFor()
  await hear('quelmaris-map-error')
  await hear('quelmaris-map-ready')
})

journey('a point on the ground is picked from straight above', situation, async ({ page, origin }) => {
  const { map, heard, hear, tell } = await openFramed(page, origin, '?surface=partner-picker')
  await hear('quelmaris-map-ready')
  await map.addStyleTag({ content: '.panel.detail { display: none !important }' }) // as the app does
  await tell({ action: 'focus', id: campusLandmarks.library })
  await hear('quelmaris-map-selected')
  await page.mouse.click(520, 340) // the square before it
  await hear('quelmaris-map-picked')
  const [picked] = (await heard('quelmaris-map-picked')) as { point: [number, number]; id: string }[]
  const [east, north] = picked!.point
  expect(picked!.id).toBe('')
  expect(Math.hypot(east - 309, north + 415)).toBeLessThan(15)
})

journey(
  'without the data of its places the map can still be seen',
  { ...situation, expected: /reference-places/ },
  async ({ page, origin }) => {
    await page.route(/reference-places\.json/, (route) => route.fulfill({ status: 404, body: '' }))
    const { map, heard, hear, tell } = await openFramed(page, origin)
    await hear('quelmaris-map-visible')
    await hear('quelmaris-map-error')
    await tell({ action: 'focus', id: campusLandmarks.library })
    await tell({ action: 'overview' })
    await map.locator('#loading').waitFor({ state: 'hidden' })
    await map.getByRole('button', { name: '刷新' }).waitFor()
    await page.waitForTimeout(500)
    expect(await heard('quelmaris-map-ready')).toEqual([])
    expect(await heard('quelmaris-map-selected')).toEqual([])
  },
)
