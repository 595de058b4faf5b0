/** How an element stands: offsets in pixels and in percent of its own size, degrees, and factors. */
export interface Pose {
  x?: number
  y?: number
  xShare?: number
  yShare?: number
  turn?: number
  scale?: number
  opacity?: number
  /** What is cut off on each side, in percent: top, right, bottom, left. */
  cut?: number[]
  /** How much of a line is drawn. */
  drawn?: number
}

export type Curve = (share: number) => number

/** One move within a scene, in the scene's own time. What `from` or `to` leave out is the element's place at rest. */
export interface Move {
  start: number
  length: number
  from?: Pose
  to?: Pose
  curve: Curve
}

export const linear: Curve = (t) => t
export const easeIn =
  (power: number): Curve =>
  (t) =>
    t ** power
export const easeOut =
  (power: number): Curve =>
  (t) =>
    1 - (1 - t) ** power
export const easeInOut =
  (power: number): Curve =>
  (t) =>
    t < 0.5 ? (2 * t) ** power / 2 : 1 - (2 - 2 * t) ** power / 2

const between = (from: number, to: number, share: number) => from + (to - from) * share

function mix(from: number | number[], to: number | number[], share: number) {
  if (typeof from === 'number') return between(from, to as number, share)
  return from.map((value, index) => between(value, (to as number[])[index]!, share))
}

/** Where an element stands at a moment of its scene. `moves` follow each other; a later one begins where the one before it ended. */
export function poseAt(moves: Move[], rest: Required<Pose>, time: number): Pose {
  const pose: Record<string, number | number[]> = {}
  const ended: Record<string, number | number[]> = {}
  for (const { start, length, from = {}, to = {}, curve } of moves) {
    const share = curve(Math.min(1, Math.max(0, (time - start) / length)))
    for (const key of new Set([...Object.keys(from), ...Object.keys(to)]) as Set<keyof Pose>) {
      const begin = from[key] ?? ended[key] ?? rest[key]
      const end = to[key] ?? rest[key]
      if (!(key in pose) || time >= start) pose[key] = mix(begin, end, share)
      ended[key] = end
    }
  }
  return pose
}
