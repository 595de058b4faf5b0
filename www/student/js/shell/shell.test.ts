// @vitest-environment happy-dom
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { app } from '../app'
import type { InviteCourse } from '../joining/invitations'
import { html } from '../markup'
import type { SportsAppState } from './contract'
import { buildLocalPreviewWorkspace } from './preview-workspace'
import { initialState } from './state'

/**
 * With remoteSystemMode on, initialState leaves systemModeChecked false, so the settled flags have
 * to be laid over it afterwards.
 */
const page = { ...app.page, systemModeOverride: null, remoteSystemMode: true }
const settled = { systemModeChecked: true, isRestoringSession: false, privacyConsentChecked: true }
const signedIn = { ...settled, authenticated: true, postEnrollmentGuideCompleted: true }

/**
 * Lays several layers over the one shared app state, later ones winning: the initial values, the
 * settled flags, a finished guide and what the case sets. Without the full initial state at the
 * bottom, a flag set by the previous case would still be there.
 */
function show(state: Partial<SportsAppState>) {
  Object.assign(app.state, initialState(page), settled, { preLoginGuideCompleted: true }, state)
  app.navDirection = 'none'
  app.render()
}

beforeEach(() => {
  document.body.innerHTML = '<div id="app-viewport"></div>'
  app._viewport = document.getElementById('app-viewport')
  app.ui = {}
  app.actions['notifications.close'] = () => {
    app.state.notificationSheetOpen = false
  }
})

const invite = { pendingInvite: { code: 'x', course: {} as InviteCourse } }
const enrolled = { workspace: buildLocalPreviewWorkspace() }
// Several rows set flags for two screens at once and so fix which one wins: a session being
// restored comes before the consent, and a scan before a recovery request and an unfinished guide.
// An unfinished guide after enrolment shows only with a workspace that has one; without it the
// dashboard tab appears.
test.each<[string, Partial<SportsAppState>]>([
  ['maintenance', { systemMode: 'MAINTENANCE', systemModeChecked: false }],
  ['splash', { isRestoringSession: true, needsPrivacyConsent: true }],
  ['consent', { needsPrivacyConsent: true, authenticated: true }],
  ['binding-help', { ...signedIn, requiresContactBinding: true, activationSupportScreen: 'help' }],
  ['post-guide', { ...signedIn, ...enrolled, postEnrollmentGuideCompleted: false, subScreen: 'settings' }],
  ['tab-dashboard', { ...signedIn, postEnrollmentGuideCompleted: false }],
  ['sub-settings', { ...signedIn, ...enrolled, subScreen: 'settings' }],
  ['prelogin-join-confirm', { ...invite, showScanJoin: true }],
  ['prelogin-scan', { showScanJoin: true, showRecoveryRequest: true, preLoginGuideCompleted: false }],
  ['email-login', { showEmailLogin: true, preLoginGuideCompleted: false }],
  ['pre-guide', { preLoginGuideCompleted: false, showLoginPrivacy: true }],
  ['login', {}],
])('%s is on show', (key, state) => {
  show(state)
  expect(app.screenKey()).toBe(key)
})

describe('going back', () => {
  // Presses back several times on one state and notes, for each press, what handleBack returned
  // and the screen it led to. 'false login' therefore means that nothing was left to go back to
  // and the screen stayed.
  const back = (state: Partial<SportsAppState>, times = 1) => {
    show(state)
    return Array.from({ length: times }, () => `${app.handleBack()} ${app.screenKey()}`)
  }

  test('walks up from the change log to the tab, and from a tab home', () => {
    expect(back({ ...signedIn, tab: 'profile', subScreen: 'changelog' }, 5)).toEqual([
      'true sub-about',
      'true sub-settings',
      'true tab-profile',
      'true tab-dashboard',
      'false tab-dashboard',
    ])
  })

  test('returns from an invitation to the scan, then to signing in', () => {
    expect(back(invite, 3)).toEqual(['true prelogin-scan', 'true login', 'false login'])
  })

  // True says that the press was dealt with, not that the screen changed. A caller must not read
  // it as a move.
  test.each<[string, Partial<SportsAppState>]>([
    ['consent', { needsPrivacyConsent: true }],
    ['binding-main', { ...signedIn, requiresContactBinding: true, subScreen: 'settings' }],
    ['maintenance', { ...signedIn, systemMode: 'MAINTENANCE', tab: 'profile' }],
  ])('never leaves %s', (key, state) => expect(back(state)).toEqual([`true ${key}`]))

  // Maintenance is set as well, which would hold the press by itself. That the dialog is gone and
  // the tab unchanged shows that one press closes the question and does nothing more.
  test('closes a question first, but not one that has to be answered', () => {
    const dialog = { title: '?', buttons: [] }
    show({ ...signedIn, tab: 'profile', dialog, systemMode: 'MAINTENANCE' })
    app.handleBack()
    expect([app.state.dialog, app.state.tab]).toEqual([null, 'profile'])
    app.showDialog({ ...dialog, dismissible: false })
    app.handleBack()
    expect(app.state.dialog).not.toBeNull()
  })
})

describe('drawing the page anew', () => {
  const stream = new MediaStream()
  // Each drawing gets the same markup from the mock, so a difference in the page afterwards comes
  // from the drawing itself. The spy sits on the shared app object and has to be restored after
  // the group.
  const content = vi.spyOn(app, 'renderAuthContent')
  const find = <Found extends Element>(selector: string) => app._viewport!.querySelector<Found>(selector)!

  beforeEach(() => {
    content.mockReturnValue(
      html`<div data-scroll-key="form"><input id="name" type="text" value="林小汀">
        <button data-action="x.y" data-value="1"></button><button data-action="x.y" data-value="2"></button>
        <video data-live-camera-video></video></div>`,
    )
    // The outer beforeEach has just emptied app.ui, so the camera has to be put back before show
    // draws the video.
    app.ui = { checkin: { liveCamera: { mode: 'photo', stream } } }
    show(signedIn)
  })
  afterAll(() => content.mockRestore())

  // The input and the video are compared as nodes, not by content: a new video element would have
  // lost its stream, and a new input its caret.
  test('keeps the caret, the scroll offset and a running camera', () => {
    const [input, video] = [find<HTMLInputElement>('input'), find<HTMLVideoElement>('video')]
    input.focus()
    input.setSelectionRange(1, 2)
    find('[data-scroll-key]').scrollTop = 40

    app.render()
    expect(document.activeElement).toBe(input)
    expect([input.selectionStart, input.selectionEnd]).toEqual([1, 2])
    expect(find('[data-scroll-key]').scrollTop).toBe(40)
    expect(find('video')).toBe(video)
  })

  test('happens only when the system mode says something new', () => {
    const status = { mode: 'NORMAL', supplementTiming: { kind: 'noActiveTask' }, updatedAt: 'a' } as const
    app.applySystemModeStatus(status)
    const input = find('input')
    // A copy with equal content, so the comparison can't rest on its being the same object.
    app.applySystemModeStatus({ ...status })
    expect(find('input')).toBe(input)
    app.showNetworkFailure()
    const notice = find('[role="alert"]')
    app.showNetworkFailure()
    expect(find('[role="alert"]')).toBe(notice)
    // The status is the one applied before, yet the notice has to go: an unchanged status still
    // proves that the connection is back.
    app.applySystemModeStatus(status)
    expect(find('[role="alert"]')).toBeNull()
  })

  // The mocked markup holds 林小汀, so a drawing would put that value back. The longer text staying
  // shows that the page waited, and the shorter one after compositionend that it no longer does.
  test('leaves a Chinese word alone while it is being typed', () => {
    const input = find<HTMLInputElement>('input')
    input.dispatchEvent(new Event('compositionstart', { bubbles: true }))
    input.value = '林小汀han'
    app.render()
    expect(input.value).toBe('林小汀han')
    input.dispatchEvent(new Event('compositionend', { bubbles: true }))
    app.render()
    expect(input.value).toBe('林小汀')
  })

  // Both buttons name the same action and differ in data-value alone. Giving the focus back by
  // action would end on the first one.
  test('a question takes the focus and gives it back', () => {
    find<HTMLElement>('[data-value="2"]').focus()
    app.showDialog({ title: '?', buttons: [{ label: 'A', action: 'dialog.close' }] })
    expect(document.activeElement?.textContent).toBe('A')
    app.closeDialog()
    expect(document.activeElement).toBe(find('[data-value="2"]'))
  })
})
