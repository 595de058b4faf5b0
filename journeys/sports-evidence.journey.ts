/*
 * Attaches photos and a film to a running exercise, reloads in between, and checks that what was
 * taken or deleted stays so. The exercise is started first, as the camera buttons belong to it.
 * One recording serves twice: with a falsified length it is refused, and unchanged it is accepted.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './browser'
import { film, lasting, photo, take } from './sports-files'
import { signedIn } from './sports-student'

const lin = 'l260104201@stu.kolu.example'
/** A student without a running exercise is answered with 404. */
const missing = /404 \(Not Found\)/

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const cards = (page: Page, type: 'image' | 'video') => page.locator(`.proof-card[data-proof-type="${type}"]`)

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
    // Text under a photo's name is refused by name. The next photo is the second card, so the
    // refused one has left none.
    await take(page, '现场拍照', 'letter.jpg', Buffer.from('Dear teacher,'))
    await page.getByText('「letter.jpg」无法在当前浏览器中转换').waitFor()
    await take(page, '现场拍照', 'blue.jpg', await photo('blue'))
    await cards(page, 'image').nth(1).waitFor()

    const recorded = await film(page)
    // The header claims 11 seconds, one more than allowed, though the film is as short as before.
    await take(page, '现场录像', 'long.webm', lasting(11, recorded))
    await page.getByText('素材已超过十秒').waitFor()
    await take(page, '现场录像', 'run.webm', recorded)
    await cards(page, 'video').click()
    const preview = page.getByRole('dialog', { name: '凭证预览' })
    const player = preview.locator('video')
    // A `readyState` above 1 means that a picture has been decoded, so the stored film really
    // plays.
    await expect.poll(() => player.evaluate((video: HTMLVideoElement) => video.readyState)).toBeGreaterThan(1)
    await page.keyboard.press('Escape')
    await preview.waitFor({ state: 'detached' })
    // One video is the limit.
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
