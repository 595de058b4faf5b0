/*
 * Takes an exercise through start, pause, resume and finish by finger and by keyboard, and then
 * with cut lines, reloads, a wrong phone clock and a second device. Time doesn't run by itself:
 * `clockOf` moves the server and the page together, so the durations shown are exact. `goOn`
 * recovers from a cut by using whatever the page offers, and `steps` tells it which button marks
 * the goal.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'
import { elsewhere, signedIn } from './sports-student'

const lin = 'l260104201@stu.kolu.example'
const evening = '2026-10-14T18:00:00+08:00'
/** A student without a running exercise is answered with 404. */
const missing = /404 \(Not Found\)/
/** Cut lines, refusals that are asked for, and a token that ran out meanwhile. */
const cut = /40[149] \(|ERR_|NETWORK_|SESSION_/

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const slide = (page: Page) => page.getByRole('slider', { name: '向右滑动结束运动' })
const timer = (page: Page) => page.getByRole('timer')

type Steer = (what: string, body?: object) => Promise<void>

/** Lets time pass, on the server and on the phone; a phone that is `ahead` by some minutes stays so. */
function clockOf(page: Page, steer: Steer) {
  // The time is kept between calls, so each call adds to the last: `pass(12)` and then `pass(13)`
  // end at 18:25. `ahead` is not kept and has to be given each time; after `pass(10, 90)` the
  // server says 18:10 and the phone 19:40.
  let now = Date.parse(evening)
  return async function pass(minutes: number, ahead = 0) {
    now += minutes * 60_000
    await steer('clock', { now: new Date(now).toISOString() })
    // Fixes what the page reads as the date but leaves its timers running, so polling and
    // redrawing go on and show the new time.
    await page.clock.setFixedTime(now + ahead * 60_000)
  }
}

async function begin(page: Page) {
  await page.getByRole('tab', { name: '打卡' }).click()
  await button(page, '开始运动').click()
  await button(page, '我知道了').dblclick() // as many people do: it begins all the same
  await button(page, '暂停运动').waitFor()
}

/** With a finger, as far as `share` of the way. */
async function drag(page: Page, share: number) {
  // The slider must be on the screen, else there is no box and the next line fails. The finger
  // goes down 28 pixels from the left edge, and with a `share` of 1 it is lifted 28 pixels before
  // the right one.
  const box = (await slide(page).boundingBox())!
  const phone = await page.context().newCDPSession(page)
  // Without `x` the list of touch points is empty, as the protocol demands for `touchEnd`.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    phone.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: x === undefined ? [] : [{ x, y: box.y + box.height / 2 }],
    })
  const from = box.x + 28
  await touch('touchStart', from)
  // Eight small moves instead of one jump. With a `share` of 0.8 the last one lies at 80 % of the
  // way.
  for (let step = 1; step <= 8; step += 1) {
    await touch('touchMove', from + ((box.width - 56) * share * step) / 8)
  }
  await touch('touchEnd')
}

journey(
  'an exercise from the start to its end, with a page that is killed on the way',
  { expected: missing, now: evening },
  async ({ page, origin, steer }) => {
    const pass = clockOf(page, steer)
    await signedIn(page, origin, lin)
    await begin(page)
    await page.getByRole('heading', { name: '羽毛球' }).waitFor()
    await pass(12)
    await page.getByText('00:12:00').waitFor()

    await page.reload()
    await page.getByText('00:12:00').waitFor()
    await pass(13)
    await page.getByText('已达最低时长').waitFor()
    await button(page, '暂停运动').click()
    await page.getByText('计时已暂停').waitFor()
    await pass(5)
    await page.reload()
    await page.getByText('计时已暂停').waitFor()
    // 12 + 13 minutes ran; the 5 minutes after the pause don't count, not even across a reload.
    expect(await timer(page).textContent()).toBe('00:25:00')

    // A drag that stops short must not end the exercise: the handle goes back to 0, and the wait
    // gives it time for that.
    await drag(page, 0.8)
    await page.waitForTimeout(500)
    expect(await slide(page).getAttribute('aria-valuenow')).toBe('0')
    await drag(page, 1)
    await page.getByRole('heading', { name: '完成记录' }).waitFor()
    await page.getByText('00:25:00').waitFor()
    await page.reload()
    await page.getByRole('heading', { name: '完成记录' }).waitFor()
  },
)

journey(
  'by keyboard: a short exercise asks before it ends, and the keyboard keeps its place',
  { expected: missing, now: evening, width: 1280 },
  async ({ page, origin, steer }) => {
    const pass = clockOf(page, steer)
    await signedIn(page, origin, lin)
    await begin(page)
    await pass(3)
    await button(page, '暂停运动').press('Enter')
    const goOn = button(page, '继续运动')
    // The button that was pressed is replaced by another one, and the focus has to move on to it
    // instead of being lost.
    await expect.poll(() => isFocused(goOn)).toBe(true)
    await page.keyboard.press('Tab')
    expect(await isFocused(slide(page))).toBe(true)
    // Ten steps to the right are the keyboard's way to the end of the slider. Only 3 minutes have
    // run, fewer than the 20 of the course, so a question comes before the finish.
    for (let press = 0; press < 10; press += 1) await page.keyboard.press('ArrowRight')
    const question = page.getByRole('alertdialog', { name: '你确定要结束本次运动吗？' })
    await question.getByText('未达课程 20 分钟门槛').waitFor()
    await page.keyboard.press('Escape')
    await question.waitFor({ state: 'detached' })
    await expect.poll(() => isFocused(slide(page))).toBe(true)
    await page.waitForTimeout(400) // the question is still going, and nobody answers one before it has come
    await page.keyboard.press('Enter')
    await question.getByText('未达课程 20 分钟门槛').waitFor()
    await page.waitForTimeout(400)
    await button(page, '确认结束').press('Enter')
    await expect.poll(() => isFocused(page.getByRole('heading', { name: '本次运动已结束' }))).toBe(true)
  },
)

const calls = '/api/v1/exercise-sessions'
const steps = {
  start: { control: '开始运动', reached: '暂停运动' },
  pause: { control: '暂停运动', reached: '继续运动' },
  resume: { control: '继续运动', reached: '暂停运动' },
  finish: { control: null, reached: '放弃本次记录' },
}
/**
 * Each entry gives faults by HTTP method. The first loses the answer to a step, the second also
 * the reads that could tell what became of it, and the third merely delays the answer so that the
 * page can be reloaded meanwhile.
 */
const cuts = {
  'the answer': { POST: { drop: true } },
  'the answer and the question after it': { POST: { drop: true }, GET: { drop: true } },
  'the page': { POST: { delay: 300 } },
}

/**
 * Finishing has no button, so `null` stands for the full drag. The short timeout lets a caller
 * that polls try something else soon.
 */
const press = (page: Page, control: string | null) =>
  control ? button(page, control).click({ timeout: 1000 }) : drag(page, 1)

/** Does whatever the page then offers, as a student would, until it has come to where the step leads. */
async function goOn(page: Page, { control, reached }: { control: string | null; reached: string }) {
  const dialogButton = page.locator('.dialog button').last()
  // The order matters: an open dialog is answered before anything else is tried, then the way back
  // to the check-in tab, then the button that resumes.
  const offers = [
    dialogButton,
    page.locator('[data-tab="checkin"][aria-selected="false"]'),
    button(page, '恢复运动'),
  ]
  async function follow() {
    // The goal is looked for first, so a step that did succeed on the server isn't pressed a
    // second time once the page shows it.
    if (await button(page, reached).isVisible()) return true
    for (const offer of offers) {
      // Gives `undefined`, not `true`, so the poll comes round again and looks at what the click
      // has led to.
      if (await offer.isVisible()) return void (await offer.click({ timeout: 1000 }))
    }
    await press(page, control)
  }
  // A click that fails because the page changed under it counts as "not yet". The interval leaves
  // the page 600 ms to react before the next try.
  await expect.poll(() => follow().catch(() => false), { timeout: 20_000, interval: 600 }).toBe(true)
  await page.getByText('正在同步运动状态…').waitFor({ state: 'detached' })
}

journey(
  'an exercise goes on after a cut at each of its steps',
  { expected: cut, now: evening, timeout: 180_000 },
  async ({ page, origin, steer, backends }) => {
    const pass = clockOf(page, steer)
    await signedIn(page, origin, lin)
    await begin(page)
    await pass(30)
    for (const [what, faults] of Object.entries(cuts)) {
      for (const step of ['pause', 'resume', 'pause', 'finish', 'start'] as const) {
        for (const [method, fault] of Object.entries(faults)) {
          await steer('faults', { path: calls, method, ...fault })
        }
        await press(page, steps[step].control)
        if (what === 'the page') {
          // The request is under way after 100 ms while its answer is held for 300, so the reload
          // falls in between.
          await page.waitForTimeout(100)
          await page.reload()
        }
        await goOn(page, steps[step])
        backends.faults.clear() // the browser itself may have asked again
        if (step === 'finish') {
          // Each round counts 30 minutes before the first pause and 20 between resume and the
          // second pause, which makes 50. The 20 minutes that pass after either pause add nothing,
          // and neither may a repeated request.
          expect(await page.locator('.timer').textContent()).toBe('00:50:00')
          await button(page, '放弃本次记录').click()
          await button(page, '确认放弃').click()
          await button(page, '开始运动').waitFor()
        }
        // After a start come the 30 minutes that the next round expects to find, as `pass(30)`
        // provided for the first one.
        await pass(step === 'start' ? 30 : 20)
      }
    }
  },
)

journey(
  'a phone whose clock is put forward, and an exercise that another device ends or cancels',
  { expected: cut, now: evening },
  async ({ page, origin, steer }) => {
    const pass = clockOf(page, steer)
    await signedIn(page, origin, lin)
    await begin(page)
    await pass(10, 90)
    // The phone is 90 minutes ahead, yet the timer shows the 10 minutes that passed on the server.
    await page.getByText('00:10:00').waitFor()
    await pass(15, 90)
    await page.getByText('00:25:00').waitFor()
    // The version is read right before it is sent back, since the other device has to name the
    // state it means to change.
    const running = await elsewhere(page, '/exercise-sessions/active')
    await elsewhere(page, `/exercise-sessions/${running.id}/finish`, {
      expectedVersion: running.version,
      clientObservedAt: new Date(evening).toISOString(),
    })
    await pass(40, 90) // past the longest time: the page asks, and finds the end
    await page.getByRole('heading', { name: '完成记录' }).waitFor()
    // The exercise ended at 25 minutes. The 40 that passed before this page learned of it must not
    // be added.
    await page.getByText('00:25:00').waitFor()
    await button(page, '放弃本次记录').click()
    await button(page, '确认放弃').click()

    await button(page, '开始运动').click()
    await button(page, '暂停运动').waitFor()
    const next = await elsewhere(page, '/exercise-sessions/active')
    await elsewhere(page, `/exercise-sessions/${next.id}/cancel`, {
      expectedVersion: next.version,
      reason: '',
    })
    // This page still believes that the exercise runs. Pausing is what brings the cancellation to
    // light, and afterwards a new exercise can be started.
    await button(page, '暂停运动').click()
    await page.getByRole('alertdialog', { name: '本次运动已被取消' }).waitFor()
    await button(page, '确认放弃').click()
    await button(page, '开始运动').click()
    await button(page, '暂停运动').waitFor()
  },
)
