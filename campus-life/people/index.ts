/*
 * Wraps five components of this area in lazyComponent, each with a loader that imports its module
 * dynamically and picks the named export, so importing this index does not itself load those
 * modules.
 */
import { lazyComponent } from '../core'

export const CertificationProofUploader = lazyComponent(
  async () => (await import('./proofs/certification-proof-uploader')).CertificationProofUploader,
)
export const CertificationProofViewer = lazyComponent(
  async () => (await import('./proofs/certification-proof-viewer')).CertificationProofViewer,
)
export const AlumniReviewPanel = lazyComponent(
  async () => (await import('./alumni/alumni-review-panel')).AlumniReviewPanel,
)
export const RelationshipNetworkPanel = lazyComponent(
  async () => (await import('./network/relationship-network-panel')).RelationshipNetworkPanel,
)
export const StudentCoffeeChanges = lazyComponent(
  async () => (await import('./coffee/student-coffee-changes')).StudentCoffeeChanges,
)
