/*
 * Runs the upload against a fake XMLHttpRequest whose events the test fires by hand. It checks the
 * reported percentages, that a refusal by the server still resolves, and which error each kind of
 * broken transfer gives.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { type UploadProgress, uploadObject } from './upload-progress'

afterEach(() => vi.unstubAllGlobals())

/** Stands in for the browser's request; the test plays the network. */
class Request {
  /**
   * The request is created inside uploadObject, so the test gets hold of it through this field.
   */
  static last: Request
  upload: { onprogress?: (event: object) => void } = {}
  status = 0
  timeout = 0
  onload = () => {}
  onerror = () => {}
  ontimeout = () => {}
  onabort = () => {}
  open = vi.fn()
  setRequestHeader = vi.fn()
  getResponseHeader = (name: string) => (name === 'ETag' ? '"e1"' : null)
  constructor() {
    Request.last = this
  }
  send() {}
}

function send(onProgress?: (progress: UploadProgress) => void) {
  vi.stubGlobal('XMLHttpRequest', Request)
  const sending = uploadObject('/minio/x', {
    headers: { 'Content-Type': 'image/png' },
    body: new Blob(),
    onProgress,
  })
  // The request exists already, because uploadObject runs up to its send without waiting for
  // anything.
  return { sending, request: Request.last }
}

test('progress is told as it comes, and any answer is one', async () => {
  const told: unknown[] = []
  const { sending, request } = send(({ percent }) => told.push(percent))
  request.upload.onprogress!({ lengthComputable: true, loaded: 512, total: 1000 })
  request.upload.onprogress!({ lengthComputable: false, loaded: 900, total: 0 })
  request.status = 403
  request.onload()
  const answer = await sending
  // 0 is told before the request opens, 512 of 1000 is rounded down to 51, and an unknown total
  // gives null.
  expect(told).toEqual([0, 51, null])
  expect([answer.ok, answer.status, answer.headers.get('ETag')]).toEqual([false, 403, '"e1"'])
})

test.each([
  ['onerror', 'TypeError'],
  ['ontimeout', 'TimeoutError'],
  ['onabort', 'AbortError'],
] as const)('%s ends it with a %s, after ten minutes at the latest', async (event, name) => {
  const { sending, request } = send()
  // The handler is called directly below, so only the configured limit is checked and no time
  // passes.
  expect(request.timeout).toBe(600_000)
  request[event]()
  await expect(sending).rejects.toMatchObject({ name })
})
