/*
 * Lets the student choose the calendar that the timetable's weeks are counted in. The saved
 * preferences are the source of what is shown; only an edited date is held here until it is saved.
 * Choosing a calendar saves at once, while a custom first Monday is saved by the form's button.
 * Both go through the same schedule mutation, each sending just its own field.
 */
import { useId, useState } from 'react'
import type { CalendarKey } from '../../../contracts/preferences'
import {
  Banner,
  isMondayDate,
  ownEntity,
  readSchedulePreferences,
  TrappedModal,
  translate,
  useWorkspace,
} from '../../core'

/** Which term the weeks of the timetable are counted in. */
export function AcademicCalendarDialog({ onClose }: { onClose: () => void }) {
  const live = useWorkspace()
  // Null means untouched, so the saved date shows through; an empty string means that the student
  // cleared the field.
  const [date, setDate] = useState<string | null>(null)
  const [message, setMessage] = useState('')
  const messageId = useId()
  const { academicCalendar, semesterStartDate } = readSchedulePreferences(
    ownEntity(live.data, 'preferences')?.data,
  )
  const isCustom = academicCalendar === 'custom'
  // Until the workspace has loaded, the preferences read above don't come from the student's own
  // record, so nothing may be changed yet.
  const disabled = live.busy || !live.data
  // With ?? a cleared field stays cleared; || would bring the saved date back while the student
  // edits.
  const chosen = date ?? semesterStartDate

  async function save() {
    // An empty date skips the check for Monday and is sent as it is, which is how a saved date can
    // be cleared.
    if (chosen && !isMondayDate(chosen)) return setMessage('请选择学期第一周的周一。')
    setMessage('')
    // If the change isn't confirmed, the edited date stays in the field for another try, and the
    // banner shows the workspace's error.
    if (!(await live.mutate('preferences.schedule', { semesterStartDate: chosen }))) return
    // Drops the local copy, so that the field follows the saved preferences again.
    setDate(null)
    setMessage('学期日期已保存。')
  }

  return (
    <TrappedModal title="课程校历" onClose={onClose}>
      <div className="ui-sheet-body">
        <form
          className="tt-calendar"
          onSubmit={(event) => {
            event.preventDefault()
            void save()
          }}
        >
          <label className="ui-field">
            <span className="label">{translate('课程校历')}</span>
            <select
              className="ui-input"
              value={academicCalendar}
              disabled={disabled}
              onChange={(event) => {
                // A date not yet saved is given up when the calendar changes, and the old message
                // goes with it.
                setDate(null)
                setMessage('')
                // The select shows the saved calendar, so its value moves only when the workspace
                // data does.
                void live.mutate('preferences.schedule', {
                  academicCalendar: event.target.value as CalendarKey,
                })
              }}
            >
              <option value="kolu-2026-s1">{translate('学校校历 · 2026/27 第一学期')}</option>
              <option value="custom">{translate('手动设置其他学期')}</option>
            </select>
          </label>
          {isCustom && (
            <label className="ui-field">
              <span className="label">{translate('学期第一周的周一')}</span>
              <input
                className="ui-input"
                type="date"
                aria-label={translate('学期第一周日期')}
                aria-describedby={messageId}
                value={chosen}
                disabled={live.busy}
                onChange={(event) => {
                  // The old message goes at the first edit, so 'saved' never stands beside a date
                  // that isn't.
                  setDate(event.target.value)
                  setMessage('')
                }}
              />
            </label>
          )}
          <p className="ui-hint">
            {translate(
              isCustom
                ? '课程严格按单双周和周次范围展示；未设置日期、周次或时间不明确的课程暂不加入。'
                : '9月1日开课，12月11日常规授课结束；按校历教学周、假期及补课安排计算，阅读周不展示常规课程。校历若有调整，请以学校最新通知为准。',
            )}
          </p>
          <p id={messageId} role="status">
            {translate(message)}
          </p>
          <Banner tone="bad" text={live.error} />
          {isCustom && (
            <button type="submit" className="ui-btn is-primary is-wide" disabled={disabled}>
              {translate(live.busy ? '保存中…' : '保存学期日期')}
            </button>
          )}
        </form>
      </div>
    </TrappedModal>
  )
}
