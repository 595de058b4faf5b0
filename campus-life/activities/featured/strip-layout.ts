/** Where the cards lie along an endless strip, in pixels. */
export interface StripLayout {
  cardHeight: number
  widths: number[]
  centers: number[]
  gap: number
  /** Length of one lap; a gap also follows the last card. */
  loop: number
}

export function layOutStrip(aspects: readonly number[], cardHeight: number, gap: number): StripLayout {
  const widths = aspects.map((aspect) => aspect * cardHeight)
  let end = 0
  const centers = widths.map((width) => {
    const center = end + width / 2
    end += width + gap
    return center
  })
  return { cardHeight, widths, centers, gap, loop: Math.max(1, end) }
}

const modulo = (value: number, period: number) => ((value % period) + period) % period

/** The way to a value around a circle: at most half a period in either direction. */
export const wrapCentered = (value: number, period: number) => modulo(value + period / 2, period) - period / 2

export function nearestIndex({ centers, loop }: StripLayout, position: number) {
  let nearest = 0
  let least = Number.POSITIVE_INFINITY
  centers.forEach((center, index) => {
    const distance = Math.abs(wrapCentered(center - position, loop))
    if (distance < least) {
      least = distance
      nearest = index
    }
  })
  return nearest
}

export const snapToCard = (strip: StripLayout, position: number) =>
  toCard(strip, position, nearestIndex(strip, position))

/** The place of a card that is reached soonest from a position. */
export const toCard = ({ centers, loop }: StripLayout, position: number, index: number) =>
  position + wrapCentered(centers[modulo(index, centers.length)]! - position, loop)

/** The place some cards further on, or back. */
export function stepFrom(strip: StripLayout, position: number, steps: number) {
  const { widths, gap } = strip
  const direction = Math.sign(steps)
  let target = snapToCard(strip, position)
  let card = nearestIndex(strip, position)
  for (let step = 0; step < Math.abs(steps); step++) {
    const next = modulo(card + direction, widths.length)
    target += direction * (widths[card]! / 2 + gap + widths[next]! / 2)
    card = next
  }
  return target
}

/** The same place on the same card after the cards have changed their widths. */
export function carryOver(before: StripLayout, after: StripLayout, position: number) {
  const index = nearestIndex(before, position)
  const center = before.centers[index]!
  const offset = wrapCentered(position - center, before.loop)
  const laps = Math.round((position - offset - center) / before.loop)
  return laps * after.loop + after.centers[index]! + offset * (after.widths[index]! / before.widths[index]!)
}

export interface Moving {
  position: number
  velocity: number
}

/** Moves on a spring without overshoot, in steps so small that the frame rate makes no difference. */
export function followSpring(
  { position, velocity }: Moving,
  target: number,
  stiffness: number,
  time: number,
) {
  const damping = 2 * Math.sqrt(stiffness)
  const steps = Math.ceil(time * 240)
  const step = time / steps
  for (let done = 0; done < steps; done++) {
    velocity += (stiffness * (target - position) - damping * velocity) * step
    position += velocity * step
  }
  const settled = Math.abs(target - position) < 0.05 && Math.abs(velocity) < 0.5
  return settled ? { position: target, velocity: 0 } : { position, velocity }
}
