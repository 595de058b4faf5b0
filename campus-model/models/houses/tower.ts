/*
 * Models a clock tower around its own origin, with all upper heights taken as shares of the
 * house's height. The parts that are alike all round are drawn once, from the base up to the
 * spire. Clock, slits and belfry arches are written for the south side alone, at negative y, and
 * repeated by turning the sculpture's placement. The depths in these details must match the half
 * widths of the shaft and clock stage, or they would float or sink into the wall.
 */
import type { Building } from '../../plan/campus'
import type { Point, Ring } from '../../plan/shapes'
import { ledge } from '../facades'
import type { Sculpture, Spot, View } from '../faces'
import { paints } from '../materials'

/**
 * Corners run counterclockwise seen from above. That order decides which way a face looks, so
 * callers that need the underside must reverse it.
 */
const square = (half: number): Ring => [
  [-half, -half],
  [half, -half],
  [half, half],
  [-half, half],
]

/** The campanile: a slender shaft, a clock on each side, an open belfry and a steep spire. */
export function clockTower(sculpture: Sculpture, house: Building, view: View) {
  const fine = view === 'near'
  // A height of 50 puts the clock stage at 25, the belfry at 31 and the foot of the spire at 36.
  const [clock, belfry, spire] = [0.5, 0.62, 0.72].map((share) => house.height * share) as [
    number,
    number,
    number,
  ]
  sculpture.walls(paints.stone, square(4.8), 0, 5.2)
  // The porch stands on the south side and reaches 0.1 into the base, which leaves no gap between
  // them.
  sculpture.box(paints.stone, [-2.5, -8.4, 0], [2.5, -4.7, 4.2])
  sculpture.walls(paints.stone, square(4.2), 5.2, clock)
  sculpture.walls(paints.stone, square(4.7), clock, belfry)
  ledge(sculpture, square(4.2), 5, 0.5, 0.75)
  ledge(sculpture, square(4.2), clock - 0.5, 0.6, 0.75)
  ledge(sculpture, square(4.7), belfry - 0.3, 0.5, 0.35)
  for (const corner of square(3.75)) post(sculpture, corner, 0.55, belfry, spire)
  ledge(sculpture, square(4.3), spire - 0.7, 0.7, 0.4)
  // The reversed ring makes this face look down, as the ceiling under the overhanging spire.
  sculpture.face(
    paints.eaves,
    ...square(4.7)
      .toReversed()
      .map(([x, y]): Spot => [x, y, spire - 0.7]),
  )
  // A dark core stands behind the arches, whose front lies at -4, so the belfry looks open without
  // being hollow.
  sculpture.box(paints.belfry, [-3.6, -3.6, belfry], [3.6, 3.6, spire - 0.7])
  pointedRoof(sculpture, spire, house.height)
  sides(sculpture, house, (turn) => {
    clockFace(sculpture, (clock + belfry) / 2 + 0.1, 2.9)
    if (!fine) return
    // With the clock stage at 25 the slits start at 8, 13.2 and 18.4; the next, at 23.6, would
    // come too near the clock.
    for (let up = 8; up < clock - 4; up += 5.2) slit(sculpture, 0, up)
    arches(sculpture, belfry, spire - 0.7)
    if (turn === 0) slit(sculpture, 0, 1.2, 1.5, 2.6)
  })
}

/** Does the same on all four sides; each lies before the reader, facing south. */
function sides(sculpture: Sculpture, house: Building, build: (turn: number) => void) {
  for (const turn of [0, 90, 180, 270]) {
    sculpture.stand(house.at, (house.turn ?? 0) + turn)
    build(turn)
  }
  // Puts the house's own placement back, so that whatever is drawn next is not left turned by 270
  // degrees.
  sculpture.stand(house.at, house.turn)
}

function post(sculpture: Sculpture, [x, y]: Point, half: number, bottom: number, top: number) {
  sculpture.box(paints.trim, [x - half, y - half, bottom], [x + half, y + half, top])
}

function pointedRoof(sculpture: Sculpture, bottom: number, top: number) {
  // Half widths with their heights, from the bottom up. Between 36 and 50 the roof narrows from
  // 5.1 to 3.9 by 38.24, then runs more steeply to 0.12 at 48.8, where the rod covers the tip.
  const levels: [number, number][] = [
    [5.1, bottom],
    [3.9, bottom + (top - bottom) * 0.16],
    [0.12, top - 1.2],
  ]
  for (let level = 1; level < levels.length; level++) {
    const [[wide, low], [narrow, high]] = [levels[level - 1]!, levels[level]!]
    square(wide).forEach((from, index) => {
      const next = (index + 1) % 4
      const upper = square(narrow)
      sculpture.face(
        paints.tiles,
        [...from, low],
        [...square(wide)[next]!, low],
        [...upper[next]!, high],
        [...upper[index]!, high],
      )
    })
  }
  sculpture.box(paints.bar, [-0.07, -0.07, top - 1.3], [0.07, 0.07, top])
}

const disc = (radius: number, y: number, middle: number, corners = 28): Spot[] =>
  Array.from({ length: corners }, (_, index) => {
    // The end angle is left out, since it would repeat the first corner. The circle stands upright
    // and runs counterclockwise for a viewer in the south.
    const angle = (index / corners) * Math.PI * 2
    return [Math.cos(angle) * radius, y, middle + Math.sin(angle) * radius]
  })

function clockFace(sculpture: Sculpture, middle: number, radius: number) {
  const front = -4.7
  // Each layer lies a little further out than the one before: ring, face, hour marks, then hands.
  // On equal depths they would flicker through each other.
  sculpture.face(paints.clockRing, ...disc(radius, front - 0.05, middle))
  sculpture.face(paints.clockFace, ...disc(radius * 0.88, front - 0.09, middle))
  for (let hour = 0; hour < 12; hour++)
    hand(sculpture, front - 0.11, middle, hour * 30, radius * 0.68, radius * 0.82, 0.07)
  // The hands agree with each other: 52 degrees is between eight and nine minutes, and 304 degrees
  // is a little past ten.
  hand(sculpture, front - 0.14, middle, 52, 0, radius * 0.7, 0.07)
  hand(sculpture, front - 0.14, middle, 304, 0, radius * 0.48, 0.11)
}

/** A bar on the clock that points to so many degrees after twelve. */
function hand(
  sculpture: Sculpture,
  y: number,
  middle: number,
  degrees: number,
  from: number,
  to: number,
  half: number,
) {
  const angle = (degrees * Math.PI) / 180
  // Sine gives x and cosine gives height, so zero points up and angles grow clockwise: 90 degrees
  // points to three.
  const [x, z] = [Math.sin(angle), Math.cos(angle)]
  const at = (along: number, side: number): Spot => [x * along + z * side, y, middle + z * along - x * side]
  sculpture.face(paints.clockRim, at(from, half), at(to, half), at(to, -half), at(from, -half))
}

function slit(sculpture: Sculpture, x: number, bottom: number, width = 0.9, height = 2.2) {
  // The height picks the wall: a low window belongs on the porch, the others on the shaft.
  const front = bottom < 5 ? -8.4 : -4.2
  sculpture.box(
    paints.trim,
    [x - width / 2 - 0.14, front - 0.1, bottom - 0.2],
    [x + width / 2 + 0.14, front + 0.1, bottom],
  )
  const [left, right, y, top] = [x - width / 2, x + width / 2, front - 0.03, bottom + height]
  // The half circle runs from right to left, so it continues the outline after the two sill
  // corners.
  const arch = Array.from({ length: 7 }, (_, index): Spot => {
    const angle = (index / 6) * Math.PI
    return [x + (Math.cos(angle) * width) / 2, y, top + (Math.sin(angle) * width) / 2]
  })
  sculpture.face(paints.pane, [left, y, bottom], [right, y, bottom], ...arch)
}

/** Two arches between the corner posts of the belfry. */
function arches(sculpture: Sculpture, bottom: number, top: number) {
  const front = -4
  sculpture.box(paints.trim, [-0.25, front - 0.15, bottom], [0.25, front + 0.35, top])
  for (const side of [-1, 1]) {
    // Centre 1.72 and radius 1.47 leave an opening from 0.25 to 3.19, which fits between the
    // middle pillar and the corner post at 3.2.
    const middle = side * 1.72
    const spring = top - 1.7
    const lid: Spot[] = Array.from({ length: 9 }, (_, index) => {
      const angle = Math.PI - (index / 8) * Math.PI
      return [middle + Math.cos(angle) * 1.47, front, spring + Math.sin(angle) * 1.47]
    })
    // Eight upright strips fill the space between the curve and the flat top.
    for (let index = 1; index < lid.length; index++) {
      const [from, to] = [lid[index - 1]!, lid[index]!]
      sculpture.face(paints.trim, from, to, [to[0], front, top], [from[0], front, top])
    }
  }
}
