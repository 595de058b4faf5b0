/*
 * Opens the app's pages at a phone's and a desktop's width and collects what is wrong with them:
 * serious accessibility violations found by axe, and content wider than the window. Addresses come
 * from the route table plus a list of extra views, and are grouped by the account that may open
 * them, one journey for each account and width. A page is looked at in light and then in dark
 * colours. Faults are gathered as text and compared with an empty list only at the end, so one run
 * reports them together.
 */
import axe from 'axe-core'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { ROUTES } from '../campus-life/core/shell/route-table'
import { journey, settle } from './browser'

/** Who opens an address of the app; the first row that fits counts. */
const visitors: [address: RegExp, account: string][] = [
  [/^\/v2\/admin\/(moderation|keywords)$/, 'song-zhiwei'],
  [/^\/v2\/admin/, 'gu-chen'],
  [/^\/v2\/teacher/, 'zhou-heming'],
  [/^\/workspace\/(admin|sports)/, 'gu-chen'],
  [/./, 'lin-yushi'],
]
/**
 * A pattern with a parameter can't be visited, so a real address takes its place. The pattern
 * still chooses the account and names the page in the report.
 */
const examples: Record<string, string> = { '/v2/activities/:id': '/v2/activities/guqin-evening' }
/** Some pages have more than one face. */
const faces = [
  '/v2/activities?section=activities',
  '/v2/me?tab=events',
  '/v2/me?tab=profile',
  '/v2/me?tab=verification',
  ...['cases', 'hotspots', 'jobs', 'similarity', 'quality', 'samples', 'datasets', 'history'].map(
    (tool) => `/v2/admin/moderation?tool=${tool}`,
  ),
  ...['home', 'community', 'coffee', 'profile', 'sports', 'admin'].map((tab) => `/workspace/${tab}`),
]
/**
 * Only routes whose entry in the table is an object are visited; entries of other types are left
 * out.
 */
const addresses = [...Object.keys(ROUTES).filter((path) => typeof ROUTES[path] === 'object'), ...faces]
/**
 * The last row fits any address that is not empty, so the search finds a row and the assertion
 * holds.
 */
const accountFor = (path: string) => visitors.find(([address]) => address.test(path))![1]

/** What a person would stumble over on the page as it stands. */
async function faultsOf(page: Page) {
  // Above zero when the page can be scrolled sideways: content of 410 px in a window of 390 gives
  // 20.
  const wide = await page.evaluate(() => document.documentElement.scrollWidth - innerWidth)
  const found = await page.evaluate(async () => {
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run({
      runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'],
      resultTypes: ['violations'],
      // A name may leave out the times and places that stand beside it.
      rules: { 'label-content-name-mismatch': { enabled: false } },
    })
    // One line for each element concerned, so a rule broken in three places gives three faults.
    // Lesser violations are dropped.
    return violations.flatMap(({ id, impact, nodes }) =>
      impact === 'serious' || impact === 'critical' ? nodes.map(({ target }) => `${id}: ${target}`) : [],
    )
  })
  return wide > 0 ? [...found, `${wide} px wider than its window`] : found
}

/** What is found is looked at a second time: a card that came meanwhile is pale as it fades in. */
async function lastingFaults(page: Page) {
  await settle(page)
  if ((await faultsOf(page)).length === 0) return []
  await page.waitForTimeout(1000)
  await settle(page)
  return faultsOf(page)
}

async function look(page: Page, address: string) {
  await page.locator(':is(h1, h2):visible').first().waitFor()
  await page.locator('[aria-busy=true]:visible').first().waitFor({ state: 'hidden' })
  // Axe lives in the page's own window and is lost with each navigation, so it is put in again for
  // each address.
  await page.evaluate(axe.source)
  const light = await lastingFaults(page)
  await page.evaluate(() => document.documentElement.setAttribute('data-ui-theme', 'dark'))
  // Gives colour transitions time to end, since contrast measured halfway would belong to neither
  // theme.
  await page.waitForTimeout(350)
  // Faults already found in light are not repeated. The comparison is by text, so an overflow of a
  // different width counts as new.
  const dark = (await lastingFaults(page)).filter((fault) => !light.includes(fault))
  return [...light, ...dark.map((fault) => `dark, ${fault}`)].map((fault) => `${address}  ${fault}`)
}

for (const width of [390, 1280]) {
  // The Set keeps one entry for each account, and the filter below gathers that account's
  // addresses, so one sign-in serves them.
  for (const account of new Set(addresses.map(accountFor))) {
    const own = addresses.filter((path) => accountFor(path) === account)
    journey(
      `pages of ${account} at ${width} px`,
      { account, width, timeout: 180_000 },
      async ({ page, origin }) => {
        const faults: string[] = []
        for (const path of own) {
          await page.goto(origin + (examples[path] ?? path))
          faults.push(...(await look(page, path)))
        }
        expect(faults).toEqual([])
      },
    )
  }
  // Words that wait for their scene are pale.
  const calm = { width, expected: /401/, context: { reducedMotion: 'reduce' } } as const
  // No account is given, so these pages are seen as a stranger sees them.
  journey(`pages before a sign-in at ${width} px`, calm, async ({ page, origin }) => {
    const faults: string[] = []
    for (const path of ['/', '/promo', '/v2/welcome', '/v2/privacy?lang=en', '/v2/login', '/student/']) {
      await page.goto(origin + path)
      faults.push(...(await look(page, path)))
    }
    expect(faults).toEqual([])
  })
  journey(`the map opens at ${width} px`, { width }, async ({ page, origin }) => {
    await page.goto(`${origin}/campus-map/viewer/`)
    await page.getByText('校园地图').first().waitFor()
    // The map is checked only for its width and does not go through axe.
    expect(await page.evaluate(() => document.body.scrollWidth <= innerWidth)).toBe(true)
  })
}
