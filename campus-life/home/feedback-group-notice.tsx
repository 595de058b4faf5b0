/*
 * Offers the picture with the feedback group's code in a modal dialog, opened by a button or once
 * per account by itself, until the notice expires. FeedbackGroupNotice holds the validity and the
 * open state. `useOpeningOnce` waits for a quiet page and claims the one showing from
 * `shownOnceTracker` before it opens. Notice is mounted into the body, takes the page and the
 * focus on mounting and gives them back on unmounting, so each way of closing ends in `onClose`.
 */
import { type KeyboardEvent, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import {
  controlsIn,
  goRound,
  holdPage,
  returnFocus,
  shownOnceTracker,
  translate,
  useDevicePreferences,
} from '../core'
import { FEEDBACK_GROUP_NOTICE, isFeedbackNoticeValid } from './feedback-notice'
import './feedback-group-notice.css'

const { id, image, width, height, expiresAt } = FEEDBACK_GROUP_NOTICE
/**
 * Milliseconds that must pass without a watched change before the page is checked.
 */
const SETTLING = 300

/**
 * Not every browser has `connection`; where it is missing this is false and the picture is
 * preloaded.
 */
const savesData = () => (navigator as { connection?: { saveData?: boolean } }).connection?.saveData === true

const anotherDialog = () => document.querySelector('dialog[open], [aria-modal="true"]')
const isTyping = () => document.activeElement?.matches('input, textarea, select, [contenteditable]')

/** True until the notice has run out. */
function useValidity() {
  const [valid, setValid] = useState(isFeedbackNoticeValid)
  useEffect(() => {
    const check = () => setValid(isFeedbackNoticeValid())
    // setTimeout keeps its delay in a signed 32-bit number, and a longer one would fire at once.
    // The cap of 2 ** 31 - 1 ms is about 24.8 days; a date already past gives 0.
    const timer = setTimeout(check, Math.min(2 ** 31 - 1, Math.max(0, expiresAt - Date.now())))
    // Browsers may delay timers in a hidden page, so the date is looked at again when the page
    // comes back.
    document.addEventListener('visibilitychange', check)
    return () => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', check)
    }
  }, [])
  return valid
}

/** Has the picture at hand when the notice opens by itself. */
function usePreload(enabled: boolean) {
  useEffect(() => {
    if (!enabled || savesData()) return
    const link = Object.assign(document.createElement('link'), {
      rel: 'preload',
      as: 'image',
      type: 'image/jpeg',
      href: image,
      fetchPriority: 'high',
    })
    document.head.append(link)
    return () => link.remove()
  }, [enabled])
}

/** Opens the notice by itself: once, on a visible page on which no other dialog is open and nobody types. */
function useOpeningOnce(accountId: string, armed: boolean, open: () => void) {
  useEffect(() => {
    if (!armed || shownOnceTracker.shown(accountId, id)) return
    function check() {
      // Giving up here is enough: the end of either obstacle calls again, through
      // `visibilitychange` or through the observer when a dialog closes.
      if (document.hidden || !isFeedbackNoticeValid() || anotherDialog()) return
      // Leaving a field need not change the watched attributes, so this case asks again by timer.
      // The claim comes last, so a check that is turned away does not use up the one showing.
      if (isTyping()) checkSoon()
      else if (shownOnceTracker.claim(accountId, id)) open()
    }
    let timer = setTimeout(check, SETTLING)
    // Not at once: the Escape that closes a search would close the notice with it.
    function checkSoon() {
      clearTimeout(timer)
      timer = setTimeout(check, SETTLING)
    }
    // Each change starts the wait afresh, so a burst of them leads to one check after the last.
    const changes = new MutationObserver(checkSoon)
    changes.observe(document.body, {
      subtree: true,
      childList: true,
      attributes: true,
      attributeFilter: ['open', 'aria-modal'],
    })
    document.addEventListener('visibilitychange', check)
    return () => {
      clearTimeout(timer)
      changes.disconnect()
      document.removeEventListener('visibilitychange', check)
    }
  }, [accountId, armed, open])
}

/** Invites to the feedback group: by itself once, and with a button as long as it is valid. */
export function FeedbackGroupNotice({ accountId }: { accountId: string }) {
  const valid = useValidity()
  const [isOpen, setOpen] = useState(false)
  // Keeps the same function between renders; a new one would make `useOpeningOnce` drop its timer
  // and observer and start again.
  const open = useCallback(() => setOpen(true), [])
  usePreload(valid && !shownOnceTracker.shown(accountId, id))
  useOpeningOnce(accountId, valid && !isOpen, open)
  if (!valid) return null
  return (
    <>
      <button type="button" onClick={() => isFeedbackNoticeValid() && open()}>
        {translate('反馈群')}
      </button>
      {isOpen && createPortal(<Notice onClose={() => setOpen(false)} />, document.body)}
    </>
  )
}

/** The browser would let the keyboard out of the dialog and into its own bars. */
function keepInside(event: KeyboardEvent<HTMLDialogElement>) {
  if (event.key !== 'Tab') return
  const controls = controlsIn(event.currentTarget)
  // With nothing to move to, Tab is swallowed so that the focus cannot leave.
  if (controls.length === 0) return event.preventDefault()
  goRound(event.nativeEvent, controls, !event.currentTarget.contains(document.activeElement))
}

function Notice({ onClose }: { onClose: () => void }) {
  const dialog = useRef<HTMLDialogElement>(null)
  // The entrance or the exit, whichever was started last, so that the next step can cancel it.
  const motion = useRef<Animation>(undefined)
  const [closing, setClosing] = useState(false)
  const { reducedMotion } = useDevicePreferences()

  useLayoutEffect(() => {
    const element = dialog.current
    if (!element) return
    // Read before showModal, which moves the focus into the dialog.
    const opener = document.activeElement
    const release = holdPage([])
    element.showModal()
    element.querySelector('button')?.focus({ preventScroll: true })
    // Cancelling an exit under way rejects its promise, so `onClose` is not called again from
    // there. The focus is returned last because close() can move it too.
    return () => {
      motion.current?.cancel()
      element.close()
      release()
      returnFocus(opener)
    }
  }, [])

  // If reduced motion is switched on during the exit, the cancelled animation no longer reports
  // its end, so `onClose` is called here instead.
  useLayoutEffect(() => {
    if (reducedMotion) {
      motion.current?.cancel()
      if (closing) onClose()
    } else if (!closing) {
      motion.current = dialog.current?.animate?.(
        [
          { opacity: 0, transform: 'translateY(14px)' },
          { opacity: 1, transform: 'none' },
        ],
        { duration: 240, easing: 'cubic-bezier(.2,.8,.2,1)' },
      )
    }
  }, [reducedMotion, closing, onClose])

  function putAway() {
    const element = dialog.current
    if (closing) return
    if (reducedMotion || !element?.animate) return onClose()
    setClosing(true)
    // Taken before the cancel below, so an exit that interrupts the entrance starts from where the
    // dialog is now and does not jump.
    const { opacity, transform } = getComputedStyle(element)
    const view = window.visualViewport?.height ?? window.innerHeight
    // The way from the dialog's top to the lower edge of the visible area, plus 24, and at least
    // 80. With a height of 800 and a top of 500 it is 324 px, of which 35 percent, about 113 px,
    // is covered at the middle keyframe.
    const way = Math.max(80, view - element.getBoundingClientRect().top + 24)
    motion.current?.cancel()
    motion.current = element.animate(
      [
        { opacity, transform },
        { opacity: 0.9, transform: `translateY(${way * 0.35}px) scale(.98)`, offset: 0.55 },
        { opacity: 0, transform: `translateY(${way}px) scale(.92)` },
      ],
      { duration: 680, easing: 'cubic-bezier(.36,0,.18,1)', fill: 'forwards' },
    )
    // A cancelled animation rejects `finished`; the empty handler keeps that from surfacing as an
    // unhandled rejection.
    motion.current.finished.then(onClose, () => {})
  }

  return (
    <dialog
      ref={dialog}
      className="feedback-notice ui-sheet"
      aria-labelledby="feedback-title"
      aria-describedby="feedback-text"
      onKeyDown={keepInside}
      onCancel={(event) => {
        // The browser must not close the dialog on its own, or `isOpen` would stay true. Escape
        // therefore unmounts it through `onClose`, without the exit animation.
        event.preventDefault()
        onClose()
      }}
    >
      <div className="ui-sheet-body" inert={closing}>
        <h2 id="feedback-title" className="ui-title">
          {translate('加入澜汀舍反馈群')}
        </h2>
        <p id="feedback-text">
          {translate(
            '使用中遇到问题，或有新的想法，欢迎在群里告诉我们。附上页面、操作步骤或截图，方便一起改进。',
          )}
        </p>
        <a href={image} target="_blank" rel="noreferrer" aria-label={translate('查看完整反馈群二维码')}>
          <img
            src={image}
            width={width}
            height={height}
            alt={translate('微信群聊“澜汀舍 反馈群”入群二维码，11月8日前有效')}
          />
        </a>
        <p className="ui-hint">
          {translate('长按保存图片，在微信中识别二维码入群。')}
          <br />
          {translate('二维码在11月8日前有效。')}
        </p>
      </div>
      <div className="ui-sheet-foot">
        <button type="button" className="ui-btn is-primary ui-grow" disabled={closing} onClick={putAway}>
          {translate(closing ? '正在收起…' : '我知道了')}
        </button>
      </div>
    </dialog>
  )
}
