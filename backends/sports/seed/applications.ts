import type { ExemptionApplication } from '../../../contracts/sports'
import { beijing, beijingDay } from '../../core/clock'
import { applicationsOf } from '../applications'
import { demoOf } from '../demo'
import type { Sports } from '../sports'

type Entry = Pick<ExemptionApplication, 'applicationSubtype' | 'status' | 'reason'> &
  Partial<ExemptionApplication> & { sentDaysAgo?: number; decidedDaysAgo?: number }

/** One in each state. */
const linsExemptions: Entry[] = [
  {
    applicationSubtype: 'SCHOOL_TEAM',
    organizationName: '校羽毛球队',
    status: 'DRAFT',
    reason: '本学期每周集训三次。',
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
    sentDaysAgo: 9,
    decidedDaysAgo: 6,
  },
  {
    applicationSubtype: 'RUN_800M',
    status: 'APPROVED',
    reason: '哮喘，附诊断证明。',
    publicComment: '已核对证明，本学期有效。',
    sentDaysAgo: 40,
    decidedDaysAgo: 37,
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
  const at = (daysAgo: number | undefined, time: string) =>
    daysAgo === undefined ? null : beijing(now, -daysAgo, time)

  for (const { sentDaysAgo, decidedDaysAgo, ...entry } of linsExemptions) {
    const id = sports.newId()
    exemptions.set(id, {
      id,
      version: 1,
      applicationType: entry.applicationSubtype.startsWith('RUN_') ? 'PHYSICAL_TEST' : 'EXERCISE_CHECK_IN',
      enrollmentId: enrollments.lin.id,
      classSectionId: enrollments.lin.classSectionId,
      studentId: students.lin.profile.id,
      organizationName: null,
      mediaIds: [],
      publicComment: null,
      submittedAt: at(sentDaysAgo, '10:20'),
      decidedAt: at(decidedDaysAgo, '16:05'),
      ...entry,
    })
  }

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
  revisions.push({
    id: 'revision-team-1',
    applicationId: 'certification-team',
    revisionNumber: 1,
    courseSeconds: 7200,
    generalSeconds: 5400,
    reason: '按出勤次数认可。',
  })
}
