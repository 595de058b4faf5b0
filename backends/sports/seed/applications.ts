/*
 * Fills the demo with exemption applications and their proof, two certifications and one revision.
 * `seed` takes students and enrolments from `demoOf`; its inner `apply` turns a short entry into a
 * stored application and has `addDocument` store each attachment, keeping the media ids. Dates are
 * counted from the clock's `now`, so the data look equally recent whenever the demo starts. Run it
 * once per `Sports`: revisions are appended, so a second run would double them.
 */
import { createHash } from 'node:crypto'
import type { ExemptionApplication } from '../../../contracts/sports'
import { beijing, beijingDay } from '../../core/clock'
import { applicationsOf } from '../applications'
import { demoOf } from '../demo'
import { mediaOf, objectKeyOf, type StoredMedia } from '../media'
import { twoPagePdf } from '../pdf'
import { trackPicture } from '../picture'
import type { Enrollment } from '../school'
import type { Sports, SportsUser } from '../sports'

/**
 * A field given beyond the three required ones replaces the default that `apply` sets.
 */
type Entry = Pick<ExemptionApplication, 'applicationSubtype' | 'status' | 'reason'> &
  Partial<ExemptionApplication> & {
    sentDaysAgo?: number
    decidedDaysAgo?: number
    documents?: readonly Document[]
  }

/**
 * Built once when the module loads. Entries share the bytes, yet each attachment becomes a media
 * item with an id of its own.
 */
const photo = { bytes: trackPicture(3), mediaType: 'IMAGE', mimeType: 'image/png' } as const
const certificate = {
  bytes: twoPagePdf([
    ['社团任职证明', '兹证明该同学担任飞盘社教练，', '本学期每周训练两次。'],
    ['附：训练安排', '周二 18:30  东操场', '周五 18:30  东操场'],
  ]),
  mediaType: 'DOCUMENT',
  mimeType: 'application/pdf',
} as const
type Document = typeof photo | typeof certificate

/** In every state but one. */
const linsExemptions: Entry[] = [
  {
    applicationSubtype: 'SCHOOL_TEAM',
    organizationName: '校羽毛球队',
    status: 'DRAFT',
    reason: '本学期每周集训三次。',
  },
  {
    applicationSubtype: 'STUDENT_CLUB',
    organizationName: '飞盘社',
    status: 'SUBMITTED',
    reason: '担任社团教练，每周带两次训练。',
    sentDaysAgo: 1,
    documents: [photo, certificate],
  },
  {
    applicationSubtype: 'SPECIAL_CIRCUMSTANCE',
    status: 'SUBMITTED',
    reason: '脚踝扭伤，医生建议休息两周。',
    sentDaysAgo: 2,
  },
  {
    applicationSubtype: 'STUDENT_CLUB',
    organizationName: '山野徒步社',
    status: 'SUPPLEMENT_REQUIRED',
    reason: '社团每两周组织一次长线徒步。',
    publicComment: '请补充盖章的活动安排。',
    documents: [photo],
    sentDaysAgo: 9,
    decidedDaysAgo: 6,
  },
  {
    applicationSubtype: 'SPECIAL_CIRCUMSTANCE',
    status: 'REJECTED',
    reason: '期中考试周时间紧张。',
    publicComment: '考试安排不属于免打卡范围。',
    sentDaysAgo: 30,
    decidedDaysAgo: 28,
  },
  {
    applicationSubtype: 'STUDENT_CLUB',
    organizationName: '轮滑社',
    status: 'REVOKED',
    reason: '社团固定训练。',
    publicComment: '社团本学期暂停活动，资格已撤销。',
    sentDaysAgo: 60,
    decidedDaysAgo: 20,
  },
]

export function seed(sports: Sports) {
  const { students, enrollments } = demoOf(sports)
  const { exemptions, certifications, revisions } = applicationsOf(sports)
  const now = sports.clock.now()
  // A missing day yields null: the draft has neither time, and an application still waiting has no
  // `decidedAt`.
  const at = (daysAgo: number | undefined, time: string) =>
    daysAgo === undefined ? null : beijing(now, -daysAgo, time)

  function apply(user: SportsUser, enrollment: Enrollment, entry: Entry) {
    // The three names taken out serve seeding alone; left in `facts`, they would end up in the
    // stored application.
    const { sentDaysAgo, decidedDaysAgo, documents = [], ...facts } = entry
    const id = sports.newId()
    // `facts` comes last so that an entry's organisation or comment replaces the null above it.
    // The type follows from the subtype: `RUN_1000M` gives `PHYSICAL_TEST`, `STUDENT_CLUB` gives
    // `EXERCISE_CHECK_IN`.
    exemptions.set(id, {
      id,
      version: 1,
      applicationType: facts.applicationSubtype.startsWith('RUN_') ? 'PHYSICAL_TEST' : 'EXERCISE_CHECK_IN',
      enrollmentId: enrollment.id,
      classSectionId: enrollment.classSectionId,
      studentId: user.profile.id,
      organizationName: null,
      mediaIds: documents.map((document) => addDocument(sports, enrollment, document)),
      publicComment: null,
      submittedAt: at(sentDaysAgo, '10:20'),
      decidedAt: at(decidedDaysAgo, '16:05'),
      ...facts,
    })
  }
  for (const entry of linsExemptions) apply(students.lin, enrollments.lin, entry)
  // Adds the `APPROVED` status that `linsExemptions` lacks, and the one subtype that starts with
  // `RUN_`.
  apply(students.su, enrollments.suSwimming, {
    applicationSubtype: 'RUN_1000M',
    status: 'APPROVED',
    reason: '哮喘，附诊断证明。',
    publicComment: '已核对证明，本学期有效。',
    sentDaysAgo: 40,
    decidedDaysAgo: 37,
    documents: [photo],
  })

  // The id is passed in, not generated, because the revision below refers to it by name. Both
  // certifications share a window from 70 days ago to 42 days ahead.
  const certification = (
    id: string,
    further: { status: string; type: string; name: string; reason: string },
  ) =>
    certifications.set(id, {
      id,
      version: 2,
      studentId: students.su.profile.id,
      enrollmentId: enrollments.suBadminton.id,
      certificationType: further.type,
      organizationName: further.name,
      status: further.status,
      validFrom: beijingDay(now, -70),
      validTo: beijingDay(now, 42),
      currentDecisionReason: further.reason,
    })
  certification('certification-team', {
    status: 'APPROVED',
    type: 'SCHOOL_TEAM',
    name: '校游泳队',
    reason: '训练记录完整。',
  })
  certification('certification-club', {
    status: 'SUBMITTED',
    type: 'STUDENT_CLUB',
    name: '飞盘社',
    reason: '',
  })
  // Recognises 2 hours of course time and 1.5 hours of general time for the approved team; the
  // club, still undecided, gets no revision.
  revisions.push({
    id: 'revision-team-1',
    applicationId: 'certification-team',
    revisionNumber: 1,
    courseSeconds: 7200,
    generalSeconds: 5400,
    reason: '按出勤次数认可。',
  })
}

function addDocument(
  sports: Sports,
  { id: enrollmentId, userId }: Enrollment,
  { bytes, ...facts }: Document,
) {
  // Describes an upload that is already finished. Size and digest are computed from the very bytes
  // stored below, so they agree.
  const media: StoredMedia = {
    ...facts,
    id: sports.newId(),
    version: 2,
    userId,
    enrollmentId,
    businessPurpose: 'EXEMPTION_APPLICATION',
    fileSizeBytes: bytes.length,
    captureSource: 'FILE_PICKER',
    declaredContentSha256: createHash('sha256').update(bytes).digest('hex'),
    durationSeconds: null,
    uploadSessionId: sports.newId(),
    uploadEndsAt: 0,
    state: 'CONFIRMED',
    boundTo: null,
    readsLeft: 0,
    failureCode: null,
    verifiedMimeType: facts.mimeType,
  }
  mediaOf(sports).all.set(media.id, media)
  // The key is derived from the media item, so the item must be complete before its bytes are
  // stored.
  sports.objects.put(objectKeyOf(media), bytes, facts.mimeType)
  return media.id
}
