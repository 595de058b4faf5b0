/*
 * Walks through the student's tabs and notices and checks that going back restores the place one
 * came from. Two things are watched throughout: where the focus lies, and how far `.tab-host`,
 * which scrolls for all the tabs, is scrolled.
 */
import { expect } from 'vitest'
import { isFocused, journey } from './browser'
import { signedIn } from './sports-student'

const lin = 'l260104201@stu.kolu.example'
const missing = /404 \(Not Found\)/ // a student without a running exercise

journey(
  'home, a class and back, the figures of the semester, and a choice of sports that is closed',
  { expected: missing },
  async ({ page, origin }) => {
    await signedIn(page, origin, lin)
    await page.getByText('今天还未打卡').waitFor()
    await page.getByText('距离本学期目标还差 570 分钟').waitFor()

    await page.getByRole('tab', { name: '课程' }).click()
    const course = page.getByRole('button', { name: /羽毛球 03 班/ })
    const top = () => page.locator('.tab-host').evaluate((host) => host.scrollTop)
    // A low window makes the course list longer than its host. Without it there would be nothing
    // to scroll, and the check that `before` is above 0 would fail.
    await page.setViewportSize({ width: 390, height: 420 })
    await page.locator('.tab-host').evaluate((host) => host.scrollTo(0, 60))
    const before = await top()
    expect(before).toBeGreaterThan(0)
    await course.click()
    expect(await isFocused(page.getByRole('heading', { name: '羽毛球 03 班' }))).toBe(true)
    await page.goBack()
    // Back from the class, the focus is on the course that was opened and the list stands where it
    // was left, not at the top.
    expect(await isFocused(course)).toBe(true)
    expect(await top()).toBe(before)

    await page.getByRole('tab', { name: '记录与进度' }).click()
    await page.getByText('已按有效打卡累计，还需 570 分钟').waitFor()

    await page.getByRole('tab', { name: '打卡' }).click()
    await page.getByRole('button', { name: '自主运动' }).click()
    const change = page.getByRole('button', { name: '更换运动项目' })
    await change.click()
    await page.getByRole('dialog', { name: '选择运动项目' }).waitFor()
    await page.keyboard.press('Escape')
    await expect.poll(() => isFocused(change)).toBe(true)
  },
)

journey(
  'notices lead to the beginning of the record with its photos, or to the application',
  { expected: missing },
  async ({ page, origin }) => {
    await signedIn(page, origin, lin)
    const bell = page.getByRole('button', { name: '打开通知' })
    const sheet = page.getByRole('dialog', { name: '通知' })
    await bell.click()
    // Looked up inside the sheet at each use, so it also works after the sheet was closed and
    // opened again. Several notices may bear the same words; the first is taken.
    const notice = (name: string) => sheet.getByRole('button', { name }).first()
    await notice('打卡截止提醒').click()
    await page.getByRole('heading', { name: '打卡截止提醒' }).waitFor()
    await page.goBack()
    expect(await isFocused(notice('打卡截止提醒'))).toBe(true)
    await notice('请补充本次运动材料').click()
    await page.locator('.media-card img').first().waitFor()
    const place = page.locator('.tab-host')
    // Left scrolled on purpose. The next record opens in the same host and must begin at 0 instead
    // of taking over these 200 pixels.
    await place.evaluate((host) => host.scrollTo(0, 200))

    await page.getByRole('tab', { name: '首页' }).click()
    await bell.click()
    await notice('动作很稳').click()
    await page.getByRole('button', { name: '打卡详情' }).waitFor()
    expect(await place.evaluate((host) => host.scrollTop)).toBe(0)

    await page.getByRole('tab', { name: '首页' }).click()
    await bell.click()
    await page.keyboard.press('Escape')
    expect(await isFocused(bell)).toBe(true)
    await bell.click()
    await notice('免测申请进展').click()
    await page.getByRole('heading', { name: '体育免测与免打卡申请' }).waitFor()
  },
)
