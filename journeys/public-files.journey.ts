/*
 * Checks what the service worker keeps: scripts and styles under /assets/, and nothing else. The
 * worker is registered by hand on one page, the next visit fills its cache, and the connection is
 * then cut to see what a visitor gets.
 */
import { expect } from 'vitest'
import { journey } from './browser'

journey(
  'public files are kept for bad moments, answers of the backend never',
  { account: 'lin-yushi', expected: /ERR_|503/ },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/terms`)
    await page.evaluate(async () => {
      await navigator.serviceWorker.register('/access-worker.js', { scope: '/', updateViaCache: 'none' })
      await navigator.serviceWorker.ready
    })
    await page.goto(`${origin}/v2`)
    await page.getByRole('navigation').first().waitFor()
    // Reads the paths from the first cache by name, so it relies on the files being in that one.
    const kept = () =>
      page.evaluate(async () => {
        const [name] = await caches.keys()
        return (await (await caches.open(name!)).keys()).map(({ url }) => new URL(url).pathname)
      })
    await expect.poll(kept).toContainEqual(expect.stringMatching(/^\/assets\/app-.*\.js$/))
    expect((await kept()).filter((path) => !/^\/assets\/.*\.(js|css)$/.test(path))).toEqual([])

    await page.context().setOffline(true)
    const answer = await page.goto(`${origin}/v2/me`)
    // There is no network now, so this 503 can't come from the server.
    expect(answer?.status()).toBe(503)
    await page.getByRole('heading', { name: '连接暂时中断' }).waitFor()
    await page.context().setOffline(false)
    await page.getByRole('button', { name: '重新加载' }).click()
    await page.getByRole('navigation').first().waitFor()
  },
)
