/*
 * Opens a modal announcement of the phone app and, once dismissed, turns it into a link that stays
 * on the page. Docking places the link hidden, measures where dialog and link stand, and hands
 * both boxes to the folding motion. When that ends or fails, the link is revealed, the dialog
 * removed and the focus moved. A separate card offers the same download page inside other markup.
 */
import '../../css/app-beta.css'
import { electricBrand, syncElectricBrands } from '../brand/electric-brand'
import { tx } from '../i18n'
import { html } from '../markup'

const downloadPage = '/student/download.html'
const duration = 1650

/** The announcement speaks Chinese in both languages, as the app does. */
export function openAppBetaDialog() {
  const dialog = document.createElement('dialog')
  dialog.className = 'app-beta-dialog'
  dialog.setAttribute('aria-labelledby', 'app-beta-title')
  dialog.setAttribute('aria-describedby', 'app-beta-text')
  dialog.innerHTML = String(html`<div class="app-beta-content">
    <p class="app-beta-brand">${electricBrand('promo-dialog', 'dialog')}<span>KOLU SPORTS · 手机APP</span><em>内测开放</em></p>
    <h2 id="app-beta-title">KOLU Sports APP端<br>内测开放啦</h2>
    <div id="app-beta-text">
      <p>iOS、Android 手机端现已开放内测，华为／鸿蒙手机也可查看对应安装指引。</p>
      <p>安装后使用自己的学校邮箱登录，即可体验体育打卡、运动记录与学时查询。欢迎加入对应测试群，反馈使用中遇到的问题。</p>
    </div>
    <a href="${downloadPage}">查看下载与安装指南 →</a>
    <button type="button" class="primary-btn wide" autofocus>我知道了</button>
    <p class="app-beta-hint">点击后收起至底部，随时查看安装指引</p>
  </div>`)
  document.body.append(dialog)
  dialog.showModal()
  dialog.scrollTop = 0 // in a low window the button with the focus stands at the end
  syncElectricBrands()

  // Docking waits for the whole motion while the button is still there. Without this flag a second
  // press would append another link and fold the dialog twice.
  let isDismissing = false
  const dismiss = () => {
    if (isDismissing) return
    isDismissing = true
    void dock(dialog)
  }
  dialog.querySelector('button')!.addEventListener('click', dismiss)
  // Escape raises cancel, whose default closes the dialog at once. That is prevented, so that the
  // open box can still be measured and folded.
  dialog.addEventListener('cancel', (event) => {
    event.preventDefault()
    dismiss()
  })
}

/** The dialog folds into the entry that stays. */
async function dock(dialog: HTMLDialogElement) {
  const entry = document.createElement('a')
  entry.className = 'app-beta-bottom-entry'
  entry.href = downloadPage
  entry.innerHTML = String(
    html`${electricBrand('promo-docked')}<span><b>KOLU Sports APP 内测已开放</b><small>查看下载与安装指南</small></span><i aria-hidden="true">↗</i>`,
  )
  // Hidden by visibility, the link keeps its layout box and its final place can be measured. With
  // display none the rectangle would be all zeros.
  entry.style.visibility = 'hidden'
  document.body.append(entry)

  const from = dialog.getBoundingClientRect()
  const to = entry.getBoundingClientRect()
  const surface = document.createElement('div')
  surface.className = 'app-beta-surface'
  surface.setAttribute('aria-hidden', 'true')
  const label = document.createElement('div')
  label.className = 'app-beta-label'
  label.setAttribute('aria-hidden', 'true')
  label.innerHTML = entry.innerHTML
  Object.assign(label.style, { width: `${to.width}px`, height: `${to.height}px` })
  dialog.prepend(surface)
  dialog.append(label)
  Object.assign(dialog.style, {
    left: `${from.left}px`,
    top: `${from.top}px`,
    width: `${from.width}px`,
    height: `${from.height}px`,
  })
  dialog.classList.add('is-dismissing')
  dialog.querySelector('button')!.textContent = '正在收起…'

  try {
    await fold({ dialog, surface, label }, from, to)
  } catch {
    // without the motion the entry is there all the same
  }
  // These steps follow a failed motion too. The link is focused last because a hidden element
  // takes no focus, an open modal dialog keeps the rest of the page inert, and closing it hands
  // the focus back to where it was before.
  entry.style.visibility = ''
  document.body.classList.add('app-beta-docked')
  dialog.close()
  dialog.remove()
  syncElectricBrands()
  entry.focus({ preventScroll: true })
}

interface Parts {
  dialog: HTMLElement
  surface: HTMLElement
  label: HTMLElement
}

/**
 * For a dialog of 400 × 600 at (200, 100) and a link of 320 × 60 at (240, 700), the shift is (40,
 * 600) and the scale (0.8, 0.1). The content is clipped by 80 on the right and 540 at the bottom,
 * which leaves a piece of the link's size.
 */
function fold({ dialog, surface, label }: Parts, from: DOMRect, to: DOMRect) {
  const [dx, dy] = [to.left - from.left, to.top - from.top]
  const [sx, sy] = [to.width / from.width, to.height / from.height]
  const timing = { duration, easing: 'cubic-bezier(.36, 0, .18, 1)', fill: 'forwards' as const }
  const content = dialog.querySelector('.app-beta-content')!
  const rest = [Math.max(0, from.width - to.width), Math.max(0, from.height - to.height)]
  const there = `translate(${dx}px, ${dy}px)`

  content.animate(
    [
      { transform: 'none', clipPath: 'inset(0 0 0 0 round 24px)' },
      { transform: there, clipPath: `inset(0 ${rest[0]}px ${rest[1]}px 0 round 18px)` },
    ],
    timing,
  )
  // Linear timing makes the offsets shares of real time: the content fades from 198 ms to 660 ms
  // and the label comes in from 495 ms to 1056 ms, so they overlap briefly.
  content.animate(
    [
      { opacity: 1, offset: 0.12, easing: 'ease-in-out' },
      { opacity: 0, offset: 0.4 },
      { opacity: 0, offset: 1 },
    ],
    { ...timing, easing: 'linear' },
  )
  const middle = `translate(${(from.width - to.width) / 2}px, ${(from.height - to.height) / 2}px)`
  label.animate([{ transform: middle }, { transform: there }], timing)
  label.animate(
    [
      { opacity: 0, offset: 0 },
      { opacity: 0, offset: 0.3 },
      { opacity: 1, offset: 0.64 },
      { opacity: 1, offset: 1 },
    ],
    { ...timing, easing: 'linear' },
  )
  const ground = getComputedStyle(surface).backgroundColor
  surface.animate(
    [
      { backgroundColor: ground, offset: 0 },
      { backgroundColor: ground, offset: 0.18, easing: 'ease-in-out' },
      { backgroundColor: '#1464dc', offset: 0.64 },
      { backgroundColor: '#1464dc', offset: 1 },
    ],
    { ...timing, easing: 'linear' },
  )
  // Scaling squeezes the corners as well, so the radius is divided by it first: 18 / 0.8 is 22.5
  // across, 18 / 0.1 is 180 down, and both are drawn as 18. The animations last equally long, so
  // the end of this one stands for the rest.
  return surface.animate(
    [
      { transform: 'none', borderRadius: '24px' },
      { transform: `${there} scale(${sx}, ${sy})`, borderRadius: `${18 / sx}px / ${18 / sy}px` },
    ],
    timing,
  ).finished
}

/** A card for whoever wants to offer the app among other things. */
export const renderAppDownloadPromo = () =>
  html`<a class="app-beta-card" href="${downloadPage}">${electricBrand('promo-card')}<span><small>${tx('KOLU SPORTS · 手机APP', 'KOLU SPORTS · MOBILE APP')}</small><b>${tx('KOLU Sports APP 现已开放测试啦！', 'KOLU Sports APP beta is now open!')}</b><small>${tx('iPhone / Android / 华为鸿蒙 · 查看安装指引', 'iPhone / Android / HarmonyOS · Installation guide')}</small></span><i aria-hidden="true">↗</i></a>`
