/*
 * A student and a teacher change their settings, and each change is checked where it takes effect:
 * on the root element of the document, in the stored preferences or in the answer of the session
 * endpoint. The second journey keeps two sessions of one account, to see which of them outlives a
 * new password.
 */
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

journey(
  'a student makes the app comfortable and signs out',
  { account: 'lin-yushi', expected: /401/ },
  async ({ page, origin, backends }) => {
    await page.goto(`${origin}/v2/partners`)
    await page.getByRole('link', { name: '设置' }).click()
    await page.getByRole('link', { name: /外观与显示/ }).click()
    await page.getByRole('radio', { name: '深色' }).check({ force: true })
    await page.getByRole('radio', { name: '大号' }).check({ force: true })
    // The dataset is spread into a plain object so that it can be handed from the page to the
    // test.
    const look = () => page.evaluate(() => ({ ...document.documentElement.dataset }))
    expect(await look()).toMatchObject({ uiTheme: 'dark', uiText: 'large' })
    // After a reload the look can only come from what was saved, not from the state of the page.
    await page.reload()
    await page.getByRole('radio', { name: '深色' }).waitFor()
    expect(await look()).toMatchObject({ uiTheme: 'dark', uiText: 'large' })

    await page.getByRole('link', { name: '返回设置' }).click()
    await page.getByRole('link', { name: /隐私与可见性/ }).click()
    await page.getByRole('switch', { name: '允许通过学号搜索到我' }).click()
    await page.getByText('设置已保存').waitFor()
    // The message on the page isn't enough; the stored preferences of this student must have
    // changed.
    const stored = backends.current.campus.campus.ofKind('preferences')
    expect(stored.find(({ ownerId }) => ownerId === 'lin-yushi')?.data.searchable).toBe(false)

    await page.getByRole('link', { name: '返回设置' }).click()
    await page.getByRole('link', { name: /校园使用偏好/ }).click()
    await page.getByRole('button', { name: /自定义侧栏/ }).click()
    await page.getByRole('dialog', { name: '侧栏设置' }).getByRole('button', { name: '取消' }).click()
    await page.goto(`${origin}/v2/settings?section=account`)
    const leave = page.getByRole('button', { name: '退出登录' })
    await leave.click()
    // Focus starts on the button that cancels, so a hasty Enter signs nobody out. Escape then puts
    // it back on the button that opened the dialog.
    expect(await isFocused(page.getByRole('dialog').getByRole('button', { name: '取消' }))).toBe(true)
    await page.keyboard.press('Escape')
    expect(await isFocused(leave)).toBe(true)
    await leave.click()
    await page.getByRole('dialog').getByRole('button', { name: '退出登录' }).click()
    await page.waitForURL(`${origin}/v2/login`)
    // `page.request` sends the cookies of the page, so 401 shows that the session has ended and
    // not just that the page has moved on.
    expect((await page.request.get(`${origin}/api/auth/me`)).status()).toBe(401)
  },
)

journey(
  'a teacher changes the password and needs the old one for it',
  { account: 'zhou-heming', width: 1280, expected: /400/ },
  async ({ page, origin }) => {
    // This request comes from Node, not from the browser, so it opens a second session of the same
    // account, like another device.
    const elsewhere = await fetch(`${origin}/__local/account`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: '{"account":"zhou-heming"}',
    })
    // Only the part before the first semicolon is the cookie; the attributes after it don't belong
    // in a request.
    const headers = { cookie: elsewhere.headers.get('set-cookie')!.split(';')[0]! }
    await page.goto(`${origin}/v2/teacher/settings?section=account`)
    await page.getByRole('button', { name: '修改密码' }).click()
    const write = async (current: string, next: string) => {
      await page.getByLabel('当前密码', { exact: true }).fill(current)
      await page.getByLabel('新密码', { exact: true }).fill(next)
      await page.getByLabel('确认新密码').fill(next)
      await page.getByRole('button', { name: '保存密码' }).click()
    }
    // The wrong password comes first. The next attempt still needs the old one, which shows that
    // the refusal changed nothing.
    await write('not-the-one', 'reeds-and-waves')
    await page.getByRole('alert').getByText('当前密码不正确。').first().waitFor()
    await write('lake-and-tower', 'reeds-and-waves')
    await page.getByText('密码已更新，其他设备已退出登录。').waitFor()
    // The new password ends the other session, while the one that changed it goes on.
    expect((await fetch(`${origin}/api/auth/me`, { headers })).status).toBe(401)
    expect((await page.request.get(`${origin}/api/auth/me`)).status()).toBe(200)
  },
)
