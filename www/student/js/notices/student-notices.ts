/**
 * Sorts notices into kinds and holds back those that students aren't shown. The target decides the
 * kind first, then the category, then the first pattern that matches title and text. A notice
 * without a kind, without words, or with words about grades yields null. The list function puts
 * each notice through this, keeps their order and leaves out the nulls.
 */
export type NoticeKind = 'maintenance' | 'feedback' | 'deadline' | 'review' | 'membership' | 'progress'

interface Notice {
  title?: string | null
  message?: string | null
  body?: string | null
  category?: string | null
  notificationType?: string | null
  targetType?: string | null
  targetRoute?: string | null
}

export type StudentNotice<Source extends Notice = Notice> = Source & {
  kind: NoticeKind
  /** Opening the notice leads to the exemption applications. */
  opensExemption: boolean
}

const targetKinds: Record<string, NoticeKind> = {
  maintenance: 'maintenance',
  system_mode: 'maintenance',
  feedback: 'feedback',
  membership: 'membership',
  enrollment: 'membership',
  course_invite: 'membership',
  invitation: 'membership',
  course: 'membership',
  exercise_record: 'review',
  exercise: 'review',
  record: 'review',
  supplement: 'review',
  exemption: 'review',
  certification: 'review',
  application: 'review',
  endurance: 'progress',
}
const categoryKinds: Record<string, NoticeKind> = {
  deadline: 'deadline',
  review: 'review',
  organization: 'membership',
}
/** Parts of words, in the order in which they decide. */
const terms: [NoticeKind, RegExp][] = [
  ['maintenance', /维护|服务恢复|系统模式|maintenance|service restoration/i],
  ['feedback', /反馈|工单|feedback|support ticket/i],
  ['deadline', /截止|到期|剩余时间|deadline|expire|time remaining/i],
  [
    'review',
    /审核|材料|补充|补证|复核|有效|无效|免测|认证|review|material|supplement|evidence|valid|exemption|certification/i,
  ],
  ['membership', /入班|退班|课程成员|邀请|enrol|membership|invitation/i],
  ['progress', /分钟|运动进度|原始用时|minute|activity progress|raw time/i],
]
/** Students never read about marks or places in a ranking here. English words count only as a whole. */
const grades =
  /成绩|得分|分数|换算分|等级|排名|名次|绩点|及格|优秀|良好|\b(score|grade|rank|ranking|gpa)\b|\d+(\.\d+)?\s*points?\b|\bpoints?\s*[:=：]?\s*\d/i

const exemptionTargets = [
  'exemption',
  'physical_test_exemption',
  'checkin_exemption',
  'certification',
  'application',
]

/**
 * The own-key test keeps a name such as 'constructor' from finding an inherited member; undefined
 * lets the next look-up have its turn.
 */
const find = (kinds: Record<string, NoticeKind>, name: string) =>
  Object.hasOwn(kinds, name) ? kinds[name] : undefined

/** The notice with its kind, or null when students don't see it. */
export function classifyStudentNotice<Source extends Notice>(notice: Source): StudentNotice<Source> | null {
  const title = notice.title?.trim() ?? ''
  const text = (notice.message || notice.body || '').trim()
  if (!title || !text) return null

  const words = `${title}\n${text}`
  const target = (notice.targetType || notice.targetRoute || '').trim().toLowerCase()
  const category = (notice.category || notice.notificationType || '').trim().toLowerCase()
  // Has to come before the kind is sought: a final grade whose words are just '记录' and '已更新'
  // passes the word test below, and with the category 'review' it would be shown.
  if (target === 'final_grade' || category === 'final_grade') return null

  // '请在截止前补充材料' is a deadline by its words, because that pattern stands before the one for
  // reviews. With the target 'Exercise_Record', put in lower case above, the same words are a
  // review.
  const kind =
    find(targetKinds, target) ??
    find(categoryKinds, category) ??
    terms.find(([, pattern]) => pattern.test(words))?.[0]
  // Words about grades hide a notice even when its target or category has settled the kind.
  if (!kind || grades.test(words)) return null

  // The target 'application' is too broad by itself, so the words must also speak of an exemption
  // or certification. The other listed targets are enough alone.
  const opensExemption =
    exemptionTargets.includes(target) &&
    (target !== 'application' || /免测|认证|exemption|certification/i.test(words))
  return { ...notice, kind, opensExemption }
}

export function toVisibleStudentNotices<Source extends Notice>(
  notices: readonly Source[] | null | undefined,
) {
  // Null, undefined and anything else that isn't an array give an empty list.
  if (!Array.isArray(notices)) return []
  return (notices as readonly Source[]).map(classifyStudentNotice).filter((notice) => notice !== null)
}
