/*
 * Runs the framed map as its host page would: messages go in through tell, answers come back
 * through hear and heard, and the view is read from the hash of the frame's address. The first
 * journey mixes pointer, buttons and messages in one sequence, so its counts of selections and the
 * camera it compares depend on the steps before. The others cover picking a point on the ground,
 * missing place data and a model that doesn't arrive. Routes that withhold a file are set before
 * the page opens, or the request would already be gone.
 */
import type { Frame } from 'playwright-core'
import { expect } from 'vitest'
import { campusBuildings } from '../contracts/buildings'
import { campusLandmarks } from '../contracts/campus-landmarks'
import { journey } from './browser'
import { openFramed, situation } from './framed-map'

/** The view is written into the address whenever the picture rests. */
const viewOf = (map: Frame) => new URLSearchParams(new URL(map.url()).hash.slice(1))
/**
 * Hands back a polling expectation, so the matcher that follows is tried until the address has
 * caught up. A key that isn't in the hash reads as null.
 */
const seen = (map: Frame, key: string) => expect.poll(() => viewOf(map).get(key))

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
  // Four intermediate moves make this a drag in progress, not a single jump of the pointer.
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

  // The phase was narrowed to "2" above, so returning to "all" shows that the overview message
  // resets the filter as well as the view.
  await tell({ action: 'overview' })
  await seen(map, 'campus').toBe('all')

  await tell({ action: 'focus', id: campusLandmarks.library })
  await hear('quelmaris-map-selected')
  await map.getByRole('heading', { name: '学习资源中心' }).waitFor()
  await tell({ action: 'dismiss' })
  await map.locator('.panel.detail').waitFor({ state: 'hidden' })
  await page.mouse.click(500, 270) // houses stand all over the middle of the picture
  // The focus message caused the first selection, so the click has to bring a second. The
  // destructuring below skips the first for the same reason.
  await hear('quelmaris-map-selected', 2)
  const [, picked] = (await heard('quelmaris-map-selected')) as { id: string }[]
  // Which house lies under the pointer isn't fixed. Its id is looked up in the shared list, and
  // the heading must carry the name found there.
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
  // It is enough that the camera leaves its former place; where it comes to rest for these two
  // points isn't checked.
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
  await page.mouse.click(410, 385) // the square before it, where no name ever lies
  await hear('quelmaris-map-picked')
  const [picked] = (await heard('quelmaris-map-picked')) as { point: [number, number]; id: string }[]
  const [east, north] = picked!.point
  // An empty id means that the point belongs to no building.
  expect(picked!.id).toBe('')
  // The picked point must lie less than 15 from (271, -431). For example, (280, -440) is off by 9
  // and 9, about 12.7, and passes; (283, -441) is off by 12 and 10, about 15.6, and fails.
  expect(Math.hypot(east - 271, north + 431)).toBeLessThan(15)
})

journey(
  'without the data of its places the map can still be seen',
  { ...situation, expected: /reference-places/ },
  async ({ page, origin }) => {
    await page.route(/reference-places\.json/, (route) => route.fulfill({ status: 404, body: '' }))
    const { map, heard, hear, tell } = await openFramed(page, origin)
    await hear('quelmaris-map-visible')
    await hear('quelmaris-map-error')
    // Both messages are sent although the places are missing. The map has to get past them: the
    // loading screen still goes and no selection is reported.
    await tell({ action: 'focus', id: campusLandmarks.library })
    await tell({ action: 'overview' })
    await map.locator('#loading').waitFor({ state: 'hidden' })
    await map.getByRole('button', { name: '刷新' }).waitFor()
    // A message that should not come can't be waited for, so half a second is allowed before the
    // lists are checked for being empty.
    await page.waitForTimeout(500)
    expect(await heard('quelmaris-map-ready')).toEqual([])
    expect(await heard('quelmaris-map-selected')).toEqual([])
  },
)

journey('a model that never comes leaves a way out', situation, async ({ page, origin }) => {
  await page.route(/campus-lod2/, () => {})
  // Installed before the page opens, so that the timers it sets while loading follow this clock
  // and the jump of 30 seconds reaches them.
  await page.clock.install()
  await page.goto(`${origin}/campus-map/viewer/`, { waitUntil: 'domcontentloaded' })
  await page.clock.fastForward(30_000)
  const wayOut = page.getByRole('button', { name: '重新加载' })
  await wayOut.click()
  // The model is still withheld at this point, so the loading text has to appear again after the
  // reload.
  await page.getByText('即将进入三维地图').waitFor()
  await page.unroute(/campus-lod2/) // the line is good again
  await page.locator('#loading').waitFor({ state: 'hidden' })
})
