import { postToHost } from './host/messages'
import { byId, escapeMarkup } from './shared/page'

/** What went wrong since the page was opened. */
export const errorLog: string[] = []
/** What of it stood on the page. */
const shown = new Set<string>()

/**
 * The map can't go on: says why, here and to the page around it; once, however many waited for the same thing. Needs
 * nothing of the program, which may be what is missing.
 */
export function showLoadError(error: unknown) {
  if (shown.has(String(error))) return
  shown.add(String(error))
  const message = error instanceof Error ? error.message : String(error)
  const advice = message.includes('WebGL')
    ? '请重新加载，或使用支持 WebGL 的浏览器。'
    : '请检查网络，然后重新加载。'
  postToHost({ type: 'quelmaris-map-error' })
  errorLog.push(String(error))
  const loading = byId('loading')
  loading.hidden = false
  loading.classList.add('is-error')
  loading.innerHTML = `<strong>模型加载失败</strong><span>${escapeMarkup(message)}</span><span>${advice}</span><button type="button">重新加载</button>`
  loading.querySelector('button')!.addEventListener('click', () => location.reload())
  const status = byId('status')
  delete status.dataset.english // of what stood there before
  status.textContent = '加载失败'
}
