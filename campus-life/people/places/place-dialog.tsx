import { type ReactNode, useEffect, useRef } from 'react'
import { createPortal } from 'react-dom'
import { Icon, icons, translate, useDevicePreferences, useEscape, useUiLanguage } from '../../core'
import './places.css'

interface Props {
  title: string
  onClose(): void
  children: ReactNode
}

/** A place is chosen above the form that asks for it: Escape closes this dialog alone. */
export function PlaceDialog({ title, onClose, children }: Props) {
  useUiLanguage()
  const dialog = useRef<HTMLDialogElement>(null)
  const { reducedMotion } = useDevicePreferences()
  useEscape(dialog, onClose)
  useEffect(() => {
    const element = dialog.current!
    const { overflow } = document.body.style
    document.body.style.overflow = 'hidden'
    element.showModal()
    return () => {
      element.close()
      document.body.style.overflow = overflow
    }
  }, [])
  return createPortal(
    <dialog
      ref={dialog}
      className="v2-map-picker-layer map-dialog"
      aria-label={title}
      data-reduced-motion={reducedMotion || undefined}
      // Escape is heard above, also when the phone's back button sends it
      onCancel={(event) => event.preventDefault()}
      onClose={onClose}
    >
      <header className="ui-sheet-head">
        <h2 className="ui-title">{title}</h2>
        <button type="button" className="ui-icon-btn" aria-label={translate('关闭')} onClick={onClose}>
          <Icon of={icons.close} />
        </button>
      </header>
      {children}
    </dialog>,
    document.body,
  )
}
