/** A picture that proves what somebody applies for. */
export interface CertificationProof {
  name: string
  /** Data address of a JPEG. */
  data: string
}

/** What somebody asks the university to confirm: that they study here, or speak for a club or an office. */
export type CertificationData = {
  kind: 'student' | 'club' | 'official'
  status: 'pending' | 'approved' | 'rejected'
  organization: string
  note: string
  reviewNote: string
  /** Empty in the workspace; the pictures are read apart, by applicant and reviewers. */
  proofs: CertificationProof[]
  proofCount: number
  proofSetId: string
}

export interface CertificationEntities {
  certification: CertificationData
}
