/*
 * Puts the staff's panels in order and shows them by group: operators, reviewers and super admins
 * get their own parts, and somebody in several groups gets them together.
 */
import { useConsole } from '../frame/console'
import { Later } from '../rows/rows'
import { Accounts } from './accounts'
import { Audit } from './audit'
import { ConsoleAdminPanel } from './console-admin-panel'
import { Intake } from './intake'
import { Reviews } from './reviews'
import { StaffTools } from './staff-tools'

/** The day's work of the staff, each part for those who do it. */
export function StaffTab() {
  const { groups } = useConsole()
  // `ConsoleAdminPanel` opens with sections for operators. For others those are absent, so the
  // next group is told that it comes first.
  return (
    <>
      <ConsoleAdminPanel />
      <Later isFirst={!groups.operates}>
        {groups.operates && <StaffTools />}
        {groups.reviews && <Reviews />}
      </Later>
      <Later>
        {groups.operates && <Intake />}
        {groups.isSuper && <Accounts />}
        {groups.isSuper && <Audit />}
      </Later>
    </>
  )
}
