/*
 * Fetches groups of sub-screens on demand and draws a placeholder until their script is there. The
 * first render starts the load; when it settles, the module's actions are added to the app and the
 * page is drawn again, this time by the module's own renderer. Each group keeps its own load
 * state, so a failure in one leaves the other usable.
 */
import { tx } from '../i18n'
import { icon } from '../icons'
import { html, type Markup } from '../markup'
import type { ActionTable, App, BackInterceptor, SubScreenName, SubScreenParams } from './contract'

type Renderer = (app: App, params: SubScreenParams) => Markup | ''

interface Family<Module> {
  load(): Promise<Module>
  reloadAction: string
  screens: Partial<Record<SubScreenName, (module: Module) => Renderer>>
  actions(module: Module): ActionTable
  backInterceptor?(module: Module): BackInterceptor
}

/** Sub-screens that share one script, fetched when the first of them opens. */
export function createDeferredScreens<Module>(family: Family<Module>) {
  let module: Module | undefined
  let loading = false
  // A failure is final for the life of the page: start returns early from then on, so repeated
  // renders don't fetch again. The way out is the reload button of the placeholder.
  let failed = false
  const installed = new WeakSet<App>()

  const isOpen = ({ state }: App) =>
    state.authenticated && state.subScreen !== null && state.subScreen in family.screens

  // Called after the load and on every render, since the module may have been loaded through
  // another app object. The set keeps the back interceptor from being registered again with each
  // drawing.
  function install(app: App) {
    if (!module || installed.has(app)) return
    installed.add(app)
    Object.assign(app.actions, family.actions(module))
    const interceptor = family.backInterceptor?.(module)
    if (interceptor) app.registerBackInterceptor(interceptor)
  }

  async function start(app: App) {
    if (loading || failed) return
    loading = true
    try {
      module = await family.load()
    } catch {
      failed = true
    }
    loading = false
    install(app)
    // The student may have left during the load. The actions are installed regardless, but the
    // page is redrawn only if a screen of this family is still open.
    if (isOpen(app)) app.render()
  }

  function render(app: App) {
    install(app)
    const { subScreen, subParams } = app.state
    if (module) return (subScreen && family.screens[subScreen]?.(module)(app, subParams)) || ''
    // The placeholder's button needs its action before the module can supply any, so it is
    // registered here, ahead of a possible failure.
    app.actions[family.reloadAction] = () => location.reload()
    void start(app)
    return placeholder(failed, family.reloadAction)
  }

  return { render }
}

function placeholder(failed: boolean, reloadAction: string) {
  const state = failed
    ? html`<div class="screen-failed">
        <p role="alert">${tx(
          '页面加载失败。可返回继续操作，或重新加载页面。',
          'Page could not load. Go back to continue, or reload the page.',
        )}</p>
        <button type="button" class="primary-btn" data-action="${reloadAction}">${tx('重新加载页面', 'Reload page')}</button>
      </div>`
    : html`<p class="screen-loading" role="status">${tx('正在加载…', 'Loading…')}</p>`
  return html`<div class="service-page" data-scroll-key="loading">
    <button type="button" class="text-btn back-btn" data-action="root.back">${icon('chevron-left', 20)}${tx('返回', 'Back')}</button>
    ${state}
  </div>`
}

export const supportScreens = createDeferredScreens({
  load: () => import('../screens/support'),
  reloadAction: 'root.retrySupport',
  screens: {
    help: (module) => module.renderHelpCenter,
    feedback: (module) => module.renderFeedback,
    about: (module) => module.renderAbout,
    changelog: (module) => module.renderChangelog,
  },
  actions: (module) => module.supportActions,
  backInterceptor: (module) => module.feedbackBackInterceptor,
})

export const serviceScreens = createDeferredScreens({
  load: () => import('../screens/services'),
  reloadAction: 'root.retryServices',
  screens: {
    endurance: (module) => module.renderEnduranceScoring,
    exemption: (module) => module.renderExemption,
  },
  actions: (module) => module.servicesActions,
  backInterceptor: (module) => module.servicesBackInterceptor,
})
