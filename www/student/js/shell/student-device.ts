/*
 * Holds the two checks that start asks before it sets anything up, and the notices that take the
 * page's place when one says no. At that point no delegated listeners exist, so the browser notice
 * wires its copy button itself.
 */
import { settings } from '../../../../settings'
import { html } from '../markup'

/** Where the client may be used is a rule of the product, not a protection: today everywhere. */
export const supportsStudentDevice = () => true
export const supportsStudentBrowser = () => true

/**
 * Gives back markup and leaves putting it into the page to the caller, unlike the browser notice,
 * which writes into the root itself.
 */
export function renderStudentDeviceNotice() {
  return html`<main class="screen notice-page"><div class="notice-column">
    <h1 class="headline-small">请使用手机或平板访问</h1>
    <p>学生端仅支持手机和平板，请使用手机或平板浏览器访问。</p>
    <p lang="en">The student portal supports phones and tablets. Please open it in a phone or tablet browser.</p>
  </div></main>`
}

const { browsers } = settings.sports
const firstHint = '微信内请先复制链接，再打开 Chrome、Edge、Safari 或 Firefox 粘贴访问。'
const copiedHint = '链接已复制，请打开 Chrome、Edge、Safari 或 Firefox 后粘贴访问。'
const pressHint = '请长按上方链接复制，再打开 Chrome、Edge、Safari 或 Firefox 粘贴访问。'

/**
 * The address passes through html, which escapes it, so a quote in it can't end the value
 * attribute.
 */
export function showStudentBrowserNotice(root: HTMLElement) {
  root.innerHTML = String(html`<main class="screen browser-notice" data-browser-blocked><div>
    <p class="label-large muted">KOLU Sports · 学生端</p>
    <h1 class="headline-small">请使用支持的浏览器访问</h1>
    <p>当前浏览器不支持进入学生端。请使用 Chrome、Edge、Safari 或 Firefox 打开本页面；如未安装，可通过下方入口下载。</p>
    <p lang="en">Please open this page in Chrome, Edge, Safari, or Firefox.</p>
    <a class="primary-btn" href="${browsers.edge}" target="_blank" rel="noopener noreferrer">下载 Microsoft Edge</a>
    <a class="tonal-btn" href="${browsers.chrome}" target="_blank" rel="noopener noreferrer">下载 Google Chrome</a>
    <label class="field-label" for="page-address">本页面链接（含入班信息）</label>
    <input class="ui-input" id="page-address" aria-label="本页面链接" readonly value="${location.href}">
    <button type="button" class="tonal-btn">复制链接</button>
    <p role="status">${firstHint}</p>
    <p class="hint-line">已拍摄但未提交的材料保存在原浏览器，请先保存原件；切换浏览器后，本机材料不会自动迁移。</p>
  </div></main>`)

  // These look for the first match in the markup just written, which has one input and one button.
  // Another button placed above would take the listener.
  const address = root.querySelector('input')!
  const status = root.querySelector('[role="status"]')!
  root.querySelector('button')!.addEventListener('click', async () => {
    try {
      await navigator.clipboard.writeText(address.value)
      status.textContent = copiedHint
    } catch {
      // Writing fails when the browser refuses it or has no clipboard to offer. The address is
      // then selected, so that the student can copy it by hand as the hint says.
      address.focus()
      address.select()
      status.textContent = pressHint
    }
  })
}
