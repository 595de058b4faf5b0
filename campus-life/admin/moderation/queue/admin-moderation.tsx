/*
 * Turns the roles of the account into two rights: a superadmin gets the extra tools and may
 * decide, a reviewer may decide, and other roles only read the queue.
 */
import { useAdminAccount } from '../../../core'
import { ModerationWorkspace } from '../moderation-workspace'
import { ContentModerationQueue } from './content-moderation-queue'

/** What students write, and what staff decide about it. */
export function AdminModeration() {
  const { roles } = useAdminAccount()
  const isSuperadmin = roles.includes('superadmin')
  return (
    <ModerationWorkspace superadmin={isSuperadmin}>
      <ContentModerationQueue mayDecide={isSuperadmin || roles.includes('reviewer')} />
    </ModerationWorkspace>
  )
}
