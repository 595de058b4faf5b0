/*
 * Runs the album queue against a made-up Android bridge and an IndexedDB in memory, and reads the
 * order of the messages that reach the bridge. The tests share one database, so each has to leave
 * the queue of its student empty for the next. Each call of phone() puts a new bridge in place
 * with its own list of messages.
 */
import 'fake-indexeddb/auto'
import { afterEach, expect, test } from 'vitest'
import type { ProofDraft } from './checkin-drafts'
import { flushNativeAlbum, saveSuccessfulEvidence } from './native-album'

type Message = Record<string, string | number>

/** The shell of an Android phone; `answer` may change or refuse a reply. */
function phone(answer: (message: Message) => object = () => ({})) {
  const messages: Message[] = []
  const album = {
    onmessage: null as ((event: { data: string }) => void) | null,
    postMessage(text: string) {
      const message = JSON.parse(text)
      messages.push(message)
      // The answer is spread last, so it can override ok and enabled for a chosen operation.
      const reply = { ok: true, enabled: true, requestId: message.requestId, ...answer(message) }
      queueMicrotask(() => {
        // Text that isn't JSON comes before each real reply and must neither throw nor settle the
        // request.
        album.onmessage!({ data: 'no reply' })
        album.onmessage!({ data: JSON.stringify(reply) })
      })
    },
  }
  globalThis.KOLUAlbum = album
  return messages
}
afterEach(() => {
  globalThis.KOLUAlbum = undefined
})

const file = (id: string, size = 3, type = 'image/jpeg') =>
  ({ id, blob: new Blob([new Uint8Array(size)], { type }) }) as ProofDraft
const operations = (messages: Message[]) => messages.map(({ operation }) => operation)

test('a file goes to the album in slices, once', async () => {
  let messages = phone()
  const film = file('film', 200_000, 'video/mp4;codecs=avc1')
  expect(await saveSuccessfulEvidence('lin', 'r1', [film])).toEqual({ supported: true, pending: 0 })
  const begin = messages.find(({ operation }) => operation === 'begin')!
  expect(begin).toMatchObject({ mime: 'video/mp4', size: 200_000 })
  const slices = messages.filter(({ operation }) => operation === 'chunk')
  // 200,000 bytes are three slices of 65,536, together 196,608, and a rest of 3,392.
  expect(slices.map(({ data }) => atob(String(data)).length)).toEqual([65_536, 65_536, 65_536, 3392])
  expect(messages.at(-1)).toMatchObject({ operation: 'finish', key: begin.key })

  messages = phone(() => ({ saved: true }))
  await saveSuccessfulEvidence('lin', 'r1', [film])
  // Saving asks for the status once and the flush that follows asks again. As begin is answered
  // with saved, no slice is sent.
  expect(operations(messages)).toEqual(['status', 'status', 'begin'])
  // The same owner, record, draft and bytes give the same key.
  expect(messages.at(-1)!.key).toBe(begin.key)
})

test('what fails waits with all behind it, and goes with the next load of its own student', async () => {
  let begun = 0
  // Only the second begin is refused: a is gone, b fails and c isn't tried, which leaves two.
  phone(({ operation }) => (operation === 'begin' && ++begun === 2 ? { ok: false, error: 'FULL' } : {}))
  const files = [file('a'), file('b'), file('c')]
  expect(await saveSuccessfulEvidence('lin', 'r2', files)).toEqual({ supported: true, pending: 2 })

  const messages = phone()
  expect(await flushNativeAlbum('su')).toEqual({ pending: 0 })
  // Another student's rows are left where they are; only the status was asked.
  expect(operations(messages)).toEqual(['status'])
  expect(await flushNativeAlbum('lin')).toEqual({ pending: 0 })
  expect(operations(messages).filter((one) => one === 'finish')).toHaveLength(2)
})

test('a file that comes while others are on their way goes right behind them', async () => {
  // Refusing begin leaves the film in the queue for the flush below.
  phone(({ operation }) => ({ ok: operation !== 'begin' }))
  await saveSuccessfulEvidence('lin', 'r4', [file('film', 200_000)])
  const messages = phone()
  void flushNativeAlbum('lin') // as every load of the workspace does
  await saveSuccessfulEvidence('lin', 'r5', [file('photo')])
  // Film and photo finish once each, whether or not the running flush had already seen the photo.
  expect(operations(messages).filter((one) => one === 'finish')).toHaveLength(2)
})

test('without an album, or with one that is switched off, nothing is queued', async () => {
  expect(await saveSuccessfulEvidence('lin', 'r3', [file('a')])).toEqual({ supported: false, pending: 0 })
  phone(() => ({ enabled: false }))
  const off = { pending: 0, disabled: true }
  expect(await saveSuccessfulEvidence('lin', 'r3', [file('a')])).toEqual({ supported: true, ...off })
  const messages = phone()
  await flushNativeAlbum('lin')
  // A status without a begin shows that neither call above had stored a file.
  expect(operations(messages)).toEqual(['status'])
})
