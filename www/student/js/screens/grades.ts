/*
 * Draws the page of confirmed results out of the workspace in the app's state: a card for the
 * endurance run, then one for the check-in minutes. Nothing is changed here, so each drawing
 * derives its words and figures afresh. The run card combines the student's gender with the
 * grades, while the minutes card and its supporting sentence both ask progressOf, which keeps
 * figure, bar and sentence in step. Amounts stay in hours until the moment they are written out as
 * minutes.
 */
import '../../css/screens/courses.css'
import { hoursAsMinutes, progressOf, wholeMinutes } from '../courses/progress'
import { tx } from '../i18n'
import { icon } from '../icons'
import { html, type Markup } from '../markup'
import type { App, SportsWorkspace } from '../shell/contract'
import { formatRunTime } from './endurance'
import { lanes, progressBar } from './pieces'

/** What has been confirmed: the time of the endurance run, and the minutes that count. */
export const renderGrades = ({ state }: App) => html`<div data-scroll-key="grades">
    <div class="ui-field-hero on-field dash-field result-field">${lanes()}
      <h1 class="headline-small">${tx('记录与进度', 'Records and progress')}</h1>
      <p class="muted">${tx('本学期完成情况', "This semester's progress")}</p>
      <p class="fine">${tx('查看已计入的运动时长和教师确认的体测用时。', 'View credited exercise duration and fitness times confirmed by your teacher.')}</p>
      ${runCard(state.workspace)}
    </div>
    <div class="dash-body">${minutesCard(state.workspace, state.isLoading)}</div>
  </div>`

export const cardTitle = (iconName: string, title: string, supporting: string) =>
  html`<div class="card-title"><span>${icon(iconName)}</span><div><h2 class="title-medium">${title}</h2><p>${supporting}</p></div></div>`

/**
 * The keys are lower case because runCard lowers the gender before it looks here. Each pair is
 * Chinese first, then English, the order that tx takes.
 */
const distances: Record<string, [string, string]> = {
  male: ['1000 米', '1000 m'],
  female: ['800 米', '800 m'],
}

function runCard({ student, grades }: SportsWorkspace) {
  const gender = student.gender.trim().toLowerCase()
  // Object.hasOwn keeps inherited names such as "constructor" from being found as a distance. "
  // Male " becomes "male" and gives 1000 m; an empty or other gender falls back to the text that
  // names both distances.
  const distance = tx(
    ...((Object.hasOwn(distances, gender) && distances[gender]) || ['800 米 / 1000 米', '800 m / 1000 m']),
  )
  const { enduranceRunStatus: status, enduranceRunTimeSeconds: seconds } = grades
  const words = (text: string) => html`<span class="run-time is-words">${text}</span>`
  const time = formatRunTime(seconds)
  // A run counts as recorded only if its seconds also format to some text; a recorded status
  // without a usable time ends in the last branch, as not recorded. The time is cut into runs of
  // digits and single other characters so that the separators can be styled apart: "4:05" would
  // become "4", ":" and "05". The match can't be null, since the text isn't empty there.
  const [value, supporting]: [Markup, string] =
    status === 'recorded' && time
      ? [
          html`<span class="num run-time">${time.match(/\d+|\D/g)!.map((part) => (/\d/.test(part) ? part : html`<i>${part}</i>`))}</span>`,
          tx('已确认的测试用时', 'Confirmed test time'),
        ]
      : status === 'exempt'
        ? [
            words(tx('免测', 'Exempt')),
            tx('耐力跑免测，不记录用时', 'Endurance exemption · no recorded time'),
          ]
        : [
            words(tx('暂未记录', 'Not recorded')),
            tx('仅显示已确认用时或免测', 'Only confirmed time or exemption is shown'),
          ]
  return html`<section>${cardTitle('directions-run', tx(`${distance} 跑步`, `${distance} run`), supporting)}${value}</section>`
}

function minutesCard(workspace: SportsWorkspace, isLoading: boolean) {
  const { target, ratio, ...progress } = progressOf(workspace)
  // Null stands for "not known yet": while loading, the sum and both smaller figures show a dash
  // and the bar is left out. The target is written all the same, and without one there is no bar
  // either.
  const done = isLoading ? null : progress.done
  const title = tx('打卡进度', 'Check-in progress')
  const unit = tx('分钟', 'min')
  const figure = (label: string, hours: number) =>
    html`<div><span>${label}</span><span class="num">${isLoading ? '—' : html`${wholeMinutes(hours)}<small>${unit}</small>`}</span></div>`
  return html`<section class="minutes">
    ${cardTitle('check', title, minutesLine(workspace, isLoading))}
    <p class="done"><span class="num">${done === null ? '—' : wholeMinutes(done)}</span><span>${done !== null && unit} / ${
      target === null ? tx('待后端同步', 'waiting for backend') : hoursAsMinutes(target)
    }</span></p>
    ${done !== null && target !== null && progressBar(ratio, title)}
    <div class="two-figures">
      ${figure(tx('课程相关', 'Course-related'), workspace.progress.course)}
      ${figure(tx('其他运动', 'Other exercise'), workspace.progress.general)}
    </div>
  </section>`
}

function minutesLine(workspace: SportsWorkspace, isLoading: boolean) {
  // The order of the checks below decides the sentence. Being qualified comes before having
  // nothing remaining, so zero remaining without that flag reads as waiting for the backend and
  // not as complete.
  const { target, remaining, isQualified } = progressOf(workspace)
  if (isLoading) return tx('正在同步最新打卡进度…', 'Loading the latest check-in progress…')
  if (target === null) {
    return tx(
      '有效分钟已累计；目标等待后端同步',
      'Valid minutes are summed; the target is waiting for backend sync',
    )
  }
  if (isQualified) return tx('已完成本学期打卡要求', 'Semester check-in requirement complete')
  if (remaining === 0) return tx('等待后端确认达标状态', 'Waiting for backend qualification confirmation')
  const left = hoursAsMinutes(remaining)
  return tx(`已按有效打卡累计，还需 ${left}`, `Summed from valid check-ins; ${left} remaining`)
}
