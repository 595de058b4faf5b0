/*
 * Flies a fixed copy of a picture from its place on the old page to its counterpart on the new
 * one, while React swaps the pages beneath. The source is measured and copied before the update
 * runs, then the counterpart is looked for, hidden, and uncovered when the copy has landed. One
 * flight runs at a time: finishRunning holds its clean-up, and a new flight calls that first.
 * Going in stores the source and the scroll position under the key, and going back uses them to
 * find the same card again.
 */
import { flushSync } from 'react-dom'
import { MOTION_TOKENS } from './motion-tokens'
import { scrollWithContent } from './scroll-memory'
import {
  createRecent,
  focusCard,
  frames,
  hasBox,
  markedElements,
  surfaceOf,
  whenFound,
  within,
} from './shared-elements'

interface Flight {
  key: string
  update(): void
  source?: HTMLElement
  reverse: boolean
}

/** Weakly: a card would hold the whole page that it stood on. */
const origins = createRecent<{ element: WeakRef<HTMLElement>; scroll: number }>(16)
let finishRunning: (() => void) | null = null

export const cancelFlight = () => finishRunning?.()

/** Moves a copy of the picture across the screen while the page changes beneath. Tells whether it began. */
export function startMediaFlight({ key, update, source, reverse }: Flight) {
  // A given source wins over a search by key. Otherwise the picture is sought under the mark of
  // the page being left, the opposite of the mark that findDestination looks for.
  const from =
    (source && (markedElements('media', key, source)[0] ?? source)) ??
    markedElements(reverse ? 'target' : 'media', key)[0]
  if (!from || !('animate' in from) || from.getClientRects().length === 0) return false
  cancelFlight()
  // Ending the earlier flight takes back its inline styles and animations, which can change this
  // very picture, so its box is checked after that.
  if (!hasBox(from)) return false

  const root = document.documentElement
  const duration = reverse ? MOTION_TOKENS.sharedExit : MOTION_TOKENS.sharedEnter
  const timing = { duration, easing: MOTION_TOKENS.ease, fill: 'both' as const }
  const start = from.getBoundingClientRect()
  const card = from.closest('[data-post-id], article, .teacher-card')
  const cardBox = hasBox(card) ? card.getBoundingClientRect() : start
  const radius = getComputedStyle(from).borderRadius
  // The scroll position has to be read here, since the update below may change it.
  if (!reverse) origins.set(key, { element: new WeakRef(from), scroll: scrollY })
  const clone = copyOf(from, start, radius)
  document.body.append(clone)

  const animations: Animation[] = []
  const restore: (() => void)[] = []
  let destination: HTMLElement | undefined
  let over = false

  function finish() {
    // A cancel, a missing destination, a failure and a normal landing all end here, sometimes one
    // after another, so the clean-up must run once.
    if (over) return
    over = true
    for (const animation of animations) animation.cancel()
    for (const undo of restore) undo()
    clone.remove()
    if (finishRunning === finish) {
      finishRunning = null
      delete root.dataset.sharedTransition
      delete root.dataset.sharedKind
    }
    if (reverse) {
      focusCard(destination, key)
      origins.delete(key)
    }
  }
  finishRunning = finish

  root.dataset.sharedTransition = reverse ? 'exit' : 'enter'
  root.dataset.sharedKind = 'media'
  // The new page has to be in the document before the scroll is restored and the destination
  // sought. All that is needed from the old page was read above, because this may remove it.
  flushSync(update)

  const origin = reverse ? origins.get(key) : undefined
  if (origin) scrollWithContent(origin.scroll)

  function findDestination() {
    // The very card that was left is preferred while it is still in the document, since the same
    // key may mark more than one picture.
    const known = origin?.element.deref()
    const found = known?.isConnected ? known : markedElements(reverse ? 'media' : 'target', key)[0]
    return hasBox(found) ? found : undefined
  }

  async function fly() {
    await frames(1)
    destination = await whenFound(() => (over ? undefined : findDestination()), 500)
    if (over || !destination) return finish()
    const { style } = destination
    const { visibility } = style
    const show = () => {
      style.visibility = visibility
    }
    restore.push(show)
    style.visibility = 'hidden'
    // This must be read before openSurface starts: its first keyframe scales the whole page down
    // to the card, and the picture would then be measured at that small size.
    const end = destination.getBoundingClientRect()
    if (!reverse) openSurface(destination, cardBox, animations, restore)

    const picture = destination instanceof HTMLImageElement ? destination : destination.querySelector('img')
    const canvas = clone.querySelector('canvas')
    if (key.startsWith('post:') && canvas && picture) {
      const { objectFit } = canvas.style
      Object.assign(canvas.style, { position: 'absolute', maxHeight: 'none' })
      const fits = [fitIn(start, canvas, objectFit), fitIn(end, canvas, getComputedStyle(picture).objectFit)]
      animations.push(canvas.animate(fits, timing))
    }
    const animation = clone.animate(
      [
        { width: `${start.width}px`, height: `${start.height}px`, borderRadius: radius, transform: 'none' },
        {
          width: `${end.width}px`,
          height: `${end.height}px`,
          borderRadius: getComputedStyle(destination).borderRadius,
          transform: `translate(${end.left - start.left}px, ${end.top - start.top}px)`,
        },
      ],
      timing,
    )
    animations.push(animation)
    await animation.finished
    // The real picture is uncovered beneath the copy once it is decoded or the wait has run out.
    // The copy goes two frames later, so that no empty frame shows between them.
    if (picture) await within(240, picture.decode())
    if (over) return
    show()
    await frames(2)
    finish()
  }
  // Cancelling an animation rejects the promise that fly waits for. That ends here too, where
  // finish returns at once because the flight is already over.
  fly().catch(finish)
  return true
}

/** How a picture lies in a box that it covers, or else fits into. */
function fitIn(box: DOMRect, { width, height }: HTMLCanvasElement, objectFit: string): Keyframe {
  // A canvas of 400 by 200 in a box of 100 by 100 has the ratios 0.25 and 0.5. Cover takes 0.5,
  // giving 200 by 100 at left -50; otherwise 0.25 gives 100 by 50 at top 25.
  const ratios = [box.width / width, box.height / height]
  const scale = objectFit === 'cover' ? Math.max(...ratios) : Math.min(...ratios)
  return {
    left: `${(box.width - width * scale) / 2}px`,
    top: `${(box.height - height * scale) / 2}px`,
    width: `${width * scale}px`,
    height: `${height * scale}px`,
  }
}

/** The detail page grows out of the card, its texts follow a moment later. */
function openSurface(
  destination: HTMLElement,
  card: DOMRect,
  animations: Animation[],
  restore: (() => void)[],
) {
  const surface = surfaceOf(destination)
  if (!surface) return
  surface.dataset.sharedEntered = 'true'
  const { transformOrigin } = surface.style
  restore.push(() => {
    surface.style.transformOrigin = transformOrigin
  })
  // Scaling from the top left corner keeps that corner where the translation puts it, so the first
  // frame lies exactly over the card. A page 400 wide and a card 160 wide give a horizontal scale
  // of 0.4.
  surface.style.transformOrigin = 'top left'
  const box = surface.getBoundingClientRect()
  const shift = `translate(${card.left - box.left}px, ${card.top - box.top}px)`
  const easing = MOTION_TOKENS.ease
  animations.push(
    surface.animate(
      [
        { transform: `${shift} scale(${card.width / box.width}, ${card.height / box.height})`, opacity: 0.3 },
        { transform: 'none', opacity: 1 },
      ],
      { duration: MOTION_TOKENS.sharedEnter, easing },
    ),
  )
  // The backwards fill keeps these parts invisible during their delay; without it they would show,
  // vanish and fade in again.
  for (const part of surface.querySelectorAll(
    '.note-detail-header, .note-detail-body, .note-detail-actions',
  )) {
    animations.push(
      part.animate(
        [
          { opacity: 0, transform: 'translateY(8px)' },
          { opacity: 1, transform: 'none' },
        ],
        {
          duration: 240,
          delay: 100,
          fill: 'backwards',
          easing,
        },
      ),
    )
  }
}

/**
 * An image is wrapped in a plain box and other elements are cloned whole, so that the result can
 * clip its picture while its own width and height are animated.
 */
function copyOf(from: HTMLElement, box: DOMRect, borderRadius: string) {
  const copy =
    from instanceof HTMLImageElement ? document.createElement('div') : (from.cloneNode(true) as HTMLElement)
  if (from instanceof HTMLImageElement) copy.append(from.cloneNode())
  // The copy must not answer to an id or a shared mark, or a search for the destination could find
  // it instead of the real element.
  for (const element of [copy, ...copy.querySelectorAll('[id]')]) element.removeAttribute('id')
  for (const name of ['data-shared-media', 'data-shared-target']) {
    for (const element of [copy, ...copy.querySelectorAll(`[${name}]`)]) element.removeAttribute(name)
  }
  // Copies and originals are paired by their order in the document. The list being walked is
  // static, so replacing an image doesn't shift the ones after it.
  const originals = from instanceof HTMLImageElement ? [from] : [...from.querySelectorAll('img')]
  copy.querySelectorAll('img').forEach((image, index) => {
    const original = originals[index]
    if (original) image.replaceWith(paintingOf(original))
  })
  // A cloned video would otherwise load and play a second time during the flight.
  for (const video of copy.querySelectorAll('video')) {
    video.removeAttribute('src')
    video.removeAttribute('autoplay')
    video.replaceChildren()
  }
  copy.inert = true
  copy.setAttribute('aria-hidden', 'true')
  Object.assign(copy.style, {
    position: 'fixed',
    top: `${box.top}px`,
    left: `${box.left}px`,
    width: `${box.width}px`,
    height: `${box.height}px`,
    margin: '0',
    zIndex: '20000',
    overflow: 'hidden',
    pointerEvents: 'none',
    opacity: '1',
    transform: 'none',
    transformOrigin: 'top left',
    transition: 'none',
    animation: 'none',
    viewTransitionName: 'none',
    borderRadius,
  })
  return copy
}

/** A picture that is there travels as pixels, so that nothing loads again on the way. */
function paintingOf(original: HTMLImageElement) {
  const { objectFit, objectPosition, borderRadius } = getComputedStyle(original)
  const look = { width: '100%', height: '100%', maxWidth: 'none', objectFit, objectPosition, borderRadius }
  // A broken image counts as complete as well, but has no natural width, so it takes the path
  // below with an ordinary image element.
  if (original.complete && original.naturalWidth > 0) {
    const canvas = document.createElement('canvas')
    canvas.width = original.naturalWidth
    canvas.height = original.naturalHeight
    canvas.getContext('2d')?.drawImage(original, 0, 0)
    Object.assign(canvas.style, look)
    return canvas
  }
  const image = new Image()
  image.decoding = 'sync'
  image.src = original.currentSrc || original.src
  Object.assign(image.style, look)
  return image
}
