/*
 * Prepares a dataset's style and puts the campus's own layers on top of it. loadReferenceStyle
 * works on the plain style object before the map gets it, making addresses absolute and giving
 * icons a fallback. addReferenceOverlays needs a map whose style has loaded, because it reads the
 * layers there to find out which names are lacking.
 */
import type {
  ExpressionSpecification,
  LayerSpecification,
  Map as OpenMap,
  StyleSpecification,
} from 'maplibre-gl'
import type { CampusPlace } from '../places/records'
import { PLACES } from './layer-list'
import { type DatasetId, folder } from './manifest'

const font = ['MiSans Semibold']

/** The full address; the braces that the renderer fills in stay as they are. */
const addressOf = (path: string) =>
  new URL(path, location.origin).href.replace(/%7B/gi, '{').replace(/%7D/gi, '}')

/** The icon that a layer asks for or, where there is none, the plain marker. */
const withMarker = (icon: unknown): ExpressionSpecification => [
  'coalesce',
  ['image', icon === '{class}' ? ['get', 'class'] : (icon as string)],
  ['image', 'marker'],
]

export async function loadReferenceStyle(dataset: DatasetId): Promise<StyleSpecification> {
  const answer = await fetch(`${folder}/${dataset}/style.json`)
  if (!answer.ok) throw new Error(`样式加载失败 ${answer.status}`)
  const style: StyleSpecification = await answer.json()
  // A sprite can also be a list of several, which is left as it is.
  if (typeof style.sprite === 'string') style.sprite = addressOf(style.sprite)
  if (style.glyphs) style.glyphs = addressOf(style.glyphs)
  for (const source of Object.values(style.sources)) {
    if ('tiles' in source && source.tiles) source.tiles = source.tiles.map(addressOf)
  }
  for (const layer of style.layers) {
    if (layer.type !== 'symbol' || !layer.id.startsWith('poi_') || !layer.layout?.['icon-image']) continue
    // An image expression gives null for an icon that the map doesn't have, so coalesce moves on
    // to the marker. The {class} form is replaced because braces aren't filled in inside an
    // expression.
    layer.layout['icon-image'] = withMarker(layer.layout['icon-image'])
  }
  return style
}

/** Names of things that a style may leave out, and from which zoom on they show. */
const furtherNames = { housenumber: 17, mountain_peak: 12, aerodrome_label: 12 }

/**
 * The style needs a source with the id openmaptiles for this. A feature without a name shows its
 * housenumber, and one with neither shows nothing.
 */
const nameLayer = (layer: string, minzoom: number): LayerSpecification => ({
  id: `source-${layer}`,
  type: 'symbol',
  source: 'openmaptiles',
  'source-layer': layer,
  minzoom,
  layout: {
    'text-field': ['coalesce', ['get', 'name'], ['get', 'housenumber'], ''],
    'text-font': font,
    'text-size': 11,
  },
  paint: { 'text-color': '#53675c', 'text-halo-color': '#ffffff', 'text-halo-width': 1 },
})

/**
 * The radius grows evenly from 3 at zoom 15 to 6 at zoom 19, so it is 4.5 at zoom 17. Categories
 * that aren't listed get the last colour.
 */
const placeDots: LayerSpecification = {
  id: 'campus-poi',
  type: 'circle',
  source: PLACES,
  minzoom: 15,
  paint: {
    'circle-radius': ['interpolate', ['linear'], ['zoom'], 15, 3, 19, 6],
    'circle-color': [
      'match',
      ['get', 'category'],
      ...['dining', '#c38253', 'health', '#ae5665', 'shop', '#8974a2'],
      '#357564',
    ] as unknown as ExpressionSpecification,
    'circle-stroke-color': '#ffffff',
    'circle-stroke-width': 1.2,
  },
}
/**
 * The offset counts in text sizes: 1.25 times 12 puts the middle of the name 15 pixels below the
 * dot's.
 */
const placeNames: LayerSpecification = {
  id: 'campus-poi-labels',
  type: 'symbol',
  source: PLACES,
  minzoom: 17,
  layout: {
    'text-field': ['get', 'name'],
    'text-font': font,
    'text-size': 12,
    'text-offset': [0, 1.25],
  },
  paint: { 'text-color': '#284b40', 'text-halo-color': '#ffffff', 'text-halo-width': 1.5 },
}

/**
 * The tags come first, so that a tag called name or category can't replace the place's own field.
 * Both lon and lat have to be set.
 */
const pointOf = ({ id, name, tags, category, floor, lon, lat }: CampusPlace) => ({
  type: 'Feature' as const,
  properties: { ...tags, name, sourceId: id, category, floor },
  geometry: { type: 'Point' as const, coordinates: [lon!, lat!] },
})

/** What every style gets on top: names it lacks, and all places of the campus. */
export function addReferenceOverlays(map: OpenMap, places: CampusPlace[]) {
  const { layers } = map.getStyle()
  // Layers without a source layer put false into the set, which matches none of the names asked
  // for below.
  const known = new Set(layers.map((layer) => 'source-layer' in layer && layer['source-layer']))
  for (const [layer, minzoom] of Object.entries(furtherNames)) {
    if (!known.has(layer)) map.addLayer(nameLayer(layer, minzoom))
  }
  // The source has to be there before the two layers that draw from it.
  map.addSource(PLACES, {
    type: 'geojson',
    data: { type: 'FeatureCollection', features: places.map(pointOf) },
  })
  // Dots lie below all names, so that they cover none.
  map.addLayer(placeDots, layers.find(({ type }) => type === 'symbol')?.id)
  map.addLayer(placeNames)
}
