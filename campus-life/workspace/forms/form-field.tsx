/*
 * Draws one field of a form as the control that its `type` asks for, or as a line of text without
 * one. The controls start from `value` and carry `key` as their name, by which the form finds
 * their entries and shows faults at them. A stored time is turned to the device's clock first, in
 * the same way in which `commandInput` later tells whether it was touched.
 */
import { type ChangeEvent, useId, useLayoutEffect, useRef } from 'react'
import { localDateTime } from './command-input'
import type { ShownField } from './console-form'

const pictureTypes = 'image/png,image/jpeg,image/webp'

/**
 * A fault set by `setCustomValidity` blocks sending until it is emptied. Without this a picture
 * that was too large would still be refused after a smaller one was chosen.
 */
const clearFault = ({ currentTarget }: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) =>
  currentTarget.setCustomValidity('')

/** A control with its name. What is entered stays with the browser until the form is sent. */
export function FormField({ field, takesFocus }: { field: ShownField; takesFocus: boolean }) {
  const { key, label, type, optional = false, value, options = [] } = field
  const id = useId()
  const place = useRef<HTMLDivElement>(null)

  // Before the dialog looks for something to focus: it would take its own close button.
  useLayoutEffect(() => {
    if (takesFocus) place.current?.querySelector<HTMLElement>('input, textarea, select')?.focus()
  }, [takesFocus])

  // A box doesn't get `required`: the browser would then insist on a tick, and false could not be
  // sent.
  if (type === 'checkbox') {
    return (
      <div ref={place}>
        <label className="console-check">
          <input type="checkbox" className="ui-check" name={key} defaultChecked={value === true} />
          {label}
          {optional && '（选填）'}
        </label>
      </div>
    )
  }

  // Kept apart from `entered` because a page can't prefill a file field. An optional picture left
  // empty falls back to `value` in `commandInput`.
  const control = { id, name: key, className: 'ui-input', required: !optional }
  const entered = { ...control, defaultValue: value as string | number | undefined, onChange: clearFault }
  return (
    <div className="ui-field" ref={place}>
      <label htmlFor={id}>
        {label}
        {optional && '（选填）'}
      </label>
      {type === 'textarea' ? (
        <textarea {...entered} rows={4} maxLength={10_000} />
      ) : type === 'select' ? (
        <select {...control} defaultValue={String(value ?? '')}>
          <option value="">请选择</option>
          {options.map((option) => (
            <option key={option.value} value={option.value}>
              {option.label}
            </option>
          ))}
        </select>
      ) : type === 'image' || type === 'images' ? (
        <input
          {...control}
          type="file"
          accept={pictureTypes}
          multiple={type === 'images'}
          onChange={clearFault}
        />
      ) : type === 'number' ? (
        <input {...entered} type="number" min={1} step={1} />
      ) : type === 'datetime-local' ? (
        <input {...entered} type="datetime-local" defaultValue={localDateTime(String(value ?? ''))} />
      ) : (
        <input {...entered} maxLength={2000} />
      )}
    </div>
  )
}
