/*
 * Drives the exemption state through writing, leaving and coming back, with an in-memory IndexedDB
 * in place of the browser's. The tests build an app stub with createPage, write through
 * persistApplication or choose, and read the result back through a fresh state. They share one
 * database, so what keeps their drafts apart is the owner id given to the page.
 */
import 'fake-indexeddb/auto'
import { expect, test } from 'vitest'
import type { ExemptionApplicationView } from '../api'
import { emptyForm, placeOf } from '../applications/application-form'
import type { App } from '../shell/contract'
import { buildLocalPreviewWorkspace } from '../shell/preview-workspace'
import { exemptionDocumentActions } from './exemption-documents'
import { applicationOwner, exemptionState, newForm, persistApplication } from './exemption-state'

/**
 * The owner id becomes the front of the key under which forms are kept. An empty one makes
 * applicationOwner answer null, so the form gets no key and isn't written to the device.
 */
function createPage(localOwnerId: string, exemptions: Partial<ExemptionApplicationView>[] = []) {
  const workspace = { ...buildLocalPreviewWorkspace(), exemptions }
  workspace.student.localOwnerId = localOwnerId
  return { state: { workspace, authenticated: true }, ui: {}, render() {} } as unknown as App
}

const choose = (app: App) =>
  exemptionDocumentActions['exemption.photosPicked']!(
    app,
    { files: [new File(['%PDF-1.7'], 'diagnosis.pdf')] } as never,
    new Event('change'),
  )

/** What a student finds who leaves the screen and comes back. */
async function comeBack(app: App) {
  // Without app.ui.exemption the next exemptionState builds a new state and reads the device; the
  // forms are there once reading has settled.
  app.ui = {}
  const ui = exemptionState(app)
  await ui.reading
  return ui
}

test('when the class gets a new version, all that was written goes on under that one', async () => {
  const app = createPage('lin')
  const [course] = app.state.workspace.courses
  const ui = await comeBack(app)
  const other = { ...emptyForm('team', applicationOwner(app), ':draft:d'), reason: 'on a draft' }
  await persistApplication(app, ui, other)
  ui.form.reason = 'begun'
  await persistApplication(app, ui)
  course!.enrollmentVersion = 2
  ui.form.reason = 'begun and finished'
  await persistApplication(app, ui)
  const reasons = async () => (await comeBack(app)).unsent.map(({ reason }) => reason)
  expect(await reasons()).toEqual(['begun and finished', 'on a draft'])
  // Both keys have moved from v1 to v2, though only one form was persisted after the change.
  // Looking under v1 again shows that the old entries were deleted.
  course!.enrollmentVersion = 1
  expect(await reasons()).toEqual([])
})

test('a file that comes after the screen was left joins what was written', async () => {
  const app = createPage('wu')
  const ui = await comeBack(app)
  ui.form.reason = 'a sprained ankle'
  await persistApplication(app, ui)
  app.ui = {}
  await choose(app)
  const { form } = await comeBack(app)
  expect(form).toMatchObject({ reason: 'a sprained ankle', proofs: [{ name: 'diagnosis.pdf' }] })
})

test("a file that comes after its student has signed out isn't there for the next one", async () => {
  const app = createPage('')
  app.state.authenticated = false
  await choose(app)
  expect(exemptionState(app).form.proofs).toEqual([])
})

test("what was sent as another type than its draft isn't offered again", async () => {
  const words = { organization: 'Chess', reason: 'every Friday', mediaIds: ['m'] }
  // The form is a club application at the place of a team draft. sentAs passes over the draft and
  // finds s, with the same type, words and media ids, so takeUpForms forgets the form.
  const draft = { id: 'd', type: 'team', serverStatus: 'DRAFT', mediaIds: [] } as never
  const app = createPage('su', [draft, { id: 's', type: 'club', serverStatus: 'SUBMITTED', ...words }])
  const form = { ...emptyForm('club', applicationOwner(app), placeOf(draft)), ...words }
  form.proofs = [{ id: 'p', name: 'card.pdf', size: 3, mediaId: 'm' }]
  await persistApplication(app, await comeBack(app), form)
  expect((await comeBack(app)).unsent).toEqual([])
})

test('what was written on a draft after it had been sent elsewhere is a new application', async () => {
  const draft = {
    id: 'd',
    type: 'team',
    serverStatus: 'DRAFT',
    mediaIds: [],
  } as Partial<ExemptionApplicationView>
  const app = createPage('he', [draft])
  const place = placeOf(draft as ExemptionApplicationView)
  const form = { ...emptyForm('team', applicationOwner(app), place), reason: 'more than was sent' }
  await persistApplication(app, await comeBack(app), form)
  const ui = await comeBack(app)
  expect(ui.form.reason).toBe('')
  app.state.workspace.exemptions = [] // while another one is sent, drafts of an earlier class aren't among them
  expect(newForm(app, ui).reason).toBe('')
  app.state.workspace.exemptions = [draft as ExemptionApplicationView]
  // This object is in the workspace, so d itself now counts as sent: its place is no longer the
  // form's, and newForm takes the form up.
  draft.serverStatus = 'SUBMITTED'
  expect((await comeBack(app)).form.reason).toBe('more than was sent')
})
