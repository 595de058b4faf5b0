/*
 * Draws the form section for one activity without keeping any values: each change goes to the
 * parent as a new activity object and comes back through `activity`. All fields but host and
 * conditions are required, and the remove button appears only if the parent passes a handler.
 */
import { useId } from 'react'
import type { MailActivityFields, MailCandidate } from '../../../contracts/school-mail'
import { Field, TextArea, translate } from '../../core'
import { FIELD_NAMES, isTimeField, MAIL_ACTIVITY_FIELD_LABELS, timeFieldValue } from './activity-fields'

const optional = new Set<keyof MailActivityFields>(['host', 'conditions'])

/** One activity of a mail that is being settled. A time that isn't touched stays as it is stored. */
export function ResolvedActivity({
  heading,
  activity,
  endError,
  onChange,
  onRemove,
}: {
  heading: string
  activity: MailCandidate
  endError?: string
  onChange(next: MailCandidate): void
  onRemove?(): void
}) {
  // Ties the section to its own heading, also when several activities are on the page.
  const id = useId()
  return (
    <section className="resolution-activity" aria-labelledby={id}>
      <header>
        <h3 className="ui-head" id={id}>
          {heading}
        </h3>
        {onRemove && (
          <button type="button" className="ui-btn is-small is-plain" onClick={onRemove}>
            {translate('移除此活动')}
          </button>
        )}
      </header>
      {FIELD_NAMES.map((name) => {
        const field = {
          label: MAIL_ACTIVITY_FIELD_LABELS[name],
          className: `is-${name}`,
          required: !optional.has(name),
          value: activity[name] ?? '',
          onChange: ({ target }: { target: { value: string } }) =>
            onChange({ ...activity, [name]: target.value }),
        }
        if (name === 'description') return <TextArea key={name} {...field} rows={4} maxLength={5000} />
        if (!isTimeField(name)) return <Field key={name} {...field} maxLength={500} />
        // `value` stands after the spread, so it replaces the stored text with what the input can
        // show. A changed time is passed on just as the input gives it.
        return (
          <Field
            key={name}
            {...field}
            type="datetime-local"
            value={timeFieldValue(field.value)}
            error={name === 'endAt' ? endError : undefined}
          />
        )
      })}
    </section>
  )
}
