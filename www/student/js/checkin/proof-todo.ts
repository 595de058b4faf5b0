/*
 * Draws one request for more evidence as a block of inline spans: what was exercised, why more is
 * wanted, the teacher's words and the time left. proofTodoContext gathers the parts, timeLeft
 * picks a single sentence about the deadline, and moment formats both the start and the deadline
 * in the business time zone.
 */
import type { ProofTodo } from '../../../../contracts/sports'
import { currentLocale, tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { matchExactPublicReason } from '../notices/v81-review'
import { BUSINESS_TIME_ZONE } from '../time/business-time'
import { minutesText, sportOption } from './checkin-labels'

/** More than a headline holds. */
const LONG_COMMENT = 60

/** What a teacher asks for, and until when. It may stand inside a button. */
export function proofTodoContext(todo: ProofTodo) {
  const sport = sportOption(String(todo.sportType).toLowerCase())
  const seconds = todo.actualDurationSeconds
  // The filter below drops falsy parts together with their separators, so a duration that is no
  // finite number leaves no gap. Part minutes are cut off: 3599 seconds count as 59.
  const exercise = [
    moment(todo.startedAt, { year: 'numeric' }) ?? tx('日期待加载', 'Date unavailable'),
    todo.sportName || (sport ? tx(sport.zh, sport.en) : tx('运动打卡', 'Exercise check-in')),
    Number.isFinite(seconds) && minutesText(Math.floor(seconds / 60)),
  ]
  // The visible reason is tried only when the code is empty. A text that matches nothing is not
  // shown; general advice takes its place.
  const reason = matchExactPublicReason(todo.reasonCode || todo.studentVisibleReason)
  return html`<span class="proof-request">
    <span class="of"><b>${exercise.filter(Boolean).join(' · ')}</b>${todo.courseName || tx('课程打卡', 'Course exercise')} · ${tx('教师复核要求补证', 'Supplement requested by teacher')}</span>
    <span class="why">${tx('补证理由：', 'Reason: ')}${
      reason
        ? tx(reason.zh, reason.en)
        : tx('请查看教师说明或联系任课教师', 'Review the teacher note or contact your teacher')
    }</span>
    ${todo.publicComment && html`<span class="say${todo.publicComment.length > LONG_COMMENT && ' is-long'}"><span>${tx('教师说明：', 'Teacher note: ')}</span>${todo.publicComment}</span>`}
    <span class="due">${icon('schedule', 18)}<span>${timeLeft(todo)}</span></span>
  </span>`
}

function timeLeft({ paused, expired, deadlineAt }: ProofTodo) {
  // Paused is asked first, so a request that is both paused and expired reads as paused.
  if (paused) return tx('补证计时已暂停', 'Supplement timer paused')
  if (expired) return tx('补证已逾期', 'Supplement deadline missed')
  const deadline = moment(deadlineAt) ?? tx('暂未获取', 'Unavailable')
  return tx(`截止：${deadline}（北京时间）`, `Due: ${deadline} (Beijing time)`)
}

function moment(text: string | null, further: Intl.DateTimeFormatOptions = {}) {
  // Null becomes '', which parses to NaN just as unreadable text does; both give null, and the
  // callers put their own words there.
  const instant = Date.parse(text ?? '')
  if (Number.isNaN(instant)) return null
  return new Intl.DateTimeFormat(currentLocale(), {
    timeZone: BUSINESS_TIME_ZONE,
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
    ...further,
  }).format(instant)
}
