/*
 * Turns the route table into the routes of the signed-in app. An entry that is a function becomes
 * a redirect worked out from the query; other entries draw an optional lead line and a `Screen`,
 * which finds its component by name or shows a placeholder. A path that matches no entry leads to
 * the home of the person's role.
 */
import { Link, type Location, Navigate, Route, Routes, useLocation } from 'react-router'
import { useUiLanguage } from '../looks/use-device-preferences'
import { currentPortal } from '../moving/portal'
import { useLocalState } from '../people/local-state-provider'
import { translate } from '../words/language'
import { ROLE_HOMES, roleOfPath } from './portal-role'
import { ROUTES } from './route-table'
import { type ScreenName, screenOf } from './screens'

/** A screen by its name, or a plain page that says what will stand here. */
export function Screen({ name, title, props }: { name: ScreenName; title: string; props?: object }) {
  useUiLanguage()
  const { pathname } = useLocation()
  const Found = screenOf(name)
  if (Found) return <Found {...props} />
  // The current portal decides which home is offered; the path is consulted only when there is no
  // portal.
  const home = ROLE_HOMES[currentPortal() ?? roleOfPath(pathname)]
  return (
    <section className="ui-page v2-coming">
      <header className="v2-page-heading v2-first-line">
        <h1 className="ui-title">{translate(title)}</h1>
      </header>
      <p className="ui-soft">{translate('这个页面还在准备中。')}</p>
      {pathname !== home && (
        <p>
          <Link className="ui-btn is-small" to={home}>
            {translate('去首页看看')}
          </Link>
        </p>
      )}
    </section>
  )
}

function Lead({ text }: { text: string }) {
  useUiLanguage()
  return <p className="v2-route-lead v2-first-line ui-title ui-hint">{translate(text)}</p>
}

function RedirectTo({ target }: { target: (query: URLSearchParams) => string }) {
  const { search } = useLocation()
  // The old query reaches the new address only as far as `target` puts it there. Replacing the
  // history entry keeps Back from landing on the redirect again.
  return <Navigate replace to={target(new URLSearchParams(search))} />
}

/** Every page of the signed-in app. It always gets its location: without one now and then, React builds it anew. */
export function AppRoutes({ location }: { location: Partial<Location> }) {
  const { role } = useLocalState().state
  const { pathname = '' } = location
  // A path that is itself a key needs only its own route and the catch-all. One that fits a
  // pattern with parameters isn't a key, so the whole table is matched. Static paths outrank
  // patterns in the router, so the shortcut picks the same page.
  const exact = ROUTES[pathname] // to weigh all of them takes a phone a while
  return (
    <Routes location={location}>
      {Object.entries(exact ? { [pathname]: exact } : ROUTES).map(([path, route]) => (
        <Route
          key={path}
          path={path}
          element={
            typeof route === 'function' ? (
              <RedirectTo target={route} />
            ) : (
              <>
                {route.lead && <Lead text={route.lead} />}
                <Screen name={route.screen} title={route.title} props={route.props} />
              </>
            )
          }
        />
      ))}
      <Route path="*" element={<Navigate replace to={ROLE_HOMES[role]} />} />
    </Routes>
  )
}
