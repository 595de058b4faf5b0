/*
 * Draws the slider that ends a paused exercise and turns pointer and key input on it into calls of
 * the 'checkin.requestFinish' action. Each viewport gets its listeners once, and they share a
 * single `drag`: a grab or an arrow key sets it, moves repaint it, and it ends in commit or
 * cancel. The phase lives in the track's data-slide-phase attribute, which the markup writes too.
 * After a redraw connectSlideEnd has to be called again, so that a drag under way is checked and
 * painted onto the fresh attributes.
 */
import { tx } from '../../i18n'
import { icon } from '../../icons'
import { html } from '../../markup'
import { data } from '../../shell/attributes'
import type { ActionElement } from '../../shell/contract'
import { spinner } from '../../ui'
import type { CheckinHost } from '../checkin-host'

/** Inset of the thumb inside its track, and its width. */
const PAD = 4
const GRIP = 48
/** So far above or below the track the finger has left it. */
const LEEWAY = 36

/**
 * The markup never writes 'dragging', and the listeners never write 'confirming'. While 'pending'
 * stands, grabs and key slides are refused until a redraw writes another phase.
 */
type SlidePhase = 'idle' | 'dragging' | 'pending' | 'confirming'

const labels = {
  idle: () => tx('滑动结束', 'Slide to end'),
  pending: () => tx('正在结束', 'Ending'),
  confirming: () => tx('等待确认', 'Awaiting confirmation'),
}

export function slideEndHtml({ disabled = false, pending = false, confirming = false } = {}) {
  const phase = pending ? 'pending' : confirming ? 'confirming' : 'idle'
  const marks = data({ action: 'checkin.requestFinish', checkinMotion: 'control-end' })
  return html`<div class="checkin-end-btn checkin-slide-end" id="checkin-slide-end" role="slider"${!disabled && html` tabindex="0"`} ${marks} data-slide-end data-slide-phase="${phase}"
    aria-label="${tx('向右滑动结束运动', 'Slide right to end exercise')}" aria-valuemin="0" aria-valuemax="100" aria-valuenow="${phase === 'idle' ? 0 : 100}"
    aria-disabled="${String(disabled)}" aria-describedby="checkin-end-hint checkin-slide-keyboard"${pending && html` aria-busy="true"`}>
    <span data-slide-trail aria-hidden="true"></span>
    <span data-slide-label aria-hidden="true">${labels[phase]()}</span>
    <span data-slide-thumb aria-hidden="true">${
      pending ? spinner(24, 'on-primary') : icon(confirming ? 'check' : 'chevron-right')
    }</span>
    <span class="sr-only" id="checkin-slide-keyboard">${tx(
      '方向键移动，End 键确认，Esc 取消。',
      'Use arrow keys to move, End to confirm, Escape to cancel.',
    )}</span>
  </div>`
}

/** Where the thumb stands, for a pointer that holds it `grabOffset` from its left edge. */
export const slidePosition = (
  pointerX: number,
  trackLeft: number,
  scale: number,
  grabOffset: number,
  travel: number,
) => Math.min(travel, Math.max(0, (pointerX - trackLeft) / scale - PAD - grabOffset))

const part = (track: HTMLElement, name: 'trail' | 'label' | 'thumb') =>
  track.querySelector<HTMLElement>(`[data-slide-${name}]`)!

/**
 * Pointer positions are in screen pixels, the thumb's in the track's own: a track of 320 drawn 160
 * wide has scale 0.5 and travel 320 - 8 - 48 = 264. A track without width gets travel 0, which
 * grab and press refuse.
 */
function measure(track: HTMLElement) {
  const rect = track.getBoundingClientRect()
  const width = track.offsetWidth
  return { rect, scale: width ? rect.width / width : 1, travel: Math.max(0, width - 2 * PAD - GRIP) }
}

const phaseOf = (track: HTMLElement) => track.dataset.slidePhase as SlidePhase
function setPhase(track: HTMLElement, phase: SlidePhase) {
  track.dataset.slidePhase = phase
}

interface Drag {
  track: HTMLElement
  /**
   * The page on which the drag began; once another element has taken its place, isAllowed fails.
   */
  root: Element | null
  x: number
  travel: number
  /** None for a drag by keys. */
  pointer?: { id: number; grabOffset: number }
}

const bound = new WeakMap<HTMLElement, (app: CheckinHost) => void>()

/** Makes the control work, once for each viewport; later calls only bring the app up to date. */
export function connectSlideEnd(viewport: HTMLElement | null | undefined, app: CheckinHost | null) {
  if (!viewport?.addEventListener || !app) return
  const update = bound.get(viewport)
  if (update) update(app)
  else bound.set(viewport, bind(viewport, app))
}

function bind(viewport: HTMLElement, first: CheckinHost) {
  const document = viewport.ownerDocument
  const window = document.defaultView!
  let app = first
  let drag: Drag | null = null
  /** The click that follows a drag isn't a press of the track. */
  let swallows = false
  let reset: ReturnType<typeof setTimeout> | undefined

  const pageRoot = () => viewport.querySelector<HTMLElement>('[data-checkin-page]')

  // Asked at the start, at each pointer move, at commit and after a redraw, since a dialog or
  // another page can come up in between.
  function isAllowed({ track, root }: Pick<Drag, 'track' | 'root'>) {
    const current = pageRoot()
    return (
      track.isConnected &&
      track.getAttribute('aria-disabled') !== 'true' &&
      document.visibilityState !== 'hidden' &&
      !app.state.dialog &&
      !app.state.notificationSheetOpen &&
      !app.ui.checkin?.sessionTransitioning &&
      root === current &&
      current?.dataset.checkinPhase === 'paused'
    )
  }

  // Halfway, at 132 of 264, the trail is 180 wide, aria-valuenow is 50 and the label has faded to
  // about 0.17; from 60 percent on it is gone.
  function paint(target: Drag, x: number) {
    target.x = x
    const { track, travel } = target
    const ratio = travel ? x / travel : 0
    part(track, 'thumb').style.transform = `translateX(${x}px)`
    part(track, 'trail').style.width = `${x + GRIP}px`
    part(track, 'label').style.opacity = String(Math.max(0, 1 - ratio / 0.6))
    track.setAttribute('aria-valuenow', String(Math.round(ratio * 100)))
  }

  function releasePointer({ track, pointer }: Drag) {
    if (pointer && track.hasPointerCapture?.(pointer.id)) track.releasePointerCapture(pointer.id)
  }

  function cancel() {
    if (!drag) return
    const ended = drag
    // Cleared first, so that the loss of capture which releasePointer brings about finds no drag
    // to cancel again.
    drag = null
    setPhase(ended.track, 'idle')
    paint(ended, 0)
    releasePointer(ended)
  }

  function ask(track: HTMLElement, type: 'checkin-slide-complete' | 'checkin-keyboard-confirm') {
    // The event isn't dispatched; its type tells the action how the request was made.
    app.actions['checkin.requestFinish']?.(app, track as HTMLElement as ActionElement, new Event(type))
  }

  function commit() {
    if (!drag || !isAllowed(drag)) return cancel()
    const ended = drag
    drag = null
    const { track } = ended
    // Phase and paint come before ask, so the action finds the track already pending and no second
    // grab can begin.
    setPhase(track, 'pending')
    paint(ended, ended.travel)
    track.setAttribute('aria-busy', 'true')
    const label = part(track, 'label')
    label.textContent = labels.pending()
    label.style.opacity = '1'
    releasePointer(ended)
    ask(track, 'checkin-slide-complete')
  }

  // Half a pixel short still counts, for 264 from 263.5 on, so that rounding doesn't keep the
  // thumb from its end.
  const reached = ({ x, travel }: Drag) => x >= travel - 0.5

  function swallowClicks() {
    // A timer left from the last release would drop the flag in the middle of the new drag.
    clearTimeout(reset)
    swallows = true
  }
  function stopSwallowing() {
    if (!swallows) return
    clearTimeout(reset)
    reset = setTimeout(() => {
      swallows = false
    }) // after the click that still belongs to this release
  }

  function follow(event: PointerEvent) {
    if (!drag?.pointer || drag.pointer.id !== event.pointerId) return
    // Measured at each move, since the layout may change under the finger.
    const { rect, scale, travel } = measure(drag.track)
    const isBeside = event.clientY < rect.top - LEEWAY || event.clientY > rect.bottom + LEEWAY
    if (!isAllowed(drag) || isBeside || travel === 0) return cancel()
    drag.travel = travel
    paint(drag, slidePosition(event.clientX, rect.left, scale, drag.pointer.grabOffset, travel))
  }

  function grab(event: PointerEvent) {
    const track = (event.target as Element)
      .closest('[data-slide-thumb]')
      ?.closest<HTMLElement>('[data-slide-end]')
    if (!track || drag || event.button !== 0 || !event.isPrimary || phaseOf(track) === 'pending') return
    const { rect, scale, travel } = measure(track)
    const root = track.closest('[data-checkin-page]')
    if (!isAllowed({ track, root }) || travel === 0) return
    event.preventDefault()
    swallowClicks()
    // Read from the screen, as the thumb may still be sliding back; it then starts where it is
    // seen and doesn't jump. With its edge at 4 and the finger at 24, x is 0 and grabOffset 20.
    const thumbLeft = part(track, 'thumb').getBoundingClientRect().left
    const x = Math.min(travel, Math.max(0, (thumbLeft - rect.left) / scale - PAD))
    const grabOffset = (event.clientX - thumbLeft) / scale
    drag = { track, root, x, travel, pointer: { id: event.pointerId, grabOffset } }
    setPhase(track, 'dragging')
    paint(drag, x)
    // With focus on the track, Escape reaches press during a drag, and losing the focus can end
    // it.
    track.focus({ preventScroll: true })
    track.setPointerCapture?.(event.pointerId)
  }

  function press(event: KeyboardEvent) {
    const track = (event.target as HTMLElement).closest<HTMLElement>('[data-slide-end]')
    const keys = ['ArrowRight', 'ArrowUp', 'ArrowLeft', 'ArrowDown', 'Home', 'End', 'Escape', 'Enter', ' ']
    if (track !== event.target || !track || !keys.includes(event.key)) return
    event.preventDefault()
    // Stands before the check for a pointer, so that these keys also end a drag by finger.
    if (event.key === 'Escape' || event.key === 'Home') {
      cancel()
      return stopSwallowing()
    }
    if (phaseOf(track) === 'pending' || drag?.pointer) return
    const { travel } = measure(track)
    // A slide by keys stays open between presses, so each arrow goes on from the last x.
    const keyed = drag ?? { track, root: track.closest('[data-checkin-page]'), x: 0, travel }
    if (!isAllowed(keyed) || travel === 0) return
    swallowClicks()
    if (event.key === 'Enter' || event.key === ' ') {
      // A half-done slide is dropped before the question is put; a key that is held down asks
      // once.
      cancel()
      if (!event.repeat) ask(track, 'checkin-keyboard-confirm')
      return
    }
    drag = keyed
    keyed.travel = travel
    setPhase(track, 'dragging')
    if (event.key === 'End') return commit()
    // A tenth of the way, 26.4 of 264, so the tenth arrow arrives and commits.
    const step = (travel / 10) * (event.key === 'ArrowRight' || event.key === 'ArrowUp' ? 1 : -1)
    paint(keyed, Math.min(travel, Math.max(0, keyed.x + step)))
    if (reached(keyed)) commit()
  }

  function interrupt() {
    cancel()
    clearTimeout(reset)
    swallows = false
  }

  viewport.addEventListener('pointerdown', grab)
  // Heard on the document, so that a finger outside the viewport is still followed.
  document.addEventListener('pointermove', follow)
  document.addEventListener('pointerup', (event) => {
    // The release counts as a last move: it may bring the thumb to its end, or cancel, after which
    // no drag is left for the next line.
    follow(event)
    if (drag?.pointer?.id === event.pointerId) reached(drag) ? commit() : cancel()
    stopSwallowing()
  })
  document.addEventListener('pointercancel', (event) => {
    if (drag?.pointer?.id === event.pointerId) cancel()
    stopSwallowing()
  })
  viewport.addEventListener('lostpointercapture', (event) => {
    if (drag?.pointer?.id === event.pointerId) cancel()
  })
  viewport.addEventListener('keydown', press)
  document.addEventListener('keyup', stopSwallowing)
  viewport.addEventListener(
    'click',
    (event) => {
      // Clicks by mouse or touch have a detail above 0; one made by key or script has 0 and passes
      // unless `swallows` is set. Listening in the capture phase stops a click before elements
      // inside the viewport hear it.
      const isOnTrack = event.detail > 0 && (event.target as Element).closest('[data-slide-end]')
      if (!swallows && !isOnTrack) return
      event.preventDefault()
      event.stopPropagation()
    },
    true,
  )
  viewport.addEventListener('focusout', (event) => {
    if (event.target === drag?.track) cancel()
  })
  viewport.addEventListener('contextmenu', (event) => {
    if ((event.target as Element).closest('[data-slide-end]')) event.preventDefault()
  })
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && interrupt())
  for (const type of ['blur', 'pagehide', 'resize']) window.addEventListener(type, interrupt)

  return (next: CheckinHost) => {
    app = next
    if (!drag) return
    if (!isAllowed(drag)) return cancel()
    setPhase(drag.track, 'dragging') // the page was drawn around the finger
    paint(drag, drag.x)
  }
}

/** The thumb slides back from the end, after a question about it was answered with no. */
export function rewindSlideEnd(viewport: ParentNode) {
  // Just an idle track rewinds, so the page has to be drawn as idle before this is called.
  const track = viewport.querySelector<HTMLElement>('[data-slide-end][data-slide-phase="idle"]')
  if (!track) return
  const parts = (['thumb', 'trail', 'label'] as const).map((name) => part(track, name))
  const [thumb, trail, label] = parts as [HTMLElement, HTMLElement, HTMLElement]
  const width = track.offsetWidth
  for (const { style } of parts) style.transition = 'none'
  // Puts the parts at the end without a transition: for a width of 320 the thumb at 264 and the
  // trail 312 wide.
  thumb.style.transform = `translateX(${Math.max(0, width - 2 * PAD - GRIP)}px)`
  trail.style.width = `${width - 2 * PAD}px`
  label.style.opacity = '0'
  // Reading the width makes the browser take in the end position; otherwise it would see the last
  // styles alone and nothing would slide.
  void track.offsetWidth // from here it moves
  for (const { style } of parts) style.transition = ''
  thumb.style.transform = 'translateX(0px)'
  trail.style.width = `${GRIP}px`
  label.style.opacity = '1'
}
