import { type CommunityFeedPage, FIRST_FEED_PATH } from '../../../contracts/community'
import { pathTo } from '../data/path-to'
import { readEarly } from '../data/read-early'
import { currentPortal, toAppPath } from '../moving/portal'
import { addLink } from './add-link'

/** What these pages show besides the workspace. */
const firstLists: Record<string, string> = {
  '/v2/community': FIRST_FEED_PATH,
  '/v2/messages': pathTo('GET /api/community/inbox'),
}

export const firstPath = () => toAppPath(location.pathname, currentPortal())
export const firstList = () => (location.search ? undefined : firstLists[firstPath()])

let readAhead: { path: string; answer: unknown; at: number } | undefined

export const keepFirstList = (path: string, answer: unknown) => {
  readAhead = { path, answer, at: Date.now() }
}

/** What the app has read for its first drawing; later ones ask again, also if it came too late for the first. */
export function takeFirstList(path: string) {
  const kept = readAhead
  readAhead = undefined
  if (kept?.path === path && Date.now() - kept.at < 10_000) return kept.answer
}

/** Where the entry page asked only who is there, the rest comes while the app's scripts are still awaited. */
export function askForFirstData() {
  const reads = window.__quelmarisEarlyReads
  const path = firstList()
  if (!reads || !path) return
  reads.workspace ??= readEarly(reads.workspacePath!, reads.controller)
  reads.listPath = path
  reads.list = readEarly(path, reads.controller)
  if (path === FIRST_FEED_PATH) reads.list.then(askForCovers).catch(() => {})
}

/** The pictures that the first window of the community shows. */
async function askForCovers(answer: Response) {
  const { posts }: CommunityFeedPage = await answer.clone().json()
  for (const { images } of posts.slice(0, 4)) {
    if (images?.[0]) addLink({ rel: 'preload', as: 'image', href: images[0], fetchpriority: 'high' })
  }
}
