import { captureElectricBrands, restoreElectricBrands, syncElectricBrands } from '../brand/electric-brand'
import { forgetInvitation, keepInvitation, openInvitation } from '../joining/kept-join'
import { html } from '../markup'
import {
  renderConnectionNotice,
  renderMaintenancePage,
  renderPlannedMaintenanceBanner,
} from '../screens/startup'
import { showAppBetaAnnouncement } from './app-download-promo'
import { data } from './attributes'
import type { App } from './contract'
import { createFocusKeeper, createLayerFocus, createPlaceKeeper } from './focus'
import { captureCheckinLayout, openInviteLink, restoreCheckinLayout } from './lazy-student-screens'
import { patch } from './patch'
import {
  renderStudentDeviceNotice,
  showStudentBrowserNotice,
  supportsStudentBrowser,
  supportsStudentDevice,
} from './student-device'

const READY_MARK = 'kolu:ready'

/** Everything below the dialog. The frame always stands, so that a notice above the screen comes and goes by itself. */
function content(app: App) {
  const { systemMode, systemModeChecked, connectionError, systemModeStatus } = app.state
  const maintenance = systemMode === 'MAINTENANCE'
  if (connectionError && !systemModeChecked && !maintenance) return renderConnectionNotice(app, true)
  return html`<div class="system-frame">
    ${connectionError && systemModeChecked && renderConnectionNotice(app)}
    ${!maintenance && systemModeStatus.plannedMaintenanceAt && renderPlannedMaintenanceBanner(app)}
    <div class="system-frame-body">${maintenance ? renderMaintenancePage(app) : app.renderAuthContent()}</div>
  </div>`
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
  const kept = openInvitation()
  const section = kept?.course?.classSectionId
  // The answer to the join may have been lost: whoever is in the class is done with its invitation.
  if (
    !linked &&
    section &&
    app.state.workspace.courses.some(
      (one) => one.classSectionId === section && one.enrollmentStatus === 'enrolled',
    )
  ) {
    return forgetInvitation()
  }
  const code = linked ?? kept?.code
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

const scrollers = (viewport: HTMLElement) => viewport.querySelectorAll<HTMLElement>('[data-scroll-key]')

/** The tabs and what lies over them are one screen that goes on; any other begins afresh. */
const screenOf = (key: string) => (/^(tab|sub)-/.test(key) ? 'shell' : key)

/** Makes the page say what the state says. What stays the same keeps its nodes. */
export function createRenderer(app: App): Pick<App, 'render' | 'registerAfterRender'> {
  const keepFocus = createFocusKeeper()
  const keepPlace = createPlaceKeeper()
  const layers = createLayerFocus(app)
  let entry: App['navDirection'] = 'none'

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

    const layout = captureCheckinLayout(viewport)
    const brands = captureElectricBrands(viewport)
    for (const scroller of scrollers(viewport)) {
      app.scrollPositions.set(scroller.dataset.scrollKey!, scroller.scrollTop)
    }
    const putFocusBack = keepFocus(viewport)
    const takeUpPlace = keepPlace(viewport)

    // A list and its detail are one screen, between which a step is asked for all the same.
    if (changed || app.navDirection !== 'none') entry = app.navDirection
    const entering = entry === 'none' ? '' : ` anim-enter-${entry}`
    const page = document.createElement('template')
    page.innerHTML = String(
      html`<div class="root-layer${entering}" ${data({ screen: screenOf(key) })}${app.state.dialog && ' inert'}>${content(app)}</div>${app.renderDialog()}`,
    )
    patch(viewport, page.content)

    restoreElectricBrands(viewport, brands)
    syncElectricBrands()
    markReady(app)
    requestAnimationFrame(() => {
      const { dialog, notificationSheetOpen, isLoading } = app.state
      showAppBetaAnnouncement(app.screenKey(), Boolean(dialog || notificationSheetOpen), isLoading)
    })
    app.lastScreenKey = key
    app.navDirection = 'none'
    for (const scroller of scrollers(viewport)) {
      const offset = app.scrollPositions.get(scroller.dataset.scrollKey!)
      if (offset && scroller.scrollTop !== offset) scroller.scrollTop = offset
    }
    if (!changed || [key, previous].every((one) => one.startsWith('tab-'))) putFocusBack()
    const closed = layers.follow(viewport, putFocusBack)
    takeUpPlace(closed || (changed && previous !== '' && previous !== 'splash'))
    for (const hook of app._afterRenderHooks) hook(app)
    restoreCheckinLayout(app, viewport, layout)
  }

  return {
    render,
    registerAfterRender(hook) {
      app._afterRenderHooks.push(hook)
    },
  }
}
