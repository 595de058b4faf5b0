/*
 * Walks a browser page through home and the timetable and checks what a student finds there.
 * Elements are found mostly by role and accessible name, so waiting for a name is itself a check
 * that fails by running out of time. Steps within a journey build on each other: a dialog must be
 * gone before the next click, and a later lookup relies on what an earlier step saved. The last
 * journey also writes to the backend's store while a dialog is open, to bring about a conflict.
 */
import { readFile } from 'node:fs/promises'
import { expect } from 'vitest'
import { journey } from './browser'

/**
 * The dates expected below hang on this moment: the deadline reads Wednesday, 14 October 2026, and
 * the day list offers 2026-10-15 as a Thursday.
 */
const morning = '2026-10-14T02:36:00Z' // a Wednesday, 10:36 in UTC+8
const student = { account: 'lin-yushi', now: morning }
const picture = 'static/campus-life/note-01.jpg'

journey('home lays out a full day and shows what a deadline asks for', student, async ({ page, origin }) => {
  await page.goto(`${origin}/v2`)
  await page.getByRole('dialog', { name: '加入澜汀舍反馈群' }).waitFor()
  await page.getByRole('button', { name: '我知道了' }).click()
  await page.getByRole('dialog').waitFor({ state: 'detached' })

  const planner = page.getByRole('region', { name: '课程与待办' })
  // Read once without waiting, and compared in order, so a missing entry and a swapped pair both
  // fail.
  expect(await planner.locator('ol > li b').allTextContents()).toEqual([
    '大学物理',
    '傍晚绕湖慢跑',
    '湖畔古琴夜',
    '采样报告初稿',
  ])
  await page.getByRole('link', { name: /体育进度.*62%/ }).waitFor()

  await planner.getByRole('button', { name: '查看DDL：水环境化学 · 采样报告初稿' }).click()
  const sheet = page.getByRole('dialog', { name: 'DDL详情' })
  await sheet.getByText('2026年10月14日星期三 23:00').waitFor()
  // Listening starts before the click and is awaited after it; started later, it could miss the
  // event.
  const download = page.waitForEvent('download')
  await sheet.getByRole('button', { name: '下载 采样记录表.csv' }).click()
  expect(await readFile(await (await download).path(), 'utf8')).toContain('溶解氧')
  await page.keyboard.press('Escape')
  await sheet.waitFor({ state: 'detached' })

  await planner.getByRole('link', { name: /大学物理/ }).click()
  await page.getByRole('dialog', { name: '大学物理' }).waitFor()
  // The lesson opens as a dialog over home, so the path stays. Only the path is compared, a
  // changed query would pass.
  expect(new URL(page.url()).pathname).toBe('/v2')
})

journey('the invitation waits until nobody types', student, async ({ page, origin }) => {
  const invitation = page.getByRole('dialog', { name: '加入澜汀舍反馈群' })
  // Holds back the invitation's script until the search field has the focus, so somebody is
  // already typing when that code first runs. The route has to be in place before the page is
  // opened.
  await page.route(/feedback-group-notice.*js$/, async (route) => {
    const search = page.getByRole('button', { name: '搜索校园', exact: true })
    if ((await search.getAttribute('aria-expanded')) === 'false') await search.click()
    await page.getByLabel('搜索校园内容').focus()
    await route.continue()
  })
  await page.goto(`${origin}/v2`)
  await page.getByRole('button', { name: '反馈群' }).waitFor()
  // Absence can't be waited for, so the dialog gets 600 ms to appear wrongly before it is counted.
  // After Escape it has to come by itself.
  await page.waitForTimeout(600)
  expect(await invitation.count()).toBe(0)
  await page.keyboard.press('Escape')
  await invitation.waitFor()
})

journey(
  'a day without plans says so, and the page below it is full',
  { account: 'jiang-xiaoman' },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2`)
    await page.getByText('今天接下来暂无安排，去享受校园生活吧。').waitFor()
    await page.getByText('当前没有待提交的 DDL。').waitFor()
    // The cards are counted only after the footer was scrolled into view, and polled because they
    // may still be arriving.
    await page.locator('.cw-footer').scrollIntoViewIfNeeded()
    await expect.poll(() => page.locator('.activity-card').count()).toBe(2)
  },
)

journey(
  'a lesson opens from the week and from the day, and is corrected',
  { ...student, width: 1280 },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/me?tab=timetable`)
    const board = page.getByRole('region', { name: '课程日历' })
    await board.getByRole('button', { name: /^湖泊生态导论，09:00至10:50/ }).click()
    // A locator is looked up anew at each use, so this one also serves when the lesson is opened
    // again from the day list.
    const details = page.getByRole('dialog', { name: '湖泊生态导论' })
    await details.getByLabel('上课地点').fill('湖心亭')
    await details.getByRole('button', { name: '保存修正' }).click()
    await page.getByText('课程信息已更新。').waitFor()

    await board.getByRole('button', { name: '日列表' }).click()
    await board.getByRole('button', { name: '2026-10-15 周四' }).click()
    // The corrected place must be part of the entry's name; the s flag lets the dot cross line
    // breaks between title and place.
    await board.getByRole('button', { name: /湖泊生态导论.*湖心亭/s }).click()
    await details.getByRole('link', { name: '湖心亭' }).waitFor()
    await page.keyboard.press('Escape')
    await details.waitFor({ state: 'detached' })
  },
)

journey(
  'a correction that is refused says why beside its button, and only there',
  { ...student, expected: /400/ },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/me?tab=timetable`)
    await page.getByRole('button', { name: '周课表' }).click()
    const week = page.getByLabel('周课表，可横向滚动')
    // Content height minus visible height: zero means the week fits and scrolls sideways at most.
    expect(await week.evaluate((grid) => grid.scrollHeight - grid.clientHeight)).toBe(0)

    await week.getByRole('button', { name: /^湖泊生态导论，09:00/ }).click()
    const details = page.getByRole('dialog')
    // 08:00 lies before the lesson's start at 09:00, so saving is refused and the dialog stays
    // open.
    await details.getByLabel('结束时间').fill('08:00')
    await details.getByRole('button', { name: '保存修正' }).click()
    const refusal = page.getByText('结束时间需要晚于开始时间。')
    await refusal.waitFor()
    // The message has to end above 844 pixels: at y 800 and 24 high it ends at 824 and passes, at
    // y 830 it would end at 854 and fail.
    const { y, height } = (await refusal.boundingBox())!
    expect(y + height).toBeLessThan(844)
    await page.keyboard.press('Escape')
    await details.waitFor({ state: 'detached' })
    await week
      .getByRole('button', { name: /^大学物理/ })
      .first()
      .click()
    // Waits for the other lesson's form first; a count taken before it is drawn would be zero in
    // any case.
    await details.getByLabel('结束时间').waitFor()
    expect(await refusal.count()).toBe(0)
  },
)

journey(
  'a photo becomes a timetable once the student has looked through it',
  { account: 'jiang-xiaoman', now: morning, expected: /409/ },
  async ({ page, origin, backends }) => {
    await page.goto(`${origin}/v2/me?tab=timetable`)
    await page.getByRole('button', { name: '上传课表截图' }).click()
    const dialog = page.getByRole('dialog')
    // Name and type say JPEG but the bytes are plain text, so only reading the picture itself can
    // turn it down.
    await dialog
      .locator('input[type=file]')
      .setInputFiles({ name: '课表.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('no picture') })
    await dialog.getByText('照片无法读取，请重新选择。').waitFor()
    await dialog.locator('input[type=file]').setInputFiles(picture)
    await dialog.getByRole('button', { name: '同意并开始识别' }).click()
    await dialog.getByText('识别出 5 项课程安排，确认后导入。').waitFor()
    // A timetable is stored between recognition and import, so the first confirmation meets a
    // newer state and is refused. The recognised lessons stay in the dialog, and a second press
    // imports all five.
    backends.current.campus.campus.create('timetable', 'jiang-xiaoman', {
      lessons: [],
      fileName: '',
      source: 'mis',
    })
    await dialog.getByRole('button', { name: '确认导入' }).click()
    await dialog.getByText('课表已被更新，请重新核对后再导入。').waitFor()
    await dialog.getByRole('button', { name: '确认导入' }).click()
    await page.getByText('已收录 5 项课程安排').waitFor()
    await page.getByRole('button', { name: '核对课程信息' }).waitFor()
  },
)
