/*
 * Walks the ways into the app (binding an address, joining a course, reading and completing a
 * profile) by calling the registered actions against a local backend. The backend is started once
 * and reset before each test, after which the app and its screens are imported and their actions
 * added to app.actions. A test renders a screen to set up its state, fills it through type and
 * press, then checks app.ui, app.state, the markup or the calls the backend has counted. Failures
 * are put in with backend.fault just before the press that should meet them.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { type Client, type LocalBackend, startLocalBackend } from '../api/local-backend'
import type { ActionElement, App } from '../shell/contract'

let backend: LocalBackend
let client: Client
let app: App

beforeAll(async () => {
  backend = await startLocalBackend()
  // There is no DOM here: the screens are judged by state and by markup turned into a string, so
  // the app needs just enough of a document to find no elements in it.
  vi.stubGlobal('document', { documentElement: {}, getElementById: () => null })
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
beforeEach(async () => {
  client = await backend.reset()
  app = (await import('../app')).app
  const { bindingActions } = await import('./binding')
  const { joinActions } = await import('./join')
  const { profileActions } = await import('./profile')
  const { verificationActions } = await import('./verification')
  // press and type look actions up in app.actions, and the exclamation mark there quiets the
  // compiler alone: a screen whose actions are left out here fails with a TypeError at the call.
  Object.assign(app.actions, bindingActions, joinActions, profileActions, verificationActions)
  Object.assign(app.state, {
    systemModeChecked: true,
    isRestoringSession: false,
    privacyConsentChecked: true,
  })
})
afterAll(() => backend.close())

/**
 * Hands back what the action returns, so that awaiting it waits for the requests too. The element
 * is an empty object, which suits actions that read nothing from it.
 */
const press = (action: string) => app.actions[action]!(app, {} as ActionElement, new Event('click'))
const type = (action: string, value: string, field?: string) =>
  app.actions[action]!(app, { value, dataset: { field } } as never, new Event('input'))

/**
 * The client gets the session first, since completeApiLogin reads the student's identity with it.
 * With a session in place a failed reading doesn't throw, so a test may set a fault on /me
 * beforehand and still come out signed in.
 */
async function signIn(name: string) {
  await client.signIn(name)
  await app.completeApiLogin()
}

describe('binding an address', () => {
  beforeEach(async () => {
    await signIn('chen.he')
    const { renderContactBinding } = await import('./binding')
    renderContactBinding(app, { mode: 'requiredActivation' })
    type('binding.field', 'c260311080@stu.kolu.example', 'email')
  })

  test('a record that changed elsewhere is read again, then the code is sent', async () => {
    // Puts the version held here out of step with the backend's. One press has to get over that
    // and still end with a challenge.
    app.state.workspace.student.userVersion = 7
    await press('binding.sendCode')
    expect(app.ui.binding).toMatchObject({ error: null, challengeId: expect.any(String) })
  })

  test('after a proven address only the reading is repeated', async () => {
    await press('binding.sendCode')
    type('binding.field', '123456', 'newEmailCode')
    // Limited to GET, the fault lets the code be verified and breaks the reading that follows. It
    // is spent on one request, which is why the next press gets through without lifting it.
    backend.fault('/me', { method: 'GET', status: 503 })
    await press('binding.verifyCode')
    expect(app.ui.binding).toMatchObject({ verified: true, verifying: false, error: expect.any(Object) })
    expect(app.state.requiresContactBinding).toBe(true)

    await press('binding.verifyCode')
    // Sending the used code a second time would make this three.
    expect(backend.calls.filter(({ route }) => route.endsWith('/verify'))).toHaveLength(2) // sign-in, address
    expect(app.state.requiresContactBinding).toBe(false)
    expect(app.ui.binding).toBeUndefined()
  })
})

test('an address in use is changed with a code from each side', async () => {
  await signIn('l260104201')
  const { renderContactBinding } = await import('./binding')
  renderContactBinding(app, { mode: 'manageContacts' })
  type('binding.field', 'l260104209@stu.kolu.example', 'email')
  await press('binding.sendCode')
  type('binding.field', '123456', 'newEmailCode')
  await press('binding.verifyCode')
  // With the new address's code alone the press sends nothing, so the count stays at one.
  expect(backend.calls.filter(({ route }) => route.endsWith('/verify'))).toHaveLength(1) // the sign-in

  type('binding.field', '654321', 'currentEmailCode')
  await press('binding.verifyCode')
  // The masked form keeps the first and last character before the @: l260104209 becomes l****9.
  // The old address ended in 1, so the 9 shows that the new one has been taken over.
  expect(app.ui.binding).toMatchObject({
    currentEmail: 'l****9@stu.kolu.example',
    email: '',
    message: '邮箱验证成功。',
  })
})

describe('joining', () => {
  const course = { name: '健身气功', classSectionId: 'section-qigong', real: true } as never

  // It takes the backend's own code to call an invitation unavailable. A bare 404 with a page of
  // HTML says nothing about the invitation and counts as a failed lookup.
  test.each([
    { says: 'the backend', answer: { status: 410, code: 'INVITATION_INVALID' }, status: 'unavailable' },
    { says: 'a proxy', answer: { status: 404, body: '<title>Not found</title>' }, status: 'failed' },
  ])('when $says knows no such invitation, it is $status', async ({ answer, status }) => {
    const { lookupInvite } = await import('../joining/invitations')
    backend.fault('/course-invites', answer)
    await expect(lookupInvite('pe1040-02.open-invitation')).resolves.toMatchObject({ status })
  })

  test('an address that was changed needs a code of its own', async () => {
    app.state.pendingInvite = { code: 'pe1040-02.open-invitation', course }
    const { renderCourseJoinConfirm } = await import('./join')
    renderCourseJoinConfirm(app, {})
    type('joinConfirm.email', 'n261207733@stu.kolu.example')
    await press('joinConfirm.sendEmail')
    // Everything but digits is dropped: '12 34x56' is kept as 123456.
    type('joinConfirm.code', '12 34x56')
    expect(app.ui.joinConfirm).toMatchObject({ emailCode: '123456', challengeId: expect.any(String) })
    // The code and its challenge belong to the address they were sent to, so one changed character
    // in it empties both.
    type('joinConfirm.email', 'n261207734@stu.kolu.example')
    expect(app.ui.joinConfirm).toMatchObject({ emailCode: '', challengeId: null })
  })

  test('a student who is known joins; when the reading then fails, the sign-in holds', async () => {
    await signIn('h240118902')
    app.openSub('joinConfirm', { inviteCode: 'pe1040-02.open-invitation', course })
    const { renderCourseJoinConfirm } = await import('./join')
    renderCourseJoinConfirm(app, app.state.subParams)
    // The same 410 as for a dead invitation, but with another code: the invitation must stay
    // usable, because the next submit joins with it.
    const credential = { status: 410, code: 'AUTH_JOIN_CAPABILITY_EXPIRED' }
    backend.fault('/course-invites', { method: 'POST', ...credential })
    await press('joinConfirm.submit')
    expect(app.ui.joinConfirm).toMatchObject({ error: { code: credential.code }, inviteUnavailable: false })

    backend.fault('/me', { method: 'GET', status: 503 })
    await press('joinConfirm.submit')
    expect(app.state).toMatchObject({ authenticated: true, subScreen: null, isShowingCachedData: true })
    // The enrollment shows up by reading alone, without another submit: the join had held although
    // /me failed after it.
    await app.reloadApiWorkspace()
    expect(app.hasActiveEnrollment()).toBe(true)
  })
})

test('what was never read is not called missing, nor changed', async () => {
  // Set before signing in, so the app is signed in while the student's record has not been read
  // once.
  backend.fault('/me', { method: 'GET', status: 503 })
  await signIn('l260104201')
  const { renderProfile, renderSettings } = await import('./profile')
  const page = String(renderProfile(app)) + renderSettings(app)
  for (const action of ['root.retrySync', 'profile.openSettings', 'profile.logoutConfirm']) {
    expect(page).toContain(action)
  }
  for (const action of ['editDetails', 'openAccount', 'openBinding']) expect(page).not.toContain(action)
})

test('details stay as typed when the record changed meanwhile, and when it can’t be read after they were saved', async () => {
  await signIn('x260305118')
  const { renderRequiredProfile } = await import('./profile')
  renderRequiredProfile(app)
  type('profile.detailsField', 'HIS', 'majorName')
  type('profile.detailsField', 'CN-33', 'regionCode')
  // A version the backend doesn't hold makes the first save fail. The next press saves without the
  // test correcting it, so the failed one must have brought the version up to date.
  app.ui.profileDetails!.expectedVersion = 9
  await press('profile.saveDetails')
  expect(app.ui.profileDetails).toMatchObject({ majorName: 'HIS', busy: false, error: expect.any(Object) })

  // Now the save succeeds and the reading after it fails: the form stays, marked as saved, until a
  // further press has read the record.
  backend.fault('/me', { method: 'GET', status: 503 })
  await press('profile.saveDetails')
  expect(app.ui.profileDetails).toMatchObject({ majorName: 'HIS', saved: true, error: expect.any(Object) })
  await press('profile.saveDetails')
  expect(app.ui.profileDetails).toBeUndefined()
  expect(app.state.workspace.student).toMatchObject({ major: 'HIS', profileQualityStatus: 'COMPLETE' })
})
