/*
 * Runs the carousel: handlers for pointer, wheel and keyboard change the strip's target, the press
 * or the focus, and `frame` springs everything towards its goal and draws it. Frames are asked for
 * only while something moves or waits, so code that changes the state from outside a frame has to
 * call `redraw` or `requestFrame`. `configure` has to come before `setItems`, because the frames
 * that the latter starts read the options and the lens. The owner hears through `Report` which
 * card is in the middle, when the intro has ended and whether a card is focused.
 */
import { createCarouselCanvas } from './carousel-canvas'
import { CARD_FITS, type CarouselItem, type CarouselOptions, type Lens } from './carousel-options'
import { clamp, clamp01, easeInOutCubic } from './easing'
import { INTRO_DURATIONS, type Intro, type IntroView, introView } from './intro'
import { type CarouselSlide, createSlide } from './slides'
import {
  carryOver,
  followSpring,
  layOutStrip,
  nearestIndex,
  type StripLayout,
  snapToCard,
  stepFrom,
  toCard,
  wrapCentered,
} from './strip-layout'

export interface Carousel {
  configure(options: CarouselOptions, lens: Lens): void
  setItems(items: readonly CarouselItem[]): void
  dispose(): void
}

interface Report {
  current(index: number): void
  arrived(): void
  focused(open: boolean): void
}

/**
 * One pointer held down. `startX` and `from` are set anew once the press turns into a drag.
 */
interface Press {
  id: number
  touch: boolean
  startX: number
  startY: number
  /** Of the strip, when the drag began. */
  from: number
  dragging: boolean
  trail: { x: number; time: number }[]
}

/**
 * A card's box as last drawn, in CSS pixels from the container's corner.
 */
interface Hit {
  index: number
  center: number
  left: number
  right: number
  top: number
  bottom: number
}

const now = () => performance.now()

/** The strip in its container: moves it, draws it and listens to hand, wheel and keyboard. */
export function createCarousel(container: HTMLElement, report: Report): Carousel | undefined {
  const canvas = createCarouselCanvas()
  if (!canvas) return
  container.prepend(canvas.element)

  // Read once, so a later change of the setting takes effect only with a new carousel.
  const calm = matchMedia('(prefers-reduced-motion: reduce)').matches
  let options: CarouselOptions
  let lens: Lens
  let slides: CarouselSlide[] = []
  let width = 1
  let height = 1

  // 0 means that no frame is awaited; any other value keeps `requestFrame` from asking for a
  // second one.
  let frameId = 0
  let lastFrame = 0
  let onScreen = true
  let dirty = true

  // Position and target are pixels along the endless strip. While `wheeling`, the target may rest
  // between two cards.
  const strip = { position: 0, velocity: 0, target: 0, wheeling: false, wheeledAt: 0 }
  let before: StripLayout | undefined
  let snapNext = false
  let current = -1
  // Minus infinity lets autoplay begin without its pause after a touch.
  let touchedAt = Number.NEGATIVE_INFINITY
  let steppedAt = 0
  let hasFocus = false

  // Neither running nor done means that the intro still waits for the pictures.
  const intro = { kind: 'none' as Intro | 'none', time: 0, running: false, done: false, since: 0 }
  // `index` is the card that grows, `pending` one that opens once it has reached the middle, and
  // `open` runs from 0 to 1 towards `target`.
  const focus = { index: -1, pending: -1, open: 0, velocity: 0, target: 0 }
  let lift = 1

  const mouse = { x: 0, y: 0, over: false, touch: false }
  let press: Press | undefined
  let resting = 0
  let hits: Hit[] = []
  const cursor = { x: 0, y: 0, vx: 0, vy: 0, ready: false }
  const wobble = { value: 0, velocity: 0 }
  let speed = 0
  let lastPosition = 0

  // Worked out afresh for each use, from every slide's own aspect or one fixed fit. Cards are at
  // least 24 pixels high: 0.5 of a height of 40 would be 20, so 24 is taken.
  const layout = () => {
    const fit = Object.hasOwn(CARD_FITS, options.fit)
      ? CARD_FITS[options.fit as keyof typeof CARD_FITS]
      : undefined
    const cardHeight = Math.max(24, options.cardHeight * height)
    return layOutStrip(
      slides.map(({ aspect }) => fit ?? aspect),
      cardHeight,
      options.gap,
    )
  }

  function requestFrame() {
    if (frameId || !onScreen) return
    // The time spent idle must not count as movement in the first frame.
    lastFrame = now()
    frameId = requestAnimationFrame(frame)
  }
  function redraw() {
    dirty = true
    requestFrame()
  }
  function moveTo(target: number) {
    strip.target = target
    // Otherwise the wheel's pause in `moveStrip` would snap this target once more.
    strip.wheeling = false
    redraw()
  }

  function openFocus(index: number) {
    Object.assign(focus, { index, pending: -1, target: 1 })
    report.focused(true)
    redraw()
  }
  // Tells whether a card was open, so that a key or a tap can be used up by closing it. `index`
  // stays, as the card still has to shrink back.
  function closeFocus() {
    focus.pending = -1
    if (!focus.target) return false
    focus.target = 0
    report.focused(false)
    redraw()
    return true
  }

  const finishIntro = () => {
    // Only the clock jumps to the end; the next frame then closes the intro in the usual way and
    // reports it.
    if (intro.running) intro.time = 1
  }
  function startIntro(strips: StripLayout) {
    // Reduced motion turns every intro into a fade. An unknown name counts as none and has arrived
    // at once.
    const wanted = calm && options.intro !== 'none' ? 'fade' : options.intro
    intro.kind = Object.hasOwn(INTRO_DURATIONS, wanted) ? (wanted as Intro) : 'none'
    intro.running = intro.kind !== 'none'
    intro.done = !intro.running
    intro.time = 0
    if (intro.done) report.arrived()
    if (intro.kind === 'spin') {
      // The strip starts more than a lap away and rushes back: a loop of 2000 and a width of 1000
      // give an offset of 4200 and a velocity of -12600 pixels a second.
      const offset = 1.6 * strips.loop + width
      strip.position = strip.target + offset
      strip.velocity = -3 * offset
      strip.wheeling = false
    }
  }

  /** One after the other: what has come in, where the strip is, what stands in the middle, what is drawn. */
  function frame(time: number) {
    // Cleared first, so that the steps below can ask for the next frame.
    frameId = 0
    // At least a millisecond, as `followSpeed` divides by it, and at most 50, since a long step
    // would make the springs overshoot wildly.
    const passed = clamp((time - lastFrame) / 1000, 0.001, 0.05)
    lastFrame = time
    if (!slides.length) return
    const cards = layout()
    let moves = settleLayout(cards)
    // The call stands before `||` here and below, so each step runs even when an earlier one
    // already reported movement.
    moves = advanceIntro(cards, passed, time) || moves
    moves = moveStrip(cards, passed, time) || moves
    moves = reportCurrent(cards) || moves
    moves = playOn(cards, time) || moves
    moves = followSpeed(passed) || moves
    moves = springFocus(cards, passed) || moves
    const view = viewOfIntro()
    moves = followCursor(passed) || moves
    moves = fadeIn(passed) || moves
    if (dirty || moves || press?.dragging) {
      dirty = false
      draw(cards, view)
    }
    showHover()
    if (moves || !intro.done || dirty || press) requestNext(time)
  }
  function requestNext(time: number) {
    if (!onScreen || frameId) return
    // Unlike in `requestFrame`, the frame's own time is kept, so the time spent working isn't lost
    // to the movement.
    lastFrame = time
    frameId = requestAnimationFrame(frame)
  }

  // Pictures of another shape change the length of the loop. Position and target are then carried
  // to the new layout, and a held press gets a matching `from`, or the strip would jump under the
  // hand.
  function settleLayout(cards: StripLayout) {
    const last = before
    before = cards
    if (snapNext) {
      snapNext = false
      strip.position = strip.target = snapToCard(cards, strip.target)
      strip.velocity = 0
      return false
    }
    if (!last || last.loop === cards.loop) return false
    strip.position = carryOver(last, cards, strip.position)
    strip.target = carryOver(last, cards, strip.target)
    if (press) press.from = strip.position + (mouse.x - press.startX)
    return true
  }

  function advanceIntro(cards: StripLayout, passed: number, time: number) {
    // Starts when every picture has loaded or failed, but after 3.5 seconds at the latest. Once
    // done, the intro doesn't run again for later items.
    if (!intro.running && !intro.done) {
      const complete = slides.every(({ loaded, failed }) => loaded || failed)
      if (complete || time - intro.since > 3500) {
        strip.position = strip.target = snapToCard(cards, strip.target)
        startIntro(cards)
      }
    }
    if (!intro.running) return false
    intro.time = Math.min(1, intro.time + passed / INTRO_DURATIONS[intro.kind as Intro])
    if (intro.time === 1) {
      intro.running = false
      intro.done = true
      report.arrived()
    }
    return true
  }

  function moveStrip(cards: StripLayout, passed: number, time: number) {
    // A wheel doesn't say when it stops, so 150 ms without an event count as the end, and the
    // target goes to a card.
    if (strip.wheeling && time - strip.wheeledAt > 150) {
      strip.target = snapToCard(cards, strip.target)
      strip.wheeling = false
    }
    // While dragging, the hand sets the position and the spring must not pull.
    if (press?.dragging) return true
    const stiffness = intro.running && intro.kind === 'spin' ? 9 : strip.wheeling ? 80 : 55
    Object.assign(strip, followSpring(strip, strip.target, stiffness, passed))
    // Whole laps are taken off to keep the numbers small: with a loop of 1000, 8300 becomes 300
    // and looks the same. `lastPosition` goes along, or `followSpeed` would see a huge leap.
    if (Math.abs(strip.position) > 8 * cards.loop) {
      const laps = Math.round(strip.position / cards.loop) * cards.loop
      strip.position -= laps
      strip.target -= laps
      lastPosition -= laps
    }
    return strip.position !== strip.target || strip.velocity !== 0
  }

  function reportCurrent(cards: StripLayout) {
    const nearest = nearestIndex(cards, strip.position)
    // `setItems` resets `current` to -1, so new items are reported even if the index is the same
    // as before.
    if (nearest !== current) {
      current = nearest
      report.current(nearest)
      options.onChange?.(nearest, slides[nearest]!.item)
    }
    const near = Math.abs(strip.target - strip.position) < 1.5 && Math.abs(strip.velocity) < 30
    // The awaited card opens when the strip has nearly come to rest on it. If another stands in
    // the middle by then, the wish is dropped.
    if (focus.pending >= 0 && !strip.wheeling && near) {
      if (nearest === focus.pending) openFocus(nearest)
      else focus.pending = -1
    }
    return false
  }

  function playOn(cards: StripLayout, time: number) {
    if (!options.autoplay || calm) return false
    const resting =
      intro.done &&
      !focus.target &&
      focus.open < 0.01 &&
      !mouse.over &&
      !press &&
      !hasFocus &&
      !strip.wheeling &&
      Math.abs(strip.target - strip.position) < 1
    if (resting && time - touchedAt > 3000 && time - steppedAt > options.interval * 1000) {
      steppedAt = time
      strip.target = stepFrom(cards, strip.target, 1)
    }
    // Keeps the frames coming even when nothing moves, because they are autoplay's only clock.
    return true
  }

  function followSpeed(passed: number) {
    // From 0 to 1, where 2600 pixels a second is full speed: 26 pixels in 0.02 seconds are 1300 a
    // second, so 0.5.
    const goal = calm ? 0 : Math.min(Math.abs(strip.position - lastPosition) / passed / 2600, 1)
    lastPosition = strip.position
    // Rises fast and falls slowly; the exponential makes this the same at any frame rate.
    speed += (goal - speed) * (1 - Math.exp(-passed / (goal > speed ? 0.07 : 0.35)))
    const tilt = clamp(strip.velocity / 2200, -1, 1)
    // A damping of 0.32 of the critical one lets the lens swing past its goal a few times.
    const damping = 2 * Math.sqrt(120) * 0.32
    wobble.velocity += (120 * (tilt - wobble.value) - damping * wobble.velocity) * passed
    wobble.value += wobble.velocity * passed
    return speed > 0.001 || Math.abs(wobble.value) > 0.0005 || Math.abs(wobble.velocity) > 0.005
  }

  function springFocus(cards: StripLayout, passed: number) {
    // 16 is twice the root of 64, the critical damping, so the card opens without bouncing.
    focus.velocity += (64 * (focus.target - focus.open) - 16 * focus.velocity) * passed
    focus.open += focus.velocity * passed
    const settled = Math.abs(focus.target - focus.open) < 0.0005 && Math.abs(focus.velocity) < 0.001
    if (settled) Object.assign(focus, { open: focus.target, velocity: 0 })
    const grown = 1 + (focusScale(cards) - 1) * easeInOutCubic(focus.open)
    if (Math.abs(grown - lift) > 0.0005) {
      lift = grown
      container.style.setProperty('--flex-carousel-lift', grown.toFixed(4))
    }
    return !settled
  }
  function focusScale({ cardHeight, widths }: StripLayout) {
    const across = widths[focus.index] ?? cardHeight
    // The grown card must fit: a height of 400 and cards of 200 allow 1.68, so 1.3 stands; cards
    // of 350 allow 0.96, which is raised to 1.
    return Math.max(1, Math.min(options.focusScale, (0.84 * height) / cardHeight, (0.92 * width) / across))
  }

  const viewOfIntro = (): IntroView => {
    // Hides the strip until the intro begins. Afterwards the end of the fade serves as the resting
    // view, whichever intro was played.
    if (!intro.running && !intro.done) return { alpha: 0, strength: 0 }
    const time = intro.running ? intro.time : 1
    return introView(intro.running ? (intro.kind as Intro) : 'fade', time, width, height)
  }

  function followCursor(passed: number) {
    const follows = lens.followCursor && mouse.over && !press?.dragging && !mouse.touch && !focus.target
    const goal = follows ? mouse : { x: width / 2, y: height / 2 }
    // Placed in the middle at first, so the lens doesn't glide in from the corner.
    if (!cursor.ready) Object.assign(cursor, { x: width / 2, y: height / 2, ready: true })
    const damping = 2 * Math.sqrt(110) * 0.8
    cursor.vx += (110 * (goal.x - cursor.x) - damping * cursor.vx) * passed
    cursor.vy += (110 * (goal.y - cursor.y) - damping * cursor.vy) * passed
    cursor.x += cursor.vx * passed
    cursor.y += cursor.vy * passed
    const away = Math.abs(goal.x - cursor.x) + Math.abs(goal.y - cursor.y)
    return away > 0.2 || Math.abs(cursor.vx) + Math.abs(cursor.vy) > 0.5
  }

  function fadeIn(passed: number) {
    const waiting = slides.filter(({ loaded, ready }) => loaded && ready < 1)
    for (const slide of waiting) slide.ready = Math.min(1, slide.ready + passed / 0.45)
    return waiting.length > 0
  }

  function draw(cards: StripLayout, view: IntroView) {
    const shown = placeCards(cards, view)
    // Kept in drawing order, so `hitAt`, searching from the end, finds the topmost card.
    hits = shown.map(({ index, x, y, across, down }) => ({
      index,
      center: x,
      left: x - across / 2,
      right: x + across / 2,
      top: y - down / 2,
      bottom: y + down / 2,
    }))
    const drawn = shown.map(({ index, distance, x, y, across, down, alpha }) => {
      const slide = slides[index]!
      const values = {
        uRect: [x, y, across + 2, down + 2], // room for the soft edge
        uSize: [across, down],
        uImage: slide.image,
        uAlpha: alpha,
        uReady: slide.ready,
        uShift: calm ? 0 : clamp(distance / (0.75 * width), -1, 1),
        uPlaceholder: slide.color,
      }
      return { texture: slide.texture, values }
    })
    canvas!.draw(drawn, { uRadius: options.radius }, lensValues(view))
  }

  /** The cards that can be seen, the middle one last. */
  function placeCards(cards: StripLayout, view: IntroView) {
    const { centers, widths, loop, cardHeight } = cards
    const squeeze = 1 - clamp01(options.squeeze) * speed
    const open = easeInOutCubic(focus.open)
    const grown = focusScale(cards)
    const shown = []
    for (const [index, own] of widths.entries()) {
      // A short strip is repeated to fill the container: with a loop of 600 and a width of 1200, a
      // card at 100 also shows at -500 and 700. Copies too far outside are skipped.
      for (let lap = -3; lap <= 3; lap++) {
        const distance = wrapCentered(centers[index]! - strip.position, loop) + lap * loop
        if (Math.abs(distance) - own / 2 > width + 40) continue
        const move = view.card?.(distance) ?? { alpha: 1, x: 0, y: 0, scale: 1 }
        let x = width / 2 + distance + move.x
        let scale = squeeze * move.scale
        let { alpha } = move
        if (focus.open > 0) {
          // Only the copy in the middle grows; the card's other copies leave with the rest.
          if (index === focus.index && Math.abs(distance) < own) scale *= 1 + (grown - 1) * open
          else {
            // Cards near the middle leave first: with focus half open, the easing gets about 0.625
            // right beside it and 0.375 a full width away.
            const gone = easeInOutCubic(1.25 * focus.open - Math.min(Math.abs(distance) / width, 1) * 0.25)
            x += Math.sign(distance) * gone * 0.7 * width
            alpha *= 1 - gone
          }
        }
        const across = own * scale
        if (alpha <= 0.001 || x + across / 2 < -40 || x - across / 2 > width + 40) continue
        shown.push({
          index,
          distance,
          x,
          y: height / 2 + move.y,
          across,
          down: cardHeight * scale,
          alpha,
        })
      }
    }
    return shown.sort((one, other) => Math.abs(other.distance) - Math.abs(one.distance))
  }

  function lensValues(view: IntroView) {
    const liquid = calm ? 0 : lens.liquid
    const shaken = Math.abs(wobble.value) * liquid
    // Both axes are measured by the width, so the lens keeps its shape at any height. Wobble makes
    // it wider and lower: `shaken` at 0.5 adds 8% across and takes 4% down.
    const across = ((lens.lensWidth * width) / 2) * (1 + 0.16 * shaken)
    const down = ((lens.lensHeight * width) / 2) * (1 - 0.08 * shaken)
    const inner = Math.max(4, (lens.reach * (across + down)) / 2)
    // The exponent is 2, an ellipse, at roundness 1 and 12 at 0. The strength falls as a card
    // opens, so the focused one is seen undistorted.
    return {
      uCenter: [cursor.x - 14 * wobble.value * liquid, cursor.y],
      uHalf: [Math.max(across, 1), Math.max(down, 1)],
      uAngle: (lens.tilt * Math.PI) / 180,
      uExponent: 2 + (1 - clamp01(lens.roundness)) ** 1.5 * 10,
      uInner: inner,
      uOuter: 1.6 * inner,
      uFlow: lens.bend * (across + down) * 0.45,
      uCurl: { twist: 0, rise: 1, fall: -1 }[lens.curl],
      uDispersion: lens.dispersion * 0.12 * (1 + 1.2 * shaken),
      uStrength: view.strength * (1 - easeInOutCubic(focus.open)),
      uSceneAlpha: view.alpha,
    }
  }

  const hitAt = (x: number, y: number) =>
    hits.findLast(({ left, right, top, bottom }) => x >= left && x <= right && y >= top && y <= bottom)

  function showHover() {
    const able = mouse.over && !press?.dragging && intro.done && options.focusOnClick
    const says = !able ? undefined : focus.target ? 'close' : hitAt(mouse.x, mouse.y) && 'open'
    // The attribute is written only on a change, as this runs in every frame.
    if (says === container.dataset.hover) return
    if (says) container.dataset.hover = says
    else delete container.dataset.hover
  }

  // One abort takes away all listeners, those on the document too.
  const listening = new AbortController()
  const on = <Kind extends keyof HTMLElementEventMap>(
    kind: Kind,
    act: (event: HTMLElementEventMap[Kind]) => void,
    more?: AddEventListenerOptions,
  ) => container.addEventListener(kind, act, { signal: listening.signal, ...more })

  const trackMouse = (event: PointerEvent) => {
    const box = container.getBoundingClientRect()
    mouse.x = event.clientX - box.left
    mouse.y = event.clientY - box.top
    mouse.touch = event.pointerType === 'touch'
  }

  on('pointerdown', (event) => {
    if (event.button !== 0) return
    trackMouse(event)
    clearTimeout(resting)
    finishIntro()
    touchedAt = now()
    press = {
      id: event.pointerId,
      touch: mouse.touch,
      startX: mouse.x,
      startY: mouse.y,
      from: strip.position,
      dragging: false,
      trail: [{ x: mouse.x, time: touchedAt }],
    }
    // Pressing a fast strip stops it where it is; `dropPress` or `flick` later brings it to a
    // card.
    if (Math.abs(strip.velocity) > 40) {
      strip.target = strip.position
      strip.velocity = 0
    }
    redraw()
  })

  on('pointermove', (event) => {
    trackMouse(event)
    mouse.over = true
    // a mouse button let go elsewhere is noticed by the first move without it
    if (press?.id === event.pointerId && !event.buttons) dropPress()
    if (options.focusOnHover && !press && !mouse.touch && intro.done && !focus.target) restOn()
    if (press?.id === event.pointerId) drag(press)
    redraw()
  })

  // Every move starts the 420 ms again. The hit is looked up once more at the end, since the strip
  // may have moved beneath a still mouse.
  function restOn() {
    clearTimeout(resting)
    if (!hitAt(mouse.x, mouse.y)) return
    resting = window.setTimeout(() => {
      const hit = hitAt(mouse.x, mouse.y)
      if (!mouse.over || press || !hit) return
      if (hit.index === current) openFocus(current)
      else {
        moveTo(toCard(layout(), strip.target, hit.index))
        focus.pending = hit.index
      }
    }, 420)
  }

  function drag(held: Press) {
    const across = Math.abs(mouse.x - held.startX)
    const down = Math.abs(mouse.y - held.startY)
    const threshold = held.touch ? 10 : 5
    if (!held.dragging) {
      if (held.touch && down > threshold && down > across) {
        dropPress() // the page is being scrolled
        return
      }
      if (across <= threshold) return
      held.dragging = true
      // Counted from here and not from the press, or the strip would jump by the threshold.
      held.startX = mouse.x
      held.from = strip.position
      closeFocus()
      try {
        container.setPointerCapture(held.id)
      } catch {
        // dragging goes on inside the carousel
      }
      container.dataset.dragging = ''
    }
    // The strip goes against its position: from 500, a drag of 30 to the right gives 470.
    strip.position = strip.target = held.from - (mouse.x - held.startX)
    strip.velocity = 0
    const time = now()
    held.trail.push({ x: mouse.x, time })
    // Only about the last 100 ms count for the flick, but two points are kept to measure between.
    while (held.trail.length > 2 && time - held.trail[0]!.time > 100) held.trail.shift()
  }

  function endPress() {
    press = undefined
    delete container.dataset.dragging
    touchedAt = now()
    redraw()
  }
  /** A press that opens nothing may have stopped the strip between two cards. */
  function dropPress() {
    endPress()
    moveTo(snapToCard(layout(), strip.position))
  }

  on('pointerup', (event) => {
    const ended = press
    if (ended?.id !== event.pointerId) return
    trackMouse(event)
    // `press` has to be cleared before the strip is sent off, as a dragging press holds the spring
    // back.
    endPress()
    if (ended.dragging) flick(ended)
    else tap()
  })

  function flick({ trail }: Press) {
    const cards = layout()
    const first = trail[0]!
    const last = trail.at(-1)!
    // A hand that rested for 70 ms before letting go gives no swing. Otherwise 30 pixels to the
    // left in 60 ms make 500 a second, and the strip aims 160 pixels further.
    const fresh = last.time > first.time && now() - last.time < 70
    const velocity = fresh ? (-(last.x - first.x) / (last.time - first.time)) * 1000 : 0
    const target = snapToCard(cards, strip.position + 0.32 * velocity)
    // A quick flick that would fall back to the same card goes on to the next one instead.
    const stays = Math.abs(velocity) > 400 && Math.abs(target - strip.position) < 1
    strip.velocity = velocity
    moveTo(stays ? stepFrom(cards, strip.position, Math.sign(velocity)) : target)
  }

  function tap() {
    // The first tap only closes an open card. With `focusOnHover` the tap goes through, as
    // hovering may have opened it.
    if (!options.focusOnHover && closeFocus()) return
    const hit = hitAt(mouse.x, mouse.y)
    if (!hit) return dropPress()
    if (hit.index === current && Math.abs(strip.target - strip.position) < 2) {
      select()
      return
    }
    // Measured from the box that was hit, so the strip goes to the tapped copy and not to one on
    // another lap.
    moveTo(snapToCard(layout(), strip.position + hit.center - width / 2))
    if (options.focusOnClick) focus.pending = hit.index
  }
  function select() {
    options.onSelect?.(current, slides[current]!.item)
    if (options.focusOnClick) openFocus(current)
  }

  on('pointerleave', () => {
    mouse.over = false
    clearTimeout(resting)
    if (options.focusOnHover) closeFocus()
    redraw()
  })
  on('pointercancel', () => {
    clearTimeout(resting)
    dropPress()
  })

  on(
    'wheel',
    (event) => {
      if (event.ctrlKey) return // the page is being zoomed
      let { deltaX, deltaY } = event
      // With Shift held, a vertical wheel counts as a sideways one.
      if (event.shiftKey && Math.abs(deltaX) < Math.abs(deltaY)) [deltaX, deltaY] = [deltaY, 0]
      const sideways = Math.abs(deltaX) >= Math.abs(deltaY)
      if (!sideways && !options.captureWheel) return
      // Keeps the page from scrolling, which works only because the listener isn't passive.
      event.preventDefault()
      finishIntro()
      touchedAt = now()
      if (closeFocus()) return
      // The delta may come in pixels, lines or pages: 3 lines are 48 pixels and move the target by
      // 60. One event moves it by 150 at most.
      const unit = [1, 16, height][event.deltaMode] ?? 1
      strip.target += 1.25 * clamp((sideways ? deltaX : deltaY) * unit, -120, 120)
      strip.wheeling = true
      strip.wheeledAt = touchedAt
      requestFrame()
    },
    { passive: false },
  )

  const steps: Record<string, number> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 }
  on('keydown', (event) => {
    if (!slides.length) return
    const step = steps[event.key]
    if (step) {
      event.preventDefault()
      finishIntro()
      closeFocus()
      touchedAt = now()
      // Steps from the target, not the position, so quick presses add up.
      moveTo(stepFrom(layout(), strip.target, step))
    } else if (event.key === 'Home' || event.key === 'End') {
      event.preventDefault()
      closeFocus()
      moveTo(toCard(layout(), strip.target, event.key === 'Home' ? 0 : slides.length - 1))
    } else if (event.key === 'Escape') {
      // Escape is left to the page when there was nothing to close.
      if (closeFocus()) event.preventDefault()
    } else if (event.key === 'Enter' || event.key === ' ') {
      event.preventDefault()
      if (!closeFocus() && current >= 0) select()
    }
  })
  on('focus', () => {
    hasFocus = true
  })
  on('blur', () => {
    hasFocus = false
  })
  const wake = () => document.visibilityState === 'visible' && requestFrame()
  document.addEventListener('visibilitychange', wake, { signal: listening.signal })

  function resize() {
    // At least 1, because the size is divided by, here and in the canvas.
    width = Math.max(1, container.clientWidth)
    height = Math.max(1, container.clientHeight)
    canvas!.resize(width, height)
    redraw()
  }
  const sizes = new ResizeObserver(resize)
  const sight = new IntersectionObserver(([entry]) => {
    // Out of sight no frames are asked for; coming back into view starts them again.
    onScreen = entry!.isIntersecting
    requestFrame()
  })

  return {
    configure(nextOptions, nextLens) {
      // At the first call there is nothing to draw yet. The frame comes later, so it already sees
      // the new options.
      if (options) redraw()
      options = nextOptions
      lens = nextLens
    },
    setItems(items) {
      if (!slides.length) {
        sizes.observe(container)
        sight.observe(container)
      }
      for (const slide of slides) slide.dispose()
      slides = items.map((item) => createSlide(canvas, item, redraw))
      current = -1
      // Without this, `settleLayout` would carry the position over from the layout of other items;
      // `snapNext` puts the strip straight on a card instead.
      before = undefined
      snapNext = true
      if (focus.target) report.focused(false)
      Object.assign(focus, { index: -1, pending: -1, open: 0, velocity: 0, target: 0 })
      intro.since = now()
      resize()
    },
    dispose() {
      cancelAnimationFrame(frameId)
      frameId = -1 // no frame is asked for any more
      clearTimeout(resting)
      sizes.disconnect()
      sight.disconnect()
      listening.abort()
      for (const slide of slides) slide.dispose()
      canvas.dispose()
    },
  }
}
