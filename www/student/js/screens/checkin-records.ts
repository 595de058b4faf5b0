/*
 * Lists the student's submitted records under their days, with a filter over what is loaded.
 * Refresh and paging both go through reloadRecordList, which keeps records and cursor in the
 * workspace and the loading and error flags in the check-in state; the render reads both. A page
 * either replaces the list or continues it by cursor, and after a replacement followRequests looks
 * for new evidence requests in the background.
 */
import '../../css/screens/checkin-records.css'
import { type ExerciseRecordView, toUserFacingError } from '../api'
import { mapSubmittedRecords } from '../api/mappers'
import { listMyRecordPage, listOwnProofTodos } from '../api/resources'
import { recordFilterMatches, recordsSkeletonHtml } from '../checkin/checkin-experience'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { creditTypeLabel, figure, sportIconName } from '../checkin/checkin-labels'
import { type CheckinState, checkinContext, checkinState } from '../checkin/checkin-state'
import { creditLabel, recordDay, recordSportName, reviewStatus } from '../checkin/record-texts'
import { tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import { emptyPlaceholder, spinner, userFacingErrorPanel } from '../ui'
import { revealError } from './pieces'

/** What has been submitted, newest day first. */
export function renderRecordsTab(app: CheckinHost) {
  const {
    loadingRecords: isLoading,
    recordListError: error,
    recordListMore,
    recordFilter,
  } = checkinState(app)
  // Drawn once, at the end that was being loaded: above the list after a refresh, below it when
  // the failed load was for older records.
  const failure =
    error &&
    html`<div class="records-error" ${data({ checkinMotion: 'record-error' })}>${userFacingErrorPanel(error, { compact: true })}</div>`
  const { records, recordNextCursor } = app.state.workspace
  const shown = records.filter((record) => recordFilterMatches(record, recordFilter))
  return html`${filters(recordFilter ?? 'all')}
    ${recordNextCursor && html`<p class="records-note">${tx('筛选当前已加载的记录，可继续加载更早记录', 'Filters apply to loaded records. Load earlier records to see more.')}</p>`}
    ${!recordListMore && failure}
    ${
      app.isApiMode() &&
      html`<button type="button" class="text-btn records-refresh" ${data({ action: 'checkin.refreshRecords' })}${isLoading && ' disabled'}>${isLoading ? spinner(18) : icon('refresh', 18)}${error ? tx('重试读取记录', 'Retry records') : tx('刷新记录', 'Refresh records')}</button>`
    }
    ${
      shown.length === 0 && !isLoading && !error
        ? emptyPlaceholder(
            tx('暂无记录', 'No records'),
            tx(
              '完成运动并提交后，可在这里查看审核结果。',
              'After submitting an exercise, view its review result here.',
            ),
          )
        : byDay(shown).map(([day, ofDay]) => dayGroup(app, day, ofDay))
    }
    ${isLoading && recordsSkeletonHtml()}
    ${recordListMore && failure}
    ${recordNextCursor && html`<button type="button" class="tonal-btn wide records-more" ${data({ action: 'checkin.moreRecords' })}${isLoading && ' disabled'}>${tx('加载更早记录', 'Load earlier records')}</button>`}`
}

function filters(current: NonNullable<CheckinState['recordFilter']>) {
  const button = (value: typeof current, label: string) =>
    html`<button type="button" class="category-btn${value === current && ' selected'}" aria-pressed="${String(value === current)}" ${data({ action: 'checkin.recordFilter', value })}>${label}</button>`
  return html`<div class="category-row" role="group" aria-label="${tx('筛选已加载记录', 'Filter loaded records')}">
    ${button('all', tx('全部', 'All'))}${button('course', tx('课程相关', 'Course'))}${button('general', tx('自主运动', 'Independent'))}
  </div>`
}

/** Both compared as text: they begin with the year. */
export function byDay(records: ExerciseRecordView[]) {
  // Descending: the empty day is smaller than any date and so goes last. Equal days give 0, which
  // lets the submission time decide.
  const newest = (a: string, b: string) => (a === b ? 0 : a < b ? 1 : -1)
  // A Map keeps the order of first insertion, so the days come out in the sorted order without a
  // second sort.
  const days = new Map<string, ExerciseRecordView[]>()
  for (const record of [...records].sort(
    (a, b) => newest(recordDay(a), recordDay(b)) || newest(a.submittedAt, b.submittedAt),
  )) {
    const day = recordDay(record)
    days.set(day, [...(days.get(day) ?? []), record])
  }
  return [...days]
}

const dayGroup = (
  app: CheckinHost,
  day: string,
  records: ExerciseRecordView[],
) => html`<section class="records-of-day">
    <h2 class="record-day">${day || tx('日期未提供', 'Date unavailable')}</h2>
    <ul>${records.map((record) => row(app, record))}</ul>
  </section>`

function row(app: CheckinHost, record: ExerciseRecordView) {
  const { id, sportCode, sportType, submittedAt, creditType, hours } = record
  // '2026-10-14 09:05' and '2026-10-14T09:05:00Z' both give '09:05'; text without such a part
  // gives undefined, and the time is left out.
  const time = /[T ](\d\d:\d\d)/.exec(submittedAt)?.[1]
  const { text, tone } = reviewStatus(record)
  // 1.5 hours give 90. Zero minutes get the is-none class below; the dash for a missing number
  // does not, being a non-empty string.
  const minutes = Number.isFinite(hours) ? Math.round(hours * 60) : '—'
  const isAwaited = app.state.workspace.proofTodos.some(({ recordId }) => recordId === id)
  return html`<li${id === checkinState(app).freshRecordId && html` class="is-fresh"`} ${data({ checkinRecord: id })}>
    <button type="button" class="record-row" ${data({ action: 'checkin.openRecord', recordId: id })}>
      <span class="glyph${tone === 'good' && ' is-counted'}">${icon(sportIconName(sportCode || sportType), 24)}</span>
      <span class="what"><b>${recordSportName(record)}</b><small>${time && `${time} · `}${creditTypeLabel(creditType)}</small></span>
      <span class="credit${!minutes && ' is-none'}">${figure(minutes)}<small>${creditLabel(record)}</small></span>
      ${icon('chevron-right', 20)}
      <span class="status-badge" ${data({ recordStatus: id })}${tone && html` data-tone="${tone}"`}>${text}</span>
    </button>
    ${isAwaited && html`<button type="button" class="text-btn" ${data({ action: 'checkin.selectProof', recordId: id })}>${tx('查看补证要求', 'View evidence request')}</button>`}
  </li>`
}

/** A teacher may have asked for more evidence since the workspace was read. */
async function followRequests(app: CheckinHost, records: ExerciseRecordView[]) {
  // Held across the wait, so a late answer goes to the workspace it was asked for and not to one
  // that replaced it.
  const { workspace } = app.state
  const known = new Set(workspace.proofTodos.map(({ recordId }) => recordId))
  // Asking costs a request, so it happens just when a loaded record awaits evidence and no request
  // for it is known yet.
  const isNew = ({ id, workflowStage }: ExerciseRecordView) =>
    workflowStage === 'AWAITING_SUPPLEMENT' && !known.has(id)
  if (!records.some(isNew)) return
  const todos = await listOwnProofTodos().catch(() => null) // the next refresh asks again
  if (!todos) return
  // The loaded ids join the known ones before the filter; without this step the new requests would
  // be thrown out as foreign. Known requests that the server no longer lists disappear here.
  for (const { id } of records) known.add(id)
  workspace.proofTodos = todos.items.filter(({ recordId }) => known.has(recordId)) // none of another class
  app.render()
}

/** Reads the first page of records, or adds the next one. */
export async function reloadRecordList(app: CheckinHost, append = false) {
  const ui = checkinState(app)
  const inPlace = checkinContext(app)
  // null stands for the first page. An append without a next cursor would therefore start over,
  // which is why the next line refuses it.
  const cursor = (append && app.state.workspace.recordNextCursor) || null
  if (!app.isApiMode() || ui.loadingRecords || (append && !cursor)) return
  // Set before the first await, so a second press in the same moment is turned away by the check
  // above.
  Object.assign(ui, { loadingRecords: true, recordListError: null, recordListMore: append })
  app.render()
  try {
    const page = await listMyRecordPage(cursor, app.state.workspace.recordEnrollmentId)
    const { workspace } = app.state
    // Another load may have begun the list anew: pages of two lists don't fit together.
    if (!inPlace() || (append && workspace.recordNextCursor !== cursor)) return
    const loaded = mapSubmittedRecords(page.data, {
      courseIdBySection: new Map(workspace.courses.map(({ classSectionId, id }) => [classSectionId, id])),
    })
    const known = new Set(workspace.records.map(({ id }) => id))
    // Pages may overlap: r1, r2 followed by r2, r3 gives r1, r2, r3. A first page replaces the
    // list instead.
    workspace.records = append ? [...workspace.records, ...loaded.filter(({ id }) => !known.has(id))] : loaded
    workspace.recordNextCursor = page.meta?.pagination?.nextCursor ?? null
    // Not awaited: the list appears without waiting for the requests, and a failure to read them
    // is swallowed there.
    if (!append) void followRequests(app, loaded)
  } catch (error) {
    if (inPlace()) ui.recordListError = toUserFacingError(error)
  } finally {
    // Also reached by the early return above; otherwise a dropped page would leave the list
    // loading for good.
    ui.loadingRecords = false
    if (app.ui.checkin === ui) {
      app.render()
      // The panel must be drawn before it can be brought into view.
      if (ui.recordListError) revealError(app)
    }
  }
}

export const recordActions: CheckinActions = {
  'checkin.recordFilter'(app, { dataset: { value } }) {
    // Dataset values are plain strings; this narrows them to the three filters and ignores
    // anything else.
    if (value !== 'all' && value !== 'course' && value !== 'general') return
    checkinState(app).recordFilter = value
    app.render()
  },
  'checkin.refreshRecords': (app) => reloadRecordList(app),
  'checkin.moreRecords': (app) => reloadRecordList(app, true),
}
