import 'fake-indexeddb/auto'
import { expect, test } from 'vitest'
import type { App } from '../shell/contract'
import { buildLocalPreviewWorkspace } from '../shell/preview-workspace'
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
