/*
 * Draws the page on which a student picks a category and a sport, reads the course's rules and
 * starts, and handles the choices made there. The actions write to the setup in the check-in state
 * and draw the page again; typing a custom sport name is the exception and updates the affected
 * elements in place. chosenSport turns the setup into one description that the heading and the
 * start hint share. The start button is ready when that hint is null. Without an active
 * enrollment, an invitation to join replaces the page.
 */
import type { CreditPolicy, SportsWorkspace } from '../api'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { figure, interactiveSportGlyph, sportLabel, summaryRow } from '../checkin/checkin-labels'
import {
  type CreditType,
  categoryLocked,
  checkinState,
  findCurrentCourse,
  isOpenSession,
} from '../checkin/checkin-state'
import { courseSportSelection } from '../checkin/course-sport'
import { blockedReason } from '../checkin/readiness'
import { OTHER_SPORT_TYPE } from '../checkin/session'
import { SPORT_OPTIONS } from '../checkin/sports-catalog'
import { currentCourse } from '../courses/course-selection'
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import { actionButton, spinner } from '../ui'
import { proofSubmitPanel } from './checkin-supplement'
import { lanes } from './pieces'

/**
 * Serves as the field's maxlength, as the cut made when input is stored, and as the check before
 * starting. All of them count UTF-16 units, so one emoji takes two or more.
 */
const MAX_SPORT_NAME = 32

/** Where an exercise is chosen and begun. */
export function renderPreparation(app: CheckinHost) {
  // Comes before the setup is read, since nothing can be chosen without a course.
  if (!app.hasActiveEnrollment()) return joinPanel(app)
  const ui = checkinState(app)
  // The sheet needs both conditions: pickerOpen may still be true after a change to the course
  // category, where there is no sport to pick.
  const isGeneral = ui.setup.creditType === 'general'
  return html`<div class="checkin-prep">
    ${categories(app)}
    ${sportIdentity(app)}
    ${creditPolicyChips(app.state.workspace.creditPolicy)}
    ${requirements(app)}
    <p class="checkin-note">${tx(
      '运动时拍摄至少 1 张照片或 1 个视频，结束后确认提交。',
      'Capture at least one photo or video, then confirm after exercise.',
    )}</p>
    ${proofSubmitPanel(app)}
    ${
      app.isApiMode() &&
      findCurrentCourse(app.state.workspace) &&
      html`<button type="button" class="text-btn history-btn" ${data({ action: 'checkin.historyOpen' })}>${tx('补录历史运动', 'Add past exercise')}</button>`
    }
    ${dock(app)}
    ${isGeneral && ui.pickerOpen && sportSheet(app)}
  </div>`
}

/**
 * The proof panel is included here as well, so it stays within reach for a student who has no
 * active enrollment.
 */
const joinPanel = (app: CheckinHost) => html`<section class="checkin-join">
    <h2 class="title-medium">${tx('加入体育课程', 'Join a sports course')}</h2>
    <p class="muted">${tx('扫码或输入邀请码加入本学期体育课', 'Join this semester’s sports course with a QR or invitation code.')}</p>
    ${actionButton({ label: tx('扫码加入课程', 'Scan QR to join'), iconName: 'qr-code-scanner', action: 'dashboard.scanJoin', filled: true })}
    ${actionButton({ label: tx('输入邀请码', 'Enter invitation code'), iconName: 'keyboard', action: 'dashboard.enterCode' })}
  </section>
  ${proofSubmitPanel(app)}`

/**
 * A closed category stays visible, disabled and marked as closed. It can at the same time be the
 * selected one, because being locked doesn't alter the stored choice.
 */
function categories(app: CheckinHost) {
  const { creditType } = checkinState(app).setup
  const button = (value: CreditType, label: string) => {
    const chosen = value === creditType
    const locked = categoryLocked(app.state.workspace, value)
    return html`<button type="button" class="category-btn${chosen && ' selected'}" aria-pressed="${String(chosen)}" ${data({ action: 'checkin.creditType', value })}${locked && ' disabled'}>${label}${locked && tx(' · 已关闭', ' · Closed')}</button>`
  }
  return html`<div class="category-row" role="group" aria-label="${tx('打卡类别', 'Check-in category')}">
    ${button('course', tx('课程相关', 'Course-related'))}${button('general', tx('自主运动', 'Independent exercise'))}
  </div>`
}

// The sport

/** What would be exercised now, and whether that is enough to begin. */
function chosenSport({ state, ui }: CheckinHost) {
  // In the course category the sport follows from the course's name, and the student has no say in
  // it. In the general one it comes from the catalogue or from the typed name.
  const { creditType, generalSportType, generalCustomSportName: custom } = checkinState({ state, ui }).setup
  if (creditType === 'course') {
    const course = findCurrentCourse(state.workspace)
    const sport = course && courseSportSelection(course.name)
    // When no sport results, the empty name makes the heading fall back to "Choose exercise" and
    // the empty type leaves out the glyph. A null sport is what makes the choice invalid.
    return {
      sportType: sport?.sportType ?? '',
      name: sport?.displayName ?? '',
      courseName: course?.name,
      isValid: sport !== null,
    }
  }
  if (generalSportType !== OTHER_SPORT_TYPE) {
    return { sportType: generalSportType, name: sportLabel({ sportType: generalSportType }), isValid: true }
  }
  const isValid = custom.trim() !== '' && custom.length <= MAX_SPORT_NAME
  return { sportType: OTHER_SPORT_TYPE, name: custom.trim() || ownSport(), isValid }
}

/**
 * A function and not a constant, so that the text is picked at each drawing and not once when the
 * module loads.
 */
const ownSport = () => tx('自定义运动', 'Your exercise')

/**
 * The custom-name action finds the heading through the sport-title class and its motion name, so a
 * change to either here must be made in that selector too.
 */
function sportIdentity(app: CheckinHost) {
  // Both values are needed for the custom field: generalSportType keeps its value while the course
  // category is selected, when the field must not appear.
  const { creditType, generalSportType } = checkinState(app).setup
  const { sportType, name, courseName } = chosenSport(app)
  const title = tx('本次运动', 'This exercise')
  return html`<section class="ui-field-hero on-field sport-identity" aria-label="${title}" ${data({ category: creditType, checkinMotion: 'sport-identity' })}>
    ${lanes()}
    <div class="sport-title">
      <div class="ui-grow">
        <p class="muted">${title}</p>
        <h2 ${data({ checkinMotion: 'sport' })}>${name || tx('选择运动', 'Choose exercise')}</h2>
        ${courseName && html`<p class="muted">${courseName}</p>`}
        ${
          creditType === 'general' &&
          html`<button type="button" class="text-btn" aria-haspopup="dialog" ${data({ action: 'checkin.pickerOpen' })}>${tx('更换运动项目', 'Change exercise')}${icon('chevron-right', 18)}</button>`
        }
      </div>
      ${sportType && interactiveSportGlyph(sportType, 30, true)}
    </div>
  </section>
  ${creditType === 'general' && generalSportType === OTHER_SPORT_TYPE && customSportField(app)}`
}

/**
 * The value is drawn from the state, so a full redraw brings back what was typed. The counter
 * shows the raw length, spaces included, and is later updated through its data attribute.
 */
function customSportField(app: CheckinHost) {
  const { generalCustomSportName: name } = checkinState(app).setup
  return html`<div class="custom-sport">
    <label class="field-label" for="checkin-custom-sport">${tx('具体运动名称', 'Exercise name')}<span class="field-required" aria-hidden="true">&nbsp;*</span></label>
    <input class="ui-input" id="checkin-custom-sport" maxlength="${MAX_SPORT_NAME}" value="${name}" required autocomplete="off" enterkeyhint="done" placeholder="${tx('例如：瑜伽、轮滑', 'For example: yoga or skating')}" ${data({ input: 'checkin.customSport' })}>
    <p class="field-supporting" data-custom-sport-counter>${name.length}/${MAX_SPORT_NAME}</p>
  </div>`
}

/**
 * Choosing a sport redraws the sheet without closing it; the backdrop, the close button and "Done"
 * do that. The backdrop is left out of the tab order, since the other buttons already give
 * keyboard users a way out.
 */
const sportSheet = (app: CheckinHost) => {
  // pickerExpanded may not have been set yet, which is why aria-expanded goes through Boolean: it
  // must read "false", not "undefined".
  const { setup, pickerExpanded } = checkinState(app)
  const sports = SPORT_OPTIONS.map(({ value, zh, en, icon: drawing }) => {
    const chosen = value === setup.generalSportType
    return html`<button type="button" class="sport-btn${chosen && ' selected'}" aria-pressed="${String(chosen)}" ${data({ action: 'checkin.sport', value })}>${icon(drawing, 28)}<span>${tx(zh, en)}</span>${chosen && icon('check', 18, 'sport-check')}</button>`
  })
  return html`<div class="sheet-scrim">
    <button type="button" class="sheet-backdrop" tabindex="-1" aria-label="${tx('关闭运动选择', 'Close exercise picker')}" ${data({ action: 'checkin.pickerClose' })}></button>
    <section class="bottom-sheet sport-sheet${pickerExpanded && ' is-expanded'}" role="dialog" aria-modal="true" aria-labelledby="sport-sheet-title" data-sport-sheet>
      <button type="button" class="sheet-handle" aria-expanded="${String(Boolean(pickerExpanded))}" aria-label="${tx('展开或收起运动选择', 'Expand or collapse exercise picker')}" data-sheet-handle ${data({ action: 'checkin.pickerExpand' })}><i class="handle"></i></button>
      <header>
        <div class="ui-grow"><p class="muted ui-small">${tx('自主运动', 'Independent exercise')}</p><h2 id="sport-sheet-title">${tx('选择运动项目', 'Choose exercise')}</h2></div>
        <button type="button" class="ui-icon-btn" aria-label="${tx('关闭', 'Close')}" ${data({ action: 'checkin.pickerClose' })}>${icon('close')}</button>
      </header>
      <div class="sheet-body sport-grid" ${data({ checkinScroll: 'sport-picker' })}>${sports}</div>
      <footer><button type="button" class="primary-btn wide" ${data({ action: 'checkin.pickerClose' })}>${tx('选好了', 'Done')}</button></footer>
    </section>
  </div>`
}

// What the course asks

const isWhole = (value: number | null | undefined, least = 1): value is number =>
  Number.isInteger(value) && value! >= least

export function creditPolicyChips(policy: CreditPolicy | null) {
  // A missing policy becomes an empty object, so both figures are undefined and are drawn as '—'.
  // The same happens to 0, 7.5 and null, as isWhole asks for an integer of at least 1. Just the
  // missing minimum also brings the advice to refresh.
  const { minCreditThresholdMinutes: minimum, maxCreditMinutes: maximum } = policy ?? {}
  return html`<div class="policy-chips">
      <div><span>${tx('最低运动时长', 'Minimum duration')}</span>${figure(isWhole(minimum) ? minimum : '—')}</div>
      <div><span>${tx('到点自动结束', 'Ends automatically at')}</span>${figure(isWhole(maximum) ? maximum : '—')}</div>
    </div>
    ${
      !isWhole(minimum) &&
      html`<p class="hint-line" role="status">${tx(
        '最短运动时长暂未获取，请刷新后重试。',
        'The minimum exercise duration is unavailable. Refresh and try again.',
      )}</p>`
    }`
}

function dailyHours({
  windowMode,
  dailyStartTime: start,
  dailyEndTime: end,
}: SportsWorkspace['checkInTimeWindow']) {
  if (windowMode !== 'unavailable') {
    // Only two explicit nulls mean the whole day. If one end is missing or empty, neither test
    // passes and the hours are called unavailable, so half a window isn't mistaken for an open
    // one. 06:00 and 22:00 give "06:00–22:00 (Beijing time)".
    if (start === null && end === null) return tx('全天（北京时间）', 'All day (Beijing time)')
    if (start && end) return tx(`${start}–${end}（北京时间）`, `${start}–${end} (Beijing time)`)
  }
  return tx('每日打卡时间暂不可用', 'Check-in hours unavailable')
}

function requirements(app: CheckinHost) {
  const { workspace } = app.state
  // The local name window hides the browser's global one within this function.
  const { checkInTimeWindow: window, creditPolicy } = workspace
  // Here 0 is a valid limit and shows as "0 times", unlike the durations above; an absent limit
  // shows as '—'.
  const times = (value: number | undefined) => (isWhole(value, 0) ? tx(`${value} 次`, `${value} times`) : '—')
  const teacher = currentCourse(workspace)?.teacher
  // One known date is enough for the row, and the other end is then drawn as '—'. With neither,
  // the row is left out.
  const { dateRangeStart: first, dateRangeEnd: last, excludedDates } = window
  return html`<details class="disclosure checkin-disclosure" ${data({ checkinDisclosure: 'requirements', checkinMotion: 'requirements' })}>
    <summary>${tx('运动要求', 'Exercise requirements')}</summary>
    <div>
      ${summaryRow(tx('每日可运动时间', 'Daily exercise hours'), dailyHours(window))}
      ${summaryRow(tx('每天最多计入', 'Daily maximum'), times(creditPolicy?.dailyLimit))}
      ${summaryRow(tx('每周最多计入', 'Weekly maximum'), times(creditPolicy?.weeklyLimit))}
      ${teacher && summaryRow(tx('任课教师', 'Instructor'), teacher)}
      ${(first || last) && summaryRow(tx('开放日期', 'Open dates'), `${first || '—'} – ${last || '—'}`)}
      ${excludedDates.length > 0 && summaryRow(tx('排除日期', 'Excluded dates'), excludedDates.join('、'))}
      ${
        app.isApiMode() &&
        html`<p class="muted ui-small">${tx(
          '开始时核验课程开放时间及本人补练资格',
          'Course hours and your makeup authorization are checked when starting.',
        )}</p>`
      }
    </div>
  </details>`
}

// The start

/** Why the button waits, in the words below which it stands. */
function startHint(app: CheckinHost) {
  // A blocking reason takes precedence over a missing name. Null means that nothing blocks and the
  // sport is valid; dock and the custom-name action both treat it as ready.
  const reason = blockedReason(app)
  if (reason !== null || chosenSport(app).isValid) return reason
  return tx('请填写具体运动名称', 'Enter the exercise name')
}

/**
 * The hint's paragraph is drawn even when there is nothing to say, just hidden, so the custom-name
 * action can fill and reveal it without a redraw. A running transition or missing write permission
 * disables the button too, but neither changes data-ready or the hint.
 */
function dock(app: CheckinHost) {
  const { sessionTransitioning: busy } = checkinState(app)
  const hint = startHint(app)
  const ready = hint === null
  // A session still open on the server turns the same button into one that restores it; the action
  // name stays the same.
  const label = isOpenSession(app.state.workspace.activeServerSession)
    ? tx('恢复运动', 'Restore exercise')
    : tx('开始运动', 'Start exercise')
  return html`<div class="checkin-dock">
    <p class="hint" role="status" data-checkin-start-hint${ready && ' hidden'}>${hint}</p>
    <button type="button" class="primary-btn wide" ${data({
      action: 'checkin.start',
      ready: ready ? 'true' : 'false',
      checkinMotion: 'start-button',
    })}${(!ready || busy || !app.isWriteAllowed()) && ' disabled'}${busy && html` aria-busy="true"`}>${busy && spinner(20, 'on-primary')}${label}</button>
  </div>`
}

/**
 * Entries receive the pressed or edited element, whose data attributes carry the value. Locks are
 * checked again here, because the workspace can have changed since the button was drawn.
 */
export const preparationActions: CheckinActions = {
  'checkin.creditType'(app, { dataset: { value } }) {
    // A data attribute is any string or undefined; this narrows it to the two categories before it
    // is stored.
    if (value !== 'course' && value !== 'general') return
    if (categoryLocked(app.state.workspace, value)) return
    // The general sport and custom name are left alone, so switching to the course category and
    // back restores them.
    checkinState(app).setup.creditType = value
    app.render()
  },
  'checkin.sport'(app, { dataset: { value } }) {
    const { setup } = checkinState(app)
    if (!value || setup.creditType !== 'general' || categoryLocked(app.state.workspace, 'general')) return
    setup.generalSportType = value
    // Moving to a catalogue sport discards the typed name, while picking the custom option again
    // keeps it.
    if (value !== OTHER_SPORT_TYPE) setup.generalCustomSportName = ''
    app.render()
  },

  /** Written into the page as it stands: a word may be half typed. */
  'checkin.customSport'(app, element) {
    const { setup } = checkinState(app)
    // Cut here too, so the stored name keeps to the limit even if the field holds more. The checks
    // and texts below read the state, so this has to come first.
    setup.generalCustomSportName = (element as HTMLElement as HTMLInputElement).value.slice(0, MAX_SPORT_NAME)
    const find = (selector: string) => app._viewport?.querySelector<HTMLElement>(selector)
    // Uses textContent, so characters such as < in a typed name appear as text and aren't parsed
    // as markup. A place that isn't on the page is skipped.
    const say = (selector: string, text: string) => {
      const place = find(selector)
      if (place) place.textContent = text
    }
    const reason = startHint(app)
    say('[data-custom-sport-counter]', `${setup.generalCustomSportName.length}/${MAX_SPORT_NAME}`)
    say('.sport-title [data-checkin-motion="sport"]', chosenSport(app).name)
    say('[data-checkin-start-hint]', reason ?? '')
    // Emptied and hidden together, as in the full drawing; typing the first letter of a name
    // removes the hint, deleting it brings the hint back.
    find('[data-checkin-start-hint]')?.toggleAttribute('hidden', reason === null)
    const start = find('[data-action="checkin.start"]') as HTMLButtonElement | null | undefined
    if (!start) return
    start.disabled = reason !== null || !app.isWriteAllowed()
    start.dataset.ready = String(reason === null)
  },

  'checkin.pickerOpen': (app) => showPicker(app, { pickerOpen: true }),
  'checkin.pickerClose': (app) => showPicker(app, { pickerOpen: false }),
  'checkin.pickerExpand': (app) => showPicker(app, { pickerExpanded: !checkinState(app).pickerExpanded }),
}

/**
 * Just the keys passed in are overwritten. Closing the sheet therefore leaves pickerExpanded as it
 * was, and the sheet opens next time at the size it last had.
 */
function showPicker(app: CheckinHost, picker: { pickerOpen?: boolean; pickerExpanded?: boolean }) {
  Object.assign(checkinState(app), picker)
  app.render()
}
