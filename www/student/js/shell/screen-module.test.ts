import { expect, test, vi } from 'vitest'
import { html, type Markup } from '../markup'
import type { App } from './contract'
import { createScreenModule } from './screen-module'

/**
 * screenKey reads the key at each call, so a test moves to another screen by assigning app.key.
 */
function pageOf(key: string) {
  const app = { actions: {}, state: { workspace: {}, authenticated: true }, key, render: vi.fn() }
  return Object.assign(app, { screenKey: () => app.key }) as unknown as App & { key: string }
}
/**
 * A timer runs after the pending promise callbacks, so the mocked load and all that hangs on it
 * are done by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

test('a screen is fetched once, brings its actions, and is drawn if it is still the one on show', async () => {
  const load = vi.fn(async () => ({ actions: { 'x.y': () => {} }, draw: () => html`here` }))
  const prepare = vi.fn()
  const screen = createScreenModule({ load, prepare, actions: (module) => module.actions })
  const app = pageOf('tab-profile')

  expect(String(screen.render(app, (module) => module.draw()))).toContain('正在加载')
  screen.render(app, (module) => module.draw())
  // Leaving before the fetch ends means the late answer must not redraw the other tab.
  app.key = 'tab-courses'
  await settled()
  expect(app.render).not.toHaveBeenCalled()
  expect([load.mock.calls.length, prepare.mock.calls.length]).toEqual([1, 1])
  expect(Object.keys(app.actions)).toContain('x.y')
  expect(String(screen.render(app, (module) => module.draw()))).toBe('here')
})

test('a screen that could not be fetched offers to load the page again, and isn’t fetched twice', async () => {
  const load = vi.fn(async (): Promise<{ draw(): Markup }> => Promise.reject(new Error('offline')))
  const screen = createScreenModule({ load })
  const app = pageOf('tab-profile')
  screen.render(app, (module) => module.draw())
  await settled()
  expect(app.render).toHaveBeenCalledOnce()
  expect(String(screen.render(app, (module) => module.draw()))).toContain('root.reloadScreen')
  await expect(screen.ready(app)).rejects.toThrow()
  expect(load).toHaveBeenCalledOnce()
})
