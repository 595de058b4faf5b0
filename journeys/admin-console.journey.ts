/*
 * Plays the administration console against the people it affects: maintenance, suspension,
 * deletion with its audit, support tickets and help articles. Where two people are involved,
 * `colleague` gives the second a browser context of their own, and the journey goes back and forth
 * between both pages to see what one does to the other. Conflicts and lost answers are staged on
 * purpose, through `steer` or an intercepted request, and the backend's own data is read where the
 * screen alone proves too little. The `expected` patterns name the failures a journey brings about
 * itself.
 */
import { readFile } from 'node:fs/promises'
import { inflateRawSync } from 'node:zlib'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { demoPassword } from '../backends/campus/seed/accounts'
import { isFocused, journey } from './browser'

/**
 * Takes 401, 403 and 409 together with their names: "403 (Forbidden)" matches, "404 (Not Found)"
 * doesn't.
 */
const refused = /40[139] \((Unauthorized|Forbidden|Conflict)\)/

/** Somebody else at another machine. */
async function colleague(page: Page, origin: string, account: string, width = 1280) {
  // A new context shares no cookies with the first page, so signing in here leaves the other
  // person's session alone.
  const profile = await page
    .context()
    .browser()!
    .newContext({ viewport: { width, height: 800 }, locale: 'zh-CN' })
  // Requests of a context use the same cookies as its pages, so the account has to be chosen
  // before the page is opened and loads anything.
  await profile.request.post(`${origin}/__local/account`, { data: { account } })
  return profile.newPage()
}

journey(
  'maintenance goes on and off while a student writes a note',
  { account: 'lin-yushi', expected: /503/ },
  async ({ page, origin, steer, backends }) => {
    await page.goto(`${origin}/v2/community`)
    await page.getByRole('button', { name: '发布笔记' }).click()
    await page.getByRole('textbox', { name: '标题' }).fill('雾里的钟楼')
    await page.getByRole('textbox', { name: '正文' }).fill('七点以前，只看得见钟面。')

    const desk = await colleague(page, origin, 'gu-chen')
    const drawer = desk.getByRole('dialog')
    const sure = drawer.getByRole('checkbox')
    const mode = desk.locator('.h-admin-status b')
    await desk.goto(`${origin}/v2/admin/system`)
    await desk.getByRole('button', { name: '切换到维护模式' }).click()
    await drawer.getByLabel('通知标题').fill('今晚更换数据库')
    await drawer.getByLabel('变更原因').fill('数据库升级')
    await sure.check()
    // Somebody else is first: one's own words stay, theirs come for the rest, what was confirmed is asked again.
    await steer('mode', { mode: 'NORMAL', message: '明早六点恢复。' })
    // The drawer was filled in before `steer` changed the mode, so this attempt is refused. The
    // box must then be unticked and hold the focus, and a second confirmation goes through. The
    // notice text was never typed at the desk; that the student reads it below shows it was taken
    // over from the other change.
    await drawer.getByRole('button', { name: '确认切换' }).click()
    await drawer.getByRole('alert').getByText('系统模式刚刚被更改').waitFor()
    expect([await sure.isChecked(), await isFocused(sure)]).toEqual([false, true])
    await sure.check()
    await drawer.getByRole('button', { name: '确认切换' }).click()
    await desk.getByRole('status').getByText('已保存').waitFor()
    await expect.poll(() => mode.textContent(), { timeout: 3000 }).toBe('维护中')

    // The button that opened the composer has the same name; the last one is the composer's own.
    // It is pressed twice, during maintenance and after it.
    const publish = page.getByRole('button', { name: '发布笔记', exact: true }).last()
    await publish.click()
    await page.getByText('明早六点恢复。').first().waitFor()
    await desk.getByRole('button', { name: '切换到正常模式' }).click()
    await drawer.getByLabel('变更原因').fill('升级完成')
    await sure.check()
    await drawer.getByRole('button', { name: '确认切换' }).click()
    await expect.poll(() => mode.textContent(), { timeout: 3000 }).toBe('正常运行')

    expect(await page.getByRole('textbox', { name: '正文' }).inputValue()).toBe('七点以前，只看得见钟面。')
    await publish.click()
    await page.getByRole('dialog', { name: '雾里的钟楼' }).waitFor()
    const notes = backends.current.campus.campus.ofKind('post')
    // Exactly one note: the attempt during maintenance left nothing behind, and the second didn't
    // double it.
    expect(notes.filter(({ data }) => data.title === '雾里的钟楼')).toHaveLength(1)
  },
)

journey(
  'an account is suspended in the middle of its visit, and let in again',
  { account: 'lin-yushi', expected: refused },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/messages`)
    const desk = await colleague(page, origin, 'gu-chen')
    const drawer = desk.getByRole('dialog', { name: '林雨时' })
    await desk.goto(`${origin}/v2/admin/accounts`)
    // Serves both directions, since the label of the confirming button picks suspending or letting
    // in. It searches afresh each time and returns once the drawer is gone, so the next step meets
    // a free table.
    async function change(label: string, reason: string) {
      await desk.getByLabel('搜索账号').fill('lin.yushi')
      await desk.getByRole('button', { name: '查询账号' }).click()
      await desk.getByRole('row', { name: '林雨时' }).getByRole('button', { name: '查看账号' }).click()
      await drawer.getByLabel('操作原因').fill(reason)
      await drawer.getByRole('checkbox').check()
      await drawer.getByRole('button', { name: label }).click()
      await drawer.waitFor({ state: 'detached' })
    }
    await change('确认停用账号', '账号被人冒用')
    await desk.getByRole('row', { name: '林雨时' }).getByText('停用').waitFor()

    // Nothing is done on the student's page before this: it has to leave for the login by itself.
    await page.waitForURL(/\/v2\/login/)
    await page.getByRole('button', { name: '登录' }).click()
    await page.getByRole('tab', { name: '学校账号密码' }).click()
    await page.getByLabel('学校账号', { exact: true }).fill('lin.yushi')
    await page.getByLabel('密码', { exact: true }).fill(demoPassword)
    await page.getByRole('checkbox').check()
    const signIn = page.getByRole('button', { name: '登录', exact: true })
    await signIn.click()
    await page.getByText('此账号已被停用').waitFor()

    await change('确认启用账号', '本人已核实')
    // The form is still filled in from the refused attempt, so the same click is enough once the
    // account is active again.
    await signIn.click()
    await page.getByRole('button', { name: '新建会话' }).waitFor()
  },
)

journey(
  'an account is deleted once although the first answer was lost, and the audit that was taken along says so',
  { account: 'gu-chen', width: 1280, expected: /ERR_FAILED|ERR_CONNECTION/ },
  async ({ page, origin, backends }) => {
    await page.goto(`${origin}/v2/admin/accounts`)
    await page.getByRole('row', { name: '唐一诺' }).getByRole('button', { name: '删除该用户' }).click()
    const drawer = page.getByRole('dialog', { name: '删除该用户' })
    const remove = drawer.getByRole('button', { name: '确认永久删除' })
    await drawer.getByLabel('删除原因').fill('本人毕业，书面申请')
    await drawer.getByRole('checkbox').check()
    // `route.fetch()` lets the request reach the backend, and `abort()` then withholds the answer:
    // the account is gone while the page sees a failure. With `times: 1` the second click passes
    // untouched.
    await page.route('**/api/admin/accounts/delete', (route) => route.fetch().then(() => route.abort()), {
      times: 1,
    })
    await remove.click()
    await drawer.getByRole('alert').waitFor()
    expect(backends.current.campus.campus.accounts.has('tang-yinuo')).toBe(false)
    // The account no longer exists at this point, yet the repeated request has to end as a success
    // and must not add a second audit entry.
    await remove.click()
    await page.getByRole('status').getByText('账号已删除').waitFor()
    expect(await page.getByRole('row', { name: '唐一诺' }).count()).toBe(0)

    await page.goto(`${origin}/v2/admin/audit`)
    await page.getByLabel('操作类型').fill('accounts.delete')
    await page.getByRole('button', { name: '查询审计日志' }).click()
    await page.getByText('1 条结果').waitFor()
    const [download] = await Promise.all([
      page.waitForEvent('download'),
      page.getByRole('button', { name: '下载审计日志 ZIP' }).click(),
    ])
    const archive = await readFile(await download.path())
    // Finds the data of the first file in the ZIP: its header has 30 fixed bytes, then the name
    // and an extra field, whose lengths stand at 26 and 28. A name of 9 bytes without extra field
    // puts the data at 39. The compressed size is read at 18, so the archive has to state it in
    // this header.
    const from = 30 + archive.readUInt16LE(26) + archive.readUInt16LE(28)
    const table = inflateRawSync(archive.subarray(from, from + archive.readUInt32LE(18))).toString()
    // The heading line is skipped and `rest` must be empty, so the table holds a single entry.
    // This works while no field contains a line break of its own.
    const [, row, ...rest] = table.trim().split('\r\n')
    expect([download.suggestedFilename(), rest]).toEqual(['quelmaris-audit.zip', []])
    expect(row).toContain('"console.accounts.delete","顾*","gu-chen","superadmin","tang-yinuo"')
    expect(row).toContain('本人毕业，书面申请')
  },
)

journey(
  'an operator answers one ticket after the other by keyboard, and its writer is led to the answer',
  { account: 'he-qing', width: 1280, expected: refused },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/admin`)
    const doors = page.getByRole('navigation', { name: '运营入口' }).getByRole('link')
    await doors.first().waitFor()
    expect(await doors.allTextContents()).toEqual(['学校活动→', '问题反馈→'])
    // The missing door isn't enough: the address typed by hand has to be refused as well.
    await page.goto(`${origin}/v2/admin/accounts`)
    await page.getByRole('alert').getByText('当前账号没有这项权限。').waitFor()

    await page.goto(`${origin}/v2/admin/support`)
    const open = page.getByRole('button', { name: '查看与回复' })
    await open.first().focus()
    await page.keyboard.press('Enter')
    const drawer = page.getByRole('dialog', { name: '地图里找不到临水楼的东门' })
    await drawer.getByLabel('处理回复').fill('东门已经补上。')
    await drawer.getByRole('button', { name: '提交处理结果' }).focus()
    await page.keyboard.press('Enter')
    await drawer.waitFor({ state: 'detached' })
    // `open.first()` is looked up anew, so it means the first ticket of the list as it stands
    // after the answer. Focus there lets the operator go on with Enter.
    await expect.poll(() => isFocused(open.first())).toBe(true)

    const writer = await colleague(page, origin, 'lin-yushi', 390)
    await writer.goto(`${origin}/v2/messages?view=notifications`)
    const notice = writer.getByRole('article').filter({ hasText: '《地图里找不到临水楼的东门》有新的回复' })
    await notice.getByRole('button', { name: '查看详情' }).click()
    await writer.getByText('东门已经补上。').waitFor()
    expect(writer.url()).toContain('tab=support&ticket=ticket-map')
  },
)

journey(
  'a help article that was changed is not closed unasked; saved from its preview, it shows what is missing',
  { account: 'gu-chen', width: 1280 },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/admin/help`)
    await page.getByRole('button', { name: '编辑文章' }).first().click()
    const editor = page.getByRole('dialog', { name: '编辑帮助文章' })
    const body = editor.getByLabel('中文正文')
    await body.fill('')
    await editor.getByRole('button', { name: '预览' }).click()
    // The preview is showing and the body is empty, so saving has to be refused and lead back to
    // the field that lacks its text.
    await editor.getByRole('button', { name: '保存修改' }).click()
    expect(await isFocused(body)).toBe(true)
    await body.fill('写了一个下午。')
    // Escape with unsaved text brings up a question; choosing to go on must leave the text as it
    // was.
    await body.press('Escape')
    await page.getByRole('button', { name: '继续编辑' }).press('Enter')
    expect(await body.inputValue()).toBe('写了一个下午。')
    await editor.getByRole('button', { name: '保存修改' }).press('Enter')
    await editor.waitFor({ state: 'detached' })
    await page.getByRole('status').getByText('已保存').waitFor()
  },
)
