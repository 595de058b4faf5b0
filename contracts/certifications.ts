/** A picture that proves what somebody applies for. */
export interface CertificationProof {
  name: string
  /** Data address of a JPEG. */
  data: string
}

export const PROOF_LIMITS = { count: 3, nameLength: 144, dataLength: 2_800_000 }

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

export interface CertificationCommands {
  'certification.apply': {
    input: {
      kind: CertificationData['kind']
      /** Without pictures, reviewers decide by the note. */
      proofs?: CertificationProof[]
      organization: string
      note: string
    }
    answer: { id: string }
  }
  /** Approves or rejects an application, or takes an approval back; only an approval needs no reason. */
  'certification.review': {
    input: { id: string; approve: boolean; reason?: string }
    answer: { id: string }
  }
}

export interface CertificationRoutes {
  /** For applicant and reviewers; of a club's membership or of an alumnus. */
  'GET /api/certifications/proofs': {
    query: { kind: 'club' | 'alumni'; id: string }
    answer: { proofs: CertificationProof[] }
  }
}
