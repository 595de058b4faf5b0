/*
 * Drives the campus map in a real browser and checks that an export or a self-check gives back
 * everything it borrowed. A snapshot taken once the map has settled is compared with later ones,
 * so each step has to end with the same model, view and viewport it began with. The first journey
 * sends four exports through one page: a model that is refused, one that hangs, one that succeeds
 * and one whose WebGL context is lost. The others run the built-in check and swap in a different
 * viewer script. Drawing is stubbed before the page opens, because an init script reaches only
 * documents loaded after it.
 */
import { readFile } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import type { Frame, Page } from 'playwright-core'
import { expect } from 'vitest'
import { campusLandmarks } from '../contracts/campus-landmarks'
import { journey } from './browser'
import { openFramed, situation } from './framed-map'

/** Stands in for the nearest level, which takes long to read. */
const smallModel = fileURLToPath(new URL('../static/campus-map/exports/campus-lod2.glb', import.meta.url))

/** Nothing here looks at what is drawn, and drawing in software takes minutes. */
const drawNothing = (page: Page) =>
  page.addInitScript(() => {
    // The stubs go on the prototype, so contexts created later inherit them. Properties are picked
    // by name without being read, since an accessor such as canvas throws when read on the
    // prototype itself. The prefix also catches drawArraysInstanced, while "clear$" spares
    // clearColor and clearDepth, which merely set state.
    const context = WebGL2RenderingContext.prototype as unknown as Record<string, () => void>
    for (const name of Object.getOwnPropertyNames(context)) {
      if (/^(draw(Arrays|Elements|Range)|clear$|blit|generateMipmap)/.test(name)) context[name] = () => {}
    }
  })

/** What a run must leave as it found it: every control, the model, the drawing's size, and by the names the camera. */
const lookAt = (map: Frame) =>
  map.evaluate(() => {
    // A select or input without an id is included too and shows up as an empty string in the
    // disabled list. Label transforms hold screen positions, so a moved camera changes them;
    // sorting makes the order of the elements irrelevant.
    const controls = [...document.querySelectorAll<HTMLButtonElement>('button[id], select, input')]
    const names = [...document.querySelectorAll<HTMLElement>('.map-label:not([hidden])')]
    const { width, height } = document.querySelector('canvas')!
    return {
      disabled: controls.filter(({ disabled }) => disabled).map(({ id }) => id),
      texts: ['export-4k', 'studio-export', 'status'].map((id) => document.getElementById(id)!.textContent),
      size: [width, height],
      names: names.map(({ title, style }) => `${title} ${style.transform}`).sort(),
    }
  })

/**
 * The zoom button serves as the sign that an export has let go of the controls. A snapshot taken
 * earlier would still list them as disabled.
 */
const isFree = (map: Frame) => map.locator('#zoom-in:not([disabled])').waitFor()

journey(
  'a still of the view leaves the map as it was, also when it fails',
  { ...situation, expected: /campus-lod0/ },
  async ({ page, origin }) => {
    await drawNothing(page)
    const { map, hear, tell } = await openFramed(page, origin)
    await hear('quelmaris-map-ready')
    await map.getByRole('button', { name: '图层', exact: true }).click()
    await map.getByText('模型资料与高级设置').click()
    // Showing level 2 keeps the map itself off campus-lod0, so the routes set for that file below
    // touch the export's own request.
    await map.getByLabel('显示精度').selectOption('2')
    await tell({ action: 'focus', id: campusLandmarks.library })
    await hear('quelmaris-map-selected')
    // The snapshot contains label positions, so it is taken after the full model is reported and
    // the view has had a moment to rest. A camera still moving would give a state that no later
    // step could match.
    await map.waitForFunction(() => document.getElementById('stage')!.dataset.fullReadyMs)
    await page.waitForTimeout(500)
    const before = await lookAt(map)
    // One control has to be disabled beforehand. Otherwise an export that simply enables every
    // control at the end would pass the comparisons.
    expect(before.disabled).toContain('weather-motion')

    await page.route(/campus-lod0/, (route) => route.fulfill({ status: 404, body: '' }))
    await map.getByRole('button', { name: '保存 4K 画面' }).click()
    await map.getByText('导出失败：Model load failed').waitFor()
    await isFree(map)
    // Compared at once, without polling: when the controls are free, the rest has to be back
    // already.
    expect(await lookAt(map)).toEqual(before)

    await page.route(/campus-lod0/, () => {}) // never arrives
    // The clock is replaced before the export starts its timer, so the jump of 120 seconds below
    // brings on the timeout without two minutes of waiting.
    await page.clock.install()
    await map.getByRole('button', { name: '保存 4K 画面' }).click()
    await map.getByText('正在生成 4K…').waitFor()
    // The address changes in the middle of the export. Its selection is the second one heard,
    // after the focus above, and it names the same place, so the first snapshot still holds once
    // the view has arrived.
    await map.evaluate((id) => location.assign(`#place=${id}`), campusLandmarks.library)
    await page.clock.fastForward(120_000)
    await map.getByText('导出失败：Model load timed out').waitFor()
    await hear('quelmaris-map-selected', 2) // the link opens now
    await expect.poll(() => lookAt(map)).toEqual(before)

    // Without a handler argument this removes both handlers set for the pattern, the 404 and the
    // one that never answers.
    await page.unroute(/campus-lod0/)
    await page.route(/campus-lod0/, (route) => route.fulfill({ path: smallModel }))
    // With motion allowed, the focus below starts a flight, and the export begins while the camera
    // is under way.
    await page.emulateMedia({ reducedMotion: 'no-preference' })
    await tell({ action: 'focus', id: campusLandmarks.library }) // the map is still on its way there
    await map.getByRole('button', { name: '保存 4K 画面' }).click()
    await map.getByText(/正在渲染 \d+ \/ 16…/).waitFor()
    // Both arrive during rendering and are treated differently. The new window size must show once
    // the map is back, but the final comparison demands the library view, so the overview must
    // leave no trace.
    await tell({ action: 'overview' })
    await page.setViewportSize({ width: 900, height: 500 })
    const link = map.getByRole('link', { name: '下载 PNG' })
    await link.waitFor()
    // The wait is set up together with the click, since a download that starts before anyone
    // listens would be missed.
    const [download] = await Promise.all([page.waitForEvent('download'), link.click()])
    expect(download.suggestedFilename()).toMatch(/^KOLU-4K-学习资源中心（一期）-\d{13}\.png$/)
    const picture = await readFile(await download.path())
    // In a PNG, 8 bytes of signature, 4 of length and 4 of chunk type come before the width, so it
    // starts at byte 16 and the height at byte 20, both big-endian.
    expect([picture.readUInt32BE(16), picture.readUInt32BE(20)]).toEqual([3840, 2160])
    await map.getByRole('button', { name: '返回地图' }).click()
    await isFree(map)
    expect((await lookAt(map)).size).toEqual([900, 500])
    await page.setViewportSize(situation.context.viewport)
    await expect.poll(() => lookAt(map)).toEqual(before)

    await map.getByLabel('关闭地图设置').click()
    await map.getByRole('button', { name: '光影', exact: true }).click()
    await map.getByRole('button', { name: '渲染 4K 原图' }).click()
    await map.getByText(/^渲染 \d+ \/ 16/).waitFor()
    // Asking the canvas for webgl2 again returns the context the map already uses, so the
    // extension takes away the real one. The progress text above makes sure this happens during
    // rendering.
    await map.evaluate(() =>
      document
        .querySelector('canvas')!
        .getContext('webgl2')!
        .getExtension('WEBGL_lose_context')!
        .loseContext(),
    )
    await map.getByText('导出失败：WebGL context lost').waitFor()
    await isFree(map)
    // Label positions are left out here; after a lost context the controls, texts and size are
    // what is compared.
    const { disabled, texts, size } = await lookAt(map)
    expect({ disabled, texts, size }).toEqual({
      disabled: before.disabled,
      texts: before.texts,
      size: before.size,
    })
    expect(await map.locator('#export-preview').count()).toBe(0)
  },
)

journey('the map checks itself and is free again', situation, async ({ page, origin }) => {
  await drawNothing(page)
  await page.goto(`${origin}/campus-map/viewer/`)
  const map = page.mainFrame()
  await map.waitForFunction(() => document.getElementById('stage')!.dataset.fullReadyMs)
  const before = await lookAt(map)
  // Keeps a copy of the report as it is sent and then passes the request on unchanged. The copy is
  // needed because saving fails with 503 below, while the measurements in it are still to be read.
  await map.evaluate(() => {
    const reach = window.fetch
    window.fetch = (address, options) => {
      if (address === '/api/evidence') document.body.dataset.report = options!.body as string
      return reach(address, options)
    }
  })
  // An ordinary click would wait for the button to become visible. For the same reason the waits
  // below ask for "attached".
  await map.locator('#run-qa').dispatchEvent('click') // no page shows this button
  await map.locator('#run-qa', { hasText: '核对' }).waitFor({ state: 'attached' })
  await page.setViewportSize({ width: 900, height: 500 })
  await map.locator('#run-qa', { hasText: '验收失败' }).waitFor({ state: 'attached' })
  expect(await map.locator('#qa-report').textContent()).toContain('Cannot save evidence: HTTP 503')
  const { models, idleRendering, assetStatus } = JSON.parse(
    await map.evaluate(() => document.body.dataset.report!),
  )
  // The array must have exactly these three levels in this order, though each entry may carry
  // further fields.
  expect(models).toMatchObject(
    [0, 1, 2].map((lod) => ({ lod, matchesBuild: true, paintTextures: { pass: true } })),
  )
  expect({ assetStatus, idle: idleRendering.status }).toEqual({ assetStatus: 'PASS', idle: 'PASS' })
  expect((await lookAt(map)).size).toEqual([900, 500])
  await page.setViewportSize(situation.context.viewport)
  await expect.poll(() => lookAt(map)).toEqual(before)
})

journey('the earlier program draws the campus too', situation, async ({ page, origin }) => {
  await drawNothing(page)
  await page.route(/\/assets\/viewer-.*\.js/, async (route) => {
    // The real answer is fetched first, because the script is told apart by its size: above
    // 100,000 bytes it is replaced by campus.js, and smaller chunks pass through as they came.
    const response = await route.fetch()
    const isProgram = (await response.body()).length > 100_000
    if (!isProgram) return route.fulfill({ response })
    return route.fulfill({ response: await route.fetch({ url: `${origin}/campus-map/viewer/campus.js` }) })
  })
  const { map, heard, hear } = await openFramed(page, origin)
  await hear('quelmaris-map-ready')
  // Asked after the ready message has come, so an empty list means this program became ready
  // without announcing that it was visible.
  expect(await heard('quelmaris-map-visible')).toEqual([])
  expect(await map.evaluate(() => document.getElementById('stage')!.dataset.finishesReady)).toBe('true')
  await map.locator('.map-label:visible').first().click()
  await hear('quelmaris-map-selected')
})
