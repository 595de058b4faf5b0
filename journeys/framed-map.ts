/*
 * Sets up the map in a bare page of its own, so that the messages between the two can be watched
 * without the app. What the map says is collected in one list in the outer page; what it is told
 * goes in as a command through the same message channel.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { ViewerMessage } from '../contracts/viewer-messages'

export const situation = {
  context: { viewport: { width: 1000, height: 520 }, reducedMotion: 'reduce' as const },
  draws: true,
}

/** A page that frames the map as the app does, and keeps what it says. */
export async function openFramed(page: Page, origin: string, query = '') {
  // The listener stands before the frame, so that even the first message is caught.
  const body = `<style>body { margin: 0 } iframe { width: 100vw; height: 100vh; border: 0; display: block }</style>
    <script>heard = []; addEventListener('message', ({ data }) => heard.push(data))</script>
    <iframe src="/campus-map/viewer/${query}"></iframe>`
  await page.route(`${origin}/framed`, (route) => route.fulfill({ contentType: 'text/html', body }))
  await page.goto(`${origin}/framed`)
  const map = page.frames()[1]!
  const heard = (type: ViewerMessage['type']) =>
    page.evaluate(
      (wanted) =>
        (window as unknown as { heard: ViewerMessage[] }).heard.filter(({ type }) => type === wanted),
      type,
    )
  // Counts all messages of the type since the page opened, not just new ones: to await a second
  // one, pass 2.
  const hear = (type: ViewerMessage['type'], times = 1) =>
    expect.poll(async () => (await heard(type)).length, { message: type }).toBe(times)
  const tell = (command: object) =>
    page.evaluate((sent) => {
      const message = { type: 'quelmaris-map-command', ...sent }
      window.frames[0]!.postMessage(message, location.origin)
    }, command)
  return { map, heard, hear, tell }
}
