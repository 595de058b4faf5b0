/*
 * Lets the reader choose which courses count for the day's plan and saves each tick at once. What
 * is stored is the list of hidden courses, so a course that newly appears in the timetable starts
 * out ticked. A click shows its result through pending, then the change is made again on freshly
 * read preferences and sent.
 */
import { useState } from 'react'
import {
  appWorkspaceStore,
  ErrorLine,
  LoadingText,
  normalizeCourseKey,
  ownEntity,
  readSchedulePreferences,
  translate,
} from '../../core'
import { useSettings } from './view'

/** Every course of a timetable once, by its key, with the name it was last written with. */
function coursesOf(lessons: { name?: string }[]) {
  const courses = new Map<string, string>()
  // Nameless lessons are skipped. Setting a key again keeps its place in the map but replaces the
  // name, so the list order stays that of first appearance.
  for (const { name = '' } of lessons) if (name.trim()) courses.set(normalizeCourseKey(name), name.trim())
  return [...courses]
}

/** Which courses the day's plan tells of; the timetable itself always shows all. */
export function DailyCoursePicker() {
  const { live, preferences, change, errorOf } = useSettings()
  const [pending, setPending] = useState<string[] | null>(null)
  const { data, error } = live
  const busy = live.busy || pending !== null
  const timetable = ownEntity(data, 'timetable')
  const courses = coursesOf((timetable?.data.lessons as { name?: string }[]) ?? [])
  // The pending list wins while a save runs; afterwards the stored one shows again, which also
  // takes back a tick that failed to save.
  const hidden = pending ?? readSchedulePreferences(preferences).hiddenDailyCourses

  async function toggle(key: string) {
    // Settled once, from what the reader saw, so that repeating the change on newer data cannot
    // flip its direction.
    const hides = !hidden.includes(key)
    // Hiding b when the screen has [a] but the account by now has [a, c] sends [a, c, b]. Removing
    // the key first avoids a duplicate.
    const changed = (keys: string[]) => [...keys.filter((other) => other !== key), ...(hides ? [key] : [])]
    setPending(changed(hidden))
    await change('courses', async () => {
      // Another window may have chosen others meanwhile.
      const latest = await appWorkspaceStore.refresh().catch(() => data)
      // If the refresh failed, this is the data already at hand.
      const stored = readSchedulePreferences(ownEntity(latest, 'preferences')?.data)
      return live.mutate('preferences.schedule', { hiddenDailyCourses: changed(stored.hiddenDailyCourses) })
    })
    setPending(null)
  }

  return (
    <section className="settings-courses" aria-labelledby="daily-courses">
      <h3 id="daily-courses">{translate('每日安排的课程')}</h3>
      <p className="settings-lead">
        {translate(
          '勾选需要上课的课程，自动保存到你的账号。同一课程的各节课一起设置。所选课程及其DDL会显示在每日安排和待办中；其他课程或无法对应已选课程的学校DDL不显示。完整课表仍可查看全部课程。',
        )}
      </p>
      {!data && !error && <LoadingText value="正在读取课程…" />}
      {data && courses.length === 0 && (
        <p className="ui-soft">{translate('课表还没有课程。学校课程同步后可在这里选择。')}</p>
      )}
      {courses.map(([key, name]) => (
        <label key={key}>
          <input
            type="checkbox"
            className="ui-check"
            checked={!hidden.includes(key)}
            aria-disabled={busy || undefined}
            onChange={() => busy || void toggle(key)}
          />
          <span>{name}</span>
        </label>
      ))}
      <ErrorLine text={errorOf('courses')} />
      {courses.length > 0 && (
        <p className="settings-note" aria-live="polite">
          {translate(busy ? '正在保存…' : '选择后自动保存')}
        </p>
      )}
    </section>
  )
}
