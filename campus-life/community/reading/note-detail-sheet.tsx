/*
 * Draws a modal sheet through a portal into the body, with a fixed first line, a scrolling middle
 * and an optional last line. Its ways out meet in one `close`, which plays the transition back
 * into the card when a key names one. Separate hooks hold the page and trap the Tab key while the
 * sheet is mounted, and watch whether the middle has scrolled. The host decides whether the sheet
 * exists; the sheet itself merely asks to be closed through `onClose`.
 */
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import {
  controlsIn,
  goRound,
  holdPage,
  Icon,
  icons,
  isSharedTransitionActive,
  returnFocus,
  startSharedTransition,
  translate,
  useDevicePreferences,
  useEscape,
  usePanelGripGesture,
} from '../../core'
import './note-detail-sheet.css'

interface Props {
  title: string
  /** The first line, between grip and close. */
  identity: ReactNode
  media?: ReactNode
  children: ReactNode
  /** The last line, always in sight. */
  actions?: ReactNode
  onClose(): void
  /** Names the picture that it opens out of, such as `post:` and the id. */
  transitionKey?: string
  className?: string
  /**
   * Turns off dragging the sheet away by its grip; the other ways to close remain.
   */
  gesture?: boolean
}

/**
 * Layers that can lie over the sheet. While one of them is in the document, the sheet leaves the
 * Tab key alone.
 */
const ABOVE = '.v2-modal-layer, .v2-map-picker-layer'

/** The sheet in which a note is read or written. It opens out of its card and closes into it again. */
export function NoteDetailSheet({
  title,
  identity,
  media,
  children,
  actions,
  onClose,
  transitionKey: key,
  className,
  gesture = true,
}: Props) {
  const dialog = useRef<HTMLDivElement>(null)
  const closeButton = useRef<HTMLButtonElement>(null)
  const { reducedMotion } = useDevicePreferences()
  // Asked once, in the first render, and then kept: the transition ends while the sheet is still
  // open, and a later question would get another answer.
  const [cameFromCard] = useState(() => key !== undefined && isSharedTransitionActive(key))
  const { isScrolled, watchScroll } = useScrolled()

  // Scrim, close button, Escape and grip gesture all end here, so none of them skips the way back
  // into the card. With a key, `onClose` is handed to the transition; without one it is called
  // directly.
  function close() {
    if (key) startSharedTransition(key, onClose, { reverse: true })
    else onClose()
  }

  useHold(dialog, closeButton)
  useEscape(dialog, close)
  usePanelGripGesture(dialog, gesture, reducedMotion, 'dismiss', close)

  const names = ['note-detail ui-sheet', !media && 'note-detail-text', className]
  return createPortal(
    <div className="v2-drawer-layer note-detail-layer">
      <button
        type="button"
        className="ui-scrim"
        tabIndex={-1}
        aria-label={translate('关闭详情')}
        onClick={close}
      />
      <div
        ref={dialog}
        className={names.filter(Boolean).join(' ')}
        role="dialog"
        aria-modal="true"
        aria-label={title}
        data-shared-entered={cameFromCard || undefined}
        data-reading-kind={key?.split(':')[0] || 'story'}
        data-reading-scrolled={isScrolled}
      >
        <header className="note-detail-header">
          <button
            type="button"
            className="ui-grip"
            data-panel-grip=""
            aria-label={translate('收起详情，或向下拖动')}
          />
          {identity}
          <button
            ref={closeButton}
            type="button"
            className="ui-icon-btn"
            aria-label={translate('关闭')}
            onClick={close}
          >
            <Icon of={icons.close} />
          </button>
        </header>
        <div className="note-reading" onScrollCapture={watchScroll}>
          {media && (
            <div className="note-media" data-shared-target={key}>
              {media}
            </div>
          )}
          <article className="note-detail-body" data-shared-target={media ? undefined : key}>
            <h2 className="ui-title">{title}</h2>
            {children}
          </article>
        </div>
        {actions && <footer className="note-detail-actions">{actions}</footer>}
      </div>
    </div>,
    document.body,
  )
}

/** Keeps page and keyboard still behind the sheet, and gives the focus back to what opened it. */
function useHold(
  dialog: React.RefObject<HTMLElement | null>,
  first: React.RefObject<HTMLButtonElement | null>,
) {
  // Read during the first render, before the effect below moves the focus to the close button.
  // Later the active element would be the sheet's own button.
  const [opener] = useState(() => document.activeElement)
  // A layout effect runs before the browser paints, so the sheet is not seen with the focus still
  // on the page behind it.
  useLayoutEffect(() => {
    // A sheet that stood in for this one has given the focus back by now.
    const origin = opener?.isConnected ? opener : document.activeElement
    const release = holdPage(document.querySelectorAll('.v2-app'))
    first.current?.focus({ preventScroll: true })
    function turn(event: KeyboardEvent) {
      // Other keys pass, and so does Tab while a layer lies above: two traps would pull the focus
      // to and fro.
      if (event.key !== 'Tab' || !dialog.current || document.querySelector(ABOVE)) return
      // An anchored menu stands over the sheet and looks after its own focus.
      if (document.activeElement?.closest('.anchored-menu')) return
      // The last argument tells whether the focus has slipped out of the dialog, for instance to
      // the body after a focused button was removed.
      goRound(
        event,
        controlsIn(dialog.current, { more: true }),
        !dialog.current.contains(document.activeElement),
      )
    }
    document.addEventListener('keydown', turn)
    // The page is released before the focus returns, so that the focus goes to an element that is
    // no longer held.
    return () => {
      document.removeEventListener('keydown', turn)
      release()
      returnFocus(origin)
    }
  }, [dialog, first, opener])
}

/** Whether something is hidden under the first line. */
function useScrolled() {
  const [isScrolled, setScrolled] = useState(false)
  const frame = useRef(0)
  function watchScroll({ currentTarget: area }: React.UIEvent<HTMLElement>) {
    // At most one frame is pending: further scroll events find a number in `frame` and do nothing.
    // The element is taken out of the event beforehand, because React clears `currentTarget` once
    // the handler is done.
    frame.current ||= requestAnimationFrame(() => {
      frame.current = 0
      const body = area.querySelector(':scope > article')
      // Either the area or the article inside it may be what scrolls, so the larger offset counts.
      // An area at 0 with its article at 12 is scrolled; 4 is not yet enough.
      setScrolled(Math.max(area.scrollTop, body?.scrollTop ?? 0) > 4)
    })
  }
  return { isScrolled, watchScroll }
}
