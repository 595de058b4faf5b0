import type {
  ActivityCertificationApplication,
  ExemptionApplication,
  RecognitionAllocationRevision,
} from '../../contracts/sports'
import type { Sports } from './sports'

/** Exemptions, and teams and clubs that count toward the target. */
export const applicationsOf = (sports: Sports) =>
  sports.own('applications', () => ({
    exemptions: new Map<string, ExemptionApplication>(),
    certifications: new Map<string, ActivityCertificationApplication>(),
    revisions: [] as RecognitionAllocationRevision[],
  }))
