import { type FormEvent, useState } from 'react'
import {
  Banner,
  CampusLocationLink,
  Drawer,
  Icon,
  icons,
  type Lesson,
  type LiveWorkspace,
  messageOf,
  translate,
  WEEKDAY_LABELS,
} from '../../core'
import './lesson-details.css'

const TEXT_FIELDS = [
  { field: 'period', label: '节次', length: 60 },
  { field: 'location', label: '上课地点', length: 100 },
  { field: 'teacher', label: '任课老师', length: 80 },
] as const

/** One lesson beside the page it was opened from. */
export function LessonDetails({
  lesson,
  live,
  source,
  origin,
  onClose,
  onSaved,
}: {
  lesson: Lesson
  live: LiveWorkspace
  /** Where the timetable comes from; a sample is only looked at. */
  source: 'sample' | 'mis' | 'photo'
  origin?: DOMRect | null
  onClose(): void
  onSaved(): void
}) {
  const isSample = source === 'sample'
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
        <CorrectionForm key={lesson.id} lesson={lesson} live={live} source={source} onSaved={onSaved} />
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

function CorrectionForm({
  lesson,
  live,
  source,
  onSaved,
}: {
  lesson: Lesson
  live: LiveWorkspace
  source: string
  onSaved(): void
}) {
  const [error, setError] = useState('')

  async function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    const { weekday, ...fields } = Object.fromEntries(new FormData(event.currentTarget)) as Record<
      Exclude<keyof Lesson, 'id' | 'needsReview'>,
      string
    >
    setError('')
    try {
      const input = { ...fields, lessonId: lesson.id, weekday: Number(weekday), needsReview: false }
      if (await live.mutate('timetable.correct', input)) onSaved()
    } catch (reason) {
      setError(messageOf(reason, '保存失败'))
    }
  }

  const shownError = error || live.error
  return (
    <form className="tt-form" onSubmit={save}>
      <p>
        {translate(
          source === 'mis'
            ? '当前时间来自 MIS；手动修正会在下一次学校同步时按学校数据更新。'
            : '可以修正识别结果；没有明确时间或周次时，请保留为空，不推断学校安排。',
        )}
      </p>
      <label className="ui-field wide">
        <span className="label">{translate('课程名称')}</span>
        <input className="ui-input" name="name" required maxLength={100} defaultValue={lesson.name} />
      </label>
      <label className="ui-field wide">
        <span className="label">{translate('上课星期')}</span>
        <select className="ui-input" name="weekday" defaultValue={lesson.weekday}>
          {WEEKDAY_LABELS.map((label, index) => (
            <option key={label} value={index + 1}>
              {translate(label)}
            </option>
          ))}
        </select>
      </label>
      <label className="ui-field">
        <span className="label">{translate('开始时间')}</span>
        <input className="ui-input" name="startTime" type="time" defaultValue={lesson.startTime} />
      </label>
      <label className="ui-field">
        <span className="label">{translate('结束时间')}</span>
        <input className="ui-input" name="endTime" type="time" defaultValue={lesson.endTime} />
      </label>
      {TEXT_FIELDS.map(({ field, label, length }) => (
        <label key={field} className={`ui-field${field === 'period' ? ' wide' : ''}`}>
          <span className="label">{translate(label)}</span>
          <input className="ui-input" name={field} maxLength={length} defaultValue={lesson[field]} />
        </label>
      ))}
      <label className="ui-field wide">
        <span className="label">{translate('上课周次')}</span>
        <input
          className="ui-input"
          name="weeks"
          maxLength={100}
          placeholder={translate('例如：1–16 周 / 单周')}
          defaultValue={lesson.weeks}
        />
      </label>
      <label className="ui-field wide">
        <span className="label">{translate('备注')}</span>
        <textarea className="ui-input" name="note" maxLength={300} rows={2} defaultValue={lesson.note} />
      </label>
      <Banner tone="bad" text={shownError} />
      <button type="submit" className="ui-btn is-primary is-wide" disabled={live.busy}>
        {translate('保存修正')}
      </button>
    </form>
  )
}
