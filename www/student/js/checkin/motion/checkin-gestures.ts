/*
 * Makes what lies over a check-in page act as a dialog: it keeps the focus, covers the page
 * behind, comes and goes with motion, and can be dragged away if it is the sheet or a photo.
 * `connectGestures` treats the fresh elements after a drawing, while the listeners are bound once
 * per viewport, so that repeated drawings don't add a second set. Those listeners read the root
 * and the app from the context when an event comes, and their closure keeps the drag and the
 * keyboard's room from one drawing to the next.
 */
import type { ActionElement } from '../../shell/contract'
import { resizeDescription, revealCheckinField, sheetSnap } from '../checkin-experience'
import type { CheckinHost } from '../checkin-host'
import { checkinState } from '../checkin-state'
import type { CheckinLayoutSnapshot } from './checkin-layout'
import {
  type canAnimate as CanAnimate,
  type MotionContext,
  type Play,
  placeAt,
  removeStyles,
  shadowOf,
} from './motion-effects'

const NEAR_LIMIT = 180
/**
 * How many pixels the sheet follows a finger upwards; downwards it has no limit.
 */
const SHEET_LIFT = 50
const focusable =
  'button:not(:disabled), [href], input:not(:disabled), textarea:not(:disabled), [tabindex="0"]'

/** What lies over a check-in page, and how it goes away. */
const overlays = [
  { selector: '[data-sport-sheet]', close: 'checkin.pickerClose' },
  { selector: '[data-preview-draft]', close: 'checkin.closeDraftPreview' },
  { selector: '[data-camera-state]', close: 'checkin.cameraClose' },
]

/**
 * The order of the list decides: with two overlays on the page, the earlier entry holds the
 * keyboard and is the one that closes.
 */
function openOverlay(viewport: HTMLElement) {
  for (const { selector, close } of overlays) {
    const element = viewport.querySelector<HTMLElement>(selector)
    if (element) return { element, close }
  }
  return null
}

/**
 * The viewport stands in for the pressed element. A name without an action does nothing, but the
 * app must be set on the context before.
 */
const run = ({ app, viewport }: MotionContext, name: string) =>
  app!.actions[name]?.(app!, viewport as HTMLElement as ActionElement, new Event('gesture'))

const descriptionIn = (root: ParentNode | null) =>
  root?.querySelector<HTMLTextAreaElement>('[data-input="checkin.description"]')

type Tools = { play: Play; canAnimate: typeof CanAnimate }

/** After every drawing, with or without motion: what lies on top is a dialog for the keyboard and the finger. */
export function connectGestures(
  context: MotionContext,
  previous: CheckinLayoutSnapshot | null,
  app: CheckinHost,
  play: Play,
  canAnimate: typeof CanAnimate,
) {
  // This comes first, because the handlers reach the app through the context.
  context.app = app
  const { viewport, root } = context
  const overlay = openOverlay(viewport)?.element ?? null
  const hadOverlay = Boolean(previous?.sheet || previous?.preview || previous?.cameraState)
  if (overlay) {
    coverBehind(context, overlay)
    // Null marks an overlay that has just come, whose first control then takes the focus.
    takeFocus(overlay, hadOverlay ? previous : null)
  }
  if (previous?.sheet && !viewport.querySelector('[data-sport-sheet]')) {
    root!.querySelector<HTMLElement>('[data-action="checkin.pickerOpen"]')?.focus({ preventScroll: true })
  }
  if (previous?.preview && !viewport.querySelector('[data-preview-draft]'))
    focus(cardOf(context, previous.preview.id))
  resizeDescription(descriptionIn(root))
  if (canAnimate(root)) animateOverlays(context, previous, play)

  // The first drawing binds the listeners. Later ones just call the function that `bind` returned,
  // which gives the new root its keyboard room and scroll position back.
  const connected = bound.get(viewport)
  if (connected) connected(previous?.scrollTop)
  else bound.set(viewport, bind(context, { play, canAnimate }))
}

const bound = new WeakMap<HTMLElement, (scrollTop?: number) => void>()

function focus(element: HTMLElement | null | undefined) {
  const { activeElement } = document
  // The focus falls to the body when its element is removed. It is taken from there or from an
  // inert part, but not from a control that someone has moved on to.
  const isFree = activeElement === document.body || activeElement?.closest('[inert]')
  if (isFree) element?.focus({ preventScroll: true })
}

const cardOf = ({ root }: MotionContext, id: string) =>
  [...root!.querySelectorAll<HTMLElement>('.proof-card[data-draft-id]')].find(
    ({ dataset }) => dataset.draftId === id,
  )

function coverBehind({ root }: MotionContext, overlay: HTMLElement) {
  // The sheet lies within the page, where an inert root would disable it too. So the root is
  // spared, and just those children of `.checkin-prep` that don't contain the sheet become inert.
  if (!overlay.matches('[data-sport-sheet]')) {
    root!.inert = true
    return
  }
  for (const part of overlay.closest('.checkin-prep')?.children ?? []) {
    if (!part.contains(overlay)) (part as HTMLElement).inert = true
  }
}

/** An overlay that goes on keeps the control that had the focus; `previous` knows it. */
function takeFocus(overlay: HTMLElement, previous: CheckinLayoutSnapshot | null) {
  const controls = [...overlay.querySelectorAll<HTMLElement>(focusable)]
  if (overlay.contains(document.activeElement)) return
  const last = previous?.activeControl
  // The control is recognised by action and value, since a drawing may have replaced its node. If
  // an overlay goes on and no such control is found, the focus isn't moved.
  const same = controls.find(
    ({ dataset }) => dataset.action === last?.action && dataset.value === last?.value,
  )
  if (!previous) controls[0]?.focus({ preventScroll: true })
  else if (last) same?.focus({ preventScroll: true })
}

// Coming and going

export function ghost(
  node: HTMLElement,
  rect: DOMRect | null,
  context: MotionContext,
  play: Play,
  motion: Parameters<Play>[1],
  level = 1100,
) {
  // A node that had no area leaves nothing to show, so no copy is made.
  if (!rect?.width || !rect.height) return
  const copy = shadowOf(node)
  placeAt(copy, rect, level)
  context.viewport.append(copy)
  play(copy, motion, context, () => copy.remove())
}

export function fromRect(element: HTMLElement, rect: DOMRect, context: MotionContext, play: Play) {
  const now = element.getBoundingClientRect()
  if (!now.width || !now.height || !rect.width) return
  // The offsets are differences between top left corners, so scaling has to start from that corner
  // too. An image at left 0 and 400 px wide, coming from a card at left 20 and 100 px wide, starts
  // with translateX 20 and scaleX 0.25 and so covers the card's width exactly.
  element.style.transformOrigin = '0 0'
  const way = {
    translateX: [rect.left - now.left, 0],
    translateY: [rect.top - now.top, 0],
    scaleX: [rect.width / now.width, 1],
    scaleY: [rect.height / now.height, 1],
  }
  play(element, { ...way, duration: 320 }, context, () => removeStyles(element, 'transform-origin'))
}

function animateOverlays(context: MotionContext, previous: CheckinLayoutSnapshot | null, play: Play) {
  const { viewport } = context
  animateSheet(context, previous, play)
  animatePreview(context, previous, play)
  const camera = viewport.querySelector<HTMLElement>('[data-camera-state]')
  // A drawing that leaves the camera's state as it was plays nothing again.
  if (!camera || camera.dataset.cameraState === previous?.cameraState) return
  const card = camera.querySelector('.live-video-info-card')
  play(card, { opacity: [0.4, 1], translateY: [3, 0], duration: 220 }, context)
  if (camera.dataset.cameraState === 'ready') {
    play(camera.querySelector('video'), { opacity: [0, 1], duration: 220 }, context)
  }
}

function animateSheet(context: MotionContext, previous: CheckinLayoutSnapshot | null, play: Play) {
  const sheet = context.viewport.querySelector<HTMLElement>('[data-sport-sheet]')
  if (!sheet) {
    if (!previous?.sheet) return
    ghost(previous.sheet, previous.sheetRect, context, play, {
      translateY: [0, 70],
      opacity: [1, 0],
      duration: 200,
    })
  } else if (!previous?.sheet) {
    play(sheet, { translateY: ['35%', '0%'], opacity: [0.4, 1], duration: 320 }, context)
  } else {
    // A recorded height of 0 counts as unknown, and the height of the rect is used. Changes of up
    // to 2 px aren't animated.
    const [old, now] = [previous.sheetHeight || previous.sheetRect!.height, sheet.offsetHeight]
    if (Math.abs(old - now) > 2) play(sheet, { height: [`${old}px`, `${now}px`], duration: 280 }, context)
  }
}

const BACKDROP = 'rgb(5, 5, 5)'

function animatePreview(context: MotionContext, previous: CheckinLayoutSnapshot | null, play: Play) {
  const { viewport } = context
  const overlay = viewport.querySelector<HTMLElement>('[data-preview-draft]')
  const image = overlay?.querySelector<HTMLElement>('img.proof-preview-media')
  const last = previous?.preview
  // A photo that has just opened grows out of its thumbnail, or out of the whole card if no
  // thumbnail was recorded. Without a card in the snapshot just the backdrop and the top bar fade
  // in.
  if (overlay && image && last?.id !== overlay.dataset.previewDraft) {
    const card = previous?.rects.get(`proof:${overlay.dataset.previewDraft}`)
    if (card) fromRect(image, card.thumbnail ?? card.rect, context, play)
    play(overlay, { backgroundColor: ['rgba(5, 5, 5, 0)', BACKDROP], duration: 280 }, context)
    play(overlay.querySelector('.proof-preview-topbar'), { opacity: [0, 1], duration: 200 }, context)
  }
  // The way back needs a card to land on; a draft that is gone from the page leaves without this
  // effect.
  const card = !overlay && last?.image && cardOf(context, last.id)
  if (!card || !last?.rect) return

  const thumbnail = card.querySelector('.proof-card-media, .proof-queue-thumbnail') ?? card
  const to = thumbnail.getBoundingClientRect()
  const isAsking = viewport.querySelector('.dialog-scrim') !== null
  const backdrop = document.createElement('div')
  backdrop.style.background = BACKDROP
  const window = new DOMRect(0, 0, innerWidth, innerHeight)
  // An open question on the page puts both copies on much lower levels. In either case the photo
  // is one level above its backdrop.
  ghost(backdrop, window, context, play, { opacity: [1, 0], duration: 280 }, isAsking ? 58 : 1099)
  const way = {
    translateX: [0, to.left - last.rect.left],
    translateY: [0, to.top - last.rect.top],
    scaleX: [1, to.width / last.rect.width],
    scaleY: [1, to.height / last.rect.height],
  }
  ghost(
    last.image!,
    last.rect,
    context,
    play,
    { ...way, opacity: [1, 0], duration: 280 },
    isAsking ? 59 : 1100,
  )
}

// Under the finger

interface Drag {
  element: HTMLElement
  /** None for the sheet; of a photo, what darkens the page behind it. */
  overlay: HTMLElement | null
  /**
   * Events of other pointers are ignored until this one is released or cancelled.
   */
  pointer: number
  y: number
  /**
   * The time of the press in milliseconds, from which the release works out the velocity.
   */
  start: number
  /**
   * Pixels since the press, positive downwards.
   */
  delta: number
}

function bind(context: MotionContext, { play, canAnimate }: Tools) {
  const { viewport } = context
  let drag: Drag | null = null
  // True once a drag has gone 5 px, and until the click that follows its release has passed.
  let swallows = false
  let isNearLimit = false
  // The keyboard's room in pixels, 0 for none. It is kept here because the style that carries it
  // is lost with a replaced root.
  let inset = 0
  let frame = 0

  function press(event: KeyboardEvent) {
    const overlay = openOverlay(viewport)
    // While text is being composed the keys belong to the input method, and while a question is
    // open they aren't handled here.
    if (!overlay || event.isComposing || viewport.querySelector('.dialog-scrim')) return
    if (event.key === 'Escape') {
      event.preventDefault()
      run(context, overlay.close)
    }
    if (event.key !== 'Tab') return
    const stops = [...overlay.element.querySelectorAll<HTMLElement>(focusable)].filter(
      (control) => control.tabIndex >= 0 && control.getClientRects().length > 0,
    )
    const { activeElement } = document
    // Tab wraps from the last stop to the first, and with Shift the other way round. A focus
    // outside the overlay is brought in as well; between the edges the browser moves it as usual.
    // Without any stop the key is just swallowed.
    const [edge, other] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]]
    if (activeElement !== edge && overlay.element.contains(activeElement)) return
    event.preventDefault()
    other?.focus()
  }

  // The sheet is grabbed by its handle alone, a photo anywhere on the picture. A second finger
  // can't take over a running drag.
  function grab(event: PointerEvent) {
    if (event.button !== 0 || !event.isPrimary || drag) return
    const target = event.target as Element
    const handle = target.closest<HTMLElement>('[data-sheet-handle]')
    const element =
      handle?.closest<HTMLElement>('[data-sport-sheet]') ??
      target.closest<HTMLElement>('img.proof-preview-media')
    if (!element) return
    const overlay = handle ? null : element.closest<HTMLElement>('[data-preview-draft]')
    drag = {
      element,
      overlay,
      pointer: event.pointerId,
      y: event.clientY,
      start: performance.now(),
      delta: 0,
    }
    ;(handle ?? element).setPointerCapture?.(event.pointerId)
  }

  const shownAt = ({ overlay, delta }: Drag) => (overlay ? delta : Math.max(-SHEET_LIFT, delta))

  function follow(event: PointerEvent) {
    if (drag?.pointer !== event.pointerId) return
    drag.delta = event.clientY - drag.y
    const distance = Math.abs(drag.delta)
    // Movement below 5 px still counts as a tap. Once that is passed the drag goes on, even when
    // the finger returns to where it started.
    if (distance < 5 && !swallows) return
    swallows = true
    // Without motion the element stays in place, but the distance is recorded and the release can
    // still close it.
    if (!canAnimate(context.root)) return
    const { element, overlay } = drag
    element.style.transform = `translateY(${shownAt(drag)}px)`
    if (!overlay) return
    // After 100 px the photo has an opacity of 0.8 and the backdrop about 0.76. The lower limits
    // keep both visible on a long drag.
    element.style.opacity = String(Math.max(0.35, 1 - distance / 500))
    overlay.style.backgroundColor = `rgba(5, 5, 5, ${Math.max(0.25, 1 - distance / 420)})`
  }

  function release(event: PointerEvent) {
    if (drag?.pointer !== event.pointerId) return
    const ended = drag
    drag = null
    const { element, overlay, delta, start } = ended
    // The flag falls after this call, so the checks below still see whether this was a real drag.
    if (swallows) {
      setTimeout(() => {
        swallows = false
      }) // after the click that belongs to this release
    }
    // Pixels per millisecond over the whole drag: 120 px in 300 ms give 0.4. The lower limit of 1
    // ms prevents a division by zero.
    const velocity = delta / Math.max(1, performance.now() - start)
    let decision: ReturnType<typeof sheetSnap> = 'rest'
    // A tap or a cancelled drag stays at rest. A photo closes beyond 100 px in either direction,
    // while for the sheet its height, distance and velocity decide.
    if (event.type !== 'pointercancel' && swallows) {
      decision = overlay
        ? Math.abs(delta) > 100
          ? 'closed'
          : 'rest'
        : sheetSnap(element.offsetHeight, delta, velocity)
    }
    // The inline styles are left on when closing, so that the element doesn't jump back first.
    if (decision === 'closed')
      return run(context, overlay ? 'checkin.closeDraftPreview' : 'checkin.pickerClose')

    // The colour is read before the style is removed, because the way back starts from it.
    const dimmed = overlay?.style.backgroundColor
    removeStyles(element, 'transform', 'opacity')
    if (overlay) removeStyles(overlay, 'background-color')
    if (decision === 'expanded') {
      checkinState(context.app!).pickerExpanded = true
      context.app!.render()
    } else if (swallows) {
      play(element, { translateY: [shownAt(ended), 0] }, context)
      if (dimmed) play(overlay, { backgroundColor: [dimmed, BACKDROP] }, context)
    }
  }

  // The phone's keyboard covers the lower part of the page

  /** Drawing takes the room for the keyboard away, and with it the place to which the page was scrolled. */
  function applyInset(scrollTop?: number) {
    const { root } = context
    if (root?.dataset.checkinPage !== 'finished') {
      inset = 0
      return
    }
    root.dataset.keyboardOpen = String(inset > 0)
    if (inset === 0) return removeStyles(root, '--checkin-keyboard-inset')
    root.style.setProperty('--checkin-keyboard-inset', `${inset}px`)
    const scroller = root.closest('[data-scroll-key]')
    // A position is passed after a drawing; `syncKeyboard` passes none and leaves the scrolling
    // alone.
    if (scroller && scrollTop !== undefined) scroller.scrollTop = scrollTop
  }

  function syncKeyboard() {
    // Several events before the next frame lead to one measurement, taken when the focus has
    // settled.
    cancelAnimationFrame(frame)
    frame = requestAnimationFrame(() => {
      const { root } = context
      if (!root?.isConnected || root.dataset.checkinPage !== 'finished') return
      const view = window.visualViewport
      // With a window 800 px high and a visible part of 500 at offset 0, the gap is 300. Zooming
      // in shrinks the visible part too, so at any scale other than 1 no gap is assumed.
      const gap = view && view.scale === 1 ? Math.max(0, innerHeight - view.height - view.offsetTop) : 0
      const field = descriptionIn(root)
      const isEditing = field === document.activeElement
      // The room is first made for the description field alone. Once there, it stays until the gap
      // closes, so that moving the focus elsewhere doesn't shift the page. Gaps of 80 px or less
      // are ignored.
      inset = (isEditing || inset > 0) && gap > 80 ? gap : 0
      applyInset()
      if (isEditing && inset > 0) revealCheckinField(field, true)
    })
  }

  viewport.addEventListener('keydown', press)
  viewport.addEventListener('pointerdown', grab)
  viewport.addEventListener('pointermove', follow)
  for (const type of ['pointerup', 'pointercancel'] as const) viewport.addEventListener(type, release)
  // Listening in the capture phase stops the click before it reaches the elements inside the
  // viewport.
  viewport.addEventListener(
    'click',
    (event) => {
      if (!swallows) return
      event.preventDefault()
      event.stopPropagation()
    },
    true,
  )
  for (const type of ['resize', 'scroll']) window.visualViewport?.addEventListener(type, syncKeyboard)
  viewport.addEventListener('focusin', ({ target }) => {
    if (target === descriptionIn(context.root)) syncKeyboard()
  })
  viewport.addEventListener('focusout', syncKeyboard)
  viewport.addEventListener('checkin-description-status', ({ target }) => {
    play(target, { opacity: [0.55, 1], duration: 180 }, context)
  })
  viewport.addEventListener('input', ({ target }) => {
    const field = descriptionIn(context.root)
    if (target !== field || !field) return
    // The counter pulses on reaching the mark, from 179 to 180 characters, and not again until the
    // text has been shorter.
    const wasNear = isNearLimit
    isNearLimit = field.value.length >= NEAR_LIMIT
    if (!isNearLimit || wasNear) return
    const counter = context.root!.querySelector('[data-description-counter]')
    play(counter, { scale: [1, 1.08, 1], duration: 220 }, context)
  })
  return applyInset
}
