/*
 * Goes through the ways into and out of the student pages: consent, sign-in by code, binding an
 * address, correcting details, signing out and deleting the account. Two helpers hold the common
 * path, one from the first visit to the address field and one from there to the code that is sent
 * off; journeys that need a reload or a check in between take these steps themselves. The reloads
 * show what is kept on the device and what isn't.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

const address = (name: string) => `${name}@stu.kolu.example`
/**
 * A plain string matches any part of the name and ignores case, so it has to fit just one button
 * on the page at that moment.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
const expected = /404 \(Not Found\)/ // a student without a running exercise

/** From the first visit to the field for the address. */
async function openSignIn(page: Page, origin: string) {
  await page.goto(`${origin}/student/`)
  await button(page, '同意并继续').click()
  await button(page, '直接登录').click()
  await button(page, /邮箱验证码登录/).click()
}

/**
 * Needs the form that openSignIn leaves open. The backend accepts the default code; a journey that
 * wants a refusal passes another. Enter sends the form without the button.
 */
async function signIn(page: Page, account: string, code = '123456') {
  await page.getByLabel('学校邮箱').fill(account)
  await button(page, '获取验证码').click()
  await page.getByLabel('验证码').fill(code)
  await page.keyboard.press('Enter')
}

journey(
  'agree, sign in with a code, five tabs, come back, sign out',
  { expected },
  async ({ page, origin }) => {
    await page.goto(`${origin}/student/`)
    await button(page, '查看完整隐私政策').click()
    await page.getByText('版本与适用说明').waitFor()
    await page.goBack()
    await button(page, '同意并继续').click()
    await button(page, '直接登录').click()

    const agreed = page.getByRole('checkbox')
    // The box is already ticked after the consent, so this click clears it.
    await agreed.click()
    // Forced, so that the press goes out even if the button counts as disabled. It has to lead the
    // focus to the box instead of to the form.
    await button(page, /邮箱验证码登录/).click({ force: true })
    await expect.poll(() => isFocused(agreed)).toBe(true)
    await agreed.click()
    await button(page, /邮箱验证码登录/).click()
    // The capital letter is meant: the address has to lead to the same account as the small one.
    await signIn(page, address('L260104201'))

    await page.getByText('运动指引').waitFor()
    await button(page, '继续').click()
    await page.getByRole('heading', { name: '记录运动过程' }).waitFor()
    await button(page, '跳过').click()
    // Ends on the home tab, which has the greeting that is looked for after the reload.
    for (const name of ['课程', '打卡', '记录与进度', '我的', '首页']) {
      await page.getByRole('tab', { name }).click()
    }
    await page.reload()
    await page.getByText('你好，林予时').waitFor()

    await page.getByRole('tab', { name: '我的' }).click()
    await button(page, '设置').click()
    await button(page, '退出登录').click()
    await page.getByRole('alertdialog').getByRole('button', { name: '退出登录' }).click()
    await page.getByRole('heading', { name: '登录 KOLU 体育' }).waitFor()
    await page.reload()
    await page.getByRole('heading', { name: '登录 KOLU 体育' }).waitFor()
  },
)

journey(
  'a wrong code, an address without an account, and a code that waits for another',
  { expected: /40[49]|422|AUTH_|USER_/ },
  async ({ page, origin }) => {
    await openSignIn(page, origin)
    await signIn(page, address('l260104201'), '999999')
    await page.getByText('验证码校验未通过').waitFor()
    // After a wrong code the button stays usable, so that another code can be tried.
    expect(await button(page, '登录').isEnabled()).toBe(true)

    // A code belongs to the address it was sent to, so a new address empties the field and locks
    // the button.
    await page.getByLabel('学校邮箱').fill(address('nobody'))
    expect(await page.getByLabel('验证码').inputValue()).toBe('')
    expect(await button(page, '登录').isEnabled()).toBe(false)
    // The wait from the first request still runs, although the address is a new one.
    await button(page, /秒后重发/).waitFor()
    // Leaving the form and opening it again brings back the button that asks for a code, which
    // signIn presses.
    await page.keyboard.press('Escape')
    await button(page, /邮箱验证码登录/).click()
    await signIn(page, address('nobody'))
    await page.getByText('请先完成入班和邮箱验证').waitFor()
    expect(await button(page, '登录').isEnabled()).toBe(false)
  },
)

// The page goes while the student reads the mail in another app; the code counts all the same.
journey('an address that has to be bound first', { expected }, async ({ page, origin }) => {
  await openSignIn(page, origin)
  await page.getByLabel('学校邮箱').fill(address('chen.he'))
  await button(page, '获取验证码').click()
  // The countdown shows that the request has gone through; a reload before that could cut it off.
  await button(page, /秒后重发/).waitFor()
  await page.reload()
  // The field is there straight after the reload, without the way through consent and the choice
  // of sign-in.
  await page.getByLabel('验证码').fill('123456')
  await button(page, '登录').click()
  await page.getByRole('heading', { name: '验证邮箱' }).waitFor()
  // Help opens from the page before, and a step back from there has to lead on to the binding.
  await page.goBack()
  await button(page, '需要帮助').click()
  await page.goBack()

  await page.getByLabel('邮箱').fill(address('c260311080'))
  await button(page, '发送验证码').click()
  await page.getByLabel('邮箱验证码').waitFor()
  // The second code has to outlive a reload just like the first.
  await page.reload()
  await page.getByLabel('邮箱验证码').fill('123456')
  await button(page, '验证并继续').click()
  await page.getByText('运动指引').waitFor()
})

journey('details that the school wants to be put right', { expected }, async ({ page, origin }) => {
  await openSignIn(page, origin)
  await signIn(page, address('x260305118'))
  await page.getByText('请核对出生年月日').waitFor()
  // Saved too early on purpose: the missing subject has to be named before anything is accepted.
  await button(page, '保存资料').click()
  await page.getByText('请填写专业。').waitFor()
  await page.getByLabel('专业').selectOption('HIS')
  // This choice asks for the name of the country or region as well, which the next step fills in.
  await page.getByLabel('生源地').selectOption('OTHER')
  await page.getByLabel('国家或地区名称').fill('新西兰')
  await button(page, '保存资料').click()
  await page.getByText('运动指引').waitFor()
})

journey(
  'dark and English for the account, then the account goes for good',
  { expected: /404|422|AUTH_/ },
  async ({ page, origin }) => {
    await openSignIn(page, origin)
    await signIn(page, address('h240118902'))
    await page.getByRole('tab', { name: '我的' }).click()
    await button(page, '设置').click()
    await page.getByRole('radio', { name: '深色' }).click()
    await page.getByRole('radio', { name: 'English' }).click()
    await page.getByRole('heading', { name: 'Settings' }).waitFor()
    await page.reload()
    // The English name of the tab shows that the language has survived the reload; the theme is
    // read after that.
    await page.getByRole('tab', { name: 'Profile' }).click()
    expect(await page.locator('html').getAttribute('data-theme')).toBe('dark')

    await button(page, 'Settings').click()
    await button(page, 'Delete account').click()
    await button(page, 'Start deletion verification').click()
    await button(page, 'Send code').click()
    const code = page.getByLabel('Email verification code')
    // Used twice, first with a wrong code and then with the right one, and the question comes each
    // time.
    const finish = async () => {
      await button(page, 'Final deletion confirmation').click()
      await page.keyboard.press('Escape') // the last question takes an answer only
      await button(page, 'Permanently delete').click()
    }
    // Typed key by key, so that the field can drop what isn't a digit: 65-4321 becomes 654321.
    await code.pressSequentially('65-4321')
    expect(await code.inputValue()).toBe('654321')
    await finish()
    await page.getByText('Incorrect code. Please try again.').waitFor()
    await code.fill('123456')
    await finish()
    await page.getByRole('heading', { name: 'Sign in to KOLU Sports' }).waitFor()
    // Keeps the last part of each key, so 'kolu.student.web.apiTokens' is compared as 'apiTokens'.
    const left = await page.evaluate(() => Object.keys(localStorage).map((key) => key.split('.').at(-1)))
    expect(left).not.toContain('apiTokens')
    expect(left).not.toContain('session')
  },
)

journey('somebody who doesn’t agree stays outside', { expected }, async ({ page, origin }) => {
  await page.goto(`${origin}/student/`)
  await button(page, '不同意并退出').click()
  await page.getByText('可关闭此页面').waitFor()
  await page.keyboard.press('Escape')
  // Not a single button may be left, so there is no way on from here, not even after Escape.
  expect(await page.getByRole('button').count()).toBe(0)
  // The refusal isn't remembered: a new visit asks again.
  await page.reload()
  await button(page, '同意并继续').waitFor()
})
