/*
 * Turns the scroll position into inline styles. `attachPromoMotion` starts a run whenever the
 * window and the system allow motion, and ends the previous run first. Within a run, `measure`
 * converts the scenes into scroll ranges, and `follow` maps `scrollY` onto each range, asks
 * `poseAt` for the poses and writes them with `put`. The rises stand apart: scrolling only starts
 * them, then they play on their own clock and do not repeat.
 */
import { type Pose, poseAt } from './pose'
import { type Scene, scenes } from './scenes'

/**
 * Only turn and opacity are later replaced by computed values. A `translate` or `scale` from the
 * style sheet would be overridden by these as soon as a scene moves that property.
 */
const still: Required<Pose> = {
  x: 0,
  y: 0,
  xShare: 0,
  yShare: 0,
  turn: 0,
  scale: 1,
  opacity: 1,
  cut: [0, 0, 0, 0],
  drawn: 1,
}

/** The style sheet's own turn and opacity are where an element comes to rest. */
function restOf(element: Element): Required<Pose> {
  // Without a rotation the computed value is `none`, which parses to NaN and so becomes 0.
  const { rotate, opacity } = getComputedStyle(element)
  return { ...still, turn: Number.parseFloat(rotate) || 0, opacity: Number(opacity) }
}

function put({ style }: ElementCSSInlineStyle, pose: Pose) {
  const { x = 0, y = 0, xShare = 0, yShare = 0, turn, scale, opacity, cut, drawn } = pose
  // One CSS property carries all four offsets, so it is written whole, with 0 for those missing,
  // or left alone if the pose has none.
  if ('x' in pose || 'y' in pose || 'xShare' in pose || 'yShare' in pose) {
    style.translate = `calc(${x}px + ${xShare}%) calc(${y}px + ${yShare}%)`
  }
  if (turn !== undefined) style.rotate = `${turn}deg`
  if (scale !== undefined) style.scale = `${scale}`
  if (opacity !== undefined) {
    style.opacity = `${opacity}`
    // Opacity 0 alone would leave an unseen element clickable and focusable.
    style.visibility = opacity ? '' : 'hidden'
  }
  if (cut) {
    // The right-hand cut sets the radius: 0% gives square corners, 3.5% gives 10.5px, and 7% would
    // give 21px but stops at 20px.
    const corner = Math.min(20, cut[1]! * 3) // what becomes a card has a card's corners
    style.clipPath = `inset(${cut.map((side) => `${side}%`).join(' ')} round ${corner}px)`
  }
  if (drawn !== undefined) {
    // Works for a path whose length counts as 1: at `drawn` 0 the dash lies wholly before the
    // start and the gap covers the line, at 0.25 the first quarter shows.
    style.strokeDasharray = '1 2'
    style.strokeDashoffset = `${1 - drawn}`
  }
}

/** Distance from the page's top, whatever moves an element away from its place. */
function topOf(element: HTMLElement) {
  // `offsetTop` ignores transforms, so poses already written do not shift the next measurement;
  // `getBoundingClientRect` would include them.
  let top = 0
  for (let part: HTMLElement | null = element; part; part = part.offsetParent as HTMLElement | null) {
    top += part.offsetTop
  }
  return top
}

/** Headlines that rise, and one that is written, when they are reached for the first time. */
const risen = new WeakSet<Element>()

interface Rise {
  trigger: string
  /**
   * Share of the window's height, from its top, that the trigger's top edge must reach.
   */
  line: number
  frames: PropertyIndexedKeyframes
  duration: number
  easing: string
}

const rises: Record<string, Rise> = {
  '[data-reveal]': {
    trigger: '[data-reveal]',
    line: 0.94,
    frames: { opacity: [0.25, 1], translate: ['0 36px', '0 0'] },
    duration: 850,
    easing: 'cubic-bezier(.165, .84, .44, 1)',
  },
  '.life-intro .accent': {
    trigger: '.life-intro',
    line: 0.75,
    frames: { clipPath: ['inset(0 100% 0 0)', 'inset(0 0 0 0)'] },
    duration: 1000,
    easing: 'cubic-bezier(.215, .61, .355, 1)',
  },
}

function prepareRises(root: HTMLElement) {
  const waiting = Object.entries(rises).flatMap(([selector, { trigger, line, frames, duration, easing }]) =>
    [...root.querySelectorAll<HTMLElement>(selector)]
      .filter((element) => !risen.has(element))
      .map((element) => {
        // Paused at time 0, the animation holds its first frame. With no forward fill, the style
        // sheet takes over once it has ended.
        const animation = element.animate(frames, { duration, easing, fill: 'backwards' })
        animation.pause()
        return { element, animation, line, trigger: element.closest<HTMLElement>(trigger)!, start: 0 }
      }),
  )
  return {
    measure(height: number) {
      for (const one of waiting) one.start = topOf(one.trigger) - one.line * height
    },
    follow() {
      for (const { element, animation, start } of waiting) {
        if (start > scrollY || risen.has(element)) continue
        // `risen` outlives the run, so a change of layout does not play the same headline again.
        risen.add(element)
        animation.play()
      }
    },
    undo: () => waiting.forEach(({ animation }) => animation.cancel()),
  }
}

/** One run of the scenes, for one layout. */
function play(root: HTMLElement, wide: boolean) {
  const classes = ['has-opening-motion', 'has-connection-motion', ...(wide ? ['has-spatial-motion'] : [])]
  root.classList.add(...classes)
  const rests = new Map<HTMLElement | SVGElement, Required<Pose>>()
  const rising = prepareRises(root)
  /** The window's height with the browser's bars shown, so that a bar that slides away moves nothing. */
  let height = 0
  let ranges: { begin: number; end: number; show: (share: number) => void }[] = []

  function rangesOf({ trigger, from, to, moves }: Scene) {
    const section = root.querySelector<HTMLElement>(trigger)
    if (!section) return []
    const [top, tall] = [topOf(section), section.offsetHeight]
    // Scroll position at which an edge meets its line. For a section at 2000px in a window of
    // 800px, `[0, 0.95]` gives 1240 and `[0, 0.08]` gives 1936.
    const at = ([edge, line, below = 0]: Scene['from']) => top + edge * tall - line * height - below
    // Scene time ends with the last move, not at 1: if that move ends at 0.75, share 1 means time
    // 0.75 and everything is finished exactly at `to`.
    const length = Math.max(
      ...Object.values(moves).flatMap((list) => list.map((one) => one.start + one.length)),
    )
    const actors = Object.entries(moves).flatMap(([selector, list]) =>
      [...root.querySelectorAll<HTMLElement | SVGElement>(selector)].map((element) => {
        // Read once per run, before the first pose is written. At a later `measure` the computed
        // style would already contain the pose and be mistaken for the rest.
        if (!rests.has(element)) rests.set(element, restOf(element))
        return { element, list, rest: rests.get(element)! }
      }),
    )
    // No share is negative, so the first call writes. After that, a scene held at 0 or 1 costs
    // nothing while scrolling.
    let shown = -1
    const show = (share: number) => {
      if (share === shown) return
      shown = share
      for (const { element, list, rest } of actors) put(element, poseAt(list, rest, share * length))
    }
    return [{ begin: at(from), end: at(to), show }]
  }

  function follow() {
    for (const { begin, end, show } of ranges) {
      show(Math.min(1, Math.max(0, (scrollY - begin) / (end - begin))))
    }
    rising.follow()
  }

  function measure() {
    height = document.documentElement.clientHeight
    const art = root.querySelector('.connection-art')?.clientWidth ?? 0
    ranges = scenes({ wide, art }).flatMap(rangesOf)
    rising.measure(height)
    follow()
  }

  document.fonts.addEventListener('loadingdone', measure)
  const watcher = new ResizeObserver(measure) // for the first time before the page is next painted
  watcher.observe(root)
  addEventListener('scroll', follow, { passive: true })
  addEventListener('resize', measure)

  return () => {
    watcher.disconnect()
    document.fonts.removeEventListener('loadingdone', measure)
    removeEventListener('scroll', follow)
    removeEventListener('resize', measure)
    rising.undo()
    // Removes the whole attribute, so an element that takes part in a scene must not carry inline
    // styles of its own.
    for (const element of rests.keys()) element.removeAttribute('style')
    root.classList.remove(...classes)
  }
}

/** Lets the page follow the scroll position where window and system allow it; the answer ends that. */
export function attachPromoMotion(root: HTMLElement) {
  const wide = matchMedia('(min-width:701px)')
  const allowed = matchMedia('(prefers-reduced-motion:no-preference) and (min-height:600px)')
  let undo = () => {}

  function begin() {
    // The old run has to be undone first, or the new one would read its leftover inline styles as
    // places of rest.
    undo()
    undo = allowed.matches ? play(root, wide.matches) : () => {}
  }

  begin()
  for (const condition of [wide, allowed]) condition.addEventListener('change', begin)
  return () => {
    for (const condition of [wide, allowed]) condition.removeEventListener('change', begin)
    undo()
  }
}
