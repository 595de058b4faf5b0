import type { ReactNode } from 'react'
import { Navigate, useLocation } from 'react-router'
import type { HomeAccess } from '../api/home-access'
import { isAlumniAccount, isStudyOnlyRoute } from '../chrome/access'
import { AccessGate } from '../chrome/access-gate'
import { useRouteFade } from '../chrome/route-fade'
import { useStudentScrollEffects } from '../chrome/scroll-effects'
import { useWorkspace } from '../commands/use-workspace'
import { useLocalState } from '../local-state/local-state-provider'
import { useScrollRestoration } from '../navigation/scroll-memory'
import { useDevicePreferences } from '../preferences/use-device-preferences'
import { MaintenanceGate } from '../session/maintenance-gate'
import { useUsageReporting } from '../session/usage'
import { lazyComponent } from '../start/lazy-component'
import { appWorkspaceStore, teacherWorkspaceStore } from '../stores/app-stores'
import { StudentShell } from './student-shell'
import { useSurface } from './surface'
import './app-shell.css'

const AdminShell = lazyComponent(async () => (await import('../admin/admin-shell')).AdminShell)
const StaffStyles = lazyComponent(async () => (await import('../pieces/staff-styles')).StaffStyles)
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
  const { role } = useLocalState().state
  const { reducedMotion } = useDevicePreferences()
  const isStudent = role === 'student'

  const store = role === 'teacher' ? teacherWorkspaceStore : appWorkspaceStore
  const live = useWorkspace(10_000, store, role !== 'admin')
  const notices = pathname === '/v2/messages' && new URLSearchParams(search).get('view') === 'notifications'
  const fadeKey = pathname === '/v2/settings' || notices ? undefined : pathname
  const main = useRouteFade(fadeKey, isStudent, reducedMotion)
  useScrollRestoration(accountId)
  useStudentScrollEffects()
  useUsageReporting(accountId, pathname, role !== 'admin')
  useSurface(role, pathname)

  if (isStudent && isAlumniAccount(live.data?.capabilities) && isStudyOnlyRoute(pathname, search)) {
    return <Navigate replace to="/v2/me" />
  }
  if (role === 'admin') {
    const account = {
      id: accountId,
      name: accountName,
      roles: accountRoles,
      email: accountEmail,
      organization: accountOrganization,
    }
    return (
      <StaffStyles>
        <AdminShell account={account}>{children}</AdminShell>
      </StaffStyles>
    )
  }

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
  if (pathname === '/v2/campus/explore' || pathname === '/v2/sports') {
    return (
      <main ref={main} className="v2-main is-bare">
        <MaintenanceGate>{pathname === '/v2/sports' ? gated : children}</MaintenanceGate>
      </main>
    )
  }
  if (role === 'teacher') {
    return (
      <StaffStyles>
        <TeacherShell accountName={accountName} live={live} main={main}>
          <MaintenanceGate links={false}>{children}</MaintenanceGate>
        </TeacherShell>
      </StaffStyles>
    )
  }
  return (
    <StudentShell live={live} pendingAccess={homeAccess} main={main} reducedMotion={reducedMotion}>
      <MaintenanceGate>{pathname === '/v2/help' ? children : gated}</MaintenanceGate>
    </StudentShell>
  )
}
