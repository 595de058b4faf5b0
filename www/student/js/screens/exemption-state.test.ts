import 'fake-indexeddb/auto'
import { expect, test } from 'vitest'
import type { App } from '../shell/contract'
import { buildLocalPreviewWorkspace } from '../shell/preview-workspace'
import { exemptionDocumentActions } from './exemption-documents'
import { exemptionState, persistApplication } from './exemption-state'

function createPage(localOwnerId: string) {
  const workspace = buildLocalPreviewWorkspace()
  workspace.student.localOwnerId = localOwnerId
  return { state: { workspace }, ui: {}, render() {} } as unknown as App
}

/** What a student finds who leaves the screen and comes back. */
async function comeBack(app: App) {
  app.ui = {}
  const ui = exemptionState(app)
  await ui.reading
  return ui
}

test('what is written after the class got a new version is there on the next visit', async () => {
  const app = createPage('lin')
  const ui = await comeBack(app)
  ui.form.reason = 'begun'
  await persistApplication(app, ui)
  app.state.workspace.courses[0]!.enrollmentVersion = 2
  ui.form.reason = 'begun and finished'
  await persistApplication(app, ui)
  expect((await comeBack(app)).form.reason).toBe('begun and finished')
})

test('a file that comes after the screen was left joins what was written', async () => {
  const app = createPage('wu')
  const ui = await comeBack(app)
  ui.form.reason = 'a sprained ankle'
  await persistApplication(app, ui)
  app.ui = {}
  const input = { files: [new File(['%PDF-1.7'], 'diagnosis.pdf')] }
  await exemptionDocumentActions['exemption.photosPicked']!(app, input as never, new Event('change'))
  const { form } = await comeBack(app)
  expect(form).toMatchObject({ reason: 'a sprained ankle', proofs: [{ name: 'diagnosis.pdf' }] })
})
