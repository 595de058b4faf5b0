/*
 * Brings new students into a course by a scanned code, a typed one or a link, and checks what
 * happens when the camera, the reader, the network or the page itself fails on the way. Where a
 * camera is needed, `camera` writes a video of a QR code and has Chromium play it as the device.
 * This happens while the journeys are being declared, so the folder and the invitation must be
 * defined above them. The pages start signed out, and `openScan` leads from the consent to the
 * scanner.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { afterAll, expect } from 'vitest'
import { journey } from './browser'
import { writeQrVideo } from './qr-video'

/**
 * One folder of its own for each run, so runs side by side don't share videos. It is removed after
 * the last journey, as browsers may read from it until then.
 */
const folder = mkdtempSync(join(tmpdir(), 'campus-camera-'))
afterAll(() => rmSync(folder, { recursive: true }))

/** A camera that looks at a QR code with these words. */
function camera(text: string) {
  // Signs that might trouble a file name are dropped: `pe1040-02.open-invitation` becomes
  // `pe104002openinvitation.y4m`. Two texts that differ just in such signs would share a file and
  // overwrite each other.
  const file = join(folder, `${text.replace(/\W/g, '')}.y4m`)
  writeQrVideo(file, text)
  return [
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
    `--use-file-for-fake-video-capture=${file}`,
  ]
}

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })

async function openScan(page: Page, origin: string) {
  // Needs a page that hasn't consented yet, else the first button isn't there.
  await page.goto(`${origin}/student/`)
  await button(page, '同意并继续').click()
  await button(page, '直接登录').click()
  await button(page, /扫码加入课程/).click()
}

const invitation = 'pe1040-02.open-invitation'

journey(
  'scan a code, prove the address, say who you are, and be in the class',
  { launch: camera(invitation), expected: /404/ },
  async ({ page, origin, backends }) => {
    await openScan(page, origin)
    await page.getByText('健身气功').waitFor()
    await page.getByLabel('学校邮箱').fill('n261207733@stu.kolu.example')
    await button(page, '发送验证码').click()
    await page.getByLabel('验证码').waitFor()
    await page.reload() // as a phone does while the mail is read
    await page.getByLabel('验证码').fill('123456')
    await button(page, '验证邮箱并继续').click()

    await page.getByLabel('姓名').fill('宁远')
    await page.getByLabel('学号').fill('126120773')
    await page.getByLabel('性别').selectOption('FEMALE')
    await page.getByLabel('入学年份').selectOption({ index: 2 })
    await page.getByLabel('学院').selectOption('INF')
    await page.getByLabel('专业').selectOption('SE')
    await page.getByLabel('出生年月日').fill('2007-04-02')
    await page.getByLabel('生源地').selectOption('CN-33')
    await button(page, '确认并加入课程').click()
    // Nine digits are refused with the form left open, so the number alone has to be corrected
    // before it is sent again.
    await page.getByText('学号须为 2 开头的 10 位数字。').waitFor()
    await page.getByLabel('学号').fill('2026120773')
    await button(page, '确认并加入课程').click()
    await page.getByText('运动指引').waitFor()
    await button(page, '跳过').click()
    await page.getByText('你好，宁远').waitFor()

    const students = [...backends.current.sports.sports.users.values()]
    // The form was sent twice, once in vain, and exactly one account may come of it.
    expect(students.filter(({ profile }) => profile.studentNumber === '2026120773')).toHaveLength(1)
  },
)

journey(
  'the camera sees something else; typed codes that are wrong, over and right',
  { launch: camera('https://canteen.example/menu'), expected: /410/ },
  async ({ page, origin }) => {
    // With a reader of the platform that fails at the first picture, the client's own one goes on.
    await page.addInitScript(() => {
      // Runs before the page's own scripts, so they find this detector in place of the browser's.
      Object.assign(window, {
        BarcodeDetector: class {
          detect = () => Promise.reject(new Error('unsupported'))
        },
      })
    })
    await openScan(page, origin)
    await page.getByText('无效的课程二维码').waitFor()
    // Holds on to this very element. A locator would look again each time and would not notice
    // that the video had been replaced.
    const video = await page.locator('video').elementHandle()

    await button(page, '手动输入邀请码').click()
    await page.getByRole('textbox', { name: '邀请码' }).fill('short')
    await page.keyboard.press('Enter')
    await page.getByText('请输入有效的邀请码').waitFor()
    await page.getByRole('textbox', { name: '邀请码' }).fill('pe1040-02.expired-invitation')
    await page.keyboard.press('Enter')
    await page.getByText('该邀请已过期或已被撤销').waitFor()
    // The picture never stopped while the page was drawn anew around it.
    expect(await video!.evaluate((one: HTMLVideoElement) => one.isConnected && !one.paused)).toBe(true)

    await button(page, '手动输入邀请码').click()
    // Blanks around a pasted code must not make it invalid.
    await page.getByRole('textbox', { name: '邀请码' }).fill(` ${invitation} `)
    await button(page, '查询课程').click()
    await page.getByRole('heading', { name: '确认课程信息' }).waitFor()
    // The element may be gone from the page by now, but the handle still reaches its stream.
    // `active` is false once all tracks have ended, so the camera has really been let go.
    expect(await video!.evaluate((one: HTMLVideoElement) => (one.srcObject as MediaStream).active)).toBe(
      false,
    )
  },
)

journey('an invitation in the address, without a camera', { expected: /410/ }, async ({ page, origin }) => {
  await page.goto(`${origin}/student/?invite=${invitation}`)
  await button(page, '同意并继续').click()
  await page.getByText('健身气功').waitFor()
  // The invitation is taken out of the address once it has been read, so it isn't left standing
  // there.
  expect(new URL(page.url()).search).toBe('')
  await button(page, '返回').click()
  await button(page, '允许使用相机').waitFor()

  // A student who has been here before gets there at once.
  await page.goto(`${origin}/student/?invite=${invitation}`)
  await page.getByText('健身气功').waitFor()
})

journey(
  'a link whose lookup fails once, and a page that goes in the middle of the form',
  { expected: /50[03]|404|SYSTEM_/ },
  async ({ page, origin, steer }) => {
    // The fault must be set before the page is opened, as the lookup is made right after the
    // consent.
    await steer('faults', {
      path: '/api/v1/course-invites/',
      status: 503,
      code: 'SYSTEM_SERVICE_UNAVAILABLE',
    })
    await page.goto(`${origin}/student/?invite=${invitation}`)
    await button(page, '同意并继续').click()
    await button(page, '再试一次').waitFor()
    // The address of the invitation need not be opened again: after the reload the student gets on
    // to the mail form.
    await page.reload()
    await page.getByLabel('学校邮箱').fill('n261207744@stu.kolu.example')
    await button(page, '发送验证码').click()
    await page.getByLabel('验证码').fill('123456')
    await button(page, '验证邮箱并继续').click()
    await page.getByLabel('姓名').fill('乔木')
    await page.getByLabel('学院').selectOption('INF')
    await page.reload()
    expect(await page.getByLabel('姓名').inputValue()).toBe('乔木')
    expect(await page.getByLabel('学院').inputValue()).toBe('INF')

    await button(page, '返回').click() // left on purpose: the next page begins as ever
    await page.reload()
    await button(page, '直接登录').waitFor()
    await page.goto(`${origin}/student/?invite=${invitation}`)
    // What was typed isn't lost by leaving. It waits for the invitation to be opened again,
    // although the plain page in between showed the login.
    expect(await page.getByLabel('姓名').inputValue()).toBe('乔木')
  },
)

journey(
  'a reader that doesn’t load is no refused camera',
  { launch: camera(invitation), expected: /ERR_FAILED/ },
  async ({ page, origin }) => {
    // Set before the page opens, so that the script of the reader can't be fetched. The camera
    // itself works, and the page must name the right cause and still offer typing.
    await page.route(/jsqr/i, (route) => route.abort())
    await openScan(page, origin)
    await page.getByRole('heading', { name: '扫码暂不可用' }).waitFor()
    await button(page, '手动输入邀请码').press('Enter')
    await page.getByRole('textbox', { name: '邀请码' }).fill(invitation)
    await page.keyboard.press('Enter')
    await page.getByText('健身气功').waitFor()
  },
)

journey(
  'a lookup that the network broke off is made again while the code stays in the picture',
  { launch: camera(invitation), expected: /ERR_FAILED|NETWORK_/ },
  async ({ page, origin }) => {
    // One request is broken off and later ones pass. Nothing is pressed between the error and the
    // course's heading, so the page has to repeat the lookup by itself.
    await page.route('**/preview', (route) => route.abort(), { times: 1 })
    await openScan(page, origin)
    await page.getByText('NETWORK_UNAVAILABLE').waitFor()
    await page.getByRole('heading', { name: '确认课程信息' }).waitFor()
  },
)
