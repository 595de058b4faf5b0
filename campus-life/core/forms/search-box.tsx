/*
 * Draws a search field whose clear button shows while `text` isn't empty; the input's own value
 * comes with the other props.
 */
import { type ComponentProps, useImperativeHandle, useRef } from 'react'
import { Icon } from '../looks/icon'
import { close, search } from '../looks/paths'

/** How a search looks: a lens, the field, and a button that empties it and keeps the keyboard there. */
export function SearchBox({
  ref,
  text,
  onClear,
  clearLabel,
  className = 'is-sunk',
  ...field
}: ComponentProps<'input'> & { text: string; onClear(): void; clearLabel: string }) {
  const input = useRef<HTMLInputElement>(null)
  // The box needs the input itself, to focus it, and the caller's `ref` gets the same element.
  useImperativeHandle(ref, () => input.current!)
  return (
    <div className={`ui-search ${className}`} role="search">
      <Icon of={search} size={20} />
      <input ref={input} type="search" enterKeyHint="search" autoComplete="off" {...field} />
      {text && (
        <button
          type="button"
          className="ui-icon-btn"
          aria-label={clearLabel}
          onClick={() => {
            onClear()
            // The pressed button goes away once `text` is empty, and the focus would go with it.
            input.current?.focus()
          }}
        >
          <Icon of={close} size={18} />
        </button>
      )}
    </div>
  )
}
