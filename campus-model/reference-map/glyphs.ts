import { readFileSync } from 'node:fs'
import { create, type Font } from 'fontkit'
import { PbfWriter } from 'pbf'
import type { Point } from '../plan/shapes'

const face = new URL(
  '../../node_modules/@fontsource/noto-sans-sc/files/noto-sans-sc-latin-600-normal.woff2',
  import.meta.url,
)

/** Glyphs are noted for letters of this size, with a margin around them. */
const size = 24
const margin = 3
/** How many pixels around an edge the field tells apart, and which share of them lies inside. */
const radius = 8
const insideShare = 0.25
/** From the line on which letters stand up to where the renderer counts from; it draws Chinese letters by this. */
const baseline = 27.5

type Edge = [Point, Point]

/** The outline in pixels, curves as short straight edges. */
function edgesOf(commands: { command: string; args: number[] }[], scale: number) {
  const edges: Edge[] = []
  let [start, at]: Point[] = [
    [0, 0],
    [0, 0],
  ]
  const lineTo = (to: Point) => {
    edges.push([at!, to])
    at = to
  }
  for (const { command, args } of commands) {
    const points: Point[] = []
    for (let index = 0; index < args.length; index += 2) {
      points.push([args[index]! * scale, args[index + 1]! * scale])
    }
    if (command === 'moveTo') start = at = points[0]!
    else if (command === 'closePath') lineTo(start!)
    else {
      const curve = [at!, ...points]
      const steps = points.length > 1 ? 8 : 1
      for (let step = 1; step <= steps; step++) lineTo(pointOn(curve, step / steps))
    }
  }
  return edges
}

/** A point of a Bézier curve of any degree. */
function pointOn(curve: Point[], share: number): Point {
  if (curve.length === 1) return curve[0]!
  const between = curve.slice(1).map((to, index): Point => {
    const from = curve[index]!
    return [from[0] + (to[0] - from[0]) * share, from[1] + (to[1] - from[1]) * share]
  })
  return pointOn(between, share)
}

/** How far a point lies from the nearest edge: negative inside, by the direction in which edges run round it. */
function distanceTo([x, y]: Point, edges: Edge[]) {
  let nearest = Number.POSITIVE_INFINITY
  let turns = 0
  for (const [[fromX, fromY], [toX, toY]] of edges) {
    const [dx, dy] = [toX - fromX, toY - fromY]
    const along = ((x - fromX) * dx + (y - fromY) * dy) / (dx * dx + dy * dy || 1)
    const share = Math.max(0, Math.min(1, along))
    nearest = Math.min(nearest, Math.hypot(x - fromX - dx * share, y - fromY - dy * share))
    if (fromY > y !== toY > y && x < fromX + ((y - fromY) / dy) * dx) turns += toY > fromY ? 1 : -1
  }
  return turns ? -nearest : nearest
}

function glyphOf(font: Font, code: number) {
  const { path, advanceWidth } = font.glyphForCodePoint(code)
  const scale = size / font.unitsPerEm
  const advance = Math.round(advanceWidth * scale)
  const edges = edgesOf(path.commands, scale)
  if (!edges.length) return { id: code, width: 0, height: 0, left: 0, top: 0, advance }

  const [xs, ys] = [0, 1].map((axis) => edges.map(([from]) => from[axis]!)) as [number[], number[]]
  const left = Math.floor(Math.min(...xs))
  const top = Math.ceil(Math.max(...ys) - baseline)
  const width = Math.ceil(Math.max(...xs)) - left
  const height = Math.ceil(top + baseline - Math.min(...ys))
  const columns = width + 2 * margin
  const bitmap = new Uint8Array(columns * (height + 2 * margin)).map((_, index) => {
    const x = left - margin + (index % columns) + 0.5
    const y = top + baseline + margin - Math.floor(index / columns) - 0.5
    return Math.max(
      0,
      Math.min(255, Math.round(255 * (1 - insideShare - distanceTo([x, y], edges) / radius))),
    )
  })
  return { id: code, width, height, left, top, advance, bitmap }
}

type Glyph = ReturnType<typeof glyphOf>

function writeGlyph({ id, bitmap, width, height, left, top, advance }: Glyph, pbf: PbfWriter) {
  pbf.writeVarintField(1, id)
  if (bitmap) pbf.writeBytesField(2, bitmap)
  pbf.writeVarintField(3, width)
  pbf.writeVarintField(4, height)
  pbf.writeSVarintField(5, left)
  pbf.writeSVarintField(6, top)
  pbf.writeVarintField(7, advance)
}

/** Chinese letters are drawn by the device itself: these are Latin letters, figures and their punctuation. */
export function glyphRanges(name: string) {
  const font = create(readFileSync(face)) as Font
  return [0, 8192].map((first) => {
    const codes = Array.from({ length: 256 }, (_, index) => first + index)
    const glyphs = codes.filter((code) => font.hasGlyphForCodePoint(code)).map((code) => glyphOf(font, code))
    const range = `${first}-${first + 255}`
    const pbf = new PbfWriter()
    pbf.writeMessage(
      1,
      (stack: string) => {
        pbf.writeStringField(1, stack)
        pbf.writeStringField(2, range)
        for (const glyph of glyphs) pbf.writeMessage(3, writeGlyph, glyph)
      },
      name,
    )
    return { range, bytes: pbf.finish() }
  })
}
