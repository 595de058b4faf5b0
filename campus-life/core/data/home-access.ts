/*
 * Turns the two sources of browsing rights, a response header and the workspace's capabilities,
 * into one `HomeAccess`.
 */
import type { CertificationStatus, WorkspaceCapabilities } from '../../../contracts/workspace'

/** Whether the account may only browse, and how far its certification has come. */
export interface HomeAccess {
  restricted: boolean
  status: CertificationStatus
}

export function parseHomeAccess(header: string | null): HomeAccess | undefined {
  // The match covers the whole header: `restricted` alone gives undefined, and `note` then adds no
  // `homeAccess`.
  const match = /^(restricted|enabled):(unsubmitted|pending|rejected|approved)$/.exec(header ?? '')
  return match
    ? { restricted: match[1] === 'restricted', status: match[2] as CertificationStatus }
    : undefined
}

export const homeAccessOf = ({ alumniInteraction, alumniStatus }: WorkspaceCapabilities): HomeAccess => ({
  restricted: alumniInteraction === 'certification-required',
  status: (alumniStatus as CertificationStatus) ?? 'unsubmitted',
})
