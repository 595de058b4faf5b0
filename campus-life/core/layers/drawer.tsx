/*
 * Puts a panel and the scrim behind it straight into the body, so the dialog lies outside the page
 * that rendered it. Scrim, close button, Escape and the grip gesture share `leave` as their way
 * out; the drawer never removes itself, but waits for the owner to stop drawing it after
 * `onClose`. On opening, the layout effects hold what lies behind, move the focus inside and,
 * given an `origin`, play the growth. On unmount the holds are let go and the focus goes back to
 * the opener.
 */
import { type ReactNode, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { createPortal } from 'react-dom'
import { Icon } from '../looks/icon'
import { close } from '../looks/paths'
import { useDevicePreferences } from '../looks/use-device-preferences'
import { translate } from '../words/language'
import { controlsIn, holdPage, returnFocus, takeFocus, useOpener, useStaffFocusTrap } from './focus'
import { useLeaving } from './leaving'
import { usePanelGripGesture } from './panel-grip'
import { growFrom, type Origin, shrinkInto } from './sheet-origin'
import { useEscape } from './use-escape'
import './overlays.css'

/** The dialogs that a drawer was opened from. */
const dialogsBefore = (drawer: Element | null) =>
  [...document.querySelectorAll('.v2-modal-layer:not([inert])')].filter(
    (layer) => drawer && layer.compareDocumentPosition(drawer) & Node.DOCUMENT_POSITION_FOLLOWING,
  )

/** Shows one thing beside the page it belongs to; a sheet on phones. */
export function Drawer({
  title,
  eyebrow,
  children,
  foot,
  onClose,
  wide = false,
  origin,
}: {
  title: string
  eyebrow?: ReactNode
  children: ReactNode
  /** What there is to decide; it stays in sight below the rest. */
  foot?: ReactNode
  onClose: () => void
  wide?: boolean
  /** The rectangle that was pressed: the drawer grows out of it and shrinks back before it closes. */
  origin?: Origin | null
}) {
  const dialog = useRef<HTMLDivElement>(null)
  const opener = useOpener()
  // A ref, not state: a second press during the shrinking sees it at once, without a render in
  // between.
  const isLeaving = useRef(false)
  const { reducedMotion } = useDevicePreferences()

  async function leave() {
    // With no rectangle to shrink into, or with reduced motion, the owner hears of it at once.
    if (!origin || !dialog.current || reducedMotion) return onClose()
    if (isLeaving.current) return
    isLeaving.current = true
    await shrinkInto(dialog.current, origin, onClose)
    // Set back so that a drawer whose owner keeps it open can be left again.
    isLeaving.current = false
  }

  useStaffFocusTrap(dialog)
  // In staff portals the trap above has run first, so `takeFocus` finds the focus inside and
  // changes nothing. Holds are counted, so holding the scrolling twice does no harm. The release
  // must come before `returnFocus`: the opener may stand in a dialog made inert here, and inert
  // elements take no focus.
  useLayoutEffect(() => {
    const release = holdPage(dialogsBefore(dialog.current))
    if (dialog.current) takeFocus(dialog.current, controlsIn(dialog.current))
    return () => {
      release()
      returnFocus(opener)
    }
  }, [opener])
  // Reads the current `origin` and `reducedMotion` without making them dependencies; a later
  // change of either doesn't play the growth again.
  const enter = useEffectEvent(() => {
    if (origin && dialog.current && !reducedMotion) growFrom(dialog.current, origin)
  })
  useLayoutEffect(() => enter(), [])
  useEscape(dialog, leave)
  usePanelGripGesture(dialog, true, reducedMotion, 'dismiss', leave)
  useLeaving(dialog, reducedMotion)

  return createPortal(
    <div className="v2-drawer-layer">
      <button
        type="button"
        className="v2-drawer-scrim ui-scrim"
        aria-label={translate('关闭详情')}
        onClick={({ detail }) => detail < 2 && leave()} // a double click is one press
      />
      <div
        ref={dialog}
        className={`v2-drawer ui-drawer${wide ? ' is-wide' : ''}`}
        role="dialog"
        aria-modal="true"
        aria-label={translate(title)}
      >
        <header>
          <button
            type="button"
            className="panel-gesture-grip ui-grip"
            data-panel-grip=""
            aria-label={translate('收起详情，或向下拖动')}
          />
          <div className="ui-grow">
            {eyebrow && <small>{translate(eyebrow)}</small>}
            <h2>{translate(title)}</h2>
          </div>
          <button type="button" className="ui-icon-btn" aria-label={translate('关闭')} onClick={leave}>
            <Icon of={close} />
          </button>
        </header>
        <div className="v2-drawer-body">{children}</div>
        {foot && <footer className="ui-sheet-foot">{foot}</footer>}
      </div>
    </div>,
    document.body,
  )
}
