/*
 * People of each kind sign in here: students, an alumna, a teacher, an operator and guests, by
 * code, by password or after a reset. Codes are read through `code` by address once the page has
 * asked for them, and `steer` makes the backend slow or faulty on demand. The journeys also check
 * what a refusal leaves behind in the form and that a sign-in leads to the page that was asked
 * for.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { demoPassword } from '../backends/campus/seed/accounts'
import { journey } from './browser'

const refused = { expected: /401|403/ }

/**
 * Playwright matches a name by part unless told otherwise. `signIn` asks for the exact name, so
 * that buttons which merely contain the word don't count.
 */
const openCard = (page: Page) => page.getByRole('button', { name: '登录' }).click()
const agree = (page: Page) => page.getByRole('checkbox').check()
const signIn = (page: Page) => page.getByRole('button', { name: '登录', exact: true }).click()

journey(
  'a student signs in with a code from the mail and finds the day laid out',
  { expected: /401|500/, now: '2026-10-14T02:36:00Z' },
  async ({ page, origin, code, steer }) => {
    // Every POST is noted from before the first page load. The list must still be empty after the
    // press with a wrong address and no consent, so the page itself stopped it.
    const sent: string[] = []
    page.on('request', (request) => request.method() === 'POST' && sent.push(new URL(request.url()).pathname))
    await page.goto(`${origin}/v2`)
    await openCard(page)
    const mail = page.getByLabel('学校邮箱', { exact: true })
    await mail.fill('lin.yushi@mail.example')
    await page.getByRole('button', { name: '获取验证码' }).click()
    await page.getByText('请输入以 @stu.kolu.example 结尾的学校邮箱。').waitFor()
    await page.getByText('请先阅读并勾选同意，再登录。').waitFor()
    expect(sent).toEqual([])

    // The capitals are deliberate: the code is found below under the address in small letters,
    // while the field keeps what was typed.
    await mail.fill('Lin.Yushi@stu.kolu.example')
    await agree(page)
    // Without the delay the answer could come before the test has seen the message about sending.
    await steer('faults', { path: '/api/auth/verification-codes', delay: 500 })
    await page.getByRole('button', { name: '获取验证码' }).click()
    await page.getByText('正在发送…').waitFor()
    expect(await mail.isEditable()).toBe(false) // the code goes to the address that was sent
    // The countdown shows that the request was answered, and so that there is a code to read.
    await page.getByRole('button', { name: /后可重发/ }).waitFor()
    const field = page.getByLabel('验证码', { exact: true })
    await field.fill('000000')
    await field.press('Enter')
    await page.getByText('验证码不正确或已过期，请重新获取。').waitFor()
    // A wrong code must not cost the address, or the student would have to start again.
    expect(await mail.inputValue()).toBe('Lin.Yushi@stu.kolu.example')

    // The code works once; when only the session can't be read after it, the next press reads it again.
    await steer('faults', { path: '/api/auth/me', status: 500, message: '暂时不可用。' })
    await field.fill(code('lin.yushi@stu.kolu.example'))
    await field.press('Enter')
    await page.getByText('暂时不可用。').waitFor()
    await field.press('Enter')
    await page.waitForURL(`${origin}/v2`)
    // The clock is set to 02:36 UTC, which is 10:36 in China, so the greeting is the one for the
    // morning.
    await page.getByText('早上好').waitFor()
    await page.getByRole('region', { name: '课程与待办' }).getByText('水环境化学').first().waitFor()
  },
)

journey(
  'a new student gives a name, connects the school account, and the lessons arrive',
  refused,
  async ({ page, origin, code }) => {
    await page.goto(`${origin}/v2/login`)
    await openCard(page)
    await page.getByLabel('学校邮箱', { exact: true }).fill('neu.tong@stu.kolu.example')
    await agree(page)
    await page.getByRole('button', { name: '获取验证码' }).click()
    await page.getByRole('button', { name: /后可重发/ }).waitFor()
    await page.getByLabel('验证码', { exact: true }).fill(code('neu.tong@stu.kolu.example'))
    await signIn(page)
    // The address is new to the campus, so a name is asked for between the code and the first
    // page.
    await page.getByLabel('姓名').fill('童新')
    await page.keyboard.press('Enter')

    const prompt = page.getByRole('dialog')
    await prompt.getByRole('button', { name: '立即同步' }).click()
    await prompt.getByLabel('学校账号', { exact: true }).fill('neu.tong')
    await prompt.getByLabel('学校密码', { exact: true }).fill(demoPassword)
    await prompt.getByRole('button', { name: '连接并同步' }).click()
    await prompt.getByText('学校信息同步已完成').waitFor()
    await prompt.getByRole('button', { name: '完成' }).click()
    // This exercise appears only after the school account was connected, so it stands for the data
    // that the synchronisation brought.
    await page.getByText('第六次习题').first().waitFor()
  },
)

journey(
  'a student comes back to the page that was asked for, by school account',
  refused,
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/me?tab=timetable`)
    await openCard(page)
    await page.getByRole('tab', { name: '学校账号密码' }).click()
    await page.getByLabel('学校账号', { exact: true }).fill('lin.yushi')
    await page.getByLabel('密码', { exact: true }).fill(demoPassword)
    await agree(page)
    await signIn(page)
    // The query has to survive the sign-in too: without `tab=timetable` another part of the page
    // could open.
    await page.waitForURL(`${origin}/v2/me?tab=timetable`)
    await page.getByText('已收录 11 项课程安排').waitFor()
  },
)

journey(
  'an alumna has forgotten her password, sets a new one and signs in with it',
  refused,
  async ({ page, origin, code }) => {
    await page.goto(`${origin}/v2/login?audience=alumni`)
    await openCard(page)
    await page.getByRole('tab', { name: '邮箱密码' }).click()
    await page.getByRole('link', { name: '忘记密码？' }).click()
    // The spaces and capitals around this address are ignored: the code is filed under the plain
    // form.
    await page.getByLabel('邮箱或管理登录账号').fill(' Fang.Lan@mail.example ')
    await page.getByRole('button', { name: '发送找回验证码' }).click()
    await page.getByLabel('六位验证码').fill(code('fang.lan@mail.example'))
    await page.getByLabel('新密码', { exact: true }).fill(' water and stone ')
    // Only the last space is missing, and the two still count as different. Passwords are
    // therefore compared as typed, and spaces at either end belong to them.
    await page.getByLabel('确认新密码').fill(' water and stone')
    await page.getByRole('button', { name: '设置新密码' }).click()
    await page.getByText('两次输入的密码不一致。').waitFor()
    await page.getByLabel('确认新密码').fill(' water and stone ')
    await page.getByRole('button', { name: '设置新密码' }).click()

    await page.getByText('密码已重置，请重新登录。').waitFor()
    await page.getByRole('button', { name: '校友 / 游客' }).click()
    await page.getByRole('tab', { name: '邮箱密码' }).click()
    await page.getByLabel('邮箱', { exact: true }).fill('fang.lan@mail.example')
    // Signing in with the same outer spaces shows that they were kept on both ways, when the
    // password was set and when it is checked.
    await page.getByLabel('密码', { exact: true }).fill(' water and stone ')
    await agree(page)
    await signIn(page)
    await page.waitForURL(`${origin}/v2`)
    await page.getByRole('navigation', { name: '校园服务' }).waitFor()
    // `count` doesn't wait, so the navigation is awaited first; on a page still empty the zero
    // would be no proof that alumni get no timetable.
    expect(await page.getByRole('region', { name: '课程与待办' }).count()).toBe(0)
  },
)

journey(
  'the teachers’ portal tells a student why it stays closed, and opens for a teacher',
  { ...refused, account: 'lin-yushi', width: 1280 },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/teacher/coffee`)
    await page.getByRole('heading', { name: '教师端登录' }).waitFor()
    // The student is signed in already. The portal says so and still offers its own form, through
    // which the teacher can enter without a sign-out first.
    await page.getByRole('alert').getByText('当前账号没有此页面的身份权限').waitFor()
    await page.getByLabel('学校账号', { exact: true }).fill('zhou.heming')
    await page.getByLabel('密码', { exact: true }).fill(demoPassword)
    await signIn(page)
    await page.waitForURL(`${origin}/v2/teacher/coffee`)
    await page.getByRole('link', { name: '预约管理' }).first().waitFor()

    await page.goto(`${origin}/v2/welcome`)
    await page.getByRole('link', { name: '开始探索' }).click()
    // With a session the link on the welcome page leads into the portal, where a visitor is sent
    // to the sign-in page.
    await page.waitForURL(`${origin}/v2/teacher/coffee`)
  },
)

journey(
  'the console opens for an operator, not for a teacher',
  { ...refused, width: 1280 },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/admin/system`)
    // The detour through the forgotten password mustn't lose the page that was asked for: the
    // sign-in below still ends on `/v2/admin/system`.
    await page.getByRole('link', { name: '忘记密码？' }).click()
    await page.getByRole('link', { name: '返回登录' }).first().click()
    const name = page.getByLabel('管理账号', { exact: true })
    const password = page.getByLabel('密码', { exact: true })
    await name.fill('zhou.heming')
    await password.fill(demoPassword)
    await password.press('Enter')
    await page.getByRole('alert').getByText('当前账号没有管理权限，请使用已授权的管理账号。').waitFor()
    // The refusal keeps the name and empties the password, so the password has to be filled in
    // again for the next attempt.
    expect([await name.inputValue(), await password.inputValue()]).toEqual(['zhou.heming', ''])

    // Spaces and capitals in the name are forgiven here as well.
    await name.fill(' He.Qing ')
    await password.fill(demoPassword)
    await password.press('Enter')
    await page.waitForURL(`${origin}/v2/admin/system`)

    await page.goto(`${origin}/v2/admin/settings?section=account`)
    await page.getByRole('button', { name: '修改密码' }).click()
    await page.getByRole('link', { name: '忘记当前密码？' }).click()
    await page.getByRole('link', { name: '返回登录' }).first().click()
    // The way back from the settings ends at the console's own form; `name` is a locator and is
    // looked up on the new page.
    await name.waitFor()
  },
)

journey(
  'somebody with a private address looks round as a guest and may apply as an alumnus',
  refused,
  async ({ page, origin, code }) => {
    await page.goto(`${origin}/v2/login?audience=alumni`)
    await openCard(page)
    await page.getByLabel('邮箱', { exact: true }).fill('neu@mail.example')
    await agree(page)
    await page.getByRole('button', { name: '获取验证码' }).click()
    await page.getByRole('button', { name: /后可重发/ }).waitFor()
    await page.getByLabel('验证码', { exact: true }).fill(code('neu@mail.example'))
    await signIn(page)
    await page.getByLabel('姓名').fill('童访')
    await page.keyboard.press('Enter')
    // A private address is enough to look round, but it gives no identity; that is what the link
    // to the alumni check is for.
    await page.getByText('游客浏览模式').waitFor()
    await page.getByRole('link', { name: '前往校友认证' }).waitFor()
  },
)

journey(
  'an identity is refused, sent again, and opens the campus',
  { account: 'guest' },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2`)
    await page.waitForURL(`${origin}/v2/identity`)
    const number = page.getByLabel('完整学号')
    await page.getByLabel('学校登记姓名').fill('陈禾')
    // From here on the page can't ask for the state of the application separately. Both the
    // refusal and the approval must come from the answer to the form itself.
    await page.route('**/api/identity/me', (route) => route.abort()) // the answer says it all
    await number.fill('2019110000')
    await page.getByRole('button', { name: '提交核验申请' }).click()
    await page.getByText('申请已驳回').waitFor()
    // Only the number is corrected. The name from the first attempt is still in the form, and the
    // same button sends it again.
    await number.fill('2019110520')
    await page.getByRole('button', { name: '提交核验申请' }).click()
    await page.waitForURL(`${origin}/v2`)
    await page.getByRole('region', { name: '课程与待办' }).waitFor()
  },
)
