/*
 * Turns the plan's neighbours, houses and highways into place records and road names for the land
 * around the campus. The two lists are built once, when the module loads, and the spelling table
 * and the flat map import the same ones, so names and ids agree between them. `writeSurroundings`
 * then puts both beside the region's areas in one JSON file.
 */
import { chance, recordNumber } from '../plan/chance'
import { along, beside, lengthOf } from '../plan/curves'
import { neighbours, type PlaceKind } from '../plan/places'
import { highways, houses, layers, regionBounds } from '../plan/region'
import type { Point } from '../plan/shapes'
import { write } from '../write'
import { recordAddress } from './buildings'
import { element } from './elements'
import { noted } from './places'

const shopSigns: [PlaceKind, string, string][] = [
  ['restaurant', '小馆', 'Kitchen'],
  ['snack', '面馆', 'Noodles'],
  ['cafe', '茶铺', 'Tea'],
  ['market', '杂货', 'Store'],
  ['fruit', '果蔬', 'Greengrocer'],
  ['laundry', '洗衣', 'Laundry'],
  ['hairdresser', '理发', 'Hairdresser'],
  ['pharmacy', '药店', 'Pharmacy'],
  ['books', '书摊', 'Books'],
  ['bicycles', '车行', 'Bicycles'],
]
const families: [string, string][] = [
  ['阿汀', 'Ating'],
  ['老芦', 'Old Lu'],
  ['小砚', 'Xiaoyan'],
  ['半坡', 'Hillside'],
  ['渡口', 'Ferry'],
  ['三棵柳', 'Three Willows'],
  ['石阶', 'Stone Steps'],
  ['晚风', 'Evening Breeze'],
  ['早稻', 'Early Rice'],
  ['青瓦', 'Blue Tile'],
  ['竹篮', 'Bamboo Basket'],
  ['灯下', 'Lamplight'],
]

/** Every sixth house has a shop, each with a name of its own. */
function shops() {
  const random = chance('shops')
  // Twelve families times ten signs give 120 different pairs, so no two shops share a name.
  // Numbers are drawn in list order, so a new row in either table reshuffles the signs.
  const signs = families.flatMap((family) => shopSigns.map((sign) => ({ family, sign, order: random() })))
  signs.sort((a, b) => a.order - b.order)
  // Takes houses 3, 9, 15 and so on. The cut at the number of signs keeps `signs[index]!` from
  // running past the end.
  return houses
    .filter((_, index) => index % 6 === 3)
    .slice(0, signs.length)
    .map(({ at }, index) => {
      const { family, sign } = signs[index]!
      return element({ kind: sign[0], at, name: family[0] + sign[1], english: `${family[1]} ${sign[2]}` })
    })
}

/**
 * Stops stand 2 beyond the road's edge. The spacing is 420 until a fifth of the road is longer: a
 * length of 3000 gives 600. The numerals end at nine, so a tenth stop on one road would have
 * "undefined" in its name.
 */
const stops = () =>
  highways.flatMap(({ name, line, width }) =>
    along(beside(line, width / 2 + 2), Math.max(420, lengthOf(line) / 5)).map(({ at }, index) =>
      element({ kind: 'busStop', at, name: `${name}${'一二三四五六七八九'[index]}站` }),
    ),
  )

/** Outlines carry their middle apart from their corners, as the source map does. */
function asOutline({ lon, lat, ...rest }: ReturnType<typeof element>) {
  // The position moves wholly into `center`, so readers must look there first, as the flat map's
  // layers do.
  return { ...rest, type: 'way' as const, center: { lon, lat } }
}

export const poiElements = [
  ...neighbours.map(([at, name, english, kind]) => {
    const found = element({ kind, at, name, english })
    return kind === 'lake' || kind === 'park' ? asOutline(found) : found
  }),
  ...shops(),
  ...stops(),
]

export const namedRoads = highways.map(({ name, line }) => {
  // The middle by count of points, not by distance: of five points it takes the third.
  const point: Point = line[Math.floor(line.length / 2)]!
  return { name, point, source_url: recordAddress(`way/${recordNumber(name)}`) }
})

export function writeSurroundings() {
  const counts = Object.fromEntries(Object.entries(layers).map(([layer, areas]) => [layer, areas.length]))
  const file = {
    bounds: regionBounds,
    layers,
    counts,
    source: 'Invented land around an invented campus',
    sourceTimestamp: noted,
    poiElements,
    roads: namedRoads,
  }
  write('static/campus-map/data/processed/surroundings.json', JSON.stringify(file))
  return `${poiElements.length + namedRoads.length} places around`
}
