/*
 * Opens one lesson in a drawer, with plain facts for a sample and a form for a lesson of the
 * student's own. The form leaves its fields to the browser and collects them on submit by their
 * names, which have to match the keys of a lesson. A save first refreshes the workspace, then
 * merges the entries with the stored lesson and sends the result. When that succeeds and the form
 * is still on the page, the caller is told through `onSaved`.
 */
import { type FormEvent, useRef, useState } from 'react'
import {
  appWorkspaceStore,
  Banner,
  CampusLocationLink,
  Drawer,
  Field,
  Icon,
  icons,
  type Lesson,
  ownEntity,
  Select,
  TextArea,
  translate,
  useTask,
  useWorkspace,
  WEEKDAY_LABELS,
  withLatest,
} from '../../core'
import './lesson-details.css'

/** One lesson beside the page it was opened from. */
export function LessonDetails({
  lesson,
  source,
  origin,
  onClose,
  onSaved,
}: {
  lesson: Lesson
  /** Where the timetable comes from; a sample is only looked at. */
  source: 'sample' | 'mis' | 'photo'
  origin?: DOMRect | null
  onClose(): void
  onSaved(): void
}) {
  // Decides the small heading as well as the body, so a sample never gets a form that could save
  // it.
  const isSample = source === 'sample'
  // Weekdays count from 1 and the labels from 0: weekday 1 takes the first label.
  const eyebrow = [WEEKDAY_LABELS[lesson.weekday - 1] ?? '', isSample ? '示例课程' : '课程详情']
  return (
    <Drawer
      title={lesson.name}
      eyebrow={eyebrow.map((words) => translate(words)).join(' · ')}
      origin={origin}
      onClose={onClose}
    >
      {lesson.location && (
        <CampusLocationLink place={lesson.location} label={lesson.location} onClick={onClose} />
      )}
      {isSample ? (
        <SampleFacts lesson={lesson} />
      ) : (
        <CorrectionForm key={lesson.id} lesson={lesson} source={source} onSaved={onSaved} />
      )}
    </Drawer>
  )
}

const SampleFacts = ({ lesson }: { lesson: Lesson }) => (
  <div className="tt-facts">
    <p>
      <Icon of={icons.clock} size={20} />
      {lesson.startTime} — {lesson.endTime}
    </p>
    <p>
      <Icon of={icons.pin} size={20} />
      {lesson.location || translate('未提供')}
    </p>
    <p>
      <Icon of={icons.calendar} size={20} />
      {lesson.weeks || translate('周次未提供')}
    </p>
    <p className="ui-hint">{translate('示例内容不会保存到个人课表。')}</p>
  </div>
)

/**
 * Mounted with the lesson id as its key, so another lesson starts with fresh fields, while new
 * data for the same lesson leaves the typed text in place.
 */
function CorrectionForm({
  lesson: opened,
  source,
  onSaved,
}: {
  lesson: Lesson
  source: string
  onSaved(): void
}) {
  // The lesson as it was when the form opened. A refresh may change the prop during a save, but
  // the merge needs the values the student started from.
  const [lesson] = useState(opened)
  // What this form has sent so far, refused attempts included, for the merge to take into account.
  // A ref will do, as nothing of it is drawn.
  const sent = useRef<Omit<Lesson, 'id' | 'needsReview'>[]>([])
  // Its own, so that a refusal goes away with the form.
  const { error, mutate } = useWorkspace()
  const { busy, run } = useTask()
  const [nameError, setNameError] = useState('')

  function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    // Taken now, because React clears `currentTarget` once the handler has returned, and the save
    // still needs the form after waiting.
    const form = event.currentTarget
    // A name of nothing but spaces satisfies `required`; trimmed, it is empty and stopped below.
    const texts = [...new FormData(form)].map(([field, text]) => [field, String(text).trim()])
    const entered = Object.fromEntries(texts) as Omit<Lesson, 'id' | 'needsReview'>
    setNameError(entered.name ? '' : '请填写课程名称。')
    if (!entered.name) return form.querySelector('input')?.focus()
    return run(async () => {
      // A failed refresh does not end the save: it goes on with null in place of the workspace.
      const table = ownEntity(await appWorkspaceStore.refresh().catch(() => null), 'timetable')
      const stored = table?.data.lessons.find(({ id }) => id === lesson.id)
      const entries = withLatest(entered, lesson, stored, sent.current)
      // Added after the merge, so the merge sees earlier attempts only, and before the request, so
      // that a refused one is remembered too.
      sent.current.push(entered)
      // The select yields text, so '3' becomes 3. Any saved correction also ends the lesson's
      // review mark. If the request is refused, the form stays open with its entries.
      const isDone = await mutate('timetable.correct', {
        ...entries,
        weekday: Number(entries.weekday),
        lessonId: lesson.id,
        needsReview: false,
      })
      if (isDone && form.isConnected) onSaved() // by now another lesson may be open
    }, '保存失败')
  }

  return (
    <form className="tt-form" onSubmit={save}>
      <p>
        {translate(
          source === 'mis'
            ? '当前时间来自 MIS；手动修正会在下一次学校同步时按学校数据更新。'
            : '可以修正识别结果；没有明确时间或周次时，请保留为空，不推断学校安排。',
        )}
      </p>
      <Field
        label="课程名称"
        className="wide"
        name="name"
        required
        maxLength={100}
        defaultValue={lesson.name}
        error={nameError}
      />
      <Select label="上课星期" className="wide" name="weekday" defaultValue={lesson.weekday}>
        {WEEKDAY_LABELS.map((label, index) => (
          <option key={label} value={index + 1}>
            {translate(label)}
          </option>
        ))}
      </Select>
      <Field label="开始时间" name="startTime" type="time" defaultValue={lesson.startTime} />
      <Field label="结束时间" name="endTime" type="time" defaultValue={lesson.endTime} />
      <Field label="节次" className="wide" name="period" maxLength={60} defaultValue={lesson.period} />
      <Field label="上课地点" name="location" maxLength={100} defaultValue={lesson.location} />
      <Field label="任课老师" name="teacher" maxLength={80} defaultValue={lesson.teacher} />
      <Field
        label="上课周次"
        className="wide"
        name="weeks"
        maxLength={100}
        placeholder="例如：1–16 周 / 单周"
        defaultValue={lesson.weeks}
      />
      <TextArea
        label="备注"
        className="wide"
        name="note"
        maxLength={300}
        rows={2}
        defaultValue={lesson.note}
      />
      <div className="tt-form-foot">
        <Banner tone="bad" text={error} />
        <button type="submit" className="ui-btn is-primary is-wide" disabled={busy}>
          {translate('保存修正')}
        </button>
      </div>
    </form>
  )
}
