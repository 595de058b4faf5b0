/*
 * Shows a labelled button with the current value and, while open, a radio group of the options.
 * The value belongs to the parent: a choice goes out through onChange and comes back as value, and
 * just the open state is kept here. Choosing or pressing Escape closes the group and returns the
 * focus; pressing or focusing elsewhere closes it and leaves the focus alone.
 */
import { type KeyboardEvent, useEffect, useId, useRef, useState } from 'react'
import { Icon, icons, isComposing, onlyCloses, translate, useUiLanguage } from '../../core'

/** One thing to choose: its value is always in sight, the others come when it is pressed. */
export function DiscoveryChoice({
  label,
  value,
  options,
  usual = options[0],
  onChange,
}: {
  label: string
  /**
   * May be none of the options, as when it comes from a typed address; the button still shows it
   * and no radio is checked.
   */
  value: string
  options: string[]
  /** What stands there as long as nobody chooses; everything else is set off. */
  usual?: string
  onChange(option: string): void
}) {
  useUiLanguage()
  // Also the name of the radios, which keeps several choices on one page from acting as one group.
  const id = useId()
  const box = useRef<HTMLDivElement>(null)
  const button = useRef<HTMLButtonElement>(null)
  const [open, setOpen] = useState(false)

  useEffect(() => {
    if (!open) return
    const leave = ({ target }: Event) => {
      if (!box.current?.contains(target as Node)) setOpen(false)
    }
    const press = (event: PointerEvent) => {
      // A press on another choice skips onlyCloses, but leave still closes this one.
      if (!(event.target as Element).closest('.discovery-choice')) onlyCloses(event)
      leave(event)
    }
    document.addEventListener('pointerdown', press)
    document.addEventListener('focusin', leave)
    return () => {
      document.removeEventListener('pointerdown', press)
      document.removeEventListener('focusin', leave)
    }
  }, [open])

  function close() {
    setOpen(false)
    // The focused radio goes away with the options, and the focus would be lost with it.
    button.current?.focus()
  }
  function leaveByKey(event: KeyboardEvent) {
    // While closed, Escape passes through to whatever surrounds the choice. During text
    // composition the key belongs to the input method.
    if (event.key !== 'Escape' || !open || isComposing(event.nativeEvent)) return
    event.preventDefault()
    event.stopPropagation()
    close()
  }

  return (
    <div ref={box} className="discovery-choice">
      <span id={id}>{translate(label)}</span>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: Escape is heard from the controls within */}
      <div onKeyDown={leaveByKey}>
        <button
          ref={button}
          type="button"
          aria-label={`${translate(label)}：${translate(value)}`}
          aria-expanded={open}
          aria-controls={`${id}-options`}
          data-chosen={value === usual ? undefined : ''}
          onClick={() => setOpen(!open)}
        >
          <span className="ui-clip">{translate(value)}</span>
          <Icon of={icons.down} size={16} />
        </button>
        {open && (
          <div
            className="discovery-options ui-glass"
            id={`${id}-options`}
            role="radiogroup"
            aria-labelledby={id}
          >
            {options.map((option) => (
              <label key={option}>
                <input
                  type="radio"
                  name={id}
                  checked={option === value}
                  onChange={() => {
                    onChange(option)
                    close()
                  }}
                />
                <span>{translate(option)}</span>
                <Icon of={icons.check} size={16} />
              </label>
            ))}
          </div>
        )}
      </div>
    </div>
  )
}
