import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { expect } from 'vitest'
import { journey } from './browser'
import { signedIn } from './sports-student'

const lin = 'l260104201@stu.kolu.example'
/** A student without a running exercise is answered with 404. */
const missing = /404 \(Not Found\)/

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const cards = (page: Page, type: 'image' | 'video') => page.locator(`.proof-card[data-proof-type="${type}"]`)

const photo = (colour: string) =>
  sharp({ create: { width: 1600, height: 1200, channels: 3, background: colour } })
    .jpeg()
    .toBuffer()

/** A second of a changing canvas. */
const film = async (page: Page) =>
  Buffer.from(
    await page.evaluate(async () => {
      const canvas = document.createElement('canvas')
      const surface = canvas.getContext('2d')!
      const drawing = setInterval(() => surface.fillRect(Math.random() * 300, 0, 9, 150), 40)
      const recorder = new MediaRecorder(canvas.captureStream(25), { mimeType: 'video/webm' })
      const recording = new Promise<Blob>((resolve) => {
        recorder.ondataavailable = ({ data }) => resolve(data)
      })
      recorder.start()
      setTimeout(() => recorder.stop(), 1000)
      const bytes = await (await recording).arrayBuffer()
      clearInterval(drawing)
      return [...new Uint8Array(bytes)]
    }),
  )

/** The same film, whose header says that it lasts longer. */
function lasting(seconds: number, recorded: Buffer) {
  const longer = Buffer.from(recorded)
  longer.writeFloatBE(seconds * 1000, longer.indexOf(Buffer.from([0x44, 0x89, 0x84])) + 3)
  return longer
}

async function take(page: Page, name: '现场拍照' | '现场录像', file: string, buffer: Buffer) {
  const chooser = page.waitForEvent('filechooser')
  await button(page, name).click()
  await (await chooser).setFiles({ name: file, mimeType: '', buffer })
}

journey(
  'photos and a video of an exercise outlive the page, are looked at and removed',
  { expected: missing },
  async ({ page, origin }) => {
    await signedIn(page, origin, lin)
    await page.getByRole('tab', { name: '打卡' }).click()
    await button(page, '开始运动').click()
    await button(page, '我知道了').click()

    await take(page, '现场拍照', 'red.jpg', await photo('red'))
    await cards(page, 'image').waitFor()
    await page.reload()
    await cards(page, 'image').waitFor()
    await take(page, '现场拍照', 'letter.jpg', Buffer.from('Dear teacher,'))
    await page.getByText('「letter.jpg」无法在当前浏览器中转换').waitFor()
    await take(page, '现场拍照', 'blue.jpg', await photo('blue'))
    await cards(page, 'image').nth(1).waitFor()

    const recorded = await film(page)
    await take(page, '现场录像', 'long.webm', lasting(11, recorded))
    await page.getByText('素材已超过十秒').waitFor()
    await take(page, '现场录像', 'run.webm', recorded)
    await cards(page, 'video').click()
    const preview = page.getByRole('dialog', { name: '凭证预览' })
    const player = preview.locator('video')
    await expect.poll(() => player.evaluate((video: HTMLVideoElement) => video.readyState)).toBeGreaterThan(1)
    await page.keyboard.press('Escape')
    await preview.waitFor({ state: 'detached' })
    expect(await button(page, '现场录像').isDisabled()).toBe(true)

    await cards(page, 'image').first().click()
    await button(page, '删除该凭证').click()
    await button(page, '删除').click()
    await expect.poll(() => cards(page, 'image').count()).toBe(1)
    await page.reload()
    await cards(page, 'video').waitFor()
    expect(await cards(page, 'image').count()).toBe(1)

    await page.getByText('拍摄说明').click()
    await button(page, '本机照片原图').click()
    const originals = page.getByRole('alertdialog', { name: '本机照片原图' })
    await originals.getByRole('link', { name: 'red.jpg' }).waitFor()
  },
)
