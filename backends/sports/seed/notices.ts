/*
 * Fills the notification lists of two demo students. Both get a review notice for each exercise
 * record that has something to report, and `students.lin` also gets 44 recurring ones. The records
 * have to be seeded first, or there is nothing to derive reviews from. `reviewContentOf` decides
 * which records qualify, and `add` stores each notice under a new id.
 */
import type { NotificationProjection, ReviewContent } from '../../../contracts/sports'
import { beijing } from '../../core/clock'
import { demoOf } from '../demo'
import { recordListOf, type StoredRecord } from '../exercise'
import type { Sports, SportsUser } from '../sports'
import { supportOf } from '../support'

type Words = Pick<NotificationProjection, 'title' | 'body' | 'notificationType' | 'targetType'>

/** What a semester brings besides reviews, again and again. */
const recurring: Words[] = [
  {
    title: '本周运动进度',
    body: '本周已记录 90 分钟运动，离学期目标又近了一步。',
    notificationType: 'PROGRESS',
    targetType: 'progress',
  },
  {
    title: '打卡截止提醒',
    body: '本学期打卡将在学期末截止，请合理安排剩余时间。',
    notificationType: 'DEADLINE',
    targetType: null,
  },
  {
    title: '场馆维护通知',
    body: '羽毛球馆周三上午维护，中午 12:00 恢复开放。',
    notificationType: 'GENERAL',
    targetType: 'maintenance',
  },
  {
    title: '反馈已处理',
    body: '你提交的反馈有了新的回复，可在问题反馈中查看。',
    notificationType: 'GENERAL',
    targetType: 'feedback',
  },
  {
    title: '免测申请进展',
    body: '你的免测申请材料已收到，正在审核。',
    notificationType: 'APPLICATION',
    targetType: 'exemption',
  },
  {
    title: '课程成员更新',
    body: '羽毛球 03 班调整了上课场地，请以课程页为准。',
    notificationType: 'GENERAL',
    targetType: 'course',
  },
]

/**
 * Also works as a filter: `reviewContentOf` drops a stage without a title here, such as
 * `PENDING_AI`. The keys mix review results with workflow stages.
 */
const reviewTitles: Record<string, string> = {
  VALID: '运动记录有效',
  INVALID: '运动记录无效',
  AWAITING_SUPPLEMENT: '请补充本次运动材料',
  PENDING_TEACHER: '补证已受理，等待教师复核',
}

export function seed(sports: Sports) {
  const { students } = demoOf(sports)
  const now = sports.clock.now()

  const add = (user: SportsUser, notice: Omit<NotificationProjection, 'id'>) => {
    const id = sports.newId()
    supportOf(sports).notices.set(id, { id, userId: user.id, ...notice })
  }
  // A notice more than 4 days old counts as read an hour after it came; at exactly 4 days it is
  // still unread.
  const readSoon = (createdAt: string, daysAgo: number) =>
    daysAgo > 4 ? new Date(Date.parse(createdAt) + 3_600_000).toISOString() : null

  for (const user of [students.lin, students.su]) {
    for (const record of recordListOf(sports, user)) {
      const content = reviewContentOf(record)
      if (!content || !record.submittedAt) continue
      // The review comes 20 hours after submission, capped at `now` so that no notice is dated in
      // the future.
      const createdAt = new Date(Math.min(now, Date.parse(record.submittedAt) + 20 * 3_600_000)).toISOString()
      add(user, {
        title: reviewTitles[content.stage]!,
        body: content.publicComment || '审核已完成，可在记录中查看。',
        createdAt,
        notificationType: 'EXERCISE_RECORD_RESULT',
        reviewContent: content,
        targetType: 'exercise_record',
        targetId: record.id,
        readAt: readSoon(createdAt, (now - Date.parse(createdAt)) / 86_400_000),
      })
    }
  }
  // Index 3 gives floor(5.4) = 5, so that notice dates from 6 days ago at 08:30 and is read; the
  // three before it are unread. The extra day keeps even index 0 in the past.
  for (let index = 0; index < 44; index += 1) {
    const daysAgo = Math.floor(index * 1.8)
    const createdAt = beijing(now, -daysAgo - 1, ['08:30', '12:10', '18:45'][index % 3])
    add(students.lin, {
      ...recurring[index % recurring.length]!,
      createdAt,
      targetId: null,
      readAt: readSoon(createdAt, daysAgo),
    })
  }
}

function reviewContentOf({
  workflowStage,
  materialVersion,
  currentReview,
}: StoredRecord): ReviewContent | null {
  // Waiting for the teacher is news only once more material has come in: version 2 qualifies, a
  // first submission doesn't.
  const supplemented = workflowStage === 'PENDING_TEACHER' && (materialVersion ?? 1) > 1
  const stage =
    workflowStage === 'DONE' ? currentReview?.result : supplemented ? 'PENDING_TEACHER' : workflowStage
  // A finished record without a review has no stage and is dropped here too.
  if (!stage || !reviewTitles[stage] || (stage === 'PENDING_TEACHER' && !supplemented)) return null
  return {
    version: 1,
    stage,
    reasonCode: currentReview?.reasonCode ?? null,
    publicComment: currentReview?.publicComment ?? null,
  }
}
