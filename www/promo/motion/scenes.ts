/*
 * Describes as plain data which elements move with the scroll position, and over which stretch of
 * the page. `scenes` builds the list for one layout and touches no element itself; the caller
 * looks up the selectors, turns each `Place` into a scroll position and plays the moves between
 * the two. A pose given only as `from` ends at the element's place of rest, one given only as `to`
 * leaves it.
 */
import { easeIn, easeInOut, easeOut, linear, type Move } from './pose'

/** Where a scene begins or ends: an edge of its section (0 top, 1 bottom) meets a line of the window, some pixels below it. */
type Place = [edge: 0 | 1, line: number, below?: number]

export interface Scene {
  /**
   * Only the first match in the page sets the range, while a selector in `moves` applies to all
   * its matches.
   */
  trigger: string
  from: Place
  to: Place
  /** Moves by element; one element's moves follow each other. */
  moves: Record<string, Move[]>
}

interface Layout {
  wide: boolean
  /** Width of the picture of two people and two screens. */
  art: number
}

const move = (
  start: number,
  length: number,
  curve: Move['curve'],
  poses: Pick<Move, 'from' | 'to'>,
): Move => ({
  start,
  length,
  curve,
  ...poses,
})

/**
 * One move over the full scene that ends at rest.
 */
const whole = (from: Move['from'], curve = linear) => [move(0, 1, curve, { from })]

/** Everything that follows the scroll position. Nothing here runs by itself. */
export function scenes({ wide, art }: Layout): Scene[] {
  const by = <Value>(wideValue: Value, narrowValue: Value) => (wide ? wideValue : narrowValue)

  // Runs from the section's top at the window's top to its bottom at the window's bottom, so the
  // section must be taller than the window: 2400px in a window of 800px gives 1600px of scrolling.
  // The picture's move lasts from 0 to 1, which makes the other starts and lengths plain shares of
  // that way.
  const opening: Scene = {
    trigger: '.opening',
    from: [0, 0],
    to: [1, 1],
    moves: {
      '.opening-image img': [move(0, 1, linear, { to: { scale: 1.2, yShare: -4 } })],
      '.opening-shade': [move(0.2, 0.4, linear, { to: { opacity: 0 } })], // it belongs to the words and leaves with them
      '.opening-meta': [move(0.05, 0.18, linear, { to: { opacity: 0, y: -20 } })],
      '.opening-line:first-child': [
        move(0.08, 0.36, easeIn(2), { to: { opacity: 0, xShare: by(-20, -12), yShare: -15 } }),
      ],
      '.opening-line:last-child': [
        move(0.12, 0.36, easeIn(2), { to: { opacity: 0, xShare: by(12, 8), yShare: 10 } }),
      ],
      '.opening-round': [move(0.08, 0.25, easeIn(2), { to: { opacity: 0, turn: 50, y: -50 } })],
      '.opening-bottom': [move(0.1, 0.2, linear, { to: { opacity: 0, y: 20 } })],
      '.opening-image': [
        move(0.34, 0.5, easeInOut(3), {
          from: { cut: [0, 0, 0, 0], turn: 0 },
          to: { cut: by([12, 53, 12, 7], [7, 7, 46, 7]), turn: by(-3, -2) },
        }),
      ],
      '.opening-after': [move(0.62, 0.28, easeOut(3), { from: { opacity: 0, y: 35 } })],
    },
  }

  // Both photos come to rest when the section's top is 8% of the window's height below the
  // window's top.
  const editorial: Scene = {
    trigger: '.campus-editorial',
    from: [0, 0.95],
    to: [0, 0.08],
    moves: {
      '.photo-wide': whole({ y: by(90, 40), turn: -5 }, easeOut(2)),
      '.photo-wide img': whole({ scale: 1.14 }),
      '.photo-wide picture': [move(0, 0.85, easeOut(3), { from: { cut: [0, 0, 24, 0] } })],
      '.photo-tall': whole({ y: by(160, 65), turn: 7 }, easeOut(2)),
      '.photo-tall img': whole({ scale: 1.18 }),
    },
  }

  // Only the wide layout has this second move. It starts at 0.8, after both screens have arrived
  // (0.63 and 0.7), and its values are final positions, not additions to the rest.
  const lean = (x: number, y: number, turn: number) =>
    wide ? [move(0.8, 0.18, easeInOut(2), { to: { x, y, turn } })] : []
  // The narrow layout measures the picture's wrapper instead of the section and begins when its
  // top is 20px below the window's top. The people's wide offset grows with the picture: at a
  // width of 1000px they start 360px to the right. The thread is drawn from 0.15 to 0.75, and its
  // two end points appear as it sets out and as it arrives.
  const meeting: Scene = {
    trigger: by('.connection-section', '.connection-art-wrap'),
    from: [0, 0, by(0, 20)],
    to: [1, 1],
    moves: {
      '.connection-people': [
        move(0.08, 0.46, easeInOut(3), {
          from: by({ x: 0.36 * art, y: -60, scale: 1.65, turn: 0 }, { x: 30, y: -225, scale: 1.2, turn: 4 }),
        }),
      ],
      '.community-screen': [
        move(0.23, 0.4, easeOut(3), {
          from: { x: by(-230, -90), y: 90, turn: -18, scale: 0.78, opacity: 0 },
        }),
        ...lean(65, -25, -3),
      ],
      '.partners-screen': [
        move(0.3, 0.4, easeOut(3), {
          from: { x: by(230, 90), y: -70, turn: 18, scale: 0.78, opacity: 0 },
        }),
        ...lean(-65, 25, 3),
      ],
      '.connection-word': [move(0.15, 0.45, linear, { from: { scale: 0.75, opacity: 0 } })],
      '.connection-thread path': [move(0.15, 0.6, linear, { from: { drawn: 0 } })],
      '.connection-thread circle:first-of-type': [move(0.15, 0.03, linear, { from: { opacity: 0 } })],
      '.connection-thread circle:last-of-type': [move(0.72, 0.03, linear, { from: { opacity: 0 } })],
    },
  }

  const single = (
    trigger: string,
    from: Place,
    to: Place,
    element: string,
    pose: Move['from'],
    curve = linear,
  ): Scene => ({ trigger, from, to, moves: { [element]: whole(pose, curve) } })

  // `.closing` is listed twice because a scene has a single range. At 5000px, 1000px tall, in a
  // window of 800px, the picture moves from 4200 and the wordmark from 4800, and both end at 5200.
  return [
    opening,
    editorial,
    single('.activity-peek', [0, 1], [0, 0.25], '.activity-peek', { y: by(110, 45), turn: 12 }),
    meeting,
    single('.space-heading', [0, 0.95], [1, 0.45], '.space-heading .accent', { turn: 8, y: 35, scale: 0.86 }),
    single('.campus-world', [0, 1], [1, 0.1], '.world-poster img', { scale: 1.15, yShare: -5 }),
    single('.closing', [0, 1], [1, 1], '.closing-image img', { scale: 1.16, yShare: -5 }),
    single('.closing', [0, 0.25], [1, 1], '.closing-wordmark', { yShare: 40, xShare: -5 }, easeOut(2)),
  ]
}
