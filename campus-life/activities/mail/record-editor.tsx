/*
 * Shows the fields of one activity in an uncontrolled form, filled with earlier typing or else the
 * stored values. On submit the form is read back, untouched fields are swapped for what is stored,
 * and `withLatest` merges the result with the newest fields before `onSave` gets it.
 */
import { type FormEvent, useRef, useState } from 'react'
import type { MailActivityFields, MailCandidate } from '../../../contracts/school-mail'
import { Field, TextArea, translate, withLatest } from '../../core'
import {
  ENDS_TOO_EARLY,
  endFieldValue,
  endsTooEarly,
  FIELD_NAMES,
  isTimeField,
  MAIL_ACTIVITY_FIELD_LABELS,
  normalizeMailActivityTime,
  timeFieldValue,
} from './activity-fields'

/** Corrects what was recognised. What nobody touched goes back as it is stored, also if a colleague has just changed it. */
export function RecordEditor({
  fields,
  typed,
  busy,
  onType,
  onCancel,
  onSave,
}: {
  fields: MailCandidate
  /** What was typed before the mail was looked up in between. */
  typed: ReadonlyMap<string, string>
  busy: boolean
  onType(name: string, value: string): void
  onCancel(): void
  onSave(fields: MailActivityFields): void
}) {
  // Has no setter on purpose of comparison: it stays at the first fields when the parent passes
  // newer ones after a failed save.
  const [opened] = useState(fields)
  const sent = useRef<MailActivityFields[]>([])
  const [isTooEarly, setTooEarly] = useState(false)

  function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    const entered = readFields(new FormData(event.currentTarget), opened)
    const edited = withLatest(entered, opened, fields, sent.current)
    setTooEarly(endsTooEarly(edited))
    // Checked again because the state set above is seen only by the next render.
    if (endsTooEarly(edited)) return
    // Added after the merge, so a submission isn't among its own predecessors, and before the
    // outcome is known, so a retry finds it there.
    sent.current.push(entered)
    onSave(edited)
  }
  return (
    <form
      className="intake-edit"
      onSubmit={submit}
      onInput={({ target }) => {
        // Input events bubble, so one handler on the form serves all its fields and tells them
        // apart by name.
        const { name, value } = target as HTMLInputElement
        onType(name, value)
      }}
    >
      {FIELD_NAMES.map((name) => {
        const field = {
          name,
          label: MAIL_ACTIVITY_FIELD_LABELS[name],
          defaultValue: typed.get(name) ?? shownValue(name, opened),
          readOnly: busy,
        }
        if (name === 'description') return <TextArea key={name} {...field} className="is-whole" rows={6} />
        const isWhole = name === 'title' || name === 'conditions'
        return (
          <Field
            key={name}
            {...field}
            className={isWhole ? 'is-whole' : undefined}
            type={isTimeField(name) ? 'datetime-local' : 'text'}
            required={name === 'title'}
            error={name === 'endAt' && isTooEarly ? ENDS_TOO_EARLY : undefined}
          />
        )
      })}
      <footer>
        <button type="button" className="ui-btn" disabled={busy} onClick={onCancel}>
          {translate('取消')}
        </button>
        <button type="submit" className="ui-btn is-primary" disabled={busy}>
          {translate(busy ? '保存中…' : '保存')}
        </button>
      </footer>
    </form>
  )
}

function shownValue(name: keyof MailActivityFields, fields: MailCandidate) {
  if (name === 'endAt') return endFieldValue(fields.endAt)
  return name === 'startAt' ? timeFieldValue(fields.startAt) : (fields[name] ?? '')
}

function readFields(form: FormData, opened: MailCandidate) {
  const read = (name: keyof MailActivityFields) => {
    const value = String(form.get(name) ?? '')
    // Compares with the text the input showed, since a time may be stored in another form. An
    // untouched field returns the stored value itself, or an empty string if there is none.
    if (value === shownValue(name, opened)) return opened[name] ?? ''
    return isTimeField(name) ? normalizeMailActivityTime(value) : value
  }
  return Object.fromEntries(FIELD_NAMES.map((name) => [name, read(name)])) as MailActivityFields
}
