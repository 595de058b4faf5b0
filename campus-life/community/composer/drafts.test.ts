// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { DraftSaver } from './draft-saver'
import { sendDraft } from './drafts'

afterEach(() => vi.unstubAllGlobals())

/**
 * A function, because the body of a `Response` can be read only once and two rows use this
 * refusal.
 */
const refusal = () => Response.json({ message: '稍后再来。' }, { status: 404 })
const words = { title: '', body: '雨', board: '校园', images: [], videoId: null }

test.each([
  { name: 'a refused command is over', saved: refusal, read: refusal, isPending: false },
  {
    name: 'a stored draft that cannot be read back stays to be confirmed',
    saved: () => Response.json({ data: { id: 'draft' } }),
    read: refusal,
    isPending: true,
  },
  {
    name: 'so does one with another version',
    saved: () => Response.json({ data: { id: 'draft' } }),
    // The first save carries no version, so `sendDraft` expects 0 + 1 = 1. Reading back 3 throws
    // `DraftMismatch`, which doesn't count as a refusal, and the save stays pending.
    read: () => Response.json({ draft: { version: 3, data: words } }),
    isPending: true,
  },
])('$name', async ({ saved, read, isPending }) => {
  vi.stubGlobal('fetch', async (path: string) => (path === '/api/commands' ? saved() : read()))
  const saver = new DraftSaver((save) => sendDraft(save, new AbortController().signal))
  await expect(saver.save(words, 1)).rejects.toThrow()
  expect(saver.hasPending).toBe(isPending)
})
