import { useEffect, useLayoutEffect } from 'react'
import { Navigate, useLocation } from 'react-router'
import { showFrameColour } from '../looks/frame-colour'
import { useDevicePreferences } from '../looks/use-device-preferences'
import { isBelow } from '../moving/portal'
import { LocalStateProvider } from '../people/local-state-provider'
import { Screen } from '../shell/app-routes'
import { RootSwitch } from '../shell/root-switch'
import { RouteBoundary } from './route-boundary'

/** Divides the site between the introduction, the workspace console and the app. */
export function TopRouter() {
  const { pathname, hash } = useLocation()
  if (pathname === '/' && hash.startsWith('#map=')) return <ToCampusMap place={hash} />
  if (pathname === '/' || pathname === '/intro') {
    return (
      <RouteBoundary>
        <Screen name="ProductPage" title="澜汀舍" />
      </RouteBoundary>
    )
  }
  if (isBelow(pathname, '/workspace')) return <Workspace />
  return isBelow(pathname, '/v2') ? <AppRoot /> : <Navigate replace to="/workspace" />
}

/** Links to a spot on the campus lead to the site's root, but the map is a page of its own. */
function ToCampusMap({ place }: { place: string }) {
  useEffect(() => location.replace(`/campus-map/viewer/${place}`), [place])
  return null
}

function Workspace() {
  useDocumentLooks()
  return (
    <RouteBoundary>
      <Screen name="ConnectedApp" title="工作台" />
    </RouteBoundary>
  )
}

function AppRoot() {
  useDocumentLooks()
  return (
    <LocalStateProvider>
      <RouteBoundary>
        <RootSwitch />
      </RouteBoundary>
    </LocalStateProvider>
  )
}

/** The document wears what the person chose. */
function useDocumentLooks() {
  const { language, theme, reducedMotion, preferences } = useDevicePreferences()
  const { textSize } = preferences

  useLayoutEffect(() => {
    const root = document.documentElement
    root.lang = language === 'en' ? 'en' : 'zh-CN'
    root.dataset.uiTheme = theme
    root.dataset.uiText = textSize
    root.dataset.uiMotion = reducedMotion ? 'reduce' : 'normal'
    root.style.colorScheme = theme
  }, [language, theme, textSize, reducedMotion])

  // With the next picture, which needs the styles anyway.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the page's colour belongs to the theme
  useEffect(() => {
    const frame = requestAnimationFrame(showFrameColour)
    return () => cancelAnimationFrame(frame)
  }, [theme])
}

export function LanguageErrorBanner() {
  const { languageError } = useDevicePreferences()
  if (!languageError) return null
  return (
    <div className="language-failure ui-banner" data-tone="bad" role="alert">
      <span>语言资源加载失败，请重试。</span>
      <button type="button" onClick={() => location.reload()}>
        {/* stays Chinese: said in both languages */}
        重新加载 / Reload
      </button>
    </div>
  )
}
