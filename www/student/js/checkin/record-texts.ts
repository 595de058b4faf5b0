/*
 * Turns a record and its evidence into the short texts a student reads: title, sport, day, review
 * state, note, times and durations. The functions keep no state; they take the record or a value
 * and return words, with a fallback where data is missing. The review stage and the public reason
 * are worked out by the notices module, and this code chooses the wording and tone around them.
 */
import type { ExerciseRecordView, RecordProof } from '../api'
import { tx } from '../i18n'
import {
  REVIEW_STAGES,
  resolvePublicReasonModel,
  reviewStageFromRecord,
  SYSTEM_OVERDUE_REASON,
} from '../notices/v81-review'
import { exerciseDateTime } from './checkin-labels'
import { SPORT_OPTIONS } from './sports-catalog'

// What a submitted record says of itself. Everything is chosen while drawing, so that it follows the language.

const plainTitles = ['', '运动打卡', 'Exercise check-in']

/**
 * Trimming serves only the comparison. A blank title or the general title in either language is
 * translated; any other comes back untouched.
 */
export const recordTaskTitle = ({ taskTitle }: Pick<ExerciseRecordView, 'taskTitle'>) =>
  plainTitles.includes(taskTitle.trim()) ? tx('运动打卡', 'Exercise check-in') : taskTitle

export function recordSportName(record: Pick<ExerciseRecordView, 'sportType' | 'taskTitle'>) {
  const name = record.sportType.trim()
  if (!name) return recordTaskTitle(record)
  // Only the catalog value is compared without regard to case: 'TABLE_TENNIS' is found, while the
  // Chinese and English names must match exactly.
  const sport = SPORT_OPTIONS.find(
    ({ value, zh, en }) => value === name.toLowerCase() || zh === name || en === name,
  )
  return sport ? tx(sport.zh, sport.en) : record.sportType
}

/**
 * Cuts the date from the text as written, without converting the time zone; with neither field the
 * result is ''.
 */
export const recordDay = ({ businessDate, submittedAt }: ExerciseRecordView) =>
  (businessDate || submittedAt || '').slice(0, 10)

// The review

const tones = new Map([
  [REVIEW_STAGES.ValidCredited, 'good'],
  [REVIEW_STAGES.PendingStudentSupplement, 'warn'],
  [REVIEW_STAGES.Invalid, 'bad'],
])

/**
 * The tone is looked up by object identity, so the stage must be the very object held in
 * REVIEW_STAGES; a copy would get no tone. Stages not in the map have an undefined tone.
 */
export function reviewStatus(record: ExerciseRecordView) {
  const stage = reviewStageFromRecord(record)
  return { text: tx(stage.zh, stage.en), tone: tones.get(stage) }
}

export const creditLabel = ({ reviewResult }: Pick<ExerciseRecordView, 'reviewResult'>) =>
  reviewResult === 'INVALID' ? tx('未计入学时', 'Not credited') : tx('计入时长', 'Credited time')

/** What the student may read about the review; a teacher's own words come first. */
export function publicNote(record: ExerciseRecordView) {
  const { reviewPublicComment, reviewResult: result, workflowStage: stage, hours, serverStatus } = record
  if (reviewPublicComment) return reviewPublicComment
  // A known reason goes before the bare result, so a rejection for unclear evidence names that
  // cause instead of the general sentence.
  const model = resolvePublicReasonModel(record)
  if (model.kind === 'teacher') return tx(model.reason.zh, model.reason.en)
  if (model.kind === 'systemOverdue') return tx(SYSTEM_OVERDUE_REASON.zh, SYSTEM_OVERDUE_REASON.en)
  if (result === 'VALID') {
    return hours > 0
      ? tx('记录有效，已计入运动时长。', 'Record valid; hours credited.')
      : tx('记录有效，当前未计入考核进度。', 'Record valid; currently not credited toward the target.')
  }
  if (result === 'INVALID') return tx('记录未通过审核。', 'Record was rejected.')
  if (stage === 'AWAITING_SUPPLEMENT') return tx('等待补充材料。', 'Supplementary evidence required.')
  if (stage === 'TECHNICAL') return tx('材料技术处理中。', 'Evidence is being processed.')
  // VALID and INVALID have returned by now, so any other result counts as still waiting, as does a
  // submitted record without one.
  return result || serverStatus === 'SUBMITTED'
    ? tx('材料已受理，等待审核。', 'Evidence received; awaiting review.')
    : tx('记录缺少有效审核状态。', 'The record has no valid review state.')
}

// Times

const notAvailable = () => tx('未提供', 'Not available')

export function recordDetailTime(value: string | null | undefined) {
  if (!value) return notAvailable()
  const instant = Date.parse(value)
  // Text that can't be parsed is shown as it came.
  return Number.isNaN(instant) ? value : exerciseDateTime(instant)
}

export function durationDetail(total: number | null | undefined) {
  if (total == null) return notAvailable()
  // 3725 seconds split into 1 hour, 62 % 60 = 2 minutes and 5 seconds.
  const [hours, minutes, seconds] = [Math.floor(total / 3600), Math.floor(total / 60) % 60, total % 60]
  return [
    hours > 0 && tx(`${hours}小时`, `${hours}h`),
    (minutes > 0 || (hours === 0 && seconds === 0)) && tx(`${minutes}分钟`, `${minutes}m`),
    seconds > 0 && tx(`${seconds}秒`, `${seconds}s`),
  ]
    .filter(Boolean)
    .join('')
}

// The evidence

export function proofSummaryText({ proofPhotoCount, proofVideoCount, proofSummary }: ExerciseRecordView) {
  // The stored summary speaks only when both counts are zero; otherwise the text is built from the
  // counts.
  if (proofPhotoCount + proofVideoCount === 0) return proofSummary
  const photos = tx(
    `${proofPhotoCount} 张图片`,
    `${proofPhotoCount} ${proofPhotoCount === 1 ? 'photo' : 'photos'}`,
  )
  const videos = tx(
    `${proofVideoCount} 个短视频`,
    `${proofVideoCount} ${proofVideoCount === 1 ? 'video' : 'videos'}`,
  )
  return [proofPhotoCount > 0 && photos, proofVideoCount > 0 && videos].filter(Boolean).join(tx('，', ', '))
}

/** A name that the client gave is given again, in the language of now. */
export function proofDisplayName({ source, fileName, type }: RecordProof) {
  // The whole name must match, so 'Exercise video 2' yields '2', while a name with an extension
  // yields undefined.
  const number = /^(?:运动照片|运动视频|Exercise photo|Exercise video) (\d+)$/.exec(fileName)?.[1]
  // Pattern and source must both fit; a file from elsewhere that happens to bear such a name keeps
  // it. The noun then follows the proof's type, not the old name.
  if (!number || !source?.startsWith('media:')) return fileName || tx('媒体文件', 'Media file')
  return type === 'video'
    ? tx(`运动视频 ${number}`, `Exercise video ${number}`)
    : tx(`运动照片 ${number}`, `Exercise photo ${number}`)
}

export function proofDuration(seconds: number | null | undefined) {
  // Zero and NaN end here too, as an empty text.
  if (!seconds) return ''
  // Rounding first keeps the rest below 60: 59.6 gives 1m0s, never 60s.
  const whole = Math.round(seconds)
  const [minutes, rest] = [Math.floor(whole / 60), whole % 60]
  return minutes > 0 ? tx(`${minutes}分${rest}秒`, `${minutes}m${rest}s`) : tx(`${rest}秒`, `${rest}s`)
}
