/*
 * Tests the sports page where time, network and browser get in the way: an exercise clock across
 * reloads and a lost answer, an embedded platform that fails in three ways, and a class joined by
 * camera. The first journey moves the backend's clock and drops an answer through steer; the
 * second replaces answers inside the browser and controls its timers. The third needs a film of a
 * QR code, which is written while the module loads and lies in a temporary folder that is removed
 * at the end.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { afterAll, expect } from 'vitest'
import { isFocused, journey } from './browser'
import { writeQrVideo } from './qr-video'

const folder = mkdtempSync(join(tmpdir(), 'campus-class-'))
afterAll(() => rmSync(folder, { recursive: true }))

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
const command = '/api/movement/command'

journey(
  'the exercise clock is right after a reload, a pause whose answer is lost, and an hour in the pocket',
  { account: 'xu-anran', expected: /ERR_EMPTY_RESPONSE|409/ },
  async ({ page, origin, steer }) => {
    // Sets the time with an explicit +08:00, so the result does not depend on the time zone of the
    // machine.
    const at = (time: string) => steer('clock', { now: `2026-10-14T${time}+08:00` })
    const shows = (time: RegExp) => page.getByRole('timer').filter({ hasText: time }).waitFor()
    async function open() {
      await page.goto(`${origin}/v2/sports`)
      await button(page, /自己运动/).click()
    }

    await at('16:00:00')
    await open()
    await page.getByLabel('今天想做什么运动').fill('环湖骑行')
    // The second click comes before the page can have settled after the first. One exercise must
    // result, with its clock near zero.
    await button(page, '开始运动').dblclick()
    await page.getByRole('heading', { name: '环湖骑行' }).waitFor()
    // Zero itself is not accepted, so the clock must have been seen to run.
    await shows(/^00:00:0[1-9]$/)

    await at('16:24:30')
    await open()
    // From 16:00:00 to 16:24:30 is 24 minutes and 30 seconds. The last digit is left open because
    // the clock goes on running.
    await shows(/^00:24:3\d$/)

    // The answer to the pause is lost, so the page shows the pause and an alert together until the
    // retry.
    await steer('faults', { path: command, drop: true })
    await button(page, '暂停').click()
    await page.getByText('已暂停').waitFor()
    await page.getByRole('alert').waitFor()
    await at('17:24:30')
    await button(page, '重试').click()
    await page.getByRole('alert').waitFor({ state: 'detached' })
    // The retry comes an hour later, yet the clock must stand at exactly 24:30: the time between
    // the first press and the retry does not count.
    await shows(/^00:24:30$/)

    await expect.poll(() => isFocused(button(page, '继续'))).toBe(true)
    await page.keyboard.press('Enter')
    await page.getByText('正在运动').waitFor()
    await at('18:24:30')
    // Imitates a return to the page, which has to catch up at once: 00:24:30 before the pause plus
    // one hour since makes 01:24:30.
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await shows(/^01:24:3\d$/)
    await button(page, '结束并保存').click()
    await button(page, '开始运动').waitFor()
    await button(page, '运动记录').click()
    await page.getByRole('listitem').filter({ hasText: '环湖骑行' }).getByText('01:24:30').waitFor()
  },
)

journey(
  'the sports platform opens after a wrong address, a failure and half a minute of silence',
  { account: 'lin-yushi' },
  async ({ page, origin }) => {
    const wrong = `${origin}/student/companion.html#${'a'.repeat(43)}`
    // Has to come before the page loads, so that the page's timers are the ones fastForward can
    // move.
    await page.clock.install()
    await page.route(`**${command}`, (route) => route.fulfill({ json: { url: wrong } }))
    await page.goto(`${origin}/v2/sports`)
    await page.getByText('体育入口地址无效，请重新连接。').waitFor()
    // A refused address must not reach a frame, not even behind the error message.
    expect(await page.locator('iframe').count()).toBe(0)

    await page.unroute(`**${command}`)

    // Runs inside the frame in place of the platform and reports a failure to the page around it.
    const failed = `<script>parent.postMessage({ type: 'kolu-sports-entry', status: 'failed' }, '*')</script>`
    await page.route(/companion\.html/, (route) => route.fulfill({ contentType: 'text/html', body: failed }))
    await button(page, '重新连接').click()
    await page.getByText('体育页面连接失败，请重新连接。').waitFor()
    await page.unroute(/companion\.html/)

    await page.route(/companion\.html/, (route) => route.fulfill({ contentType: 'text/html', body: '…' }))
    await button(page, '重新连接').click()
    // The frame has to exist before time is moved, or the jump could come before the wait for an
    // answer has begun.
    await page.locator('iframe').waitFor({ state: 'attached' })
    await page.clock.fastForward(30_000)
    await page.getByText('体育页面连接超时，请重新连接。').waitFor()
    await page.unroute(/companion\.html/)

    await button(page, '重新连接').click()
    await page.frameLocator('iframe').getByRole('heading', { name: 'KOLU Sports' }).waitFor()
    await page.locator('.sport-frame[aria-busy=false]').waitFor()
    await page.getByText('正在连接 KOLU Sports').waitFor({ state: 'detached' })
  },
)

const invitation = 'pe1040-02.open-invitation'
const film = join(folder, 'class.y4m')
// Written here and not in the journey, because the browser is given the file's path when it is
// launched.
writeQrVideo(film, invitation)

journey(
  'a class is found by camera and opens in a window of its own, unless that is blocked',
  {
    account: 'xu-anran',
    launch: [
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      `--use-file-for-fake-video-capture=${film}`,
    ],
  },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/sports`)
    await button(page, /扫码入班/).click()
    await button(page, '打开相机扫码').click()
    await page.getByRole('dialog').waitFor({ state: 'detached' })
    const code = page.getByLabel('邀请码 / 邀请链接')
    expect(await code.inputValue()).toBe(invitation)

    // Another name for the same machine is another origin to the browser, so this address stands
    // for a platform outside the app.
    const sports = origin.replace('localhost', '127.0.0.1')
    // Listening starts before the click; a window that opened earlier than the listener would be
    // missed.
    const opened = page.waitForEvent('popup')
    await code.fill(`${sports}/student/?invite=${invitation}`)
    await button(page, '查看班级并加入').click()
    await (await opened).waitForURL((url) => url.origin === sports && url.pathname === '/student/')

    // window.open returns null when a browser blocks a window, so this imitates a blocker without
    // changing the browser's settings.
    await page.evaluate(() => {
      window.open = () => null
    })
    await button(page, '查看班级并加入').click()
    await page.getByText('浏览器阻止了新窗口，请允许弹出窗口后重试。').waitFor()
  },
)
