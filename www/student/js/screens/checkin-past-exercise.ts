/*
 * Lets a student enter an exercise done on an earlier day and add files as its evidence. Opening
 * the form fetches the class's settings, submitting it creates a session on the server, and the
 * answer is saved as an already finished local session that the normal check-in flow then
 * restores. Files can be added once that session exists. Every request is preceded by taking a
 * check of the current place, which is asked again after the wait so that a late answer doesn't
 * disturb another page.
 */
import type { ExerciseSession, HistorySettings } from '../../../../contracts/sports'
import { call } from '../api/call'
import { getHistorySettings } from '../api/resources'
import { apiFailureDialog } from '../checkin/checkin-failure'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import {
  accountId,
  checkinContext,
  checkinState,
  draftScope,
  exerciseOf,
  findCurrentCourse,
} from '../checkin/checkin-state'
import {
  type ExerciseDetails,
  isLive,
  type LiveExercise,
  saveSession,
  startSession,
} from '../checkin/session'
import { tx } from '../i18n'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionElement } from '../shell/contract'
import { fieldLabel, spinner } from '../ui'
import { addDraftFromFile, awaitPhotos } from './checkin-add-photo'
import { restoreCheckinContinuity } from './checkin-continuity'
import { chosenDetails } from './checkin-session'
import { filesOf } from './choose-files'

// When it was

/** Today is never over: the last day that may be entered is yesterday, or earlier where the class says so. */
export function latestPastDate({
  today,
  latestDate,
}: Pick<HistorySettings, 'today'> & { latestDate?: string }) {
  // Parsing and subtracting both happen in UTC, so the device's time zone can't shift the day.
  // From 2026-03-01 the day number becomes 0, which setUTCDate turns into 2026-02-28.
  const day = new Date(`${today}T00:00:00Z`)
  day.setUTCDate(day.getUTCDate() - 1)
  const yesterday = day.toISOString().slice(0, 10)
  // Dates written as YYYY-MM-DD sort as text in calendar order. With yesterday at 2026-02-28, a
  // limit of 2026-02-10 wins, while 2026-03-05 or no limit gives yesterday.
  return latestDate && latestDate < yesterday ? latestDate : yesterday
}

async function openForm(app: CheckinHost) {
  const course = findCurrentCourse(app.state.workspace)
  if (!course || !app.isWriteAllowed()) return
  // Taken before the request, so it stands for the place where the form was asked for.
  const inPlace = checkinContext(app)
  try {
    const settings = await getHistorySettings(course.classSectionId)
    if (!inPlace()) return
    if (!settings.enabled) {
      return app.showDialog({
        title: tx('历史补卡', 'Past exercise'),
        body: tx('教师尚未开放本课程历史补卡。', 'Your teacher has not enabled past exercise entries.'),
        buttons: [{ label: tx('知道了', 'OK'), action: 'dialog.close' }],
      })
    }
    // Kept in the check-in state as well, beyond the dialog built from it.
    checkinState(app).historySettings = settings
    showForm(app, settings, latestPastDate(settings))
  } catch (error) {
    if (!inPlace()) return
    apiFailureDialog(app, error, tx('无法读取补卡范围', 'Cannot load past exercise settings'))
  }
}

const fieldOf = ({ _viewport }: CheckinHost, name: 'date' | 'time' | 'minutes') =>
  _viewport?.querySelector<HTMLInputElement>(`#past-${name}`)

/**
 * The form's own submit and the dialog's button name the same action. The hidden submit button is
 * there so that Enter works in a form with several fields.
 */
function showForm(app: CheckinHost, { earliestDate, maximumMinutes }: HistorySettings, latest: string) {
  const maximum = maximumMinutes ?? 60
  // Without values in their markup the fields keep what is typed, whatever is drawn meanwhile.
  const form = html`<form class="past-form" ${data({ submit: 'checkin.historyCreate' })}>
    <p class="past-limit">${tx('教师审核后计入学时', 'Hours count after teacher approval')} · ${tx('单次最多', 'Maximum')} ${maximum} ${tx('分钟', 'minutes')}</p>
    <div>${fieldLabel({ id: 'past-date', label: tx('日期', 'Date') })}<input class="ui-input" id="past-date" type="date" required min="${earliestDate}" max="${latest}"></div>
    <div>${fieldLabel({ id: 'past-time', label: tx('开始时间（北京时间）', 'Start time (Beijing time)') })}<input class="ui-input" id="past-time" type="time" required></div>
    <div>${fieldLabel({ id: 'past-minutes', label: tx('运动时长（分钟）', 'Duration (minutes)') })}<input class="ui-input" id="past-minutes" type="number" inputmode="numeric" required min="1" max="${maximum}" step="1"></div>
    <button type="submit" hidden></button>
  </form>`
  app.showDialog({
    title: tx('补录历史运动', 'Add past exercise'),
    body: tx(
      '填写实际运动日期和时长，随后上传凭证。补卡须教师审核，按所选日期计算次数。',
      'Enter the actual date and duration, then upload evidence. Teacher review is required.',
    ),
    contentHtml: form,
    buttons: [
      { label: tx('取消', 'Cancel'), action: 'dialog.close' },
      { label: tx('添加凭证', 'Add evidence'), action: 'checkin.historyCreate' },
    ],
  })
  // The fields exist only once the dialog is drawn, so these lines must follow showDialog; before
  // it the lookup would find nothing and the assignment would throw.
  fieldOf(app, 'date')!.value = latest
  fieldOf(app, 'time')!.value = '12:00'
  // A maximum of 45 prefills 45, one of 120 prefills 60, so the first value is within the limit.
  fieldOf(app, 'minutes')!.value = String(Math.min(60, maximum))
}

/** What is in the form, or null when something in it can't be: the browser says what. */
function entered(app: CheckinHost) {
  const fields = (['date', 'time', 'minutes'] as const).map((name) => fieldOf(app, name))
  // some stops at the first field that fails, so the browser shows one message at a time. A field
  // that isn't on the page counts as failed too.
  if (fields.some((field) => !field?.reportValidity())) return null
  const [date, time, minutes] = fields.map((field) => field!.value)
  // The fixed +08:00 matches the label's Beijing time, whatever zone the device is in. With
  // 2026-02-28, 12:00 and 45 this gives 2026-02-28T12:00:00+08:00 and 2700 seconds; slice drops
  // any seconds the browser adds to the time.
  return { startedAt: `${date}T${time!.slice(0, 5)}:00+08:00`, durationSeconds: Number(minutes) * 60 }
}

async function create(app: CheckinHost) {
  const ui = checkinState(app)
  const course = findCurrentCourse(app.state.workspace)
  const { dialog } = app.state
  // An exercise under way, or one being started or ended, must not be replaced by the entry.
  const isFree = !ui.sessionTransitioning && !isLive(exerciseOf(app))
  if (!course?.enrollmentId || !dialog || !isFree || !app.isWriteAllowed()) return
  const body = entered(app)
  if (!body) return

  // Account and sport are read before the wait, so the session is saved for the account that asked
  // and with the sport chosen then.
  const owner = accountId(app)
  const inPlace = checkinContext(app)
  const details = chosenDetails(app)
  // Set before the first await, so a second press returns at the isFree check instead of creating
  // another session.
  ui.sessionTransitioning = true
  const busy = html`${spinner(18)}${tx('添加凭证', 'Add evidence')}`
  // The same form stays up, but it can't be dismissed and its one button does nothing until the
  // answer is in.
  app.showDialog({ ...dialog, dismissible: false, buttons: [{ label: busy, action: 'checkin.noop' }] })
  try {
    const params = { id: course.enrollmentId }
    const server = await call('POST /enrollments/:id/historical-sessions', { params, body })
    // Saved before the place is checked: the server already has the session, so it must be kept
    // even when the student has moved on.
    saveSession(owner, pastExercise(server, details))
    if (!inPlace()) return
    ui.finish = { submitting: false }
    app.state.dialog = null
    await restoreCheckinContinuity(app, inPlace)
  } catch (error) {
    if (!inPlace()) return
    apiFailureDialog(app, error, tx('无法创建历史补卡', 'Cannot create past exercise entry'))
  } finally {
    // Runs on success, failure and early return alike; a flag left set would block further
    // entries.
    ui.sessionTransitioning = false
    if (inPlace()) app.render()
  }
}

/** It comes ended: only its evidence and its words are missing. */
function pastExercise(server: ExerciseSession, details: ExerciseDetails): LiveExercise {
  const activeMs = server.actualDurationSeconds * 1000
  // startSession supplies the defaults and has to come first, since the fields after it override
  // them. Both durations get the server's figure, for example 2700 seconds as 2700000 ms, and a
  // null lastResumedAt leaves no running stretch.
  return {
    ...startSession(details),
    phase: 'finished',
    recordOrigin: 'HISTORICAL',
    serverId: server.id,
    serverVersion: server.version,
    enrollmentId: server.enrollmentId,
    startedAt: Date.parse(server.startedAt!),
    endedAt: Date.parse(server.completedAt!),
    accumulatedMs: activeMs,
    activeDurationMillis: activeMs,
    lastResumedAt: null,
    serverActualDurationSeconds: server.actualDurationSeconds,
  }
}

// Its evidence comes from files

const isFilm = ({ type, name }: File) =>
  type.startsWith('video/') || /\.(?:mp4|mov|m4v|webm|3gp)$/i.test(name)

async function addFiles(app: CheckinHost, input: ActionElement) {
  const session = exerciseOf(app)
  if (!isLive(session) || session.recordOrigin !== 'HISTORICAL') return
  // The scope names the exercise the files were chosen for, the other value the place; both are
  // fixed before anything is awaited.
  const [scope, inPlace] = [draftScope(app), checkinContext(app)]
  checkinState(app).captureError = null
  const addAll = async () => {
    for (const file of filesOf(input)) {
      // Asked before each file, as adding the previous one may have taken long enough for the
      // exercise to change. Files added by then are kept.
      if (!inPlace() || draftScope(app) !== scope) return
      // A file named clip.MOV with an empty type is a video by its ending; whatever isn't
      // recognised goes in as an image.
      await addDraftFromFile(app, file, isFilm(file) ? 'video' : 'image')
    }
  }
  await awaitPhotos(app, addAll())
}

export const historyActions: CheckinActions = {
  'checkin.historyOpen': openForm,
  'checkin.historyCreate': create,
  'checkin.historyFiles': addFiles,
}
