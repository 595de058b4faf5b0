/*
 * Draws the labelled inputs, error lines and submit button of a form. Field ties label, input and
 * error together through one generated id, and PasswordField wraps it with a button that shows or
 * hides the text. Values, errors and the busy state come from the form that uses them; the only
 * state kept here is whether a password is visible.
 */
import { type InputHTMLAttributes, type ReactNode, useId, useState } from 'react'
import { Icon, icons, translate } from '../core'

/**
 * role="alert" has screen readers announce the text when it appears. The children are shown as
 * they come, so the caller translates them.
 */
export const FieldError = ({ id, children }: { id?: string; children: ReactNode }) => (
  <p className="ui-error" id={id} role="alert">
    <Icon of={icons.alert} size={16} />
    <span>{children}</span>
  </p>
)

/**
 * Attributes of a plain input are accepted as well, and Field hands them on to the input element.
 */
interface Props extends InputHTMLAttributes<HTMLInputElement> {
  /**
   * Untranslated, like error and placeholder: Field looks all three up itself.
   */
  label: string
  /**
   * An empty string counts as no error: no line is drawn and the input isn't marked invalid.
   */
  error?: string
  /** Stands at the end inside the field. */
  end?: ReactNode
  /** A class for the field with what stands in it. */
  frame?: string
}

export function Field({ label, error, end, frame = '', ...input }: Props) {
  // Keeps two fields on one page apart. With an id of "x", the label points to "x" and the input
  // names "x-error" as its description while there is an error. The caller's attributes are spread
  // after these, so an id passed in would replace the input's and cut it off from its label.
  const id = useId()
  return (
    <div className="ui-field">
      <label htmlFor={id}>{translate(label)}</label>
      <span className={`v2-auth-input${end ? ' ui-input-end' : ''} ${frame}`}>
        <input
          className="ui-input"
          id={id}
          aria-invalid={error ? true : undefined}
          aria-describedby={error ? `${id}-error` : undefined}
          {...input}
          placeholder={translate(input.placeholder)}
        />
        {end}
      </span>
      {error && <FieldError id={`${id}-error`}>{translate(error)}</FieldError>}
    </div>
  )
}

/** A password that can be looked at while it is typed. */
export function PasswordField(props: Omit<Props, 'end' | 'type'>) {
  // Each field has its own switch, and it starts hidden whenever the field is mounted anew.
  const [shown, setShown] = useState(false)
  // The order around the spread matters: autoComplete stands before it, so a caller can ask for
  // something else, while type and end stand after it and can't be overridden. The button is of
  // type "button" because a button inside a form submits it by default.
  return (
    <Field
      autoComplete="current-password"
      {...props}
      type={shown ? 'text' : 'password'}
      end={
        <button
          type="button"
          className="ui-icon-btn"
          aria-label={translate(shown ? '隐藏密码' : '显示密码')}
          aria-pressed={shown}
          onClick={() => setShown(!shown)}
        >
          <Icon of={icons.eye} />
        </button>
      }
    />
  )
}

/** A button keeps its width while it works. */
export const SubmitButton = ({
  busy,
  waiting,
  children,
}: {
  /**
   * Also disables the button, so a second press can't send the form again while the first is under
   * way.
   */
  busy: boolean
  /**
   * Read out by screen readers only; on screen the waiting mark takes the place of the children.
   */
  waiting: string
  children: ReactNode
}) => (
  <button type="submit" className="ui-btn is-primary is-wide" aria-busy={busy || undefined} disabled={busy}>
    {busy ? (
      <>
        <span className="sr-only">{translate(waiting)}</span>
        <span className="ui-wait" aria-hidden="true" />
      </>
    ) : (
      children
    )}
  </button>
)
