/** A place with its coordinates, as maps and teams keep it. */
export interface MapPlace {
  name: string
  address: string
  /** Longitude and latitude in degrees. */
  coordinates: [number, number]
  coordinateSystem: 'WGS84'
}

export interface MapServiceConfig {
  configured: boolean
  /** Goes to the map's renderer as it is. */
  style?: object
}

/** The service behind the map of the world outside the campus. */
export interface PlaceRoutes {
  'GET /api/maps/config': { answer: MapServiceConfig }
  /** An empty city means everywhere. */
  'GET /api/maps/search': { query: { q: string; city: string }; answer: { places: MapPlace[] } }
  'GET /api/maps/reverse': { query: { lng: string; lat: string }; answer: { places: MapPlace[] } }
}
