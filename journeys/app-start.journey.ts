/*
 * Checks what happens between opening an address and having the right page: sign-in, a missing
 * name, history, short addresses, maintenance and the first frame. The journeys begin at a deep
 * address and follow what the app makes of it, in the address bar as well as on the page. The last
 * one turns to a change whose answer is lost, and compares the ids of the two calls.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './browser'

/**
 * A name matches in part, too, and waiting on a locator that finds two headings throws. Where two
 * may stand at once, callers add `.first()`.
 */
const heading = (page: Page, name: string) => page.getByRole('heading', { name, level: 1 })

journey(
  'whoever opens a page signed out signs in and lands on it',
  { expected: /401/ },
  async ({ page, origin, code }) => {
    await page.goto(`${origin}/v2/partners?from=poster`)
    await page.waitForURL(`${origin}/v2/login`)
    await page.getByRole('button', { name: '登录' }).click()
    await page.getByLabel('学校邮箱').fill('lin.yushi@stu.kolu.example')
    await page.getByRole('checkbox').check()
    await page.getByRole('button', { name: '获取验证码' }).click()
    // The code is read from the backend's letters, and `code` gives an empty text while there is
    // none. So the sending has to be confirmed first.
    await page.getByText('验证码已发送').waitFor()
    await page.getByLabel('验证码', { exact: true }).fill(code('lin.yushi@stu.kolu.example'))
    await page.getByRole('button', { name: '登录', exact: true }).click()
    await heading(page, '找搭子').first().waitFor()
    // The query has to survive the sign-in along with the path.
    expect(page.url()).toBe(`${origin}/v2/partners?from=poster`)
  },
)

journey(
  'who has no name yet gives one before anything of the app is there',
  { account: 'newcomer', expected: /403/ },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/messages`)
    const app = page.locator('.v2-main')
    // Waits for whichever comes first. Waiting for the heading alone would overlook an app that
    // flashes up before it.
    await app.or(heading(page, '完善姓名')).waitFor()
    expect(await app.count()).toBe(0)
    await page.getByLabel('姓名').fill('程新禾')
    await page.getByRole('button', { name: '保存并继续' }).click()
    await heading(page, '消息').waitFor()
  },
)

journey(
  'back from a link leads through the pages above it',
  { account: 'lin-yushi' },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/partners/teams`)
    await heading(page, '我的组队').first().waitFor()
    await page.getByRole('link', { name: '返回' }).click()
    await page.waitForURL(`${origin}/v2/partners`)
    // There is a page to go forward to only if the link went back in the history. Had it added an
    // entry, this one would have been cut off.
    await page.goForward()
    await page.waitForURL(`${origin}/v2/partners/teams`)
    await page.reload()
    await heading(page, '我的组队').first().waitFor()
    // From the teams to the partners to the campus, though this journey never opened the campus.
    // The reload in between mustn't add the pages above a second time, or two steps would end
    // elsewhere.
    await page.goBack()
    await page.goBack()
    await page.waitForURL(`${origin}/v2/campus`)
    await heading(page, '校园').first().waitFor()
  },
)

journey(
  'on a portal host addresses are short and links keep to them',
  { launch: ['--host-resolver-rules=MAP *.quelmaris.example 127.0.0.1'], expected: /401/ },
  async ({ page, origin }) => {
    // Only the name changes and the port stays, so the same server answers; the browser's resolver
    // rule leads the name to it.
    const host = origin.replace('localhost', 'student.quelmaris.example')
    await page.goto(`${host}/terms`)
    // `steer` would post to the localhost address. Sent from the page opened above, the sign-in
    // goes to the portal host itself.
    await page.evaluate(() =>
      fetch('/__local/account', {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: '{"account":"lin-yushi"}',
      }),
    )
    await page.goto(`${host}/v2/partners/teams`)
    await heading(page, '我的组队').first().waitFor()
    expect(page.url()).toBe(`${host}/partners/teams`)
    await page.getByRole('link', { name: '消息' }).click()
    await page.waitForURL(`${host}/messages`)
  },
)

journey(
  'a maintenance covers the page and gives it back',
  { account: 'lin-yushi' },
  async ({ page, origin, steer }) => {
    await page.clock.install()
    await page.goto(`${origin}/v2/partners`)
    await heading(page, '找搭子').first().waitFor()
    await steer('mode', { mode: 'MAINTENANCE', title: '今晚升级', message: '请稍后再来。' })
    // Ten seconds pass at once for the page, which has to learn of the maintenance in that time
    // without a reload.
    await page.clock.runFor(10_000)
    await heading(page, '今晚升级').waitFor()
    // The covered page stays in the document but can't be used. The link to the help pages must
    // work nevertheless.
    expect(await page.locator('main [inert]').count()).toBe(1)
    await page.getByRole('link', { name: '帮助与反馈' }).click()
    await heading(page, '帮助与反馈').waitFor()
    await page.goBack()
    await heading(page, '今晚升级').waitFor()
    await steer('mode', { mode: 'NORMAL' })
    // Asks at once instead of waiting for the page's next look.
    await page.getByRole('button', { name: '重新检查' }).click()
    await heading(page, '今晚升级').waitFor({ state: 'detached' })
    expect(await page.locator('main [inert]').count()).toBe(0)
  },
)

journey(
  'the first frame is English and dark before any script has come, and stays so',
  { account: 'lin-yushi', context: { locale: 'en-GB', colorScheme: 'dark' } },
  async ({ page, origin }) => {
    // Opens the gate for the scripts; until it is called, the route below holds them.
    let letIn = () => {}
    const waiting = new Promise<void>((resolve) => {
      letIn = resolve
    })
    await page.route('**/assets/*.js', async (route) => {
      await waiting
      await route.continue()
    })
    // The usual wait for the load event would never end, since that event waits for the scripts
    // held back here.
    await page.goto(`${origin}/v2/campus`, { waitUntil: 'commit' })
    // Takes the shell or the app, whichever stands there, so the same look serves before and after
    // the scripts.
    const look = () =>
      page.evaluate(() => ({
        theme: document.documentElement.dataset.uiTheme,
        page: getComputedStyle(document.querySelector('.entry-shell, .v2-app')!).backgroundColor,
      }))
    await heading(page, 'Campus').waitFor()
    const first = await look()
    expect(first.theme).toBe('dark')

    letIn()
    await page.locator('.v2-app').waitFor()
    await heading(page, 'Campus').first().waitFor()
    expect((await look()).theme).toBe('dark')
    // The Chinese name mustn't remain anywhere once the app has taken over.
    expect(await page.getByText('校园').count()).toBe(0)
  },
)

journey(
  'a change whose answer got lost is made once, however often it is pressed',
  { account: 'lin-yushi', now: '2026-10-14T09:41:00+08:00', width: 1280, expected: /ERR_/ },
  async ({ page, origin }) => {
    const sent: string[] = []
    await page.route('**/api/commands', async (route) => {
      sent.push(route.request().postDataJSON().requestId)
      // The first command adds one id and goes on to the lost answer; from the second on, calls
      // pass untouched.
      if (sent.length > 1) return route.continue()
      await route.fetch() // it arrives, only the answer doesn't
      await route.abort()
    })
    await page.goto(`${origin}/v2/me?tab=timetable`)
    await page.getByRole('button', { name: /^湖泊生态导论，09:00至10:50/ }).click()
    const details = page.getByRole('dialog', { name: '湖泊生态导论' })
    await details.getByLabel('上课地点').fill('湖心亭')
    await details.getByRole('button', { name: '保存修正' }).click()
    await details.getByText('网络连接中断').waitFor()
    await details.getByRole('button', { name: '保存修正' }).click()
    await page.getByText('课程信息已更新。').waitFor()
    // Pressing again has to repeat the same request id, by which a server can tell a repetition
    // from a second change.
    expect(sent[1]).toBe(sent[0])
  },
)
