import { lazyComponent } from '../core'

export const CertificationProofUploader = lazyComponent(
  async () => (await import('./proofs/certification-proof-uploader')).CertificationProofUploader,
)
export const CertificationProofViewer = lazyComponent(
  async () => (await import('./proofs/certification-proof-viewer')).CertificationProofViewer,
)
