/*
 * Checks how pages answer a press when things go badly: a refused call, a double press, restless
 * fingers, a lost line and a slow one. The journeys hold back or break the network themselves and
 * then look at what is in sight. Where timing decides, the page's clock is stopped and moved by
 * hand, so that the result doesn't depend on the machine's speed.
 */
import type { Locator } from 'playwright-core'
import { expect } from 'vitest'
import { isFocused, journey } from './browser'

const account = 'lin-yushi'

/**
 * Measured from the top of the window, not of the page: a box at 100 with a height of 40 gives
 * 120. An element that isn't visible has no box, and the reading of it throws.
 */
async function middleOf(one: Locator) {
  const { y, height } = (await one.boundingBox())!
  return y + height / 2
}

journey(
  'a refusal whose place is out of sight floats beside the press, and the focus stays',
  { account, expected: /500/ },
  async ({ page, origin, steer }) => {
    await page.goto(`${origin}/v2/community`)
    const below = await page
      .getByRole('button', { name: /^点赞：/ })
      .nth(5)
      .getAttribute('aria-label')
    // Held by its full name. Once liked, the button's label begins with 取消, and a search for the
    // sixth 点赞 would move on to another note.
    const like = page.getByRole('button', { name: below!, exact: true })
    const refusal = page.getByText('服务暂时不可用，请稍后重试。')

    await steer('faults', { path: '/api/commands', status: 500 })
    await like.press('Enter')
    await refusal.waitFor()
    // Polled, because the refusal may still be moving into place. Fewer than 100 pixels may lie
    // between the two middles.
    await expect
      .poll(async () => Math.abs((await middleOf(refusal)) - (await middleOf(like))))
      .toBeLessThan(100)
    expect(await isFocused(like)).toBe(true)

    // Goes to whatever has the focus, without naming the button, so the second try works only if
    // the focus has stayed.
    await page.keyboard.press('Enter')
    await refusal.waitFor({ state: 'detached' })
    await page.getByRole('button', { name: `取消${below}`, exact: true }).waitFor()
  },
)

journey('the second half of a double press falls upon nothing', { account }, async ({ page, origin }) => {
  await page.goto(`${origin}/v2/partners`)
  await page.getByRole('button', { name: '发起组队' }).click()
  const sheet = page.getByRole('dialog', { name: '发起组队' })
  await sheet.getByRole('button', { name: '取消' }).dblclick() // the bottom bar lies beneath
  await sheet.waitFor({ state: 'detached' })
  // Were the second press to reach the bar, the page might have changed; here it must still be the
  // partners' page and open a card.
  await page.getByRole('button', { name: /^查看/ }).first().click()
  await page.getByRole('dialog').waitFor()

  await page.goto(`${origin}/v2/community?item=post-pending`)
  await page.getByRole('button', { name: '笔记选项' }).click()
  await page.getByRole('button', { name: '删除帖子' }).dblclick()
  await page.getByRole('button', { name: '确认删除帖子' }).click() // it still asks
  await page.getByRole('dialog').waitFor({ state: 'detached' })
})

/** What a press does to its button, the time between five presses in the same place, and how many count. */
const presses: [what: string, act: (button: HTMLButtonElement) => void, gap: number, counted: number][] = [
  ['counts on', (button) => button.append('1'), 200, 5],
  ['turns it', (button) => button.append('!'), 200, 1],
  ['turns it, and the finger rests', (button) => button.append('!'), 600, 5],
  ['makes way for the next', (button) => button.remove(), 100, 1],
  [
    'locks it until it has turned',
    (button) => {
      // With presses at 0, 200, 400, 600 and 800, the lock takes the middle three. The last finds
      // the button open again, but only 100 ms after it turned, and mustn't count either.
      button.disabled = true
      setTimeout(() => {
        button.disabled = false
        button.append('!')
      }, 700)
    },
    200,
    1,
  ],
]

journey('restless presses count as long as they mean the same', { account }, async ({ page, origin }) => {
  // Installed before the page loads, so that the page's own timers run on this clock from the
  // start.
  await page.clock.install()
  await page.goto(`${origin}/v2/partners`)
  await page.getByRole('button', { name: '发起组队' }).waitFor()
  // The clock can only be paused at a time still to come, hence the minute ahead. From here on
  // time passes in `runFor` alone.
  await page.clock.pauseAt(Date.now() + 60_000)
  for (const [what, act, gap, counted] of presses) {
    // The function travels as its source text. It may use its argument and what the page itself
    // offers, but no variable from this module.
    const press = await page.evaluateHandle<typeof act>(`${act}`)
    await page.evaluate((press) => {
      document.title = ''
      // Replaces the content while listeners on the window and the document stay. Five buttons
      // suffice even where a press removes one and the next slides under the pointer.
      document.body.innerHTML = '<button>0</button>'.repeat(5)
      for (const button of document.querySelectorAll('button')) {
        button.onclick = () => {
          // The title serves as the counter, one stroke for a click that got through; its length
          // is compared below.
          document.title += '|'
          press(button)
        }
      }
    }, press)
    const { x, y } = (await page.locator('button').first().boundingBox())!
    await page.mouse.move(x + 3, y + 3)
    for (let time = 0; time < 5 * gap; time += gap) {
      // A count of 2 keeps `countClicksAsMeant` quiet. With 1 it would send a key press before the
      // click and end the very wait that is measured here.
      await page.mouse.down({ clickCount: 2 })
      await page.mouse.up({ clickCount: 2 })
      await page.clock.runFor(gap)
    }
    expect((await page.title()).length, what).toBe(counted)
    // A pause between rows, so that the last press of one isn't taken together with the first of
    // the next.
    await page.clock.runFor(1000)
  }
})

journey(
  'a page that the line has kept back says so in sight, and comes with the line',
  { account, expected: /ERR_INTERNET_DISCONNECTED|Unable to preload|dynamically imported/ },
  async ({ page, origin }) => {
    const failure = page.getByText('页面加载失败，请重新加载。')
    await page.goto(`${origin}/v2/activities?section=activities`)
    const card = page.getByRole('link', { name: /^查看活动/ }).nth(3)
    await card.waitFor()

    // Cut only after the card is there: the list has loaded, and what the press needs has yet to
    // come.
    await page.context().setOffline(true)
    await card.click()
    await failure.waitFor()
    // The text could be present yet scrolled away, so its middle must lie within the window's 844
    // pixels.
    const middle = await middleOf(failure)
    expect(middle > 0 && middle < 844).toBe(true)

    await page.context().setOffline(false)
    // Nothing is pressed again; the page has to try by itself once the line is back.
    await page.getByRole('dialog').waitFor()
    expect(await failure.count()).toBe(0)
  },
)

journey(
  'while the line is slow a press still shows that something comes',
  { account },
  async ({ page, origin }) => {
    const links: [string, Locator, Locator, Locator][] = [
      [
        '/v2/campus',
        page.locator('main a[href="/v2/organizations"]').first(),
        page.locator('.entry-route-skeleton'),
        page.getByRole('heading', { name: '社团组织' }),
      ],
      [
        '/v2/activities?section=activities',
        page.getByRole('link', { name: /^查看活动/ }).first(),
        page.getByRole('status', { name: '正在加载页面' }),
        page.getByRole('dialog'),
      ],
    ]
    for (const [from, link, shape, arrival] of links) {
      await page.goto(origin + from)
      await link.waitFor()
      // A placeholder until the promise hands over its `resolve`, which happens at once in the
      // next statement.
      let arrive = () => {}
      const line = new Promise<void>((resolve) => {
        arrive = resolve
      })
      // Set after the starting page has come, so it holds back only scripts asked for from then
      // on. They wait for one promise, and `arrive` lets them go together.
      await page.route('**/assets/*.js', (route) => line.then(() => route.continue()))
      await link.click()
      await shape.waitFor()
      arrive()
      await arrival.waitFor()
      await page.unroute('**/assets/*.js')
    }
  },
)
