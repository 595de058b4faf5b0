import type { DraftSource, NoteContent } from '../../../contracts/community'
import { isRefused, newId } from '../../core'

/** A draft as the backend last confirmed it. */
export interface DraftReceipt {
  id: string
  version: number
}

/** A save whose outcome isn't known yet. It goes out unchanged until it is. */
export interface PendingDraftSave {
  input: NoteContent & DraftSource & Partial<DraftReceipt>
  /** The state of the editor that it carries. */
  revision: number
  requestId: string
}

/** Keeps one note on the server: one save at a time, and none forgotten because its answer got lost. */
export class DraftSaver {
  receipt: DraftReceipt | null
  private pending: PendingDraftSave | null
  private isSaving = false

  /** Takes over from an earlier one: its draft, and a save of which it heard nothing. */
  constructor(
    private readonly send: (save: PendingDraftSave) => Promise<DraftReceipt>,
    earlier?: DraftSaver,
  ) {
    this.receipt = earlier?.receipt ?? null
    this.pending = earlier?.pending ?? null
  }

  get hasPending() {
    return this.pending !== null
  }

  seed(receipt: DraftReceipt) {
    this.receipt = receipt
  }

  /** Says which revision is safe now: an older one, when a save had to be repeated. */
  async save(content: NoteContent, revision: number, source: DraftSource = {}) {
    if (this.isSaving) throw new Error('草稿正在保存，请稍候。')
    this.isSaving = true
    this.pending ??= { input: { ...content, ...this.receipt, ...source }, revision, requestId: newId() }
    const sent = this.pending
    try {
      const receipt = await this.send(sent)
      if (!receipt.id || !Number.isFinite(receipt.version)) throw new Error('草稿保存结果未确认，请重试。')
      this.receipt = receipt
      this.pending = null
      return sent.revision
    } catch (error) {
      if (isRefused(error)) this.pending = null
      throw error
    } finally {
      this.isSaving = false
    }
  }
}

const closed = () => new DOMException('The editor was closed', 'AbortError')

/** Ends a save that nobody waits for any longer: after its time, or when the editor closes. */
export function withDraftTimeout<Value>(
  task: (signal: AbortSignal) => Promise<Value>,
  editor: AbortSignal,
  milliseconds = 20_000,
) {
  return new Promise<Value>((resolve, reject) => {
    if (editor.aborted) return reject(closed())
    const attempt = new AbortController()
    function stop(error: Error) {
      reject(error)
      attempt.abort()
    }
    const leave = () => stop(closed())
    const timer = setTimeout(() => stop(new Error('草稿保存超时，结果尚未确认，请重试。')), milliseconds)
    editor.addEventListener('abort', leave, { once: true })
    task(attempt.signal)
      .then(resolve, reject)
      .finally(() => {
        clearTimeout(timer)
        editor.removeEventListener('abort', leave)
      })
  })
}
