import { type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react'
import { createPortal } from 'react-dom'
import { Icon } from '../looks/icon'
import { close } from '../looks/paths'
import { useDevicePreferences } from '../looks/use-device-preferences'
import { translate } from '../words/language'
import {
  controlsIn,
  goRound,
  holdPage,
  onTab,
  returnFocus,
  takeFocus,
  useOpener,
  useStaffFocusTrap,
} from './focus'
import { useLeaving } from './leaving'
import { useSheetDrag } from './sheet-drag'
import { useEscape } from './use-escape'
import './overlays.css'

export interface ModalProps {
  title: string
  children: ReactNode
  onClose: () => void
  /** Whether it can be pulled down by its header on phones. */
  gesture?: boolean
  /** Before the title, for instance a way back. */
  navigation?: ReactNode
  className?: string
  dialogRef?: RefObject<HTMLDivElement | null>
}

/**
 * A dialog in the middle of the page, or a sheet on phones. Its owner closes it. What scrolls stands in a
 * `.ui-sheet-body`, the decision in a `.ui-sheet-foot` after it; a form around both has no class. A form without a foot
 * may be the `.ui-sheet-body` itself.
 */
export function Modal({
  title,
  children,
  onClose,
  gesture = true,
  navigation,
  className,
  dialogRef,
}: ModalProps) {
  const ownRef = useRef<HTMLDivElement>(null)
  const dialog = dialogRef ?? ownRef
  const { reducedMotion } = useDevicePreferences()
  useEscape(dialog, onClose)
  useStaffFocusTrap(dialog)
  useSheetDrag(dialog, gesture, reducedMotion, onClose)
  useLeaving(dialog, reducedMotion)

  return createPortal(
    <div className={['v2-modal-layer', className].filter(Boolean).join(' ')}>
      <button
        type="button"
        className="v2-modal-scrim ui-scrim"
        aria-label={translate('关闭窗口')}
        onClick={({ detail }) => detail < 2 && onClose()} // a double click is one press
      />
      <div
        ref={dialog}
        className="v2-modal ui-sheet"
        role="dialog"
        aria-modal="true"
        aria-label={translate(title)}
        data-sheet-gesture={gesture ? '' : undefined}
      >
        <header className="ui-sheet-head">
          {navigation}
          <h2 className="ui-title" tabIndex={-1}>
            {translate(title)}
          </h2>
          <button type="button" className="ui-icon-btn" aria-label={translate('关闭')} onClick={onClose}>
            <Icon of={close} />
          </button>
        </header>
        {children}
      </div>
    </div>,
    document.body,
  )
}

/** A `Modal` that takes the keyboard and holds the page behind it, wherever it opens. */
export function TrappedModal(props: Omit<ModalProps, 'navigation' | 'dialogRef'>) {
  const dialogRef = useRef<HTMLDivElement>(null)
  const opener = useOpener()
  useLayoutEffect(() => {
    const dialog = dialogRef.current
    if (!dialog) return
    const readingSheets = document.querySelectorAll('.note-detail-layer')
    const release = holdPage(readingSheets.length ? readingSheets : document.querySelectorAll('.v2-app'))
    takeFocus(dialog, controlsIn(dialog))
    const stop = onTab((event) => goRound(event, controlsIn(dialog)))
    return () => {
      stop()
      release()
      returnFocus(opener)
    }
  }, [opener])
  return <Modal {...props} dialogRef={dialogRef} />
}
