/*
 * Takes one opened form from drawing to sending. On submit the entries are read and the pictures
 * checked, then `commandInput` makes the input from them, which goes to `onSubmit` with a request
 * id. `preparing` is the wait known here and `busy` the one reported from outside; either disables
 * the fields and turns a second submit away.
 */
import { type FormEvent, useEffect, useRef, useState } from 'react'
import { emptyModerationReasonSelection, ModerationReasonFields } from '../../community'
import { ErrorLine, Icon, icons, LoadingText, messageOf, useRequestId } from '../../core'
import { commandInput, pictureFault } from './command-input'
import type { ConsoleForm, OpenedForm } from './console-form'
import { FormField } from './form-field'

/** Whoever takes something down says why in terms that can be counted. */
const asksForReasons = ({ action, fixed }: ConsoleForm) =>
  (action === 'content.review' && fixed.status === 'hidden') ||
  (action === 'report.decide' && fixed.upheld === true && fixed.expectedTargetVersion !== undefined)

/** Asks for the input of one command. The browser itself checks what is required, and how long it may be. */
export function ConsoleFormRunner({
  form,
  busy,
  error,
  onType,
  onSubmit,
}: {
  form: OpenedForm
  busy: boolean
  error: string
  onType(): void
  onSubmit(input: object, requestId: string): Promise<void>
}) {
  const [preparing, setPreparing] = useState(false)
  const [ownError, setOwnError] = useState('')
  // Earlier entries lie over the empty selection, so reasons given before are there again. This is
  // read at the first draw only; another form needs a new mount to get its own.
  const [reasons, setReasons] = useState({ ...emptyModerationReasonSelection(), ...form.entered })
  const requestId = useRequestId()
  // Reading or compressing pictures can outlast the dialog. If it was closed meanwhile, this is
  // false and `submit` sends nothing.
  const isOpen = useRef(false)
  const isWaiting = busy || preparing
  // Depends on what is fixed, not on what is typed, so it holds while the form is filled in. A
  // `report.decide` with `upheld` true asks for reasons only if `expectedTargetVersion` is given
  // too.
  const withReasons = asksForReasons(form)

  useEffect(() => {
    // Set here and not as the first value of the ref: React's strict mode runs the cleanup and the
    // effect once more in development, after which it has to be true again.
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])

  async function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    if (isWaiting) return
    const { currentTarget } = event
    // Read before anything else: disabled fields have no entries.
    const entries = new FormData(currentTarget)
    for (const field of form.fields) {
      const fault = pictureFault(field, entries)
      if (!fault) continue
      const control = currentTarget.elements.namedItem(field.key) as HTMLInputElement
      // The browser shows the fault at the control and holds back further submits until another
      // choice clears it in `FormField`.
      control.setCustomValidity(fault)
      control.reportValidity()
      return
    }
    setPreparing(true)
    setOwnError('')
    try {
      const input = await commandInput(form, entries, withReasons ? reasons : undefined)
      if (isOpen.current) await onSubmit(input, requestId.of(input))
    } catch (failure) {
      // Reached by a picture that can't be read and by an `onSubmit` that rejects; the form stays
      // filled in either way.
      setOwnError(messageOf(failure, '图片读取失败，请重新选择有效图片。'))
    }
    setPreparing(false)
  }

  return (
    <form onInput={onType} onSubmit={submit}>
      <div className="ui-sheet-body console-fields">
        {form.about && form.about !== form.fields[0]?.value && <b>{form.about}</b>}
        {withReasons && <ModerationReasonFields value={reasons} onChange={setReasons} disabled={isWaiting} />}
        <fieldset className="console-fields" disabled={isWaiting}>
          {form.fields.map((field, index) => (
            <FormField
              key={field.key}
              field={{ ...field, value: form.entered[field.key] ?? field.value }}
              takesFocus={index === 0 && !withReasons} // the reasons above it come a moment later
            />
          ))}
        </fieldset>
      </div>
      <footer className="ui-sheet-foot">
        <ErrorLine text={error || ownError} />
        <button type="submit" className="ui-btn is-primary is-wide" disabled={isWaiting}>
          {isWaiting ? (
            <LoadingText value={busy ? '正在保存…' : '正在准备…'} />
          ) : (
            <>
              确认提交
              <Icon of={icons.arrow} size={16} />
            </>
          )}
        </button>
      </footer>
    </form>
  )
}
