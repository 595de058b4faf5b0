/*
 * Copies files into the album of the phone through the bridge that its shell provides on iOS or
 * Android. saveSuccessfulEvidence first stores the files in an IndexedDB queue and then flushes
 * it, and each file goes out as one begin, its slices and a finish. A row is deleted only after
 * its file was accepted, so an interruption means sending it again and not losing it. Messages go
 * one after another, each waiting for its reply, and one flush runs at a time.
 */
import { uuid } from '../../api/uuid'
import { base64, sha256Hex } from '../../bytes'
import { createObjectDatabase } from '../../object-database'
import type { ProofDraft } from './checkin-drafts'

/** What the phone's shell is told: whether it takes files at all, then each file in slices. */
type AlbumBridgeRequest =
  | { operation: 'status' }
  | { operation: 'begin'; key: string; mime: string; size: number; sha256: string }
  | { operation: 'chunk'; key: string; data: string }
  | { operation: 'finish'; key: string }

interface Reply {
  ok?: boolean
  error?: string
  enabled?: boolean
  saved?: boolean
}

interface AndroidAlbum {
  postMessage?(text: string): void
  onmessage?: ((event: { data: string }) => void) | null
}

declare global {
  var KOLUAlbum: AndroidAlbum | undefined
  var webkit:
    | { messageHandlers?: { KOLUAlbum?: { postMessage(message: AlbumBridgeRequest): Promise<Reply> } } }
    | undefined
}

/**
 * Milliseconds for one message, not for a file: 200,000 bytes take six messages, each with a limit
 * of its own.
 */
const REPLY_LIMIT = 30_000
/**
 * Counted before encoding; a full slice becomes 87,384 characters of base64.
 */
const SLICE = 65_536

// One message and its reply

const iosAlbum = () => globalThis.webkit?.messageHandlers?.KOLUAlbum
const hasAlbum = () => Boolean(iosAlbum()?.postMessage ?? globalThis.KOLUAlbum?.postMessage)

/**
 * Android requests without a reply yet, by request id. On iOS postMessage returns the reply as a
 * promise, so nothing is entered here.
 */
const waiting = new Map<string, (reply: Reply) => void>()
/**
 * The bridge object that already has the listener. If another object takes its place, post
 * attaches the listener anew.
 */
let heard: AndroidAlbum | null = null

/**
 * Resolves only with a reply whose ok is exactly true; a refusal, a missing reply or a timeout
 * rejects. A reply that comes too late finds no entry in waiting and is dropped.
 */
async function ask(message: AlbumBridgeRequest): Promise<Reply> {
  const requestId = uuid()
  let timer: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(new Error('ALBUM_TIMEOUT')), REPLY_LIMIT)
  })
  try {
    const reply = await Promise.race([post(message, requestId), tooLate])
    if (reply?.ok !== true) throw new Error(reply?.error)
    return reply
  } finally {
    clearTimeout(timer)
    waiting.delete(requestId)
  }
}

function post(message: AlbumBridgeRequest, requestId: string): Promise<Reply> {
  const ios = iosAlbum()
  if (ios) return ios.postMessage(message)
  const android = globalThis.KOLUAlbum
  // Thrown at once and not as a rejected promise; the try in ask covers both.
  if (!android?.postMessage) throw new Error('NATIVE_ALBUM_UNAVAILABLE')
  if (heard !== android) android.onmessage = hear
  heard = android
  return new Promise((resolve) => {
    // Entered before the message is posted, so that even an immediate reply finds its request.
    waiting.set(requestId, resolve)
    android.postMessage!(JSON.stringify({ ...message, requestId }))
  })
}

function hear({ data }: { data: string }) {
  try {
    const reply = JSON.parse(data)
    waiting.get(reply.requestId)?.(reply)
  } catch {
    // Not a reply.
  }
}

// The files that still have to go there

interface QueuedFile {
  /**
   * Made of owner, record and draft, so saving the same evidence again replaces its row.
   */
  id: string
  owner: string
  blob: Blob
}

const queue = createObjectDatabase({
  name: 'kolu-native-album',
  store: 'pending',
  keyPath: 'id',
  failed: 'Album queue failed',
})

interface Flushed {
  pending: number
  /** The student doesn't want evidence in the album. */
  disabled?: true
}
let running: Promise<Flushed> | null = null

/** Sends what waits for the phone's album; answers how much still waits. */
export async function flushNativeAlbum(owner: string): Promise<Flushed> {
  if (!owner || !hasAlbum()) return { pending: 0 }
  // Callers that come during a flush share its result. It is cleared after a failure too, or no
  // later flush could start.
  running ??= flush(owner).finally(() => {
    running = null
  })
  return running
}

async function flush(owner: string): Promise<Flushed> {
  if (!(await ask({ operation: 'status' })).enabled) return { pending: 0, disabled: true }
  const rows = await queue.run<QueuedFile[]>('readonly', (store) => store.getAll())
  const own = rows.filter((row) => row.owner === owner)
  for (const [index, file] of own.entries()) {
    try {
      await send(file)
      await queue.run('readwrite', (store) => store.delete(file.id))
    } catch {
      // If the second of three files fails, index is 1 and two still wait: the failed one and the
      // one behind it.
      return { pending: own.length - index }
    }
  }
  return { pending: 0 }
}

async function send({ id, blob }: QueuedFile) {
  const sha256 = await sha256Hex(blob)
  // Made from the id and the content, so a repeated attempt has the same key and the shell can
  // answer begin with saved.
  const key = await sha256Hex(new Blob([`${id}:${sha256}`]))
  // Parameters are dropped: video/mp4;codecs=avc1 is announced as video/mp4.
  const mime = blob.type.split(';')[0]!
  if ((await ask({ operation: 'begin', key, mime, size: blob.size, sha256 })).saved) return
  // The last slice may be shorter. An empty file sends none, only begin and finish.
  for (let at = 0; at < blob.size; at += SLICE) {
    const bytes = new Uint8Array(await blob.slice(at, at + SLICE).arrayBuffer())
    await ask({ operation: 'chunk', key, data: base64(bytes) })
  }
  await ask({ operation: 'finish', key })
}

/** Copies accepted evidence into the phone's album; what can't go now waits for the next load of the workspace. */
export async function saveSuccessfulEvidence(
  owner: string,
  recordId: string,
  drafts: ProofDraft[],
): Promise<Flushed & { supported: boolean }> {
  if (!hasAlbum()) return { supported: false, pending: 0 }
  // Without an answer the files wait: they would be lost otherwise.
  const status = await ask({ operation: 'status' }).catch(() => ({ enabled: true }))
  if (!status.enabled) return { supported: true, pending: 0, disabled: true }
  for (const { id, blob } of drafts) {
    if (!blob) throw new Error('ALBUM_BLOB_MISSING')
    const file: QueuedFile = { id: `${owner}:${recordId}:${id}`, owner, blob }
    await queue.run('readwrite', (store) => store.put(file))
  }
  // When this wait is over, running is null again, and the next flush reads the queue with the new
  // files in it.
  await running?.catch(() => {}) // it may have begun before these files were there
  return { supported: true, ...(await flushNativeAlbum(owner)) }
}
