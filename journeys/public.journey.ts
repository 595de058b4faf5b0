/*
 * These journeys walk the public pages in a real browser: the introduction, the agreement and the
 * policy, for a visitor, on the staff host and inside the settings. Each gets a page and the
 * origin of the running app from `journey`, acts through roles and visible names, and checks
 * focus, addresses and layout on the way. Playwright waits for an element before acting on it, but
 * a plain `expect` looks once, so a `waitFor` or `waitForURL` usually comes before it. No journey
 * depends on another.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

const heading = (page: Page, name: string) => page.getByRole('heading', { name, level: 1 })

journey(
  'a visitor walks by keyboard from the introduction to the sign-in page, and Back leaves the welcome page out',
  { expected: /401/ },
  async ({ page, origin }) => {
    // The resolver is taken out of the promise so that the test decides when the scripts may go
    // on. The empty function gives `release` a value that TypeScript accepts at the call below.
    let release = () => {}
    const held = new Promise<void>((resolve) => {
      release = resolve
    })
    await page.route('**/assets/*.js', (route) => held.then(() => route.continue()))
    // While the scripts are held the load event doesn't come, and `goto` would wait for it by
    // default. With `commit` it returns as soon as the response starts.
    await page.goto(`${origin}/intro`, { waitUntil: 'commit' })
    // Measured before `release()`, the box belongs to the page without its scripts. The same box
    // afterwards means that starting the app moved nothing.
    const place = await heading(page, '让校园生活').boundingBox()
    release()
    await page.getByRole('link', { name: '开启校园生活' }).waitFor()
    expect(await heading(page, '让校园生活').boundingBox(), 'the first words stay in place').toEqual(place)
    expect(await page.title()).toBe('澜汀舍 · 让校园生活，自然发生')
    await page.keyboard.press('Tab')
    expect(await isFocused(page.getByRole('link', { name: '跳到正文' }))).toBe(true)
    await page.keyboard.press('Enter')
    // After the skip link, one Tab reaches the main link, so whatever stands before the text was
    // really jumped over.
    await page.keyboard.press('Tab')
    expect(await isFocused(page.getByRole('link', { name: '开启校园生活' }))).toBe(true)

    const tab = (name: string) => page.getByRole('tab', { name })
    await tab('校园日常').focus()
    // The rows build on one another: focus starts on 校园日常, ArrowLeft moves it to 三维校园, and
    // ArrowRight brings it back. Each row also waits for the link in the panel of that tab, since
    // focus alone wouldn't show that the panel changed.
    for (const [key, name, way] of [
      ['ArrowLeft', '三维校园', '打开三维校园'],
      ['ArrowRight', '校园日常', '看看我的校园'],
      ['End', '三维校园', '打开三维校园'],
      ['Home', '校园日常', '看看我的校园'],
    ] as const) {
      await page.keyboard.press(key)
      expect(await isFocused(tab(name)), `${key} goes to ${name}`).toBe(true)
      await page.getByRole('tabpanel', { name }).getByRole('link', { name: way }).waitFor()
    }

    await page.getByRole('button', { name: '打开导航' }).press('Enter')
    await page.getByRole('link', { name: '常见问题' }).press('Enter')
    // The button that opens the navigation is back, so choosing a link has closed the menu.
    await page.getByRole('button', { name: '打开导航' }).waitFor()
    const question = page.locator('summary', { hasText: '需要安装应用吗？' })
    await question.press('Enter')
    await page.getByText('不用，在浏览器里打开就行。').waitFor()

    const moving = () => page.evaluate(() => document.getAnimations().length)
    // Something has to move first, otherwise the zero below would prove nothing.
    expect(await moving()).toBeGreaterThan(0)
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await expect.poll(moving, { message: 'with little motion everything is in its place' }).toBe(0)

    await page.getByRole('link', { name: '进入澜汀舍' }).last().press('Enter')
    await heading(page, '澜汀舍').waitFor()
    await page.getByRole('link', { name: '开始探索' }).press('Enter')
    await page.waitForURL(`${origin}/v2/login`)
    await page.goBack()
    // Back skips the welcome page and lands on the introduction, with the questions still in the
    // address.
    await page.waitForURL(`${origin}/intro#questions`)
  },
)

journey(
  'on a Chinese device whose storage is full the agreement turns English, and the policy after it',
  { expected: /401/ },
  async ({ page, origin }) => {
    // An init script runs before the page's own scripts on every navigation, so saving fails from
    // the first moment on both addresses below.
    await page.addInitScript(() => {
      Storage.prototype.setItem = () => {
        throw new DOMException('full', 'QuotaExceededError')
      }
    })
    // This visit only leaves an entry in the history. The single Back at the end must return to
    // it, so neither the change of language nor the step to the policy may add an entry.
    await page.goto(`${origin}/student/`)
    await page.goto(`${origin}/v2/terms?lang=EN&from=poster`)
    await heading(page, '用户协议').waitFor()
    await page.getByRole('button', { name: 'English' }).click()
    await heading(page, 'User agreement').waitFor()
    // The capital `EN` was not taken as a language, which is why the page opened in Chinese. The
    // choice writes `lang=en` with the version and drops `from=poster`.
    expect(page.url()).toBe(`${origin}/v2/terms?lang=en&version=2026-11-08`)
    await page.getByRole('alert').getByText('当前浏览器无法保存偏好').waitFor()
    expect(await page.locator('h2').count()).toBe(12)

    await page.getByRole('link', { name: 'Read the Privacy Policy' }).click()
    await heading(page, 'Privacy policy').waitFor()
    expect(await page.locator('article[lang=en] h2').last().innerText()).toMatch(/^19\. Notices/)
    // Only the article is marked as English; the document around it keeps its own language.
    expect(await page.locator('html').getAttribute('lang')).toBe('zh-CN')
    await page.goBack()
    await page.waitForURL(`${origin}/student/`)
  },
)

journey(
  'on the staff host the policy wears the look of the desk, and its language becomes that of the app',
  { launch: ['--host-resolver-rules=MAP *.quelmaris.example 127.0.0.1'], width: 1280 },
  async ({ page, origin }) => {
    // Only the host name is replaced, so the port stays. The launch rule above sends the new name
    // to the local machine.
    const host = origin.replace('localhost', 'admin.quelmaris.example')
    await page.goto(`${host}/privacy`)
    await page.locator('.v2-app-staff.v2-app-admin').getByRole('heading', { name: '隐私政策' }).waitFor()
    await page.getByRole('button', { name: 'English' }).click()
    await heading(page, 'Privacy policy').waitFor()
    expect(page.url()).toBe(`${host}/privacy?lang=en&version=2026-11-08`)
    await page.getByRole('link', { name: 'Back' }).click()
    // The English heading shows that the choice made on the policy also holds for the sign-in
    // page.
    await page.getByRole('heading', { name: 'Console sign-in' }).waitFor()
  },
)

journey(
  'the settings hold the policy; the agreement that it leads to has the whole page',
  { account: 'lin-yushi', width: 1280 },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/settings`)
    await page
      .getByRole('link', { name: /隐私政策/ })
      .first()
      .click()
    const widthOf = async (name: string) => {
      const section = page.locator('.settings-policy section', { hasText: name })
      // `boundingBox` gives null for an element that isn't visible; the `!` then makes the journey
      // fail here.
      return (await section.boundingBox())!.width
    }
    expect(await widthOf('1. 谁在运营，政策管到哪里')).toBeGreaterThan(500)
    await page.getByRole('link', { name: '查看用户协议' }).click()
    await heading(page, '用户协议').waitFor()
    // Focus moves to the new heading, so a keyboard or a screen reader starts at the top of the
    // agreement.
    expect(await isFocused(heading(page, '用户协议'))).toBe(true)
    expect(await widthOf('1. 谁在运营，协议管到哪里')).toBeGreaterThan(560)
  },
)
