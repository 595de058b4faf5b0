/*
 * Takes sports exercises through their submission in a browser and checks what the pages show as
 * well as what the backend holds afterwards. The journeys that submit something disturb it on the
 * way, with a second tab, lost answers or a phone in another time zone. Tabs opened in one browser
 * context share their stored data, so a second tab sees the same draft. Faults are set through
 * steer and may outlast the attempt they were meant for, so they're cleared before a try that has
 * to succeed. The last journey only reads a long list.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { recordsOf } from '../backends/sports/exercise'
import { mediaOf } from '../backends/sports/media'
import { isFocused, journey } from './browser'
import { film, photo, take } from './sports-files'
import { exercise, signedIn } from './sports-student'

const lin = 'l260104201@stu.kolu.example'
const fang = 'f250119306@stu.kolu.example'
const evening = '2026-10-14T18:00:00+08:00'
/** A student without a running exercise is answered with 404; cut lines and what the client says of them. */
const cut = /40[149] \(|422 \(|ERR_|KOLU_WEB_CLIENT_ERROR/

/**
 * Names are matched as substrings unless exact is set, and '记录' would then also find '查看打卡记录' and
 * '放弃本次记录'.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const submit = (page: Page) => page.locator('[data-action="checkin.submit"]')
const submitted = (page: Page) => page.getByRole('heading', { name: '提交成功' })
const cards = (page: Page) => page.locator('.proof-card')

/** Another tab, in which an exercise runs. */
async function beginElsewhere(page: Page, origin: string) {
  // A page of the same context shares its cookies, so no sign-in is needed here. The clock is set
  // before the page loads, and the tab is handed back only once the pause button shows that the
  // exercise runs.
  const other = await page.context().newPage()
  await other.clock.setFixedTime(evening)
  await other.goto(`${origin}/student/`)
  await other.getByRole('tab', { name: '打卡' }).click()
  await button(other, '开始运动').click()
  await button(other, '我知道了').click()
  await button(other, '暂停运动').waitFor()
  return other
}

type Backends = Parameters<Parameters<typeof journey>[2]>[0]['backends']

/** What the server holds of the newest exercise: its records, and the size of each file. */
function heldBy({ current }: Backends) {
  // Newest means last in the order of the collection. With no record at all, reading sessionId
  // throws.
  const { sports } = current.sports
  const records = [...recordsOf(sports).values()]
  const record = records.at(-1)!
  const files = [...mediaOf(sports).all.values()].filter(({ boundTo }) => boundTo === record.sessionId)
  // Records of the same session are counted, so a repeat that made a second one would show as 2.
  // The media types are sorted to make the order of arrival irrelevant. The list of files shows
  // what is bound to the session, while submitted counts what the record itself lists.
  return {
    status: record.status,
    records: records.filter(({ sessionId }) => sessionId === record.sessionId).length,
    files: files.map(({ mediaType }) => mediaType).sort(),
    submitted: record.materials.length,
  }
}
const once = { status: 'SUBMITTED', records: 1, files: ['IMAGE', 'VIDEO'], submitted: 2 }

/** On some phones the keyboard lies over the page instead of making it smaller. */
const coverByKeyboard = (page: Page, covered: number) =>
  page.evaluate((height) => {
    // An own property hides the browser's getter. It must be configurable because a second call
    // defines it again, and covering 0 pixels gives back the full innerHeight. Defining it fires
    // no event, so resize is sent by hand.
    Object.defineProperty(visualViewport, 'height', { value: innerHeight - height, configurable: true })
    visualViewport!.dispatchEvent(new Event('resize'))
  }, covered)

const describe = (page: Page) => page.getByLabel('运动说明').fill('双打，练了后场步法')

journey(
  'an exercise is described and submitted, by two tabs at once, and becomes one record',
  { expected: cut, now: evening },
  async ({ page, origin, steer, backends }) => {
    await signedIn(page, origin, lin)
    await page.getByRole('tab', { name: '打卡' }).click()
    await exercise(page, steer)
    const description = page.getByLabel('运动说明')
    await description.fill('   ')
    await submit(page).click()
    await page.getByText('请填写运动说明', { exact: true }).waitFor()
    expect(await isFocused(description)).toBe(true)
    await coverByKeyboard(page, 300)
    const dock = page.locator('.checkin-dock')
    // Measured in viewport pixels: the field starts below the top edge and ends above the dock,
    // and the dock itself ends above 545.
    const isInSight = async () => {
      const [field, next] = [(await description.boundingBox())!, (await dock.boundingBox())!]
      return field.y > 0 && field.y + field.height < next.y && next.y + next.height < 545
    }
    await expect.poll(isInSight).toBe(true)
    const held = () => description.evaluate((field) => field.closest('section')!.style.height)
    await expect.poll(held).toBe('') // the error has come in
    await description.fill('双打，练了后场步法。'.repeat(20))
    await expect.poll(isInSight).toBe(true)
    await coverByKeyboard(page, 0)
    await describe(page)
    await page.getByText('请填写运动说明', { exact: true }).waitFor({ state: 'detached' })

    const other = await page.context().newPage()
    await other.clock.setFixedTime('2026-10-14T18:41:00+08:00')
    await other.goto(`${origin}/student/`)
    await expect.poll(() => other.getByLabel('运动说明').inputValue()).toBe('双打，练了后场步法')
    await cards(other).nth(1).waitFor()
    await take(other, '现场拍照', 'net.jpg', await photo('teal'))
    await cards(other).nth(2).waitFor()
    // Neither tab waits for the other, so either may arrive first. Both have to report success,
    // yet there is one record with three files: the two of the exercise and the photo added in the
    // second tab.
    await Promise.all([submit(page).click(), submit(other).click()])
    await Promise.all([submitted(page).waitFor(), submitted(other).waitFor()])
    expect(heldBy(backends)).toEqual({ ...once, files: ['IMAGE', 'IMAGE', 'VIDEO'], submitted: 3 })

    await button(page, '查看打卡记录').click()
    await page.locator('.record-row', { hasText: '18:40' }).click()
    await page.locator('.media-card img, .media-card video').nth(1).waitFor()
    await page.getByText('双打，练了后场步法').first().waitFor()
  },
)

journey(
  'an exercise that is given up in one tab while another sends it is sent',
  { expected: cut, now: evening },
  async ({ page, origin, steer, backends }) => {
    await signedIn(page, origin, lin)
    await exercise(page, steer)
    await describe(page)
    const other = await page.context().newPage()
    await other.clock.setFixedTime('2026-10-14T18:41:00+08:00')
    await other.goto(`${origin}/student/`)
    await button(other, '放弃本次记录').click()
    await steer('faults', { method: 'PUT', path: '/minio/', delay: 1000 })
    // Listening starts before the click, or a quick request could be missed. The upload is delayed
    // by a second so that the other tab, whose question is already open, can confirm giving up
    // while the file is still on its way.
    const sending = page.waitForRequest((request) => request.method() === 'PUT')
    await submit(page).click()
    await sending
    await button(other, '确认放弃').click()
    await Promise.all([submitted(page).waitFor(), submitted(other).waitFor()])
    expect(heldBy(backends)).toEqual(once)
  },
)

/** The browser itself asks again when a line is cut, once for each that it holds open. */
const lostAnswer = { drop: true, times: 30 }

/**
 * Each of these eight calls is cut in a round of its own, so the ninth click on submit is the one
 * that goes through.
 */
const steps = [
  { method: 'POST', path: '/api/v1/exercise-records' },
  { method: 'GET', path: '/api/v1/exercise-records/' },
  { method: 'POST', path: '/api/v1/media-uploads' },
  { method: 'PUT', path: '/minio/' },
  { method: 'POST', path: '/api/v1/media-uploads/' },
  { method: 'POST', path: '/api/v1/media/' },
  { method: 'GET', path: '/api/v1/media/' },
  { method: 'POST', path: '/api/v1/exercise-records/' },
]

journey(
  'a submission that is cut at each of its calls ends with one record and each file once',
  { expected: cut, now: evening },
  async ({ page, origin, steer, backends }) => {
    await signedIn(page, origin, lin)
    await page.getByRole('tab', { name: '打卡' }).click()

    await exercise(page, steer)
    await describe(page)
    const isDone = submitted(page)
    for (const step of steps) {
      // Step and loss become one fault, first POST on /api/v1/exercise-records with drop and 30
      // times. An attempt may use up fewer than 30, and the rest would also cut the next round.
      await steer('faults', { ...step, ...lostAnswer })
      await submit(page).click()
      // The fault stays until the button can be pressed again. If it were cleared earlier, a
      // repeated request could get through and the round would lose its point.
      await page.locator('[data-action="checkin.submit"]:enabled').waitFor()
      backends.faults.clear()
    }
    await submit(page).click()
    await isDone.waitFor()
    expect(heldBy(backends)).toEqual(once)
  },
)

journey(
  'a returned record gets its further evidence once, though the answer was lost and an exercise begins meanwhile',
  { expected: cut, now: evening },
  async ({ page, origin, steer, backends }) => {
    await signedIn(page, origin, lin)
    await page.getByRole('tab', { name: '打卡' }).click()
    await button(page, '记录').click()
    await button(page, '查看补证要求').click()
    await page.getByText('请补一张场边的照片').waitFor()
    await take(page, '为这条记录拍摄补证', 'court.jpg', await photo('teal'))
    await cards(page).waitFor()
    await page.reload()
    await page.getByRole('tab', { name: '打卡' }).click()
    await button(page, '为这条记录补证').click()
    await cards(page).waitFor()

    const other = await beginElsewhere(page, origin)
    await take(other, '现场拍照', 'net.jpg', await photo('coral'))
    await cards(other).waitFor()

    await steer('faults', { method: 'POST', path: '/api/v1/exercise-records/', ...lostAnswer })
    await button(page, '提交这条记录的补证').click()
    await page.getByRole('alertdialog', { name: '补证提交失败' }).waitFor()
    backends.faults.clear()
    await button(page, '我知道了').click()
    await button(page, '提交这条记录的补证').click()
    await page.getByRole('alertdialog', { name: '补证已受理' }).waitFor()
    await button(page, '确定').click()
    await page.getByText('为这条记录补证').waitFor({ state: 'detached' })
    await other.reload()
    await cards(other).waitFor()

    const { sports } = backends.current.sports
    // heldBy looks at the last record, while this one is found by its description. Its supplement
    // was sent twice, yet version, materials and files each stand at 2; a repeat that counted
    // again would go beyond that.
    const record = [...recordsOf(sports).values()].find(({ description }) => description === '教学赛两场')!
    const files = [...mediaOf(sports).all.values()].filter(({ boundTo }) => boundTo === record.sessionId)
    expect(record).toMatchObject({ workflowStage: 'PENDING_TEACHER', materialVersion: 2 })
    expect([record.materials.length, files.length]).toEqual([2, 2])
  },
)

journey(
  'a supplement whose answer was lost is asked for no more once another tab knows of it',
  { expected: cut, now: evening },
  async ({ page, origin, steer, backends }) => {
    await signedIn(page, origin, lin)
    await page.getByRole('tab', { name: '打卡' }).click()
    await button(page, '为这条记录补证').click()
    await take(page, '为这条记录拍摄补证', 'court.jpg', await photo('teal'))
    await cards(page).waitFor()
    await steer('faults', { method: 'POST', path: '/api/v1/exercise-records/', ...lostAnswer })
    await button(page, '提交这条记录的补证').click()
    await button(page, '我知道了').click()
    backends.faults.clear()
    await beginElsewhere(page, origin)
    // Nothing is clicked or reloaded in this tab after its failed attempt. It has to learn from
    // the other tab that an exercise runs, and show that instead of the supplement.
    await button(page, '暂停运动').waitFor()
  },
)

journey(
  'a past exercise is entered in the time of the campus, from a phone in New York',
  { expected: cut, now: evening, context: { timezoneId: 'America/New_York' } },
  async ({ page, origin, backends }) => {
    await signedIn(page, origin, lin)
    await page.getByRole('tab', { name: '打卡' }).click()
    await button(page, '补录历史运动').click()
    const form = page.getByRole('alertdialog', { name: '补录历史运动' })
    // At 18:00 on the campus it's six in the morning of the 14th in New York. The form offers the
    // 13th, the day before.
    expect(await form.getByLabel('日期').inputValue()).toBe('2026-10-13')
    await form.getByLabel('日期').fill('2026-10-10')
    await form.getByLabel('开始时间').fill('07:30')
    await form.getByLabel('运动时长').fill('61')
    // With 61 minutes the form has to stay open, since its duration field is filled again next.
    // With 45 the same button leads on to the files.
    await button(page, '添加凭证').click()
    await form.getByLabel('运动时长').fill('45')
    await button(page, '添加凭证').click()
    await page.getByRole('heading', { name: '历史补录' }).waitFor()
    // The second file has no media type and its ending is in capitals, so only name and content
    // tell what it is. It's still expected to count as VIDEO.
    await page.getByLabel('选择历史运动凭证').setInputFiles([
      { name: 'court.jpg', mimeType: 'image/jpeg', buffer: await photo('teal') },
      { name: 'court.WEBM', mimeType: '', buffer: await film(page) },
    ])
    await cards(page).nth(1).waitFor()
    await describe(page)
    await submit(page).click()
    await submitted(page).waitFor()
    expect(heldBy(backends)).toEqual(once)
    const { businessDate, actualDurationSeconds, recordOrigin } = [
      ...recordsOf(backends.current.sports.sports).values(),
    ].at(-1)!
    expect({ businessDate, actualDurationSeconds, recordOrigin }).toEqual({
      businessDate: '2026-10-10',
      actualDurationSeconds: 45 * 60,
      recordOrigin: 'HISTORICAL',
    })
  },
)

journey(
  'seventy records are paged, filtered, opened and left at the same place',
  { expected: cut, now: evening },
  async ({ page, origin }) => {
    await signedIn(page, origin, fang)
    await page.getByRole('tab', { name: '打卡' }).click()
    await button(page, '记录').click()
    const rows = page.locator('.record-row')
    // Fifty rows come first and 22 more with the next page. The filter then leaves 36, enough for
    // the row at index 30 used below.
    await expect.poll(() => rows.count()).toBe(50)
    await button(page, '加载更早记录').click()
    await expect.poll(() => rows.count()).toBe(72)
    await button(page, '自主运动').click()
    await expect.poll(() => rows.count()).toBe(36)

    const row = rows.nth(30)
    await row.scrollIntoViewIfNeeded()
    const place = () => page.locator('.tab-host').evaluate((host) => host.scrollTop)
    const before = await place()
    // The detail page starts at 0, so only an offset far from the top can show that the list
    // really returns to its old place.
    expect(before).toBeGreaterThan(1000)
    await row.click()
    await page.locator('.media-card img').waitFor()
    expect(await place()).toBe(0)
    await button(page, '打卡详情').click()
    await expect.poll(place).toBe(before)
    expect(await isFocused(row)).toBe(true)
  },
)
