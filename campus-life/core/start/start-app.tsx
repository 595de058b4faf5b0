import { createRoot } from 'react-dom/client'
import { keepFocus } from '../layers/keep-focus'
import { ignoreSecondPresses } from '../layers/second-press'
import { notePresses } from '../looks/answers'
import { applyLanguage } from '../looks/preference-store'
import { NavigationRouter } from '../moving/navigation-router'
import { createNavigationStack } from '../moving/navigation-stack'
import { currentPortal, toAppPath } from '../moving/portal'
import { loadPictureTransitions } from '../moving/shared-transition'
import { preloadRoute } from '../shell/preload-route'
import { loginPortal } from '../shell/root-switch'
import { offerScreens, type Screens, screenOf } from '../shell/screens'
import { deferPublicFonts, keepEnterForWords, preloadHomePhoto, waitForStyles } from './page-start'
import { installPerformanceMonitor } from './performance-monitor'
import { idlePrefetch } from './prefetch'
import { showStartFailure } from './start-failure'
import { LanguageErrorBanner, TopRouter } from './top-router'

export type { Screens }

/** Draws the app over the entry page's frame, once it can look right from its first moment. */
export async function startApp(screens: Screens) {
  offerScreens(screens)
  const root = document.getElementById('root')!
  preloadFirstScreen()
  preloadHomePhoto()
  deferPublicFonts()
  try {
    await Promise.all([waitForStyles(), applyLanguage()])
  } catch {
    return showStartFailure()
  }
  installPerformanceMonitor()
  keepEnterForWords()
  keepFocus()
  ignoreSecondPresses()
  notePresses()
  idlePrefetch(loadPictureTransitions)
  createRoot(root).render(
    <NavigationRouter stack={createNavigationStack()}>
      <TopRouter />
      <LanguageErrorBanner />
    </NavigationRouter>,
  )
}

/** Fetches the page that was asked for while the styles are still on their way. */
function preloadFirstScreen() {
  const portal = currentPortal()
  const path = toAppPath(location.pathname, portal)
  if (path !== '/v2/login') return preloadRoute(path)
  screenOf(loginPortal(portal, undefined) ? 'StaffLogin' : 'V2Auth')?.preload()
}
