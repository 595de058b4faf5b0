/** Below the first frame, when the app can't come or can't look right. */
export function showStartFailure() {
  const root = document.getElementById('root')!
  const alert = document.createElement('div')
  alert.className = 'entry-shell entry-error'
  alert.setAttribute('role', 'alert')
  const text = document.createElement('span')
  text.textContent = '页面资源加载失败，请重新加载。'
  const button = document.createElement('button')
  button.textContent = '重新加载'
  button.onclick = () => location.reload()
  alert.append(text, button)
  root.append(alert)
  for (const busy of root.querySelectorAll('[aria-busy]')) busy.setAttribute('aria-busy', 'false')
}
