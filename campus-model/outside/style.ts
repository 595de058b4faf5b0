/**
 * Holds what `styleOf` turns into a map style: a centre in longitude and latitude and three
 * GeoJSON collections, which become sources of the same names. Layers are painted in the order
 * listed, so the order of `colours` decides which fill covers which, and roads and words come on
 * top. The keys of `colours` are also the `kind` values that the fills filter by.
 */
interface Parts {
  center: number[]
  land: object
  streets: object
  places: object
}

/** From the ground up. */
const colours = {
  campus: '#e9efe2',
  green: '#d5e2ca',
  water: '#b9d5d9',
  paths: '#efe9db',
  roads: '#fffdf7',
  buildings: '#e3ddd0',
  campusBuildings: '#cfc7b5',
}

/**
 * The caller's layout and paint are spread last and win: `places` replaces the text colour but
 * keeps the halo and the size of 12. Without a filter the key is left out.
 */
const words = (id: string, source: string, more: { layout?: object; paint?: object; filter?: unknown }) => ({
  id,
  source,
  type: 'symbol',
  ...(more.filter ? { filter: more.filter } : {}),
  layout: { 'text-field': ['get', 'name'], 'text-size': 12, ...more.layout },
  paint: { 'text-color': '#3e4a49', 'text-halo-color': '#f6f5f1', 'text-halo-width': 1.4, ...more.paint },
})

/** A whole map in one document: shapes inside, names in the fonts of the device, no tiles. */
export const styleOf = ({ center, land, streets, places }: Parts) => ({
  version: 8,
  center,
  zoom: 14.2,
  sources: {
    land: { type: 'geojson', data: land },
    streets: { type: 'geojson', data: streets },
    places: { type: 'geojson', data: places },
  },
  layers: [
    { id: 'ground', type: 'background', paint: { 'background-color': '#f1eee4' } },
    ...Object.entries(colours).map(([kind, colour]) => ({
      id: kind,
      type: 'fill',
      source: 'land',
      filter: ['==', ['get', 'kind'], kind],
      paint: { 'fill-color': colour },
    })),
    {
      id: 'campusRoad',
      type: 'line',
      source: 'land',
      filter: ['==', ['get', 'kind'], 'campusRoad'],
      paint: {
        'line-color': colours.roads,
        'line-width': ['interpolate', ['linear'], ['zoom'], 13, 1, 18, 10],
      },
    },
    words('streets', 'streets', { layout: { 'symbol-placement': 'line' } }),
    words('houses', 'land', { filter: ['all', ['has', 'name'], ['==', ['get', 'kind'], 'campusBuildings']] }),
    words('places', 'places', {
      layout: { 'symbol-sort-key': ['get', 'rank'], 'text-padding': 8 },
      paint: { 'text-color': '#1f6066' },
    }),
  ],
})
