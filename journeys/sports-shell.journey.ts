/*
 * Checks the frame around the student pages: tabs and history, sign-out across browser tabs,
 * maintenance, changing the class, invitations and presses while the layout shifts. Each journey
 * signs in on its own and brings about a change from outside the page, through a second tab, the
 * steered backend, the network or a dispatched event. It then looks at what the page kept and what
 * it gave up.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'
import { signedIn } from './sports-student'

const oneCourse = 'l260104201@stu.kolu.example'
const twoCourses = 's250217306@stu.kolu.example'

/** Coming back to the page reads the system mode at once. */
const comeBack = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

const missing = /404 \(Not Found\)/ // a student without a running exercise
const tab = (page: Page, name: string) => page.getByRole('tab', { name })

journey(
  'five tabs, the way back, and a second tab that signs out and in',
  { expected: missing },
  async (visit) => {
    const { page, origin } = visit
    await signedIn(page, origin, oneCourse)
    for (const name of ['课程', '打卡', '记录与进度', '我的']) {
      await tab(page, name).click()
      await page.getByRole('heading', { name, level: 1 }).waitFor()
    }
    // Four tabs were opened, yet one step back leads home: changing tabs doesn't pile up entries
    // in the history.
    await page.goBack()
    expect(await tab(page, '首页').getAttribute('aria-selected')).toBe('true')
    await page.goBack()
    await page.getByText('你好，').waitFor()

    const second = await page.context().newPage()
    await second.goto(`${origin}/student/`)
    await second.getByText('你好，').waitFor()
    await tab(second, '我的').click()
    await second.getByRole('button', { name: '设置' }).click()
    await second.getByRole('button', { name: '退出登录' }).click()
    // The button in the question has the same name as the one that opened it, so it is looked for
    // inside the dialog.
    await second.getByRole('alertdialog').getByRole('button', { name: '退出登录' }).click()
    await page.getByText('登录 KOLU 体育').waitFor()
    // After a reload the sign-in page can only come from what is stored, not from what the first
    // tab still had on screen.
    await page.reload()
    await page.getByText('登录 KOLU 体育').waitFor()
    await signedIn(second, origin, oneCourse)
    // The first tab isn't touched: it has to notice by itself that the other one has signed in.
    await page.getByText('你好，').waitFor()
  },
)

journey(
  'a maintenance comes and goes, over a half-filled form and over the tabs',
  { expected: missing },
  async ({ page, origin, steer }) => {
    // Changes the mode on the server first and then makes the page look; the other way round it
    // would read the old mode.
    const maintenance = async (mode: 'NORMAL' | 'MAINTENANCE') => {
      await steer('mode', { mode, title: mode === 'NORMAL' ? '' : '今晚升级', message: '请稍后再来。' })
      await comeBack(page)
    }
    await page.goto(`${origin}/student/`)
    await page.getByRole('button', { name: '同意并继续' }).click()
    await page.getByRole('button', { name: '直接登录' }).click()
    await page.getByRole('button', { name: /邮箱验证码登录/ }).click()
    const address = page.getByLabel('学校邮箱')
    await address.fill('l2601')
    // A look that finds nothing new must not take the focus from somebody who is typing.
    await comeBack(page)
    expect(await isFocused(address)).toBe(true)
    await maintenance('MAINTENANCE')
    await page.getByRole('heading', { name: '今晚升级' }).waitFor()
    // Escape must not reach the form under the maintenance page, or the address checked below
    // would be lost.
    await page.keyboard.press('Escape')
    await maintenance('NORMAL')
    expect(await address.inputValue()).toBe('l2601')

    await signedIn(page, origin, oneCourse)
    await tab(page, '课程').click()
    await maintenance('MAINTENANCE')
    await page.getByRole('heading', { name: '今晚升级' }).waitFor()
    await maintenance('NORMAL')
    await page.getByRole('heading', { name: '课程' }).waitFor()
  },
)

journey(
  'one class at a time, also without a connection',
  { expected: /404|ERR_|NETWORK_/ },
  async ({ page, origin }) => {
    await signedIn(page, origin, twoCourses)
    const classes = page.getByRole('region', { name: '切换班级' }).getByRole('button')
    expect(await classes.first().getAttribute('aria-pressed')).toBe('true')
    await classes.last().click()
    // Waits for pressed and enabled together, so that the change of class is over before the next
    // step.
    await page.locator('[aria-label="切换班级"] button:last-child[aria-pressed="true"]:enabled').waitFor()

    await page.getByRole('button', { name: '打开通知' }).click()
    await page.getByRole('button', { name: '请补充本次运动材料' }).click()
    await page.getByRole('heading', { name: '请补充本次运动材料' }).waitFor() // its record is the other class's
    await page.getByRole('button', { name: '关闭通知' }).click()

    await page.context().setOffline(true)
    const notice = page.getByRole('button', { name: '重新尝试' })
    await notice.waitFor()
    // Without a connection the change can't be completed, so the class chosen before has to stay
    // pressed.
    await classes.first().click()
    await page.getByRole('button', { name: '重新同步' }).waitFor()
    expect(await classes.last().getAttribute('aria-pressed')).toBe('true')
    await page.context().setOffline(false)
    // Both the notice and the offer to synchronise go by themselves once the connection is back;
    // nobody presses them.
    await notice.waitFor({ state: 'detached' })
    await page.getByRole('button', { name: '重新同步' }).waitFor({ state: 'detached' })
  },
)

journey('an invitation for somebody who is signed in', { expected: missing }, async ({ page, origin }) => {
  await signedIn(page, origin, 'h240118902@stu.kolu.example')
  await tab(page, '打卡').click()
  await page.getByRole('button', { name: '输入邀请码' }).click()
  await page.getByRole('heading', { name: '输入邀请码' }).waitFor()
  // The link is opened with the session still in place, so the form has to come with the name
  // already filled in.
  await page.goto(`${origin}/student/?invite=pe1040-02.open-invitation`)
  expect(await page.getByLabel('姓名').inputValue()).toBe('何澄')
  await page.getByRole('button', { name: '确认并加入课程' }).click()
  await page.getByRole('tab', { name: '首页' }).waitFor()
})

journey('a press is held while a notice comes and goes', { expected: missing }, async ({ page, origin }) => {
  await signedIn(page, origin, oneCourse)
  await tab(page, '我的').hover()
  await page.mouse.down()
  // Only the event is sent and the network stays up, so the notice can come and go while the
  // button is held.
  await page.evaluate(() => window.dispatchEvent(new Event('offline')))
  await page.getByRole('button', { name: '重新尝试' }).waitFor()
  // Keeps the button down well after the notice has appeared, so that the release falls on the
  // changed layout.
  await page.waitForTimeout(600)
  await page.mouse.up()
  await page.getByRole('heading', { name: '我的', exact: true }).waitFor()

  // It goes again, and what is pressed moves away from under the finger.
  await page.getByRole('button', { name: '设置' }).hover()
  await page.mouse.down()
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
  await page.getByRole('button', { name: '重新尝试' }).waitFor({ state: 'detached' })
  // When press and release hit different elements, a browser sends the click to an ancestor they
  // share. The settings have to open all the same.
  await page.mouse.up()
  await page.getByRole('heading', { name: '设置', exact: true }).waitFor()
})
