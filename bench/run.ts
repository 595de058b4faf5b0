import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { gzipSync } from 'node:zlib'
import { type Browser, type CDPSession, chromium, type Page } from 'playwright-core'
import type { Campus } from '../backends/campus/campus'
import { createServer } from '../backends/server'
import { findChromium } from '../build/chromium'
import { buildIfStale, distFolder } from '../build/fresh'
import { campusBuildings } from '../contracts/buildings'
import { film, photo, take } from '../journeys/sports-files'
import { signedIn } from '../journeys/sports-student'
import { fillActivities } from './many-activities'
import { fillCommunity, fillReviews } from './many-notes'

const rounds = 5
const record = fileURLToPath(new URL('last.json', import.meta.url))

interface Figures {
  scriptKB: number
  firstPaint: number
  largestPaint: number
  /** For how long a finger would have waited: what tasks took above 50 ms, together. */
  blocked: number
  /** How far things jumped, in thousandths of the window. */
  shifted: number
  /** The map's first picture, and the frames it draws in three seconds while nothing changes. */
  firstFrame?: number
  idleFrames?: number
  afterChoice?: number
  afterDrag?: number
  /** From a letter in the directory's search to its picture, and to the people who follow it, in milliseconds. */
  key?: number
  list?: number
  /** From another part of the reviewers' queue being chosen to its first rows, in milliseconds. */
  rows?: number
  /** One drawing of a page of the sports client, in microseconds. */
  drawing?: number
  /** The same while an exercise runs. */
  running?: number
  /** While the whole community scrolls past: its notes, the longest task, and how many took above 100 ms. */
  notes?: number
  /** Also while the assistant writes 3,000 characters. */
  longestTask?: number
  over100?: number
  /** Work of the page to open the staff's tab, in milliseconds. */
  staffTab?: number
  /** Work of the page from one page of notes to the next. */
  secondPage?: number
  twentiethPage?: number
}

interface Program {
  name: string
  path: string
  account?: string
  /** Figures of its own, taken when the page has settled. */
  measure?: (page: Page, visit: { origin: string; line: CDPSession }) => Promise<Partial<Figures>>
  /** Takes long: one visit has to do. */
  once?: true
  /** Puts more into the campus than is there from the first day. */
  fill?: (campus: Campus) => void
}

const programs: Program[] = [
  { name: 'app, signed-in home', path: '/v2', account: 'lin-yushi' },
  { name: 'app, sign-in', path: '/v2/login' },
  { name: 'app, introduction', path: '/intro' },
  { name: 'promotional page', path: '/promo' },
  { name: 'app, community', path: '/v2/community', account: 'lin-yushi' },
  { name: 'app, messages', path: '/v2/messages', account: 'lin-yushi' },
  { name: 'app, campus', path: '/v2/campus', account: 'lin-yushi' },
  { name: 'app, own page', path: '/v2/me', account: 'lin-yushi' },
  { name: 'app, partners', path: '/v2/partners', account: 'lin-yushi' },
  { name: 'app, directory', path: '/v2/campus/faculty', account: 'lin-yushi', measure: typeInDirectory },
  {
    name: 'app, assistant',
    path: '/v2/ai',
    account: 'lin-yushi',
    measure: writeAnswerOut,
    once: true,
  },
  { name: 'sports sign-in', path: '/student/', measure: drawSignIn },
  { name: 'sports, end of a run', path: '/student/', measure: drawEndOfRun, once: true },
  { name: '3D viewer', path: '/campus-map/viewer/', once: true },
  { name: 'flat map', path: '/campus-map/viewer/reference-map' },
  {
    name: "reviewers' queue",
    path: '/v2/admin/moderation',
    account: 'song-zhiwei',
    measure: turnQueue,
  },
  {
    name: 'community, 2,000 notes',
    path: '/v2/community',
    account: 'lin-yushi',
    measure: scrollThrough,
    once: true,
    fill: (campus) => fillCommunity(campus, 2000),
  },
  {
    name: 'hub, 300 activities',
    path: '/v2/activities?section=activities',
    account: 'lin-yushi',
    measure: searchActivities,
    once: true,
    fill: (campus) => fillActivities(campus, 300),
  },
  {
    name: 'console, 300 notes to review',
    path: '/workspace',
    account: 'gu-chen',
    measure: openStaffTab,
    fill: (campus) => fillReviews(campus, 300),
  },
]

/** Runs in the page before its own scripts. */
function observe() {
  const seen = { firstPaint: 0, largestPaint: 0, blocked: 0, shifted: 0 }
  Object.assign(window, { seen })
  const watch = (type: string, note: (entry: PerformanceEntry) => void) =>
    new PerformanceObserver((list) => list.getEntries().forEach(note)).observe({ type, buffered: true })
  watch('paint', (entry) => {
    if (entry.name === 'first-contentful-paint') seen.firstPaint = entry.startTime
  })
  watch('largest-contentful-paint', (entry) => {
    seen.largestPaint = entry.startTime
  })
  watch('longtask', (entry) => {
    seen.blocked += Math.max(0, entry.duration - 50)
  })
  watch('layout-shift', (entry) => {
    seen.shifted += 1000 * (entry as PerformanceEntry & { value: number }).value
  })
  // The flat map says itself when it is drawn.
  new MutationObserver((_, observer) => {
    Object.assign(seen, { firstFrame: performance.now() })
    observer.disconnect()
  }).observe(document, { subtree: true, attributeFilter: ['data-loaded'] })
}

/** One cold visit on a phone with a processor slowed four times, 10 Mbit/s and 40 ms. */
async function visit(browser: Browser, origin: string, { path, account, measure }: Program) {
  const profile = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  })
  if (account) await profile.request.post(`${origin}/__local/account`, { data: { account } })
  const page = await profile.newPage()
  const line = await profile.newCDPSession(page)
  await line.send('Network.enable')
  await line.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 40,
    downloadThroughput: 10e6 / 8,
    uploadThroughput: 10e6 / 8,
  })
  await line.send('Emulation.setCPUThrottlingRate', { rate: 4 })

  const scripts = new Map<string, number>()
  page.on('request', (request) => {
    if (request.resourceType() === 'script') scripts.set(new URL(request.url()).pathname, Date.now())
  })
  await page.addInitScript('globalThis.__name = (value) => value') // the compiler names functions with it
  await page.addInitScript(observe)
  const started = Date.now()
  await page.goto(origin + path, { waitUntil: 'load' })
  if (path.endsWith('/reference-map')) await page.locator('#map[data-loaded]').waitFor({ timeout: 120_000 })
  await page.waitForTimeout(3000)

  const map = path === '/campus-map/viewer/' ? await watchMap(page) : undefined
  const seen = await page.evaluate(() => (window as unknown as { seen: Omit<Figures, 'scriptKB'> }).seen)
  const before = [...scripts].filter(
    ([, at]) => at - started <= ((map ?? seen).firstFrame ?? seen.largestPaint),
  )
  const bytes = before.reduce((sum, [file]) => {
    const source = join(distFolder, file)
    return existsSync(source) ? sum + gzipSync(readFileSync(source)).length : sum
  }, 0)
  const own = await measure?.(page, { origin, line })
  await profile.close()
  return { scriptKB: Math.round(bytes / 1000), ...seen, ...map, ...own }
}

/** Each letter leaves other people in the list of 837. */
async function typeInDirectory(page: Page) {
  const times = await page.getByRole('searchbox').evaluate(async (field: HTMLInputElement) => {
    const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!
    const count = document.querySelector('.faculty-tools [role=status]')!
    const painted = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    const times: { key: number; list: number }[] = []
    for (const text of ['w', 'wa', 'wat', 'wate', 'water', '', '数', '数据', '']) {
      const start = performance.now()
      setValue.call(field, text)
      field.dispatchEvent(new InputEvent('input', { bubbles: true }))
      await painted()
      const key = performance.now() - start
      while (count.ariaBusy === 'true') await painted()
      times.push({ key, list: performance.now() - start })
      await new Promise((done) => setTimeout(done, 400))
    }
    return times
  })
  return { key: median(times.map(({ key }) => key)), list: median(times.map(({ list }) => list)) }
}

/** Each choice takes the rows away and brings others. */
async function turnQueue(page: Page) {
  await page.locator('.mod-rows').waitFor()
  const times = await page.locator('.mod-pills').evaluate(async (choices) => {
    const painted = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    const times: number[] = []
    for (const choice of [1, 4, 0, 1, 0]) {
      const start = performance.now()
      ;(choices.children[choice] as HTMLElement).click()
      await painted()
      while (!document.querySelector('.mod-rows')) await painted()
      times.push(performance.now() - start)
    }
    return times
  })
  return { rows: median(times) }
}

const part = `## 湖边的一天

清晨先绕湖走一圈，再去**临水楼**上课[1]。路上经过的树，每一棵都有名字，也都有人记得它什么时候开花。

- 带一把伞，湖边的雨来得快[2]
- 早一点到，靠窗的位置不多

| 时间 | 地点 | 做什么 |
| --- | --- | --- |
| 08:00 | 明理楼 | 线性代数[1] |
| 19:00 | 湖心亭 | 听琴[2] |

> 慢一点，也来得及。

`

/** An answer of 3,000 characters in every form but code. */
async function writeAnswerOut(page: Page, { line }: { line: CDPSession }) {
  const body = part.repeat(30).slice(0, 3000)
  const sources = ['本学期课表', '湖畔古琴夜'].map((title) => ({ title, source: '/v2' }))
  await page.route('**/api/ai/chat', (route) => route.fulfill({ json: { question: '问', body, sources } }))
  await page.locator('.ai-starters button').first().click()
  await page.locator('.ai-answer[aria-busy=true]').waitFor()
  const tasks = await traceTasks(page, line, () =>
    page.locator('.ai-answer[aria-busy=false]').waitFor({ timeout: 120_000 }),
  )
  return { longestTask: Math.max(...tasks) }
}

/** What each task of the page takes on the slow phone, in milliseconds, while something is done. */
async function traceTasks(page: Page, line: CDPSession, act: () => Promise<unknown>) {
  // The brake works by the clock and would count the work of other programs; a task is stretched afterwards.
  await line.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  const browser = page.context().browser()!
  await browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline'] })
  await act()
  const { traceEvents }: { traceEvents: TraceEvent[] } = JSON.parse(String(await browser.stopTracing()))
  const main = traceEvents.filter(({ args }) => args?.name === 'CrRendererMain').map(({ tid }) => tid)
  const tasks = traceEvents.filter(({ name, tid }) => name === 'RunTask' && main.includes(tid))
  return tasks.map(({ tdur = 0 }) => (4 * tdur) / 1000)
}

interface TraceEvent {
  name: string
  tid: number
  args?: { name?: string }
  /** What a task took of the processor, in microseconds. */
  tdur?: number
}

/** Every press on the box of the privacy policy draws the whole page. */
async function drawSignIn(page: Page) {
  await page.evaluate(() => {
    localStorage.setItem('kolu.student.web.privacyAgreedVersion', '"2.1"')
    localStorage.setItem('kolu.student.web.preLoginGuideCompleted', 'true')
  })
  await page.reload()
  const box = page.locator('#login-privacy')
  await box.waitFor()
  const times = await box.evaluate((element: HTMLElement) =>
    Array.from({ length: 40 }, () => {
      const start = performance.now()
      document.getElementById(element.id)!.click()
      document.body.getBoundingClientRect()
      return (performance.now() - start) * 1000
    }),
  )
  return { drawing: median(times) }
}

/** An exercise with as many photos and videos as it may have; closing one of them draws the whole page. */
async function drawEndOfRun(page: Page, { origin }: { origin: string }) {
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  await signedIn(page, origin, 'l260104201@stu.kolu.example')
  await press('我知道了') // of the phone app's announcement
  await page.locator('.app-beta-dialog').waitFor({ state: 'detached' })
  await page.getByRole('tab', { name: '打卡' }).click()
  await press('开始运动')
  await press('我知道了')
  const cards = page.locator('.proof-card')
  for (const [index, colour] of ['red', 'blue', 'green', 'gold', 'teal', 'pink'].entries()) {
    await take(page, '现场拍照', `${colour}.jpg`, await photo(colour))
    await cards.nth(index).waitFor()
  }
  await take(page, '现场录像', 'run.webm', await film(page))
  await cards.nth(6).waitFor()
  const running = await drawPage(page)
  const setClock = (now: string | null) => page.request.post(`${origin}/__local/clock`, { data: { now } })
  await setClock(new Date(Date.now() + 25 * 60_000).toISOString()) // a shorter run has nothing to submit
  await press('暂停运动')
  await page.getByRole('slider', { disabled: false }).press('Enter')
  await press('确认结束')
  await page.locator('.proof-queue').waitFor()
  await setClock(null)
  return { running, drawing: await drawPage(page) }
}

async function drawPage(page: Page) {
  const times = await page.evaluate(() =>
    Array.from({ length: 40 }, () => {
      document.querySelector<HTMLElement>('.proof-card')!.click()
      document.body.getBoundingClientRect()
      const start = performance.now()
      document.querySelector<HTMLElement>('[data-action="checkin.closeDraftPreview"]')!.click()
      document.body.getBoundingClientRect()
      return (performance.now() - start) * 1000
    }),
  )
  return median(times)
}

/** A house that is seen from close by, with all that has to be loaded for it. */
const chosen = campusBuildings.find(({ name }) => name.startsWith('D3'))!.id

async function watchMap(page: Page) {
  const stage = page.locator('#stage[data-full-ready-ms]')
  await stage.waitFor({ timeout: 300_000 })
  const firstFrame = Number(await stage.getAttribute('data-ready-ms'))
  const idleFrames = await framesAtRest(page)

  await page.evaluate((id) => {
    const list = document.getElementById('building') as HTMLSelectElement
    list.value = id
    list.dispatchEvent(new Event('change'))
  }, chosen)
  const afterChoice = await framesAtRest(page)

  await page.mouse.move(200, 300)
  await page.mouse.down()
  await page.mouse.move(120, 380, { steps: 5 })
  await page.mouse.up()
  return { firstFrame, idleFrames, afterChoice, afterDrag: await framesAtRest(page) }
}

/** Gives the map a minute to come to rest, and counts what it draws then. */
async function framesAtRest(page: Page) {
  const framesIn = async (time: number) => {
    const drawn = () =>
      page.evaluate(() => Number(/\d+/.exec(document.getElementById('render-state')!.textContent)?.[0]))
    const before = await drawn()
    await page.waitForTimeout(time)
    return (await drawn()) - before
  }
  const end = Date.now() + 60_000
  while (Date.now() < end && (await framesIn(3000)) > 0);
  return framesIn(3000)
}

/** Notes the page's long tasks from now on. */
async function noteTasks(page: Page) {
  await page.evaluate(() => {
    const tasks: number[] = []
    Object.assign(window, { tasks })
    new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) tasks.push(duration)
    }).observe({ type: 'longtask' })
  })
  return async () => {
    const tasks = await page.evaluate(() => (window as unknown as { tasks: number[] }).tasks)
    return { longestTask: Math.max(0, ...tasks), over100: tasks.filter((task) => task > 100).length }
  }
}

/** Each letter leaves other activities in the list; without any, all of them are back. */
async function searchActivities(page: Page, { line }: { line: CDPSession }) {
  const field = page.getByRole('searchbox')
  await page.locator('a[href^="/v2/activities/"]').first().waitFor({ timeout: 60_000 })
  await page.waitForTimeout(3000)
  const tasks = await traceTasks(page, line, async () => {
    for (const text of ['湖', '湖畔', '湖畔古', '湖畔古琴', '', 'T', 'T3', '', '包', '包饺子', '']) {
      await field.fill(text)
      await page.waitForTimeout(700)
    }
  })
  return { longestTask: Math.max(...tasks), over100: tasks.filter((task) => task > 100).length }
}

/** The work from the press on the staff's tab until its rows are there. */
async function openStaffTab(page: Page, { line }: { line: CDPSession }) {
  const tab = page.getByRole('link', { name: '审核与运营' })
  await tab.waitFor({ timeout: 60_000 })
  const tasks = await traceTasks(page, line, async () => {
    await tab.click()
    await page.locator('.console-rows').first().waitFor()
  })
  return { staffTab: tasks.reduce((sum, task) => sum + task, 0) }
}

/** Scrolls to the last note, a little less than a screen at a time. */
async function scrollThrough(page: Page, { line }: { line: CDPSession }) {
  const readTasks = await noteTasks(page)
  await line.send('Performance.enable')
  const worked = async () => {
    const { metrics } = await line.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
  }

  let asked = 1
  page.on('request', (request) => {
    const url = new URL(request.url())
    if (url.pathname === '/api/community/feed') asked = Number(url.searchParams.get('page'))
  })
  /** The work that had been done when each page was asked for. */
  const until = [await worked()]
  for (let still = 0, height = 0; still < 40; still += 1) {
    const next = await page.evaluate(() => {
      scrollBy(0, 700)
      return document.documentElement.scrollHeight
    })
    await page.waitForTimeout(100)
    if (next > height) still = 0
    height = next
    while (until.length < asked) until.push(await worked())
  }
  const costOf = (number: number) => (until[number] ?? Number.NaN) - until[number - 1]!
  return {
    notes: asked * 20, // cards far from the screen are gone again
    ...(await readTasks()),
    secondPage: costOf(2),
    twentiethPage: costOf(20),
  }
}

const median = (values: number[]) => Math.round(values.sort((a, b) => a - b)[Math.floor(values.length / 2)]!)

await buildIfStale()
const { host, backends } = await createServer({ folder: distFolder })
const origin = (await host.listen({ port: 0, host: '127.0.0.1' })).replace('127.0.0.1', 'localhost')
const browser = await chromium.launch({
  executablePath: findChromium(),
  args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader'],
})
const last: Record<string, Figures> = existsSync(record) ? JSON.parse(readFileSync(record, 'utf8')) : {}
const now: Record<string, Figures> = {}

/** `npm run bench viewer` measures only what has this word in its name. */
const words = process.argv.slice(2)
for (const program of programs) {
  if (words.length && !words.some((word) => program.name.includes(word))) continue
  const visits: Figures[] = []
  const times = program.once ? 1 : rounds
  program.fill?.(backends.current.campus.campus)
  for (let round = 0; round < times; round++) visits.push(await visit(browser, origin, program))
  const figures = Object.fromEntries(
    Object.keys(visits[0]!).map((key) => [key, median(visits.map((one) => one[key as keyof Figures]!))]),
  ) as unknown as Figures
  now[program.name] = figures
  const line = Object.entries(figures).map(([key, value]) => {
    const before = last[program.name]?.[key as keyof Figures]
    return `${key} ${value}${before === undefined || before === value ? '' : ` (was ${before})`}`
  })
  console.log(`${program.name.padEnd(22)} ${line.join('   ')}`)
}

writeFileSync(record, `${JSON.stringify({ ...last, ...now }, null, 2)}\n`)
await browser.close()
host.server.closeAllConnections()
await host.close()
