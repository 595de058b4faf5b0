/*
 * Shows its children in a modal and looks after the focus around it. While mounted it holds the
 * student app's page and leads Tab round the dialog's controls; on unmounting it undoes both and
 * returns the focus to what opened it.
 */
import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react'
import { translate } from '../words/language'
import { controlsIn, goRound, holdPage, onTab, returnFocus } from './focus'
import { Modal } from './modal'

const DIALOGS = '.v2-modal[role="dialog"]'

/** The sheet that the student app opens over itself, for instance for notifications. */
export function StudentUtilityPanel({
  title,
  onClose,
  children,
  navigation,
}: {
  title: string
  onClose: () => void
  children: ReactNode
  navigation?: ReactNode
}) {
  const dialog = useRef<HTMLDivElement>(null)
  const firstTitle = useRef(title)
  const shownTitle = useRef(title)

  useLayoutEffect(() => {
    // Read before the frame below moves the focus into the dialog.
    const opener = document.activeElement
    const release = holdPage(document.querySelectorAll('.v2-app-student'))
    const frame = requestAnimationFrame(() => {
      const panel = [...document.querySelectorAll(DIALOGS)].at(-1)
      if (panel) controlsIn(panel, { more: true })[0]?.focus()
    })
    const stop = onTab((event) => {
      // A map picker above the dialogs keeps Tab to itself.
      if (document.querySelector('.v2-map-picker-layer')) return
      const panel = document.activeElement?.closest(DIALOGS) ?? [...document.querySelectorAll(DIALOGS)].at(-1)
      const controls = panel ? controlsIn(panel, { more: true }) : []
      goRound(event, controls, !panel?.contains(document.activeElement))
    })
    return () => {
      cancelAnimationFrame(frame)
      stop()
      release()
      if (opener?.matches('a, button')) returnFocus(opener)
      else returnFocus(utilityLink(translate(firstTitle.current)))
    }
  }, [])

  useEffect(() => {
    // Skips the first run, which would compete with the focus set on opening; later a new title
    // takes the focus.
    if (shownTitle.current === title) return
    shownTitle.current = title
    dialog.current?.querySelector('h2')?.focus({ preventScroll: true })
  }, [title])

  /** While another dialog is open above it, a request to close is meant for that one. */
  function close() {
    // With two dialogs open the count is 2, and this one stays.
    if (document.querySelectorAll(DIALOGS).length === 1) onClose()
  }

  return (
    <Modal title={title} onClose={close} navigation={navigation} dialogRef={dialog}>
      <div className="student-utility-content">{children}</div>
    </Modal>
  )
}

const utilityLink = (label: string) =>
  [...document.querySelectorAll('.student-utilities a, .student-utilities button')].find(
    (link) => link.getAttribute('aria-label') === label,
  ) ?? null
