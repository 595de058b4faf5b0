/*
 * Drives a browser through what a student and a host do with activities: marking, filtering,
 * opening, ending and showing them again, and downloading a file. Controls are found mostly by
 * role and visible name, so a changed wording breaks a journey. Steps build on the list, address
 * and history that earlier steps left, and can't be reordered. Where an activity has to end by
 * another hand, the journey alters the backend's data directly.
 */
import { readFile } from 'node:fs/promises'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

const student = { account: 'lin-yushi', now: '2026-10-14T02:36:00Z' } // a Wednesday, 10:36 in UTC+8

journey(
  'a student finds an activity, marks it and meets it in the planner',
  student,
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2`)
    await page.getByRole('link', { name: '活动', exact: true }).click()
    const cards = page.locator('[data-activity-id]')
    // Reads the ids as they stand at the moment of the call, so it can be polled and compared. It
    // doesn't wait: without cards it gives an empty list, hence the wait for the first card below.
    const order = () => cards.evaluateAll((all) => all.map((one) => one.getAttribute('data-activity-id')))
    await cards.first().waitFor()

    // What was just saved stays under the finger, and the keyboard stays on the button.
    const before = await order()
    // The index counts from 0, so this is the third card. The locator is resolved anew at each
    // use: had saving moved the card, `saved` would be sought in whichever card came third.
    const card = cards.nth(2)
    await card.getByRole('button', { name: /^收藏活动/ }).press('Enter')
    const saved = card.getByRole('button', { name: /^取消收藏活动/ })
    await saved.waitFor()
    await expect.poll(() => isFocused(saved)).toBe(true)
    expect((await order()).slice(0, 3)).toEqual(before.slice(0, 3)) // the first column

    await page.getByRole('button', { name: '筛选', exact: true }).click()
    await page.getByRole('button', { name: '时间：全部时间' }).click()
    await page.getByRole('radiogroup', { name: '时间' }).getByText('今天').click()
    await expect.poll(() => isFocused(page.getByRole('button', { name: '时间：今天' }))).toBe(true)
    await page.getByRole('searchbox', { name: '搜索活动、地点或主办方' }).pressSequentially('海报社')
    await expect.poll(order).toEqual(['print-room'])
    await expect.poll(() => new URL(page.url()).searchParams.get('q')).toBe('海报社')

    await cards.getByRole('link', { name: /^查看活动/ }).click()
    const sheet = page.getByRole('dialog', { name: '开放印刷室，印一张自己的书签' })
    await sheet.getByRole('button', { name: '标记参与' }).click()
    await sheet.getByText('已保存参与标记。').waitFor()
    await page.goBack()
    await sheet.waitFor({ state: 'detached' })
    expect(await order()).toEqual(['print-room'])

    // A fresh load drops what the page held in memory, so the planner has to get the mark from
    // what was saved.
    await page.goto(`${origin}/v2`)
    await page.getByRole('region', { name: '课程与待办' }).getByText('开放印刷室，印一张自己的书签').waitFor()
  },
)

journey(
  'the map of an activity grows over the page; Escape takes back the map alone, Back lets the page scroll again',
  { ...student, draws: true },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/activities?section=activities&q=海报社`)
    await page.getByRole('link', { name: '查看活动：开放印刷室，印一张自己的书签' }).click()
    const sheet = page.getByRole('dialog', { name: '开放印刷室，印一张自己的书签' })
    await sheet.getByText('校园位置').click()
    await sheet.getByText(/^已标记：学习资源中心.*楼栋级定位$/).waitFor()
    // A handle stays with this one element, where a locator would also find a rebuilt frame.
    // `isConnected` below thus shows that the frame outlived growing, Escape and growing again.
    const frame = await page.locator('.activity-map iframe').elementHandle()
    await sheet.getByRole('button', { name: '展开三维地图' }).click()
    const map = page.getByRole('dialog', { name: '互动校园地图' })
    await map.waitFor()
    await page.keyboard.press('Escape')
    await map.waitFor({ state: 'detached' })
    // Grown once more, so that Back is pressed with the map open and has to take the sheet away
    // too.
    await sheet.getByRole('button', { name: '展开三维地图' }).click()
    expect(await frame!.evaluate((element) => element.isConnected)).toBe(true)
    await page.goBack()
    await sheet.waitFor({ state: 'detached' })
    expect(await page.evaluate(() => document.body.style.overflow)).toBe('')
  },
)

journey(
  'an activity that has ended says so, over the page it was opened from as well',
  { ...student, expected: /404/ }, // its files may be asked for once more
  async ({ page, origin, backends }) => {
    await page.goto(`${origin}/v2/activities/nothing-there`)
    await page.getByText('活动已停止公开或暂不可用').waitFor()

    await page.goto(`${origin}/v2/activities?section=activities&q=羽毛球`)
    await page.getByRole('link', { name: '查看活动：羽毛球新生赛' }).click()
    await page.getByRole('dialog', { name: '羽毛球新生赛' }).waitFor()
    const { campus } = backends.current.campus
    const activity = campus.find('badminton-freshers', 'activity')
    campus.change(activity, { status: 'hidden' })
    // The data was changed behind the page's back, and this event prompts the page to look again.
    // The dialog then goes by a general name instead of the activity's title, hence the new
    // locator.
    await page.evaluate(() => window.dispatchEvent(new Event('kolu:workspace-updated')))
    const sheet = page.getByRole('dialog', { name: '活动详情' })
    await sheet.getByText('活动已停止公开或暂不可用').waitFor()
    await expect.poll(() => isFocused(sheet.getByRole('button', { name: '关闭' }))).toBe(true)
    await page.keyboard.press('Escape')
    await page.getByText('没有符合条件的活动，试试其他筛选。').waitFor()
  },
)

journey('a host ends the display of an activity and shows it again', student, async ({ page, origin }) => {
  await page.goto(`${origin}/v2/activities/screen-printing`)
  await page.getByText('管理活动').click()
  // A click waits for a button of its name, so from the second step on it also shows that the step
  // before took effect.
  for (const step of ['结束展示', '重新展示', '结束展示', '重新展示']) {
    await page.getByRole('button', { name: step }).click()
  }
  await page.getByRole('button', { name: '结束展示' }).waitFor()
})

journey('a student downloads a file that is public', student, async ({ page, origin }) => {
  await page.goto(`${origin}/v2/activities/badminton-freshers`)
  await page.getByRole('heading', { name: '邮件原文' }).waitFor()
  const files = page.locator('.activity-files a')
  await files.first().waitFor()
  expect(await files.count()).toBe(1)
  // Listening starts before the click and is awaited after it: awaited here it would block the
  // click, begun later it could miss the event.
  const download = page.waitForEvent('download')
  await files.click()
  const file = await download
  expect(file.suggestedFilename()).toBe('羽毛球新生赛规则.txt')
  expect(await readFile(await file.path(), 'utf8')).toContain('三局两胜')
})
