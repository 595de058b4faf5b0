/*
 * Paints a first frame into the root before the app runs, and starts its downloads and first
 * requests early. bootEntryPage turns the address into an app path, from which it picks the
 * introduction, the sign-in scene or a signed-in frame. Painting and requests happen at once,
 * while hints for styles, modules and fonts follow in timers. The requests are left on
 * window.__quelmarisEarlyReads and the moment of painting on window.__quelmarisEntryPaint, for
 * later code to pick up.
 */
import type { EarlyReads } from '../data/early-reads'
import { OWN_PROFILE_PATH } from '../data/own-profile-path'
import { readEarly } from '../data/read-early'
import { EPOCH_KEY, readEpoch } from '../data/session-epoch'
import { DEVICE_PREFERENCES_KEY } from '../looks/device-preferences'
import { currentPortal, PORTAL_BASES, toAppPath } from '../moving/portal'
import type { UiLanguage } from '../words/language'
import { addLink } from './add-link'
import { renderLoginFrameHtml } from './login-frame'
import { isLoginNight, type LOGIN_PERIOD } from './login-period'
import { entryRouteKey, shapesKey } from './route-titles'
import { showStartFailure } from './start-failure'

type Bilingual = Record<UiLanguage, string>

interface Photo {
  url: string
  srcset: string
}

/** Written into the entry page when it is built; file names in it carry content hashes. */
export interface BootConfig {
  /** The introduction's frame. */
  intro: string
  /**
   * Needs '/v2', '/v2/unknown', '/v2/teacher' and '/v2/admin', the four kinds that paintFrame can
   * choose.
   */
  frames: Record<string, Bilingual>
  titles: Record<string, Bilingual>
  skeletons: Record<string, string>
  /** By exact path. */
  modules: Record<string, string[]>
  styles: Record<string, string[]>
  staff: { modules: string[]; styles: string[] }
  /** What every page of the app wears. */
  appStyles: string[]
  fonts: string[]
  photo: Photo & { sizes: string; type: string }
  loginPeriod: typeof LOGIN_PERIOD
  loginPhoto: Photo
  loginNightPhoto: Photo
}

declare global {
  interface Window {
    __quelmarisEntryPaint?: Promise<void>
  }
}

const publicPage = /^\/v2\/(login|register|forgot-password|identity|privacy|terms|welcome)(\/|$)/
/**
 * Matches whole segments: '/v2/campus/explore' and '/v2' itself read the workspace, '/v2/messages'
 * doesn't.
 */
const readsWorkspace =
  /^\/v2(\/(me|campus|activities|partners|organizations|alumni|coffee|ai|settings)(\/|$)|$)/
const workspacePath = '/api/workspace?scope=app'

function wearStyles() {
  // Takes every style preload in the document, so the adapter's sheet and the fonts are worn too
  // if their links are there by now.
  for (const link of document.querySelectorAll<HTMLLinkElement>('link[rel=preload][as=style]')) {
    link.rel = 'stylesheet'
  }
}

/** Sheets load beside everything else and are worn together: for each alone, the page would be laid out anew. */
function addStyles(sheets: string[]) {
  // A set, because a sheet may be listed both for the app and for the page; twice in the list
  // still means one link.
  const coming = new Set(sheets)
  for (const href of [...coming]) {
    const link = addLink({ rel: 'preload', as: 'style', fetchpriority: 'high', 'data-app-style': '', href })
    link.onload = () => {
      // Turning the preload into a stylesheet fires load once more; without this the handler would
      // run again.
      link.onload = null
      coming.delete(href)
      if (coming.size === 0) wearStyles()
    }
    // A sheet that fails stays in the set, so wearStyles isn't called from here; the mark shows
    // which one it was.
    link.onerror = () => link.setAttribute('data-failed', '1')
  }
}

function addModule(href: string) {
  if (document.querySelector(`link[rel=modulepreload][href="${href}"]`)) return
  addLink({ rel: 'modulepreload', crossorigin: '', fetchpriority: 'high', href })
}

const preloadPhoto = (
  type: string,
  { url, srcset }: Photo,
  sizes: string,
  mark: Record<string, string> = {},
) =>
  addLink({
    rel: 'preload',
    as: 'image',
    type,
    href: url,
    imagesrcset: srcset,
    imagesizes: sizes,
    fetchpriority: 'high',
    ...mark,
  })

function appearance(): { language: UiLanguage; theme: 'light' | 'dark' } {
  try {
    // The second fallback is for a stored 'null', which parses without error but has no fields to
    // read.
    const stored = JSON.parse(localStorage.getItem(DEVICE_PREFERENCES_KEY) ?? '{}') ?? {}
    // A false from the phone is an answer and stands; the media query is asked only when the phone
    // has said nothing.
    const systemDark = window.__androidSystemDark ?? matchMedia('(prefers-color-scheme:dark)').matches
    // A stored choice wins over the browser: 'zh' stays Chinese under 'en-GB', while with nothing
    // stored 'en-GB' gives English.
    const english = stored.language === 'en' || (stored.language !== 'zh' && /^en/i.test(navigator.language))
    const dark = stored.theme === 'dark' || (stored.theme !== 'light' && systemDark)
    return { language: english ? 'en' : 'zh', theme: dark ? 'dark' : 'light' }
  } catch {
    return { language: 'zh', theme: 'light' }
  }
}

/** Runs in the entry page before any other script: the first frame, and the first questions to the backend. */
export function bootEntryPage(config: BootConfig) {
  // A script's load error doesn't bubble, so window hears of it only while capturing.
  addEventListener('error', reportLostScript, true)
  const portal = currentPortal()
  const isConsole = /^\/workspace(\/|$)/.test(location.pathname)
  // Console paths stay as they are; others are brought to the '/v2' form that all checks below
  // expect, whichever host they came from.
  const path = isConsole ? location.pathname : toAppPath(location.pathname, portal)
  const role = /^\/v2\/(admin|teacher)/.exec(path)?.[1] as 'admin' | 'teacher' | undefined
  const needsSession = path.startsWith('/v2') && !publicPage.test(path)

  if (path === '/' || path === '/intro') paintIntro(config)
  if (path === '/v2/login' && portal !== 'teacher' && portal !== 'admin') paintLogin(config)
  if (needsSession) {
    const { language, theme } = appearance()
    document.documentElement.dataset.uiTheme = theme
    paintFrame(config, path, role, language)
    startReads(path, !role)
  }
  // In tasks of their own, so that a finger may come between. They still come before the app, which waits for a timer, too.
  const page = path === '/' ? '/intro' : path
  setTimeout(() => askForStyles(config, page, !!role))
  setTimeout(() => {
    askForModules(config, page, !!role)
    if (needsSession && path !== '/v2') askForFonts(config)
  })
}

function askForStyles({ appStyles, styles, staff, photo }: BootConfig, path: string, isStaff: boolean) {
  addStyles([...appStyles, ...(styles[path] ?? []), ...(isStaff ? staff.styles : [])])
  addLink({ rel: 'preload', as: 'style', href: '/android-adapter.css' })
  // A photo already hinted in the document isn't asked for twice.
  if (path === '/v2' && !document.querySelector('[data-home-photo]')) {
    preloadPhoto(photo.type, photo, photo.sizes, { 'data-home-photo': '' })
  }
}

function askForModules({ modules, staff }: BootConfig, path: string, isStaff: boolean) {
  for (const href of [...(modules[path] ?? []), ...(isStaff ? staff.modules : [])]) addModule(href)
}

/** They are worn with the app's own sheets; a start never waits for them. */
function askForFonts({ fonts }: BootConfig) {
  for (const href of fonts) {
    addLink({ rel: 'preload', as: 'style', fetchpriority: 'low', 'data-public-font': '', href })
  }
}

/** The introduction has a light of its own, so nothing bright may come before it. A phone reads its words at once. */
function paintIntro({ intro }: BootConfig) {
  const ground = '#10211c'
  const { dataset, style } = document.documentElement
  dataset.uiTheme = 'dark'
  style.setProperty('--page', ground)
  style.background = ground
  document.querySelector('meta[name="theme-color"]')?.setAttribute('content', ground)
  const root = document.getElementById('root')
  if (!root || location.hash || !matchMedia('(max-width: 740px)').matches) return
  root.innerHTML = intro
  notePaint()
}

/** Without its first script the app can't say itself that it doesn't come. */
function reportLostScript({ target }: Event) {
  // Capturing also brings errors of images, sheets and running code; only a module script that
  // didn't load counts.
  if (target instanceof HTMLScriptElement && target.type === 'module') showStartFailure()
}

/** A phone that comes here first sees the scene at once; other visits may begin with a notice or an open card. */
function paintLogin({ loginPeriod, loginPhoto, loginNightPhoto }: BootConfig) {
  const night = isLoginNight(Date.now(), loginPeriod)
  const photo = night ? loginNightPhoto : loginPhoto
  // The same sizes go to the hint and to the frame, so that the browser picks the same file for
  // both and needn't load a second one.
  const sizes = `(max-width: 850px) ${night ? '100vw, 100vh' : '178vh, 100vw'}`
  preloadPhoto('image/webp', photo, sizes)
  const root = document.getElementById('root')
  if (!root || location.search || history.state || !matchMedia('(max-width: 850px)').matches) return
  const { language, theme } = appearance()
  document.documentElement.dataset.uiTheme = theme
  root.innerHTML = renderLoginFrameHtml(photo, sizes, night, language)
  notePaint()
}

function notePaint() {
  // The first callback still runs before its frame is drawn; by the second, the new markup has had
  // a frame to appear in.
  window.__quelmarisEntryPaint = new Promise((resolve) =>
    requestAnimationFrame(() => requestAnimationFrame(() => resolve())),
  )
}

function paintFrame(
  { frames, titles, skeletons }: BootConfig,
  path: string,
  role: 'admin' | 'teacher' | undefined,
  language: UiLanguage,
) {
  const root = document.getElementById('root')
  if (!root) return
  // '/v2/teacher/x' takes the teacher's frame, and '/v2/activities/42' the one for '/v2/unknown'.
  const kind = path === '/v2' ? path : `/v2/${role ?? 'unknown'}`
  // The key has to be one of the titles: the lookups below don't check, and a missing entry would
  // throw.
  const key = entryRouteKey(path, titles)
  root.innerHTML = frames[kind]![language]
  root.querySelector<HTMLElement>('[data-entry-frame]')!.dataset.entryFrame = key
  root.querySelector('.entry-heading h1')!.textContent = titles[key]![language]
  root.querySelector('.entry-route-skeleton')!.innerHTML = skeletons[shapesKey(key, location.search)]!

  const portal = currentPortal()
  for (const link of root.querySelectorAll<HTMLElement>('[data-entry-route]')) {
    const target = link.dataset.entryRoute!
    if (target === key) link.setAttribute('aria-current', 'page')
    else link.removeAttribute('aria-current')
    const base = portal && PORTAL_BASES[portal]
    // On the admin host '/v2/admin/accounts' becomes '/accounts' and the base itself '/'. The
    // slash in the comparison keeps a route that merely begins with the same letters whole.
    if (base && (target === base || target.startsWith(`${base}/`))) {
      link.setAttribute('href', target.slice(base.length) || '/')
    }
  }
  notePaint()
}

function startReads(path: string, isStudent: boolean) {
  const controller = new AbortController()
  // Reads that nobody has taken over within a minute are given up; detach stops this timer.
  const timer = setTimeout(() => controller.abort(), 60_000)
  // Storage events come from other tabs. A changed epoch means the session may have changed there,
  // so answers asked for under the old one are aborted and withdrawn, unless newer reads already
  // hold the place.
  const noteOtherTab = ({ key }: StorageEvent) => {
    if (key !== EPOCH_KEY) return
    controller.abort()
    reads.detach?.()
    if (window.__quelmarisEarlyReads === reads) delete window.__quelmarisEarlyReads
  }
  const reads: EarlyReads = {
    startedAt: Date.now(),
    epoch: readEpoch(),
    controller,
    workspacePath,
    profileExpected: path === '/v2/me',
    detach() {
      clearTimeout(timer)
      removeEventListener('storage', noteOtherTab)
    },
  }
  // Stands before the requests, because the profile is only asked for while these reads are still
  // the ones on window.
  window.__quelmarisEarlyReads = reads
  addEventListener('storage', noteOtherTab)

  reads.identity = readEarly('/api/auth/me', controller).then(async (response) => {
    if (!response.ok || !isStudent || !reads.profileExpected) return response
    // A body can be read once; the clone is used up here and the response goes on unread. If it
    // isn't JSON, the empty object leads to no profile request.
    const { account } = await response
      .clone()
      .json()
      .catch(() => ({}))
    const current = !controller.signal.aborted && window.__quelmarisEarlyReads === reads
    if (account?.roles?.includes('student') && current) {
      reads.accountId = account.id
      reads.profile = readEarly(OWN_PROFILE_PATH, controller)
    }
    return response
  })
  // Keeps a failure from being reported as unhandled before somebody awaits it; whoever awaits
  // reads.identity later still gets the rejection.
  reads.identity.catch(() => {})
  if (isStudent && readsWorkspace.test(path)) {
    // Goes out beside the identity request without waiting for its answer.
    reads.workspace = readEarly(workspacePath, controller, path === '/v2/me' ? 'low' : 'high')
  }
}
