/*
 * Covers teams from publishing to review, carpools, filtering by place and the behaviour of the
 * list on a slow line. The pages are driven as a student would use them, while some journeys also
 * reach into the campus backend, to add teams or to see whether one was created. Where two people
 * are involved, become changes the account within the journey, so each step depends on what the
 * other person did before. Dialogs are kept as locators and searched from within, which keeps
 * equal names on the page behind them out of the way.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

const team = '周末羽毛球搭子'
/**
 * The string is in UTC, but the field takes it as local time. On a +08:00 clock the 32 hours lose
 * 8 and leave one day: at 10:00 on the 14th it's 02:00 UTC, and 32 hours later gives 10:00 on the
 * 15th.
 */
const tomorrow = () => new Date(Date.now() + 32 * 3_600_000).toISOString().slice(0, 16)

async function openForm(page: Page, type: string) {
  await page.getByRole('button', { name: '发起组队' }).click()
  const form = page.getByRole('dialog', { name: '发起组队' })
  await form.getByRole('button', { name: type, exact: true }).click()
  return form
}

journey(
  'a team is published with a place on the campus, joined, finished and reviewed by both',
  { account: 'lin-yushi' },
  async ({ page, origin, become }) => {
    async function reviewPartner() {
      await page.getByRole('button', { name: '已完成' }).click()
      await page.getByRole('button', { name: team }).click()
      await page.getByRole('button', { name: '评价搭子' }).click()
      await reviewHere()
    }
    async function reviewHere() {
      await page.getByRole('button', { name: '4 星' }).click()
      await page.getByRole('button', { name: '守时可靠' }).click()
      await page.getByRole('button', { name: '提交评价' }).click()
      await page.getByText('本次评价已完成').waitFor()
    }

    await page.goto(`${origin}/v2/partners`)
    const form = await openForm(page, '运动')
    const publish = form.getByRole('button', { name: '发布运动队伍' })
    // The button is disabled here because other entries are missing, not because the time is past.
    // Once place and name are filled in it can be clicked with this same time, and only then does
    // the message about the time appear.
    await form.getByLabel('约定时间').fill('2020-01-01T10:00')
    expect(await publish.isDisabled()).toBe(true)
    await form.locator('summary', { hasText: '运动地点' }).click()
    await form.getByLabel('搜索校内楼栋').fill('体育馆')
    await form.getByLabel('搜索校内楼栋').press('Enter')
    await form.getByRole('listitem').getByRole('button', { name: '体育馆' }).click()
    await form.locator('summary', { hasText: '活动名称、费用与成员偏好' }).click()
    await form.getByLabel('活动名称').fill(team)
    await publish.click()
    await form.getByText('开始时间已过，请选择之后的时间。').waitFor()
    await form.getByLabel('约定时间').fill(tomorrow())
    await publish.click()
    await page.getByRole('button', { name: team }).waitFor()

    await become('xu-anran', '/v2/partners')
    await page.getByLabel('搜索队伍、地点或关键词').fill('周末羽毛球')
    await page.getByRole('button', { name: `查看${team}` }).click()
    await page.getByRole('button', { name: '申请加入' }).click()
    await page.getByRole('dialog').getByText('申请待处理').waitFor()

    await become('lin-yushi', '/v2/partners/teams')
    // The number before the team name is the count of waiting requests, so this finds the team
    // only after the other student's application has arrived.
    await page.getByRole('button', { name: new RegExp(`1 待处理.*${team}`) }).click()
    await page.getByRole('button', { name: '同意' }).click()
    await page.getByRole('listitem').filter({ hasText: '安然' }).waitFor()
    await page.getByRole('button', { name: '结束组队' }).click()
    await page.getByRole('button', { name: '确认结束并评价' }).click()
    await reviewHere()
    await become('xu-anran', '/v2/partners/teams')
    await reviewPartner()
  },
)

journey(
  'a carpool has one end on the campus and one outside, and can be typed when the map is down',
  { account: 'lin-yushi', expected: /ERR_FAILED.*maps/ },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/partners`)
    const form = await openForm(page, '拼车')
    await form.getByLabel('出发时间').fill(tomorrow())
    await form.getByRole('button', { name: '发布拼车队伍' }).click()
    await form.getByText('请填写出发地、目的地和出发时间。').waitFor()

    await form.locator('summary', { hasText: '出发地' }).click()
    await form.getByLabel('搜索校内楼栋').fill('东大门')
    await form.getByRole('listitem').getByRole('button', { name: '东大门' }).click()
    // Found by its label and not by its content, so the same locator still serves after a place
    // has been chosen and replaced.
    const end = form.locator('details', { hasText: '目的地' })
    await end.locator('summary').first().click()
    await end.getByRole('button', { name: '校外地图' }).click()
    await end.getByLabel('搜索车站、机场或地址').fill('vu机场')
    await end.getByRole('button', { name: /vu机场/ }).click()
    await end.getByRole('button', { name: '确认使用此地址' }).click()
    await form.locator('summary', { hasText: 'vu机场' }).waitFor()

    await page.route('**/api/maps/**', (route) => route.abort())
    // The clock is installed only now, after the first search ran in real time. The page then gets
    // 31 seconds older at once, before the map is opened again with its requests failing.
    await page.clock.install()
    await page.clock.fastForward(31_000)
    await form.locator('summary', { hasText: 'vu机场' }).click()
    await end.getByRole('button', { name: '校外地图' }).click()
    await end.getByText('网络连接失败，请重试或手动填写。').first().waitFor()
    await end.getByPlaceholder('例如：vu站').fill('城里')
    await form.getByRole('button', { name: '发布拼车队伍' }).click()
    await page.getByRole('button', { name: '东大门 → 城里 拼车' }).waitFor()
  },
)

journey(
  'a place to filter by is found by its name, in a dialog that Escape closes alone',
  { account: 'lin-yushi' },
  async ({ page, origin }) => {
    await page.goto(`${origin}/v2/partners`)
    await page.getByRole('button', { name: '筛选条件' }).click()
    const filter = page.getByRole('dialog', { name: '筛选条件' })
    const way = filter.getByRole('button', { name: '搜索地址 / 地图选点' })
    await way.click()
    const map = page.getByRole('dialog', { name: '选择地点' })
    const words = map.getByLabel('搜索车站、机场或地址')
    await expect.poll(() => isFocused(words)).toBe(true)
    // Only the map may close. Were the filter to go with it, its button couldn't take the focus
    // back, and the next step would have nothing to press.
    await page.keyboard.press('Escape')
    await map.waitFor({ state: 'detached' })
    await expect.poll(() => isFocused(way)).toBe(true)

    await way.press('Enter')
    await words.fill('vu机场')
    await map.getByRole('button', { name: '搜索结果' }).click()
    await map.getByRole('button', { name: /vu机场/ }).click()
    await map.getByRole('button', { name: '确认使用此地址' }).click()
    await filter.getByRole('button', { name: '查看结果' }).click()
    await page.getByText('1 支队伍').waitFor()
    await page.getByRole('button', { name: '查看东大门 → vu机场 拼车' }).waitFor()
  },
)

journey(
  'whoever saves or joins a team far down the list keeps the place, and the team stays open',
  { account: 'lin-yushi' },
  async ({ page, origin, backends }) => {
    const title = '有机化学 组队'
    await page.goto(`${origin}/v2/partners`)
    const more = page.getByRole('button', { name: '加载更多队伍' })
    await more.click()
    await page.getByText('已加载 24 支队伍').waitFor()
    await more.click()
    const card = page.getByRole('article').filter({ hasText: title })
    await card.getByRole('button', { name: '收藏队伍' }).click()
    await card.getByRole('button', { name: '取消收藏' }).waitFor()
    await card.getByRole('button', { name: `查看${title}` }).click()

    // nine newer teams push it out of the pages that are read again
    const { campus } = backends.current.campus
    const { data } = campus.find('room-chemistry', 'room')
    // The new teams are written straight to the backend, as copies with another title, so the open
    // page doesn't know of them until it reads the list again.
    for (let index = 0; index < 9; index++) campus.create('room', 'bai-luzhou', { ...data, title: '新队伍' })
    const sheet = page.getByRole('dialog')
    // A dialog that closed and opened again would look the same at the end. The observer is bound
    // to this very element and marks the page title once it leaves the document, even for a
    // moment.
    await sheet.evaluate((element) => {
      new MutationObserver(() => {
        if (!element.isConnected) document.title = 'closed'
      }).observe(document.body, { childList: true, subtree: true })
    })
    await sheet.getByRole('button', { name: '申请加入' }).click()
    await sheet.getByText('申请待处理').waitFor()
    // The list still reaches 36 after the application, three times the 12 that each further page
    // adds, so it hasn't shrunk back to its first page.
    await page.getByText('已加载 36 支队伍').waitFor()
    expect(await page.title()).not.toBe('closed')
  },
)

journey(
  'on a slow line a late answer takes away no words and leads nobody back',
  { account: 'lin-yushi', expected: /ERR_FAILED/ },
  async ({ page, origin, steer, backends }) => {
    const { campus } = backends.current.campus
    const slow = () => steer('faults', { path: '/api/commands', delay: 1500 })
    await page.goto(`${origin}/v2/partners/teams?item=room-dumplings`)
    await page.getByRole('button', { name: '评价搭子' }).click()
    const review = page.getByRole('dialog', { name: '评价组队伙伴' })
    await review.getByRole('button', { name: '5 星' }).click()
    await slow()
    await review.getByRole('button', { name: '提交评价' }).click()
    const people = review.getByRole('group', { name: '评价对象' }).getByRole('button')
    // The first review is still on its way for 1.5 seconds. Another person is chosen and words are
    // typed meanwhile; when the answer takes the reviewed person off the list, those words have to
    // remain.
    await people.last().click()
    await review.getByLabel('想说的话（可选）').fill('饺子包得最圆')
    await people.nth(2).waitFor({ state: 'detached' })
    expect(await review.getByLabel('想说的话（可选）').inputValue()).toBe('饺子包得最圆')

    // This one arrives and its answer doesn't: what it said isn't meant for the next person.
    await review.getByRole('button', { name: '5 星' }).click()
    await page.route('**/api/commands', (route) => route.fetch().then(() => route.abort()), { times: 1 })
    await review.getByRole('button', { name: '提交评价' }).click()
    await review.getByText('网络连接中断，请检查网络后重试。').waitFor()
    // The page took the review for failed. This event has it look at the workspace again, where
    // the review is stored, so the person goes and the words meant for them must go too.
    await page.evaluate(() => dispatchEvent(new Event('kolu:workspace-updated')))
    await people.nth(1).waitFor({ state: 'detached' })
    expect(await review.getByLabel('想说的话（可选）').inputValue()).toBe('')

    await page.goto(`${origin}/v2/partners`)
    const form = await openForm(page, '课程组队')
    await form.getByLabel('课程名称或编号').fill('MATH2010')
    await form.getByLabel('想一起完成什么').fill('作业')
    await slow()
    await form.getByRole('button', { name: /^发布/ }).click()
    // The form is closed and the page left while the command is still delayed, so its answer
    // arrives when the student is elsewhere.
    await page.keyboard.press('Escape')
    await page.getByRole('link', { name: '首页' }).click()
    // The backend is asked, as the page no longer shows the team. Once the room exists, another
    // half second lets the answer reach the browser, and the address must still be the home page.
    await expect
      .poll(() => campus.ofKind('room').some(({ data }) => data.title === 'MATH2010 组队'), { timeout: 9000 })
      .toBe(true)
    await page.waitForTimeout(500)
    expect(page.url()).toBe(`${origin}/v2`)
  },
)
