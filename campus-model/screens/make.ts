/*
 * Photographs the running app for the promotional page. make builds the app if needed, serves it
 * locally at a fixed time, and walks a phone-like browser through the listed screens with one
 * signed-in profile. Each screenshot becomes a PNG and two WebP files, and their addresses and
 * sizes gather in a manifest. Only when all screens are done is the manifest written as a
 * contract, together with the app icon.
 */
import { chromium, type Page } from 'playwright-core'
import sharp from 'sharp'
import { createServer } from '../../backends/server'
import { findChromium } from '../../build/chromium'
import { buildIfStale, distFolder } from '../../build/fresh'
import { constant, writeContract } from '../pictures/contract'
import { createMedia } from '../pictures/media'
import { render } from '../pictures/render'

/** A Wednesday in the sixth week, before the first lesson. */
const morning = '2026-10-14T07:40:00+08:00'

interface Screen {
  path: string
  /** What has to be there before the picture is taken. */
  ready: (page: Page) => Promise<unknown>
  /**
   * Both are in CSS pixels; a screen that leaves them out gets 376 by 762.
   */
  width?: number
  height?: number
}

/**
 * Takes the first match because Playwright refuses to wait on a locator that fits several
 * elements.
 */
const shown = (selector: string) => (page: Page) => page.locator(selector).first().waitFor()

/** The screens that the promotional page shows, each under the name of its tab. */
const screens: Record<string, Screen> = {
  home: {
    path: '/v2',
    async ready(page) {
      await page.getByRole('button', { name: '我知道了' }).click()
      // The click only starts the closing; without this wait the dialog could still be in the
      // picture.
      await page.getByRole('dialog').waitFor({ state: 'detached' })
    },
  },
  discover: {
    path: '/v2/activities?section=activities',
    ready: shown('a[href^="/v2/activities/"]'),
  },
  forum: { path: '/v2/activities', ready: shown('.post-cover') },
  partners: { path: '/v2/partners', ready: (page) => page.getByText('正在招募').waitFor() },
  coffee: { path: '/v2/coffee', ready: (page) => page.getByText('许老师').waitFor() },
  map: {
    path: `/v2/campus/explore?${new URLSearchParams({ place: '学习资源中心（一期）' })}`,
    async ready(page) {
      const details = page.getByRole('complementary', { name: '地点详情' })
      // Three minutes in place of Playwright's usual 30 seconds, as the map draws without a
      // graphics card here.
      await details.getByRole('heading', { name: '学习资源中心（一期）' }).waitFor({ timeout: 180_000 })
      await page.waitForTimeout(20_000) // the map fetches its finer models and surfaces
    },
    width: 390,
    height: 790,
  },
}

/** Pictures of the running app for the promotional page. They show the app as it is built now, so ask for them by name. */
export async function make() {
  await buildIfStale()
  // The server gets the same moment as the page's clock below, so that both agree on what is
  // today.
  const { host } = await createServer({ folder: distFolder, now: Date.parse(morning) })
  // Port 0 lets the system choose a free port, so the address is known only after listening.
  const origin = (await host.listen({ port: 0, host: '127.0.0.1' })).replace('127.0.0.1', 'localhost')
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader'],
  })
  const profile = await browser.newContext({
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    reducedMotion: 'reduce',
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
  })
  const media = createMedia()
  const manifest: Record<string, object> = {}
  try {
    // Requests of the profile share its cookies with its pages, so signing in comes before the
    // first page opens and uses the same origin.
    await profile.request.post(`${origin}/__local/account`, { data: { account: 'lin-yushi' } })
    const page = await profile.newPage()
    // Only the date stands still; timers in the page keep running, so its delays still end.
    await page.clock.setFixedTime(morning)
    for (const [name, { path, ready, width = 376, height = 762 }] of Object.entries(screens)) {
      await page.setViewportSize({ width, height })
      await page.goto(origin + path)
      await ready(page)
      // Waits until each image can be painted. One that fails to decode is passed over and doesn't
      // stop the run.
      await page.evaluate(() =>
        Promise.all([...document.images].map((image) => image.decode().catch(() => {}))),
      )
      await page.waitForTimeout(1500)
      const picture = sharp(await page.screenshot())
      const original = await picture.clone().resize(width).png({ palette: true, effort: 10 }).toBuffer()
      // The screenshot has two pixels per CSS pixel, so for a width of 376 the larger variant,
      // 752, is its full size and nothing is enlarged.
      const variants = await Promise.all(
        [width, width * 2].map(async (wide) => {
          const bytes = await picture.clone().resize(wide).webp({ quality: 80, effort: 6 }).toBuffer()
          const url = media.putTagged(`/promo/optimized/${name}-${wide}-*.webp`, bytes)
          return { url, width: wide, bytes: bytes.length }
        }),
      )
      const key = media.put(`/promo/${name}.png`, original)
      manifest[key] = { width, height, originalBytes: original.length, variants }
    }
  } finally {
    // Runs after a failure too, but the error then goes on to the caller, and neither the contract
    // nor the sweep below is reached.
    await browser.close()
    await host.close()
  }
  const icon = await render('app-icon', 96, 'webp')
  writeContract(
    'promo-images',
    [
      `export interface ScreenPicture {
        width: number
        height: number
        originalBytes: number
        variants: { url: string; width: number; bytes: number }[]
      }`,
      constant('PROMO_IMAGE_MANIFEST: Record<string, ScreenPicture>', manifest),
      constant(
        'PROMO_ICON_URL',
        media.putTagged('/promo/optimized/quelmaris-app-icon-96-*.webp', icon.bytes),
      ),
    ],
    'screens',
  )
  // Comes last, when the screens' variants and the icon have all been put into this folder.
  media.sweep('/promo/optimized')
  return `${Object.keys(manifest).join(', ')} of the running app`
}
