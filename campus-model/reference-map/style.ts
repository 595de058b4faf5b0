/*
 * Builds the two MapLibre styles of the map as plain data, one detailed and one basic. Small
 * helpers turn a layer name, a colour and a few limits into layer definitions, which two arrays
 * then put in painting order. styleOf wraps each array with the tiles, sprite and glyphs it draws
 * from. The layers that both styles need are constants, so a change to one of them shows in both.
 */
import type { ExpressionSpecification, LayerSpecification, StyleSpecification } from 'maplibre-gl'
import { bounds, zooms } from './tiles'

/**
 * Every label asks for this font, and it also fills {fontstack} in the glyph address, so the glyph
 * folder has to carry the same name.
 */
export const font = 'MiSans Semibold'

/** The land around the campus in 3D, as if printed on paper. */
const colours = {
  ground: '#e7e7db',
  farmland: '#dee2ce',
  meadow: '#d5ddc5',
  wood: '#c5d2b6',
  campus: '#eff1e6',
  lawn: '#d6e2c4',
  mown: '#dde8cd',
  bed: '#e5dfcf',
  tree: '#b9cda2',
  water: '#a6c7ca',
  shore: '#8bb2b6',
  track: '#dcab94',
  pitch: '#bcd0c0',
  marking: '#fbfbf4',
  paving: '#e8e2d2',
  edge: '#cfccba',
  ringEdge: '#bfb697',
  street: '#fbfaf3',
  path: '#fbf8ee',
  house: '#cdb08f',
  houseEdge: '#a88a67',
  cottage: '#d5d4c8',
  ink: '#3b4d46',
  inkWater: '#39696e',
  inkStreet: '#6a6c5f',
  halo: '#f8f8f1',
}

type Expression = ExpressionSpecification
type Filter = Expression

/**
 * True when the feature's class is one of the names. Without 'literal' MapLibre would read the
 * array of names as an expression of its own.
 */
const isClass = (...names: string[]): Filter => ['in', ['get', 'class'], ['literal', names]]
const isLine: Filter = ['==', ['geometry-type'], 'LineString']
const isPoint: Filter = ['==', ['geometry-type'], 'Point']

/** As wide as the thing itself, in metres; small zooms keep at least a hair of it. */
function metres(width: Expression, least: number): Expression {
  // Pixels for a width at one zoom, doubling with each zoom step: 10 metres give about 0.6 pixels
  // at zoom 12 and about 151 at zoom 20.
  const pixels = (zoom: number): Expression => ['*', width, 2 ** zoom / 69_515]
  // Base 2 follows that doubling exactly between the two stops. MapLibre takes the zoom only as
  // the input of an outermost interpolate or step, so the least width sits inside the first stop
  // and fades out from there: 10 metres with a least of 1 give 9.8 pixels at zoom 16 instead of
  // 9.4.
  return ['interpolate', ['exponential', 2], ['zoom'], 12, ['max', least, pixels(12)], 20, pixels(20)]
}

/**
 * A layer shows from minzoom on and is gone once maxzoom itself is reached.
 */
interface More {
  filter?: Filter
  minzoom?: number
  maxzoom?: number
}

/**
 * The source has to be the key under sources in styleOf; the source-layer is a layer's name inside
 * the tiles.
 */
const from = (layer: string) => ({ source: 'openmaptiles', 'source-layer': layer })

const fill = (id: string, layer: string, colour: string, more: More = {}): LayerSpecification => ({
  id,
  type: 'fill',
  ...from(layer),
  ...more,
  paint: { 'fill-color': colour },
})

/**
 * The margin is in metres over both sides together, the least width in pixels at zoom 12. The
 * filter comes after the spread, so one given in more is replaced; it keeps areas of the same tile
 * layer from being drawn as lines.
 */
const way = (
  id: string,
  names: string[],
  colour: string,
  margin: number,
  least: number,
  more: More = {},
): LayerSpecification => ({
  id,
  type: 'line',
  ...from('transportation'),
  ...more,
  filter: ['all', isClass(...names), isLine],
  layout: { 'line-cap': 'round', 'line-join': 'round' },
  paint: { 'line-color': colour, 'line-width': metres(['+', ['get', 'width'], margin], least) },
})

/**
 * The given layout is merged over the defaults, so a caller names only what differs. The whole
 * layout has to stay below the spread of more, which would otherwise put the caller's few entries
 * in place of all of them.
 */
const words = (
  id: string,
  layer: string,
  [colour, size]: [string, number | Expression],
  more: More & { layout?: object } = {},
): LayerSpecification => ({
  id,
  type: 'symbol',
  ...from(layer),
  ...more,
  layout: {
    'text-field': ['get', 'name'],
    'text-font': [font],
    'text-size': size,
    'text-max-width': 11,
    ...more.layout,
  },
  paint: { 'text-color': colour, 'text-halo-color': colours.halo, 'text-halo-width': 1.4 },
})

/**
 * Takes pairs of zoom and value, zooms rising: byZoom(13, 11, 17, 17) gives 11 at zoom 13, 14 at
 * zoom 15, and stays at 17 beyond zoom 17.
 */
const byZoom = (...stops: number[]): Expression =>
  ['interpolate', ['linear'], ['zoom'], ...stops] as unknown as Expression

const ground: LayerSpecification = {
  id: 'ground',
  type: 'background',
  paint: { 'background-color': colours.ground },
}
const wood = fill('wood', 'landcover', colours.wood, { filter: isClass('wood') })
const campus = fill('campus', 'landuse', colours.campus, { filter: isClass('university') })
const water = fill('water', 'water', colours.water)
const streets = way('streets', ['street'], colours.street, 0, 1)
const campusRoads = way('campus_roads', ['campus'], colours.street, 0, 2)
const houses: LayerSpecification = {
  id: 'houses',
  type: 'fill',
  ...from('building'),
  filter: isClass('campus'),
  paint: { 'fill-color': colours.house, 'fill-outline-color': colours.houseEdge },
}
const cottages = fill('cottages', 'building', colours.cottage, { filter: isClass('around'), minzoom: 13 })

/** Shown while the map is tilted. */
const raised: LayerSpecification = {
  id: 'houses_raised',
  type: 'fill-extrusion',
  ...from('building'),
  filter: ['has', 'render_height'],
  layout: { visibility: 'none' },
  paint: {
    'fill-extrusion-color': ['match', ['get', 'class'], 'campus', '#d8bf9f', '#dcdbd0'],
    'fill-extrusion-height': ['get', 'render_height'],
    'fill-extrusion-opacity': 0.94,
  },
}

/** Closer up, lakes and houses are named by the list of places. */
const lakeNames = words('lake_names', 'water_name', [colours.inkWater, byZoom(13, 11, 17, 17)], {
  maxzoom: 17,
  layout: { 'text-letter-spacing': 0.25, 'text-offset': [0, -0.9] },
})
/**
 * The step lets every place through below zoom 14.4 and drops the university's name from there on.
 */
const placeNames = words('place_names', 'place', [colours.ink, byZoom(12, 13, 16, 17)], {
  maxzoom: 17,
  filter: ['step', ['zoom'], true, 14.4, ['!', isClass('university')]] as unknown as Filter,
})
/**
 * Labels with a lower sort key are placed first, so the minus lets the larger house win where two
 * names collide: a size of 900 becomes -900 and goes before -200.
 */
const houseNames = words('house_names', 'building', [colours.ink, byZoom(15, 10.5, 17, 12.5)], {
  minzoom: 15,
  maxzoom: 17,
  filter: isPoint,
  layout: { 'symbol-sort-key': ['-', ['get', 'size']], 'text-padding': 3 },
})

/**
 * The icon is the sprite picture named like the feature's class. Its name hangs below it and may
 * be left out where there is no room, while the icon stays.
 */
const marks = (id: string, rank: number, zoom: More) =>
  words(id, 'poi', [colours.ink, 11], {
    ...zoom,
    filter: ['==', ['get', 'rank'], rank],
    layout: {
      'icon-image': '{class}',
      'text-anchor': 'top',
      'text-offset': [0, 0.9],
      'text-optional': true,
    },
  })
const sights = marks('poi_sights', 1, { minzoom: 13.6, maxzoom: 15 })

/**
 * Later layers paint over earlier ones. Both edge layers come before both road layers, so only a
 * rim shows, 1 metre on each side of a street, and no edge cuts across a junction.
 */
const detailed: LayerSpecification[] = [
  ground,
  fill('farmland', 'landcover', colours.farmland, { filter: isClass('farmland') }),
  fill('meadow', 'landcover', colours.meadow, { filter: ['==', ['get', 'subclass'], 'meadow'] }),
  wood,
  campus,
  ...(['lawn', 'mown', 'bed'] as const).map((kind) =>
    fill(kind, 'landcover', colours[kind], {
      filter: ['==', ['get', 'subclass'], kind],
      minzoom: kind === 'bed' ? 17 : 14,
    }),
  ),
  fill('paving', 'transportation', colours.paving, { filter: isClass('pedestrian') }),
  way('paths', ['path', 'track'], colours.path, 0, 0.4, { minzoom: 14 }),
  water,
  {
    id: 'shore',
    type: 'line',
    ...from('water'),
    paint: { 'line-color': colours.shore, 'line-width': byZoom(13, 0.5, 18, 2) },
  },
  fill('track', 'landuse', colours.track, { filter: isClass('track') }),
  fill('pitch', 'landuse', colours.pitch, { filter: isClass('pitch') }),
  fill('marking', 'landuse', colours.marking, { filter: isClass('marking'), minzoom: 16 }),
  way('street_edges', ['street'], colours.edge, 2, 1.6),
  way('campus_road_edges', ['campus'], colours.ringEdge, 2.4, 3.2),
  streets,
  campusRoads,
  way('bridges', ['bridge'], '#c9b79b', 0, 0.6),
  {
    id: 'trees',
    type: 'circle',
    ...from('landcover'),
    minzoom: 16,
    filter: isClass('tree'),
    paint: {
      'circle-color': colours.tree,
      'circle-radius': metres(['/', ['get', 'width'], 2], 0),
      'circle-opacity': 0.75,
      'circle-pitch-alignment': 'map',
    },
  },
  cottages,
  houses,
  raised,
  words('street_names', 'transportation_name', [colours.inkStreet, byZoom(14, 10.5, 18, 13)], {
    minzoom: 13.5,
    layout: { 'symbol-placement': 'line', 'symbol-spacing': 320 },
  }),
  marks('poi_around', 3, { minzoom: 16 }),
  sights,
  houseNames,
  words('park_names', 'park', ['#4f7450', 12], { minzoom: 14 }),
  placeNames,
  lakeNames,
]

/**
 * Keeps the order of the detailed list, without its edges, paths, trees and street names.
 */
const plain = [
  ground,
  wood,
  campus,
  water,
  streets,
  campusRoads,
  cottages,
  houses,
  raised,
  sights,
  houseNames,
  placeNames,
  lakeNames,
]

const folder = '/campus-map/data/processed/reference-map'

/**
 * Past the largest tile zoom the map enlarges the last tiles, so layers that start at zoom 17
 * still have data. The path pattern matches the one that cutTiles gives its tiles, and the bounds
 * keep the map from asking for tiles outside them.
 */
const styleOf = (dataset: string, name: string, layers: LayerSpecification[]): StyleSpecification => ({
  version: 8,
  name,
  light: { color: '#fffdf5', intensity: 0.22 },
  sprite: `${folder}/sprite`,
  glyphs: `${folder}/glyphs/{fontstack}/{range}.pbf`,
  sources: {
    openmaptiles: {
      type: 'vector',
      tiles: [`${folder}/${dataset}/{z}/{x}/{y}.pbf`],
      minzoom: zooms.min,
      maxzoom: zooms.max,
      bounds: [...bounds],
      attribution: '© KOLU-Map',
    },
  },
  layers,
})

/**
 * The first argument is the tile folder of each style, so each needs its own set of tiles there.
 */
export const styles = {
  full: styleOf('full', 'KOLU', detailed),
  basic: styleOf('basic', 'KOLU basic', plain),
}
