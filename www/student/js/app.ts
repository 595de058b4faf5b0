import { createAccount } from './shell/account'
import { createConnection } from './shell/connection'
import type { App } from './shell/contract'
import { readPageSwitches } from './shell/deployment'
import { createDisplay } from './shell/display'
import { createNavigation } from './shell/navigation'
import { createNotices } from './shell/notices'
import { createRenderer } from './shell/render'
import { createScreens } from './shell/screens'
import { start } from './shell/start'
import { initialState } from './shell/state'
import { BUILD, localStore } from './store'

export { revokeTransientBlobUrls } from './shell/blob-urls'
export { qaSystemModeOverride, shouldQuerySystemMode } from './shell/deployment'

function createApp(): App {
  const page = readPageSwitches()
  const app = {
    BUILD,
    page,
    state: initialState(page),
    ui: {},
    actions: {},
    navDirection: 'forward',
    scrollPositions: new Map(),
    lastScreenKey: '',
    overlay: localStore.getOverlay(),
    _viewport: null,
    _backInterceptors: [],
    _afterRenderHooks: [],
    workspaceGeneration: 0,
    inviteLinkConsumed: false,
    checkinDisclosures: new Map(),
    start: (viewport) => start(app, viewport),
  } as Partial<App> as App

  return Object.assign(
    app,
    createScreens(app),
    createRenderer(app),
    createNavigation(app),
    createAccount(app),
    createNotices(app),
    createConnection(app),
    createDisplay(app),
  )
}

export const app = createApp()

const viewport = globalThis.document?.getElementById('app-viewport')
if (viewport) app.start(viewport)
