/*
 * Fits the pages to the Android app around them. It marks the root element, answers the phone's
 * back button, reports touches on panel grips, and adds two links of the app's own scheme to the
 * settings. The links are added once at the start and again after changes to the settings, with a
 * marker attribute against doubles.
 */
import { holds, isElement, phoneShell, tellShell } from './phone-shell'

declare global {
  interface Window {
    /** The phone's back button asks here first; true means that the page did something with it. */
    __koluAndroidBack?: () => boolean
  }
}

const layers = '.v2-modal[role="dialog"], .v2-drawer[role="dialog"], .note-detail, .v2-map-picker-layer'
const groups = '.settings-about, .settings-group'
const settingsParts = '.settings-about, .settings-group, #settings-app, .settings-list'
const entries = [
  { address: 'kolu-app://updates', title: '检查 App 更新', line: '下载并安装新版安卓客户端' },
  { address: 'kolu-app://notifications', title: '在线消息提醒', line: '管理使用 App 时的新消息通知' },
]

const markShell = () => document.documentElement.toggleAttribute('data-android-shell', phoneShell.isAround())
addEventListener('android-appearance', markShell) // it may introduce itself only now
markShell()

/** Escape lets the layer on top close itself, with its questions about unsaved work. */
window.__koluAndroidBack = () => {
  // A layer that isn't displayed has no client rects, so a hidden dialog doesn't hold up the back
  // button.
  const open = [...document.querySelectorAll(layers)].some((layer) => layer.getClientRects().length > 0)
  if (open) document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  // Measured before the key event, so the answer is true even if the layer stays open to ask
  // something.
  return open
}

let lastTick = Number.NEGATIVE_INFINITY
document.addEventListener(
  'pointerdown',
  ({ isTrusted, target, timeStamp }) => {
    if (!isTrusted || !isElement(target) || !target.closest('[data-panel-grip]')) return
    // Dropped touches don't move the mark: of touches at 1000, 1100 and 1200 ms, the first and the
    // third are told.
    if (timeStamp - lastTick < 150) return
    lastTick = timeStamp
    tellShell('haptic')
  },
  { passive: true },
)

function entryLink({ address, title, line }: (typeof entries)[number]) {
  const link = document.createElement('a')
  link.className = 'settings-entry'
  link.href = address
  const copy = document.createElement('span')
  copy.className = 'settings-entry-copy'
  copy.append(document.createElement('strong'), document.createElement('small'))
  copy.firstElementChild!.textContent = title
  copy.lastElementChild!.textContent = line
  link.append(copy)
  return link
}

function addEntries() {
  const appList = document.getElementById('settings-app')?.closest('.settings-group')
  const places = [
    ...document.querySelectorAll('.settings-about'),
    ...(appList?.querySelectorAll('.settings-list') ?? []),
  ]
  for (const place of places) {
    // This also ends the loop with the observer below: adding links is itself a change, but the
    // pass that follows finds the marker and adds nothing.
    if (place.querySelector('[data-android-update]')) continue
    // New links for each place, since a node moved to a second place would vanish from the first.
    const [updates, notifications] = entries.map(entryLink)
    updates!.dataset.androidUpdate = 'true'
    place.append(updates!, notifications!)
  }
}

let planned = false
new MutationObserver((changes) => {
  const touched = changes.some(
    ({ target, addedNodes, removedNodes }) =>
      (isElement(target) && target.closest(groups)) || holds([...addedNodes, ...removedNodes], settingsParts),
  )
  // Many changes before the next frame lead to a single pass.
  if (!touched || planned) return
  planned = true
  requestAnimationFrame(() => {
    planned = false
    addEntries()
  })
}).observe(document.body, { childList: true, subtree: true })
addEntries()
