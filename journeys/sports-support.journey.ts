/*
 * Follows a student through feedback, help and the offer of the phone app, and checks the timing
 * sample that a page load sends. The first two journeys break the network at a chosen moment with
 * page.route and then look at what the page has kept: the text of a report, or help articles read
 * earlier. The third works by keyboard and watches where the focus goes. The last one needs a
 * browser launched with its own host rule.
 */
import { expect } from 'vitest'
import { isFocused, journey } from './browser'
import { signedIn } from './sports-student'

const lin = 'l260104201@stu.kolu.example'
const lost = /404 \(Not Found\)|ERR_FAILED|ERR_INTERNET|ERR_CONNECTION|NETWORK_UNAVAILABLE/

journey(
  'a report whose answer is lost with its page is sent once, and its reply can be read',
  { expected: lost },
  async ({ page, origin, steer }) => {
    await signedIn(page, origin, lin)
    // The way from the tab to the form is walked again after the reload, which doesn't bring the
    // page back to the form by itself.
    async function open() {
      await page.getByRole('tab', { name: '我的' }).click()
      await page.getByRole('button', { name: '设置' }).click()
      await page.getByRole('button', { name: '问题反馈' }).click()
    }
    await open()
    const send = page.getByRole('button', { name: '提交问题' })
    // One attachment has content and the other has zero bytes. The empty one is refused with a
    // message, and the good one has to stay in the list.
    await page.getByLabel('反馈附件', { exact: true }).setInputFiles([
      { name: '说明.txt', mimeType: 'text/plain', buffer: Buffer.from('第二步没有反应') },
      { name: '空.txt', mimeType: 'text/plain', buffer: Buffer.alloc(0) },
    ])
    await page.getByText('附件不能为空').waitFor()
    await page.getByText('说明.txt').waitFor()
    await page.getByLabel('问题描述').fill('   ')
    await send.click()
    expect(await isFocused(page.getByLabel('问题描述'))).toBe(true)
    // The tags are part of the words. If the page rendered them as markup, the later search for
    // the report by this same text would find nothing.
    await page.getByLabel('问题描述').fill('滑动结束 <b>没有</b> 反应')

    let sent = { data: { id: '' } }
    // The request does reach the server, and its answer is kept in sent before the page is told
    // that the call failed. With times set to 1 the second sending passes untouched.
    await page.route(
      '**/api/v1/feedback',
      async (route) => {
        sent = await (await route.fetch()).json()
        await route.abort()
      },
      { times: 1 },
    )
    await send.click()
    await page.locator('.user-facing-error-panel').waitFor()
    expect(await page.getByLabel('问题描述').isDisabled()).toBe(true)
    await page.getByRole('button', { name: '返回' }).click()
    await page.getByRole('button', { name: '问题反馈' }).click()
    // After the failure the text is locked, but leaving the form and coming back makes it editable
    // again.
    expect(await page.getByLabel('问题描述').isEnabled()).toBe(true)
    await page.reload()
    await open()
    expect(await page.getByLabel('问题描述').inputValue()).toBe('滑动结束 <b>没有</b> 反应')
    await send.click()
    await page.getByText('反馈已提交').waitFor()
    await page.getByRole('radio', { name: '我的反馈' }).click()
    const report = page.getByRole('article').filter({ hasText: '滑动结束 <b>没有</b> 反应' })
    await report.getByRole('button', { name: /说明.txt/ }).waitFor()
    // The attachment was awaited first, so the list is loaded when it's counted. Two sendings must
    // have left one report.
    expect(await report.count()).toBe(1)

    // The id comes from the answer that the page never got. Seeing the reply on the listed report
    // shows that it's the one stored by the first sending.
    await steer('sports/report', {
      ticketId: sent.data.id,
      publicReply: '已经修好了。',
    })
    await page.getByRole('button', { name: '刷新处理状态' }).click()
    await report.getByText('公开回复：已经修好了。').waitFor()
  },
)

journey(
  'help narrows with each letter, speaks both languages and stays without a network',
  { expected: lost },
  async ({ page, origin }) => {
    await signedIn(page, origin, lin)
    await page.getByRole('tab', { name: '我的' }).click()
    await page.getByRole('button', { name: '设置' }).click()
    const help = page.getByRole('button', { name: '帮助中心' })
    await help.click()
    const search = page.getByLabel('搜索帮助内容')
    await search.fill('验证码')
    const article = page.getByRole('button', { name: '收不到验证码怎么办' })
    await article.click()
    await page.getByText('检查垃圾邮件箱').waitFor()
    await search.press('Escape')
    await page.getByRole('heading', { name: '帮助中心' }).waitFor()
    await page.getByRole('button', { name: '返回' }).click()

    // The articles were loaded once before this point, so the page has something to fall back on
    // when the request fails.
    await page.route('**/api/v1/student/help-articles*', (route) => route.abort())
    await help.click()
    await page.getByText('当前正在显示最近缓存的帮助内容。').waitFor()
    await article.waitFor()
    await page.unroute('**/api/v1/student/help-articles*')
    await page.getByRole('button', { name: '返回' }).click()
    await page.getByRole('radio', { name: 'English' }).click()
    await page.getByRole('button', { name: 'Help' }).click()
    await page.getByRole('heading', { name: 'Help centre' }).waitFor()
    await page.getByRole('heading', { name: 'Sign-in & verification codes' }).waitFor()
  },
)

journey(
  'the way to the phone app, by keyboard',
  { announced: true, expected: lost },
  async ({ page, origin }) => {
    await signedIn(page, origin, lin)
    await page.getByRole('dialog', { name: /内测开放/ }).waitFor()
    await page.keyboard.press('Escape')
    const entry = page.locator('.app-beta-bottom-entry')
    await page.getByRole('dialog').waitFor({ state: 'hidden' })
    // Closing the dialog has to put the focus on the entry, because the Enter that follows goes to
    // whatever is focused.
    expect(await isFocused(entry)).toBe(true)
    await page.keyboard.press('Enter')
    const tab = (name: string) => page.getByRole('tab', { name })
    await tab('iPhone').focus()
    await page.keyboard.press('ArrowLeft')
    expect(await isFocused(tab('华为'))).toBe(true)
    await page.getByRole('heading', { name: '先试直接安装' }).waitFor()
    await page.keyboard.press('Home')
    await page.getByRole('link', { name: /安装学生端/ }).waitFor()
  },
)

journey(
  'a page load tells the production host how long it took, without a name',
  {
    launch: ['--host-resolver-rules=MAP sports.kolu.example 127.0.0.1'],
    expected: /404|net::/,
  },
  async ({ page, origin }) => {
    // The launch rule resolves this name to 127.0.0.1. Only the hostname is replaced, so the port
    // of the local server stays and the page still runs under the production name.
    const address = new URL(origin)
    address.hostname = 'sports.kolu.example'
    const sample = page.waitForRequest('**/__performance?*')
    await page.goto(`${address.origin}/student/?performance-diagnostic`)
    await page.evaluate(() => window.dispatchEvent(new Event('pagehide')))
    const { searchParams } = new URL((await sample).url())
    expect(searchParams.get('id')).toMatch(/^[0-9a-f]{16}$/)
    // The exact count makes any added parameter fail, a name among them.
    expect([...searchParams.keys()]).toHaveLength(15)
  },
)
