import { setTimeout as wait } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import { type Browser, type BrowserContextOptions, chromium, type Locator, type Page } from 'playwright-core'
import { afterAll, expect, test, vi } from 'vitest'
import { createServer } from '../backends/server'
import { findChromium } from '../build/chromium'

const folder = fileURLToPath(new URL('../dist', import.meta.url))

interface Situation {
  /** Id of the account that is signed in to the campus-life app. */
  account?: string
  /** The clock of both backends and of the page stands still at this instant. */
  now?: string
  width?: number
  context?: BrowserContextOptions
  /** Further arguments for a browser of its own, such as a camera or host mapping. */
  launch?: string[]
  /**
   * The page draws the campus, here in software: that can keep it busy for many seconds at a time, and whatever is
   * expected may take as long. Elsewhere `expect.poll` gives a page one second: only what comes later by itself, such
   * as somebody else's message, is given a `timeout` of its own.
   */
  draws?: boolean
  /** Console errors that belong to the journey, for instance a refused call. */
  expected?: RegExp
  timeout?: number
  /** The sports client announces its phone app, which else would lie over all that is walked through. */
  announced?: boolean
}

interface Journey {
  page: Page
  /** The server's address, without a slash at the end. */
  origin: string
  /** Turns what stands under `/__local/`: `steer('mode', {mode: 'MAINTENANCE'})`. */
  steer(what: string, body?: object): Promise<void>
  /** Another account sits down at the browser and opens a page. */
  become(account: string, path: string): Promise<void>
  /** The newest code sent by mail to an address. */
  code(address: string): string
  backends: Awaited<ReturnType<typeof createServer>>['backends']
}

let shared: Promise<Browser> | undefined
afterAll(async () => (await shared)?.close())

const launch = (args: string[] = []) =>
  chromium.launch({
    executablePath: findChromium(),
    args: [
      '--disable-quic',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      ...args,
    ],
  })

const inSoftware = ['--use-angle=swiftshader', '--enable-unsafe-swiftshader']

export const isFocused = (one: Locator) => one.evaluate((element) => element === document.activeElement)

/** Waits until places and colours have stopped changing: they would be measured halfway. */
export const settle = (page: Page) =>
  page.evaluate(async () => {
    const passing = document
      .getAnimations()
      .filter(
        ({ effect, playState }) =>
          playState === 'running' && Number.isFinite(effect?.getComputedTiming().endTime),
      )
    await Promise.allSettled(passing.map(({ finished }) => finished))
  })

function keepAnnouncementShut() {
  const { showModal } = HTMLDialogElement.prototype
  HTMLDialogElement.prototype.showModal = function (this: HTMLDialogElement) {
    if (!this.matches('.app-beta-dialog')) showModal.call(this)
  }
}

/** A journey clicks faster than people do. Only what it calls a double click is one to the pages. */
function countClicksAsMeant() {
  window.addEventListener(
    'mousedown',
    ({ detail }) => {
      if (detail === 1) window.dispatchEvent(new KeyboardEvent('keydown')) // ends the wait for a second half
    },
    true,
  )
}

/** One way through the product, in a fresh browser profile, with backends of its own. */
export function journey(name: string, situation: Situation, walk: (journey: Journey) => Promise<void>) {
  const { account, now, width = 390, context, expected, draws } = situation
  const { timeout = draws ? 240_000 : 120_000, launch: args = draws && inSoftware } = situation

  test(name, { timeout }, async () => {
    const { host, backends } = await createServer({ folder, now: now ? Date.parse(now) : undefined })
    const origin = (await host.listen({ port: 0, host: '127.0.0.1' })).replace('127.0.0.1', 'localhost')
    if (!args) shared ??= launch()
    const browser = args ? await launch(args) : await shared!
    const profile = await browser.newContext({
      viewport: { width, height: width < 700 ? 844 : 800 },
      hasTouch: width < 700,
      locale: 'zh-CN',
      timezoneId: 'Asia/Shanghai',
      ...context,
    })
    if (draws) {
      profile.setDefaultTimeout(timeout / 2)
      vi.setConfig({ expect: { poll: { timeout: timeout / 2 } } })
    }

    await profile.addInitScript(countClicksAsMeant)
    if (!situation.announced) await profile.addInitScript(keepAnnouncementShut)

    async function steer(what: string, body: object = {}) {
      const answer = await profile.request.post(`${origin}/__local/${what}`, { data: body })
      expect(answer.ok(), `steering ${what}`).toBe(true)
    }

    const complaints: string[] = []
    profile.on('weberror', (error) => complaints.push(String(error.error())))
    profile.on('console', (message) => {
      const text = `${message.text()} ${message.location().url}`
      if (message.type() === 'error' && !expected?.test(text) && !text.endsWith('/favicon.ico')) {
        complaints.push(text)
      }
    })

    try {
      if (account) await steer('account', { account })
      const page = await profile.newPage()
      if (now) await page.clock.setFixedTime(now)
      const code = (address: string) =>
        backends.current.world.letters.findLast((letter) => letter.to === address && letter.code)?.code ?? ''
      /** A page left open would notice the other account, go back to the sign-in and take the new page along. */
      const become = async (account: string, path: string) => {
        await page.goto('about:blank')
        await steer('account', { account })
        await page.goto(origin + path)
      }
      await walk({ page, origin, steer, become, code, backends })
      expect(complaints, 'errors in the console').toEqual([])
    } finally {
      vi.resetConfig()
      // A page that is just leaving for another can hold its profile open; the browser takes it along later.
      await Promise.race([profile.close(), wait(5000, undefined, { ref: false })])
      if (args) await browser.close()
      await host.close()
    }
  })
}
