import { postToHost } from './host/messages'
import { byId, escapeMarkup } from './shared/page'
import { viewer } from './state'

/** The map can't go on: says why, here and to the page around it; once, however many waited for the same thing. */
export function showLoadError(error: unknown) {
  if (viewer.errorLog.includes(String(error))) return
  const message = error instanceof Error ? error.message : String(error)
  postToHost({ type: 'quelmaris-map-error' })
  viewer.errorLog.push(String(error))
  const loading = byId('loading')
  loading.hidden = false
  loading.classList.add('is-error')
  loading.innerHTML = `<strong>模型加载失败</strong><span>${escapeMarkup(message)}</span><span>请确认地图服务已启动，然后刷新页面。</span>`
  viewer.statusLine.textContent = '加载失败'
}
