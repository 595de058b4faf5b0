/*
 * Maps each call of the sports client, written as method and path, to the body it sends and the
 * answer it gets, so that one key gives a caller both types. The import brings in types only and
 * leaves nothing at run time. An exercise passes through several of these calls: a session is
 * started, stepped and finished, a record is made from its `sessionId`, media are uploaded, and
 * the record is submitted with their ids. Many changing calls carry `expectedVersion`, so whoever
 * calls them has to have read the thing first and keep its latest version.
 */
import type * as wire from './sports'

interface Moment {
  /** The device's time, for the server's record; the server's own clock decides. */
  clientObservedAt: string
}

/**
 * Shared by pause, resume and finish. Each of them answers with the session, and the next step
 * sends the version from that answer: if a pause sent 3 and got back 4, the resume sends 4.
 * Repeating the old number would describe a state that is gone.
 */
interface SessionStep extends Moment {
  expectedVersion: number
}

/**
 * Every call of the sports client below `/api/v1`: what it sends and what `data` it gets.
 * A list comes in pages, its cursor in `meta.pagination`.
 */
export interface SportsRoutes {
  'POST /auth/student-sign-in-codes': {
    body: {
      organizationCode: string
      account: string
      channel: 'EMAIL'
      locale: string
      joinInviteToken?: string
    }
    answer: wire.EmailCodeChallenge
  }
  'POST /auth/student-sign-in-codes/verify': {
    body: {
      challengeId: string
      code: string
      deviceId: string
      joinEmail?: string
      joinInviteToken?: string
    }
    /**
     * Either a session, or only a proof of the address for someone who still has to join. The
     * union has no common tag, so tell the two apart by a field that one of them lacks, such as
     * `accessToken` or `joinEmailProof`.
     */
    answer: wire.SportsAuthSession | wire.JoinEmailVerification
  }
  'POST /auth/refresh': { body: { refreshToken: string }; answer: wire.SportsAuthSession }
  'POST /auth/logout': { body: { refreshToken: string }; answer: unknown }
  'GET /course-invites/:token/preview': { answer: wire.InvitePreview }
  'GET /course-invitations/:code': { answer: wire.CourseInvitationContract }
  'POST /course-invites/:token/join-capabilities': {
    body: wire.JoinProfile
    /**
     * The join call declares no body, so this string can't be handed on as part of one.
     */
    answer: { joinCapability: string }
  }
  'POST /course-invites/:token/join-capabilities/member': {
    body: wire.JoinProfile
    answer: { joinCapability: string }
  }
  'POST /course-invites/:token/join': { answer: { authSession: wire.SportsAuthSession } }

  'GET /me': { answer: wire.MeProjection }
  'GET /me/preferences': { answer: wire.MePreferences }
  'PATCH /me/preferences': { body: wire.PreferencesUpdate; answer: wire.MePreferences }
  'POST /me/student-profile': { body: wire.StudentProfileUpdate; answer: unknown }
  'POST /me/email-verification-challenges': {
    body: { email: string; locale: string; expectedVersion: number }
    answer: wire.EmailCodeChallenge
  }
  'POST /me/email-verification-challenges/:id/verify': {
    /**
     * The new address is proved by its own code in any case; the code of the current one may be
     * left out.
     */
    body: { newEmailCode: string; currentEmailCode?: string }
    answer: unknown
  }
  'POST /me/account-deletion-challenges': {
    body: { expectedVersion: number; locale: string }
    answer: wire.AccountDeletionChallenge
  }
  'POST /me/account-deletion-challenges/:id/confirm': {
    body: { expectedVersion: number; verificationCode: string }
    answer: wire.AccountDeletionResult
  }

  'GET /semesters/current': { answer: wire.SemesterProjection }
  'GET /enrollments': { answer: wire.EnrollmentProjection[] }
  'GET /enrollments/:id/roster-status': { answer: wire.RosterStatusProjection }
  'POST /enrollments/:id/historical-sessions': {
    /**
     * A start and a length, not an end. The length is in seconds while
     * `HistorySettings.maximumMinutes` is in minutes, so 90 minutes are sent as 5400. The answer
     * is an ordinary session, whose id fits `sessionId` when the record is made.
     */
    body: { startedAt: string; durationSeconds: number }
    answer: wire.ExerciseSession
  }
  'GET /class-sections': { answer: wire.ClassSectionProjection[] }
  'GET /class-sections/:id/progress-target': { answer: wire.ProgressTargetProjection }
  'GET /class-sections/:id/v81-rules': { answer: wire.SectionCreditRules }
  'GET /class-sections/:id/history-settings': { answer: wire.HistorySettings }
  'GET /courses/:id': { answer: wire.CourseProjection }
  'GET /teachers/:id': { answer: wire.TeacherProjection }

  'GET /exercise-sessions/active': { answer: wire.ExerciseSession }
  'GET /exercise-sessions/:id': { answer: wire.ExerciseSession }
  'POST /exercise-sessions': { body: Moment & { enrollmentId: string }; answer: wire.ExerciseSession }
  'POST /exercise-sessions/:id/pause': { body: SessionStep; answer: wire.ExerciseSession }
  'POST /exercise-sessions/:id/resume': { body: SessionStep; answer: wire.ExerciseSession }
  'POST /exercise-sessions/:id/finish': { body: SessionStep; answer: wire.ExerciseSession }
  'POST /exercise-sessions/:id/cancel': {
    /**
     * Unlike the other steps this one wants a reason and no device time. Its answer is `unknown`,
     * so the new state can't be read from it as from theirs.
     */
    body: { expectedVersion: number; reason: string }
    answer: unknown
  }

  'GET /exercise-records': { answer: wire.ExerciseRecord[] }
  'POST /exercise-records': {
    body: {
      sessionId: string
      creditType: wire.ExerciseRecord['creditType']
      sportType: string
      /**
       * Must be present even without a name: send `null` rather than leave it out.
       */
      sportName: string | null
      description: string
      clientRequestId: string
    }
    answer: wire.ExerciseRecord
  }
  'PATCH /exercise-records/:id': {
    /**
     * Changes the description alone; sport and credit type are given when the record is made.
     */
    body: { description: string; expectedVersion: number }
    answer: wire.ExerciseRecord
  }
  'POST /exercise-records/:id/submit': {
    /**
     * The version is the record's, not that of a medium. An edit of the description just before
     * answers with a newer record, and its version is the one to send here.
     */
    body: { mediaIds: string[]; expectedVersion: number; swimDelayReason?: string }
    answer: wire.ExerciseRecord
  }
  'POST /exercise-records/:id/discard': {
    body: { expectedVersion: number; reason: string }
    answer: unknown
  }
  'GET /exercise-records/:id/workflow': { answer: wire.RecordWorkflow }
  'GET /exercise-records/:id/evidence-context': { answer: wire.EvidenceContext }
  'POST /exercise-records/:id/supplements': {
    body: { mediaIds: string[]; expectedVersion: number }
    answer: unknown
  }
  'GET /student-progress': { answer: wire.StudentProgressProjection[] }
  'GET /student/enrollments/:id/physical-result': { answer: wire.PhysicalResult }
  'GET /student/proof-todos': { answer: { items: wire.ProofTodo[]; nextCursor: string | null } }

  'GET /activity-certification-applications': { answer: wire.ActivityCertificationApplication[] }
  'GET /activity-certification-applications/:id/recognition-allocation-revisions': {
    answer: wire.RecognitionAllocationRevision[]
  }
  'GET /exemption-application-details': { answer: wire.ExemptionApplication[] }
  'POST /exemption-applications': {
    /**
     * Creating or changing an application doesn't hand it in: `submit` is a call of its own, which
     * sends nothing but the version.
     */
    body: wire.ExemptionApplicationInput
    answer: wire.ExemptionApplication
  }
  'PATCH /exemption-applications/:id': {
    body: wire.ExemptionApplicationChange
    answer: wire.ExemptionApplication
  }
  'POST /exemption-applications/:id/submit': { body: { expectedVersion: number }; answer: unknown }
  'GET /notifications': { answer: wire.NotificationProjection[] }
  'POST /notifications/:id/read': { answer: wire.NotificationProjection }
  'GET /feedback': { answer: wire.FeedbackTicketProjection[] }
  'POST /feedback': {
    body: wire.FeedbackInput & { clientContext: { platform: 'WEB' } }
    answer: wire.FeedbackTicketProjection
  }
  'GET /student/feedback/:id/history': { answer: wire.FeedbackHistory }
  'GET /feedback/:id/attachments': { answer: { items: wire.FeedbackAttachment[] } }
  'POST /feedback-attachments': {
    /**
     * The first of three steps: this reserves an id and an address, the bytes then go to `url`
     * with the `requiredHeaders`, and `confirm` turns them into an attachment that feedback can
     * name in `attachmentIds`.
     */
    body: { fileName: string; size: number }
    answer: { id: string; url: string; requiredHeaders?: Record<string, string> }
  }
  'POST /feedback-attachments/:id/confirm': {
    /**
     * An empty object: a body is expected, but no property fits into it.
     */
    body: Record<string, never>
    answer: wire.FeedbackAttachment
  }
  'POST /feedback-attachments/:id/access': { body: Record<string, never>; answer: { url: string } }
  'GET /system-mode/announcement': { answer: wire.SystemModeAnnouncement }
  'GET /student/help-articles': { answer: wire.HelpArticle[] }
  'POST /audit-logs/client-errors': { body: wire.ClientErrorReport; answer: unknown }

  'POST /media-uploads': { body: wire.MediaUploadRequest; answer: wire.MediaUploadReservation }
  'POST /media-uploads/:id/confirm': { body: { etag: string }; answer: { version: number } }
  'POST /media/:id/bind': { body: { sessionId: string; expectedVersion: number }; answer: unknown }
  'GET /media/:id': { answer: wire.MediaEvidence }
  'POST /media/:id/access-url': { body: { purpose: 'VIEW_ORIGINAL' }; answer: { accessUrl: string } }
}

/**
 * A union of the literal keys, so a misspelt path or a wrong method doesn't compile.
 * `SportsRoutes['GET /me']['answer']`, for example, is `MeProjection`.
 */
export type SportsRoute = keyof SportsRoutes
