import { captureElectricBrands, restoreElectricBrands, syncElectricBrands } from '../brand/electric-brand'
import { captureCheckinLayout, restoreCheckinLayout } from '../checkin/checkin-layout'
import { keepInvitation, openInvitation } from '../joining/kept-join'
import { html, type Markup } from '../markup'
import {
  renderConnectionNotice,
  renderMaintenancePage,
  renderPlannedMaintenanceBanner,
} from '../screens/startup'
import { showAppBetaAnnouncement } from './app-download-promo'
import type { App } from './contract'
import { createLayerFocus, createPlaceKeeper } from './layer-focus'
import { openInviteLink } from './lazy-student-screens'
import { createFocusKeeper, keepVideos } from './living-nodes'
import { createPressGuard } from './press'
import {
  renderStudentDeviceNotice,
  showStudentBrowserNotice,
  supportsStudentBrowser,
  supportsStudentDevice,
} from './student-device'
import { createTypingGuard } from './typing'

export const READY_MARK = 'kolu:ready'

const framed = (notice: Markup, content: Markup | '') =>
  html`<div class="system-frame">${notice}<div class="system-frame-body">${content}</div></div>`

/** Everything below the dialog, with the notices that stand above it. */
function content(app: App) {
  const { state } = app
  const { systemMode, systemModeChecked, connectionError, systemModeStatus } = state
  if (connectionError && !systemModeChecked && systemMode !== 'MAINTENANCE') {
    return renderConnectionNotice(app, true)
  }

  let markup = systemMode === 'MAINTENANCE' ? renderMaintenancePage(app) : app.renderAuthContent()
  if (systemMode !== 'MAINTENANCE' && systemModeStatus.plannedMaintenanceAt) {
    markup = framed(renderPlannedMaintenanceBanner(app), markup)
  }
  return connectionError && systemModeChecked ? framed(renderConnectionNotice(app), markup) : markup
}

/** The invitation of the address, or the one that was being followed before the page went, opens once. */
function takeInvitation(app: App) {
  const { isRestoringSession, privacyConsentChecked, needsPrivacyConsent, authenticated } = app.state
  const { parameters } = app.page
  if (app.inviteLinkConsumed) return
  if (isRestoringSession || !privacyConsentChecked || needsPrivacyConsent) return
  // The form starts from what is known of the student, so it waits for the first load that gets through.
  if (authenticated && !app.state.workspace.student.id) return

  app.inviteLinkConsumed = true
  const linked = parameters.get('invite')?.trim()
  const code = linked ?? openInvitation()?.code
  if (code === undefined) return
  keepInvitation(code)
  if (linked !== undefined) {
    parameters.delete('invite')
    const address = new URL(location.href)
    address.searchParams.delete('invite')
    history.replaceState(history.state, '', address)
  }
  queueMicrotask(() => openInviteLink(app, code))
}

let ready = false

/** Once per page: from here on the student can do something. */
function markReady({ state }: App) {
  if (ready || state.isRestoringSession || !state.systemModeChecked || state.isLoading) return
  ready = true
  performance.mark(READY_MARK)
}

const ENTRY_MS = 220

/** A screen that is drawn again while it slides in, as its data arrives, goes on sliding from where it was. */
function createEntry() {
  let direction: App['navDirection'] = 'none'
  let startedAt = 0
  const age = () => Math.round(performance.now() - startedAt)

  return {
    age,
    take(changed: boolean, next: App['navDirection']) {
      if (changed) {
        direction = next
        startedAt = performance.now()
      }
      return direction === 'none' || age() > ENTRY_MS ? '' : ` anim-enter-${direction}`
    },
  }
}

const scrollers = (viewport: HTMLElement) => viewport.querySelectorAll<HTMLElement>('[data-scroll-key]')

/** Draws the whole viewport anew from the state. Living nodes, the caret and scroll offsets move over. */
export function createRenderer(app: App): Pick<App, 'render' | 'registerAfterRender'> {
  const typing = createTypingGuard(render)
  const press = createPressGuard(render)
  const keepFocus = createFocusKeeper()
  const keepPlace = createPlaceKeeper()
  const layers = createLayerFocus(app)
  const entry = createEntry()

  function render() {
    const viewport = app._viewport
    if (!viewport) return
    if (!supportsStudentBrowser()) return showStudentBrowserNotice(viewport)
    takeInvitation(app)
    if (!supportsStudentDevice()) {
      viewport.innerHTML = String(renderStudentDeviceNotice())
      return
    }

    const key = app.screenKey()
    const previous = app.lastScreenKey
    const changed = key !== previous
    press.watch(viewport)
    if (!changed && (typing.holds(viewport) || press.holds())) return

    const layout = captureCheckinLayout(viewport)
    const brands = captureElectricBrands(viewport)
    for (const scroller of scrollers(viewport)) {
      app.scrollPositions.set(scroller.dataset.scrollKey!, scroller.scrollTop)
    }
    const entering = entry.take(changed, app.navDirection)
    const putVideosBack = keepVideos(app, viewport)
    const putFocusBack = keepFocus(viewport)
    const takeUpPlace = keepPlace(viewport)

    const inert = app.state.dialog ? ' inert' : ''
    viewport.innerHTML = String(
      html`<div class="root-layer${entering}"${inert}>${content(app)}</div>${app.renderDialog()}`,
    )
    viewport.style.setProperty('--entered', `-${entry.age()}ms`)

    restoreElectricBrands(viewport, brands)
    syncElectricBrands()
    markReady(app)
    requestAnimationFrame(() =>
      showAppBetaAnnouncement(app.screenKey(), Boolean(app.state.dialog || app.state.notificationSheetOpen)),
    )
    putVideosBack()
    app.lastScreenKey = key
    app.navDirection = 'none'
    for (const scroller of scrollers(viewport)) {
      const offset = app.scrollPositions.get(scroller.dataset.scrollKey!)
      if (offset) scroller.scrollTop = offset
    }
    if (!changed || [key, previous].every((one) => one.startsWith('tab-'))) putFocusBack()
    const closed = layers.follow(viewport, putFocusBack)
    takeUpPlace(closed || (changed && previous !== '' && previous !== 'splash'))
    for (const hook of app._afterRenderHooks) hook(app)
    restoreCheckinLayout(viewport, layout, app.checkinDisclosures, app)
  }

  return {
    render,
    registerAfterRender(hook) {
      app._afterRenderHooks.push(hook)
    },
  }
}
