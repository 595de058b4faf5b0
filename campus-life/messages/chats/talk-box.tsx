/*
 * Shows the message box, grows it with its text up to a limit, and turns a plain Enter into a
 * submit of the form around it. The text belongs to the parent: each change goes out through
 * `onChange` and returns as `value`, which also triggers the measuring.
 */
import { type RefObject, useLayoutEffect, useRef } from 'react'
import { translate } from '../../core'

const tallest = 120
const growsByItself = typeof CSS !== 'undefined' && CSS.supports('field-sizing', 'content')

/** Enter sends, Shift+Enter begins a new line, and an input method keeps both. */
export function TalkBox({
  box,
  value,
  placeholder,
  disabled,
  isReady,
  onChange,
}: {
  box?: RefObject<HTMLTextAreaElement | null>
  value: string
  placeholder: string
  disabled?: boolean
  /** There is something to send. */
  isReady: boolean
  onChange(text: string): void
}) {
  const own = useRef<HTMLTextAreaElement>(null)
  // A parent that passes `box` can reach the textarea itself; otherwise the own ref serves the
  // measuring.
  const area = box ?? own

  // biome-ignore lint/correctness/useExhaustiveDependencies: it is as high as its words
  useLayoutEffect(() => {
    const { current } = area
    if (growsByItself || !current) return
    // Without this reset `scrollHeight` would not fall below the present height, and the box could
    // not shrink after words are deleted.
    current.style.height = 'auto'
    current.style.height = `${Math.min(current.scrollHeight, tallest)}px`
  }, [value])

  return (
    <label>
      <textarea
        ref={area}
        rows={1}
        maxLength={500}
        aria-label={translate('消息内容')}
        placeholder={translate(placeholder)}
        enterKeyHint="send"
        disabled={disabled}
        value={value}
        onChange={({ target }) => onChange(target.value)}
        onKeyDown={(event) => {
          const { nativeEvent, currentTarget } = event
          // Some browsers end the composition before the key event arrives; key code 229 still
          // marks that Enter as the input method's.
          const isComposing = nativeEvent.isComposing || nativeEvent.keyCode === 229
          if (event.key !== 'Enter' || event.shiftKey || isComposing) return
          // This comes before the check of `isReady`, so Enter adds no line even when nothing can
          // be sent.
          event.preventDefault()
          if (isReady) currentTarget.form?.requestSubmit()
        }}
      />
    </label>
  )
}
