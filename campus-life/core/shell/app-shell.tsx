/*
 * Chooses the frame around a signed-in page from the role and the current page. The hooks for live
 * data, scrolling, focus and usage run first for every role, since React needs them in the same
 * order on each render; only then do the early returns begin. Admins are handled first, then two
 * pages without a shell, then teachers, and whoever is left gets the student shell. The order of
 * these branches decides which gates surround the page.
 */
import type { ReactNode } from 'react'
import { Navigate, useLocation } from 'react-router'
import { appWorkspaceStore, teacherWorkspaceStore } from '../data/app-stores'
import type { HomeAccess } from '../data/home-access'
import { useWorkspace } from '../data/use-workspace'
import { useDevicePreferences } from '../looks/use-device-preferences'
import { usePageLocation } from '../moving/navigation-router'
import { useScrollRestoration } from '../moving/scroll-memory'
import { isAlumniAccount, isStudyOnlyRoute } from '../people/access'
import { AccessGate } from '../people/access-gate'
import { useLocalState } from '../people/local-state-provider'
import { EntryFrame } from '../start/entry-frame'
import { lazyComponent } from '../start/lazy-component'
import { RouteBoundary } from '../start/route-boundary'
import { useMainFocus } from './main-focus'
import { MaintenanceGate } from './maintenance-gate'
import { useRouteFade } from './route-fade'
import { useStudentScrollEffects } from './scroll-effects'
import { StudentShell } from './student-shell'
import { useSurface } from './surface'
import { useUsageReporting } from './usage'
import './app-shell.css'

/**
 * Staff shells and styles are imported on demand, so a bundler can keep them out of the code that
 * students load.
 */
const AdminShell = lazyComponent(async () => (await import('./admin-shell')).AdminShell)
const StaffStyles = lazyComponent(async () => (await import('../looks/staff-styles')).StaffStyles)
const TeacherShell = lazyComponent(async () => (await import('./teacher-shell')).TeacherShell)

export interface ShellProps {
  accountId: string
  accountName: string
  accountRoles: string[]
  accountEmail?: string
  accountOrganization?: string
  homeAccess?: HomeAccess
  children: ReactNode
}

/** The frame around every signed-in page. */
export function AppShell(props: ShellProps) {
  const { accountId, accountName, accountRoles, accountEmail, accountOrganization, homeAccess, children } =
    props
  const { pathname, search } = useLocation()
  const page = usePageLocation()
  const { role } = useLocalState().state
  const { reducedMotion } = useDevicePreferences()
  const isStudent = role === 'student'

  const store = role === 'teacher' ? teacherWorkspaceStore : appWorkspaceStore
  const live = useWorkspace(10_000, store, role !== 'admin')
  // Notifications are a view within the messages page, told apart only by the query.
  const notices =
    page.pathname === '/v2/messages' && new URLSearchParams(page.search).get('view') === 'notifications'
  // Settings and notifications share an undefined key, so going from one to the other doesn't
  // change it. Elsewhere the key is the path without its query, so switching a view on the same
  // page leaves it alone too.
  const fadeKey = page.pathname === '/v2/settings' || notices ? undefined : page.pathname
  const main = useRouteFade(fadeKey, isStudent, reducedMotion)
  useScrollRestoration(accountId)
  // Unlike the fade key, this includes the query: a new view on the same path counts as another
  // page here.
  useMainFocus(page.pathname + page.search)
  useStudentScrollEffects()
  useUsageReporting(accountId, pathname, role !== 'admin')
  useSurface(role, page.pathname)

  // Has to stay below the hooks, because returning earlier would change their number between
  // renders.
  if (isStudent && isAlumniAccount(live.data?.capabilities) && isStudyOnlyRoute(pathname, search)) {
    return <Navigate replace to="/v2/me" />
  }
  // Admin pages are returned before the gates below, so this component puts neither the access
  // gate nor the maintenance gate around them.
  if (role === 'admin') {
    const account = {
      id: accountId,
      name: accountName,
      roles: accountRoles,
      email: accountEmail,
      organization: accountOrganization,
    }
    return (
      <StaffFrame>
        <AdminShell account={account}>{children}</AdminShell>
      </StaffFrame>
    )
  }

  // Used for sports and for student pages other than help. Campus explore, help and the teacher
  // shell take the bare children.
  const gated = (
    <AccessGate
      workspace={live.data}
      pendingAccess={homeAccess}
      error={live.error}
      onRefresh={() => void live.refresh()}
    >
      {children}
    </AccessGate>
  )
  // Tested before the teacher role, so teachers see these two pages without their shell as well.
  // Both keep the maintenance gate, but only sports is behind the access gate.
  if (page.pathname === '/v2/campus/explore' || page.pathname === '/v2/sports') {
    return (
      <main ref={main} className="v2-main is-bare">
        <MaintenanceGate>{page.pathname === '/v2/sports' ? gated : children}</MaintenanceGate>
      </main>
    )
  }
  if (role === 'teacher') {
    return (
      <StaffFrame>
        <TeacherShell accountName={accountName} live={live} main={main}>
          <MaintenanceGate links={false}>{children}</MaintenanceGate>
        </TeacherShell>
      </StaffFrame>
    )
  }
  // Help stays outside the access gate, so it can be read without passing it.
  return (
    <StudentShell live={live} pendingAccess={homeAccess} main={main} reducedMotion={reducedMotion}>
      <MaintenanceGate>{page.pathname === '/v2/help' ? children : gated}</MaintenanceGate>
    </StudentShell>
  )
}

/** The first frame stays until the staff's own styles are there. */
const StaffFrame = ({ children }: { children: ReactNode }) => (
  <RouteBoundary fallback={<EntryFrame />}>
    <StaffStyles>{children}</StaffStyles>
  </RouteBoundary>
)
