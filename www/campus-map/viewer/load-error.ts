import { postToHost } from './host/messages'
import { byId, escapeMarkup, makeElement, queryElement } from './shared/page'

/** What went wrong since the page was opened. */
export const errorLog: string[] = []
/** What of it stood on the page. */
const shown = new Set<string>()

function offerReload(advice = '请检查网络，然后重新加载。') {
  const button = makeElement('button', '', '重新加载')
  button.addEventListener('click', () => location.reload())
  byId('loading').append(makeElement('span', '', advice), button)
}

/**
 * What stalls neither arrives nor fails: whoever waits long gets a way out. What is only slow still opens as always,
 * and would start over after a reload: nobody is advised to do that.
 */
export function sayLate() {
  const soon = queryElement('#loading:not(.is-error) > span')
  if (!soon) return
  soon.remove()
  offerReload('比平时慢一些，好了会自动打开。')
}

/**
 * The map can't go on: says why, here and to the page around it; once, however many waited for the same thing. Needs
 * nothing of the program, which may be what is missing.
 */
export function showLoadError(error: unknown) {
  if (shown.has(String(error))) return
  shown.add(String(error))
  const message = error instanceof Error ? error.message : String(error)
  postToHost({ type: 'quelmaris-map-error' })
  errorLog.push(String(error))
  const loading = byId('loading')
  loading.hidden = false
  loading.classList.add('is-error')
  loading.innerHTML = `<strong>模型加载失败</strong><span>${escapeMarkup(message)}</span>`
  offerReload(message.includes('WebGL') ? '请重新加载，或使用支持 WebGL 的浏览器。' : undefined)
  const status = byId('status')
  delete status.dataset.english // of what stood there before
  status.textContent = '加载失败'
}
