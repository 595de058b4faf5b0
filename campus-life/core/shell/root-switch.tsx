/*
 * Turns the current address and the state of the session into what is drawn. RootSwitch answers
 * the public pages itself and shows the entry frame until the session gate has a result. SignedIn
 * then goes through a fixed order of checks, from signing in over the account's name and roles to
 * the portal, and each one either redirects or lets the next decide. What passes them all gets the
 * app shell, in which Pages draws the routes and anything laid over them.
 */
import { useEffect } from 'react'
import { createPath, type Location, Navigate, Route, Routes, useLocation, useNavigate } from 'react-router'
import { mainStore } from '../data/app-stores'
import { isSigningOut } from '../data/sign-out'
import { isSchoolEmail } from '../forms/email'
import { StudentUtilityPanel } from '../layers/utility-panel'
import { useBackTarget, usePageLocation } from '../moving/navigation-router'
import { currentPortal } from '../moving/portal'
import { useLocalState } from '../people/local-state-provider'
import { EntryFrame } from '../start/entry-frame'
import { lazyComponent } from '../start/lazy-component'
import { RouteBoundary, RoutePlaceholder } from '../start/route-boundary'
import { AppRoutes, Screen } from './app-routes'
import { AppShell } from './app-shell'
import { isStaff, postLoginDestination, sanitizeReturnPath } from './destination'
import { type PortalRole, ROLE_HOMES, roleOfPath } from './portal-role'
import { preloadRoute } from './preload-route'
import { screenOf } from './screens'
import { type SessionGate, useSessionGate } from './use-session-gate'

const NamePage = lazyComponent(async () => (await import('../people/name-page')).NamePage)
const StaffStyles = lazyComponent(async () => (await import('../looks/staff-styles')).StaffStyles)

/** A plain prefix: whoever opens /v2/administration needs the right of the admin portal. */
export function requiredRole(path: string): PortalRole {
  if (path.startsWith('/v2/admin')) return 'admin'
  return path.startsWith('/v2/teacher') ? 'teacher' : 'student'
}

/**
 * Undefined stands for the student sign-in. The host's portal decides first; without one the
 * return path does, so /v2/teacher/schedule asks for the teacher login. A path that sanitizing
 * refuses counts as student.
 */
export function loginPortal(hostPortal: PortalRole | undefined, returnTo: unknown) {
  if (hostPortal) return hostPortal === 'student' ? undefined : hostPortal
  const role = roleOfPath(sanitizeReturnPath(returnTo))
  return role === 'student' ? undefined : role
}

const holds = (roles: readonly string[], role: PortalRole) =>
  role === 'admin' ? isStaff(roles) : roles.includes(role)

/** Decides what an address shows to whoever is there: a public page, a way to sign in, or the app. */
export function RootSwitch() {
  const location = useLocation()
  const { pathname, state } = location
  // The hooks run for public pages too, since they have to come before the switch returns.
  const gate = useSessionGate(pathname, location.key)
  useAccountEvents(location)
  // No pointer hint is passed, so this load skips the network check: the screen is needed now, and
  // it can load while the session is still being read.
  useEffect(() => void preloadRoute(pathname), [pathname])

  const returnTo = (state as { returnTo?: unknown } | null)?.returnTo
  const portal = loginPortal(currentPortal(), returnTo)
  switch (pathname) {
    case '/v2/terms':
      return <LegalPage name="PublicTermsPage" title="用户协议" />
    case '/v2/privacy':
      return <LegalPage name="PublicPrivacyPage" title="隐私政策" />
    case '/v2/welcome':
      return <Screen name="ReferenceWelcome" title="澜汀舍" />
    case '/v2/login':
      return portal ? (
        <Screen name="StaffLogin" title="登录" props={{ portal }} />
      ) : (
        <Screen name="V2Auth" title="登录" props={{ mode: 'login' }} />
      )
    case '/v2/register':
      return <Navigate replace to="/v2/login?schoolRequired=1" />
    case '/v2/forgot-password':
      return <Screen name="V2ForgotPassword" title="找回密码" />
  }
  return gate ? <SignedIn gate={gate} /> : <EntryFrame />
}

function LegalPage({ name, title }: { name: 'PublicTermsPage' | 'PublicPrivacyPage'; title: string }) {
  const page = <Screen name={name} title={title} />
  const portal = currentPortal()
  // The legal pages are drawn outside the app shell, so on a teacher or admin portal they bring
  // the staff styles along themselves.
  return portal && portal !== 'student' ? <StaffStyles>{page}</StaffStyles> : page
}

/** The backend may ask for a name or a school account at any call. */
function useAccountEvents(location: Location) {
  const navigate = useNavigate()
  const { pathname, search } = location

  useEffect(() => {
    function askForSchoolAccount() {
      // On the login page the event is ignored; otherwise the login page would become its own
      // return path.
      if (pathname === '/v2/login') return
      navigate('/v2/login?schoolRequired=1', { replace: true, state: { returnTo: pathname + search } })
    }
    window.addEventListener('quelmaris:school-account-required', askForSchoolAccount)
    return () => window.removeEventListener('quelmaris:school-account-required', askForSchoolAccount)
  }, [navigate, pathname, search])

  useEffect(() => {
    // A forced read fetches the session anew, so that the gate can learn that a name is wanted. A
    // failed read is dropped here, as nobody waits for this promise.
    const readAgain = () => void mainStore.session.read({ force: true }).catch(() => {})
    window.addEventListener('quelmaris:account-name-required', readAgain)
    return () => window.removeEventListener('quelmaris:account-name-required', readAgain)
  }, [])
}

function SignedIn({ gate }: { gate: SessionGate }) {
  const location = useLocation()
  const { state: local, setState } = useLocalState()
  const { pathname } = location
  const roles = gate.account?.roles ?? []
  const needed = requiredRole(pathname)
  // The account may use this portal, but the local role still names another one. The effect below
  // corrects it, and the render in between must not act on the old role.
  const settling = holds(roles, needed) && local.role !== needed

  useEffect(() => {
    if (settling) setState((before) => ({ ...before, role: needed }))
  }, [needed, setState, settling])

  // After a deliberate sign-out no return path is handed on, so the next sign-in does not lead
  // back to the page that was left.
  const interrupted = isSigningOut() ? null : { returnTo: createPath(location) }
  // This comes before the test for a missing account, which would hold somebody without a session
  // at the entry frame instead of leading to the login.
  if (gate.anonymous) return <Navigate replace to="/v2/login" state={interrupted} />
  if (gate.schoolAccountRequired) {
    return <Navigate replace to="/v2/login?schoolRequired=1" state={interrupted} />
  }
  if (gate.error || !gate.account) return <EntryFrame error={gate.error} onRetry={gate.retry} />
  if (gate.accountNameRequired) {
    return (
      <RouteBoundary fallback={<EntryFrame />}>
        <NamePage account={gate.account} />
      </RouteBoundary>
    )
  }
  // The identity page must come before the test for empty roles, which redirects here and would
  // otherwise repeat without end.
  if (pathname === '/v2/identity') return <Screen name="V2Identity" title="校园身份" />
  if (roles.length === 0) return <Navigate replace to="/v2/identity" />
  // Without this wait the redirect to the role's home would fire too early: somebody who is
  // student and teacher, with student stored, opens /v2/teacher/schedule and would be sent to /v2
  // before the effect has run.
  if (settling) return <EntryFrame />
  if (!holds(roles, needed)) {
    // The welcome page leads everybody here, also those who are no students.
    if (pathname === '/v2') return <Navigate replace to={postLoginDestination(pathname, roles)} />
    // The query is kept and the fragment is not, unlike the path that createPath builds above.
    const returnTo = pathname + location.search
    return <Navigate replace to="/v2/login" state={{ returnTo, roleMismatch: true }} />
  }
  // By now the local role equals the needed one, so this acts only where the two path rules
  // disagree. /v2/administration needs admin by its prefix; if roleOfPath counts it as a student
  // page, staff land on /v2/admin.
  if (roleOfPath(pathname) !== local.role) return <Navigate replace to={ROLE_HOMES[local.role]} />

  const { id, email, name, organization } = gate.account
  const SchoolSyncPrompt = screenOf('SchoolSyncPrompt')
  // Missing home access counts as unrestricted here, so the prompt waits for nothing but an
  // explicit restriction.
  const synced = needed === 'student' && email && isSchoolEmail(email) && !gate.homeAccess?.restricted
  // The account id as key remounts the whole shell when the account changes, so component state of
  // one account does not reach the next.
  return (
    <AppShell
      key={id}
      accountId={id}
      accountName={name ?? ''}
      accountRoles={roles}
      accountEmail={email}
      accountOrganization={organization}
      homeAccess={gate.homeAccess}
    >
      {synced && SchoolSyncPrompt && (
        <RouteBoundary fallback={null}>
          <SchoolSyncPrompt key={id} accountId={id} />
        </RouteBoundary>
      )}
      <Pages />
    </AppShell>
  )
}

/** The page of the address, or a page with something opened over it. */
function Pages() {
  const location = useLocation()
  const page = usePageLocation()
  const navigate = useNavigate()
  const { target } = useBackTarget('/v2/me')
  // The two locations are compared as objects: they differ when the address is to lie over another
  // page. Page is then what stays behind and location is what was opened.
  const notices = page !== location && location.pathname === '/v2/messages'
  // The plain page that stands in for a missing screen would lie unseen below the other one.
  const activity = page !== location && !notices && screenOf('V2Activities')

  // The routes below get the page behind only while an overlay is really drawn, otherwise the
  // address itself. The activity overlay matches the real address through its own routes, so it
  // fills in just for a single activity. Closing the notices replaces their history entry, so Back
  // does not open them again.
  return (
    <>
      <RouteBoundary fallback={<EntryFrame embedded />}>
        <AppRoutes location={notices || activity ? page : location} />
      </RouteBoundary>
      {notices && (
        <StudentUtilityPanel title="通知" onClose={() => navigate(target, { replace: true })}>
          <RouteBoundary>
            <Screen name="V2Messages" title="通知" />
          </RouteBoundary>
        </StudentUtilityPanel>
      )}
      {activity && (
        <RouteBoundary fallback={<RoutePlaceholder above />}>
          <Routes>
            <Route path="/v2/activities/:id" element={<Screen name="V2Activities" title="活动" />} />
          </Routes>
        </RouteBoundary>
      )}
    </>
  )
}
