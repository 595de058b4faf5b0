/*
 * Drives the interaction list with prepared pages and a fixed target instead of a server. `setUp`
 * loads the first page before it returns, so each test starts with items in place and reads later
 * states through `items()`. `marked` records the batches sent, `shown` the paths opened.
 */
import { expect, test } from 'vitest'
import type { InteractionItem, InteractionItemPage, NotificationTarget } from '../../../contracts/messages'
import { createInteractionList } from './interaction-list'

/**
 * An empty `readAt` means unread, so items start unread unless `changes` says otherwise.
 */
const item = (id: string, changes: Partial<InteractionItem> = {}): InteractionItem => ({
  id,
  action: 'like',
  actor: null,
  post: null,
  body: '',
  quote: '',
  path: `/note/${id}`,
  status: 'available',
  readAt: '',
  createdAt: '',
  ...changes,
})

/**
 * Each load takes the next page from `pages`, so a test has to supply one for every load it
 * causes, the first included.
 */
async function setUp(pages: InteractionItemPage[], target: NotificationTarget = { status: 'available' }) {
  const marked: string[][] = []
  const shown: string[] = []
  // Numbers of the `markRead` calls that fail, counted from 1. Each fails once, as `delete`
  // removes it.
  const failing = new Set<number>()
  const list = createInteractionList({
    read: async () => pages.shift()!,
    readTarget: async () => target,
    async markRead(ids) {
      // Recorded before the failure, so a failed batch counts among the calls too.
      marked.push(ids)
      if (failing.delete(marked.length)) throw new Error('保存失败')
    },
    show: (path) => void shown.push(path),
    explain: (error) => (error as Error).message,
    now: () => 'now',
  })
  await list.load()
  const items = () => list.getSnapshot().page!.items
  return { list, items, marked, shown, failing }
}

test('250 items are marked in batches, and all again when one of them failed', async () => {
  const ids = Array.from({ length: 250 }, (_, index) => `${index}`)
  const { list, items, marked, failing } = await setUp([{ items: ids.map((id) => item(id)), unread: 250 }])
  failing.add(2)
  expect(await list.mark(ids)).toBe(false)
  // The first batch was saved, but no item shows as read until all batches are through.
  expect(items().every(({ readAt }) => readAt === '')).toBe(true)
  list.getSnapshot().retry!()
  await expect.poll(() => items().every(({ readAt }) => readAt === 'now')).toBe(true)
  // The first try stops at its second batch of 100 and never sends the last 50. The retry starts
  // from the beginning with 100, 100 and 50.
  expect(marked.map((batch) => batch.length)).toEqual([100, 100, 100, 100, 50])
})

test('a further page repeats nothing, and what was read here stays read', async () => {
  const { list, items } = await setUp([
    { items: [item('a'), item('b')], unread: 2, nextCursor: 'b' },
    { items: [item('b'), item('c')], unread: 2 },
    { items: [item('a')], unread: 1 },
  ])
  await list.mark(['a'])
  await list.load('b')
  // 'b' is in both pages and appears once; 'a' keeps the mark made before the second page came.
  expect(items().map(({ id, readAt }) => id + readAt)).toEqual(['anow', 'b', 'c'])
  await list.load()
  // The third page brings 'a' back as unread, and the list's own memory of the mark prevails.
  expect(items()).toMatchObject([{ id: 'a', readAt: 'now' }])
})

test.each([
  ['a note by its target', item('a'), { status: 'available', path: '/there' }, ['/there']],
  [
    'a follower by the item',
    item('a', { action: 'follow' }),
    { status: 'available', path: '/there' },
    ['/note/a'],
  ],
  ['nothing that is gone', item('a'), { status: 'unavailable', reason: '已删除' }, []],
] as const)('opens %s, and marks it', async (_, one, target, paths) => {
  const { list, items, marked, shown } = await setUp([{ items: [one], unread: 1 }], target)
  await list.open(one)
  // The item is marked in all three cases, even when its target is gone and no path is shown.
  expect([marked, shown]).toEqual([[['a']], paths])
  if (paths.length === 0) {
    expect(list.getSnapshot().error).toBe('已删除')
    expect(items()[0]).toMatchObject({ status: 'unavailable', path: null })
  }
})
