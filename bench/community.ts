import type { Page } from 'playwright-core'
import type { Backends } from '../backends/server'
import { COMMUNITY_BOARDS } from '../contracts/community'
import { NOTE_PICTURES } from '../contracts/note-pictures'

const wanted = 2000

/** Fills the community up; every third note has no picture. */
export function writeManyNotes({ current: { campus, world } }: Backends) {
  const now = world.clock.now()
  const authors = [...campus.campus.accounts.values()].filter(({ id }) => id !== 'lin-yushi')
  for (let index = 0; index < wanted; index += 1) {
    const picture = NOTE_PICTURES[index % NOTE_PICTURES.length]!
    const data = {
      title: `第 ${index + 1} 天，校园里又有一点不一样`,
      body: `${picture.alt}。走过的时候停了一会儿，想着应该写下来。`.repeat(1 + (index % 3)),
      board: COMMUNITY_BOARDS[index % 5]!,
      images: index % 3 ? [picture.url] : [],
      videoId: null,
      status: 'visible' as const,
      views: 0,
    }
    const at = new Date(now - (index + 1) * 600_000).toISOString()
    campus.campus.create('post', authors[index % authors.length]!.id, data, { id: `many-${index}`, at })
  }
}

interface Seen {
  tasks: { at: number; duration: number }[]
  moved: number
}

/** Runs in the page: the tasks that held it up, and how far content moved by itself. */
function watch() {
  const seen: Seen = { tasks: [], moved: 0 }
  Object.assign(window, { scrolling: seen })
  new PerformanceObserver((list) => {
    for (const { startTime, duration } of list.getEntries()) seen.tasks.push({ at: startTime, duration })
  }).observe({ type: 'longtask' })
  new PerformanceObserver((list) => {
    for (const entry of list.getEntries()) seen.moved += (entry as unknown as { value: number }).value
  }).observe({ type: 'layout-shift' })
}

const countCards = (page: Page) => page.evaluate(() => document.querySelectorAll('.post-card').length)

/** Scrolls down to the last of the notes, as fast as a thumb can. */
export async function scrollThroughNotes(page: Page, time = 300_000) {
  await page.locator('.post-card').first().waitFor()
  await page.evaluate(watch)
  let cards = 0
  const end = Date.now() + time
  while (cards < wanted && Date.now() < end) {
    await page.evaluate(() => scrollBy({ top: 1000, behavior: 'instant' }))
    await page.waitForTimeout(100)
    cards = await countCards(page)
  }
  const { tasks, moved } = await page.evaluate(() => (window as unknown as { scrolling: Seen }).scrolling)
  return {
    cards,
    longestTask: Math.max(0, ...tasks.map(({ duration }) => duration)),
    moved: moved * 1000,
    tasks,
  }
}
