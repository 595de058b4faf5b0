import { t, tx } from '../i18n'
import { html, type Markup } from '../markup'
import type { ActionTable, App } from './contract'

interface Options<Module> {
  load(): Promise<Module>
  actions?(module: Module): ActionTable
  /** Once for each workspace, before the screen first shows it; `current` tells whether that is still the one. */
  prepare?(module: Module, app: App, current: () => boolean): unknown
}

/**
 * A screen that is fetched when it is first needed. It is fetched once: after a failure the page has to be loaded
 * again, which the screen's place offers.
 */
export function createScreenModule<Module>({ load, actions, prepare: initialise }: Options<Module>) {
  let module: Module | undefined
  let loading: Promise<Module> | undefined
  let failed = false
  const installed = new WeakSet<App>()
  const prepared = new WeakMap<App, { workspace: object; done: Promise<void> }>()

  function install(app: App) {
    if (!module || installed.has(app)) return
    installed.add(app)
    Object.assign(app.actions, actions?.(module))
  }

  async function ready(app: App) {
    loading ??= load().catch((error) => {
      failed = true
      throw error
    })
    module = await loading
    install(app)
    return module
  }

  async function prepareFor(app: App, workspace: object) {
    const loaded = await ready(app)
    const current = () => app.state.workspace === workspace && app.state.authenticated
    if (app.state.workspace === workspace) await initialise?.(loaded, app, current)
  }

  function prepare(app: App) {
    const { workspace } = app.state
    const known = prepared.get(app)
    if (known?.workspace === workspace) return known.done
    const done = prepareFor(app, workspace)
    prepared.set(app, { workspace, done })
    return done
  }

  /** What the module answers once it is there, and a placeholder until then. */
  function render(app: App, draw: (module: Module) => Markup | '') {
    install(app)
    if (module) return draw(module)
    app.actions['root.reloadScreen'] = () => location.reload()
    if (failed) return failedPlaceholder(/^(prelogin|sub)-/.test(app.screenKey()))

    const key = app.screenKey()
    const show = () => {
      if (app.screenKey() === key) app.render()
    }
    prepare(app).then(show, show)
    return html`<div class="tab-page" data-scroll-key="loading"><p class="screen-loading" role="status">${tx('正在加载…', 'Loading…')}</p></div>`
  }

  return { ready, prepare, render, loaded: () => module }
}

/** A tab is left through the others. */
const failedPlaceholder = (hasWayBack: boolean) =>
  html`<div class="tab-page" data-scroll-key="loading"><div class="screen-failed">
    <p role="alert">${tx(
      '页面加载失败，可返回后重试或重新加载页面。',
      'Could not load this page. Go back or reload the page.',
    )}</p>
    <button type="button" class="primary-btn" data-action="root.reloadScreen">${tx('重新加载页面', 'Reload page')}</button>
    ${hasWayBack && html`<button type="button" class="text-btn" data-action="root.back">${t('common_back')}</button>`}
  </div></div>`
