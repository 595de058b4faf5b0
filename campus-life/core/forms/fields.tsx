import {
  type InputHTMLAttributes,
  type ReactNode,
  type Ref,
  type SelectHTMLAttributes,
  type TextareaHTMLAttributes,
  useId,
  useState,
} from 'react'
import { ErrorLine } from '../looks/feedback'
import { Icon } from '../looks/icon'
import { eye } from '../looks/paths'
import { useUiLanguage } from '../looks/use-device-preferences'
import { translate } from '../words/language'

interface Words {
  label: string
  /** Stands below the field until something is wrong with it. */
  help?: string
  error?: string
  /** A class for the field as a whole. */
  className?: string
}

interface Control {
  id: string
  className: string
  'aria-invalid'?: true
  'aria-describedby'?: string
}

/** A control with its name above it, and below it what helps or what is wrong. */
function Labelled({
  label,
  help,
  error,
  className = '',
  children,
}: Words & { children(control: Control): ReactNode }) {
  useUiLanguage()
  const id = useId()
  return (
    <div className={`ui-field ${className}`.trim()}>
      <label htmlFor={id}>{translate(label)}</label>
      {children({
        id,
        className: 'ui-input',
        'aria-invalid': error ? true : undefined,
        'aria-describedby': error || help ? `${id}-words` : undefined,
      })}
      {help && !error && (
        <p className="ui-help" id={`${id}-words`}>
          {translate(help)}
        </p>
      )}
      <ErrorLine id={`${id}-words`} text={error} />
    </div>
  )
}

export interface FieldProps extends Words, Omit<InputHTMLAttributes<HTMLInputElement>, 'className'> {
  /** Stands at the end inside the field. */
  end?: ReactNode
  ref?: Ref<HTMLInputElement>
}

export function Field({ label, help, error, className, end, placeholder, ...input }: FieldProps) {
  return (
    <Labelled {...{ label, help, error, className }}>
      {(control) => {
        const field = <input {...control} {...input} placeholder={translate(placeholder)} />
        if (!end) return field
        return (
          <span className="ui-input-end">
            {field}
            {end}
          </span>
        )
      }}
    </Labelled>
  )
}

/** A password that can be looked at while it is typed. */
export function PasswordField(props: Omit<FieldProps, 'end' | 'type'>) {
  const [shown, setShown] = useState(false)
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
          <Icon of={eye} />
        </button>
      }
    />
  )
}

/** A code from a mail: only its digits count, also the wide ones of Chinese keyboards. */
export const CodeField = ({
  onCode,
  ...props
}: Omit<FieldProps, 'onChange' | 'type' | 'value'> & { value: string; onCode(code: string): void }) => (
  <Field
    inputMode="numeric"
    autoComplete="one-time-code"
    {...props}
    onChange={(event) => onCode(event.target.value.normalize('NFKC').replace(/\D/g, ''))}
  />
)

/** A field for several lines. */
export const TextArea = ({
  label,
  help,
  error,
  className,
  placeholder,
  ...input
}: Words &
  Omit<TextareaHTMLAttributes<HTMLTextAreaElement>, 'className'> & { ref?: Ref<HTMLTextAreaElement> }) => (
  <Labelled {...{ label, help, error, className }}>
    {(control) => <textarea {...control} {...input} placeholder={translate(placeholder)} />}
  </Labelled>
)

/** Its options are its children. */
export const Select = ({
  label,
  help,
  error,
  className,
  ...input
}: Words & Omit<SelectHTMLAttributes<HTMLSelectElement>, 'className'>) => (
  <Labelled {...{ label, help, error, className }}>
    {(control) => <select {...control} {...input} />}
  </Labelled>
)

/** A button keeps its width while it works. */
export function SubmitButton({
  busy,
  waiting,
  children,
}: {
  busy: boolean
  waiting: string
  children: ReactNode
}) {
  useUiLanguage()
  return (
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
}
