// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { createBootConfig } from './boot-config'
import { bootEntryPage } from './boot-entry-page'
import { homePhoto } from './entry-frame'
import { renderEntryFrameHtml } from './entry-markup'

/**
 * app.css stands both among the app's sheets and among those of '/v2', so that a test can see the
 * two joined into one hint.
 */
const config = createBootConfig({
  intro: '<h1>让校园生活</h1>',
  appStyles: ['/assets/app.css'],
  fonts: ['/assets/fonts.css'],
  modules: { '/v2': ['/assets/home.js'] },
  styles: { '/v2': ['/assets/home.css', '/assets/app.css'] },
  staff: { modules: ['/assets/staff.js'], styles: ['/assets/staff.css'] },
})
const { happyDOM } = window as unknown as {
  happyDOM: { setURL(url: string): void; settings: { handleDisabledFileLoadingAsSuccess: boolean } }
}
happyDOM.settings.handleDisabledFileLoadingAsSuccess = true // style sheets needn't come here

/** Opens the entry page; gives its root and the paths that it asked the backend for. */
function open(address: string) {
  // Filled when fetch is called, not when it answers, so a test may read it straight after open.
  const asked: string[] = []
  vi.stubGlobal('fetch', async (path: string) => {
    asked.push(path)
    return Response.json({ account: { id: 'wen', roles: ['student'] } })
  })
  happyDOM.setURL(new URL(address, 'http://localhost').href)
  // Links left by an earlier visit would be counted among the hints and would keep a module from
  // being hinted again.
  document.head.innerHTML = ''
  document.body.innerHTML = '<div id="root"></div>'
  bootEntryPage(config)
  // Styles, modules and fonts are asked for in timers without delay; this runs them and leaves the
  // 60-second limit of the early reads alone.
  vi.advanceTimersByTime(0)
  return { root: document.getElementById('root')!, asked }
}
const hints = () => [...document.head.querySelectorAll('link')].map((link) => link.getAttribute('href'))

// Stored preferences would otherwise reach the next test. The fake timers replace Date too, which
// the test of the hour relies on.
beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers()
})

test.each([
  '/v2',
  '/v2/activities/42',
  '/v2/community',
  '/v2/me',
  '/v2/teacher/x',
  '/v2/admin/verifications',
])('the page and the app draw %s alike, in both languages', (path) => {
  for (const language of ['zh', 'en'] as const) {
    localStorage.setItem('quelmaris.device-preferences.v1', JSON.stringify({ language }))
    const drawn = document.createElement('div')
    const { root } = open(path)
    // The expected markup goes through an element as well, so both sides are compared as the
    // parser writes them out again.
    drawn.innerHTML = renderEntryFrameHtml(path, { language, ...homePhoto })
    expect(root.innerHTML).toBe(drawn.innerHTML)
  }
})

test.each([
  [{ theme: 'dark' }, undefined, 'dark'],
  [{ theme: 'light' }, true, 'light'],
  [{ theme: 'system' }, true, 'dark'],
  [{}, false, 'light'],
])('stored %j in a phone whose system is dark: %s', (stored, systemDark, theme) => {
  // The first row leaves this undefined, so the media query is asked instead, yet the stored
  // 'dark' decides. In the last row nothing is stored and the phone's false gives 'light'.
  window.__androidSystemDark = systemDark
  localStorage.setItem('quelmaris.device-preferences.v1', JSON.stringify(stored))
  open('/v2')
  expect(document.documentElement.dataset.uiTheme).toBe(theme)
  window.__androidSystemDark = undefined
})

// Student pages that draw from the workspace ask for two things, other signed-in pages for the
// identity alone, and public pages, the introduction and the console for nothing. The last row
// shows a portal host whose short path counts like '/v2/campus'.
test.each([
  ['/v2', ['/api/auth/me', '/api/workspace?scope=app']],
  ['/v2/messages', ['/api/auth/me']],
  ['/v2/community', ['/api/auth/me']],
  ['/v2/teacher/coffee', ['/api/auth/me']],
  ['/v2/login', []],
  ['/workspace/home', []],
  ['/intro', []],
  ['https://student.quelmaris.example/campus', ['/api/auth/me', '/api/workspace?scope=app']],
])('%s asks early for %j', (address, expected) => expect(open(address).asked).toEqual(expected))

test('every file is hinted once', () => {
  open('/v2')
  expect(hints().filter((href) => href === '/assets/app.css')).toHaveLength(1)
  expect(hints()).toEqual(expect.arrayContaining(['/assets/home.js', '/assets/home.css']))
  // The home page leaves the fonts to the app; the teacher's page below does ask for them.
  expect(hints()).not.toContain('/assets/fonts.css')
  open('/v2/teacher/coffee')
  expect(hints()).toEqual(
    expect.arrayContaining(['/assets/staff.js', '/assets/staff.css', '/assets/fonts.css']),
  )
})

test('on a portal host the links leave the base out', () => {
  const { root } = open('https://admin.quelmaris.example/accounts')
  const links = [...root.querySelectorAll('.entry-nav a')]
  expect(links.map((link) => link.getAttribute('href'))).toEqual([
    '/',
    '/accounts',
    '/mail-activities',
    '/moderation',
  ])
  // The current link is found by its full route, even though its address has been shortened to
  // '/accounts'.
  expect(links.findIndex((link) => link.getAttribute('aria-current'))).toBe(1)
})

test('the sign-in page gets the photograph of the hour', () => {
  // In Shanghai these are 05:59, 06:00 and 18:00: the last minute of night, the first of day and
  // the first of night again.
  for (const [time, night] of [
    ['2026-03-01T21:59:00Z', true],
    ['2026-03-01T22:00:00Z', false],
    ['2026-03-02T10:00:00Z', true],
  ] as const) {
    vi.setSystemTime(time)
    open('/v2/login')
    expect(hints().some((href) => href?.includes('campus-night'))).toBe(night)
  }
})

test('only a first visit to the sign-in page begins with its scene, in the right language', () => {
  const headline = (address: string) => open(address).root.querySelector('h1')?.textContent
  localStorage.setItem('quelmaris.device-preferences.v1', '{"language":"en"}')
  // Answers yes to every media query, so the screen counts as narrow.
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  expect(headline('/v2/login')).toBe('A familiar place,new encounters every day.')
  // A query in the address leaves the root empty, so there is no headline to find; the admin host
  // below never gets the scene.
  expect(headline('/v2/login?schoolRequired=1')).toBeUndefined()
  expect(headline('https://admin.quelmaris.example/login')).toBeUndefined()
})

test('a phone reads the introduction’s first words at once, unless it wants a section further down', () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  expect(open('/').root.innerHTML).toBe(config.intro)
  // With a hash the root stays empty, and the app draws the section itself.
  expect(open('/intro#questions').root.innerHTML).toBe('')
})
