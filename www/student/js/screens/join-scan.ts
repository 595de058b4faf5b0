/*
 * Runs the screen where an invitation code is scanned or typed in. Both ways end in resolveCode,
 * which looks the code up and then moves on to the confirmation or leaves a message here.
 * Everything shown is drawn from one object in app.ui.scan, which handlers change before asking
 * for a render. The camera follows the page: attachScanCamera starts it when a video element is
 * present and stops it otherwise.
 */
import type { UserFacingError } from '../api'
import { tx } from '../i18n'
import { icon } from '../icons'
import { inviteCodeFromQr, inviteExpiredMessage, isInviteCode, lookupInvite } from '../joining/invitations'
import { forgetInvitation, keepInvitation, openInvitation } from '../joining/kept-join'
import { DecoderMissing, showCamera, stopCamera } from '../joining/qr-scanner'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionTable, App } from '../shell/contract'
import { focusFirstInvalidField, spinner, userFacingErrorPanel } from '../ui'
import { form, inviteCodeAttributes, markField, textField, typedIn } from './fields'
import { submitButton, topBar } from './pieces'

declare module '../shell/contract' {
  interface ScreenStates {
    scan?: ScanScreenState
  }
}

interface ScanScreenState {
  /**
   * 'prompt' means the camera has not answered yet. 'denied' is set for every camera failure,
   * including a missing decoder, which unreadable then tells apart.
   */
  permission: 'prompt' | 'granted' | 'denied'
  /** The camera works, but nothing here can read its pictures. */
  unreadable: boolean
  resolving: boolean
  message: string | UserFacingError | null
  /** Its lookup didn't get through; it can be tried again as it is. */
  failedCode: string | null
  showManualInput: boolean
  manualCode: string
  manualAttempted: boolean
  /** The same code in front of the camera is acted upon once. */
  lastScannedValue: string | null
  lastScannedAt: number
}

function scanState({ ui }: App) {
  // The object is created on first use and then changed in place. Keep it that way: resolveCode
  // compares identities to notice that the screen's state was dropped during a lookup.
  ui.scan ??= {
    permission: 'prompt',
    unreadable: false,
    resolving: false,
    message: null,
    failedCode: null,
    showManualInput: false,
    manualCode: '',
    manualAttempted: false,
    lastScannedValue: null,
    lastScannedAt: 0,
  }
  return ui.scan
}

const invalidCode = () => tx('请输入有效的邀请码', 'Enter a valid invitation code.')

export function renderScanJoin(app: App) {
  const state = scanState(app)
  const { resolving } = state
  return html`<div class="screen join-page" data-scroll-key="scan">
    <div class="join-page-body"${state.showManualInput ? ' inert' : ''}>
      ${topBar({ back: 'scan.back', title: tx('加入课程', 'Join course'), disabled: resolving })}
      <h1 class="headline-small">${tx('扫描课程二维码', 'Scan a course QR code')}</h1>
      <p class="lead">${tx(
        '将老师提供的二维码对准扫描框，识别后可核对课程信息。',
        "Align the teacher's QR code in the frame to review the course details.",
      )}</p>
      ${cameraArea(state)}
      ${hintLine(state)}
      ${state.failedCode && html`<button type="button" class="primary-btn wide" data-action="scan.retry">${icon('refresh', 20)}<span>${tx('再试一次', 'Try again')}</span></button>`}
      <button type="button" class="tonal-btn wide" data-action="scan.manual"${resolving ? ' disabled' : ''}>${icon('keyboard', 20)}<span>${tx('手动输入邀请码', 'Enter invitation code manually')}</span></button>
    </div>
    ${state.showManualInput ? renderManualInviteDialog(state) : ''}
  </div>`
}

/** A code that is there already is looked up without asking anybody for a camera. */
function cameraArea(state: ScanScreenState) {
  // The order matters. With the camera running, the video stays on the page even during a lookup.
  // Without it, a running lookup shows only the spinner and a failed one shows nothing, so no
  // video element exists and attachScanCamera does not start the camera. Only then does a refusal
  // bring the card, and 'prompt' the video that starts the camera.
  const { permission, resolving, failedCode } = state
  if (permission === 'granted') return cameraPicture(state)
  if (resolving) return html`<div class="scan-camera">${recognising()}</div>`
  if (failedCode) return ''
  return permission === 'denied' ? cameraCard(state) : cameraPicture(state)
}

const recognising = () => html`<span class="scan-overlay">${spinner()}${tx('正在识别', 'Recognising')}</span>`

const cameraPicture = ({ resolving }: ScanScreenState) =>
  html`<div class="scan-camera" data-scan-camera>
    <video playsinline muted autoplay aria-label="${tx('相机画面', 'Camera picture')}"></video>
    <span class="scan-guide" aria-hidden="true"><i></i><i></i><i></i><i></i></span>
    ${resolving && recognising()}
  </div>`

const refused = () => ({
  title: tx('需要相机权限', 'Camera permission required'),
  text: tx(
    '仅用于扫描课程二维码，你也可以在下方手动输入邀请码。',
    'The camera is only used to scan course QR codes. You can also enter an invitation code manually.',
  ),
  button: tx('允许使用相机', 'Allow camera access'),
  action: 'scan.requestPermission',
})

/** A script that failed once is only asked for again by a new page. */
const unreadable = () => ({
  title: tx('扫码暂不可用', 'Scanning unavailable'),
  text: tx(
    '识别二维码的组件没有加载成功。你可以在下方手动输入邀请码，或重新加载页面后再扫码。',
    'The QR reader could not load. Enter an invitation code manually below, or reload the page and scan again.',
  ),
  button: tx('重新加载页面', 'Reload page'),
  action: 'scan.reloadPage',
})

function cameraCard(state: ScanScreenState) {
  const { title, text, button, action } = state.unreadable ? unreadable() : refused()
  return html`<section class="scan-refused">${icon('camera-alt', 32)}
    <h2 class="title-medium">${title}</h2><p class="muted">${text}</p>
    <button type="button" class="primary-btn" ${data({ action })}>${button}</button>
  </section>`
}

function hintLine({ message, resolving, permission }: ScanScreenState) {
  // Errors from a lookup are objects and get the full panel; texts written on this screen are
  // strings and get the one-line hint.
  if (message && typeof message !== 'string') return userFacingErrorPanel(message, { compact: true })
  if (message)
    return html`<p class="scan-hint error" role="status">${icon('error-outline', 18)}<span>${message}</span></p>`
  // The card in the camera's place already explains what to do, so the hint about the frame would
  // be out of place.
  if (permission === 'denied' && !resolving) return html`<p class="scan-hint"></p>`
  return html`<p class="scan-hint" role="status">${
    resolving
      ? tx('正在读取课程信息…', 'Reading course information…')
      : tx('将二维码完整放入扫描框内', 'Place the entire QR code inside the frame.')
  }</p>`
}

function renderManualInviteDialog({ manualCode, manualAttempted, resolving }: ScanScreenState) {
  // An empty field counts as wrong only after a submit was tried, while a typed code is judged at
  // once. Opening the dialog therefore shows no error, but pressing the submit button on an empty
  // field does.
  const wrong = (manualAttempted || manualCode.trim() !== '') && !isInviteCode(manualCode)
  return html`<div class="dialog-scrim" data-action="scan.dialogScrim">
    <div class="dialog" role="dialog" aria-modal="true" aria-labelledby="manual-title">
      <h2 id="manual-title">${tx('输入邀请码', 'Enter invitation code')}</h2>
      <p>${tx(
        '请输入老师提供的邀请码，下一步将核对课程信息。',
        'Enter the invitation code from your teacher. You will review the course details next.',
      )}</p>
      ${form(html`${textField({
        id: 'manual-code',
        label: tx('邀请码', 'Invitation code'),
        value: manualCode,
        input: 'scan.manualCode',
        error: wrong ? invalidCode() : null,
        disabled: resolving,
        attributes: inviteCodeAttributes,
        placeholder: 'invite_xxx.secret_xxx',
      })}
      <div class="actions">
        <button type="button" class="tonal-btn" data-action="scan.dialogCancel"${resolving ? ' disabled' : ''}>${tx('取消', 'Cancel')}</button>
        ${submitButton({ label: tx('查询课程', 'Find course'), action: 'scan.dialogSubmit', disabled: resolving })}
      </div>`)}
    </div>
  </div>`
}

function say(app: App, message: ScanScreenState['message']) {
  scanState(app).message = message
  app.render()
}

/**
 * Takes a code from the camera, the dialog or the retry button through the lookup. Only one lookup
 * runs at a time; a call made during another returns without effect.
 */
export async function resolveCode(app: App, code: string) {
  const state = scanState(app)
  if (state.resolving) return
  if (!isInviteCode(code)) {
    forgetInvitation()
    return say(app, invalidCode())
  }

  Object.assign(state, { message: null, failedCode: null, resolving: true })
  app.render()
  const inviteCode = code.trim()
  // The code is kept before the wait, without a course yet. It is forgotten if the invitation
  // turns out to be unavailable, but stays kept when the lookup merely fails.
  keepInvitation(inviteCode)
  const found = await lookupInvite(inviteCode)
  if (app.ui.scan !== state) return // signed out meanwhile
  state.resolving = false
  if (found.status === 'unavailable') {
    forgetInvitation()
    if (app.state.authenticated) app.openSub('joinStatus', { inviteUnavailable: true })
    else say(app, inviteExpiredMessage())
    return
  }

  // What was read before the page went is enough to go on.
  const known = openInvitation()?.course
  // Without a known course there is nothing to confirm, so the code goes into failedCode, which
  // makes the retry button appear.
  if (found.status === 'failed' && !known) {
    state.failedCode = inviteCode
    return say(app, found.error)
  }
  // The assertion holds because a failed lookup without a known course has returned above.
  const course = found.status === 'open' ? found.course : known!
  keepInvitation(inviteCode, course)
  // joinConfirmState returns an existing form state unchanged, so the old one has to go before the
  // next page can build one for this invitation.
  delete app.ui.joinConfirm
  // invitationOf reads the invitation from the sub-screen's parameters when signed in and from
  // pendingInvite otherwise; the two branches here fill those two places.
  if (app.state.authenticated) return app.openSub('joinConfirm', { inviteCode, course })
  Object.assign(app.state, { showScanJoin: false, pendingInvite: { code: inviteCode, course } })
  app.navDirection = 'forward'
  app.render()
}

function resolveQrValue(app: App, value: string) {
  const code = inviteCodeFromQr(value)
  if (code) return resolveCode(app, code)
  say(app, tx('无效的课程二维码，请确认后重试', 'Invalid course QR code. Check it and try again.'))
}

const RETRY_MS = 5000

/** The network broke the lookup off: the code that is still in the picture gets another one. */
const wasCutShort = ({ message, showManualInput, lastScannedAt }: ScanScreenState) =>
  message !== null &&
  typeof message === 'object' &&
  ['NETWORK', 'TIMEOUT'].includes(message.category) &&
  !showManualInput &&
  Date.now() - lastScannedAt > RETRY_MS

/** The camera runs exactly while a screen shows it. */
export function attachScanCamera(app: App) {
  // This looks for the video in the rendered page, so it must run after the render that adds or
  // removes it.
  const video = app._viewport?.querySelector<HTMLVideoElement>('[data-scan-camera] video')
  if (!video) return stopCamera()
  showCamera(video, {
    isWanted: () => !app.ui.scan?.resolving,
    // No render is needed: 'prompt' and 'granted' draw the same picture.
    onPlaying() {
      scanState(app).permission = 'granted'
    },
    onValue(value) {
      const state = scanState(app)
      // A repeated value is dropped unless the network cut its lookup short. The time is stored
      // only when a value is accepted, so a code accepted at 0 ms is still ignored at 3000 ms and
      // tried again from 5001 ms on.
      if (value === state.lastScannedValue && !wasCutShort(state)) return
      Object.assign(state, { lastScannedValue: value, lastScannedAt: Date.now() })
      void resolveQrValue(app, value)
    },
    onGone() {
      // With the value cleared, showing the same code again counts as a new scan and needs no
      // waiting time.
      scanState(app).lastScannedValue = null
    },
    onFailure(error) {
      const state = scanState(app)
      state.permission = 'denied'
      state.unreadable = error instanceof DecoderMissing
      // What a lookup said weighs more: the card in the camera's place already asks for the permission.
      say(
        app,
        state.unreadable || state.message
          ? state.message
          : tx(
              '需要相机权限才能扫描二维码，也可以手动输入邀请码',
              'Camera permission is required to scan a QR code. You can also enter an invitation code manually.',
            ),
      )
    },
  })
}

function closeDialog(app: App) {
  const state = scanState(app)
  // The dialog stays open while a lookup runs.
  if (state.resolving) return
  state.showManualInput = false
  app.render()
  focusFirstInvalidField(app._viewport, ['[data-action="scan.manual"]'])
}

/** Going back waits for a lookup, and closes the dialog before the screen. */
export function scanBackInterceptor(app: App) {
  // Reads app.ui.scan directly, because scanState would create the state just by being asked.
  const { scan } = app.ui
  if (!scan || !['prelogin-scan', 'sub-scan'].includes(app.screenKey())) return false
  if (scan.resolving) return true
  if (!scan.showManualInput) return false
  closeDialog(app)
  return true
}

export const scanActions: ActionTable = {
  'scan.back'(app) {
    stopCamera()
    // Dropping the state makes the next visit start afresh, and a lookup still under way finds a
    // different object and gives up its result.
    delete app.ui.scan
    app.handleBack()
  },
  'scan.requestPermission'(app) {
    // Going back to 'prompt' puts the video element on the page again, which is what lets
    // attachScanCamera make another attempt.
    Object.assign(scanState(app), { permission: 'prompt', unreadable: false, message: null })
    app.render()
  },
  'scan.reloadPage': () => location.reload(),
  'scan.retry'(app) {
    const { failedCode } = scanState(app)
    return failedCode ? resolveCode(app, failedCode) : undefined
  },
  'scan.manual'(app) {
    Object.assign(scanState(app), { showManualInput: true, manualAttempted: false })
    app.render()
    focusFirstInvalidField(app._viewport, ['#manual-code'])
  },
  'scan.manualCode'(app, element) {
    const state = scanState(app)
    state.manualCode = typedIn(element)
    markField(element, state.manualCode.trim() !== '' && !isInviteCode(state.manualCode))
  },
  'scan.dialogScrim'(app, element, event) {
    // Clicks inside the dialog bubble up to the scrim as well; only one that lands on the scrim
    // itself closes it.
    if (event.target === element) closeDialog(app)
  },
  'scan.dialogCancel': closeDialog,
  'scan.dialogSubmit'(app) {
    const state = scanState(app)
    // Set before the check, so that the render below also shows the error for an empty field.
    state.manualAttempted = true
    if (state.resolving || !isInviteCode(state.manualCode)) {
      app.render()
      focusFirstInvalidField(app._viewport, ['#manual-code'])
      return
    }
    // The dialog closes first, since the page behind it is inert while it is open and the lookup's
    // progress and messages appear there. manualCode is kept, so reopening the dialog shows what
    // was typed.
    state.showManualInput = false
    return resolveCode(app, state.manualCode)
  },
}
