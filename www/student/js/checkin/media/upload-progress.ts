/*
 * Sends a file with progress reports and renders such reports as a label and a panel. The upload
 * prefers XMLHttpRequest, whose upload events tell the bytes sent, and falls back to fetch, which
 * reports only start and end. Both ways resolve for every HTTP status, so callers must look at ok.
 * The rendering takes the same progress object and shows a bar without a number when no percentage
 * is known.
 */
import { tx } from '../../i18n'
import { html } from '../../markup'

export interface UploadProgress {
  phase:
    | 'WAITING'
    | 'READING'
    | 'UPLOADING'
    | 'CONFIRMING'
    | 'PROCESSING'
    | 'SUCCESS'
    | 'FAILED'
    | 'SUBMITTING'
  /** Whole, from 0 to 100; null while the platform can't tell. Only with UPLOADING. */
  percent?: number | null
}

export type ReportProgress = (progress: UploadProgress) => void

interface UploadOptions {
  method?: string
  headers?: Record<string, string>
  body: Blob
  onProgress?: ReportProgress
}

/**
 * The part that a fetch Response and the hand-made answer below have in common, so callers needn't
 * know which way was taken.
 */
interface UploadAnswer {
  ok: boolean
  status: number
  headers: { get(name: string): string | null }
}

/** A video may be large: this is not the limit of a usual call. */
const TRANSFER_LIMIT = 600_000

/** Sends a file to the object store. Any answer resolves; only a missing one rejects. */
export async function uploadObject(
  address: string,
  { method = 'PUT', headers = {}, body, onProgress = () => {} }: UploadOptions,
): Promise<UploadAnswer> {
  onProgress({ phase: 'UPLOADING', percent: 0 })
  if (typeof XMLHttpRequest === 'undefined') {
    // A timeout rejects with a TimeoutError, the same name as in the other branch.
    const signal = AbortSignal.timeout(TRANSFER_LIMIT)
    const answer = await fetch(address, { method, headers, body, signal })
    // Follows any answer, a refusal too: 100 means that the transfer is over, not that the file
    // was accepted.
    onProgress({ phase: 'UPLOADING', percent: 100 })
    return answer
  }

  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open(method, address)
    request.timeout = TRANSFER_LIMIT
    // Headers can be set only between open and send.
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.upload.onprogress = ({ lengthComputable, loaded, total }) => {
      // Rounded down, so 999 of 1000 bytes is still 99. A total of 0 gives null instead of a
      // division by zero.
      const percent = lengthComputable && total > 0 ? Math.min(100, Math.floor((loaded / total) * 100)) : null
      onProgress({ phase: 'UPLOADING', percent })
    }
    request.onload = () =>
      resolve({
        ok: request.status >= 200 && request.status < 300,
        status: request.status,
        headers: { get: (name) => request.getResponseHeader(name) },
      })
    // The browser gives no reason here. TypeError is also what fetch rejects with when the network
    // fails.
    request.onerror = () => reject(new TypeError('Upload failed'))
    request.ontimeout = () => reject(new DOMException('Upload timed out', 'TimeoutError'))
    request.onabort = () => reject(new DOMException('Upload aborted', 'AbortError'))
    request.send(body)
  })
}

export function uploadProgressLabel({ phase, percent }: UploadProgress): string {
  // SUBMITTING has no entry and yields an empty label, which makes the panel fall back to its own
  // 'Submitting…'.
  const labels: Partial<Record<UploadProgress['phase'], readonly [string, string]>> = {
    UPLOADING:
      percent == null ? ['正在上传…', 'Uploading…'] : [`正在上传 ${percent}%`, `Uploading ${percent}%`],
    WAITING: ['等待上传', 'Waiting to upload'],
    READING: ['正在读取文件…', 'Reading file…'],
    PROCESSING: ['正在处理文件…', 'Processing file…'],
    CONFIRMING: ['正在确认上传…', 'Confirming upload…'],
    SUCCESS: ['上传成功', 'Upload complete'],
    FAILED: ['上传失败，请保留文件后重试', 'Upload failed. Keep the file and retry'],
  }
  const label = labels[phase]
  return label ? tx(...label) : ''
}

/** The panel of a running submission. */
export function uploadProgressHtml(
  progress: UploadProgress,
  message?: string | null,
  _options: { inline?: boolean } = {},
) {
  // The caller's message wins, then the label of the phase; an empty string counts as missing in
  // both.
  const heading = message || uploadProgressLabel(progress) || tx('正在提交…', 'Submitting…')
  const label = tx('当前素材上传进度', 'Current file upload progress')
  // Clamped again, because the value goes into a style width and may come from a caller other than
  // uploadObject. 104.6 becomes 100; other phases ignore a percentage.
  const percent =
    progress.phase === 'UPLOADING' && progress.percent != null
      ? Math.max(0, Math.min(100, Math.floor(progress.percent)))
      : null
  // Without a percentage aria-valuenow is left out, which marks the progress bar as indeterminate
  // for assistive technology.
  const bar =
    percent === null
      ? html`<div class="upload-progress is-processing" role="progressbar" aria-label="${label}" aria-valuemin="0" aria-valuemax="100"><i></i><span>${tx('处理中…', 'Processing…')}</span></div>`
      : html`<div class="upload-progress" role="progressbar" aria-label="${label}" aria-valuemin="0" aria-valuemax="100" aria-valuenow="${percent}"><i style="width:${percent}%"></i><span>${percent}%</span></div>`
  return html`<div class="checkin-inline-progress" data-checkin-upload-status role="status" aria-live="polite"><strong>${heading}</strong>${bar}<small>${tx('请保持页面打开，上传完成后仍需服务器确认。', 'Keep this page open. Server confirmation follows the upload.')}</small></div>`
}
