/*
 * Plays the motion of the check-in page, once in answer to fingers and keys, and once after each
 * drawing. Every viewport has one context, shared by the listeners and the functions that compare
 * the page before with the page now. Around a drawing the order is hold, then the new page, then
 * connect with the snapshot taken before; disconnect follows when the check-in page is gone.
 * Wherever motion isn't allowed, everything is settled in its final place and the page works
 * without it.
 */
import '../../../css/screens/checkin-motion.css'
import type { CheckinHost } from '../checkin-host'
import { celebrateSuccess, loadConfetti } from './checkin-celebration'
import {
  animateDisclosure,
  animateEndDialog,
  animateSelection,
  animateSessionControls,
  toggleDisclosure,
} from './checkin-controls-motion'
import { animateEndReward, isEndReward } from './checkin-end-reward'
import { animateFieldError, animateFormReflow } from './checkin-form-motion'
import { connectGestures } from './checkin-gestures'
import { type CheckinLayoutSnapshot, motionKey, sameCheckinSession } from './checkin-layout'
import type { Success } from './checkin-motion-loader'
import {
  canAnimate,
  enter,
  flip,
  isVisible,
  type MotionContext,
  onStillnessChange,
  placeAt,
  play,
  removeStyles,
  shadowOf,
  springy,
  stop,
} from './motion-effects'
import { connectNumbers, updateNumber } from './motion-numbers'
import { animateLineSports, playLineSport } from './sport-line-motion'

export { canAnimate, updateNumber }

const contexts = new WeakMap<HTMLElement, MotionContext>()

function contextOf(viewport: HTMLElement) {
  const known = contexts.get(viewport)
  if (known) return known
  const context: MotionContext = {
    viewport,
    root: null,
    app: null,
    pressed: null,
    celebration: null,
    celebrationToken: null,
    linePlayback: new Map(),
  }
  contexts.set(viewport, context)
  // Listeners are added only with a new context. Doing it on every connect would play each press
  // several times over.
  listen(context)
  return context
}

/** Everything stands still where it belongs. */
function settle(context: MotionContext) {
  const { pressed } = context
  // Cleared before stopping: should a press finish just then, its callback finds another value and
  // doesn't write scale(0.97) back.
  context.pressed = null
  stop(context)
  // The shrunk state is an inline style left after the press has played, so stopping alone would
  // leave the button small.
  if (pressed) removeStyles(pressed, 'transform')
  context.celebration?.()
  context.linePlayback.clear()
}

export function hold(viewport: HTMLElement) {
  const context = contexts.get(viewport)
  // Less than settle: the pressed button, the celebration and the line playback are kept, because
  // connect decides about them after the drawing.
  if (context) stop(context)
}

export function disconnect(viewport: HTMLElement) {
  const context = contexts.get(viewport)
  if (!context) return
  settle(context)
  // The context and its listeners stay, and the next connect gives them a new root.
  context.root = null
}

export const celebrate = (viewport: HTMLElement, root: HTMLElement) => {
  const context = contextOf(viewport)
  // Set here because a celebration can be shown without a connect before it.
  context.root = root
  return celebrateSuccess(context, root)
}

// What answers the finger at once

const pressable =
  ':is([data-checkin-page], [data-preview-draft], [data-camera-state]) button:not(:disabled), button[data-checkin-page]'

function listen(context: MotionContext) {
  const { viewport } = context
  // Stands in for the global document within this function, so the listeners belong to the
  // document the viewport is in.
  const document = viewport.ownerDocument

  function press(target: EventTarget | null, ease?: string) {
    const button = (target as Element).closest<HTMLElement>(pressable)
    if (!button || !canAnimate(context.root)) return
    // Noted before playing, so that a release within the 120 ms of the press still finds its
    // button.
    context.pressed = button
    play(button, { scale: [1, 0.97], duration: 120, ...(ease && { ease }) }, context, () => {
      // Holds the button small for as long as it is pressed. After an early release,
      // context.pressed is no longer this button and nothing is written.
      if (context.pressed === button && canAnimate(context.root)) button.style.transform = 'scale(0.97)'
    })
  }
  function release(duration: number) {
    const button = context.pressed
    context.pressed = null
    // Without a press there is nothing to let go, and a drawing may have removed the button in the
    // meantime.
    if (!button?.isConnected) return
    // The inline scale has to go before the spring plays from 0.97 back to 1, or it could remain
    // afterwards.
    removeStyles(button, 'transform')
    play(button, { scale: [0.97, 1], ease: springy(duration, 0.18) }, context)
  }
  viewport.addEventListener('pointerdown', (event) => {
    if (event.button === 0) press(event.target, 'outQuad')
  })
  // Listened for on the document, since a finger may slide off the viewport before it lifts; the
  // button would stay small otherwise.
  document.addEventListener('pointerup', () => release(180))
  document.addEventListener('pointercancel', () => release(120))
  viewport.addEventListener('keydown', ({ key, repeat, target }) => {
    // A key held down repeats its event, and only the first one is a press.
    if (!repeat && (key === 'Enter' || key === ' ')) press(target)
  })
  viewport.addEventListener('keyup', () => release(180))

  viewport.addEventListener('checkin-clear-error', ({ target }) => {
    const error = (target as Element).closest<HTMLElement>('[data-checkin-error]')
    if (error) animateFieldError(error, context, play, true)
  })
  viewport.addEventListener('checkin-milestone', ({ target }) => {
    const goal = target as HTMLElement
    play(goal, { scale: [1, 1.025, 1], duration: 540 }, context)
    play(goal.querySelector('[data-goal-caption]'), { opacity: [0.35, 1], duration: 420 }, context)
  })
  viewport.addEventListener('click', (event) => {
    // Leaving before preventDefault lets the browser open and close the disclosure by itself when
    // motion is off.
    if (!canAnimate(context.root)) return
    const target = event.target as Element
    const replay = target.closest('.line-sport-replay')
    if (replay) {
      const isOver = context.root!.dataset.checkinPhase === 'finished'
      // A tap on the head wins over the phase: it plays head even when the exercise is finished.
      const cue = target.closest('[data-line-head]') ? 'head' : isOver ? 'finish' : 'select'
      return playLineSport(replay.querySelector('svg'), cue, context, play)
    }
    const disclosure = target.closest('summary')?.closest<HTMLDetailsElement>('.checkin-disclosure')
    if (!disclosure) return
    // The browser would switch the details element at once; toggleDisclosure takes that over.
    event.preventDefault()
    toggleDisclosure(context, disclosure)
  })

  const rest = () => settle(context)
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && rest())
  for (const type of ['pagehide', 'blur']) window.addEventListener(type, rest)
  // Runs when the wish for stillness changes, and settles only if motion is no longer allowed.
  onStillnessChange(() => canAnimate(context.root) || rest())
}

// After every drawing

const all = (root: ParentNode, selector: string) => [...root.querySelectorAll<HTMLElement>(selector)]

export function connect(
  viewport: HTMLElement,
  root: HTMLElement,
  previous: CheckinLayoutSnapshot | null,
  success: Success | null,
  app: CheckinHost,
) {
  const context = contextOf(viewport)
  const { checkinPage: page, checkinOwner: owner } = root.dataset
  // Read before context.lastPage is overwritten below.
  const last = context.lastPage
  stop(context)
  // A celebration lives on only while the submitted page of the same student is drawn again. Going
  // from submitted to records ends it.
  const celebratesOn = last?.page === 'submitted' && page === 'submitted' && last.owner === owner
  if (!celebratesOn) context.celebration?.()
  context.root = root
  context.lastPage = { page, owner }
  connectNumbers(root, context)
  root.dataset.motionReady = 'true'
  connectGestures(context, previous, app, play, canAnimate)
  // Root, last page and numbers are already set, so the next drawing compares correctly even if
  // this one stands still. A success handed in here is not celebrated later.
  if (!canAnimate(root)) return settle(context)
  // Fetched one step ahead, so that it can be there when the submitted page celebrates.
  if (page === 'finished') void loadConfetti()

  const isSame = sameCheckinSession(previous, root)
  animateLineSports(context, previous, play)
  animateEndDialog(context, previous, isSame)
  if (previous && isSame) moveOn(context, previous)
  if (!previous && page === 'preparation') {
    const parts = all(root, '.sport-identity, [data-checkin-disclosure="requirements"], .checkin-note')
    // The parts follow each other by 35 ms: 0, 35, 70.
    for (const [index, part] of parts.entries()) enter(context, part, 220, index * 35)
  }
  if (previous && previous.owner === owner) showNews(context, previous)
  showFresh(context)
  // A celebration that fails is ended through its own clean-up, and the page stays usable.
  if (success) celebrateSuccess(context, root).catch(() => context.celebration?.())
}

/** The same exercise, before and now. */
function moveOn(context: MotionContext, previous: CheckinLayoutSnapshot) {
  const root = context.root!
  const { checkinPage: page, checkinPhase: phase } = root.dataset
  const samePage = previous.page === page
  const phaseChanged = previous.phase !== phase
  const isEnd = isEndReward(previous, root)
  let isReflowing = false
  if (samePage) {
    isReflowing = animateFormReflow(context, previous, play)
    for (const [name, frame] of previous.disclosureFrames) {
      const disclosure = root.querySelector<HTMLDetailsElement>(`[data-checkin-disclosure="${name}"]`)
      if (disclosure) animateDisclosure(context, disclosure, frame)
      // A disclosure on its way already shifts what lies below it; moving those elements as well
      // would add a second motion.
      isReflowing = true
    }
    // An error that wasn't there before pushes the form apart, which counts as reflow too.
    isReflowing ||= all(root, '[data-checkin-error]').some((error) => !previous.rects.has(motionKey(error)!))
    animateSessionControls(context, previous, phaseChanged)
  }

  // Has to match the selector in captureMarks, or elements would have no counterpart in the
  // snapshot.
  const marked = all(root, '[data-checkin-motion], .proof-card[data-draft-id], [data-checkin-record]')
  for (const element of marked) {
    moveMarked(context, element, previous, { samePage, phaseChanged, isEnd, isReflowing })
  }
  if (!samePage) {
    for (const [index, block] of all(root, '[data-checkin-enter]').entries()) {
      // The delay grows up to the third block: 0, 40, 80, 80. At the end of an exercise 320 is
      // added, giving 320, 360, 400, 400.
      enter(context, block, 320, Math.min(index, 2) * 40 + (isEnd ? 320 : 0))
    }
  } else {
    // Only on the same page does a missing item mean a deleted one; another page simply doesn't
    // show it.
    leaveItems(context, previous, marked)
  }
  for (const number of all(root, '[data-checkin-number]')) {
    const old = previous.numbers.get(number.dataset.checkinNumber!)
    // A number without an old value stays as drawn, since there is nothing to count from.
    if (old !== undefined) updateNumber(number, number.textContent ?? '', old)
  }
  const isNewPhoto = ({ dataset }: HTMLElement) =>
    dataset.proofType === 'image' && !previous.proofs.has(dataset.draftId!)
  if (samePage && all(root, '.proof-card[data-draft-id]').some(isNewPhoto)) {
    const camera = root.querySelector('[data-action="checkin.capturePhoto"] svg')
    play(camera, { scale: [1, 0.75, 1], rotate: [0, -8, 0], duration: 300 }, context)
  }
  if (isEnd) animateEndReward(context, play, previous)
  if (samePage && page === 'preparation') animateSelection(context, previous)
}

interface Change {
  samePage: boolean
  phaseChanged: boolean
  isEnd: boolean
  isReflowing: boolean
}

/** The first rule that fits an element decides how it comes, or comes along. */
function moveMarked(
  context: MotionContext,
  element: HTMLElement,
  previous: CheckinLayoutSnapshot,
  { samePage, phaseChanged, isEnd, isReflowing }: Change,
) {
  const key = motionKey(element)!
  const old = previous.rects.get(key)
  // For an element that wasn't there before, the old text is undefined, so it counts as saying
  // something new.
  const saysNew = old?.text !== (element.dataset.motionValue ?? element.textContent)
  const { draftId } = element.dataset
  // On the same page these two are left to animateSessionControls, which has already run.
  if (samePage && (key === 'control-primary' || key === 'control-end')) return
  if (key.startsWith('upload-fill') && old) {
    // Both widths are in pixels, so the bar grows from where it was last seen, even in the middle
    // of a motion.
    const width = [`${old.rect.width}px`, `${element.getBoundingClientRect().width}px`]
    play(element, { width, duration: 180, ease: 'linear' }, context)
  } else if (key === 'timer-status' && saysNew) enter(context, element, 220)
  else if (element.dataset.checkinError !== undefined && samePage && !old) {
    animateFieldError(element, context, play)
  } else if (key.includes('error') && !old) enter(context, element)
  else if (key === 'sport' && saysNew) enter(context, element)
  else if (key.startsWith('proof:') && !previous.proofs.has(draftId!)) {
    // In the queue only the thumbnail moves, not the row itself.
    if (!element.closest('.proof-queue')) enter(context, element)
    const thumbnail = element.querySelector('.proof-queue-thumbnail, .proof-card-media')
    play(thumbnail, { scale: [0.96, 1] }, context)
  } else if (key.startsWith('record:') && !old) enter(context, element)
  else if (!samePage && element.closest('[data-checkin-enter]')) return
  else if (samePage && !phaseChanged && (key === 'timer' || key === 'sport')) return
  else if (isReflowing) return
  else {
    // At the end of an exercise the timer waits 240 ms and then takes 360. Otherwise a move takes
    // 280 on the same page and 320 between pages.
    const isLasting = key === 'timer' && isEnd
    flip(context, element, old?.rect, {
      duration: isLasting ? 360 : samePage ? 280 : 320,
      delay: isLasting ? 240 : 0,
      scale: key === 'timer' || key === 'sport',
    })
  }
}

/** What was deleted leaves a shadow that fades where it stood. */
function leaveItems(context: MotionContext, previous: CheckinLayoutSnapshot, marked: HTMLElement[]) {
  const here = new Set(marked.map(motionKey))
  for (const [key, { node, rect }] of previous.rects) {
    const isItem = key.startsWith('proof:') || key.startsWith('record:')
    // Rows of the proof queue are left out, and so is anything that wasn't visible when it was
    // measured.
    if (!isItem || here.has(key) || node.matches('.proof-queue-row') || !isVisible(rect)) continue
    const ghost = shadowOf(node)
    // Placed by the rect from the snapshot, because the old node may no longer be on the page to
    // be measured.
    placeAt(ghost, rect, 20)
    ghost.style.transformOrigin = ''
    context.root!.append(ghost)
    // The shadow is part of the page only while it fades and has to be removed afterwards, or it
    // would remain over the content.
    play(ghost, { opacity: [1, 0], scale: [1, 0.94], duration: 180 }, context, () => ghost.remove())
  }
}

/** The same student, whatever the exercise. */
function showNews(context: MotionContext, previous: CheckinLayoutSnapshot) {
  const root = context.root!
  const find = (selector: string) => root.querySelector<HTMLElement>(selector)
  const identity = find('[data-category]')
  // Without a category before, nothing has changed, so a first appearance is not announced.
  if (identity && previous.category && identity.dataset.category !== previous.category) {
    enter(context, identity, 220)
    const requirements = find('[data-checkin-motion="requirements"]')
    if (requirements) flip(context, requirements, previous.rects.get('requirements')?.rect)
  }
  const start = find('[data-ready="true"]')
  // Compared with the word false on purpose: a page that had no such mark gives undefined and must
  // not count as becoming ready.
  if (start && previous.ready === 'false') play(start, { opacity: [0.6, 1], duration: 180 }, context)
  const goal = find('[data-checkin-goal][data-reached="true"]')
  if (goal && previous.reached === 'false') {
    // It has to bubble, since the listener that plays the milestone sits on the viewport.
    goal.dispatchEvent(new CustomEvent('checkin-milestone', { bubbles: true }))
  }
  for (const badge of all(root, '[data-record-status]')) {
    const old = previous.statuses.get(badge.dataset.recordStatus!)
    if (old !== undefined && old !== badge.textContent) enter(context, badge, 220)
  }
  // The bar is looked up in the viewport, as the snapshot did, and may lie outside the page root.
  const bar = context.viewport.querySelector('.bottom-nav')
  if (bar && !previous.nav) enter(context, bar)
  if (previous.page === root.dataset.checkinPage) return
  for (const item of all(root, '[data-checkin-record]')) {
    flip(context, item, previous.rects.get(motionKey(item)!)?.rect, { duration: 320, scale: true })
  }
}

function showFresh(context: MotionContext) {
  const root = context.root!
  const record = root.querySelector<HTMLElement>('[data-checkin-record].is-fresh')
  // The class can still be there on the next drawing; the remembered id keeps the record from
  // flashing again.
  if (record && record.dataset.checkinRecord !== context.freshRecord) {
    context.freshRecord = record.dataset.checkinRecord
    // The value of a custom property can carry the blanks of its declaration, hence the trim.
    const colour = getComputedStyle(record).getPropertyValue('--sky').trim()
    const rest = getComputedStyle(record).backgroundColor
    play(record, { backgroundColor: [colour, rest], duration: 1100 }, context)
  }
  const footer = root.querySelector<HTMLElement>('[data-upload-phase]')
  const phase = footer?.dataset.uploadPhase
  if (phase && phase !== context.uploadPhase) enter(context, footer, 180)
  // Also stored when there is no footer, so that the same phase enters again once the footer
  // returns.
  context.uploadPhase = phase
}
