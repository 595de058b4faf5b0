import type { FormEvent } from 'react'
import type { MailActivityFields, MailCandidate } from '../../../contracts/school-mail'
import { Field, TextArea, translate } from '../../core'
import {
  endFieldValue,
  FIELD_NAMES,
  isTimeField,
  MAIL_ACTIVITY_FIELD_LABELS,
  normalizeMailActivityTime,
  timeFieldValue,
} from './activity-fields'

/** Corrects what was recognised. Times that nobody touched go back as they are stored. */
export function RecordEditor({
  fields,
  busy,
  onCancel,
  onSave,
}: {
  fields: MailCandidate
  busy: boolean
  onCancel(): void
  onSave(fields: MailActivityFields): void
}) {
  function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    onSave(readFields(new FormData(event.currentTarget), fields))
  }
  return (
    <form className="intake-edit" onSubmit={submit}>
      {FIELD_NAMES.map((name) => {
        const field = {
          name,
          label: MAIL_ACTIVITY_FIELD_LABELS[name],
          defaultValue: shownValue(name, fields),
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

export function readFields(form: FormData, stored: MailCandidate): MailActivityFields {
  const read = (name: keyof MailActivityFields) => {
    const value = String(form.get(name) ?? '')
    if (!isTimeField(name)) return value
    return value === shownValue(name, stored) ? (stored[name] ?? '') : normalizeMailActivityTime(value)
  }
  return Object.fromEntries(FIELD_NAMES.map((name) => [name, read(name)])) as MailActivityFields
}
