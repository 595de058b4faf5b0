/*
 * Shows the alumni review panel to reviewers and super administrators, and a locked notice to
 * other accounts.
 */
import { EmptyState, icons, useAdminAccount, useWorkspace, verificationWorkspaceStore } from '../core'
import { AlumniReviewPanel } from '../people'

/** Who has graduated here: decided by reviewers and super administrators. */
export function VerificationsPage() {
  const { roles = [] } = useAdminAccount() ?? {}
  const isReviewer = roles.some((role) => role === 'reviewer' || role === 'superadmin')
  // Hooks can't be called conditionally, so the role goes in as an argument. Without an account
  // the roles are empty and it is false.
  const live = useWorkspace(0, verificationWorkspaceStore, isReviewer)
  return (
    <div className="ui-page is-wide">
      {isReviewer ? (
        <AlumniReviewPanel live={live} />
      ) : (
        <EmptyState icon={icons.lock} title="当前账号没有这项权限。" />
      )}
    </div>
  )
}
