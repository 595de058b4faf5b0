/*
 * Checks how names are ranked, where they land on the picture, how the scale bar rounds and where
 * arrow keys lead. The layout tests go through frame, which supplies a whole camera setting with a
 * simple projection, so that a test names just what it changes. Anchors are in metres, and one
 * metre along x is five pixels in the 1000 pixel picture. Most layout results are read through
 * shown, which keeps the ids in the order of placement.
 */
import { expect, test } from 'vitest'
import { nextSpot } from './label-keys'
import { type LabelCandidate, type LabelFrame, layoutLabels, scaleBar } from './label-layout'
import { labelIcon, labelRank } from './label-rank'
import type { Entry } from './records'

const place = (name: string, category: string, tags = {}) =>
  ({ kind: 'poi', id: name, name, category, tags }) as unknown as Entry

test.each([
  { entry: { name: '学习资源中心' } as Entry, rank: 0, icon: 'building' },
  { entry: { name: 'T4' } as Entry, rank: 1, icon: 'building' },
  { entry: place('澜湖', 'other', { natural: 'water' }), rank: 1, icon: 'water' },
  { entry: place('湖畔食堂', 'dining'), rank: 2, icon: 'dining' },
  { entry: place('消防栓', 'health', { emergency: 'fire_hydrant' }), rank: 3, icon: 'medical' },
])('$entry.name has rank $rank', ({ entry, rank, icon }) => {
  expect([labelRank(entry), labelIcon(entry)]).toEqual([rank, icon])
})

/**
 * With x in metres the name lands at 500 + 5x pixels: 0 gives 500, 18 gives 590 and 93 gives 965.
 */
const label = (id: string, x: number, y = 0, rank = 0): LabelCandidate => ({
  id,
  rank,
  anchor: { x, y, z: 0 },
  textWidth: () => 40,
})

/** A camera that shows metres as hundredths of half the picture. */
const frame = (labels: LabelCandidate[], more: Partial<LabelFrame<LabelCandidate>> = {}) => ({
  labels,
  width: 1000,
  height: 600,
  scale: 0.01,
  distance: 100,
  target: { x: 0, z: 0 },
  selected: null,
  surroundings: true,
  shown: true,
  results: new Set(labels.map(({ id }) => id)),
  defaults: new Set<string>(),
  searching: false,
  obstacles: [],
  // The same depth for all names, equal to the camera's distance, so that depth makes no
  // difference between them.
  depthOf: () => 100,
  project: ({ x, y }: LabelCandidate['anchor']) => ({ x: x / 100, y: y / 100, z: 0 }),
  ...more,
})

const shown = (input: ReturnType<typeof frame>) => layoutLabels(input).placed.map((one) => one.label.id)

test('labels keep their distance, from each other, from panels and from the edge', () => {
  // Seen from 'a', 'touching' is 85 pixels away and loses its place, while 'free' at 90 pixels
  // keeps it. The name at 965 is too close to the right edge.
  const labels = [label('a', 0), label('touching', 17), label('free', 18), label('edge', 93)]
  expect(shown(frame(labels))).toEqual(['a', 'free'])
  const panel = { left: 440, right: 460, top: 0, bottom: 600 }
  // The panel takes the place of 'a', which frees 'touching' at 585. Then 'free' at 590 is the one
  // that collides.
  expect(shown(frame(labels, { obstacles: [panel] }))).toEqual(['touching'])
})

test('the open place comes first, whatever its rank, and a search names what it found', () => {
  const labels = [label('a', 0), label('b', 3, 0, 3)]
  // The two are 15 pixels apart, so just one fits. Being open outweighs both the worse rank of 'b'
  // and its absence from the results.
  expect(shown(frame(labels, { selected: 'b', results: new Set(['a']) }))).toEqual(['b'])
  const found = layoutLabels(frame([label('far', 0, 0, 3)], { searching: true }))
  expect(found.placed[0]?.mode).toBe('name')
})

test('while the camera moves, a name appears only where there is room to spare', () => {
  const labels = [label('a', 0), label('close', 18), label('clear', 40)]
  const [a, close] = labels as [LabelCandidate, LabelCandidate]
  // A name already present keeps its place at 90 pixels, but a new one needs more than that while
  // the camera moves. The result says that somebody is waiting, so the caller can lay out again.
  expect(layoutLabels(frame(labels, { present: new Set([a]) }))).toMatchObject({
    placed: [{ label: a }, { label: labels[2] }],
    waiting: true,
  })
  expect(shown(frame(labels, { present: new Set([a, close]) }))).toEqual(['a', 'close', 'clear'])
})

test('a standard label far from where the camera looks is left out, a found one is not', () => {
  const far = [label('far', 0)]
  // The label is 251 metres from the target, with the camera 100 metres from it. Being in the
  // defaults is the one difference between the two calls below.
  const target = { x: 251, z: 0 }
  expect(shown(frame(far, { target }))).toEqual(['far'])
  expect(shown(frame(far, { target, defaults: new Set(['far']) }))).toEqual([])
})

test.each([
  { scale: 1999 / 90, distance: '1 km' },
  { scale: 0.3, distance: '20 m' },
  { scale: 6, distance: '500 m' },
])('90 pixels of $scale m read $distance', ({ scale, distance }) => {
  // The bar rounds down to a round distance that fits: 90 pixels stand for 1999, 27 and 540 metres
  // here.
  const bar = scaleBar(scale)
  expect(bar.distance).toBe(distance)
  expect(bar.width).toBeLessThanOrEqual(90)
})

test('an arrow key goes to the nearest name on its side', () => {
  const [from, below, right, far] = [
    { left: 0, top: 0 },
    { left: 30, top: 60 },
    { left: 80, top: 20 },
    { left: 300, top: 0 },
  ]
  const spots = [from!, below!, right!, far!]
  // 'below' is nearer in a straight line, about 67 against 82 pixels, but lies more down than
  // right. 'far' is exactly level yet loses to the nearer 'right'.
  expect(nextSpot(spots, from!, 'ArrowRight')).toBe(right)
  expect(nextSpot(spots, from!, 'ArrowDown')).toBe(below)
  expect(nextSpot(spots, from!, 'ArrowUp')).toBeUndefined()
})
