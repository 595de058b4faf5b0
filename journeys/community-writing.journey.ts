import { fileURLToPath } from 'node:url'
import type { Route } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './browser'

const file = (path: string) => fileURLToPath(new URL(`../${path}`, import.meta.url))
const photos = ['note-01.jpg', 'note-02.jpg'].map((name) => file(`static/campus-life/${name}`))
const film = file('backends/campus/seed/lake-rain.webm')

const title = '天黑以前，湖边亮灯的顺序'
const offline = /ERR_INTERNET_DISCONNECTED|ERR_EMPTY_RESPONSE|ERR_CONNECTION|ERR_FAILED/

journey(
  'a note survives a lost line and a killed page, and is published once',
  { account: 'lin-yushi', expected: offline, timeout: 120_000 },
  async ({ page, origin, backends }) => {
    const campus = () => backends.current.campus.campus
    const status = page.locator('.composer-state').getByRole('status')
    const words = page.getByRole('textbox', { name: '正文' })
    const saved = () => status.getByText('草稿已保存').waitFor()

    await page.goto(`${origin}/v2/community`)
    await page.getByRole('button', { name: '发布笔记' }).click()
    await page.getByRole('textbox', { name: '标题' }).fill(title)
    await page.locator('input[type=file][multiple]').setInputFiles(photos)
    await page.locator('input[accept^="video"]').setInputFiles(film)
    await saved()

    await page.context().setOffline(true)
    await words.fill('钟楼先亮，然后是对岸的图书馆。')
    await status.getByText('草稿保存失败').waitFor()
    await page.context().setOffline(false)
    await words.fill('钟楼先亮，然后是对岸的图书馆，最后才是路灯。')
    await page.getByRole('button', { name: '重试保存' }).first().click()
    await saved()

    await page.close()
    const next = await page.context().newPage()
    await next.goto(`${origin}/v2/me`)
    await next.getByRole('button', { name: /草稿箱/ }).click()
    await next.getByRole('button', { name: title }).click()
    await next.getByRole('textbox', { name: '正文' }).waitFor()
    expect(await next.getByRole('textbox', { name: '正文' }).inputValue()).toContain('最后才是路灯')
    expect(await next.getByAltText(/待发布图片/).count()).toBe(2)
    await next.getByLabel('待发布视频').waitFor()

    // The note arrives, its answer doesn't.
    const lose = (route: Route) => route.fetch().then(() => route.abort('connectionreset'))
    await next.route('**/api/commands', lose, { times: 1 })
    const publish = next.getByRole('button', { name: '发布笔记', exact: true }).last()
    await publish.click()
    await next.getByText('网络连接中断，请检查网络后重试。').first().waitFor()
    await publish.click()
    await next.getByRole('dialog', { name: title }).waitFor()
    const own = (kind: 'post' | 'draft') =>
      campus()
        .ofKind(kind)
        .filter(({ data }) => data.title === title)
    expect(own('post').map(({ data }) => [data.images.length, data.videoId !== null])).toEqual([[2, true]])
    expect(own('draft')).toEqual([])
  },
)
