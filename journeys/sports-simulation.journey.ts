/*
 * Tries the simulated check-in twice: once as a page of its own and once inside a frame. The first
 * journey listens to the network from the start and ends by checking that the page itself has
 * called nothing, while its record survives reloads. The second serves a small page around the
 * frame, collects the messages that come out of it and sends others in to set the language, the
 * theme and the view.
 */
import type { Frame, Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './browser'
import { photo } from './sports-files'

const button = (page: Page | Frame, name: string) => page.getByRole('button', { name, exact: true })
const noon = '2026-10-14T12:00:00+08:00'

journey(
  'a visitor tries a check-in, whose record stays in the browser',
  { now: noon },
  async ({ page, origin }) => {
    const calls: string[] = []
    // Listens before the first load, or early calls would be missed. Documents, scripts and images
    // aren't counted, only what code asks for.
    page.on('request', (request) => {
      if (['fetch', 'xhr'].includes(request.resourceType())) calls.push(request.url())
    })
    await page.goto(`${origin}/student/quelmaris-checkin`)
    await button(page, '开始运动').click()
    await page.keyboard.press('Escape') // it has to be read
    await button(page, '我知道了').click()
    await button(page, '演示快进 · 增加 30 分钟').click()
    await page.getByText('00:30:00').waitFor()
    // The reload has to find the same thirty minutes again, to the second.
    await page.reload()
    await page.getByText('00:30:00').waitFor()
    await button(page, '使用校园示例凭证').click()
    const buffer = await photo('#2f855a')
    await page.getByLabel('选择本机照片').setInputFiles({ name: 'run.jpg', mimeType: 'image/jpeg', buffer })
    // The example counts as the first picture and the file from the device as the second.
    await page.getByText('照片 2/6').waitFor()
    await button(page, '暂停运动').click()
    await page.getByRole('slider').press('End')

    // Nothing has been written yet, so this press leads to a dialog; the same button goes through
    // once there are words.
    await button(page, '保存模拟记录').click()
    await page.getByRole('dialog', { name: '完善运动记录' }).waitFor()
    await page.keyboard.press('Escape')
    // What a visitor writes stays as it is, whatever it says.
    const words = '预计计入 <b>提交打卡</b>'
    await page.getByLabel('运动说明').fill(words)
    await button(page, '保存模拟记录').click()
    await page.getByRole('heading', { name: '模拟提交完成' }).waitFor()
    await button(page, '查看打卡记录').click()
    await page.reload()
    await button(page, '记录').click()
    // Three records are there from the start and this one is the fourth.
    await page.getByText('4 条模拟记录').waitFor()
    await page.getByRole('button', { name: '羽毛球，2026-10-14 查看详情' }).click()
    // The tags have to be visible as text. If they were taken as markup, the page would show the
    // words without them and nothing would match.
    await page.getByText(words).waitFor()
    await page.getByText('模拟计入学时：未计入').waitFor()
    await page.locator('.media-card').last().click()
    const preview = page.getByAltText('运动凭证预览')
    // The picture is held in the address itself, so showing it needs no server.
    expect(await preview.getAttribute('src')).toMatch(/^data:image\/jpeg/)
    expect(calls).toEqual([])
  },
)

journey('in a frame the check-in follows the page around it', { now: noon }, async ({ page, origin }) => {
  // The outer page gets the same origin as the frame, which lets the two exchange messages
  // addressed to that origin.
  await page.route(`${origin}/around`, (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: `<!doctype html><title>Around</title><iframe src="/student/quelmaris-checkin?compact=1" width="390" height="800"></iframe>
        <script>heard = []; addEventListener('message', ({ data }) => heard.push(data))</script>`,
    }),
  )
  await page.goto(`${origin}/around`)
  const heard = () => page.evaluate('heard') as Promise<{ type: string; height?: number }[]>
  const say = (message: object) =>
    page.evaluate((words) => frames[0]!.postMessage(words, location.origin), message)
  const view = 'quelmaris-checkin-view'
  // The first entry is the outer page itself.
  const frame = page.frames()[1]!
  await button(frame, '开始运动').waitFor()
  expect(await heard()).toContainEqual({ type: view, tab: 'exercise', phase: 'idle' })
  // Messages without a height compare as false and are passed over.
  await expect.poll(async () => (await heard()).some(({ height }) => height! > 300)).toBe(true)

  await say({ type: 'quelmaris-device-preferences', language: 'en', theme: 'dark', textSize: 'large' })
  await button(frame, 'Start exercise').click()
  await button(frame, 'Got it').click()
  await frame.getByText('Simulated duration').waitFor()
  // Polled, because the message may arrive after the text has changed.
  await expect.poll(heard).toContainEqual({ type: view, navigation: true, tab: 'exercise', phase: 'active' })
  // Exact, since the same words get a count behind them once something is chosen.
  await frame.getByText('Add workout evidence', { exact: true }).click()
  await button(frame, 'Use campus example evidence').click()
  await frame.getByText('Add workout evidence · 1 selected').waitFor()
  expect(await button(frame, 'Example evidence added').isVisible()).toBe(true)
  expect(await frame.locator('html').getAttribute('data-theme')).toBe('dark')

  await button(frame, 'Demo: add 30 minutes').click()
  await button(frame, 'Pause exercise').click()
  await frame.getByRole('slider').press('End')
  await frame.getByLabel('Exercise description').fill('Smashes')
  await button(frame, 'Submit check-in').click()
  await frame.getByRole('heading', { name: 'Simulation saved' }).waitFor()
  // Goes home first, so that the records open from another view than the one the exercise ended
  // on.
  await say({ type: 'quelmaris-checkin-select-view', tab: 'home' })
  await say({ type: 'quelmaris-checkin-select-view', tab: 'records' })
  await frame.getByText('4 simulated records').waitFor()
})
