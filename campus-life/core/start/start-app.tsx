import { startTransition } from 'react'
import { createRoot } from 'react-dom/client'
import { appWorkspaceStore, listCache, mainStore } from '../data/app-stores'
import { keepFocus } from '../layers/keep-focus'
import { ignoreSecondPresses } from '../layers/second-press'
import { notePresses } from '../looks/answers'
import { applyLanguage } from '../looks/preference-store'
import { NavigationRouter } from '../moving/navigation-router'
import { createNavigationStack } from '../moving/navigation-stack'
import { currentPortal } from '../moving/portal'
import { loadPictureTransitions } from '../moving/shared-transition'
import { roleOfPath } from '../shell/portal-role'
import { preloadRoute } from '../shell/preload-route'
import { loginPortal } from '../shell/root-switch'
import { offerScreens, type Screens, screenOf } from '../shell/screens'
import { firstList, firstPath, keepFirstList } from './first-reads'
import { deferPublicFonts, keepEnterForWords, preloadHomePhoto, reloadPicturesOnline } from './page-start'
import { installPerformanceMonitor } from './performance-monitor'
import { idlePrefetch } from './prefetch'
import { showStartFailure } from './start-failure'
import { LanguageErrorBanner, TopRouter } from './top-router'
import { within } from './within'

export type { Screens }

/** Draws the app over the entry page's frame, once it can look right from its first moment. */
export async function startApp(screens: Screens) {
  offerScreens(screens)
  const root = document.getElementById('root')!
  const content = Promise.all([preloadFirstScreen(), readFirstData()])
  preloadHomePhoto()
  deferPublicFonts()
  try {
    // What comes in time is drawn at once, instead of a second frame that waits for it.
    await Promise.all([applyLanguage(), within(300, content)])
  } catch {
    return showStartFailure()
  }
  installPerformanceMonitor()
  keepEnterForWords()
  keepFocus()
  ignoreSecondPresses()
  notePresses()
  reloadPicturesOnline()
  idlePrefetch(loadPictureTransitions)
  // As a transition, React draws in pieces and lets a finger come between.
  startTransition(() =>
    createRoot(root).render(
      <NavigationRouter stack={createNavigationStack()}>
        <TopRouter />
        <LanguageErrorBanner />
      </NavigationRouter>,
    ),
  )
}

/** Fetches the page that was asked for. */
function preloadFirstScreen() {
  const path = firstPath()
  if (path !== '/v2/login') return preloadRoute(path)
  return screenOf(loginPortal(currentPortal(), undefined) ? 'StaffLogin' : 'V2Auth')?.preload()
}

/** What the first drawing needs, on pages where the entry page has begun to ask for it. */
async function readFirstData() {
  if (!window.__quelmarisEarlyReads) return
  const { account, homeAccess, accountNameRequired, schoolAccountRequired } = await mainStore.session.read()
  if (accountNameRequired || schoolAccountRequired) return // they come before anything of the app
  if (!account?.roles.includes('student') || roleOfPath(firstPath()) !== 'student') return
  const list = homeAccess?.restricted === false && firstList()
  await Promise.all([
    appWorkspaceStore.workspace.read(),
    list && listCache.read(list).then((answer) => keepFirstList(list, answer)),
  ])
}
