import { CampusApiError, requestAborted } from './errors'
import { refusal } from './fetch'

interface Transfer {
  signal?: AbortSignal
  /** Said of a refusal without words of its own. */
  otherwise?: string
}

interface Upload extends Transfer {
  /** How much has gone, in whole percent. */
  onProgress?(percent: number): void
  /** In milliseconds. */
  timeout?: number
}

/**
 * Sends a file, or a form that holds some. A refusal is a `CampusApiError`, and so is an upload that took too long
 * (408); for a broken line `messageOf` gives the caller's own words.
 */
export function uploadFile<Answer>(
  path: string,
  body: Blob | FormData,
  { signal, otherwise, onProgress, timeout = 120_000 }: Upload = {},
) {
  return new Promise<Answer>((resolve, reject) => {
    if (signal?.aborted) return reject(requestAborted())
    const request = new XMLHttpRequest()
    const stop = () => request.abort()
    request.open('POST', path)
    request.timeout = timeout
    request.responseType = 'text'
    request.setRequestHeader('Accept', 'application/json')
    if (body instanceof Blob) {
      request.setRequestHeader('Content-Type', body.type || 'application/octet-stream')
    }
    request.upload.onprogress = ({ lengthComputable, loaded, total }) => {
      if (lengthComputable) onProgress?.(Math.round((loaded / total) * 100))
    }
    request.onload = () => {
      const answer = readJson(request.responseText)
      if (request.status < 200 || request.status > 299)
        return reject(refusal(path, request.status, answer, otherwise))
      if (!answer) return reject(new CampusApiError(request.status, '服务返回异常，请稍后重试。'))
      resolve(answer as Answer)
    }
    request.onerror = () => reject(new TypeError('Upload failed'))
    request.onabort = () => reject(requestAborted())
    request.ontimeout = () => reject(new CampusApiError(408, '上传超时，请重试。'))
    request.onloadend = () => signal?.removeEventListener('abort', stop)
    signal?.addEventListener('abort', stop, { once: true })
    request.send(body)
  })
}

function readJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return
  }
}

/** Hands a file to the browser's downloads. */
export function saveFile(content: Blob, name: string) {
  const address = URL.createObjectURL(content)
  Object.assign(document.createElement('a'), { href: address, download: name }).click()
  setTimeout(() => URL.revokeObjectURL(address), 1000)
}

/** The same with a file of the backend. */
export async function downloadFile(path: string, name: string, { signal, otherwise }: Transfer = {}) {
  const answer = await fetch(path, { credentials: 'same-origin', cache: 'no-store', signal })
  if (!answer.ok) throw refusal(path, answer.status, await answer.json().catch(() => null), otherwise)
  saveFile(await answer.blob(), name)
}
