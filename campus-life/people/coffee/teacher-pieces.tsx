/*
 * Gives the teacher pages their heading, their loading or error state, and the dialog that
 * publishes an open slot. The form keeps its two dates in state because they constrain each other,
 * while times, location and capacity stay in the inputs until submit. Submitting turns dates and
 * times into one span through parseSlotTimes and sends it with live.mutate; onSaved runs only when
 * that succeeds. A refused span and an error from the workspace share one place under the fields.
 */
import { type FormEvent, type ReactNode, useState } from 'react'
import {
  Banner,
  beijingDate,
  ErrorLine,
  Field,
  type LiveWorkspace,
  LoadingText,
  Modal,
  NewErrorLine,
  ownEntity,
  translate,
  useRequestId,
  useUiLanguage,
} from '../../core'
import { parseSlotTimes } from './calendar'

export const TeacherHeading = ({ children }: { children: ReactNode }) => (
  <h1 className="ui-title">{children}</h1>
)

/** What went wrong, or that something is still being read. */
export function TeacherLoadState({ live, label }: { live: LiveWorkspace; label: string }) {
  // The error is tested before the data, so when the workspace holds both, the retry banner
  // appears above the content a page is already showing.
  if (live.error) {
    return (
      <Banner text={live.error} tone="bad">
        <button type="button" onClick={live.refresh}>
          {translate('重试')}
        </button>
      </Banner>
    )
  }
  if (live.data) return null
  return (
    <p role="status">
      <LoadingText value={translate(label)} />
    </p>
  )
}

interface FormProps {
  live: LiveWorkspace
  /** Proposed as the first day. */
  day?: string
  onSaved(): void
}

/** The form that opens an hour to students, in its dialog. */
export const SlotPublishDialog = ({ onClose, ...form }: FormProps & { onClose(): void }) => (
  <Modal title="发布开放时段" onClose={onClose}>
    <SlotPublishForm {...form} />
  </Modal>
)

function SlotPublishForm({ live, day = '', onSaved }: FormProps) {
  useUiLanguage()
  const today = beijingDate()
  // Dates are year-first text and compare as strings: if today is the 10th, a proposed 4th becomes
  // the 10th and a proposed 15th is kept. A missing day is '' and also gives today.
  const [startDay, setStartDay] = useState(day > today ? day : today)
  const [endDay, setEndDay] = useState(startDay)
  const [refusal, setRefusal] = useState('')
  const requestId = useRequestId()

  async function publish(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    if (live.busy || !live.data) return
    const entry = new FormData(event.currentTarget)
    const text = (name: string) => String(entry.get(name) ?? '')
    setRefusal('')
    let times: ReturnType<typeof parseSlotTimes>
    try {
      times = parseSlotTimes(startDay, text('startTime'), endDay, text('endTime'))
    } catch (error) {
      // A span that can't be parsed is explained in the form, and nothing is sent.
      setRefusal((error as Error).message)
      return
    }
    const input = { ...times, location: text('location'), capacity: Number(text('capacity')) }
    // On a falsy result the dialog stays open with its entries, and the request id is not renewed.
    if (!(await live.mutate('coffee.slot.create', input, requestId.of(input)))) return
    requestId.renew()
    onSaved()
  }

  return (
    <form onSubmit={publish}>
      <div className="ui-sheet-body">
        <div className="slot-form">
          <Field
            label="开始日期"
            type="date"
            required
            min={today}
            value={startDay}
            onChange={({ target: { value } }) => {
              setStartDay(value)
              // A start moved past the end takes the end with it: start 12th with end 10th makes
              // both the 12th. A later end stays, so spans over midnight survive.
              if (endDay < value) setEndDay(value)
            }}
          />
          <Field label="开始时间" type="time" name="startTime" required />
          <Field
            label="结束日期"
            type="date"
            required
            min={startDay}
            value={endDay}
            onChange={({ target }) => setEndDay(target.value)}
          />
          <Field label="结束时间" type="time" name="endTime" required />
          <Field
            label="地点"
            name="location"
            required
            maxLength={100}
            defaultValue={ownEntity(live.data, 'teacherProfile')?.data.location}
          />
          <Field
            label="预约容量"
            type="number"
            name="capacity"
            required
            min={1}
            max={1000}
            defaultValue={1}
          />
        </div>
        <p className="slot-note">{translate('时间按北京时间填写，可选择未来日期及跨天结束。')}</p>
        {refusal ? <ErrorLine text={refusal} /> : <NewErrorLine live={live} />}
      </div>
      <div className="ui-sheet-foot">
        <button type="submit" className="ui-btn is-primary ui-grow" disabled={live.busy}>
          {translate(live.busy ? '正在提交…' : '发布开放时段')}
        </button>
      </div>
    </form>
  )
}
