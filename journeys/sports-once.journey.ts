/*
 * Checks that a submission with two files ends up on the server exactly once, even when the page
 * dies midway or two tabs send it together. A table describes each kind of submission: how to fill
 * it in, how to find it again, which calls to break and where the server keeps the files. The loop
 * at the end turns each entry into journeys, and they share one frame that signs in, fills in,
 * sends and then compares the server's records and media with what was there before.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { applicationsOf } from '../backends/sports/applications'
import { recordsOf } from '../backends/sports/exercise'
import { mediaOf } from '../backends/sports/media'
import type { Sports } from '../backends/sports/sports'
import { journey } from './browser'
import { photo, take } from './sports-files'
import { exercise, signedIn } from './sports-student'

const lin = 'l260104201@stu.kolu.example'
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true })

/**
 * The path is a prefix of what follows /api/v1. Without the second part, the first matching POST
 * is the one, and it does reach the server.
 */
type Kill = [path: string, when?: { reached?: boolean; call?: number }]

const uploads: Kill[] = [
  ['/media-uploads', { reached: false }],
  ['/media-uploads', { call: 3 }], // the second file: each is reserved, then confirmed
]

interface Command {
  /** The way from the start of the page to the button that sends everything. */
  open(page: Page): Promise<void>
  /** Two files and the words that belong to them. */
  fill(page: Page, steer: (what: string, body: object) => Promise<void>): Promise<void>
  /**
   * The exact name of the button, which is pressed again after each reload.
   */
  send: string
  kills: Kill[]
  /**
   * The path of the POST that completes the submission. Its last slash matters:
   * '/exercise-records/' doesn't match the bare '/exercise-records' that comes before it.
   */
  command: string
  /** What each of two tabs says in the end; two tabs with an exercise are walked in `sports-submission`. */
  outcome?: RegExp
  /** Once the server has it. */
  isDone(page: Page): Promise<void>
  /**
   * One list of media ids for each matching submission, so a submission that was made twice shows
   * up as a second list.
   */
  filesOf(sports: Sports): string[][]
}

async function openSupplement(page: Page) {
  await tab(page, '打卡').click()
  await button(page, '为这条记录补证').click()
}

async function openApplication(page: Page) {
  await tab(page, '我的').click()
  await page.locator('[data-action="profile.openExemption"]').click()
  await page.getByRole('radio', { name: '提交申请', exact: true }).click()
}

const commands: Record<string, Command> = {
  'an exercise': {
    open: (page) => button(page, '提交打卡').waitFor(),
    async fill(page, steer) {
      await exercise(page, steer)
      await page.getByLabel('运动说明').fill('网前小球')
    },
    send: '提交打卡',
    kills: [['/exercise-records'], ...uploads],
    command: '/exercise-records/',
    async isDone(page) {
      await tab(page, '打卡').click()
      await page.getByRole('heading', { name: '提交成功' }).waitFor()
    },
    // Looks for the words that were typed in above, so records that were there before don't count.
    filesOf: (sports) =>
      [...recordsOf(sports).values()]
        .filter(({ description }) => description === '网前小球')
        .map(({ materials }) => materials.map(({ mediaId }) => mediaId)),
  },
  'a supplement': {
    open: openSupplement,
    async fill(page) {
      await openSupplement(page)
      await take(page, '为这条记录拍摄补证', 'court.jpg', await photo('coral'))
      await page.locator('.proof-card').waitFor()
      await take(page, '现场拍照', 'net.jpg', await photo('teal'))
      await page.locator('.proof-card').nth(1).waitFor()
    },
    send: '提交这条记录的补证',
    outcome: /^补证已受理$/,
    kills: uploads,
    command: '/exercise-records/',
    async isDone(page) {
      await tab(page, '打卡').click()
      await button(page, '为这条记录补证').waitFor({ state: 'detached' })
    },
    // This record was there before and is known by its own description; version 2 picks out the
    // materials that the supplement added.
    filesOf: (sports) =>
      [...recordsOf(sports).values()]
        .filter(({ description }) => description === '教学赛两场')
        .map(({ materials }) =>
          materials.filter((one) => one.materialVersion === 2).map(({ mediaId }) => mediaId),
        ),
  },
  'an application': {
    open: openApplication,
    async fill(page) {
      await openApplication(page)
      await page.locator('#exemption-reason').fill('膝盖手术后恢复中')
      for (const colour of ['coral', 'teal']) await take(page, '拍照', `${colour}.jpg`, await photo(colour))
      await page.locator('.doc-list > li').nth(1).waitFor()
      await page.waitForTimeout(300) // the device writes the bytes down
    },
    send: '提交申请',
    outcome: /^(申请已提交|申请当前状态不支持该操作)/,
    kills: [...uploads, ['/exemption-applications']],
    command: '/exemption-applications/',
    async isDone(page) {
      await openApplication(page)
      await page.getByText('该类型的申请正在审核中').waitFor()
      // An empty field shows that the draft went away once the application was accepted.
      expect(await page.locator('#exemption-reason').inputValue()).toBe('')
    },
    filesOf: (sports) =>
      [...applicationsOf(sports).exemptions.values()]
        .filter(({ reason }) => reason === '膝盖手术后恢复中')
        .map(({ mediaIds }) => mediaIds),
  },
}

/** Presses, and kills the page at a call that has reached the server, or hasn't. */
async function killAt(page: Page, name: string, [path, { reached = true, call = 1 } = {}]: Kill) {
  // Matches by prefix, so '/media-uploads' also catches the calls below it, such as a
  // confirmation.
  const isMeant = ({ pathname }: URL) => pathname.startsWith(`/api/v1${path}`)
  let calls = 0
  const dead = new Promise<void>((resolve) => {
    void page.route(isMeant, async (route) => {
      // Other methods pass without being counted. With call 3, the first two POSTs go on as usual
      // and the third is held.
      if (route.request().method() !== 'POST' || ++calls < call) return route.fallback()
      // The server handles the request, but its answer is never handed to the page, which
      // therefore can't know that it went through.
      if (reached) await route.fetch()
      resolve()
    })
  })
  await button(page, name).click()
  await dead
  await page.reload()
  // Comes after the reload, so that the old page can't get another try through while it is still
  // there.
  await page.unroute(isMeant)
}

type Walk = Parameters<typeof journey>[2]

/** Sends it in some way, and looks at what the server then holds. */
const endsAsOne =
  (one: Command, sendAll: (journey: Parameters<Walk>[0]) => Promise<void>): Walk =>
  async (journey) => {
    const { page, origin, steer, backends } = journey
    const { sports } = backends.current.sports
    // Taken before anything is sent, so that the media of this walk can be told from the media
    // already there.
    const known = new Set(mediaOf(sports).all.keys())
    await signedIn(page, origin, lin)
    await one.fill(page, steer)
    await sendAll(journey)
    await one.isDone(page)

    const [files, ...others] = one.filesOf(sports)
    expect(others).toEqual([])
    expect(files).toHaveLength(2)
    // Nothing may be left over: if the record holds a and b, new media a and b pass, while a
    // second copy of a makes the list longer and fails.
    expect([...mediaOf(sports).all.keys()].filter((id) => !known.has(id))).toEqual(files)
  }

const situation = { expected: /40[149] \(|TRANSITION_NOT_ALLOWED/, now: '2026-10-14T18:00:00+08:00' }

for (const [what, one] of Object.entries(commands)) {
  journey(
    `${what} whose page is killed at each step is sent once, with each file once`,
    situation,
    endsAsOne(one, async ({ page }) => {
      // Each round presses, dies and finds the way back to the button without filling in anything
      // again. A supplement goes through three rounds: two at the uploads and one at a final call
      // that never arrives.
      for (const kill of [...one.kills, [one.command, { reached: false }] satisfies Kill]) {
        await killAt(page, one.send, kill)
        await one.open(page)
      }
      // Now the final call arrives and only its answer is lost, so the page has to find out by
      // itself that all is done.
      await killAt(page, one.send, [one.command])
    }),
  )

  const { outcome } = one
  if (!outcome) continue
  journey(
    `${what} that two tabs send at once is one`,
    situation,
    endsAsOne(one, async ({ page, origin }) => {
      const other = await page.context().newPage()
      // The second tab gets the time that the first one reads, and gets it before it loads.
      await other.clock.setFixedTime(await page.evaluate(() => Date.now()))
      await other.goto(`${origin}/student/`)
      await one.open(other)
      await Promise.all([page, other].map((tab) => button(tab, one.send).click()))
      // Either tab may be first. For an application, one may hear that it was accepted and the
      // other that its state no longer allows it.
      await Promise.all([page, other].map((tab) => tab.getByText(outcome).waitFor()))
      await page.reload()
    }),
  )
}
